/*
 * Shows an arrow while the tutorial is at its step and looks for a place where it covers no words.
 * Each look goes from the screen point of the arrow to the control that is hit there, measures it
 * and what is written around it, lists the ways to point at it and takes the first free one.
 * Lengths are in units of the interface, from the arrow's own point, which stays put while the
 * child object is shifted and turned. The last part lends one such arrow to the screens, moving it
 * from parent to parent.
 */
#include "Game/OnBoarding/OnBoardingUIArrow.h"
#include "Engine/Canvas/Text.h"
#include "Engine/Canvas/Touches.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Time.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Platform/Screen.h"
#include "Framework/Util/ObjectUtil.h"
#include "Game/Common/ViewManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/UI/UIGroupManager.h"
#include <algorithm>

namespace Vantrel {

COMPONENT(OnBoardingUIArrow)

void OnBoardingUIArrow::OnCreate() {
    // Heard until OnDestroy, also while the object is inactive, so a later step can show it again.
    // The call below catches up with a step that was set before the arrow existed.
    OnBoardingManager::OnChangeTutoProgress.Add(this, &OnBoardingUIArrow::UpdateTutoProgress);
    UpdateTutoProgress(OnBoardingManager::TutoProgress());
}
void OnBoardingUIArrow::OnDestroy() { OnBoardingManager::OnChangeTutoProgress.Remove(this, &OnBoardingUIArrow::UpdateTutoProgress); }
void OnBoardingUIArrow::UpdateTutoProgress(E_TutoProgress progress) {
    // Without the first test, an arrow whose target is None would show at None, and Hide relies on
    // that pair.
    GetObject()->SetActive(progress != E_TutoProgress::None && progress == _targetProgress);
}
void OnBoardingUIArrow::SetConditionProcess(E_TutoProgress progress) {
    _targetProgress = progress;
    _way.reset();
    Turn({});
    _nextLook = 0;
    // Its own target is passed as the current step, so it shows at once whatever step the tutorial
    // is at. The next step that is announced decides anew.
    UpdateTutoProgress(progress);
}

// ---- Its way

static constexpr Rect ARROW{-36, 40, 72, 102}; // as it bobs over what it points at

// Unshifted, the arrow spans y 40 to 142 at turn 0 and y -142 to -40 at 180, x -142 to -40 at 90
// and x 40 to 142 at 270.
Rect OnBoardingUIArrow::AreaOf(const Way& way) {
    Rect area = way.turn == 0     ? ARROW
                : way.turn == 180 ? Rect{ARROW.x, -ARROW.Max().y, ARROW.width, ARROW.height}
                : way.turn == 90  ? Rect{-ARROW.Max().y, ARROW.x, ARROW.height, ARROW.width}
                                  : Rect{ARROW.y, ARROW.x, ARROW.height, ARROW.width};
    return {area.x + way.shift.x, area.y + way.shift.y, area.width, area.height};
}

// What is written there, without the room around it, from a point and in units of the interface
static Rect LettersFrom(const Vector3& point, float unit, const Text* text) {
    Rect all = RectTransform::Of(text->GetObject())->WorldRect();
    Vector2 room = all.Size() / unit, size = text->PreferredSize(room.x);
    size = {std::min(size.x, room.x), std::min(size.y, room.y)};
    constexpr float aside[] = {.5f, 0, 1}, up[] = {.5f, 1, 0}; // as TextAlign counts them
    Vector2 rest = room - size, low = (all.Min() - Vector2{point.x, point.y}) / unit;
    // The alignment shares out the spare room. With 80 units of letters in a room of 200, 120 are
    // spare: they begin 60 in for column 0, at 0 for column 1 and 120 in for column 2.
    return {low.x + rest.x * aside[int(text->Align()) % 3], low.y + rest.y * up[int(text->Align()) / 3], size.x, size.y};
}

// From the arrow's point and in units of the interface
struct OnBoardingUIArrow::Around {
    Rect widget;             // at which it points
    std::vector<Rect> words; // around it
    float label;             // where the widget's own begin
};
OnBoardingUIArrow::Around OnBoardingUIArrow::LookAround(const Control& target, const SceneObject& screen) const {
    auto* self = RectTransform::Of(GetObject());
    const Vector3 point = GetObject()->Position();
    const float unit = self->WorldRect().width / self->Width();
    auto areaOf = [&](const Component& part) {
        Rect all = RectTransform::Of(part.GetObject())->WorldRect();
        return Rect{(all.x - point.x) / unit, (all.y - point.y) / unit, all.width / unit, all.height / unit};
    };
    Around around{.widget = areaOf(target)};
    // The right edge stands for "no label": WaysTo offers the place beside it only if a text of
    // the widget begins further left.
    around.label = around.widget.Max().x;
    for (Text* text : screen.GetComponentsInChildren<Text>()) {
        auto* window = text->GetObject()->GetComponentInParent<Mask>();
        bool isScrolledAway = window && !RectTransform::Of(window->GetObject())->WorldRect().Contains(text->GetObject()->Position().XY());
        if (text->GetText().empty() || isScrolledAway) continue;
        Rect letters = LettersFrom(point, unit, text);
        if (!around.widget.Contains(letters.Center()))
            around.words.push_back(letters);
        else if (text->GetObject()->IsBelow(target.GetObject())) // else it lies below it
            around.label = std::min(around.label, letters.x);
    }
    for (Button* button : screen.GetComponentsInChildren<Button>()) { // one without a word says it with its picture
        constexpr float widest = 130, rim = 10;
        Rect area = areaOf(*button);
        // A button that holds the target, or lies in it, is no obstacle. One that counts is taken
        // without its rim: 100 by 100 becomes 80 by 80.
        bool isApart = !button->GetObject()->IsBelow(target.GetObject()) && !target.GetObject()->IsBelow(button->GetObject());
        if (isApart && !around.widget.Contains(area.Center()) && area.width < widest &&
            !button->GetObject()->GetComponentInChildren<Text>())
            around.words.push_back({area.x + rim, area.y + rim, area.width - 2 * rim, area.height - 2 * rim});
    }
    return around;
}
// The best first. It touches the edge of what it points at, however large that is. In a wide button it also stands beside the label.
std::vector<OnBoardingUIArrow::Way> OnBoardingUIArrow::WaysTo(const Around& around, float x, float roomAbove) {
    constexpr float touching = 14, furthest = 80, aside = 12;
    const Rect& widget = around.widget;
    // The tip goes 14 inside the upper edge, within limits. A top at 100 gives a shift of 46 and a
    // tip at 86; a top at 30 gives 0, and a top at 200 stops at 80 if there is room.
    const float above = Clamp(widget.Max().y - touching - ARROW.y, 0.f, std::max(0.f, std::min(roomAbove, furthest)));
    const float below = -Clamp(-widget.y - touching - ARROW.y, 0.f, furthest);
    // Keeps the arrow's width within the widget. If that is narrower than 72, left and right are
    // both its middle.
    const float inside = std::min(ARROW.width, widget.width) / 2, left = widget.x + inside, right = widget.Max().x - inside;
    std::vector<Way> ways{{{x, above}, 0}, {{x, below}, 180}};
    // The lying arrow is 102 long and needs more than that before the label. With the widget from
    // -150 and the label at -20, the shift is 14 and the arrow spans -128 to -26, ending 6 before
    // the letters.
    if (around.label < widget.Max().x && around.label - widget.x > ARROW.height)
        ways.push_back({{around.label - aside / 2 + ARROW.y, widget.Center().y}, 90});
    ways.insert(ways.end(), {{{widget.x + touching + ARROW.y, widget.Center().y}, 90},
                             {{left, above}, 0},
                             {{right, above}, 0},
                             {{widget.Max().x - touching - ARROW.y, widget.Center().y}, 270},
                             {{left, below}, 180},
                             {{right, below}, 180}});
    return ways;
}
void OnBoardingUIArrow::PointAt(Control& target, const SceneObject& screen) {
    auto* self = RectTransform::Of(GetObject());
    const Around around = LookAround(target, screen);
    const float scale = self->GetCanvas()->ScaleFactor();
    // Pixels become units from the arrow's point. At scale 2, with the point at 1500 and the safe
    // area up to 2000, high is 1000 - 750 = 250.
    const Vector2 middle = self->ScreenCenter() / scale, low = Screen::SafeMin() / scale - middle,
                  high = Screen::SafeMax() / scale - middle;
    auto isFree = [&](const Way& way) {
        Rect area = AreaOf(way);
        if (area.x < low.x || area.Max().x > high.x || area.y < low.y || area.Max().y > high.y) return false;
        auto isHidden = [&](const Rect& word) {
            return word.x < area.Max().x && word.Max().x > area.x && word.y < area.Max().y && word.Max().y > area.y;
        };
        return std::ranges::none_of(around.words, isHidden);
    };
    // A way that is still free is kept even if a better one has become free, so the arrow doesn't
    // jump about. The exchange comes first, as it must note the target in any case.
    if (std::exchange(_target, &target) == &target && _way && isFree(*_way)) return;
    auto* given = GetObject()->GetComponentInParent<Control>(); // what is free may lie over it
    const std::vector<Way> ways = WaysTo(around, given && given != &target ? around.widget.Center().x : 0, high.y - ARROW.Max().y);
    auto free = std::ranges::find_if(ways, isFree);
    _way = free == ways.end() ? ways[0] : *free;
    Rect area = AreaOf(*_way);
    // Moves nothing if the way was free. Otherwise the first way is pushed back into the safe
    // area, even over words: with low.x at -30 and the area from -50, it goes 20 to the right.
    _way->shift += Vector2{std::max(low.x - area.x, 0.f) - std::max(area.Max().x - high.x, 0.f),
                           std::max(low.y - area.y, 0.f) - std::max(area.Max().y - high.y, 0.f)};
    Turn(*_way);
}
void OnBoardingUIArrow::LateUpdate() {
    constexpr double pause = 0.25;
    auto* self = RectTransform::Of(GetObject());
    auto* home = ViewManager::IsScreenOpen() ? GetObject()->GetComponentInParent<IViewBase>() : nullptr;
    if (self->GetCanvas()->Root()->Space() == CanvasSpace::World) return; // what he passes by there isn't its widget
    // An arrow inside a view goes on in every frame while a screen is open, to vanish as soon as
    // another view covers it. Others wait out the pause.
    if (!home && Time::InterfaceNow() < _nextLook) return;
    SceneObject* hit = Touches::Hit(self->ScreenCenter());
    auto* view = hit ? hit->GetComponentInParent<IViewBase>() : nullptr;
    bool isCovered = home && view && view != home; // it has an order of its own, and would show through
    GetComponent<CanvasGroup>()->SetAlpha(isCovered ? 0 : 1);
    auto* target = hit ? hit->GetComponentInParent<Control>() : nullptr;
    if (isCovered || !view || !target || Time::InterfaceNow() < _nextLook) return;
    // Set only once a control was found: until then every frame looks again.
    _nextLook = Time::InterfaceNow() + pause;
    PointAt(*target, *dynamic_cast<Component*>(view)->GetObject());
}
void OnBoardingUIArrow::Turn(const Way& way) {
    _arrowRotObject->SetLocalPosition({way.shift.x, way.shift.y, 0});
    SetRotation(0, 0, way.turn);
}

// ---- The one that is lent. It may be gone with the widget under which it hung.

static Ref<OnBoardingUIArrow> lent;

OnBoardingUIArrow* OnBoardingManager::BorrowUIArrow(SceneObject* parent, int sortingOrder) {
    // Only the default order without a parent joins the screens' layer and gives up its own canvas
    // order. A parent or another order, such as 1, makes it use the order it is given.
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
        arrow->SetConditionProcess(tutoProgress);
        arrow->GetObject()->SetPosition(arrowPos);
    }
}
void OnBoardingManager::SetUIArrow(E_TutoProgress tutoProgress, SceneObject* arrowParent, int sortingOrder) {
    auto* arrow = BorrowUIArrow(arrowParent, sortingOrder);
    if (!arrow) return;
    arrow->SetConditionProcess(tutoProgress);
    Rect widget = RectTransform::Of(arrowParent)->GetRect();
    // The rectangle is counted from the pivot: 200 wide with the pivot at its left edge gives x 0
    // and middle 100, with a central pivot -100 and 0.
    Vector3 middle{widget.x + widget.width / 2, widget.y + widget.height / 2, 0}; // wherever its pivot is
    arrow->GetObject()->SetLocalPosition(middle);
}
void OnBoardingManager::HideUIArrow() {
    if (!lent) return;
    // Taken from the widget before it is hidden, so that the widget can be destroyed without it.
    BorrowUIArrow(nullptr, DEFAULT_UI_SORTING_ORDER);
    lent->Hide();
}
// Asks only about the lent arrow, not those in views' templates, and is false too while a parent
// is inactive.
bool OnBoardingManager::IsActiveArrows() { return lent && lent->GetObject()->IsActiveInHierarchy(); }

} // namespace Vantrel
