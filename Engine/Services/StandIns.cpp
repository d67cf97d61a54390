/*
 * Plays the part of the outside services inside the process, so that the game can run its whole
 * flow of advertisements, consent, purchases and analytics. Calls are mostly written to the
 * journal, and results come back through AnswerLater with the delay and the error that Script()
 * holds. Advertisements, the consent form and purchases also open a Panel, whose choice decides
 * the result. What must outlast a run, such as consent, unfinished purchases and the device id, is
 * kept in Preferences, the rest in members. The Services functions at the end hand out these
 * objects by their interfaces.
 */
#include "Engine/Core/PerRun.h"
#include "Engine/Core/Time.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Math/Random.h"
#include "Engine/Platform/Device.h"
#include "Engine/Platform/Files.h"
#include "Engine/Platform/Http.h"
#include "Engine/Services/Journal.h"
#include "Engine/Services/Panel.h"
#include "Engine/Services/Script.h"
#include "Engine/Services/Services.h"
#include "Engine/Text/Format.h"
#include "Engine/Text/Text.h"
#include <algorithm>
#include <chrono>
#include <random>
#include <set>
#include <thread>

// What answers in place of the services where there are none. Each behaves as Script() says.
namespace Engine {

// Joins the pairs in their given order with single spaces: {a, 1} and {b, 2} become "a=1 b=2". The
// separator depends on the text so far, so there is none in front.
static std::string ToText(const Parameters& parameters) {
    std::string text;
    for (auto& [key, value] : parameters) text += (text.empty() ? "" : " ") + key + "=" + value;
    return text;
}

// ---- Advertisements

class AdMediationStandIn : public IAdMediation {
public:
    // Only whether there is a key is noted, never the key itself.
    void SetKey(const std::string& key) override { Journal::Note("ads", "key", key.empty() ? "none" : "set"); }
    void SetVerboseLogging(bool isVerbose) override { Journal::Note("ads", "verbose", Format("{0}", isVerbose)); }
    void SetUserConsents(bool consents) override { Journal::Note("ads", "consents", Format("{0}", consents)); }
    void SetDoNotSell(bool doNotSell) override { Journal::Note("ads", "do not sell", Format("{0}", doNotSell)); }
    void Start(std::function<void()> started) override {
        Journal::Note("ads", "start");
        // With an error in the script the callback is dropped, so a caller sees a failed start
        // only as silence.
        if (Script().AdStart.Error.empty()) AnswerLater(Script().AdStart, std::move(started));
    }

    void Load(AdFormat format, const std::string& unitId) override {
        Journal::Note("ads", "load " + Name(format), "unit=" + unitId);
        // The outcome is fixed at the call, not when the answer comes, so several loads under way
        // at once each use up their own failure. With FailingLoads at 2, the first two loads see 0
        // and 1 and fail; the third sees 2 and succeeds.
        bool fails = unitId.empty() || !Script().AdLoad.Error.empty() || _failedLoads < Script().FailingLoads;
        // A load without a unit id fails too but does not count towards FailingLoads.
        _failedLoads += !unitId.empty() && fails;
        AnswerLater(Script().AdLoad, [this, format, unitId, fails] {
            if (fails) return Tell(AdEvent::LoadFailed, format, unitId, {}, {204, "NoFill", "no advertisement"});
            // Entered before the event goes out, so that a listener may ask IsReady or call Show
            // at once.
            _ready.insert(unitId);
            Tell(AdEvent::Loaded, format, unitId);
        });
    }
    bool IsReady(AdFormat, const std::string& unitId) override { return _ready.contains(unitId); }

    void Show(AdFormat format, const std::string& unitId, const std::string& placement) override {
        Journal::Note("ads", "show " + Name(format), "unit=" + unitId + " placement=" + placement);
        // These two are noted only: no panel opens and no Displayed event follows. Their load
        // events come from Create.
        if (format == AdFormat::Banner || format == AdFormat::Rectangle) return;
        // The erase stands first because it must happen whatever the script says: a show uses up
        // the loaded advertisement even when it then fails. A second Show without another Load
        // finds nothing to erase and ends in DisplayFailed.
        bool isReady = _ready.erase(unitId) && Script().AdShow.Error.empty();
        AnswerLater(Script().AdShow, [=, this] {
            if (isReady) return Play(format, unitId, placement);
            Tell(AdEvent::DisplayFailed, format, unitId, placement, {-1, "Unspecified", "it can't be shown"});
        });
    }

