#pragma once
#include "Framework/Statics/DataBase.h"
#include "Game/Types/ShopTypes.h"
#include "Game/Types/StackableItemType.h"

namespace Quorvel::Statics {

using namespace Vantrel;

// A card of the shop.
struct ShopProductData : Data {
    int category_id = 0, cost_group_id = 0, reward_group_id = 0;
    int order_in_category = 0, extra_value_percentage = 0;
    bool enable = false;
    std::string title, description, icon, prefab;
    FIELDS(ShopProductData, Data, category_id, cost_group_id, reward_group_id, order_in_category, extra_value_percentage, enable, title,
           description, icon, prefab)
};

// A shelf of the shop; the id is an E_ShopCategory.
struct ShopProductCategoryData : Data {
    int order = 0, tab_category = 0;
    std::string title;

    E_ShopTabCategory ShopTabCategory{};

    void ParseJson() override;
    FIELDS(ShopProductCategoryData, Data, order, tab_category, title)
};

// One of the ways to pay for a product.
struct ShopProductCostData : Data {
    int group_id = 0;
    int cost_type = 0, cost_param = 0, cost_value = 0;
    int max_purchase_count = 0, priority = 0;

    E_ShopCostType CostType{};
    E_ExternalCurrency ExternalCurrency{};

    void ParseJson() override;
    FIELDS(ShopProductCostData, Data, group_id, cost_type, cost_param, cost_value, max_purchase_count, priority)
};

// One of the things in a product.
struct ShopProductRewardData : Data {
    int group_id = 0;
    int reward_type = 0, item_id = 0;
    int amount = 0;         // 0: by the player's level,
    int dynamic_reward = 0; // from this column of ShopDynamicReward

    E_ShopRewardType ShopRewardType{};
    E_StackableItemType StackableItemType = E_StackableItemType::Unknown;

    void ParseJson() override;
    FIELDS(ShopProductRewardData, Data, group_id, reward_type, item_id, amount, dynamic_reward)
};

// Amounts that grow with the player's level.
struct ShopDynamicReward : Data {
    int level = 0, stackable_type = 0;
    int64_t amount1 = 0, amount2 = 0, amount3 = 0;
    FIELDS(ShopDynamicReward, Data, level, stackable_type, amount1, amount2, amount3)
};

} // namespace Quorvel::Statics
