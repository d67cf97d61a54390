#include "Game/OnBoarding/OnBoardingUIArrow_WithScroll.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Start/GameStarter.h"

namespace Vantrel {

COMPONENT(OnBoardingUIArrow_WithScroll)

void OnBoardingUIArrow_WithScroll::Update() {
    if (!GameStarter::LoadFinished()) return;
    bool isItsStep = OnBoardingManager::TutoProgress() == _targetProgress, isInView = false;
    if (isItsStep) {
        Rect view = _targetScrollRect->WorldRect();
        Vector3 target = _onboardingTarget->GetObject()->Position();
        isInView = target.y >= view.y && target.y <= view.y + view.height;
        _GO_Arrow->SetPosition(target + _guideArrow_Offset);
    }
    _GO_ScrollArrow->SetActive(isItsStep && !isInView);
    _GO_Arrow->SetActive(isItsStep && isInView);
}

} // namespace Vantrel
