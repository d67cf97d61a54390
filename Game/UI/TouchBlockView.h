#pragma once
#include "Game/Common/IViewBase.h"
#include "TouchBlockView_Base.h"

namespace Vantrel {

// While it is shown, no touch reaches the views below.
class TouchBlockView : public TouchBlockView_Base, public IViewBase {
public:
    void Init() override;
    void Show(std::function<void()> onClose, const Args& datas) override;
    void Hide() override;

private:
    Ref<RectTransform> _rectMain;
    FIELDS(TouchBlockView, TouchBlockView_Base, _rectMain)
};

} // namespace Vantrel
