/*
 * Shows the amount of one kind of item and lets gains fly into its display. While enabled, each
 * display is listed in the pool under its kind, and it redraws when the purse reports that kind.
 * StackableItemHelper finds displays through the pool by kind, so other code needs no pointer to
 * them. The newest display of a kind is the one that gets the effect and the start point; without
 * a display these calls do nothing.
 */
#include "Game/UserCurrency/StackableItemHud.h"
#include "Engine/Core/Log.h"
#include "Game/Common/CacheResourceManager.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/Exrensions.h"
#include "Game/Common/HapticUtil.h"
#include "Game/Common/SoundManager.h"
#include "Game/DivadaVadad/StackableItemHelper.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/UI/UIGroupManager.h"
#include "Game/UserCurrency/GainPitch.h"
#include "Game/UserCurrency/Purse.h"
#include <map>

namespace Vantrel {

COMPONENT(StackableItemHud)

using enum E_StackableItemType;

void StackableItemHud::SetTargetItemType(E_StackableItemType type) {
    // An active display is listed under its old kind and has to move to the new one, or _OnDisable
    // would later look in the wrong list and leave a stale pointer behind. An inactive one is
    // listed when it is enabled.
    bool isSeen = GetObject()->IsActiveInHierarchy();
    if (isSeen) StackableItemHudPool::UnRegistItemHud(_targetItemType, this);
    _targetItemType = type;
    SetIcon(CacheResourceManager::Instance().GetCurrencyIcon(type));
    if (isSeen) StackableItemHudPool::RegistItemHud(type, this);
}
RectTransform* StackableItemHud::CanvasRect() { return UIGroupManager::Instance().GetLayerTransform(UILayerType::RTF_LobbyMain); }

void StackableItemHud::Init(std::function<void(E_StackableItemType)> onClickSelf) {
    // Subscribes only while no callback is set, so a second Init with a new callback does not add
    // the listener twice.
    if (!_onClickSelf) OnBoardingManager::AddOpenAction(E_OpenContentsType::OpenInAppShop, this, &StackableItemHud::OnOpenInAppShop);
    _onClickSelf = std::move(onClickSelf);
    // The shop may have opened before this call, so the button takes the present state and does
    // not wait for the event.
    OnOpenInAppShop(OnBoardingManager::IsOpenedType(E_OpenContentsType::OpenInAppShop));
}
void StackableItemHud::OnOpenInAppShop(bool isOpen) {
    if (_btnPlus) _btnPlus->GetObject()->SetActive(isOpen && _onClickSelf);
}
void StackableItemHud::OnButtonEvent(Button* button) {
    if (_btnPlus && _btnPlus == button && _onClickSelf && OnBoardingManager::IsOpenedType(E_OpenContentsType::OpenInAppShop))
        _onClickSelf(_targetItemType);
}
void StackableItemHud::SetBackImageVisible(bool isVisible) { _imgBG->SetEnabled(isVisible); }

// ---- The amount

void StackableItemHud::_OnEnable() { StackableItemHudPool::RegistItemHud(_targetItemType, this); }
void StackableItemHud::_OnDisable() { StackableItemHudPool::UnRegistItemHud(_targetItemType, this); }
// The callback passed in is not used: the display listens to the purse itself, which reports all
// kinds, and UpdateUI picks out its own.
void StackableItemHud::RegistEvent(Callback) { Purse::OnChangeStackableItem.Add(this, &StackableItemHud::UpdateUI); }
void StackableItemHud::UnregistEvent(Callback) { Purse::OnChangeStackableItem.Remove(this, &StackableItemHud::UpdateUI); }
void StackableItemHud::UpdateUI(E_StackableItemType type, int64_t amount) {
    if (type == _targetItemType) Refresh(amount, false);
}
int64_t StackableItemHud::GetCurrencyValue_FromUserData() { return Purse::GetStackableItemAmount(_targetItemType); }
std::string StackableItemHud::ValueToString(int64_t amount) { return Exrensions::To1000KFormat(amount); }

// ---- What flies in

void StackableItemHud::SetSpreadPoint_WorldPos(const Vector3& worldPosition) {
    // A world position can be placed only relative to a canvas, so without one the old start point
    // stays.
    RectTransform* canvas = CanvasRect();
    if (!canvas)
        return Log::Error("[StackableItemHud.SepSpreadPoint_WorldPos] CanvasRect 가 지정되지 않았습니다! (StackableItemHelper.Regist 를 "
                          "했는지 확인하세요)");
    SetSpreadPoint_FromWorld(worldPosition, CameraManager::Instance()->MainCamera(), canvas);
}
void StackableItemHud::_OnAbsorbParticle() {
    // The pitch rises with the combo: a Combo_Pitch() of 5 gives 1 + 0.08 * 5 = 1.4. The combo is
    // raised afterwards, so this sound still uses the count from before.
    SoundManager::PlaySfx("AbsorbItem", 1, 1 + 0.08f * float(GainPitch::Combo_Pitch()), 0);
    GainPitch::AddSFXCombo();
    HapticUtil::Haptic(HapticPreset::LightImpact);
}
void StackableItemHud::PlayHaptic() { HapticUtil::Haptic(HapticPreset::LightImpact); }

// ---- All of them

static std::map<E_StackableItemType, std::vector<StackableItemHud*>> _itemHudDict;

// Appended at the end, so the last entry is the display enabled most recently. Unknown is not
// listed.
void StackableItemHudPool::RegistItemHud(E_StackableItemType type, StackableItemHud* hud) {
    if (type != Unknown) _itemHudDict[type].push_back(hud);
}
void StackableItemHudPool::UnRegistItemHud(E_StackableItemType type, StackableItemHud* hud) {
    auto list = _itemHudDict.find(type);
    if (list == _itemHudDict.end()) return;
    if (auto found = std::ranges::find(list->second, hud); found != list->second.end()) list->second.erase(found);
    // Empty lists are removed, so a list that is found has at least one entry; GetItemHud relies
    // on this when it calls back().
    if (list->second.empty()) _itemHudDict.erase(list);
}
// The pointer leads into the pool itself and is no longer valid once the last display of the kind
// is taken out, so use it at once and do not keep it.
const std::vector<StackableItemHud*>* StackableItemHudPool::GetItemHud_All(E_StackableItemType type) {
    auto list = _itemHudDict.find(type);
    return list == _itemHudDict.end() ? nullptr : &list->second;
}
StackableItemHud* StackableItemHudPool::GetItemHud(E_StackableItemType type) {
    auto* list = GetItemHud_All(type);
    return list ? list->back() : nullptr;
}

bool StackableItemHelper::Get_UseAbsorbFx(E_StackableItemType type) {
    auto* hud = StackableItemHudPool::GetItemHud(type);
    return hud && hud->UseAbsorbFx();
}
void StackableItemHelper::Set_UseAbsorbFx(E_StackableItemType type, bool isOn) {
    // Switching on reaches only the newest display and switches the others off, so a gain flies to
    // one place. Switching off reaches them all.
    if (auto* list = StackableItemHudPool::GetItemHud_All(type))
        for (auto* hud : *list) hud->SetUseAbsorbFx(isOn && hud == list->back());
}
// Expects a position in the interface, such as that of a button; SetSpreadPoint_WorldPos is for
// places in the world, which first go through the main camera.
void StackableItemHelper::SetSpreadPoint_FromUI(E_StackableItemType type, const Vector3& position) {
    if (auto* hud = StackableItemHudPool::GetItemHud(type)) hud->SetSpreadPoint_FromUI(position);
}
void StackableItemHelper::FlyFrom(E_StackableItemType type, const Vector3& position) {
    Set_UseAbsorbFx(type, true);
    SetSpreadPoint_FromUI(type, position);
}
void StackableItemHelper::SetSpreadPoint_WorldPos(E_StackableItemType type, const Vector3& position) {
    if (auto* hud = StackableItemHudPool::GetItemHud(type)) hud->SetSpreadPoint_WorldPos(position);
}

} // namespace Vantrel
