#pragma once
#include "Engine/Core/Enum.h"
#include "Game/Types/Names.h"

namespace Vantrel {

// The tutorial's steps. Saved by number, named in tables and templates.
ENUM(E_TutoProgress, None = 0, GameStarted = 1, EquipInitialSword = 5, InitialSwordEquipped = 10, KillSlime = 20, SlimeKilled = 30,
     UpgradePower = 60, UpgradeCargo = 61, UpgradeHp = 62, UpgradeHpRecovery = 63, UpgradeCriticalChance = 64, UpgradeCriticalDamage = 65,
     UpgradeAttackSpeed = 66, UpgradeMoveSpeed = 67, UpgradeDoubleAttackChance = 68, UpgradeTripleAttackAttackChance = 69,
     UpgradePower_Button = 70, UpgradeCargo_Button = 71, UpgradeHp_Button = 72, UpgradeHpRecovery_Button = 73,
     UpgradeCriticalChance_Button = 74, UpgradeCriticalDamage_Button = 75, UpgradeAttackSpeed_Button = 76, UpgradeMoveSpeed_Button = 77,
     UpgradeDoubleAttackChance_Button = 78, UpgradeTripleAttackAttackChance_Button = 79, AbilityUpgraded = 80, PickUpChest = 120,
     PickUpChest2 = 121, ChestPickedUp = 130, ChestPickedUp2 = 131, ChestDelivered = 140, ChestRevealed = 150, EquipWeapon = 160,
     WeaponEquiped = 170, TalkToSoldier = 180, SubMissionReceived = 190, LookWoodKing = 200, KilledWoodKing = 210, KilledGolem = 220,
     EmptyCargo = 1000, CargoIsEmpty = 1001, PickUpStones = 2010, StonePickedUp = 2020, CreateWeapon = 2030, WeaponCreated = 2040,
     UnlockChestSlot = 2050, ChestSlotUnlocked = 2060, UpgradeSmithyGacha = 2070, UpgradeSmithyGacha_Button1 = 2073,
     UpgradeSmithyGacha_Button2 = 2076, SmithyGachaUpgraded = 2080, UnlockWeaponSlot = 2090, WeaponSlotUnlocked = 2100,
     EquipSubWeapon = 2110, SubWeaponEquiped = 2120, EnterCostume = 2130, ExitCostume = 2140, RecycleWeapon = 2150, WeaponRecycled = 2151,
     LevelUpWeapon = 2160, WeaponLevelUpFinished = 2161, ReachWeaponLevel = 2170, WeaponLevelReached = 2171, MergeWeapon = 2180,
     WeaponMerged = 2181, BatchMergeWeapon = 2182, WeaponBatchMerged = 2183, PickUpWoods = 2200, WoodPickedUp = 2210,
     PickUpStones_CH2 = 2220, PurchaseBonFire = 5000, BonFireBuilt = 5001, PurchaseKeyHouse = 5002, KeyHouseBuilt = 5003,
     PurchaseSmithy = 5004, SmithyBuilt = 5005, PurchaseWoodHouse = 5006, WoodHouseBuilt = 5007, PurchaseStoneHouse = 5008,
     StoneHouseBuilt = 5009, PurchasePortal = 5010, PortalBuilt = 5011, PurchaseCostumeStore = 5012, CostumeStoreBuilt = 5013,
     PurchaseSpecialUpgrade = 5014, SpecialUpgradeBuilt = 5015, UpgradeBonFire = 5300, BonFireUpgraded = 5301, UpgradeKeyHouse = 5302,
     KeyHouseUpgraded = 5303, UpgradeWoodHouse = 5304, WoodHouseUpgraded = 5305, UpgradeStoneHouse = 5306, StoneHouseUpgraded = 5307,
     BuildLadder_1 = 5500, BuildLadder_2 = 5510, BuildStair_6 = 5520, UpgradeSpecialMuscle = 5600, FinishUpgradeSpecialMuscle = 5601,
     PurchaseShopFirstChest = 5700, FinishPurchaseShopFirstChest = 5701, PurchaseShopNovisChest = 5702, FinishPurchaseShopNovisChest = 5703,
     PurchaseShopExpertChest = 5704, FinishPurchaseShopExpertChest = 5705, PurchaseShopWarriorChest = 5706,
     FinishPurchaseShopWarriorChest = 5707)

// What opens as the player goes on. Saved by number.
ENUM(E_OpenContentsType, None = 0, OpenAbility = 1, OpenCargo = 2, OpenWeaponInventory = 3, OpenBuildingSmithy = 4, OpenCostume = 5,
     OpenWorldMap = 6, OpenNpcSoldier = 7, OpenGachaUpgradeSmithy = 8, OpenWeaponRecycle = 9, OpenWeaponLevelUp = 10, OpenWeaponMerge = 11,
     OpenWeaponBatchMerge = 12, OpenBuildingSpecialUpgrade = 13, OpenGiftChest = 14, OpenChestStore = 15, OpenInAppShop = 16,
     OpenNoAds = 17)

// What happens once in a player's life. Saved by number.
ENUM(E_OnboardingFlag, Unknown = -1, AppFirstStarted = 1, FirstChestAcquired = 2, FirstChestRewarded = 3, IsDaggerEat = 4,
     Built_BonFire = 101, Feature_ChestSpawn = 201, Feature_HomePortal = 202)

} // namespace Vantrel
