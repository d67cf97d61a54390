/*
 * Gives numbers to the kinds of quest and to the events that quests count. Since events are saved
 * by number, a member that is there must keep its value, and a new one needs a number that no
 * other has. The numbers have gaps, so they can't serve as positions in an array: 15 is followed
 * by 18, and 34 by 100.
 */
#pragma once
#include "Engine/Core/Enum.h"
#include "Game/Types/Names.h"

namespace Vantrel {

// Unknown is 0, so a zeroed variable names no real kind.
ENUM(E_QuestType, Unknown = 0, Main = 1, Sub = 2, MagicStone = 3)

// What the player does and the game counts. Saved by number; quests name it as their condition.
ENUM(E_GlobalEventType, Unknown = 0, GatherStone = 1, Build = 2, Kill = 3, Collect = 4, Upgrade = 5, Weapon_Get = 6,
     Build_SpecificBuilding = 7, Kill_SpecificEnemy = 8, Collect_SpecificObject = 9, GetTreasureBox = 10, Quest_Receive = 11,
     Quest_Finish = 12, Kill_Elite = 13, Weapon_Equip = 14, OpenTreasureBox = 15, EmptyCargo = 18, UnlockWeaponSlot = 19, Smithy_Gacha = 21,
     Chest_SlotOpen = 22, SubWeapon_Equip = 23, Level_Reached = 24, Level_Up = 25, Upgrade_Reached = 26, Weapon_Recycle = 27,
     Weapon_LevelUp = 28, Weapon_Level_Reached = 29, Weapon_DownGrade = 30, Weapon_Merge = 31, Weapon_BatchMerge = 32, UnlockStage = 33,
     PlayerDead = 34, Base_Enter = 100, Base_Exit = 101, ChestHouseView_Enter = 110, ChestHouseView_Exit = 111, SmithyView_Enter = 120,
     SmithyView_Exit = 121, SpecialUpgrade_Enter = 130, SpecialUpgrade_Exit = 131, Build_SpecificBuilding_LevelUp = 1000,
     Guide_AcquireTutoDagger = 2001, AcquireGiftChest = 3001, UpgradeSpecialStat = 4000, PurchaseShopFirstChest = 4200,
     PurchaseShopNovisChest = 4201, PurchaseShopExpertChest = 4202, PurchaseShopWarriorChest = 4203)

} // namespace Vantrel
