/*
 * Defines a pad as one fixed flight with open points: the base holds the contact handling, the
 * routine and the tunable curves, and derived pads answer where the flight starts, ends and looks.
 * One kind reads these from scene objects at each call, so they can move in mid flight. The other
 * works them out when a user enters and keeps them. The zone component only passes contacts up to
 * its pad.
 */
#pragma once
#include "Engine/Animation/Animator.h"
#include "Engine/Physics/Collider.h"
#include "Framework/Util/BehaviourBase.h"
#include "Game/DivadaVadad/IShortCutUsable.h"

namespace Vantrel {

// A jump pad: whoever steps onto it is drawn to its start and flies to its end.
class ShortCutObjectBase : public BehaviourBase {
public:
    void OnContactBegin(Collider* other) override;
    // Starts the move at once, without the null and usability checks that OnContactBegin makes
    // first.
    void ShortCutMove(IShortCutUsable* target);

protected:
    // Read again at each step of the flight, so an override must have its answer once
    // OnStartShortCutMove has run.
    virtual Vector3 StartPoint() const = 0;
    virtual Vector3 EndPoint() const = 0;
    virtual Vector3 LookingPoint() const = 0;
    virtual const Curve& XZCurve() const { return _xzCurve; }
    virtual const Curve& YCurve() const { return _yCurve; }
    // Multiplied by JumpAmount() and added to the height; if it doesn't come back to 0 at its end,
    // the landing shows a snap.
    virtual const Curve& JumpCurve() const { return _jumpCurve; }
    virtual float JumpAmount() const { return _jumpAmount; }
    virtual float ApproachStartPosDuration() const { return _approachStartPosDuration; }
    virtual float MoveDuration() const { return _moveDuration; }
    virtual int32_t PlayAnimHash() const { return Animator::Hash(_playAnimStateName); }
    virtual void OnStartShortCutMove(IShortCutUsable* /*target*/) {}

private:
    Routine Co_Move(Ref<IShortCutUsable> target);

    Curve _xzCurve, _yCurve, _jumpCurve;
    float _jumpAmount = 0, _approachStartPosDuration = 0.1f, _moveDuration = 1;
    std::string _playAnimStateName;
    FIELDS(ShortCutObjectBase, void, _xzCurve, _yCurve, _jumpCurve, _jumpAmount, _approachStartPosDuration, _moveDuration,
           _playAnimStateName)
};

// From one point to another.
class ShortCutObject : public ShortCutObjectBase {
public:
    // A flight under way bends towards the new point.
    void SetEndPoint(const Vector3& point) { _tf_EndPoint->SetPosition(point); }
    SceneObject* Zone() const { return _zone.Get(); } // what the hero steps into
    Vector3 StartPoint() const override { return _tf_StartPoint->Position(); }
    Vector3 EndPoint() const override { return _tf_EndPoint->Position(); }

protected:
    Vector3 LookingPoint() const override { return _tf_LookingPoint->Position(); }
    void OnStartShortCutMove(IShortCutUsable* target) override;

private:
    Ref<SceneObject> _tf_StartPoint, _tf_EndPoint, _tf_LookingPoint, _zone;
    FIELDS(ShortCutObject, ShortCutObjectBase, _tf_StartPoint, _tf_EndPoint, _tf_LookingPoint, _zone)
};

// From anywhere on one edge to the same place on another.
class ShortCutLineObject : public ShortCutObjectBase {
public:
    // The ends belong together by letter: A leads to A and B to B, so swapping just one pair
    // crosses the paths.
    void SetEdges(const Vector3& startA, const Vector3& startB, const Vector3& endA, const Vector3& endB);
    Vector3 GetEndPos(const Vector3& enteringPlayerPos) const;
    // The points a and b must differ, since the direction is divided by their distance.
    static Vector3 GetClosestPointOnLineSegment(const Vector3& a, const Vector3& b, const Vector3& c);

protected:
    Vector3 StartPoint() const override { return _startPoint; }
    Vector3 EndPoint() const override { return _endPoint; }
    Vector3 LookingPoint() const override { return _endPoint; }
    void OnStartShortCutMove(IShortCutUsable* target) override;

private:
    Ref<SceneObject> _tf_StartPoint_A, _tf_StartPoint_B, _tf_EndPoint_A, _tf_EndPoint_B;
    // Set as a user enters, then read by the routine until the landing.
    Vector3 _startPoint, _endPoint;
    FIELDS(ShortCutLineObject, ShortCutObjectBase, _tf_StartPoint_A, _tf_StartPoint_B, _tf_EndPoint_A, _tf_EndPoint_B)
};

// The part of a pad that meets the hero, when it is another object than the pad's own.
class ShortCutZone : public BehaviourBase {
public:
    void OnContactBegin(Collider* other) override;
};

} // namespace Vantrel
