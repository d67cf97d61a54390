#include "Game/DivadaVadad/HarvestableObject.h"
#include "Game/Battle/BattleManager.h"
#include "Game/Common/HapticUtil.h"
#include "Game/Common/SoundManager.h"
#include "Game/DivadaVadad/StackableItemHelper.h"

namespace Vantrel {

COMPONENT(HarvestableObject)
COMPONENT(HarvestTrigger)

void HarvestableObject::SetUp(E_InteractionType tool, E_StackableItemType goods, float refillDuration) {
    _interactionType = tool;
    _stackableItemType = goods;
    _refillDuration = refillDuration;
}
void HarvestableObject::Start() {
    _interactionPlace->SetInteractionType(_interactionType);
    _interactionPlace->Init(nullptr, nullptr); // only tells the hero what to do here
    _cur_DurationHP = _maxDurationPerHP;
    SetHp(_maxHp);
}
HarvestableObject* HarvestableObject::Identify(Collider* identifier) {
    auto* found = identifier && identifier->Exists() ? identifier->GetObject()->GetComponent<HarvestableObject>() : nullptr;
    return found && found->_col == identifier ? found : nullptr;
}

void HarvestableObject::SetHp(int hp) {
    _curHP = std::max(0, hp);
    for (int piece = 1; piece <= _maxHp; ++piece) _model->SetPartVisible("s" + std::to_string(piece), piece <= _curHP);
    _interactionPlace->SetIsEnable(_curHP > 0);
    _obstacle->SetEnabled(_curHP > 0);
}
bool HarvestableObject::CountHit() {
    if (--_cur_DurationHP > 0) return false;
    _cur_DurationHP = _maxDurationPerHP;
    SetHp(_curHP - 1);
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
    if (!CountHit()) return true;
    PlayHarvestAnim();
    StackableItemHelper::SpitOutFromHarvestableObject(_stackableItemType, _increaseAmount_Per_EatSingleItem,
                                                      _rewardItemCount_Per_SingleHarvest, GetObject()->Position() + Vector3::Up, true, 1);
    return true;
}
void HarvestableObject::PlayHarvestAnim() {
    _animator->Play("Tremble");
    bool isWood = _interactionType == E_InteractionType::AxeChopping;
    BattleManager::CreateEffect(isWood ? "WoodChop_S1" : "StonePick", GetObject()->Position() + Vector3::Up, Vector3::Forward);
}

void HarvestTrigger::OnContactBegin(Collider* other) {
    HarvestableObject* thing = HarvestableObject::Identify(other);
    if (thing && thing->InteractionType() == _InteractionType && thing->TryHarvest()) HapticUtil::Haptic(HapticPreset::LightImpact);
}

} // namespace Vantrel
