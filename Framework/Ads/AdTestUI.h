#pragma once
#include "AdTestUI_Base.h"

namespace Quorvel {

// Asks the ad manager directly and shows what it says. Development builds open it when three fingers touch the loading screen.
class AdTestUI : public AdTestUI_Base {
public:
    static void Create(); // nothing while it is open

    void OnShowBanner();
    void OnHideBanner();
    void OnShowInterstitial();
    void OnShowRewardVideo();
    void OnClearLog();
    void OnClose();
    void OnButtonEvent(Engine::Button* button) override;

private:
    static void AppendLog(const std::string& text); // an advert may end after the screen was closed
    static inline Engine::Ref<AdTestUI> _it;
};

} // namespace Quorvel
