/*
 * Turns a random draw into something the player owns. A rarity is rolled from a rate group or
 * given, GachaManager picks the card, and TakeDrawn puts a weapon into the Arsenal. Draws at the
 * smithy are also counted per rarity in the save record; those of the shop are not.
 */
#include "Game/Weapon/WeaponDraws.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"
#include "Game/Gacha/GachaManager.h"
#include "Game/SaveData/SaveData_Weapon.h"
#include "Game/Statics/GachaData.h"
#include "Game/Weapon/Arsenal.h"

namespace Vantrel {

// Without a record it hands out one static empty map, so the returned reference stays valid.
const OrderedMap<E_Rarity, int32_t>& WeaponDraws::GachaCount_PerRarity() {
    static const OrderedMap<E_Rarity, int32_t> none;
    return Record() ? Record()->GachaCount_PerRarity : none;
}

// The card's weapon becomes the player's.
static ItemFormFillInfo TakeDrawn(ItemFormFillInfo card) {
    // Other goods pass through unchanged. A weapon that could not be made comes back with an empty
    // UniqueId, which callers can test.
    if (card.Type == E_ItemType::Weapon) {
        card.UniqueId = Arsenal::AcquireWeapon(card.ItemId, {card.IsRandomDPS, card.IsBonusOption, card.FixedDPSAdd});
        if (!card.UniqueId) Log::Error(Format("무기 생성 실패(uniqueId{0})무기는 1레벨 고정", card.UniqueId));
    }
    return card;
}

ItemFormFillInfo WeaponDraws::AcquireRandomWeapon_Smithy(int32_t rateGroupId) {
    return AcquireRandomWeaponByRate_Smithy(GachaRateData::GetRandomRarity(rateGroupId));
}
ItemFormFillInfo WeaponDraws::AcquireRandomWeaponByRate_Smithy(E_Rarity rarity) {
    ItemFormFillInfo card = TakeDrawn(GachaManager::GetRandomWeaponInfo_Smithy(rarity));
    // A failed weapon is not counted.
    if (card.UniqueId) AddGachaCount(card.Rarity);
    return card;
}
void WeaponDraws::AddGachaCount(E_Rarity rarity) {
    if (!Record()) return;
    ++Record()->GachaCount_PerRarity[rarity];
    ReserveSave();
}
bool WeaponDraws::IsNextGiven() { return !GachaManager::IsOnBoardingRandomWeaponFinished_Smithy(); }
ItemFormFillInfo WeaponDraws::AcquireRandomWeapon_InApp(int32_t rateGroupId, bool isEnableForce) {
    return AcquireRandomWeaponByRate_InApp(GachaRateData::GetRandomRarity(rateGroupId), isEnableForce);
}
ItemFormFillInfo WeaponDraws::AcquireRandomWeaponByRate_InApp(E_Rarity rarity, bool isEnableForce) {
    return TakeDrawn(GachaManager::GetRandomWeaponInfo_InApp(rarity, isEnableForce));
}

int32_t WeaponDraws::CheatRandomWeaponId(E_Rarity rarity) {
    return rarity == E_Rarity::NONE ? 0 : GachaManager::CheatGetRandomWeapon(rarity).ItemId;
}

} // namespace Vantrel
