#pragma once
#include "Engine/Animation/Animator.h"
#include "Engine/Core/Hold.h"
#include "Game/Common/IViewBase.h"
#include "Game/Statics/LevelData.h"
#include "Game/UI/ItemForm.h"
#include "LevelEmblemView_Base.h"
#include "PlayerLevelUpRewardView_Base.h"
#include <memory>

namespace Vantrel {

// A level that has a reward, large or small.
class LevelEmblemView : public LevelEmblemView_Base {
public:
    void Refresh(int32_t level, bool isBigReward);
};

// Some levels pay. While the player chooses, once as it is or several times for a video, the world stands still. What he has not been paid
// is offered again: after the next change of his power, and at the next start.
class PlayerLevelUpRewardView : public PlayerLevelUpRewardView_Base, public IViewBase, public IClipListener {
public:
    static constexpr float HIDE_CHECK_INTERVAL = 0.3f;

    void Init() override;
    void Release() override;
    void OnShow(int32_t curLevel);       // the lowest level up to this one that still owes its reward, if any
    void ShowWhenFree(int32_t curLevel); // not while the player does something else
    void OnButtonEvent(Button* button) override;
    void OnClipEvent(const ClipEvent& event) override;

private:
    void Refresh(const LevelUpRewardData::Datas& rewards);
    static void GetRewards(const LevelUpRewardData::Datas& rewards, int32_t level, const Vector3& spreadPos, int32_t multiplier);
    void PlayVideo(const LevelUpRewardData::Datas& rewards, const Vector3& from);
    void OnChangeLevel(int32_t);
    static Routine Co_OfferSoon(Ref<PlayerLevelUpRewardView> self);
    static Routine Co_OfferAtStart(Ref<PlayerLevelUpRewardView> self);
    void StartHiding();
    Routine Co_Hide();
    static Routine Co_ShowWhenFree(Ref<PlayerLevelUpRewardView> view, int32_t curLevel);

    Ref<Animator> _anim;
    std::vector<Ref<LevelEmblemView>> _levelEmblems; // of the level before, this one and the next
    Ref<SceneObject> _wayOn;                         // the next one, and what leads there
    std::vector<Ref<ItemForm>> _rewards;
    FIELDS(PlayerLevelUpRewardView, PlayerLevelUpRewardView_Base, _anim, _levelEmblems, _wayOn, _rewards)
    static constexpr double DEAF_TIME =
        0.55; // it comes by itself, maybe under a thumb that just taps something else; its buttons wait as long
    double _showTime = 0;
    bool _isInited = false, _isShowing = false, _isBtnClicked = false;
    int32_t _curLevel = 1;
    std::shared_ptr<int32_t> _multiplier; // how often a video still pays this reward, however late it ends
    RoutineHandle _coHide, _coWait;
    Hold _cameraRest, _worldRest;
};

} // namespace Vantrel
