// What a logic frame costs: time, and memory that it takes from the heap, which should be none. Phones have 50 ms for it
// and for all pictures of that time, and must run many at once to catch up.
#include <benchmark/benchmark.h>

#include "match/allocations.h"
#include "match/checks/difference.h"
#include "match/headless/played_match.h"
#include "match/kinds/set_up.h"

namespace {

/// The 90 minutes last so long that no run of the benchmark sees their end.
std::unique_ptr<PlayedMatch> longMatch() {
    startMatchModules();
    MatchInfo setUp = readSetUp("derby");
    setUp.wholeTime = 5400;
    return std::make_unique<PlayedMatch>(std::move(setUp));
}

void LogicFrame(benchmark::State& state) {
    const auto played = longMatch();
    size_t taken = 0;
    for (auto _ : state) {
        const size_t before = allocations;
        played->step();
        taken += allocations - before;
    }
    state.counters["allocations"] = benchmark::Counter(double(taken), benchmark::Counter::kAvgIterations);
}
BENCHMARK(LogicFrame)->Unit(benchmark::kMicrosecond);

void HashOfAllRecords(benchmark::State& state) {
    const auto played = longMatch();
    MatchHash hash;
    for (auto _ : state) benchmark::DoNotOptimize(hash(played->match));
}
BENCHMARK(HashOfAllRecords)->Unit(benchmark::kMicrosecond);

void MakeAndRelease(benchmark::State& state) {
    startMatchModules();
    const MatchInfo setUp = readSetUp("derby");
    for (auto _ : state) PlayedMatch played(setUp);
}
BENCHMARK(MakeAndRelease)->Unit(benchmark::kMicrosecond);

}  // namespace
