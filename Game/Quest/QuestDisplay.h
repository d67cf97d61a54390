#pragma once
#include <cstdint>
#include <string>

namespace Engine {
class Sprite;
}
namespace Quorvel::Statics {
struct QuestData;
}
namespace Vantrel {

// What is seen of quests: on views, and when the camera visits their places.
class QuestDisplay {
public:
    static constexpr const char* ICN_PATH_QUEST = "Quest/Icon/";

    // All outputs are -1 when the group has no quest.
    static void GetQuestProgression(int32_t groupId, float& rate, int64_t& progressionCount, int64_t& conditionCount);
    static Engine::Sprite* GetQuestIcon(int32_t questId);
    static Engine::Sprite* GetRewardIcon(int32_t questId);
    static std::string GetDescText_FilledWithConditions(int32_t questId);
    static void FocusCameraToQuest(const Quorvel::Statics::QuestData* quest);
};

} // namespace Vantrel
