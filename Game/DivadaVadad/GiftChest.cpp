#include "Game/DivadaVadad/GiftChest.h"
#include "Engine/Canvas/Canvas.h"
#include "Engine/Core/Log.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Math/Random.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Rendering/ParticleSystem.h"
#include "Engine/Resources/Resources.h"
#include "Engine/Resources/Template.h"
#include "Engine/Text/Format.h"
#include "Framework/Util/LogPrinter/LogClassPrinter.h"
#include "Framework/Util/ObjectUtil.h"
#include "Framework/Util/TimeUtil.h"
#include "Game/Battle/BattleManager.h"
#include "Game/Battle/Enemy.h"
#include "Game/Battle/Player.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/TimeManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/Common/Welcome.h"
#include "Game/DivadaVadad/LandWatch.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/Navigator/NavigatorManager.h"
#include "Game/OnBoarding/OnBoardingFieldArrow.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/Quest/QuestDisplay.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Statics/ChestData.h"
#include "Game/Statics/QuestData.h"
#include "Game/Statics/StageData.h"
#include "Game/Types/Hero.h"
#include "Game/UI/GiftChestView.h"
#include "Game/UI/UIGroupManager.h"
#include "Game/UserCurrency/PlayerLevel.h"
#include "Game/UserCurrency/PlayerLevelUpRewardView.h"
#include "Game/UserCurrency/Purse.h"
#include <algorithm>
#include <numeric>

