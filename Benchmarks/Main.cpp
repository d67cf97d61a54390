#include "Benchmarks/Allocations.h"
#include "Benchmarks/Comparison.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Time.h"
#include "Engine/Platform/Launch.h"
#include <cstdlib>
#include <new>
#include <string_view>

static size_t allocations = 0;
size_t CountAllocations() { return allocations; }

void* operator new(size_t size) {
    ++allocations;
    if (void* place = std::malloc(size)) return place;
    throw std::bad_alloc();
}
void operator delete(void* place) noexcept { std::free(place); }
void operator delete(void* place, size_t) noexcept { std::free(place); }

// Benchmarks [--keep] and the options of the library, such as --benchmark_filter=Frame
int main(int argc, char** argv) {
    bool isKept = argc > 1 && std::string_view(argv[1]) == "--keep";
    if (isKept) argv[1] = argv[0], ++argv, --argc;
    Engine::Time::UseFixedFrames(1 / 60.f);
    Engine::Launch::FindAssets();
    benchmark::Initialize(&argc, argv);
    Comparison comparison;
    benchmark::RunSpecifiedBenchmarks(&comparison);
    isKept ? comparison.Keep() : comparison.Warn();
}
