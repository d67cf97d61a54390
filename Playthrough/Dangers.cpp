/*
 * Keeps in mind the marks on the ground and the enemy shots near him, lets chance decide which of
 * them he notices, and finds the way to step out of them. WayOut refreshes this memory through
 * Look, which hands each find to See, and then measures places against it with Safety. IsSafe
 * reads the same memory without a refresh, so its answer is as old as the last WayOut.
 */
#include "Playthrough/Dangers.h"
#include "Engine/Core/SceneObject.h"
#include "Engine/Navigation/NavMesh.h"
#include "Game/Battle/Bullet.h"
#include "Game/Battle/Effect.h"
#include "Game/Battle/Enemy.h"
#include "Game/Battle/Player.h"
#include "Game/Statics/BulletData.h"
#include "Playthrough/Diary.h"
#include <algorithm>

using namespace Vantrel;

static constexpr double TogetherFor = 0.8, Reaction = 0.35; // seconds
static constexpr float Body = 0.5f, ShotSize = 0.7f, FarShot = 6;

void Dangers::See(Kind& kind, const void* what, const Vector3& place, float size, bool isMoving) {
    double now = Diary::Played();
    auto known = kind.all.find(what);
    bool isOld = known != kind.all.end() && (isMoving ? known->second.seen > now - 0.3
                                                      : (known->second.place - place).Length() < 0.01f && now - known->second.since < 3.2);
    if (isOld) {
        known->second.seen = now;
        known->second.place = place;
        return;
    }
    // A mark within 0.1 of an earlier one takes over its verdict and its start, so his reaction
    // time does not begin anew.
    auto before =
        std::ranges::find_if(kind.all, [&](auto& other) { return !isMoving && (other.second.place - place).Flat().Length() < 0.1f; });
    if (before != kind.all.end()) { // what remains where a mark was
        kind.all[what] = {place, size, before->second.isMinded, before->second.since, now};
        return;
    }
    // Each new danger moves the limit on: at 0, 0.5 and 1.2 s one throw decides for all three, at
    // 2.1 s the dice are thrown again.
    if (now - kind.lastNew > TogetherFor) {
        _dice = _dice * 1664525u + 1013904223u; // his own, or the game would have another luck
        // The upper 24 bits over 2^24 give 0 to just below 1, so a care of 1 minds everything and
        // 0 nothing.
        kind.isMinding = double(_dice >> 8) / 16777216. < _care;
    }
    kind.lastNew = now;
    kind.all[what] = {place, size, kind.isMinding, now, now};
}

void Dangers::Look(const Player& hero) {
    for (Effect* effect : Living<Effect>())
        if (float size = effect->DangerRadius(); size > 0) See(_marks, effect, effect->GetObject()->Position(), size, false);
    for (Bullet* bullet : Living<Bullet>()) {
        if (!bullet->IsAlive() || !bullet->HostUnit() || !bullet->HostUnit()->GetComponent<Enemy>()) continue;
        Vector3 place = bullet->GetObject()->Position();
        float speed = bullet->Data()->Speed, size = bullet->GetComponent<SphereCollider>()->WorldRadius();
        float distance = (place - hero.CurPosition()).Flat().Length();
        if (speed == 0 && size > 0 && bullet->Data()->LifeTime > 0.5f) See(_marks, bullet, place, size, false); // it burns on
        // A shot counts ahead of itself, but no farther than he is away: at speed 10 and distance
        // 3 it is 3, not 4.
        if (speed > 0 && distance <= FarShot)
            See(_shots, bullet, place + bullet->LookVector() * std::min(speed * 0.4f, distance), std::max(size, ShotSize), true);
    }
    // Relies on Played() standing still during one Look: what was just found bears this very time,
    // all else goes.
    for (Kind* kind : {&_marks, &_shots}) std::erase_if(kind->all, [](auto& danger) { return danger.second.seen < Diary::Played(); });
}

// Below zero he is touched: 2.2 from the middle of a mark of size 2 gives 2.2 - 2 - 0.5 = -0.3. It
// is 1 at most.
float Dangers::Safety(const Vector3& place) const {
    float least = 1;
    for (const Kind* kind : {&_marks, &_shots})
        for (auto& [what, danger] : kind->all)
            if (danger.isMinded && Diary::Played() - danger.since > Reaction)
                least = std::min(least, (danger.place - place).Flat().Length() - danger.size - Body);
    return least;
}

Vector3 Dangers::WayOut(const Player& hero) {
    Look(hero);
    Vector3 here = hero.CurPosition(), best;
    float bestSafety = Safety(here);
    if (bestSafety >= 0) return {};
    for (int i = 0; i < 12; ++i)
        for (float far : {1.2f, 2.4f, 3.6f}) {
            Vector3 way{std::sin(float(i) * Pi / 6), 0, std::cos(float(i) * Pi / 6)}, ground;
            if (!NavMesh::FindNearest(here + way * far, 0.4f, ground)) continue;
            // Room beyond 0.2 earns nothing and distance costs, so of two good places the nearer
            // wins: 0.14 at 1.2 away, 0.02 at 3.6.
            float there = std::min(Safety(here + way * far), 0.2f) - far * 0.05f;
            if (there > bestSafety) bestSafety = there, best = way;
        }
    return best;
}
