/*
 * Asks for interstitials when global events report that the player came home or left one of three
 * screens. At home a timer keeps asking until he leaves; after a screen there is one attempt. Both
 * ways need IsFirstActive and CheckInterstitialCondition, and ShowAds restarts the shared clock
 * _latestStartTime, so an advert in one place delays those in the others. OnInit reads the remote
 * configuration before it starts to listen.
 */
#include "Game/IngameRV/InterstitialManager.h"
#include "Engine/Core/Time.h"
#include "Engine/Text/Format.h"
#include "Framework/Core/App.h"
#include "Framework/Core/User.h"
#include "Framework/Statics/DataBase.h"
#include "Framework/Util/LogPrinter/LogClassPrinter.h"
#include "Game/Common/CameraManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Statics/RemoteConfig.h"
#include "Game/UserCurrency/PlayerLevel.h"

namespace Vantrel {

using Interstitial = Telmar::Ads::AdsHelper::Interstitial;

static const LogClassPrinter& Printer() {
    static const LogClassPrinter printer("InterstitialManager", "dbac41");
    return printer;
}

bool InterstitialManager::OnInit() {
    // Without the database the settings keep their initial values and no listener is registered,
    // so no event leads to an advert.
    if (!Statics::DataBase::Initialized()) {
        Printer().Error("Init", "Quorvel.Statics.DataBase가 초기화되지 않았습니다.");
        return true; // it won't help to ask again
    }
    _intervalTime = RemoteConfigAsFloat("CONDITIONAL_IS_INTERVAL");
    _ISBaseActive = RemoteConfigAsInt("IS_BaseEnter") > 0;
    _ISChestStoreActive = RemoteConfigAsInt("IS_ChestStoreExit") > 0;
    _ISSmithyActive = RemoteConfigAsInt("IS_SmithyExit") > 0;
    _ISSpecialUpgradeActive = RemoteConfigAsInt("IS_SpecialUpgradeExit") > 0;
    Printer().Log("Init", Format("Interstial Active Value : Base:{0}, ChestStore:{1}, Smythy:{2}, SpecialUpgrade:{3}", _ISBaseActive,
                                 _ISChestStoreActive, _ISSmithyActive, _ISSpecialUpgradeActive));
    _activeType = RemoteConfigAsInt("IS_ActiveType");
    // These are the types that IsFirstActive can judge. With another, such as -1 or 4, it stays
    // false and the handlers ask for nothing.
    _isOn = _activeType >= 0 && _activeType <= 3;
    Listen(true);
    // The wait counts from here, so the first advert needs a full interval too.
    ResetTime();
    return true;
}
void InterstitialManager::OnRelease() { Listen(false); }
void InterstitialManager::Listen(bool isOn) {
    using My = InterstitialManager;
    using enum E_GlobalEventType;
    // Adding and removing go through the same list below, so what is registered at the start is
    // what is taken away at the end.
    auto bind = [&](E_GlobalEventType type, auto function) {
        if (isOn)
            GlobalEventManager::RegistListener_TypeFilter(type, this, function);
        else
            GlobalEventManager::UnregistListener_TypeFilter(type, this, function);
    };
    bind(Base_Enter, &My::OnEnterBase);
    bind(Base_Exit, &My::OnExitBase);
    bind(ChestHouseView_Exit, &My::OnExitChestHouseView);
    bind(SmithyView_Exit, &My::OnExitSmithyView);
    bind(SpecialUpgrade_Exit, &My::OnExitSpecialUpgradeView);
    bind(PlayerDead, &My::OnPlayerDead);
}

// A boss killed, a quest reached, a stage opened, or a level, as the remote configuration says. Once it was so, it stays so.
bool InterstitialManager::IsFirstActive() {
    // The key leads to a number in the remote configuration, and that number picks which of the
    // type's events are counted. One such event is enough.
    auto count = [](E_GlobalEventType type, const char* key) {
        return GlobalEventManager::GetEventAccumulativeCount(type, RemoteConfigAsInt(key)) > 0;
    };
    // Nothing is asked again once the condition was met. As _isOn admits 0 to 3 only, the default
    // branch stands for 3.
    if (!_isSatisfied && _isOn) switch (_activeType) {
        case 0: _isSatisfied = count(E_GlobalEventType::Kill_SpecificEnemy, "IS_ActiveCondition_Boss"); break;
        case 1:
            _isSatisfied =
                QuestManager::GetCurrentQuestId(QuestManager::MAIN_QUEST_GROUP_ID) >= RemoteConfigAsInt("IS_ActiveCondition_Quest");
            break;
        case 2: _isSatisfied = count(E_GlobalEventType::UnlockStage, "IS_ActiveCondition_UnlockStage"); break;
        default: _isSatisfied = PlayerLevel::Level() >= RemoteConfigAsInt("IS_ActiveCondition_Level");
        }
    return _isSatisfied;
}
void InterstitialManager::ResetTime() { _latestStartTime = Time::UnscaledNow(); }
// Unscaled time runs on while the game's clock is slowed or stopped. The interval must be
// exceeded: at exactly 60 of 60 s this is still false.
bool InterstitialManager::HasEnoughTimePassed() const { return Time::UnscaledNow() - _latestStartTime > _intervalTime; }
bool InterstitialManager::CheckInterstitialCondition() const {
    return Interstitial::IsAdReady() && HasEnoughTimePassed() && !OnBoardingManager::IsActiveArrows() &&
           CameraManager::GetFocusEqueueCount() == 0;
}
void InterstitialManager::ShowAds(EInterstitialPlacement placement, std::function<void()> callback) {
    // The interval runs from the request, not from the end of the advert.
    ResetTime();
    Interstitial::Show(placement, std::move(callback));
}

void InterstitialManager::OnEnterBase(E_GlobalEventType, const EventParam_Basic& event) {
    Printer().Log("OnEnterBase", Format("{0}", event.EventParam));
    _isAtHome = true;
    if (!IsFirstActive() || User::NoAds() || !_ISBaseActive) return;
    if (!CheckInterstitialCondition()) return StartBaseTimer();
    // The exchange clears the flag as it reads it, so several deaths before this point cost one
    // advert together. After an advert the timer starts from the callback.
    if (!std::exchange(_skipAdsOnBase, false)) ShowAds(EInterstitialPlacement::Base, [this] { StartBaseTimer(); });
}
void InterstitialManager::StartBaseTimer() {
    if (_isAtHome) App::SwapCoroutine(_coTimer, Co_TimerOnBase()); // he may have left while the advert came
}
Routine InterstitialManager::Co_TimerOnBase() {
    for (;;) {
        InterstitialManager& self = Instance();
        // Waits for what is left of the interval: of 90 s with 30 gone, 60. When the time is up
        // but something else still forbids an advert, the rest is zero or less, and the floor of 1
        // s makes it look once a second instead of each frame.
        co_await RealSeconds(std::max(self._intervalTime - float(Time::UnscaledNow() - self._latestStartTime), 1.f));
        // ShowAds resets the clock, so the next round waits a whole interval again.
        if (self.CheckInterstitialCondition()) self.ShowAds(EInterstitialPlacement::Base);
    }
}
void InterstitialManager::OnExit(const EventParam_Basic& event, bool isActive, EInterstitialPlacement placement) {
    Printer().Log("OnExit" + ToText(placement), Format("{0}", event.EventParam));
    // A chance missed here is gone: unlike at home, no timer tries again later.
    if (IsFirstActive() && !User::NoAds() && isActive && CheckInterstitialCondition()) ShowAds(placement);
}

} // namespace Vantrel
