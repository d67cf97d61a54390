#pragma once
#include "Engine/Animation/Animator.h"
#include "Framework/Util/BehaviourBase.h"
#include "Game/Quest/NPC.h"
#include "Game/Types/OnBoardingTypes.h"

namespace Vantrel {

// Ziva stands at the path with her map and gets nowhere, until the player has come so far that she finds the fire.
class NPC_Ziva : public BehaviourBase {
public:
    void SetStep(E_TutoProgress moveToBonFire) { _tutoProgress_MoveToBonFire = moveToBonFire; }
    void Start() override;

private:
    Routine Co_Wait();
    void UpdateTutoProgress(E_TutoProgress step);
    void MoveToBonfire();
    void ShowQuestGiver(bool isShown);

    E_TutoProgress _tutoProgress_MoveToBonFire{};
    Ref<Animator> _animator;
    Ref<NPC> _mainQuestNPCModule; // who gives the quests there
    FIELDS(NPC_Ziva, void, _tutoProgress_MoveToBonFire, _animator, Needed(_mainQuestNPCModule))
};

} // namespace Vantrel
