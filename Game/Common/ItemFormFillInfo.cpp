/*
 * Makes a weapon's fill info by handing four values of its status to the overload that takes them
 * singly.
 */
#include "Game/Common/ItemFormFillInfo.h"
#include "Game/Weapon/WeaponStatus.h"

namespace Vantrel {

ItemFormFillInfo ItemFormFillInfo::CreateFillInfo_Weapon(const WeaponStatus& weapon) {
    return CreateFillInfo_Weapon(weapon.UniqueId, weapon.WeaponId, weapon.Rarity, weapon.FixedDPSAdd);
}

} // namespace Vantrel
