/*
 * Keeps the smithy's level and accumulated experience in the save record and checks them against
 * the level table. Experience alone does not raise the level: IsEnableSmithyUpgrade tells whether
 * it suffices, and ExecuteSmithyLevelUp takes the step. The setters save and raise an event only
 * on a change.
 */
#include "Game/UserCurrency/SmithyLevel.h"
#include "Engine/Core/Log.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/SaveData/SaveData_UserCurrency.h"
#include "Game/Statics/BuildingData.h"
#include "Game/Statics/LevelData.h"

namespace Vantrel {

int32_t SmithyLevel::SmithyCurLevel() { // one that the table knows, or he could forge nothing
    // With a highest level of 10, a stored 12 reads as 10 and a stored 0 as 1. The lower bound is
    // applied last, so it holds even if the table yields 0.
    return Record() ? std::max(std::min(Record()->SmithyLevel, LevelUpData_Smithy::MaxLevel()), 1) : 1;
}
void SmithyLevel::SetSmithyCurLevel(int32_t level) {
    if (!Record() || level == Record()->SmithyLevel) return;
    Record()->SmithyLevel = level;
    ReserveSave();
    OnChangeSmithyLevel();
}
int32_t SmithyLevel::SmithyNextLevel() { return SmithyCurLevel() + (IsSmithyMaxLevel() ? 0 : 1); }
bool SmithyLevel::IsSmithyMaxLevel() { return LevelUpData_Smithy::IsMaxLevel(SmithyCurLevel()); }

int32_t SmithyLevel::SmithyExpAcc() { return Record() ? Record()->SmithyExpAcc : 0; }
void SmithyLevel::SetSmithyExpAcc(int32_t exp) {
    if (!Record() || exp == Record()->SmithyExpAcc) return;
    auto* last = LevelUpData_Smithy::Get(LevelUpData_Smithy::MaxLevel());
    // Capped at what the last level needs, but not below what is already held: with a need of 1000
    // and 1200 held, 1500 becomes 1200, while 800 is stored as it is.
    Record()->SmithyExpAcc = last ? std::min(exp, std::max(last->RequireExp_Acc, SmithyExpAcc())) : exp;
    ReserveSave();
    OnChangeSmithyExpAcc();
}
bool SmithyLevel::IsEnableSmithyUpgrade() {
    return !IsSmithyMaxLevel() && SmithyExpAcc() >= LevelUpData_Smithy::GetRequireExpAcc(SmithyNextLevel());
}
void SmithyLevel::ExecuteSmithyLevelUp() {
    if (IsSmithyMaxLevel()) return;
    SetSmithyCurLevel(SmithyCurLevel() + 1);
    auto* smithy = DataBase::Get<BuildingData>(BuildingData::Smithy);
    // The level is already stored here, so a missing building row costs only the quest count.
    if (!smithy) return Log::Error("BuildingData에 대장간 건물 데이터가 없습니다. key(Smithy");
    GlobalEventManager::SetEventCount(E_GlobalEventType::Build_SpecificBuilding_LevelUp, SmithyCurLevel(), smithy->id);
}
void SmithyLevel::ForceSetSmithyLevel_AndFillExpAcc(int32_t level) {
    level = std::min(level, LevelUpData_Smithy::MaxLevel());
    SetSmithyCurLevel(level);
    // Experience is only raised to the need of the level, not lowered.
    SetSmithyExpAcc(std::max(SmithyExpAcc(), LevelUpData_Smithy::GetRequireExpAcc(level)));
}
int32_t SmithyLevel::GetSmithyLevelFromAccExp(int32_t exp) {
    // Searches from the top: if levels 2 and 3 need 10 and 30, then 15 fails for 3 and gives 2.
    int32_t level = LevelUpData_Smithy::MaxLevel();
    while (level > 1 && exp < LevelUpData_Smithy::GetRequireExpAcc(level)) --level;
    return std::max(level, 1);
}
bool SmithyLevel::RecalculateSmithyLevel_ByCurAccExp() {
    if (IsSmithyMaxLevel()) return false;
    SetSmithyCurLevel(GetSmithyLevelFromAccExp(SmithyExpAcc()));
    return !IsSmithyMaxLevel();
}

// --- For the developer's console

void SmithyLevel::CheatGainSmithyExp() { SetSmithyExpAcc(LevelUpData_Smithy::GetRequireExpAcc(SmithyCurLevel() + 1)); }
void SmithyLevel::CheatResetSmithyData() {
    SetSmithyExpAcc(0);
    SetSmithyCurLevel(1);
}

} // namespace Vantrel
