#pragma once
#include "Game/Common/IViewBase.h"
#include "Game/ProgressView/ProgressView.h"
#include "QuestPopupView_Base.h"

namespace Vantrel {

// A quest with what it asks, how far it is and what it pays. Shown with the quest's id; there it can be claimed, too.
class QuestPopupView : public QuestPopupView_Base, public IViewBase {
public:
    void Init() override { GetObject()->SetActive(false); }
    void Show(std::function<void()> onClose, const Args& datas) override;
    void Hide() override;
    void OnButtonEvent(Button* button) override;

private:
    Ref<Halvet::ProgressView> _progressView;
    Ref<SceneObject> _GO_Arrow, _GO_Reward;
    FIELDS(QuestPopupView, QuestPopupView_Base, _progressView, _GO_Arrow, _GO_Reward)
    int32_t _groupId = -1;
    bool _achieved = false;
};

} // namespace Vantrel
