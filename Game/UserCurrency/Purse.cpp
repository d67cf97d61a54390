/*
 * Holds the player's balances in the save record and reports their changes. Gold, gem and crystal
 * have fields of their own, other goods lie in a map; SetStackableItem sends each kind to the
 * right place, and adding and paying both go through it. A setter stores the new amount first,
 * then reserves a save, then raises the events, so listeners read the new state. Gains are also
 * added up in the player's record, and crystals are reported to analytics. Without a save record,
 * amounts read as 0 and setters do nothing.
 */
#include "Game/UserCurrency/Purse.h"
#include "Engine/Core/Log.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Text/Format.h"
#include "Game/Common/AnalyticsHelper.h"
#include "Game/DivadaVadad/StackableItemHelper.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/SaveData/SaveDataManager.h"
#include "Game/SaveData/SaveData_Player.h"
#include "Game/SaveData/SaveData_Shop.h"
#include "Game/SaveData/SaveData_UserCurrency.h"
#include "Game/Statics/StackableItemData.h"
#include "Game/Types/Gain.h"
#include "Game/UserCurrency/CurrencyHelper.h"
#include "Game/UserCurrency/PlayerLevel.h"

namespace Vantrel {

using enum E_StackableItemType;

int64_t Purse::Gold() { return Record() ? Record()->Gold : 0; }
int64_t Purse::Gem() { return Record() ? Record()->Gem : 0; }
int64_t Purse::Crystal() { return Record() ? Record()->Crystal : 0; }

// The smallest 64-bit value has no positive counterpart, so negating it would overflow; the
// largest value stands in for it. In the usual case 5 now and 8 before give -3.
static int64_t Difference(int64_t now, int64_t before) { return AddSaturated(now, before == INT64_MIN ? INT64_MAX : -before); }

static void SetBalance(int64_t& balance, int64_t value, const Event<int64_t>& onChange, E_StackableItemType type) {
    if (value == balance) return;
    // Taken before the next line, since balance refers to the record itself and the old amount is
    // lost once it is written.
    int64_t change = Difference(value, balance);
    balance = value;
    Purse::ReserveSave();
    onChange(value);
    Purse::OnChangeStackableItem(type, value);
    Purse::SaveAccumulateCurrency(type, change);
    Purse::OnChangeCurrency();
}
void Purse::SetGold(int64_t gold) {
    if (Record()) SetBalance(Record()->Gold, gold, OnChangeGold, Stackable_Gold);
}
void Purse::SetGem(int64_t gem) {
    if (Record()) SetBalance(Record()->Gem, gem, OnChangeGem, Stackable_Gem);
}
void Purse::SetCrystal(int64_t crystal) {
    if (Record()) SetBalance(Record()->Crystal, crystal, OnChangeCrystal, Stackable_Crystal);
}

int64_t Purse::GetStackableItemAmount(E_StackableItemType type) {
    switch (type) {
    case Stackable_Gold: return Gold();
    case Stackable_Gem: return Gem();
    case Stackable_Crystal: return Crystal();
    default: return Record() ? Record()->StackableItems.Get(type) : 0;
    }
}
const Purse::Amounts* Purse::GetAllStackableItemAmount() { return Record() ? &Record()->StackableItems : nullptr; }

// Money is handed to its own setter, and a higher kind of gold ends up there too: the amount then
// replaces the whole gold balance. Callers that mean to add must use AddStackableItem.
void Purse::SetStackableItem(E_StackableItemType type, int64_t amount) {
    switch (CurrencyHelper::ConvertToCurrencyType(type)) {
    case CurrencyType::Gold: return SetGold(amount);
    case CurrencyType::Gem: return SetGem(amount);
    case CurrencyType::Crystal: return SetCrystal(amount);
    case CurrencyType::None: break;
    }
    if (type == Unknown)
        return Log::Error(Format("[UserInfo.CheckStackableItemEnough] Unknown 타입 재화를 Set하려 합니다! Type={0}", type));
    if (!Record()) return;
    int64_t& owned = Record()->StackableItems[type];
    // Other goods do not go below zero: a request for -3 stores 0, and the change is reckoned from
    // that 0.
    amount = std::max<int64_t>(amount, 0);
    if (amount == owned) return;
    int64_t change = amount - owned;
    owned = amount;
    ReserveSave();
    OnChangeStackableItem(type, amount);
    SaveAccumulateCurrency(type, change);
    OnChangeCurrency();
}

static E_StackableItemType OwnedKind(E_StackableItemType type) { // higher kinds of gold become gold
    auto currency = CurrencyHelper::ConvertToCurrencyType(type);
    return currency == CurrencyType::None ? type : CurrencyHelper::ConvertToStackableItemType(currency);
}
// A negative amount takes a promise back: 50 promised and then -50 leaves 0, and the entry is
// removed. The reference promised must not be used after that removal.
void Purse::Promise(E_StackableItemType type, int64_t amount) {
    if (!Record()) return;
    type = OwnedKind(type);
    int64_t& promised = Record()->Promised[type];
    promised = AddSaturated(promised, amount);
    if (promised <= 0) Record()->Promised.Remove(type);
    ReserveSave();
}
void Purse::AddStackableItem(E_StackableItemType type, int64_t addAmount, bool isCollectEvent) {
    if (type == Unknown) return Log::Error("Unknown 타입의 아이템을 먹었습니다.");
    auto owned = OwnedKind(type);
    // The sum is read and written under the owned kind: with 100 gold, 30 of a higher kind make
    // 130 gold. It saturates, so a huge gain stops at the limit instead of turning negative.
    SetStackableItem(owned, AddSaturated(GetStackableItemAmount(owned), addAmount));
    // Comes after the balance is set, because SendGemTracker reads Crystal() and reports it as the
    // amount after the gain.
    if (type == Stackable_Crystal) SendGemTracker(addAmount);
    if (!isCollectEvent) return;
    GlobalEventManager::AddEventCount(E_GlobalEventType::Collect, addAmount, 0);
    // Counted under the kind that was picked up, not the owned one, so quests can tell the higher
    // kinds of gold apart.
    GlobalEventManager::AddEventCount(E_GlobalEventType::Collect_SpecificObject, addAmount, int(type));
}
void Purse::AddStackableItem(E_StackableItemType type, int64_t addAmount, const Gain& gain) {
    // FlyFrom switches the effect on, so it has to come before flies is read; what is restored at
    // the end then includes it.
    if (gain.from) StackableItemHelper::FlyFrom(type, *gain.from);
    bool flies = StackableItemHelper::Get_UseAbsorbFx(type);
    // The display hears of the change while the amount is being added, so the effect must be off
    // around that call and is put back afterwards.
    if (gain.isSilent) StackableItemHelper::Set_UseAbsorbFx(type, false);
    AddStackableItem(type, addAmount, gain.isCollected);
    if (gain.isSilent) StackableItemHelper::Set_UseAbsorbFx(type, flies);
}
void Purse::AddStackableItems(const Amounts& addList, bool isCollectEvent) {
    for (auto& [type, amount] : addList) AddStackableItem(type, amount, isCollectEvent);
}

bool Purse::CheckStackableItemEnough(E_StackableItemType type, int64_t amount) {
    if (type != Unknown) return GetStackableItemAmount(type) >= amount;
    Log::Error(Format("[UserInfo.CheckStackableItemEnough] Unknown 타입 재화를 확인하려 합니다! Type={0}", type));
    return false;
}
bool Purse::TryPayStackableItem(E_StackableItemType type, int64_t payAmount) {
    // Subtracting a negative price would add: paying -5 out of 10 would leave 15.
    if (payAmount < 0) {
        Log::Error(Format("[UserInfo.TryPayStackableItem] 음수 값을 지불하려 합니다! {0}:{1}", type, payAmount));
        return false;
    }
    if (!CheckStackableItemEnough(type, payAmount)) return false;
    // Nothing to pay changes nothing: of a higher kind of gold none is owned, and setting it would set the gold itself.
    if (payAmount > 0) SetStackableItem(type, GetStackableItemAmount(type) - payAmount);
    return true;
}
bool Purse::CheckStackableItemEatBefore(E_StackableItemType type) {
    return Record() && (type == Stackable_Gold || Record()->StackableItems.Contains(type));
}

// --- Records of what was gained

void Purse::SaveAccumulateCurrency(E_StackableItemType type, int64_t changeValue) {
    auto log = [&](const char* step) { Log::Info("[UserCurrencyManager.SaveAccumulateCurrency]{0} {1}({2})", step, type, changeValue); };
    log("Begin");
    auto player = SaveDataManager::GetData<SaveData_Player>();
    // Only gains are added up: a change from 10 to 7 is logged but does not lower the total.
    if (player && changeValue > 0) {
        log("Save Currency");
        player->AccumulateCurrency(type, changeValue);
    }
    log("End");
}

void Purse::SendGemTracker(int64_t amount) {
    auto shop = SaveDataManager::GetData<SaveData_Shop>();
    // Needs the shop's record for the totals and the purchase count; without it nothing is sent.
    if (!shop) return;
    AnalyticsHelper::SendChangeInAppCurreny(TruncToInt(double(amount)), TruncToInt(double(Crystal())),
                                            TruncToInt(double(shop->GetCumulativeGainAmount())),
                                            TruncToInt(double(shop->GetCumulativeSpendAmount())), PlayerLevel::Level(), "", "drop_gem",
                                            shop->GetPurchaseCount() > 0 ? "Yes" : "No");
}

// --- For the developer's console

template<class Do> static void ForAllKinds(Do change) {
    // The higher kinds of gold are left out because they land in the same balance: with them the
    // cheat would add 10000 to the gold three times.
    for (auto* row : StackableItemData::GetAllData())
        if (row->Type_Enum != Unknown && row->Type_Enum != Stackable_Gold_T2 && row->Type_Enum != Stackable_Gold_T3) change(row->Type_Enum);
}
void Purse::CheatGetMoney() {
    ForAllKinds([](auto type) { AddStackableItem(type, 10000, true); });
}
void Purse::CheatResetMoney() {
    // Uses the normal setter, so displays and other listeners learn of the zeros.
    ForAllKinds([](auto type) { SetStackableItem(type, 0); });
}

} // namespace Vantrel
