/*
 * Rolls a reward group into the list of rewards it pays. PrepareDatas indexes the table rows by
 * Group and has to run before Get or a roll, since these look only in that index. A roll splits
 * the group's rows by BundleGroup, picks one row a bundle by weight and turns it into a fill info.
 * Both public rolls share Calculate and differ only in the function that draws a weapon for
 * Weapon_Rarity rows.
 */
#include "Game/Statics/RewardGroupData.h"
#include "Engine/Core/Log.h"
#include "Engine/Math/Random.h"
#include "Engine/Text/Format.h"
#include "Game/Statics/WeaponData.h"
#include "Game/Weapon/Arsenal.h"
#include "Game/Weapon/WeaponDraws.h"
#include <functional>

namespace Quorvel::Statics {

static OrderedMap<int, std::vector<const RewardGroupData*>> groups;

// The cast is unchecked: a number outside the enum ends in the default case of Calculate and pays
// nothing.
void RewardGroupData::ParseJson() { RewardType_Enum = E_ItemType(RewardType); }

void RewardGroupData::PrepareDatas() {
    // Without this a second call would append the rows again and double their weight in each
    // bundle.
    groups.Clear();
    for (auto* row : DataBase::GetValues<RewardGroupData>()) groups[row->Group].push_back(row);
}

const std::vector<const RewardGroupData*>* RewardGroupData::Get(int groupID) {
    auto* rows = groups.Find(groupID);
    if (!rows) Log::Error(Format("[RewardGroupData] groupID 에 해당하는 값이 없습니다. groupID={0}", groupID));
    return rows;
}

// Weighted pick: with rates 30 and 70 a draw of 45 becomes 15 after the first row and -55 after
// the second, which wins. A row of rate 0 can't win. Null when no row takes the draw below zero;
// Calculate then skips the bundle.
static const RewardGroupData* ChooseRow(const std::vector<const RewardGroupData*>& bundle) {
    int sum = 0;
    for (auto* row : bundle) sum += row->Rate;
    int drawn = Random::Range(0, sum);
    for (auto* row : bundle)
        if ((drawn -= row->Rate) < 0) return row;
    return nullptr;
}

using DrawWeapon = std::function<ItemFormFillInfo(int rateGroupId)>;

static std::vector<ItemFormFillInfo> Calculate(int rewardGroupID, const DrawWeapon& drawWeapon) {
    std::vector<ItemFormFillInfo> rewards;
    auto* rows = groups.Find(rewardGroupID);
    if (!rows) {
        Log::Error("[RewardGroupData]groupId가 없습니다.");
        return rewards;
    }
    OrderedMap<int, std::vector<const RewardGroupData*>> bundles;
    for (auto* row : *rows) bundles[row->BundleGroup].push_back(row);
    for (auto& [id, bundle] : bundles) {
        auto* row = ChooseRow(bundle);
        if (!row) continue;
        int count = Random::Range(row->RewardCount_Min, row->RewardCount_Max);
        switch (row->RewardType_Enum) {
        case E_ItemType::StackableItem:
            rewards.push_back(ItemFormFillInfo::CreateFillInfo_StackableItem(E_StackableItemType(row->RewardParam), count));
            break;
        case E_ItemType::Weapon:
            // AcquireWeapon runs during the roll itself, so calling Calculate for a mere preview
            // would hand out weapons. The count is not used here.
            if (auto weapon = Arsenal::GetWeaponStatus(Arsenal::AcquireWeapon(row->RewardParam)))
                rewards.push_back(ItemFormFillInfo::CreateFillInfo_Weapon(*weapon));
            else
                Log::Error(
                    Format("[RewardGroupData] 무기를 획득하지 못했습니다. RewardGroupID={0}, WeaponID={1}", row->id, row->RewardParam));
            break;
        case E_ItemType::Exp: rewards.push_back(ItemFormFillInfo::CreateFillInfo_EXP(count)); break;
        // RewardParam is the rate group for the draw, and one weapon comes of it whatever the
        // count.
        case E_ItemType::Weapon_Rarity: rewards.push_back(drawWeapon(row->RewardParam)); break;
        default: break;
        }
    }
    return rewards;
}

std::vector<ItemFormFillInfo> RewardGroupData::CalculateRewards(int rewardGroupID) {
    return Calculate(rewardGroupID, WeaponDraws::AcquireRandomWeapon_Smithy);
}
std::vector<ItemFormFillInfo> RewardGroupData::CalculateRewards_InApp(int rewardGroupID, bool isEnableForceOnboardingGacha) {
    return Calculate(rewardGroupID, [=](int group) { return WeaponDraws::AcquireRandomWeapon_InApp(group, isEnableForceOnboardingGacha); });
}

} // namespace Quorvel::Statics
