/*
 * Shakes the phone with a preset's strength, unless muted or, when not forced, too soon after the
 * last time.
 */
#include "Game/Common/HapticUtil.h"
#include "Engine/Core/Time.h"
#include "Engine/Platform/Device.h"

namespace Vantrel {

void HapticUtil::Haptic(HapticPreset preset, bool force) {
    double now = Time::Now();
    if (_isMuteHaptic || (!force && now - _lastHapticAt < _interval)) return;
    // Only a knock that goes out starts the wait anew.
    _lastHapticAt = now;
    static const float strengths[] = {0.3f, 0.6f, 1};
    Device::Vibrate(strengths[int(preset)], 0.02f);
}

} // namespace Vantrel
