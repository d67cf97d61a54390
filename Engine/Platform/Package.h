#pragma once
#include <string>
#include <vector>

namespace Engine {

// The door through which all assets come: here folders, on a phone its package. Any thread may ask; nothing is logged.
class Package {
public:
    static bool Has(const std::string& file);
    static bool Read(const std::string& file, std::string& content);
    static std::vector<std::string> List(const std::string& folder); // all files below it
};

} // namespace Engine
