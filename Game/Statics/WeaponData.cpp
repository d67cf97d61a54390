/*
 * Serves the weapon tables: the weapons, their bonus options, level damage, level prices, random
 * damage and slot prices. ParseJson turns the numbers of a row into enums, then PrepareDatas
 * builds the lookups kept in the static maps and controllers here. The Get functions that read
 * those lookups need PrepareDatas first, while others ask DataBase directly.
 */
#include "Game/Statics/WeaponData.h"
#include "Engine/Core/Log.h"
#include "Engine/Math/Random.h"
#include "Engine/Text/Format.h"
#include "Game/Statics/Interpolation.h"

namespace Quorvel::Statics {

void WeaponData::ParseJson() {
    Take(Rarity_Enum, Rarity, "Rarity");
    Take(MoveType_Enum, MoveType, "MoveType");
    Take(Category_Enum, Category, "Category");
}

const WeaponData* WeaponData::Get(int id) {
    auto* row = DataBase::Get<WeaponData>(id);
    if (!row) Log::Error(Format("[WeaponData.Get] WeaponData가 존재하지 않습니다 : id={0}", id));
    return row;
}

static OrderedMap<E_BonusOption, const WeaponBonusOptionData*> options;

void WeaponBonusOptionData::PrepareDatas() {
    options.Clear();
    // Two rows of the same option don't add up: the later one replaces the earlier.
    for (auto* row : DataBase::GetValues<WeaponBonusOptionData>()) options[row->BonusOptionType()] = row;
}
const WeaponBonusOptionData* WeaponBonusOptionData::Get(E_BonusOption optionType) { return options.Get(optionType); }

static InterpolationController<WeaponLevelDPSData> levelDps;

int WeaponLevelDPSData::MaxLevel() { return levelDps.MaxId(); }
void WeaponLevelDPSData::SetMaxLevel(int level) { levelDps.SetMaxId(level); }
const WeaponLevelDPSData* WeaponLevelDPSData::Get(int id) { return levelDps.GetUpToMax(id); }
void WeaponLevelDPSData::PrepareDatas() { levelDps.Init({"DPS"}); }

static OrderedMap<int, std::vector<const WeaponLevelUpBonusGroup*>> bonusGroups;

void WeaponLevelUpBonusGroup::ParseJson() {
    Take(Rarity_Enum, Rarity, "Rarity");
    Take(OptionType_Enum, OptionType, "E_BonusOption");
}
void WeaponLevelUpBonusGroup::PrepareDatas() {
    // Drops the old lists first, since a repeated call would otherwise enter each bonus twice.
    bonusGroups.Clear();
    for (auto* row : DataBase::GetValues<WeaponLevelUpBonusGroup>()) bonusGroups[row->GroupID].push_back(row);
}
// Null for an unknown group. The list lives in bonusGroups, so the pointer must not be kept across
// PrepareDatas.
const std::vector<const WeaponLevelUpBonusGroup*>* WeaponLevelUpBonusGroup::GetGroupList(int groupId) { return bonusGroups.Find(groupId); }

static InterpolationController<WeaponLevelUpGoldCostData> goldCosts;
static CommonController<WeaponLevelUpScrollCostData> scrollCosts;

void WeaponLevelUpGoldCostData::ParseJson() { CostItemType_Enum = ConvertEnum<E_StackableItemType>(CostItemType); }
void WeaponLevelUpGoldCostData::PrepareDatas() { goldCosts.Init({"RequireAmount"}); }
const WeaponLevelUpGoldCostData* WeaponLevelUpGoldCostData::Get(int weaponLevel) { return goldCosts.Get(weaponLevel); }

void WeaponLevelUpScrollCostData::ParseJson() { CostItemType_Enum = ConvertEnum<E_StackableItemType>(CostItemType); }
const WeaponLevelUpScrollCostData* WeaponLevelUpScrollCostData::Get(int weaponLevel) { return scrollCosts.Get(weaponLevel); }

void WeaponRandomDPSRange::ParseJson() {
    // The id doubles as the rarity, which is why Get can look a row up by int(rarity).
    if (IsDefined(E_Rarity(id)))
        Rarity_Enum = E_Rarity(id);
    else
        Log::Error(Format("[Parse WeaponRandomDPSRange] E_Rarity 으로 파싱이 불가능한 데이터입니다. : id = {0}", id));
}

// Draws from a window SingleRange wide that slides from -TotalRange up to +TotalRange as
// curGachaCount grows. With MaxCount 10, SingleRange 0.2 and TotalRange 0.5 the step is 0.08:
// count 0 draws from -0.5 to -0.3, count 10 from 0.3 to 0.5. A rarity without a row gives 0.
float WeaponRandomDPSRange::GetRandomDPS_AddRate(E_Rarity rarity, int curGachaCount) {
    auto* row = Get(rarity);
    if (!row) return 0;
    // MaxCount is the divisor below; a zero would make the step infinite or NaN.
    if (!row->MaxCount) {
        Log::Error("[WeaponRandomDPSRange.GetRandomDPS_AddRate] GrowthCount 값이 0입니다!! 1 이상이어야 합니다");
        return 0;
    }
    float step = (2 * row->TotalRange - row->SingleRange) / float(row->MaxCount);
    // The cap stops the window at the top, so draws past MaxCount raise it no further.
    float shift = step * float(std::min(curGachaCount, row->MaxCount));
    return Random::Range(shift - row->TotalRange, shift + row->SingleRange - row->TotalRange);
}

void SubWeaponUnlockCostData::ParseJson() { Take(RequireType_Enum, RequireType, "RequireType"); }

void SubWeaponUnlockCostData::GetSubWeaponSlot_PurchaseCost(int targetSlotIndex, E_StackableItemType& requireType, int64_t& requireCost) {
    auto* row = DataBase::Require<SubWeaponUnlockCostData>(targetSlotIndex);
    // Both outputs are set even when no row comes back: type Unknown and a price of 999999.
    requireType = row ? row->RequireType_Enum : E_StackableItemType::Unknown;
    requireCost = row ? row->RequireCost : 999999;
}

} // namespace Quorvel::Statics
