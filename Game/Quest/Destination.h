#pragma once
#include "Game/Types/Names.h"
#include <cstdint>

namespace Engine {
class SceneObject;
}
namespace Vantrel {

// Where the player has sent the hero by a tap: on a quest, on a gift's mark or on the map. The arrow leads there.
class Destination {
public:
    // Whose quest it is: the one that the player chose last, until it is done. Then, or when that has no place, the main one; this also as
    // soon as he can pay its building.
    static int32_t FollowedGroup();
    static void Follow(int32_t groupId);
    static void KeepTo(int32_t groupId);       // the same, but nobody has sent him
    static bool HasPlaceToGo(int32_t groupId); // to fight or gather there
    static double SecondsSinceFollow();
    static bool IsOnHisWay();   // since then, for as long as a walk takes
    static bool IsSentToDuel(); // to a giant or another lone one, whatever his pockets hold

    // The gift whose mark he tapped, or what he chose on the map; for some time it comes first.
    static SceneObject* SoughtPlace();
    static void Seek(SceneObject* place);
    static double SecondsSinceSent(); // there, or to a quest's
};

} // namespace Vantrel
