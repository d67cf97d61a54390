/*
 * Finds ways that mix walking with jumps, and a point to steer to. FindLeg weighs the walk to the
 * goal against the active jumps, using lengths that Measure keeps between calls, so Measure must
 * run on the same list of jumps first. FindStep looks along the path on foot and cuts its corners
 * softly. NavRoute::Follow asks FindLeg only now and then and keeps the answer in between.
 */
#include "Engine/Navigation/NavWay.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Core/Time.h"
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
// A path may stop short of its target. One that ends more than 2.5 away on the plan, or more than
// 0.8 above or below, counts as no way and gives Far.
static float WalkLength(const Vector3& from, const Vector3& to) {
    std::vector<Vector3> way = NavMesh::FindPath(from, to);
    if (way.empty() || (way.back() - to).Flat().Length() > 2.5f || std::abs(way.back().y - to.y) > 0.8f) return Far;
    return Length(way, from);
}

namespace {
struct Known { // lengths on foot from the end of each jump: measured anew when a jump or a way has opened
    // A row for each jump, with a column for each jump and a last one for the goal; toJumps lacks
    // that last column. With 3 jumps the rows are 4 and 3 long.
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
    // Paths between jumps are searched again only when these links change, be it by a jump that
    // opens or by a goal on other land.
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
    // Each round lets a way take at least one more jump: 10 to the next one, 5 for the jump and 20
    // from there make 35.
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
        // The jump chosen last gets 8 off, so that the answer doesn't flicker between two ways of
        // like length: at 46 in all it still beats a walk of 40.
        float after = JumpLength + known->toGoal[i], bonus = jumps[i].start == last ? some : 0;
        // The straight line is a cheap low guess of the walk. A jump that loses even by that is
        // spared the path search.
        if ((jumps[i].start - from).Length() + after - bonus >= best) continue;
        float way = WalkLength(from, jumps[i].start) + after - bonus;
        if (way >= best) continue;
        best = way;
        leg = jumps[i].start;
    }
    if (best >= Far) return std::nullopt;
    return leg;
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
    // Halves between the corner and the full length to find the farthest point that is still soft.
    // The full length is tried first, so open ground ends after one round. When the corner is
    // already farther than that, it stays the aim.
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
    _to = to;
    if (Time::Now() < _nextLook) return;
    _nextLook = Time::Now() + interval;
    // The old leg goes in as the last answer, which earns it FindLeg's bonus. Without a way the
    // goal itself becomes the leg, so IsLastLeg is true then too.
    _leg = NavWay::FindLeg(from, to, _leg).value_or(to);
    _isLastLeg = _leg == to;
}

// Goes over the jumps until no piece is added, so their order doesn't matter. 0 counts as no land
// and is dropped at the end.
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
