#include "Playthrough/Sitting.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Time.h"
#include "Engine/Platform/Launch.h"
#include "Game/Start.h"
#include "Playthrough/Diary.h"
#include "Playthrough/Hand.h"
#include <cstdio>
#include <sys/wait.h>
#include <unistd.h>

using namespace Engine;

static constexpr float FrameTime = 1 / 30.f; // as on a slow phone, and half the work

int Sitting::Apart(const std::function<int()>& sitting) {
    std::fflush(nullptr);
    pid_t child = fork();
    if (child == 0) {
        int status = sitting();
        std::fflush(nullptr);
        _exit(status); // without what libraries do at the end
    }
    int status = -1;
    waitpid(child, &status, 0);
    return status;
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
