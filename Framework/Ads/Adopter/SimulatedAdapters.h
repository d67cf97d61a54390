/*
 * Answers the game's advert calls without any advert network. Banner, loading and hiding calls do
 * nothing, while showing a full-screen advert starts a coroutine that waits a second and then
 * reports success to the caller. The editor variant changes just the two readiness answers and
 * inherits the rest.
 */
#pragma once
#include "Framework/Ads/Adopter/IAdapter.h"
#include "Framework/Core/App.h"
#include "Framework/Core/User.h"

namespace Quorvel {

// Adverts that only take a second. Nothing is ever ready.
class DummyAdapter : public IAdapter {
public:
    void OnApplicationPause(bool) override {}
    void Init() override {}
    void LoadBanner(AdBannerPosition, std::optional<float>) override {}
    void HideBanner() override {}
    void ShowBanner() override {}
    void LoadInterstitial() override {}
    void ShowInterstitial(std::function<void(bool)> callback, const std::string&, bool, float) override {
        App::Coroutine(Co_Answer([callback] { callback(true); }));
    }
    void HideInterstitial() override {}
    void CancelInterstitial() override {}
    bool IsInterstitialReady() override { return false; }
    bool IsRewardedVideoReady() override { return false; }
    void ShowRewardedVideo(std::function<void(AdCode)> callback, const std::string&, bool, float) override {
        App::Coroutine(Co_Answer([callback] {
            // Set before the callback, so code run from there already sees this advert as the
            // latest.
            User::LastAdTime = User::SteadyNow();
            callback(AdCode::REWARED);
        }));
    }
    bool IsMRECReady() override { return false; }
    void ShowMREC() override {}
    void HideMREC() override {}

private:
    // Takes the function by value: the coroutine owns it through the wait, after the show call has
    // returned.
    static Engine::Routine Co_Answer(std::function<void()> answer) {
        co_await Engine::Seconds(1);
        answer();
    }
};

// The same for an editor: always ready.
class EditorAdapter : public DummyAdapter {
public:
    bool IsInterstitialReady() override { return true; }
    bool IsRewardedVideoReady() override { return true; }
};

} // namespace Quorvel
