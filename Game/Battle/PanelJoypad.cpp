/*
 * Turns one finger's touch into a direction and a strength for the target it steers. OnPointerDown
 * starts the touch, Update follows the finger each frame, and OnPointerUp or a loss of
 * interactability ends it. The target hears BeginControl first, then moves or rests, and at the
 * end FinishMoveFactor before FinishControl. PlayerJoypad adds a hint for a player who has not
 * touched it for a while.
 */
#include "Game/Battle/PanelJoypad.h"
#include "Engine/Input/Input.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Platform/Screen.h"
#include "Framework/Core/Loader.h"
#include "Framework/Util/ObjectUtil.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Types/GameScene.h"

namespace Vantrel {

COMPONENT(PanelJoypad)
COMPONENT(PlayerJoypad)

void PanelJoypad::Init() {
    _frame->GetObject()->SetPosition(_defaultRoot->GetObject()->Position());
    _pad->SetAnchoredPosition({});
    SetVisibleType(_visibleType);
    OnInit();
}
void PanelJoypad::Release() { _beginInput = false; }

void PanelJoypad::SetAlpha(float alpha) {
    if (_group) _group->SetAlpha(alpha);
}
void PanelJoypad::SetVisibleType(JoypadVisibleType type) {
    _visibleType = type;
    // Unknown leaves the present alpha as it is; for the others the truth value becomes 1 or 0.
    if (type != JoypadVisibleType::Unknown)
        SetAlpha(type == JoypadVisibleType::Visible_Always || (type == JoypadVisibleType::Visible_Activated && _beginInput));
}

// ---- Touches

void PanelJoypad::OnPointerDown(const Pointer& pointer) {
    // One finger at a time: while it steers, further touches are ignored, and OnPointerUp heeds
    // this id alone.
    if (!_interactable || _beginInput) return;
    _finger = pointer.id;
    _point = pointer.position;
    BeginInput();
}
void PanelJoypad::OnPointerUp(const Pointer& pointer) {
    if (_interactable && _beginInput && pointer.id == _finger) FinishInput();
}
void PanelJoypad::Update() {
    if (!_beginInput) return;
    // Ending it here still gives the target its FinishMoveFactor and FinishControl, which
    // OnPointerUp would withhold by now.
    if (!_interactable) return FinishInput();
    if (const Pointer* pointer = Touches::Find(_finger)) {
        _point = pointer->position;
        DragInput();
    }
}

// Scales pixels to the viewport's own units: on a screen 1000 wide with a viewport of 500, x = 400
// becomes 200.
Vector2 PanelJoypad::FingerPlace() const {
    return {_point.x * _viewport->Width() / float(Screen::Width()), _point.y * _viewport->Height() / float(Screen::Height())};
}
Vector2 PanelJoypad::FindPull() const { return FingerPlace() - _frame->AnchoredPosition(); }
PanelJoypad::Way PanelJoypad::FindWay() const {
    Vector2 way = FindPull();
    // With x before y the angle is 0 straight up and grows clockwise: a pull of (120, 0) gives a
    // quarter turn and, at a limit of 120, a factor of 1.
    return {way, way.Length(), std::atan2(way.x, way.y), Clamp01(way.Length() / _limitRadius)};
}

void PanelJoypad::BeginInput() {
    if (_target) _target->BeginControl();
    OnBeginInput();
    if (_visibleType != JoypadVisibleType::Invisible) SetAlpha(1);
    _beginInput = true;
    _frame->SetAnchoredPosition(FingerPlace());
    _pad->SetAnchoredPosition({});
}
void PanelJoypad::DragInput() {
    Way way = FindWay();
    // With the radius of 15 a pull of 14 counts as rest, while one of 15 already moves him at 15 /
    // 120 = 0.125.
    if (way.length < DeadZone()) {
        if (_target) _target->FinishMoveFactor();
        OnFinishMoveFactor(way.radian, way.factor);
    } else {
        if (_target) _target->UpdateMoveFactor(way.radian, way.factor);
        OnUpdateMoveFactor(way.radian, way.factor);
    }
    // Keeps the direction and cuts the length: a pull of (0, 240) puts the knob at (0, 120).
    _pad->SetAnchoredPosition(way.length > _limitRadius ? way.way * (_limitRadius / way.length) : way.way);
}
void PanelJoypad::FinishInput() {
    if (_visibleType != JoypadVisibleType::Visible_Always) SetAlpha(0);
    if (_target) {
        _target->FinishMoveFactor();
        _target->FinishControl();
    }
    // Measured before GoHome, because the pull counts from where the frame stands now.
    Way way = FindWay();
    OnFinishMoveFactor(way.radian, way.factor);
    _beginInput = false;
    GoHome();
}
void PanelJoypad::GoHome() {
    _frame->GetObject()->SetPosition(_defaultRoot->GetObject()->Position());
    _pad->SetAnchoredPosition({});
}

void PlayerJoypad::Update() {
    PanelJoypad::Update();
    bool isWaiting = GameScene::IsReady() && Quorvel::Loader::IsDone() && !_beginInput &&
                     OnBoardingManager::TutoProgress() < E_TutoProgress::InitialSwordEquipped;
    // Any frame that does not count as waiting, such as one with a touch, starts the count anew
    // and hides the hint.
    _waited = isWaiting ? _waited + Time::DeltaTime() : 0;
    _hint->SetActive(_waited > HINT_AFTER);
}
PanelJoypad* PlayerJoypad::LoadAndInstantiate(SceneObject* parent) {
    auto* joypad = ObjectUtil::LoadAndInstantiate<PanelJoypad>(PATH, parent);
    if (joypad) RectTransform::Of(joypad->GetObject())->Stretch();
    return joypad;
}

} // namespace Vantrel
