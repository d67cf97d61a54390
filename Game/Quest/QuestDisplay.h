#pragma once
#include <cstdint>
#include <string>

namespace Engine {
class SceneObject;
class Sprite;
} // namespace Engine
namespace Quorvel::Statics {
struct QuestData;
}
namespace Vantrel {

class EnemySpawner;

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
    static bool TakeJustSeen(const Quorvel::Statics::QuestData* quest); // its place, by that; true once
    static EnemySpawner* TakeShownCamp();                               // to which the arrow turns as well; once
    // Whose quest the arrow leads to: the one that the player chose last, until it is done. Then, or when that has no place, the main one;
    // this also as soon as he can pay its building.
    static int32_t FollowedGroup();
    static void Follow(int32_t groupId);
    static void KeepTo(int32_t groupId);       // the same, but nobody has sent him
    static bool HasPlaceToGo(int32_t groupId); // to fight or gather there
    static double SecondsSinceFollow();        // since he was sent there by a tap
    static double SecondsSinceSent();          // there, or to such a place
    static bool IsOnHisWay();                  // since then, for as long as a walk takes
    static bool IsSentToDuel();                // to a giant or another lone one, whatever his pockets hold
    // The gift whose mark he tapped, or what he chose on the map: for some time the arrow leads there.
    static Engine::SceneObject* SoughtPlace();
    static void Seek(Engine::SceneObject* place);
};

} // namespace Vantrel
