#pragma once
#include <cstddef>
#include <string_view>

namespace Engine {

// The number at the front of a text: how many characters it has. 0: there is none, or it is too large. Whole texts: TryParse.
size_t ReadNumber(std::string_view text, float& value);
size_t ReadNumber(std::string_view text, double& value);

} // namespace Engine
