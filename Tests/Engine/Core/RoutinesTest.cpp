/*
 * Runs the coroutines of a Walker through frames and checks where they wait, end, stop and fail.
 * They add to steps as they go, so that one text shows how far they came and in which order.
 * StartRoutine runs a routine up to its first real wait, RunFrame carries it on, and Step does the
 * same by hand. After each test no routine may be left.
 */
#include "Engine/Core/Frame.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Scene.h"
#include "Tests/Expect.h"
#include <gtest/gtest.h>

using namespace Engine;

class Walker : public Component {
public:
    std::string steps;
    RoutineHandle handle;

    Routine Co_Nothing() { co_return; }
    Routine Co_Inner() {
        steps += "a";
        co_await NextFrame();
        steps += "b";
    }
    Routine Co_Walk() {
        steps += "1";
        co_await Co_Inner();
        steps += "2"; // in the frame in which the inner one ended
        // These end without waiting, so all thousand pass within one frame, as does Seconds(0): 2
        // and 3 appear together.
        for (int i = 0; i < 1000; ++i) co_await Co_Nothing();
        co_await Seconds(0);
        steps += "3";
        co_await Seconds(0.05f);
        steps += "4";
        co_await EndOfFrame();
        steps += "5";
    }
    // Needs handle to be set before the next frame. Stop doesn't cut the step that is running:
    // still is added, and the routine ends at its next wait.
    Routine Co_StopMyself() {
        co_await NextFrame();
        handle.Stop();
        steps += "still";
        co_await NextFrame();
        steps += "never";
    }
    // The parameter lives in the coroutine's own frame, so the use count shows whether that frame
    // has been freed.
    Routine Co_Keep(std::shared_ptr<int> /*thing*/) {
        while (true) co_await NextFrame();
    }
    Routine Co_Fail() {
        co_await NextFrame();
        throw std::runtime_error("lost");
    }
    Routine Co_Catch() {
        std::string text;
        try {
            co_await Co_Fail();
        } catch (const std::exception& error) {
            // Kept for later because C++ allows no co_await inside a catch block.
            text = error.what();
        }
        co_await NextFrame();
        steps += text;
        throw std::runtime_error("for good");
    }
    // The word is taken by value: a reference to the caller's temporary would dangle after the
    // first wait. The destroyed Walker can still be written to until the frame ends.
    Routine Co_End(std::string word) {
        co_await NextFrame();
        Destroy(GetObject());
        steps += word;
        co_await NextFrame();
        steps += "never";
    }
};

class RoutinesTest : public testing::Test {
protected:
    void SetUp() override {
        Time::UseFixedFrames(1 / 60.f);
        walker = SceneObject::Create("walker")->AddComponent<Walker>();
    }
    void TearDown() override {
        Shutdown();
        EXPECT_EQ(Routines::Count(), 0u);
    }
    Ref<Walker> walker;
};

TEST_F(RoutinesTest, TakesOneStepAFrameAndWaitsThatAreOverCostNone) {
    auto handle = walker->StartRoutine(walker->Co_Walk());
    // The first text is the state before any frame. The wait of 0.05 begins in frame 1 and takes
    // three frames of 1/60, so 4 comes in frame 4, and 5 at the end of that same frame.
    const char* expected[] = {"1a", "1ab23", "1ab23", "1ab23", "1ab2345"};
    for (const char* steps : expected) {
        EXPECT_EQ(walker->steps, steps);
        EXPECT_EQ(handle.IsRunning(), walker->steps.size() < 7);
        RunFrame();
    }
}

TEST_F(RoutinesTest, StopsWhereItStands) {
    walker->handle = walker->StartRoutine(walker->Co_StopMyself());
    RunFrame();
    RunFrame();
    EXPECT_EQ(walker->steps, "still");
    EXPECT_FALSE(walker->handle.IsRunning());

    auto handle = walker->StartRoutine(walker->Co_Walk());
    walker->GetObject()->SetActive(false);
    EXPECT_FALSE(handle.IsRunning());
    // Switching the object off ended the walk for good; switching it on again doesn't resume it,
    // so steps stay at 1a.
    walker->GetObject()->SetActive(true);
    RunFrame();
    EXPECT_EQ(walker->steps, "still1a");

    auto thing = std::make_shared<int>();
    handle = walker->StartRoutine(walker->Co_Keep(thing));
    EXPECT_EQ(thing.use_count(), 2);
    handle.Stop();
    RunFrame();
    EXPECT_EQ(thing.use_count(), 1); // it lets go of all, though the handle is still there

    walker->StartRoutine(walker->Co_End("end"));
    RunFrame();
    EXPECT_FALSE(walker);
}

TEST_F(RoutinesTest, AnErrorComesOutWhereItIsAwaitedAndEndsOnlyThatRoutine) {
    ExpectError("routine of Walker: for good");
    walker->StartRoutine(walker->Co_Catch());
    walker->StartRoutine(walker->Co_Walk());
    for (int i = 0; i < 10; ++i) RunFrame();
    // In frame 1 the failure is caught while the walk adds b23, in frame 2 lost is added and the
    // second error ends that routine, and in frame 4 the walk finishes with 45.
    EXPECT_EQ(walker->steps, "1ab23lost45");
}

TEST_F(RoutinesTest, DoesNotStartOnAnInactiveObject) {
    ExpectError("a routine can't start on the inactive object walker");
    walker->GetObject()->SetActive(false);
    EXPECT_FALSE(walker->StartRoutine(walker->Co_Walk()).IsRunning());
    // Calling Co_Walk only makes the routine. Its body hasn't run, or there would be a 1.
    EXPECT_EQ(walker->steps, "");
}

TEST_F(RoutinesTest, CanBeSteppedByHand) {
    Routine routine = walker->Co_Inner();
    EXPECT_TRUE(routine.Step());
    EXPECT_FALSE(routine.Step());
    // Stepping a finished routine does nothing and says false again.
    EXPECT_FALSE(routine.Step());
    EXPECT_EQ(walker->steps, "ab");
}
