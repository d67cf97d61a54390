#include "Game/Battle/AutoHunt.h"
#include "Engine/Core/Time.h"
#include "Engine/Navigation/NavMesh.h"
#include "Engine/Platform/Files.h"
#include "Game/Battle/HuntFears.h"
#include "Game/Battle/HuntFinds.h"
#include "Game/Battle/Player.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/TimeManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/Common/Welcome.h"
#include "Game/DivadaVadad/GiftChest.h"
#include "Game/DivadaVadad/HomePlace.h"
#include "Game/DivadaVadad/StackableItem.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/OnBoarding/OnBoardingFieldArrow.h"
#include "Game/Quest/Destination.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Statics/EnemyData.h"
#include "Game/Statics/QuestData.h"
#include "Game/UserCurrency/CargoHold.h"

namespace Vantrel {

static constexpr const char* OffKey = "IsAutoHuntOff";
enum class E_Choice : int32_t { None, Off, On }; // as it is saved
static constexpr float Rest = Player::AUTOMODE_ENTER_WAITTIME;

static const QuestData* FollowedTask() { // none once it is done, or when he was sent to another place
    return Destination::SoughtPlace() ? nullptr : QuestManager::QuestToDo(Destination::FollowedGroup());
}

static float TimeToChoose() { return CargoHold::CheckCargoMaxed() ? 10 : 25; } // where to go; full pockets leave little to do
static bool HasCount(const QuestData* task) { return task && task->Condition_Value > 1; }

AutoHunt::AutoHunt(Player& hero)
    : _hero(hero), _goals(hero), _words(hero), _isOff(Preferences::GetInt(OffKey) == int(E_Choice::Off)),
      _isWanted(Preferences::GetInt(OffKey) == int(E_Choice::On)) {}

// ---- Who leads him

void AutoHunt::TakeOver() {
    _hasSeenChests |= _isByHimself && _goals.Halt() == E_Halt::Chest;
    _isByHimself = false;
    _gateTime = 0;
    _ledAt = Time::Now();
    _ledFrom = _hero.CurPosition();
    if (!_isOff && !_goals.Fears().IsPursued()) _sentFor = nullptr;
    _goals.TakeOver();
}
void AutoHunt::LetGo() {
    constexpr float dodge = 12, nudge = 4;
    const bool isDodging = _goals.Fears().IsPursued(), isLong = !isDodging && Time::Now() > _ledAt + 2;
    if (isLong || Distance(_ledFrom, _hero.CurPosition()) > (isDodging ? dodge : nudge)) _sentFor = nullptr;
    if (_hasSeenChests && !_goals.Finds().IsChestReady())
        _goals.Finds().LeaveReadyChests(), _hasSeenChests = false; // the thumb has led him away from them
    _isNew = false;
    _letGoAt = TimeManager::CurTime();
    _restTime = 0;
}
void AutoHunt::Resume() { _leave = _isOff ? E_Leave::None : E_Leave::SetOut; }
void AutoHunt::Switch(bool isOn) {
    _isNew = _isByHimself = false;
    _isOff = !isOn;
    _isWanted = isOn;
    _sentFor = nullptr;
    Preferences::SetInt(OffKey, int(isOn ? E_Choice::On : E_Choice::Off));
    End();
    _stillTime = 0;
    _leave = isOn ? E_Leave::Anywhere : E_Leave::None;
    _nearedAt = -100;
    _goals.SetEarning(false);
    _goals.SetSent(isOn);
    _goals.Finds().LeaveGift(GiftBeside());
}
bool AutoHunt::LooksOff() const {
    if (_hero.InJoyStickControl()) return false;
    bool isResting = !_hero.IsMoving() && OnBoardingManager::IsBoneFireUnlocked();
    const bool isKnown = _words.IsExplained() || !_hero.IsAtHome(); // before that the sign would puzzle who looks round
    return _nears == 0 && ((_isOff && isResting) || (isKnown && _stillTime > Rest)) && !Opponent(); // a tap on it would end that fight
}
bool AutoHunt::RestsByHand() const { return _isOff && _stillTime > Rest; }

bool AutoHunt::IsSwitchOn() const {
    constexpr float glance = 0.8f;
    return _isUnderWay && TimeManager::CurTime() > _nearedAt + glance;
}

void AutoHunt::Update(bool isDisturbed) {
    UpdateFreedom();
    _goals.Update(_isByHimself);
    const bool isScreenOpen = ViewManager::IsScreenOpen(); // the player is there; and it may lie over what was told
    if (Welcome::IsScreenOpening()) _words.Forget();
    if (isScreenOpen || Destination::SecondsSinceFollow() < 1) _goals.SetEarning(false);
    const bool isAtGift = !(_isUnderWay && _goals.FindGoods()) && GiftBeside(); // he waits there for a while
    if (isAtGift && _isUnderWay) _words.TellNow("A gift is for your own hands!");
    if ((isAtGift || isScreenOpen) && _isUnderWay) {
        _isInterrupted = isScreenOpen;
        End();
    }
    if (!isScreenOpen && std::exchange(_isInterrupted, false) && !IsAtHouse()) _leave = E_Leave::GoOn;
    UpdateRest(isDisturbed || isAtGift || isScreenOpen);
    if (IsOn() && !_isUnderWay && (_hero.IsCarryingChest() || _hero.IsAutoModeState())) ShowUnderWay(true);
    if (_isByHimself && (!_isOff || _sentFor) && !_isUnderWay && _hero.IsAlive() && _hero.EnableJoyStickControl() &&
        _goals.Fears().Pursuer()) { // no thumb dodges for him
        _leave = std::max(_leave, E_Leave::SetOut);
        Begin();
    }
    _words.TellOfPockets();
    if (_hero.IsAutoModeState() && _goals.IsForPortal()) {
        _hero.EnterHomePortal();
        _leave = E_Leave::SetOut; // and goes on from there
    }
    if (_isUnderWay) _words.Explain();
    TellHalt();
    _words.WarnThumb();
    if (IsOn() && IsWorking() && _goals.Next().foe) Begin(); // that one won't wait until the rock is bare

    bool isResting = _hero.IsIdleState() || (_hero.IsCarryingChest() && !_hero.IsMoving());
    bool isIdle = _hero.IsAutoModeState() ? !(FindCamp() && _isFree) && !_goals.HasWork() : _isUnderWay && isResting;
    bool isLoading = std::exchange(_cargo, CargoHold::CurCargo()) != CargoHold::CurCargo(); // at a stack
    _idleTime = isIdle && !isLoading && !_hero.UsingShortCut ? _idleTime + TimeManager::DeltaTime() : 0;
    const float patience = _goals.IsGoalAnEmptyCamp() ? 8 : 1; // else the sign would flicker until they are back
    if (_idleTime > patience) End();
    constexpr double turn = 1; // until the arrow has turned to where he is sent
    const bool isAtPockets =
        _goals.Fears().ArePocketsLost() || _goals.Fears().IsSlippingOut(); // he takes them whole, and away from who lives there
    const bool isOver = !_hero.IsAlive() || (!isAtPockets && (IsThere() || FollowedTask() != _sentFor));
    if (_isOff && (IsOn() || _sentFor) && Destination::SecondsSinceSent() > turn && isOver) { // the next one is the player's again
        _arrivedAt = Time::Now();
        _sentFor = nullptr;
        End();
    }
}

// ---- When he goes on by himself

bool AutoHunt::IsWaiting() const { return !_isNew && (!_isOff || _sentFor) && !IsOn() && !_hero.InJoyStickControl(); }
// By a tap on a task or a gift's mark, and the thumb has not led him since.
bool AutoHunt::IsJustSent() const {
    constexpr float memory = 8, tap = 0.5f; // the first is longer than the camera's visit there
    double seconds = Destination::SecondsSinceSent();
    return seconds < memory && seconds < Time::Now() - _ledAt + tap && seconds < Time::Now() - _arrivedAt;
}
// The ways are the player's, to each task anew, unless he sends him, has switched the hunt on or lets him stand for long.
void AutoHunt::UpdateFreedom() {
    const QuestData* task = FollowedTask();
    const bool isNew = std::exchange(_task, task) != task;
    if (isNew) _sentFor = nullptr;
    const bool isDone = isNew && !task && !Destination::SoughtPlace();
    if (isDone && !_isWanted && (_leave == E_Leave::Anywhere || _isOff)) { // he waits there for who claims it
        _arrivedAt = Time::Now();
        End();
    }
    // Led to a tree that it wants he fells as many as it takes, and brings that there.
    const bool isGathering = !isNew && !_hero.InJoyStickControl() && OnBoardingManager::AreGoodsMissing() &&
                             (_isGathering || (IsWorking() && _goals.FindHarvest()));
    const bool isForSite = task && task->Condition_Type_Enum == E_GlobalEventType::Build_SpecificBuilding;
    const bool hasGathered = std::exchange(_isGathering, isGathering) && !isGathering && !isForSite;
    if (isNew || hasGathered || _hero.InJoyStickControl()) _isFree = false, _stayTime = 0;
    _stayTime += TimeManager::DeltaTime();
    if (!_isFree && _stayTime > TimeToChoose()) _isFree = true, _restTime = 0;
    bool isSent = _leave == E_Leave::Anywhere || _sentFor || IsJustSent();
    _isFree |= isSent || _isWanted || _isGathering || _goals.Fears().ArePocketsLost();
    _goals.SetAskedToStay(!_isFree && !(_isUnderWay && CargoHold::CheckCargoMaxed())); // full pockets he brings home
}
// Where the arrow leads; so far he goes also while he is switched off, when a tap sends him. What has a count he does to its end, and
// for what has a price he also brings home what is missing.
bool AutoHunt::IsThere() {
    constexpr float there = 1.5f, beside = 3, sight = 9, around = 30; // a lone one is left to the thumb
    const SceneObject* goal = OnboardingArrow::CurrentTarget();
    const Enemy* foe = _goals.Next().foe;
    const bool isWeak = foe && foe->IsOutgrown(); // he simply beats it
    const bool isLone = foe && _goals.IsGoal(foe) && foe->Data()->IsLone() && !isWeak;
    const QuestData* task = FollowedTask();
    if (!isLone && (isWeak || HasCount(task)) && task && Destination::HasPlaceToGo(task->GroupId)) return false;
    const auto type = task ? task->Condition_Type_Enum : E_GlobalEventType::Unknown;
    if (task && !Destination::HasPlaceToGo(task->GroupId) && OnBoardingManager::AreGoodsMissing()) return false;
    // What he brings home first only lies on his way to a foe.
    const auto* lair =
        type == E_GlobalEventType::Kill_SpecificEnemy ? WorldManager::Instance().FindEnemySpawnGroup(task->Condition_Param) : nullptr;
    if (lair && Distance(lair->GetObject()->Position(), _hero.CurPosition()) > around) return false;
    if (!goal) return _hero.IsAtHome(); // the rest is done in a window
    return Distance(goal->Position(), _hero.CurPosition()) < (!foe || !_goals.IsGoal(foe) ? there : isLone ? sight : beside);
}
void AutoHunt::UpdateRest(bool isDisturbed) {
    if (!IsWaiting() || isDisturbed)
        _restTime = 0;
    else if (_hero.IsAlive() && IsResting())
        _restTime += TimeManager::DeltaTime();
    const float rest = IsWaiting() ? Patience() : Rest;
    if (_restTime > rest) {
        _restTime = 0;
        if (OnBoardingManager::IsBoneFireUnlocked() && !IsAtHouse() && IsResting() && (_isFree || _goals.HasWork())) _leave = E_Leave::GoOn;
    }
    const bool isFree = !_isNew && !IsOn() && !_hero.InJoyStickControl() && !ViewManager::IsScreenOpen();
    if (IsJustSent() && isFree && (!_isOff || OnboardingArrow::CurrentTarget()) && !IsThere() &&
        !CameraManager::Instance()->IsCameraMoving()) {
        _leave = E_Leave::Anywhere;
        _sentFor = FollowedTask();
    }
    _nears = IsWaiting() && IsPossible() && _goals.HasWork() ? _restTime / rest : 0;
    UpdateStandstill();
    if (_nears > 0) _nearedAt = TimeManager::CurTime();
}
void AutoHunt::UpdateStandstill() {
    // Where one may choose what to buy
    const float leisure = _goals.Fears().ArePocketsLost() ? Rest : _goals.Finds().IsAtChests() ? 15 : GiftBeside() ? 12 : 8;
    bool isStruck = _isByHimself && _hero.InBattle() && !_hero.IsMoving() && !_hero.IsAutoModeState(); // he waits on after that
    _stillTime = IsStandingStill() ? _stillTime + TimeManager::DeltaTime() : isStruck ? _stillTime : 0;
    if (_stillTime > leisure && IsWaiting() && _isFree) {
        if (SceneObject* gift = GiftBeside()) _goals.Finds().TakeGift(gift);
        _leave = E_Leave::SetOut;
    }
    UpdateHalt();
    const float left = _isFree ? leisure - _stillTime : TimeToChoose() - _stayTime, filling = leisure - Rest;
    if (_stillTime > Rest && IsWaiting() && !GiftBeside() && _goals.HasWork()) _nears = std::max(1 - left / filling, 0.f);
}
// When the thumb does not come to where he waits for it
void AutoHunt::UpdateHalt() {
    const E_Halt halt = _goals.Halt();
    const float patience = halt == E_Halt::House   ? 120
                           : halt == E_Halt::Foe   ? 60
                           : halt == E_Halt::Chest ? 20
                                                   : 30; // to choose; to get ready
    bool isForsaken = _stillTime > patience && _stillTime - TimeManager::DeltaTime() <= patience;
    const bool isAtGate = halt == E_Halt::NewLand && IsStandingStill();
    if (isAtGate || _gateTime > 0) _gateTime += TimeManager::DeltaTime(); // others may draw him away for a moment
    if (ViewManager::IsScreenOpen()) _gateTime = 0;                       // the player is there
    if (isAtGate && _gateTime > patience) {
        _goals.EnterNewLand();
        _gateTime = 0;
    } else if (isForsaken && halt == E_Halt::Chest)
        _goals.Finds().LeaveReadyChests();
    else if (isForsaken && halt != E_Halt::NewLand && (halt != E_Halt::None || Opponent()))
        _goals.SetEarning(true);
}
// What is at hand he does soon. Before he leaves where the thumb has led him the player may look round.
float AutoHunt::Patience() {
    constexpr float look = 5, newLand = 8;
    if (_goals.IsInNewLand()) return newLand;
    return !_isByHimself && !_sentFor && !_goals.Fears().ArePocketsLost() && _goals.Next().kind == E_HuntStep::Walk ? look : Rest;
}
bool AutoHunt::IsStandingStill() const {
    return OnBoardingManager::IsBoneFireUnlocked() && _hero.IsAlive() && _hero.EnableJoyStickControl() && !_hero.InJoyStickControl() &&
           !_hero.IsMoving() && (!_hero.InBattle() || _hero.InInteraction()) && !_hero.IsAutoModeState() && !ViewManager::IsScreenOpen() &&
           _nears == 0;
}
// Also at a tree or a rock: he goes on to the next one; and with a chest in his arms: he brings it home. And nobody talks for ever.
bool AutoHunt::IsResting() const {
    return _hero.IsAvailableAutoMode() || _hero.IsCarryingChest() || _hero.CurrentStateKey() == E_UnitState::Negotiating ||
           (_hero.InInteraction() && (_leave >= E_Leave::SetOut || _goals.FindHarvest()));
}
bool AutoHunt::IsWorking() const {
    E_UnitState state = _hero.CurrentStateKey();
    return state == E_UnitState::AxeChopping || state == E_UnitState::PickPicking || state == E_UnitState::Mowing;
}
bool AutoHunt::IsPossible() const {
    return OnBoardingManager::IsBoneFireUnlocked() && (!IsAtHouse() || _leave >= E_Leave::SetOut) && IsResting() && !Opponent() &&
           !ViewManager::IsScreenOpen();
}
bool AutoHunt::IsAtHouse() const {
    const float beside = _isByHimself ? 2 : 8; // who was led among them is looking round
    return _hero.IsAtHome() || std::ranges::any_of(Living<BuildingPlace>(), [&](const BuildingPlace* place) {
               return place->IsActiveAndEnabled() &&
                      (place->GetObject()->Position() - _hero.CurPosition()).Flat().Length() < place->Radius() + beside;
           });
}
void AutoHunt::Begin() {
    if (Enemy* foe = Opponent()) _words.LeaveToThumb(*foe, _isByHimself);
    constexpr float inside = 0.01f;
    if (!IsPossible() || !(_goals.HasWork() || EnemySpawnerDetector().TrySearchSpawners(_hero.CurPosition(), inside))) return;
    _words.Forget();
    _hero.SetEnableHeadRotation(true);
    ShowUnderWay(true);
    _hero.ChangeState(E_UnitState::AutoMode_Idle);
}
void AutoHunt::End() {
    _leave = E_Leave::None;
    _goals.SetSent(false);
    _camp.ClearSpawners();
    ShowUnderWay(false);
}
void AutoHunt::ShowUnderWay(bool isUnderWay) {
    _isByHimself |= isUnderWay;
    _hero._onChangeAutoMode(_isUnderWay = isUnderWay);
}
// Those who live in it come back to him.
bool AutoHunt::FindCamp() {
    constexpr float inside = 0.01f;
    EnemySpawnerDetector camp;
    if (!camp.TrySearchSpawners(_hero.CurPosition(), inside)) return false;
    if (camp == _camp) return true;
    _camp.ClearSpawners();
    _camp = camp;
    _camp.ShowSpawnerRange();
    return true;
}

// ---- What he leaves to the thumb

bool AutoHunt::Spares(const Enemy& foe) const { return _isByHimself && HuntGoals::IsThumbs(foe); }
// To dodge is the player's own affair: nobody turns his back on a giant, or on another lone foe that he has hurt. One that he left by a pad
// still waits there for him. What lies around comes first.
Enemy* AutoHunt::Opponent() const {
    constexpr float near = 12; // who sees him
    constexpr float absence = 10;
    bool isForsaken = TimeManager::CurTime() > _letGoAt + absence;
    if (_leave == E_Leave::Anywhere || _isByHimself || (isForsaken && _goals.FindGoods())) return nullptr;
    const std::optional<Vector3> pockets = _goals.Fears().ArePocketsLost() ? CargoHold::LostPlace() : std::nullopt;
    for (Enemy* foe : Living<Enemy>()) {
        if (!foe->IsAlive() || !foe->Data()->IsLone()) continue;
        if (!foe->InBattle() && (isForsaken || foe->Hp() == foe->MaxHp())) continue; // he has only stepped out of its sight
        if (foe->IsOutgrown() || foe->EnemyType() == E_EnemyType::Special) continue;
        if (pockets && Distance(*pockets, foe->GetObject()->Position()) > near) continue; // they won't wait
        bool isBegun = foe->EnemyType() == E_EnemyType::Boss || foe->Hp() < foe->MaxHp();
        auto life = [](const CharacterBase& fighter) { return float(fighter.Hp()) / float(fighter.MaxHp()); };
        if (isForsaken && _goals.Fears().IsWeak() && life(_hero) < life(*foe)) continue; // he would lose
        if (isBegun && Distance(foe->GetObject()->Position(), _hero.CurPosition()) < near) return foe;
    }
    return nullptr;
}
// He stays with one that he sees.
SceneObject* AutoHunt::GiftBeside() const {
    constexpr float upright = 1.7f, menu = 1.6f; // the picture, and what covers it below him
    const float near = _isUnderWay ? 6 : 10;
    Vector3 here = _hero.CurPosition();
    for (const GiftChestController* gift : Living<GiftChestController>()) {
        SceneObject* place = gift->GetObject();
        Vector3 way = place->Position() - here;
        if (_goals.Finds().HasLeft(place) || _goals.IsGoal(gift)) continue;
        if (Vector3(way.x * upright, way.y, way.z < 0 ? way.z * menu : way.z).Length() > near) continue;
        if (NavMesh::PieceAt(place->Position(), 1) == NavMesh::PieceAt(here, 1)) return place;
    }
    return nullptr;
}
void AutoHunt::TellHalt() {       // also to who comes back from a screen, and finds him standing there
    constexpr double glance = 10; // at where he was sent
    const bool isWatched = !_isOff || _sentFor || Time::Now() < _arrivedAt + glance;
    const bool isToTell = _hero.IsAutoModeState() || (isWatched && _stillTime > Rest);
    if (isToTell && _goals.Halt() != E_Halt::None && !_goals.HasWork()) _words.TellHalt(_goals.Halt(), _goals.HaltsBefore(), _isByHimself);
}

} // namespace Vantrel
