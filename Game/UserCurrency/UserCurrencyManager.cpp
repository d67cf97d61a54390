#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Engine/Core/Frame.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Time.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Text/Format.h"
#include "Game/Common/AnalyticsHelper.h"
#include "Game/Common/Moment.h"
#include "Game/DivadaVadad/StackableItemHelper.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/SaveData/SaveDataManager.h"
#include "Game/SaveData/SaveData_Player.h"
#include "Game/SaveData/SaveData_Shop.h"
#include "Game/SaveData/SaveData_UserCurrency.h"
#include "Game/Statics/BuildingData.h"
#include "Game/Statics/ConfigData.h"
#include "Game/Statics/LevelData.h"
#include "Game/Statics/StackableItemData.h"
#include "Game/Types/Gain.h"
#include "Game/UserCurrency/CurrencyHelper.h"
#include "Game/UserCurrency/ExpHUD.h"
#include <algorithm>

namespace Vantrel {

using enum E_StackableItemType;

bool UserCurrencyManager::Init() {
    if (_data) return true;
    _data = SaveDataManager::GetData<SaveData_UserCurrency>();
    if (!_data) {
        Log::Error("[UserCurrencyManager - Init] ManagedData is null !");
        return false;
    }
    ReCalculateCurCargoAmount();
    static const bool isReleasedAtShutdown = (AtShutdown(Release), true);
    (void)isReleasedAtShutdown;
    return true;
}

void UserCurrencyManager::Release() {
    _data = nullptr;
    _combo = 0;
    _curCargo = 0;
    _isCargoApplyHold = false;
    for (auto* event : {&OnChangeCurrency, &OnChangeSmithyExpAcc, &OnChangeSmithyLevel, &OnEnterPortal, &OnEat_DuringCargoMaxed})
        event->Clear();
    for (auto* event : {&OnChangeGold, &OnChangeGem, &OnChangeCrystal, &OnChangeExp_Acc, &OnChangeExp, &OnChangeMaxCargo}) event->Clear();
    for (auto* event : {&OnChangeStackableItem, &OnAddStackableItem_Cargo}) event->Clear();
    for (auto* event : {&OnChangeExp_WithLevel_Acc, &OnChangeExp_WithLevel}) event->Clear();
    OnChangeLevel.Clear();
    OnChangeCargoFillRate.Clear();
    OnChangeStackableItem_Cargo.Clear();
}

void UserCurrencyManager::ReserveSave() {
    if (_data) _data->ReserveSave();
}
void UserCurrencyManager::ReserveLoosySave() {
    if (_data) _data->ReserveLoosySave();
}

// --- Money and goods

int64_t UserCurrencyManager::Gold() { return _data ? _data->Gold : 0; }
int64_t UserCurrencyManager::Gem() { return _data ? _data->Gem : 0; }
int64_t UserCurrencyManager::Crystal() { return _data ? _data->Crystal : 0; }

static int64_t Difference(int64_t now, int64_t before) { return AddSaturated(now, before == INT64_MIN ? INT64_MAX : -before); }

static void SetBalance(int64_t& balance, int64_t value, const Event<int64_t>& onChange, E_StackableItemType type) {
    if (value == balance) return;
    int64_t change = Difference(value, balance);
    balance = value;
    UserCurrencyManager::ReserveSave();
    onChange(value);
    UserCurrencyManager::OnChangeStackableItem(type, value);
    UserCurrencyManager::SaveAccumulateCurrency(type, change);
    UserCurrencyManager::OnChangeCurrency();
}
void UserCurrencyManager::SetGold(int64_t gold) {
    if (_data) SetBalance(_data->Gold, gold, OnChangeGold, Stackable_Gold);
}
void UserCurrencyManager::SetGem(int64_t gem) {
    if (_data) SetBalance(_data->Gem, gem, OnChangeGem, Stackable_Gem);
}
void UserCurrencyManager::SetCrystal(int64_t crystal) {
    if (_data) SetBalance(_data->Crystal, crystal, OnChangeCrystal, Stackable_Crystal);
}

int64_t UserCurrencyManager::GetStackableItemAmount(E_StackableItemType type) {
    switch (type) {
    case Stackable_Gold: return Gold();
    case Stackable_Gem: return Gem();
    case Stackable_Crystal: return Crystal();
    default: return _data ? _data->StackableItems.Get(type) : 0;
    }
}
const UserCurrencyManager::Amounts* UserCurrencyManager::GetAllStackableItemAmount() { return _data ? &_data->StackableItems : nullptr; }

void UserCurrencyManager::SetStackableItem(E_StackableItemType type, int64_t amount) {
    switch (CurrencyHelper::ConvertToCurrencyType(type)) {
    case CurrencyType::Gold: return SetGold(amount);
    case CurrencyType::Gem: return SetGem(amount);
    case CurrencyType::Crystal: return SetCrystal(amount);
    case CurrencyType::None: break;
    }
    if (type == Unknown)
        return Log::Error(Format("[UserInfo.CheckStackableItemEnough] Unknown 타입 재화를 Set하려 합니다! Type={0}", type));
    if (!_data) return;
    int64_t& owned = _data->StackableItems[type];
    amount = std::max<int64_t>(amount, 0);
    if (amount == owned) return;
    int64_t change = amount - owned;
    owned = amount;
    ReserveSave();
    OnChangeStackableItem(type, amount);
    SaveAccumulateCurrency(type, change);
    OnChangeCurrency();
}

void UserCurrencyManager::AddStackableItem(E_StackableItemType type, int64_t addAmount, bool isCollectEvent) {
    if (type == Unknown) return Log::Error("Unknown 타입의 아이템을 먹었습니다.");
    auto currency = CurrencyHelper::ConvertToCurrencyType(type);
    auto owned = currency == CurrencyType::None ? type : CurrencyHelper::ConvertToStackableItemType(currency);
    SetStackableItem(owned, AddSaturated(GetStackableItemAmount(owned), addAmount));
    if (type == Stackable_Crystal) SendGemTracker(addAmount);
    if (!isCollectEvent) return;
    GlobalEventManager::AddEventCount(E_GlobalEventType::Collect, addAmount, 0);
    GlobalEventManager::AddEventCount(E_GlobalEventType::Collect_SpecificObject, addAmount, int(type));
}
void UserCurrencyManager::AddStackableItem(E_StackableItemType type, int64_t addAmount, const Gain& gain) {
    if (gain.from) StackableItemHelper::FlyFrom(type, *gain.from);
    bool flies = StackableItemHelper::Get_UseAbsorbFx(type);
    if (gain.isSilent) StackableItemHelper::Set_UseAbsorbFx(type, false);
    AddStackableItem(type, addAmount, gain.isCollected);
    if (gain.isSilent) StackableItemHelper::Set_UseAbsorbFx(type, flies);
}
void UserCurrencyManager::AddStackableItems(const Amounts& addList, bool isCollectEvent) {
    for (auto& [type, amount] : addList) AddStackableItem(type, amount, isCollectEvent);
}

bool UserCurrencyManager::CheckStackableItemEnough(E_StackableItemType type, int64_t amount) {
    if (type != Unknown) return GetStackableItemAmount(type) >= amount;
    Log::Error(Format("[UserInfo.CheckStackableItemEnough] Unknown 타입 재화를 확인하려 합니다! Type={0}", type));
    return false;
}
bool UserCurrencyManager::TryPayStackableItem(E_StackableItemType type, int64_t payAmount) {
    if (payAmount < 0) {
        Log::Error(Format("[UserInfo.TryPayStackableItem] 음수 값을 지불하려 합니다! {0}:{1}", type, payAmount));
        return false;
    }
    if (!CheckStackableItemEnough(type, payAmount)) return false;
    // Nothing to pay changes nothing: of a higher kind of gold none is owned, and setting it would set the gold itself.
    if (payAmount > 0) SetStackableItem(type, GetStackableItemAmount(type) - payAmount);
    return true;
}
bool UserCurrencyManager::CheckStackableItemEatBefore(E_StackableItemType type) {
    return _data && (type == Stackable_Gold || _data->StackableItems.Contains(type));
}

// --- Experience and level

int32_t UserCurrencyManager::Level() { return _data ? std::max(_data->Level, 1) : 1; }
void UserCurrencyManager::SetLevel(int32_t level) {
    if (!_data || level == _data->Level) return;
    if (level > Level()) GlobalEventManager::AddEventCount(E_GlobalEventType::Level_Up, level - Level(), 0);
    _data->Level = level;
    ReserveSave();
    OnChangeLevel(level);
    GlobalEventManager::SetEventCount(E_GlobalEventType::Level_Reached, level, 0);
}

int64_t UserCurrencyManager::Exp_Acc() { return _data ? _data->ExpAcc : 0; }
void UserCurrencyManager::SetExp_Acc(int64_t exp) {
    if (!_data || exp == _data->ExpAcc) return;
    int64_t most = LevelUpData_Exp::PlayerMaxExp_Acc();
    _data->ExpAcc = most > 0 ? std::min(exp, most) : exp; // without the table nobody can say how much is too much
    RecalculateLevel_ByCurAccExp();
    ReserveSave();
    OnChangeExp_Acc(Exp_Acc());
    OnChangeExp(Exp());
    OnChangeExp_WithLevel_Acc(Exp_Acc(), Level());
    OnChangeExp_WithLevel(Exp(), Level());
}
int64_t UserCurrencyManager::Exp() { return Exp_Acc() - LevelUpData_Exp::GetTotalRequireExp_Acc(Level()); }
int64_t UserCurrencyManager::TotalRequireExp() { return LevelUpData_Exp::GetTotalRequireExp_CurLevel(Level()); }
float UserCurrencyManager::ExpRate() {
    int64_t required = TotalRequireExp();
    return required == 0 ? 0 : float(Exp()) / float(required);
}
void UserCurrencyManager::AddExp(int64_t amount) {
    if (amount < 0) return Log::Error(Format("[UserInfo.AddExp] 0보다 작은 경험치를 더하려 합니다! ({0})", amount));
    SetExp_Acc(AddSaturated(Exp_Acc(), amount));
}
void UserCurrencyManager::AddExp(int64_t amount, const Gain& gain) {
    if (gain.from) ExpHUD::SetSpreadPoint(*gain.from);
    ExpHUD::Set_UseAbsorbFx(!gain.isSilent);
    AddExp(amount);
    ExpHUD::Set_UseAbsorbFx(false);
}
int32_t UserCurrencyManager::GetLevelFromAccExp(int64_t curExp_Acc) { return LevelUpData_Exp::GetLevelByExpAcc(curExp_Acc); }
bool UserCurrencyManager::RecalculateLevel_ByCurAccExp() {
    if (Level() == LevelUpData_Exp::MaxLevel() || LevelUpData_Exp::PlayerMaxExp_Acc() == 0) return false;
    SetLevel(GetLevelFromAccExp(Exp_Acc()));
    return Level() < LevelUpData_Exp::MaxLevel();
}
void UserCurrencyManager::ForceSetLevel_AndFillExpAcc(int32_t level) {
    level = std::clamp(level, 1, std::max(LevelUpData_Exp::MaxLevel(), 1));
    if (level < Level()) SetLevel(level); // from the highest one no experience leads down
    SetExp_Acc(LevelUpData_Exp::GetTotalRequireExp_Acc(level));
    SetLevel(level);
}

bool UserCurrencyManager::IsClaimedReward(int32_t playerLevel) { return _data && _data->ClaimedLevelRewards.Get(playerLevel); }
void UserCurrencyManager::SaveClaimReward(int32_t playerLevel) {
    if (!_data) return;
    _data->ClaimedLevelRewards[playerLevel] = true;
    ReserveSave();
}

// --- Smithy

int32_t UserCurrencyManager::SmithyCurLevel() { return _data ? std::max(_data->SmithyLevel, 1) : 1; }
void UserCurrencyManager::SetSmithyCurLevel(int32_t level) {
    if (!_data || level == _data->SmithyLevel) return;
    _data->SmithyLevel = level;
    ReserveSave();
    OnChangeSmithyLevel();
}
int32_t UserCurrencyManager::SmithyNextLevel() { return SmithyCurLevel() + (IsSmithyMaxLevel() ? 0 : 1); }
bool UserCurrencyManager::IsSmithyMaxLevel() { return LevelUpData_Smithy::IsMaxLevel(SmithyCurLevel()); }

int32_t UserCurrencyManager::SmithyExpAcc() { return _data ? _data->SmithyExpAcc : 0; }
void UserCurrencyManager::SetSmithyExpAcc(int32_t exp) {
    if (!_data || exp == _data->SmithyExpAcc) return;
    auto* last = LevelUpData_Smithy::Get(LevelUpData_Smithy::MaxLevel());
    _data->SmithyExpAcc = last ? std::min(exp, last->RequireExp_Acc) : exp;
    ReserveSave();
    OnChangeSmithyExpAcc();
}
bool UserCurrencyManager::IsEnableSmithyUpgrade() {
    return !IsSmithyMaxLevel() && SmithyExpAcc() >= LevelUpData_Smithy::GetRequireExpAcc(SmithyNextLevel());
}
void UserCurrencyManager::ExecuteSmithyLevelUp() {
    if (IsSmithyMaxLevel()) return;
    SetSmithyCurLevel(SmithyCurLevel() + 1);
    auto* smithy = DataBase::Get<BuildingData>(BuildingData::Smithy);
    if (!smithy) return Log::Error("BuildingData에 대장간 건물 데이터가 없습니다. key(Smithy");
    GlobalEventManager::SetEventCount(E_GlobalEventType::Build_SpecificBuilding_LevelUp, SmithyCurLevel(), smithy->id);
}
void UserCurrencyManager::ForceSetSmithyLevel_AndFillExpAcc(int32_t level) {
    level = std::min(level, LevelUpData_Smithy::MaxLevel());
    SetSmithyCurLevel(level);
    SetSmithyExpAcc(std::max(SmithyExpAcc(), LevelUpData_Smithy::GetRequireExpAcc(level)));
}
int32_t UserCurrencyManager::GetSmithyLevelFromAccExp(int32_t exp) {
    int32_t level = LevelUpData_Smithy::MaxLevel();
    while (level > 1 && exp < LevelUpData_Smithy::GetRequireExpAcc(level)) --level;
    return std::max(level, 1);
}
bool UserCurrencyManager::RecalculateSmithyLevel_ByCurAccExp() {
    if (IsSmithyMaxLevel()) return false;
    SetSmithyCurLevel(GetSmithyLevelFromAccExp(SmithyExpAcc()));
    return !IsSmithyMaxLevel();
}

// --- Portal and sounds

int64_t UserCurrencyManager::LastEnterPortalTimeTick() { return _data ? _data->LastEnterPortalTimeTick : 0; }
void UserCurrencyManager::SetLastEnterPortalTimeTick(int64_t tick) {
    if (!_data || tick == _data->LastEnterPortalTimeTick) return;
    _data->LastEnterPortalTimeTick = tick;
    ReserveSave();
    OnEnterPortal();
}
int64_t UserCurrencyManager::PortalCooltimeTick() { return ConfigData::GetInt(ConfigData::HomePortalCoolTimeSec) * Time::TicksPerSecond; }
int64_t UserCurrencyManager::NextPortalTimeTick() { return AddSaturated(LastEnterPortalTimeTick(), PortalCooltimeTick()); }
bool UserCurrencyManager::IsPortalCooltimeReady() { return !_data || Moment::Since(_data->LastEnterPortalTimeTick) > PortalCooltimeTick(); }

int32_t UserCurrencyManager::Combo_Pitch() {
    if (Time::Now() - _comboTime > _C_COMBO_RESET_DURATION) ResetCombo();
    return _combo % comboPitchRotationCount;
}
void UserCurrencyManager::AddSFXCombo() {
    _combo = Combo_Pitch() + 1;
    _comboTime = Time::Now();
}

// --- Records of what was gained

void UserCurrencyManager::SaveAccumulateCurrency(E_StackableItemType type, int64_t changeValue) {
    auto log = [&](const char* step) { Log::Info("[UserCurrencyManager.SaveAccumulateCurrency]{0} {1}({2})", step, type, changeValue); };
    log("Begin");
    auto player = SaveDataManager::GetData<SaveData_Player>();
    if (player && changeValue > 0) {
        log("Save Currency");
        player->AccumulateCurrency(type, changeValue);
    }
    log("End");
}

void UserCurrencyManager::SendGemTracker(int64_t amount) {
    auto shop = SaveDataManager::GetData<SaveData_Shop>();
    if (!shop) return;
    AnalyticsHelper::SendChangeInAppCurreny(
        TruncToInt(double(amount)), TruncToInt(double(Crystal())), TruncToInt(double(shop->GetCumulativeGainAmount())),
        TruncToInt(double(shop->GetCumulativeSpendAmount())), Level(), "", "drop_gem", shop->GetPurchaseCount() > 0 ? "Yes" : "No");
}

// --- For the developer's console

template<class Do> static void ForAllKinds(Do change) {
    for (auto* row : StackableItemData::GetAllData())
        if (row->Type_Enum != Unknown && row->Type_Enum != Stackable_Gold_T2 && row->Type_Enum != Stackable_Gold_T3) change(row->Type_Enum);
}
void UserCurrencyManager::CheatGetMoney() {
    ForAllKinds([](auto type) { AddStackableItem(type, 10000, true); });
}
void UserCurrencyManager::CheatResetMoney() {
    ForAllKinds([](auto type) { SetStackableItem(type, 0); });
}
void UserCurrencyManager::CheatLevelUp() { SetExp_Acc(LevelUpData_Exp::GetTotalRequireExp_Acc(Level() + 1)); }
void UserCurrencyManager::CheatResetLevel() {
    SetExp_Acc(0);
    SetLevel(1);
}
void UserCurrencyManager::CheatGainSmithyExp() { SetSmithyExpAcc(LevelUpData_Smithy::GetRequireExpAcc(SmithyCurLevel() + 1)); }
void UserCurrencyManager::CheatResetSmithyData() {
    SetSmithyExpAcc(0);
    SetSmithyCurLevel(1);
}

} // namespace Vantrel
