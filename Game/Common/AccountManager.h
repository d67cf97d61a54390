#pragma once
#include "Engine/Core/Event.h"
#include "Game/SaveData/SaveData_Account.h"
#include <memory>

namespace Vantrel {

// The player's settings: sound, haptics, the comparison of weapons; and whether the intro was seen.
class AccountManager {
public:
    static bool Init(); // false when there is no record
    static void Release();
    static bool IsInit() { return _isInit; }

    static bool IsSoundOn() { return _saveData->IsSoundOn; }
    static bool IsHapticOn() { return _saveData->IsHapticOn; }
    static bool IsBetterCompareOn() { return _saveData->IsBetterWeaponCompareOn; }
    static bool HasSeenIntro() { return _saveData->HasSeenIntro; }
    static void SetSoundOn(bool isOn);
    static void SetHapticOn(bool isOn);
    static void SetBetterWeaponCompareOn(bool isOn);
    static void ToggleSound() { SetSoundOn(!IsSoundOn()); }
    static void ToggleHaptic() { SetHapticOn(!IsHapticOn()); }
    static void ToggleBetterWeaponCompare() { SetBetterWeaponCompareOn(!IsBetterCompareOn()); }
    static void SetIntroSeen() { _saveData->HasSeenIntro = true; } // the caller reserves the save

    static void ReserveSave();
    static void ReserveLoosySave();

    static inline Event<bool> OnToggleSound, OnToggleHaptic, OnToggleBetterWeaponCompare; // also when the value was the same

private:
    static inline std::shared_ptr<SaveData_Account> _saveData;
    static inline bool _isInit = false;
};

} // namespace Vantrel
