#include "Game/Common/AccountManager.h"
#include "Engine/Core/Log.h"
#include "Game/Common/HapticUtil.h"
#include "Game/Common/SoundManager.h"
#include "Game/SaveData/SaveDataManager.h"

namespace Vantrel {

static void MuteSound(bool isMuted) {
    SoundManager::SetIsMuteBGM(isMuted);
    SoundManager::SetIsMuteSFX(isMuted);
}

bool AccountManager::Init() {
    if (_isInit) return true;
    _saveData = SaveDataManager::GetData<SaveData_Account>();
    if (!_saveData) {
        Log::Error("[AccountManager - Init()] SaveData is null !");
        return false;
    }
    MuteSound(!IsSoundOn());
    HapticUtil::SetIsMute(!IsHapticOn());
    return _isInit = true;
}
void AccountManager::Release() {
    _saveData = nullptr;
    OnToggleSound.Clear();
    OnToggleHaptic.Clear();
    OnToggleBetterWeaponCompare.Clear();
    _isInit = false;
}

void AccountManager::SetSoundOn(bool isOn) {
    _saveData->IsSoundOn = isOn;
    MuteSound(!isOn);
    OnToggleSound(isOn);
    ReserveSave();
}
void AccountManager::SetHapticOn(bool isOn) {
    _saveData->IsHapticOn = isOn;
    HapticUtil::SetIsMute(!isOn);
    OnToggleHaptic(isOn);
    ReserveSave();
}
void AccountManager::SetBetterWeaponCompareOn(bool isOn) {
    _saveData->IsBetterWeaponCompareOn = isOn;
    OnToggleBetterWeaponCompare(isOn);
    ReserveSave();
}
void AccountManager::ReserveSave() {
    if (_saveData) _saveData->ReserveSave();
}
void AccountManager::ReserveLoosySave() {
    if (_saveData) _saveData->ReserveLoosySave();
}

} // namespace Vantrel
