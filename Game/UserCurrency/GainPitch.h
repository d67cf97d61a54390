#pragma once
#include <cstdint>

namespace Vantrel {

// Sounds of things picked up or paid within a second of each other climb in five steps.
class GainPitch {
public:
    static int32_t Combo_Pitch();
    static void AddSFXCombo();
    static void ResetCombo();
};

} // namespace Vantrel
