/*
 * Draws weapon cards by chance, from fixed lists for new players, or from an insurance that fills
 * up a rarity the player is short of. Init reads the lists and sorts the weapons by rarity into
 * data kept for the run, so it has to come before any draw. A smithy draw tries the fixed list,
 * then the insurance, then chance; an in-app draw knows no insurance. The paid smithy draw wraps
 * the free one, which gives out the card and raises the smithy's experience, and that experience
 * in turn decides when the insurance is due.
 */
#include "Game/Gacha/GachaManager.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Math/Random.h"
#include "Engine/Text/Format.h"
#include "Engine/Text/Text.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/Statics/ConfigData.h"
#include "Game/Statics/LevelData.h"
#include "Game/Statics/RewardGroupData.h"
#include "Game/Statics/WeaponData.h"
#include "Game/UserCurrency/CurrencyHelper.h"
#include "Game/UserCurrency/Purse.h"
#include "Game/UserCurrency/SmithyLevel.h"
#include "Game/Weapon/WeaponDraws.h"
#include <algorithm>

namespace Vantrel {

constexpr int32_t DRAWS_BEFORE_LAST_INSURANCE = 200; // at the highest level, which has no next one to reach

struct ForcedResult {
    int32_t id;
    int64_t amount;
};
struct GachaRun {
    std::vector<ForcedResult> forcedSmithy, forcedInApp;
    OrderedMap<E_Rarity, std::vector<ItemFormFillInfo>> candidates;
};
static PerRun<GachaRun> run;

// "1001,3:500": a weapon, then 500 of a resource.
static std::vector<ForcedResult> ReadForcedResults(std::string_view key) {
    std::vector<ForcedResult> results;
    for (const std::string& entry : Split(ConfigData::GetText(key), ',')) {
        auto parts = Split(entry, ':');
        // "1001" alone becomes id 1001 with amount 1, and "3:500" becomes id 3 with amount 500.
        ForcedResult& result = results.emplace_back(0, parts.size() > 1 ? 0 : 1);
        TryParse(parts[0], result.id);
        if (parts.size() > 1) TryParse(parts[1], result.amount);
    }
    return results;
}

static ItemFormFillInfo MakeCard(const WeaponData& weapon) {
    return ItemFormFillInfo::CreateFillInfo_Weapon(-1, weapon.id, weapon.Rarity_Enum, 0, true);
}

void GachaManager::Init() {
    run->forcedSmithy = ReadForcedResults(ConfigData::WeaponGacha_ForceResult);
    run->forcedInApp = ReadForcedResults(ConfigData::WeaponGacha_ForceResult_InApp);
    auto& candidates = run->candidates = {};
    // Each rarity gets its entry even without weapons; otherwise the check below could not find
    // the empty ones.
    for (auto& member : InfoOfEnum<E_Rarity>().members)
        if (E_Rarity(member.number) != E_Rarity::NONE) candidates[E_Rarity(member.number)];
    for (auto* weapon : WeaponData::GetAllData()) candidates[weapon->Rarity_Enum].push_back(MakeCard(*weapon));
    for (auto& [rarity, weapons] : candidates)
        if (weapons.empty())
            Log::Warning(
                Format("[GachaHelper.PrepareGachaData] 무기 데이터 누락! 무기는 레어도별로 최소 하나씩은 데이터가 존재해야 합니다! "
                       "(누락된 레어도 = {0}) 일단 문제는 없지만, 뽑기에서 해당 레어도를 뽑을 경우 에러가 납니다.",
                       rarity));
}
void GachaManager::Release() { run.Reset(); }

// ---- By chance

ItemFormFillInfo GachaManager::GetRarityRandomWeapon(E_Rarity rarity) {
    // The range has to leave out its upper end, as the result is used as an index. An empty list
    // must not come here.
    auto pick = [](const std::vector<ItemFormFillInfo>& cards) { return cards[size_t(Random::Range(0, int(cards.size())))]; };
    auto* cards = run->candidates.Find(rarity);
    if (cards && !cards->empty()) return pick(*cards);
    Log::Error(
        Format("[GachaHelper.GetRandomAlly] 무기 가챠 데이터 누락! 무기는 레어도별로 최소 하나씩은 데이터가 존재해야 합니다! (누락된 "
               "레어도 = {0}) 일단 가장 안좋은 아이템을 지급합니다.",
               rarity));
    // An empty rarity falls back to the first Normal weapon, without chance, and to a blank card
    // if there is none either.
    auto* worst = run->candidates.Find(E_Rarity::Normal);
    return worst && !worst->empty() ? worst->front() : ItemFormFillInfo();
}

ItemFormFillInfo GachaManager::GetAllRandomWeapon() {
    auto weapons = WeaponData::GetAllData();
    // Each weapon has the same chance here, so a rarity with many weapons turns up more often than
    // one with few.
    return weapons.empty() ? ItemFormFillInfo() : MakeCard(*weapons[size_t(Random::Range(0, int(weapons.size())))]);
}

ItemFormFillInfo GachaManager::GetRandomWeapon(E_Rarity rarity) {
    return rarity == E_Rarity::NONE ? GetAllRandomWeapon() : GetRarityRandomWeapon(rarity);
}

ItemFormFillInfo GachaManager::GetRandomWeaponInfo_Smithy(E_Rarity rarity) {
    // The order matters: while the fixed list yields a card, neither insurance nor chance is
    // asked.
    if (auto given = TryGetOnBoardingRandomWeapon_Smithy()) return *given;
    if (auto due = CheckGachaCeilSystem()) return *due;
    return GetRandomWeapon(rarity);
}
ItemFormFillInfo GachaManager::GetRandomWeaponInfo_InApp(E_Rarity rarity, bool isEnableForce) {
    if (auto given = isEnableForce ? TryGetOnBoardingRandomWeapon_InApp() : std::nullopt) return *given;
    return GetRandomWeapon(rarity);
}

// ---- Given to new players

bool GachaManager::IsOnBoardingRandomWeaponFinished_Smithy() {
    // The stored count is also the index of the next entry, so the list is finished when the count
    // reaches its size; an empty list is finished from the start.
    return OnBoardingManager::OnboardingForceGachaCount_Smithy() >= int32_t(run->forcedSmithy.size());
}
bool GachaManager::IsOnBoardingRandomWeaponFinished_InApp() {
    return OnBoardingManager::OnboardingForceGachaCount_InApp() >= int32_t(run->forcedInApp.size());
}

static std::optional<ItemFormFillInfo> MakeForcedCard(const ForcedResult& result, int32_t index) {
    // Ids below 1000 are goods and the rest weapons: "3:500" gives 500 of item 3, while 1001 is
    // looked up in the weapon table.
    if (result.id < 1000) return ItemFormFillInfo::CreateFillInfo_StackableItem(E_StackableItemType(result.id), result.amount);
    auto* weapon = DataBase::Get<WeaponData>(result.id);
    if (!weapon) {
        Log::Error(Format("WeaponData에 없는 itemId({0})입니다.", result.id));
        return {};
    }
    ItemFormFillInfo card = MakeCard(*weapon);
    // With a setting of 5, the entries 0 to 4 get a fixed attack bonus in place of a random one.
    if (index < ConfigData::GetInt(ConfigData::WeaponGacha_ForceCount_LockRandomDPS)) {
        card.IsRandomDPS = false;
        GachaManager::ApplyGlobalAttackIncrement(card);
    }
    return card;
}

std::optional<ItemFormFillInfo> GachaManager::TryGetOnBoardingRandomWeapon_Smithy() {
    if (IsOnBoardingRandomWeaponFinished_Smithy()) return {};
    int32_t index = OnBoardingManager::OnboardingForceGachaCount_Smithy();
    auto card = MakeForcedCard(run->forcedSmithy[size_t(index)], index);
    if (!card) return {};
    // Goods are left alone, and the in-app list has no such step.
    if (card->Type == E_ItemType::Weapon && index < ConfigData::GetInt(ConfigData::WeaponGacha_ForceCount_LockRandomOption))
        card->IsBonusOption = false;
    OnBoardingManager::SetOnboardingForceGachaCount_Smithy(index + 1);
    return card;
}

std::optional<ItemFormFillInfo> GachaManager::TryGetOnBoardingRandomWeapon_InApp() {
    if (IsOnBoardingRandomWeaponFinished_InApp()) return {};
    int32_t index = OnBoardingManager::OnboardingForceGachaCount_InApp();
    const ForcedResult& result = run->forcedInApp[size_t(index)];
    Log::Info("<color=lime>InApp 에서 {0} 번째 뽑기 : InApp 용 강제 온보딩 무기 선택 = {1}</color>", index, result.id);
    auto card = MakeForcedCard(result, index);
    if (card) OnBoardingManager::SetOnboardingForceGachaCount_InApp(index + 1);
    return card;
}

static int64_t CountOwned(E_Rarity rarity) {
    // Reads the accumulated count of Weapon_Get events for the rarity, not the inventory.
    return GlobalEventManager::GetEventAccumulativeCount(E_GlobalEventType::Weapon_Get, int32_t(rarity));
}

void GachaManager::ApplyGlobalAttackIncrement(ItemFormFillInfo& card) {
    // Rarities above Normal start one step lower. Normal with 0, 1, 2 owned gives 1, 1, 2; another
    // rarity with 0, 1, 2, 3 gives 0, 1, 1, 2. The case below 0 is written out because integer
    // division would turn -1 / 2 into 0 and so give 1. The setting caps the result.
    int64_t count = CountOwned(card.Rarity) - (card.Rarity == E_Rarity::Normal ? 0 : 1);
    int64_t increment = (count < 0 ? -1 : count / 2) + 1; // halves go down, also below 0
    card.FixedDPSAdd = std::min<int64_t>(increment, ConfigData::GetInt(ConfigData::WeaponGacha_ForceCount_MaxFixedDPSAdd));
}

// In the last tenths of a level's experience, one after another, the insured weapons have to be there.
std::optional<ItemFormFillInfo> GachaManager::CheckGachaCeilSystem() {
    int32_t level = SmithyLevel::SmithyCurLevel(), exp = SmithyLevel::SmithyExpAcc();
    // No insurance on level 1, nor on a level without a row.
    auto* row = level > 1 ? LevelUpData_Smithy::Get(level) : nullptr;
    if (!row) return {};
    int64_t owned = CountOwned(row->Insure_Rarity_Enum);
    bool isDue = false;
    if (LevelUpData_Smithy::IsMaxLevel(level)) {
        // On the highest level all insured weapons fall due together, from the 201st point past
        // its threshold.
        isDue = owned < row->Insure_Count && exp > row->RequireExp_Acc + DRAWS_BEFORE_LAST_INSURANCE;
    } else if (auto* next = LevelUpData_Smithy::Get(level + 1)) {
        // Say the level runs from 100 to 200 experience and insures 2 weapons: the step is 10, so
        // the first has to be there from 180 and the second from 190. At 185 a player with none
        // gets one, and a player with one draws by chance.
        int32_t step = TruncToInt(float(next->RequireExp_Acc - row->RequireExp_Acc) * 0.1f);
        for (int32_t i = 1; i <= row->Insure_Count && !isDue; ++i) {
            if (exp < next->RequireExp_Acc - step * (row->Insure_Count + 1 - i)) break;
            isDue = owned < i;
        }
    }
    if (!isDue) return {};
    return GetRarityRandomWeapon(row->Insure_Rarity_Enum);
}

// ---- The smithy

bool GachaManager::TryWeaponGacha_Smithy(ItemFormFillInfo& card) {
    auto* level = LevelUpData_Smithy::Get(SmithyLevel::SmithyCurLevel());
    int32_t group = level ? level->RewardGroup : 1001;
    // Once the fixed list is used up, the reward table decides the kind of card. Until then only
    // its first row counts, and it must name a weapon rarity, whose parameter goes into the draw.
    if (IsOnBoardingRandomWeaponFinished_Smithy()) {
        auto cards = RewardGroupData::CalculateRewards(group);
        if (cards.size() != 1) {
            Log::Error(
                Format("대장간 뽑기에서 아이템이 {0}개가 뽑혔습니다! 하나만 뽑혀야 합니다. RewardGroupData 에서 BundleGroup 이 하나로 "
                       "묶여있는지 확인하세요. : rewardGroupID={1}",
                       cards.size(), group));
            return false;
        }
        card = cards.front();
    } else {
        auto* rows = RewardGroupData::Get(group);
        if (!rows) return false;
        auto* first = rows->front();
        if (first->RewardType_Enum != E_ItemType::Weapon_Rarity) {
            Log::Error(Format("에러! 대장간뽑기의 RewardGroupData의 첫번째 열은 Weapon_Rarity 항목이어야만 합니다! : id=={0}, 현재Type={1}",
                              first->id, first->RewardType_Enum));
            return false;
        }
        card = WeaponDraws::AcquireRandomWeapon_Smithy(first->RewardParam);
    }
    // Both branches leave before this point when they fail, with `card` untouched and no
    // experience or event added.
    CurrencyHelper::GiveRewards({card});
    SmithyLevel::SetSmithyExpAcc(SmithyLevel::SmithyExpAcc() + 1);
    GlobalEventManager::AddEventCount(E_GlobalEventType::Smithy_Gacha, 1, 0);
    return true;
}

E_StackableItemType GachaManager::SmithyCostType() { return E_StackableItemType(ConfigData::GetInt(ConfigData::WeaponGachaType)); }
int64_t GachaManager::SmithyCost() { return ConfigData::GetInt(ConfigData::WeaponGachaCost); }
bool GachaManager::TryBuyWeaponGacha_Smithy(ItemFormFillInfo& card) {
    // Payment comes first, so a player who can't pay gets no draw. A failed draw pays the same
    // cost back.
    if (!Purse::TryPayStackableItem(SmithyCostType(), SmithyCost())) return false;
    if (TryWeaponGacha_Smithy(card)) return true;
    Purse::AddStackableItem(SmithyCostType(), SmithyCost(), false);
    return false;
}

void GachaManager::CheatWeaponGacha(int32_t count) {
    for (int32_t i = 0; i < count; ++i) {
        // Read anew in each round, since the experience added below may change the level. Nothing
        // is paid and no Smithy_Gacha event is counted.
        auto* level = LevelUpData_Smithy::Get(SmithyLevel::SmithyCurLevel());
        if (!level) return;
        WeaponDraws::AcquireRandomWeapon_Smithy(level->GachaRateGroup);
        SmithyLevel::SetSmithyExpAcc(SmithyLevel::SmithyExpAcc() + 1);
    }
}

} // namespace Vantrel
