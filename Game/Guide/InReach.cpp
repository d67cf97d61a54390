/*
 * Works out where the hero can get to and which pack of foes repays the walk. The reachable ground
 * is gathered once, from where he stands when the object is made, so a new search after he has
 * moved wants a new object. FindPrey and FindCamp turn distances into seconds by SPEED and let
 * Patience bound the wait at an empty camp. FindPrey also reads the caller's Trail and writes the
 * chosen pack back, which makes the next search lean to the same one.
 */
#include "Game/Guide/InReach.h"
#include "Engine/Navigation/NavMesh.h"
#include "Engine/Navigation/NavWay.h"
#include "Game/Battle/EnemySpawner.h"
#include "Game/Statics/EnemyData.h"
#include "Game/Types/Hero.h"

namespace Vantrel {

static constexpr float Aside = 3; // from the ground on which one can stand

InReach::InReach() : _lands(NavWay::PiecesFrom(Hero::Place(), Aside)), _here(NavMesh::PieceAt(Hero::Place(), Aside)) {}
bool InReach::Has(const Vector3& place) const { return _lands.contains(NavMesh::PieceAt(place, Aside)); }
bool InReach::IsHere(const Vector3& place) const { return NavMesh::PieceAt(place, Aside) == _here; }
float InReach::Distance(const Component* thing) { return (thing->GetObject()->Position() - Hero::Place()).Flat().Length(); }

float InReach::WayTo(const Vector3& place) {
    float length = 0;
    NavWay::FindLeg(Hero::Place(), place, {}, &length);
    return length;
}
float InReach::Patience() { return Hero::IsHuntingByHimself() ? 20 : 6; } // he beats others there meanwhile; a thumb does something else

SceneObject* InReach::FindPrey(const std::function<int64_t(const Enemy&)>& worth, int64_t enough, Trail& trail, float* rate) const {
    constexpr float fight = 2, homely = 1.2f, loyalty = 2.5f, steady = 1.2f, waiting = 0.6f, stay = 8; // seconds for each
    constexpr float beside = 10, around = 60, abroad = 0.02f;
    SceneObject* best = nullptr;
    EnemySpawner* bestPack = nullptr;
    float most = 0;
    for (EnemySpawner* pack : Living<EnemySpawner>()) {
        SceneObject* nearest = nullptr;
        int64_t sum = 0;
        int count = 0;
        float way = 0;
        for (const Ref<Enemy>& foe : pack->Enemies()) {
            int64_t value = foe && foe->IsAlive() ? worth(*foe) : 0;
            if (value <= 0) continue;
            ++count;
            sum += value;
            bool isLast = nearest && nearest == trail.to;
            // The foe he was last led to displaces a nearer one and then keeps the place, or the
            // target would jump about within a pack.
            if (nearest && foe->GetObject() != trail.to && (isLast || Distance(foe.Get()) >= way)) continue;
            nearest = foe->GetObject();
            way = Distance(foe.Get());
        }
        float start = way / SPEED;
        // An empty camp is rated by its last foe times those who return. With 30 to walk and 10
        // seconds to go, start is 10, of which he waits 4.
        if (const Enemy* absent = pack->IsEnemySpawned() ? nullptr : pack->LastOne()) {
            start = std::max(Distance(pack) / SPEED, pack->SecondsToSpawn());
            if (start - Distance(pack) / SPEED > Patience()) continue;
            nearest = pack->GetObject();
            count = pack->ReturningCount();
            sum = worth(*absent) * count;
        }
        if (sum <= 0) continue;
        if (trail.next) start += (pack->GetObject()->Position() - *trail.next).Flat().Length() / SPEED;
        // Ten kills wanted from three foes worth 1 each make 10 / 3 rounds; after a walk of 25 the
        // pay is 10 / (5 + 20) = 0.4. If enough is 0 or less, no pack beats most, and null comes
        // back with trail.pack untouched.
        float rounds = std::clamp(float(enough) / float(sum), 1.f, stay); // they come back while he is there
        float pay = std::min(float(sum) * rounds, float(enough)) / (start + fight * float(count) * rounds);
        bool isChosen = pack == trail.pack || way < beside;
        pay *= !pack->IsEnemySpawned() ? waiting : isChosen ? loyalty : 1;
        if (pack == trail.pack) pay *= steady;
        if (IsHere(pack->GetObject()->Position())) pay *= homely;
        if (trail.post && Engine::Distance(pack->GetObject()->Position(), *trail.post) > around) pay *= abroad;
        if (pay > most && Has(pack->GetObject()->Position())) most = pay, best = nearest, bestPack = pack;
    }
    if (rate) *rate = most;
    if (bestPack) trail.pack = bestPack;
    return best;
}

SceneObject* InReach::FindCamp(int32_t enemyId) const {
    EnemySpawner* best = nullptr;
    // What counts is the wait left after the walk: 25 away with 10 seconds to go leaves 5, just
    // within a patience of 6.
    float least = Patience();
    for (EnemySpawner* camp : Living<EnemySpawner>()) {
        if (!camp->Data() || camp->Data()->id != enemyId || camp->IsEnemySpawned()) continue;
        float wait = camp->SecondsToSpawn() - Distance(camp) / SPEED;
        if (wait < least && Has(camp->GetObject()->Position())) least = wait, best = camp;
    }
    return best ? best->GetObject() : nullptr;
}

} // namespace Vantrel
