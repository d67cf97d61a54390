#pragma once
#include "Game/Types/ItemFormFillInfo.h"
#include "Game/UI/UIFrags.h"
#include "ItemForm_Base.h"
#include <optional>

namespace Vantrel {

// A card with one reward, cost or weapon: rarity, icon and amount, and an arrow when somebody asks for it.
class ItemForm : public ItemForm_Base {
public:
    static const int32_t ANIM_HASH_APPEAR;

    bool Visible() const { return GetObject()->IsActive(); }
    void SetVisible(bool isVisible) { GetObject()->SetActive(isVisible); }

    void SetForm(std::optional<ItemFormFillInfo> fillInfo, bool isPlayAppearAnim = false); // none: it stays as it looks
    void SetForm(const WeaponStatus& weapon);
    void RefreshUI();
    void ClearForm();
    void ForceSetCount(int count) { _countView->SetCount(count); }
    void ForceHideCount() { _countView->HideFrame(); }
    Vector2 GetIconSize() const { return _itemIcon->GetIconSize(); }
    void ShowUpArrow() { _upDownArrowView->ShowUpArrow(); }
    void ShowDownArrow() { _upDownArrowView->ShowDownArrow(); }

private:
    Ref<Animator> _anim; // or none
    Ref<UIFrag_RarityFrame> _rarityFrame;
    Ref<UIFrag_ItemIcon> _itemIcon;
    Ref<UIFrag_Count> _countView;
    Ref<UIFrag_UpDownArrow> _upDownArrowView;
    std::optional<ItemFormFillInfo> _itemInfo;
    FIELDS(ItemForm, ItemForm_Base, Needed(_anim), _rarityFrame, _itemIcon, _countView, _upDownArrowView)
};

} // namespace Vantrel
