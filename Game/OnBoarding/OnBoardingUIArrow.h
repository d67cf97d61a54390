#pragma once
#include "Engine/Canvas/Canvas.h"
#include "Engine/Canvas/Controls.h"
#include "Framework/Util/BehaviourBase.h"
#include "Game/Types/OnBoardingTypes.h"
#include <optional>

namespace Vantrel {

// Points at what is to be tapped next, while the tutorial is at its step. It stands in a view's template, or is the one that screens
// borrow: OnBoardingManager::SetUIArrow. It points from above, or wherever else it hides none of the view's words; all of it is in the
// picture.
class OnBoardingUIArrow : public BehaviourBase {
public:
    void UpdateTutoProgress(E_TutoProgress progress);
    void SetConditionProcess(E_TutoProgress progress); // and shows it, unless it is None
    void Hide() { SetConditionProcess(E_TutoProgress::None); }
    void SetRotation(float x, float y, float z) { _arrowRotObject->SetLocalRotation(Quaternion::Euler(x, y, z)); }
    void SetSortingOrder(int order) { _canvas->SetSortingOrder(order); }
    void SetHasOwnOrder(bool hasOwnOrder) { _canvas->SetEnabled(hasOwnOrder); } // or that of its place among the screens

    void OnCreate() override;
    void OnDestroy() override;
    void LateUpdate() override;

private:
    struct Way {
        Vector2 shift;
        float turn = 0; // degrees: 180 from below, 90 from the left, 270 from the right
    };

    struct Around;

    void PointAt(Control& target, const SceneObject& screen);
    Around LookAround(const Control& target, const SceneObject& screen) const;
    static std::vector<Way> WaysTo(const Around& around, float x, float roomAbove);
    void Turn(const Way& way);
    static Rect AreaOf(const Way& way);

    E_TutoProgress _targetProgress{};
    Ref<SceneObject> _arrowRotObject;
    Ref<Canvas> _canvas;
    FIELDS(OnBoardingUIArrow, void, _targetProgress, _arrowRotObject, _canvas)

    std::optional<Way> _way;
    Ref<Control> _target; // for which it was chosen
    double _nextLook = 0;
};

} // namespace Vantrel
