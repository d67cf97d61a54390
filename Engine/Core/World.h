#pragma once
#include "Engine/Core/SceneObject.h"

namespace Engine {

// The lists behind Scene, for the core's own files only.
struct World {
    static std::vector<SceneObject*> roots;
    static std::vector<Object*> doomed;         // destroyed in this frame
    static std::vector<Component*> waiting;     // for their Start
    static void MarkSweep(SceneObject* parent); // its list of children has a hole; none: the roots
};

} // namespace Engine
