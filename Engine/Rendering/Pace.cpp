#include "Engine/Rendering/Pace.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Platform/Files.h"
#include "Engine/Rendering/Renderer.h"
#include <iterator>

namespace Engine {

static constexpr const char* Key = "PictureQuality";

// What saves the most comes first, what is missed the most last. Smooth edges are half of the work.
static constexpr Renderer::Quality Qualities[] = {
    {},
    {.samples = 0},
    {.samples = 0, .pixels = 540 * 960},
    {.samples = 0, .pixels = 405 * 720},
    {.hasClouds = false, .samples = 0, .pixels = 304 * 540},
};
static constexpr int LastStep = int(std::size(Qualities)) - 1;
static constexpr int CalmSeconds = 20; // before a better picture is tried

static int step = 0, frames = 0, slowFrames = 0, calmSeconds = 0;
static int tooMuch = -1;     // the best step that was tried and was too slow
static double time = 0;
static double loadBefore = 0; // with the better picture that was given up last second; 0: none was
static double helpless = 0;   // the load that a poorer picture did not lessen
static bool isOn = false, isTrying = false;

void Pace::Use(int newStep) {
    step = Clamp(newStep, 0, LastStep);
    Renderer::Settings = Qualities[step];
    Preferences::SetInt(Key, step);
    calmSeconds = 0;
}

void Pace::Begin() {
    isOn = true;
    Use(Preferences::GetInt(Key));
}

void Pace::Tell(double seconds, double wanted) {
    if (!isOn) return;
    time += seconds;
    slowFrames += seconds > wanted * 1.25;
    if (++frames < 10 || time < 1) return;
    double load = time / frames / wanted;
    bool isSlow = slowFrames > frames * 3 / 4; // not just held up once
    time = frames = slowFrames = 0;

    if (loadBefore > 0 && load > loadBefore * .9) helpless = load; // the processor is slow, or the system allows no more frames
    loadBefore = 0;
    if (!isSlow) helpless = 0;
    int furthest = load > 2 ? LastStep : LastStep - 1; // half as many frames look better than the coarsest picture
    bool canHelp = isSlow && load > helpless * 1.1 && step < furthest;
    if (std::exchange(isTrying, false) && canHelp) {
        tooMuch = step;
        return Use(step + 1);
    }
    if (canHelp) {
        loadBefore = load;
        return Use(std::min(step + (load > 3 ? 3 : load > 1.8 ? 2 : 1), furthest));
    }
    if (++calmSeconds < CalmSeconds || step - 1 <= tooMuch) return;
    isTrying = true;
    Use(step - 1);
}

} // namespace Engine
