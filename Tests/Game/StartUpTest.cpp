/*
 * Starts the game once for each case, with one service made slow, silent or refusing, and measures
 * when the first scene is left and when the loader is done. A last test starts it with an
 * unreadable configuration and expects it to end. Play drives the frames, and the service script
 * must be changed before they run.
 */
#include "Engine/Core/Scene.h"
#include "Engine/Core/Time.h"
#include "Engine/Platform/Device.h"
#include "Engine/Platform/Launch.h"
#include "Engine/Resources/Resources.h"
#include "Engine/Services/Script.h"
#include "Framework/Core/Loader.h"
#include "Game/Common/SO_ConfigData.h"
#include "Tests/Expect.h"
#include "Tests/Play.h"
#include <gtest/gtest.h>

using namespace Engine;
using Quorvel::Loader;

namespace {

ServiceScript::Answer Never() {
    ServiceScript::Answer answer;
    answer.IsNever = true;
    return answer;
}
ServiceScript::Answer Refused() {
    ServiceScript::Answer answer;
    answer.Error = "no";
    return answer;
}
ServiceScript::Answer Slow() {
    ServiceScript::Answer answer;
    answer.Delay = 3;
    return answer;
}
double SecondOf(Play& play, const std::function<bool()>& event) {
    // The limit of 30 s lies above the longest wait that is expected, 17.3 s.
    play.Until(event, 30);
    return Time::Now();
}
// An empty name means that no scene is there yet, which must not pass for having left the first.
bool HasLeftTheFirstScene() { return !Scene::Name().empty() && Scene::Name() != "Loading"; }

} // namespace

// When the next scene comes, and when the loading screen goes, in seconds after the start.
TEST(StartUp, WaitsForEachServiceAsLongAsItIsWorth) {
    struct Case {
        const char* what;
        void (*change)(ServiceScript&);
        double scene, done;
        const char* error = nullptr;
    };
    // Missing advertisements hold back only the loading screen, until 7 s, while the scene still
    // comes at 2.05 s. Silent crash reports hold back both until 17.3 s, but a refusal is an
    // answer and costs no time.
    const Case cases[] = {
        {"all answer", [](ServiceScript&) {}, 2.05, 3.05},
        {"no advertisement", [](ServiceScript& s) { s.AdLoad = Never(); }, 2.05, 7},
        {"advertisements are refused", [](ServiceScript& s) { s.AdLoad = Refused(); }, 2.05, 7},
        {"advertising does not start", [](ServiceScript& s) { s.AdStart = Never(); }, 2.05, 7},
        {"an advertisement comes late", [](ServiceScript& s) { s.AdLoad = Slow(); }, 2.05, 3.95},
        {"the store is silent", [](ServiceScript& s) { s.StoreSetUp = Never(); }, 2.05, 3.05},
        {"the store refuses", [](ServiceScript& s) { s.StoreSetUp = Refused(); }, 2.05, 3.05},
        {"attribution is silent", [](ServiceScript& s) { s.Attribution = Never(); }, 2.05, 3.05},
        {"analytics are silent", [](ServiceScript& s) { s.ProductAnalytics = Never(); }, 5.3, 5.7},
        {"analytics are refused", [](ServiceScript& s) { s.ProductAnalytics = Refused(); }, 5.3, 5.7},
        {"remote values are refused", [](ServiceScript& s) { s.RemoteValues = Refused(); }, 2.05, 3.05},
        {"remote values are slow", [](ServiceScript& s) { s.RemoteValues = Slow(); }, 3.4, 4.1},
        {"remote values are silent", [](ServiceScript& s) { s.RemoteValues = Never(); }, 5.3, 5.7},
        {"the country is unknown", [](ServiceScript& s) { s.Country = Never(); }, 2.05, 3.05},
        {"crash reports are silent", [](ServiceScript& s) { s.Dependencies = Never(); }, 17.3, 17.3},
        {"crash reports are refused", [](ServiceScript& s) { s.Dependencies = Refused(); }, 2.05, 3.05, "Could not resolve"},
        {"consent is slow", [](ServiceScript& s) { s.ConsentUpdate = Slow(); }, 3.4, 4.1},
        {"nobody answers about consent", [](ServiceScript& s) { s.ConsentUpdate = Never(); }, 5.4, 5.7},
        {"consent is refused", [](ServiceScript& s) { s.ConsentUpdate = Refused(); }, 2.05, 3.05, "Failed to get the consent info"},
    };
    for (const Case& c : cases) {
        TestFolder folder;
        Play::Before(folder.path, [&](Play& play) {
            // The plain answers come first, since the case then replaces one of them.
            Script().AnswerAtOnce();
            c.change(Script());
            if (c.error) ExpectError(c.error);
            // The scene is waited for before the loader. In the other order its time could not be
            // earlier than the loader's.
            double scene = SecondOf(play, HasLeftTheFirstScene), done = SecondOf(play, &Loader::IsDone);
            EXPECT_NEAR(scene, c.scene, 0.1) << c.what;
            EXPECT_NEAR(done, c.done, 0.1) << c.what;
        });
    }
}

TEST(StartUp, EndsWithAWordWhereTheGameIsTorn) {
    Resources::Add("SO_ConfigData", Vantrel::SO_ConfigData::ORIGIN_PATH, Make<TextAsset>()); // as if it could not be read
    ExpectError("ConfigData");
    ExpectError("The game can't start");
    Play play;
    // No further frame is wanted once the start has failed.
    EXPECT_FALSE(Launch::Frame());
    // The exit code is read and set back to 0 at once, so that it does not outlast this test.
    EXPECT_EQ(std::exchange(Device::ExitCode, 0), 1);
}
