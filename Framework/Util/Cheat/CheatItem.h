#pragma once
#include "Engine/Core/Enum.h"
#include <functional>
#include <string>

namespace Quorvel::Util::Cheat {

using namespace Engine;

ENUM(E_CheatType, Button = 0, CheckBox = 1, InputField = 2, Slider = 3, Label = 4)

// One line of the cheat panel. What its control holds is handed over as text, and what a label shows comes back.
struct CheatItem {
    using Callback = std::function<std::string(const std::string& status)>;

    int32_t Id = 0;
    std::string Name, Description;
    E_CheatType CheatType{};
    Callback OnExecute;
};

} // namespace Quorvel::Util::Cheat
