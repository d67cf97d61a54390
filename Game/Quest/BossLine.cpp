/*
 * Turns the configured list of boss names into numbered places and keeps a cleared flag for each
 * place in the quest record. ListBosses has to run first, since the other methods rely on its
 * count and places. RecallBosses then brings the flags and the world's unlocked stage into line,
 * and ClearMainQuest updates both when a boss dies.
 */
#include "Game/Quest/BossLine.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Text/Format.h"
#include "Framework/Util/OrderedMap.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/SaveData/SaveDataManager.h"
#include "Game/SaveData/SaveData_Quest.h"
#include "Game/SaveData/SaveData_World.h"
#include "Game/Statics/ConfigData.h"
#include "Game/Statics/EnemyData.h"
#include <algorithm>

namespace Vantrel {

struct BossLineRun {
    OrderedMap<int32_t, int32_t> places; // of enemies in the line
    int32_t count = 0;
};
static PerRun<BossLineRun> run;

void BossLine::ListBosses() {
    run.Reset();
    auto bosses = ConfigData::GetList(ConfigData::MainQuestBossEnemies);
    run->count = int32_t(bosses.size());
    // An unknown name still uses up its place, so the bosses after it keep the indexes under which
    // their flags are saved.
    for (int32_t i = 0; i < run->count; ++i)
        if (auto* enemy = DataBase::Get<EnemyData>(bosses[size_t(i)]))
            run->places[enemy->id] = i;
        else
            Log::Error("RemoteConfig MainQuestBossEnemies에 없는 몬스터 이름이 포함되었습니다.");
}
void BossLine::RecallBosses() {
    auto world = SaveDataManager::GetData<SaveData_World>();
    if (!world) return;
    // No flags at all despite unlocked stages means that they were lost. With 5 bosses and stage 4
    // unlocked, bosses 0 to 2 are marked as cleared. A stage above 6 could not come from this
    // list, so nothing is filled in.
    bool isLost = Record()->MainQuestClears.IsEmpty() && world->UnlockedStage <= run->count + 1;
    for (int32_t boss = 0; isLost && boss < world->UnlockedStage - 1; ++boss) Record()->MainQuestClears[boss] = true;
    // The other direction: clearing boss 0 opens stage 2, boss 1 stage 3. The maximum keeps a
    // stage that is already further on.
    for (int32_t boss = 0; boss < run->count; ++boss)
        if (IsMainQuestCleared(boss)) world->UnlockedStage = std::max(world->UnlockedStage, boss + 2);
}

int32_t BossLine::MainQuestCount() { return run->count; }
void BossLine::ClearMainQuest(int32_t killedEnemyID) {
    auto* enemy = DataBase::Get<EnemyData>(killedEnemyID);
    // Called with ordinary enemies too, which are ignored without a message; only a boss outside
    // the list is an error.
    if (!Record() || !enemy || enemy->EnemyType_Enum != E_EnemyType::Boss) return;
    auto* index = run->places.Find(killedEnemyID);
    if (!index) return Log::Error(Format("ClearBossQuest enemyId({0})가 보스에 미포함되었습니다.(_enemyBossDict)", killedEnemyID));
    WorldManager::Instance().UnlockedStage_EnemyKill(killedEnemyID, *index);
    Record()->MainQuestClears[*index] = true;
    ReserveSave();
}
bool BossLine::IsMainQuestCleared(int32_t bossIndex) { return Record() && Record()->MainQuestClears.Get(bossIndex); }
int32_t BossLine::GetMainQuestClearCount() {
    int32_t count = 0;
    // Goes by the list and not by the saved flags, so flags beyond a shortened list do not count
    // and the rate stays within 1.
    for (int32_t i = 0; i < run->count; ++i) count += IsMainQuestCleared(i);
    return count;
}
float BossLine::GetMainQuestClearRate() { return run->count == 0 ? 0 : float(GetMainQuestClearCount()) / float(run->count); }
void BossLine::CheatResetMainQuestObject() {
    // The unlocked stage stays, so RecallBosses can fill the flags in again from it.
    if (Record()) Record()->MainQuestClears.Clear();
}

} // namespace Vantrel
