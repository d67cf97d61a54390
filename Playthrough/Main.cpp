// Plays the whole game with a thumb, without a window, in sittings with breaks between them, and tells how it went.
#include "Engine/Core/Log.h"
#include "Engine/Core/Time.h"
#include "Engine/Platform/Launch.h"
#include "Engine/Text/Text.h"
#include "Game/Start.h"
#include "Playthrough/Diary.h"
#include "Playthrough/FreePlayer.h"
#include "Playthrough/Hand.h"
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <sys/wait.h>
#include <unistd.h>

using namespace Engine;

static constexpr char Help[] = "Playthrough [--seed N] [--quest N] [--data DIR] [--pictures DIR [--every N]]\n"
                               "  --seed N    another one has another luck\n"
                               "  --quest N   play until this one is reached, not to the end\n"
                               "  --data DIR  keep the player's files there, and go on with them\n"
                               "  --pictures DIR  save one there every two seconds, or every N\n";

static constexpr double Minute = 60, Hour = 3600;
static constexpr double FirstSitting = 45 * Minute, Sitting = 30 * Minute, Break = 5 * Hour;
static constexpr float FrameTime = 1 / 30.f; // as on a slow phone, and half the work

namespace {
struct Plan {
    int64_t seed = 1;
    int32_t lastQuest = 1000;
    std::string folder, pictures;
    double pictureInterval = 2;
    bool IsDone(const Story& story) const { return story.isOver || int32_t(story.quests.size()) >= lastQuest; }
};
} // namespace

static bool Read(int argc, char** argv, Plan& plan) {
    for (int i = 1; i < argc; i += 2) {
        std::string_view option = argv[i], value = i + 1 < argc ? argv[i + 1] : "";
        bool isRead = option == "--seed"    ? TryParse(value, plan.seed)
                      : option == "--quest" ? TryParse(value, plan.lastQuest)
                      : option == "--every" ? TryParse(value, plan.pictureInterval)
                                            : (option == "--data" || option == "--pictures") && !value.empty();
        if (!isRead) return false;
        if (option == "--data") plan.folder = value;
        if (option == "--pictures") plan.pictures = value;
    }
    return true;
}

// One run of the game, in a process of its own.
static int Sit(const Plan& plan) {
    Story before = Diary::Read(plan.folder);
    LaunchOptions launch;
    launch.isHeadless = true;
    launch.seconds = 1e9;
    launch.seed = uint64_t(plan.seed * 1'000'000 + int64_t(before.played));
    launch.dataFolder = plan.folder;
    launch.logLevel = "none";
    std::string error;
    if (!Launch::Begin(launch, &Vantrel::StartGame, error)) return std::puts(error.c_str()), 2;
    Time::UseFixedFrames(FrameTime);
    Log::SetFilter(LogLevel::Warning);
    Diary::Begin(plan.pictures, plan.pictureInterval);
    while (!Launch::IsPlayable()) Hand::Wait(0.1);
    FreePlayer player;
    while (Time::InterfaceNow() < (before.played == 0 ? FirstSitting : Sitting) && !plan.IsDone(Diary::Told())) player.PlayOn();
    Hand::LetGo();
    Diary::End();
    Launch::Leave();

    std::string calendar = plan.folder + "/.calendar"; // the night passes
    int64_t ticks = 0;
    std::ifstream(calendar) >> ticks;
    std::ofstream(calendar) << ticks + int64_t(Break) * Time::TicksPerSecond;
    return 0;
}

int main(int argc, char** argv) {
    Plan plan;
    if (!Read(argc, argv, plan)) return std::fputs(Help, stderr), 2;
    bool isKept = !plan.folder.empty();
    if (!isKept) { // in memory, since the game saves several files a second
        std::string pattern = std::filesystem::is_directory("/dev/shm") ? "/dev/shm/sornet-XXXXXX" : "/tmp/sornet-XXXXXX";
        plan.folder = mkdtemp(pattern.data());
    }
    int status = 0;
    while (status == 0 && !plan.IsDone(Diary::Read(plan.folder))) {
        std::fflush(nullptr);
        pid_t child = fork();
        if (child == 0) {
            status = Sit(plan);
            std::fflush(nullptr);
            _exit(status); // without what libraries do at the end
        }
        waitpid(child, &status, 0);
    }
    Story story = Diary::Read(plan.folder);
    if (status) std::printf("The game ended by itself: %d\n", status);
    Diary::PrintTimeline(story);
    if (!isKept) std::filesystem::remove_all(plan.folder);
    return !plan.IsDone(story) || story.complaints;
}
