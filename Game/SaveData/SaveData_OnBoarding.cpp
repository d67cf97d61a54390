/*
 * Saves and loads the tutorial's step, the flags, the opened contents and the counts of forced
 * draws, each under its own key. Members serves both directions, so a field added there is written
 * and read alike.
 */
#include "Game/SaveData/SaveData_OnBoarding.h"
#include "Game/SaveData/SaveNode.h"

namespace Vantrel {

static constexpr char KEY_ONBOARDING_FLAGS[] = "flag", KEY_TUTO_PROGRESS[] = "tuto", KEY_IS_OPEN_TYPES[] = "openTypes",
                      KEY_ONBOARDING_FORCE_GACHA[] = "fc", KEY_ONBOARDING_FORCE_GACHA_INAPP[] = "fci", KEY_FORCEGACHA_COUNT[] = "fg_c";

void SaveData_OnBoarding::Members(SaveNode& node) {
    node.Collection(KEY_ONBOARDING_FLAGS, OnboardingFlags);
    node.Value(KEY_TUTO_PROGRESS, TutoProgress);
    node.Collection(KEY_IS_OPEN_TYPES, IsOpenTypes);
    node.Value(KEY_ONBOARDING_FORCE_GACHA, OnboardingForceGachaCount);
    node.Value(KEY_ONBOARDING_FORCE_GACHA_INAPP, OnboardingForceGachaCount_InApp);
    node.Collection(KEY_FORCEGACHA_COUNT, ForceGachaCount);
}

} // namespace Vantrel
