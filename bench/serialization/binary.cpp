// How fast records are written and read, beside a plain copy of the same bytes.
#include <benchmark/benchmark.h>

#include "serialization/binary.h"
#include "serialization/values.h"

namespace {

struct Moment {
    int frame = 0;
    XNumber time;
    bool isGoal = false;
    int16_t team = 0;
    XVector3 ball;
    FIELDS(Moment, frame, time, isGoal, team, ball)
};

std::vector<Moment> moments() {
    std::vector<Moment> list(100'000);
    // From frame 32768 on, the team no longer fits 16 bits and wraps to -32768, so negative values
    // are stored too.
    for (int i = 0; i < int(list.size()); ++i) list[size_t(i)] = {i, i, i % 2 == 0, int16_t(i), {i, i, i}};
    return list;
}

std::vector<uint8_t> storedMoments() {
    Writer out;
    write(out, moments());
    // Copied into a vector of its own, because the writer ends with this function.
    return {out.bytes().begin(), out.bytes().end()};
}

void copyBytes(benchmark::State& state) {
    const auto bytes = storedMoments();
    std::vector<uint8_t> copy(bytes.size());
    for (auto _ : state) {
        std::memcpy(copy.data(), bytes.data(), bytes.size());
        benchmark::DoNotOptimize(copy.data());
        // Makes the compiler treat the copied memory as read, so that it cannot drop the copy.
        benchmark::ClobberMemory();
    }
}
BENCHMARK(copyBytes);

void writeRecords(benchmark::State& state) {
    const auto list = moments();
    Writer out;
    for (auto _ : state) {
        // Without this, the records of one round would pile up behind those of the last.
        out.clear();
        write(out, list);
        benchmark::ClobberMemory();
    }
}
BENCHMARK(writeRecords);

void readRecords(benchmark::State& state) {
    const auto bytes = storedMoments();
    // Kept outside the loop: the first round fills an empty list, later ones read into a list that
    // is full already.
    std::vector<Moment> list;
    for (auto _ : state) {
        Reader in(bytes);
        read(in, list);
        benchmark::ClobberMemory();
    }
}
BENCHMARK(readRecords);

}  // namespace
