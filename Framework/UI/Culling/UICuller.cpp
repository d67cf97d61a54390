/*
 * Tests whether a rectangle overlaps its viewport and reports only changes. LateUpdate passes the
 * result to ChangeVisible, which calls OnChangeVisible when it differs from the last one, before
 * OnLateUpdate runs.
 */
#include "Framework/UI/Culling/UICuller.h"

using namespace Engine;

namespace Quorvel {

Rect UICullingHelper::GetWorldRect(const RectTransform* rect) {
    auto corners = rect->WorldCorners();
    return {corners[0].x, corners[0].y, corners[2].x - corners[0].x, corners[2].y - corners[0].y};
}
bool UICullingHelper::CalculateVisibility(const RectTransform* rect, const RectTransform* viewport) {
    if (!rect || !viewport) return false;
    Rect a = GetWorldRect(rect), b = GetWorldRect(viewport);
    if (a.width <= 0 || a.height <= 0 || b.width <= 0 || b.height <= 0) return false;
    // The comparisons are strict, so rectangles that only touch do not overlap: 0 to 10 beside 10
    // to 20 is unseen.
    return a.x < b.Max().x && b.x < a.Max().x && a.y < b.Max().y && b.y < a.Max().y;
}
void UICullingHelper::CheckVisibility(const RectTransform* rect, const RectTransform* viewport, std::function<void(bool)> callback) {
    callback(CalculateVisibility(rect, viewport));
}

void UICuller::ChangeVisible(bool visible) {
    if (visible == _isVisible) return;
    _isVisible = visible;
    OnChangeVisible(visible);
}
void UICuller::LateUpdate() {
    ChangeVisible(UICullingHelper::CalculateVisibility(RTF(), Viewport()));
    OnLateUpdate();
}

} // namespace Quorvel
