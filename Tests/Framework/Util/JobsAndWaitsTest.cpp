/*
 * Runs coroutines as jobs of UpdateService, and steps waits by hand, on a clock where a frame
 * lasts 0.1 seconds. Jobs leave letters in a shared diary, so its text shows both which job ran
 * and in what order. A job takes its first step inside AddJob and further ones as frames run. The
 * waits are driven without the service: step, run a frame, step again, while counting frames and
 * questions.
 */
#include "Engine/Core/Frame.h"
#include "Engine/Core/Scene.h"
#include "Framework/Util/CoroutineUtil.h"
#include "Framework/Util/UpdateService.h"
#include "Tests/Expect.h"
#include <gtest/gtest.h>

using namespace Engine;
using namespace Quorvel;

namespace {

// The tests compare the whole text, so a test needs it empty at its start.
std::string diary;
int32_t victim = 0;

// Waits between letters but not after the last one, so a job of one step ends inside AddJob and
// one of three steps ends in the second frame.
Routine Co_Note(char letter, int steps) {
    for (int i = 0; i < steps; ++i) {
        diary += letter;
        if (i + 1 < steps) co_await NextFrame();
    }
}
Routine Co_Fail() {
    co_await NextFrame();
    throw std::runtime_error("broken job");
}
Routine Co_RemoveOther() {
    co_await NextFrame();
    UpdateService::RemoveJob(victim);
}
// Goes on after removing itself up to the next wait: 'x' is written, 'y' is not.
Routine Co_RemoveItself() {
    co_await NextFrame();
    UpdateService::RemoveJob(victim);
    diary += 'x';
    co_await NextFrame();
    diary += 'y';
}

class JobsTest : public testing::Test {
protected:
    void SetUp() override { Time::UseFixedFrames(0.1f); }
    static void Run(int frames) {
        while (frames--) RunFrame();
    }
};

} // namespace

TEST_F(JobsTest, StepAtOnceThenOnceAFrame) {
    int32_t told = 0;
    auto tell = [&told](int32_t key) { told = key; };
    int32_t atOnce = UpdateService::AddJob(Co_Note('a', 1), tell);
    EXPECT_EQ(told, atOnce);
    EXPECT_FALSE(UpdateService::ContainsJob(atOnce));
    // With time standing still the job must advance all the same, because jobs step by frame and
    // not by scaled time.
    Time::SetTimeScale(0);
    int32_t longer = UpdateService::AddJob(Co_Note('b', 3), tell);
    EXPECT_EQ(diary, "ab");
    Run(1);
    EXPECT_TRUE(UpdateService::ContainsJob(longer));
    Run(1);
    EXPECT_EQ(diary, "abbb");
    EXPECT_EQ(told, longer);
    EXPECT_THROW(UpdateService::AddJob({}), std::exception);
}

TEST_F(JobsTest, FailAndLeaveAlone) {
    ExpectError("broken job");
    bool isTold = false;
    auto tell = [&isTold](int32_t) { isTold = true; };
    UpdateService::AddJob(Co_Fail(), tell);
    UpdateService::AddJob(Co_RemoveOther());
    // AddJob already writes "v" and "n". In the next frame Co_RemoveOther comes before this job
    // and removes it, so no second 'v' appears and its callback stays silent, as does that of the
    // failed job.
    victim = UpdateService::AddJob(Co_Note('v', 2), tell);
    UpdateService::AddJob(Co_Note('n', 3));
    Run(1);
    // The key is stored before the job needs it, since its first step merely reaches the wait.
    victim = UpdateService::AddJob(Co_RemoveItself(), tell);
    Run(3);
    EXPECT_EQ(diary, "vnnxn"); // the newcomer took a free place before n
    EXPECT_FALSE(isTold);
}

TEST_F(JobsTest, WaitForANewServiceWhenTheirsIsDestroyed) {
    UpdateService::AddJob(Co_Note('a', 3));
    Destroy(Scene::Find("UpdateService"));
    Run(2);
    EXPECT_EQ(diary, "a");
    // Adding a job brings the service back, and the older job resumes ahead of the new one: "ab"
    // at once, "ab" in the next frame, then the last "a".
    UpdateService::AddJob(Co_Note('b', 2));
    Run(2);
    EXPECT_EQ(diary, "ababa");
}

TEST_F(JobsTest, WaitsEndWhenTheyShould) {
    int asked = 0;
    bool answer = false;
    auto ask = [&] { return ++asked, answer; };
    using U = CoroutineUtil;
    struct Case {
        const char* name;
        std::function<Routine()> make;
        int answerAt, frames, questions; // of the predicate; -1: any number
    } cases[] = {
        {"zero", [] { return U::WaitForSeconds(0); }, 99, 0, 0},
        {"seconds", [] { return U::WaitForSecondsUnscaled(0.45); }, 99, 5, 0},
        {"real", [] { return U::WaitForSecondsRealtime(0.45); }, 99, 5, 0},
        {"until", [&] { return U::WaitUntil(ask); }, 3, 3, 4},
        {"while", [&] { return U::WaitWhile([&] { return !ask(); }); }, 3, 3, 4},
        {"none", [] { return U::WaitUntil({}); }, 99, 0, 0},
        {"or until, time first", [&] { return U::WaitForSecondsOrUntil(0.25, ask); }, 9, 3, 3},
        {"or until, answer first", [&] { return U::WaitForSecondsOrUntil(5, ask); }, 2, 2, 3},
        {"or while", [&] { return U::WaitForSecondsUnscaledOrWhile(5, [&] { return !ask(); }); }, 2, 2, 3},
        {"and until", [&] { return U::WaitForSecondsAndUntil(0.25, ask); }, 0, 3, 1},
        {"and until, answer last", [&] { return U::WaitForSecondsRealtimeAndUntil(0.25, ask); }, 5, 5, 3},
        {"and while, nobody to ask", [] { return U::WaitForSecondsAndWhile(0.25, {}); }, 99, 3, 0},
    };
    for (const Case& c : cases) {
        asked = 0;
        Routine wait = c.make();
        int frame = 0;
        // The answer changes after a frame and before the next step. With answerAt 3, WaitUntil
        // asks at frames 0, 1, 2 and 3: three frames, four questions. The "and" waits ask nothing
        // until the time is up, so 0.25 seconds with answerAt 5 gives questions at frames 3, 4 and
        // 5. The limit of 50 ends a wait that would go on forever.
        for (answer = c.answerAt == 0; wait.Step() && frame < 50; answer = frame >= c.answerAt) {
            Run(1);
            ++frame;
        }
        EXPECT_EQ(frame, c.frames) << c.name;
        EXPECT_EQ(asked, c.questions) << c.name;
    }
}

TEST_F(JobsTest, ASignalIsForOneWait) {
    CoroutineWaiter waiter;
    // A signal given before anyone waits is kept, and the first wait to step uses it up, so the
    // second has to go on waiting.
    waiter.Signal();
    Routine first = waiter.Wait(), second = waiter.Wait(), third = waiter.Wait(0.25f);
    EXPECT_FALSE(first.Step());
    EXPECT_TRUE(second.Step());
    EXPECT_TRUE(third.Step());
    // Three frames make 0.3 seconds, past the 0.25 of the third wait; the second has no time limit
    // and needs a new signal.
    Run(3);
    EXPECT_FALSE(third.Step());
    EXPECT_TRUE(second.Step());
    waiter.Signal();
    EXPECT_FALSE(second.Step());
}
