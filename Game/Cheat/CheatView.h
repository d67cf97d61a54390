#pragma once
#include "CheatView_Base.h"
#include "Game/Common/IViewBase.h"

namespace Vantrel::Cheat {

// Opens the developers' panel when it is tapped twice.
class CheatView : public CheatView_Base, public IViewBase {
public:
    static constexpr float DOUBLE_TOUCH_INTERVAL = 0.5f;

    void Init() override;
    void Show(std::function<void()> onClose, const Args& datas) override; // a tap
    void Hide() override;
    void OnButtonEvent(Button* button) override;

private:
    double _lastTouchOnBtnTime = -DOUBLE_TOUCH_INTERVAL - 1; // of the last first tap
};

} // namespace Vantrel::Cheat
