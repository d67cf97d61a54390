/*
 * Ties each table name to the class of its rows and passes JSON text to the matching table.
 * Control comes in two stages: ParseStatic fills one table per call, then PrepareStaticDatas lets
 * the row classes work out what depends on filled tables. The parser registers its own factory
 * with Helper during static initialisation, so nothing here has to be called to set it up.
 */
#include "Game/Statics/Parser.h"
#include "Game/Statics/AbilityData.h"
#include "Game/Statics/BalancingData.h"
#include "Game/Statics/BuildingData.h"
#include "Game/Statics/BulletData.h"
#include "Game/Statics/ChestData.h"
#include "Game/Statics/ConfigData.h"
#include "Game/Statics/CostumeData.h"
#include "Game/Statics/EffectData.h"
#include "Game/Statics/EnemyData.h"
#include "Game/Statics/EnemySpawnGroupData.h"
#include "Game/Statics/GachaData.h"
#include "Game/Statics/IAPProduct.h"
#include "Game/Statics/IngameRVData.h"
#include "Game/Statics/LevelData.h"
#include "Game/Statics/MilestonePresetData.h"
#include "Game/Statics/QuestData.h"
#include "Game/Statics/RemoteConfig.h"
#include "Game/Statics/RewardGroupData.h"
#include "Game/Statics/ShopData.h"
#include "Game/Statics/SkillData.h"
#include "Game/Statics/SoundData.h"
#include "Game/Statics/SpecialUpgradeData.h"
#include "Game/Statics/StackableItemData.h"
#include "Game/Statics/StageData.h"
#include "Game/Statics/WeaponData.h"

namespace Quorvel::Statics {

// Expands to one pair for each row class: its type name and the address of its table in DataBase.
template<class... Rows> static OrderedMap<std::string_view, DataTable*> TablesOf() {
    return {{TypeName<Rows>(), &DataBase::Table<Rows>()}...};
}

DataTable* Parser::Table(std::string_view name) {
    // Built once, on the first call. A new row class must be added to this list, or ParseStatic
    // passes over its JSON without any message.
    static const auto tables =
        TablesOf<AbilityLevelUpCostInfo, AbilityListElementInfo, BalancingData_Currency, BalancingData_Rarity, BuildingBonFireData,
                 BuildingChestStoreData, BuildingData, BuildingLumberMillData, BuildingSmithyData, BuildingStoneHouseData, BulletData,
                 ChestData, ChestSlotUnlockCostData, ChestSpawnerData, ConfigData, CostumeData, EffectData, EnemyData, EnemySpawnGroupData,
                 GachaForceData, GachaRateData, GiftChestData, GiftChestSpawnData, IAPProduct, IngameRVData, LevelUpData_Exp,
                 LevelUpData_Smithy, LevelUpRVData, LevelUpRewardData, MilestonePresetData, NpcData, PlayerLevelData, QuestData,
                 RemoteConfig, RewardGroupData, ShopDynamicReward, ShopProductCategoryData, ShopProductCostData, ShopProductData,
                 ShopProductRewardData, SkillData, SoundData, SpecialUpgradeGradeData, SpecialUpgradeLevelData, SpecialUpgradeTypeData,
                 StackableItemData, StageData, SubWeaponUnlockCostData, WeaponBonusOptionData, WeaponBoxData, WeaponData,
                 WeaponLevelDPSData, WeaponLevelUpBonusGroup, WeaponLevelUpGoldCostData, WeaponLevelUpScrollCostData,
                 WeaponRandomDPSRange>();
    return tables.Get(name);
}

void Parser::ParseStatic(std::string_view key, std::string_view jsonString) {
    if (DataTable* table = Table(key)) table->Parse(jsonString);
}

// Until this has run, the highest level of the experience, player and smithy tables is 1, and
// higher player levels are cut to that. A second run empties the interpolation cache but keeps the
// rows made before, so pointers already handed out stay valid.
void PrepareStaticDatas() {
    AbilityLevelUpCostInfo::PrepareDatas();
    BalancingData_Currency::PrepareDatas();
    GachaRateData::PrepareDatas();
    GachaForceData::PrepareDatas();
    LevelUpData_Exp::PrepareDatas();
    LevelUpData_Smithy::PrepareDatas();
    PlayerLevelData::PrepareDatas();
    RewardGroupData::PrepareDatas();
    WeaponLevelDPSData::PrepareDatas();
    WeaponBonusOptionData::PrepareDatas();
    WeaponLevelUpBonusGroup::PrepareDatas();
    WeaponLevelUpGoldCostData::PrepareDatas();
}

// The variable exists for its side effect: the assignment stores the factory, and the comma
// operator then yields true as the value.
[[maybe_unused]] static const bool isGiven =
    (Helper::MakeParser = []() -> std::unique_ptr<IParser> { return std::make_unique<Parser>(); }, true);

} // namespace Quorvel::Statics
