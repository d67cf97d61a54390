/*
 * Measures the whole game: processor time until it can be played, time per frame, allocations,
 * memory, and the share of drawing that is left after a change. Each benchmark hands a function to
 * InOwnProcess(), which forks, starts the game in the child, runs the function there and gets one
 * number back through a pipe. So no run inherits the state of another. The figure to read is the
 * counter, as the time that the library prints belongs to the parent, which mostly waits.
 */
#include "Benchmarks/Allocations.h"
#include "Engine/Core/Frame.h"
#include "Engine/Platform/Device.h"
#include "Engine/Platform/Launch.h"
#include "Engine/Platform/Window.h"
#include "Engine/Rendering/Renderer.h"
#include "Game/Ability/AbilityPopupView.h"
#include "Game/Battle/ObjectPool/EnemyPoolManager.h"
#include "Game/Battle/Player.h"
#include "Game/Chest/ChestManagementView.h"
#include "Game/Chest/ChestManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/InAppShop/InAppShopView.h"
#include "Game/Start.h"
#include "Game/Statics/EnemyData.h"
#include "Game/Weapon/WeaponManagementView.h"
#include <benchmark/benchmark.h>
#include <chrono>
#include <cstdlib>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

using namespace Vantrel;

// What the player feels of the whole game. Each run is a process of its own, as a start is.
template<class Measure> static void InOwnProcess(benchmark::State& state, const char* figure, Measure measure) {
    double sum = 0;
    for (auto _ : state) {
        int ends[2];
        if (pipe(ends)) return state.SkipWithError("no pipe");
        if (pid_t child = fork(); child == 0) {
            LaunchOptions options;
            options.isHeadless = true;
            options.scene = "DivadaVadad";
            std::string error;
            double value = Launch::Begin(options, &Vantrel::StartGame, error) ? measure() : 0;
            Launch::Leave();
            // Leaves without the exit handlers and output buffers that the child has inherited
            // from the parent. The one number fits into the pipe's buffer, so the child can write
            // it while the parent is still waiting for its end.
            _exit(write(ends[1], &value, sizeof value) != sizeof value);
        } else
            waitpid(child, nullptr, 0);
        double value = 0;
        if (read(ends[0], &value, sizeof value) == sizeof value) sum += value;
        close(ends[0]);
        close(ends[1]);
    }
    // The mean over all processes, as each iteration is one of them.
    state.counters[figure] = sum / double(state.iterations());
}
static void UntilPlayable() {
    // Also ends when Frame() returns false.
    while (!Launch::IsPlayable() && Launch::Frame()) {
    }
}

