/*
 * Adds sideways drags to the local rotation of the hero's skin: 10 across in a frame of 0.02 s at
 * speed 25 gives -5 about y.
 */
#include "Game/Battle/PreviewRotator.h"
#include "Engine/Core/Time.h"
#include "Game/Battle/PreviewPlayer.h"

namespace Vantrel {

COMPONENT(PreviewRotator)

void PreviewRotator::OnDrag(const Pointer& pointer) {
    SceneObject* hero = PreviewPlayer::Instance() ? PreviewPlayer::Instance()->TF_Rotator() : nullptr;
    if (hero) hero->SetLocalRotation(hero->LocalRotation() * Quaternion::Euler({0, -pointer.delta.x * Time::DeltaTime() * _rotSpeed, 0}));
}

} // namespace Vantrel
