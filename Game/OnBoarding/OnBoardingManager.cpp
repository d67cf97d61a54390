/*
 * Keeps the tutorial's step, the opened contents, the one-time flags and the draw counts in a
 * saved record, and tells listeners about the first three. Init has to take the record first;
 * without one nothing is written. A new step is stored, then announced, then opens what belongs to
 * it, and the save is reserved last. Listeners for contents live apart from the record, in a state
 * that Release resets.
 */
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"
#include "Game/SaveData/SaveData_OnBoarding.h"
#include "Game/Statics/ConfigData.h"
#include <algorithm>

namespace Vantrel {

using enum E_TutoProgress;

struct OnBoardingRun {
    OrderedMap<E_OpenContentsType, Event<bool>> openActions;
};
static PerRun<OnBoardingRun> run;

bool OnBoardingManager::Init() {
    if (IsInit()) return true;
    // The repair reads and writes the step through the record, so it can run only once that is
    // taken. A second Init ends before both.
    if (!TakeRecord()) return false;
    FixTutoProgress();
    return true;
}
void OnBoardingManager::Release() { LeaveRecord(), run.Reset(); }

Event<bool>& OnBoardingManager::OpenActions(E_OpenContentsType openType) { return run->openActions[openType]; }

// A game that was closed while the ability screen was open goes on before it.
void OnBoardingManager::FixTutoProgress() {
    constexpr int ToButton = int(UpgradePower_Button) - int(UpgradePower);
    // The offset comes from the first pair and serves the whole range, so the button steps must
    // follow each other in the same order as the plain ones. Were it 10, step 23 would go back to
    // 13.
    for (int step = int(UpgradePower); step <= int(UpgradeTripleAttackAttackChance); ++step)
        ChangeStepIf(E_TutoProgress(step + ToButton), E_TutoProgress(step));
}

E_TutoProgress OnBoardingManager::TutoProgress() { return Record() ? Record()->TutoProgress : None; }

static E_OpenContentsType OpenedBy(E_TutoProgress step) {
    switch (step) {
    case KilledWoodKing: return E_OpenContentsType::OpenWorldMap;
    case KilledGolem: return E_OpenContentsType::OpenCostume;
    case UpgradeSmithyGacha: return E_OpenContentsType::OpenGachaUpgradeSmithy;
    case RecycleWeapon: return E_OpenContentsType::OpenWeaponRecycle;
    case LevelUpWeapon: return E_OpenContentsType::OpenWeaponLevelUp;
    case MergeWeapon: return E_OpenContentsType::OpenWeaponMerge;
    case PurchaseShopFirstChest: return E_OpenContentsType::OpenInAppShop;
    case UpgradeSpecialMuscle: return E_OpenContentsType::OpenBuildingSpecialUpgrade;
    // TryOpenContents ignores None, so a step needs no case here if it opens nothing.
    default: return E_OpenContentsType::None;
    }
}

void OnBoardingManager::SetTutoProgress(E_TutoProgress step) {
    if (!Record()) return;
    Log::Info("[Quorvel.OnBoardingHelper.SetOnBoardingStep] step: {0},  BeforeStep: {1}", step, TutoProgress());
    // Stored before the events, so that a listener that asks TutoProgress gets the new step.
    Record()->TutoProgress = step;
    OnChangeTutoProgress(step);
    OnChangeSequence(step);
    TryOpenContents(OpenedBy(step), true);
    if (step == UpgradeSmithyGacha) HideUIArrow();
    // This step is set in the config and tested apart from the switch. It may coincide with a step
    // there: then both contents open.
    if (step == ConfigData::BatchMergeUnlockOnboardingProgress_Enum) TryOpenContents(E_OpenContentsType::OpenWeaponBatchMerge, true);
    ReserveSave();
}
void OnBoardingManager::ChangeStepIf(E_TutoProgress cond_currentStep, E_TutoProgress nextStep) {
    if (TutoProgress() == cond_currentStep) SetTutoProgress(nextStep);
    ReserveSave();
}

bool OnBoardingManager::HasOpened(E_TutoProgress step) {
    E_OpenContentsType door = OpenedBy(step);
    return door == E_OpenContentsType::None || IsOpenedType(door);
}

void OnBoardingManager::TryOpenContents(E_OpenContentsType contentsType, bool value) {
    if (contentsType == E_OpenContentsType::None || !Record()) return;
    const bool* isOpen = Record()->IsOpenTypes.Find(contentsType);
    // A missing entry equals neither value: a first call with false is stored and announced too,
    // and only a second one ends here.
    if (isOpen && *isOpen == value) return;
    Record()->IsOpenTypes[contentsType] = value;
    if (auto* actions = run->openActions.Find(contentsType)) (*actions)(value);
    ReserveSave();
}
bool OnBoardingManager::IsOpenedType(E_OpenContentsType openType) { return Record() && Record()->IsOpenTypes.Get(openType); }

bool OnBoardingManager::IsOnboardingFlagExists(E_OnboardingFlag flag) { return Record() && Record()->OnboardingFlags.Get(flag); }
void OnBoardingManager::SetOnboardingFlag(E_OnboardingFlag flag, bool onoff) {
    if (!Record()) return;
    Record()->OnboardingFlags[flag] = onoff;
    OnChangeOnboadringFlag(flag, onoff);
}

// A stored -1 reads as 0, but the setter compares with the stored number, so setting 0 would still
// write.
int32_t OnBoardingManager::OnboardingForceGachaCount_Smithy() { return Record() ? std::max(0, Record()->OnboardingForceGachaCount) : 0; }
void OnBoardingManager::SetOnboardingForceGachaCount_Smithy(int32_t count) {
    if (!Record() || count == Record()->OnboardingForceGachaCount) return;
    Record()->OnboardingForceGachaCount = count;
    ReserveSave();
}
int32_t OnBoardingManager::OnboardingForceGachaCount_InApp() {
    return Record() ? std::max(0, Record()->OnboardingForceGachaCount_InApp) : 0;
}
void OnBoardingManager::SetOnboardingForceGachaCount_InApp(int32_t count) {
    if (!Record() || count == Record()->OnboardingForceGachaCount_InApp) return;
    Record()->OnboardingForceGachaCount_InApp = count;
    ReserveSave();
}
// A stored 3 is returned as 3 and becomes 4.
int32_t OnBoardingManager::IncreaseForceGachaCount(int32_t gachaType) { return Record() ? Record()->ForceGachaCount[gachaType]++ : 0; }

} // namespace Vantrel