namespace Vantrel {

COMPONENT(GiftChestCaptureGauge)
COMPONENT(GiftChestNavigator)
COMPONENT(GiftChestController)
COMPONENT(GiftChestSpawnerController)

// ---- What the screen shows of it

template<class T> static T* ShowOverWorld(const char* name) {
    SceneObject* marks = UIGroupManager::Instance().Marks();
    return marks ? ObjectUtil::Instantiate<T>(Resources::LoadTemplate(std::string("GiftChest/Prefabs/") + name), marks) : nullptr;
}

void GiftChestCaptureGauge::Init(float captureTime, SceneObject* chest, std::function<void()> onFull) {
    _captureTime = captureTime;
    _chest = chest;
    _onFull = std::move(onFull);
    IMG_Gauge->SetFillAmount(0);
}
// One that he left by a pad stands there unseen, as angry as it was.
static bool IsGiantAfterHim() {
    return std::ranges::any_of(Living<Enemy>(), [](const Enemy* foe) { return foe->IsBig() && foe->InBattle() && foe->IsRendering(); });
}
// Its window lies above the reward of a level, which waits below; anything else that he uses comes first. Who hunts by himself runs past.
static bool CanOpen() {
    if (IsGiantAfterHim()) return false;
    auto* reward = ViewManager::GetView<PlayerLevelUpRewardView>();
    bool isStanding = !Hero::IsWalking() && !Hero::Get()->InBattle() && !ViewManager::IsScreenOpen();
    return Welcome::IsNow() || isStanding || (reward && reward->GetObject()->IsActive());
}
void GiftChestCaptureGauge::Update() {
    if (!_chest) return Release();
    constexpr float Above = 90, Size = 104, Reach = 220; // beside the hero, who stands at it
    auto* rect = RectTransform::Of(GetObject());
    rect->SetAnchoredPosition(UIGroupManager::Instance().GetCameraToUIPosition(_chest->Position()).XY());
    float unit = rect->GetCanvas()->Root()->ScaleFactor();
    Vector2 middle = rect->ScreenCenter() + Vector2(0, Above) * unit, size = Vector2(Size, Size) * unit;
    _room.TakeInterface();
    _room.TakeHero();
    if (_room.Find({middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y}, {-Reach * unit, 0}, {Reach * unit, Reach * unit}))
        rect->SetAnchoredPosition(rect->AnchoredPosition() + _room.Shift() / unit);
    if (CanOpen()) _elapsed += Time::DeltaTime();
    if (!_isTold && !Hero::IsWalking() && IsGiantAfterHim()) _isTold = Welcome::Tell("A gift opens when the fight is over!");
    IMG_Gauge->SetFillAmount(_captureTime > 0 ? _elapsed / _captureTime : 1);
    if (_elapsed < _captureTime) return;
    auto onFull = std::move(_onFull);
    Release();
    onFull();
}

GiftChestNavigator* GiftChestNavigator::Show(const char* name) { return ShowOverWorld<GiftChestNavigator>(name); }
void GiftChestNavigator::Init(SceneObject* chest, float lifeTime, float left) {
    _chest = chest;
    _lifeTime = lifeTime;
    _endsAt = Time::Now() + left;
    IMG_Life->GetObject()->SetActive(lifeTime > 0);
}
double GiftChestNavigator::SecondsLeft() const { return std::max(_endsAt - Time::Now(), 0.); }
void GiftChestNavigator::LateUpdate() {
    Camera* camera = Camera::Main();
    if (!_chest || !camera || !Player::Instance()) return;
    bool isSpectacle = CameraManager::IsVisiting() || CameraManager::IsShowing() || (CameraManager::HasOpponent() && !_isUrgent);
    bool isOpening = std::ranges::any_of(Living<GiftChestCaptureGauge>(), [this](auto* gauge) { return gauge->IsOf(_chest.Get()); });
    RTF_Point->GetObject()->SetActive(!isSpectacle && !isOpening);
    if (isSpectacle || isOpening) return;
    std::string clock;
    if (_lifeTime > 0) {
        double seconds = SecondsLeft();
        clock = Quorvel::TimeUtil::GetRemainTimeText_mmss(seconds);
        float left = float(seconds) / _lifeTime;
        IMG_Life->SetFillAmount(left);
        IMG_Life->SetColor(left > 0.3f ? Color{1, 0.69f, 0.18f, 1} : Color{1, 0.35f, 0.37f, 1});
    }
    auto onScreen = [&](const Vector3& place) { return UIGroupManager::Instance().GetCameraToUIPosition(place).XY(); };
    Vector3 eye = camera->GetObject()->Position(), place = _chest->Position(), hero = Hero::Place();
    Vector2 shown = onScreen(place), screen = RectTransform::Of(GetObject())->Size() / 2;
    Vector2 middle = RTF_Range->GetObject()->LocalPosition().XY(), half = RTF_Range->Size() / 2; // the upper and lower edge are not alike
    bool isSeen = Dot(place - eye, camera->GetObject()->Forward()) > 0 && std::abs(shown.x) <= screen.x && shown.y <= screen.y &&
                  shown.y >= middle.y - half.y; // not below the menu
    if (isSeen) {
        RoomOnScreen interface;
        interface.TakeInterface();
        isSeen = !interface.IsTaken(camera->WorldToScreenPoint(place).XY());
    }
    if (isSeen && _isForUnseen) return RTF_Point->GetObject()->SetActive(false);
    // At the edge to which he has to walk
    if (!isSeen) {
        if (!Hero::IsJumping()) {
            _route.Follow(hero, place);
            Vector2 way = onScreen(NavWay::FindBearing(hero, _route.Next())) - onScreen(hero);
            if (way.Length() > 1) _way = way; // else he stands at a corner of it
        }
        constexpr float aboveCargo = 190; // its words lie below it
        float toEdge = std::max(std::abs(_way.x) / half.x, std::abs(_way.y) / (_way.y < 0 ? half.y - aboveCargo : half.y));
        shown = middle + (toEdge > 0 ? _way / toEdge : Vector2());
    }
    constexpr Vector2 Box(100, 62);
    constexpr float OverBox = 45;
    if (isSeen) shown.y += OverBox; // its clock hangs over the gift, not on it
    RTF_Point->SetAnchoredPosition(shown - middle);
    RTF_Arrow->GetObject()->SetActive(!isSeen);
    int distance = TruncToInt(_route.Length() * NavigatorUnit::DISTANCE_FACTOR);
    constexpr float there = 2.5f; // his own plate hangs there
    TMP_Info->GetObject()->SetActive(!isSeen || Distance(place, hero) > there);
    int32_t stage = isSeen ? 0 : LandWatch::StageAt(*BattleManager::CurWorld(), place);
    _land = stage && stage != WorldManager::Instance().CurrentStage() ? StageData::Get(stage)->Name : "";
    TMP_Info->SetText(isSeen ? clock : Format("{0}m\n{1}\n{2}", distance, clock, _land));
    constexpr float belowArrow = 40;
    _textDrop = !isSeen && -_way.y > std::abs(_way.x) ? belowArrow : 0;
    TMP_Info->GetRectTransform()->SetAnchoredPosition({0, -82 - _textDrop});
    RTF_Arrow->GetObject()->SetEulerAngles({0, 0, std::atan2(_way.y, _way.x) * Rad2Deg});
    constexpr float Reach = 400;
    float unit = RTF_Point->GetCanvas()->ScaleFactor(), reach = Reach * unit;
    _room.TakeInterface();
    _room.TakeSigns();
    _room.TakeHuds();
    _room.TakeToast();
    _room.Take(OnboardingArrow::AreaOnScreen());
    _room.TakeHero();
    if (isSeen) {
        Vector2 box = camera->WorldToScreenPoint(place).XY();
        _room.Take({box.x - Box.x / 2 * unit, box.y, Box.x * unit, Box.y * unit});
    } else { // it keeps to the edge
        constexpr float around = 150;
        Vector2 him = RTF_Point->GetCanvas()->Root()->WorldToScreen(hero);
        _room.Take({him.x - around * unit, him.y - around * unit, 2 * around * unit, 2 * around * unit});
    }
    NavigatorManager::TakePlaces(_room);
    for (const GiftChestNavigator* older : Living<GiftChestNavigator>()) { // which doesn't step aside
        if (older == this) break;
        if (older->RTF_Point->GetObject()->IsActive()) _room.Take(older->AreaOnScreen());
    }
    bool hasRoom = _room.Find(AreaOnScreen(), {-reach, -reach}, {reach, reach});
    if (hasRoom) RTF_Point->SetAnchoredPosition(shown - middle + _room.Shift() / unit);
    if (!(hasRoom && _room.IsClear()) && !_isUrgent) RTF_Point->GetObject()->SetActive(false); // it passes somebody
}
Rect GiftChestNavigator::AreaOnScreen() const {
    constexpr float above = 55; // with the arrow and the text
    const bool isAtEdge = RTF_Arrow->GetObject()->IsActive(), hasLand = !_land.empty();
    float side = hasLand ? 160 : 110, below = hasLand ? 126 : isAtEdge ? 100 : 72, unit = RTF_Point->GetCanvas()->ScaleFactor();
    below += _textDrop;
    Vector2 mark = RTF_Arrow->ScreenCenter();
    return {mark.x - side / 2 * unit, mark.y - below * unit, side * unit, (above + below) * unit};
}
void GiftChestNavigator::Tap(Vector2 pixel) {
    if (CameraManager::IsVisiting()) return; // this touch ends the visit
    for (GiftChestNavigator* mark : Living<GiftChestNavigator>()) {
        if (!mark->_chest || !mark->RTF_Point->GetObject()->IsActive() || !mark->AreaOnScreen().Contains(pixel)) continue;
        QuestDisplay::Seek(mark->_chest.Get());
        CameraManager::ReserveFocusCamera(
            {.KeyName = mark->_chest->Name(), .TargetTF = mark->_chest.Get(), .EndsWithTouch = true, .StartCallBack = [] {
                 TimeManager::StartStopMotion(5);
             }});
        return;
    }
}

// ---- The chest

static LogClassPrinter& Printer() {
    static LogClassPrinter printer("GiftChest", "ffcc55");
    return printer;
}

void GiftChestController::Init(int32_t playerLevel, float lifeTime) {
    _playerLevel = playerLevel;
    _navigator = GiftChestNavigator::Show("GiftChestNavigator");
    if (_navigator) _navigator->Init(GetObject(), lifeTime);
    _isPassing = lifeTime > 0;
    if (_isPassing) _life = StartRoutine(Co_Live(lifeTime));
}
double GiftChestController::SecondsLeft() const { return _isPassing && _navigator ? _navigator->SecondsLeft() : 0; }
Routine GiftChestController::Co_Live(float seconds) {
    Printer().Log("Co_Live", Format("선물상자 유지 대기 시작 LifeTime({0})", seconds));
    for (float left = seconds; left > 0; co_await NextFrame())
        if (!CameraManager::IsShowing() && !ViewManager::IsWorldCovered())
            left -= Time::DeltaTime();
        else if (_navigator) // nobody could go there
            _navigator->Prolong(Time::DeltaTime());
    Printer().Log("Co_Live", "선물상자 유지 종료 후 제거!");
    PlayDestoryChest(false);
}

void GiftChestController::OnContactBegin(Collider*) {
    if (_gauge || _open.IsRunning() || _disappear.IsRunning()) return;
    _gauge = ShowOverWorld<GiftChestCaptureGauge>("GiftChestCaptureGauge");
    if (_gauge) _gauge->Init(_captureTime, GetObject(), [this] { OpenStart(); });
}
void GiftChestController::OnContactEnd(Collider*) {
    if (_gauge) _gauge->Release();
}

void GiftChestController::OpenStart() {
    if (_disappear.IsRunning()) return; // its time was over
    _life.Stop();
    _open.Stop();
    _open = StartRoutine(Co_Open());
}
Routine GiftChestController::Co_Open() {
    RemoveUI(); // the opening is to be seen
    Promise(1);
    _worldRest = TimeManager::Stop();
    Printer().Log("OpenSquenceCor", "선물상자 열기 애니메이션 시작");
    _animator->Play("Open");
    ParticleSystem::PlayOnce(GetObject(), "Fx_Chest_Open");
    while (_animator->IsIn("Open") && !_animator->HasEnded("Open")) co_await NextFrame();
    Printer().Log("OpenSquenceCor", "선물상자 열기 애니메이션 종료");
    // Nothing to give for this level: then it only opens.
    if (GiftChestData::GetDataByLevel(_playerLevel).empty()) {
        FinishGetReward();
        co_return;
    }
    Printer().Log("OpenSquenceCor", "선물상자 보상 UI 출력");
    ViewManager::ShowView<GiftChestView>(
        [self = Ref<GiftChestController>(this)] {
            if (self) self->FinishGetReward();
        },
        {_playerLevel});
}
// From now on it is his, though the game ends before he takes it. One that stays lies there again then.
void GiftChestController::Promise(int64_t times) const {
    if (!_isPassing) return;
    for (const GiftChestData* gift : GiftChestData::GetDataByLevel(_playerLevel))
        Purse::Promise(E_StackableItemType(gift->currency_type), times * gift->amount);
}
void GiftChestController::FinishGetReward() {
    Promise(-1);
    GlobalEventManager::AddEventCount(E_GlobalEventType::AcquireGiftChest, 1, 0);
    PlayDestoryChest(true);
    _worldRest = {};
}

void GiftChestController::PlayDestoryChest(bool isSuccess) {
    RemoveUI();
    _disappear.Stop();
    _disappear = StartRoutine(Co_Disappear(isSuccess ? "DisappearOpened" : "DisappearLocked"));
}
Routine GiftChestController::Co_Disappear(const char* animation) {
    _animator->Play(animation);
    while (!_animator->HasEnded(animation)) co_await NextFrame();
    Release();
}
void GiftChestController::RemoveUI() {
    if (_gauge) _gauge->Release();
    if (_navigator) _navigator->Release();
}
void GiftChestController::Release() {
    RemoveUI();
    Destroy(GetObject());
}

// ---- Where and when

void GiftChestSpawnerController::AddSpawner(int32_t id, SceneObject* place, float range) {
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
        if (row->MinLevel <= (_bands.empty() ? 0 : _bands.back()->MaxLevel))
            Log::Error(
                Format("[id({0})]minLevel({1}),maxLevel({2})이 이전 데이터의 범위와 겹칩니다!", row->id, row->MinLevel, row->MaxLevel));
        else if (row->MaxLevel < row->MinLevel)
            Log::Error(Format("[id({0})]maxLevel({1})이 minLevel({2})보다 작습니다.", row->id, row->MaxLevel, row->MinLevel));
        else
            _bands.push_back(row);
    }
    if (!_spawners.contains(GUIDE_GIFT_SPAWNER_ID)) return Log::Error("There is no place for the first gift chest");
    for (auto* quest : QuestData::GetAllData()) // once it is done, they come by themselves
        if (IsForGiftChest(quest) && QuestManager::IsQuestCompleted(quest->id))
            OnBoardingManager::TryOpenContents(E_OpenContentsType::OpenGiftChest, true);
    if (OnBoardingManager::IsOpenedType(E_OpenContentsType::OpenGiftChest)) RestartSpanwerSequence();
    QuestManager::OnQuestReceived.Add(this, &GiftChestSpawnerController::OnReceiveQuest);
    QuestManager::OnQuestCleared.Add(this, &GiftChestSpawnerController::OnClearQuest);
    OnReceiveQuest(QuestManager::MAIN_QUEST_GROUP_ID);
}
void GiftChestSpawnerController::Release() {
    QuestManager::OnQuestReceived.Remove(this, &GiftChestSpawnerController::OnReceiveQuest);
    QuestManager::OnQuestCleared.Remove(this, &GiftChestSpawnerController::OnClearQuest);
    _loop.Stop();
    if (_chest) _chest->Release();
}
void GiftChestSpawnerController::RestartSpanwerSequence() {
    if (_chest) _chest->Release();
    _loop.Stop();
    _loop = StartRoutine(SpawnChestSequence());
}

