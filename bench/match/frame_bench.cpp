// What a logic frame costs: time, and memory that it takes from the heap, which should be none. Phones have 50 ms for it
// and for all pictures of that time, and must run many at once to catch up.
#include <benchmark/benchmark.h>

#include "game/match/difference.h"
#include "game/match/set_up.h"
#include "game/play/errand.h"
#include "game/play/played_match.h"
#include "match/allocations.h"
#include "match/player/player.h"

namespace {

/// Two full sides who run about, after the first seconds.
std::unique_ptr<PlayedMatch> busyMatch() {
    startMatchModules();
    auto played = std::make_unique<PlayedMatch>(readSetUp("derby"));
    if (!played->match.CurrentState()) played->openPlay();
    for (int frame = 0; frame < 200; ++frame) played->step();
    return played;
}

void runAbout(PlayedMatch& played) {
    const RunningMatch running(played.match);
    const int now = played.match.FrameIndex;
    if (now % 200 == 0)
        for (Player* player : played.match.playerList)
            sendTo(*player, {(now / 10 + player->Index * 7) % 80 - 40, (now / 7 + player->Index * 11) % 50 - 25});
    if (now % 100 == 0) played.kick({now % 8 - 4, 5, now % 7 - 3}, XVector3());
}

void LogicFrame(benchmark::State& state) {
    const auto played = busyMatch();
    size_t taken = 0;
    for (auto _ : state) {
        runAbout(*played);
        const size_t before = allocations;
        played->step();
        taken += allocations - before;
    }
    state.counters["allocations"] = benchmark::Counter(double(taken), benchmark::Counter::kAvgIterations);
}
BENCHMARK(LogicFrame)->Unit(benchmark::kMicrosecond);

void HashOfAllRecords(benchmark::State& state) {
    const auto played = busyMatch();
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
