// Paying for products, and handing them over.
#include "Engine/Canvas/Controls.h"
#include "Engine/Core/Log.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Platform/Files.h"
#include "Engine/Text/Format.h"
#include "Framework/Core/User.h"
#include "Framework/Telmar/IAP_v2/PurchaseHelper.h"
#include "Framework/Util/SimpleTM/SimpleToastMessage.h"
#include "Game/Common/AnalyticsHelper.h"
#include "Game/Common/SoundManager.h"
#include "Game/DivadaVadad/StackableItemHelper.h"
#include "Game/InAppShop/ShopController.h"
#include "Game/InAppShop/ShopSpecialPackPurchaseInfo.h"
#include "Game/IngameRV/IngameRVManager.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/Quest/QuestManager.h"
#include "Game/SaveData/SaveDataManager.h"
#include "Game/SaveData/SaveData_Player.h"
#include "Game/SaveData/SaveData_Shop.h"
#include "Game/Statics/IAPProduct.h"
#include "Game/Statics/ShopData.h"
#include "Game/Statics/StackableItemData.h"
#include "Game/Types/Gain.h"
#include "Game/UserCurrency/PlayerLevel.h"
#include "Game/UserCurrency/Purse.h"
#include "Game/Weapon/Arsenal.h"

namespace Vantrel {

using Telmar::IAP_v2::EBuyResult;
using Telmar::IAP_v2::PurchaseHelper;
using enum E_StackableItemType;

// Analytics take 32 bits while the purse counts in 64. 3,000,000,000 is sent as 2,147,483,647; a
// spend of -300 passes unchanged.
static int32_t Narrow(int64_t amount) { return int32_t(std::min<int64_t>(amount, INT32_MAX)); }
static int32_t MainQuest() { return QuestManager::GetCurrentQuestId(QuestManager::MAIN_QUEST_GROUP_ID); }

// What analytics call a place where goods come from or crystals go; videos have a name for every product.
static ERewardedPlacement PlacementOf(const ShopProductRewardData& reward) {
    // The kind of reward is settled first, because the goods type is consulted for stackable
    // rewards alone. ShopItem is the answer for whatever has no place of its own, and PayWithItems
    // sends no crystal event for it.
    if (reward.ShopRewardType == E_ShopRewardType::WeaponBox) return ERewardedPlacement::chestopen_shop;
    if (reward.ShopRewardType != E_ShopRewardType::StackableItem) return ERewardedPlacement::ShopItem;
    switch (reward.StackableItemType) {
    case Stackable_Gold: return ERewardedPlacement::gold_shop;
    case Stackable_Gem: return ERewardedPlacement::bluestone_shop;
    case Stackable_Crystal: return ERewardedPlacement::gem_shop;
    case Stackable_SoulStone: return ERewardedPlacement::orb1_shop;
    case Stackable_SoulStone2: return ERewardedPlacement::orb2_shop;
    case Stackable_WeaponScroll_Normal: return ERewardedPlacement::scroll_shop;
    default: return ERewardedPlacement::ShopItem;
    }
}
void ShopController::SendCrystalChange(int64_t change, const std::string& placementGain, const std::string& placementSpend) const {
    // Reads the purse and both running totals as they are now, so callers must change them before
    // they call. One of the two placements is empty, depending on whether crystals came or went.
    AnalyticsHelper::SendChangeInAppCurreny(Narrow(change), Narrow(Purse::Crystal()), Narrow(_saveData->GetCumulativeGainAmount()),
                                            Narrow(_saveData->GetCumulativeSpendAmount()), PlayerLevel::Level(), placementGain,
                                            placementSpend, IsPaidUser() ? "Yes" : "No");
}

// ---- A purchase

void ShopController::TryPurchase(Button* pressed, int32_t productId, int32_t costId, ResultCallback callback) {
    auto* cost = DataBase::Get<ShopProductCostData>(costId);
    // Refuse concerns the button alone. The request goes on regardless, so that PayWithItems shows
    // the toast and the caller gets its failed result.
    if (cost && cost->CostType == E_ShopCostType::StackableItem &&
        !Purse::CheckStackableItemEnough(E_StackableItemType(cost->cost_param), cost->cost_value))
        pressed->Refuse();
    // The button's position becomes the point from which the goods fly.
    TryPurchase({std::move(callback), productId, costId, pressed->GetObject()->Position()});
}
bool ShopController::TryPurchaseWithCachedCostInfoBehavior(Component* behavior, ResultCallback callback) {
    auto* button = behavior->GetComponent<Button>();
    auto* info = behavior->GetComponent<CostInfoBehavior>();
    if (button && info)
        TryPurchase(button, info->_productID, info->_costID, std::move(callback));
    else
        Log::Error("Failed to get cost => " + behavior->GetObject()->Name());
    // Says whether a purchase was begun, not whether it succeeded; that comes through the
    // callback.
    return button && info;
}

void ShopController::TryPurchase(const PurchaseRequest& request) {
    Log::Info("==> ProductID:{0}, costID:{1}", request._productID, request._costID);
    auto* product = DataBase::Get<ShopProductData>(request._productID);
    if (!product) return Log::Error("==> Fail to get DB.ShopProductData - Request:" + request.ToText());
    auto* cost = DataBase::Get<ShopProductCostData>(request._costID);
    if (!cost) return Log::Error("==> Fail to get DB.ShopProductCostData - Request:" + request.ToText());
    // Paying may end much later, after a video or an answer of the store. The request is therefore
    // copied, while the table rows are held by pointer and must stay loaded until then.
    PayForCost(*product, *cost, RewardRowsOf(*product),
               [this, request, product, cost](bool isPaid) { Complete(request, *product, *cost, isPaid); });
}

void ShopController::Complete(const PurchaseRequest& request, const ShopProductData& product, const ShopProductCostData& cost,
                              bool isPaid) {
    PurchaseResult result;
    result._success = isPaid;
    result._productID = product.id;
    // Goods are given before the callback runs, so that the result can carry the cards drawn from
    // boxes. A failed purchase reports just the product and _success as false.
    if (isPaid) {
        RewardRows rewards = RewardRowsOf(product);
        result._gachaItemInfos = GiveRewards(product.id, cost, rewards, request._spreadPoint);
        result._cost = GenerateCost(product.id, cost);
        result._rewards = GenerateRewards(rewards);
    } else
        Log::Info("The purchase failed. ProductID:{0}, cost group:{1}", product.id, product.cost_group_id);
    // Empty for purchases that HandOverUnfinished brings in, as no screen waits for them.
    if (request._resultCallback) request._resultCallback(result);
    if (isPaid) {
        SoundManager::PlaySfx("ItemGet_Many");
        SoundManager::PlaySfx("UI_Purchase");
    }
    // Also after a failure, so that the costs shown are brought up to date either way.
    PostPayForCost(isPaid, product.id);
}

void ShopController::PostPayForCost(bool isSuccess, int32_t productId) {
    ProductViewData* product = _productViews.Find(productId);
    if (!product) return;
    // Counted before the costs are updated and the listeners called, so they already find this
    // purchase in the records. Products without a limit are not recorded here.
    if (isSuccess && product->IsLimited()) {
        RecordPurchase(productId);
        if (ShopSpecialPackPurchaseInfo::IsSeries(product->_title)) ShopSpecialPackPurchaseInfo::Refresh(product->_title);
    }
    UpdateCosts(*product);
    InvokeListeners(productId);
}
void ShopController::RecordPurchase(int32_t productId) {
    if (!_saveData) return;
    _saveData->IncreasePurchaseRecord(productId);
    ReserveSave();
}

// ---- Paying

void ShopController::PayForCost(const ShopProductData& product, const ShopProductCostData& cost, const RewardRows& rewards,
                                Completion done) {
    // No save data means no way to remember the purchase, so nothing is charged.
    if (!_saveData) return;
    // The same column means two things: a currency here, but a kind of goods when the cost type is
    // StackableItem. The value is used in the ExternalCurrency case alone.
    auto currency = E_ExternalCurrency(cost.cost_param);
    switch (E_ShopCostType(cost.cost_type)) {
    case E_ShopCostType::StackableItem: return PayWithItems(cost, rewards, done);
    case E_ShopCostType::ExternalCurrency:
        if (currency == E_ExternalCurrency::Cash) return PayWithMoney(product, cost, std::move(done));
        if (currency != E_ExternalCurrency::Unknown) return PayWithUse(currency, cost, rewards, std::move(done));
        return;
    default: Log::Error(Format("Not defined costType => {0}", cost.cost_type));
    }
}

void ShopController::PayWithItems(const ShopProductCostData& cost, const RewardRows& rewards, const Completion& done) {
    // Checks and takes in one step, so nothing has been paid when this fails.
    if (!Purse::TryPayStackableItem(E_StackableItemType(cost.cost_param), cost.cost_value)) {
        auto* good = StackableItemData::Get(E_StackableItemType(cost.cost_param)); // crystals or keys
        SimpleToastMessage::Show(Format("Not Enough {0}s", good ? good->Name : "Crystal"));
        return done(false);
    }
    if (cost.cost_param == int(Stackable_Crystal)) {
        // Added before SendCrystalChange, which reports this total.
        _saveData->AddCumulativeSpendAmount(cost.cost_value);
        ReserveSave();
        // The first reward names the purchase, whatever else is in it. A weapon box for 300
        // crystals sends -300 with chestopen_shop; a product that starts with an unlisted reward
        // or with crystals sends nothing.
        ERewardedPlacement placement = rewards.empty() ? ERewardedPlacement::ShopItem : PlacementOf(*rewards.front());
        if (placement != ERewardedPlacement::ShopItem && placement != ERewardedPlacement::gem_shop)
            SendCrystalChange(-cost.cost_value, {}, ToText(placement));
    }
    done(true);
}

void ShopController::PayWithUse(E_ExternalCurrency currency, const ShopProductCostData& cost, const RewardRows& rewards, Completion done) {
    // With a maximum of 3 the uses at counts 0, 1 and 2 go through, and at 3 the purchase fails
    // before a video starts.
    if (cost.max_purchase_count <= GetResettableExternalCurrency(currency, cost.id)) return done(false);
    // Captures copies, the cost by its id, since it may run long after this method has returned.
    // Save data is checked again for the same reason.
    auto record = [this, currency, id = cost.id, done] {
        if (!_saveData) return;
        GetResettableExternalCurrency(currency, id); // the video may have ended on a new day
        _saveData->RecordExternalCurrency(currency, id);
        ReserveSave();
        // Last, so that the cost Complete generates for the result comes after this use was
        // recorded.
        done(true);
    };
    // What is free is recorded on the spot; a video passes through the same steps from its
    // callback.
    if (currency == E_ExternalCurrency::Free) return record();
    ERewardedPlacement placement = rewards.empty() ? ERewardedPlacement::ShopItem : PlacementOf(*rewards.front());
    IngameRVManager::PlayRV(placement, [placement, record] {
        AnalyticsHelper::SendAD2Event(PlayerLevel::Level(), MainQuest(), ToText(placement));
        record();
    });
}

void ShopController::PayWithMoney(const ShopProductData& product, const ShopProductCostData& cost, Completion done) {
    // For money the cost value is the id of a store product, not a price.
    auto* iapProduct = DataBase::Get<IAPProduct>(cost.cost_value);
    if (!iapProduct) {
        Log::Error(Format("인앱 상품 정보를 가져오지 못했습니다. productId={0}", product.id));
        return done(false);
    }
    PurchaseHelper::TryBuy(iapProduct->ProductCategory, iapProduct->ProductName,
                           [this, &product, isForGood = iapProduct->ProductCategory == Telmar::EProductCategory::Nonconsumable,
                            done](EBuyResult result, const std::string& receipt) {
                               // Success does not call done directly. HandOver has to note the
                               // receipt first and decides whether goods are still due.
                               if (result == EBuyResult::Success) return HandOver(product.id, receipt, done);
                               if (result == EBuyResult::Fail) {
                                   SimpleToastMessage::Show("Purchase Not Completed");
                                   RefreshStore();
                               } else {
                                   SimpleToastMessage::Show(result == EBuyResult::Restored ? "Product Restored" : "Already Has Product");
                                   // Must come before done(false), which updates the costs and
                                   // calls the listeners: they should find the product recorded.
                                   // As done gets false, Complete gives no goods for it.
                                   if (isForGood) TakeAsBought(product);
                               }
                               done(false);
                           });
}

// He paid for it on another phone, or before he lost his files. Goods come once; what lasts is his here too.
void ShopController::TakeAsBought(const ShopProductData& product) {
    if (!_saveData) return;
    // A product restored a second time keeps its count instead of growing by one.
    if (!GetPurchaseRecord(product.id)) RecordPurchase(product.id);
    if (ShopSpecialPackPurchaseInfo::IsSeries(product.title)) ShopSpecialPackPurchaseInfo::Refresh(product.title);
    // Ad removal is the one reward applied again; boxes, weapons and goods in the same product are
    // passed over.
    for (auto* reward : RewardRowsOf(product))
        if (reward->ShopRewardType == E_ShopRewardType::NoAds) RemoveAds();
}
void ShopController::RemoveAds() {
    // Kept in two places, the shop's save data and User. User is saved at once, the shop's data
    // with its next save. Callers make sure that _saveData exists.
    _saveData->SetADsFree();
    ReserveSave();
    User::SetNoAds(true);
    User::Save();
}

// The money is gone. All that belongs to the purchase is saved together with its receipt, and only then the store forgets it.
void ShopController::HandOver(int32_t productId, const std::string& receipt, const Completion& done) {
    if (!_saveData) return; // at the next start
    // A receipt already noted skips the goods but still goes through the save below. That is the
    // case of a game that ended after saving and before the store was told: the next start just
    // finishes the purchase.
    if (!_saveData->IsHandedOver(receipt)) {
        _saveData->AddHandedOver(receipt); // first: whatever fails below, it does not come twice
        AnalyticsHelper::SendPurchase2Event(PlayerLevel::Level(), MainQuest(), ShopHelper::GetIAPProductName(productId));
        // Raised before done, because the ad removal event in GiveRewards reports this count and
        // should include the current purchase.
        _saveData->IncreasePurchaseCount();
        done(true);
        // Must follow done. While the goods are given, GetPreviousProductName still has to find
        // the purchase before this one.
        _saveData->SavePreviousProductID(productId);
    }
    _saveData->ReserveSave(1, [receipt] {
        // The store is told only when the files have settled. Until then it keeps listing the
        // purchase as unfinished, which is what lets a lost one come back.
        if (Files::Settle()) PurchaseHelper::Finish(receipt); // else the next start does
    });
    // The goods may have changed other save data than the shop's, so everything is written
    // together.
    SaveDataManager::SaveAll();
}

void ShopController::HandOverUnfinished() {
    // Needs the products, which are missing until the store's currency is known or waited for;
    // without them no receipt could be matched.
    if (!_saveData || _productViews.IsEmpty()) return;
    for (auto& paid : PurchaseHelper::GetUnfinished())
        for (auto& [id, product] : _productViews)
            for (auto& cost : product._costGroup) {
                auto* iapProduct = ShopHelper::GetIAPProduct(cost);
                // Costs not in money have no store product and drop out here. Name and category
                // must both fit. Should a second product fit the same receipt, HandOver finds it
                // noted already and gives nothing more.
                if (!iapProduct || iapProduct->ProductName != paid.Name || iapProduct->ProductCategory != paid.Category) continue;
                HandOver(id, paid.Receipt, [this, id, costId = cost._id](bool isPaid) {
                    // The request has no callback and no button, so its spread point stays at the
                    // default.
                    Complete({{}, id, costId}, *DataBase::Get<ShopProductData>(id), *DataBase::Get<ShopProductCostData>(costId), isPaid);
                    SimpleToastMessage::Show("Product Restored");
                });
            }
}

// ---- Handing over

// The purse reports crystals as found; these are reported by the shop.
static void TakeCrystals(int64_t amount, const Vector3& from) {
    StackableItemHelper::FlyFrom(Stackable_Crystal, from);
    // Stops at the upper limit instead of wrapping round. Setting the amount directly bypasses
    // Purse::AddStackableItem, so the two collect events are raised here: one general, one for
    // crystals.
    Purse::SetCrystal(AddSaturated(Purse::Crystal(), amount));
    GlobalEventManager::AddEventCount(E_GlobalEventType::Collect, amount, 0);
    GlobalEventManager::AddEventCount(E_GlobalEventType::Collect_SpecificObject, amount, int(Stackable_Crystal));
}

std::vector<ItemFormFillInfo> ShopController::GiveRewards(int32_t productId, const ShopProductCostData& cost, const RewardRows& rewards,
                                                          const Vector3& spreadPoint) {
    // Filled by weapon boxes alone; a product of goods and weapons returns no cards.
    std::vector<ItemFormFillInfo> cards;
    for (auto* reward : rewards) {
        Log::Info("Process give rewards ID:{0}", reward->id);
        switch (reward->ShopRewardType) {
        case E_ShopRewardType::StackableItem: {
            int64_t amount = GenerateReward(*reward)._amount;
            E_StackableItemType type = reward->StackableItemType;
            if (type == Stackable_Crystal)
                TakeCrystals(amount, spreadPoint);
            else
                Purse::AddStackableItem(type, amount, {.from = spreadPoint});
            // Goods from a video are also added up in the player's own save data; those bought or
            // given freely are not.
            if (cost.CostType == E_ShopCostType::ExternalCurrency && cost.ExternalCurrency == E_ExternalCurrency::Ads && amount > 0)
                if (auto player = SaveDataManager::GetData<SaveData_Player>()) player->AccumulateCurrency_RV(type, amount);
            if (type != Stackable_Crystal) break;
            // The purse was credited above and the total is raised here, so the event reports both
            // with this gain. 500 crystals send 500 with gem_shop as the place of gain and no
            // place of spending.
            _saveData->AddCumulativeGainAmount(amount);
            ReserveSave();
            SendCrystalChange(amount, ToText(ERewardedPlacement::gem_shop), {});
            break;
        }
        case E_ShopRewardType::Weapon:
            // Each call acquires one weapon, so an amount of 3 makes three calls.
            for (int i = 0; i < reward->amount; ++i) Arsenal::AcquireWeapon(reward->item_id);
            break;
        case E_ShopRewardType::WeaponBox: GiveWeaponBox(productId, cost, *reward, cards); break;
        case E_ShopRewardType::NoAds:
            RemoveAds();
            AnalyticsHelper::SendPurchaseNoAds(PlayerLevel::Level(), _saveData->GetPurchaseCount(), GetPreviousProductName());
            break;
        default: break;
        }
    }
    return cards;
}

static const char* OpenPathOf(const ShopProductCostData& cost) {
    // The codes are "0" for free, "1" for a video, "2" for keys and "3" for crystals. Anything
    // else, money included, is "-1".
    if (cost.CostType == E_ShopCostType::StackableItem)
        return ShopHelper::IsKey(cost.cost_param) ? "2" : cost.cost_param == int(Stackable_Crystal) ? "3" : "-1";
    return cost.ExternalCurrency == E_ExternalCurrency::Free ? "0" : cost.ExternalCurrency == E_ExternalCurrency::Ads ? "1" : "-1";
}
void ShopController::GiveWeaponBox(int32_t productId, const ShopProductCostData& cost, const ShopProductRewardData& reward,
                                   std::vector<ItemFormFillInfo>& cards) {
    std::vector<ItemFormFillInfo> drawn = OpenWeaponBox(reward.item_id, reward.amount);
    // Appended, since a product may hold several box rows and the result shows all their cards
    // together.
    cards.insert(cards.end(), drawn.begin(), drawn.end());
    const ProductViewData* product = FindProduct(productId);
    // Told after the draw, so that listeners who ask for the pity count get the new one.
    if (product && !product->_rewardGroup.empty()) PityCountUpdated(productId, product->_rewardGroup.front());
    // Added before the event, which sends the running total of this product: after 20 earlier
    // boxes, 10 more report 30.
    _saveData->AddChestCount(productId, reward.amount);
    ReserveSave();
    AnalyticsHelper::SendOpenChest_Store(PlayerLevel::Level(), _saveData->GetChestCount(productId), product ? product->_title : "",
                                         OpenPathOf(cost));
}

std::string ShopController::GetPreviousProductName() const {
    int32_t productId = _saveData->GetPreviousProductID();
    // An id of 0 stands for no earlier purchase and gives an empty name without an error line.
    if (!productId) return {};
    const ProductViewData* product = FindProduct(productId);
    if (!product) return Log::Error(Format("Failed to get product from DB - {0}", productId)), "";
    if (product->_costGroup.empty()) return Log::Error("CostGroup is empty"), "";
    // The first cash cost decides. A product with costs but none in cash gives an empty name,
    // without the error line that ShopHelper::GetIAPProductName writes.
    for (auto& cost : product->_costGroup)
        if (cost.Is(E_ExternalCurrency::Cash)) {
            auto* iapProduct = ShopHelper::GetIAPProduct(cost);
            return iapProduct ? iapProduct->product_name : "";
        }
    return {};
}

} // namespace Vantrel