int32_t GiftChestSpawnerController::PlayerLevel() const { return Clamp(PlayerLevel::Level(), _minimumLevel, _maximumLevel); }
const GiftChestSpawnData* GiftChestSpawnerController::FindSpawnData(int32_t level) const {
    if (_bands.empty()) return nullptr;
    for (const GiftChestSpawnData* band : _bands)
        if (level <= band->MaxLevel && (level >= band->MinLevel || band == _bands.front())) return band;
    return level > _bands.back()->MaxLevel ? _bands.back() : DataBase::Get<GiftChestSpawnData>(1);
}

GiftChestController* GiftChestSpawnerController::SpwanGiftChest(int32_t spawnerId) {
    auto spawner = _spawners.find(spawnerId);
    if (spawner == _spawners.end()) return nullptr;
    auto* chest = ObjectUtil::Instantiate<GiftChestController>(Resources::LoadTemplate("GiftChest/Prefabs/Item_GiftChest"),
                                                               spawner->second.place.Get());
    Vector2 away = Random::InsideUnitCircle() * spawner->second.range;
    if (chest) chest->GetObject()->SetPosition(chest->GetObject()->Position() + Vector3(away.x, 0, away.y));
    return chest;
}
bool GiftChestSpawnerController::IsNear(int32_t spawnerId) const {
    constexpr float least = 10, most = 60; // he walks four a second
    auto spawner = _spawners.find(spawnerId);
    if (spawner == _spawners.end()) return false;
    Vector3 hero = Hero::Place(), place = spawner->second.place->Position();
    float away = Distance(hero, place), way = 0;
    return away > least && away < most && NavWay::FindLeg(hero, place, {}, &way) == place && way < most;
}
int32_t GiftChestSpawnerController::Draw(const GiftChestSpawnData& data) const {
    std::vector<int> weights = data.SpawnWeightArr();
    for (size_t i = 0; i < weights.size(); ++i)
        if (!IsNear(data.SpawnerIdsArr()[i])) weights[i] = 0;
    auto last = std::ranges::find(data.SpawnerIdsArr(), _lastSpawner);
    if (last != data.SpawnerIdsArr().end()) { // another place each time, if there is one
        int& weight = weights[size_t(last - data.SpawnerIdsArr().begin())];
        if (std::accumulate(weights.begin(), weights.end(), 0) > weight) weight = 0;
    }
    int roll = Random::Range(0, std::accumulate(weights.begin(), weights.end(), 0)), sum = 0;
    for (size_t i = 0; i < weights.size(); ++i)
        if ((sum += weights[i]) > roll) return data.SpawnerIdsArr()[i];
    return 0;
}

