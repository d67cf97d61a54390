#pragma once
#include "Engine/Core/SceneObject.h"
#include "Game/Types/Names.h"

namespace Vantrel {

// The map of the world, as the rest of the game knows it.
class MinimapManager {
public:
    static void Init() { _isInitialized = true; }
    static void Release() { _isInitialized = false; }
    static void Remap(SceneObject* playerTrans, SceneObject* worldCenterPoint); // whom it follows, and what lies in its middle
    static void ShowMinimap();

private:
    static inline bool _isInitialized = false;
};

} // namespace Vantrel
