/*
 * Counts sounds that follow each other closely and gives the step, 0 to 4, for the next one.
 */
#include "Game/UserCurrency/GainPitch.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Core/Time.h"
#include "Game/Types/Names.h"

namespace Vantrel {

static constexpr float _C_COMBO_RESET_DURATION = 1.0f;
static constexpr int32_t comboPitchRotationCount = 5;

struct GainPitchRun {
    int32_t combo = 0;
    double lastAt = 0;
};
static PerRun<GainPitchRun> run;

int32_t GainPitch::Combo_Pitch() {
    if (Time::Now() - run->lastAt > _C_COMBO_RESET_DURATION) ResetCombo();
    return run->combo % comboPitchRotationCount;
}
// Combo_Pitch comes first because it drops a combo that has run out. After step 4 a 5 is stored,
// which reads as 0.
void GainPitch::AddSFXCombo() { *run = {Combo_Pitch() + 1, Time::Now()}; }
void GainPitch::ResetCombo() { run->combo = 0; }

} // namespace Vantrel
