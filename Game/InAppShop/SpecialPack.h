#pragma once
#include "Game/InAppShop/InAppShopView.h"
#include "Game/InAppShop/RewardForm.h"
#include "SpecialPack_Base.h"

namespace Engine {
class GridLayout;
}
namespace Vantrel {

// A pack for money, one of a series. Only the one whose turn it is can be seen.
class SpecialPack : public SpecialPack_Base, public IShopProduct {
public:
    static constexpr const char* PURCHASE_COUNT_DESC_MULTIPLE = "Purchases left {0}/{1}";

    void Init(const ProductViewData& product) override;
    void Uninit() override;
    void SetEnable(bool isEnabled) override;
    void OnButtonEvent(Button* button) override;

private:
    void Refresh();
    void SetPurchaseCount(int32_t left, int32_t total);
    void SetPrice();
    void SetRewards();
    void SetGridCellSize_RewardPanel();

    Ref<GridLayout> _rewardPanelGrid;
    FIELDS(SpecialPack, SpecialPack_Base, _rewardPanelGrid)

    ProductViewData _viewData; // its id is 0 before Init
    std::vector<Ref<RewardForm>> _rewards;
};

} // namespace Vantrel
