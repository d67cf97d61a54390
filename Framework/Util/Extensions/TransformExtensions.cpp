/*
 * Maps anchor and pivot choices to fractions of a rectangle by arithmetic on the enumerations'
 * numbers.
 */
#include "Framework/Util/Extensions/TransformExtensions.h"

using namespace Engine;

namespace Quorvel {

// The nine points line by line, as both enumerations count them
static Vector2 Point(int index) { return {float(index / 3) / 2, 1 - float(index % 3) / 2}; }

void SetAnchor(RectTransform* rect, AnchorType type) {
    // Points run down each column, left to right: 5 is x 0.5, y 0. Each stretch group must begin
    // at a multiple of 3, so that line goes 0, 0.5, 1 through it.
    int index = int(type);
    float line = float(index % 3) / 2;
    if (index <= int(AnchorType::RightBottom))
        rect->SetAnchors(Point(index), Point(index));
    else if (index <= int(AnchorType::RightStretch))
        rect->SetAnchors({line, 0}, {line, 1});
    else if (index <= int(AnchorType::BottomStretch))
        rect->SetAnchors({0, 1 - line}, {1, 1 - line});
    else
        rect->SetAnchors({0, 0}, {1, 1});
}
void SetAnchor(RectTransform* rect, const Rect& part) { rect->SetAnchors(part.Min(), part.Max()); }
void SetPivot(RectTransform* rect, PivotType type) { rect->SetPivot(Point(int(type))); }

} // namespace Quorvel
