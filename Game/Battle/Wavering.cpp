/*
 * Tells when a hero in auto mode gets nowhere, either pressing against one spot or walking round
 * one post without gain. Update feeds both checks, which add up time and distance between calls,
 * so it has to run steadily.
 */
#include "Game/Battle/Wavering.h"
#include "Game/Battle/Player.h"
#include "Game/Common/TimeManager.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/UserCurrency/CargoHold.h"

namespace Vantrel {

void Wavering::Update(const Player& hero) {
    Stray(hero);
    Tread(hero);
}
bool Wavering::IsStuck() const {
    constexpr float patience = 6;
    return _treadTime > patience;
}
bool Wavering::IsAstray() const { return TimeManager::CurTime() < _astrayUntil; }
void Wavering::Tread(const Player& hero) {
    constexpr float step = 1, patience = 1.5f, resolve = 4;
    bool isTreading = hero.IsAutoModeState() && hero.IsMoving() && Distance(_place, hero.CurPosition()) < step;
    // The mark stays put while he treads, so small steps add up and he is free once he is 1 away
    // from it.
    if (!isTreading) _place = hero.CurPosition();
    _treadTime = isTreading ? _treadTime + TimeManager::DeltaTime() : 0;
    _resolve = _treadTime > patience ? resolve : std::max(_resolve - TimeManager::DeltaTime(), 0.f);
}
void Wavering::Stray(const Player& hero) {
    constexpr float around = 12, far = 40, patience = 12, resolve = 10;
    const Vector3 here = hero.CurPosition();
    const float now = TimeManager::CurTime();
    _strayed += Distance(std::exchange(_last, here), here);
    const int64_t gain = CargoHold::CurCargo() + GlobalEventManager::GetEventAccumulativeCount(E_GlobalEventType::Kill, 0);
    if (std::exchange(_gain, gain) != gain || hero.CurrentStateKey() == E_UnitState::AutoMode_Attack) _postedAt = now, _strayed = 0;
    const bool isRoundIt = hero.IsAutoModeState() && Distance(_post, here) < around;
    if (isRoundIt && now < _postedAt + patience) return;
    if (isRoundIt && _strayed > far) _astrayUntil = now + resolve;
    // The post moves when he leaves its circle or after 12 without gain: 45 walked by then sends
    // him astray for 10, 30 does not.
    _post = here, _postedAt = now, _strayed = 0;
}

} // namespace Vantrel
