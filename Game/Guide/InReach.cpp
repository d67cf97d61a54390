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

Enemy* InReach::FindFoe(const std::function<int64_t(const Enemy&)>& worth, int64_t enough, const SceneObject* last, float* rate) const {
    constexpr float fight = 2, homely = 1.2f, loyalty = 1.5f, stay = 8; // seconds for each
    Enemy* best = nullptr;
    float most = 0;
    for (EnemySpawner* pack : Living<EnemySpawner>()) {
        Enemy* nearest = nullptr;
        int64_t sum = 0;
        int count = 0;
        for (const Ref<Enemy>& foe : pack->Enemies()) {
            int64_t value = foe && foe->IsAlive() ? worth(*foe) : 0;
            if (value <= 0) continue;
            ++count;
            sum += value;
            bool isLast = nearest && nearest->GetObject() == last;
            if (!nearest || foe->GetObject() == last || (!isLast && Distance(foe.Get()) < Distance(nearest))) nearest = foe.Get();
        }
        if (!nearest) continue;
        float rounds = std::clamp(float(enough) / float(sum), 1.f, stay); // they come back while he is there
        float pay = std::min(float(sum) * rounds, float(enough)) / (Distance(nearest) / SPEED + fight * float(count) * rounds);
        if (nearest->GetObject() == last) pay *= loyalty;
        if (IsHere(pack->GetObject()->Position())) pay *= homely;
        if (pay > most && Has(pack->GetObject()->Position())) most = pay, best = nearest;
    }
    if (rate) *rate = most;
    return best;
}

SceneObject* InReach::FindCamp(int32_t enemyId) const {
    const float patience = Hero::IsHuntingByHimself() ? 20 : 6; // he beats others there meanwhile; a thumb does something else
    EnemySpawner* best = nullptr;
    float least = patience;
    for (EnemySpawner* camp : Living<EnemySpawner>()) {
        if (!camp->Data() || camp->Data()->id != enemyId || camp->IsEnemySpawned()) continue;
        float wait = camp->SecondsToSpawn() - Distance(camp) / SPEED;
        if (wait < least && Has(camp->GetObject()->Position())) least = wait, best = camp;
    }
    return best ? best->GetObject() : nullptr;
}

} // namespace Vantrel
