/*
 * Enabling starts a routine that waits one frame before it activates the followers; disabling
 * stops that routine first, so a pending show cannot undo the hide.
 */
#include "Framework/Util/VisibleFollower.h"

using namespace Engine;

namespace Quorvel {

COMPONENT(VisibleFollower)

void VisibleFollower::SetVisibleFollowers(bool visible) {
    for (const Ref<SceneObject>& follower : _followers)
        if (follower) follower->SetActive(visible);
}
void VisibleFollower::OnEnable() { StartRoutine(Co_Show()); }
void VisibleFollower::OnDisable() {
    StopAllRoutines();
    SetVisibleFollowers(false);
}
Routine VisibleFollower::Co_Show() {
    co_await NextFrame();
    SetVisibleFollowers(true);
}

} // namespace Quorvel
