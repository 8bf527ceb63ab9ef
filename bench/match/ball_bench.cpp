// What it costs to know a ball's path, and to ask it. A frame of a match does both dozens of times.
#include <benchmark/benchmark.h>

#include "match/ball/ball_predictor.h"

namespace {

// A lofted kick over 40 m: it flies, bounces three times, hops and rolls out.
const XVector3 spot(-20, 0.11_x, 5), lofted(16, 9, 3);

void LoftedKick(benchmark::State& state) {
    BallPredictor path;
    for (auto _ : state) {
        path.Reset(spot);
        path.kick(lofted);
        benchmark::DoNotOptimize(path.getEndPos());
    }
    state.counters["segments"] = path.count;
}
BENCHMARK(LoftedKick);

void GroundPass(benchmark::State& state) {
    BallPredictor path;
    for (auto _ : state) {
        path.Reset(spot);
        path.kick({16, 0, 3});
        benchmark::DoNotOptimize(path.getEndPos());
    }
}
BENCHMARK(GroundPass);

void PositionAtATime(benchmark::State& state) {
    BallPredictor path;
    path.Reset(spot);
    path.kick(lofted);
    const XNumber end = path.GetDuration();
    XNumber t = 0;
    for (auto _ : state) {
        benchmark::DoNotOptimize(path.GetPredictPos(t));
        t = t > end ? 0 : t + 0.05_x;
    }
}
BENCHMARK(PositionAtATime);

void NearestPointOfThePath(benchmark::State& state) {
    BallPredictor path;
    path.Reset(spot);
    path.kick(lofted);
    const bool isKnown = state.range(0);
    XNumber x = -20;
    for (auto _ : state) {
        benchmark::DoNotOptimize(path.GetVerticalPos({x, 12}));
        x = x > 20 ? -20 : x + 1;
        if (!isKnown && x == -20) path.cheatAngle(0, path.GetEquation(0));
    }
}
BENCHMARK(NearestPointOfThePath)->ArgName("known")->Arg(0)->Arg(1);

}  // namespace
