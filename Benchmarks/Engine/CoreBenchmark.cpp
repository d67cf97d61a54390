/*
 * Times frames over 10,000 components that update, wake a routine or sleep in one, and also the
 * making and destroying of objects, the formatting of text and the parsing of JSON. The first
 * three share RunFrames(), which differs only in what its callback does to each new Walker, and
 * which reports the allocations per frame beside the time.
 */
#include "Benchmarks/Allocations.h"
#include "Engine/Core/Frame.h"
#include "Engine/Core/Scene.h"
#include "Engine/Text/Format.h"
#include "Engine/Text/Json.h"
#include <benchmark/benchmark.h>

using namespace Engine;

namespace {

class Walker : public Component {
public:
    float way = 0;
    void Update() override { way += Time::DeltaTime(); }
    Routine Co_Wake() {
        // Resumed once in each frame, so this measures the cost of waking.
        while (true) {
            way += 1;
            co_await NextFrame();
        }
    }
    // A wait of 1e9 seconds outlasts any run, so the routine only has to be kept, never resumed.
    Routine Co_Sleep() { co_await Seconds(1e9); }
};

// Frames of a scene with 10,000 such objects. A quiet frame allocates nothing.
template<class Prepare> void RunFrames(benchmark::State& state, Prepare prepare) {
    for (int i = 0; i < 10'000; ++i) prepare(SceneObject::Create("walker")->AddComponent<Walker>());
    // What the first frames allocate, such as for lists that still grow, should not count against
    // a quiet frame.
    for (int i = 0; i < 3; ++i) RunFrame();
    size_t before = CountAllocations();
    for (auto _ : state) RunFrame();
    state.counters["allocations"] = double(CountAllocations() - before) / double(state.iterations());
    Shutdown();
}

} // namespace

static void Updates(benchmark::State& state) {
    RunFrames(state, [](Walker*) {});
}
static void WakingRoutines(benchmark::State& state) {
    RunFrames(state, [](Walker* walker) { walker->StartRoutine(walker->Co_Wake()); });
}
static void SleepingRoutines(benchmark::State& state) {
    RunFrames(state, [](Walker* walker) { walker->StartRoutine(walker->Co_Sleep()); });
}
static void CreateAndDestroy(benchmark::State& state) {
    for (auto _ : state) {
        // The frame belongs to the measured time, so that work put off until a frame counts as
        // well.
        for (int i = 0; i < 10'000; ++i) Destroy(SceneObject::Create("walker")->AddComponent<Walker>()->GetObject());
        RunFrame();
    }
    Shutdown();
}
static void FormatAmount(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(Format("{0:#,###0} of {1:f2}%", 1234567, 12.345f));
}
static void ParseJson(benchmark::State& state) { // 1,000 rows of 20 columns
    std::string text = "[";
    for (int row = 0; row < 1000; ++row) {
        // The comma goes before each row but the first, since JSON allows none after the last.
        text += row ? ",{" : "{";
        for (int column = 0; column < 20; ++column) text += Format("{0}\"Column{1}\": {2}", column ? ", " : "", column, row * column);
        text += "}";
    }
    text += "]";
    for (auto _ : state) benchmark::DoNotOptimize(Json::Parse(text));
}

BENCHMARK(Updates)->Unit(benchmark::kMillisecond);
BENCHMARK(WakingRoutines)->Unit(benchmark::kMillisecond);
BENCHMARK(SleepingRoutines)->Unit(benchmark::kMillisecond);
BENCHMARK(CreateAndDestroy)->Unit(benchmark::kMillisecond);
BENCHMARK(FormatAmount)->Unit(benchmark::kMicrosecond);
BENCHMARK(ParseJson)->Unit(benchmark::kMillisecond);
