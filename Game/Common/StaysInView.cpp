/*
 * Shifts a widget sideways in each LateUpdate to keep it on the screen, but no further than its
 * hold on the sign's middle allows.
 */
#include "Game/Common/StaysInView.h"
#include "Engine/Canvas/Canvas.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Platform/Screen.h"

namespace Vantrel {

COMPONENT(StaysInView)

void StaysInView::LateUpdate() {
    static constexpr float Margin = 12, Hold = 40;
    auto* rect = GetObject()->GetComponent<RectTransform>();
    const Canvas* canvas = rect->GetCanvas()->Root();
    SceneObject* sign = GetObject()->Parent();
    float middle = canvas->WorldToScreen(sign->Position()).x;
    float unit = (canvas->WorldToScreen(sign->ToWorld({100, 0, 0})).x - middle) / 100; // in pixels
    if (unit <= 0) return;
    float half = rect->Size().x / 2, room = Screen::Width() / unit, at = middle / unit;
    float aside = Clamp(at, Margin + half, std::max(room - Margin - half, Margin + half)) - at;
    // With half at 100 and the sign 30 units from the left edge, 82 would be needed, but 100 - 40
    // lets it go only 60.
    rect->SetAnchoredPosition({Clamp(aside, Hold - half, half - Hold), rect->AnchoredPosition().y});
}

} // namespace Vantrel
