#pragma once
#include "BTN_Gacha_Get_Base.h"
#include "GachaResultToastView_Base.h"
#include "Game/Common/GameTimer.h"
#include "Game/Weapon/WeaponOwnForm.h"

namespace Vantrel {

// Draws a number of weapons for a price.
class BTN_Gacha_Get : public BTN_Gacha_Get_Base {
public:
    void SetData(int32_t drawCount, E_StackableItemType costType, int64_t cost);
    bool Purchasable() const { return _purchasable; }
    void SetPurchasable(bool isPurchasable);

private:
    bool _purchasable = true;
};

// The weapons of a draw, shown for a moment.
class GachaResultToastView : public GachaResultToastView_Base {
public:
    static constexpr float SHOW_TIME = 3;

    void Show(const std::vector<ItemFormFillInfo>& weapons); // as many as there are cards
    void Hide();
    void OnCreate() override { _offTimer.AddAlarmListener(this, &GachaResultToastView::Hide); }
    void Update() override { _offTimer.ElapsedTime(Time::DeltaTime()); }

private:
    Ref<SceneObject> _weaponFormContainer;
    std::vector<Ref<WeaponOwnForm>> _weaponFormUIList;
    GameTimer _offTimer;
    FIELDS(GachaResultToastView, GachaResultToastView_Base, _weaponFormContainer, _weaponFormUIList)
};

} // namespace Vantrel
