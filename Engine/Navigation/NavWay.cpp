#include "Engine/Navigation/NavWay.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Core/Time.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Navigation/NavGrid.h"
#include "Engine/Navigation/NavMesh.h"
#include <algorithm>
#include <array>
#include <vector>

namespace Engine {

COMPONENT(NavJump)
COMPONENT(NavShun)

static constexpr float Far = 1e6f, JumpLength = 5; // a jump takes as long as so many steps
static constexpr float Reach = 3;

namespace {
struct Jump {
    Vector3 start, end;
    int from, to; // pieces of land
};
} // namespace

static std::vector<Jump> FindJumps() {
    std::vector<Jump> jumps;
    for (const NavJump* jump : Living<NavJump>()) {
        if (!jump->GetObject()->IsActiveInHierarchy()) continue;
        Vector3 start = jump->GetObject()->Position(), end = jump->End();
        jumps.push_back({start, end, NavMesh::PieceAt(start, Reach), NavMesh::PieceAt(end, Reach)});
    }
    return jumps;
}

static float Length(const std::vector<Vector3>& way, const Vector3& from) {
    float length = 0;
    Vector3 last = from;
    for (const Vector3& corner : way) length += (corner - std::exchange(last, corner)).Length();
    return length;
}
static float WalkLength(const Vector3& from, const Vector3& to) {
    std::vector<Vector3> way = NavMesh::FindPath(from, to);
    if (way.empty() || (way.back() - to).Flat().Length() > 2.5f || std::abs(way.back().y - to.y) > 0.8f) return Far;
    return Length(way, from);
}

namespace {
struct Known { // lengths on foot from the end of each jump: measured anew when a jump or a way has opened
    std::vector<bool> ways;
    std::vector<float> toJumps, toGoal; // the second with the jumps between
    Vector3 goal;
};
} // namespace
static PerRun<Known> known;

static void Measure(const std::vector<Jump>& jumps, const Vector3& goal) {
    size_t count = jumps.size();
    int land = NavMesh::PieceAt(goal, Reach);
    std::vector<bool> ways;
    for (const Jump& jump : jumps) {
        for (const Jump& next : jumps) ways.push_back(&next != &jump && jump.to && jump.to == next.from);
        ways.push_back(jump.to && jump.to == land);
    }
    bool isNew = ways != known->ways;
    if (isNew) {
        known->toJumps.clear();
        for (size_t i = 0; i < count; ++i)
            for (size_t j = 0; j < count; ++j)
                known->toJumps.push_back(ways[i * (count + 1) + j] ? WalkLength(jumps[i].end, jumps[j].start) : Far);
        known->ways = std::move(ways);
    }
    if (!isNew && (goal - known->goal).Length() <= 4) return; // foes move a little
    known->goal = goal;
    std::vector<float>& rest = known->toGoal;
    rest.clear();
    for (const Jump& jump : jumps) rest.push_back(jump.to == land ? WalkLength(jump.end, goal) : Far);
    for (int round = 0; round < 3; ++round)
        for (size_t i = 0; i < count; ++i)
            for (size_t j = 0; j < count; ++j) rest[i] = std::min(rest[i], known->toJumps[i * count + j] + JumpLength + rest[j]);
}

std::optional<Vector3> NavWay::FindLeg(const Vector3& from, const Vector3& goal, const Vector3& last) {
    constexpr float some = 8;
    float best = WalkLength(from, goal);
    if (best < 15) return goal;
    std::vector<Jump> jumps = FindJumps();
    Measure(jumps, goal);
    Vector3 leg = goal;
    for (size_t i = 0; i < jumps.size(); ++i) {
        float after = JumpLength + known->toGoal[i], bonus = jumps[i].start == last ? some : 0;
        if ((jumps[i].start - from).Length() + after - bonus >= best) continue;
        float way = WalkLength(from, jumps[i].start) + after - bonus;
        if (way >= best) continue;
        best = way;
        leg = jumps[i].start;
    }
    if (best >= Far) return std::nullopt;
    return leg;
}

namespace {
constexpr int Stones = 16; // round a ring, so far outside that a straight line from one to the next does not cut it
struct Ring {
    Vector3 middle;
    float radius = 0;
    bool Has(const Vector3& place) const { return (place - middle).Flat().Length() <= radius; }
    // How far from there he comes to it on a way; Far when he doesn't, or is leaving it.
    float Meet(Vector3 from, const std::vector<Vector3>& way) const {
        float length = 0;
        for (const Vector3& corner : way) {
            Vector3 part = (corner - from).Flat(), toMiddle = (middle - from).Flat(), ahead = part.Normalized();
            float along = std::clamp(Dot(toMiddle, ahead), 0.f, part.Length());
            if (along > 0 && (toMiddle - ahead * along).Length() <= 0.9f * radius) return length + along;
            length += part.Length();
            from = corner;
        }
        return Far;
    }
    float Cut(Vector3 from, const std::vector<Vector3>& way) const { // how much of it lies there
        float sum = 0;
        for (const Vector3& corner : way) {
            Vector3 part = (corner - from).Flat(), toMiddle = (middle - from).Flat(), ahead = part.Normalized();
            float along = Dot(toMiddle, ahead), aside = (toMiddle - ahead * along).Length(), inner = 0.9f * radius;
            float half = aside < inner ? std::sqrt(inner * inner - aside * aside) : 0;
            sum += std::max(std::min(along + half, part.Length()) - std::max(along - half, 0.f), 0.f);
            from = corner;
        }
        return sum;
    }
    Vector3 Stone(int number) const {
        float angle = float(number) * 2 * Pi / Stones;
        return middle + Vector3(std::cos(angle), 0, std::sin(angle)) * (radius * 1.06f);
    }
    bool operator==(const Ring& other) const { return middle == other.middle; }
};
struct Detour {              // the rest of the way from each stone: measured anew for another goal, or when a way has opened
    std::vector<Ring> rings; // the first one is on the way
    Vector3 goal;
    int version = -1;
    std::array<Vector3, Stones> stones;
    std::array<float, Stones> rest;
    std::array<int, Stones> after; // the stone that it goes on to; -1: the goal
};
} // namespace
static PerRun<Detour> detour;

// Where there is no way past them, the one that keeps most to their edges is the shortest.
static float WalkPast(const std::vector<Ring>& rings, const Vector3& from, const Vector3& to) {
    constexpr float dread = 4;
    std::vector<Vector3> way = NavMesh::FindPath(from, to);
    float length = WalkLength(from, to);
    for (const Ring& ring : rings) length += dread * ring.Cut(from, way);
    return length;
}

static void Measure(const std::vector<Ring>& rings, const Vector3& goal) {
    if (detour->version == NavGrid::version && detour->rings == rings && (goal - detour->goal).Length() < 2) return;
    *detour = {rings, goal, NavGrid::version, {}, {}, {}};
    auto& stones = detour->stones;
    auto& rest = detour->rest;
    detour->after.fill(-1);
    std::array<float, Stones> toNext;
    for (size_t i = 0; i < Stones; ++i) {
        Vector3 place = rings.front().Stone(int(i));
        place.y = goal.y;
        bool isGround = NavMesh::FindNearest(place, 2, stones[i]);
        rest[i] = isGround ? WalkPast(rings, stones[i], goal) : Far;
        if (!isGround) stones[i] = {0, -Far, 0};
    }
    for (size_t i = 0; i < Stones; ++i) toNext[i] = WalkPast(rings, stones[i], stones[(i + 1) % Stones]);
    for (int round = 0; round < Stones / 2; ++round)
        for (size_t i = 0; i < Stones; ++i) {
            size_t next = (i + 1) % Stones;
            if (toNext[i] + rest[next] < rest[i]) rest[i] = toNext[i] + rest[next], detour->after[i] = int(next);
            if (toNext[i] + rest[i] < rest[next]) rest[next] = toNext[i] + rest[i], detour->after[next] = int(i);
        }
}

static Vector3 PlaceAfter(const std::vector<Vector3>& way, const Vector3& start, float rest) {
    Vector3 last = start;
    for (const Vector3& corner : way) {
        float part = (corner - last).Flat().Length();
        if (part >= rest) return last + (corner - last) * (rest / part);
        rest -= part;
        last = corner;
    }
    return last;
}

Vector3 NavWay::FindStretch(const Vector3& from, const Vector3& goal) {
    constexpr float near = 40, there = 1.5f, ahead = 10;
    constexpr float deep = 0.7f; // of a radius: who fights there would be shown another way out at each step
    std::vector<Ring> rings;
    for (const NavShun* shun : Living<NavShun>()) {
        if (!shun->IsActiveAndEnabled()) continue;
        Ring ring{shun->GetObject()->Position(), shun->Radius()};
        float away = (ring.middle - from).Flat().Length();
        if (away > near || away < deep * ring.radius || ring.Has(goal)) continue;
        rings.push_back(ring);
    }
    if (rings.empty()) return goal;
    std::vector<Vector3> way = NavMesh::FindPath(from, goal);
    auto first = std::ranges::min_element(rings, {}, [&](const Ring& ring) { return ring.Meet(from, way); });
    if (first->Meet(from, way) >= Far) return goal;
    std::iter_swap(rings.begin(), first);
    Measure(rings, goal);
    int next = -1;
    float least = WalkPast(rings, from, goal);
    for (size_t i = 0; i < Stones; ++i) {
        if (detour->rest[i] + Distance(from, detour->stones[i]) >= least) continue;
        if (float length = WalkPast(rings, from, detour->stones[i]) + detour->rest[i]; length < least) next = int(i), least = length;
    }
    if (next < 0) return goal;
    Vector3 stone = detour->stones[size_t(next)];
    while (Distance(from, stone) < there) {
        next = detour->after[size_t(next)];
        if (next < 0) return PlaceAfter(NavMesh::FindPath(stone, goal), stone, ahead); // from beside it another way may look shorter
        stone = detour->stones[size_t(next)];
    }
    return stone;
}

Vector3 NavWay::FindStep(const Vector3& from, const Vector3& to, float length) {
    constexpr float sharpest = 0.5f, room = 1.5f; // the first is a cosine: who turned more before a corner would run into its wall
    Vector3 start = from;
    uint32_t polygon = NavGrid::FindPolygon(from, Reach, start);
    if (!polygon) return from + (to - from).Flat().Normalized() * length; // he flies
    std::vector<Vector3> way;
    NavGrid::FindPath(polygon, start, to, way);
    std::erase_if(way, [&](const Vector3& corner) { return (corner - start).Flat().Length() < 0.05f; });
    if (way.empty()) return start;
    Vector3 toCorner = (way.front() - start).Flat(), ahead = toCorner;
    float low = toCorner.Length(), high = length;
    if (low < 1 && way.size() > 1) { // beside it he glides along its wall, and round it: else he would run past a narrow bridge
        low += 1;
        ahead = toCorner = (PlaceAfter(way, start, low) - start).Flat();
    }
    for (float middle = high; low + 0.05f < high; middle = (low + high) / 2) {
        Vector3 next = (PlaceAfter(way, start, middle) - start).Flat();
        bool isSoft = Dot(next.Normalized(), toCorner.Normalized()) > sharpest &&
                      NavGrid::IsClear(polygon, start, start + next.Normalized() * std::min(next.Length(), room));
        if (isSoft) ahead = next;
        (isSoft ? low : high) = middle;
    }
    float rest = (way.back() - start).Flat().Length();
    return NavGrid::Walk(polygon, start, start + ahead.Normalized() * std::min(length, way.size() == 1 ? rest : length));
}

void NavRoute::Follow(const Vector3& from, const Vector3& to) {
    constexpr double interval = 0.5;
    constexpr float there = 1.5f, same = 2; // the first as `FindStretch` has it
    constexpr double resolve = 2;           // else he would turn between two ways that are equally long
    _to = to;
    bool isPassed = _leg != _jump && Distance(from, _leg) < there; // a point beside a NavShun
    if (Time::Now() < _nextLook && !isPassed) return;
    _nextLook = Time::Now() + interval;
    std::optional<Vector3> leg = NavWay::FindLeg(from, to, _jump);
    const Vector3 last = std::exchange(_jump, leg.value_or(to));
    if (_leg == last || isPassed || Distance(last, _jump) > same || Time::Now() > _heldUntil) {
        _leg = NavWay::FindStretch(from, _jump);
        _heldUntil = Time::Now() + resolve;
    }
    _isLastLeg = _leg == to;
}

std::set<int> NavWay::PiecesFrom(const Vector3& point, float distance) {
    std::set<int> pieces{NavMesh::PieceAt(point, distance)};
    std::vector<Jump> jumps = FindJumps();
    for (size_t count = 0; count != pieces.size();) {
        count = pieces.size();
        for (const Jump& jump : jumps)
            if (pieces.contains(jump.from)) pieces.insert(jump.to);
    }
    pieces.erase(0);
    return pieces;
}

} // namespace Engine
