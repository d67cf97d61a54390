#pragma once
#include "Engine/Core/Enum.h"
#include "Engine/Core/Routine.h"
#include <functional>
#include <string>

namespace Quorvel::Telmar::Ads {

ENUM(EInterstitialPlacement, Unknown = 0, Base = 1, ChestHouse = 2, Smithy = 3, SpecialUpgrade = 4)
ENUM(ERewardedPlacement, Unknown = 0, ShopItem = 1, gold_icon = 2, bluestone_icon = 3, orb1_icon = 4, orb2_icon = 5, orb3_icon = 6,
     orb4_icon = 7, orb5_icon = 8, levelup_bonus = 9, field_giftbox_bonus = 10, drop_gem = 11, gem_shop = 12, chestopen_shop = 13,
     gold_shop = 14, orb1_shop = 15, orb2_shop = 16, bluestone_shop = 17, scroll_shop = 18)

// How the game asks for adverts. Whoever bought their removal sees no interstitials; videos are his own wish. The caller always hears back,
// once.
class AdsHelper {
public:
    class Interstitial {
    public:
        static bool IsAdReady();
        static bool IsOnSkippedCheat(); // development builds only
        static void SetIsOnSkippedCheat(bool isOn);
        static void Show(EInterstitialPlacement placement, std::function<void()> doneCallback = nullptr);

    private:
        static void Finish();
        static Engine::Routine Co_TimeOut();
        static inline std::function<void()> _doneCallback;
        static inline Engine::RoutineHandle _coTimeOut;
    };
    class RewardedVideo {
    public:
        static bool IsAdReady();
        static bool IsOnSkippedCheat(); // every video succeeds at once
        static void SetIsOnSkippedCheat(bool isOn);
        static void Show(ERewardedPlacement placement, std::function<void(bool isRewarded)> doneCallback);
    };
};

} // namespace Quorvel::Telmar::Ads
