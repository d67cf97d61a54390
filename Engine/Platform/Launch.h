#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace Engine {

// How a run of the game is asked for, by ./play or by a test.
struct LaunchOptions {
    struct Shot {
        std::string file;
        double at;
    };
    bool isHeadless = false, isDevelopment = false;
    std::optional<double> seconds; // of unscaled time, then it quits
    std::optional<uint64_t> seed;
    std::string dataFolder; // none: the player's own, or a temporary one for a headless run
    std::string scene;      // none: the game's start; "Views:OptionView" is a part of one
    std::string touchFile;
    std::string logLevel; // info, warning, error or none
    std::vector<Shot> shots;
    int width = 720, height = 1280;

    static const char* const Help;
    static bool Read(int argc, char** argv, LaunchOptions& options, std::string& error);
};

// One run of the game: Begin, Frame until it is false, End. What is wrong with the options comes back as one clear sentence.
class Launch {
public:
    // `start` makes the first scene, or the one with the given name.
    static bool Begin(const LaunchOptions& options, void (*start)(const std::string& scene), std::string& error);
    static bool Frame();
    static std::string End(); // the run in figures: frames=3600 game=60.0 ...
    static void Leave();      // all of End but the figures, and the drawing context stays

    static int Main(int argc, char** argv, void (*start)(const std::string& scene)); // all of it, for `main`
    static bool IsDevelopment();                  // --dev
    static std::string ScenePart();               // what stands behind the colon: --scene Views:OptionView
    static void SetPlayable();                    // the player can play from now on: what it took is told as `load`
    static bool IsPlayable();                     // that was said
    static bool Picture(const std::string& file); // runs a frame and saves it, also without a window
    static void FindAssets();                     // those of the game, and beside it, when they are there, those of its tests
};

} // namespace Engine
