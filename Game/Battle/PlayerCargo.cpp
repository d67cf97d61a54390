#include "Engine/Core/Time.h"
#include "Engine/Navigation/NavMesh.h"
#include "Engine/Navigation/NavWay.h"
#include "Framework/Core/App.h"
#include "Game/Battle/ChestInArms.h"
#include "Game/Battle/Player.h"
#include "Game/Chest/ChestManager.h"
#include "Game/DivadaVadad/ChestSpawner.h"
#include "Game/DivadaVadad/StackableItem.h"
#include "Game/DivadaVadad/StackableItemHelper.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/UserCurrency/CargoHold.h"
#include "Game/UserCurrency/Purse.h"
#include "Game/Weapon/Arsenal.h"
#include "Game/Weapon/WeaponSlots.h"

namespace Vantrel {

// ---- His cargo

bool Player::TryAbsorbingStackableItem(E_StackableItemType type, int64_t amount) {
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
int64_t Player::GetNextEatDataTime() {
    int64_t next = _nextEdibleItemDateTime;
    _nextEdibleItemDateTime =
        std::max(next + int64_t(EDIBLE_ITEM_INTERVAL_SEC * Time::TicksPerSecond), int64_t(Time::Now() * Time::TicksPerSecond));
    return next;
}
// What he loses lies there until he can be back from the fire.
static float PocketsLifeTime(const Vector3& from, const Vector3& to, float speed) {
    constexpr float pause = 20, detours = 1.5f; // to stand up and to look where; for whoever is in the way
    float length = 0;
    bool hasWay = speed > 0 && NavWay::FindLeg(from, to, {}, &length);
    return std::clamp(hasWay ? pause + detours * length / speed : 0, StackableItemHelper::ITEM_LIFETIME,
                      StackableItemHelper::ITEM_LIFETIME_GIANT);
}
void Player::SpitOut(const Purse::Amounts& cargo, const Vector3& place) {
    float lifeTime = PocketsLifeTime(WorldManager::Instance().RebirthPosition(), place, GetAgentSpeed());
    Vector3 way = place - CurPosition();
    const int land = NavMesh::PieceAt(place, 1);
    auto startOf = [&](size_t piece) { // not behind the wall at which he leans
        const Vector3 start = _stackPlace->PlaceOf(piece) + way;
        const bool isBeside = NavMesh::PieceAt({start.x, place.y, start.z}, 0.3f) == land;
        return isBeside ? start : Vector3(place.x, start.y, place.z);
    };
    size_t piece = 0; // of the pile, which falls apart
    for (auto& [type, amount] : cargo) {
        bool isGold = type == E_StackableItemType::Stackable_Gold;
        int64_t pieces = amount < 5 ? amount : isGold ? (amount < 20 ? 5 : amount < 300 ? 20 : 30) : (amount < 10 ? 5 : 10);
        for (int64_t i = 1; i <= pieces; ++i)
            for (StackableItem* item : StackableItemHelper::SpitOutFromHarvestableObject(
                     type, i < pieces ? amount / pieces : amount - (pieces - 1) * (amount / pieces), 1, startOf(piece++), false, 1, {}, 0,
                     lifeTime))
                item->BeLost();
    }
    CargoHold::SetLostPlace(place);
}
void Player::SpitOutAndClear_AllCargoItem() {
    const Purse::Amounts* cargo = CargoHold::CargoItemList();
    if (!cargo) return;
    if (!cargo->IsEmpty()) SpitOut(Purse::Amounts(*cargo), CurPosition());
    _stackPlace->Clear();
    CargoHold::ClearAllStackableItem_Cargo();
}
void Player::LayOutLostCargo() {
    _chest->LayOut();
    if (std::optional<Vector3> place = CargoHold::LostPlace()) SpitOut(CargoHold::TakeLost(), *place);
}

// ---- A chest in his arms

bool Player::IsCarryingChest() const { return bool(*_chest); }
void Player::PickUpChest(int32_t chestId, FieldChest* chest) { _chest->PickUp(chestId, chest); }
void Player::AcquireChest_HomePlace() { _chest->HandOver(); }
void Player::DropChest() {
    if (!IsInit()) return;
    Instance()->_chest->Drop();
    Instance()->TerminateState();
}

} // namespace Vantrel
