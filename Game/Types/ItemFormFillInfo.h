#pragma once
#include "Game/Types/StackableItemType.h"
#include "Game/Types/WeaponTypes.h"
#include <cstdint>

namespace Vantrel {

struct WeaponStatus;

// What an item card shows; also a reward or a drawn weapon before it is handed out.
struct ItemFormFillInfo {
    E_ItemType Type = E_ItemType::NONE;
    E_Rarity Rarity = E_Rarity::Normal;
    int UniqueId = -1; // of an owned weapon
    int ItemId = -1;   // a weapon, or a resource by its number
    int64_t Amount = -1;
    bool IsNew = false;
    bool IsRandomDPS = true; // a weapon made from this rolls its damage
    int64_t FixedDPSAdd = 0;
    bool IsBonusOption = true; // ... and its bonus options
    bool IsStronger = false;   // than what the hero carries

    static ItemFormFillInfo CreateFillInfo_StackableItem(E_StackableItemType type, int64_t amount) {
        ItemFormFillInfo info;
        info.Type = E_ItemType::StackableItem;
        info.ItemId = int(type);
        info.Amount = amount;
        return info;
    }
    static ItemFormFillInfo CreateFillInfo_EXP(int64_t amount) {
        ItemFormFillInfo info;
        info.Type = E_ItemType::Exp;
        info.Amount = amount;
        return info;
    }
    static ItemFormFillInfo CreateFillInfo_Weapon(int uniqueId, int itemId, E_Rarity rarity, int64_t fixedDPSAdd = 0, bool isNew = false) {
        ItemFormFillInfo info;
        info.Type = E_ItemType::Weapon;
        info.UniqueId = uniqueId;
        info.ItemId = itemId;
        info.Rarity = rarity;
        info.Amount = 1;
        info.FixedDPSAdd = fixedDPSAdd;
        info.IsNew = isNew;
        return info;
    }
    static ItemFormFillInfo CreateFillInfo_Weapon(const WeaponStatus& weapon);
    static ItemFormFillInfo CreateFillInfo_GachaItem(int itemId, E_ItemType type, E_Rarity rarity, bool isNew, bool isStronger) {
        ItemFormFillInfo info;
        info.Type = type;
        info.ItemId = itemId;
        info.Rarity = rarity;
        info.IsNew = isNew;
        info.IsStronger = isStronger;
        return info;
    }
};

} // namespace Vantrel
