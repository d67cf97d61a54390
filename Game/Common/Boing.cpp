/*
 * Tilts objects on a damped spring as the hero walks by, and switches those springs off where they
 * are not needed. BoingReactor works out its own lean each frame. The two switching classes only
 * enable and disable reactors: one compares squared distances to the hero, the other reacts to
 * contacts and to being culled.
 */
#include "Game/Common/Boing.h"
#include "Engine/Core/Log.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Physics/Layers.h"
#include "Game/Types/Hero.h"

namespace Vantrel {

COMPONENT(BoingReactor)
COMPONENT(BoingEnableManager)
COMPONENT(BoingEnableController)

// ---- The spring

void BoingReactor::Update() {
    Vector2 push;
    if (Hero::IsWalking()) {
        Vector3 way = GetObject()->Position() - Hero::Place();
        float distance = way.Flat().Length();
        // The push fades evenly with distance: at 0.4 of a reach of 1.6 it is 0.75, which with 9
        // degrees pulls towards a tilt of 6.75.
        if (distance < _reach) push = Vector2{way.x, way.z}.Normalized() * (1 - distance / _reach);
    }
    // The angular frequency, about 13.8 for 2.2 swings a second. The step is capped because a long
    // frame would make the spring overshoot and blow up.
    float stiffness = 2 * Pi * _frequency, seconds = std::min(Time::DeltaTime(), 1 / 30.f);
    _speed += ((push - _lean) * (stiffness * stiffness) - _speed * (2 * _damping * stiffness)) * seconds;
    _lean += _speed * seconds;
    bool isLeaning = _lean.LengthSquared() + _speed.LengthSquared() > 1e-5f;
    // One more write follows the last moving frame; after that a resting object is left alone.
    if (isLeaning || _isLeaning) {
        float yaw = GetObject()->LocalEulerAngles().y;
        // Lies flat and at right angles to the lean, with the same length. The tilt is multiplied
        // in front of the yaw, so the object's own turn does not change where it leans.
        Vector3 axis{_lean.y, 0, -_lean.x};
        GetObject()->SetLocalRotation(Quaternion::AngleAxis(axis.Length() * _degrees, axis.Normalized()) * Quaternion::Euler(0, yaw, 0));
    }
    _isLeaning = isLeaning;
}
void BoingReactor::OnDisable() {
    _lean = _speed = {};
    if (_isLeaning) GetObject()->SetLocalEulerAngles({0, GetObject()->LocalEulerAngles().y, 0});
    _isLeaning = false;
}

// ---- Who switches it

void BoingEnableManager::Update() {
    if (!Hero::IsThere()) return;
    float distance = (Hero::Place() - GetObject()->Position()).LengthSquared();
    if (_modelVisible && distance > VisibleDistance * VisibleDistance) {
        SetModelVisible(false);
        SetBoingEnable(false);
    } else if (!_modelVisible && distance < VisibleDistance * VisibleDistance)
        SetModelVisible(true);
    // Acts only when the hero crosses the line, so the list is not walked every frame.
    if (_modelVisible && _boingEnable != (distance < EnableDistance * EnableDistance)) SetBoingEnable(!_boingEnable);
}
void BoingEnableManager::SetModelVisible(bool isVisible) {
    _modelVisible = isVisible;
    if (_useModelDisapear_WhenFaraway) _model->SetActive(isVisible);
}
void BoingEnableManager::SetBoingEnable(bool isEnabled) {
    _boingEnable = isEnabled;
    for (const Ref<BoingReactor>& reactor : _boingList)
        if (reactor)
            reactor->SetEnabled(isEnabled);
        else
            Log::Error(Name());
}

void BoingEnableController::SetReactors(bool isEnabled) {
    for (const Ref<BoingReactor>& reactor : _reactors)
        if (reactor) reactor->SetEnabled(isEnabled);
}
void BoingEnableController::Start() {
    SetReactors(false);
    _targetLayer = Layers::Find("BoingFinder");
    OnExit();
}
void BoingEnableController::OnContactBegin(Collider* other) {
    if (other->GetObject()->Layer() == _targetLayer) SetReactors(true);
}
void BoingEnableController::OnContactEnd(Collider* other) {
    if (other->GetObject()->Layer() == _targetLayer) SetReactors(false);
}
void BoingEnableController::OnEnter() {
    if (_cullingObject) _cullingObject->SetActive(true);
}
void BoingEnableController::OnExit() {
    if (_cullingObject) _cullingObject->SetActive(false);
}

} // namespace Vantrel
