// A whole stadium with 22 players at 1334 x 750, drawn by the machine's driver: by software where there is no card.
// The processor's time counts all threads, so it means something on a busy machine too.
#include <benchmark/benchmark.h>

#include "engine/backends/backends.h"
#include "engine/engine.h"
#include "engine/shown.h"

static void matchPicture(benchmark::State& state) {
    engine::readAssetsFrom("data");
    engine::Engine game({.mode = engine::Mode::offscreen}, engine::openOffscreen());
    engine::loadScene("match");
    engine::mainCamera()->lens.samples = static_cast<int>(state.range(0));
    engine::quality().shadows = static_cast<engine::Shadow>(state.range(1));
    const auto draw = [&] {
        game.frame();
        benchmark::DoNotOptimize(game.painter()->read(nullptr, {0, 0, 1, 1}));             // waits until it is drawn
    };
    draw();                                              // prepares what the others use
    for (auto _ : state) draw();
    state.counters["calls"] = game.counts().calls;
    state.counters["triangles"] = game.counts().triangles;
}
BENCHMARK(matchPicture)->ArgNames({"samples", "shadows"})->ArgsProduct({{1, 4}, {0, 2}})
    ->MeasureProcessCPUTime()->UseRealTime()->Unit(benchmark::kMillisecond);
