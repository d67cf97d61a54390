#pragma once
#include "Engine/Canvas/Graphic.h"
#include "Engine/Canvas/Poser.h"
#include "Engine/Canvas/Text.h"
#include "Engine/Canvas/Touches.h"

namespace Engine {

// What all controls share: they can be switched off and stay visible, and held down they are smaller and darker.
class Control : public Component, public IPressable {
public:
    using Needs = RectTransform;

    bool IsInteractable() const { return _isInteractable; } // its own flag
    void SetInteractable(bool isInteractable) { _isInteractable = isInteractable; }
    bool CanInteract() const; // with all groups above it
    bool IsPressed() const { return _isPressed; }

    virtual CanvasPose GetPose() const;

    void OnPointerDown(const Pointer& pointer) override;
    void OnPointerUp(const Pointer& pointer) override;
    void OnDisable() override;

protected:
    void SetPressed(bool isPressed);

    bool _isInteractable = true;
    bool _isStill = false; // shows nothing when it is held, such as the dim behind a window
    FIELDS(Control, void, _isInteractable, _isStill)

private:
    bool _isPressed = false;
    double _pressTime = -10;
};

// Tapped, it tells its listeners and then the view above it.
class Button : public Control {
public:
    Event<Button*> OnClick;
    static Event<Button*>& OnRefuse(); // of any button
    void Click();                      // as a tap, whether or not it can interact
    void Refuse();                     // shakes its head

    CanvasPose GetPose() const override;
    void OnPointerClick(const Pointer& pointer) override;

private:
    double _refuseTime = -10;
};

// On or off. Its change is told only when there is one, also when code makes it.
class Toggle : public Control {
public:
    Event<bool> OnValueChanged;
    bool IsOn() const { return _isOn; }
    void SetOn(bool isOn);
    void SetOnQuietly(bool isOn);

    void OnCreate() override;
    void OnPointerClick(const Pointer& pointer) override;

private:
    void Show();
    bool _isOn = false;
    Ref<SceneObject> _onObject, _offObject; // each shown in its state; none is fine
    FIELDS(Toggle, Control, _isOn, _onObject, _offObject)
};

// A value on a line; the fill is as long as the value, the knob stands at its end.
class Slider : public Control, public IDraggable {
public:
    Event<float> OnValueChanged; // only when it changes
    float Value() const { return _value; }
    void SetValue(float value); // held within the range
    float Min() const { return _min; }
    float Max() const { return _max; }
    void SetRange(float min, float max);

    void OnCreate() override;
    void OnPointerDown(const Pointer& pointer) override;
    void OnDrag(const Pointer& pointer) override;
    CanvasPose GetPose() const override { return {}; }

private:
    void Show();
    void Follow(const Pointer& pointer);
    float _min = 0, _max = 1, _value = 0;
    bool _isWhole = false;
    Ref<RectTransform> _fill, _knob; // anchored to the line by this
    FIELDS(Slider, Control, _min, _max, _value, _isWhole, _fill, _knob)
};

// A line of text that the keyboard writes.
class InputField : public Control {
public:
    Event<const std::string&> OnValueChanged;
    Event<const std::string&> OnEndEdit;
    const std::string& GetText() const { return _value; }
    void SetText(std::string text);
    bool IsFocused() const;

    void OnCreate() override;
    void Update() override;
    void OnDisable() override;
    void OnPointerClick(const Pointer& pointer) override;
    void Type(std::string_view text); // as the keyboard does
    void Erase();
    void EndEdit();

private:
    void Show();
    std::string _value;
    int _limit = 0;                 // of characters; 0: none
    Ref<Text> _label, _placeholder; // the placeholder shows while there is no text
    FIELDS(InputField, Control, _value, _limit, _label, _placeholder)
};

} // namespace Engine
