#pragma once
#include "Game/SaveData/WithRecord.h"
#include <cstdint>

namespace Vantrel {

class SaveData_Quest;

// Bosses of the main line, each of which opens a stage.
class BossLine : public WithRecord<SaveData_Quest> {
public:
    static void ClearMainQuest(int32_t killedEnemyID);
    static bool IsMainQuestCleared(int32_t bossIndex);
    static int32_t GetMainQuestClearCount();
    static int32_t MainQuestClearedCount() { return GetMainQuestClearCount(); }
    static int32_t MainQuestCount();
    static float GetMainQuestClearRate();
    static void CheatResetMainQuestObject(); // for the developer's console

protected:
    static void ListBosses();
    static void RecallBosses(); // made good from the world's record, and the other way round
};

} // namespace Vantrel
