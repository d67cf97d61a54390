/*
 * Runs short stretches of the game against scripted answers and checks what its reporting code
 * keeps, logs and sends. Most tests make a Play on a named scene, let it run for some seconds, and
 * then compare getters, saved files or the counts in Journal. Script() holds what the outside
 * answers, so it is filled before the code that asks. An error that a case provokes on purpose is
 * announced through ExpectError first. Settings such as BuildSetting and Http::StandIn are reached
 * through statics, so a value set in one step also holds for the steps after it.
 */
#include "Engine/Core/Log.h"
#include "Engine/Core/Time.h"
#include "Engine/Platform/Files.h"
#include "Engine/Platform/Http.h"
#include "Engine/Services/Journal.h"
#include "Engine/Services/Script.h"
#include "Engine/Text/Json.h"
#include "Framework/BuildTools/BuildSetting.h"
#include "Framework/Core/ABTestHelper/ByteBrewABTestHelper.h"
#include "Framework/Core/ABTestHelper/RemoteValues.h"
#include "Framework/Core/AnalyticsCommon/DeviceInfoManager.h"
#include "Framework/Core/AnalyticsCommon/SessionTimeTracker.h"
#include "Framework/Core/AnalyticsV3/AdjustEventHelper.h"
#include "Framework/Core/AnalyticsV3/AnalyticsManager.h"
#include "Framework/Core/App.h"
#include "Framework/Core/SlackLogger.h"
#include "Framework/Telmar/IAP_v2/DataBase.h"
#include "Tests/Expect.h"
#include "Tests/Play.h"
#include <gtest/gtest.h>

using namespace Engine;
using namespace Quorvel;

// Moves the UTC clock without running a frame, so the game sees the gap only when it resumes, as
// after a stay in the background.
static void Wait(double seconds) { Time::SetUtcTicks(Time::UtcTicks() + int64_t(seconds * Time::TicksPerSecond)); } // on the wall clock

// Play time goes on from what the file says, whatever is broken in it; five minutes away make a new session.
TEST(ReportsTest, SessionsAreCounted) {
    TestFolder folder;
    Play play("AppAlone", folder.path);
    Time::SetUtcTicks(DateTime::Of(2026, 12, 23, 23, 51).ticks);
    Files::Write("session_data.json",
                 R"({"sessionCount":4,"sessionId":"x","todayPlayTime":"00:10:00","totalPlayTime":"??","userTotalPlayTime":
        "1.02:00:05","currentDate":"2026-12-23","elapsedTime":"00:00:99:1"})");
    play.Until(&SessionTimeTracker::IsInitialized);
    play.Seconds(2.5);
    EXPECT_EQ(SessionTimeTracker::GetSessionCount(), 5);
    EXPECT_EQ(SessionTimeTracker::GetElapsedTimeSeconds(), 3);
    EXPECT_EQ(SessionTimeTracker::GetTodayPlayTimeSeconds(), 603);
    EXPECT_EQ(SessionTimeTracker::GetTotalPlayTimeSeconds(), 3);
    EXPECT_EQ(SessionTimeTracker::GetUserTotalPlayTimeSeconds(), 93608);

    // The expected values build on each other, so the order of the cases matters. Four minutes
    // away keep session 5. Another 5.5 minutes lead from about 23:55 to just after midnight, so
    // both the session and today's time begin again at 1. No time away goes on with both.
    struct Case {
        double minutesAway;
        int sessions;
        double elapsed, today;
    } cases[] = {{4, 5, 4, 604}, {5.5, 6, 1, 1}, {0, 6, 2, 2}}; // the second one ends after midnight
    for (auto& c : cases) {
        SessionTimeTracker::Pause();
        Wait(c.minutesAway * 60);
        SessionTimeTracker::Resume();
        play.Seconds(1);
        EXPECT_EQ(SessionTimeTracker::GetSessionCount(), c.sessions) << c.minutesAway;
        EXPECT_EQ(SessionTimeTracker::GetElapsedTimeSeconds(), c.elapsed) << c.minutesAway;
        EXPECT_EQ(SessionTimeTracker::GetTodayPlayTimeSeconds(), c.today) << c.minutesAway;
    }
    // The total grew by 3 seconds at first and by 1 in each of the three cases, which gives 6.
    // Minutes away are not play time.
    EXPECT_EQ(Json::Parse(*Files::Read("session_data.json"))["totalPlayTime"].Text(), "00:00:06");
    SessionTimeTracker::Quit();
    Files::Delete("session_data.json"); // as a reset does
    // Quitting again after the file is gone must not write it back, or a reset would be undone by
    // leaving the game.
    SessionTimeTracker::Quit();
    EXPECT_FALSE(Files::Exists("session_data.json"));
}

