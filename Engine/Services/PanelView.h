#pragma once
#include "Engine/Services/Panel.h"

namespace Engine {

// Shows a panel over everything, where somebody can see and tap it.
class PanelView {
public:
    static bool Show(const Panel& panel); // false in a run without a window
    static void Hide();
};

} // namespace Engine
