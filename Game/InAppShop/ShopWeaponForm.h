/*
 * Declares the card widget that ShopWeaponGachaInfoView uses both as the large single card and as
 * the small ones in its result grid.
 */
#pragma once
#include "Game/Types/ItemFormFillInfo.h"
#include "Game/UI/UIFrags.h"
#include "ShopWeaponForm_Base.h"

namespace Vantrel {

// A card that came out of a weapon box.
class ShopWeaponForm : public ShopWeaponForm_Base {
public:
    // The flag hides the new tag even for a new weapon, for a view that shows its own.
    void SetForm(float scale, const ItemFormFillInfo& itemInfo, bool isNewTagSuppressed);
    void SetActive(bool isActive) { GetObject()->SetActive(isActive); }
    void HideTag();
    void PlayShowInfo();

private:
    Ref<UIFrag_RarityFrame> _rarityFrame;
    Ref<UIFrag_ItemIcon> _itemIcon;
    Ref<UIFrag_Level> _level;
    Ref<UIFrag_Count> _count;
    Ref<Animator> _anim;
    FIELDS(ShopWeaponForm, ShopWeaponForm_Base, _rarityFrame, _itemIcon, _level, _count, _anim)
};

} // namespace Vantrel