    void CreateBanner(const std::string& unitId, const std::string& position) override {
        Create(AdFormat::Banner, unitId, " position=" + position);
    }
    void CreateRectangle(const std::string& unitId) override { Create(AdFormat::Rectangle, unitId, {}); }
    void SetBannerWidth(const std::string& unitId, float width) override {
        Journal::Note("ads", "banner width", Format("unit={0} width={1}", unitId, width));
    }
    void SetBannerBackground(const std::string& unitId, const Color& color) override {
        Journal::Note("ads", "banner background", Format("unit={0} colour={1}", unitId, color.ToHex()));
    }
    void Hide(AdFormat format, const std::string& unitId) override { Journal::Note("ads", "hide " + Name(format), "unit=" + unitId); }
    void OpenDebugger() override { Journal::Note("ads", "debugger"); }

private:
    void Create(AdFormat format, const std::string& unitId, const std::string& how) { // it loads by itself
        Journal::Note("ads", "create " + Name(format), "unit=" + unitId + how);
        // Unlike Load, this neither counts towards FailingLoads nor enters the unit in _ready, so
        // IsReady stays false for a unit that was only created.
        bool fails = unitId.empty() || !Script().AdLoad.Error.empty();
        AnswerLater(Script().AdLoad, [=, this] { Tell(fails ? AdEvent::LoadFailed : AdEvent::Loaded, format, unitId); });
    }
    // Opens the panel and sends no event until it is closed. Then the events come in one go:
    // Displayed, RevenuePaid, perhaps RewardReceived, and Hidden. With a RewardDelay above 0 the
    // reward follows after Hidden, so a listener can't take Hidden as the end of a rewarded video.
    void Play(AdFormat format, const std::string& unitId, const std::string& placement) {
        bool isRewarded = format == AdFormat::Rewarded;
        float seconds = Script().AdSeconds;
        Panel panel{"Advertisement", "ADVERTISEMENT", "The game goes on in a moment.", seconds, {{"Close", seconds}}};
        if (isRewarded) {
            panel.title = "VIDEO";
            panel.text = "Watched to the end, it brings your reward.";
            // Skip goes at the moment Close can be tapped. With AdSeconds at 5, Skip is there
            // before 5 seconds and Close works from 5 on. The order matters, because the callback
            // below takes index 1 as watched to the end.
            panel.choices = {{"Skip", 0, seconds}, {"Close", seconds}}; // who has seen it all can't lose the reward
            panel.ownChoice = Script().IsAdSkipped ? 0 : 1;
        }
        Panel::Open(std::move(panel), [this, format, unitId, placement, isRewarded](int choice) {
            Tell(AdEvent::Displayed, format, unitId, placement);
            Tell(AdEvent::RevenuePaid, format, unitId, placement);
            // An interstitial has the one choice 0 and is never paid; a rewarded video is paid for
            // Close only, not for Skip.
            bool isPaid = isRewarded && choice == 1;
            if (isPaid && Script().RewardDelay <= 0) Tell(AdEvent::RewardReceived, format, unitId, placement);
            Tell(AdEvent::Hidden, format, unitId, placement);
            if (isPaid && Script().RewardDelay > 0)
                AnswerLater(Script().RewardDelay, [=, this] { Tell(AdEvent::RewardReceived, format, unitId, placement); });
        });
    }
    static std::string Name(AdFormat format) {
        // Indexed by the enum's number, so the names must stay in the order of AdFormat, and a new
        // format needs its name here.
        static const char* const names[] = {"interstitial", "rewarded", "banner", "rectangle"};
        return names[int(format)];
    }
    void Tell(AdEvent::Kind kind, AdFormat format, const std::string& unitId, const std::string& placement = {}, AdError error = {}) {
        // Every event carries the same made-up revenue for its format, 0.02 for a rewarded one and
        // 0.01 for the others, but only RevenuePaid says that it was earned.
        AdEvent event{
            kind, format, {unitId, "StandIn", "stand-in", placement, format == AdFormat::Rewarded ? 0.02 : 0.01, {}}, std::move(error)};
        // Label and amount are filled in for the reward alone; in other events they stay empty and
        // 0.
        if (kind == AdEvent::RewardReceived) event.rewardLabel = "reward", event.rewardAmount = 1;
        OnEvent(event);
    }

