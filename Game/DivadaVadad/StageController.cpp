/*
 * Groups the gates by the stage they open and passes unlocks on to them. Init comes first and
 * works once until Release; gates need their target stage before it, since that is their key.
 * Several gates may share one stage.
 */
#include "Game/DivadaVadad/StageController.h"
#include "Game/DivadaVadad/StageBlocker.h"
#include "Game/Quest/GlobalEventManager.h"

namespace Vantrel {

void StageController::Init(const std::vector<Ref<StageBlocker>>& gates) {
    if (_isInit) return;
    for (const Ref<StageBlocker>& gate : gates) {
        _stageBlockers[gate->TargetStage()].push_back(gate);
        gate->Init();
    }
    _isInit = true;
}
void StageController::Release() {
    if (!_isInit) return;
    for (auto& [stage, gates] : _stageBlockers)
        for (const Ref<StageBlocker>& gate : gates)
            if (gate) gate->Release();
    _stageBlockers.Clear();
    _isInit = false;
}

void StageController::UnlockStageBlock(int32_t stage) {
    auto* gates = _stageBlockers.Find(stage);
    if (!gates) return;
    // Counts one event for each gate that starts to open; a gate already open adds none, so a
    // repeated call is harmless to the count.
    for (const Ref<StageBlocker>& gate : *gates)
        if (gate->TryUnlock(stage)) GlobalEventManager::AddEventCount(E_GlobalEventType::UnlockStage, 1, stage);
}
bool StageController::IsStageUnlockFinish(int32_t stage) const {
    // The first stage needs no gate, while another stage without one is never finished.
    if (stage == FIRST_STAGE_NUMBER) return true;
    if (!_stageBlockers.Find(stage)) return false;
    for (auto& [target, gates] : _stageBlockers)
        for (const Ref<StageBlocker>& gate : gates)
            if (!gate->IsFinishOpenAnim()) return false;
    return true;
}
void StageController::CheatLockStage(int32_t stage) {
    if (auto* gates = _stageBlockers.Find(stage))
        for (const Ref<StageBlocker>& gate : *gates) gate->CheatLock();
}

} // namespace Vantrel
