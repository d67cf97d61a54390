#pragma once
#include "Engine/Canvas/RectTransform.h"

namespace Quorvel {

ENUM(EMatchMode, Width = 0, Height = 1, Expand = 2)

// Scales its rectangle into its parent, once, when it starts.
class UISimpleRectMatchScaler : public Engine::Component {
public:
    void Start() override;

private:
    EMatchMode _matchMode = EMatchMode::Expand;
    FIELDS(UISimpleRectMatchScaler, void, _matchMode)
};

// Turns for ever: the rays behind a reward.
class UISimpleRotation : public Engine::Component {
public:
    float RotationSpeed() const { return _rotationSpeed; }
    void SetRotationSpeed(float degreesPerSecond) { _rotationSpeed = degreesPerSecond; }
    void Update() override;

private:
    float _rotationSpeed = 0, _rot = 0;
    FIELDS(UISimpleRotation, void, _rotationSpeed)
};

} // namespace Quorvel
