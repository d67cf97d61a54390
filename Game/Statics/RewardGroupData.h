#pragma once
#include "Framework/Statics/DataBase.h"
#include "Game/Types/ItemFormFillInfo.h"

namespace Quorvel::Statics {

using namespace Vantrel;

// One possible reward of a group. A group pays one reward a bundle, chosen by weight.
struct RewardGroupData : Data {
    int Group = 0, BundleGroup = 0, Rate = 0;
    int RewardType = 0;
    int RewardParam = 0;                          // a resource, a weapon, or a group of rarities to draw from
    int RewardCount_Min = 0, RewardCount_Max = 0; // without the upper end

    E_ItemType RewardType_Enum{};

    static const std::vector<const RewardGroupData*>* Get(int groupID);
    // Rolls the group. Weapons are the player's at once; goods and experience are only named, the caller hands them out.
    static std::vector<ItemFormFillInfo> CalculateRewards(int rewardGroupID);
    static std::vector<ItemFormFillInfo> CalculateRewards_InApp(int rewardGroupID, bool isEnableForceOnboardingGacha);

    static void PrepareDatas();
    void ParseJson() override;
    FIELDS(RewardGroupData, Data, Group, BundleGroup, Rate, RewardType, RewardParam, RewardCount_Min, RewardCount_Max)
};

} // namespace Quorvel::Statics
