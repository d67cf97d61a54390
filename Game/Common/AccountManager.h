#pragma once
#include "Engine/Core/PerRun.h"
#include "Game/SaveData/WithRecord.h"
#include "Game/Types/Names.h"

namespace Vantrel {

class SaveData_Account;

// The player's settings: sound, haptics, the comparison of weapons; and whether the intro was seen.
class AccountManager : public WithRecord<SaveData_Account> {
public:
    static bool Init(); // false when there is no record
    static void Release();

    static bool IsSoundOn();
    static bool IsHapticOn();
    static bool IsBetterCompareOn();
    static bool HasSeenIntro();
    static void SetSoundOn(bool isOn);
    static void SetHapticOn(bool isOn);
    static void SetBetterWeaponCompareOn(bool isOn);
    static void ToggleSound() { SetSoundOn(!IsSoundOn()); }
    static void ToggleHaptic() { SetHapticOn(!IsHapticOn()); }
    static void ToggleBetterWeaponCompare() { SetBetterWeaponCompareOn(!IsBetterCompareOn()); }
    static void SetIntroSeen(); // the caller reserves the save

    static inline RunEvent<bool> OnToggleSound, OnToggleHaptic, OnToggleBetterWeaponCompare; // also when the value was the same
};

} // namespace Vantrel
