/*
 * Shows an update popup whose prefab is named in the settings, so another view can take its place
 * if it has an IUpdateNotifyPopupView. TryLoadView makes the view once and keeps it across scenes;
 * UpdateNotifyPopupView answers its buttons through the callback given to Show.
 */
#include "Framework/Core/UpdateNotify/UpdateNotifyHelper.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Scene.h"
#include "Engine/Resources/Template.h"

using namespace Engine;

namespace Quorvel {

SETTINGS(UpdateNotifySettings)
COMPONENT(UpdateNotifyPopupView)

void UpdateNotifyHelper::ShowPopup(Callback onHide) {
    auto tell = [onHide](EResult result) {
        IsVisiblePopup = false;
        if (onHide) onHide(result);
    };
    // A refused or failed popup answers NotNow, the same as a player who declines.
    if (!IsVisiblePopup && TryLoadView())
        _view->Show(tell);
    else if (onHide)
        onHide(EResult::NotNow);
}
void UpdateNotifyHelper::HidePopup() {
    if (!IsVisiblePopup) return;
    if (_view) _view->Hide();
    IsVisiblePopup = false;
}

// A failure at any step logs its cause and leaves _view empty, so the next call starts over.
bool UpdateNotifyHelper::TryLoadView() {
    if (_view) return true;
    auto fail = [](const std::string& text) {
        Log::Error(text);
        return false;
    };
    auto* settings = UpdateNotifySettings::Load();
    if (!settings) return fail("[UpdateNorifyHelper.TryLoadView] 셋팅 로드에 실패했습니다.");
    const std::string& path = settings->ViewPrefabPath();
    if (path.empty()) return fail("[UpdateNorifyHelper.TryLoadView] 셋팅에 프리팹 경로가 없습니다.");
    SceneObject* original = Resources::LoadTemplate(path);
    if (!original) return fail("[UpdateNorifyHelper.TryLoadView] 뷰 프리팹 로드에 실패했습니다. 경로 : " + path);
    SceneObject* view = Copy(original);
    if (!view) return fail("[UpdateNotifyHelper.TryLoadView] 뷰 생성에 실패했습니다. 경로 : " + path);
    _view = view->GetComponent<IUpdateNotifyPopupView>();
    if (!_view) {
        // Without this, each failed try would leave another copy behind.
        Destroy(view);
        return fail("[UpdateNotifyHelper.TryLoadView] 뷰에서 IUpdateNotifyPopupView 를 찾지 못했습니다. 경로 : " + path);
    }
    Scene::Keep(view);
    return true;
}

void UpdateNotifyPopupView::Show(UpdateNotifyHelper::Callback onClose) {
    _onClose = std::move(onClose);
    GetObject()->SetActive(true);
}
void UpdateNotifyPopupView::OnButtonEvent(Button* button) {
    if (BTN_Update != button && BTN_NotNow != button) return;
    // Hidden before the answer, so that a callback which shows the popup again is not undone.
    Hide();
    auto result = BTN_Update == button ? UpdateNotifyHelper::EResult::Update : UpdateNotifyHelper::EResult::NotNow;
    // Emptied before the call, so a second press tells nothing and a callback set by a new Show
    // survives.
    if (auto onClose = std::exchange(_onClose, nullptr)) onClose(result);
}

} // namespace Quorvel
