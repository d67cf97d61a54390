/*
 * Answers questions about the machine and this process from the system's own sources, and hands
 * browser, rumble and text input over to SDL. Most functions stand alone; only the heap figures
 * fall back on MemoryInUse where glibc is missing. With fixed frames neither browser nor motor is
 * touched. Quit merely sets a flag, which IsQuitting gives back.
 */
#include "Engine/Platform/Device.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Core/Time.h"
#include "Engine/Text/Text.h"
#include <SDL2/SDL.h>
#include <fstream>
#include <sys/resource.h>
#include <sys/utsname.h>
#include <unistd.h>
#ifdef __GLIBC__
#include <malloc.h>
#endif

namespace Engine {

static RunValue<bool> isQuitting = false;
int Device::ExitCode = 0;

std::string Device::Name() {
    char name[256] = "";
    // The last byte stays zero, so even a name that was cut off has an end.
    gethostname(name, sizeof name - 1);
    return name;
}
std::string Device::Model() {
    std::ifstream file("/sys/class/dmi/id/product_name");
    std::string model;
    std::getline(file, model);
    return model.empty() ? "Desktop" : model;
}
std::string Device::OperatingSystem() {
    utsname name{};
    uname(&name);
    return std::string(name.sysname) + " " + name.release;
}

Device::Heap Device::GetHeap() {
#ifdef __GLIBC__
    struct mallinfo2 heap = mallinfo2();
    // Large blocks that malloc maps by themselves lie outside the arena, so they are added to both
    // used and reserved.
    return {int64_t(heap.uordblks + heap.hblkhd), int64_t(heap.arena + heap.hblkhd), int64_t(heap.fordblks)};
#else
    auto all = int64_t(MemoryInUse() * (1 << 20)); // other libraries don't tell
    return {all, all, 0};
#endif
}
double Device::MemoryInUse() {
    std::ifstream file("/proc/self/statm");
    double all = 0, resident = 0;
    // The second number is the resident size, counted in pages.
    file >> all >> resident;
    return resident * double(sysconf(_SC_PAGESIZE)) / (1 << 20);
}
double Device::MostMemoryInUse() {
    rusage usage{};
    getrusage(RUSAGE_SELF, &usage);
    // Linux gives this in KiB.
    return double(usage.ru_maxrss) / 1024;
}
static double SecondsOf(clockid_t clock) {
    timespec time;
    clock_gettime(clock, &time);
    return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}
double Device::ProcessorSeconds() { return SecondsOf(CLOCK_PROCESS_CPUTIME_ID); }
double Device::ThreadSeconds() { return SecondsOf(CLOCK_THREAD_CPUTIME_ID); }

bool Device::OpenBrowser(const std::string& address) {
    std::string start = ToLower(std::string_view(address).substr(0, 8));
    if (!start.starts_with("http://") && !start.starts_with("https://")) return false;
    return Time::HasFixedFrames() || SDL_OpenURL(address.c_str()) == 0;
}

void Device::Vibrate(float strength, float seconds) {
    if (Time::HasFixedFrames()) return;
    // Opened at the first call and kept. If that fails, the null is kept too, and later calls do
    // nothing.
    static SDL_Haptic* const motor = [] {
        SDL_Haptic* found = SDL_InitSubSystem(SDL_INIT_HAPTIC) == 0 && SDL_NumHaptics() > 0 ? SDL_HapticOpen(0) : nullptr;
        return found && SDL_HapticRumbleInit(found) == 0 ? found : nullptr;
    }();
    if (motor) SDL_HapticRumblePlay(motor, strength, Uint32(seconds * 1000));
}

void Device::ShowKeyboard(bool isShown) { isShown ? SDL_StartTextInput() : SDL_StopTextInput(); }

void Device::Quit() { isQuitting = true; }
bool Device::IsQuitting() { return isQuitting; }

} // namespace Engine
