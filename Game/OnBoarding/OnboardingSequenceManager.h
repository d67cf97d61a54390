#pragma once
#include "Engine/Core/SceneObject.h"
#include "Game/Types/OnBoardingTypes.h"
#include <functional>
#include <memory>
#include <vector>

namespace Vantrel {

// Widgets at which a guide points, and what it asks of screens. Their screens register them.
ENUM(ESequenceTarget, None = 0, LobbyBottomButton_Shop = 1, InAppShopView = 2, Shop_Tab_Chest = 3, Shop_Button_NovisChestBuy = 4,
     Shop_Button_ExpertChestBuy = 5, Shop_Button_WarriorChestBuy = 6)
ENUM(ESequenceCondition, None = 0, CanFocusBottomButton_Shop = 1, CanFocusChestTab = 2, CanFocusChestBuyButton = 3,
     ShopQuest_BottomButton = 4)

// A guide that leads through several screens: one step after the other, back and forth with the player.
class IOnboardingContext {
public:
    virtual ~IOnboardingContext() = default;
    virtual int32_t CurStep() const = 0;
    virtual const std::vector<std::function<void()>>& StepActions() const = 0;
    virtual void Init() = 0;
    virtual void Release() = 0;
    virtual void StartSequence() = 0;
    virtual void FinishSequence() = 0;
    virtual void MoveToNextStep() = 0; // passes over steps that the screen makes needless
    virtual void MoveToPrevStep() = 0;
    virtual void RestartStep() = 0; // from the first one, unless it is finished
    virtual void ResumeStep() = 0;
    virtual void PauseStep() = 0;
};

// Runs the guide that belongs to the tutorial's step, and hands on to it what screens tell. Without one, nothing happens.
class OnboardingSequenceManager {
public:
    static void Init();
    static void Release(); // targets and conditions stay

    // A second registration is an error line, and the first one stays.
    static void RegistOnboardingTarget(ESequenceTarget targetType, SceneObject* target);
    static void UnregistOnboardingTarget(ESequenceTarget targetType);
    static SceneObject* GetOnboardingTarget(ESequenceTarget target);
    static void RegistOnboardingCondition(ESequenceCondition conditionType, std::function<bool()> onCheckCondition);
    static void UnregistOnboardingCondition(ESequenceCondition conditionType);
    static const std::function<bool()>* GetOnboardingCondition(ESequenceCondition conditionType);

    static void RestartStep() { Tell(&IOnboardingContext::RestartStep); }
    static void ResumeStep() { Tell(&IOnboardingContext::ResumeStep); }
    static void PauseStep() { Tell(&IOnboardingContext::PauseStep); }
    static void MoveToNextStep() { Tell(&IOnboardingContext::MoveToNextStep); }
    static void MoveToPrevStep() { Tell(&IOnboardingContext::MoveToPrevStep); }
    static void FinishSequence() { Tell(&IOnboardingContext::FinishSequence); }

private:
    static void RegistOnboardingType(E_TutoProgress keyStep, std::unique_ptr<IOnboardingContext> context);
    static void OnChangeSequence(E_TutoProgress step);
    static void Tell(void (IOnboardingContext::*operation)());
};

} // namespace Vantrel
