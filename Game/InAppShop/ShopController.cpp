/*
 * Builds the shop's products from the data tables and keeps them current while the game runs.
 * OnInit fetches the save and asks for the currency code; the answer generates _productViews,
 * which the red dots, the categories and the screen read. A timer, a new level and the store's
 * answer then renew parts of them and tell the listeners through InvokeListeners. Purchase counts
 * live in _saveData and are copied into the costs, so UpdateCosts must run before a changed count
 * is seen. A null _saveData means that the shop is not running.
 */
#include "Game/InAppShop/ShopController.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"
#include "Framework/Core/App.h"
#include "Framework/Telmar/IAP_v2/PaymentManager.h"
#include "Framework/Telmar/IAP_v2/PurchaseHelper.h"
#include "Framework/Util/SimpleTM/SimpleToastMessage.h"
#include "Game/Common/ViewManager.h"
#include "Game/InAppShop/InAppShopView.h"
#include "Game/InAppShop/ShopSpecialPackPurchaseInfo.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/QuestManager.h"
#include "Game/SaveData/SaveDataManager.h"
#include "Game/SaveData/SaveData_Shop.h"
#include "Game/Statics/QuestData.h"
#include "Game/Statics/ShopData.h"
#include "Game/Statics/WeaponData.h"
#include "Game/UI/LobbySideMenuButtons.h"
#include "Game/UserCurrency/PlayerLevel.h"
#include <algorithm>

