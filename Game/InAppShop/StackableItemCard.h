#pragma once
#include "Game/InAppShop/InAppShopView.h"
#include "StackableItemCard_Base.h"

namespace Vantrel {

// Some of one kind of goods, for crystals, a video, money or nothing. The whole card is its button.
class StackableItemCard : public StackableItemCard_Base, public IShopProduct {
public:
    void Init(const ProductViewData& product) override;
    void Uninit() override;
    void SetEnable(bool isEnabled) override;
    void OnButtonEvent(Button* button) override;

private:
    void Refresh(const ProductViewData& product);
    void SetDimed(bool isDimed);
    void SetFrameColor(E_ShopCategory category);
    void SetReward(const ProductViewData& product);
    void SetCost(const ProductViewData::Cost& cost);
    void TryPurchaseItem(bool needsConfirmation);
    void Purchase();

    Color haloColor_Crystal{1, 222 / 255.f, 134 / 255.f, 150 / 255.f}, haloColor_EnhancementMat{149 / 255.f, 251 / 255.f, 1, 150 / 255.f},
        haloColor_WeaponMat{1, 217 / 255.f, 243 / 255.f, 150 / 255.f};
    FIELDS(StackableItemCard, StackableItemCard_Base, haloColor_Crystal, haloColor_EnhancementMat, haloColor_WeaponMat)

    int32_t _productID = 0; // none before Init
    ProductViewData::Cost _productCost;
    ItemFormFillInfo _itemForm; // what one gets, for the question before it
};

} // namespace Vantrel
