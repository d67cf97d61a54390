#pragma once
#include "Game/InAppShop/InAppShopView.h"
#include "NoAdsCard_Base.h"

namespace Vantrel {

// The end of all interstitials, for money and once. Not offered where there are none.
class NoAdsCard : public NoAdsCard_Base, public IShopProduct {
public:
    void Init(const ProductViewData& product) override;
    void Uninit() override;
    void SetEnable(bool isEnabled) override;
    void OnButtonEvent(Button* button) override;

private:
    void Refresh(const ProductViewData& product);
    void SetCost(const std::vector<ProductViewData::Cost>& costs);
    int32_t _productID = 0, _costID = 0; // none before Init
};

} // namespace Vantrel
