/*
 * Keeps places in the world stocked with enemies, and finds the group of places around the hero
 * when he hunts by himself. The container initialises its spawners in order with the shared save
 * data, then ticks them from one routine; each tick may create enemies and refresh the clock. A
 * spawner's list of enemies, its saved count and the tick of its last respawn belong together:
 * creation and death change the list and store the count, and the cooldown is measured from that
 * tick. Enemies come from the pool and report back through OnEnemyDead, which frees their slot.
 */
#include "Game/Battle/EnemySpawner.h"
#include "Engine/Canvas/Text.h"
#include "Engine/Math/Random.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Resources/Resources.h"
#include "Engine/Resources/Template.h"
#include "Engine/Text/Format.h"
#include "Framework/Util/LogPrinter/LogClassPrinter.h"
#include "Game/Battle/ObjectPool/EnemyPoolManager.h"
#include "Game/Quest/QuestManager.h"
#include "Game/SaveData/SaveDataManager.h"
#include "Game/SaveData/SaveData_EnemySpawner.h"
#include "Game/Statics/EnemyData.h"
#include "Game/Statics/EnemySpawnGroupData.h"
#include "Game/Statics/QuestData.h"
#include "Game/Types/EnemySpawnerStatus.h"
#include "Game/Types/Moment.h"
#include <algorithm>
#include <cmath>
#include <limits>

