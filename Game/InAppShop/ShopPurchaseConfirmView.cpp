/*
 * Asks the player to confirm a purchase paid with stackable goods. Show checks its two arguments,
 * keeps the callback and the cost, fills in price and cards, and only then makes the view visible.
 * The buttons end it: confirming runs the kept callback, and both buttons hide the view.
 */
#include "Game/InAppShop/ShopPurchaseConfirmView.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"
#include "Game/Common/SoundManager.h"
#include "Game/Statics/StackableItemData.h"
#include "Game/UI/CardList.h"
#include "Game/UI/Price.h"

namespace Vantrel {

COMPONENT(ShopPurchaseConfirmView)

void ShopPurchaseConfirmView::Show(std::function<void()> onConfirm, const Args& datas) {
    using Items = std::vector<ItemFormFillInfo>;
    if (datas.size() < 2) return Log::Error("[InAppShop.ShopPurchaseConfirmView.Show] 뷰에 필요한 파라미터가 부족합니다.");
    if (!datas[0].Is<ProductViewData::Cost>())
        return Log::Error("[InAppShop.ShopPurchaseConfirmView.Show] 첫 번째 매개변수가 ProductViewData.Cost이 아닙니다.");
    if (!datas[1].Is<Items>())
        return Log::Error("[InAppShop.ShopPurchaseConfirmView.Show] 두 번째 매개변수가 List<ItemFormFillInfo>이 아닙니다.");
    _onConfirm = std::move(onConfirm);
    _cost = datas[0].As<ProductViewData::Cost>();
    ShowPrices();
    SetItems(datas[1].As<Items>());
    GetObject()->SetActive(true);
    _anim->Play("Show");
    SoundManager::PlaySfx("UI_Open");
}

void ShopPurchaseConfirmView::ShowPrices() {
    // Reads the kept cost instead of an argument, so it can run again while the view is open.
    // Costs in money, videos or nothing have no display here.
    if (!_cost.IsStackable())
        return Log::Error(
            Format("[InAppShop.ShopPurchaseConfirmView.SetCost] E_ShopCostType {0}에 해당하는 로직이 없습니다.", _cost._costType));
    ShowPrice(IMG_CostIcon.Get(), TMP_CostAmount.Get(), E_StackableItemType(_cost._costParam), _cost._costValue);
}
void ShopPurchaseConfirmView::SetItems(const std::vector<ItemFormFillInfo>& items) {
    ShowCards(_items, items, "UI/Parts/ItemForm", RTF_RewardPanel->GetObject(),
              [](ItemForm& card, const ItemFormFillInfo& item) { card.SetForm(item); });
    // Name and description fit a single stackable good only. Otherwise both texts are emptied, or
    // those of an earlier show would remain.
    bool isOneGood = items.size() == 1 && items.front().Type == E_ItemType::StackableItem;
    auto* good = isOneGood ? StackableItemData::Get(E_StackableItemType(items.front().ItemId)) : nullptr;
    TMP_ItemName->SetText(good ? good->Name : "");
    TMP_ItemUse->SetText(good ? good->Desc : "");
}

void ShopPurchaseConfirmView::OnButtonEvent(Button* button) {
    ShopPurchaseConfirmView_Base::OnButtonEvent(button);
    // The callback runs before Hide, so it must not show this same view again: it would be hidden
    // at once.
    if (BTN_Confirm == button && _onConfirm) _onConfirm();
    if (BTN_Cancel == button) SoundManager::PlaySfx("UI_Close");
    if (BTN_Confirm == button || BTN_Cancel == button) Hide();
}

} // namespace Vantrel
