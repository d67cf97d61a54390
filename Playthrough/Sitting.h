#pragma once
#include <cstdint>
#include <functional>
#include <string>

// One run of the game, without a window. The game can start only once in a process, so each has its own.
class Sitting {
public:
    static int Apart(const std::function<int()>& sitting);                    // what it returns, or how it was ended
    static void Together(int number, const std::function<int(int)>& sitting); // so many at the same time
    static bool Begin(const std::string& folder, int64_t seed, const std::string& pictures = {});
    static void End();
};
