#pragma once
#include "Framework/Util/OrderedMap.h"
#include "Game/SaveData/SaveDataBase.h"
#include "Game/Types/OnBoardingTypes.h"

namespace Vantrel {

// The tutorial's step, what is open by now, and what happened once.
class SaveData_OnBoarding : public SaveDataBase {
public:
    OrderedMap<E_OnboardingFlag, bool> OnboardingFlags;
    E_TutoProgress TutoProgress = E_TutoProgress::GameStarted;
    OrderedMap<E_OpenContentsType, bool> IsOpenTypes;
    int32_t OnboardingForceGachaCount = 0;        // draws whose result was given, in the smithy
    int32_t OnboardingForceGachaCount_InApp = 0;  // and in the shop
    OrderedMap<int32_t, int32_t> ForceGachaCount; // by the kind of draw

    std::string Filename() const override { return "save_onboarding"; }

protected:
    void Members(SaveNode& node) override;
};

} // namespace Vantrel
