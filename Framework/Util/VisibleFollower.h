#pragma once
#include "Engine/Core/SceneObject.h"

namespace Quorvel {

// Shows a list of objects with itself, a frame later, and hides them with itself at once.
class VisibleFollower : public Engine::Component {
public:
    void SetVisibleFollowers(bool visible);
    void OnEnable() override;
    void OnDisable() override;

private:
    Engine::Routine Co_Show();

    std::vector<Engine::Ref<Engine::SceneObject>> _followers;
    FIELDS(VisibleFollower, void, _followers)
};

} // namespace Quorvel
