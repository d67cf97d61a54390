#pragma once
#include "Engine/Core/PerRun.h"
#include "Engine/Core/SceneObject.h"
#include "Game/SaveData/WithRecord.h"
#include "Game/Types/OnBoardingTypes.h"
#include <cstdint>

namespace Vantrel {

class SaveData_OnBoarding;

// How far the tutorial is, which contents are open, and what has happened once. Everything answers None, 0 or false before Init.
class OnBoardingManager : public WithRecord<SaveData_OnBoarding> {
public:
    static bool Init();
    static void Release();

    // The tutorial's step. Setting it tells all listeners, also when it is the same, and opens what the step opens.
    static E_TutoProgress TutoProgress();
    static E_TutoProgress CurrentStep() { return TutoProgress(); }
    static void SetTutoProgress(E_TutoProgress step);
    static void SetOnBoardingStep(E_TutoProgress step) { SetTutoProgress(step); }
    static void ChangeStepIf(E_TutoProgress cond_currentStep, E_TutoProgress nextStep);
    static bool HasOpened(E_TutoProgress step); // what that step opens, if anything
    static inline RunEvent<E_TutoProgress> OnChangeTutoProgress;
    static inline RunEvent<E_TutoProgress> OnChangeSequence; // after the one above: for the guides that lead through screens

    // Contents: features that open as the player goes on. Listeners hear only of changes.
    static void TryOpenContents(E_OpenContentsType contentsType, bool value);
    static bool IsOpenedType(E_OpenContentsType openType);
    template<class... Receiver> static void AddOpenAction(E_OpenContentsType openType, Receiver... receiver) {
        OpenActions(openType).Add(receiver...); // named as for any event
    }
    template<class... Receiver> static void RemoveOpenAction(E_OpenContentsType openType, Receiver... receiver) {
        OpenActions(openType).Remove(receiver...);
    }

    // First times. The caller reserves the save.
    static bool IsOnboardingFlagExists(E_OnboardingFlag flag);
    static void SetOnboardingFlag(E_OnboardingFlag flag, bool onoff);
    static inline RunEvent<E_OnboardingFlag, bool> OnChangeOnboadringFlag; // also when the value stays

    static bool AppFirstStarted() { return IsOnboardingFlagExists(E_OnboardingFlag::AppFirstStarted); }
    static void SetAppFirstStarted(bool onoff) { SetOnboardingFlag(E_OnboardingFlag::AppFirstStarted, onoff); }
    static bool FirstChestAcquired() { return IsOnboardingFlagExists(E_OnboardingFlag::FirstChestAcquired); }
    static void SetFirstChestAcquired(bool onoff) { SetOnboardingFlag(E_OnboardingFlag::FirstChestAcquired, onoff); }
    static bool FirstChestRewarded() { return IsOnboardingFlagExists(E_OnboardingFlag::FirstChestRewarded); }
    static void SetFirstChestRewarded(bool onoff) { SetOnboardingFlag(E_OnboardingFlag::FirstChestRewarded, onoff); }
    static bool IsDaggerEat() { return IsOnboardingFlagExists(E_OnboardingFlag::IsDaggerEat); }
    static void SetIsDaggerEat(bool onoff) { SetOnboardingFlag(E_OnboardingFlag::IsDaggerEat, onoff); }
    static bool IsBoneFireUnlocked() { return IsOnboardingFlagExists(E_OnboardingFlag::Built_BonFire); }
    static void SetIsBoneFireUnlocked(bool onoff) { SetOnboardingFlag(E_OnboardingFlag::Built_BonFire, onoff); }
    static bool Feature_ChestSpawn() { return IsOnboardingFlagExists(E_OnboardingFlag::Feature_ChestSpawn); }
    static void SetFeature_ChestSpawn(bool onoff) { SetOnboardingFlag(E_OnboardingFlag::Feature_ChestSpawn, onoff); }

    // The one arrow that screens borrow to point at a widget: at a place of the interface, or below the widget's object. It shows until
    // the next step. It has the sorting order of the screens: what opens later, or lies above them, covers it. In the lobby it takes 1.
    static constexpr const char* UI_ARROW_PATH = "DivadaVadad/UI/OnBoardingUIArrow";
    static constexpr int DEFAULT_UI_SORTING_ORDER = 2;
    static void SetUIArrow(E_TutoProgress tutoProgress, const Vector3& arrowPos, int sortingOrder = DEFAULT_UI_SORTING_ORDER);
    static void SetUIArrow(E_TutoProgress tutoProgress, SceneObject* arrowParent, int sortingOrder = DEFAULT_UI_SORTING_ORDER);
    static void HideUIArrow();
    static bool IsActiveArrows();

    // Draws whose result was given, so far
    static int32_t OnboardingForceGachaCount_Smithy();
    static void SetOnboardingForceGachaCount_Smithy(int32_t count);
    static int32_t OnboardingForceGachaCount_InApp();
    static void SetOnboardingForceGachaCount_InApp(int32_t count);
    static int32_t IncreaseForceGachaCount(int32_t gachaType); // the count before

private:
    static Event<bool>& OpenActions(E_OpenContentsType openType);
    static void FixTutoProgress();
    static class OnBoardingUIArrow* BorrowUIArrow(SceneObject* parent, int sortingOrder);
};

} // namespace Vantrel
