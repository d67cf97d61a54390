#pragma once
#include "Engine/Math/Vector.h"

namespace Engine {

// What an animation lays over a thing's own place: it turns (degrees: forward, to the right, over to the left), moves, stretches and fades.
struct PartPose {
    Vector3 turn, move, size{1, 1, 1};
    float opacity = 1;
    bool operator==(const PartPose&) const = default;
};

// A thing that clips can move: widgets of the canvas are. It keeps the pose beside its own place, and shows it with all that hangs below.
class IPosable {
public:
    virtual void SetPose(const PartPose& pose) = 0;

protected:
    ~IPosable() = default;
};

} // namespace Engine
