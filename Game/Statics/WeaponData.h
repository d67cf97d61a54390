#pragma once
#include "Framework/Statics/DataBase.h"
#include "Game/Types/StackableItemType.h"
#include "Game/Types/WeaponTypes.h"

namespace Quorvel::Statics {

using namespace Vantrel;

struct WeaponData : Data {
    std::string Name, IconSprite;
    std::string Prefab, Prefab_AltHand;
    std::string FireBullet, FireFX, FireSFX, HitFX, StartFX; // keys, separated by ","
    int Rarity = 0, Category = 0, MoveType = 0;
    int NextTierID = 0; // what three of it become
    int LevelUpBonusGroup = 0, UpgradeGroup = 0;
    int SkillID_BA = 0, SkillID_PSV = 0;
    float AtkRange = 0, AtkSpeed = 0, SplashAtkCount = 0;
    bool IsRanged = false;

    E_Rarity Rarity_Enum{};
    E_WeaponMoveType MoveType_Enum{};
    E_WeaponCategory Category_Enum{};

    static std::vector<const WeaponData*> GetAllData() { return DataBase::GetValues<WeaponData>(); }
    static const WeaponData* Get(int id); // a missing row is an error line

    void ParseJson() override;
    FIELDS(WeaponData, Data, Name, IconSprite, Prefab, Prefab_AltHand, FireBullet, FireFX, FireSFX, HitFX, StartFX, Rarity, Category,
           MoveType, NextTierID, LevelUpBonusGroup, UpgradeGroup, SkillID_BA, SkillID_PSV, AtkRange, AtkSpeed, SplashAtkCount, IsRanged)
};

// How much a random bonus option of a weapon may give, in percent.
struct WeaponBonusOptionData : Data {
    int OptionType = 0;
    std::string PropertyName;
    float MinValue = 0, MaxValue = 0;

    E_BonusOption BonusOptionType() const { return E_BonusOption(OptionType); }
    static const WeaponBonusOptionData* Get(E_BonusOption optionType);

    static void PrepareDatas();
    FIELDS(WeaponBonusOptionData, Data, OptionType, PropertyName, MinValue, MaxValue)
};

// A box of the shop, and after how many of them a good weapon is certain (0: never).
struct WeaponBoxData : Data {
    int box_type = 0;
    int gacha_rate_group_id = 0; // the reward group it rolls
    int pity_count_epic = 0, pity_count_legendary = 0;

    int GetPityCountByGrade(E_Rarity rarity) const {
        return rarity == E_Rarity::Legendary ? pity_count_legendary : rarity == E_Rarity::Epic ? pity_count_epic : 0;
    }
    FIELDS(WeaponBoxData, Data, box_type, gacha_rate_group_id, pity_count_epic, pity_count_legendary)
};

// The id is the weapon's level.
struct WeaponLevelDPSData : Data {
    int64_t DPS = 0;

    static int MaxLevel();
    static void SetMaxLevel(int level);
    static const WeaponLevelDPSData* Get(int id);

    static void PrepareDatas();
    FIELDS(WeaponLevelDPSData, Data, DPS)
};

// What a weapon's levels add for its rarity, as a fraction.
struct WeaponLevelUpBonusGroup : Data {
    int GroupID = 0, Rarity = 0, OptionType = 0;
    std::string PropertyName;
    float Amount = 0;

    E_Rarity Rarity_Enum{};
    E_BonusOption OptionType_Enum{};

    static const std::vector<const WeaponLevelUpBonusGroup*>* GetGroupList(int groupId);

    static void PrepareDatas();
    void ParseJson() override;
    FIELDS(WeaponLevelUpBonusGroup, Data, GroupID, Rarity, OptionType, PropertyName, Amount)
};

// Prices of a weapon's next level; the id is its level.
struct WeaponLevelUpGoldCostData : Data {
    int CostItemType = 0;
    int64_t RequireAmount = 0;

    E_StackableItemType CostItemType_Enum{};

    static const WeaponLevelUpGoldCostData* Get(int weaponLevel);

    static void PrepareDatas();
    void ParseJson() override;
    FIELDS(WeaponLevelUpGoldCostData, Data, CostItemType, RequireAmount)
};
struct WeaponLevelUpScrollCostData : Data {
    int CostItemType = 0, RequireAmount = 0;

    E_StackableItemType CostItemType_Enum{};

    static const WeaponLevelUpScrollCostData* Get(int weaponLevel);

    void ParseJson() override;
    FIELDS(WeaponLevelUpScrollCostData, Data, CostItemType, RequireAmount)
};

// The random part of a new weapon's damage; the id is the rarity.
struct WeaponRandomDPSRange : Data {
    int MaxCount = 0;
    float SingleRange = 0, TotalRange = 0;

    E_Rarity Rarity_Enum{};

    static std::vector<const WeaponRandomDPSRange*> GetAllData() { return DataBase::GetValues<WeaponRandomDPSRange>(); }
    static const WeaponRandomDPSRange* Get(E_Rarity rarity) { return DataBase::Get<WeaponRandomDPSRange>(int(rarity)); }
    static float GetRandomDPS_AddRate(E_Rarity rarity, int curGachaCount); // its window rises with every draw of the rarity

    void ParseJson() override;
    FIELDS(WeaponRandomDPSRange, Data, MaxCount, SingleRange, TotalRange)
};

// What a slot for a flying weapon costs; the id is the slot.
struct SubWeaponUnlockCostData : Data {
    int RequireType = 0;
    int64_t RequireCost = 0;
    int RequireLevel = 0, RequireQuestId = 0;

    E_StackableItemType RequireType_Enum{};

    static std::vector<const SubWeaponUnlockCostData*> GetAllData() { return DataBase::GetValues<SubWeaponUnlockCostData>(); }
    static const SubWeaponUnlockCostData* Get(int id) { return DataBase::Get<SubWeaponUnlockCostData>(id); }
    static void GetSubWeaponSlot_PurchaseCost(int targetSlotIndex, E_StackableItemType& requireType, int64_t& requireCost);

    void ParseJson() override;
    FIELDS(SubWeaponUnlockCostData, Data, RequireType, RequireCost, RequireLevel, RequireQuestId)
};

} // namespace Quorvel::Statics
