/*
 * Turns the events of animation clips into calls on the character, and keeps the visible body:
 * where things hang on it, its weapons, aura, materials and its falling apart. Init ties the event
 * catcher to its unit and remembers the body's material, so it has to run before a hit or a death
 * changes that material. Two routines work over time: one ends the hit flash, the other copies the
 * loose bodies into the model's pose each frame. EnableRagdoll switches between the whole and the
 * broken figure, and the pose saved at the break is what brings him back.
 */
#include "Game/Battle/CharacterSkin.h"
#include "Engine/Core/Log.h"
#include "Engine/Math/Mathf.h"
#include "Game/Ability/SpecialUpgradeManager.h"
#include "Game/Battle/CharacterBase.h"
#include "Game/Common/SO_ConfigData.h"
#include "Game/Common/SoundManager.h"
#include "Game/Common/TimeManager.h"
#include <algorithm>
#include <array>

namespace Vantrel {

COMPONENT(CharacterSkin)
COMPONENT(UnitAnimEventCatcher)

// ---- What clips tell

void UnitAnimEventCatcher::OnClipEvent(const ClipEvent& event) {
    using My = UnitAnimEventCatcher;
    // The chain stops at the first Call that returns true. A method that clips should reach has to
    // be entered here under the name they use.
    event.Call("SendTimingActionEvent", this, &My::SendTimingActionEvent) || event.Call("PlaySound", this, &My::PlaySound) ||
        event.Call("PlayRandomSound_4", this, &My::PlayRandomSound_4) || event.Call("StartSlowMotion", this, &My::StartSlowMotion) ||
        event.Call("EndSlowMotion", this, &My::EndSlowMotion) || event.Call("TerminateState", this, &My::TerminateState) ||
        event.Call("Disappear", this, &My::Disappear) || event.Call("DisableHeadRotation", this, &My::DisableHeadRotation) ||
        event.Call("EnableHeadRotation", this, &My::EnableHeadRotation) || event.Call("CreateEffect", this, &My::CreateEffect);
}
void UnitAnimEventCatcher::SendTimingActionEvent(int timing) {
    if (_hostUnit) _hostUnit->DoTimingEvent(timing);
}
void UnitAnimEventCatcher::CreateEffect(const std::string& key) {
    if (_hostUnit) _hostUnit->CreateEffect(key);
}
void UnitAnimEventCatcher::PlaySound(const std::string& name) {
    // The unit takes no part in the sound, but a catcher without one stays mute.
    if (_hostUnit) SoundManager::PlaySfx(name);
}
void UnitAnimEventCatcher::PlayRandomSound_4(const std::string& name) {
    // The clip gives the common beginning: "Step" leads to a choice between "Step1" and "Step2".
    std::array names{name + "1", name + "2"};
    if (_hostUnit) SoundManager::PlayRandomSfx(1, 1, SoundManager::DefaultLimit, names);
}
// The other events pass over a missing unit in silence; the two for slow motion log it.
bool UnitAnimEventCatcher::HasHostForSlowMotion() const {
    if (!_hostUnit) Log::Error("UnitAnimEventParser : hostUnit 이 Null 입니다!!");
    return bool(_hostUnit);
}
void UnitAnimEventCatcher::StartSlowMotion(float timeScaleMult) {
    if (HasHostForSlowMotion()) TimeManager::StartSlowMotion(999, timeScaleMult);
}
void UnitAnimEventCatcher::EndSlowMotion() {
    if (HasHostForSlowMotion()) TimeManager::EndSlowMotion();
}
void UnitAnimEventCatcher::TerminateState() {
    if (_hostUnit) _hostUnit->TerminateState();
}
void UnitAnimEventCatcher::Disappear() {
    if (_hostUnit) _hostUnit->DeadDisappear();
}
void UnitAnimEventCatcher::DisableHeadRotation() {
    if (_hostUnit) _hostUnit->SetEnableHeadRotation(false);
}
void UnitAnimEventCatcher::EnableHeadRotation() {
    if (_hostUnit) _hostUnit->SetEnableHeadRotation(true);
}

// ---- The skin

void CharacterSkin::SetModel(std::string_view name) {
    _bodyRenderer->SetModel(name);
    // Without a model there is no height to measure, so the places stay where they were.
    if (!_bodyRenderer->GetModel()) return;
    // All places follow from the height. At 1.8 the hip is at 0.63, the centre at 0.9, the mark at
    // 2.05 with scale 0.6, and the gun fire at 0.7 instead of 0.9. At 3 the scale would be 1 and
    // is held at 0.85.
    float top = _bodyRenderer->GetModel()->High().y;
    _tf_HipTransform->SetLocalPosition({0, top * 0.35f, 0});
    _tf_Center->SetLocalPosition({0, top * 0.5f, 0});
    _tf_OverHead->SetLocalPosition({0, top + 0.25f, 0});
    _tf_OverHead->SetLocalScale(Clamp(top / 3, 0.5f, 0.85f)); // a large one's mark is large, and hangs above his level
    if (_tf_GunFire) _tf_GunFire->SetLocalPosition({0, std::min(top * 0.5f, 0.7f), 0}); // no higher, or it flies over the hero
}
void CharacterSkin::Init(CharacterBase* hostUnit) {
    _animEventCatcher->SetHostUnit(hostUnit);
    // ResetBodyMaterial goes back to this one. Were the hit material on the body now, every reset
    // would bring that back.
    _originMat = _bodyRenderer->SharedMaterial();
    if (!_bodyRenderer->GetModel()) Log::Warning("_bodyRenderer.sharedMesh 가 null 입니다.");
}

SceneObject* CharacterSkin::GetMainWeaponParent(bool inBattle) const {
    // Out of battle a skin without a place on its back keeps the weapon in the hand. The result is
    // null if the hand has no place either.
    return !inBattle && _tf_WeaponAnchor_Back ? _tf_WeaponAnchor_Back.Get() : _tf_WeaponAnchor.Get();
}
SceneObject* CharacterSkin::GetMainWeaponAltParent(bool inBattle) const {
    return !inBattle && _tf_WeaponAnchor_Back_Alt ? _tf_WeaponAnchor_Back_Alt.Get() : _tf_WeaponAnchor_AltHand.Get();
}
SceneObject* CharacterSkin::PutInHand(const std::string& model, SceneObject* hand) {
    if (model.empty() || !hand) return nullptr;
    // Each call makes a new object under the hand and leaves there what it already holds.
    SceneObject* weapon = SceneObject::Create(model, hand);
    weapon->AddComponent<ModelRenderer>()->SetModel(model);
    return weapon;
}
void CharacterSkin::SetWeaponVisible(bool isVisible) {
    for (auto& hand : {_tf_WeaponAnchor, _tf_WeaponAnchor_AltHand})
        if (hand) hand->SetActive(isVisible);
}

void CharacterSkin::RegisterSpecialUpgrade() {
    // OnChangeGrade tells of later changes, so the call below shows the grade he has already.
    // UnRegisterSpecialUpgrade has to name the same method to undo this.
    SpecialUpgradeManager::OnChangeGrade.Add(this, &CharacterSkin::RefreshSpecialUpgradeFx);
    RefreshSpecialUpgradeFx();
}
void CharacterSkin::UnRegisterSpecialUpgrade() {
    SpecialUpgradeManager::OnChangeGrade.Remove(this, &CharacterSkin::RefreshSpecialUpgradeFx);
}
void CharacterSkin::RefreshSpecialUpgradeFx() {
    // The old pair goes first, or each change of grade would leave another aura on him.
    for (SceneObject* old : {_specialGroundFx.Get(), _specialCenterFx.Get()})
        if (old) Destroy(old);
    _specialGroundFx = SpecialUpgradeManager::CreateGroundFx(GetObject());
    _specialCenterFx = SpecialUpgradeManager::CreateCenterFx(TF_HipTransform());
}

void CharacterSkin::RefreshSpecialFx(SceneObject* groundFx, SceneObject* centerFx) {
    // These are not kept in _specialGroundFx and _specialCenterFx, so a later
    // RefreshSpecialUpgradeFx does not destroy them.
    if (groundFx) groundFx->SetParent(GetObject(), false);
    if (centerFx) centerFx->SetParent(TF_HipTransform(), false);
}

// ---- Coming apart

// Each body begins in the middle of its part, and a little push keeps them from lying in one another.
void CharacterSkin::LoosenParts() {
    const Model* model = _bodyRenderer->GetModel();
    if (!model) return;
    SceneObject* figure = _bodyRenderer->GetObject();
    // Bodies are made at the first fall and used again at the next. If the template names some,
    // none are added, and parts without a body stay in the pose as they are.
    if (_ragdollRigidbodys.empty())
        for (const Model::Part& part : model->Parts())
            if (part.hasSolids) _ragdollRigidbodys.emplace_back(SceneObject::Create(part.name, figure)->AddComponent<Body>());

    Pose& pose = _bodyRenderer->GetPose();
    // Saved before any part is marked free; EnableRagdoll(false) puts this copy back.
    _wholePose = pose;
    pose.parts.resize(model->Parts().size());
    for (const Ref<Body>& body : _ragdollRigidbodys) {
        // The name joins a body to its part. A body that is gone or matches no part gives -1 and
        // is passed over.
        int part = body ? model->FindPart(body->Name()) : -1;
        if (part < 0) continue;
        Matrix place = _bodyRenderer->PartPlace(part);
        // PartPlace speaks in the figure's own space, so the middle and the turn are both carried
        // into the world for the body.
        Vector3 middle = place.Point(model->Parts()[size_t(part)].center);
        body->GetObject()->SetPosition(figure->ToWorld(middle));
        body->GetObject()->SetRotation(figure->Rotation() * Quaternion::LookRotation(place.z, place.y));
        // Level and outwards from the figure's axis, so the pieces fly apart and not all to one
        // side.
        Vector3 away = figure->Rotation() * middle.Flat().Normalized();
        body->Push(away * 2 + Vector3::Up * 2);
        // The axis lies level and square to the push: for away (1, 0, 0) it is (0, 0, -1), and the
        // top of the piece tips over the way it flies.
        body->SetSpin(Vector3(away.z, 0, -away.x) * 300);
        pose.parts[size_t(part)].isFree = true;
        // A body carries place and turn but no scale, so the lengths of the axes are kept here for
        // the drawing.
        pose.parts[size_t(part)].size = {place.x.Length(), place.y.Length(), place.z.Length()};
    }
}
Routine CharacterSkin::Co_ShowLooseParts() {
    // It has no end of its own; EnableRagdoll(false) stops it through _falling.
    for (;;) {
        SceneObject* figure = _bodyRenderer->GetObject();
        Pose& pose = _bodyRenderer->GetPose();
        for (const Ref<Body>& body : _ragdollRigidbodys) {
            int index = body && _bodyRenderer->GetModel() ? _bodyRenderer->GetModel()->FindPart(body->Name()) : -1;
            if (index < 0) continue;
            Pose::Part& part = pose.parts[size_t(index)];
            part.turn = figure->Rotation().Inverse() * body->GetObject()->Rotation();
            // The body sits in the middle of the part, but move is where the part's origin goes,
            // so the turned and scaled centre is taken off. Unturned, with the centre 0.5 up,
            // scale 2 and the body at height 1.3, move is 0.3 up.
            part.move = figure->ToLocal(body->GetObject()->Position()) -
                        part.turn * (_bodyRenderer->GetModel()->Parts()[size_t(index)].center * part.size);
        }
        // Told once, after all parts have moved.
        _bodyRenderer->PoseChanged();
        co_await NextFrame();
    }
}

void CharacterSkin::EnableRagdoll(bool isOn) {
    // Asking for the present state does nothing. Without this a second fall would save the broken
    // pose as the whole one, and he could not stand again.
    if (std::exchange(_enableRagdoll, isOn) == isOn) return;
    // The bodies must be in the places of their parts before they are set free below.
    if (isOn) LoosenParts();
    for (const Ref<Body>& body : _ragdollRigidbodys)
        if (body) body->SetFree(isOn);
    if (isOn) {
        // While the skin is inactive no routine is started here; OnEnable does it when he is shown
        // again.
        if (IsActiveAndEnabled()) OnEnable();
    } else {
        // The routine ends first, or it would write the fallen places into the restored pose at
        // the next frame.
        _falling.Stop();
        _bodyRenderer->GetPose() = std::move(_wholePose);
        _bodyRenderer->PoseChanged();
    }
}
void CharacterSkin::OnEnable() {
    if (_enableRagdoll) _falling = StartRoutine(Co_ShowLooseParts());
}
void CharacterSkin::Ragdollify(const Vector3& force) {
    // The animator is off before the pose is saved and handed to the bodies; ResetRagdoll turns it
    // on again.
    _anim->SetEnabled(false);
    EnableRagdoll(true);
    // This comes on top of the small push of LoosenParts. On one who lies in pieces already, it is
    // all that happens.
    for (const Ref<Body>& body : _ragdollRigidbodys)
        if (body) body->Push(force);
}
void CharacterSkin::AddForceToRagdoll(const Vector3& force) {
    if (!_enableRagdoll) return;
    Body* nearest = nullptr;
    // One body takes the whole force: the nearest to the hip, and of two equally near the first in
    // the list. On a whole figure the call does nothing.
    auto way = [this](const Body* body) { return Distance(body->GetObject()->Position(), TF_HipTransform()->Position()); };
    for (const Ref<Body>& body : _ragdollRigidbodys)
        if (body && (!nearest || way(body.Get()) < way(nearest))) nearest = body.Get();
    if (nearest) nearest->Push(force);
}
void CharacterSkin::ResetRagdoll() {
    _anim->SetEnabled(true);
    EnableRagdoll(false);
}

void CharacterSkin::SetBlendShapeWeight(int32_t, float) {
    if (!_bodyRenderer) Log::Error("_bodyRenderer가 할당되지 않았습니다!");
}

void CharacterSkin::SetVisible(bool isShown) {
    GetObject()->SetActive(isShown);
    // Hiding him stops the flash halfway and leaves its material on the body, so showing him puts
    // the original back. That takes off the dead material too.
    if (isShown)
        ResetBodyMaterial();
    else
        _hitFx.Stop();
}
void CharacterSkin::StartHitMaterialFx() {
    if (!GetObject()->IsActiveInHierarchy()) return;
    // A new hit begins the time anew. Were the flash 0.2 seconds long, with hits at 0 and 0.1, the
    // first routine would end the second flash at 0.2 instead of 0.3.
    _hitFx.Stop();
    _hitFx = StartRoutine(Co_HitMaterialFx());
}
Routine CharacterSkin::Co_HitMaterialFx() {
    const SO_ConfigData* config = SO_ConfigData::Instance();
    _bodyRenderer->SetSharedMaterial(config->EnemyHitMaterial.Get());
    co_await Seconds(config->Enemy_Hit_FX_DurationTime);
    ResetBodyMaterial();
}
void CharacterSkin::SetDeadMaterial() {
    // A flash still running would put the original material over the dead one when it ends.
    _hitFx.Stop();
    _bodyRenderer->SetSharedMaterial(SO_ConfigData::Instance()->EnemyDeadMaterial.Get());
}

} // namespace Vantrel
