/*
 * Plays the scripted services: the events of video ads, the panels a player taps, and web requests
 * that must fail. Script sets how a service behaves, the test asks for something, and frames run
 * until the answer comes. Several checks compare the wall clock with game time, because a video or
 * a panel lets the first run on while the game stands still.
 */
#include "Engine/Services/Services.h"
#include "Engine/Core/Frame.h"
#include "Engine/Core/Time.h"
#include "Engine/Input/Input.h"
#include "Engine/Input/Thumb.h"
#include "Engine/Platform/Http.h"
#include "Engine/Services/Journal.h"
#include "Engine/Services/Panel.h"
#include "Engine/Services/Script.h"
#include "Tests/Play.h"
#include <gtest/gtest.h>

using namespace Engine;

static std::string heard;
// The event's kind is the index, so the letters follow its order. Capital and small letters tell
// success from failure for L and D.
static void HearAd(const AdEvent& event) { heard += "LlDdHcRPec"[event.kind]; }
static void RunFor(double seconds) {
    for (double end = Time::Now() + seconds; Time::Now() < end;) RunFrame();
}

TEST(ServicesTest, VideosTellTheirEventsInOrder) {
    Time::UseFixedFrames(1 / 60.f);
    struct Case {
        const char* what;
        int failingLoads;
        bool isSkipped, isShowFailing;
        float rewardDelay;
        const char* events; // loaded or failed, displayed or failed, revenue, reward, hidden
    } cases[] = {{"watched", 0, false, false, 0, "LDRPH"},
                 {"skipped", 0, true, false, 0, "LDRH"},
                 {"late reward", 0, false, false, 0.4f, "LDRHP"},
                 {"no fill", 1, false, false, 0, "ld"},
                 {"not shown", 0, false, true, 0, "Ld"}};
    IAdMediation& ads = Services::Ads();
    ads.OnEvent.Add(&HearAd);
    int failed = 0;
    for (auto& c : cases) {
        // A running total: it rises to 1 with "no fill" and stays there for "not shown", whose
        // load works again.
        Script().FailingLoads = failed += c.failingLoads;
        Script().IsAdSkipped = c.isSkipped;
        Script().AdShow.Error = c.isShowFailing ? "no" : "";
        Script().RewardDelay = c.rewardDelay;
        heard.clear();
        ads.Load(AdFormat::Rewarded, "video");
        RunFor(1.1);
        int64_t wall = Time::UtcTicks();
        ads.Show(AdFormat::Rewarded, "video", "gold_shop");
        // A loaded video is used up by showing it.
        EXPECT_FALSE(ads.IsReady(AdFormat::Rewarded, "video"));
        // Longer than the late reward's 0.4 s, so that its P arrives after the H.
        RunFor(0.6);
        EXPECT_EQ(heard, c.events) << c.what;
        // 0.6 s of frames have run, yet the wall clock moved by more than 5 s: the video's length
        // is added there alone.
        if (heard.find('H') != std::string::npos) EXPECT_GT(Time::UtcTicks() - wall, 5 * Time::TicksPerSecond) << c.what;
    }
    EXPECT_EQ(Journal::Count("ads", "show rewarded", "placement=gold_shop"), 5);
    ads.OnEvent.Remove(&HearAd);
    Shutdown();
}

class PauseHearer : public Component {
public:
    std::string heard;
    void OnPause(bool isPaused) override { heard += isPaused ? "pause " : "resume "; }
};
COMPONENT(PauseHearer)

// The panels as a player sees them: the game behind them stands still, and a button counts only when its time has come.
TEST(ServicesTest, PlayersTapThePanels) {
    Play play("Toolkit");
    play.Frames(2);
    Script().HasPlayer = true;
    auto* hearer = SceneObject::Create("Hearer")->AddComponent<PauseHearer>();
    std::string heard;
    // Notes the index of the chosen button, so "1011" at the end is Close, Buy, Consent and
    // Cancel.
    auto answer = [&](int choice) { heard += char('0' + choice); };
    // The panels are opened at once but shown one after another. Skip counts during the first 5 s,
    // Close from then on.
    Panel::Open({"Advertisement", "VIDEO", "", 5, {{"Skip", 0, 5}, {"Close", 5}}}, answer);
    Panel::Open({"Store", "gem1", "USD 1.99", 0, {{"Buy"}, {"Cancel"}}}, answer);
    Panel::Open({"Form", "YOUR PRIVACY", "", 0, {{"Do not consent"}, {"Consent"}}, 0, true}, answer);
    Panel::Open({"Store", "gem2", "USD 4.99", 0, {{"Buy"}, {"Cancel"}}}, answer);
    // The key is held for two frames and released for two, so the press and the release are both
    // seen.
    auto goBack = [&] {
        for (bool isDown : {true, false}) {
            Input::SetKey(Key::Back, isDown);
            play.Frames(2);
        }
    };

    play.Until(&Panel::Current);
    EXPECT_EQ(hearer->heard, "pause ");
    double now = Time::UnscaledNow();
    int64_t wall = Time::UtcTicks();
    play.Tap({520, 1166}); // "Close", too early
    EXPECT_EQ(Panel::Current()->title, "VIDEO");
    EXPECT_TRUE(Thumb::CanTap("PanelView/BTN_First"));
    play.Until([] { return Thumb::CanTap("PanelView/BTN_Second"); });
    EXPECT_FALSE(Thumb::CanTap("PanelView/BTN_First")); // one skips no reward that is earned
    play.Tap({520, 1166});                              // still there
    EXPECT_GE(Time::UtcTicks() - wall, 5 * Time::TicksPerSecond);
    // The wait for Close took 5 s on the wall clock but hardly touched the game's own time.
    EXPECT_LT(Time::UnscaledNow() - now, 0.2);
    play.Until(&Panel::Current);
    EXPECT_EQ(hearer->heard, "pause resume pause ");
    play.Tap("PanelView/BTN_First");
    play.Until(&Panel::Current);
    goBack(); // that is no answer to a question
    play.Tap("PanelView/BTN_Second");
    play.Until(&Panel::Current);
    // On a shop panel the back key does answer, as Cancel.
    goBack();
    EXPECT_EQ(heard, "1011");
    EXPECT_EQ(hearer->heard, "pause resume pause resume pause resume pause resume ");
}

TEST(ServicesTest, AddressesAreHttpsOnly) {
    Time::UseFixedFrames(1 / 60.f);
    for (auto* address : {"http://127.0.0.1:1/", "file:///etc/hostname", "https://127.0.0.1:1/"}) { // nobody listens at the last one
        auto answer = Http::Send({.address = address});
        // Even an address refused outright gives its answer in a later frame, so callers meet one
        // order of events.
        EXPECT_FALSE(answer->isDone);
        while (!answer->isDone) RunFrame();
        EXPECT_EQ(answer->status, 0) << address;
        // The fifth character is 's' for https alone. That address gets past the protocol check
        // and fails on connecting, so its message must be another.
        EXPECT_EQ(answer->error.find("protocol") != std::string::npos, address[4] != 's') << answer->error;
    }
}
