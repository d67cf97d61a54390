/*
 * Keeps experience and level in the saved record and tells listeners about changes. Changes of
 * experience meet in SetExp_Acc, which caps the total, lets FindLevel settle the level, reserves a
 * save and then raises the events. Without a record the getters fall back to level 1 and no
 * experience, and the setters do nothing.
 */
#include "Game/UserCurrency/PlayerLevel.h"
#include "Engine/Core/Log.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Text/Format.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/SaveData/SaveData_UserCurrency.h"
#include "Game/Statics/LevelData.h"
#include "Game/Types/Gain.h"
#include "Game/UserCurrency/ExpHUD.h"

namespace Vantrel {

// A stored level below 1 reads as 1.
int32_t PlayerLevel::Level() { return Record() ? std::max(Record()->Level, 1) : 1; }
void PlayerLevel::SetLevel(int32_t level) {
    if (!Record() || level == Record()->Level) return;
    // Counted before the new level is stored, while Level() still gives the old one: from 3 to 5
    // adds 2.
    if (level > Level()) GlobalEventManager::AddEventCount(E_GlobalEventType::Level_Up, level - Level(), 0);
    Record()->Level = level;
    ReserveSave();
    OnChangeLevel(level);
    GlobalEventManager::SetEventCount(E_GlobalEventType::Level_Reached, level, 0);
}

int64_t PlayerLevel::Exp_Acc() { return Record() ? Record()->ExpAcc : 0; }
void PlayerLevel::SetExp_Acc(int64_t exp) {
    if (!Record() || exp == Record()->ExpAcc) return;
    int64_t most = LevelUpData_Exp::PlayerMaxExp_Acc();
    int32_t least = exp < Exp_Acc() ? 1 : Level();                                // a shorter table takes nothing away
    // With a cap of 1000, a rise from 900 to 1300 stops at 1000, but a player who already has 1200
    // keeps 1200.
    Record()->ExpAcc = most > 0 ? std::min(exp, std::max(most, Exp_Acc())) : exp; // without one nobody can say how much is too much
    // The level is settled before the experience events, so their listeners see a total and a
    // level that belong together.
    FindLevel(least);
    ReserveSave();
    OnChangeExp_Acc(Exp_Acc());
    OnChangeExp(Exp());
    OnChangeExp_WithLevel_Acc(Exp_Acc(), Level());
    OnChangeExp_WithLevel(Exp(), Level());
}
int64_t PlayerLevel::Exp() { return Exp_Acc() - LevelUpData_Exp::GetTotalRequireExp_Acc(Level()); }
int64_t PlayerLevel::TotalRequireExp() { return LevelUpData_Exp::GetTotalRequireExp_CurLevel(Level()); }
float PlayerLevel::ExpRate() {
    int64_t required = TotalRequireExp();
    // Levels that require nothing give 0 and avoid a division by zero.
    return required == 0 ? 0 : float(Exp()) / float(required);
}
void PlayerLevel::AddExp(int64_t amount) {
    if (amount < 0) return Log::Error(Format("[UserInfo.AddExp] 0보다 작은 경험치를 더하려 합니다! ({0})", amount));
    SetExp_Acc(AddSaturated(Exp_Acc(), amount));
}
void PlayerLevel::AddExp(int64_t amount, const Gain& gain) {
    // The point and the effect are set before the experience changes, because that change is what
    // refreshes the HUD. The effect is switched off afterwards, so later changes without a Gain do
    // not inherit it.
    if (gain.from) ExpHUD::SetSpreadPoint(*gain.from);
    ExpHUD::Set_UseAbsorbFx(!gain.isSilent);
    AddExp(amount);
    ExpHUD::Set_UseAbsorbFx(false);
}
int32_t PlayerLevel::GetLevelFromAccExp(int64_t curExp_Acc) { return LevelUpData_Exp::GetLevelByExpAcc(curExp_Acc); }
bool PlayerLevel::RecalculateLevel_ByCurAccExp() { return FindLevel(1); }
bool PlayerLevel::FindLevel(int32_t least) {
    // At the highest level, or without a table, the level stays as it is. Otherwise the result
    // tells whether there is still a level to climb.
    if (Level() >= LevelUpData_Exp::MaxLevel() || LevelUpData_Exp::PlayerMaxExp_Acc() == 0) return false;
    SetLevel(std::max(least, GetLevelFromAccExp(Exp_Acc())));
    return Level() < LevelUpData_Exp::MaxLevel();
}
void PlayerLevel::ForceSetLevel_AndFillExpAcc(int32_t level) {
    // The inner max keeps the upper bound at 1 or more, as clamp needs bounds in order.
    level = std::clamp(level, 1, std::max(LevelUpData_Exp::MaxLevel(), 1));
    if (level < Level()) SetLevel(level); // from the highest one no experience leads down
    SetExp_Acc(LevelUpData_Exp::GetTotalRequireExp_Acc(level));
    // Does nothing if the experience has already led to this level.
    SetLevel(level);
}

bool PlayerLevel::IsClaimedReward(int32_t playerLevel) { return Record() && Record()->ClaimedLevelRewards.Get(playerLevel); }
void PlayerLevel::SaveClaimReward(int32_t playerLevel) {
    if (!Record()) return;
    Record()->ClaimedLevelRewards[playerLevel] = true;
    ReserveSave();
}

// --- For the developer's console

void PlayerLevel::CheatLevelUp() { SetExp_Acc(LevelUpData_Exp::GetTotalRequireExp_Acc(Level() + 1)); }
void PlayerLevel::CheatResetLevel() {
    SetExp_Acc(0);
    // Needed because FindLevel leaves a player at the highest level there even with no experience.
    SetLevel(1);
}

} // namespace Vantrel
