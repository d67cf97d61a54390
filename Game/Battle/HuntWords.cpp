/*
 * Chooses the short messages a player gets about the hunt and offers them to Welcome::Tell, whose
 * answer decides whether a message counts as told. Halts and thumb warnings about a foe run
 * through LeaveToThumb, which takes a sentence by the foe's strength or the one it is given, fills
 * in name and power and ends in TellNow. TellNow keeps the last text and its time, so the same
 * text stays quiet for a while. A refused message leaves no mark and can be tried again at the
 * next call.
 */
#include "Game/Battle/HuntWords.h"
#include "Engine/Platform/Files.h"
#include "Engine/Text/Format.h"
#include "Game/Ability/AbilityManager.h"
#include "Game/Battle/Danger.h"
#include "Game/Battle/Enemy.h"
#include "Game/Battle/HuntGoals.h"
#include "Game/Battle/Player.h"
#include "Game/Battle/TotalPowerManager.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/Exrensions.h"
#include "Game/Common/TimeManager.h"
#include "Game/Common/Welcome.h"
#include "Game/Statics/EnemyData.h"
#include "Game/UserCurrency/CargoHold.h"

namespace Vantrel {

// A 1 under this key means it was told; the constructor reads it back, so a later start of the
// game stays quiet.
static constexpr const char* ExplainedKey = "IsAutoHuntExplained";

HuntWords::HuntWords(Player& hero) : _hero(hero), _isExplained(Preferences::GetInt(ExplainedKey) == 1) {}

void HuntWords::Explain() {
    if (_isExplained || !Welcome::Tell("He hunts by himself: steer to take over!")) return;
    _isExplained = true;
    Preferences::SetInt(ExplainedKey, 1);
}
void HuntWords::TellOfPockets() {
    constexpr float noticed = 1; // as a game begins, too, until his abilities count
    const bool isFull = CargoHold::CheckCargoMaxed();
    if (isFull && _hero.IsAutoModeState() && !_isFullTold)
        _isFullTold = Welcome::Tell("Your pockets are full: take it home to the fire!", &CargoHold::CheckCargoMaxed);
    // Counts seconds of unbroken fullness: one frame with room sets it back to 0. Once it passes a
    // second, _wereFull stays set.
    _fullTime = isFull ? _fullTime + TimeManager::DeltaTime() : 0;
    _wereFull |= _fullTime > noticed;
    if (isFull || !_wereFull || _arePocketsTold || !_hero.IsAtHome() || !AbilityManager::IsPurchasable(E_AbilityType::Cargo)) return;
    _arePocketsTold = Welcome::Tell("Pockets too small? Abilities has bigger ones!");
}
void HuntWords::TellHalt(E_Halt halt, const Enemy* foe, bool isByHimself) {
    if (halt == E_Halt::Foe && foe) LeaveToThumb(*foe, isByHimself);
    if ((halt == E_Halt::Guard || halt == E_Halt::Ambush) && foe) LeaveToThumb(*foe, "{0} bars the way: steer past!");
    if (halt == E_Halt::Chest) TellNow("A chest here is ready: tap its sign!");
    if (halt == E_Halt::NewLand) TellNow("A new land lies ahead: walk in!");
}
void HuntWords::WarnThumb() {
    constexpr float ahead = 1.6f; // of its sight: there is time to turn round
    Enemy* foe = _hero.InJoyStickControl() ? Danger::FindGuard(_hero.CurPosition(), ahead) : nullptr;
    if (!foe || foe == _warnedOf.Get() || foe->InBattle() || !foe->IsFarStronger()) return;
    LeaveToThumb(*foe, false);
    // TellNow stamps _toldAt when a message is taken, so a stamp of this moment marks the foe as
    // warned of. Otherwise the next call tries again.
    if (_toldAt == TimeManager::CurTime()) _warnedOf = foe;
}
void HuntWords::LeaveToThumb(const Enemy& foe, bool isByHimself) {
    // With a total power of 100 the limit is 300: a foe of 300 is named with his number, one of
    // 301 is told to wait.
    constexpr int64_t outOfReach = 3; // times his power: that number would only frighten
    if (foe.IsFarStronger())
        return LeaveToThumb(foe, foe.PowerToMeet() > outOfReach * TotalPowerManager::TotalPower()
                                     ? "{0} can wait: do your tasks first!"
                                     : "{0} is far stronger: grow to power {1}!");
    if (foe.IsHard()) return LeaveToThumb(foe, "{0} is strong: keep moving!");
    if (isByHimself) LeaveToThumb(foe, "{0}: this one you fight yourself!"); // else the player does already
}
void HuntWords::LeaveToThumb(const Enemy& foe, const char* word) {
    std::string text = Format(word, foe.Data()->Name, Exrensions::To1000KFormat(foe.PowerToMeet()));
    if (WasTold(text) || foe.Hp() < foe.MaxHp() / 2) return; // it would be said over his coins
    constexpr float near = 16;                               // the picture holds both
    bool isSeen = Distance(foe.GetObject()->Position(), _hero.CurPosition()) < near;
    // A foe in the picture is first given to the camera, and the words wait for a later call until
    // it has turned to him. One further away is spoken of at once.
    if (isSeen) CameraManager::Instance()->AddOpponent(foe.GetObject());
    if (!isSeen || CameraManager::Instance()->HasTurnedToOpponent()) TellNow(text);
}
bool HuntWords::WasTold(const std::string& word) const {
    constexpr float memory = 20; // who looks up later wonders why he stands there
    return _told == word && TimeManager::CurTime() < _toldAt + memory;
}
void HuntWords::TellNow(const std::string& word) {
    // Tell gets the opposite of isHeard: it holds until the player steers later than one second
    // from now, so a thumb already on the stick does not end it at once.
    auto isHeard = [this, until = TimeManager::CurTime() + 1] { return _hero.InJoyStickControl() && TimeManager::CurTime() > until; };
    if (WasTold(word) || !Welcome::Tell(word, std::not_fn(isHeard))) return;
    _told = word;
    _toldAt = TimeManager::CurTime();
}

} // namespace Vantrel
