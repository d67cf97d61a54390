/*
 * Counts blows against a harvestable thing and turns them into lost hit points, goods and a later
 * refill. HarvestTrigger finds the thing by the collider it touches and calls TryHarvest, while
 * DecreaseHp runs the same count without goods, effect or sound. Both go through CountHit, and
 * SetHp keeps the model, the zone and the obstacle in step with _curHP.
 */
#include "Game/DivadaVadad/HarvestableObject.h"
#include "Game/Battle/BattleManager.h"
#include "Game/Common/HapticUtil.h"
#include "Game/Common/SoundManager.h"
#include "Game/DivadaVadad/StackableItemHelper.h"

namespace Vantrel {

COMPONENT(HarvestableObject)
COMPONENT(HarvestTrigger)

void HarvestableObject::Start() {
    _interactionPlace->SetInteractionType(_interactionType);
    _interactionPlace->Init(nullptr, nullptr); // only tells the hero what to do here
    _cur_DurationHP = _maxDurationPerHP;
    SetHp(_maxHp);
}
HarvestableObject* HarvestableObject::Identify(Collider* identifier) {
    auto* found = identifier && identifier->Exists() ? identifier->GetObject()->GetComponent<HarvestableObject>() : nullptr;
    // Only the collider named in _col stands for the thing; touching another one on the same
    // object finds nothing.
    return found && found->_col == identifier ? found : nullptr;
}

void HarvestableObject::SetHp(int hp) {
    _curHP = std::max(0, hp);
    for (int piece = 1; piece <= _maxHp; ++piece) _model->SetPartVisible("s" + std::to_string(piece), piece <= _curHP);
    _interactionPlace->SetIsEnable(_curHP > 0);
    if (_obstacle) _obstacle->SetEnabled(_curHP > 0);
}
bool HarvestableObject::CountHit() {
    // With the defaults of 4 hit points and 2 blows each, the first blow brings the count from 2
    // to 1 and costs nothing, the second takes a piece; 8 blows empty it.
    if (--_cur_DurationHP > 0) return false;
    _cur_DurationHP = _maxDurationPerHP;
    SetHp(_curHP - 1);
    // Each loss starts the wait anew.
    _refillCor.Stop();
    _refillCor = StartRoutine(Co_Refill());
    return true;
}
Routine HarvestableObject::Co_Refill() {
    co_await Seconds(_refillDuration);
    RefillSingleHp();
}
void HarvestableObject::DecreaseHp() { CountHit(); }

bool HarvestableObject::TryHarvest() {
    if (_curHP == 0) return false;
    // A blow that costs no hit point still returns true, so the trigger gives its haptic though no
    // goods come out.
    if (!CountHit()) return true;
    PlayHarvestAnim();
    PlayHarvestSound();
    StackableItemHelper::SpitOutFromHarvestableObject(_stackableItemType, _increaseAmount_Per_EatSingleItem,
                                                      _rewardItemCount_Per_SingleHarvest, _harvestFXPivot->Position(), true, 1);
    return true;
}
void HarvestableObject::PlayHarvestAnim() {
    _animator->Play("Tremble");
    if (!_harvestFXKey.empty()) BattleManager::CreateEffect(_harvestFXKey, _harvestFXPivot->Position(), Vector3::Forward);
}
void HarvestableObject::PlayHarvestSound() {
    AudioClip* sounds[] = {_harvestSound1.Get(), _harvestSound2.Get()};
    if (sounds[0]) SoundManager::PlayRandomSfx(1, 1, SoundManager::DefaultLimit, std::span(sounds, sounds[1] ? 2 : 1));
}

void HarvestTrigger::OnContactBegin(Collider* other) {
    HarvestableObject* thing = HarvestableObject::Identify(other);
    if (thing && thing->InteractionType() == _InteractionType && thing->TryHarvest()) HapticUtil::Haptic(HapticPreset::LightImpact);
}

} // namespace Vantrel
