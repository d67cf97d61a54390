#pragma once
#include "Engine/Text/Json.h"
#include "Game/Types/Names.h"

namespace Vantrel {

// The active quest of one group.
struct QuestInfo {
    int32_t QuestId = 0;
    int64_t QuestProgress = 0;
    bool IsClearedAll = false; // the group has no quest left; QuestId is then the last one's + 1
    Json Unknown{};
    FIELDS(QuestInfo, void, QuestId, QuestProgress, IsClearedAll, Unknown)
};

} // namespace Vantrel
