/*
 * Plays a scale curve on its object when the button beside it is clicked. OnCreate keeps the
 * original scale and hooks up the click. Each step of the bounce is worked out from that kept
 * scale, so quick taps restart the swelling and do not add to it.
 */
#include "Framework/UI/v2/SimpleClickAnimation.h"
#include "Engine/Core/Time.h"

using namespace Engine;

namespace Quorvel {

COMPONENT(SimpleClickAnimation)

const Curve& SimpleClickAnimation::BasicCurve() {
    static const Curve curve{
        {{0, 1, 1.485121f, 1.485121f}, {0.2984212f, 1.200003f, 0.01557483f, 0.01557483f}, {1, 1, -0.5665656f, -0.5665656f}}};
    return curve;
}

void SimpleClickAnimation::OnCreate() {
    _orgScale = GetObject()->LocalScale();
    if (auto* place = RectTransform::Of(GetObject())) place->MovePivot({0.5f, 0.5f}); // it swells about its middle
    if (auto* button = GetComponent<Button>()) button->OnClick.Add(this, &SimpleClickAnimation::OnClickButton);
}
// OnDisable can stop a bounce halfway, so the scale is put back before the object shows again.
void SimpleClickAnimation::OnEnable() { GetObject()->SetLocalScale(_orgScale); }
void SimpleClickAnimation::OnDisable() { _bounce.Stop(); }

void SimpleClickAnimation::OnClickButton(Button*) {
    if (!GetObject()->IsActiveInHierarchy() || _style != EAnimationStyle::Bounce) return;
    _bounce.Stop();
    _bounce = StartRoutine(Co_Bounce());
}

Routine SimpleClickAnimation::Co_Bounce() {
    for (float timer = 0; timer < _duration; timer += Time::DeltaTime()) {
        GetObject()->SetLocalScale(_orgScale * _curve.Evaluate(timer / _duration));
        co_await NextFrame();
    }
    GetObject()->SetLocalScale(_orgScale);
}

} // namespace Quorvel
