/*
 * Turns touches and typed text into the state of controls, and works out their pose from the time
 * since the last change whenever it is asked for. Setters store a value, update the linked objects
 * and only then tell listeners. A button or toggle raises its own event first and then tells the
 * listener above it. At most one input field has the focus, kept in a static reference.
 */
#include "Engine/Canvas/Controls.h"
#include "Engine/Canvas/Canvas.h"
#include "Engine/Canvas/Motion.h"
#include "Engine/Canvas/Priced.h"
#include "Engine/Core/Time.h"
#include "Engine/Input/Input.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Platform/Device.h"
#include <algorithm>
#include <cmath>

namespace Engine {

COMPONENT(Button)
COMPONENT(Toggle)
COMPONENT(Slider)
COMPONENT(InputField)

// ---- What all share

bool Control::CanInteract() const {
    if (!_isInteractable || !IsActiveAndEnabled()) return false;
    // Goes from the nearest group upwards: the first one switched off decides, unless one that
    // ignores its parents has ended the search before.
    for (const SceneObject* object = GetObject(); object; object = object->Parent())
        if (auto* group = object->GetComponent<CanvasGroup>(); group && group->IsEnabled()) {
            if (!group->IsInteractable()) return false;
            if (group->IgnoresParents()) return true;
        }
    return true;
}

void Control::SetPressed(bool isPressed) {
    // A repeated state must not start the motion again.
    if (isPressed == _isPressed) return;
    _isPressed = isPressed;
    _pressTime = Time::InterfaceNow();
}
void Control::OnPointerDown(const Pointer&) {
    if (CanInteract()) SetPressed(true);
}
// Doesn't ask CanInteract, or a control switched off while held would stay pressed.
void Control::OnPointerUp(const Pointer&) { SetPressed(false); }
void Control::OnDisable() {
    _isPressed = false;
    // Long ago, so that no release is played when it comes back.
    _pressTime = -10;
    Priced::KeepPlace(*this);
}

CanvasPose Control::GetPose() const {
    constexpr float downTime = 0.06f, upTime = 0.14f;
    float past = float(Time::InterfaceNow() - _pressTime);
    if (_isStill) return {};
    if (!_isInteractable) return {.light = 0.55f};
    if (!_isPressed && past >= upTime) return {};
    // Goes down evenly and comes back along a curve. After 0.03 seconds of pressing, pressed is
    // 0.5, size 0.975 and light 0.89.
    float pressed = _isPressed ? std::min(past / downTime, 1.f) : 1 - Motion::Back().Evaluate(past / upTime);
    CanvasPose pose;
    pose.size = 1 - 0.05f * pressed;
    pose.light = 1 - 0.22f * Clamp01(pressed);
    return pose;
}

static IClickEventable* Listener(const Component& control) { return control.GetObject()->GetComponentInParent<IClickEventable>(); }

// ---- Button

void Button::OnPointerClick(const Pointer&) {
    // A button that only a group holds back stays silent; it refuses if its own flag is off.
    if (CanInteract())
        Click();
    else if (!_isInteractable && !_isStill)
        Refuse();
}
void Button::Click() {
    Ref<IClickEventable> listener = Listener(*this); // before somebody takes the button elsewhere
    OnClick(this);
    // The handlers may have destroyed either of them.
    if (listener && Exists()) listener->OnButtonEvent(this);
}
Event<Button*>& Button::OnRefuse() {
    static Event<Button*> event;
    return event;
}
void Button::Refuse() {
    _refuseTime = Time::InterfaceNow();
    OnRefuse()(this);
}
CanvasPose Button::GetPose() const {
    constexpr float refuseTime = 0.2f;
    CanvasPose pose = Control::GetPose();
    float past = float(Time::InterfaceNow() - _refuseTime);
    // Two full swings of up to 6 units that begin and end at 0, so nothing jumps.
    if (past < refuseTime) pose.shift.x = 6 * std::sin(past / refuseTime * 4 * Pi);
    return pose;
}

// ---- Toggle

void Toggle::OnCreate() { Show(); }
void Toggle::SetOnQuietly(bool isOn) {
    _isOn = isOn;
    Show();
}
void Toggle::SetOn(bool isOn) {
    if (isOn == _isOn) return;
    SetOnQuietly(isOn);
    Ref<IClickEventable> listener = Listener(*this);
    OnValueChanged(isOn);
    if (listener && Exists()) listener->OnToggleEvent(this);
}
void Toggle::OnPointerClick(const Pointer&) {
    if (CanInteract()) SetOn(!_isOn);
}
void Toggle::Show() {
    if (_onObject) _onObject->SetActive(_isOn);
    if (_offObject) _offObject->SetActive(!_isOn);
}

// ---- Slider

void Slider::OnCreate() { Show(); }
void Slider::SetRange(float min, float max) {
    _min = min;
    _max = std::max(min, max);
    SetValue(_value);
    // Needed though SetValue shows too: if the value stays 5 while the range goes from 0-10 to
    // 0-20, it returns early, but the share drops from 0.5 to 0.25.
    Show();
}
void Slider::SetValue(float value) {
    value = Clamp(value, _min, _max);
    if (_isWhole) value = std::round(value);
    if (value == _value) return;
    _value = value;
    Show();
    OnValueChanged(value);
}
void Slider::OnPointerDown(const Pointer& pointer) {
    Control::OnPointerDown(pointer);
    if (CanInteract()) Follow(pointer);
}
void Slider::OnDrag(const Pointer& pointer) {
    if (CanInteract()) Follow(pointer);
}
void Slider::Follow(const Pointer& pointer) {
    auto* rect = RectTransform::Of(GetObject());
    Vector2 point;
    if (!Canvas::ScreenToLocal(rect, pointer.position, point)) return;
    Rect line = rect->GetRect();
    // On a line from -100, 200 wide, a touch at 50 gives a share of 0.75. The lower bound avoids a
    // division by zero.
    SetValue(_min + (_max - _min) * Clamp01((point.x - line.x) / std::max(line.width, 0.01f)));
}
void Slider::Show() {
    float share = _max > _min ? (_value - _min) / (_max - _min) : 0;
    if (_fill) _fill->SetAnchorMax({share, _fill->AnchorMax().y});
    if (_knob) _knob->SetAnchors({share, _knob->AnchorMin().y}, {share, _knob->AnchorMax().y});
}

// ---- Input field

static Ref<InputField> focused;

void InputField::OnCreate() { Show(); }
void InputField::OnDisable() {
    Control::OnDisable();
    EndEdit();
}
bool InputField::IsFocused() const { return focused == this; }
void InputField::OnPointerClick(const Pointer&) {
    if (!CanInteract() || IsFocused()) return;
    // The field before gets its OnEndEdit first.
    if (focused) focused->EndEdit();
    focused = this;
    Device::ShowKeyboard(true);
    Show();
}
void InputField::EndEdit() {
    // OnDisable also comes here without the focus, and then the keyboard of another field must
    // stay.
    if (!IsFocused()) return;
    // Given up before the event, so a handler that calls EndEdit again finds nothing to do.
    focused = nullptr;
    Device::ShowKeyboard(false);
    Show();
    OnEndEdit(_value);
}
void InputField::SetText(std::string text) {
    if (text == _value) return;
    _value = std::move(text);
    Show();
    OnValueChanged(_value);
}

static bool IsInside(char byte) { return (uint8_t(byte) & 0xC0) == 0x80; } // of a character of several bytes

void InputField::Type(std::string_view text) {
    std::string value = _value + std::string(text);
    if (_limit > 0) {
        int count = 0;
        // Counts only the first byte of each character and cuts before the one too many: with a
        // limit of 2, "aéb" becomes "aé".
        for (size_t i = 0; i < value.size(); ++i)
            if (!IsInside(value[i]) && ++count > _limit) value.resize(i);
    }
    SetText(std::move(value));
}
void InputField::Erase() {
    // Takes the trailing bytes of a character first, then the one that begins it.
    std::string value = _value;
    while (!value.empty() && IsInside(value.back())) value.pop_back();
    if (!value.empty()) value.pop_back();
    SetText(std::move(value));
}
void InputField::Update() {
    if (!IsFocused()) return;
    for (const Touch& touch : Input::Touches())
        if (touch.phase == Touch::Phase::Began) {
            SceneObject* hit = Touches::Hit(touch.position);
            if (!hit || !hit->IsBelow(GetObject())) return EndEdit();
        }
    // Text comes before Enter, so what was typed in the same frame isn't lost.
    if (!Input::TypedText().empty()) Type(Input::TypedText());
    if (Input::IsPressed(Key::Backspace)) Erase();
    if (Input::IsPressed(Key::Enter)) return EndEdit();
    // Each frame, because the caret blinks.
    Show();
}
void InputField::Show() {
    if (_placeholder) _placeholder->GetObject()->SetActive(_value.empty() && !IsFocused());
    if (!_label) return;
    bool hasCaret = IsFocused() && std::fmod(Time::InterfaceNow(), 1.) < 0.5;
    _label->SetText(hasCaret ? _value + "|" : _value);
}

} // namespace Engine
