#pragma once
#include "Engine/Animation/Animator.h"
#include "Game/Types/Names.h"

namespace Vantrel {

// Who can be carried by a jump pad.
class IShortCutUsable {
public:
    virtual Vector3 CurPosition() const = 0;
    virtual bool IsShortCutUsable() const = 0; // not while another pad carries him
    virtual Vector3 LookVector_Smooth() const = 0;
    virtual void SetLookVector_Smooth(const Vector3& direction) = 0;
    virtual void ForceMove(const Vector3& dest) = 0;
    virtual Routine CO_ApproachingToShortCutStartPos(Vector3 startPos, float duration) = 0;
    virtual void PrepareUsingShortCut(const Vector3& lookingPoint, int32_t playAnimHash) = 0;
    virtual void FinishUsingShortCut() = 0;

protected:
    ~IShortCutUsable() = default;
};

} // namespace Vantrel
