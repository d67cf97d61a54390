#include "Engine/Navigation/NavAgent.h"
#include "Engine/Core/Frame.h"
#include "Engine/Core/Time.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Navigation/NavGrid.h"
#include "Engine/Navigation/NavMesh.h"
#include <algorithm>

namespace Engine {

COMPONENT(NavAgent)

constexpr float Near = 0.02f;        // as good as there
constexpr int FramesOfAPlan = 16;    // then it looks whether the way is still free
constexpr float LongestWait = 0.5f;  // for a place that somebody else has taken
constexpr float HighestFlight = 3.f; // above the ground, and still over it

static int lastNumber = 0;
[[maybe_unused]] static const bool isNumberedAnew = [] {
    AtShutdown([] { lastNumber = 0; });
    return true;
}();

// ---- Where it is

bool NavAgent::Locate() {
    if (!IsActiveAndEnabled()) return false;
    Vector3 position = GetObject()->Position();
    if (_load == NavGrid::load && (position - _position).LengthSquared() < 1e-6f) return _polygon != 0;
    _load = NavGrid::load;
    _position = position;
    _polygon = NavGrid::FindPolygon(position, HighestFlight, _foot);
    _corners.clear();
    return _polygon != 0;
}

void NavAgent::Place(const Vector3& position) {
    GetObject()->SetPosition(position);
    _position = _foot = position;
}

void NavAgent::OnEnable() {
    if (_number < 0) _number = ++lastNumber;
    _load = -1;
    Vector3 ground;
    if (Locate()) {
        bool isBelow = _foot.y > _position.y; // one that flies stays up there
        if (isBelow || (_foot - _position).Flat().LengthSquared() > 1e-6f) Place(_foot);
    } else if (NavMesh::FindClosestEdge(_position, ground)) {
        GetObject()->SetPosition(ground);
        Locate();
    }
}
void NavAgent::OnDisable() { ResetPath(); }

void NavAgent::Move(const Vector3& offset) {
    if (!Locate()) return;
    Vector3 end = NavGrid::Walk(_polygon, _foot, _foot + offset), ahead;
    if (end == _foot) // perhaps in a corner where two pieces of ground only touch: it goes on upon the other one
        if (uint32_t next = NavGrid::FindPolygon(_foot + offset.Normalized() * 0.05f, 0.02f, ahead)) _polygon = next, end = ahead;
    Place(end);
}

// ---- Where it goes

void NavAgent::SetDestination(const Vector3& destination) {
    if (!IsActiveAndEnabled()) return;
    _destination = destination;
    _way = Way::Pending;
    _waiting = 0;
}
Vector3 NavAgent::Destination() const { return _way == Way::None ? GetObject()->Position() : _destination; }

void NavAgent::ResetPath() {
    _way = Way::None;
    _velocity = {};
    _corners.clear();
}

float NavAgent::RemainingDistance() const {
    if (_way == Way::None) return 0;
    Vector3 from = GetObject()->Position();
    if (_way == Way::Pending) return Distance(from, _destination);
    float distance = 0;
    for (size_t i = _corners.size(); i-- > 0; from = _corners[i]) distance += (_corners[i] - from).Flat().Length();
    return distance;
}
bool NavAgent::HasArrived() const {
    return _way != Way::Pending && RemainingDistance() <= _stoppingDistance && (_way == Way::None || _velocity == Vector3::Zero);
}

// Chasers name a new destination in every frame: as long as it moved little, so does the end of the way.
void NavAgent::Plan() {
    _way = Way::Walking;
    int frame = Time::FrameCount();
    if (!_corners.empty() && _plannedVersion == NavGrid::version) {
        float slack = std::max(0.3f, 0.1f * Distance(_foot, _destination));
        if (Distance(_destination, _plannedFor) < slack) {
            if (frame - _plannedFrame < FramesOfAPlan) {
                if (_destination != _plannedFor) _corners.front() = _destination;
                return;
            }
            if (_destination == _plannedFor && NavGrid::IsClear(_polygon, _foot, _corners.back())) {
                _plannedFrame = frame;
                return;
            }
        }
    }
    NavGrid::FindPath(_polygon, _foot, _destination, _corners);
    std::reverse(_corners.begin(), _corners.end());
    _plannedFor = _destination;
    _plannedVersion = NavGrid::version;
    _plannedFrame = frame - _number % 4; // so that not all look in the same frame
    if (_corners.empty()) ResetPath();
}

// It keeps to the way that it has found: of two that are as long, each step could find the other one, and lead back.
bool NavAgent::Follow(const Vector3& goal, float length) {
    if (!Locate()) return false;
    _destination = goal;
    Plan();
    _way = Way::None; // by itself it stays where it is
    for (; !_corners.empty(); _corners.pop_back()) {
        Vector3 way = (_corners.back() - _foot).Flat();
        Move(way.Normalized() * std::min(way.Length(), length));
        length -= way.Length();
        if (length <= 0) return false;
    }
    return true;
}

void NavAgent::Update() {
    if (_way == Way::None) return;
    float seconds = Time::DeltaTime();
    if (seconds <= 0) return;
    if (!Locate()) return ResetPath();
    if (_way == Way::Pending || _corners.empty() || _plannedVersion != NavGrid::version ||
        Time::FrameCount() - _plannedFrame >= FramesOfAPlan)
        Plan();
    if (_way == Way::Walking) Step(seconds);
}

void NavAgent::Step(float seconds) {
    if (_isStopped || _speed <= 0) {
        _velocity = {};
        return;
    }
    float remaining = RemainingDistance();
    if (remaining <= _stoppingDistance + Near) return ResetPath();
    float pace = std::min(MoveTowards(_velocity.Length(), _speed, _acceleration * seconds), std::sqrt(2 * _acceleration * remaining));
    float left = std::min(pace * seconds, remaining - std::min(_stoppingDistance, remaining));
    Vector3 start = _foot, at = _foot;
    while (_corners.size() > 1) { // whole stretches first: a long frame must not cut corners
        float length = (_corners.back() - at).Flat().Length();
        if (length > left) break;
        at = NavGrid::Walk(_polygon, at, _corners.back());
        left -= length;
        _corners.pop_back();
    }
    Vector3 way = (_corners.back() - at).Flat(), direction = way.Normalized();
    Vector3 push = KeepApart(direction, pace * seconds);
    Place(NavGrid::Walk(_polygon, at, at + direction * std::min(left, way.Length()) + push));

    _velocity = (_foot - start) / seconds;
    if (_velocity.Length() < 0.05f * _speed) _velocity = {};
    if (_angularSpeed > 0 && !direction.IsZero())
        GetObject()->SetRotation(RotateTowards(GetObject()->Rotation(), Quaternion::LookRotation(direction), _angularSpeed * seconds));

    remaining = RemainingDistance();
    _waiting = push.IsZero() || remaining > 4 * _radius ? 0 : _waiting + seconds;
    if (remaining <= _stoppingDistance + Near || _waiting > LongestWait) ResetPath();
}

// ---- Among others

// All agents by squares of the ground, made anew in each frame in which somebody walks.
struct Crowd {
    static constexpr int Side = 64; // squares; the plan repeats beyond them
    static constexpr float Square = 2.5f;
    struct Member {
        Vector2 place;
        float radius;
        const NavAgent* agent;
        bool isWalking;
    };
    int frame = -1;
    std::vector<Member> members, unsorted;
    std::vector<int> first;

