/*
 * Offers one-call setters for a rectangle's anchors, pivot and stretching, and for a graphic's
 * opacity.
 */
#pragma once
#include "Engine/Canvas/Graphic.h"

namespace Quorvel {

// Values 0 to 8 count down one column before the next, as column * 3 + row: CenterBottom is 1 * 3
// + 2 = 5. PivotType uses the same nine numbers.
ENUM(AnchorType, LeftTop = 0, LeftMiddle = 1, LeftBottom = 2, CenterTop = 3, CenterMiddle = 4, CenterBottom = 5, RightTop = 6,
     RightMiddle = 7, RightBottom = 8, LeftStretch = 9, CenterStretch = 10, RightStretch = 11, TopStretch = 12, MiddleStretch = 13,
     BottomStretch = 14, FullStretch = 15)
ENUM(PivotType, LeftTop = 0, LeftMiddle = 1, LeftBottom = 2, CenterTop = 3, CenterMiddle = 4, CenterBottom = 5, RightTop = 6,
     RightMiddle = 7, RightBottom = 8)

// Presets for rectangles: only the anchors change, or only the pivot.
void SetAnchor(Engine::RectTransform* rect, AnchorType type);
void SetAnchor(Engine::RectTransform* rect, const Engine::Rect& part);
void SetPivot(Engine::RectTransform* rect, PivotType type);
// The rectangle must not be null; SetAlpha below tolerates a missing or destroyed graphic.
inline void SetFullStretch(Engine::RectTransform* rect) { rect->Stretch(); }

inline void SetAlpha(Engine::Graphic* graphic, float alpha) {
    if (graphic && graphic->Exists()) graphic->SetAlpha(alpha);
}

} // namespace Quorvel