namespace Vantrel {

using Cost = ProductViewData::Cost;
using Reward = ProductViewData::Reward;

bool ShopController::OnInit() {
    _saveData = SaveDataManager::GetData<SaveData_Shop>();
    // Fails before anything is subscribed or started, so nothing is left to undo.
    if (!_saveData) {
        Log::Error("[ShopController - OnInit] ManagedData is null !");
        return false;
    }
    if (_saveData->AdsFree()) RemoveAds(); // whatever other files say
    // The products come with the answer; until then the list may be empty.
    Telmar::IAP_v2::PurchaseHelper::InitCurrencyCode([this] {
        if (!_saveData) return; // the game was left meanwhile
        GenerateProductViewData();
        ShopSpecialPackPurchaseInfo::Init();
        OnPostUpdatedProducts();
    });
    App::SwapCoroutine(_timerCoroutine, Co_Timer());
    PlayerLevel::OnChangeLevel.Add(this, &ShopController::OnLevelChanged);
    QuestManager::OnQuestReceived.Add(this, &ShopController::OnReceiveQuest);
    return true;
}
void ShopController::OnRelease() {
    PlayerLevel::OnChangeLevel.Remove(this, &ShopController::OnLevelChanged);
    QuestManager::OnQuestReceived.Remove(this, &ShopController::OnReceiveQuest);
    App::ReleaseCoroutine(_timerCoroutine);
    // Answers that are still on their way look at this and do nothing.
    _saveData = nullptr;
}
void ShopController::ReserveSave() {
    if (_saveData) _saveData->ReserveSave();
}

// ---- What is sold

void ShopController::GenerateProductViewData() {
    // Starts from nothing, so that rows gone from the tables leave no product behind. The
    // listeners are kept apart from the products and stay.
    _productViews.Clear();
    _stackableItemTypeHash.clear();
    for (auto* row : DataBase::GetValues<ShopProductData>()) {
        ProductViewData& product = _productViews[row->id];
        product = {row->id,
                   row->title,
                   row->description,
                   row->prefab,
                   row->icon,
                   row->extra_value_percentage,
                   E_ShopCategory(row->category_id),
                   row->order_in_category,
                   GenerateRewards(RewardRowsOf(*row)),
                   {}};
        // Products may share a group of costs. Each gets its own copy, with the cash count of that
        // product; the other counts go by the cost's row and are therefore shared.
        for (auto* cost : DataBase::GetValues<ShopProductCostData>())
            if (cost->group_id == row->cost_group_id) product._costGroup.push_back(GenerateCost(row->id, *cost));
        // The lowest number comes first, equal ones stay as in the table.
        std::ranges::stable_sort(product._costGroup, {}, &Cost::_priority);
        for (const Reward& reward : product._rewardGroup)
            if (reward._rewardType == E_ShopRewardType::StackableItem) _stackableItemTypeHash.insert(E_StackableItemType(reward._itemID));
    }
}

ShopController::RewardRows ShopController::RewardRowsOf(const ShopProductData& product) {
    RewardRows rows = DataBase::GetValues<ShopProductRewardData>();
    std::erase_if(rows, [&product](auto* row) { return row->group_id != product.reward_group_id; });
    return rows;
}
Reward ShopController::GenerateReward(const ShopProductRewardData& row) {
    Reward reward;
    reward._id = row.id;
    reward._rewardType = E_ShopRewardType(row.reward_type);
    reward._itemID = row.item_id;
    // An amount of 0 means that it depends on the player's level; any other is taken as it stands.
    // OnLevelChanged looks for the same 0.
    reward._amount = row.amount
                         ? row.amount
                         : ShopHelper::GetDynamicRewardAmount(E_StackableItemType(row.item_id), PlayerLevel::Level(), row.dynamic_reward);
    if (reward._rewardType != E_ShopRewardType::WeaponBox) return reward;
    if (auto* box = DataBase::Get<WeaponBoxData>(row.item_id)) {
        reward._boxType = E_BoxType(box->box_type);
        reward._pityCountLegend = box->pity_count_legendary;
        // Without its row the box still becomes a reward, with no pity counts.
        reward._pityCountEpic = box->pity_count_epic;
    } else
        Log::Error(Format("Failed to get weaponBox data, {0}", row.item_id));
    return reward;
}
std::vector<Reward> ShopController::GenerateRewards(const RewardRows& rows) {
    std::vector<Reward> rewards;
    for (auto* row : rows) rewards.push_back(GenerateReward(*row));
    return rewards;
}

Cost ShopController::GenerateCost(int32_t productId, const ShopProductCostData& row) {
    return {row.id,         E_ShopCostType(row.cost_type), row.cost_param,
            row.cost_value, row.max_purchase_count,        CurrentCount(productId, row),
            row.priority};
}
int32_t ShopController::CurrentCount(int32_t productId, const ShopProductCostData& row) {
    // Without a limit there is nothing to count, and the save is not asked.
    if (row.max_purchase_count <= 0) return 0;
    auto currency = E_ExternalCurrency(row.cost_param);
    // Cash counts for good and per product. It is capped, so 5 purchases with a limit of 3 give 3,
    // and 0 are left instead of -2.
    if (currency == E_ExternalCurrency::Cash) return std::min(GetPurchaseRecord(productId), row.max_purchase_count);
    return GetResettableExternalCurrency(currency, row.id);
}
int32_t ShopController::GetResettableExternalCurrency(E_ExternalCurrency currency, int32_t costId) {
    int64_t time = 0;
    int32_t count = 0;
    // No record yet means that it was not used.
    if (!_saveData || !_saveData->GetExternalCurrencyRecord(currency, costId, time, count)) return 0;
    if (!ShopHelper::HasPassedUTC0Time({time})) return count;
    // Reading may write: the first question after the day has changed clears the old record and
    // has it saved.
    _saveData->ResetCurrencyRecord(currency, costId);
    ReserveSave();
    return 0;
}

bool ShopController::UpdateCosts(ProductViewData& product) {
    bool hasChanged = false;
    for (Cost& cost : product._costGroup) {
        auto* row = DataBase::Get<ShopProductCostData>(cost._id);
        // A cost whose row is gone counts as unused.
        int32_t count = row ? CurrentCount(product._id, *row) : 0;
        hasChanged |= count != cost._currentPurchaseCount;
        cost._currentPurchaseCount = count;
    }
    return hasChanged;
}
void ShopController::InvokeListeners(int32_t productId) {
    auto* listeners = _productUpdateListeners.Find(productId);
    // Nobody need be listening to this product, and the id may be unknown; the general notice
    // below goes out in either case.
    if (auto* product = FindProduct(productId); product && listeners) (*listeners)(*product);
    OnPostUpdatedProducts();
}

ShopController::Categories ShopController::ProductViewsByCategory() const {
    Categories categories;
    // These are copies: later changes to the products do not reach them.
    for (auto& [id, product] : _productViews) categories[product._shopCategory].push_back(product);
    for (auto& [category, products] : categories) std::ranges::stable_sort(products, {}, &ProductViewData::_orderInCateogy);
    return categories;
}

bool ShopController::IsPaidUser() const { return _saveData && _saveData->GetPurchaseCount() > 0; }
int32_t ShopController::GetPityProgressCount(int32_t boxId, E_Rarity rarity) const {
    return _saveData ? _saveData->GetPityProgressCount(boxId, rarity) : 0;
}
int32_t ShopController::GetPurchaseRecord(int32_t productId) const { return _saveData ? _saveData->GetPurchaseRecord(productId) : 0; }

// ---- Red dots, and a new day

bool ShopController::HasRedDotProduct() const {
    return std::ranges::any_of(_productViews, [](auto& entry) { return ShopHelper::HasRedDot(entry.second._costGroup); });
}
bool ShopController::HasRedDotInCategory(E_ShopTabCategory tab) const {
    return std::ranges::any_of(_productViews, [tab](auto& entry) {
        // Products know their category, and the category's row knows its tab. Without that row the
        // product gives no tab a dot.
        auto* category = DataBase::Get<ShopProductCategoryData>(int(entry.second._shopCategory));
        return category && category->ShopTabCategory == tab && ShopHelper::HasRedDot(entry.second._costGroup);
    });
}
void ShopController::CheckAndNotifyProductRedDot() {
    bool isAvailable = HasRedDotProduct();
    // Told on a change only, and before the new state is stored below.
    if (isAvailable != _avaiableProduct) OnProductAvailable(isAvailable);
    for (auto& [id, product] : _productViews) {
        // The listeners are told whether or not a count has changed.
        UpdateCosts(product);
        InvokeListeners(id);
    }
    _avaiableProduct = isAvailable;
}
Routine ShopController::Co_Timer() {
    // Compares dates each second instead of waiting for midnight, so a day that changed while the
    // game was asleep is noticed too.
    DateTime day = DateTime::UtcNow().Date();
    for (int seconds = 1;; ++seconds) {
        co_await Seconds(1);
        if (DateTime today = DateTime::UtcNow().Date(); today != day) { // also when the clock went back
            day = today;
            Instance().CheckAndNotifyProductRedDot();
        }
        if (seconds % 60 == 0) Instance().RefreshStore(); // something that he has paid for may wait there
        Instance().HandOverUnfinished();
    }
}

void ShopController::OnLevelChanged(int32_t) {
    for (auto& [id, product] : _productViews) {
        auto* row = DataBase::Get<ShopProductData>(id);
        RewardRows rewards = row ? RewardRowsOf(*row) : RewardRows{};
        // Fixed rewards do not depend on the level and are left alone. A product without rewards,
        // or without its row, is passed over here as well.
        if (std::ranges::none_of(rewards, [](auto* reward) { return reward->amount == 0; })) continue;
        // Just the rewards are replaced; the costs keep their counts.
        product._rewardGroup = GenerateRewards(rewards);
        InvokeListeners(id);
    }
}
void ShopController::OnReceiveQuest(int32_t questGroupId) {
    auto* quest = QuestManager::CurrentQuest(questGroupId);
    // The quest asks for a purchase, so the shop has to be open for it.
    if (quest && quest->Condition_Type_Enum == E_GlobalEventType::PurchaseShopFirstChest)
        OnBoardingManager::TryOpenContents(E_OpenContentsType::OpenInAppShop, true);
}

// ---- The screen

void ShopController::RefreshStore() {
    using Telmar::IAP_v2::PaymentManager;
    // Once the store is ready this does nothing, so the call each minute is a new try after a
    // failure.
    if (PaymentManager::InitializedIAP()) return;
    PaymentManager::InitIapManager([this](bool isReady) {
        // The answer may come after OnRelease.
        if (!isReady || !_saveData) return;
        for (auto& [id, product] : _productViews) InvokeListeners(id);
    });
}
bool ShopController::IsOpen() {
    if (OnBoardingManager::IsOpenedType(E_OpenContentsType::OpenInAppShop)) return true;
    SimpleToastMessage::Show("Shop is Not Unlocked Yet");
    return false;
}
void ShopController::ShowViewAndLerpToCategory(E_ShopCategory category) {
    if (!IsOpen()) return;
    ViewManager::ShowView<InAppShopView>([] { ViewManager::ShowView<LobbySideMenuButtons>(); });
    // Asked for after it is shown, and it may still be missing; then there is nothing to scroll.
    if (auto* view = ViewManager::GetView<InAppShopView>()) view->LerpToShopCategory(category);
}
void ShopController::ShowViewAndLerpToStackableTab(E_StackableItemType type) {
    // Checked before the goods, so that a locked shop gives its message whatever was asked for.
    // The second check further on then passes silently.
    if (!IsOpen()) return;
    if (!_stackableItemTypeHash.contains(type)) return Log::Info("현재 상점에는 {0}의 아이템을 팔고있지 않습니다.", type);
    switch (type) {
    case E_StackableItemType::Stackable_Gold: return ShowViewAndLerpToCategory(E_ShopCategory::EnhancementMat);
    case E_StackableItemType::Stackable_Gem: return ShowViewAndLerpToCategory(E_ShopCategory::WeaponMat);
    case E_StackableItemType::Stackable_Crystal: return ShowViewAndLerpToCategory(E_ShopCategory::Crystal);
    // Sold, but without a category of its own here: the shop opens with None.
    default: return ShowViewAndLerpToCategory(E_ShopCategory::None);
    }
}

} // namespace Vantrel