TEST(ReportsTest, OnlyTwoLettersAreACountry) {
    TestFolder folder;
    Play play("EmptyScene", folder.path);
    // Three cases below end as Unknown, but only two errors are expected: not every missing
    // country is logged as a failure.
    ExpectError("Error fetching country code", 2);
    struct Case {
        int status;
        const char *body, *country;
    } cases[] = {{200, "<html>Welcome to the hotel</html>", "Unknown"},
                 {200, "", "Unknown"}, // nobody knows
                 {500, "DE", "Unknown"},
                 {200, " KR\n", "KR"},
                 {200, "DE", "KR"}}; // known once, it is not asked for again
    for (auto& c : cases) {
        Script().CountryStatus = c.status;
        Script().CountryBody = c.body;
        int answers = 0;
        // The callback has to come exactly once whether the country was found, refused or already
        // known, since a caller may be waiting for it to go on.
        DeviceInfoManager::Initialize([&] { ++answers; });
        play.Seconds(0.1);
        EXPECT_EQ(answers, 1) << c.body;
        EXPECT_EQ(DeviceInfoManager::CountryCode(), c.country) << c.body;
    }
    // Five initializations make four requests. A failure is not remembered, so the first three are
    // followed by another try; the fourth brings KR, and the fifth answers from that even though
    // the script now says DE.
    EXPECT_EQ(Journal::Count("country"), 4);
}

TEST(ReportsTest, RemoteValuesReplaceTheShippedOnes) {
    Play play("AppAlone");
    // The values cover the ways a remote text can be read: spaces around 45 are ignored, a text
    // that is no number leaves IS_START_LV at 1, and "unknown" reads as 0 although a value for it
    // arrives. AB_TEST holds the name of another key, and that name and its value are joined to
    // "price_B".
    Script().Values = {{"IS_INTERVAL", " 45 "}, {"IS_START_LV", "한글"}, {"AB_TEST", "price"}, {"price", "B"}, {"unknown", "1"}};
    std::string interval;
    play.Until(&App::IsInitialized);
    EXPECT_EQ(StringExtension::RemoteConfigToInt("IS_INTERVAL"), 45);
    EXPECT_EQ(StringExtension::RemoteConfigToInt("IS_START_LV"), 1);
    EXPECT_EQ(StringExtension::RemoteConfigToInt("unknown"), 0);
    EXPECT_EQ(AnalyticsManager::Instance().ABTestConfig(), "price_B");
    int changes = 0;
    // A call with a change adds 100 and one without adds 1, so a sum of 1 proves both that there
    // was a single call and that it reported no change.
    ByteBrewABTestHelper::UpdateRemoveConfig([&](bool isChanged) { changes += isChanged ? 100 : 1; }); // all is as it was
    play.Seconds(0.5);
    EXPECT_EQ(changes, 1);
}

