#include "Game/Common/AccountManager.h"
#include "Engine/Core/Log.h"
#include "Game/Common/HapticUtil.h"
#include "Game/Common/SoundManager.h"
#include "Game/SaveData/SaveDataManager.h"
#include "Game/SaveData/SaveData_Account.h"

namespace Vantrel {

struct AccountRun {
    std::shared_ptr<SaveData_Account> record;
};
static PerRun<AccountRun> run;

static void MuteSound(bool isMuted) {
    SoundManager::SetIsMuteBGM(isMuted);
    SoundManager::SetIsMuteSFX(isMuted);
}

bool AccountManager::IsInit() { return run->record != nullptr; }
bool AccountManager::Init() {
    if (IsInit()) return true;
    run->record = SaveDataManager::GetData<SaveData_Account>();
    if (!run->record) {
        Log::Error("[AccountManager - Init()] SaveData is null !");
        return false;
    }
    MuteSound(!IsSoundOn());
    HapticUtil::SetIsMute(!IsHapticOn());
    return true;
}
void AccountManager::Release() { run.Reset(); }

bool AccountManager::IsSoundOn() { return run->record->IsSoundOn; }
bool AccountManager::IsHapticOn() { return run->record->IsHapticOn; }
bool AccountManager::IsBetterCompareOn() { return run->record->IsBetterWeaponCompareOn; }
bool AccountManager::HasSeenIntro() { return run->record->HasSeenIntro; }
void AccountManager::SetIntroSeen() { run->record->HasSeenIntro = true; }

void AccountManager::SetSoundOn(bool isOn) {
    run->record->IsSoundOn = isOn;
    MuteSound(!isOn);
    OnToggleSound(isOn);
    ReserveSave();
}
void AccountManager::SetHapticOn(bool isOn) {
    run->record->IsHapticOn = isOn;
    HapticUtil::SetIsMute(!isOn);
    OnToggleHaptic(isOn);
    ReserveSave();
}
void AccountManager::SetBetterWeaponCompareOn(bool isOn) {
    run->record->IsBetterWeaponCompareOn = isOn;
    OnToggleBetterWeaponCompare(isOn);
    ReserveSave();
}
void AccountManager::ReserveSave() {
    if (run->record) run->record->ReserveSave();
}
void AccountManager::ReserveLoosySave() {
    if (run->record) run->record->ReserveLoosySave();
}

} // namespace Vantrel
