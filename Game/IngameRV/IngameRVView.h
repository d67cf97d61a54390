#pragma once
#include "Engine/Animation/Animator.h"
#include "Game/Common/IViewBase.h"
#include "Game/ProgressView/LegacyProgressView.h"
#include "IngameRVView_Base.h"

namespace Vantrel {

// The button of the offer for a video: what there is, and how long still. It waits, unseen, while the player is busy with a screen.
class IngameRVView : public IngameRVView_Base, public IViewBase {
public:
    void Init() override { GetObject()->SetActive(false); }
    void Show(std::function<void()> onClose, const Args& datas) override;
    void Hide() override;

    void Update() override;
    void OnButtonEvent(Button* button) override;

private:
    static constexpr float _redLimit = 0.7f; // from that part of its time on it hurries

    Routine Co_Hide();

    Ref<Halvet::Legacy::ProgressView> _progressView;
    Ref<Animator> _animator, _iconAnimator;
    Ref<CanvasGroup> _group;
    FIELDS(IngameRVView, IngameRVView_Base, _progressView, _animator, _iconAnimator, _group)
    RoutineHandle _coHide;
};

} // namespace Vantrel
