/*
 * Turns game events into calls to the attribution service, with tokens looked up in
 * AdjustEventSettings. The settings are loaded at first use and their lists turned into maps,
 * which the helper asks by style, action and value. First opens and stages leave a marker in
 * Preferences so that they are sent once, while impressions and purchases leave none. Events with
 * a token go out through Track, and ad revenue goes to the service directly.
 */
#include "Framework/Core/AnalyticsV3/AdjustEventHelper.h"
#include "Engine/Platform/Files.h"
#include "Engine/Services/Services.h"
#include "Framework/BuildTools/BuildSetting.h"
#include "Framework/Core/AnalyticsV3/Adapters.h"
#include "Framework/Core/User.h"

namespace Quorvel {

SETTINGS(AdjustEventSettings)

AdjustEventSettings& AdjustEventSettings::Instance() {
    static Ref<AdjustEventSettings> instance;
    if (!instance) {
        // If the asset is missing, an empty one is made and added under the same path, so each
        // lookup fails quietly and callers need no null check.
        instance = Resources::Load<AdjustEventSettings>(RESOURCE_PATH);
        if (!instance) Resources::Add("AdjustEventSettings", RESOURCE_PATH, (instance = Make<AdjustEventSettings>()).Get());
        // Runs once, right after the lists are there, because the lookups read only the maps it
        // fills.
        instance->Init();
    }
    return *instance;
}
void AdjustEventSettings::Init() {
    // Rows with an Unknown style are skipped, and of two rows with the same key the later one
    // wins. Empty tokens are kept here and in the next list, so callers must test for them. The
    // purchase list drops them.
    for (auto& info : _firstOpenEventInfos)
        if (info.FirstOpenStyleEnum != EFirstOpenStyle::Unknown) _firstOpen[info.FirstOpenStyleEnum] = info.EventToken;
    for (auto& info : _specificValueEventInfos)
        if (info.ValueStyleEnum != ESpecificValueStyle::Unknown && info.ActionStyleEnum != ESpecificActionStyle::Unknown)
            _specific[{info.ValueStyleEnum, info.ActionStyleEnum, info.Value}] = info.EventToken;
    for (auto& info : _iapEventInfos)
        if (info.ActionStyleEnum != EIapActionStyle::Unknown && !info.EventToken.empty()) _iap[info.ActionStyleEnum] = info.EventToken;
}

template<class Map, class Key> static bool Find(const Map& map, const Key& key, std::string& token) {
    auto it = map.find(key);
    // The token is set in either case, so a failed lookup leaves it empty and not with an old
    // value.
    token = it == map.end() ? "" : it->second;
    return it != map.end();
}
bool AdjustEventSettings::TryGetFirstOpenEventToken(EFirstOpenStyle style, std::string& token) const {
    return Find(_firstOpen, style, token);
}
bool AdjustEventSettings::TryGetSpecificEventToken(ESpecificValueStyle valueStyle, ESpecificActionStyle actionStyle, int32_t value,
                                                   std::string& token) const {
    return Find(_specific, std::tuple(valueStyle, actionStyle, value), token);
}
bool AdjustEventSettings::TryGetIapEventToken(EIapActionStyle style, std::string& token) const { return Find(_iap, style, token); }

static FuncLogPrinter& Printer(const char* function) {
    static LogClassPrinter printer("AnalyticsV3.", AnalyticsColor);
    return printer.GetFuncPrinter(function);
}

static void Track(const std::string& token, double revenue = 0, const std::string& currency = {}) {
    Parameters parameters;
    // The id is added only when there is one, so the service does not get an empty parameter.
    if (std::string id = User::FIREBASE_UID(); !id.empty()) parameters.emplace_back("fbid", id);
    Services::Attribution().TrackEvent(token, parameters, revenue, currency);
}

void AdjustEventHelper::AppFirstOpen() {
    std::string token;
    // A row may exist with an empty token, so finding it is not enough.
    if (!AdjustEventSettings::Instance().TryGetFirstOpenEventToken(EFirstOpenStyle::App, token) || token.empty())
        return Printer("AppFirstOpen").Stop("Not found token");
    TrackEvent(token);
}

// Once for an installation. Where nobody hears it, it is still to be told.
void AdjustEventHelper::TrackEvent(const std::string& token) {
    if (token.empty()) return Printer("TrackEvent").Stop("token is null or empty");
    // Left before the marker is written, so the event can still be sent by a later run that has a
    // key.
    if (BuildSetting::ADJUST_KEY().empty()) return Printer("TrackEvent").Stop("Key is null or empty");
    // The marker belongs to the token, not to the milestone: two milestones with the same token
    // are sent once between them.
    std::string marker = "av3_aeh_te_" + token;
    if (Preferences::Has(marker)) return Printer("TrackEvent").Stop("Already sent event.");
    Track(token);
    Preferences::SetInt(marker, 1);
}

void AdjustEventHelper::AdRevenuePaid(const AdRevenuePaidInfo& info) {
    // An unsupported ad type ends only the impression part. The revenue below is reported all the
    // same.
    TrackImpressions(info.AdType);
    Services::Attribution().TrackAdRevenue(AdSource,
                                           {info.AdUnitId, info.NetworkName, info.NetworkPlacement, info.Placement, info.Revenue, {}});
}
// The counts are read from User and not raised here. Each supported ad is looked up twice, under
// its own type and under all ads together.
void AdjustEventHelper::TrackImpressions(EAdType adType) {
    if (adType == EAdType::RewardedVideo)
        TrackImpression(ESpecificValueStyle::AdImpression_RewardedVideo, User::RvImpressionCount());
    else if (adType == EAdType::Interstitial)
        TrackImpression(ESpecificValueStyle::AdImpression_Interstitial, User::IsImpressionCount());
    else
        return Printer("AdImpression").Stop(Format("Unsupported ad type. adType: {0}", adType));
    TrackImpression(ESpecificValueStyle::AdImpression_All, User::AdImpressionCount());
}
void AdjustEventHelper::TrackImpression(ESpecificValueStyle style, int32_t count) {
    std::string token;
    // The count must equal a row's Value exactly: with a row for 10, the tenth impression is sent
    // and the eleventh finds nothing. No marker is written, so another call at the same count
    // would send again.
    if (!AdjustEventSettings::Instance().TryGetSpecificEventToken(style, ESpecificActionStyle::Allways, count, token) || token.empty())
        return Printer("AdImpression").Stop("Not found token");
    Track(token);
}

void AdjustEventHelper::Purchase(const std::string& token, double revenue, const std::string& currencyCode) {
    const AdjustEventSettings& settings = AdjustEventSettings::Instance();
    // Without a common token, the product's own event carries the revenue.
    if (!settings.HasIapCommonEventToken()) {
        Printer("Purchase").Log("Use private event token. ");
        return Track(token, revenue, currencyCode);
    }
    Printer("Purchase").Log("Use common event token. " + settings.IapCommonEventToken());
    Track(settings.IapCommonEventToken(), revenue, currencyCode);
    // Sent with zero revenue, as the common event has already carried it. A purchase of 4.99 thus
    // gives two events but counts 4.99 once.
    Track(token, 0, currencyCode);
}

void AdjustEventHelper::StageStart(int32_t stage) { TrackStage(ESpecificActionStyle::Start, stage); }
void AdjustEventHelper::StageEnd(int32_t stage, bool isSuccess) {
    // A failed stage leaves no marker, so a later success is still told.
    if (isSuccess) TrackStage(ESpecificActionStyle::End, stage);
}
void AdjustEventHelper::TrackStage(ESpecificActionStyle action, int32_t stage) {
    // Made from action and stage, so the start and the end of one stage are remembered apart,
    // whatever their tokens are.
    std::string marker = Format("av3_aeh_{0}_{1}", action, stage), token;
    if (Preferences::Has(marker)) return Printer("Stage").Stop("Already sent event.");
    // This and the next two checks come before the marker is set, so a stage without token or key
    // stays open for a later try.
    if (!AdjustEventSettings::Instance().TryGetSpecificEventToken(ESpecificValueStyle::Level, action, stage, token))
        return Printer("Stage").Stop("Not found token.");
    if (token.empty()) return Printer("Stage").Stop("Token is null or empty");
    if (BuildSetting::ADJUST_KEY().empty()) return Printer("Stage").Stop("Key is null or empty");
    Preferences::SetInt(marker, 1);
    Track(token);
}

// The callback is called before this returns. An empty std::function would throw.
void AdjustEventHelper::GetIDFA(const std::function<void(const std::string&)>& callback) {
    callback(Services::Attribution().AdvertiserId());
}
void AdjustEventHelper::GetIDFV(const std::function<void(const std::string&)>& callback) { callback(Services::Attribution().VendorId()); }

} // namespace Quorvel
