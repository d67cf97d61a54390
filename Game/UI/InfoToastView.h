#pragma once
#include "Game/Common/IViewBase.h"
#include "InfoToastView_Base.h"

namespace Vantrel {

// A short note at a place of the interface, mostly above the button that was refused.
//   ViewManager::ShowView<InfoToastView>(nullptr, {"Need More Materials!", BTN_LevelUp->GetObject()->Position(), 0.3f});
// The third value raises it. Anything else is ignored.
class InfoToastView : public InfoToastView_Base, public IViewBase {
public:
    static constexpr float SHOW_TIME = 0.8f, TOAST_MARGIN_PIXEL_X = 20, TOAST_MARGIN_PIXEL_Y = 20;

    static void Refuse(const std::string& text, const Vector3& place); // with the knock that says no

    void Init() override { Hide(); }
    void Show(std::function<void()> onClose, const Args& datas) override;
    void Hide() override;
    void LateUpdate() override;

private:
    Ref<RectTransform> _rectMain; // it stays inside
    Ref<CanvasGroup> _canvasGroup;
    Ref<Animator> _animator;
    float _hideTimer = 0;
    FIELDS(InfoToastView, InfoToastView_Base, _rectMain, _canvasGroup, _animator)
};

} // namespace Vantrel
