/*
 * Gathers screen rectangles that are in the way and moves a wished rectangle to the nearest place
 * that meets none of them. The Take methods fill _taken; Find then reads it, sets _shift and
 * empties it, so whatever is to be avoided has to be named again before the next Find. The
 * interface is measured once a frame and shared by all who ask. _shift, _isShown, _free and
 * _better outlast the frame, for the glide and the waiting.
 */
#include "Game/Common/RoomOnScreen.h"
#include "Engine/Canvas/Canvas.h"
#include "Engine/Canvas/Graphic.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Core/Time.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Rendering/Camera.h"
#include "Framework/Util/SimpleTM/SimpleToastMessage.h"
#include "Game/Types/Hero.h"
#include "Game/UI/UIGroupManager.h"
#include <algorithm>

namespace Vantrel {

// What is to be seen of an object, each as one rectangle with all that lies on it
static void AddGraphics(const SceneObject* object, const Canvas* canvas, std::vector<Rect>& areas) {
    if (!object->IsActive()) return;
    if (auto* rect = RectTransform::Of(object)) {
        auto& others = rect->GetOthers();
        // Either opacity hides the whole branch, while a graphic that is switched off or
        // transparent only fails to count itself: its children are still looked at.
        if (rect->GetPose().opacity <= 0 || (others.group && others.group->Alpha() <= 0)) return;
        if (others.graphic && others.graphic->IsEnabled() && others.graphic->Alpha() > 0) {
            auto corners = rect->WorldCorners();
            Vector2 low = canvas->WorldToScreen(corners[0]), high = canvas->WorldToScreen(corners[2]);
            // The children are not visited any more, so what reaches out beyond this rectangle is
            // not counted.
            return areas.push_back({low.x, low.y, high.x - low.x, high.y - low.y});
        }
    }
    for (const SceneObject* child : object->Children()) AddGraphics(child, canvas, areas);
}

void RoomOnScreen::TakeInterface(const SceneObject* but) {
    struct Seen { // by all who look for room in this frame
        int32_t frame = -1;
        std::vector<std::pair<const SceneObject*, Rect>> areas; // each with its view
    };
    static PerRun<Seen> seen;
    // The first caller in a frame swaps in the new number and measures; later ones find it there
    // and use the same list.
    if (std::exchange(seen->frame, Time::FrameCount()) != Time::FrameCount()) {
        seen->areas.clear();
        std::vector<Rect> areas;
        for (UILayerType layer :
             {UILayerType::RTF_BattleTop, UILayerType::RTF_LobbyMain, UILayerType::RTF_LobbyMainFull, UILayerType::RTF_LobbyBottom})
            if (auto* rect = UIGroupManager::Instance().GetLayerTransform(layer))
                for (SceneObject* view : rect->GetObject()->Children()) {
                    areas.clear();
                    AddGraphics(view, RectTransform::Of(view)->GetCanvas()->Root(), areas);
                    for (const Rect& area : areas) seen->areas.emplace_back(view, area);
                }
    }
    // `but` is left out here and not while measuring, because the list serves callers with
    // different ones.
    for (auto& [view, area] : seen->areas)
        if (!but || !but->IsBelow(view)) Take(area);
    // Between two counters of the uppermost row anything would pass for a third.
    float top = 0, row = float(Screen::Height()) / 40;
    // All of _taken counts for the row, also what was named before this call. On a screen 1280
    // high the row is 32: with the highest top at 1270, areas whose top lies above 1238 belong to
    // it, and the band reaches down to the lowest of their lower edges.
    for (const Rect& area : _taken) top = std::max(top, area.Max().y);
    float low = top;
    for (const Rect& area : _taken)
        if (area.Max().y > top - row) low = std::min(low, area.y);
    Take({0, low, float(Screen::Width()), top - low});
}
void RoomOnScreen::TakeToast() {
    for (Quorvel::SimpleToastMessageItemView* toast : Living<Quorvel::SimpleToastMessageItemView>()) TakeAllOf(toast->GetObject());
}
void RoomOnScreen::TakeAllOf(const SceneObject* part) { AddGraphics(part, RectTransform::Of(part)->GetCanvas()->Root(), _taken); }
void RoomOnScreen::TakeHero() {
    constexpr float Aside = 88, Below = 85, Above = 215; // of his feet, on a screen of 720 units
    if (!Camera::Main() || !Hero::IsThere()) return;
    Vector3 feet = Camera::Main()->WorldToScreenPoint(Hero::Place());
    float unit = float(Screen::Width()) / CanvasScaler::Portrait.x;
    // With 720 units across, a screen 1440 pixels wide has 2 pixels a unit: the area is 352 wide
    // and 600 high, and begins 170 below the feet.
    Take({feet.x - Aside * unit, feet.y - Below * unit, 2 * Aside * unit, (Below + Above) * unit});
}
void RoomOnScreen::TakeSigns(const SceneObject* but) {
    for (Canvas* canvas : Living<Canvas>()) {
        const SceneObject* object = canvas->GetObject();
        if (canvas->Space() != CanvasSpace::World || !object->IsActiveInHierarchy() || (but && object->IsBelow(but))) continue;
        bool isInFront = false;
        Vector2 middle = canvas->WorldToScreen(object->Position(), &isInFront);
        constexpr float Beside = 300; // so far beside the screen nothing reaches into it
        if (isInFront && middle.x > -Beside && middle.x < float(Screen::Width()) + Beside && middle.y > -Beside &&
            middle.y < float(Screen::Height()) + Beside)
            AddGraphics(object, canvas, _taken);
    }
}

bool RoomOnScreen::Find(const Rect& wish, Vector2 least, Vector2 most) {
    constexpr float Speed = 1.7f; // screens' widths a second
    const float width = float(Screen::Width()), margin = width / 60;
    // Narrows the limits so that the moved wish keeps the margin. If it is too large for the
    // screen, least exceeds most, no shift passes the test below, and Find returns false.
    least = {std::max(least.x, margin - wish.x), std::max(least.y, Screen::SafeMin().y + margin - wish.y)};
    most = {std::min(most.x, width - margin - wish.Max().x), std::min(most.y, Screen::SafeMax().y - margin - wish.Max().y)};

    // Tests the wish swept over all shifts from low to high; with both equal it is a single place.
    // Edges that merely touch do not count, or rounding could reject a place right beside an area.
    auto meets = [&](const Rect& area, Vector2 low, Vector2 high) {
        constexpr float Touching = 0.5f;
        return area.x < wish.Max().x + high.x - Touching && area.Max().x > wish.x + low.x + Touching &&
               area.y < wish.Max().y + high.y - Touching && area.Max().y > wish.y + low.y + Touching;
    };
    std::erase_if(_taken, [&](const Rect& area) { return !meets(area, least, most); });
    std::vector<float> aside{Clamp(0.f, least.x, most.x)}, up{Clamp(0.f, least.y, most.y)}; // close beside what is in the way
    for (const Rect& area : _taken) {
        // An area from 100 to 300 and a wish from 150 to 250 give the shifts -150 and 150, to its
        // left and right.
        for (float x : {area.x - wish.Max().x, area.Max().x - wish.x}) aside.push_back(x);
        for (float y : {area.y - wish.Max().y, area.Max().y - wish.y}) up.push_back(y);
    }
    // Where it lies already it rather stays, or it would go to and fro between two places that are as near.
    auto cost = [&](Vector2 shift) { return shift.Length() + (_isShown ? Distance(shift, _shift) / 2 : 0); };
    bool isFound = false;
    Vector2 best;
    for (float x : aside)
        for (float y : up) {
            if (isFound && cost(best) == 0) break; // as nearly always
            Vector2 shift(x, y);
            if (x < least.x || x > most.x || y < least.y || y > most.y || (isFound && cost(shift) >= cost(best))) continue;
            if (std::ranges::any_of(_taken, [&](const Rect& area) { return meets(area, shift, shift); })) continue;
            best = shift;
            isFound = true;
        }
    auto isFree = [&] {
        return _shift.x >= least.x && _shift.x <= most.x && _shift.y >= least.y && _shift.y <= most.y &&
               std::ranges::none_of(_taken, [&](const Rect& area) { return meets(area, _shift, _shift); });
    };
    // Who gave way to somebody that only passes waits a little, and neither leaps to and fro nor blinks.
    constexpr float Leap = 1 / 18.f; // of the screen's width
    // On a screen 1080 wide only a better place more than 60 pixels away starts the wait; a nearer
    // one is followed at once. After 0.3 seconds, or as soon as the old place is taken, it goes.
    _better = isFound && _isShown && Distance(best, _shift) > Leap * width ? _better + Time::DeltaTime() : 0;
    const bool isStaying = _better > 0 && _better < Patience && isFree();
    if (isFound && !isStaying) _shift = _isShown ? MoveTowards(_shift, best, Speed * width * Time::DeltaTime()) : best;
    // Asked again after the move, since the way to the best place can lead across other areas.
    _free = isFound && isFree() ? _free + Time::DeltaTime() : 0;
    _taken.clear();
    return _isShown = isFound;
}

} // namespace Vantrel
