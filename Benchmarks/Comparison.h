#pragma once
#include <benchmark/benchmark.h>
#include <map>
#include <string>

// Prints the figures, and beside them what they were when somebody last kept them (Benchmarks/Figures.txt). They are told in beats, the time
// that a fixed piece of work takes, so that figures of two machines can be compared.
class Comparison : public benchmark::ConsoleReporter {
public:
    void ReportRuns(const std::vector<Run>& runs) override;
    void Warn() const; // of all that takes a fifth longer than it did
    void Keep() const;

private:
    std::map<std::string, double> _beats; // the quickest of all repetitions
};
