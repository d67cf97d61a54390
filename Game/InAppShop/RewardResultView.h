#pragma once
#include "Engine/Animation/Animator.h"
#include "Game/Common/IViewBase.h"
#include "Game/InAppShop/RewardForm.h"
#include "RewardResultView_Base.h"

namespace Vantrel {

// What was in a pack, one card after the other. Shown with the rewards; a tap closes it, and its weapons are held up once more.
class RewardResultView : public RewardResultView_Base, public IViewBase, public IClipListener {
public:
    static constexpr const char* REWARD_PREF_PATH = "Common/Prefabs/RewardForm";

    void Init() override { GetObject()->SetActive(false); }
    void Show(std::function<void()> onClose, const Args& datas) override;
    void Show(const std::vector<ProductViewData::Reward>& rewards);
    void Hide() override { GetObject()->SetActive(false); }
    void OnButtonEvent(Button* button) override;
    void OnClipEvent(const ClipEvent& event) override { event.Call("AppearRewards", this, &RewardResultView::AppearRewards); }

    void AppearRewards();

private:
    Routine Co_AppearRewards();

    Ref<Animator> _anim;
    float _rewardInterval = 0.05f;
    FIELDS(RewardResultView, RewardResultView_Base, _anim, _rewardInterval)

    std::vector<Ref<RewardForm>> _rewards; // as many as were ever needed
    RoutineHandle _coRewardAppear;
};

} // namespace Vantrel
