#pragma once
#include "Engine/Math/Vector.h"
#include "Game/Types/Names.h"

namespace Engine {
class NavAgent;
}
namespace Vantrel {

// How he walks where a thumb points: straight on, and round what stands in the way as long as it goes on soon behind it.
class Steps {
public:
    Vector3 Take(NavAgent& agent, const Vector3& direction, float length); // gives where he turned

private:
    bool FindWayRound(const Vector3& from, const Vector3& ahead);

    bool _isGoingRound = false;
    Vector3 _behind, _direction, _place; // where he then goes on, where he wanted to go, where the last step ended
    int _pause = 0;                      // steps until he looks for a way again
};

} // namespace Vantrel
