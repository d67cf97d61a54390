#include "Game/OnBoarding/OnBoardingUIArrow.h"
#include "Engine/Canvas/Text.h"
#include "Engine/Canvas/Touches.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Time.h"
#include "Engine/Platform/Screen.h"
#include "Framework/Util/ObjectUtil.h"
#include "Game/Common/IViewBase.h"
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
    Turn({});
    _nextLook = 0;
    UpdateTutoProgress(progress);
}

float OnBoardingUIArrow::MissingRoom() const {
    constexpr float Top = 148; // of the arrow, over the widget's middle
    auto* self = RectTransform::Of(GetObject());
    return std::max(0.f, Top - (Screen::SafeMax().y - self->ScreenCenter().y) / self->GetCanvas()->ScaleFactor());
}

// ---- Its way

static constexpr Rect ARROW{-36, 40, 72, 102}; // as it bobs over what it points at

// What is written there, without the room around it, from a point and in units of the interface
static Rect LettersFrom(const Vector3& point, float unit, const Text* text) {
    Rect all = RectTransform::Of(text->GetObject())->WorldRect();
    Vector2 room = all.Size() / unit, size = text->PreferredSize(room.x);
    size = {std::min(size.x, room.x), std::min(size.y, room.y)};
    constexpr float aside[] = {.5f, 0, 1}, up[] = {.5f, 1, 0}; // as TextAlign counts them
    Vector2 rest = room - size, low = (all.Min() - Vector2{point.x, point.y}) / unit;
    return {low.x + rest.x * aside[int(text->Align()) % 3], low.y + rest.y * up[int(text->Align()) / 3], size.x, size.y};
}

void OnBoardingUIArrow::LateUpdate() {
    constexpr double pause = 0.25;
    if (Time::InterfaceNow() < _nextLook) return;
    _nextLook = Time::InterfaceNow() + pause;
    auto* self = RectTransform::Of(GetObject());
    SceneObject* hit = Touches::Hit(self->ScreenCenter());
    auto* target = hit ? hit->GetComponentInParent<Control>() : nullptr;
    auto* view = target ? target->GetObject()->GetComponentInParent<UIBase>() : nullptr;
    while (view && !dynamic_cast<IViewBase*>(view))
        view = view->GetObject()->Parent() ? view->GetObject()->Parent()->GetComponentInParent<UIBase>() : nullptr;
    if (!view) return;

    const Vector3 point = GetObject()->Position();
    const float unit = self->WorldRect().width / self->Width();
    std::vector<Rect> words;
    for (Text* text : view->GetObject()->GetComponentsInChildren<Text>())
        if (!text->GetText().empty() && !text->GetObject()->IsBelow(target->GetObject())) words.push_back(LettersFrom(point, unit, text));
    auto isFree = [&](const Way& way) {
        Rect area{ARROW.x + way.aside, way.isFromBelow ? -ARROW.Max().y : ARROW.y, ARROW.width, ARROW.height};
        if (way.isFromBelow && self->ScreenCenter().y / self->GetCanvas()->ScaleFactor() + area.y < 0) return false;
        return std::ranges::none_of(words, [&](const Rect& word) {
            return word.x < area.Max().x && word.Max().x > area.x && word.y < area.Max().y && word.Max().y > area.y;
        });
    };
    if (isFree(_way)) return;
    constexpr float edge = 12;
    Rect widget = RectTransform::Of(target->GetObject())->WorldRect();
    float left = (widget.x - point.x) / unit + edge, right = (widget.Max().x - point.x) / unit - edge;
    const Way ways[]{{0, false}, {0, true}, {left, false}, {right, false}, {left, true}, {right, true}};
    auto free = std::ranges::find_if(ways, isFree);
    Turn(free == std::end(ways) ? Way{} : *free);
}
void OnBoardingUIArrow::Turn(const Way& way) {
    _way = way;
    _arrowRotObject->SetLocalPosition({way.aside, 0, 0});
    SetRotation(0, 0, way.isFromBelow ? 180 : 0);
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
void OnBoardingManager::HideUIArrow() {
    if (!lent) return;
    BorrowUIArrow(nullptr, DEFAULT_UI_SORTING_ORDER);
    lent->Hide();
}
bool OnBoardingManager::IsActiveArrows() { return lent && lent->GetObject()->IsActiveInHierarchy(); }

} // namespace Vantrel
