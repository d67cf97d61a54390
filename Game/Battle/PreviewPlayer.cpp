/*
 * Keeps one copy of a template alive through scene changes, far off the world, and lets its camera
 * draw into a texture that a menu's RawImage shows. Instance() makes the copy at first need and
 * Init() then binds it to the costume and weapon events. Those events swap the skin or the weapons
 * in its hands and then refresh the idle animation. ShowOn() wakes the hero, fits the texture to
 * the image and hands it over.
 */
#include "Game/Battle/PreviewPlayer.h"
#include "Engine/Canvas/Canvas.h"
#include "Engine/Canvas/Graphic.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Scene.h"
#include "Engine/Rendering/ParticleSystem.h"
#include "Engine/Resources/Template.h"
#include "Framework/Util/ObjectUtil.h"
#include "Game/Battle/CharacterBase.h"
#include "Game/Battle/CharacterSkin.h"
#include "Game/Costume/CostumeManager.h"
#include "Game/Statics/CostumeData.h"
#include "Game/Statics/WeaponData.h"
#include "Game/Weapon/WeaponSlots.h"
#include <cmath>

namespace Vantrel {

COMPONENT(PreviewPlayer)

PreviewPlayer* PreviewPlayer::Instance() {
    if (_instance) return _instance.Get();
    SceneObject* origin = Resources::LoadTemplate(PATH_INSTANCE);
    if (!origin) {
        Log::Error(Format("[PlayerPreview - Instance] ({0})에 원본 파일이 존재하지 않습니다.", PATH_INSTANCE));
        return nullptr;
    }
    SceneObject* preview = Copy(origin);
    Scene::Keep(preview);
    preview->SetPosition({10000, 10000, 10000});
    _instance = preview->GetComponent<PreviewPlayer>();
    // Comes after _instance is set, so whatever Init() sets off and asks for Instance() finds this
    // copy and does not make a second.
    _instance->Init();
    return _instance.Get();
}

void PreviewPlayer::ShowOn(RawImage* picture) {
    PreviewPlayer* hero = Instance();
    if (!hero) return;
    hero->ShowPreview();
    Canvas* canvas = picture->GetRectTransform()->GetCanvas();
    // Canvas units times the root's scale give screen pixels, rounded up: a width of 300 at scale
    // 1.5 makes 450. The height is not looked at, as the picture is square.
    int side = int(std::ceil(picture->GetRectTransform()->Width() * (canvas ? canvas->Root()->ScaleFactor() : 1)));
    if (side != hero->Picture()->Width()) hero->SetPictureSize(side);
    picture->SetTexture(hero->Picture());
}

void PreviewPlayer::Init() {
    _camera->Target = _picture = Texture::Create(1, 1); // until it is known how large he is shown
    CostumeManager::OnChangeCostume.Add(this, &PreviewPlayer::ChangeSkin);
    WeaponSlots::OnEquipMainWeapon.Add(this, &PreviewPlayer::EquipMainWeapon);
    WeaponSlots::OnUnequipMainWeapon.Add(this, &PreviewPlayer::UnEquipMainWeapon);
    // The events tell of later changes alone, so the costume worn now is fetched here. This also
    // arms him, through ChangeSkin().
    ChangeSkin(CostumeManager::EquipingCostumeID(), -1);
}
void PreviewPlayer::SetPictureSize(int side) { _picture->Resize(side, side, false); }
void PreviewPlayer::Release() {
    CostumeManager::OnChangeCostume.Remove(this, &PreviewPlayer::ChangeSkin);
    WeaponSlots::OnEquipMainWeapon.Remove(this, &PreviewPlayer::EquipMainWeapon);
    WeaponSlots::OnUnequipMainWeapon.Remove(this, &PreviewPlayer::UnEquipMainWeapon);
}
void PreviewPlayer::OnDestroy() {
    Release();
    // Init() created the texture, so it goes with this object.
    Destroy(_picture.Get());
}

// Null until a first skin is there. A change of costume puts another object here, so ask anew
// instead of keeping it.
SceneObject* PreviewPlayer::TF_Rotator() const { return _skin ? _skin->GetObject() : nullptr; }

void PreviewPlayer::ShowPreview() {
    GetObject()->SetActive(true);
    // Must follow SetActive(true): it does nothing on an inactive object, so what changed while he
    // was hidden is caught up here.
    UpdateBattleIdleAnim();
    _skin->GetObject()->SetLocalRotation({});
}

void PreviewPlayer::ShowOff() {
    ParticleSystem::PlayOnce(GetObject(), "Fx_New_Hat");
    _skin->Anim()->Play("NewHat", 2);
}

void PreviewPlayer::ChangeSkin(int32_t costumeId, int32_t /*lastCostumeId*/) {
    const CostumeData* costume = CostumeData::Get(costumeId);
    if (!costume) return;
    std::string path = "Costume/Skins/" + costume->Prefab;
    auto* skin = ObjectUtil::LoadAndInstantiate<CharacterSkin>(path, GetObject());
    if (!skin) return Log::Error("[PreviewPlayer.ChangeSkin] 찾으려는 스킨이 없습니다! : Path=" + path);
    // The old skin goes when the new one has been made. An unknown costume or a missing template
    // thus leaves him dressed as he was.
    if (_skin) Destroy(_skin->GetObject());
    _skin = skin;
    // The new skin has anchors of its own, so the weapon is made again for them.
    EquipMainWeapon(WeaponSlots::GetEquipingMainWeaponStatus());
    // Needed when no weapon is worn: EquipMainWeapon() then returns before it reaches its own
    // call.
    UpdateBattleIdleAnim();
}

void PreviewPlayer::TakeWeaponsAway() {
    for (auto* weapon : {&_mainWeapon, &_mainWeaponAltHand})
        if (*weapon) Destroy(weapon->Get());
}
void PreviewPlayer::EquipMainWeapon(const OwnedWeapon& weapon) {
    // No weapon, or one without a row in the data, leaves his hands as they are.
    const WeaponData* row = weapon ? WeaponData::Get(weapon->WeaponId) : nullptr;
    if (!row) return;
    TakeWeaponsAway();
    _mainWeapon = CharacterSkin::PutInHand(row->Prefab, _skin->TF_WeaponAnchor());
    _mainWeaponAltHand = CharacterSkin::PutInHand(row->Prefab_AltHand, _skin->TF_WeaponAnchor_AltHand());
    UpdateBattleIdleAnim();
}
// Which weapon was taken off does not matter; both hands are emptied.
void PreviewPlayer::UnEquipMainWeapon(const OwnedWeapon&) {
    TakeWeaponsAway();
    UpdateBattleIdleAnim();
}

void PreviewPlayer::UpdateBattleIdleAnim() {
    if (!GetObject()->IsActiveInHierarchy()) return;
    _skin->Anim()->SetBool("InBattle", true);
    _skin->Anim()->Play(WeaponSlots::GetIdleAnimHash_ByEquipingWeapon(), 1);
}

} // namespace Vantrel
