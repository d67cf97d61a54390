#pragma once
#include "Game/UI/UIFrags.h"
#include "Game/Weapon/WeaponFormInfo.h"
#include "WeaponForm_Base.h"

namespace Quorvel::Statics {
struct WeaponData;
}
namespace Vantrel {

// The card of a weapon: its rarity, its picture and its level. It copies what it shows.
class WeaponForm : public WeaponForm_Base {
public:
    const WeaponData* Data() const { return _data; } // none for an empty card
    bool IsLock() const { return _formInfo.IsLock; }
    bool IsNew() const { return _formInfo.IsNew; }
    bool IsRecommend() const { return _formInfo.IsRecommend; }
    bool IsUpgradable() const;
    bool Visible() const { return GetObject()->IsActive(); }
    void SetVisible(bool isVisible) { GetObject()->SetActive(isVisible); }

    void SetForm(const WeaponStatus& weapon);
    void SetForm(const WeaponFormInfo& info);
    void SetForm(const ItemFormFillInfo& item); // not owned yet: at level 1
    void SetForm(int32_t weaponId);
    void RefreshUI();
    void ClearForm(); // an empty card
    void ForceSetLevel(int level);
    void HideLevelFrame() { _levelView->HideFrame(); }
    Vector2 GetIconSize() const { return _itemIcon->GetIconSize(); }

private:
    Ref<UIFrag_RarityFrame> _rarityFrame;
    Ref<UIFrag_ItemIcon> _itemIcon;
    Ref<UIFrag_Level> _levelView;
    const WeaponData* _data = nullptr;
    WeaponFormInfo _formInfo;
    FIELDS(WeaponForm, WeaponForm_Base, _rarityFrame, _itemIcon, _levelView)
};

} // namespace Vantrel
