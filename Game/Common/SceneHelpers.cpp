/*
 * Raises a model's cutoff from 0 on the game's clock once a wait is over, beginning anew with each
 * OnEnable.
 */
#include "Game/Common/SceneHelpers.h"
#include "Game/Common/TimeManager.h"
#include <algorithm>

namespace Vantrel {

COMPONENT(RotateFixer)
COMPONENT(DissolveAnimPlayer)

void DissolveAnimPlayer::OnEnable() {
    _pastTime = 0;
    _renderer->SetCutoff(0);
}
void DissolveAnimPlayer::Update() {
    if (_pastTime > _dissolveTime) return;
    _pastTime += TimeManager::DeltaTime();
    if (_pastTime < _waitTime) return;
    // Capped, so the last value does not depend on the frame's length.
    _pastTime = std::min(_pastTime, _dissolveTime);
    _renderer->SetCutoff((_pastTime - _waitTime) / _dissolveTime);
}

} // namespace Vantrel
