#pragma once
#include "Engine/Core/PerRun.h"
#include "Engine/Core/Routine.h"
#include <string>

namespace Quorvel {

// Development builds tell their makers of each error, once a run: a chat message, its call stack, a picture of the screen.
// Without a token in the build's secrets it stays off.
class SlackLogger {
public:
    static void Init();
    static void Send(const std::string& condition, const std::string& stackTrace);
    static void SendErrorEvent();
    static Engine::Routine Co_Send(std::string condition, std::string stackTrace);
    static Engine::Routine Co_SendPlayTime(); // a marker after ten minutes of play

private:
    static void SendMarker(const std::string& folder);
    static inline Engine::RunValue<bool> IsInited = false;
};

} // namespace Quorvel
