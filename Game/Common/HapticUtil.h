#pragma once
#include "Engine/Core/Enum.h"
#include "Game/Types/Names.h"

namespace Vantrel {

ENUM(HapticPreset, LightImpact = 0, MediumImpact = 1, HeavyImpact = 2)

// Short knocks of the phone, at most twenty a second.
class HapticUtil {
public:
    static void Haptic(HapticPreset preset, bool force = false);
    static void SetIsMute(bool isMute) { _isMuteHaptic = isMute; }
    static bool IsMute() { return _isMuteHaptic; }

private:
    static constexpr float _interval = 0.05f;
    static inline bool _isMuteHaptic = false;
    static inline double _lastHapticAt = -1;
};

} // namespace Vantrel
