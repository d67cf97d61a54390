#pragma once
#include "Engine/Core/SceneObject.h"
#include "Game/Types/Names.h"

namespace Vantrel {

// The map of the world, as the rest of the game knows it.
class MinimapManager {
public:
    static void Init() {}
    static void Release() {}
    static void Remap(SceneObject* playerTrans, SceneObject* worldCenterPoint); // whom it follows, and what lies in its middle
    static void ShowMinimap();
};

} // namespace Vantrel
