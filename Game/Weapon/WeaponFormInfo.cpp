/*
 * Fills the plain copy that a card shows, from an owned weapon, another copy or an item not owned
 * yet. SetData ends with SetMaxLevel, which reads the rarity just stored; SetLevel then uses that
 * maximum as its ceiling.
 */
#include "Game/Weapon/WeaponFormInfo.h"
#include "Game/Statics/BalancingData.h"

namespace Vantrel {

ItemFormFillInfo ItemFormFillInfo::CreateFillInfo_Weapon(const WeaponStatus& weapon) {
    return CreateFillInfo_Weapon(weapon.UniqueId, weapon.WeaponId, weapon.Rarity, weapon.FixedDPSAdd);
}

void WeaponFormInfo::SetData(const WeaponStatus& weapon) {
    _uniqueId = weapon.UniqueId;
    _weaponId = weapon.WeaponId;
    _level = weapon.Level;
    Rarity = weapon.Rarity;
    AddRate = weapon.AddRate;
    FixedDPSAdd = weapon.FixedDPSAdd;
    // Worked out once, here: SetLevel changes the level but leaves this number alone.
    DPS = weapon.DPS();
    BonusOptions = weapon.BonusOptions;
    IsLock = weapon.IsLock;
    IsNew = weapon.IsNew;
    IsRecommend = weapon.IsRecommend;
    SetMaxLevel();
}

void WeaponFormInfo::SetData(const WeaponFormInfo& other) {
    *this = other;
    SetMaxLevel();
}

void WeaponFormInfo::SetData(const ItemFormFillInfo& item) {
    *this = {};
    _weaponId = item.ItemId;
    Rarity = item.Rarity;
    DPS = 1;
    SetMaxLevel();
}

void WeaponFormInfo::SetMaxLevel() {
    auto* balancing = DataBase::Get<BalancingData_Rarity>(int(Rarity));
    _maxLevel = balancing ? balancing->MaxLevel : -1;
}

} // namespace Vantrel
