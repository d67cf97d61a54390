#pragma once
#include "Game/Types/ItemFormFillInfo.h"
#include <optional>

namespace Vantrel {

// What a random weapon turns out to be. A new player's first draws are given; later ones follow the odds, and the smithy makes sure that
// each of its levels brings some weapons of the next rarity.
class GachaManager {
public:
    static void Init();
    static void Release();

    static bool IsOnBoardingRandomWeaponFinished_Smithy(); // all given results are used up
    static bool IsOnBoardingRandomWeaponFinished_InApp();
    static ItemFormFillInfo GetRandomWeaponInfo_Smithy(E_Rarity rarity);
    static ItemFormFillInfo GetRandomWeaponInfo_InApp(E_Rarity rarity, bool isEnableForce);
    static std::optional<ItemFormFillInfo> TryGetOnBoardingRandomWeapon_Smithy();
    static std::optional<ItemFormFillInfo> TryGetOnBoardingRandomWeapon_InApp();
    static std::optional<ItemFormFillInfo> CheckGachaCeilSystem(); // the weapon that is due by now
    static ItemFormFillInfo GetRarityRandomWeapon(E_Rarity rarity);
    static ItemFormFillInfo GetAllRandomWeapon();
    static void ApplyGlobalAttackIncrement(ItemFormFillInfo& card); // a little more damage for each of its rarity so far

    // One draw at the smithy, with all that comes with it. Its caller has paid.
    static bool TryWeaponGacha_Smithy(ItemFormFillInfo& card);
    static E_StackableItemType SmithyCostType();
    static int64_t SmithyCost();
    static bool TryBuyWeaponGacha_Smithy(ItemFormFillInfo& card); // for that price, which comes back when nothing comes of it

    // For the developer's console
    static ItemFormFillInfo CheatGetRandomWeapon(E_Rarity rarity) { return GetRandomWeapon(rarity); }
    static void CheatWeaponGacha(int32_t count = 1);

private:
    static ItemFormFillInfo GetRandomWeapon(E_Rarity rarity); // of any, for NONE
};

} // namespace Vantrel