    // Units that are loaded and not yet shown. The id alone is the key, so IsReady can ignore the
    // format.
    std::set<std::string> _ready;
    // Failed loads so far, compared with FailingLoads. It does not go back after a success, so the
    // scripted failures come once.
    int _failedLoads = 0;
};

class HeaderBiddingStandIn : public IHeaderBidding {
    void SetStoreAddress(const std::string& address) override { Journal::Note("header bidding", "store", address); }
};

// ---- Consent

class ConsentStandIn : public IConsent {
    // Status and choice are two entries because an obtained answer may be a refusal: Obtained says
    // that the player answered, the choice says what.
    static constexpr const char *StatusKey = "StandIn_Consent", *ChoiceKey = "StandIn_ConsentGiven";

    void Reset() override {
        Journal::Note("consent", "reset");
        Preferences::Delete(StatusKey);
        Preferences::Delete(ChoiceKey);
    }
    void Update(const std::string& testGeography, const std::vector<std::string>&, bool, Answer answer) override {
        Journal::Note("consent", "update", "geography=" + testGeography);
        AnswerLater(Script().ConsentUpdate, [this, testGeography, answer] {
            // Asking for the test geography "EEA" requires consent even when the script does not.
            bool isRequired = Script().IsConsentRequired || testGeography == "EEA";
            // An answer already obtained is not overwritten by a later update; only Reset takes it
            // away. After an error the stored status stays as it was, and the caller still gets
            // the error.
            if (Script().ConsentUpdate.Error.empty() && Status() != ConsentStatus::Obtained)
                Preferences::SetInt(StatusKey, int(isRequired ? ConsentStatus::Required : ConsentStatus::NotRequired));
            answer(Script().ConsentUpdate.Error);
        });
    }
    // Stored as the enum's number, so changing the values of ConsentStatus would change the
    // meaning of what is already saved.
    ConsentStatus Status() override { return ConsentStatus(Preferences::GetInt(StatusKey)); }
    bool IsGiven() override { return Preferences::GetInt(ChoiceKey) == 1; }
    void LoadForm(Answer answer) override {
        Journal::Note("consent", "load form");
        AnswerLater(Script().ConsentForm, [answer] { answer(Script().ConsentForm.Error); });
    }
    void ShowForm(Answer closed) override {
        Journal::Note("consent", "show form");
        // The order of the choices is part of the stored data: index 1, "Consent", is what IsGiven
        // looks for. IsConsentGiven becomes the index 0 or 1 in the same way.
        Panel panel{"Form",
                    "YOUR PRIVACY",
                    "This game is free because it shows ads. May our partners use your data to choose ads for you?",
                    0,
                    {{"Do not consent"}, {"Consent"}},
                    Script().IsConsentGiven,
                    true};
        Panel::Open(std::move(panel), [closed](int choice) {
            // Both entries are written before the callback, so that it can already read the new
            // Status and IsGiven.
            Preferences::SetInt(StatusKey, int(ConsentStatus::Obtained));
            Preferences::SetInt(ChoiceKey, choice);
            closed({});
        });
    }
};

// ---- Store

class StoreStandIn : public IStore {
    void SetUp(const std::vector<std::pair<std::string, std::string>>& idsAndTypes,
               std::function<void(const std::string&)> ready) override {
        Journal::Note("store", "set up", Format("products={0}", idsAndTypes.size()));
        // Products appear only when this answer comes; until then Find returns null and Buy fails.
        // The callback runs after an error too, with the error's text and no products added.
        AnswerLater(Script().StoreSetUp, [this, idsAndTypes, ready] {
            if (Script().StoreSetUp.Error.empty())
                for (auto& [id, type] : idsAndTypes) {
                    double price = 0; // "Sornet.con.usd.gem1_1.99"
                    // The price is whatever follows the last underscore, 1.99 in the example.
                    // Without an underscore rfind gives npos, and npos + 1 wraps round to 0, so
                    // the whole id is tried as a number; an id that does not parse is not sold.
                    if (!TryParse(std::string_view(id).substr(id.rfind('_') + 1), price)) continue;
                    // Left out on purpose by the script: Find then gives null, as for a product
                    // that the store does not know.
                    if (std::ranges::count(Script().ProductsWithoutPrice, id)) continue;
                    _products[id] = {Script().Currency, price};
                }
            ready(Script().StoreSetUp.Error);
        });
    }
    // The pointer goes into the map. Adding other products does not move it, but another SetUp can
    // change the currency and price behind it.
    const StoreProduct* Find(const std::string& id) override {
        auto it = _products.find(id);
        return it == _products.end() ? nullptr : &it->second;
    }
    void Buy(const std::string& id, std::function<void(StoreResult, const std::string&)> answer) override {
        Journal::Note("store", "buy", id);
        const StoreProduct* product = Find(id);
        // The refusal goes through StoreBuy as well, so it comes on a later frame, and not at all
        // when StoreBuy has IsNever.
        if (!product || !Script().StoreBuy.Error.empty())
            return AnswerLater(Script().StoreBuy, [answer] { answer(StoreResult::Fail, {}); });
        // Read now and carried along, so a test that changes BuyResult later does not alter a
        // purchase under way.
        int own = Script().BuyResult;
        // The price must be cut off first, because it has a dot of its own: the last dot of the
        // full example would leave "99" instead of "gem1".
        std::string name = id.substr(0, id.rfind('_')); // "Sornet.con.usd.gem1"
        // Without a dot, npos + 1 is 0 and nothing is erased, so the name stays whole.
        name.erase(0, name.rfind('.') + 1);
        auto title = std::ranges::find(Script().ProductTitles, name, &ServiceScript::Pair::Key);
        if (title != Script().ProductTitles.end()) name = title->Value;
        // The last value is the headless player's choice: own == 0 gives 1, which is "Cancel", and
        // any other result gives 0, "Buy".
        Panel panel{"Store", name, Format("{0} {1:0.00}", product->currency, product->price), 0, {{"Buy"}, {"Cancel"}}, own == 0};
        AnswerLater(Script().StoreBuy, [this, panel, id, answer, own] {
            Panel::Open(panel, [this, id, answer, own](int choice) {
                // Somebody who taps "Buy" has bought even when BuyResult is 0, hence the max: 0
                // and 1 give Success, 2 Restored and 3 AlreadyHas. "Cancel" is Fail.
                StoreResult result = choice == 1 ? StoreResult::Fail : StoreResult(std::max(own, 1));
                // Only Success takes money and makes a receipt. It is saved before the game hears
                // of it, so a game that stops during the answer still finds the purchase in
                // Unfinished.
                answer(result, result == StoreResult::Success ? TakeMoney(id) : "");
            });
        });
    }
    // Reads the stored lines, each "receipt id", and turns them round into id and receipt. Before
    // SetUp has brought products it returns nothing. The last line break leaves an empty piece,
    // which the test for two parts drops.
    std::vector<StorePurchase> Unfinished() override {
        std::vector<StorePurchase> purchases;
        if (!_products.empty())
            for (const std::string& line : Split(Preferences::GetText(UnfinishedKey), '\n'))
                if (auto parts = Split(line, ' '); parts.size() == 2) purchases.push_back({parts[1], parts[0]});
        return purchases;
    }
    void Finish(const std::string& receipt) override {
        Journal::Note("store", "finish", receipt);
        // The purchase stays in the list, so Unfinished hands it over again.
        if (Script().StoreFinish.IsNever) return;
        // Rebuilds the list from every purchase but this one, in the format that TakeMoney writes.
        // An unknown receipt removes nothing.
        std::string left;
        for (auto& [id, other] : Unfinished())
            if (other != receipt) left += other + " " + id + "\n";
        Preferences::SetText(UnfinishedKey, left);
    }

