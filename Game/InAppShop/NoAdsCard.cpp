/*
 * Shows the card that sells the removal of ads and passes its button on to
 * ShopController::TryPurchase. Init subscribes Refresh to the product, so texts, price and
 * visibility follow each update until Uninit.
 */
#include "Game/InAppShop/NoAdsCard.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Game/InAppShop/ShopController.h"
#include "Game/IngameRV/InterstitialManager.h"

namespace Vantrel {

COMPONENT(NoAdsCard)

void NoAdsCard::Init(const ProductViewData& product) {
    // Set before Refresh, which reads the purchase record and caches the cost by this id; Uninit
    // needs the same id to unsubscribe.
    _productID = product._id;
    ShopController::Instance().AddProductUpdateListener(_productID, this, &NoAdsCard::Refresh);
    Refresh(product);
}
void NoAdsCard::Uninit() { ShopController::Instance().RemoveProductUpdateListener(_productID, this, &NoAdsCard::Refresh); }
void NoAdsCard::SetEnable(bool isEnabled) { BTN_Frame->SetInteractable(isEnabled); }

void NoAdsCard::Refresh(const ProductViewData& product) {
    TMP_Title->SetText(product._title);
    TMP_Desc->SetText(product._desc);
    SetCost(product._costGroup);
    bool isSold = ShopController::Instance().GetPurchaseRecord(_productID) > 0;
    // The card goes away once it is bought, and also while InterstitialManager is off.
    GetObject()->SetActive(InterstitialManager::Instance().IsOn() && !isSold);
}
void NoAdsCard::SetCost(const std::vector<ProductViewData::Cost>& costs) {
    if (costs.size() != 1) return Log::Error("[InAppShop.NoAdsCard.Refresh] NoAds 패키지의 Cost가 둘 이상입니다. 추가 로직이 필요합니다.");
    std::string price;
    ShopHelper::TryGetLocalPrice(costs.front(), "[InAppShop.NoAdsCard.SetExternalCurrencyCost]", price);
    TMP_Price->SetText(price);
    // Kept for OnButtonEvent, which buys with the cost last shown.
    _costID = costs.front()._id;
    ShopHelper::CacheCostInfoToBehavior(BTN_Frame.Get(), _productID, _costID);
}

void NoAdsCard::OnButtonEvent(Button* button) {
    // Zero means that Init has not run yet.
    if (!_productID) return Log::Error("[InAppShop.NoAdsCard.OnButtonEvent] 초기화가 이루어지지 않았습니다.");
    if (BTN_Frame == button) ShopController::Instance().TryPurchase(BTN_Frame.Get(), _productID, _costID, nullptr);
}

} // namespace Vantrel
