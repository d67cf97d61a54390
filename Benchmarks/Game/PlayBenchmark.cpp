#include "Benchmarks/Allocations.h"
#include "Engine/Platform/Device.h"
#include "Engine/Platform/Launch.h"
#include "Game/Start.h"
#include <benchmark/benchmark.h>
#include <sys/wait.h>
#include <unistd.h>

using namespace Engine;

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
            _exit(write(ends[1], &value, sizeof value) != sizeof value);
        } else
            waitpid(child, nullptr, 0);
        double value = 0;
        if (read(ends[0], &value, sizeof value) == sizeof value) sum += value;
        close(ends[0]);
        close(ends[1]);
    }
    state.counters[figure] = sum / double(state.iterations());
}
static void UntilPlayable() {
    while (!Launch::IsPlayable() && Launch::Frame()) {}
}

static void StartOfTheGame(benchmark::State& state) {
    InOwnProcess(state, "seconds", [] {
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
        return (Device::ProcessorSeconds() - start) / 6;
    });
}
static void AllocationsInAQuietFrame(benchmark::State& state) {
    InOwnProcess(state, "count", [] {
        UntilPlayable();
        for (int i = 0; i < 600; ++i) Launch::Frame();
        size_t start = CountAllocations();
        for (int i = 0; i < 600; ++i) Launch::Frame();
        return double(CountAllocations() - start) / 600;
    });
}
static void MemoryAfterTenMinutes(benchmark::State& state) {
    InOwnProcess(state, "MiB", [] {
        for (int i = 0; i < 36'000; ++i) Launch::Frame();
        return Device::MostMemoryInUse();
    });
}

BENCHMARK(StartOfTheGame)->Iterations(5)->Unit(benchmark::kMillisecond);
BENCHMARK(FrameOfTheGame)->Iterations(3)->Unit(benchmark::kMillisecond);
BENCHMARK(AllocationsInAQuietFrame)->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK(MemoryAfterTenMinutes)->Iterations(1)->Unit(benchmark::kMillisecond);
