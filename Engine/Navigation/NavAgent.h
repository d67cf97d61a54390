#pragma once
#include "Engine/Core/SceneObject.h"

namespace Engine {

// Walks its object over the mesh: to a destination, or by single steps. Switched off it has no path and can be placed anywhere; switched on
// it stands on the nearest ground. An object that somebody else moves takes its agent along. Agents on their way keep out of each other.
class NavAgent : public Component {
public:
    static constexpr int UpdateOrder = 1000; // when everybody has said where to go

    float Radius() const { return _radius; }
    float Speed() const { return _speed; }
    void SetSpeed(float speed) { _speed = speed; } // at once; 0 halts
    void SetAcceleration(float acceleration) { _acceleration = acceleration; }
    void SetAngularSpeed(float degrees) { _angularSpeed = degrees; } // a second; 0: it never turns the body
    float StoppingDistance() const { return _stoppingDistance; }
    void SetStoppingDistance(float distance) { _stoppingDistance = distance; }

    void SetDestination(const Vector3& destination); // the path exists from the agent's next step on, and is pending until then
    Vector3 Destination() const;                     // its own position without a path
    void ResetPath();
    bool HasPath() const { return _way == Way::Walking; } // no longer when it has arrived
    bool IsPathPending() const { return _way == Way::Pending; }
    float RemainingDistance() const; // along the path; 0 without one
    // Within the stopping distance, with no path pending, and standing.
    bool HasArrived() const;

    bool IsStopped() const { return _isStopped; }
    void SetStopped(bool isStopped) { _isStopped = isStopped; } // keeps its path
    const Vector3& Velocity() const { return _velocity; }       // exactly zero when it stands
    void SetVelocity(const Vector3& velocity) { _velocity = velocity; }

    bool IsOnMesh() const;
    void Move(const Vector3& offset); // now and without a path; slides along edges

    void OnEnable() override;
    void Update() override;
    void OnDisable() override;

private:
    enum class Way { None, Pending, Walking };

    float _radius = 0.4f, _speed = 3.5f, _acceleration = 1000, _angularSpeed = 0, _stoppingDistance = 0;
    Way _way = Way::None;
    bool _isStopped = false;
    Vector3 _velocity, _destination;
    FIELDS(NavAgent, void, _radius, _speed, _acceleration, _angularSpeed, _stoppingDistance)
};

} // namespace Engine
