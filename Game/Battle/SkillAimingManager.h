/*
 * Splits an aiming mark into a base that knows its lifetime and its pool, and a ground view that
 * knows how size and direction look. Callers get one from SkillAimingManager, steer it through the
 * skill aiming calls and need not destroy it: the timer or a cancel returns it for the next use.
 */
#pragma once
#include "Engine/Core/Enum.h"
#include "Engine/Core/SceneObject.h"
#include "Framework/Util/BehaviourBase.h"
#include "Framework/Util/Repository/IPoolObject.h"
#include "Game/Battle/IPlayableCharacter.h"
#include "Game/Common/GameTimer.h"

namespace Vantrel {

ENUM(E_SkillAimingType, Unknown = 0, Circle = 1, Straight = 2)

// Shows in the world where a skill is aimed. It goes back to its pool when its time is over on the game's clock, or the aim is dropped.
class SkillAimingViewBase : public BehaviourBase, public IPoolObject, public ISkillAimAble {
public:
    // Call it after the view was taken from the pool, since OnGet() stops the timer.
    void StartLifeTime(float seconds); // -1: until somebody returns it
    void ReturnPool();

    virtual float Width() const = 0;
    virtual void SetWidth(float width) = 0;
    virtual float Height() const = 0;
    virtual void SetHeight(float height) = 0;
    virtual void ApplyLookVector(const Vector3& direction) = 0;
    // Turns the angle into a flat direction and leaves the turning to ApplyLookVector().
    void SetLookVectorRadian(float radian);

    void SetOwnPool(IPoolBase* pool) override { _ownPool = pool; }
    IPoolBase* OwnPool() override { return _ownPool; }
    void OnGenerate() override;
    void OnGet() override;
    void OnReturn() override;
    void OnTerminate() override;
    void Update() override;

private:
    GameTimer _lifetimeTimer;
    // Not owned; ReturnPool() logs an error and does nothing while it is null.
    IPoolBase* _ownPool = nullptr;
};

// The one that lies on the ground.
class FieldSkillAimingView : public SkillAimingViewBase {
public:
    // Read back from the scale itself, so there is no second copy to keep in step. Height is the z
    // scale, as the mark lies flat.
    float Width() const override { return _scaler->LocalScale().x; }
    void SetWidth(float width) override;
    float Height() const override { return _scaler->LocalScale().z; }
    void SetHeight(float height) override;
    void ApplyLookVector(const Vector3& direction) override;

    void BeginSkillAiming(const SkillAimingStatus& status) override;
    // Only the direction follows the aim. The position stays as BeginSkillAiming() set it, apart
    // from what a parent adds by moving.
    void UpdateSkillAiming(const SkillAimingStatus& status) override { SetLookVectorRadian(status.Radian); }
    // Finishing leaves the mark in place; it goes with its lifetime or when somebody returns it.
    void FinishSkillAiming(const SkillAimingStatus&) override {}
    // The same way back that the timer's alarm takes.
    void CancelSkillAiming() override { ReturnPool(); }

private:
    Ref<SceneObject> _scaler;
    FIELDS(FieldSkillAimingView, void, _scaler)
};

// Hands them out by their shape.
class SkillAimingManager {
public:
    static constexpr const char* PATH_SKILLAIMINGVIEW_CIRCLE = "DivadaVadad/Skill/SkillAimingView/SkillAimingView_Circle";
    static constexpr const char* PATH_SKILLAIMINGVIEW_STRAIGHT = "DivadaVadad/Skill/SkillAimingView/SkillAimingView_Straight";

    static void Init();
    static void Release();

    // The number after the status is a lifetime here, not a width: 5 means five seconds at size 1
    // by 1. The sized overload has no defaults, so it needs all six arguments.
    static SkillAimingViewBase* ShowAimingView(E_SkillAimingType type, const SkillAimingStatus& status, float lifetime = -1,
                                               SceneObject* parent = nullptr) {
        return ShowAimingView(type, status, 1, 1, lifetime, parent);
    }
    static SkillAimingViewBase* ShowAimingView(E_SkillAimingType type, const SkillAimingStatus& status, float width, float height,
                                               float lifetime, SceneObject* parent);
};

} // namespace Vantrel
