/*
 * Decides when the hero starts to hunt by himself and picks his prey. Wait restarts a timer,
 * Update feeds it game time, and its alarm raises the flag if hunting is possible. Begin looks for
 * spawners around him and puts him into his idle auto state; End takes back the flag and the
 * spawners.
 */
#include "Game/Battle/AutoHunt.h"
#include "Game/Battle/Player.h"
#include "Game/Common/TimeManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"

namespace Vantrel {

AutoHunt::AutoHunt(Player& hero) : _hero(hero) {
    _timer.SetAlarmTime(Player::AUTOMODE_ENTER_WAITTIME);
    _timer.AddAlarmListener(this, &AutoHunt::SwitchOn);
}

// With a chest in his arms a touch doesn't end it, and the thumb may still lead him when the chest is gone.
bool AutoHunt::IsPossible() const {
    return OnBoardingManager::IsBoneFireUnlocked() && !_hero.IsAtHome() && _hero.IsAvailableAutoMode() && !_hero.InJoyStickControl();
}

void AutoHunt::Update(bool isDisturbed) {
    if (_hero.IsAlive() && _hero.IsAvailableAutoMode()) _timer.ElapsedTime(TimeManager::DeltaTime());
    // A disturbance cancels only the waiting: once he is in an auto state, the timer is left
    // alone.
    if (!_hero.IsAutoModeState() && isDisturbed) _timer.Stop();
}
void AutoHunt::Begin(float radius) {
    if (!IsPossible() || !_ground.TrySearchSpawners(_hero.CurPosition(), radius)) return;
    _hero.SetEnableHeadRotation(true);
    _ground.ShowSpawnerRange();
    _hero._onChangeAutoMode(true);
    _hero.ChangeState(E_UnitState::AutoMode_Idle);
}
void AutoHunt::End() {
    if (_hero.IsCarryingChest()) return;
    _isOn = false;
    _ground.ClearSpawners();
    _hero._onChangeAutoMode(false);
}

Enemy* AutoHunt::Target() const {
    Vector3 here = _hero.CurPosition();
    Enemy* best = nullptr;
    // Of two equally near the first stays, and without a fitting enemy the result is null.
    for (Enemy* enemy : _ground.GetEnemies())
        if (!enemy->IsBig() && (!best || enemy->GetDistanceSqrByTransform(here) < best->GetDistanceSqrByTransform(here))) best = enemy;
    return best;
}

} // namespace Vantrel
