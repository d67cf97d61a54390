#include "Engine/Core/Scene.h"
#include "Framework/Core/App.h"

namespace Quorvel {

using namespace Engine;

// Nobody else's object, so nothing but the app's end stops what runs on it.
static Component* Host() {
    static Ref<Component> host;
    if (!host) {
        SceneObject* object = SceneObject::Create("AppRoutines");
        Scene::Keep(object);
        host = object->AddComponent<Component>();
    }
    return host.Get();
}

RoutineHandle App::Coroutine(Routine routine) { return Host()->StartRoutine(std::move(routine)); }

void App::SwapCoroutine(RoutineHandle& slot, Routine routine) {
    ReleaseCoroutine(slot);
    if (routine) slot = Coroutine(std::move(routine));
}
void App::ReleaseCoroutine(RoutineHandle& slot) {
    slot.Stop();
    slot = {};
}

} // namespace Quorvel
