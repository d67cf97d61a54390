/*
 * Stretches its rectangle once in Init, then shows and hides by switching its object; onClose is
 * neither kept nor called.
 */
#include "Game/UI/TouchBlockView.h"

namespace Vantrel {

COMPONENT(TouchBlockView)

void TouchBlockView::Init() {
    _rectMain->Stretch();
    Hide();
}
void TouchBlockView::Show(std::function<void()>, const Args&) { GetObject()->SetActive(true); }
void TouchBlockView::Hide() { GetObject()->SetActive(false); }

} // namespace Vantrel
