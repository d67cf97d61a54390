/*
 * Ties four switches to short keys, for saving and loading alike; sound and haptics pass true as
 * their default, the others pass none.
 */
#include "Game/SaveData/SaveData_Account.h"
#include "Game/SaveData/SaveNode.h"

namespace Vantrel {

static constexpr char KEY_SOUND[] = "sound", KEY_HAPTIC[] = "haptic", KEY_BETTERCOMPARE[] = "bt", KEY_INTRO[] = "it";

void SaveData_Account::Members(SaveNode& node) {
    node.Value(KEY_SOUND, IsSoundOn, true);
    node.Value(KEY_HAPTIC, IsHapticOn, true);
    node.Value(KEY_BETTERCOMPARE, IsBetterWeaponCompareOn);
    node.Value(KEY_INTRO, HasSeenIntro);
}

} // namespace Vantrel
