#include "Game/OnBoarding/OnBoardingUIArrow.h"
#include "Engine/Platform/Screen.h"
#include "Framework/Util/ObjectUtil.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/UI/UIGroupManager.h"
#include <algorithm>

namespace Vantrel {

COMPONENT(OnBoardingUIArrow)

void OnBoardingUIArrow::OnCreate() {
    OnBoardingManager::OnChangeTutoProgress.Add(this, &OnBoardingUIArrow::UpdateTutoProgress);
    OnBoardingManager::OnChangeGoodsMissing.Add(this, &OnBoardingUIArrow::Refresh);
    Refresh(false);
}
void OnBoardingUIArrow::OnDestroy() {
    OnBoardingManager::OnChangeTutoProgress.Remove(this, &OnBoardingUIArrow::UpdateTutoProgress);
    OnBoardingManager::OnChangeGoodsMissing.Remove(this, &OnBoardingUIArrow::Refresh);
}
void OnBoardingUIArrow::Refresh(bool) { UpdateTutoProgress(OnBoardingManager::TutoProgress()); }
void OnBoardingUIArrow::UpdateTutoProgress(E_TutoProgress progress) {
    GetObject()->SetActive(progress != E_TutoProgress::None && progress == _targetProgress && !OnBoardingManager::AreGoodsMissing());
}
void OnBoardingUIArrow::SetTarget(E_TutoProgress progress) {
    _targetProgress = progress;
    UpdateTutoProgress(progress);
}

float OnBoardingUIArrow::MissingRoom() const {
    constexpr float Top = 148; // of the arrow, over the widget's middle
    auto* self = RectTransform::Of(GetObject());
    return std::max(0.f, Top - (Screen::SafeMax().y - self->ScreenCenter().y) / self->GetCanvas()->ScaleFactor());
}

// ---- The one that is lent. It may be gone with the widget under which it hung.

static Ref<OnBoardingUIArrow> lent;

OnBoardingUIArrow* OnBoardingManager::BorrowUIArrow(SceneObject* parent, int sortingOrder) {
    bool isAmongScreens = !parent && sortingOrder == DEFAULT_UI_SORTING_ORDER;
    RectTransform* layer =
        UIGroupManager::Instance().GetLayerTransform(isAmongScreens ? UILayerType::RTF_LobbyMiddle : UILayerType::RTF_TouchBlock);
    if (!parent) parent = layer ? layer->GetObject() : nullptr;
    if (!lent) lent = ObjectUtil::LoadAndInstantiate<OnBoardingUIArrow>(UI_ARROW_PATH, parent);
    if (!lent) return nullptr;
    lent->GetObject()->SetParent(parent);
    lent->GetObject()->ResetLocal();
    lent->SetRotation(0, 0, 0);
    lent->SetSortingOrder(sortingOrder);
    lent->SetHasOwnOrder(!isAmongScreens);
    return lent.Get();
}
void OnBoardingManager::SetUIArrow(E_TutoProgress tutoProgress, const Vector3& arrowPos, int sortingOrder) {
    if (auto* arrow = BorrowUIArrow(nullptr, sortingOrder)) {
        arrow->SetTarget(tutoProgress);
        arrow->GetObject()->SetPosition(arrowPos);
    }
}
void OnBoardingManager::SetUIArrow(E_TutoProgress tutoProgress, SceneObject* arrowParent, int sortingOrder) {
    auto* arrow = BorrowUIArrow(arrowParent, sortingOrder);
    if (!arrow) return;
    arrow->SetTarget(tutoProgress);
    Rect widget = RectTransform::Of(arrowParent)->GetRect();
    Vector3 middle{widget.x + widget.width / 2, widget.y + widget.height / 2, 0}; // wherever its pivot is
    arrow->GetObject()->SetLocalPosition(middle);
    arrow->GetObject()->SetLocalPosition(middle - Vector3::Up * arrow->MissingRoom());
}
void OnBoardingManager::TurnUIArrowUp() {
    if (lent) lent->SetRotation(0, 0, 180);
}
void OnBoardingManager::HideUIArrow() {
    if (!lent) return;
    BorrowUIArrow(nullptr, DEFAULT_UI_SORTING_ORDER);
    lent->Hide();
}
bool OnBoardingManager::IsActiveArrows() { return lent && lent->GetObject()->IsActiveInHierarchy(); }

} // namespace Vantrel
