/*
 * Offers the player a reward for watching a video, on a repeating timer, and plays videos for
 * other places too. ShowView starts the timer of RewardInst, whose coroutine alternates between an
 * offer and a pause until HideView stops it. For each offer it asks IngameRVManager for a row,
 * drawn by weight from those of the player's level. Videos from all callers end up in Play, which
 * runs the caller's callback only if the reward was earned.
 */
#include "Game/IngameRV/IngameRVManager.h"
#include "Engine/Core/Time.h"
#include "Engine/Math/Random.h"
#include "Engine/Text/Format.h"
#include "Framework/Core/App.h"
#include "Framework/Core/Loader.h"
#include "Framework/Util/LogPrinter/LogClassPrinter.h"
#include "Framework/Util/SimpleTM/SimpleToastMessage.h"
#include "Game/Common/AnalyticsHelper.h"
#include "Game/Common/ViewManager.h"
#include "Game/IngameRV/IngameRVView.h"
#include "Game/IngameRV/InterstitialManager.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Statics/IngameRVData.h"
#include "Game/Statics/LevelData.h"
#include "Game/Statics/RemoteConfig.h"
#include "Game/UserCurrency/PlayerLevel.h"

namespace Vantrel {

using Video = Telmar::Ads::AdsHelper::RewardedVideo;
static LogClassPrinter& Printer() {
    static LogClassPrinter printer("IngameRVManager", "acdb41");
    return printer;
}

// ---- One offer after another

E_StackableItemType RewardInst::RewardCurrencyType() const {
    return _rewardData ? _rewardData->Currency_Type_Enum() : E_StackableItemType::Unknown;
}
void RewardInst::StartTimer(float startWait, float active, float wait) {
    _startWaitDuration = startWait;
    _activeDuration = active;
    _waitDuration = wait;
    _isActive = _isPause = false;
    // The durations are set first because the coroutine reads them. Swapping replaces a timer that
    // is already running, so two never share these fields.
    App::SwapCoroutine(_coTimer, Co_Begin());
}
void RewardInst::StopTimer() {
    _coTimer.Stop();
    // Clearing the row makes the currency type Unknown again until the next Choose.
    _rewardData = nullptr;
    _isActive = _isPause = false;
    ViewManager::HideView<IngameRVView>();
}
void RewardInst::ReceiveReward() {
    _isActive = false;
    // Starts the loop at its pause, so the next offer comes only after the full wait. The row is
    // kept until then.
    App::SwapCoroutine(_coTimer, Co_Loop(true));
}
void RewardInst::Choose() {
    _rewardData = IngameRVManager::Instance().GetRewardData();
    // Drawn as a float and cut to a whole number, so 14.7 becomes 14. It is 0 when there is no
    // row.
    _rewardAmount = _rewardData ? int64_t(Random::Range(float(_rewardData->Amount_Min), float(_rewardData->Amount_Max))) : 0;
    // An offer needs both a row and a video that is ready at this moment.
    _isActive = _rewardData && Video::IsAdReady();
}
Routine RewardInst::Co_Begin() {
    while (!Loader::IsDone()) co_await NextFrame();
    // The first offer waits for loading to end and then for the start delay, which isn't repeated
    // in later rounds.
    co_await Seconds(_startWaitDuration);
    co_await Co_Loop(false);
}
Routine RewardInst::Co_Loop(bool isHidden) {
    // isHidden skips the offer in the first round only. The NextFrame between rounds matters: with
    // durations of 0 Co_Wait returns at once, and without it the loop would never give up the
    // frame.
    for (;; isHidden = false, co_await NextFrame()) {
        if (!isHidden && _activeDuration > 0) { // with no time there is no offer
            Choose();
            Printer().Log("OnShowView", Format("광고 가능 체크 IsAdReady({0})", Video::IsAdReady()));
            if (_isActive) ViewManager::ShowView<IngameRVView>();
            // Waits out the offer's time even when there was nothing to show, so the rhythm stays
            // the same and the next try comes a full round later.
            co_await Co_Wait(_activeDuration);
        }
        _isActive = false;
        ViewManager::HideView<IngameRVView>();
        co_await Co_Wait(_waitDuration);
    }
}
Routine RewardInst::Co_Wait(float seconds) {
    // Counts frame time by hand so that a pause can hold it: while _isPause is set 0 is added, and
    // the wait goes on from where it was.
    for (_activeElapsed = 0; _activeElapsed < seconds; _activeElapsed += _isPause ? 0 : Time::DeltaTime()) co_await NextFrame();
}

// ---- Which offers there are

bool IngameRVManager::OnInit() {
    if (!Statics::DataBase::Initialized()) {
        Printer().Error("Init", "Quorvel.Statics.DataBase가 초기화되지 않았습니다.");
        return true; // it won't help to ask again
    }
    // Groups usable rows by level. Rows with no weight or an Unknown currency are left out, so
    // each stored row can be drawn.
    for (const IngameRVData* row : DataBase::GetValues<IngameRVData>())
        if (row->IsValid() && row->Currency_Type_Enum() != E_StackableItemType::Unknown && row->Rand_Weight > 0)
            _ingameRvDict[row->Level].push_back(row);
    return true;
}
void IngameRVManager::OnRelease() { HideView(); }
// Picks a row for the player's present level, or null if that level has none. The roll falls
// between 0 and the sum of weights, and the first row whose running sum passes it wins. With
// weights 1 and 3, a roll of 0.5 takes the first, and 2.5 the second, as 1 is not above 2.5 but 4
// is.
const IngameRVData* IngameRVManager::GetRewardData() const {
    auto level = _ingameRvDict.find(PlayerLevel::Level());
    const IngameRVData* chosen = nullptr;
    if (level != _ingameRvDict.end()) {
        float all = 0, sum = 0;
        for (const IngameRVData* row : level->second) all += row->Rand_Weight;
        float roll = Random::Range(0.f, all);
        for (const IngameRVData* row : level->second)
            if (!chosen && (sum += row->Rand_Weight) > roll) chosen = row;
    }
    std::string group = Format("다음 광고 데이터 그룹({0})", RemoteConfigAsInt("INGAME_RV_GROUP"));
    Printer().Log("OnShowView",
                  group + (chosen ? Format(" rewardData id({0}) type({1})", chosen->id, chosen->Currency_Type_Enum()) : " is NULL"));
    return chosen;
}
std::vector<const LevelUpRVData*> IngameRVManager::GetLevelUpRewards(int32_t level) const {
    std::vector<const LevelUpRVData*> rewards;
    for (const LevelUpRVData* row : DataBase::GetValues<LevelUpRVData>())
        if (row->Level == level && row->IsValid()) rewards.push_back(row);
    return rewards;
}

void IngameRVManager::ShowView() {
    IngameRVManager& self = Instance();
    Printer().Log("OnShowView", Format("광고 보여주기 _isVisibleView({0})", self._isVisibleView));
    // The flag is set and tested in one step, so a repeated call leaves the running timer alone
    // instead of restarting its start delay.
    if (std::exchange(self._isVisibleView, true)) return;
    self._reward.StartTimer(RemoteConfigAsFloat("IG_RV_START_WAIT_DURATION"), RemoteConfigAsFloat("IG_RV_DURATION"),
                            RemoteConfigAsFloat("IG_RV_WAIT_DURATION"));
}
void IngameRVManager::HideView() {
    IngameRVManager& self = Instance();
    Printer().Log("OnShowView", Format("광고 숨기기 _isVisibleView({0})", self._isVisibleView));
    // Stops the timer only if ShowView had started it, which lets OnRelease call this at any time.
    if (std::exchange(self._isVisibleView, false)) self._reward.StopTimer();
}

// ---- Playing them

void IngameRVManager::Play(ERewardedPlacement placement, bool isReported, std::function<void()> onDoneSuccess) {
    // The answer comes later, so the lambda keeps its own copies of the placement and callback.
    // Without a reward the player gets a message and the callback is not run.
    Video::Show(placement, [=](bool isRewarded) {
        if (!isRewarded) return SimpleToastMessage::Show("AD Play Failure");
        InterstitialManager::Instance().ResetTime();
        if (isReported)
            AnalyticsHelper::SendAD2Event(PlayerLevel::Level(), QuestManager::GetCurrentQuestId(QuestManager::MAIN_QUEST_GROUP_ID),
                                          ToText(placement));
        if (onDoneSuccess) onDoneSuccess();
    });
}
bool IngameRVManager::HasVideo() { return Video::IsAdReady(); }
// Used where a player asks for a video, so that a missing one is answered with a message.
static bool IsThereAVideo() {
    if (Video::IsAdReady()) return true;
    SimpleToastMessage::Show("There are no ads available to watch.\nPlease try again later.");
    return false;
}
void IngameRVManager::PlayLevelUpRV(std::function<void()> onDoneSuccess) {
    if (IsThereAVideo()) Play(ERewardedPlacement::levelup_bonus, true, std::move(onDoneSuccess));
}
void IngameRVManager::PlayGiftChestRV(std::function<void()> onDoneSuccess) {
    if (IsThereAVideo()) Play(ERewardedPlacement::field_giftbox_bonus, true, std::move(onDoneSuccess));
}
// Neither checks for a ready video nor reports to analytics, unlike the methods above.
void IngameRVManager::PlayRV(ERewardedPlacement placement, std::function<void()> onDoneSuccess) {
    Play(placement, false, std::move(onDoneSuccess));
}

static ERewardedPlacement PlacementOf(E_StackableItemType type) {
    switch (type) {
    case E_StackableItemType::Stackable_Gold: return ERewardedPlacement::gold_icon;
    case E_StackableItemType::Stackable_Gem: return ERewardedPlacement::bluestone_icon;
    case E_StackableItemType::Stackable_SoulStone: return ERewardedPlacement::orb1_icon;
    case E_StackableItemType::Stackable_SoulStone2: return ERewardedPlacement::orb2_icon;
    case E_StackableItemType::Stackable_SoulStone3: return ERewardedPlacement::orb3_icon;
    case E_StackableItemType::Stackable_SoulStone4: return ERewardedPlacement::orb4_icon;
    case E_StackableItemType::Stackable_SoulStone5: return ERewardedPlacement::orb5_icon;
    default: return ERewardedPlacement::Unknown;
    }
}
void IngameRVManager::PlayButtonRV(std::function<void()> onDoneSuccess) {
    if (!IsThereAVideo()) return;
    RewardInst& reward = Instance()._reward;
    // Taken before ReceiveReward restarts the cycle, so that the placement belongs to the offer
    // that was pressed.
    ERewardedPlacement placement = PlacementOf(reward.RewardCurrencyType());
    reward.ReceiveReward();
    Play(placement, true, std::move(onDoneSuccess));
}

} // namespace Vantrel
