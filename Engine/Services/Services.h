#pragma once
#include "Engine/Core/Event.h"
#include "Engine/Math/Color.h"
#include <functional>
#include <map>
#include <string>
#include <variant>
#include <vector>

// The services outside the game, one small interface each. A stand-in answers like the real thing (see Script.h) and notes every call in
// the journal. Keys and tokens never go into the journal. Answers come on the main thread, on a later frame.
namespace Engine {

using Parameters = std::vector<std::pair<std::string, std::string>>; // in order

// ---- Advertisements

enum class AdFormat { Interstitial, Rewarded, Banner, Rectangle };
struct AdInfo {
    std::string unitId, network, networkPlacement, placement;
    double revenue = 0; // US dollars
    std::string waterfall;
};
struct AdError {
    int code = 0;
    std::string name, message;
};
struct AdEvent {
    enum Kind { Loaded, LoadFailed, Displayed, DisplayFailed, Hidden, Clicked, RevenuePaid, RewardReceived, Expanded, Collapsed } kind;
    AdFormat format;
    AdInfo info;
    AdError error;
    std::string rewardLabel;
    int rewardAmount = 0;
};
class IAdMediation {
public:
    virtual ~IAdMediation() = default;
    virtual void SetKey(const std::string& key) = 0;
    virtual void SetVerboseLogging(bool isVerbose) = 0;
    virtual void SetUserConsents(bool consents) = 0;
    virtual void SetDoNotSell(bool doNotSell) = 0;
    virtual void Start(std::function<void()> started) = 0;
    virtual void Load(AdFormat format, const std::string& unitId) = 0;
    virtual bool IsReady(AdFormat format, const std::string& unitId) = 0; // until it is shown
    virtual void Show(AdFormat format, const std::string& unitId, const std::string& placement) = 0;
    virtual void CreateBanner(const std::string& unitId, const std::string& position) = 0; // or a rectangle, at the bottom's centre
    virtual void CreateRectangle(const std::string& unitId) = 0;
    virtual void SetBannerWidth(const std::string& unitId, float width) = 0;
    virtual void SetBannerBackground(const std::string& unitId, const Color& color) = 0;
    virtual void Hide(AdFormat format, const std::string& unitId) = 0;
    virtual void OpenDebugger() = 0;

