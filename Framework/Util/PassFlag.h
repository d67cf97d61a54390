#pragma once
#include "Engine/Core/Routine.h"
#include <string>

namespace Quorvel {

// The outcome of something that others wait for. Outlives the routines that wait.
class PassFlag {
public:
    enum class EResult { None = 0, Timeout = 1, Succeed = 2, Failed = 3 };

    EResult Result() const { return _result; }
    bool IsPassed() const { return _result == EResult::Succeed; }
    void SetPassed(bool succeedOrFailed) { _result = succeedOrFailed ? EResult::Succeed : EResult::Failed; }
    void Reset() { _result = EResult::None; }

    Engine::Routine Wait(std::string log = {});                   // writes the line in every frame of waiting
    Engine::Routine Wait(float timeoutSec, std::string log = {}); // of real time

private:
    EResult _result = EResult::None;
};

} // namespace Quorvel
