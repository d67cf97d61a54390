#pragma once
#include "Framework/Statics/DataBase.h"
#include "Game/Types/CurrencyInfo.h"

namespace Quorvel::Statics {

using namespace Vantrel;

// A building and what it costs.
struct BuildingData : Data {
    KEY(Bonfire)
    KEY(ChestHouse)
    KEY(Smithy)
    KEY(Lumbermill)
    KEY(CostumeShop)
    KEY(Portal)
    KEY(Quarry)
    KEY(SpecialUpgrade)
    KEY(Ladder_Stage3)
    KEY(Ladder_Stage4)
    KEY(Stair_Stage6)

    std::string Name, Use, Icon;                // the second: what it is for
    std::string BuildCostType, BuildCostAmount; // two lists of one length

    OrderedMap<E_StackableItemType, int64_t> CostValues;

    static std::vector<const BuildingData*> GetAllData() { return DataBase::GetValues<BuildingData>(); }
    static const BuildingData* Get(int id) { return DataBase::Require<BuildingData>(id); }

    void ParseJson() override;
    FIELDS(BuildingData, Data, Name, Use, Icon, BuildCostType, BuildCostAmount)
};

// One level of a building; the id is the level. Its price leads to the next one.
struct BuildingLevelData : Data {
    std::string PrefabName; // its look
    std::string UpgradeCostTypes, UpgradeCostAmounts;

    const std::vector<CurrencyInfo>& GetUpgradeCurrencyInfos() const { return _currencyInfos; }

    void ParseJson() override;
    FIELDS(BuildingLevelData, Data, PrefabName, UpgradeCostTypes, UpgradeCostAmounts)

private:
    std::vector<CurrencyInfo> _currencyInfos;
};

struct BuildingBonFireData : BuildingLevelData {
    float IncreaseRateAttack = 0, IncreaseRateHp = 0;

    static std::vector<const BuildingBonFireData*> GetAllData() { return DataBase::GetValues<BuildingBonFireData>(); }
    static const BuildingBonFireData* Get(int id) { return DataBase::Get<BuildingBonFireData>(id); }
    FIELDS(BuildingBonFireData, BuildingLevelData, IncreaseRateAttack, IncreaseRateHp)
};

struct BuildingChestStoreData : BuildingLevelData {
    int LimitBonfireLevel = 0, UnlockCount = 0;
    FIELDS(BuildingChestStoreData, BuildingLevelData, LimitBonfireLevel, UnlockCount)
};

// A building whose helpers fill a storehouse.
struct BuildingStorehouseData : BuildingLevelData {
    int64_t BuildingCargo = 0, WorkerCargo = 0;
    int WorkerCount = 0;
    int FillMaxTime = 0; // seconds while the app is closed
    int LimitBonfireLevel = 0;
    std::string NaturePrefabName; // the trees or stones around it
    FIELDS(BuildingStorehouseData, BuildingLevelData, BuildingCargo, WorkerCargo, WorkerCount, FillMaxTime, LimitBonfireLevel,
           NaturePrefabName)
};
struct BuildingLumberMillData : BuildingStorehouseData {};
struct BuildingStoneHouseData : BuildingStorehouseData {};

struct BuildingSmithyData : BuildingLevelData {
    int GachaRateGroup = 0, RequireExp_Acc = 0;
    FIELDS(BuildingSmithyData, BuildingLevelData, GachaRateGroup, RequireExp_Acc)
};

} // namespace Quorvel::Statics