    Event<const AdEvent&> OnEvent;
};
class IHeaderBidding {
public:
    virtual ~IHeaderBidding() = default;
    virtual void SetStoreAddress(const std::string& address) = 0;
};

// ---- Consent

enum class ConsentStatus { Unknown = 0, NotRequired = 1, Required = 2, Obtained = 3 };
class IConsent {
public:
    using Answer = std::function<void(const std::string& error)>; // empty: none
    virtual ~IConsent() = default;
    virtual void Reset() = 0;
    virtual void Update(const std::string& testGeography, const std::vector<std::string>& testDeviceIds, bool isUnderAge,
                        Answer answer) = 0;
    virtual ConsentStatus Status() = 0;
    virtual bool IsGiven() = 0; // the player's choice
    virtual void LoadForm(Answer answer) = 0;
    virtual void ShowForm(Answer closed) = 0;
};

// ---- Store

enum class StoreResult { Fail = 0, Success = 1, Restored = 2, AlreadyHas = 3 };
struct StoreProduct {
    std::string currency; // ISO code
    double price = 0;
};
struct StorePurchase {
    std::string id, receipt; // no two receipts are the same
};
class IStore { // one that takes money checks the receipt's signature before it says Success
public:
    virtual ~IStore() = default;
    virtual void SetUp(const std::vector<std::pair<std::string, std::string>>& idsAndTypes,
                       std::function<void(const std::string& error)> ready) = 0;
    virtual const StoreProduct* Find(const std::string& id) = 0; // none: not sold here
    virtual void Buy(const std::string& id, std::function<void(StoreResult result, const std::string& receipt)> answer) = 0;
    // What was paid stays here, over restarts too, until the game says that the player has it.
    virtual std::vector<StorePurchase> Unfinished() = 0;
    virtual void Finish(const std::string& receipt) = 0;
};

// ---- Attribution and analytics

struct Attribution {
    std::string deviceId, network, campaign;
};
class IAttribution {
public:
    struct Settings {
        std::string appToken, logLevel;
        bool isSandbox = false, sendsInBackground = false, isBuffering = false, opensDeferredLinks = false;
        std::vector<int64_t> secret; // five numbers, or none
    };
    virtual ~IAttribution() = default;
    virtual void Start(const Settings& settings, std::function<void(const Attribution&)> changed) = 0; // perhaps later, perhaps again
    virtual std::string AdvertisingId() = 0;
    virtual std::string AdvertiserId() = 0;
    virtual std::string VendorId() = 0;
    virtual void TrackEvent(const std::string& token, const Parameters& callbackParameters, double revenue = 0,
                            const std::string& currency = {}) = 0;
    virtual void TrackAdRevenue(const std::string& source, const AdInfo& ad) = 0;
};

class IProductAnalytics { // with remote values
public:
    virtual ~IProductAnalytics() = default;
    virtual void Start() = 0;
    virtual bool IsStarted() = 0;
    virtual void CustomEvent(const std::string& name, const Parameters& parameters) = 0;
    virtual void AdEvent(const std::string& type, const AdInfo& ad) = 0;
    virtual void PurchaseEvent(const std::string& store, const std::string& currency, float amount, const std::string& productId,
                               const std::string& category) = 0;
    virtual void ProgressionEvent(const std::string& status, const std::string& stage, const std::string& score = {}) = 0;
    virtual void RefreshRemoteValues(std::function<void()> done) = 0;
    virtual std::string RemoteValue(const std::string& key) = 0; // empty when unknown
};

class IGameAnalytics {
public:
    virtual ~IGameAnalytics() = default;
    virtual void Start() = 0;
    virtual void ForwardAdImpressions() = 0;
    virtual void SetCustomDimension01(const std::string& value) = 0;
    virtual void DesignEvent(const std::string& name, const Parameters& fields) = 0;
    virtual void BusinessEvent(const std::string& currency, int64_t hundredths, const std::string& itemType, const std::string& itemId,
                               const std::string& cartType) = 0;
    virtual void ProgressionEvent(const std::string& status, const std::string& stage, const std::string& score = {}) = 0;
};

class IAppAnalytics { // with crash reports and performance traces
public:
    using Value = std::variant<std::string, int64_t, double>;
    virtual ~IAppAnalytics() = default;
    virtual void CheckDependencies(std::function<void(bool isAvailable, const std::string& result)> answer) = 0; // on a worker thread
    virtual void LogEvent(const std::string& name, const std::vector<std::pair<std::string, Value>>& parameters) = 0;
    virtual void SetUserProperty(const std::string& name, const std::string& value) = 0;
    virtual void LogCrash(const std::string& text) = 0;
    // Traces by name; an error text when the phone's bridge is missing
    virtual bool CreateTrace(const std::string& name, std::string& error) = 0;
    virtual void CallTrace(const std::string& name, const std::string& operation, const std::string& key = {},
                           const std::string& value = {}) = 0;
};

class ISocialNetwork {
public:
    virtual ~ISocialNetwork() = default;
    virtual bool IsInitialized() = 0;
    virtual void Initialize(std::function<void()> done) = 0;
    virtual void ActivateApp() = 0;
    virtual void SetAdvertiserTracking(bool isEnabled) = 0;
};

// ---- Device and country

class ICountryLookup {
public:
    virtual ~ICountryLookup() = default;
    // Status 0 when there was no answer within ten seconds.
    virtual void Get(const std::string& address, std::function<void(int status, const std::string& body)> answer) = 0;
};
class IDeviceIdentity {
public:
    virtual ~IDeviceIdentity() = default;
    virtual std::string DeviceId() = 0; // random, made once for an installation
    virtual std::string OperatingSystem() = 0;
};

// Who serves the game in this run.
struct Services {
    static IAdMediation& Ads();
    static IHeaderBidding& HeaderBidding();
    static IConsent& Consent();
    static IStore& Store();
    static IAttribution& Attribution();
    static IProductAnalytics& ProductAnalytics();
    static IGameAnalytics& GameAnalytics();
    static IAppAnalytics& AppAnalytics();
    static ISocialNetwork& SocialNetwork();
    static ICountryLookup& CountryLookup();
    static IDeviceIdentity& DeviceIdentity();
};

} // namespace Engine