    static constexpr const char *UnfinishedKey = "StandIn_Unfinished", *ReceiptsKey = "StandIn_Receipts";
    // Numbers the receipt from a stored counter, so that no two are the same over restarts either:
    // after 4 comes "receipt-5". It adds the line "receipt-5 " with the id to the unfinished ones,
    // where it stays until Finish.
    std::string TakeMoney(const std::string& id) {
        int number = Preferences::GetInt(ReceiptsKey) + 1;
        std::string receipt = Format("receipt-{0}", number);
        Preferences::SetInt(ReceiptsKey, number);
        Preferences::SetText(UnfinishedKey, Preferences::GetText(UnfinishedKey) + receipt + " " + id + "\n");
        Preferences::Save(); // the money is gone, whatever happens to the game
        return receipt;
    }
    std::map<std::string, StoreProduct> _products;
};

// ---- Attribution and analytics

class AttributionStandIn : public IAttribution {
    void Start(const Settings& settings, std::function<void(const Engine::Attribution&)> changed) override {
        Journal::Note("attribution", "start", settings.isSandbox ? "sandbox" : "production");
        // Answers once for an installation. With the entry set or an error in the script, changed
        // is never called, so the game can't wait for it.
        if (Preferences::GetInt("StandIn_Attributed") || !Script().Attribution.Error.empty()) return;
        AnswerLater(Script().Attribution, [changed] {
            // Set when the answer comes, not at the start: a run that ends earlier gets its
            // attribution next time.
            Preferences::SetInt("StandIn_Attributed", 1);
            changed({Services::DeviceIdentity().DeviceId(), Script().AttributionNetwork, Script().Campaign});
        });
    }
    std::string AdvertisingId() override { return "00000000-0000-0000-0000-000000000000"; }
    std::string AdvertiserId() override { return AdvertisingId(); }
    std::string VendorId() override { return AdvertisingId(); }
    // The token is left out of the journal. Revenue and currency are added only when the revenue
    // is not 0, with a space in front only when there are parameters.
    void TrackEvent(const std::string& token, const Parameters& parameters, double revenue, const std::string& currency) override {
        std::string text = ToText(parameters);
        if (revenue) text += Format("{0}{1} {2}", text.empty() ? "" : " ", revenue, currency);
        Journal::Note("attribution", "event", text);
    }
    void TrackAdRevenue(const std::string& source, const AdInfo& ad) override {
        Journal::Note("attribution", "ad revenue",
                      Format("{0} {1} USD {2} {3} {4}", source, ad.revenue, ad.network, ad.unitId, ad.placement));
    }
};

class ProductAnalyticsStandIn : public IProductAnalytics {
    void Start() override {
        Journal::Note("analytics", "start");
        // The flag turns true only with this answer, so IsStarted is false right after Start and
        // stays so after an error. Events are noted either way.
        AnswerLater(Script().ProductAnalytics, [this] { _isStarted = Script().ProductAnalytics.Error.empty(); });
    }
    bool IsStarted() override { return _isStarted; }
    void CustomEvent(const std::string& name, const Parameters& parameters) override {
        Journal::Note("analytics", "custom", name + (parameters.empty() ? "" : " ") + ToText(parameters));
    }
    void AdEvent(const std::string& type, const AdInfo& ad) override {
        Journal::Note("analytics", "ad event", Format("{0} {1} {2} {3} {4}", type, ad.network, ad.unitId, ad.placement, ad.revenue));
    }
    void PurchaseEvent(const std::string& store, const std::string& currency, float amount, const std::string& productId,
                       const std::string& category) override {
        Journal::Note("analytics", "purchase", Format("{0} {1} {2} {3} {4}", store, currency, amount, productId, category));
    }
    void ProgressionEvent(const std::string& status, const std::string& stage, const std::string& score) override {
        Journal::Note("analytics", "progression", status + " stage " + stage + (score.empty() ? "" : " " + score));
    }
    void RefreshRemoteValues(std::function<void()> done) override {
        Journal::Note("analytics", "refresh remote values");
        AnswerLater(Script().RemoteValues, [this, done] {
            // New values are laid over the old: a key that is no longer in the script keeps its
            // last value. After an error nothing changes, but done still runs, so a caller that
            // waits for it goes on.
            if (Script().RemoteValues.Error.empty())
                for (auto& pair : Script().Values) _values[pair.Key] = pair.Value;
            done();
        });
    }
    // Asks contains first, because operator[] alone would enter each unknown key into the map.
    std::string RemoteValue(const std::string& key) override { return _values.contains(key) ? _values[key] : ""; }

