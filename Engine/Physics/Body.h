#pragma once
#include "Engine/Core/SceneObject.h"
#include <string>

namespace Engine {

// A loose thing: held where it is until somebody sets it free. Then it flies, tumbles, bounces once and lies on the ground. It meets nothing
// else.
class Body : public Component {
public:
    bool IsFree() const { return _isFree; }
    void SetFree(bool isFree); // held again, it stands still
    void Push(const Vector3& impulse) { _speed += impulse; }
    const Vector3& Speed() const { return _speed; }
    const Vector3& Spin() const { return _spin; }
    void SetSpin(const Vector3& spin) { _spin = spin; } // degrees a second

    void Update() override;

private:
    bool _isFree = false;
    float _radius = 0.2f;
    std::string _ground = "Ground"; // the layer on which it comes to rest
    FIELDS(Body, void, _isFree, _radius, _ground)
    Vector3 _speed, _spin;
};

} // namespace Engine
