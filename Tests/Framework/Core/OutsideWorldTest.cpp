#include "Engine/Canvas/Text.h"
#include "Engine/Core/Scene.h"
#include "Engine/Core/Time.h"
#include "Engine/Input/Input.h"
#include "Engine/Platform/Files.h"
#include "Engine/Services/Journal.h"
#include "Engine/Services/Script.h"
#include "Engine/Services/Services.h"
#include "Framework/Ads/AdManager.h"
#include "Framework/BuildTools/BuildSetting.h"
#include "Framework/Core/ABTestHelper/RemoteValues.h"
#include "Framework/Core/AnalyticsCommon/DeviceInfoManager.h"
#include "Framework/Core/App.h"
#include "Framework/Core/User.h"
#include "Framework/Telmar/IAP_v2/PurchaseHelper.h"
#include "Framework/Util/SimpleLoading/SimpleLoading.h"
#include "Tests/Expect.h"
#include "Tests/Play.h"
#include <gtest/gtest.h>

using namespace Engine;
using namespace Quorvel;
using Telmar::EProductCategory;
using Telmar::EProductName;
using Telmar::IAP_v2::EBuyResult;
using Telmar::IAP_v2::PurchaseHelper;

// Whatever the outside world does at the start, the game starts.
TEST(OutsideWorldTest, NoServiceHoldsTheStartUp) {
    struct Case {
        const char* what;
        // In order: the delay in seconds, whether the answer never comes, and the error if it is a
        // refusal.
        ServiceScript::Answer answer;
        const char* country;
        bool hasPrices;
    } cases[] = {{"success", {0.1f}, "DE", true},
                 {"refusal", {0.1f, false, "no network"}, "Unknown", false},
                 {"slowness", {4}, "DE", true},
                 {"silence", {0, true}, "Unknown", false}};
    for (auto& c : cases) {
        TestFolder folder;
        Play::Before(
            folder.path,
            [&c](Play& play) {
                ServiceScript& script = Script();
                script.CountryBody = "DE";
                // All ten get the same answer at once, so that no service can make up for another.
                for (auto* answer :
                     {&script.AdStart, &script.AdLoad, &script.ConsentUpdate, &script.StoreSetUp, &script.Attribution,
                      &script.ProductAnalytics, &script.RemoteValues, &script.Dependencies, &script.Country, &script.SocialNetwork})
                    *answer = c.answer;
                // Only a refusal brings an error text. Silence brings none, so these two lines are
                // not expected then, though the country's line below is.
                if (!c.answer.Error.empty()) {
                    ExpectError("Failed to get the consent info: no network");
                    ExpectError("Could not resolve all Firebase dependencies");
                }
                if (std::string_view(c.country) == "Unknown") ExpectError("Error fetching country code");
                play.Until(&App::IsInitialized);
                // Longer than the slow answers take, so those of 4 seconds have arrived when the
                // country is checked.
                play.Seconds(12);
                EXPECT_EQ(DeviceInfoManager::CountryCode(), c.country) << c.what;
                int answers = 0;
                // Whoever waits for the currency must be called back once, even if the store stays
                // silent.
                PurchaseHelper::InitCurrencyCode([&] { ++answers; });
                play.Seconds(6);
                EXPECT_EQ(answers, 1) << c.what;
                std::string price;
                EXPECT_EQ(PurchaseHelper::TryGetLocalPrice(EProductCategory::Consumable, EProductName::gem1, price), c.hasPrices) << c.what;
                // Without a price the method returns false and still fills the text, with a dash
                // that can be shown.
                EXPECT_EQ(price, c.hasPrices ? "USD 1.99" : "-") << c.what;
            },
            "AppAlone");
    }
}

