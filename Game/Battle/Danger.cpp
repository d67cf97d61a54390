/*
 * Judges which foes and places the hero should keep away from, and picks the next point of his
 * flight. Danger answers from the foes and effects now living and keeps nothing. Flight keeps its
 * route home and its last choice, and weighs the way home against running straight away from the
 * foe.
 */
#include "Game/Battle/Danger.h"
#include "Engine/Navigation/NavMesh.h"
#include "Game/Battle/Effect.h"
#include "Game/Battle/Enemy.h"
#include "Game/Common/TimeManager.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/Statics/EnemyData.h"

namespace Vantrel {

bool Danger::IsFeared(const Enemy& foe) { return !foe.IsOutgrown() && (foe.IsBig() || (foe.Data()->IsLone() && foe.IsHard())); }
Enemy* Danger::FindGuard(const Vector3& place, float share) {
    // The first one found, not the nearest. With share 0.5, a foe that sees 8 units far counts
    // within 4.
    for (Enemy* foe : Living<Enemy>())
        if (foe->IsAlive() && IsFeared(*foe) && Distance(foe->GetObject()->Position(), place) < share * foe->Data()->SightRange) return foe;
    return nullptr;
}
bool Danger::IsMarked(const Vector3& place) {
    constexpr float body = 0.5f;
    return std::ranges::any_of(Living<Effect>(), [&](const Effect* mark) {
        const float size = mark->DangerRadius();
        // Half a unit is added for his body: a mark of radius 2 covers him up to 2.5 from its
        // middle. Effects with no radius are no danger.
        return size > 0 && (mark->GetObject()->Position() - place).Flat().Length() < size + body;
    });
}
std::optional<Vector3> Danger::FindUnmarked(const Vector3& from) {
    constexpr int directions = 12;
    // Rings from near to far, each in steps of 30 degrees, so the first hit is on the nearest ring
    // that has one. Nothing comes back if all 48 places fail.
    for (float far : {1.f, 2.f, 3.f, 4.f})
        for (int i = 0; i < directions; ++i) {
            const float turn = 2 * Pi * float(i) / directions;
            Vector3 place = from + Vector3(std::sin(turn), 0, std::cos(turn)) * far, ground;
            if (!IsMarked(place) && NavMesh::FindNearest(place, 0.4f, ground)) return ground;
        }
    return {};
}

Vector3 Flight::Next(const Vector3& here, Enemy* pursuer) {
    constexpr float resolve = 1.2f, there = 0.5f; // between two ways he would stand there and be beaten
    // The choice holds for 1.2 seconds, or until he is within half a unit of it.
    if (TimeManager::CurTime() < _until && Distance(_next, here) > there) return _next;
    _until = TimeManager::CurTime() + resolve;
    return _next = Find(here, pursuer);
}
Vector3 Flight::Find(const Vector3& here, Enemy* pursuer) {
    constexpr float step = 3, away = 6;
    _home.Follow(here, WorldManager::Instance().TF_Home()->Position());
    Enemy* foe = Danger::FindGuard(here);
    // A feared one who sees him counts before the pursuer. A pursuer who is not feared does not
    // turn him from his way home.
    if (!foe) foe = pursuer;
    if (!foe || !Danger::IsFeared(*foe)) return _home.Next();
    Vector3 danger = foe->GetObject()->Position(), ground;
    auto gap = [&](const Vector3& next) { return Distance(danger, NavWay::FindStep(here, next, step)); };
    // Running away needs ground about 6 units off, a first step that brings him more than 1.5
    // along, and no other feared one who would see him there.
    bool hasRoom = NavMesh::FindNearest(here + (here - danger).Flat().Normalized() * away, 1, ground) &&
                   Distance(here, NavWay::FindStep(here, ground, step)) > step / 2 &&
                   (foe == Danger::FindGuard(ground) || !Danger::FindGuard(ground));
    // What counts is how far from the foe the next step leaves him: 8 by flight against 5 towards
    // home means flight. If both are equal he goes home.
    return hasRoom && gap(ground) > gap(_home.Next()) ? ground : _home.Next();
}

} // namespace Vantrel
