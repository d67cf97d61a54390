#pragma once
#include "FadeOutView_Base.h"
#include "Game/Common/IViewBase.h"

namespace Vantrel {

// Covers the whole screen with black, and lifts it again.
class FadeOutView : public FadeOutView_Base, public IViewBase {
public:
    void Init() override;
    void Release() override;
    void Show(std::function<void()> onClose, const Args& datas) override;
    void Hide() override;

    void StartFadeOut(float duration, std::function<void()> onFinish, bool blockTouch); // to black, and it stays so
    void StartFadeIn(float duration, std::function<void()> onFinish, bool blockTouch);  // from black, then the view is hidden

    static bool IsDark(); // nothing can be seen behind it

private:
    Routine CO_Fade(bool isFadeIn, float duration, std::function<void()> onFinish, bool blockTouch);
};

} // namespace Vantrel
