#include "Engine/Core/SceneObject.h"

namespace Engine {

// Beside an effect that is switched on when something happens: when its screen is hidden it goes off, or it would play again with the
// screen's next coming.
class PlaysOnce : public Component {
public:
    void OnDisable() override { GetObject()->SetActive(false); }
};
COMPONENT(PlaysOnce)

} // namespace Engine
