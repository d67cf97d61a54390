/*
 * Plays the game headless, frame by frame, on the game's own clock. A Play holds no state itself:
 * it begins and leaves a run of Launch, and its waits are loops over Launch::Frame that stop when
 * that returns false. Gestures are handed to Thumb and then played until it is idle, so the next
 * call finds them finished. Before forks, so that an earlier run shares just its files with the
 * later one.
 */
#include "Tests/Play.h"
#include "Engine/Core/Scene.h"
#include "Engine/Core/Time.h"
#include "Engine/Input/Thumb.h"
#include "Engine/Platform/Launch.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Platform/Window.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Start.h"
#include "Game/Statics/QuestData.h"
#include "Tests/Expect.h"
#include <cstdlib>
#include <filesystem>
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

using namespace Engine;

// No test waits for the disk, unless it looks at that itself.
extern "C" __attribute__((weak)) int fdatasync(int) { return 0; }

Play::Play(std::string scene, std::string dataFolder) {
    LaunchOptions options;
    options.isHeadless = true;
    options.seconds = 1e9; // until the test ends
    options.scene = std::move(scene);
    options.dataFolder = std::move(dataFolder);
    std::string error;
    if (!Launch::Begin(options, &Vantrel::StartGame, error)) ADD_FAILURE() << error;
}
Play::~Play() { Launch::Leave(); }

void Play::Frames(int count) {
    while (count-- > 0 && Launch::Frame()) {
    }
}
void Play::Seconds(double seconds) {
    // The millionth allows for rounding in the summed frame times, which could otherwise cost a
    // frame too many.
    double end = Time::InterfaceNow() + seconds - 1e-6;
    while (Time::InterfaceNow() < end && Launch::Frame()) {
    }
}
bool Play::Until(const std::function<bool()>& condition, double patience) {
    double end = Time::InterfaceNow() + patience;
    // The condition is asked before the clock, so one that already holds costs no frame. A game
    // that ends meanwhile fails like one that takes too long.
    while (!condition()) {
        if (Time::InterfaceNow() < end && Launch::Frame()) continue;
        ADD_FAILURE() << "The game did not come so far in " << patience << " seconds.";
        return false;
    }
    return true;
}
bool Play::UntilScene(std::string_view name) {
    return Until([name] { return Scene::Name() == name; });
}
bool Play::UntilGameScene() { return Until(&Launch::IsPlayable); }
void Play::SkipToQuest(int32_t id) {
    using Vantrel::QuestManager;
    // The id must exist in the quest data. The loop relies on ids rising within a group, and does
    // nothing when the group is already there.
    const int32_t group = Vantrel::QuestData::Get(id)->GroupId;
    while (QuestManager::GetCurrentQuestId(group) < id) QuestManager::Cheat_CompleteQuestsOnce(group);
}

void Play::Tap(std::string_view widget) {
    Thumb::Tap(widget, Time::InterfaceNow());
    Until(&Thumb::IsIdle);
}
void Play::Tap(Vector2 point) {
    Thumb::Tap(point, Time::InterfaceNow());
    Until(&Thumb::IsIdle);
}
void Play::Drag(std::vector<Vector2> points, double seconds) {
    Thumb::Drag(std::move(points), seconds, Time::InterfaceNow());
    // A long drag gets its own length on top of the usual minute.
    Until(&Thumb::IsIdle, seconds + 60);
}
void Play::Shot(const std::string& file) { Launch::Picture(file); }

void Play::Before(const std::string& dataFolder, const std::function<void(Play&)>& run, const std::string& scene) {
    std::fflush(nullptr);
    pid_t child = fork();
    if (child == 0) {
        {
            // The braces end the play before the complaint is asked for, so errors logged while
            // leaving count as well.
            Play play(scene, dataFolder);
            run(play);
        }
        if (std::string complaint = Expected::Complaint(); !complaint.empty()) ADD_FAILURE() << complaint;
        std::fflush(nullptr);
        _exit(testing::Test::HasFailure());
    }
    int status = 0;
    waitpid(child, &status, 0);
    EXPECT_EQ(status, 0) << "The earlier run failed.";
}

TestFolder::TestFolder()
    : path([] {
          // mkdtemp writes the chosen name over the X's, so it needs a buffer of its own.
          std::string pattern = (std::filesystem::temp_directory_path() / "sornet-test-XXXXXX").string();
          return std::string(mkdtemp(pattern.data()));
      }()) {}
TestFolder::~TestFolder() {
    // With an error code remove_all does not throw for a file system error, which a destructor
    // must not let out.
    std::error_code error;
    std::filesystem::remove_all(path, error);
}