// He may answer when the game runs already; until then he has not agreed.
TEST(OutsideWorldTest, WhoTracksThePlayerHearsHisAnswer) {
    // Both the adverts and the social network must hear the same sequence. An answer after 20
    // seconds comes too late for the start: they are first told False, then what he says, so a
    // late yes reads "False True " and a late no "False False ". A service that starts after the
    // answer hears it once.
    struct Case {
        const char* what;
        float seconds; // until he is asked
        bool isGiven;
        const char* heard;
        float serviceStart = 0.2f; // of the one that hears it in the end
    } cases[] = {{"yes", 0.2f, true, "True "},
                 {"no", 0.2f, false, "False "},
                 {"no, to who starts late", 0.2f, false, "False ", 6},
                 {"a late yes", 20, true, "False True "},
                 {"a late no", 20, false, "False False "}};
    for (auto& c : cases)
        Play::Before(
            {},
            [&c](Play& play) {
                Script().IsConsentRequired = true;
                Script().IsConsentGiven = c.isGiven;
                Script().ConsentUpdate.Delay = c.seconds;
                Script().SocialNetwork.Delay = c.serviceStart;
                // Ten seconds more than the latest question needs, so that the answer can still
                // reach both services.
                play.Seconds(30);
                std::string ads, social;
                // The journal keeps the order of the calls, so a True before the answer would show
                // in the text.
                for (const Journal::Entry& entry : Journal::Entries()) {
                    if (entry.operation == "consents") ads += entry.parameters + " ";
                    if (entry.operation == "advertiser tracking") social += entry.parameters + " ";
                }
                EXPECT_EQ(ads, c.heard) << c.what;
                EXPECT_EQ(social, c.heard) << c.what;
            },
            "AppAlone");
}

// What went out since then, without the frames and the traces.
static std::string JournalSince(size_t from) {
    std::string text;
    for (size_t i = from; i < Journal::Entries().size(); ++i) {
        const Journal::Entry& entry = Journal::Entries()[i];
        if (entry.service != "traces") text += entry.service + " " + entry.operation + " " + entry.parameters + "\n";
    }
    return text;
}

