#pragma once
#include "Engine/Core/Routine.h"
#include "Framework/Telmar/Ads/AdsHelper.h"
#include "Game/Common/ManagerBase.h"
#include "Game/Quest/GlobalEventManager.h"

namespace Vantrel {

using Telmar::Ads::EInterstitialPlacement;

// Decides when the game asks for an interstitial: at home, and after some screens; not before the player has come a good way, and not too
// soon after the last one or a video.
class InterstitialManager : public ManagerBase<InterstitialManager> {
public:
    static InterstitialManager& Instance() { return _Instance(); }

    bool IsOn() const { return _isOn; } // there will ever be one
    bool IsFirstActive();               // the player has come far enough
    bool HasEnoughTimePassed() const;
    void ResetTime();
    bool CheckInterstitialCondition() const;
    void ShowAds(EInterstitialPlacement placement, std::function<void()> callback = nullptr);

    bool OnInit() override;
    void OnRelease() override;

private:
    void Listen(bool isOn);
    void OnEnterBase(E_GlobalEventType, const EventParam_Basic&);
    void OnExitBase(E_GlobalEventType, const EventParam_Basic&) {
        _isAtHome = false;
        _coTimer.Stop();
    }
    void OnExitChestHouseView(E_GlobalEventType, const EventParam_Basic& event) {
        OnExit(event, _ISChestStoreActive, EInterstitialPlacement::ChestHouse);
    }
    void OnExitSmithyView(E_GlobalEventType, const EventParam_Basic& event) {
        OnExit(event, _ISSmithyActive, EInterstitialPlacement::Smithy);
    }
    void OnExitSpecialUpgradeView(E_GlobalEventType, const EventParam_Basic& event) {
        OnExit(event, _ISSpecialUpgradeActive, EInterstitialPlacement::SpecialUpgrade);
    }
    void OnPlayerDead(E_GlobalEventType, const EventParam_Basic&) { _skipAdsOnBase = true; }
    void OnExit(const EventParam_Basic& event, bool isActive, EInterstitialPlacement placement);
    void StartBaseTimer();
    static Routine Co_TimerOnBase();

    double _latestStartTime = 0;
    float _intervalTime = 0;
    bool _ISBaseActive = false, _ISChestStoreActive = false, _ISSmithyActive = false, _ISSpecialUpgradeActive = false;
    bool _isAtHome = false, _skipAdsOnBase = false; // he comes home dead
    bool _isOn = true, _isSatisfied = false;
    int _activeType = 0;
    RoutineHandle _coTimer;
};

} // namespace Vantrel
