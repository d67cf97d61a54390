/*
 * Holds a single reference, so mounting another view replaces the first, and a late unmount of the
 * replaced one leaves the newer in place. A null is refused without clearing what is mounted.
 */
#include "Framework/UI/v2/AssignHelper.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/PerRun.h"

namespace Quorvel {

static Engine::PerRun<Engine::Ref<IClickEventable>> mounted;

bool AssignHelper::MountUI(IClickEventable* script) {
    if (!script) {
        Engine::Log::Error("[Quorvel.UIv2.AssignHelper.MountUI] UI 가 null 이거나 gameobject 가 null 입니다.");
        return false;
    }
    *mounted = script;
    return true;
}
void AssignHelper::UnmountUI(IClickEventable* script) {
    if (mounted->Get() == script) *mounted = nullptr;
}
IClickEventable* AssignHelper::MountedUI() { return mounted->Get(); }

} // namespace Quorvel
