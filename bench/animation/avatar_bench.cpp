// What the bodies of a match cost in each logic frame, and which step of it costs how much.
#include <benchmark/benchmark.h>

#include "animation/free_body.h"
#include "animation/test_motions.h"
#include "core/crc.h"

namespace {

/// A footballer in the middle of a match: he runs between two gaits, changes his speed and watches the ball.
struct Runner : FreeBody {
    explicit Runner(int id) : FreeBody(sampleSet(), id) {
        avatar.Play(CRCHelper::CRC32("Base.RunWithoutBall"), 0);
        for (int i = 0; i < 10; ++i) run();
    }
    void run() {
        beforeFrame();
        frame();
    }
    void beforeFrame() {
        const XNumber faster = XNumber::create_row((time.raw + avatar.id * 700) % 4000);
        avatar.SetParam(int(QAVParameter::MoveSpeed), 3 + faster);
        avatar.LookAtTarget({10, 0, 20});
    }
};

void OneBody(benchmark::State& state) {
    Runner runner(3);
    for (auto _ : state) runner.run();
}
BENCHMARK(OneBody);

void TwentyFiveBodies(benchmark::State& state) {
    std::vector<std::unique_ptr<Runner>> everybody;
    for (int i = 0; i < 25; ++i) everybody.push_back(std::make_unique<Runner>(i));
    for (auto _ : state) for (const auto& runner : everybody) runner->run();
}
BENCHMARK(TwentyFiveBodies)->Unit(benchmark::kMicrosecond);

/// One step again and again, for a body that is otherwise at rest.
template <class Step> void step(benchmark::State& state, Step step) {
    Runner runner(3);
    for (auto _ : state) {
        step(runner.avatar);
        benchmark::ClobberMemory();
    }
}
#define STEP(name, ...) BENCHMARK_CAPTURE(step, name, [](QAVAvatar& avatar) { __VA_ARGS__; })
STEP(blendWeights, avatar.SetParam(0, avatar.GetParam(0) + 1 - avatar.GetParam(0) / 4); avatar.UpdateBlendWeight());
STEP(extraData, avatar.UpdateExtraData());
STEP(motion, avatar.UpdateMotion(SyncSetting::interval));
STEP(boneLimit, avatar.UpdateBoneLimit());
STEP(position, avatar.UpdatePosition());
STEP(inverseKinematics, avatar.UpdatePosition(); avatar.UpdateIK(0));

}  // namespace
