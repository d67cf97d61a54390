/*
 * Passes the contacts of a zone on to its owner's callbacks, but only between Init and Release and
 * only for objects on the Player layer.
 */
#include "Game/DivadaVadad/InteractionPlace.h"
#include "Engine/Physics/Layers.h"

namespace Vantrel {

COMPONENT(InteractionPlace)

void InteractionPlace::Init(std::function<void()> onEnter, std::function<void()> onExit) {
    _onPlayerEnter = std::move(onEnter);
    _onPlayerExit = std::move(onExit);
    _targetLayer = Layers::Find("Player");
    _isInit = true;
}
void InteractionPlace::Release() {
    _onPlayerEnter = _onPlayerExit = nullptr;
    _isInit = false;
}
void InteractionPlace::SetIsEnable(bool isEnable) {
    _isEnable = isEnable;
    _col->SetEnabled(isEnable);
}

// The layer is looked up in Init and is -1 until then, hence the test of _isInit first.
bool InteractionPlace::Counts(Collider* other) const { return _isInit && other->GetObject()->Layer() == _targetLayer; }
void InteractionPlace::OnContactBegin(Collider* other) {
    // The copy outlives a Release made from within the callback.
    if (auto enter = _onPlayerEnter; enter && Counts(other)) enter();
}
void InteractionPlace::OnContactEnd(Collider* other) {
    if (auto exit = _onPlayerExit; exit && Counts(other)) exit();
}

} // namespace Vantrel
