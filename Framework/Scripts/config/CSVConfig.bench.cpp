/*
 * Times the reading of all design tables, starting a fresh game untimed before each pass, since
 * tables already made are handed back unread.
 */
#include "Tests/Budget.h"
#include "config/CSVConfig.h"

static void LoadTables(benchmark::State& state) {
    for (auto _ : state) {
        state.PauseTiming();
        Core::BeginFreshGame();
        state.ResumeTiming();
        benchmark::DoNotOptimize(BaseConfig::AllInstances());
    }
}
static const Budget loading{"every design table loaded", {.work = LoadTables, .seconds = 0.03}};
