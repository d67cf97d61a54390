/*
 * Keeps one guide for each tutorial step that has one, and starts it when OnBoardingManager
 * announces that step. What screens report goes through Tell to the guide of the last announced
 * step. Screens also register widgets and checks here, which the guides look up by enum when they
 * need them, so neither side holds on to the other. Init has to run before the first announcement
 * that should start a guide.
 */
#include "Game/OnBoarding/OnboardingSequenceManager.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Text/Format.h"
#include "Framework/Util/LogPrinter/LogClassPrinter.h"
#include "Framework/Util/OrderedMap.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/OnBoarding/ShopSequences.h"

namespace Vantrel {

static LogClassPrinter _logClassPrinter("OnboardingSequenceManager", "FFC21F");

// Targets and conditions are stored apart from the guides, so a screen can register them before or
// after its guide starts.
struct SequenceRun {
    E_TutoProgress curSequence = E_TutoProgress::None; // the last step that was announced
    OrderedMap<E_TutoProgress, std::unique_ptr<IOnboardingContext>> contexts;
    OrderedMap<ESequenceTarget, Ref<SceneObject>> targets;
    OrderedMap<ESequenceCondition, std::function<bool()>> conditions;
};
static PerRun<SequenceRun> run;

void OnboardingSequenceManager::Init() {
    RegistOnboardingType(E_TutoProgress::PurchaseShopFirstChest, std::make_unique<Sequence_ShopFirstBuyChest>());
    RegistOnboardingType(E_TutoProgress::PurchaseShopNovisChest, std::make_unique<Sequence_ShopNovisBuyChest>());
    RegistOnboardingType(E_TutoProgress::PurchaseShopExpertChest, std::make_unique<Sequence_ShopExpertBuyChest>());
    RegistOnboardingType(E_TutoProgress::PurchaseShopWarriorChest, std::make_unique<Sequence_ShopWarriorBuyChest>());
    OnBoardingManager::OnChangeSequence.Add(&OnboardingSequenceManager::OnChangeSequence);
}
void OnboardingSequenceManager::Release() {
    // Unsubscribes first, so that no announcement can start a guide that is being released. With
    // the map emptied afterwards, Tell finds no guide and does nothing.
    OnBoardingManager::OnChangeSequence.Remove(&OnboardingSequenceManager::OnChangeSequence);
    for (auto& [step, context] : run->contexts) context->Release();
    run->contexts = {};
}
void OnboardingSequenceManager::RegistOnboardingType(E_TutoProgress keyStep, std::unique_ptr<IOnboardingContext> context) {
    // The guide is made ready before it is stored, because OnChangeSequence starts whatever it
    // finds in the map without initialising it.
    context->Init();
    run->contexts[keyStep] = std::move(context);
}

void OnboardingSequenceManager::OnChangeSequence(E_TutoProgress step) {
    // Stored even when the step has no guide. Otherwise Tell would go on handing calls to the
    // guide of an earlier step.
    run->curSequence = step;
    _logClassPrinter.Log("OnChangeSequence", Format("curSequence({0})", step));
    auto* context = run->contexts.Find(step);
    if (!context) return;
    _logClassPrinter.Log("OnChangeSequence", Format("Execute curSequence({0})! _curStep({1})", step, (*context)->CurStep()));
    (*context)->StartSequence();
}
// Takes a pointer to a virtual method, so the override of the guide found is what runs. This lets
// the header's one-line forwarders share a single lookup.
void OnboardingSequenceManager::Tell(void (IOnboardingContext::*operation)()) {
    if (auto* context = run->contexts.Find(run->curSequence)) ((**context).*operation)();
}

void OnboardingSequenceManager::RegistOnboardingTarget(ESequenceTarget targetType, SceneObject* target) {
    // A screen that is built anew has to unregister its old widget first, or guides keep pointing
    // at that one.
    if (run->targets.Contains(targetType))
        return _logClassPrinter.GetFuncPrinter("OnRegistOnboardingTarget")
            .Error("이미 등록된 ESequenceTarget입니다. 해제 후 재등록해주세요.");
    run->targets[targetType] = target;
}
void OnboardingSequenceManager::UnregistOnboardingTarget(ESequenceTarget targetType) { run->targets.Remove(targetType); }
SceneObject* OnboardingSequenceManager::GetOnboardingTarget(ESequenceTarget target) { return run->targets.Get(target).Get(); }

void OnboardingSequenceManager::RegistOnboardingCondition(ESequenceCondition conditionType, std::function<bool()> onCheckCondition) {
    if (run->conditions.Contains(conditionType))
        return _logClassPrinter.GetFuncPrinter("OnRegistOnboardingCondition")
            .Error("이미 등록된 ESequenceCondition입니다. 해제 후 재등록해주세요.");
    run->conditions[conditionType] = std::move(onCheckCondition);
}
void OnboardingSequenceManager::UnregistOnboardingCondition(ESequenceCondition conditionType) { run->conditions.Remove(conditionType); }
// Null when nothing is registered, so callers must check before they call through it.
const std::function<bool()>* OnboardingSequenceManager::GetOnboardingCondition(ESequenceCondition conditionType) {
    return run->conditions.Find(conditionType);
}

} // namespace Vantrel
