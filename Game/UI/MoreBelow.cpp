/*
 * Fades the sign by how much of the list still lies below the view, less the blank at its end.
 */
#include "Game/UI/MoreBelow.h"
#include "Engine/Canvas/Canvas.h"
#include "Engine/Canvas/ScrollRect.h"
#include "Engine/Math/Mathf.h"

namespace Vantrel {

COMPONENT(MoreBelow)

void MoreBelow::LateUpdate() {
    auto* list = GetObject()->GetComponentInParent<ScrollRect>();
    float hidden = list->Content()->Height() - list->Viewport()->Height();
    constexpr float fading = 40;
    // With 200 hidden, position 0.35 leaves 70 below; minus 50 blank that is 20 of 40, so half
    // visible.
    GetComponent<CanvasGroup>()->SetAlpha(hidden > 0 ? Clamp01((list->VerticalPosition() * hidden - _blank) / fading) : 0);
}

} // namespace Vantrel
