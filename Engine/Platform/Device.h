#pragma once
#include <string>
#include <string_view>

namespace Engine {

// The machine on which the game runs, and what of it the game may use.
class Device {
public:
    static constexpr std::string_view ProductName = "Sornet", AppVersion = "0.1.0", BundleId = "com.quorvel.sornet";

    static std::string Name();
    static std::string Model();
    static std::string OperatingSystem();
    static bool IsAndroid() { return true; } // the desktop answers as the phone does
    struct Heap {
        int64_t used, reserved, free; // bytes
    };
    static Heap GetHeap();
    static double MemoryInUse();                         // MiB
    static double MostMemoryInUse();                     // since the start
    static double ProcessorSeconds();                    // of all threads since the start
    static double ThreadSeconds();                       // of the one that asks
    static bool OpenBrowser(const std::string& address); // http and https only; a headless run opens none
    static void Vibrate(float strength, float seconds);  // strength 0 to 1; where there is a motor
    static void ShowKeyboard(bool isShown);              // on the glass, where there is no other
    static void Quit();                                  // after this frame
    static bool IsQuitting();
    static int ExitCode;
};

} // namespace Engine
