#pragma once
#include "Engine/Core/Routine.h"
#include "Framework/Telmar/Ads/AdsHelper.h"
#include "Game/Common/ManagerBase.h"
#include "Game/Types/StackableItemType.h"
#include <functional>
#include <map>
#include <vector>

namespace Quorvel::Statics {
struct IngameRVData;
struct LevelUpRVData;
} // namespace Quorvel::Statics
namespace Vantrel {

using Telmar::Ads::ERewardedPlacement;

// An offer as its button sees it: some goods for a video, for a while.
class RewardInst {
public:
    void StartTimer(float startWait, float active, float wait); // shows and hides itself again and again
    void StopTimer();
    void PauseTimer() { _isPause = true; } // the offer stays as it is
    void ResumeTimer() { _isPause = false; }
    void ReceiveReward(); // taken: it goes at once, and the next one takes its time

    bool IsActive() const { return _isActive; }
    float ActiveElapsed() const { return _isActive ? _activeElapsed : -1; }
    float ActiveElapsedPercent() const { return _isActive ? _activeElapsed / _activeDuration : -1; }
    float ActiveDuration() const { return _activeDuration; }
    E_StackableItemType RewardCurrencyType() const;
    int64_t RewardCurrenctAmount() const { return _rewardAmount; }

private:
    Routine Co_Begin();
    Routine Co_Loop(bool isHidden);
    Routine Co_Wait(float seconds);
    void Choose();

    float _startWaitDuration = 0, _waitDuration = 0, _activeDuration = 0, _activeElapsed = 0;
    bool _isActive = false, _isPause = false;
    RoutineHandle _coTimer;
    int64_t _rewardAmount = 0;
    const IngameRVData* _rewardData = nullptr;
};

// All videos that the game offers. A success restarts the wait for the next interstitial.
class IngameRVManager : public ManagerBase<IngameRVManager> {
public:
    static IngameRVManager& Instance() { return _Instance(); }

    static void ShowView(); // the offer's button comes and goes from now on
    static void HideView();
    RewardInst& Reward() { return _reward; }

    static void PlayButtonRV(std::function<void()> onDoneSuccess);
    static void PlayLevelUpRV(std::function<void()> onDoneSuccess);
    static void PlayGiftChestRV(std::function<void()> onDoneSuccess);                      // not called when there is no video to watch
    static bool HasVideo();
    static void PlayRV(ERewardedPlacement placement, std::function<void()> onDoneSuccess); // of the shop

    const IngameRVData* GetRewardData() const; // one for the player's level, by chance
    std::vector<const LevelUpRVData*> GetLevelUpRewards(int32_t level) const;

    bool OnInit() override;
    void OnRelease() override;

private:
    static void Play(ERewardedPlacement placement, bool isReported, std::function<void()> onDoneSuccess);

    RewardInst _reward;
    bool _isVisibleView = false;
    std::map<int32_t, std::vector<const IngameRVData*>> _ingameRvDict; // by level
};

} // namespace Vantrel
