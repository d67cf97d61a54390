#pragma once
#include "Game/Types/ItemFormFillInfo.h"
#include "Game/Weapon/Arsenal.h"

namespace Vantrel {

// Draws by the odds of a rate group, or of a given rarity. A drawn weapon is the player's already; goods are only named.
class WeaponDraws : public WithRecord<SaveData_Weapon> {
public:
    static ItemFormFillInfo AcquireRandomWeapon_Smithy(int32_t rateGroupId);
    static ItemFormFillInfo AcquireRandomWeaponByRate_Smithy(E_Rarity rarity);
    static ItemFormFillInfo AcquireRandomWeapon_InApp(int32_t rateGroupId, bool isEnableForce);
    static ItemFormFillInfo AcquireRandomWeaponByRate_InApp(E_Rarity rarity, bool isEnableForce);
    static bool IsNextGiven(); // a new player's first results at the smithy are, whatever the odds
    static const OrderedMap<E_Rarity, int32_t>& GachaCount_PerRarity();
    static int32_t GetGachaCount(E_Rarity rarity) { return GachaCount_PerRarity().Get(rarity); }
    static void AddGachaCount(E_Rarity rarity);

    // For the developer's console
    static int32_t CheatRandomWeaponId(E_Rarity rarity); // 0 for NONE
};

} // namespace Vantrel
