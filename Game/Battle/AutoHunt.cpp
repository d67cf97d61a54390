#include "Game/Battle/AutoHunt.h"
#include "Engine/Navigation/NavMesh.h"
#include "Engine/Platform/Files.h"
#include "Engine/Text/Format.h"
#include "Game/Battle/BattleManager.h"
#include "Game/Battle/Player.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/TimeManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/Common/Welcome.h"
#include "Game/DivadaVadad/GiftChest.h"
#include "Game/DivadaVadad/LandWatch.h"
#include "Game/DivadaVadad/PurchasePlace.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/OnBoarding/OnBoardingFieldArrow.h"
#include "Game/Quest/QuestDisplay.h"
#include "Game/Statics/EnemyData.h"
#include "Game/UserCurrency/CargoHold.h"

namespace Vantrel {

static constexpr const char* OffKey = "IsAutoHuntOff";

// ---- When he goes on by himself

AutoHunt::AutoHunt(Player& hero) : _hero(hero), _isOff(Preferences::GetInt(OffKey) == 1) {}

void AutoHunt::TakeOver() {
    _isBrought = false;
    _isEarning = false;
    _isSetOut = false;
    _craft = E_InteractionType::None;
    _newLand = 0;
}
void AutoHunt::LetGo() {
    _isNew = false;
    _letGoAt = TimeManager::CurTime();
    _restTime = 0;
}
void AutoHunt::Switch(bool isOn) {
    _isOff = !isOn;
    Preferences::SetInt(OffKey, _isOff);
    End();
    _stillTime = 0;
    _isEarning = false;
    _isOn = _isSent = isOn;
    _leftGift = GiftBeside();
}
bool AutoHunt::LooksOff() const {
    bool isResting = !_hero.IsMoving() && !_hero.InJoyStickControl() && OnBoardingManager::IsBoneFireUnlocked();
    return _nears == 0 && ((_isOff && isResting) || _stillTime > Player::AUTOMODE_ENTER_WAITTIME);
}
bool AutoHunt::IsStandingStill() const {
    return OnBoardingManager::IsBoneFireUnlocked() && _hero.IsAlive() && _hero.EnableJoyStickControl() && !_hero.InJoyStickControl() &&
           !_hero.IsMoving() && (!_hero.InBattle() || _hero.InInteraction()) && !_hero.IsAutoModeState() && !ViewManager::IsScreenOpen() &&
           _nears == 0;
}

void AutoHunt::Update(bool isDisturbed) {
    bool isGathering = _isUnderWay && FindGoods();
    if (QuestDisplay::SecondsSinceFollow() < 1) _isEarning = false;
    LookForGift();
    SceneObject* gift = isGathering ? nullptr : GiftBeside(); // he waits there for a while
    if (gift && _isUnderWay) LeaveToThumb(gift, "A gift is for your own hands!");
    bool isHeldUp = gift || ViewManager::IsScreenOpen();
    if (ViewManager::IsScreenOpen())
        _left = nullptr, _newLand = 0, _isEarning = false; // the player is there; and it may lie over those words
    if (isHeldUp && _isUnderWay) End();
    UpdateCraft();
    UpdateRest(isDisturbed || isHeldUp);
    if (_isOn && _hero.IsCarryingChest() && !_isUnderWay) ShowUnderWay(true);
    UpdateStrength();
    if (_isBrought && !_isOff && !_isUnderWay && _hero.IsAlive() && Pursuer()) { // no thumb dodges for him
        _isOn = _isRested = true;
        Begin();
    }
    bool isFull = _hero.IsAutoModeState() && CargoHold::CheckCargoMaxed();
    _isFullTold = _isFullTold || (isFull && Welcome::Tell("Your pockets are full: take it home to the fire!"));
    _isFleeing = _hero.IsAutoModeState() && HasToFlee();
    _isPassing = _hero.IsAutoModeState() && !_isFleeing && Pursuer();
    if (_isFleeing || (_hero.IsAutoModeState() && (_hero.IsAtHome() || IsBetterElsewhere()))) _isSetOut = true;
    if (Enemy* foe = _hero.IsAutoModeState() ? Pursuer() : nullptr) _fledFrom = foe->GetObject(), _fledAt = TimeManager::CurTime();
    if (!_isHomeward && WantsHome() && LoneGoal()) Welcome::Tell("First your pockets go home, then you fight!");
    bool wasHomeward = std::exchange(_isHomeward, CargoHold::CurCargo() > 0 && (_isHomeward || WantsHome()));
    if (wasHomeward && !_isHomeward) _isEarning = false; // at the fire he looks again whether the thumb has come
    if (_hero.IsAutoModeState() && Goal() == WorldManager::Instance().TF_Home() && IsPortalNearer()) {
        _hero.EnterHomePortal();
        _isOn = _isRested = true; // and goes on from there
    }
    bool isResting = _hero.IsIdleState() || (_hero.IsCarryingChest() && !_hero.IsMoving());
    bool isIdle = _hero.IsAutoModeState() ? !FindCamp() && !FindWork() : _isUnderWay && isResting;
    bool isLoading = std::exchange(_cargo, CargoHold::CurCargo()) != CargoHold::CurCargo(); // at a stack
    _idleTime = isIdle && !isLoading && !_hero.UsingShortCut ? _idleTime + TimeManager::DeltaTime() : 0;
    if (_idleTime > 1) End();
    UpdateWay();
}
void AutoHunt::UpdateRest(bool isDisturbed) {
    constexpr float enough = Player::AUTOMODE_ENTER_WAITTIME;
    const float leisure = _arePocketsLost ? enough : GiftBeside() ? 40 : 8; // at home
    auto isWaiting = [this] { return !_isNew && !_isOn && !_isOff && !_hero.InJoyStickControl(); };
    if (!isWaiting() || isDisturbed)
        _restTime = 0;
    else if (_hero.IsAlive() && IsResting())
        _restTime += TimeManager::DeltaTime();
    if (_restTime > enough) {
        _restTime = 0;
        _isOn = OnBoardingManager::IsBoneFireUnlocked() && !_hero.IsAtHome() && IsResting();
    }
    _nears = isWaiting() && IsPossible() && FindWork() ? _restTime / enough : 0;
    _stillTime = IsStandingStill() ? _stillTime + TimeManager::DeltaTime() : 0;
    if (_stillTime > leisure && isWaiting()) {
        _leftGift = GiftBeside();
        _isOn = _isRested = true;
    }
    constexpr float there = 1;
    bool isAtHouse = Goal() && (Goal()->Position() - _hero.CurPosition()).Flat().Length() < there; // its button lies under a thumb
    const float patience = isAtHouse ? 120 : 30;
    bool isForsaken = _stillTime > patience && _stillTime - TimeManager::DeltaTime() <= patience;
    if (isForsaken && _isThumbsTurn) _isEarning = true; // nobody comes
    if (_stillTime > enough && isWaiting() && FindWork()) _nears = (_stillTime - enough) / (leisure - enough);
}
// Also at a tree or a rock: he goes on to the next one; and with a chest in his arms: he brings it home. And nobody talks for ever.
bool AutoHunt::IsResting() const {
    return _hero.IsAvailableAutoMode() || _hero.IsCarryingChest() || _hero.CurrentStateKey() == E_UnitState::Negotiating ||
           (_hero.InInteraction() && (_isRested || FindHarvest()));
}
bool AutoHunt::IsPossible() const {
    return OnBoardingManager::IsBoneFireUnlocked() && (!_hero.IsAtHome() || _isSent || _isRested) && IsResting() && !Opponent() &&
           !ViewManager::IsScreenOpen();
}
void AutoHunt::Begin() {
    Enemy* foe = Opponent();
    if (foe) LeaveToThumb(*foe);
    _isThumbsTurn |= foe != nullptr;
    if (!IsPossible() || !(FindWork() || EnemySpawnerDetector().TrySearchSpawners(_hero.CurPosition(), INSIDE))) return;
    _isSetOut |= IsBetterElsewhere();
    _left = nullptr;
    _newLand = 0;
    _hero.SetEnableHeadRotation(true);
    ShowUnderWay(true);
    _hero.ChangeState(E_UnitState::AutoMode_Idle);
}
void AutoHunt::End() {
    _isBrought |= _isUnderWay;
    _isOn = _isSent = _isRested = false;
    _camp.ClearSpawners();
    ShowUnderWay(false);
}
void AutoHunt::ShowUnderWay(bool isUnderWay) { _hero._onChangeAutoMode(_isUnderWay = isUnderWay); }
bool AutoHunt::FindWork() { return _isWeak || HasToFlee() || IsPaying() || FindGoods() || FindHarvest() || Target() || FindWay(); }
bool AutoHunt::IsPaying() {
    return std::ranges::any_of(Living<PurchasePlace>(), [](const PurchasePlace* place) { return place->IsTaking(); });
}
// Those who live in it come back to him.
bool AutoHunt::FindCamp() {
    EnemySpawnerDetector camp;
    if (!camp.TrySearchSpawners(_hero.CurPosition(), INSIDE)) return false;
    if (camp == _camp) return true;
    _camp.ClearSpawners();
    _camp = camp;
    _camp.ShowSpawnerRange();
    return true;
}

// ---- What he leaves to the thumb

// Also to who comes back from a screen, and finds him standing there.
bool AutoHunt::IsToTell() const { return _hero.IsAutoModeState() || _stillTime > Player::AUTOMODE_ENTER_WAITTIME; }
void AutoHunt::LeaveToThumb(SceneObject* thing, const std::string& word) {
    if (_left != thing && Welcome::Tell(word)) _left = thing;
}
void AutoHunt::LeaveToThumb(const Enemy& foe, const char* word) {
    if (_left == foe.GetObject() || foe.Hp() < foe.MaxHp() / 2) return; // it would be said over his coins
    CameraManager::Instance()->AddOpponent(foe.GetObject());
    if (CameraManager::Instance()->HasTurnedToOpponent()) LeaveToThumb(foe.GetObject(), Format(word, foe.Data()->Name));
}
void AutoHunt::LeaveToThumb(const Enemy& foe) {
    LeaveToThumb(foe, foe.IsFarStronger() ? "{0} is far stronger: grow first!"
                      : foe.IsHard()      ? "{0} is strong: fight yourself, and step out of the red!"
                                          : "{0}: this one you fight yourself!");
}
// He goes to one that he can reach in time,
void AutoHunt::LookForGift() {
    constexpr float interval = 0.5f, speed = 4, reserve = 5;
    if (TimeManager::CurTime() < _nextLook) return;
    _nextLook = TimeManager::CurTime() + interval;
    _gift = nullptr;
    if (!_hero.IsAutoModeState() || _isWeak || _arePocketsLost) return;
    SceneObject* shown = OnboardingArrow::CurrentTarget();
    for (const GiftChestController* gift : Living<GiftChestController>()) {
        Vector3 here = _hero.CurPosition(), place = gift->GetObject()->Position();
        float way = 0, time = float(gift->SecondsLeft()) - reserve;
        if (time < 0 || gift->GetObject() == _leftGift || FindGuard(place) || (shown && Distance(shown->Position(), place) < 1)) continue;
        if (NavWay::FindLeg(here, place, {}, &way) == place && way < speed * time) _gift = gift->GetObject();
    }
}
// and stays with one that he sees.
SceneObject* AutoHunt::GiftBeside() const {
    constexpr float upright = 1.7f; // the picture
    const float near = _isUnderWay ? 6 : 10;
    Vector3 here = _hero.CurPosition();
    for (const GiftChestController* gift : Living<GiftChestController>()) {
        Vector3 way = gift->GetObject()->Position() - here;
        if (gift->GetObject() == _leftGift || (gift->GetObject() != _gift && IsGoal(gift))) continue; // he is sent there
        if (Vector3(way.x * upright, way.y, way.z).Length() > near) continue;
        if (NavMesh::PieceAt(gift->GetObject()->Position(), 1) == NavMesh::PieceAt(here, 1)) return gift->GetObject();
    }
    return nullptr;
}
// To dodge is the player's own affair: nobody turns his back on a giant, or on another lone foe that he has hurt. One that he left by a pad
// still waits there for him. What lies around comes first.
Enemy* AutoHunt::Opponent() const {
    constexpr float near = 12; // who sees him
    constexpr float absence = 10;
    bool isForsaken = TimeManager::CurTime() > _letGoAt + absence;
    if (_isSent || _isBrought || (isForsaken && FindGoods())) return nullptr;
    for (Enemy* foe : Living<Enemy>()) {
        if (!foe->IsAlive() || !foe->InBattle() || !foe->Data()->IsLone()) continue;
        if (foe->IsOutgrown() || foe->EnemyType() == E_EnemyType::Special) continue;
        bool isBegun = foe->EnemyType() == E_EnemyType::Boss || foe->Hp() < foe->MaxHp();
        auto life = [](const CharacterBase& fighter) { return float(fighter.Hp()) / float(fighter.MaxHp()); };
        if (isForsaken && _isWeak && life(_hero) < life(*foe)) continue; // he would lose
        if (isBegun && Distance(foe->GetObject()->Position(), _hero.CurPosition()) < near) return foe;
    }
    return nullptr;
}
Enemy* AutoHunt::LoneGoal() const {
    for (Enemy* foe : Living<Enemy>())
        if (foe->IsAlive() && foe->Data()->IsLone() && !foe->IsOutgrown() && IsGoal(foe)) return foe;
    return nullptr;
}
// Where he has never beaten anybody he does not go by himself.
int32_t AutoHunt::NewLandAhead(const Vector3& next) const {
    constexpr float steps = 4;
    Vector3 here = _hero.CurPosition(), ahead = NavWay::FindStep(here, next, steps);
    if (Distance(next, here) < steps)
        if (const NavJump* jump = NavJump::At(next)) ahead = jump->End();
    World* world = BattleManager::CurWorld();
    int32_t stage = world ? LandWatch::StageAt(*world, ahead) : 0;
    return stage != WorldManager::Instance().CurrentStage() && WorldManager::IsNewLand(stage) ? stage : 0;
}

} // namespace Vantrel
