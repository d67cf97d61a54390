/*
 * Checks launch options, stored files and preferences, the clock, touches, keys and scripted
 * touches, and at the end whole runs of the game. Tests about files work in a temporary folder;
 * those about time and input fix the length of a frame, make a request, call RunFrame so that it
 * takes effect, and read the state back. That state is reached through static calls and shared by
 * the whole process, so the order of request, frame and check matters. The last two tests play the
 * same thing twice and compare what is left behind.
 */
#include "Engine/Core/Frame.h"
#include "Engine/Core/SceneObject.h"
#include "Engine/Core/Time.h"
#include "Engine/Input/Input.h"
#include "Engine/Input/Thumb.h"
#include "Engine/Platform/Device.h"
#include "Engine/Platform/Files.h"
#include "Engine/Platform/Launch.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Services/Journal.h"
#include "Tests/Expect.h"
#include "Tests/Play.h"
#include <chrono>
#include <csignal>
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

using namespace Engine;

namespace {

// A command line begins with the program's own name, so one goes in front. The words come by
// value: the caller's vector stays as it was and can still be printed when a check fails.
bool Read(std::vector<const char*> words, LaunchOptions& options, std::string& error) {
    words.insert(words.begin(), "Sornet");
    return LaunchOptions::Read(int(words.size()), const_cast<char**>(words.data()), options, error);
}

// What a touch looked like, a letter a frame: began, held, ended, cancelled.
std::string Look(int id) {
    const Touch* touch = Input::Find(id);
    // The phase's number is the index into the letters, so their order must follow Touch::Phase.
    // An id without a touch gives "-".
    return touch ? std::string(1, "bhec"[int(touch->phase)]) : "-";
}

} // namespace

TEST(LaunchTest, WrongOptionsAreOneSentence) {
    LaunchOptions options;
    std::string error;
    EXPECT_TRUE(Read({"--headless", "--shot", "b.png@2", "--shot=a@b.png@1.5", "--size", "360x640", "--seed=7"}, options, error)) << error;
    // Shots are sorted by their time: 1.5 comes before 2, so the one given second is shots[0].
    EXPECT_EQ(options.shots[0].file, "a@b.png");
    EXPECT_EQ(options.height, 640);
    for (std::vector<const char*> wrong : {std::vector{"--wrong"},
                                           {"--seconds"},
                                           {"--seconds", "x"},
                                           {"--seconds", "-1"},
                                           {"--size", "720"},
                                           {"--shot", "a.png"},
                                           {"--log", "all"},
                                           {"--seed", "1.5"},
                                           {"picture.png"}}) {
        // Without this, the message of the case before could pass the check below for a case that
        // says nothing.
        error.clear();
        EXPECT_FALSE(Read(wrong, options, error)) << wrong[0];
        EXPECT_TRUE(error.ends_with('.') && error.find('\n') == std::string::npos) << error;
    }
}

TEST(FilesTest, AreReplacedWholeOrNotAtAll) {
    TestFolder folder;
    std::string error;
    ASSERT_TRUE(Files::SetFolder(folder.path + "/new/deep", &error)) << error;
    EXPECT_FALSE(Files::Read("save"));
    EXPECT_TRUE(Files::Write("save", "first"));
    // The length is given because a plain literal would end at the zero byte and store one byte
    // instead of three.
    EXPECT_TRUE(Files::Write("sub/save", std::string("a\0b", 3)));
    EXPECT_EQ(Files::Read("sub/save")->size(), 3u);
    // This makes "in the way" a folder, which the file of the same name in the next line can't
    // replace.
    Files::Write("in the way/file", "");
    EXPECT_FALSE(Files::Write("in the way", "x", &error));
    EXPECT_TRUE(error.find("in the way") != std::string::npos) << error;
    Preferences::SetInt("sa_l", 23);
    Preferences::Save();
    // Folders carry a slash at the end, and the preferences just saved are not listed, as their
    // file name begins with a dot.
    EXPECT_EQ(Files::List(), (std::vector<std::string>{"in the way/", "save", "sub/"}));
    EXPECT_TRUE(Files::Delete("sub"));
    // Deleting what is already gone counts as done.
    EXPECT_TRUE(Files::Delete("sub"));
    EXPECT_FALSE(Files::Exists("sub/save"));
    EXPECT_FALSE(Files::SetFolder("/sys/none", &error));
    EXPECT_EQ(error.find("No such file"), std::string::npos) << error << "; nobody may write there";
}