// Each request ends in one answer on a later frame, and nothing can be touched until then.
TEST(OutsideWorldTest, RequestsAreAnsweredOnce) {
    Play play("AppAlone");
    play.Until(&App::IsInitialized);
    PurchaseHelper::InitCurrencyCode([] {});
    play.Seconds(5);

    // Shared by all requests below, so an answer that comes late or twice is added to the text and
    // spoils the comparison.
    std::string answers; // to the request under way
    auto video = [&] { AdManager::ShowRewardedVideo([&](AdCode code) { answers += ToText(code) + " "; }, "gold_shop"); };
    auto interstitial = [&] { AdManager::ShowInterstitial([&](bool isShown) { answers += isShown ? "shown " : "none "; }, "Base"); };
    auto buy = [&] {
        PurchaseHelper::TryBuy(EProductCategory::Consumable, EProductName::gem1,
                               [&](EBuyResult result, const std::string&) { answers += ToText(result) + " "; });
    };
    // The delays close in on the limits. A reward told after 0.4 seconds still counts as the first
    // answer, while after 0.8 seconds SUCCESS has gone out before it. A video may take 6 seconds
    // to come, but after 12 the caller has already heard TIME_OUT, and the reward follows as a
    // second answer. A purchase still succeeds after 20 seconds, but has failed by 31; an answer
    // from the store after 32 adds nothing.
    struct Case {
        const char* what;
        std::function<void()> ask;
        std::function<void(ServiceScript&)> play;
        double seconds; // until the answer, at most
        const char* answers;
        // Compared only where it is given. The first video's text contains is_first=1, so that
        // case should stay at the head of the table. Neighbouring raw strings join into one text,
        // and the blank before the break belongs to it.
        const char* journal = nullptr;
    } cases[] = {
        {"a video", video, [](auto&) {}, 1, "REWARED ",
         R"(analytics custom ad_rv action=call placement=gold_shop
app analytics event ad_rewarded action=call placement=gold_shop analytics_ver=v3 api_v=241210 is_first=1
ads show rewarded unit=aos-rewarded placement=gold_shop
panel open VIDEO
attribution ad revenue applovin_max_sdk 0.02 USD StandIn aos-rewarded gold_shop
analytics ad event reward StandIn aos-rewarded gold_shop 0.02
analytics custom ad_rv action=revenue unit_id=aos-rewarded placement=gold_shop network_name=StandIn network_placement=stand-in revenue=0.02
game analytics design AdsInvImp:reward_video:aos-rewarded:StandIn
ads load rewarded unit=aos-rewarded
app analytics event ad_impression ad_platform=applovin ad_source=StandIn ad_unit_name=aos-rewarded ad_format=stand-in currency=USD )"
         R"(analytics_ver=v3 api_v=241210 value=0.02 revenue=0.02
)"},
        {"a video left early", video, [](auto& s) { s.IsAdSkipped = true; }, 1, "SUCCESS "},
        {"its reward told late", video, [](auto& s) { s.RewardDelay = 0.4f; }, 1, "REWARED "},
        {"its reward told too late", video, [](auto& s) { s.RewardDelay = 0.8f; }, 1, "SUCCESS REWARED "},
        {"a video that comes slowly", video, [](auto& s) { s.AdShow.Delay = 6; }, 7, "REWARED "},
        {"a video that can't be shown", video, [](auto& s) { s.AdShow.Error = "no"; }, 1, "LOAD_FAIL "},
        {"a video that comes too late, and is watched", video, [](auto& s) { s.AdShow.Delay = 12; }, 13, "TIME_OUT REWARED "},
        {"a video that never comes", video, [](auto& s) { s.AdShow.IsNever = true; }, 11, "TIME_OUT "},
        {"a video while none can be loaded", video, [](auto& s) { s.AdLoad.IsNever = true; }, 1, "REWARED "},
        {"a video where none is", video, [](auto& s) { s.AdLoad = {1}; }, 6, "TIME_OUT "},
        {"a video once there are some", video, [](auto&) {}, 1, "REWARED "},
        {"an interstitial", interstitial, [](auto&) {}, 1, "shown "},
        {"an interstitial that can't be shown", interstitial, [](auto& s) { s.AdShow.Error = "no"; }, 1, "none "},
        {"a purchase", buy, [](auto&) {}, 1, "Success ",
         R"(store buy Sornet.con.usd.gem1_1.99
panel open A Few Crystals
attribution event 1.99 USD
analytics purchase Android USD 1.99 Sornet.con.usd.gem1_1.99 Consumable
game analytics business USD 199 Sornet.con.usd.gem1_1.99 Sornet.con.usd.gem1_1.99 Consumable
app analytics event iap_purchase currency=USD amount=1.99 product_category=Consumable product_name=Sornet.con.usd.gem1_1.99 )"
         R"(product_id=Sornet.con.usd.gem1_1.99 analytics_ver=v3 api_v=241210
)"},
        {"a purchase given up", buy, [](auto& s) { s.BuyResult = 0; }, 1, "Fail "},
        {"a purchase of what is there", buy, [](auto& s) { s.BuyResult = 3; }, 1, "AlreadyHas "},
        {"a purchase that is refused", buy, [](auto& s) { s.StoreBuy.Error = "no"; }, 1, "Fail "},
        {"a purchase that takes long", buy, [](auto& s) { s.StoreBuy.Delay = 20; }, 21, "Success "},
        {"a purchase without an answer", buy, [](auto& s) { s.StoreBuy.IsNever = true; }, 31, "Fail "},
        {"a purchase after all", buy, [](auto& s) { s.StoreBuy.Delay = 32; }, 33, "Fail "}, // it stays unfinished
    };
    for (auto& c : cases) {
        ServiceScript& script = Script();
        script.IsAdSkipped = false;
        script.RewardDelay = 0;
        // 1 is a purchase that succeeds; the cases use 0 for one given up and 3 for one already
        // owned.
        script.BuyResult = 1;
        // AdLoad is left alone here. The case whose loads are never answered still shows the video
        // loaded before, and so leaves none for the case after it, which times out. That one sets
        // loads to a second again, and the next finds a video.
        script.AdShow = script.StoreBuy = {};
        c.play(script);
        answers.clear();
        // Taken before the request, so that its own first entries are included.
        size_t journal = Journal::Entries().size();
        c.ask();
        // A caller may still be setting itself up when it asks, so an answer from within the call
        // would reach it too early.
        EXPECT_EQ(answers, "") << c.what << ": the answer came inside the request";
        // Videos and purchases block the screen while they wait, interstitials don't. The
        // expectation comes from the case's name, so a name has to contain "interstitial" exactly
        // when the case asks for one.
        EXPECT_EQ(SimpleLoading::IsVisiblePartsOfScreen(), std::string_view(c.what).find("interstitial") == std::string_view::npos)
            << c.what;
        play.Seconds(c.seconds);
        EXPECT_EQ(answers, c.answers) << c.what;
        EXPECT_FALSE(SimpleLoading::IsVisiblePartsOfScreen()) << c.what;
        play.Seconds(7); // the next advert is loaded, and no second answer comes
        EXPECT_EQ(answers, c.answers) << c.what;
        // Compared after the extra seconds, because the expected text includes the loading of the
        // next advert.
        if (c.journal) EXPECT_EQ(JournalSince(journal), c.journal) << c.what;
    }
}

