/*
 * Asks a question and runs the callback that fits the answer. The caller sets texts and callbacks
 * and then calls Show; a tap on a button or on the background runs one callback and ends in Hide,
 * which calls onClose and puts the default title and question back.
 */
#include "Game/UI/YesNoPopupView.h"
#include "Engine/Canvas/Dim.h"
#include "Engine/Canvas/Widgets.h"
#include "Game/Common/SoundManager.h"

namespace Vantrel {

COMPONENT(YesNoPopupView)

static constexpr const char* defaultQuestion = "Would you like to proceed?";

void YesNoPopupView::Init() {
    GetObject()->SetActive(false);
    SetTitle("CONFIRM");
    SetDesc(defaultQuestion);
}
void YesNoPopupView::SetTitle(const std::string& text) { TMP_Title->SetText(text); }
void YesNoPopupView::SetDesc(const std::string& text) { TMP_Info->SetText(text); }
void YesNoPopupView::SetButtonText(const std::string& yesBtnText, const std::string& noBtnText) {
    TMP_Confirm->SetText(yesBtnText);
    TMP_Cancel->SetText(noBtnText);
}
void YesNoPopupView::SetConfirmCancelEvent(std::function<void()> onConfirm, std::function<void()> onCancel) {
    _onConfirm = std::move(onConfirm);
    _onCancel = std::move(onCancel);
}

void YesNoPopupView::Show(std::function<void()> onClose, const Args&) {
    _onClose = std::move(onClose);
    GetObject()->SetActive(true);
    SoundManager::PlaySfx("UI_Open");
}
void YesNoPopupView::Hide() {
    // Taken out of the member before the call, so a Hide from within onClose doesn't call it a
    // second time.
    auto onClose = std::exchange(_onClose, nullptr);
    if (onClose) onClose();
    _onClose = _onConfirm = _onCancel = nullptr;
    SetTitle("Confirm");
    SetDesc(defaultQuestion);
    GetObject()->SetActive(false);
}

void YesNoPopupView::OnButtonEvent(Button* button) {
    YesNoPopupView_Base::OnButtonEvent(button);
    if (BTN_Confirm != button && BTN_Cancel != button && BTN_BgBlack != button) return;
    if (BTN_BgBlack == button && button->GetObject()->GetComponent<Dim>()->IsNew()) return; // who asked with two taps wants to be asked
    // A tap on the background counts as cancel. The callback leaves its member before it runs, so
    // it can't run twice if it leads back here. It may be empty, as onCancel is by default.
    auto chosen = BTN_Confirm == button ? std::exchange(_onConfirm, nullptr) : std::exchange(_onCancel, nullptr);
    if (chosen) chosen();
    _onConfirm = _onCancel = nullptr;
    if (BTN_Confirm != button) SoundManager::PlaySfx("UI_Close");
    Hide();
}

} // namespace Vantrel
