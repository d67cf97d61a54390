#include "Game/Battle/Steps.h"
#include "Engine/Navigation/NavAgent.h"
#include "Engine/Navigation/NavMesh.h"
#include <algorithm>
#include <utility>

namespace Vantrel {

Vector3 Steps::Take(NavAgent& agent, const Vector3& direction, float length) {
    constexpr float steady = 0.8f, blocked = 0.6f; // cosine of what the thumb may turn meanwhile; the share of a step that is missing
    constexpr int patience = 8;                    // steps
    Vector3 start = agent.GetObject()->Position(), ahead = direction.Flat().Normalized();
    if (Dot(_direction, ahead) < steady || Distance(start, _place) > length) _isGoingRound = false;
    if (!_isGoingRound) {
        agent.Move(direction * length);
        float missing = length - (agent.GetObject()->Position() - start).Flat().Length();
        if (missing <= length * blocked || --_pause > 0) return direction;
        _pause = patience;
        _isGoingRound = FindWayRound(agent.GetObject()->Position(), ahead);
        length = missing;
    }
    if (_isGoingRound) _isGoingRound = !agent.Follow(_behind, length);
    _place = agent.GetObject()->Position();
    Vector3 way = (_place - start).Flat();
    return way.IsZero() ? direction : way.Normalized();
}

// As straight on as he can; also onto the bridge that begins beside him, or by a flight of steps onto the terrace before him.
bool Steps::FindWayRound(const Vector3& from, const Vector3& ahead) {
    constexpr float terrace = 1.1f;
    Vector3 aside(ahead.z, 0, -ahead.x);
    for (auto [up, longest] : {std::pair(0.f, 5.4f), {terrace, 9.f}})
        for (float side : {0.f, 1.f, -1.f, 2.f, -2.f})
            for (float far : {3.6f, 2.5f}) {
                Vector3 behind, last = from;
                if (!NavMesh::FindNearest(from + ahead * far + aside * side + Vector3::Up * up, 0.5f, behind)) continue;
                float length = 0;
                for (const Vector3& corner : NavMesh::FindPath(from, behind)) length += Distance(std::exchange(last, corner), corner);
                if (Distance(last, behind) > 0.1f || length > longest) continue;
                _behind = behind;
                _direction = ahead;
                return true;
            }
    return false;
}

} // namespace Vantrel
