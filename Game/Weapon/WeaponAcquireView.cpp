/*
 * Presents a weapon while the world is stopped, then sends its icon to the place where the next
 * view shows it. Introduce gathers the weapon and that place; Show fills the view, plays its
 * entrance and holds taps back until Co_OpenInput lets them through. A tap then leads to Hide,
 * which tells the listeners, lets the world go on and either switches the view off or leaves that
 * to Co_FlyIcon. The reveal's sound and haptic wait for an event in the animation.
 */
#include "Game/Weapon/WeaponAcquireView.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"
#include "Engine/Text/Text.h"
#include "Framework/Util/Extensions/Extensions.h"
#include "Game/Common/CacheResourceManager.h"
#include "Game/Common/HapticUtil.h"
#include "Game/Common/SO_ConfigData.h"
#include "Game/Common/SoundManager.h"
#include "Game/Common/TimeManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/Statics/SkillData.h"
#include "Game/Statics/WeaponData.h"
#include "Game/Weapon/Arsenal.h"
#include "Game/Weapon/WeaponEquipmentView.h"
#include <limits>

namespace Vantrel {

COMPONENT(WeaponAcquireView)

void WeaponAcquireView::Introduce(int32_t weaponId, std::function<void()> onClose) {
    // Without that view the place stays zero, which Hide takes to mean that there is nowhere to
    // fly.
    auto* next = ViewManager::GetView<WeaponEquipmentView>();
    ViewManager::ShowView<WeaponAcquireView>(
        std::move(onClose), {weaponId, next ? next->GetWeaponFormPos() : Vector3(), next ? next->GetWeaponIconSize() : Vector2()});
}

void WeaponAcquireView::Show(std::function<void()> onClose, const Args& datas) {
    if (datas.size() != 3) return Log::Error(Format("WeaponAcquireView 데이터가 3개가 아닙니다({0})", int(datas.size())));
    SoundManager::PlaySfx("UI_Weapon_Success");
    GetObject()->SetActive(true);
    BTN_Click->GetObject()->SetActive(true);
    _isOpen = true;
    _onClose = std::move(onClose);
    // Both may still run from the last showing. An old flight would switch the view off in the
    // middle of this one, and an old wait would let taps in too early.
    _inputBlockCor.Stop();
    _hideCor.Stop();
    _worldRest = TimeManager::Stop();
    _moveEndPos = datas[1].As<Vector3>();
    _endIconSize = datas[2].As<Vector2>();
    ShowWeapon(datas[0].As<int32_t>());
    _animator->Play("Appear");
    if (_isSplendid) SoundManager::PlaySfx("UI_LvRV_Progress");
    _canInput = false;
    TMP_Continue->GetObject()->SetActive(false);
    _inputBlockCor = StartRoutine(Co_OpenInput());
    // Cleared at each showing, so whoever wants no flight has to set it after Show.
    IsSkipTransferWeaponIconAnim = false;
}

void WeaponAcquireView::ShowWeapon(int32_t weaponId) {
    // Undoes the last flight, which leaves the icon at its goal and in the size it had there.
    IMG_IconWeapon->GetObject()->SetLocalPosition({});
    IMG_IconWeapon->GetObject()->SetLocalScale(Vector3::One);
    auto* row = WeaponData::Get(weaponId);
    if (!row) return;
    IMG_IconWeapon->SetSprite(CacheResourceManager::Instance().GetWeaponIcon(row->IconSprite));
    _isSplendid = IsSplendid(row->Rarity_Enum);
    // Show plays the entrance only after ShowWeapon, so the animator knows by then which kind of
    // weapon it is.
    _animator->SetBool("IsSplendid", _isSplendid);
    GO_Splendour->SetActive(_isSplendid);
    IMG_Shape->GetObject()->SetActive(_isSplendid);
    IMG_Shape->SetSprite(IMG_IconWeapon->GetSprite());
    auto* config = SO_ConfigData::Instance();
    TMP_Title->SetText(_isSplendid ? ToUpper(ToText(row->Rarity_Enum)) + "!" : "NEW WEAPON!");
    TMP_Title->SetColor(_isSplendid ? config->GetColorByRarity(row->Rarity_Enum) : config->Color_White);
    IMG_Rarity->SetSprite(config->GetRarityIcon(row->Rarity_Enum));
    IMG_Glow->SetColor(config->GetColorByRarity(row->Rarity_Enum));
    IMG_Rays->SetColor(config->GetColorByRarity(row->Rarity_Enum).WithAlpha(0.5f));
    TMP_WeaponName->SetText(row->Name);
    _skillForm->SetForm(row->SkillID_PSV);
    // Null when the weapon has no skill: the frame is hidden then and fixed words take the place
    // of name and description.
    auto* skill = _skillForm->Data();
    GO_FrameSkill->SetActive(skill);
    TMP_SkillName->SetText(skill ? skill->Name : "None Skill");
    TMP_SkillDesc->SetText(skill ? skill->Description() : "Don't Have Skill");
}

void WeaponAcquireView::OnClipEvent(const ClipEvent& event) {
    if (event.name == "OnReveal") PlayReveal();
}
void WeaponAcquireView::PlayReveal() {
    SoundManager::PlaySfx("UI_GachaGet_Good");
    HapticUtil::Haptic(HapticPreset::HeavyImpact);
}

Routine WeaponAcquireView::Co_OpenInput() {
    co_await Seconds(_blockSec);
    // The text comes together with the input, so that it invites a tap only once a tap counts.
    _canInput = true;
    TMP_Continue->GetObject()->SetActive(true);
}
void WeaponAcquireView::OnButtonEvent(Button* button) {
    WeaponAcquireView_Base::OnButtonEvent(button);
    if (BTN_Click == button && _canInput) Hide();
}

void WeaponAcquireView::Hide() {
    // Only the first call of a showing gets through, so the listeners are not told twice. The flag
    // falls before they are called, so a listener that calls Hide itself does no harm.
    if (!std::exchange(_isOpen, false)) return;
    _canInput = false;
    // The listeners run while the world is still held; the line after this gives up the view's own
    // hold.
    _onClose();
    _worldRest = {};
    // The view stays active during the flight, so the area that takes the taps is switched off
    // separately.
    BTN_Click->GetObject()->SetActive(false);
    if (IsSkipTransferWeaponIconAnim || _moveEndPos == Vector3())
        GetObject()->SetActive(false);
    else
        _hideCor = StartRoutine(Co_FlyIcon());
}
// First away from its goal, then over to it.
Routine WeaponAcquireView::Co_FlyIcon() {
    _animator->Play("Disappear");
    SceneObject* icon = IMG_IconWeapon->GetObject();
    // A negative ratio puts the middle point behind the start. From 0 to a goal at 100, a ratio of
    // -0.5 gives -50, so the path is first pulled backwards.
    Vector3 start = icon->Position(), middle = start + (_moveEndPos - start) * _middleMoveRatio;
    // Scales the icon to the size at its goal, by width alone: 50 there and 200 here gives 0.25.
    float endScale = _endIconSize.x / IMG_IconWeapon->GetRectTransform()->Width();
    auto place = [&](float way, float growth) {
        icon->SetPosition(Quorvel::CalcBezier(start, middle, _moveEndPos, way));
        icon->SetLocalScale(Vector3::One * Quorvel::CalcBezier(1.f, _middleScale, endScale, growth));
    };
    // The icon is placed before each wait, so the first step shows in the same frame in which the
    // flight begins.
    for (float time = 0; time < _iconMoveTime; co_await NextFrame()) {
        time += Time::DeltaTime();
        place(_moveCurve.Evaluate(time / _iconMoveTime), _scaleCurve.Evaluate(time / _iconMoveTime));
    }
    // The last step can run past the end of the time, and the curves need not end at 1. This puts
    // the icon exactly on its goal, at its final size, before the view goes off.
    place(1, 1);
    GetObject()->SetActive(false);
}

} // namespace Vantrel