TEST(FilesTest, BelongToOneGameAtATime) {
    TestFolder folder;
    pid_t other = fork();
    // The child takes the folder and then stops itself, so it holds the folder without running any
    // further.
    if (!other) {
        Files::SetFolder(folder.path);
        for (;;) raise(SIGSTOP); // also when a shell that ends wakes it
    }
    int status;
    // WUNTRACED lets this return as soon as the child has stopped, which is after it took the
    // folder. Without the flag it would wait for an end that comes only later.
    waitpid(other, &status, WUNTRACED);
    std::string error;
    EXPECT_FALSE(Files::SetFolder(folder.path, &error));
    EXPECT_TRUE(error.find("already open") != std::string::npos) << error;
    std::jthread end([other] {
        usleep(300'000);
        kill(other, SIGKILL); // it has no time to tidy up
    });
    // The child is still alive for about 300 ms when this begins, so SetFolder has to keep trying
    // for at least that long.
    EXPECT_TRUE(Files::SetFolder(folder.path, &error)) << error; // as soon as the other one has ended
    // The same folder under another spelling: a process doesn't lock itself out.
    EXPECT_TRUE(Files::SetFolder(folder.path + "/.", &error)) << error;
    waitpid(other, &status, 0);
}

TEST(TimeTest, AHitchIsNoGiantStep) {
    Time::UseFixedFrames(1 / 60.f);
    RunFrame();
    int64_t wallClock = Time::UtcTicks();
    Time::Skip(5);
    RunFrame();
    // The five skipped seconds reach the wall clock in full, but the frame's step stays below 0.3
    // s, and the frame after it is an ordinary one again.
    EXPECT_LT(Time::DeltaTime(), 0.3f);
    EXPECT_GT(Time::UtcTicks() - wallClock, 5 * Time::TicksPerSecond);
    RunFrame();
    EXPECT_NEAR(Time::DeltaTime(), 1 / 60.f, 1e-4f);
}

TEST(FilesTest, NobodyWaitsForTheDiskButWhoReads) {
    TestFolder folder;
    Files::SetFolder(folder.path);
    std::string heard;
    // Both ways of writing must end with the same file and the same answers in the same order.
    for (bool isBehind : {false, true}) {
        Files::WriteBehind(isBehind);
        for (int i = 0; i < 4; ++i)
            Files::Later(
                [i] {
                    std::this_thread::sleep_for(std::chrono::milliseconds(5));
                    // Job 2 does write its file but reports failure, which gives the "2-" below.
                    return Files::Write("save", std::to_string(i)) && i != 2;
                },
                [i, &heard](bool isDone) { heard += std::to_string(i) + (isDone ? "+" : "-"); });
        if (isBehind) EXPECT_EQ(heard, "");
        // Reading waits for the writes asked for earlier. Four jobs of 5 ms may still be under way
        // here, yet the text must be that of the last one.
        EXPECT_EQ(Files::Read("save"), "3");
        RunFrame();
        // The answers have been given by the end of the frame. The exchange empties heard for the
        // second round.
        EXPECT_EQ(std::exchange(heard, ""), "0+1+2-3+");
    }
    Preferences::SetInt("count", 8);
    RunFrame();
    Files::WriteBehind(false);
    EXPECT_TRUE(Files::Exists(".preferences.json"));
}

TEST(PreferencesTest, AreThereInTheNextRun) {
    TestFolder folder;
    Files::SetFolder(folder.path);
    EXPECT_EQ(Preferences::GetInt("count", 5), 5);
    Preferences::SetInt("count", -3);
    Preferences::SetText("name", "\"한글\"");
    Preferences::SetText("gone", "");
    Preferences::Delete("gone");
    RunFrame();
    Shutdown();
    EXPECT_EQ(Preferences::GetInt("count"), -3);
    EXPECT_EQ(Preferences::GetText("name"), "\"한글\"");
    EXPECT_FALSE(Preferences::Has("gone"));
    // No frame runs between this and Shutdown, so Shutdown itself has to store the change, or
    // count would come back from the file.
    Preferences::DeleteAll();
    Shutdown();
    EXPECT_FALSE(Preferences::Has("count"));

    ExpectError("Cannot write");
    // Preferences are first written under this name. A folder with something in it stands in the
    // way, so saving fails.
    Files::Write(".preferences.json.new/no room", "");
    Preferences::SetInt("count", 8);
    RunFrame();
    Files::Delete(".preferences.json.new");
    for (int frame = 0; frame < 600; ++frame) RunFrame();
    // The 8 was set once, before the failure. It must reach the file by a later attempt, without
    // being set again.
    EXPECT_NE(Files::Read(".preferences.json")->find("8"), std::string::npos);
}

TEST(InputTest, EveryTouchIsSeenToBeginAndToEnd) {
    Time::UseFixedFrames(1 / 60.f);
    Input::Down(1, {10, 10}); // two short taps within one frame
    Input::Up(1);
    Input::Down(1, {20, 20});
    Input::Up(1);
    std::string seen;
    for (int i = 0; i < 6; ++i) {
        RunFrame();
        seen += Look(1);
    }
    // A touch changes its phase once a frame, so the four events queued above take four frames:
    // began, ended, began, ended.
    EXPECT_EQ(seen, "bebe--");

    Input::Down(2, {5, 5});
    RunFrame();
    Input::Move(2, {7, 5});
    Input::Move(2, {9, 5});
    RunFrame();
    // Both moves fall into one frame, and the last one counts.
    EXPECT_EQ(Input::Find(2)->position, (Vector2{9, 5}));
    Input::CancelAll();
    RunFrame();
    EXPECT_EQ(Look(2), "c");

    Input::Down(3, {5, 5}); // a finger that was lifted without a word comes down again
    RunFrame();
    Input::Down(3, {9, 9});
    seen.clear();
    for (int i = 0; i < 3; ++i) {
        RunFrame();
        seen += Look(3);
        if (i == 1) Input::Up(3);
    }
    // The old touch is cancelled in the first frame and the new one begins in the second. Up is
    // called after that, so the third shows the end.
    EXPECT_EQ(seen, "cbe");

    Input::SetKey('C', true);
    Input::SetKey('C', false);
    RunFrame();
    // A key pressed and let go between two frames still counts as pressed for one frame.
    EXPECT_TRUE(Input::IsPressed('C'));
    RunFrame();
    EXPECT_FALSE(Input::IsPressed('C') || Input::IsHeld('C'));
}

TEST(ThumbTest, PlaysWhatIsWritten) {
    Time::UseFixedFrames(1 / 60.f);
    Thumb::SetFinder([](std::string_view widget, Vector2& pixel) {
        pixel = {1, 2};
        // The button appears after 3 s, so the tap written for 2.5 has to wait for it.
        return widget == "View/BTN" && Time::UnscaledNow() > 3;
    });
    std::string error;
    for (auto line :
         {"1 drag 360,1280 720,1280 for 1 # to the right", "0.5 tap 720,0", "", "2.5 tap View/BTN", "2.6 tap View/Nothing of this"})
        EXPECT_TRUE(Thumb::Read(line, error)) << error;
    for (auto line : {"tap 1,2", "1 drag 1,2 for 1", "1 drag 1,2 3,4", "1 drag 1,2 3,4 for x", "1 tap", "x tap 1,1"})
        EXPECT_FALSE(Thumb::Read(line, error)) << line;
    struct Seen {
        double second;
        Vector2 position;
    };
    std::vector<Seen> down;
    ExpectError("There is no View/Nothing of this to tap");
    while (!Thumb::IsIdle() && Time::UnscaledNow() < 20) {
        RunFrame();
        for (const Touch& touch : Input::Touches())
            if (touch.phase == Touch::Phase::Began) down.push_back({Time::UnscaledNow(), touch.position});
        // By now the drag has reached its end and the finger rests there. Lines count y from the
        // top and touches from the bottom: 1280 becomes 0, and the tap at 720,0 begins at
        // 720,1280.
        if (Time::UnscaledNow() > 1.5 && Time::UnscaledNow() < 1.9) EXPECT_EQ(Input::Touches()[0].position, (Vector2{720, 0}));
    }
    // The tap at 0.5, the drag at 1 and the late button at 3. The widget that isn't there gives an
    // error and no touch. The finder's pixel is used unturned.
    ASSERT_EQ(down.size(), 3u);
    EXPECT_EQ(down[0].position, (Vector2{720, 1280}));
    EXPECT_NEAR(down[1].second, 1, 0.02);
    EXPECT_NEAR(down[2].second, 3, 0.03);
    EXPECT_EQ(down[2].position, (Vector2{1, 2}));
}

// The same seed, touches and data give the same run, to the last byte of the player's files.
TEST(PlayTest, RunsRepeatThemselves) {
    auto run = [](const std::string& folder) {
        // The second start finds the files of the first, so loading is compared as well as saving.
        for (int start = 0; start < 2; ++start)
            Play::Before(folder, [](Play& play) {
                play.Seconds(25);
                play.Drag({{360, 1000}, {400, 800}, {600, 1000}}, 20);
                play.Seconds(5);
            });
        Files::SetFolder(folder);
        std::string all;
        for (const std::string& name : Files::List())
            if (name != "device_info.json" && name != "session_data.json") // their identities are new each time
                all += name + ":\n" + *Files::Read(name) + "\n";
        // List leaves out names that begin with a dot, so this file is added by hand.
        return all + *Files::Read(".calendar");
    };
    TestFolder first, second;
    std::string files = run(first.path);
    // Two runs that wrote next to nothing would also be equal.
    EXPECT_GT(files.size(), 1000u);
    EXPECT_EQ(files, run(second.path));
}

// Nothing of a run is left in the next one, which has another player.
TEST(PlayTest, ASecondRunInTheSameProcessIsAsTheFirst) {
    auto run = [] {
        // Play lives inside the lambda, so the first run has ended before the second begins.
        Play play;
        play.UntilGameScene();
        Vantrel::UserCurrencyManager::AddExp(30); // a level with its reward
        play.Seconds(20);
        ExpectError("reported once");
        Log::Error("reported once");
        std::string all;
        // Slow time and the wish to quit are left behind on purpose: if they outlasted the run,
        // the second journal would differ.
        Time::SetTimeScale(0.01f);
        Device::Quit();
        for (auto& entry : Journal::Entries()) all += entry.service + " " + entry.operation + " " + entry.parameters + "\n";
        return all;
    };
    std::string first = run();
    EXPECT_EQ(first, run());
}