// Milestones go out once for an installation, and only those that have a token.
TEST(ReportsTest, AttributionHearsOfMilestonesOnce) {
    Play play("AppAlone");
    // The settings are put in place before the app starts, so that they are there when it looks
    // for them. Stage 3 has a token and stage 4 an empty one, which must count as none.
    auto* settings = Make<AdjustEventSettings>();
    FromJson(Json::Parse(R"({"_iapCommonEventToken":"common","_specificValueEventInfos":[
        {"ValueStyleEnum":10,"ActionStyleEnum":2,"Value":3,"EventToken":"stage3"},
        {"ValueStyleEnum":10,"ActionStyleEnum":2,"Value":4,"EventToken":""}]})"),
             *settings);
    Resources::Add("AdjustEventSettings", AdjustEventSettings::RESOURCE_PATH, settings);
    play.Until(&App::IsInitialized);
    auto tellStage = [] { AdjustEventHelper::StageEnd(3, true); };
    // This report must not use up the milestone either: the same call counts as one event below,
    // once the key is set.
    tellStage(); // without a key nobody hears it
    BuildSetting::singleton()._adjust = "key";
    // The cases depend on their order. A lost stage comes first and must leave the milestone open
    // for the won one, and "once more" sends nothing only because the stage was won just before.
    // TrackEvent follows the same rule for each token, while a single purchase sends two events.
    struct Case {
        const char* what;
        std::function<void()> report;
        int events;
    } cases[] = {{"a lost stage", [] { AdjustEventHelper::StageEnd(3, false); }, 0},
                 {"a won stage", tellStage, 1},
                 {"once more", tellStage, 0},
                 {"without a token", [] { AdjustEventHelper::StageEnd(4, true); }, 0},
                 {"unknown", [] { AdjustEventHelper::StageStart(3); }, 0},
                 {"an event", [] { AdjustEventHelper::TrackEvent("abc"); }, 1},
                 {"the same event", [] { AdjustEventHelper::TrackEvent("abc"); }, 0},
                 {"a purchase", [] { AdjustEventHelper::Purchase("gem", 4.99, "USD"); }, 2}};
    for (auto& c : cases) {
        // The journal keeps growing through the test, so each case is judged by the difference it
        // makes.
        int before = Journal::Count("attribution", "event");
        c.report();
        EXPECT_EQ(Journal::Count("attribution", "event") - before, c.events) << c.what;
    }
    // Of the two events of the purchase, just one carries the amount. With it on both, the revenue
    // would be counted twice.
    EXPECT_EQ(Journal::Count("attribution", "event", "4.99 USD"), 1);
}

TEST(ReportsTest, CampaignsAreSplitOff) {
    // A space alone does not divide the stored text, as "Network One Two" stays whole. The
    // campaign starts at the word with "cmp_" and keeps everything after it, including the number
    // in brackets.
    struct Case {
        const char *stored, *channel, *campaign;
    } cases[] = {{"Network One cmp_spring_01 (4711)", "Network One", "cmp_spring_01 (4711)"},
                 {"Network One Two", "Network One Two", ""},
                 {"Organic", "Organic", ""}};
    for (auto& c : cases) {
        // A folder for each case keeps the channel stored by one from answering for the next.
        TestFolder folder;
        Play::Before(
            folder.path,
            [&c](Play&) {
                Files::Write("device_installation_info.json", std::string(R"({"userAcquisitionChannel":")") + c.stored + "\"}");
                EXPECT_EQ(DeviceInstallationInfo::UserAcquisitionChannel(), c.channel);
                EXPECT_EQ(DeviceInstallationInfo::UserAcquisitionCampaign(), c.campaign);
                // An installation keeps its first channel, so a later one must change nothing once
                // a channel is stored.
                DeviceInstallationInfo::SetUserAcquisitionChannel("Other", "new_one");
                EXPECT_EQ(DeviceInstallationInfo::UserAcquisitionChannel(), c.channel);
            },
            "EmptyScene");
    }
}

