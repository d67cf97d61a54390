/*
 * Moves a free body by its speed and spin under gravity, and lets it bounce, rub and settle when a
 * ray finds ground below.
 */
#include "Engine/Physics/Body.h"
#include "Engine/Core/Time.h"
#include "Engine/Physics/Physics.h"
#include <cmath>

namespace Engine {

COMPONENT(Body)

void Body::SetFree(bool isFree) {
    _isFree = isFree;
    if (!isFree) _speed = _spin = {};
}

void Body::Update() {
    constexpr float Gravity = 20, Bounce = 0.3f, Softest = 1.5f, Rubbing = 8;
    if (!_isFree) return;
    float seconds = Time::DeltaTime();
    _speed.y -= Gravity * seconds;
    Vector3 place = GetObject()->Position() + _speed * seconds;
    GetObject()->SetRotation(Quaternion::Euler(_spin * seconds) * GetObject()->Rotation());
    RayHit ground;
    // The ray starts 1 above the new place, so ground is still found when a fast fall has sunk a
    // little below it.
    if (_speed.y < 0 && Physics::Raycast(place + Vector3::Up, {0, -1, 0}, 1 + _radius, Layers::Mask(_ground), &ground)) {
        place.y = ground.point.y + _radius;
        // Landing at -5 leaves at 1.5; at -1.5 or slower it stops.
        _speed.y = _speed.y < -Softest ? -_speed.y * Bounce : 0;
        float left = std::exp(-Rubbing * seconds);
        _speed.x *= left, _speed.z *= left;
        _spin = _spin * left;
    }
    GetObject()->SetPosition(place);
}

} // namespace Engine
