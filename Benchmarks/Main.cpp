/*
 * Runs all registered benchmarks with frames of a fixed length and the assets already found, and
 * replaces the global operator new, so that CountAllocations() can tell how often it was called
 * since the start.
 */
#include "Benchmarks/Allocations.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Time.h"
#include "Engine/Platform/Launch.h"
#include <benchmark/benchmark.h>
#include <cstdlib>
#include <new>

static size_t allocations = 0;
size_t CountAllocations() { return allocations; }

void* operator new(size_t size) {
    ++allocations;
    if (void* place = std::malloc(size)) return place;
    throw std::bad_alloc();
}
void operator delete(void* place) noexcept { std::free(place); }
void operator delete(void* place, size_t) noexcept { std::free(place); }

int main(int argc, char** argv) {
    Engine::Time::UseFixedFrames(1 / 60.f);
    Engine::Launch::FindAssets();
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
}
