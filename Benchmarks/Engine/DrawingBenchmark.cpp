#include "Engine/Core/Frame.h"
#include "Engine/Core/Scene.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Platform/Window.h"
#include "Engine/Rendering/Renderer.h"
#include <benchmark/benchmark.h>

using namespace Engine;

// What the processor does for a picture. On a screen 36 pixels wide hardly anything is left to paint: that is the part before the painting.
static void DrawnFrame(benchmark::State& state) {
    Screen::SetSize(int(state.range(0)), int(state.range(0)) * 16 / 9);
    Scene::Load("View1");
    Window::OpenHidden();
    for (int i = 0; i < 5; ++i) {
        Window::DrawNextFrame(true);
        RunFrame();
    }
    for (auto _ : state) {
        Window::DrawNextFrame(true);
        RunFrame();
    }
    state.counters["draws"] = Renderer::Last().draws;
    state.counters["triangles"] = Renderer::Last().triangles;
    Shutdown();
    Window::Close();
}
BENCHMARK(DrawnFrame)->Arg(36)->Arg(720)->Unit(benchmark::kMillisecond);
