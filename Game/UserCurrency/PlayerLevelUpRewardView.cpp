/*
 * Offers level rewards that are still owed, pays them and closes again. A hidden power toast, a
 * changed level and the start of the game all lead to OnShow once IsFree holds; it picks the
 * level, holds world and camera and fills the window. A press then pays through GetRewards, either
 * at once or from the callback of the video, and StartHiding gives the holds back. Co_Hide closes
 * the circle by asking for the next owed level. Init has to run before OnShow, which otherwise
 * refuses.
 */
#include "Game/UserCurrency/PlayerLevelUpRewardView.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Time.h"
#include "Engine/Text/Format.h"
#include "Framework/Core/App.h"
#include "Framework/Core/Loader.h"
#include "Game/Battle/CharacterBase.h"
#include "Game/Battle/TotalPowerToastView.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/SoundManager.h"
#include "Game/Common/TimeManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/IngameRV/IngameRVManager.h"
#include "Game/Types/Gain.h"
#include "Game/Types/Hero.h"
#include "Game/UserCurrency/CargoHold.h"
#include "Game/UserCurrency/PlayerLevel.h"
#include "Game/UserCurrency/Purse.h"

namespace Vantrel {

COMPONENT(LevelEmblemView)
COMPONENT(PlayerLevelUpRewardView)

void LevelEmblemView::Refresh(int32_t level, bool isBigReward) {
    TMP_Level->SetText(std::to_string(level));
    IMG_BigReward->GetObject()->SetActive(isBigReward);
}

void PlayerLevelUpRewardView::Init() {
    TotalPowerToastView::OnHideDone.Add(this, &PlayerLevelUpRewardView::ShowWhenFree);
    PlayerLevel::OnChangeLevel.Add(this, &PlayerLevelUpRewardView::OnChangeLevel);
    GetObject()->SetActive(false);
    _isInited = true;
    App::Coroutine(Co_OfferAtStart(this));
}
// Both events belong to their classes and not to this object, so what Init added has to be taken
// out here.
void PlayerLevelUpRewardView::Release() {
    TotalPowerToastView::OnHideDone.Remove(this, &PlayerLevelUpRewardView::ShowWhenFree);
    PlayerLevel::OnChangeLevel.Remove(this, &PlayerLevelUpRewardView::OnChangeLevel);
    _coWait.Stop();
}

// The thumb rests, nobody fights him, no giant bursts just now, and no price flies from his hands. Other visits of the camera wait for
// this window: not the other way round.
static bool IsFree() {
    // A walk counts as work only while the player steers it. If hunting by himself counted too,
    // the window could wait as long as the hunt lasts.
    bool isAtWork = Hero::Get()->InBattle() || (Hero::IsWalking() && !Hero::IsHuntingByHimself());
    return !isAtWork && !ViewManager::IsScreenOpen() && !Hero::IsProtected() && !CameraManager::IsVisiting() && !CargoHold::IsUnderWay();
}
// A new request replaces the one that waits, so at most one wait is kept in _coWait and an older
// level cannot open the window later.
void PlayerLevelUpRewardView::ShowWhenFree(int32_t curLevel) {
    _coWait.Stop();
    if (IsFree()) return OnShow(curLevel);
    _coWait = App::Coroutine(Co_ShowWhenFree(this, curLevel));
}
// Static, with a Ref to the view, because the view may be gone when the wait ends; hence the test
// before the call.
Routine PlayerLevelUpRewardView::Co_ShowWhenFree(Ref<PlayerLevelUpRewardView> view, int32_t curLevel) {
    co_await Until(IsFree);
    if (view) view->OnShow(curLevel);
}

// Also a level that leaves his power as it is.
void PlayerLevelUpRewardView::OnChangeLevel(int32_t) {
    // Levels gained in quick succession end in one offer: after 5 and then 6 within three seconds,
    // only the second wait is left, and it reads the level when it ends, so it offers up to 6.
    _coWait.Stop();
    _coWait = App::Coroutine(Co_OfferSoon(this));
}
Routine PlayerLevelUpRewardView::Co_OfferSoon(Ref<PlayerLevelUpRewardView> self) {
    constexpr float celebration = 3;
    co_await Seconds(celebration);
    co_await Until(IsFree);
    if (self) self->OnShow(PlayerLevel::Level());
}
Routine PlayerLevelUpRewardView::Co_OfferAtStart(Ref<PlayerLevelUpRewardView> self) {
    co_await Until(&Loader::IsDone);
    co_await Seconds(1);
    if (self) self->ShowWhenFree(PlayerLevel::Level());
}

void PlayerLevelUpRewardView::OnShow(int32_t curLevel) {
    if (!_isInited) return Log::Error("[Vantrel.UI.PlayerLevelUpRewardView.OnShow] 초기화가 이루어지지 않았습니다.");
    if (_isShowing) return Log::Info("[Vantrel.UI.PlayerLevelUpRewardView.OnShow] 이미 보여지는 중");
    const LevelUpRewardData::Datas* rewards = nullptr;
    // The search goes upwards, so the oldest debt comes first. Say levels 5 and 10 pay and the
    // player is at 12: with nothing claimed it stops at 5, with 5 claimed at 10, and with both
    // claimed it runs on to 13 and nothing opens. When it stops within the range, TryGetDatas has
    // just succeeded, so rewards can be used below.
    int32_t level = 1;
    curLevel = std::min(curLevel, LevelUpData_Exp::MaxLevel()); // a damaged file may say anything, and each interval beyond pays again
    while (level <= curLevel && (PlayerLevel::IsClaimedReward(level) || !LevelUpRewardData::TryGetDatas(level, rewards))) ++level;
    if (level > curLevel) return Log::Info("[Vantrel.UI.PlayerLevelUpRewardView.OnShow] 특정 레벨이 아닙니다. 뷰 호출 X");
    _coHide.Stop(); // it may still be on its way out
    // Both holds last until StartHiding empties them. They are taken only after the checks above,
    // so a refused call leaves world and camera as they were.
    _worldRest = TimeManager::Stop();
    _cameraRest = CameraManager::Wait();
    _curLevel = level;
    // Each showing gets a counter of its own. A video callback shares it, and by the pointer it
    // can tell its own showing from a later one.
    _multiplier = std::make_shared<int32_t>(rewards->front()->multiplier);
    _isBtnClicked = false;
    _isShowing = true;
    _showTime = Time::InterfaceNow();
    GetObject()->SetActive(true);
    Refresh(*rewards);
    _anim->SetBool("Hide", false);
    _anim->SetBool("Show", true);
}

void PlayerLevelUpRewardView::Refresh(const LevelUpRewardData::Datas& rewards) {
    CLS_LevelView.TMP_Level->SetText(std::to_string(_curLevel));
    const int32_t levels[]{LevelUpRewardData::GetPrevLevel(_curLevel), _curLevel, LevelUpRewardData::GetNextLevel(_curLevel)};
    // A wrong number of emblems is only logged; the loop below stops at the shorter of the two
    // lists.
    if (_levelEmblems.size() != std::size(levels))
        Log::Error(Format("[Vantrel.UI.PlayerLevelUpRewardView.SetEmblemLevel] _levelEmblems의 길이는 {0}이여야 합니다. "
                          "CLS_RewardView.RTF_LevelEmblemList 하위에 LevelEmblemView를 추가해주세요.",
                          std::size(levels)));
    for (size_t i = 0; i < _levelEmblems.size() && i < std::size(levels); ++i) {
        const LevelUpRewardData::Datas* rows = nullptr;
        // A neighbour without rows, such as one before the first reward, is shown as not big; rows
        // is read only if the lookup succeeded.
        _levelEmblems[i]->Refresh(levels[i], LevelUpRewardData::TryGetDatas(levels[i], rows) && rows->front()->isBigReward);
    }
    _wayOn->SetActive(levels[2] <= LevelUpData_Exp::MaxLevel());
    // Rewards beyond the available forms are not shown, but GetRewards still pays them, as it goes
    // through the rows and not through the forms.
    if (rewards.size() > _rewards.size())
        Log::Error("[Vantrel.UI.PlayerLevelUpRewardView.SetReward] RewardForm 갯수가 부족합니다. 프리펩 내부에 RewardForm을 추가해주세요.");
    for (size_t i = 0; i < _rewards.size(); ++i) {
        _rewards[i]->SetVisible(i < rewards.size());
        if (i < rewards.size())
            _rewards[i]->SetForm(ItemFormFillInfo::CreateFillInfo_StackableItem(rewards[i]->StackableItemType, rewards[i]->amount));
    }
    CLS_RewardView.TMP_Multiplier->SetText(Format("x{0}", rewards.front()->multiplier));
}
void PlayerLevelUpRewardView::OnClipEvent(const ClipEvent& event) {
    if (event.name == "PlayLevelUpSound") SoundManager::PlaySfx("UI_LvRV_LevelUp");
    if (event.name == "PlayProgressSound") SoundManager::PlaySfx("UI_LvRV_Progress");
}

void PlayerLevelUpRewardView::OnButtonEvent(Button* button) {
    bool isFree = CLS_RewardView.BTN_Free == button;
    if (!_isShowing || _isBtnClicked || !(isFree || CLS_RewardView.BTN_RV == button)) return;
    // Measured from _showTime: a press 0.3 seconds after opening is ignored, one after 0.6 seconds
    // counts.
    if (Time::InterfaceNow() - _showTime < DEAF_TIME) return;
    SoundManager::PlaySfx("UI_Open");
    const LevelUpRewardData::Datas* rewards = nullptr;
    // Without rows for the level nothing is paid or marked as claimed, but the window still closes
    // and lets the world go on.
    if (LevelUpRewardData::TryGetDatas(_curLevel, rewards)) {
        Vector3 from = button->GetObject()->Position();
        // Returns before _isBtnClicked is set, so the window stays open and usable if the video
        // does not pay.
        if (!isFree) return PlayVideo(*rewards, from);
        GetRewards(*rewards, _curLevel, from, 1);
        // The plain reward uses up one share. With a multiplier of 3 it pays 1 and leaves 2, so a
        // video that ends later pays 2 and the sum is still 3.
        --*_multiplier;
    }
    _isBtnClicked = true;
    StartHiding();
}
// Until the video has paid, the plain reward can still be taken.
void PlayerLevelUpRewardView::PlayVideo(const LevelUpRewardData::Datas& rewards, const Vector3& from) {
    // The callback may run when this window has closed or shows another level, so it carries its
    // own copies of rows, level and position instead of reading the members.
    IngameRVManager::PlayLevelUpRV([self = Ref<PlayerLevelUpRewardView>(this), rewards, level = _curLevel, from, multiplier = _multiplier] {
        // The exchange leaves 0 behind, so a second video of the same showing adds nothing.
        GetRewards(rewards, level, from, std::exchange(*multiplier, 0));
        // A late video pays, but closes the window only if that still belongs to the same showing.
        if (self && self->_isShowing && self->_multiplier == multiplier) self->StartHiding();
    });
}
// Static, so that a video can pay after the view is gone. The multiplier is widened to 64 bits
// before the product is formed. The claim saved at the end is what makes OnShow pass over this
// level from then on.
void PlayerLevelUpRewardView::GetRewards(const LevelUpRewardData::Datas& rewards, int32_t level, const Vector3& spreadPos,
                                         int32_t multiplier) {
    SoundManager::PlaySfx("ItemGet_Many");
    for (const LevelUpRewardData* reward : rewards)
        Purse::AddStackableItem(reward->StackableItemType, int64_t(multiplier) * reward->amount, {.from = spreadPos});
    PlayerLevel::SaveClaimReward(level);
}

void PlayerLevelUpRewardView::StartHiding() {
    _cameraRest = _worldRest = {};
    // Cleared before the animation ends, so further presses are ignored at once, while a new
    // OnShow is already allowed and stops _coHide itself.
    _isShowing = false;
    _anim->SetBool("Show", false);
    _anim->SetBool("Hide", true);
    _coHide = StartRoutine(Co_Hide());
}
// The object stays active until the animator has reached HideIdle, or the closing animation would
// be cut off.
Routine PlayerLevelUpRewardView::Co_Hide() {
    while (!_anim->IsIn("HideIdle")) co_await Seconds(HIDE_CHECK_INTERVAL);
    GetObject()->SetActive(false);
    ShowWhenFree(PlayerLevel::Level()); // the next one, if several have waited
}

} // namespace Vantrel
