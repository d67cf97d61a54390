/*
 * Turns each frame's touches into calls on the components under them. Route runs as the touches
 * step: Begin finds what a new finger hit and opens a Hold for it, Move may turn the press into a
 * drag, and End gives the up and perhaps a click. A Hold stands in the list of holds until its
 * finger comes up or LiftAll drops it. The last tap and the places kept for controls that went
 * away decide whether a tap on a button with Priced was meant. FindWidget asks the same questions
 * for Thumb.
 */
#include "Engine/Canvas/Touches.h"
#include "Engine/Canvas/CanvasOrder.h"
#include "Engine/Canvas/Priced.h"
#include "Engine/Core/Frame.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Scene.h"
#include "Engine/Core/Time.h"
#include "Engine/Input/Input.h"
#include "Engine/Input/Thumb.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Text/Text.h"
#include <algorithm>
#include <list>
#include <ranges>

namespace Engine {

namespace {

// ---- What lies under a pixel

class Finder {
public:
    explicit Finder(Vector2 pixel) : _pixel(pixel) {}

    SceneObject* Find() {
        auto sheets = SheetsFromBottom();
        for (const CanvasSheet& sheet : std::views::reverse(sheets)) {
            _canvas = sheet.canvas;
            bool lets = false;
            // Look starts at the canvas's own object, so the groups above it have to be asked
            // here.
            for (const SceneObject* above = _canvas->GetObject()->Parent(); above; above = above->Parent())
                if (auto* group = above->GetComponent<CanvasGroup>(); group) lets |= group->LetsTouchesThrough();
            if (lets) continue;
            if (SceneObject* found = Look(_canvas->GetObject(), sheet.place)) return found;
        }
        return nullptr;
    }

private:
    // Children come before the object itself and the last sibling first, so the first find is the
    // topmost. A nullptr from the checks at the top rules out everything below the object too. An
    // object without a RectTransform can't be hit, but its children can.
    SceneObject* Look(SceneObject* object, const Matrix& place) {
        RectTransform* rect = RectTransform::Of(object);
        const RectTransform::Others* others = rect ? &rect->GetOthers() : nullptr;
        Vector2 point;
        if (rect) {
            const auto& canvas = others->canvas;
            // A nested canvas with an order of its own must not be hit at the depth of this one.
            if (canvas && canvas.Get() != _canvas && canvas->IsEnabled() && canvas->HasOwnOrder()) return nullptr;
            if (others->group && others->group->LetsTouchesThrough()) return nullptr;
            if (!_canvas->Meet(_pixel, place, point)) return nullptr;
            if (others->mask && others->mask->IsEnabled()) {
                const Vector4& padding = others->mask->Padding();
                Rect area = rect->GetRect();
                // Padding cuts from left, bottom, right and top, in that order: a width of 100
                // with x = 10 and z = 20 leaves 70, starting 10 further right. Negative padding
                // widens the area.
                Rect seen{area.x + padding.x, area.y + padding.y, area.width - padding.x - padding.z, area.height - padding.y - padding.w};
                if (!seen.Contains(point)) return nullptr;
            }
        }
        std::vector<SceneObject*> children;
        for (SceneObject* child : object->Children())
            if (child->IsActive()) children.push_back(child);
        for (SceneObject* child : std::views::reverse(children))
            if (SceneObject* found = Look(child, PlaceBelow(place, child))) return found;
        if (!rect || !others->graphic || !others->graphic->IsEnabled() || !others->graphic->ReceivesTouches()) return nullptr;
        return rect->GetRect().Contains(point) && others->graphic->IsHit(point) ? object : nullptr;
    }

