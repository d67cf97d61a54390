/*
 * Shows one of two arrows while the tutorial is at the step given to PointAt: the guide arrow on
 * the target while that lies within the scroll view's height, otherwise an arrow at the edge
 * beyond which it lies.
 */
#include "Game/OnBoarding/OnBoardingUIArrow_WithScroll.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/OnBoarding/OnBoardingUIArrow.h"
#include "Game/Types/GameScene.h"

namespace Vantrel {

COMPONENT(OnBoardingUIArrow_WithScroll)

void OnBoardingUIArrow_WithScroll::PointAt(E_TutoProgress progress, RectTransform* target) {
    _targetProgress = progress;
    _onboardingTarget = target;
    // The guide arrow's own component gets the same step, so both conditions have to change
    // together.
    _GO_Arrow->GetComponent<OnBoardingUIArrow>()->SetConditionProcess(progress);
}
void OnBoardingUIArrow_WithScroll::Update() {
    if (!GameScene::IsReady()) return;
    bool isItsStep = _onboardingTarget && OnBoardingManager::TutoProgress() == _targetProgress;
    bool isInView = false;
    if (isItsStep) {
        Rect view = _targetScrollRect->WorldRect();
        Vector3 target = _onboardingTarget->GetObject()->Position();
        isInView = target.y >= view.y && target.y <= view.y + view.height;
        _GO_Arrow->SetPosition(target + _guideArrow_Offset);
        // Matters only out of view, where being over the bottom edge means being over the top one
        // too. With a view from 100 to 500, a target at 600 puts the arrow at 500, turned by 180
        // degrees; one at 50 puts it at 100, unturned.
        bool isAbove = target.y > view.y;
        _GO_ScrollArrow->SetPosition({view.x + view.width / 2, view.y + (isAbove ? view.height : 0), target.z});
        _GO_ScrollArrow->SetLocalRotation(Quaternion::Euler(0, 0, isAbove ? 180 : 0));
    }
    _GO_ScrollArrow->SetActive(isItsStep && !isInView);
    _GO_Arrow->SetActive(isItsStep && isInView);
}

} // namespace Vantrel
