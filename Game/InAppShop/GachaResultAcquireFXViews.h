#pragma once
#include "Gacha10ResultAcquireFXView_Base.h"
#include "GachaSingleResultAcquireFXView_Base.h"
#include "Game/Common/IViewBase.h"
#include "Game/InAppShop/ShopWeaponForm.h"

namespace Vantrel {

// What was drawn goes into the bag, over everything and without stopping anybody. It hides itself.
template<class Widgets> class GachaResultAcquireFXView : public Widgets, public IViewBase {
public:
    static constexpr float C_WAIT_AND_HIDE_DURATION = 3;

    void Init() override { SetVisible(false); }
    void Hide() override;
    bool Visible() const;

protected:
    void Play(std::function<void()> onClose, const std::vector<Ref<ShopWeaponForm>>& forms, const std::vector<ItemFormFillInfo>& items);
    void SetVisible(bool isVisible);
    Routine Co_WaitAndHide();

    CloseListeners _onClose;
    RoutineHandle _coHide;
};

// Shown with one item card
class GachaSingleResultAcquireFXView : public GachaResultAcquireFXView<GachaSingleResultAcquireFXView_Base> {
public:
    void Show(std::function<void()> onClose, const Args& datas) override;

private:
    Ref<ShopWeaponForm> _shopWeaponForm;
    FIELDS(GachaSingleResultAcquireFXView, GachaSingleResultAcquireFXView_Base, _shopWeaponForm)
};

// Shown with a list of up to ten
class Gacha10ResultAcquireFXView : public GachaResultAcquireFXView<Gacha10ResultAcquireFXView_Base> {
public:
    void Show(std::function<void()> onClose, const Args& datas) override;

private:
    std::vector<Ref<ShopWeaponForm>> _shopWeaponForms;
    FIELDS(Gacha10ResultAcquireFXView, Gacha10ResultAcquireFXView_Base, _shopWeaponForms)
};

} // namespace Vantrel
