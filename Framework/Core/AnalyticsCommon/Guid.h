#pragma once
#include <random>
#include <string>

namespace Quorvel {

// A new identity, from the system's own chance: the game's would repeat with its seed.
inline std::string NewGuid() {
    static const char digits[] = "0123456789abcdef";
    std::random_device source;
    std::string guid = "xxxxxxxx-xxxx-4xxx-8xxx-xxxxxxxxxxxx";
    for (char& c : guid)
        if (c == 'x') c = digits[source() & 15];
    return guid;
}

} // namespace Quorvel
