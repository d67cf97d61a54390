#include "Engine/Rendering/Pace.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Platform/Files.h"
#include "Engine/Rendering/Renderer.h"

namespace Engine {

static constexpr const char* Key = "PictureQuality";
static constexpr int LastStep = 7;
static int step = 0, frames = 0, slowFrames = 0;
static double time = 0;
static bool isOn = false;

void Pace::Use(int newStep) {
    step = Clamp(newStep, 0, LastStep);
    Renderer::Settings = {
        .hasClouds = step < 1,
        .hasVarnish = step < 2,
        .hasShadowMap = step < 6, // late, for its looks; a smaller picture saves more
        .samples = step < 3 ? 4 : 1,
        .pixels = step < 4   ? 720 * 1280
                  : step < 5 ? 540 * 960
                  : step < 7 ? 405 * 720
                             : 304 * 540,
    };
}

void Pace::Begin() {
    isOn = true;
    Use(Preferences::GetInt(Key) - 1);
}

void Pace::Tell(double seconds, double wanted) {
    if (!isOn) return;
    time += seconds;
    slowFrames += seconds > wanted * 1.25;
    if (++frames < 10 || time < 1) return;
    double behind = time / frames / wanted;
    bool isSlow = slowFrames > frames * 3 / 4; // not just held up once
    time = frames = slowFrames = 0;
    if (!isSlow || step == LastStep) return;
    Use(step + (behind > 3 ? 3 : behind > 1.8 ? 2 : 1));
    Preferences::SetInt(Key, step);
}

} // namespace Engine
