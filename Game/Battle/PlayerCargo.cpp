/*
 * Sorts what the hero picks up into cargo, a weapon or a chest, and can scatter the cargo around
 * him again. Stackable amounts are kept in CargoHold, while the chest methods hand their calls on
 * to _chest. A weapon is equipped at once, but counted by a coroutine 0.9 seconds later.
 */
#include "Engine/Core/Time.h"
#include "Framework/Core/App.h"
#include "Game/Battle/ChestInArms.h"
#include "Game/Battle/Player.h"
#include "Game/Chest/ChestManager.h"
#include "Game/DivadaVadad/ChestSpawner.h"
#include "Game/DivadaVadad/StackableItemHelper.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/UserCurrency/CargoHold.h"
#include "Game/UserCurrency/Purse.h"
#include "Game/Weapon/Arsenal.h"
#include "Game/Weapon/WeaponSlots.h"

namespace Vantrel {

// ---- His cargo

bool Player::TryAbsorbingStackableItem(E_StackableItemType type, int64_t amount) {
    // Precious items get in even when the hold is full. The amount plays no part in the check:
    // what counts is whether the hold was full before this pickup.
    if (!StackableItemHelper::IsPreciousItem(type) && CargoHold::CheckCargoMaxed()) return false;
    CargoHold::AddStackableItem_Cargo(type, amount);
    OnBoardingManager::TryOpenContents(E_OpenContentsType::OpenCargo, true);
    return true;
}
void Player::EatItem(E_EdibleItemType type, const EdibleItemParam& param) {
    if (type == E_EdibleItemType::FieldChest && !ChestManager::IsFullSlot()) {
        if (auto* chest = dynamic_cast<const FieldChestParam*>(&param))
            PickUpChest(chest->ChestID, chest->EdibleItemMono);
        else
            Log::Error("[Player] 상자 획득 에러! 상자에서 넘어온 Param이 FieldChestParam 가 아닙니다.");
    }
    if (type != E_EdibleItemType::FieldWeapon) return;
    auto* weapon = dynamic_cast<const FieldWeaponParam*>(&param);
    int32_t id = weapon ? weapon->WeaponID : DAGGER_DEFAULT_WEAPON_ID;
    WeaponSlots::EquipMainWeapon(Arsenal::AcquireWeapon(id));
    StopMove_Agent();
    OnBoardingManager::SetIsDaggerEat(true);
    OnBoardingManager::ChangeStepIf(E_TutoProgress::EquipInitialSword, E_TutoProgress::InitialSwordEquipped);
    App::Coroutine(Co_CountFirstWeapon(id));
    ChangeState(E_UnitState::ItemGet);
}
Routine Player::Co_CountFirstWeapon(int32_t weaponId) { // when he has held it up
    co_await Seconds(0.9f);
    Arsenal::CheckFirstAcquiredWeapon_AndRegist(weaponId);
    GlobalEventManager::AddEventCount(E_GlobalEventType::Guide_AcquireTutoDagger, 1, 0);
}
// Hands out the stored time and moves it on by 0.02 s, but never leaves it behind the present.
// After a pause at 5.00 s, calls in a row get the old time, then 5.00, then 5.02.
int64_t Player::GetNextEatDataTime() {
    int64_t next = _nextEdibleItemDateTime;
    _nextEdibleItemDateTime =
        std::max(next + int64_t(EDIBLE_ITEM_INTERVAL_SEC * Time::TicksPerSecond), int64_t(Time::Now() * Time::TicksPerSecond));
    return next;
}
void Player::SpitOutAndClear_AllCargoItem() {
    const Purse::Amounts* cargo = CargoHold::CargoItemList();
    if (!cargo) return;
    for (auto& [type, amount] : *cargo) {
        bool isGold = type == E_StackableItemType::Stackable_Gold;
        // Fewer than 5 units fly out singly. Otherwise the last piece takes the remainder: 47 gold
        // make 20 pieces, 19 of 2 and one of 9.
        int64_t pieces = amount < 5 ? amount : isGold ? (amount < 20 ? 5 : amount < 300 ? 20 : 30) : (amount < 10 ? 5 : 10);
        for (int64_t i = 1; i <= pieces; ++i)
            StackableItemHelper::SpitOutFromHarvestableObject(
                type, i < pieces ? amount / pieces : amount - (pieces - 1) * (amount / pieces), 1, CurPosition(), false, 1);
    }
    _stackPlace->Clear();
    CargoHold::ClearAllStackableItem_Cargo();
}

// ---- A chest in his arms

bool Player::IsCarryingChest() const { return bool(*_chest); }
void Player::PickUpChest(int32_t chestId, FieldChest* chest) { _chest->PickUp(chestId, chest); }
void Player::LayOutChests() { _chest->LayOut(); }
void Player::AcquireChest_HomePlace() { _chest->HandOver(); }
void Player::DropChest() {
    // Instance() would make him, just to drop nothing.
    if (!IsInit()) return;
    Instance()->_chest->Drop();
    Instance()->TerminateState();
}

} // namespace Vantrel
