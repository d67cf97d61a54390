#pragma once
#include "Game/Types/Names.h"
#include <cstdint>

namespace Vantrel {

// Opens the window that belongs to a quest.
class QuestViewManager {
public:
    static void Init();
    static void Release();
    static void ShowQuestPopup(int32_t questId);
    static void HideQuestPopup();
    static void ShowMainQuestClearPopup(int32_t stoneIndex); // of a boss that was just beaten
};

} // namespace Vantrel
