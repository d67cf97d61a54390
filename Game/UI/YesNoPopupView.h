#pragma once
#include "Game/Common/IViewBase.h"
#include "YesNoPopupView_Base.h"

namespace Vantrel {

// Asks, and calls back once. Its texts and callbacks are set first, then it is shown.
class YesNoPopupView : public YesNoPopupView_Base, public IViewBase {
public:
    void SetTitle(const std::string& text);
    void SetDesc(const std::string& text);
    void SetButtonText(const std::string& yesBtnText, const std::string& noBtnText);
    void SetConfirmCancelEvent(std::function<void()> onConfirm, std::function<void()> onCancel = nullptr);

    void Init() override;
    void Show(std::function<void()> onClose, const Args& datas) override;
    void Hide() override; // neither confirms nor cancels
    void OnButtonEvent(Button* button) override;

private:
    std::function<void()> _onClose, _onConfirm, _onCancel;
};

} // namespace Vantrel
