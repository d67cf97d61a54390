/*
 * Turns the processor time of each run into beats and compares it with the figures in a text file.
 * ReportRuns() collects the lowest value for each name, and Warn() and Keep() work on what it has
 * gathered, so they have to come after the runs.
 */
#include "Benchmarks/Comparison.h"
#include <algorithm>
#include <cstdio>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <numeric>
#include <vector>

// Found from the place of the program itself, so the working directory does not matter.
static std::string File() { return std::filesystem::read_symlink("/proc/self/exe").parent_path() / "../Benchmarks/Figures.txt"; }
static std::map<std::string, double> ReadFigures() {
    std::map<std::string, double> figures;
    std::ifstream file(File());
    double beats;
    for (std::string name; file >> name >> beats;) figures[name] = beats;
    return figures;
}

static double Beat() { // seconds
    // Measured once per process. The least of nine tries is the one that other work on the machine
    // disturbed least.
    static const double quickest = [] {
        double least = 1;
        for (int i = 0; i < 9; ++i) {
            std::clock_t start = std::clock();
            std::vector<uint32_t> numbers(200'000);
            for (uint32_t seed = 1; uint32_t& number : numbers) number = seed = seed * 1664525 + 1013904223;
            std::ranges::sort(numbers);
            benchmark::DoNotOptimize(std::accumulate(numbers.begin(), numbers.end(), 0u));
            least = std::min(least, double(std::clock() - start) / CLOCKS_PER_SEC);
        }
        return least;
    }();
    return quickest;
}

void Comparison::ReportRuns(const std::vector<Run>& runs) {
    ConsoleReporter::ReportRuns(runs);
    for (const Run& run : runs) {
        if (run.run_type != Run::RT_Iteration || run.error_occurred) continue;
        double beats = run.cpu_accumulated_time / double(run.iterations) / Beat();
        auto [it, isNew] = _beats.emplace(run.benchmark_name(), beats);
        it->second = std::min(it->second, beats);
    }
}
void Comparison::Warn() const {
    auto before = ReadFigures();
    for (auto& [name, beats] : _beats)
        if (auto it = before.find(name); it != before.end() && beats > it->second * 1.2)
            std::printf("SLOWER than it was: %s by %.0f %%\n", name.c_str(), (beats / it->second - 1) * 100);
}
void Comparison::Keep() const {
    // Starts from the old figures, so that a run of a few benchmarks keeps those of the others.
    auto figures = ReadFigures();
    for (auto& [name, beats] : _beats) figures[name] = beats;
    std::ofstream file(File());
    for (auto& [name, beats] : figures) file << name << ' ' << beats << '\n';
}
