/*
 * Draws random rarities by weight and looks up predefined results. Both tables build a static
 * index in PrepareDatas, from rows already parsed, because the grouping uses their enum members.
 * The indexes hold plain pointers, so they need rebuilding whenever the rows are replaced.
 */
#include "Game/Statics/GachaData.h"
#include "Engine/Core/Log.h"
#include "Engine/Math/Random.h"
#include "Game/Statics/WeaponData.h"
#include <cmath>

namespace Quorvel::Statics {

static OrderedMap<int, OrderedMap<E_Rarity, const GachaRateData*>> groups;

void GachaRateData::ParseJson() { Take(Rarity_Enum, Rarity, "Rarity"); }

void GachaRateData::PrepareDatas() {
    groups.Clear();
    // A rarity given twice in one group keeps the later row.
    for (auto* row : GetAllData()) groups[row->Group][row->Rarity_Enum] = row;
}

static int SumOfRates(const OrderedMap<E_Rarity, const GachaRateData*>& group) {
    int sum = 0;
    for (auto& [rarity, row] : group) sum += row->Rate;
    return sum;
}

float GachaRateData::RatePercent() const {
    auto* group = GetGroupRateDatas(Group);
    int sum = group ? SumOfRates(*group) : 0;
    // Floors at hundredths of a percent: rate 1 of 3 gives 3333 and then 33.33. A zero sum is
    // answered with 0 to avoid dividing by it.
    return sum ? std::floor(float(Rate) * 10000.f / float(sum)) / 100.f : 0.f;
}

const OrderedMap<E_Rarity, const GachaRateData*>* GachaRateData::GetGroupRateDatas(int groupId) { return groups.Find(groupId); }

E_Rarity GachaRateData::GetRandomRarity(int gachaRateGroupId) {
    auto* group = groups.Find(gachaRateGroupId);
    if (!group) {
        Log::Error("[GachaRateData]GroupId의 Data들이 없습니다!");
        return E_Rarity::Normal;
    }
    int drawn = Random::Range(0, SumOfRates(*group));
    // Subtracts weights until the draw falls below zero. With 70, 25 and 5, a draw of 80 goes to
    // 10, then to -15, which picks the second; a rate of 0 is never picked.
    for (auto& [rarity, row] : *group) {
        drawn -= row->Rate;
        if (drawn >= 0) continue;
        if (rarity != E_Rarity::NONE) return rarity;
        break;
    }
    Log::Error("[GachaRateData]확률 내에 데이터가 없습니다!(로직 에러)");
    return E_Rarity::Normal;
}

static OrderedMap<E_GachaType, std::vector<const GachaForceData*>> forced;

void GachaForceData::ParseJson() {
    Take(GachaType_Enum, GachaType, "GachaType");
    Take(GachaType_Next_Enum, GachaType_Next, "GachaType_Next");
    Take(RewardType_Enum, RewardType, "RewardType");
}

void GachaForceData::PrepareDatas() {
    // Without this a second run would list each result twice.
    forced.Clear();
    for (auto* row : GetAllData()) forced[row->GachaType_Enum].push_back(row);
}

std::optional<ItemFormFillInfo> GachaForceData::GetForceGachaItem(E_GachaType gachaType, int index) {
    auto* results = forced.Find(gachaType);
    if (!results || index < 0 || size_t(index) >= results->size()) return {};
    return (*results)[size_t(index)]->GetRewardItemFillInfo();
}

E_GachaType GachaForceData::GetNextForceGachaType(E_GachaType curGachaType) {
    auto* results = forced.Find(curGachaType);
    // A list is created by its first push_back, so front() has an element; that first row speaks
    // for its whole type.
    return results ? results->front()->GachaType_Next_Enum : E_GachaType::Unknown;
}

std::optional<ItemFormFillInfo> GachaForceData::GetRewardItemFillInfo() const {
    if (RewardType_Enum == E_ItemType::StackableItem)
        return ItemFormFillInfo::CreateFillInfo_StackableItem(E_StackableItemType(RewardParam), RewardCount);
    // RewardParam is a weapon id here but an item type above; other reward types and a null weapon
    // give an empty result.
    auto* weapon = RewardType_Enum == E_ItemType::Weapon ? WeaponData::Get(RewardParam) : nullptr;
    if (!weapon) return {};
    return ItemFormFillInfo::CreateFillInfo_Weapon(-1, RewardParam, weapon->Rarity_Enum);
}

} // namespace Quorvel::Statics
