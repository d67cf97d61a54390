#include "Engine/Navigation/NavWay.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Navigation/NavGrid.h"
#include "Engine/Navigation/NavMesh.h"
#include <algorithm>
#include <vector>

namespace Engine {

COMPONENT(NavJump)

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
    for (Component* component : TypeOf<NavJump>().living) {
        if (!component->Exists() || !component->GetObject()->IsActiveInHierarchy()) continue;
        Vector3 start = component->GetObject()->Position(), end = static_cast<NavJump*>(component)->End();
        jumps.push_back({start, end, NavMesh::PieceAt(start, Reach), NavMesh::PieceAt(end, Reach)});
    }
    return jumps;
}

static float WalkLength(const Vector3& from, const Vector3& to) {
    std::vector<Vector3> way = NavMesh::FindPath(from, to);
    if (way.empty() || (way.back() - to).Flat().Length() > 2.5f || std::abs(way.back().y - to.y) > 0.8f) return Far;
    float length = 0;
    Vector3 last = from;
    for (const Vector3& corner : way) length += (corner - std::exchange(last, corner)).Length();
    return length;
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

std::optional<Vector3> NavWay::FindLeg(const Vector3& from, const Vector3& goal) {
    float best = WalkLength(from, goal);
    if (best < 15) return goal;
    std::vector<Jump> jumps = FindJumps();
    Measure(jumps, goal);
    Vector3 leg = goal;
    for (size_t i = 0; i < jumps.size(); ++i) {
        float after = JumpLength + known->toGoal[i];
        if ((jumps[i].start - from).Length() + after >= best) continue;
        float length = WalkLength(from, jumps[i].start) + after;
        if (length >= best) continue;
        best = length;
        leg = jumps[i].start;
    }
    if (best >= Far) return std::nullopt;
    return leg;
}

Vector3 NavWay::FindStep(const Vector3& from, const Vector3& to, float length) {
    constexpr float sharpest = 0.5f; // the cosine: who turned more before a corner would run into its wall
    Vector3 start = from;
    uint32_t polygon = NavGrid::FindPolygon(from, Reach, start);
    if (!polygon) return from + (to - from).Flat().Normalized() * length; // he flies
    std::vector<Vector3> way;
    NavGrid::FindPath(polygon, start, to, way);
    std::erase_if(way, [&](const Vector3& corner) { return (corner - start).Flat().Length() < 0.05f; });
    if (way.empty()) return start;
    auto placeAfter = [&](float rest) {
        Vector3 last = start;
        for (const Vector3& corner : way) {
            float part = (corner - last).Flat().Length();
            if (part >= rest) return last + (corner - last) * (rest / part);
            rest -= part;
            last = corner;
        }
        return last;
    };
    Vector3 toCorner = (way.front() - start).Flat(), ahead = toCorner;
    float low = toCorner.Length(), high = length;
    for (float middle = high; low + 0.05f < high; middle = (low + high) / 2) {
        Vector3 next = (placeAfter(middle) - start).Flat();
        bool isSoft = Dot(next.Normalized(), toCorner.Normalized()) > sharpest;
        if (isSoft) ahead = next;
        (isSoft ? low : high) = middle;
    }
    float rest = (way.back() - start).Flat().Length();
    return NavGrid::Walk(polygon, start, start + ahead.Normalized() * std::min(length, way.size() == 1 ? rest : length));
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
