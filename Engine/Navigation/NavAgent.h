#pragma once
#include "Engine/Core/SceneObject.h"

namespace Engine {

// Walks its object over the mesh: to a destination, or by single steps. Switched off it has no path and can be placed anywhere; switched on
// it stands on the nearest ground. An object that somebody else moves takes its agent along. Agents on their way keep out of each other.
class NavAgent : public Component {
public:
    static constexpr int UpdateOrder = 1000; // when everybody has said where to go

    float Radius() const { return _radius; }
    void SetRadius(float radius) { _radius = radius; } // that others keep clear of; how near it comes to walls is the mesh's
    float Speed() const { return _speed; }
    void SetSpeed(float speed) { _speed = speed; } // at once; 0 halts
    void SetAcceleration(float acceleration) { _acceleration = acceleration; }
    void SetAngularSpeed(float degrees) { _angularSpeed = degrees; } // a second; 0: it never turns the body

    void SetDestination(const Vector3& destination); // while it is on; the path is pending until the agent's next step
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

    bool IsOnMesh() { return Locate(); }
    void Move(const Vector3& offset); // now and without a path; slides along edges
    bool Follow(const Vector3& goal, float length); // now so far along the way there; true when it has arrived

    void OnEnable() override;
    void Update() override;
    void OnDisable() override;

private:
    enum class Way { None, Pending, Walking };

    bool Locate(); // finds its ground again when somebody else moved it
    void Plan();
    void Step(float seconds);
    Vector3 KeepApart(const Vector3& direction, float most) const;
    void Place(const Vector3& position);

    float _radius = 0.4f, _speed = 3.5f, _acceleration = 1000, _angularSpeed = 0, _stoppingDistance = 0;
    FIELDS(NavAgent, void, _radius, _speed, _acceleration, _angularSpeed, _stoppingDistance)

private:
    int _number = -1; // in the order of coming: decides what is left to chance, the same in every run
    Way _way = Way::None;
    bool _isStopped = false;
    Vector3 _velocity, _destination;

    uint32_t _polygon = 0; // on which it stands; 0: off the mesh
    int _load = -1;        // of the mesh that has the polygon
    Vector3 _position;     // where its object was when it found the polygon
    Vector3 _foot;         // the point of the polygon that belongs to it

    std::vector<Vector3> _corners; // still ahead, the destination first
    Vector3 _plannedFor;           // the destination when they were found
    int _plannedVersion = 0, _plannedFrame = 0;
    float _waiting = 0; // seconds beside a destination on which somebody else stands
};

} // namespace Engine