    bool _isStarted = false;
    std::map<std::string, std::string> _values;
};

class GameAnalyticsStandIn : public IGameAnalytics {
    void Start() override { Journal::Note("game analytics", "start"); }
    void ForwardAdImpressions() override { Journal::Note("game analytics", "forward ad impressions"); }
    void SetCustomDimension01(const std::string& value) override { Journal::Note("game analytics", "dimension 01", value); }
    void DesignEvent(const std::string& name, const Parameters& fields) override {
        Journal::Note("game analytics", "design", name + (fields.empty() ? "" : " ") + ToText(fields));
    }
    void BusinessEvent(const std::string& currency, int64_t hundredths, const std::string& itemType, const std::string& itemId,
                       const std::string& cartType) override {
        // The amount stays in hundredths here, so a price of 1.99 is noted as 199.
        Journal::Note("game analytics", "business", Format("{0} {1} {2} {3} {4}", currency, hundredths, itemType, itemId, cartType));
    }
    void ProgressionEvent(const std::string& status, const std::string& stage, const std::string& score) override {
        Journal::Note("game analytics", "progression", status + " stage " + stage + (score.empty() ? "" : " " + score));
    }
};

class AppAnalyticsStandIn : public IAppAnalytics {
public:
    ~AppAnalyticsStandIn() override {
        if (_check.joinable()) _check.join();
    }
    void CheckDependencies(std::function<void(bool, const std::string&)> answer) override {
        Journal::Note("app analytics", "check dependencies");
        // A copy, so that the worker does not read the script while the main thread may change it.
        auto how = Script().Dependencies;
        if (how.IsNever) return;
        // Waits for an earlier check to end, its remaining delay included, which holds up the
        // calling thread.
        if (_check.joinable()) _check.join();
        // A thread of its own, as on the phone: the game only sees flags change. In runs with fixed frames it waits for their clock.
        if (Time::HasFixedFrames())
            return AnswerLater(how.Delay, [this, answer, how] {
                if (_check.joinable()) _check.join();
                // Still answers on another thread, but the join right after makes the frame wait
                // for it, so the result falls on the same frame in every run. The answer must not
                // wait for the main thread here, or both would stand still.
                _check = std::thread([answer, how] { answer(how.Error.empty(), how.Error.empty() ? "available" : how.Error); });
                _check.join();
            });
        // Here the answer comes in the middle of any frame, on the worker. What the callback
        // touches must stand being changed from another thread.
        _check = std::thread([answer, how] {
            std::this_thread::sleep_for(std::chrono::duration<float>(how.Delay));
            answer(how.Error.empty(), how.Error.empty() ? "available" : how.Error);
        });
    }
    void LogEvent(const std::string& name, const std::vector<std::pair<std::string, Value>>& parameters) override {
        std::string text = name;
        // Each value is a string, a whole number or a double; visit picks the one it holds and
        // turns it into text.
        for (auto& [key, value] : parameters) text += " " + key + "=" + std::visit([](auto& v) { return FormatValue(v).ToText(); }, value);
        Journal::Note("app analytics", "event", text);
    }
    void SetUserProperty(const std::string& name, const std::string& value) override {
        Journal::Note("app analytics", "user property", name + "=" + value);
    }
    void LogCrash(const std::string& text) override { Journal::Note("app analytics", "crash log", text); }
    // Creating a trace succeeds here every time, so the error text is left untouched.
    bool CreateTrace(const std::string& name, std::string&) override {
        Journal::Note("traces", "create", name);
        return true;
    }
    void CallTrace(const std::string& name, const std::string& operation, const std::string& key, const std::string& value) override {
        Journal::Note("traces", operation, name + (key.empty() ? "" : " " + key + "=" + value));
    }

private:
    std::thread _check;
};

class SocialNetworkStandIn : public ISocialNetwork {
    bool IsInitialized() override { return _isInitialized; }
    void Initialize(std::function<void()> done) override {
        Journal::Note("social", "initialize");
        AnswerLater(Script().SocialNetwork, [this, done] {
            // Set before done, so that the callback can ask IsInitialized. That is the only way to
            // learn of a failure, as done runs in both cases.
            _isInitialized = Script().SocialNetwork.Error.empty();
            done();
        });
    }
    void ActivateApp() override { Journal::Note("social", "activate app"); }
    void SetAdvertiserTracking(bool isEnabled) override { Journal::Note("social", "advertiser tracking", Format("{0}", isEnabled)); }
    bool _isInitialized = false;
};

// ---- Device and country

class CountryLookupStandIn : public ICountryLookup {
    // In seconds, for the request and the scripted answer alike.
    static constexpr float Patience = 10;

