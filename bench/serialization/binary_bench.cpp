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
    // The number of the team wraps beyond 32767; the flag is true for even frames.
    for (int i = 0; i < int(list.size()); ++i) list[size_t(i)] = {i, i, i % 2 == 0, int16_t(i), {i, i, i}};
    return list;
}

/// Like a table's row: texts and lists between the numbers.
struct Row {
    int id = 0;
    std::string name;
    XNumber speed, height;
    std::vector<int> steps;
    bool isLeft = false;
    XVector2 place;
    static constexpr bool storedAsValue = true;
    FIELDS(Row, id, name, speed, height, steps, isLeft, place)
};

std::vector<Row> rows() {
    std::vector<Row> list(100'000);
    // Row 7 is {7, "row 7", 7, 1, {7, 2, 3}, true, {1, 2}}. The names stay short, at most nine
    // characters, and the lists have three numbers.
    for (int i = 0; i < int(list.size()); ++i) list[size_t(i)] = {i, "row " + std::to_string(i), i, 1, {i, 2, 3}, true, {1, 2}};
    return list;
}

template <class T> std::vector<uint8_t> storedBytes(const std::vector<T>& list) {
    Writer out;
    write(out, list);
    return {out.bytes().begin(), out.bytes().end()};
}

// The function that makes the records is the template argument, so one body serves both kinds of
// record. Making and storing them happens before the timed loop.
template <auto make> void copyBytes(benchmark::State& state) {
    const auto bytes = storedBytes(make());
    std::vector<uint8_t> copy(bytes.size());
    for (auto _ : state) {
        std::memcpy(copy.data(), bytes.data(), bytes.size());
        benchmark::DoNotOptimize(copy.data());
        benchmark::ClobberMemory();
    }
}

template <auto make> void writeRecords(benchmark::State& state) {
    const auto list = make();
    Writer out;
    for (auto _ : state) {
        // Starts the output afresh, so that a round writes one list and not a growing pile.
        out.clear();
        write(out, list);
        benchmark::ClobberMemory();
    }
}

template <auto make> void readRecords(benchmark::State& state) {
    const auto bytes = storedBytes(make());
    // Starts out full with the same records, so even the first round reads into elements whose
    // texts and lists exist already, rather than growing an empty list.
    auto list = make();
    for (auto _ : state) {
        Reader in(bytes);
        read(in, list);
        benchmark::ClobberMemory();
    }
}

// The plain copy is the yardstick for the two lines after it, which handle the same records.
BENCHMARK(copyBytes<moments>);
BENCHMARK(writeRecords<moments>);
BENCHMARK(readRecords<moments>);
BENCHMARK(copyBytes<rows>);
BENCHMARK(writeRecords<rows>);
BENCHMARK(readRecords<rows>);

}  // namespace
