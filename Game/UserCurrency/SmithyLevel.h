#pragma once
#include "Engine/Core/PerRun.h"
#include "Game/SaveData/WithRecord.h"
#include <cstdint>

namespace Vantrel {

class SaveData_UserCurrency;

// The smithy's experience is the number of draws; its level rises only when it is upgraded.
class SmithyLevel : public WithRecord<SaveData_UserCurrency> {
public:
    static int32_t SmithyCurLevel();
    static void SetSmithyCurLevel(int32_t level);
    static int32_t SmithyNextLevel();
    static bool IsSmithyMaxLevel();
    static int32_t SmithyExpAcc();
    static void SetSmithyExpAcc(int32_t exp);
    static bool IsEnableSmithyUpgrade();
    static void ExecuteSmithyLevelUp(); // its caller checks the experience and pays
    static void ForceSetSmithyLevel_AndFillExpAcc(int32_t level);
    static int32_t GetSmithyLevelFromAccExp(int32_t exp);
    static bool RecalculateSmithyLevel_ByCurAccExp();

    static inline RunEvent<> OnChangeSmithyExpAcc, OnChangeSmithyLevel;

    // For the developer's console
    static void CheatGainSmithyExp();
    static void CheatSetSmithyLevel(int32_t level) { ForceSetSmithyLevel_AndFillExpAcc(level); }
    static void CheatSetSmithyExpAcc(int32_t expAcc) { SetSmithyExpAcc(expAcc); }
    static void CheatResetSmithyData();
};

} // namespace Vantrel
