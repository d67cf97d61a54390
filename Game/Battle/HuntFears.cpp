#include "Game/Battle/HuntFears.h"
#include "Game/Battle/Enemy.h"
#include "Game/Battle/HuntGoals.h"
#include "Game/Battle/HuntHaul.h"
#include "Game/Battle/Player.h"
#include "Game/Common/TimeManager.h"
#include "Game/Common/Welcome.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/Statics/EnemyData.h"

namespace Vantrel {

void HuntFears::Update() {
    UpdateStrength();
    UpdateDanger();
}

// ---- His strength

void HuntFears::UpdateStrength() {
    constexpr float ahead = 5;
    bool wasWeak = _isWeak;
    const float life = float(_hero.Hp()) / float(_hero.MaxHp());
    if (life < 0.33f || life > 0.95f) _isWeak = life < 0.33f;
    if (_isWeak && !wasWeak && _hero.IsAutoModeState()) CountDefeat();
    Vector3 here = _hero.CurPosition();
    bool isOnHisWay = _goals.IsOnHisWay() && _hero.IsAutoModeState() && !_hero.UsingShortCut;
    if (life >= 0.7f || !isOnHisWay || _hero.InBattle() || IsPursued() || Danger::FindGuard(here)) return;
    const Enemy* giant = Danger::FindGuard(_goals.Ahead(ahead));
    if (giant && giant != _goals.LoneGoal()) _isWeak = true; // before he runs past one he rests; before his own he stops anyway
}
// Who drives him off alone, or as a pack twice before he has felled a few, is too strong for him: he earns elsewhere until he has grown.
void HuntFears::CountDefeat() {
    constexpr int64_t few = 5;
    auto* foe = dynamic_cast<Enemy*>(_hero.BattleTarget());
    if (!foe) foe = Pursuer();
    if (!foe) return;
    if (foe->Data()->IsLone()) return foe->RememberVictory();
    int64_t kills = GlobalEventManager::GetEventAccumulativeCount(E_GlobalEventType::Kill, 0);
    bool isInVain = std::exchange(_bane, foe->Data()->id) == foe->Data()->id && kills < _killsThen + few;
    _killsThen = kills;
    if (!isInVain) return;
    Welcome::Tell("Too strong for you yet: grow on weaker ones first!");
    foe->RememberVictory();
    for (const Enemy* prey : Living<Enemy>()) // that flies among them
        if (prey->IsAlive() && _goals.IsGoal(prey)) prey->RememberVictory();
}
bool HuntFears::IsRecovering() const {
    constexpr float near = 30; // there he heals at once
    if (!_isWeak || !_hero.IsAutoModeState() || HasToFlee()) return false;
    const SceneObject* home = _goals.Haul().IsHomeward() ? WorldManager::Instance().TF_Home() : nullptr;
    return !home || (Distance(_hero.CurPosition(), home->Position()) >= near && !IsWayClear());
}
bool HuntFears::IsWayClear() const {
    constexpr float ahead = 8, shy = 3;
    const Vector3 next = _goals.Ahead(ahead);
    return std::ranges::none_of(Living<Enemy>(), [&](const Enemy* foe) {
        return foe->IsAlive() && Distance(foe->GetObject()->Position(), next) < foe->Data()->SightRange + shy;
    });
}

// ---- From whom he runs

void HuntFears::UpdateDanger() {
    _hasPocketsBack = IsSlippingOut();
    Enemy* foe = _hero.IsAutoModeState() ? Pursuer() : nullptr;
    if (foe) _fledFrom = foe, _fledAt = TimeManager::CurTime();
    if (_hero.IsAtHome()) _fledFrom = nullptr; // he is well, and it has gone back to its place
    _danger = _hero.IsAutoModeState() && HasToFlee() ? E_Danger::Fleeing : foe ? E_Danger::Passing : E_Danger::None;
}
Enemy* HuntFears::FledFrom(float memory) const { return TimeManager::CurTime() < _fledAt + memory ? _fledFrom.Get() : nullptr; }
Vector3 HuntFears::NextInFlight() { return _flight.Next(_hero.CurPosition(), _isWeak ? nullptr : Pursuer()); }
bool HuntFears::IsPursued() const {
    constexpr float near = 9;
    return std::ranges::any_of(Living<Enemy>(), [this](const Enemy* foe) {
        return foe->IsAlive() && foe->InBattle() && Distance(foe->GetObject()->Position(), _hero.CurPosition()) < near;
    });
}
Enemy* HuntFears::Pursuer() const {
    const float safe = _danger == E_Danger::Fleeing ? 22 : 9; // else he would turn back to it at once
    for (Enemy* foe : Living<Enemy>()) {
        if (!foe->IsAlive() || !foe->InBattle() || Distance(foe->GetObject()->Position(), _hero.CurPosition()) > safe) continue;
        if (_isWeak || (Danger::IsFeared(*foe) && foe->CurrentStateKey() != E_EnemyState::Watch)) return foe;
    }
    return nullptr;
}
bool HuntFears::HasToFlee() const {
    if (IsSlippingOut()) return true;
    if (_isWeak && Danger::FindGuard(_hero.CurPosition())) return true;                   // no place to rest
    return (_isWeak || _danger == E_Danger::Fleeing || !IsBoundForSafety()) && Pursuer(); // else he runs on past them
}
// He stops before whom he leaves to the thumb.
bool HuntFears::IsBoundForSafety() const {
    const float far = _danger == E_Danger::Passing ? 3 : 12;
    SceneObject* goal = _goals.Goal();
    if (!goal) return false;
    Enemy* guard = FindGuard(goal->Position());
    if (_arePocketsLost) return !guard; // two more steps, and he has them
    if (_goals.Halt() != E_Halt::None || Distance(goal->Position(), _hero.CurPosition()) < far) return false;
    return !guard || guard == _goals.LoneGoal();
}

// ---- His lost pockets

void HuntFears::SetArePocketsLost(bool areLost) {
    if (_arePocketsLost && !areLost) _hasPocketsBack = true;
    _arePocketsLost = areLost;
}
bool HuntFears::IsSlippingOut() const {
    constexpr float aside = 1.2f; // else he would wake it there
    return _hasPocketsBack && !_hero.InJoyStickControl() && Danger::FindGuard(_hero.CurPosition(), aside);
}
Enemy* HuntFears::FindGuard(const Vector3& goods) const {
    constexpr float near = 8;
    const bool isWell = _hero.Hp() > _hero.MaxHp() * 3 / 4; // then he runs in, and out again
    if (_arePocketsLost && !_isWeak && (isWell || Distance(goods, _hero.CurPosition()) < near)) return nullptr;
    return Danger::FindGuard(goods, _arePocketsLost ? 0.75f : 1);
}

} // namespace Vantrel
