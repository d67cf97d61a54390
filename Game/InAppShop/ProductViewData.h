#pragma once
#include "Engine/Math/Vector.h"
#include "Game/Types/ItemFormFillInfo.h"
#include "Game/Types/ShopTypes.h"
#include <functional>
#include <string>
#include <vector>

namespace Vantrel {

// A product as the shop shows it: what is in it, and the ways to pay for it with their uses so far.
struct ProductViewData {
    struct Reward {
        int32_t _productID = 0, _id = 0; // _id: its row
        E_ShopRewardType _rewardType{};
        int32_t _itemID = 0; // a resource, a weapon or a weapon box
        int64_t _amount = 0;
        int32_t _pityCountLegend = 0, _pityCountEpic = 0; // of a weapon box
        E_BoxType _boxType{};
    };
    struct Cost {
        int32_t _id = 0; // its row
        E_ShopCostType _costType{};
        int32_t _costParam = 0;                                   // a resource or an E_ExternalCurrency
        int32_t _costValue = 0;                                   // an amount, or an IAPProduct for store money
        int32_t _maxPurchaseCount = 0, _currentPurchaseCount = 0; // 0 or less: as often as one likes
        int32_t _priority = 0;
        bool operator==(const Cost&) const = default;

        bool IsStackable() const { return _costType == E_ShopCostType::StackableItem; }
        bool Is(E_ExternalCurrency currency) const {
            return _costType == E_ShopCostType::ExternalCurrency && _costParam == int32_t(currency);
        }
        int32_t LeftCount() const { return _maxPurchaseCount - _currentPurchaseCount; }
        bool IsOverPurchaseCount() const { return _maxPurchaseCount > 0 && LeftCount() <= 0; }
        bool HasEnoughStackable() const;
        bool HasEnoughKey() const; // true for crystals: too few of them are told when one tries
        bool Purchasable() const { return !IsOverPurchaseCount() && HasEnoughKey(); }
    };

    int32_t _id = 0;
    std::string _title, _desc, _prefab, _icon; // _prefab: its card's template
    int32_t _extraValuePercentage = 0;
    E_ShopCategory _shopCategory{};
    int32_t _orderInCateogy = 0;
    std::vector<Reward> _rewardGroup;
    std::vector<Cost> _costGroup; // by priority

    bool SoldOut() const;   // nothing is left that can be bought for money only
    bool IsLimited() const; // sold for money only, and not for ever
    bool IsLimited_StackableItem() const;
    int32_t TotalLeftPurchaseCount() const;

    // The cost to offer: the first that can be paid, or else the last one. All zeros for a product without costs.
    Cost FirstPurchableCost() const;                // by priority
    Cost FirstPurchableCost_StackableFirst() const; // resources before anything else
    Cost FirstPurchableCost_RVFirst() const;        // the other way round
    Cost FirstNotOverPurhcaseCount() const;

    bool IsPaidWith(E_StackableItemType type) const;
    std::string ToText() const;
};

// How a purchase went.
struct PurchaseResult {
    bool _success = false;
    int32_t _productID = 0;
    ProductViewData::Cost _cost; // as it is after the purchase
    std::vector<ProductViewData::Reward> _rewards;
    std::vector<ItemFormFillInfo> _gachaItemInfos; // what was in its weapon boxes
};

struct PurchaseRequest {
    std::function<void(const PurchaseResult&)> _resultCallback; // or none
    int32_t _productID = 0, _costID = 0;
    Vector3 _spreadPoint{}; // on the canvas, from where the goods fly into their counters
    std::string ToText() const;
};

} // namespace Vantrel
