#pragma once
#include "Engine/Math/Vector.h"
#include "Game/UserCurrency/StackableItemType.h"

namespace Vantrel {

// How goods look, sound and fly.
class StackableItemHelper {
public:
    // Of a kind's counter on the screen: whether gains fly into it, and from where.
    static bool Get_UseAbsorbFx(E_StackableItemType type);
    static void Set_UseAbsorbFx(E_StackableItemType type, bool isOn);
    static void SetSpreadPoint_FromUI(E_StackableItemType type, const Vector3& position);
};

} // namespace Vantrel
