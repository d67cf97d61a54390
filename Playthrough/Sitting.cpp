/*
 * Keeps each run of the game in a process of its own and brings its result back as a wait status.
 * Start forks, the child plays and leaves, and the parent waits, for one run or for several side
 * by side. Inside the child Begin comes first and holds on until the game can be played, and End
 * closes the run.
 */
#include "Playthrough/Sitting.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Time.h"
#include "Engine/Platform/Launch.h"
#include "Game/Start.h"
#include "Playthrough/Diary.h"
#include "Playthrough/Hand.h"
#include <csignal>
#include <cstdio>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>
#include <vector>

using namespace Engine;

static constexpr float FrameTime = 1 / 30.f; // as on a slow phone, and half the work

static pid_t Start(const std::function<int()>& sitting) {
    // What is still in the buffers would be copied by fork and could be printed twice.
    std::fflush(nullptr);
    pid_t child = fork();
    if (child != 0) return child;
    prctl(PR_SET_PDEATHSIG, SIGKILL); // nobody plays on in a folder that the next run takes
    int status = sitting();
    std::fflush(nullptr);
    _exit(status); // without what libraries do at the end
}
// Gives the raw status, not the exit code: a sitting that returns 2 gives 512, and one killed by
// signal 9 gives 9. Zero means that it returned 0.
static int Await(pid_t child) {
    int status = -1;
    waitpid(child, &status, 0);
    return status;
}
int Sitting::Apart(const std::function<int()>& sitting) { return Await(Start(sitting)); }
void Sitting::Together(int number, const std::function<int(int)>& sitting) {
    std::vector<pid_t> children;
    for (int i = 0; i < number; ++i) children.push_back(Start([&] { return sitting(i); }));
    for (pid_t child : children) Await(child);
}

bool Sitting::Begin(const std::string& folder, int64_t seed, const std::string& pictures) {
    LaunchOptions launch;
    launch.isHeadless = true;
    launch.seconds = 1e9;
    launch.seed = uint64_t(seed);
    launch.dataFolder = folder;
    launch.logLevel = "none";
    std::string error;
    if (!Launch::Begin(launch, &Vantrel::StartGame, error)) return std::puts(error.c_str()), false;
    Time::UseFixedFrames(FrameTime);
    Log::SetFilter(LogLevel::Warning);
    Diary::Begin(pictures);
    while (!Launch::IsPlayable()) Hand::Wait(0.1);
    return true;
}
void Sitting::End() {
    Hand::LetGo();
    Diary::End();
    Launch::Leave();
}
