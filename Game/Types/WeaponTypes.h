#pragma once
#include "Engine/Core/Enum.h"
#include "Game/Types/Names.h"
#include <cstdint>

namespace Vantrel {

ENUM(E_Rarity, NONE = 0, Normal = 1, Fine = 2, Rare = 3, Epic = 4, Legendary = 5, Ancient = 6, Mythic = 7, Exotic = 8)
ENUM(E_WeaponCategory, None = 0, Dagger = 1, Sword = 2, MorningStar = 3, CrossBow = 4, Gun = 5, Wand = 6)
ENUM(E_WeaponMoveType, Unknown = 0, MoveAndAttack = 1, Stay = 2, Stay_Smooth = 3)

// What weapons, costumes and special upgrades add to the hero. Saved by number.
ENUM(E_BonusOption, Unknown = 0, DpsMult = 1, CritDamageMult = 2, LifeStealAdd = 3, SkillCooldownAdd = 4, HpMult = 5, HPRegenMult = 6,
     DodgeAdd = 7, MoveSpeedMult = 8, CritRateAdd = 9, AtkSpdMult = 10, CargoMult = 11, SkillDamageMult = 12, DoubleAttackRate = 13,
     TrippleAttackRate = 14)

// What a weapon has that somebody gets, besides its kind.
struct NewWeapon {
    bool isRandomDPS = true, isBonusOptions = true;
    int64_t fixedDPSAdd = 0;
    bool isSortDPSList = true; // off: who gets many at once sorts them when all are there
};

} // namespace Vantrel
