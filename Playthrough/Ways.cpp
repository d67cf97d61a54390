/*
 * Finds where to walk next on the way to a goal when pads may shorten it. The lengths of walks
 * come from the navigation mesh, and two tables, from pad to pad and from pad to goal, are kept
 * between calls because each entry costs a search. Next compares the direct walk with the ways
 * that begin at a pad, and names the goal or the start of the best pad.
 */
#include "Playthrough/Ways.h"
#include "Engine/Navigation/NavMesh.h"
#include "Game/DivadaVadad/ShortCutObject.h"
#include "Game/DivadaVadad/WorldManager.h"
#include <algorithm>
#include <vector>

using namespace Vantrel;

static constexpr float Far = 1e6f, Jump = 5; // a jump takes as long as so many steps

namespace {
struct Pad {
    Vector3 start, end;
};
} // namespace

static float Length(const Vector3& from, const Vector3& to) {
    std::vector<Vector3> way = NavMesh::FindPath(from, to);
    // A path may end short of the goal, so its last corner has to lie within 2.5 on the ground and
    // 0.8 in height, or it counts as no way.
    if (way.empty() || (way.back() - to).Flat().Length() > 2.5f || std::abs(way.back().y - to.y) > 0.8f) return Far;
    float length = 0;
    Vector3 last = from;
    for (const Vector3& corner : way) length += (corner - std::exchange(last, corner)).Length();
    return length;
}

static std::vector<Pad> FindPads() {
    std::vector<Pad> pads;
    for (Component* component : TypeOf<ShortCutObject>().living) {
        auto* pad = static_cast<ShortCutObject*>(component);
        if (pad->Exists() && pad->Zone()->IsActiveInHierarchy())
            pads.push_back({pad->GetObject()->Position(), pad->GetObject()->Find("End")->Position()});
    }
    return pads;
}

std::optional<Vector3> Ways::Next(const Vector3& from, const Vector3& goal) {
    float best = Length(from, goal);
    if (best < 15) return goal;

    // From the end of each pad to the start of each; it changes when a gate opens or a ladder is built.
    static std::vector<Pad> pads;
    static std::vector<float> between;
    static int32_t openStages = 0;
    std::vector<Pad> now = FindPads();
    int32_t stages = WorldManager::Instance().UnlockedStage();
    // Taken before the list is moved away below.
    size_t count = now.size();
    if (now.size() != pads.size() || stages != openStages) {
        pads = std::move(now);
        openStages = stages;
        between.assign(count * count, Far);
        for (size_t i = 0; i < count; ++i)
            for (size_t j = 0; j < count; ++j)
                if (i != j) between[i * count + j] = Length(pads[i].end, pads[j].start);
    }

    // From the end of each pad to the goal; foes move only a little.
    static std::vector<float> rest;
    static Vector3 restGoal;
    if (rest.size() != count || (goal - restGoal).Length() > 4) {
        restGoal = goal;
        rest.clear();
        for (const Pad& pad : pads) rest.push_back(Length(pad.end, goal));
        // Each round lets a way use at least one more pad. With 20 between two pads and 10 from
        // the second to the goal, the first gets 20 + 5 + 10 = 35 if that is less.
        for (int round = 0; round < 3; ++round)
            for (size_t i = 0; i < count; ++i)
                for (size_t j = 0; j < count; ++j) rest[i] = std::min(rest[i], between[i * count + j] + Jump + rest[j]);
    }
    Vector3 next = goal;
    for (size_t i = 0; i < count; ++i)
        if (rest[i] < Far)
            if (float length = Length(from, pads[i].start) + Jump + rest[i]; length < best) {
                best = length;
                next = pads[i].start;
            }
    // Still Far means that neither the walk nor any pad leads there.
    if (best >= Far) return std::nullopt;
    return next;
}
