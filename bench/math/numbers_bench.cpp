// What the arithmetic of a match costs beside the same operations in double. Both take turns in one run, so that a
// busy machine slows them alike: read the column "ratio".

#include <benchmark/benchmark.h>

#include <array>
#include <chrono>
#include <cmath>
#include <numbers>

#include "math/random.h"
#include "math/rotations.h"

namespace {

// Plain double counterparts of the fixed-point types; w is the scalar part of the rotation.
struct Vector { double x, y, z; };
struct Rotation { double x, y, z, w; };

// raw counts steps of 1/1024, so raw 1536 becomes 1.5.
double toDouble(XNumber n) { return n.raw / 1024.0; }
Vector toDouble(XVector3 v) { return {toDouble(v.x), toDouble(v.y), toDouble(v.z)}; }
Rotation toDouble(XQuaternion q) { return {toDouble(q.x), toDouble(q.y), toDouble(q.z), toDouble(q.w)}; }

double length(Vector v) { return std::sqrt(v.x * v.x + v.y * v.y + v.z * v.z); }
Vector normalized(Vector v) {
    const double size = length(v);
    return {v.x / size, v.y / size, v.z / size};
}
// Hamilton product: the result turns by b first, then by a. It is scaled back to length 1, so its
// time includes a square root and four divisions.
Rotation multiply(Rotation a, Rotation b) {
    const Rotation r{a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y, a.w * b.y + a.y * b.w + a.z * b.x - a.x * b.z,
                     a.w * b.z + a.z * b.w + a.x * b.y - a.y * b.x, a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z};
    const double size = std::sqrt(r.x * r.x + r.y * r.y + r.z * r.z + r.w * r.w);
    return {r.x / size, r.y / size, r.z / size, r.w / size};
}
// Needs q of length 1. With t = 2 (q × v) the result is v + w t + q × t. A quarter turn about y, q
// = (0, 0.707, 0, 0.707), takes (1, 0, 0) through t = (0, 0, -1.414) to (0, 0, -1).
Vector rotate(Rotation q, Vector v) {
    const double x = 2 * (q.y * v.z - q.z * v.y), y = 2 * (q.z * v.x - q.x * v.z), z = 2 * (q.x * v.y - q.y * v.x);
    return {v.x + q.w * x + q.y * z - q.z * y, v.y + q.w * y + q.z * x - q.x * z, v.z + q.w * z + q.x * y - q.y * x};
}

constexpr int count = 1024;
struct Samples {                                         // positions on the pitch and turns about any axis
    std::array<XVector3, count> fixedVectors;
    std::array<XQuaternion, count> fixedRotations;
    std::array<Vector, count> vectors;
    std::array<Rotation, count> rotations;

    Samples() {
        for (int i = 0; i < count; ++i) {
            const XNumber x = XRandom::Range(-52_x, 52_x);
            // Starting at 0.1 keeps y off zero: it is the divisor in `quotient`, and it gives the
            // vector a length, which the axis below and `normalized` need.
            const XNumber y = XRandom::Range(0.1_x, 10_x);
            const XNumber z = XRandom::Range(-34_x, 34_x);
            const XNumber angle = XRandom::Range(-180_x, 180_x);
            // The double is converted from the fixed value, not drawn again, so both sides work on
            // the same numbers.
            vectors[i] = toDouble(fixedVectors[i] = {x, y, z});
            rotations[i] = toDouble(fixedRotations[i] = XQuaternion::AngleAxis(angle, fixedVectors[i]));
        }
    }
};
const Samples& samples() {
    // Built at the first call, before that benchmark's timed loop, and then shared by the others.
    static const Samples all;
    return all;
}

double secondsFor(auto operation) {
    const auto start = std::chrono::steady_clock::now();
    // j is the next sample and wraps round: 1023 is paired with 0. Reading the clock around the
    // whole round spreads its cost over 1024 operations.
    for (int i = 0; i < count; ++i) benchmark::DoNotOptimize(operation(i, (i + 1) % count));
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

/// Both operations take the indices of two samples.
void compare(benchmark::State& state, auto fixed, auto inDouble) {
    double fixedTime = 0, doubleTime = 0;
    for (auto _ : state) {
        fixedTime += secondsFor(fixed);
        doubleTime += secondsFor(inDouble);
    }
    const double operations = static_cast<double>(state.iterations()) * count;
    // Seconds to nanoseconds per operation: 0.002 s for 1000 rounds, or 1,024,000 operations, is
    // about 1.95 ns.
    state.counters["fixed_ns"] = fixedTime / operations * 1e9;
    state.counters["double_ns"] = doubleTime / operations * 1e9;
    // Above 1, fixed point is the slower one.
    state.counters["ratio"] = fixedTime / doubleTime;
}

// The binding follows the order of the members in Samples: capitals are fixed point, small letters
// double. Reordering those members would swap the meanings.
#define COMPARE(name, fixed, inDouble)                                                                  \
    void name(benchmark::State& state) {                                                                \
        const auto& [V, Q, v, q] = samples();                                                           \
        compare(state, [&](int i, [[maybe_unused]] int j) { return fixed; },                            \
                [&](int i, [[maybe_unused]] int j) { return inDouble; });                               \
    }                                                                                                   \
    BENCHMARK(name)

constexpr double degrees = 180 / std::numbers::pi;

COMPARE(product, V[i].x * V[j].z, v[i].x * v[j].z);
COMPARE(quotient, V[i].x / V[j].y, v[i].x / v[j].y);
COMPARE(magnitude, V[i].magnitude(), length(v[i]));
// The benchmark becomes an overload of normalized(Vector); the argument's type picks the right one
// inside.
COMPARE(normalized, V[i].normalized(), normalized(v[i]));
COMPARE(rotationTimesRotation, Q[i] * Q[j], multiply(q[i], q[j]));
COMPARE(rotationTimesVector, Q[i] * V[j], rotate(q[i], v[j]));
// Positions from -52 to 52 serve as angles in degrees here; std::sin wants radians, hence the
// division.
COMPARE(sine, XIntMath::Sin(V[i].x), std::sin(v[i].x / degrees));
COMPARE(arcTangent2, XIntMath::Atan2(V[i].x, V[i].z), std::atan2(v[i].x, v[i].z) * degrees);

}
