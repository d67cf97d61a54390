#pragma once
#include "Engine/Core/Component.h"
#include "Engine/Text/DateTime.h"
#include "Game/InAppShop/ProductViewData.h"

namespace Engine {
class Image;
class Sprite;
class Text;
} // namespace Engine
namespace Quorvel::Statics {
struct IAPProduct;
}
namespace Vantrel {

// What a buy button buys. Every one carries it; cards write it whenever they show a cost.
class CostInfoBehavior : public Component {
public:
    int32_t _productID = 0, _costID = 0;
};

// Small rules that the shop and its screens share.
class ShopHelper {
public:
    using Costs = std::vector<ProductViewData::Cost>;

    static bool HasPassedUTC0Time(const DateTime& utcTime); // a new day has begun since then
    // What a player of that level gets, from one of the three columns. -1, with an error line, when there is no such column.
    static int64_t GetDynamicRewardAmount(E_StackableItemType type, int32_t playerLevel, int32_t dynamicParam);
    static bool HasRedDot(const Costs& costs);       // something for nothing or for a video, or a key that fits
    static int32_t GetFreeCount(const Costs& costs); // left today, for nothing or for a video
    static std::string GetIAPProductName(int32_t shopProductId);
    static const IAPProduct* GetIAPProduct(const ProductViewData::Cost& cost); // none: not for money
    // As the store writes it; "-", with a line from whom it is about, while the store doesn't say
    static bool TryGetLocalPrice(const ProductViewData::Cost& cost, const std::string& who, std::string& price);
    static Sprite* GetCostIcon(const ProductViewData::Cost& cost); // none for money and for what is free
    // Shows what a box costs: for keys how many there are of how many, orange when that is not enough.
    static void ShowCost(const ProductViewData::Cost& cost, Image* icon, Text* amount);
    static void ShowPossible(const Text& price, bool isPossible); // on the ground of its button
    static bool IsKey(int32_t type);
    static bool IsBefore(E_ShopCategory a, E_ShopCategory b); // on the page

    struct PriorityComparer {
        bool operator()(E_ShopCategory a, E_ShopCategory b) const { return IsBefore(a, b); }
    };

    static void CacheCostInfoToBehavior(Component* behavior, int32_t productId, int32_t costId);
};

} // namespace Vantrel