static void StartOfTheGame(benchmark::State& state) {
    InOwnProcess(state, "seconds", [] {
        // Launch::Begin has returned by now, so this covers the frames that follow it until the
        // game can be played.
        double start = Device::ProcessorSeconds();
        UntilPlayable();
        return Device::ProcessorSeconds() - start;
    });
}
static void FrameOfTheGame(benchmark::State& state) {
    InOwnProcess(state, "ms", [] {
        UntilPlayable();
        double start = Device::ProcessorSeconds();
        for (int i = 0; i < 6000; ++i) Launch::Frame();
        // Seconds times 1,000 for milliseconds, divided by 6,000 frames: 12 seconds would be 2 ms
        // a frame.
        return (Device::ProcessorSeconds() - start) / 6;
    });
}
// All awake, around the hero and after him
static void FrameWithEnemies(benchmark::State& state) {
    InOwnProcess(state, "ms", [count = int(state.range(0))] {
        UntilPlayable();
        Player* hero = Player::Instance();
        // Otherwise the crowd could kill him in the middle of the measurement.
        hero->SetInvincible(true);
        for (int i = 0; i < count; ++i) {
            Enemy* enemy = EnemyPoolManager::Get(EnemyData::CH1_Slime_2);
            // Turning by 2.4 radians, about the golden angle, and taking the root of the share
            // spreads the enemies evenly over a disc. Of 200, the 50th stands at 8 * sqrt(50 /
            // 200) = 4 and the last at 8.
            float angle = float(i) * 2.4f, distance = 8 * std::sqrt(float(i + 1) / float(count));
            enemy->GetObject()->SetPosition(hero->CurPosition() + Vector3(std::sin(angle), 0, std::cos(angle)) * distance);
            enemy->SetHome(nullptr, enemy->GetObject()->Position(), 2, {});
            enemy->ResetAndAlive({});
            enemy->ChangeState(E_EnemyState::Chase);
        }
        // A second for the enemies to get going before the clock starts.
        for (int i = 0; i < 60; ++i) Launch::Frame();
        double start = Device::ProcessorSeconds();
        for (int i = 0; i < 600; ++i) Launch::Frame();
        // As above: times 1,000, divided by 600 frames.
        return (Device::ProcessorSeconds() - start) / 0.6;
    });
}
static void AllocationsInAQuietFrame(benchmark::State& state) {
    InOwnProcess(state, "count", [] {
        UntilPlayable();
        // Ten seconds of play first, so that pools and lists have grown to their size before the
        // counting starts.
        for (int i = 0; i < 600; ++i) Launch::Frame();
        size_t start = CountAllocations();
        for (int i = 0; i < 600; ++i) Launch::Frame();
        return double(CountAllocations() - start) / 600;
    });
}
static void MemoryAfterTenMinutes(benchmark::State& state) {
    InOwnProcess(state, "MiB", [] {
        // Ten minutes at 60 frames a second. The start is part of it, since the peak may lie
        // there.
        for (int i = 0; i < 36'000; ++i) Launch::Frame();
        return Device::MostMemoryInUse();
    });
}

static void DrawFrames(int count) {
    while (count-- > 0) {
        Window::DrawNextFrame(true);
        RunFrame();
    }
}
// Of a picture with nothing left out. The processor draws here, so its seconds tell the work of all.
static void ShareOfThePicture(benchmark::State& state, void (*change)()) {
    InOwnProcess(state, "share", [change] {
        UntilPlayable();
        Window::OpenHidden();
        auto measure = [] {
            // These frames are not timed, so that what a change sets off at first, such as the
            // opening of a view, stays out of the share.
            DrawFrames(60);
            double start = Device::ProcessorSeconds();
            DrawFrames(60);
            return Device::ProcessorSeconds() - start;
        };
        double whole = measure();
        change();
        // If 60 frames took 1.2 seconds before the change and 0.9 after it, the share is 0.75.
        return measure() / whole;
    });
}
// While all large screens are opened for the first time. The graphics library takes all that it is given and paints nothing: what is left
// is the game's own work, since phones do not paint with the processor.
static void LongestFrameWithScreens(benchmark::State& state) {
    InOwnProcess(state, "ms", [] {
        // Has to be set before the window opens, as Mesa reads it when it sets up its driver. It
        // holds for this child process only.
        setenv("GALLIUM_NOOP", "1", true);
        UntilPlayable();
        Window::OpenHidden();
        for (int i = 0; i < 300; ++i) {
            DrawFrames(1);
            std::this_thread::sleep_for(std::chrono::milliseconds(2)); // in which another thread reads the sheets
        }
        double longest = 0;
        // The plus turns each lambda into a plain function pointer. Without it each would have a
        // type of its own and they could not stand in one list.
        for (void (*show)() :
             {+[] { ViewManager::ShowView<WeaponManagementView>(); }, +[] { ViewManager::ShowView<AbilityPopupView>(nullptr, {0}); },
              +[] { ViewManager::ShowView<InAppShopView>(); },
              +[] { ViewManager::ShowView<ChestManagementView>(nullptr, {ChestManager::OwnChestList()}); }}) {
            // Read before show(), so that the first frame includes the work of opening the view.
            double start = Device::ThreadSeconds();
            show();
            for (int i = 0; i < 60; ++i) {
                DrawFrames(1);
                longest = std::max(longest, Device::ThreadSeconds() - start);
                start = Device::ThreadSeconds();
            }
            // The next screen is to be measured without this one behind it.
            ViewManager::HideAll();
        }
        return longest * 1000;
    });
}

// The iterations are fixed, because each one starts the game anew and the library would otherwise
// choose their number by itself.
BENCHMARK(StartOfTheGame)->Iterations(5)->Unit(benchmark::kMillisecond);
BENCHMARK(FrameOfTheGame)->Iterations(3)->Unit(benchmark::kMillisecond);
BENCHMARK(FrameWithEnemies)->Arg(50)->Arg(200)->Arg(800)->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK(AllocationsInAQuietFrame)->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK(MemoryAfterTenMinutes)->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(ShareOfThePicture, WithoutSmoothEdges, [] { Renderer::Settings.samples = 0; })->Iterations(1);
BENCHMARK_CAPTURE(ShareOfThePicture, BehindTheShop, [] { ViewManager::ShowView<InAppShopView>(); })->Iterations(1);
BENCHMARK_CAPTURE(ShareOfThePicture, BehindTheAbilities, [] { ViewManager::ShowView<AbilityPopupView>(nullptr, {0}); })->Iterations(1);
BENCHMARK(LongestFrameWithScreens)->Iterations(1)->Unit(benchmark::kMillisecond);
