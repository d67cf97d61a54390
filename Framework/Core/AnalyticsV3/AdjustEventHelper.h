/*
 * Declares the table of event tokens and the static helper that reports to the attribution
 * service. AdjustEventSettings holds the lists as they stand in the asset and, beside them, maps
 * built from those lists for lookup. AdjustEventHelper keeps no state of its own: it asks the
 * settings for a token and Preferences for what has been sent already. Its public methods take
 * game events, and the private ones find the matching token.
 */
#pragma once
#include "Engine/Resources/Resources.h"
#include "Framework/Core/AnalyticsV3/AnalyticsInfo.h"
#include <functional>
#include <map>
#include <tuple>

namespace Quorvel {

// Unknown is the default in the rows below, and a row that still has it is left out of the maps.
ENUM(EFirstOpenStyle, Unknown = 0, App = 1, Shop = 2, Shop_RewardedVideo = 3)
ENUM(ESpecificValueStyle, Unknown = 0, Level = 10, AdImpression_All = 20, AdImpression_Interstitial = 21, AdImpression_RewardedVideo = 22,
     AdImpression_Banner = 23)
ENUM(ESpecificActionStyle, Unknown = 0, Start = 1, End = 2, Allways = 3)
ENUM(EIapActionStyle, Unknown = 0, NoAds = 1)

// Which milestones the attribution service hears of, and under which tokens: the asset Quorvel/AdjustEventSettings.
class AdjustEventSettings : public Asset {
public:
    static constexpr const char* RESOURCE_PATH = "Quorvel/AdjustEventSettings";

    struct FirstOpenEventInfo {
        EFirstOpenStyle FirstOpenStyleEnum = EFirstOpenStyle::Unknown;
        std::string EventToken;
        FIELDS(FirstOpenEventInfo, void, FirstOpenStyleEnum, EventToken)
    };
    // One milestone: Level, End and 5 give the token sent when stage 5 is first won. For
    // impressions the action is Allways and Value is the count to be reached.
    struct SpecificValueEventInfo {
        ESpecificValueStyle ValueStyleEnum = ESpecificValueStyle::Unknown;
        ESpecificActionStyle ActionStyleEnum = ESpecificActionStyle::Unknown;
        int32_t Value = 0;
        std::string EventToken;
        FIELDS(SpecificValueEventInfo, void, ValueStyleEnum, ActionStyleEnum, Value, EventToken)
    };
    struct IapEventInfo {
        EIapActionStyle ActionStyleEnum = EIapActionStyle::Unknown;
        std::string EventToken;
        FIELDS(IapEventInfo, void, ActionStyleEnum, EventToken)
    };

    static AdjustEventSettings& Instance(); // without the asset there are no tokens
    // True means that a row exists, but its token may still be empty. The same holds for the
    // specific tokens.
    bool TryGetFirstOpenEventToken(EFirstOpenStyle style, std::string& token) const;
    bool TryGetSpecificEventToken(ESpecificValueStyle valueStyle, ESpecificActionStyle actionStyle, int32_t value,
                                  std::string& token) const;
    // True comes only with a token that is not empty, since rows without one are dropped when the
    // map is built.
    bool TryGetIapEventToken(EIapActionStyle style, std::string& token) const;
    const std::string& IapCommonEventToken() const { return _iapCommonEventToken; }
    // Decides how Purchase reports: with a common token the revenue goes there, without one to the
    // product's own token.
    bool HasIapCommonEventToken() const { return !_iapCommonEventToken.empty(); }

private:
    // Must run after the lists are filled and before the first lookup.
    void Init();
    std::vector<FirstOpenEventInfo> _firstOpenEventInfos;
    std::vector<SpecificValueEventInfo> _specificValueEventInfos;
    std::vector<IapEventInfo> _iapEventInfos;
    std::string _iapCommonEventToken;
    // The maps are built by Init and are not among the FIELDS, so a change to the lists does not
    // reach the lookups until Init has run again.
    std::map<EFirstOpenStyle, std::string> _firstOpen;
    std::map<std::tuple<ESpecificValueStyle, ESpecificActionStyle, int32_t>, std::string> _specific;
    std::map<EIapActionStyle, std::string> _iap;
    FIELDS(AdjustEventSettings, void, _firstOpenEventInfos, _specificValueEventInfos, _iapEventInfos, _iapCommonEventToken)
};

// Milestones and revenue for the attribution service. Each milestone is told once for an installation.
class AdjustEventHelper {
public:
    // Names the source in each ad revenue report.
    static constexpr const char* AdSource = "applovin_max_sdk";

    static void AppFirstOpen();
    // The token itself is the key for sending once, so it suits milestones and not events that
    // repeat.
    static void TrackEvent(const std::string& token);
    static void AdRevenuePaid(const AdRevenuePaidInfo& info);
    static void Purchase(const std::string& token, double revenue, const std::string& currencyCode);
    static void StageStart(int32_t stage);
    // Only a success is reported.
    static void StageEnd(int32_t stage, bool isSuccess);
    static void GetIDFA(const std::function<void(const std::string&)>& callback);
    static void GetIDFV(const std::function<void(const std::string&)>& callback);

private:
    // Takes the type of the ad just paid for and reads the matching count from User, which must
    // already include that ad if its number is to match.
    static void TrackImpressions(EAdType adType);
    static void TrackImpression(ESpecificValueStyle style, int32_t count);
    static void TrackStage(ESpecificActionStyle action, int32_t stage);
};

} // namespace Quorvel
