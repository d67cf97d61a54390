#pragma once
#include "Engine/Canvas/Canvas.h"
#include "Engine/Canvas/Touches.h"
#include "Framework/Util/BehaviourBase.h"
#include "Game/Battle/IPlayableCharacter.h"

namespace Vantrel {

ENUM(JoypadVisibleType, Unknown = -1, Invisible = 0, Visible_Activated = 1, Visible_Always = 2) // Activated: while it is touched

// A joystick that comes to the thumb: its base goes where the finger comes down, its knob follows, and both go home afterwards.
class PanelJoypad : public BehaviourBase, public IPressable {
public:
    using Needs = RectTransform;

    void Init();
    void Release();

    bool Interactable() const { return _interactable; }
    void SetInteractable(bool isInteractable) { _interactable = isInteractable; } // a touch under way ends with the next frame
    JoypadVisibleType VisibleType() const { return _visibleType; }
    void SetVisibleType(JoypadVisibleType type);
    IPlayableCharacter* Target() const { return _target.Get(); }
    void SetTarget(IPlayableCharacter* target) { _target = target; }

    void OnPointerDown(const Pointer& pointer) override;
    void OnPointerUp(const Pointer& pointer) override;
    void Update() override;

protected:
    virtual void OnInit() {}
    virtual void OnBeginInput() {}
    virtual void OnUpdateMoveFactor(float /*radian*/, float /*factor*/) {}
    virtual void OnFinishMoveFactor(float /*radian*/, float /*factor*/) {}
    virtual void BeginInput();
    virtual void DragInput();
    virtual void FinishInput();
    virtual Vector2 FindPull() const; // from where it began to the finger
    void GoHome();
    void SetAlpha(float alpha);

    virtual float DeadZone() const { return _conditionRadius; } // a shorter pull counts as none

    bool _beginInput = false;
    Vector2 _point; // where the finger is, in pixels

private:
    struct Way {
        Vector2 way;
        float length, radian, factor;
    };
    Vector2 FingerPlace() const; // in the viewport
    Way FindWay() const;

    bool _interactable = false;
    JoypadVisibleType _visibleType = JoypadVisibleType::Visible_Activated;
    float _conditionRadius = 15; // nothing happens within it
    float _limitRadius = 120;    // the knob goes no further
    Ref<CanvasGroup> _group;
    Ref<RectTransform> _viewport, _defaultRoot, _frame, _pad;

    int _finger = 0;
    Ref<IPlayableCharacter> _target;

    FIELDS(PanelJoypad, void, _interactable, _visibleType, _conditionRadius, _limitRadius, _group, Needed(_viewport), Needed(_defaultRoot),
           Needed(_frame), Needed(_pad))
};

// The hero's. Until he holds his first weapon it shows who waits how one walks.
class PlayerJoypad : public PanelJoypad {
public:
    static constexpr const char* PATH = "DivadaVadad/UI/PlayerJoypad";
    static constexpr float HINT_AFTER = 3; // seconds
    static PanelJoypad* LoadAndInstantiate(SceneObject* parent);
    void Update() override;

private:
    Ref<SceneObject> _hint;
    FIELDS(PlayerJoypad, PanelJoypad, _hint)
    float _waited = 0;
};

} // namespace Vantrel