// A mediation may forget to tell that an advert is over. The game goes on after a while, and as many rewards are paid as are told.
TEST(OutsideWorldTest, AdvertsWithoutAnEndHoldNobody) {
    Play play("AppAlone");
    play.Until(&App::IsInitialized);
    play.Seconds(3);
    Script().AdShow.IsNever = true; // what it tells is told here
    // Plays the mediation's part: sends one event as if it had come from the service.
    auto tell = [](AdEvent::Kind kind, AdFormat format, const std::string& unit) {
        Services::Ads().OnEvent({.kind = kind, .format = format, .info = {.unitId = unit, .placement = "gold_shop"}});
    };
    std::string answers;
    // The name goes before each answer and shows which request it belongs to. Five seconds stay
    // below the time-out, as the test above accepts a video that comes after 6.
    auto watch = [&](char name) {
        AdManager::ShowRewardedVideo([&answers, name](AdCode code) { answers += name + ToText(code) + " "; }, "gold_shop");
        play.Seconds(5);
        tell(AdEvent::Displayed, AdFormat::Rewarded, "aos-rewarded");
    };
    watch('1');
    play.Seconds(90); // some are long
    EXPECT_TRUE(SimpleLoading::IsVisiblePartsOfScreen());
    // After 90 seconds the screen must still be blocked, since a video may be that long; after 150
    // it must be free without any word of an end.
    play.Seconds(60);
    EXPECT_FALSE(SimpleLoading::IsVisiblePartsOfScreen());
    watch('2');
    // This one does end, but without a reward, so it is answered with SUCCESS as well.
    tell(AdEvent::Hidden, AdFormat::Rewarded, "aos-rewarded");
    play.Seconds(200);
    EXPECT_EQ(answers, "1SUCCESS 2SUCCESS ");
    // Both requests are answered already and still get their rewards, the newest first: 2, then 1.
    // Two rewards told make two paid, however late.
    for (int i = 0; i < 2; ++i) tell(AdEvent::RewardReceived, AdFormat::Rewarded, "aos-rewarded");
    play.Seconds(1);
    EXPECT_EQ(answers, "1SUCCESS 2SUCCESS 2REWARED 1REWARED ");

    // The second round shows that an interstitial which never ended doesn't stand in the way of
    // the next.
    for (int i = 0; i < 2; ++i) {
        int shown = 0;
        // Adds instead of assigning, so a second call with true would give 2.
        AdManager::ShowInterstitial([&](bool isShown) { shown += isShown; }, "Base");
        tell(AdEvent::Displayed, AdFormat::Interstitial, "aos-interstitial");
        play.Seconds(150);
        EXPECT_EQ(shown, 1);
    }
}

// The developers' screen: three fingers on the loading screen open it once, and it tells what adverts answer.
TEST(OutsideWorldTest, AdvertsCanBeTriedByHand) {
    Play play;
    play.Frames(2);
    // Needed only while the fingers are down. It is put back below, because the singleton outlives
    // this test.
    BuildSetting::singleton()._dev = true;
    for (int finger = 0; finger < 3; ++finger) Input::Down(finger, {100.f * float(finger), 300});
    // The fingers rest for several frames, and the screen may not open anew in each; a second one
    // would still be found after closing.
    play.Frames(3);
    for (int finger = 0; finger < 3; ++finger) Input::Up(finger);
    BuildSetting::singleton()._dev = false;
    // The button is tapped only when a video is ready, so the log must end in a reward and not in
    // a time-out.
    play.Until([] { return AdManager::IsRewardedAdReady(); });
    play.Tap("AdTestUI/BTN_ShowRewardVideo");
    auto* log = Scene::Find("AdTestUI/Window/Sheet/TMP_Log")->GetComponent<Text>();
    play.Until([log] { return log->GetText().ends_with("onComplete : REWARED"); });
    play.Tap("AdTestUI/BTN_Close");
    play.Frames(2);
    EXPECT_FALSE(Scene::Find("AdTestUI"));
}