    Vector2 _pixel;
    Canvas* _canvas = nullptr;
};

// ---- Who holds which finger

template<class T> std::vector<Ref<T>> TakersFrom(SceneObject* object) {
    // Stops at the first object that has an enabled taker. All enabled ones on that object share
    // the touch, and those further up get nothing.
    for (; object; object = object->Parent()) {
        std::vector<Ref<T>> takers;
        for (T* taker : object->GetComponents<T>())
            if (dynamic_cast<Component*>(taker)->IsEnabled()) takers.push_back(taker);
        if (!takers.empty()) return takers;
    }
    return {};
}
// LetGoOfHidden must be able to look at a taker that is already destroyed, hence the access that
// still yields it.
template<class T> Component* AsComponent(const Ref<T>& taker) { return dynamic_cast<Component*>(taker.GetEvenDestroyed()); }

struct Hold {
    Pointer pointer;
    std::vector<Ref<IPressable>> pressed;
    std::vector<Ref<IDraggable>> draggers;
    Ref<Button> button; // if it is one that was pressed
    bool goesOn = false, isMeant = true, hasWandered = false;
    double time = 0;
};
// A list, because references to a Hold must stay good while others are added or erased.
std::list<Hold> holds;
bool isEnabled = true;

// Walks a copy, since a callback may change the list it came from. Each taker is checked just
// before its call, and one that throws doesn't keep the rest from hearing.
template<class T> void Tell(const std::vector<Ref<T>>& all, void (T::*what)(const Pointer&), const Pointer& pointer) {
    for (const Ref<T>& one : std::vector(all))
        if (one) try {
                (one.Get()->*what)(pointer);
            } catch (const std::exception& error) {
                Log::Exception(error, "a touch");
            }
}
// The list is emptied before anyone is told, so a second Release tells nobody.
void Release(Hold& hold) { Tell(std::exchange(hold.pressed, {}), &IPressable::OnPointerUp, hold.pointer); }
void EndDrag(Hold& hold) {
    if (std::exchange(hold.pointer.isDragging, false)) Tell(hold.draggers, &IDraggable::OnDragEnd, hold.pointer);
}

// Taps that follow each other in one place mean what the first of them hit. Screens open and close below a thumb that taps on: what costs
// something and came to lie there since does not hear it.
struct {
    Vector2 place; // of the last tap
    // Far enough back that at time 0 the pause of 0.8 is long over, and the first tap follows
    // none.
    double time = -10;
    Ref<Button> meant; // none as soon as a tap has hit something else
} series;

// Nor does it hear who was about to tap what has just gone by itself.
struct KeptPlace {
    // Only compared, never followed, so the control may be gone by now.
    const Control* of; // it may be back already
    Rect area;         // in pixels
    double until;
};
std::vector<KeptPlace> keptPlaces;
bool IsKeptFrom(const Control& control, Vector2 pixel) {
    return std::ranges::any_of(keptPlaces, [&](const KeptPlace& kept) {
        return kept.of != &control && Time::InterfaceNow() < kept.until && kept.area.Contains(pixel);
    });
}

// Asks what lies at the last tap's place now, not what lay there then. That is how a button that
// has just appeared under the thumb is noticed.
bool GoesOnWith(const SceneObject* object) {
    constexpr double pause = 0.8; // of somebody who has looked again
    if (Time::InterfaceNow() - series.time > pause) return false;
    SceneObject* there = Touches::Hit(series.place);
    return there && there->IsBelow(object);
}
// Say a tap at 5.0 closes a window and a priced button comes to lie there. At 5.4 the series still
// runs and meant another button, so this one is refused. At 5.9 the pause is over, and only a kept
// place can still refuse it.
bool IsMeant(const Button& button, Vector2 pixel) {
    if (auto* answer = button.GetComponent<Answer>(); answer && !answer->IsReadable()) return false;
    return !button.GetComponent<Priced>() || (GoesOnWith(button.GetObject()) ? series.meant == &button : !IsKeptFrom(button, pixel));
}
bool HasSteered(const Hold& hold) { return hold.hasWandered && Time::InterfaceNow() - hold.time > 0.3; }
void Remember(const Hold& hold) {
    double now = Time::InterfaceNow();
    if (!hold.button && (hold.hasWandered || now - hold.time > 0.3)) return; // it steered
    // The first tap of a series sets what is meant. A later one that hits anything else clears it,
    // and it stays cleared until a new series begins.
    if (!hold.goesOn)
        series.meant = hold.button;
    else if (series.meant != hold.button)
        series.meant = nullptr;
    series.time = now;
    series.place = hold.pointer.position;
}

void Begin(const Touch& touch) {
    Hold& hold = holds.emplace_back();
    hold.pointer = {touch.id, touch.start, {}, touch.start, false, Touches::Hit(touch.start)}; // in a slow frame it has moved on since
    hold.time = Time::InterfaceNow();
    // A finger that hit nothing keeps its Hold, so Find knows it until it comes up.
    if (!hold.pointer.target) return;
    hold.pressed = TakersFrom<IPressable>(hold.pointer.target.Get());
    hold.draggers = TakersFrom<IDraggable>(hold.pointer.target.Get());
    if (!hold.pressed.empty()) hold.button = dynamic_cast<Button*>(hold.pressed[0].Get());
    // Both answers are needed before OnPointerDown, which may change what lies here.
    hold.goesOn = !hold.pressed.empty() && GoesOnWith(AsComponent(hold.pressed[0])->GetObject());
    hold.isMeant = !hold.button || IsMeant(*hold.button, touch.start);
    if (hold.isMeant) Tell(hold.pressed, &IPressable::OnPointerDown, hold.pointer);
}

bool StartsDrag(const Hold& hold) {
    constexpr float slack = 10; // canvas units that a tap may move
    if (hold.pointer.isDragging || hold.draggers.empty()) return false;
    auto* canvas = RectTransform::Of(hold.pointer.target.Get()) ? RectTransform::Of(hold.pointer.target.Get())->GetCanvas() : nullptr;
    // With a scale factor of 2 the finger has to move more than 20 pixels.
    return Distance(hold.pointer.position, hold.pointer.pressPosition) > slack * (canvas ? canvas->ScaleFactor() : 1);
}

void Move(Hold& hold, const Touch& touch) {
    hold.pointer.delta = touch.position - hold.pointer.position;
    hold.pointer.position = touch.position;
    // On a screen 1080 wide this is 30 pixels. Once set it stays, even if the finger comes back.
    hold.hasWandered |= Distance(hold.pointer.position, hold.pointer.pressPosition) > float(Screen::Width()) / 36;
    if (StartsDrag(hold)) {
        hold.pointer.isDragging = true;
        Vector2 way = hold.pointer.position - hold.pointer.pressPosition;
        // Climbs until the first taker on an object wants this direction. If none does, the
        // draggers found at the press keep the drag.
        for (auto takers = hold.draggers; !takers.empty(); takers = TakersFrom<IDraggable>(AsComponent(takers[0])->GetObject()->Parent()))
            if (takers[0]->WantsDrag(way)) {
                hold.draggers = takers;
                break;
            }
        // A press on another object than the drag's ends here with an up, and its emptied list
        // rules out a click later. On the same object both go on.
        bool isSameObject =
            !hold.pressed.empty() && AsComponent(hold.pressed[0])->GetObject() == AsComponent(hold.draggers[0])->GetObject();
        if (!isSameObject) Release(hold);
        Tell(hold.draggers, &IDraggable::OnDragBegin, hold.pointer);
    }
    if (hold.pointer.isDragging) Tell(hold.draggers, &IDraggable::OnDrag, hold.pointer);
}

void End(Hold& hold, bool isTap) {
    // Release empties the list, but the click still needs it.
    auto pressed = hold.pressed;
    EndDrag(hold);
    Release(hold);
    // Looked up only after the drag end and the up were told, as these may have moved or closed
    // things.
    SceneObject* below = isTap && !pressed.empty() && pressed[0] ? Touches::Hit(hold.pointer.position) : nullptr;
    if (!below || !below->IsBelow(AsComponent(pressed[0])->GetObject())) return;
    if (hold.button && hold.button->GetComponent<Answer>() && HasSteered(hold)) return;
    // Must come before the click: if that closes a window, KeepPlace sees from series.time that a
    // tap did it.
    if (!hold.button || hold.button->CanInteract()) Remember(hold); // a pause means nothing
    if (hold.isMeant)
        Tell(pressed, &IPressable::OnPointerClick, hold.pointer);
    else
        hold.button->Refuse();
}

// Whoever was switched off or destroyed with a finger on it is let go.
void LetGoOfHidden(Hold& hold) {
    auto isGone = [](Component* taker) { return !taker || !taker->Exists() || !taker->IsActiveAndEnabled(); };
    if (!hold.pressed.empty() && isGone(AsComponent(hold.pressed[0]))) Release(hold);
    if (!hold.draggers.empty() && isGone(AsComponent(hold.draggers[0]))) {
        EndDrag(hold);
        hold.draggers.clear();
    }
}

void Route() {
    for (Hold& hold : holds) LetGoOfHidden(hold);
    for (const Touch& touch : std::vector(Input::Touches().begin(), Input::Touches().end())) {
        if (touch.phase == Touch::Phase::Began && isEnabled) Begin(touch);
        auto hold = std::ranges::find(holds, touch.id, [](const Hold& h) { return h.pointer.id; });
        if (hold == holds.end() || touch.phase == Touch::Phase::Began) continue;
        // A resting finger moves too, so a drag hears OnDrag each frame. On lifting, the last
        // stretch is made up for first.
        if (touch.phase == Touch::Phase::Held || (!touch.IsDown() && touch.position != hold->pointer.position)) Move(*hold, touch);
        if (!touch.IsDown()) {
            // Taken out of the list before any callback runs, so that a LiftAll from within can't
            // end it twice.
            Hold ended = std::move(*hold);
            holds.erase(hold);
            End(ended, touch.phase == Touch::Phase::Ended);
        }
    }
}

// ---- Taps by name, for thumbs that play by themselves

bool FindWidget(SceneObject* object, std::span<const std::string> names, Vector2& pixel) {
    // The names are a path that may skip levels: "Shop/Buy" finds a Buy at any depth below Shop.
    // The object matching the last name decides alone; its children aren't searched.
    if (!object->IsActive()) return false;
    if (object->Name() == names[0]) names = names.subspan(1);
    if (names.empty()) {
        RectTransform* rect = RectTransform::Of(object);
        if (!rect) return false;
        auto* control = object->GetComponent<Control>();
        auto* button = dynamic_cast<Button*>(control);
        pixel = rect->ScreenCenter();
        SceneObject* hit = Touches::Hit(pixel);
        // The centre has to pass the tests a real finger would face, so a covered widget is not
        // found.
        return hit && hit->IsBelow(object) && (!control || control->CanInteract()) && (!button || IsMeant(*button, pixel));
    }
    for (SceneObject* child : object->Children())
        if (FindWidget(child, names, pixel)) return true;
    return false;
}

[[maybe_unused]] const bool isRouting = [] {
    Steps().touches.Add(&Route);
    AtShutdown([] {
        holds.clear();
        series = {};
        isEnabled = true;
    });
    Thumb::SetFinder([](std::string_view widget, Vector2& pixel) {
        std::vector<std::string> names = Split(widget, '/');
        for (SceneObject* root : Scene::Roots())
            if (FindWidget(root, names, pixel)) return true;
        return false;
    });
    return true;
}();

} // namespace

SceneObject* Touches::Hit(Vector2 pixel) { return Finder(pixel).Find(); }
// The pointer is into the Hold and is good only until that is dropped.
const Pointer* Touches::Find(int id) {
    auto hold = std::ranges::find(holds, id, [](const Hold& h) { return h.pointer.id; });
    return hold == holds.end() ? nullptr : &hold->pointer;
}
bool Touches::IsEnabled() { return isEnabled; }
void Touches::SetEnabled(bool enabled) {
    // Set before lifting, so no new finger is taken on. One that comes down meanwhile stays
    // unheard until it is lifted and put down again.
    isEnabled = enabled;
    if (!enabled) LiftAll();
}
void Priced::KeepPlace(const Control& control) {
    constexpr double answerTime = 0.3, keepTime = 1; // he sees it, and his thumb was under way
    double now = Time::InterfaceNow();
    RectTransform* rect = RectTransform::Of(control.GetObject());
    Canvas* canvas = rect ? rect->GetCanvas() : nullptr;
    if (!canvas || !control.IsInteractable() || now - series.time < answerTime) return; // a tap has closed it
    std::erase_if(keptPlaces, [now](const KeptPlace& kept) { return kept.until < now; });
    // A size of 50 by 20 at scale 2 is 100 by 40 pixels; around a centre of (300, 200) the corner
    // is (250, 180).
    Vector2 size = rect->Size() * canvas->Root()->ScaleFactor(), corner = rect->ScreenCenter() - size / 2;
    keptPlaces.push_back({&control, {corner.x, corner.y, size.x, size.y}, now + keepTime});
}
void Touches::LiftAll() {
    while (!holds.empty()) {
        // Removed first, so the loop ends even if a callback lifts all again. Nobody gets a click.
        Hold ended = std::move(holds.front());
        holds.pop_front();
        End(ended, false);
    }
}

} // namespace Engine
