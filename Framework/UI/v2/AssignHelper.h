#pragma once
#include "Framework/UI/v2/UIBase.h"

namespace Quorvel {

// Keeps the one view that tools are working on.
class AssignHelper {
public:
    static bool MountUI(IClickEventable* script);
    static void UnmountUI(IClickEventable* script); // if it is that one
    static IClickEventable* MountedUI();
};

} // namespace Quorvel
