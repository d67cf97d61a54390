#include "Game/Common/CullableDetector.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Rendering/Camera.h"

namespace Vantrel {

COMPONENT(CullableDetector)

// From the eye down to the lowest land that the picture shows, and a little more on all sides, so that nobody sees them wake.
void CullableDetector::LateUpdate() {
    const Camera* camera = Camera::Main();
    if (!camera) return;
    constexpr float margin = 3, flattest = 0.05f;
    float half = std::tan(camera->VerticalField() * Deg2Rad / 2), aspect = float(camera->PixelWidth()) / float(camera->PixelHeight());
    float height = GetObject()->Position().y, down = -GetObject()->Forward().y, slope = GetObject()->Up().y * half;
    float nearest = height / std::max(down + slope, flattest), farthest = std::min(height / std::max(down - slope, flattest), camera->Far);
    float side = half * aspect * farthest + margin, top = half * farthest + margin, bottom = half * nearest + margin;
    _collider->SetSize({2 * side, top + bottom, farthest + margin});
    _collider->SetCenter({0, (top - bottom) / 2, (farthest + margin) / 2});
}
void CullableDetector::OnContactBegin(Collider* other) {
    if (auto* sleeper = other->GetObject()->GetComponent<ICullable>()) sleeper->OnEnter();
}
void CullableDetector::OnContactEnd(Collider* other) {
    if (auto* sleeper = other->GetObject()->GetComponent<ICullable>()) sleeper->OnExit();
}

} // namespace Vantrel
