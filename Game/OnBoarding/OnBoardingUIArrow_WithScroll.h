#pragma once
#include "Engine/Canvas/ScrollRect.h"
#include "Game/Types/OnBoardingTypes.h"

namespace Vantrel {

// Points at a widget in a list while the tutorial is at its step; while that is scrolled out of sight, it hints at
// scrolling there.
class OnBoardingUIArrow_WithScroll : public Component {
public:
    using Needs = RectTransform;
    void PointAt(E_TutoProgress progress, RectTransform* target);
    void Update() override;

private:
    E_TutoProgress _targetProgress{};
    Ref<RectTransform> _targetScrollRect, _onboardingTarget;
    Ref<SceneObject> _GO_ScrollArrow, _GO_Arrow;
    Vector3 _guideArrow_Offset;
    FIELDS(OnBoardingUIArrow_WithScroll, void, _targetProgress, _targetScrollRect, _onboardingTarget, _GO_ScrollArrow, _GO_Arrow,
           _guideArrow_Offset)
};

} // namespace Vantrel
