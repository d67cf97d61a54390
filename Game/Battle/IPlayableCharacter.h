#pragma once
#include "Game/Common/Names.h"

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

} // namespace Vantrel
