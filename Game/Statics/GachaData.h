#pragma once
#include "Framework/Statics/DataBase.h"
#include "Game/Types/ItemFormFillInfo.h"
#include <optional>

namespace Quorvel::Statics {

using namespace Vantrel;

ENUM(E_GachaType, Unknown = 0, Smithy = 1, FieldBox = 2, Shop_WeaponBox_Normal = 101, Shop_WeaponBox_Rare = 102,
     Shop_WeaponBox_Legendary = 103, Force_NonPaid = 1001, Force_Paid = 1002)

// How likely a rarity is within its group of draws.
struct GachaRateData : Data {
    int Group = 0, Rarity = 0;
    int Rate = 0; // weight within the group

    E_Rarity Rarity_Enum{};

    float RatePercent() const; // of its group; two decimals, rounded down

    static std::vector<const GachaRateData*> GetAllData() { return DataBase::GetValues<GachaRateData>(); }
    static const GachaRateData* Get(int id) { return DataBase::Require<GachaRateData>(id); }
    static E_Rarity GetRandomRarity(int gachaRateGroupId);
    static const OrderedMap<E_Rarity, const GachaRateData*>* GetGroupRateDatas(int groupId); // none for an unknown group

    static void PrepareDatas();
    void ParseJson() override;
    FIELDS(GachaRateData, Data, Group, Rarity, Rate)
};

// Results given instead of chance. The draws take theirs from ConfigData; this table is only kept readable.
struct GachaForceData : Data {
    int GachaType = 0, GachaType_Next = 0;
    int RewardType = 0, RewardParam = 0, RewardCount = 0;

    E_GachaType GachaType_Enum{}, GachaType_Next_Enum{};
    E_ItemType RewardType_Enum{};

    static std::vector<const GachaForceData*> GetAllData() { return DataBase::GetValues<GachaForceData>(); }
    static std::optional<ItemFormFillInfo> GetForceGachaItem(E_GachaType gachaType, int index);
    static E_GachaType GetNextForceGachaType(E_GachaType curGachaType);
    std::optional<ItemFormFillInfo> GetRewardItemFillInfo() const;

    static void PrepareDatas();
    void ParseJson() override;
    FIELDS(GachaForceData, Data, GachaType, GachaType_Next, RewardType, RewardParam, RewardCount)
};

} // namespace Quorvel::Statics
