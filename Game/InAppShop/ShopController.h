#pragma once
#include "Engine/Core/Event.h"
#include "Engine/Core/Routine.h"
#include "Engine/Math/Vector.h"
#include "Framework/Util/OrderedMap.h"
#include "Game/Common/ManagerBase.h"
#include "Game/InAppShop/ProductViewData.h"
#include "Game/InAppShop/ShopHelper.h"
#include <map>
#include <set>

namespace Engine {
class Button;
}
namespace Quorvel::Statics {
struct ShopProductCostData;
struct ShopProductData;
struct ShopProductRewardData;
} // namespace Quorvel::Statics
namespace Vantrel {

class SaveData_Shop;

// The shop behind its screens: what is sold, what it costs today, and how it changes hands.
// A purchase is paid once and handed over once. What was paid with real money, and not saved before the game ended, comes again from the
// store and is handed over then.
class ShopController : public ManagerBase<ShopController> {
public:
    static ShopController& Instance() { return _Instance(); }

    // ---- What is sold. Nothing, until the store has said its currency or stayed silent for a while.
    using Products = OrderedMap<int32_t, ProductViewData>;
    using Categories = std::map<E_ShopCategory, std::vector<ProductViewData>, ShopHelper::PriorityComparer>;
    const Products& ProductView() const { return _productViews; }
    const ProductViewData* FindProduct(int32_t productId) const { return _productViews.Find(productId); }
    Categories ProductViewsByCategory() const; // in the order of the page

    bool IsPaidUser() const;
    int32_t GetPityProgressCount(int32_t boxId, E_Rarity rarity) const; // boxes since the last weapon of that rarity
    int32_t GetPurchaseRecord(int32_t productId) const;
    bool HasRedDotProduct() const;
    bool HasRedDotInCategory(E_ShopTabCategory tab) const;

    template<class... Receiver> void AddProductUpdateListener(int32_t productId, Receiver... receiver) {
        _productUpdateListeners[productId].Add(receiver...); // named as for any event
    }
    template<class... Receiver> void RemoveProductUpdateListener(int32_t productId, Receiver... receiver) {
        if (auto* listeners = _productUpdateListeners.Find(productId)) listeners->Remove(receiver...);
    }
    Event<bool> OnProductAvailable;                                  // there is a red dot somewhere, or no more
    Event<int32_t, const ProductViewData::Reward&> PityCountUpdated; // the product whose boxes were opened, with its first reward
    Event<> OnPostUpdatedProducts;

    // ---- Buying. The callback comes once, perhaps much later; not at all when a video was not watched to its end.
    using ResultCallback = std::function<void(const PurchaseResult&)>;
    void TryPurchase(Button* pressed, int32_t productId, int32_t costId, ResultCallback callback);
    void TryPurchase(const PurchaseRequest& request);
    bool TryPurchaseWithCachedCostInfoBehavior(Component* behavior, ResultCallback callback); // what that button stands for
    void RecordPurchase(int32_t productId);
    void ReserveSave();

    // Draws so many boxes at once. After a number of boxes without an Epic or Legendary weapon the next one is. Empty when it failed.
    std::vector<ItemFormFillInfo> OpenWeaponBox(int32_t weaponBoxId, int32_t amount);
    std::vector<ItemFormFillInfo> CheatOpenWeaponBox(int32_t boxId, int32_t amount) { return OpenWeaponBox(boxId, amount); }

    // ---- The screen
    void RefreshStore();                                          // without the net at the start the store has no prices and sells nothing
    void ShowViewAndLerpToStackableTab(E_StackableItemType type); // where these goods are sold
    void ShowViewAndLerpToCategory(E_ShopCategory category);

    bool OnInit() override;
    void OnRelease() override;

private:
    using Completion = std::function<void(bool isPaid)>;
    using RewardRows = std::vector<const ShopProductRewardData*>;

    void GenerateProductViewData();
    static RewardRows RewardRowsOf(const ShopProductData& product);
    static ProductViewData::Reward GenerateReward(const ShopProductRewardData& row);
    static std::vector<ProductViewData::Reward> GenerateRewards(const RewardRows& rows);
    ProductViewData::Cost GenerateCost(int32_t productId, const ShopProductCostData& row);
    int32_t CurrentCount(int32_t productId, const ShopProductCostData& row);
    int32_t GetResettableExternalCurrency(E_ExternalCurrency currency, int32_t costId);
    bool UpdateCosts(ProductViewData& product);
    void InvokeListeners(int32_t productId);
    void CheckAndNotifyProductRedDot();
    static Routine Co_Timer(); // a new day at midnight UTC
    void OnLevelChanged(int32_t level);
    void OnReceiveQuest(int32_t questGroupId);
    static bool IsOpen(); // else it says so

    void PayForCost(const ShopProductData& product, const ShopProductCostData& cost, const RewardRows& rewards, Completion done);
    void PayWithItems(const ShopProductCostData& cost, const RewardRows& rewards, const Completion& done);
    void PayWithUse(E_ExternalCurrency currency, const ShopProductCostData& cost, const RewardRows& rewards, Completion done);
    void PayWithMoney(const ShopProductData& product, const ShopProductCostData& cost, Completion done);
    void HandOver(int32_t productId, const std::string& receipt, const Completion& done);
    void HandOverUnfinished();
    void TakeAsBought(const ShopProductData& product);
    void RemoveAds();
    void Complete(const PurchaseRequest& request, const ShopProductData& product, const ShopProductCostData& cost, bool isPaid);
    std::vector<ItemFormFillInfo> GiveRewards(int32_t productId, const ShopProductCostData& cost, const RewardRows& rewards,
                                              const Vector3& spreadPoint);
    void GiveWeaponBox(int32_t productId, const ShopProductCostData& cost, const ShopProductRewardData& reward,
                       std::vector<ItemFormFillInfo>& cards);
    void PostPayForCost(bool isSuccess, int32_t productId);
    std::string GetPreviousProductName() const;
    void SendCrystalChange(int64_t change, const std::string& placementGain, const std::string& placementSpend) const;

    Products _productViews;
    OrderedMap<int32_t, Event<const ProductViewData&>> _productUpdateListeners;
    std::shared_ptr<SaveData_Shop> _saveData;
    bool _avaiableProduct = false;
    RoutineHandle _timerCoroutine;
    std::set<E_StackableItemType> _stackableItemTypeHash; // all goods that some product holds
};

} // namespace Vantrel