    void Get(const std::string& address, std::function<void(int, const std::string&)> answer) override {
        Journal::Note("country", "get", address);
        // With an address this is a real request, and the script has no say in it. Only an empty
        // address gets the scripted country.
        if (!address.empty()) return Await(Http::Send({.address = address, .seconds = Patience, .most = 64}), answer);
        ServiceScript::Answer how = Script().Country;
        // A service that is too slow or silent looks the same to the caller: a Delay of 12 gives
        // status 0 after 10 seconds.
        if (how.IsNever || how.Delay > Patience) return AnswerLater(Patience, [answer] { answer(0, {}); });
        AnswerLater(how, [answer, how] { how.Error.empty() ? answer(Script().CountryStatus, Script().CountryBody) : answer(0, {}); });
    }
    // Looks at the page once a frame until it is done. AnswerLater with 0 seconds waits for a
    // later frame, so calling itself again neither blocks nor loops within one frame, and the
    // answer comes on the main thread. The lambda's shared pointer keeps the page alive meanwhile.
    static void Await(std::shared_ptr<const Http::Answer> page, std::function<void(int, const std::string&)> answer) {
        AnswerLater(0, [page, answer] { page->isDone ? answer(page->status, page->body) : Await(page, answer); });
    }
};

class DeviceIdentityStandIn : public IDeviceIdentity {
    std::string DeviceId() override {
        std::string id = Preferences::GetText("StandIn_DeviceId");
        if (id.empty()) { // not from the game's own chance: every run would begin differently
            std::random_device source;
            // Four numbers of eight hexadecimal digits make an id of 32. The cast to int64_t keeps
            // large values from turning negative.
            for (int i = 0; i < 4; ++i) id += Format("{0:x8}", int64_t(source()));
            Preferences::SetText("StandIn_DeviceId", id);
        }
        return id;
    }
    std::string OperatingSystem() override { return Device::OperatingSystem(); }
};

// Each class gets its own static holder from the template, so all calls for a service share one
// state, such as the loaded advertisements or the products. Answers under way hold a plain this,
// so the object must still be there when they are delivered.
template<class StandIn> static StandIn& Only() {
    static PerRun<StandIn> only;
    return *only;
}
// From here on each interface is tied to its class. The game sees the interface alone, so another
// implementation needs a change only in its line.
IAdMediation& Services::Ads() { return Only<AdMediationStandIn>(); }
IHeaderBidding& Services::HeaderBidding() { return Only<HeaderBiddingStandIn>(); }
IConsent& Services::Consent() { return Only<ConsentStandIn>(); }
IStore& Services::Store() { return Only<StoreStandIn>(); }
IAttribution& Services::Attribution() { return Only<AttributionStandIn>(); }
IProductAnalytics& Services::ProductAnalytics() { return Only<ProductAnalyticsStandIn>(); }
IGameAnalytics& Services::GameAnalytics() { return Only<GameAnalyticsStandIn>(); }
IAppAnalytics& Services::AppAnalytics() { return Only<AppAnalyticsStandIn>(); }
ISocialNetwork& Services::SocialNetwork() { return Only<SocialNetworkStandIn>(); }
ICountryLookup& Services::CountryLookup() { return Only<CountryLookupStandIn>(); }
IDeviceIdentity& Services::DeviceIdentity() { return Only<DeviceIdentityStandIn>(); }

} // namespace Engine
