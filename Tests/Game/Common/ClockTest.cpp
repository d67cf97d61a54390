/*
 * Covers what the game builds on time and chance: the alarm timer, the scaled game clock, the rate
 * roller and the set-up of managers. Each test drives its object by hand, with given steps, fixed
 * frames or repeated calls, so the expected numbers are exact. In TimeManager, stops, slow motion,
 * game speed and holds all act on one time scale, and the tests follow how these overlap.
 */
#include "Engine/Core/Frame.h"
#include "Engine/Core/Time.h"
#include "Engine/Platform/Files.h"
#include "Game/Common/GameTimer.h"
#include "Game/Common/ManagerBase.h"
#include "Game/Common/ReliableRateCalculater.h"
#include "Game/Common/TimeManager.h"
#include "Tests/Play.h"
#include <gtest/gtest.h>

using namespace Vantrel;

TEST(GameTimerTest, RingsOncePastItsAlarm) {
    struct Bell {
        int rings = 0;
        void Ring() { ++rings; }
    };
    // One step after the start and what the timer must then say. Without repeat, the time is held
    // at the alarm once it is passed: alarm 2 and step 3 give 2. With repeat, the alarm is taken
    // off: 2.5 - 1 leaves 1.5. Remaining time does not fall below 0, nor does the rate rise above
    // 1.
    struct Case {
        float alarm;
        bool repeat;
        float step;
        int rings;
        float time;
        bool isOver;
        float remain, rate;
    } cases[] = {
        {2, false, 2, 0, 2, false, 0, 1}, // just there is not past it
        {2, false, 3, 1, 2, true, 0, 1},       {0, false, 0.1f, 1, 0, true, 0, 1},
        {1, true, 2.5f, 1, 1.5f, false, 0, 1},                                     // once, whatever is left over
        {4, false, 1, 0, 1, false, 3, 0.25f},  {-5, false, 9, 0, 9, false, 0, -1}, // no alarm
    };
    for (auto& c : cases) {
        GameTimer timer;
        Bell bell;
        timer.ElapsedTime(5); // stands until it is started
        timer.AddAlarmListener(&bell, &Bell::Ring);
        timer.SetRepeat(c.repeat);
        timer.StartTimer(c.alarm);
        timer.ElapsedTime(c.step);
        EXPECT_EQ(bell.rings, c.rings) << c.alarm;
        EXPECT_EQ(timer.Time(), c.time) << c.alarm;
        EXPECT_EQ(timer.TimeOver(), c.isOver) << c.alarm;
        EXPECT_EQ(timer.RemainTime(), c.remain) << c.alarm;
        EXPECT_EQ(timer.ElapsedRate(), c.rate) << c.alarm;
    }
}

TEST(TimeManagerTest, StopsSlowsAndSpeedsTheGame) {
    TestFolder folder;
    ASSERT_TRUE(Files::SetFolder(folder.path));
    struct Ear {
        std::vector<float> heard;
        void Hear(float scale) { heard.push_back(scale); }
    } ear;
    // Four frames make one second.
    Time::UseFixedFrames(0.25f);
    TimeManager::Init();
    TimeManager::AddOnTimeScaleChangedEvent(&ear, &Ear::Hear);
    auto run = [](int frames) {
        float start = TimeManager::CurTime();
        for (int i = 0; i < frames; ++i) RunFrame();
        return TimeManager::CurTime() - start;
    };
    EXPECT_EQ(run(4), 1);
    // A stop of no length and a slow motion of negative length are ignored, so nothing is heard.
    TimeManager::StartStopMotion(0);
    TimeManager::StartSlowMotion(-1, 0.5f);
    EXPECT_TRUE(ear.heard.empty());
    TimeManager::StartSlowMotion(2, 0.5f);
    TimeManager::StartStopMotion(10);
    TimeManager::StartStopMotion(1); // replaces the long one
    EXPECT_EQ(run(4), 0);            // a full second
    EXPECT_EQ(TimeManager::DeltaTime(), 0);
    // One of the two slow seconds passed during the stop. The other gives 4 x 0.25 x 0.5 = 0.5,
    // and after it the frames count in full again.
    EXPECT_EQ(run(4), 0.5f);
    EXPECT_EQ(run(1), 0.25f); // the slow motion went on during the stop
    TimeManager::SetGameSpeed(3);
    EXPECT_EQ(TimeManager::DeltaTime(), 0.75f);
    // The listener is told at each change of motion, even when the scale stays the same: the
    // second stop reports 0 once more.
    EXPECT_EQ(ear.heard, (std::vector<float>{0.5f, 0, 0, 0.5f, 1, 3}));
}

TEST(TimeManagerTest, StandsStillUntilTheLastOneLetsGo) {
    Hold window = TimeManager::Stop(), scene = TimeManager::Stop();
    // Assigning an empty Hold lets go of the scene's one; the window's still keeps the scale at 0.
    scene = {};
    TimeManager::StartStopMotion(1); // somebody's short stop ends only itself
    TimeManager::EndStopMotion();
    EXPECT_EQ(TimeManager::TimeScale(), 0);
    window = {};
    EXPECT_EQ(TimeManager::TimeScale(), 1);
}

TEST(ReliableRateTest, KeepsItsPromiseInEveryTen) {
    struct Case {
        float rate;
        int least, most;
    } cases[] = {{0.3f, 3, 3}, {0.35f, 3, 4}, {0.05f, 0, 1}, {1.5f, 10, 10}, {-0.2f, 0, 0}, {0.7f, 7, 7}};
    for (auto& c : cases) {
        ReliableRateCalculater roll;
        roll.SetRate(c.rate);
        // Both start at the wrong end, so the 500 runs have to reach each limit: 0.35 must give 3
        // in some tens and 4 in others. Rates outside 0 to 1 act like the nearer end.
        int least = 10, most = 0;
        for (int run = 0; run < 500; ++run) {
            int successes = 0;
            for (int i = 0; i < 10; ++i) successes += roll.GetNextResult();
            least = std::min(least, successes);
            most = std::max(most, successes);
        }
        EXPECT_EQ(least, c.least) << c.rate;
        EXPECT_EQ(most, c.most) << c.rate;
    }
}

TEST(ManagerBaseTest, TriesItsSetUpUntilItSucceeds) {
    struct Manager : ManagerBase<Manager> {
        int tries = 0;
        static Manager& Instance() { return _Instance(); }
        bool OnInit() override { return ++tries >= 3; }
        void OnRelease() override {}
    };
    // Instance tries the set-up again on each call until it succeeds at the third; the last two
    // calls leave it alone.
    for (int i = 0; i < 5; ++i) Manager::Instance();
    EXPECT_EQ(Manager::Instance().tries, 3);
    Manager::Release();
    // Release makes the next call set up again. The count goes on from 3 to 4, so the object
    // itself was kept.
    EXPECT_EQ(Manager::Instance().tries, 4);
}
