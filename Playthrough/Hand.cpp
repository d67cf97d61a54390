/*
 * Plays through one simulated finger and looks up what is active on the screen. Waiting runs
 * frames of the game, so taps and drags pause between their touches to let it take them in. The
 * same finger also holds the joystick: isWalking tells that it is down, start where it went down,
 * and taps and drags first lift it through LetGo. Further calls of Walk steer the finger that is
 * already down.
 */
#include "Playthrough/Hand.h"
#include "Engine/Canvas/Controls.h"
#include "Engine/Input/Input.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Text/Text.h"
#include "Game/Battle/PanelJoypad.h"
#include "Game/Battle/Player.h"
#include "Playthrough/Diary.h"

using namespace Engine;

static constexpr int Finger = 1;
static bool isWalking = false;
static Vector2 start;

void Hand::Wait(double seconds) {
    // The tiny allowance keeps a rounding error in the clock from costing one more frame.
    double end = Time::InterfaceNow() + seconds - 1e-6;
    while (Time::InterfaceNow() < end && Diary::Frame()) {
    }
}

// ---- What is to be seen

SceneObject* Hand::Screen(std::string_view view) {
    ComponentType* type = ComponentType::Find(view);
    if (type)
        for (Component* component : type->living)
            if (component->Exists() && component->GetObject()->IsActiveInHierarchy()) return component->GetObject();
    return nullptr;
}

// Goes depth first and takes the names in order, though other objects may lie between: a/c finds c
// in a/b/c. Each branch narrows its own copy of the span, so siblings still look for the same
// names. The list must not be empty at the start.
static SceneObject* Search(SceneObject* object, std::span<const std::string> names) {
    if (!object->IsActive()) return nullptr;
    if (object->Name() == names[0]) names = names.subspan(1);
    if (names.empty()) return object;
    for (SceneObject* child : object->Children())
        if (SceneObject* found = Search(child, names)) return found;
    return nullptr;
}
SceneObject* Hand::Find(Object* on, std::string_view path) {
    std::vector<std::string> names = Split(path, '/');
    return on ? Search(on, names) : nullptr;
}
bool Hand::CanTap(Object* widget) {
    RectTransform* place = widget && widget->IsActiveInHierarchy() ? RectTransform::Of(widget) : nullptr;
    if (!place) return false;
    auto* control = widget->GetComponent<Control>();
    // The centre alone decides: a widget covered there counts as out of reach even if its edges
    // are free.
    SceneObject* hit = Touches::Hit(place->ScreenCenter());
    return hit && hit->IsBelow(widget) && (!control || control->CanInteract());
}

// ---- Taps

void Hand::Tap(Vector2 pixel) {
    LetGo();
    Input::Down(Finger, pixel);
    Wait(0.07);
    Input::Up(Finger);
    Wait(0.07);
}
bool Hand::Tap(Object* widget) {
    if (!CanTap(widget)) return false;
    Tap(RectTransform::Of(widget)->ScreenCenter());
    return true;
}
void Hand::Drag(Vector2 from, Vector2 to) {
    LetGo();
    Input::Down(Finger, from);
    for (int i = 1; i <= 8; ++i) {
        Wait(0.03);
        Input::Move(Finger, from + (to - from) * (float(i) / 8));
    }
    Wait(0.15); // or it rolls on
    Input::Up(Finger);
    Wait(0.1);
}
bool Hand::ScrollTo(Object* widget, Object* list) {
    for (int tries = 0; tries < 12 && widget && list; ++tries) {
        if (CanTap(widget)) return true;
        Vector2 middle = RectTransform::Of(list)->ScreenCenter(), place = RectTransform::Of(widget)->ScreenCenter();
        // A widget 600 pixels off takes drags of 250, 250 and 100 if the list follows the finger.
        float way = std::clamp(middle.y - place.y, -250.f, 250.f);
        if (std::abs(way) < 5) return false;
        Drag(middle, middle + Vector2{0, way});
    }
    return CanTap(widget);
}

// ---- The joystick

void Hand::LetGo() {
    if (!std::exchange(isWalking, false)) return;
    Input::Up(Finger);
    Wait(0.04);
}
void Hand::Walk(const Vector3& way) {
    if (isWalking && !Vantrel::Player::Instance()->InJoyStickControl()) LetGo(); // something took it away
    Vector2 size{float(Screen::Width()), float(Screen::Height())};
    if (!isWalking) { // where the glass is free
        constexpr Vector2 places[] = {{0.5f, 0.3f}, {0.5f, 0.4f}, {0.25f, 0.3f}, {0.75f, 0.3f}, {0.5f, 0.22f}, {0.25f, 0.5f}, {0.6f, 0.6f}};
        auto isFree = [&](Vector2 place) {
            SceneObject* hit = Touches::Hit({place.x * size.x, place.y * size.y});
            return hit && hit->GetComponentInParent<Vantrel::PanelJoypad>();
        };
        auto* place = std::ranges::find_if(places, isFree);
        // Lets time pass even without a step, so a caller that loops still gets frames.
        if (place == std::end(places)) return Wait(0.1);
        start = {place->x * size.x, place->y * size.y};
        Input::Down(Finger, start);
        isWalking = true;
        Wait(0.04);
    }
    // Height is dropped and the length evened out, so the pull is a seventh of the screen's width
    // however far the goal: about 154 pixels at 1080.
    Vector3 direction = way.Flat().Normalized();
    Input::Move(Finger, start + Vector2{direction.x, direction.z} * (size.x / 7));
}
