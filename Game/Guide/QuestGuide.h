#pragma once
#include "Game/Guide/InReach.h"
#include "Game/OnBoarding/OnBoardingFieldArrow.h"

namespace Vantrel {

class FieldChest;

// Leads to whom the main quest wants the hero to fight, or to another thing that it asks for out there. Who was beaten and is
// still too weak for them comes to those whose gold makes him stronger.
class QuestGuide : public FieldArrow {
public:
    void Start() override { StartRoutine(Co_Watch()); }
    void Update() override;

private:
    Routine Co_Watch();
    SceneObject* FindGoal();
    FieldChest* FindChest(const InReach& reach);
    Trail _goal, _prey;     // the second is for him alone, when he hunts by himself and nothing is to be shown
    Ref<FieldChest> _chest;
    bool _isDetour = false; // to weaker ones
    std::string _whyNot;    // to whom the quest wants
    double _nextWord = 0;   // about that
    int32_t _explained = 0; // a quest whose house has to wait for the bonfire
};

} // namespace Vantrel
