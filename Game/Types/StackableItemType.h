#pragma once
#include "Engine/Core/Enum.h"
#include "Game/Types/Names.h"

namespace Vantrel {

// Every resource of the game: a currency in the purse, a thing that lies in the world, a price, a reward. Saved by number.
ENUM(E_StackableItemType, Unknown = -1, Stackable_Gold = 0, Stackable_Gem = 1, Stackable_Exp = 2, Stackable_Crystal = 3,
     Stackable_Wood = 10, Stackable_Rock = 20, Stackable_SoulStone = 201, Stackable_SoulStone2 = 202, Stackable_SoulStone3 = 203,
     Stackable_SoulStone4 = 204, Stackable_SoulStone5 = 205, Stackable_WeaponScroll_Normal = 301, Stackable_WeaponScroll_Fine = 302,
     Stackable_WeaponScroll_Rare = 303, Stackable_WeaponScroll_Epic = 304, Stackable_WeaponScroll_Legendary = 305,
     Stackable_WeaponScroll_Ancient = 306, Stackable_WeaponScroll_Mythic = 307, Stackable_WeaponScroll_Exotic = 308,
     Stackable_Gold_T2 = 1001, Stackable_Gold_T3 = 1002, Stackable_Key_T1 = 2001, Stackable_Key_T2 = 2002, Stackable_Key_T3 = 2003)

// What a reward or an item card holds.
ENUM(E_ItemType, NONE = 0, StackableItem = 1, Weapon = 2, Exp = 3, Weapon_Rarity = 4, PowerStone = 5)

} // namespace Vantrel
