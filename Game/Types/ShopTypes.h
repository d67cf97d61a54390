/*
 * Sorts what the shop sells by category, tab, price and content, as plain numbers.
 */
#pragma once
#include "Engine/Core/Enum.h"
#include "Game/Types/Names.h"

namespace Vantrel {

// Here 0 means that nothing is chosen, but not so in E_BoxType below, where a zeroed value is
// already a Rare box.
ENUM(E_ShopCategory, None = 0, SpecialPack = 1, StartPack = 2, RemoveAds = 3, EquipmentBox = 4, Crystal = 5, EnhancementMat = 6,
     WeaponMat = 7)
ENUM(E_ShopTabCategory, Unknown = 0, Package = 1, Chest = 2, Gem = 3, Exchange = 4)
ENUM(E_ShopCostType, Unknown = 0, StackableItem = 1, ExternalCurrency = 2)
ENUM(E_ExternalCurrency, Unknown = 0, Free = 1, Ads = 2, Cash = 3)
ENUM(E_ShopRewardType, Unknown = 0, StackableItem = 1, Weapon = 2, WeaponBox = 3, NoAds = 4)
ENUM(E_BoxType, Rare = 0, Epic = 1, Legendary = 2)

} // namespace Vantrel
