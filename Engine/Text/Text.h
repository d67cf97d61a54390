#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

// Numbers out of texts: blanks around and one sign are allowed, and nothing else beside the number. False leaves the value as it was.
bool TryParse(std::string_view text, int32_t& value); // digits only, within the range
bool TryParse(std::string_view text, int64_t& value);
bool TryParse(std::string_view text, float& value); // decimal point and exponent
bool TryParse(std::string_view text, double& value);

std::string_view Trim(std::string_view text);
std::vector<std::string> Split(std::string_view text, char separator); // at each separator, empty pieces kept; an empty text is one piece
std::string Replace(std::string_view text, std::string_view from, std::string_view to); // every occurrence
std::string ToLower(std::string_view text);                                             // of the letters A to Z
std::string ToUpper(std::string_view text);
bool EqualsIgnoreCase(std::string_view a, std::string_view b);

} // namespace Engine
