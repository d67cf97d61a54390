#pragma once
#include "Engine/Math/Vector.h"
#include "Game/Common/Names.h"

namespace Vantrel {

// The counter of experience on the screen.
class ExpHUD {
public:
    static void Set_UseAbsorbFx(bool isOn); // whether gains fly into it
    static void SetSpreadPoint_FromUI(const Vector3& position);
};

} // namespace Vantrel
