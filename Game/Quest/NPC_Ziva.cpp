/*
 * Keeps Ziva frustrated and her quest giver hidden until the chosen tutorial step brings her to
 * the fire, or puts her there at once if abilities are already open.
 */
#include "Game/Quest/NPC_Ziva.h"
#include "Game/Common/Exrensions.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Types/GameScene.h"

namespace Vantrel {

COMPONENT(NPC_Ziva)

void NPC_Ziva::Start() { StartRoutine(Co_Wait()); }
Routine NPC_Ziva::Co_Wait() {
    co_await Until(&GameScene::IsReady);
    if (OnBoardingManager::IsOpenedType(E_OpenContentsType::OpenAbility)) {
        _animator->Play("Idle");
        MoveToBonfire();
    } else {
        OnBoardingManager::OnChangeTutoProgress.Add(this, &NPC_Ziva::UpdateTutoProgress);
        ShowQuestGiver(false);
        _animator->Play("Frustrating");
    }
}

void NPC_Ziva::UpdateTutoProgress(E_TutoProgress step) {
    if (step != _tutoProgress_MoveToBonFire) return;
    MoveToBonfire();
    // She moves only once, so later steps need not reach her.
    OnBoardingManager::OnChangeTutoProgress.Remove(this, &NPC_Ziva::UpdateTutoProgress);
    _animator->Play("WalkIn");
}
void NPC_Ziva::MoveToBonfire() {
    GetObject()->SetParent(WorldManager::Instance().TF_MainNPC());
    // Reset only after the new parent is set, so that her position counts from the place at the
    // fire.
    Exrensions::ResetTRS(GetObject());
    ShowQuestGiver(true);
}
void NPC_Ziva::ShowQuestGiver(bool isShown) {
    _mainQuestNPCModule->GetObject()->SetActive(isShown);
}

} // namespace Vantrel
