// The tables are worked out at compile time: they need no start-up, and no machine's maths library has a say in them.
// Their entries come from single-precision steps, so each step is rounded to float here. The series in between are
// exact far beyond that.

#include "math/int_math.h"

namespace {

constexpr double pi = 3.14159265358979323846;

/// One long expression, since compilers count and limit the statements that they run themselves.
constexpr double cosine(double x) {
    const double q = x * x;
    return 1 - q / 2 * (1 - q / 12 * (1 - q / 30 * (1 - q / 56 * (1 - q / 90 * (1 - q / 132 * (1 - q / 182 *
          (1 - q / 240 * (1 - q / 306 * (1 - q / 380 * (1 - q / 462))))))))));
}

constexpr double root(double x) {
    double guess = x < 1 ? 0.5 : 1;
    for (double last = 0; guess != last && x > 0;) {
        last = guess;
        guess = (guess + x / guess) / 2;
        if (guess >= last && last < 0.5) break;          // it falls until it is exact
    }
    return x > 0 ? guess : 0;
}

constexpr double arcSine(double x) {
    if (x > 0.5) return pi / 2 - 2 * arcSine(root((1 - x) / 2));
    double sum = 1;
    for (int n = 24; n > 0; --n) sum = 1 + sum * x * x * (2 * n - 1) * (2 * n - 1) / (2 * n * (2 * n + 1));
    return x * sum;
}
constexpr double arcTangent(double x) { return arcSine(x / root(1 + x * x)); }

constexpr int toRawDegrees(double angle) {
    return static_cast<int>(1024 * (static_cast<float>(angle) * static_cast<float>(180 / pi)));
}

template <size_t count, class Entry> constexpr auto tabulate(Entry entry) {
    std::array<decltype(entry(0)), count> table{};
    for (size_t i = 0; i < count; ++i) table[i] = entry(static_cast<int>(i));
    return table;
}

/// With the three decimals of a logarithm table.
constexpr XNumber logarithm(double x) {
    double log = 0;
    for (; x >= 10; x /= 10) ++log;
    for (double bit = 0.5; bit > 1e-9; bit /= 2) {
        x *= x;
        if (x < 10) continue;
        x /= 10;
        log += bit;
    }
    const int thousandths = static_cast<int>(log * 1000);
    return XNumber::create(thousandths / 1000, thousandths % 1000);
}

}

constinit const std::array<int16_t, 92161> XTriangleTable::cosTable = tabulate<92161>([](int i) {
    return static_cast<int16_t>(1024 * static_cast<float>(cosine(i / 1024.0f * static_cast<float>(pi / 180))));
});
constinit const std::array<int32_t, 10241> XTriangleTable::asinTable =
    tabulate<10241>([](int i) { return toRawDegrees(arcSine(i / 10240.0f)); });
constinit const std::array<int32_t, 1025> XTriangleTable::atanTable =
    tabulate<1025>([](int i) { return toRawDegrees(arcTangent(i / 1024.0f)); });
constinit const std::array<XNumber, 199> XIntLog10::log10 = tabulate<199>([](int i) { return logarithm(1 + i / 2.0); });

XNumber XIntMath::Log10(XNumber x) {
    if (x <= 1) return XIntLog10::log10.front();
    if (x >= 100) return XIntLog10::log10.back();
    const int below = (x / XNumber::half).floor();       // the half step below x, counted from 0
    const XNumber t = (x - XNumber::half * below) / XNumber::half;
    return Lerp(XIntLog10::log10[below - 2], XIntLog10::log10[below - 1], t);
}
