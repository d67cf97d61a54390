#pragma once
#include "Engine/Core/SceneObject.h"
#include "Game/Types/Names.h"

namespace Vantrel {

// A widget on a sign in the world that moves aside, rather than leave the screen, as far as it still hangs over its middle.
class StaysInView : public Component {
public:
    void LateUpdate() override;
};

} // namespace Vantrel