Routine GiftChestSpawnerController::SpawnChestSequence() {
    auto tell = [](const std::string& text) { Printer().Log("SpawnChestSequence", text); };
    for (;; co_await NextFrame()) {
        tell(Format("선물상자 레벨 데이터 로드 시작 level({0})", PlayerLevel()));
        const GiftChestSpawnData* data = FindSpawnData(PlayerLevel());
        if (!data) {
            Printer().Error("SpawnChestSequence", Format("선물상자 데이터가 없습니다! playerLevel({0})", PlayerLevel()));
            co_return;
        }
        tell(Format("선물상자 레벨 데이터 로드 성공 level({0}) data.id({1})", PlayerLevel(), data->id));
        int32_t wait = ForceRespawnTime ? ForceRespawnTime : data->RespawnTime;
        tell(Format("선물상자 스폰 RespawnTime({0}) 대기 시작", wait));
        co_await Seconds(float(wait));
        tell("선물상자 스폰 RespawnTime 대기 종료");
        int roll = Random::Range(0, 1000);
        if (!ForceSpawn && roll >= data->SpawnRate) {
            tell(Format("선물상자 생성확률 미달로 실패! rand({0})", roll));
            continue;
        }
        data = FindSpawnData(PlayerLevel());
        auto lifeTime = float(ForceLifeTime ? ForceLifeTime : data->LifeTime);
        int32_t spawnerId;
        constexpr float someSteps = 3;
        while (!(spawnerId = Draw(*data))) co_await Seconds(someSteps);
        _lastSpawner = spawnerId;
        tell(Format("선물상자 스포너 조회 성공! spawnerId({0})", spawnerId));
        _chest = SpwanGiftChest(spawnerId);
        if (!_chest) {
            Printer().Error("SpawnChestSequence", Format("생성할 선물상자가 없습니다! Id({0})", data->id));
            continue;
        }
        _chest->Init(PlayerLevel(), lifeTime);
        while (_chest) co_await NextFrame();
    }
}

// ---- The first one belongs to a quest.

static bool IsGuided(int32_t questGroupId) {
    return IsForGiftChest(QuestManager::CurrentQuest(questGroupId)) && !OnBoardingManager::IsOpenedType(E_OpenContentsType::OpenGiftChest);
}
void GiftChestSpawnerController::OnReceiveQuest(int32_t questGroupId) {
    if (!IsGuided(questGroupId) || QuestManager::IsAchievedQuest(questGroupId)) return;
    if (_chest) return Log::Info("온보딩 퀘스트 이전에 선물상자가 스폰중입니다! 비정상 접근입니다.");
    _chest = SpwanGiftChest(GUIDE_GIFT_SPAWNER_ID);
    if (_chest) _chest->Init(PlayerLevel(), -1);
}
void GiftChestSpawnerController::OnClearQuest(int32_t questGroupId) {
    if (!IsGuided(questGroupId)) return;
    OnBoardingManager::TryOpenContents(E_OpenContentsType::OpenGiftChest, true);
    RestartSpanwerSequence();
}

} // namespace Vantrel
