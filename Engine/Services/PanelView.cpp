#include "Engine/Services/PanelView.h"
#include "Engine/Core/Time.h"

namespace Engine {

bool PanelView::Show(const Panel&) { return false; }
void PanelView::Hide() {}

} // namespace Engine
