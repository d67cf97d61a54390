#pragma once
#include "Engine/Animation/Animator.h"
#include "Engine/Physics/Body.h"
#include "Engine/Rendering/ModelRenderer.h"
#include "Framework/Util/BehaviourBase.h"
#include "Game/Types/Names.h"

namespace Vantrel {

class CharacterBase;

// Stands beside the animator and hands its clips' events on to the character: "PlaySound Jump", "TerminateState" ...
class UnitAnimEventCatcher : public BehaviourBase, public IClipListener {
public:
    CharacterBase* HostUnit() const { return _hostUnit.Get(); }
    void SetHostUnit(CharacterBase* unit) { _hostUnit = unit; }
    void OnClipEvent(const ClipEvent& event) override;

private:
    void SendTimingActionEvent(int timing);
    void CreateEffect(const std::string& key);
    void PlaySound(const std::string& name);
    void PlayRandomSound_4(const std::string& name);
    void StartSlowMotion(float timeScaleMult);
    void EndSlowMotion();
    void TerminateState();
    void Disappear();
    void DisableHeadRotation();
    void EnableHeadRotation();
    bool HasHostForSlowMotion() const;

    Ref<CharacterBase> _hostUnit;
};

// What one sees of a character: his model, the places where things hang on it, and what a hit does to its colours.
class CharacterSkin : public BehaviourBase {
public:
    void SetModel(std::string_view name); // puts its places where that body has them
    void Init(CharacterBase* hostUnit);

    Animator* Anim() const { return _anim.Get(); }
    ModelRenderer* BodyRenderer() const { return _bodyRenderer.Get(); }
    SceneObject* TF_HipTransform() const { return _tf_HipTransform.Get(); }
    SceneObject* TF_Center() const { return _tf_Center.Get(); }
    SceneObject* TF_OverHead() const { return _tf_OverHead.Get(); }
    SceneObject* TF_Carry() const { return _tf_Carry ? _tf_Carry.Get() : _tf_HipTransform.Get(); }
    SceneObject* TF_GunFire() const { return _tf_GunFire ? _tf_GunFire.Get() : GetObject(); }
    SceneObject* TFCustomHead() const { return _tfCustomHead.Get(); }
    SceneObject* TF_WeaponAnchor() const { return _tf_WeaponAnchor.Get(); }
    SceneObject* TF_WeaponAnchor_AltHand() const { return _tf_WeaponAnchor_AltHand.Get(); }
    SceneObject* TF_WeaponAnchor_Back() const { return _tf_WeaponAnchor_Back.Get(); }
    SceneObject* TF_WeaponAnchor_Back_Alt() const { return _tf_WeaponAnchor_Back_Alt.Get(); }
    SceneObject* TF_WeaponAnchor_Back_Bow() const { // lies flat there: its limbs would go through him
        return _tf_WeaponAnchor_Back_Bow ? _tf_WeaponAnchor_Back_Bow.Get() : TF_WeaponAnchor_Back();
    }

    // Where the weapons are: in the hands in battle, else on the back of those who have one.
    SceneObject* GetMainWeaponParent(bool inBattle) const;
    SceneObject* GetMainWeaponAltParent(bool inBattle) const;
    bool IsHaveBackBone() const { return _tf_WeaponAnchor_Back || _tf_WeaponAnchor_Back_Alt; }
    static SceneObject* PutInHand(const std::string& model, SceneObject* hand); // none for an empty name
    bool WeaponVisible() const { return _tf_WeaponAnchor && _tf_WeaponAnchor->IsActive(); }
    void SetWeaponVisible(bool isVisible);

    // The aura of the hero's grade, on the ground and around his hip
    void RegisterSpecialUpgrade();
    void UnRegisterSpecialUpgrade();
    void RefreshSpecialUpgradeFx();
    void RefreshSpecialFx(SceneObject* groundFx, SceneObject* centerFx); // hangs these there; either may be none

    // He comes apart: his pieces fall and lie on the ground. The template may name their bodies, each called like its part of the model;
    // else every piece has one.
    void EnableRagdoll(bool isOn);
    void Ragdollify(const Vector3& force); // struck as well
    void AddForceToRagdoll(const Vector3& force);
    void ResetRagdoll(); // he stands again

    // Of the body's mesh. Wooden parts are stiff: our models have none.
    int32_t BlendShapeCount() const { return _blendShapeCount; }
    void SetBlendShapeWeight(int32_t index, float weight);

    void OnEnable() override;

    void SetVisible(bool isShown);
    void SetKeepAnimatorState(bool keeps) { _anim->SetKeepsState(keeps); }
    void ResetBodyMaterial() { _bodyRenderer->SetSharedMaterial(_originMat.Get()); }
    void StartHitMaterialFx();
    void SetDeadMaterial();

private:
    Routine Co_HitMaterialFx();
    void LoosenParts();
    Routine Co_ShowLooseParts();

    Ref<Animator> _anim;
    Ref<UnitAnimEventCatcher> _animEventCatcher;
    Ref<ModelRenderer> _bodyRenderer;
    Ref<SceneObject> _tf_HipTransform, _tf_Center, _tf_OverHead, _tf_GunFire, _tf_Carry, _tfCustomHead;
    Ref<SceneObject> _tf_WeaponAnchor, _tf_WeaponAnchor_AltHand, _tf_WeaponAnchor_Back, _tf_WeaponAnchor_Back_Alt,
        _tf_WeaponAnchor_Back_Bow;
    Ref<Material> _originMat;
    Ref<SceneObject> _specialGroundFx, _specialCenterFx;
    RoutineHandle _hitFx, _falling;
    std::vector<Ref<Body>> _ragdollRigidbodys;
    Pose _wholePose; // before he came apart
    bool _enableRagdoll = false;
    int32_t _blendShapeCount = 0;

    FIELDS(CharacterSkin, void, Needed(_anim), Needed(_animEventCatcher), Needed(_bodyRenderer), Needed(_tf_HipTransform),
           Needed(_tf_Center), Needed(_tf_OverHead), _tf_GunFire, _tf_Carry, _tfCustomHead, _tf_WeaponAnchor, _tf_WeaponAnchor_AltHand,
           _tf_WeaponAnchor_Back, _tf_WeaponAnchor_Back_Alt, _tf_WeaponAnchor_Back_Bow, _ragdollRigidbodys)
};

} // namespace Vantrel
