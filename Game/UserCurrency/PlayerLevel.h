/*
 * Offers the level and experience of the player as static calls over one saved record. Outside
 * code changes experience, and the level is worked out from it; SetLevel is private for that
 * reason.
 */
#pragma once
#include "Engine/Core/PerRun.h"
#include "Game/SaveData/WithRecord.h"
#include <cstdint>

namespace Vantrel {

class SaveData_UserCurrency;
struct Gain;

// The player's level, which follows the experience.
class PlayerLevel : public WithRecord<SaveData_UserCurrency> {
public:
    static int32_t Level();
    static int64_t Exp_Acc(); // since level 1
    // Takes the new total, not a gain. An unchanged total raises no events.
    static void SetExp_Acc(int64_t exp);
    static int64_t Exp(); // within the level
    static int64_t TotalRequireExp();
    // Share of the current level, for a bar.
    static float ExpRate();
    static void AddExp(int64_t amount);
    static void AddExp(int64_t amount, const Gain& gain);
    static int32_t GetLevelFromAccExp(int64_t curExp_Acc);
    // May lower the level too. Returns true while the player is below the highest level.
    static bool RecalculateLevel_ByCurAccExp();
    static void ForceSetLevel_AndFillExpAcc(int32_t level);
    static bool IsClaimedReward(int32_t playerLevel);
    static void SaveClaimReward(int32_t playerLevel);

    static inline RunEvent<int32_t> OnChangeLevel;
    static inline RunEvent<int64_t> OnChangeExp_Acc, OnChangeExp;
    // Both carry the level as well; the first sends the total, the second the part within the
    // level.
    static inline RunEvent<int64_t, int32_t> OnChangeExp_WithLevel_Acc, OnChangeExp_WithLevel;

    // For the developer's console
    static void CheatLevelUp();
    static void CheatSetExpAcc(int64_t expAcc) { SetExp_Acc(expAcc); }
    static void CheatSetLevel(int32_t level) { ForceSetLevel_AndFillExpAcc(level); }
    static void CheatResetLevel();

private:
    static void SetLevel(int32_t level);
    // The level found from the experience is raised to this one if it is lower.
    static bool FindLevel(int32_t least);
};

} // namespace Vantrel
