/*
 * Moves a chest between the field, the hero's arms and the chest house. The id tells whether he
 * carries one, and the object is what one sees of it. PickUp fills both, while Drop and HandOver
 * empty his arms, the one back onto the field and the other into the ChestManager. LayOut builds
 * the scene again from the chests still under way.
 */
#include "Game/Battle/ChestInArms.h"
#include "Game/Battle/BattleManager.h"
#include "Game/Battle/CharacterSkin.h"
#include "Game/Battle/Player.h"
#include "Game/Chest/ChestManager.h"
#include "Game/Common/SoundManager.h"
#include "Game/DivadaVadad/ChestSpawner.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include <utility>

namespace Vantrel {

void ChestInArms::PickUp(int32_t chestId, FieldChest* chest) {
    if (*this) return;
    _hero.ExitBattle();
    _hero.ChangeState(E_UnitState::Carry); // before it is his, or the change would drop it
    _id = chestId;
    _chest = chest;
    chest->SetInteractable(false);
    // GoTo works on _chest, so that has to be set by now.
    GoTo(_hero.Skin()->TF_Carry());
    OnBoardingManager::ChangeStepIf(E_TutoProgress::PickUpChest, E_TutoProgress::ChestPickedUp);
    OnBoardingManager::ChangeStepIf(E_TutoProgress::PickUpChest2, E_TutoProgress::ChestPickedUp2);
}
void ChestInArms::GoTo(SceneObject* arms) {
    if (_chest) _chest->HoldIn(arms);
}
void ChestInArms::Drop() {
    // With empty arms this changes nothing, so it may be called at any time.
    _id = -1;
    Ref<FieldChest> chest = std::exchange(_chest, nullptr);
    if (!chest) return;
    Vector3 place = chest->GetObject()->Position();
    chest->GetObject()->SetParent(BattleManager::TF_Layer_Effect());
    chest->GetObject()->SetRotation({});
    chest->GetObject()->SetLocalScale(1);
    // The chest's own x and z, but the height of the hero's place instead of that of his arms.
    chest->SpitOut({place.x, _hero.CurPosition().y, place.z}, 1);
    SoundManager::PlaySfx("Landing", 0.5f);
}
void ChestInArms::LayOut() {
    for (int32_t id : ChestManager::ChestsUnderWay())
        if (FieldChest* chest = FieldChest::Create(id, BattleManager::TF_Layer_Effect())) {
            // Asked anew for each chest, since PickUp fills his arms. With three under way and a
            // free slot, the first goes to him and two lie beside him; with full slots all three
            // lie.
            bool canCarry = !*this && !ChestManager::IsFullSlot(); // he may have dropped one on the way, and brought another home since
            canCarry ? PickUp(id, chest) : chest->SpitOut(_hero.CurPosition(), 1);
        }
}
void ChestInArms::HandOver() {
    if (!*this) return;
    if (_chest) Destroy(_chest->GetObject());
    SoundManager::PlaySfx("UI_ThrowAndGet", 0.6f);
    // The id is cleared before his state ends, so his arms count as empty by then.
    ChestManager::AcquireChest(std::exchange(_id, -1));
    _hero.TerminateState();
}

} // namespace Vantrel