TEST(ReportsTest, TheCatalogueReadsItsProductsFromTheirIds) {
    using namespace Telmar;
    using IAP_v2::DataBase;
    // An id is read as application, category, currency and name_price: the first one gives con,
    // usd, gem1 and 1.99. The longer prefix and a currency in capitals are accepted too. Each
    // failing id breaks one part and expects the message for that part, so the order of the checks
    // shows here as well. Being a number is not enough for a price, as 1.50 and 2 are both
    // refused.
    struct Case {
        const char *id, *error;
    } cases[] = {{"Sornet.con.usd.gem1_1.99", nullptr},
                 {"com.quorvel.sornet.con.USD.gem1_1.99", nullptr},
                 {"", "productId is null or empty"},
                 {"Other.con.usd.gem1_1.99", "invalid product id."},
                 {"Sornet.con.usd.gem1", "not found price infomation."},
                 {"Sornet.con.usd.gem1_1.50", "failed to parse price. priceStr: 1.50"},
                 {"Sornet.con.usd.gem1_2", "failed to parse price. priceStr: 2"},
                 {"Sornet.gem1_1.99", "invlaid infomation. infomation: gem1"},
                 {"Sornet.xyz.usd.gem1_1.99", "invlaid product category. category: xyz"},
                 {"Sornet.con.krw.gem1_1.99", "not supported currency code. code: krw"},
                 {"Sornet.con.usd.gem9_1.99", "invalid product name. name: gem9"}};
    for (auto& c : cases) {
        if (c.error) ExpectError(c.error);
        EProductCategory category;
        EXPECT_EQ(DataBase::TryAddItemToSet({c.id, "abcdef"}, category), !c.error) << c.id;
    }
}

// The makers hear of each error once, and nobody hears the token.
TEST(ReportsTest, DevelopmentReportsAreSentOnce) {
    Play play("EmptyScene");
    auto* secrets = Make<BuildTools::BuildSecrets>();
    secrets->ChatToken = "t0ken";
    secrets->ChatUrl = "https://chat.example/";
    secrets->DatabaseUrl = "https://tables.example/";
    Resources::Add("BuildSecrets", "Quorvel/BuildSecrets", secrets);
    // The log listener below is turned into a plain function pointer by the plus sign, which works
    // only for a lambda without captures. The texts it reaches must therefore be static.
    static std::string sent, logged;
    // Takes the place of the network and notes only method and address. The "ts" in the answer
    // identifies a posted message, which a reply in its thread needs.
    Http::StandIn = [](const Http::Request& request) {
        sent += request.method + " " + request.address + "\n";
        return Http::Answer{.status = 200, .body = R"({"ts":"1"})"};
    };
    Log::OnLine().Add(+[](const LogLine& line) { logged += line.text; });

    SlackLogger::Send("boom", "stack 1"); // not a development build
    EXPECT_EQ(sent, "");
    BuildSetting::singleton()._dev = true;
    // The character at index 6 is the digit of the stack and picks the text. The second "stack 1"
    // is dropped as a repetition. Both remaining reports post a message and a reply in its thread,
    // four posts in all, but only "boom" sets a marker; the one naming the ANZU library does not.
    for (auto* stack : {"stack 1", "stack 1", "stack 2"}) SlackLogger::Send(stack[6] == '1' ? "boom" : "in the ANZU library", stack);
    play.Seconds(5);
    const std::string marker = "PUT https://tables.example/error_log/com_quorvel_sornet/aos/0_1_0.json\n",
                      message = "POST https://chat.example/api/chat.postMessage\n";
    EXPECT_EQ(sent, marker + message + message + message + message);
    EXPECT_NE(logged.find("SEND_TO_SLACK] Send thread message."), std::string::npos);
    EXPECT_EQ(logged.find("t0ken"), std::string::npos);

    // Clears the token and the record of requests in one go. "stack 2" is already known from the
    // round before, though its text was another, so only "stack 3" leads to a marker.
    secrets->ChatToken = sent = ""; // the marker is set without a chat, too
    for (auto* stack : {"stack 2", "stack 3", "stack 3"}) SlackLogger::Send("boom", stack);
    play.Seconds(5);
    EXPECT_EQ(sent, marker);

    sent = "";
    // Now each logged error is reported by itself, with its place serving as the stack. Three
    // exceptions are logged, but "one" comes twice, so two markers go out.
    Log::OnLine(LogLevel::Error).Add(+[](const LogLine& line) { SlackLogger::Send(line.text, line.place); });
    ExpectError("boom", 3);
    for (auto* origin : {"one", "one", "another"}) Log::Exception(std::runtime_error("boom"), origin);
    play.Seconds(5);
    EXPECT_EQ(sent, marker + marker);
    Http::StandIn = nullptr;
}
