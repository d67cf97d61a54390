/*
 * Times the loading of all static tables, with the parser made before the timed loop, and the
 * finding of one enemy's row by its key once the tables are there.
 */
#include "Game/Statics/EnemyData.h"
#include "Game/Statics/Parser.h"
#include <benchmark/benchmark.h>

using namespace Quorvel::Statics;

// All 56 tables, from file to row: 30 ms at most.
static void LoadTables(benchmark::State& state) {
    Helper::Init(std::make_unique<Parser>());
    for (auto _ : state) Helper::Load({});
}
BENCHMARK(LoadTables)->Unit(benchmark::kMillisecond)->Iterations(5);

static void FindRow(benchmark::State& state) {
    if (!DataBase::GetCount<EnemyData>()) Helper::Load({});
    for (auto _ : state) benchmark::DoNotOptimize(EnemyData::Get(EnemyData::CH6_SkullGoblin_Elite));
}
BENCHMARK(FindRow);
