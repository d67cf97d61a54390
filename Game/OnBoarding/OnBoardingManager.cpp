#include "Game/OnBoarding/OnBoardingManager.h"
#include "Engine/Core/Frame.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"
#include "Game/SaveData/SaveDataManager.h"
#include "Game/SaveData/SaveData_OnBoarding.h"
#include "Game/Statics/ConfigData.h"
#include <algorithm>

namespace Vantrel {

using enum E_TutoProgress;

bool OnBoardingManager::Init() {
    if (_isInit) return true;
    _saveData = SaveDataManager::GetData<SaveData_OnBoarding>();
    if (!_saveData) return false;
    FixTutoProgress();
    _isInit = true;
    static const bool isReleasedAtShutdown = (AtShutdown(Release), true);
    (void)isReleasedAtShutdown;
    return true;
}
void OnBoardingManager::Release() {
    _saveData = nullptr;
    _openActions.Clear();
    OnChangeTutoProgress.Clear();
    OnChangeSequence.Clear();
    OnChangeOnboadringFlag.Clear();
    OnChangeGoodsMissing.Clear();
    _areGoodsMissing = false;
    _isInit = false;
}

// A game that was closed while the ability screen was open goes on before it.
void OnBoardingManager::FixTutoProgress() {
    constexpr int ToButton = int(UpgradePower_Button) - int(UpgradePower);
    for (int step = int(UpgradePower); step <= int(UpgradeTripleAttackAttackChance); ++step)
        ChangeStepIf(E_TutoProgress(step + ToButton), E_TutoProgress(step));
}

void OnBoardingManager::ReserveSave() {
    if (_saveData) _saveData->ReserveSave();
}
void OnBoardingManager::ReserveLoosySave() {
    if (_saveData) _saveData->ReserveLoosySave();
}

E_TutoProgress OnBoardingManager::TutoProgress() { return _saveData ? _saveData->TutoProgress : None; }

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
    default: return E_OpenContentsType::None;
    }
}

void OnBoardingManager::SetTutoProgress(E_TutoProgress step) {
    if (!_saveData) return;
    Log::Info("[Quorvel.OnBoardingHelper.SetOnBoardingStep] step: {0},  BeforeStep: {1}", step, TutoProgress());
    _saveData->TutoProgress = step;
    OnChangeTutoProgress(step);
    OnChangeSequence(step);
    TryOpenContents(OpenedBy(step), true);
    if (step == UpgradeSmithyGacha) HideUIArrow();
    if (step == ConfigData::BatchMergeUnlockOnboardingProgress_Enum) TryOpenContents(E_OpenContentsType::OpenWeaponBatchMerge, true);
    ReserveSave();
}
void OnBoardingManager::ChangeStepIf(E_TutoProgress cond_currentStep, E_TutoProgress nextStep) {
    if (TutoProgress() == cond_currentStep) SetTutoProgress(nextStep);
    ReserveSave();
}

void OnBoardingManager::SetAreGoodsMissing(bool areMissing) {
    if (std::exchange(_areGoodsMissing, areMissing) != areMissing) OnChangeGoodsMissing(areMissing);
}

void OnBoardingManager::TryOpenContents(E_OpenContentsType contentsType, bool value) {
    if (contentsType == E_OpenContentsType::None || !_saveData) return;
    const bool* isOpen = _saveData->IsOpenTypes.Find(contentsType);
    if (isOpen && *isOpen == value) return;
    _saveData->IsOpenTypes[contentsType] = value;
    if (auto* actions = _openActions.Find(contentsType)) (*actions)(value);
    ReserveSave();
}
bool OnBoardingManager::IsOpenedType(E_OpenContentsType openType) { return _saveData && _saveData->IsOpenTypes.Get(openType); }

bool OnBoardingManager::IsOnboardingFlagExists(E_OnboardingFlag flag) { return _saveData && _saveData->OnboardingFlags.Get(flag); }
void OnBoardingManager::SetOnboardingFlag(E_OnboardingFlag flag, bool onoff) {
    if (!_saveData) return;
    _saveData->OnboardingFlags[flag] = onoff;
    OnChangeOnboadringFlag(flag, onoff);
}

int32_t OnBoardingManager::OnboardingForceGachaCount_Smithy() { return _saveData ? std::max(0, _saveData->OnboardingForceGachaCount) : 0; }
void OnBoardingManager::SetOnboardingForceGachaCount_Smithy(int32_t count) {
    if (!_saveData || count == _saveData->OnboardingForceGachaCount) return;
    _saveData->OnboardingForceGachaCount = count;
    ReserveSave();
}
int32_t OnBoardingManager::OnboardingForceGachaCount_InApp() {
    return _saveData ? std::max(0, _saveData->OnboardingForceGachaCount_InApp) : 0;
}
void OnBoardingManager::SetOnboardingForceGachaCount_InApp(int32_t count) {
    if (!_saveData || count == _saveData->OnboardingForceGachaCount_InApp) return;
    _saveData->OnboardingForceGachaCount_InApp = count;
    ReserveSave();
}
int32_t OnBoardingManager::IncreaseForceGachaCount(int32_t gachaType) { return _saveData ? _saveData->ForceGachaCount[gachaType]++ : 0; }

} // namespace Vantrel
