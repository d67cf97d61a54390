/*
 * Keeps the player's settings in the account record and passes sound and haptics on to the
 * managers that act on them. Init takes the record, which the getters and setters work on
 * directly, and applies the stored values. A setter for one of the three settings writes the
 * record first, so listeners to its event already read the new value, and reserves the save last.
 */
#include "Game/Common/AccountManager.h"
#include "Engine/Core/Log.h"
#include "Game/Common/HapticUtil.h"
#include "Game/Common/SoundManager.h"
#include "Game/SaveData/SaveData_Account.h"

namespace Vantrel {

static void MuteSound(bool isMuted) {
    SoundManager::SetIsMuteBGM(isMuted);
    SoundManager::SetIsMuteSFX(isMuted);
}

bool AccountManager::Init() {
    if (IsInit()) return true;
    if (!TakeRecord()) {
        Log::Error("[AccountManager - Init()] SaveData is null !");
        return false;
    }
    // The record stores "on" while the managers take "muted", hence the negation here and in the
    // setters.
    MuteSound(!IsSoundOn());
    HapticUtil::SetIsMute(!IsHapticOn());
    return true;
}
void AccountManager::Release() { LeaveRecord(); }

bool AccountManager::IsSoundOn() { return Record()->IsSoundOn; }
bool AccountManager::IsHapticOn() { return Record()->IsHapticOn; }
bool AccountManager::IsBetterCompareOn() { return Record()->IsBetterWeaponCompareOn; }
bool AccountManager::HasSeenIntro() { return Record()->HasSeenIntro; }
void AccountManager::SetIntroSeen() { Record()->HasSeenIntro = true; }

void AccountManager::SetSoundOn(bool isOn) {
    Record()->IsSoundOn = isOn;
    MuteSound(!isOn);
    OnToggleSound(isOn);
    ReserveSave();
}
void AccountManager::SetHapticOn(bool isOn) {
    Record()->IsHapticOn = isOn;
    HapticUtil::SetIsMute(!isOn);
    OnToggleHaptic(isOn);
    ReserveSave();
}
void AccountManager::SetBetterWeaponCompareOn(bool isOn) {
    Record()->IsBetterWeaponCompareOn = isOn;
    OnToggleBetterWeaponCompare(isOn);
    ReserveSave();
}

} // namespace Vantrel
