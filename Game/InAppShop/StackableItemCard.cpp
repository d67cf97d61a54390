/*
 * Fills a shop card for one product and buys that product when the card is pressed. Init hooks
 * Refresh to the controller's updates for the product, so the first fill and later changes take
 * the same path. Refresh stores the cost on offer and the reward form, and the button code reads
 * both afterwards, so a press acts on what was last drawn. A crystal price goes through a
 * confirmation view first, while other prices go straight to Purchase.
 */
#include "Game/InAppShop/StackableItemCard.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"
#include "Game/Common/Exrensions.h"
#include "Game/Common/SO_ConfigData.h"
#include "Game/Common/ViewManager.h"
#include "Game/InAppShop/ShopController.h"
#include "Game/InAppShop/ShopPurchaseConfirmView.h"

namespace Vantrel {

COMPONENT(StackableItemCard)

void StackableItemCard::Init(const ProductViewData& product) {
    // Listening is keyed by product id, and Uninit must pass the same id and method to undo it.
    // Refresh works from its argument alone, so _productID may be set after it, but a press is
    // refused until it is.
    ShopController::Instance().AddProductUpdateListener(product._id, this, &StackableItemCard::Refresh);
    Refresh(product);
    _productID = product._id;
}
void StackableItemCard::Uninit() { ShopController::Instance().RemoveProductUpdateListener(_productID, this, &StackableItemCard::Refresh); }
void StackableItemCard::SetEnable(bool isEnabled) { BTN_Frame->SetInteractable(isEnabled); }

void StackableItemCard::Refresh(const ProductViewData& product) {
    // Dimmed only when the product is limited and its total has run out. An unlimited product with
    // 0 left stays bright.
    SetDimed(product.IsLimited_StackableItem() && product.TotalLeftPurchaseCount() == 0);
    SetFrameColor(product._shopCategory);
    SetReward(product);
    // Kept as a member because the press handler and Purchase need the cost that is on display.
    // SetCost and the button's cached ids use the same one, so all of them agree.
    _productCost = product.FirstPurchableCost();
    SetCost(_productCost);
    ShopHelper::CacheCostInfoToBehavior(BTN_Frame.Get(), product._id, _productCost._id);
    // The dot and the free count look at the whole cost group, not just at the cost chosen above.
    IMG_RedDot->GetObject()->SetActive(ShopHelper::HasRedDot(product._costGroup));
    TMP_LeftAdsCount->SetText(ToText(ShopHelper::GetFreeCount(product._costGroup)));
}
void StackableItemCard::SetDimed(bool isDimed) {
    GO_Dimed->SetActive(isDimed);
    GO_Block->SetActive(isDimed);
}
void StackableItemCard::SetFrameColor(E_ShopCategory category) {
    // Crystal look is the default. A category with no frame of its own is logged and still gets
    // the orange frame with the crystal halo.
    const char* frame = "Frame_Shop_Bg_Orange";
    Color halo = haloColor_Crystal;
    if (category == E_ShopCategory::WeaponMat)
        frame = "Frame_Shop_Bg_Pink", halo = haloColor_WeaponMat;
    else if (category == E_ShopCategory::EnhancementMat)
        frame = "Frame_Shop_Bg_Blue", halo = haloColor_EnhancementMat;
    else if (category != E_ShopCategory::Crystal)
        Log::Error(
            Format("[InAppShop.StackableItemCardView.SetFrameColor] 샵 카테고리 {0}에 해당하는 Frame이 존재하지 않습니다.", category));
    IMG_Frame->SetSprite(Resources::Load<Sprite>(std::string("InAppShop/Textures/") + frame));
    IMG_Halo->SetColor(halo);
}

void StackableItemCard::SetReward(const ProductViewData& product) {
    // Without a reward the old title, icon, amount and _itemForm stay as they were. With more than
    // one, the error is logged but the card goes on with the first.
    if (product._rewardGroup.empty()) return Log::Error("[InAppShop.StackableItemCardView.SetReward] reward 의 값이 정상적이지 않습니다");
    if (product._rewardGroup.size() > 1)
        Log::Error("[InAppShop.StackableItemCardView.SetReward] 보상 정보가 2개 이상입니다. 올바른 정보인지 확인해주세요.");
    const ProductViewData::Reward& reward = product._rewardGroup.front();
    std::string path = "InAppShop/Textures/StackableItem/" + product._icon;
    auto* icon = Resources::Load<Sprite>(path);
    // A missing icon is logged only; title and amount are still filled in.
    if (!icon) Log::Error("[InAppShop.StackableItemCardView.SetReward] 아이콘 경로가 올바르지 않습니다. 경로 : " + path);
    CLS_Reward.TMP_Title->SetText(product._title);
    CLS_Reward.IMG_Icon->SetSprite(icon);
    auto type = E_StackableItemType(reward._itemID);
    // Crystals are written out in full, and other goods go through the shortened thousands format.
    CLS_Reward.TMP_Amount->SetText(type == E_StackableItemType::Stackable_Crystal ? ToText(reward._amount)
                                                                                  : Exrensions::To1000KFormat(reward._amount));
    _itemForm = ItemFormFillInfo::CreateFillInfo_StackableItem(type, reward._amount);
}

// Money has its own panel and text, TMP_Cash. Goods, videos and free offers share the other panel
// and TMP_Amount, where the icon is hidden for a free offer. A stackable price is white and the
// rest is gold.
void StackableItemCard::SetCost(const ProductViewData::Cost& cost) {
    bool isMoney = cost.Is(E_ExternalCurrency::Cash), isVideo = cost.Is(E_ExternalCurrency::Ads);
    CLS_Cost.GO_CashCost->SetActive(isMoney);
    CLS_Cost.GO_IconCost->SetActive(!isMoney);
    CLS_Cost.IMG_Icon->GetObject()->SetActive(cost.IsStackable() || isVideo);
    if (!isMoney) CLS_Cost.IMG_Icon->SetSprite(ShopHelper::GetCostIcon(cost));
    CLS_Cost.TMP_Amount->SetColor(cost.IsStackable() ? SO_ConfigData::Instance()->Color_White : SO_ConfigData::Instance()->Color_Gold);
    if (cost.IsStackable()) {
        CLS_Cost.TMP_Amount->SetText(ToText(cost._costValue));
    } else if (isMoney) {
        std::string price;
        ShopHelper::TryGetLocalPrice(cost, "[InAppShop.StackableItemCard.SetExternalCurrencyCost]", price);
        CLS_Cost.TMP_Cash->SetText(price);
    } else if (isVideo || cost.Is(E_ExternalCurrency::Free)) {
        CLS_Cost.TMP_Amount->SetText("FREE");
    } else
        Log::Error(
            Format("[InAppShop.StackableItemCard.SetCost] E_ShopCostType {0}에 해당하는 로직이 없습니다. Unknown이 아니라면, case문을 "
                   "추가해주세요.",
                   cost._costType));
}

void StackableItemCard::OnButtonEvent(Button* button) {
    if (!_productID) return Log::Error("[InAppShop.StackableItemCard.OnButtonEvent] 초기화가 이루어지지 않았습니다.");
    if (BTN_Frame != button) return;
    // _costParam is compared with an item type only once the cost is known to be stackable, so a
    // cost of another kind with the same number doesn't ask for confirmation.
    bool isForCrystals = _productCost.IsStackable() && _productCost._costParam == int32_t(E_StackableItemType::Stackable_Crystal);
    TryPurchaseItem(isForCrystals);
}
void StackableItemCard::TryPurchaseItem(bool needsConfirmation) {
    if (!needsConfirmation) return Purchase();
    // The answer comes later, when the card may be gone, so the callback holds a Ref and tests it
    // before buying.
    ViewManager::ShowView<ShopPurchaseConfirmView>(
        [self = Ref<StackableItemCard>(this)] {
            if (self) self->Purchase();
        },
        {_productCost, std::vector<ItemFormFillInfo>{_itemForm}});
}
// No result callback is given, so nothing here runs when the purchase ends.
void StackableItemCard::Purchase() { ShopController::Instance().TryPurchase(BTN_Frame.Get(), _productID, _productCost._id, nullptr); }

} // namespace Vantrel
