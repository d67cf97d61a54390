#pragma once
#include "Game/Types/Names.h"

namespace Vantrel {

// Whom a joystick steers.
class IPlayableCharacter {
public:
    virtual void BeginControl() = 0;
    virtual void FinishControl() = 0;
    virtual void UpdateMoveFactor(float radian, float factor) = 0; // radian: from the screen's top to its right; factor: 0 to 1
    virtual void FinishMoveFactor() = 0;                           // the thumb is back in the middle, or gone

protected:
    ~IPlayableCharacter() = default;
};

// Where the player aims a skill.
struct SkillAimingStatus {
    Vector3 WorldPosition;
    float Radian = 0; // on the screen: 0 is up, growing clockwise
    float Factor = 0; // how far the thumb is drawn, up to 1
};

// Hears how a skill is aimed.
class ISkillAimAble {
public:
    virtual void BeginSkillAiming(const SkillAimingStatus& status) = 0;
    virtual void UpdateSkillAiming(const SkillAimingStatus& status) = 0;
    virtual void FinishSkillAiming(const SkillAimingStatus& status) = 0;
    virtual void CancelSkillAiming() = 0;

protected:
    ~ISkillAimAble() = default;
};

} // namespace Vantrel
