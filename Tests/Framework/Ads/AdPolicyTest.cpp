/*
 * Checks when adverts may come, how failed loads are repeated and what is told about consent. Each
 * test starts the app in a Play, steers it through remote values or the service script, and lets
 * simulated time pass. Results are read from AdManager's answers, from User::LastAdTime or from
 * the journal of calls to the services. Rows of a table that share one Play build on each other,
 * so their order is part of the test.
 */
#include "Engine/Core/Time.h"
#include "Engine/Platform/Files.h"
#include "Engine/Services/Journal.h"
#include "Engine/Services/Script.h"
#include "Framework/Ads/AdManager.h"
#include "Framework/Core/ABTestHelper/RemoteValues.h"
#include "Framework/Core/App.h"
#include "Framework/Core/User.h"
#include "Game/Statics/RemoteConfig.h"
#include "Tests/Expect.h"
#include "Tests/Play.h"
#include <gtest/gtest.h>

using namespace Engine;
using namespace Quorvel;

// A value stays until it is changed again, so a row without values keeps those of the rows before.
static void SetValues(std::initializer_list<std::pair<const char*, const char*>> values) {
    for (auto& [key, value] : values) RemoteValues::Change(key, value);
}
// After each wait the calendar clock goes back by 86,400 seconds. A cool-down measured by it would
// seem to lie in the future, so the rules must use the steady time.
static void Wait(double seconds) {
    Time::Skip(seconds);
    Time::SetUtcTicks(Time::UtcTicks() - Time::TicksPerSecond * 86'400); // whoever sets his clock changes nothing
}

// May an interstitial come now? After the first of the installation there is a cool-down, and a window admits its opener and two more.
TEST(AdPolicyTest, InterstitialsKeepTheirDistance) {
    Play play("AppAlone");
    play.Until(&App::IsInitialized);
    SetValues({{"IS_ON", "1"}, {"IS_START_LV", "1"}, {"IS_INTERVAL", "30"}, {"IS_N_SECSHOW", "100;2"}});
    // Counted from the first advert, the others come at 31, 62 and 124 seconds. At 29 the interval
    // of 30 refuses; at 93 the interval is over, but the window of 100 seconds has had its opener
    // and two more. At 124 a new window opens.
    struct Case {
        const char* what;
        double wait; // since the one before
        bool isAllowed;
        std::initializer_list<std::pair<const char*, const char*>> values = {};
    } cases[] = {{"too low a stage", 0, false, {{"IS_START_LV", "2"}}},
                 {"the first ever", 0, true, {{"IS_START_LV", "1"}}},
                 {"in the cool-down", 29, false},
                 {"the second of the window", 2, true},
                 {"the third of the window", 31, true},
                 {"one too many", 31, false},
                 {"the next window", 31, true},
                 {"five seconds at least", 4, false, {{"IS_INTERVAL", "0"}}},
                 {"switched off", 1000, false, {{"IS_ON", "0"}}}};
    for (auto& c : cases) {
        SetValues(c.values);
        Wait(c.wait);
        bool isAllowed = AdManager::CheckInterstitial(User::Stage());
        EXPECT_EQ(isAllowed, c.isAllowed) << c.what;
        // CheckInterstitial only gives an answer here, so the test itself records the showing from
        // which the next wait counts. After a refusal the time stays, and waits add up: 29 + 2 =
        // 31.
        if (isAllowed) User::LastAdTime = User::SteadyNow(); // it was shown
    }
}

// How long the next interstitial waits after a video, with the rule that spares those who watch.
TEST(AdPolicyTest, VideosMoveTheCoolDown) {
    Play play("AppAlone");
    play.Until(&App::IsInitialized);
    play.Seconds(3);
    Statics::DataBase::Parse<Statics::RemoteConfig>(
        R"([{"id":1}, {"id":1,"key":"IS_INTERVAL","value":"60"}, {"id":2,"key":"IS_ITV_A","value":"20"}, {"id":3,"key":"IS_ITV_A_ON","value":"0"}])");
    // With the rule off, a video starts the full 60 seconds again. With it on, the time already
    // waited still counts: 60 - 40 leaves 20, and 60 - 20 leaves 40.
    struct Case {
        const char* rule;
        double sinceLastAd, coolDown;
    } cases[] = {{"0", 40, 60}, {"1", 40, 20}, {"1", 20, 40}};
    for (auto& c : cases) {
        SetValues({{"IS_ITV_A_ON", c.rule}});
        User::LastAdTime = User::SteadyNow().AddSeconds(-c.sinceLastAd);
        AdManager::ShowRewardedVideo([](AdCode) {}, "gold_shop");
        play.Seconds(0.1);
        // The last advert's time plus the interval of 60, less the present, is the wait that
        // remains.
        EXPECT_NEAR(User::LastAdTime.AddSeconds(60).SecondsSince(User::SteadyNow()), c.coolDown, 0.5) << c.rule << " " << c.sinceLastAd;
        // Lets the video come to its end before the next case asks for one.
        play.Seconds(3);
    }
}

TEST(AdPolicyTest, FailedLoadsAreRepeatedEverMoreSlowly) {
    Play play("AppAlone");
    // More failures than this test can use up, so no load succeeds and ends the row.
    Script().FailingLoads = 1000;
    play.Until([] { return Journal::Count("ads", "load interstitial") == 1; });
    std::vector<double> waits;
    double last = Time::Now();
    for (int loads = 1; loads < 9; ++loads) {
        // The limit has to exceed the longest round, 64 seconds of waiting and one of loading.
        play.Until([loads] { return Journal::Count("ads", "load interstitial") > loads; }, 70);
        // Two loads 3 seconds apart mean a wait of 2. The waits double up to 64 and stay there.
        waits.push_back(std::round(Time::Now() - last) - 1); // a load takes a second
        last = Time::Now();
    }
    EXPECT_EQ(waits, (std::vector<double>{2, 4, 8, 16, 32, 64, 64, 64}));
    for (int i = 0; i < 10; ++i) AdManager::LoadInterstitial(); // asked for again and again, it is still one row of attempts
    int before = Journal::Count("ads", "load interstitial");
    play.Seconds(200);
    // A round now takes about 65 seconds, so 200 seconds hold 3 or 4 loads. Ten rows side by side
    // would make far more.
    EXPECT_LE(Journal::Count("ads", "load interstitial") - before, 4);
}

// Adverts hear of a consent only when there is one, or when none is needed.
TEST(AdPolicyTest, ConsentIsNeverInvented) {
    struct Case {
        const char* what;
        void (*change)(ServiceScript&);
        const char* consents;
        std::vector<const char*> errors = {};
    } cases[] = {
        {"not needed", [](ServiceScript&) {}, "True"},
        {"given", [](ServiceScript& s) { s.IsConsentRequired = true; }, "True"},
        {"refused", [](ServiceScript& s) { s.IsConsentRequired = true, s.IsConsentGiven = false; }, "False"},
        {"no form",
         [](ServiceScript& s) { s.IsConsentRequired = true, s.ConsentForm.Error = "no form"; },
         "False",
         {"Failed to load the form: no form", "Failed to load or show consent form"}},
        {"no network", [](ServiceScript& s) { s.ConsentUpdate.Error = "offline"; }, "False", {"Failed to get the consent info: offline"}},
    };
    // Each case gets a folder of its own, so that nothing saved by one answers for the next.
    for (auto& c : cases) {
        TestFolder folder;
        Play::Before(
            folder.path,
            [&c](Play& play) {
                // The script has to change before time runs, or the services would already have
                // given their usual answers.
                c.change(Script());
                for (auto* error : c.errors) ExpectError(error);
                // Waits for whatever consent is told first and then asks for the right one, so
                // that a wrong value fails instead of being waited out.
                play.Until([] { return Journal::Count("ads", "consents") > 0; });
                EXPECT_EQ(Journal::Count("ads", "consents", c.consents), 1) << c.what;
            },
            "AppAlone");
    }
}
