/*
 * Holds the canvas layers by type, so that other code can hang its views on them, and runs two
 * things in each frame: the fading of the lobby and the windows, and the back key. Init has to
 * fill the dictionary before GetLayerTransform is asked, and Release empties it.
 */
#include "Game/UI/UILayerGroup.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Time.h"
#include "Engine/Input/Input.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Platform/Screen.h"
#include "Game/Battle/CharacterHUD.h"
#include "Game/Chest/ChestRewardView.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/ViewManager.h"

namespace Vantrel {

COMPONENT(UILayerGroup)

void UILayerGroup::Init() {
    const std::pair<UILayerType, Ref<RectTransform>> layers[] = {
        {UILayerType::RTF_Root, RTF_Root},
        {UILayerType::RTF_BattleEffect, RTF_BattleEffect},
        {UILayerType::RTF_BattleTop, RTF_BattleTop},
        {UILayerType::RTF_Joystick, RTF_Joystick},
        {UILayerType::RTF_LobbyMain, RTF_LobbyMain},
        {UILayerType::RTF_LobbyBottom, RTF_LobbyBottom},
        {UILayerType::RTF_LobbyMiddle, RTF_LobbyMiddle},
        {UILayerType::RTF_LobbyTop, RTF_LobbyTop},
        {UILayerType::RTF_FullScreenPopup, RTF_FullScreenPopup},
        {UILayerType::RTF_ToastPopup, RTF_ToastPopup},
        {UILayerType::RTF_TouchBlock, RTF_TouchBlock},
        {UILayerType::RTF_BattleTopFull, RTF_BattleTopFull},
        {UILayerType::RTF_LobbyMainFull, RTF_LobbyMainFull},
    };
    // Each type leads to the container of the same name; a new layer type needs a row above to be
    // found.
    for (auto& [layer, container] : layers) _layerDict[layer] = container;
    CharacterHUDManager::Init(_hudContainer.Get());
}
void UILayerGroup::Release() {
    CharacterHUDManager::Release();
    _layerDict.Clear();
}

void UILayerGroup::Update() {
    auto* chest = ViewManager::GetView<ChestRewardView>();
    bool stepsAside = CameraManager::IsShowing() || (chest && chest->IsShut()); // the purse would tell what is in it
    // Alpha moves by 4 a second, so a full fade takes a quarter of a second; at 0.05 s a frame it
    // steps by 0.2 and stops exactly at 0 or 1.
    auto fade = [](CanvasGroup& group, bool isSeen) { group.SetAlpha(MoveTowards(group.Alpha(), float(isSeen), 4 * Time::DeltaTime())); };
    for (const Ref<CanvasGroup>& group : _lobby) fade(*group, !stepsAside);
    // Windows vanish while the camera is visiting, unless the world is covered anyway.
    fade(*_windows, !CameraManager::IsVisiting() || ViewManager::IsWorldCovered());
    bool isPhones = Input::IsPressed(Key::Back);
    if (!isPhones && !Input::IsPressed(Key::Escape)) return;
    // Both keys first try to go back. Only the phone's key puts the game aside, and only if there
    // was nothing to go back from and no screen is open.
    if (!ViewManager::GoBack() && isPhones && !ViewManager::IsScreenOpen()) Screen::PutAside();
}

RectTransform* UILayerGroup::GetLayerTransform(UILayerType layer) const { return _layerDict.At(layer).Get(); }
void UILayerGroup::ForceRebuildLayoutImmediate() { RectTransform::SizesChanged(); }

} // namespace Vantrel
