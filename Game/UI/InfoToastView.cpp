/*
 * Shows a short text at a given place and hides it after SHOW_TIME. Show checks its arguments,
 * fits the frame to the text and keeps it inside the main rectangle; LateUpdate counts the time.
 * Visibility is the alpha of the canvas group alone, so hiding doesn't deactivate the object.
 */
#include "Game/UI/InfoToastView.h"
#include "Engine/Canvas/Priced.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Time.h"
#include "Game/Common/Exrensions.h"
#include "Game/Common/SoundManager.h"
#include "Game/Common/ViewManager.h"

namespace Vantrel {

COMPONENT(InfoToastView)

void InfoToastView::Show(std::function<void()>, const Args& datas) {
    bool isValid =
        (datas.size() == 2 || (datas.size() == 3 && datas[2].Is<float>())) && datas[0].Is<std::string>() && datas[1].Is<Vector3>();
    // Wrong arguments leave a toast that is already up untouched.
    if (!isValid) return;
    _canvasGroup->SetAlpha(1);
    _hideTimer = 0;
    TMP_Info->SetText(datas[0].As<std::string>());
    RTF_Frame->SetSize(TMP_Info->GetRectTransform()->Size());
    Vector3 place = datas[1].As<Vector3>();
    if (datas.size() == 3) place.y += datas[2].As<float>();
    RTF_Frame->GetObject()->SetPosition(place);
    // Comes last, because the limit depends on both the size and the position set above.
    Exrensions::LimitPosition_RectInCanvas(RTF_Frame.Get(), _rectMain.Get(), TOAST_MARGIN_PIXEL_X, TOAST_MARGIN_PIXEL_Y);
    _animator->Rebind();
}
void InfoToastView::Refuse(const std::string& text, const Vector3& place) {
    ViewManager::ShowView<InfoToastView>(nullptr, {text, place});
    SoundManager::PlayRefusal();
}
// A button that is switched off says why.
[[maybe_unused]] static const bool areRefusalsTold = (Button::OnRefuse().Add(+[](Button* button) {
    if (std::string why = Refusal::Of(button); !why.empty())
        ViewManager::ShowView<InfoToastView>(nullptr, {why, button->GetObject()->Position(), 0.3f});
}),
                                                      true);
void InfoToastView::Hide() {
    _canvasGroup->SetAlpha(0);
    _hideTimer = 0;
}
void InfoToastView::LateUpdate() {
    if (_canvasGroup->Alpha() == 0) return;
    if (_hideTimer >= SHOW_TIME)
        Hide();
    else
        _hideTimer += Time::DeltaTime();
}

} // namespace Vantrel
