/*
 * Decides when and where gift chests appear. Places are registered by id, and Init reads the level
 * bands and joins in with the quests. Until the contents are open, a quest brings one guided chest
 * that stays; clearing that quest opens them and starts the loop. The loop waits, rolls, picks a
 * place, creates a chest and starts over once that chest is gone. Both ways keep their chest in
 * the same field, so there is one at a time.
 */
#include "Game/DivadaVadad/GiftChestSpawner.h"
#include "Engine/Core/Log.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Math/Random.h"
#include "Engine/Navigation/NavMesh.h"
#include "Engine/Navigation/NavWay.h"
#include "Engine/Resources/Resources.h"
#include "Engine/Text/Format.h"
#include "Framework/Util/LogPrinter/LogClassPrinter.h"
#include "Framework/Util/ObjectUtil.h"
#include "Game/DivadaVadad/GiftChest.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Statics/ChestData.h"
#include "Game/Statics/QuestData.h"
#include "Game/UserCurrency/PlayerLevel.h"
#include <algorithm>
#include <numeric>

namespace Vantrel {

COMPONENT(GiftChestSpawnerController)

static LogClassPrinter& Printer() {
    static LogClassPrinter printer("GiftChest", "ffcc55");
    return printer;
}

void GiftChestSpawnerController::AddSpawner(int32_t id, SceneObject* place, float range) {
    // The first place with an id stays; a second one is only reported.
    if (!_spawners.try_emplace(id, GiftChestSpawner{place, range}).second)
        Log::Error(Format("There are two places for gift chests with the id {0}: {1}", id, place->Name()));
}

static bool IsForGiftChest(const QuestData* quest) { return quest && quest->Condition_Type_Enum == E_GlobalEventType::AcquireGiftChest; }
void GiftChestSpawnerController::Init() {
    _bands.clear();
    _minimumLevel = INT32_MAX;
    _maximumLevel = INT32_MIN;
    for (const GiftChestSpawnData* row : DataBase::GetValues<GiftChestSpawnData>()) {
        _minimumLevel = std::min(_minimumLevel, row->MinLevel);
        _maximumLevel = std::max(_maximumLevel, row->MaxLevel);
        // Each row is compared with the last one accepted, so rows have to come in rising order,
        // starting at level 1 or above. After 1 to 10, a row from 8 to 15 is left out, as 8 is not
        // above 10.
        if (row->MinLevel <= (_bands.empty() ? 0 : _bands.back()->MaxLevel))
            Log::Error(
                Format("[id({0})]minLevel({1}),maxLevel({2})이 이전 데이터의 범위와 겹칩니다!", row->id, row->MinLevel, row->MaxLevel));
        else if (row->MaxLevel < row->MinLevel)
            Log::Error(Format("[id({0})]maxLevel({1})이 minLevel({2})보다 작습니다.", row->id, row->MaxLevel, row->MinLevel));
        else
            _bands.push_back(row);
    }
    // Places must be added before this. Without the guide's place, neither the loop nor the quest
    // listeners start.
    if (!_spawners.contains(GUIDE_GIFT_SPAWNER_ID)) return Log::Error("There is no place for the first gift chest");
    for (auto* quest : QuestData::GetAllData()) // once it is done, they come by themselves
        if (IsForGiftChest(quest) && QuestManager::IsQuestCompleted(quest->id))
            OnBoardingManager::TryOpenContents(E_OpenContentsType::OpenGiftChest, true);
    if (OnBoardingManager::IsOpenedType(E_OpenContentsType::OpenGiftChest)) RestartSpanwerSequence();
    QuestManager::OnQuestReceived.Add(this, &GiftChestSpawnerController::OnReceiveQuest);
    QuestManager::OnQuestCleared.Add(this, &GiftChestSpawnerController::OnClearQuest);
    // The quest may have been received before the listener was there, so it is looked at once by
    // hand.
    OnReceiveQuest(QuestManager::MAIN_QUEST_GROUP_ID);
}
void GiftChestSpawnerController::Release() {
    QuestManager::OnQuestReceived.Remove(this, &GiftChestSpawnerController::OnReceiveQuest);
    QuestManager::OnQuestCleared.Remove(this, &GiftChestSpawnerController::OnClearQuest);
    _loop.Stop();
    if (_chest) _chest->Release();
}
void GiftChestSpawnerController::RestartSpanwerSequence() {
    // Takes away a guided chest as well, so the loop begins with none.
    if (_chest) _chest->Release();
    _loop.Stop();
    _loop = StartRoutine(SpawnChestSequence());
}

int32_t GiftChestSpawnerController::PlayerLevel() const { return Clamp(PlayerLevel::Level(), _minimumLevel, _maximumLevel); }
const GiftChestSpawnData* GiftChestSpawnerController::FindSpawnData(int32_t level) const {
    if (_bands.empty()) return nullptr;
    // A level below the first band gets the first, one above the last gets the last. One in a gap
    // gets the row with id 1: with bands 1 to 10 and 21 to 30, that is level 15.
    for (const GiftChestSpawnData* band : _bands)
        if (level <= band->MaxLevel && (level >= band->MinLevel || band == _bands.front())) return band;
    return level > _bands.back()->MaxLevel ? _bands.back() : DataBase::Get<GiftChestSpawnData>(1);
}

GiftChestController* GiftChestSpawnerController::SpwanGiftChest(int32_t spawnerId) {
    auto spawner = _spawners.find(spawnerId);
    if (spawner == _spawners.end()) return nullptr;
    auto* chest = ObjectUtil::Instantiate<GiftChestController>(Resources::LoadTemplate("GiftChest/Prefabs/Item_GiftChest"),
                                                               spawner->second.place.Get());
    // Anywhere within the range around the place, moved along the ground only.
    Vector2 away = Random::InsideUnitCircle() * spawner->second.range;
    if (chest) chest->GetObject()->SetPosition(chest->GetObject()->Position() + Vector3(away.x, 0, away.y));
    return chest;
}
// By the weights, among the places that a way leads to: his level may be ahead of a gate or a ladder.
int32_t GiftChestSpawnerController::GetRandSpawner(const GiftChestSpawnData& data) const {
    constexpr float near = 3;
    const std::set<int> reach = NavWay::PiecesFrom(WorldManager::Instance().TF_Home()->Position(), near);
    const std::vector<int>& ids = data.SpawnerIdsArr();
    std::vector<int> weights = data.SpawnWeightArr();
    // An id without a weight gets 0, and spare weights are dropped, so both lists can share one
    // index.
    weights.resize(ids.size());
    for (size_t i = 0; i < ids.size(); ++i)
        if (auto spawner = _spawners.find(ids[i]);
            spawner != _spawners.end() && !reach.contains(NavMesh::PieceAt(spawner->second.place->Position(), near)))
            weights[i] = 0;
    // The first id whose running sum exceeds the roll wins. With weights 30, 0 and 70 the sums are
    // 30, 30 and 100: a roll of 29 takes the first, 30 the third. A weight of 0 adds nothing and
    // is never picked; if all are 0, the guide's place is used.
    int roll = Random::Range(0, std::accumulate(weights.begin(), weights.end(), 0)), sum = 0;
    for (size_t i = 0; i < ids.size(); ++i)
        if ((sum += weights[i]) > roll) return ids[i];
    return GUIDE_GIFT_SPAWNER_ID; // at home
}

Routine GiftChestSpawnerController::SpawnChestSequence() {
    auto tell = [](const std::string& text) { Printer().Log("SpawnChestSequence", text); };
    // The frame's wait stands in the loop's step, so each continue passes through it too.
    // Otherwise failing again and again with no respawn time could hang the game.
    for (;; co_await NextFrame()) {
        tell(Format("선물상자 레벨 데이터 로드 시작 level({0})", PlayerLevel()));
        const GiftChestSpawnData* data = FindSpawnData(PlayerLevel());
        if (!data) {
            Printer().Error("SpawnChestSequence", Format("선물상자 데이터가 없습니다! playerLevel({0})", PlayerLevel()));
            co_return;
        }
        tell(Format("선물상자 레벨 데이터 로드 성공 level({0}) data.id({1})", PlayerLevel(), data->id));
        // A forced time replaces the row's own unless it is 0.
        int32_t wait = ForceRespawnTime ? ForceRespawnTime : data->RespawnTime;
        tell(Format("선물상자 스폰 RespawnTime({0}) 대기 시작", wait));
        co_await Seconds(float(wait));
        tell("선물상자 스폰 RespawnTime 대기 종료");
        int roll = Random::Range(0, 1000);
        // The rate is in thousandths: at 250 a roll of 249 brings a chest and 250 does not. After
        // a miss the full wait begins again.
        if (!ForceSpawn && roll >= data->SpawnRate) {
            tell(Format("선물상자 생성확률 미달로 실패! rand({0})", roll));
            continue;
        }
        // The hero may have gained a level during the wait, so the band is looked up again.
        data = FindSpawnData(PlayerLevel());
        int32_t spawnerId = GetRandSpawner(*data);
        tell(Format("선물상자 스포너 조회 성공! spawnerId({0})", spawnerId));
        _chest = SpwanGiftChest(spawnerId);
        if (!_chest) {
            Printer().Error("SpawnChestSequence", Format("생성할 선물상자가 없습니다! Id({0})", data->id));
            continue;
        }
        // After this the loop idles until the chest is gone, opened or not, so the next wait
        // counts from its end, not from its appearance.
        _chest->Init(PlayerLevel(), float(ForceLifeTime ? ForceLifeTime : data->LifeTime));
        while (_chest) co_await NextFrame();
    }
}

// ---- The first one belongs to a quest.

static bool IsGuided(int32_t questGroupId) {
    // True only while the contents are closed; afterwards such a quest brings no chest of its own
    // and relies on the loop.
    return IsForGiftChest(QuestManager::CurrentQuest(questGroupId)) && !OnBoardingManager::IsOpenedType(E_OpenContentsType::OpenGiftChest);
}
void GiftChestSpawnerController::OnReceiveQuest(int32_t questGroupId) {
    // If the quest is achieved already and only waits to be cleared, it needs no chest.
    if (!IsGuided(questGroupId) || QuestManager::IsAchievedQuest(questGroupId)) return;
    if (_chest) return Log::Info("온보딩 퀘스트 이전에 선물상자가 스폰중입니다! 비정상 접근입니다.");
    _chest = SpwanGiftChest(GUIDE_GIFT_SPAWNER_ID);
    // A life time below 0 makes it stay until opened, and its gifts are not promised beforehand.
    if (_chest) _chest->Init(PlayerLevel(), -1);
}
void GiftChestSpawnerController::OnClearQuest(int32_t questGroupId) {
    // Asked before the contents are opened, since opening them makes the answer no.
    if (!IsGuided(questGroupId)) return;
    OnBoardingManager::TryOpenContents(E_OpenContentsType::OpenGiftChest, true);
    RestartSpanwerSequence();
}

} // namespace Vantrel
