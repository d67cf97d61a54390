#pragma once
#include "Game/InAppShop/InAppShopView.h"
#include "WeaponBox_Legendary_Base.h"

namespace Vantrel {

// The best box: one, or ten at once, which is a product of its own.
class WeaponBox_Legendary : public WeaponBox_Legendary_Base, public IShopProduct {
public:
    static constexpr int32_t C_REWARDGROUP_ID_LEGENDARY = 10003;

    void Init(const ProductViewData&) override {} // it takes two
    void Init(const ProductViewData& once, const ProductViewData& sequence);
    void Uninit() override;
    void SetEnable(bool isEnabled) override;
    void OnButtonEvent(Button* button) override;

private:
    void Refresh_ButtonOnce(const ProductViewData& product);
    void Refresh_ButtonSequence(const ProductViewData& product);
    int32_t UpdateUI(const ProductViewData& product, const Ref<Button>& button, const Ref<Image>& icon, const Ref<Image>& redDot,
                     const Ref<Text>& text); // returns the cost that it offers
    void UpdatePityCount(int32_t productId, const ProductViewData::Reward& reward);
    void OnChangedStackableItem(E_StackableItemType type, int64_t amount);

    int32_t _productIDOnce = 0, _productIDSequence = 0, _costIDOnce = 0, _costIDSequence = 0;
};

} // namespace Vantrel
