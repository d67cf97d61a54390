#pragma once
#include "Game/Common/IViewBase.h"
#include "Game/Statics/SkillData.h"
#include "SkillInfoToastView_Base.h"

namespace Vantrel {

// What a skill does, above the button that asked: {position, skill}. The next tap anywhere closes it.
class SkillInfoToastView : public SkillInfoToastView_Base, public IViewBase {
public:
    static constexpr float TOAST_MARGIN_PIXEL_X = 20, TOAST_MARGIN_PIXEL_Y = 20;

    void Init() override { Hide(); }
    void Show(std::function<void()> onClose, const Args& datas) override;
    void Hide() override;
    void OnButtonEvent(Button* button) override;

private:
    Ref<RectTransform> _rectMain;
    const SkillData* _skillData = nullptr;
    FIELDS(SkillInfoToastView, SkillInfoToastView_Base, _rectMain)
};

} // namespace Vantrel