namespace Vantrel {

COMPONENT(EnemySpawner)
COMPONENT(EnemyAutoTargetGroup)
COMPONENT(EnemySpawnContainer)

Vector3 PatrolPath::GetWayPoint(int index) const {
    // An index past either end gives the nearest end, so 5 on a path of 3 points gives the last
    // one; an empty path gives a zero vector.
    return _wayPoints.empty() ? Vector3() : _wayPoints[size_t(Clamp(index, 0, WayPointCount() - 1))];
}

// ---- One place

static int64_t TicksLeft(EnemySpawnerStatus& status, float coolTime) {
    // Never negative: with a cooldown of 60 seconds, 45 passed leave 15 and 80 passed leave 0.
    return std::max<int64_t>(Moment::Ticks(coolTime) - Moment::Since(status.LastRespawnedTimeTick), 0);
}
// Any early return leaves _isInit false, and UpdateLoop then ignores this spawner.
void EnemySpawner::Init(SaveData_EnemySpawner& saveData) {
    if (_isInit) return Log::Error("[EnemySpawnGroup][" + Name() + "] Init은 한 번만 호출되어야 합니다.");
    _spawnerdata = DataBase::Get<EnemySpawnGroupData>(_plan.SpawnGroupKey);
    _enemyData = DataBase::Get<EnemyData>(_plan.EnemyKey);
    if (!_spawnerdata) return Log::Error("[EnemySpawnGroup]EnemySpawnGroupData 로드 실패 key(" + _plan.SpawnGroupKey + ")");
    if (!_enemyData) return Log::Error("[EnemySpawnGroup]EnemyData 로드 실패 key(" + _plan.EnemyKey + ")");
    std::string id = saveData.GenerateUniqueId(_spawnerdata->id);
    if (!saveData.TryGenerateSpawnerStatus(id, _plan.SpawnGroupKey, _plan.MaxSpawnCount))
        return LogClassPrinter("EnemySpawner", "99ff33")
            .Error("Init", "[EnemySpawnContainer]해당 스포너는 로드 실패했습니다. UniqueSpawnerId(" + id + ") spawnGroupKey(" +
                               _plan.SpawnGroupKey + ")");
    // Only the address is kept, so the save data has to outlive the spawner.
    _saveData = &saveData;
    _status = saveData.GetStatus(id);
    // Subscribed only now, because the handler reads _enemyData and may create enemies, which
    // needs _status. Release takes it off again.
    QuestManager::OnQuestReceived.Add(this, &EnemySpawner::CheckQuestType_And_CreateAtLeastOneEnemy);

    _retreatRange = _spawnerdata->RetreatRange;
    _isPatrol = _spawnerdata->IsPatrol;
    _GO_rangeGuideSprite->SetLocalScale(_plan.SpawnRange);
    _retreatRangeSprite->SetLocalScale(_retreatRange);
    // TrySearchSpawners finds places by their colliders, so this radius lets a hunt begin from
    // anywhere inside the spawn range.
    if (auto* place = GetComponent<SphereCollider>()) place->SetRadius(_plan.SpawnRange);
    // Without a clock _TMP_respawnCoolTime stays null, and UpdateRespawnRemainTime returns at
    // once.
    if (_spawnerdata->ShowRespawnCoolTime)
        if (SceneObject* clock = Resources::LoadTemplate("DivadaVadad/World/SpawnerClock")) {
            _TMP_respawnCoolTime = Copy(clock, GetObject())->GetComponentInChildren<Text>(true);
            _TMP_respawnCoolTime->GetObject()->FindAnywhere("Who")->GetComponent<Text>()->SetText(_enemyData->Name);
        }
    // Has to come before the first CreateEnemy, which takes from this pool. The callback captures
    // the data pointer and not the spawner, so it does not depend on this object staying alive.
    EnemyPoolManager::InitTargetPool(_plan.EnemyKey, [data = _enemyData](Enemy* enemy) { enemy->Init(E_Camp::Enemy, data); });

    // Read once before the loop, because each CreateEnemy overwrites EnemyCount through
    // StoreCount: after the first one it would say 1. The plan's maximum wins over a larger saved
    // number.
    int saved = std::min(_plan.MaxSpawnCount, _status->EnemyCount);
    for (int i = 0; i < saved; ++i) CreateEnemy();
    // A cooldown that ran out while away fills the whole place, not just one batch, and starts the
    // wait anew.
    if (TicksLeft(*_status, RespawnCoolTime()) == 0) CreateEnemyMax();
    _isInit = true;
}
void EnemySpawner::Release() {
    QuestManager::OnQuestReceived.Remove(this, &EnemySpawner::CheckQuestType_And_CreateAtLeastOneEnemy);
    _isInit = false;
}

// Without group data the long fallback applies.
float EnemySpawner::RespawnCoolTime() const { return _spawnerdata ? _spawnerdata->RespawnCoolTime : MAX_COOLTIME; }
void EnemySpawner::SetLastRespawnedTimeTick(int64_t tick) {
    _status->LastRespawnedTimeTick = tick;
    _saveData->ReserveLoosySave();
}
void EnemySpawner::StoreCount() {
    _status->EnemyCount = int32_t(_enemyList.size());
    _saveData->ReserveLoosySave();
}

// All fly one round, as fast as each other: who begins far from them stays apart.
std::vector<Vector3> EnemySpawner::FreeRound() const {
    // Distance from a corner to the nearest living place-mate; infinite when the list is empty, so
    // all corners tie and the path keeps its order.
    auto room = [this](const Vector3& corner) {
        float nearest = std::numeric_limits<float>::infinity();
        for (const Ref<Enemy>& enemy : _enemyList) nearest = std::min(nearest, Distance(enemy->GetObject()->Position(), corner));
        return nearest;
    };
    std::vector<Vector3> round = _plan.FlyingPath;
    // Starts the path at the roomiest corner and keeps its sequence: if C is the farthest from
    // everyone, A B C D becomes C D A B. An empty path stays empty.
    std::ranges::rotate(round, std::ranges::max_element(round, {}, room));
    return round;
}
void EnemySpawner::CreateEnemy() {
    Enemy* enemy = EnemyPoolManager::Get(_plan.EnemyKey);
    if (!enemy)
        return Log::Error("[BattleManager.CreateEnemy] Pool에서 key에 해당하는 데이터를 찾을 수 없습니다 : key=" + _plan.EnemyKey + ")");
    Vector3 home = GetObject()->Position(), place;
    // Taken before the new enemy joins the list; otherwise the place where it last stood would
    // count as occupied.
    const std::vector<Vector3> round = FreeRound();
    if (enemy->EnemyType() == E_EnemyType::Fly)
        place = round.empty() ? home : round.front();
    else {
        // The distance is drawn evenly, not the area, so half of them appear within half the
        // radius.
        float angle = Random::Range(0.f, 360.f) * Deg2Rad, distance = Random::Range(0.f, _plan.SpawnRange);
        place = home + Vector3(std::cos(angle) * distance, 0, std::sin(angle) * distance);
    }
    enemy->GetObject()->SetParent(GetObject());
    enemy->GetObject()->SetPosition(place);
    enemy->SetHome(this, home, _plan.SpawnRange, round);
    enemy->ResetAndAlive({});
    // The spawner passes its mark on only when it changes, so a newcomer has to be told the
    // current value.
    enemy->SetQuestMarkVisible(_questMarkVisible);
    _enemyList.emplace_back(enemy);
    StoreCount();
}
void EnemySpawner::CreateEnemyMax() {
    while (!IsFullEnemy()) {
        // CreateEnemy adds nothing when the pool has no enemy; without this check the loop would
        // never end.
        size_t count = _enemyList.size();
        CreateEnemy();
        if (_enemyList.size() == count) return;
    }
    SetLastRespawnedTimeTick(Moment::Now());
}

void EnemySpawner::UpdateLoop() {
    if (!_isInit) return;
    UpdateSpawn();
    UpdateRespawnRemainTime();
}
void EnemySpawner::UpdateRespawnRemainTime() {
    if (!_TMP_respawnCoolTime) return;
    _TMP_respawnCoolTime->GetObject()->SetActive(!IsFullEnemy());
    if (IsFullEnemy()) return;
    // Whole seconds, rounded down: 125 left are shown as 02 : 05, and the last fraction of a
    // second as 00 : 00.
    int64_t left = TicksLeft(*_status, RespawnCoolTime()) / Time::TicksPerSecond;
    _TMP_respawnCoolTime->SetText(Format("NEXT BOSS\n{0:D2} : {1:D2}", left / 60 % 60, left % 60));
}
void EnemySpawner::UpdateSpawn() {
    if (IsFullEnemy() || TicksLeft(*_status, RespawnCoolTime()) > 0) return;
    // Each batch restarts the cooldown: an emptied place for 8 gets 3, then 3, then 2, with a full
    // wait before each.
    for (int i = 0; i < ENEMY_SPAWN_BATCH_COUNT && !IsFullEnemy(); ++i) {
        CreateEnemy();
        SetLastRespawnedTimeTick(Moment::Now());
    }
}
void EnemySpawner::OnEnemyDead(Enemy* enemy) {
    // Asked before the erase, while the list still counts the dead one. In a place for 5 the first
    // death starts the wait, and a second one soon after does not prolong it.
    if (IsFullEnemy()) SetLastRespawnedTimeTick(Moment::Now()); // the first one that is missing starts the wait
    std::erase(_enemyList, enemy);
    StoreCount();
}

bool EnemySpawner::IsOutRetreatRange(const Vector3& position) const {
    return (position - GetObject()->Position()).LengthSquared() > _retreatRange * _retreatRange;
}
// The pointer leads into _plan, so it is valid only while the spawner lives and its plan is not
// replaced.
const PatrolPath* EnemySpawner::GetPatrolPath() const {
    if (_plan.Patrol.WayPointCount() > 0) return &_plan.Patrol;
    Log::Error("[EnemySpawner(" + Name() + ")의 Patrol Path를 지정해주세요.");
    return nullptr;
}
void EnemySpawner::ShowFocusFX() {
    if (IsSpawnOnlyOne()) return;
    // An arrow still showing would otherwise be switched off early by its older timer.
    _coFocusArrow.Stop();
    _coFocusArrow = StartRoutine(Co_ShowFocusArrow());
}
Routine EnemySpawner::Co_ShowFocusArrow() {
    Show(_GO_focusArrow.Get(), false); // it begins anew
    Show(_GO_focusArrow.Get(), true);
    co_await Seconds(FOCUS_ARROW_TIME);
    Show(_GO_focusArrow.Get(), false);
}
void EnemySpawner::SetQuestMarkVisible(bool isVisible) {
    // Stores the new value and compares it with the old, so the enemies are told only of a change.
    if (std::exchange(_questMarkVisible, isVisible) == isVisible) return;
    for (const Ref<Enemy>& enemy : _enemyList) enemy->SetQuestMarkVisible(isVisible);
}

// A boss that a new quest asks for is there at once.
void EnemySpawner::CheckQuestType_And_CreateAtLeastOneEnemy(int32_t questGroupId) {
    const QuestData* quest = QuestManager::CurrentQuest(questGroupId);
    bool isAsked = quest && quest->Quest_Type_Enum == E_QuestType::Main &&
                   quest->Condition_Type_Enum == E_GlobalEventType::Kill_SpecificEnemy && quest->Condition_Param == _enemyData->id;
    // Skips the cooldown, for enemies other than Normal. CreateEnemyMax then stamps the time, so
    // the next wait counts from here.
    if (isAsked && !IsFullEnemy() && _enemyData->EnemyType_Enum != E_EnemyType::Normal) CreateEnemyMax();
}

// ---- Places that belong together

void EnemyAutoTargetGroup::Add(EnemySpawner* spawner) {
    _spawners.emplace_back(spawner);
    spawner->SetAutoTargetGroup(this);
}
// A fallen boss may still be in a spawner's list, so the dead are filtered out here.
std::vector<Enemy*> EnemyAutoTargetGroup::GetEnemies() const {
    std::vector<Enemy*> all;
    for (const Ref<EnemySpawner>& spawner : _spawners)
        for (const Ref<Enemy>& enemy : spawner->Enemies())
            if (enemy && enemy->IsAlive()) all.push_back(enemy.Get());
    return all;
}
void EnemyAutoTargetGroup::ShowSpawnerRange() {
    for (const Ref<EnemySpawner>& spawner : _spawners) spawner->ShowRangeSprite();
}
void EnemyAutoTargetGroup::ClearSpawners() {
    for (const Ref<EnemySpawner>& spawner : _spawners) spawner->HideRangeSprite();
}

// Picks the group of the nearest suitable spawner within the radius and keeps it for the other
// methods. It forgets the former group without hiding its ranges, so call ClearSpawners before
// searching again.
bool EnemySpawnerDetector::TrySearchSpawners(const Vector3& center, float radius) {
    static const uint32_t spawners = Layers::Mask("EnemySpawner");
    std::array<Collider*, MAX_COLLIDER_COUNT> found;
    int count = Physics::OverlapSphere(center, radius, spawners, found);
    _curAutoTargetGroup = nullptr;
    float nearest = 0;
    for (int i = 0; i < count; ++i) {
        auto* spawner = found[size_t(i)]->GetObject()->GetComponent<EnemySpawner>();
        if (!spawner || !spawner->AutoTargetGroup() || !spawner->Data()) continue;
        // Places of elites and bosses never start a hunt, even when they belong to a group.
        if (E_EnemyType type = spawner->Data()->EnemyType_Enum; type == E_EnemyType::Elite || type == E_EnemyType::Boss) continue;
        float distance = (spawner->GetObject()->Position() - center).LengthSquared();
        // The first match is taken whatever its distance, as nearest means nothing until then.
        if (_curAutoTargetGroup && distance >= nearest) continue;
        _curAutoTargetGroup = spawner->AutoTargetGroup();
        nearest = distance;
    }
    return bool(_curAutoTargetGroup);
}
void EnemySpawnerDetector::ShowSpawnerRange() {
    if (_curAutoTargetGroup) _curAutoTargetGroup->ShowSpawnerRange();
}
void EnemySpawnerDetector::ClearSpawners() {
    if (_curAutoTargetGroup) _curAutoTargetGroup->ClearSpawners();
    _curAutoTargetGroup = nullptr;
}
std::vector<Enemy*> EnemySpawnerDetector::GetEnemies() const {
    return _curAutoTargetGroup ? _curAutoTargetGroup->GetEnemies() : std::vector<Enemy*>();
}

// ---- All places

void EnemySpawnContainer::Init() {
    auto saveData = SaveDataManager::GetData<SaveData_EnemySpawner>();
    if (!saveData) return;
    for (const Ref<EnemySpawner>& spawner : _enemySpawnGroups) {
        spawner->Init(*saveData);
        if (!spawner->Data()) continue;
        Ref<EnemySpawner>& place = _enemySpawnerGroups[spawner->Data()->id];
        // The first spawner of an enemy holds the entry until one marked as focus target comes;
        // among several marked ones the last wins.
        if (!place || spawner->IsQuestFocusTarget()) place = spawner;
    }
    _spawnerUpdaterCor = StartRoutine(Co_Update());
}
void EnemySpawnContainer::Release() {
    for (const Ref<EnemySpawner>& spawner : _enemySpawnGroups) spawner->Release();
    _spawnerUpdaterCor.Stop();
}
Routine EnemySpawnContainer::Co_Update() {
    // The wait stands in the loop's last clause, so the first update runs at once.
    for (;; co_await Seconds(INTERVAL_UPDATE_TIME))
        for (const Ref<EnemySpawner>& spawner : _enemySpawnGroups) spawner->UpdateLoop();
}
EnemySpawner* EnemySpawnContainer::GetSpawnGroup(int32_t enemyId) const {
    auto found = _enemySpawnerGroups.find(enemyId);
    return found == _enemySpawnerGroups.end() ? nullptr : found->second.Get();
}
void EnemySpawnContainer::UpdateTargetQuestMarker(const std::vector<int32_t>& enemyIds) {
    // Spawners not on the list are set to false, which clears the marks of a former quest.
    for (const Ref<EnemySpawner>& spawner : _enemySpawnGroups)
        if (spawner->Data()) spawner->SetQuestMarkVisible(std::ranges::find(enemyIds, spawner->Data()->id) != enemyIds.end());
}
void EnemySpawnContainer::CheatSetInvinsible(bool isOn) {
    for (const Ref<EnemySpawner>& spawner : _enemySpawnGroups) spawner->SetIsInvinsible(isOn);
}

} // namespace Vantrel
