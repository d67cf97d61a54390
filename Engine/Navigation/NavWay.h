#pragma once
#include "Engine/Core/SceneObject.h"
#include <optional>
#include <set>

namespace Engine {

// A jump pad, a ladder: while it is active one gets from its object to the end. Agents don't take it by themselves.
class NavJump : public Component {
public:
    Vector3 End() const { return _end->Position(); }

private:
    Ref<SceneObject> _end;
    FIELDS(NavJump, void, Needed(_end))
};

// The way of somebody who walks and jumps.
class NavWay {
public:
    // Where to walk first: the goal itself, or a jump that leads nearer. None when one can't get there now. The last answer stays until
    // another way is some steps shorter.
    static std::optional<Vector3> FindLeg(const Vector3& from, const Vector3& goal, const Vector3& last = {});
    // The ground so far ahead on the way on foot. Who keeps walking straight to it gets there: it turns softly round corners.
    static Vector3 FindStep(const Vector3& from, const Vector3& to, float length);
    static constexpr float SIGHT = 3.3f; // the length for whoever shows the way, so that all point alike
    // The pieces of land (NavMesh::PieceAt) that one can get to.
    static std::set<int> PiecesFrom(const Vector3& point, float distance);
};

// The way to a place that may move, for whoever shows it: looked up twice a second.
class NavRoute {
public:
    void Follow(const Vector3& from, const Vector3& to); // every frame
    void Forget() { _nextLook = 0; }                     // it is another place
    bool IsLastLeg() const { return _isLastLeg; }
    const Vector3& Next() const { return _isLastLeg ? _to : _leg; } // to where one walks first

private:
    Vector3 _to, _leg;
    bool _isLastLeg = true;
    double _nextLook = 0;
};

} // namespace Engine