    static int SquareOf(float value) { return int(std::floor(value / Square)) & (Side - 1); }
    static int IndexOf(int x, int z) { return (z & (Side - 1)) * Side + (x & (Side - 1)); }

    void Gather() {
        if (frame == Time::FrameCount()) return;
        frame = Time::FrameCount();
        unsorted.clear();
        first.assign(Side * Side + 1, 0);
        for (NavAgent* agent : Living<NavAgent>()) {
            if (!agent->IsActiveAndEnabled()) continue;
            Vector3 at = agent->GetObject()->Position();
            unsorted.push_back({{at.x, at.z}, agent->Radius(), agent, agent->HasPath() || agent->IsPathPending()});
            ++first[size_t(IndexOf(SquareOf(at.x), SquareOf(at.z))) + 1];
        }
        for (size_t i = 1; i < first.size(); ++i) first[i] += first[i - 1];
        members.resize(unsorted.size());
        static std::vector<int> next;
        next.assign(first.begin(), first.end() - 1);
        for (const Member& member : unsorted)
            members[size_t(next[size_t(IndexOf(SquareOf(member.place.x), SquareOf(member.place.y)))]++)] = member;
    }
};
static Crowd crowd;

// Who walks gives way: half of it to others who walk, all of it to those who stand, and then passes them on the side that lies ahead.
Vector3 NavAgent::KeepApart(const Vector3& direction, float most) const {
    if (_radius <= 0) return {};
    crowd.Gather();
    Vector2 push, place{_foot.x, _foot.z}, ahead{direction.x, direction.z};
    int x = Crowd::SquareOf(place.x), z = Crowd::SquareOf(place.y);
    for (int dz = -1; dz <= 1; ++dz)
        for (int dx = -1; dx <= 1; ++dx) {
            size_t square = size_t(Crowd::IndexOf(x + dx, z + dz));
            for (int i = crowd.first[square]; i < crowd.first[square + 1]; ++i) {
                const Crowd::Member& other = crowd.members[size_t(i)];
                Vector2 away = place - other.place;
                float reach = _radius + other.radius, squared = away.LengthSquared();
                if (other.agent == this || squared >= reach * reach) continue;
                float distance = std::sqrt(squared);
                away = distance > 1e-4f ? away / distance : Vector2{ahead.y, -ahead.x} * (_number & 1 ? 1.f : -1.f);
                float depth = (reach - distance) * (other.isWalking ? 0.5f : 1.f);
                push += away * depth;
                if (Dot(away, ahead) > -0.3f) continue;
                Vector2 side{-away.y, away.x};
                float turn = Dot(side, ahead);
                if (std::abs(turn) < 0.05f) turn = _number & 1 ? 1.f : -1.f;
                push += side * std::copysign(most * 0.7f, turn);
            }
        }
    float length = push.Length();
    if (length > most) push *= most / length;
    return {push.x, 0, push.y};
}

} // namespace Engine
