#pragma once
// Functions of fixed-point numbers. Angles are degrees.

#include <array>
#include <bit>

#include "math/number.h"

struct XVector2;
struct XVector3;

/// Worked out by the compiler, so that no machine's maths library has a say in a match.
struct XTriangleTable {
    static const std::array<int16_t, 92161> cosTable;    // by 1/1024 degree, 0..90: the cosine times 1024
    static const std::array<int32_t, 10241> asinTable;   // by 1/10240 of sine, 0..1: degrees times 1024
    static const std::array<int32_t, 1025> atanTable;    // by 1/1024 of tangent, 0..1: degrees times 1024
};
struct XIntLog10 {
    static const std::array<XNumber, 199> log10;         // entry k belongs to 1 + k/2
};

struct XIntMath {
    static constexpr int FACTOR = 10, Muti_FACTOR = 1024;
    static constexpr int DOUBLE_FACTOR = 20, Muti_DOUBLE_FACTOR = 1048576, SQR_FACTOR = 1048576;
    static constexpr int DEG90 = 92160, DEG180 = 184320, DEG270 = 276480, DEG360 = 368640;    // raw
    static constexpr XNumber PI = XNumber::create_row(3217), CIRCLE = 360;

    static constexpr XNumber Min(XNumber a, XNumber b) { return b < a ? b : a; }
    static constexpr XNumber Min(XNumber a, XNumber b, XNumber c) { return Min(Min(a, b), c); }
    static constexpr XNumber Min(XNumber a, XNumber b, XNumber c, XNumber d) { return Min(Min(a, b, c), d); }
    static constexpr int32_t Min(int32_t a, int32_t b) { return b < a ? b : a; }
    static constexpr int64_t Min(int64_t a, int64_t b) { return b < a ? b : a; }
    static constexpr XNumber Max(XNumber a, XNumber b) { return a < b ? b : a; }
    static constexpr XNumber Max(XNumber a, XNumber b, XNumber c) { return Max(Max(a, b), c); }
    static constexpr int32_t Max(int32_t a, int32_t b) { return a < b ? b : a; }
    static constexpr int32_t Max(int32_t a, int32_t b, int32_t c) { return Max(Max(a, b), c); }
    static constexpr int64_t Max(int64_t a, int64_t b) { return a < b ? b : a; }
    static constexpr XNumber Clamp(XNumber x, XNumber min, XNumber max) { return x < min ? min : x > max ? max : x; }
    static constexpr int32_t Clamp(int32_t x, int32_t min, int32_t max) { return x < min ? min : x > max ? max : x; }
    static constexpr int64_t Clamp(int64_t x, int64_t min, int64_t max) { return x < min ? min : x > max ? max : x; }
    static constexpr XNumber Clamp01(XNumber x) { return Clamp(x, 0, 1); }
    static constexpr XNumber Abs(XNumber x) { return x.raw < 0 ? -x : x; }
    static constexpr int Abs(int n) { return n < 0 ? -n : n; }
    static constexpr int Sign(XNumber x) { return (x.raw > 0) - (x.raw < 0); }
    static constexpr int FloorToInt(XNumber x) { return x.floor(); }
    static constexpr int CeilToInt(XNumber x) { return x.ceiling(); }
    static constexpr int RoundToInt(XNumber x) { return x.round(); }
    /// Within one step of 1/1024.
    static constexpr bool Approximately(XNumber a, XNumber b) { return Abs(a - b) <= XNumber::deviation; }
    static constexpr bool ApproximatelyZero(XNumber x) { return x.raw >= -1 && x.raw <= 1; }

    /// t is clamped to 0..1.
    static constexpr XNumber Lerp(XNumber from, XNumber to, XNumber t) { return LerpNoClamp(from, to, Clamp01(t)); }
    static constexpr XNumber LerpNoClamp(XNumber from, XNumber to, XNumber t) { return from + (to - from) * t; }
    static constexpr XVector2 Lerp(XVector2 from, XVector2 to, XNumber t);      // rounds down, as XVector2.Lerp
    static constexpr XVector3 Lerp(XVector3 from, XVector3 to, XNumber t);      // to the nearest, unlike XVector3.Lerp
    /// Where a value lies between a and b, 0..1.
    static constexpr XNumber InverseLerp(XNumber a, XNumber b, XNumber value) {
        return a == b ? XNumber::zero : Clamp01((value - a) / (b - a));
    }
    /// What belongs to x when a_min belongs to from and a_max to to; beyond the ends it stays there.
    static constexpr XNumber Interpolation(XNumber x, XNumber a_min, XNumber a_max, XNumber from, XNumber to) {
        return a_min == a_max ? from : Lerp(from, to, (Clamp(x, a_min, a_max) - a_min) / (a_max - a_min));
    }
    static constexpr XVector2 Interpolation(XNumber x, XNumber a_min, XNumber a_max, XVector2 from, XVector2 to);

    static XNumber Cos(XNumber degrees) { return XNumber::create_row(CosRaw(degrees.raw)); }
    static XNumber Sin(XNumber degrees) { return XNumber::create_row(SinRaw(degrees.raw)); }
    /// 0 where the cosine is 0.
    static XNumber Tan(XNumber degrees) { return Sin(degrees) / Cos(degrees); }
    // With plain integers angle and result are both counted in 1/1024. They have names of their own, since Sin(30)
    // could mean 30 degrees as well as 30/1024 of one: write Sin(30_x) or SinRaw(30).
    static int CosRaw(int degrees) {
        const int turn = static_cast<int>(magnitude(degrees) % DEG360), part = turn > DEG180 ? DEG360 - turn : turn;
        return part > DEG90 ? -XTriangleTable::cosTable[DEG180 - part] : XTriangleTable::cosTable[part];
    }
    static int SinRaw(int degrees) { return CosRaw(degrees - DEG90); }
    static int TanRaw(int degrees) { return Tan(XNumber::create_row(degrees)).raw; }
    static void Cos(int) = delete;
    static void Sin(int) = delete;
    static void Tan(int) = delete;

    /// -90..90. A sine beyond 1 counts as 1, here and in the next ones.
    static XNumber Asin(XNumber sine) { return Asin10(sine * 10); }
    static XNumber Acos(XNumber cosine) { return Acos10(cosine * 10); }         // 0..180
    /// Takes ten times the sine, for one more decimal.
    static XNumber Asin10(XNumber sine10) {
        const int x = Clamp(sine10.raw, -10240, 10240);
        return XNumber::create_row(x < 0 ? -XTriangleTable::asinTable[-x] : XTriangleTable::asinTable[x]);
    }
    static XNumber Acos10(XNumber cosine10) { return 90 - Asin10(cosine10); }
    static int Acos10Raw(int cosine10) { return Acos10(XNumber::create_row(cosine10)).raw; }
    static XNumber Atan(XNumber tangent) {
        const uint32_t size = magnitude(tangent.raw);
        const int angle = size > 1024 ? DEG90 - XTriangleTable::atanTable[((1u << 21) / size + 1) >> 1]
                                      : XTriangleTable::atanTable[size];
        return XNumber::create_row(tangent.raw < 0 ? -angle : angle);
    }
    /// The direction of (x, y), anticlockwise from (1, 0), in (-180, 180]. The order of the arguments is y, x.
    static XNumber Atan2(XNumber y, XNumber x) {
        if (y.raw == 0) return x < -XNumber::deviation ? 180 : 0;
        if (x.raw == 0) return y.raw < 0 ? -90 : 90;
        const uint64_t ax = magnitude(x.raw), ay = magnitude(y.raw);
        const int steep = ay < ax ? XTriangleTable::atanTable[((ay << 11) / ax + 1) >> 1]
                                  : DEG90 - XTriangleTable::atanTable[((ax << 11) / ay + 1) >> 1];
        const int angle = x.raw < 0 ? DEG180 - steep : steep;
        return XNumber::create_row(y.raw < 0 ? -angle : angle);
    }

    /// In steps of 1/32: the root of 2 is 1.40625. A negative number is logged and gives 0.
    static XNumber Sqrt(XNumber x) {
        if (x.raw < 0) logNegativeRoot(x);
        return XNumber::create_row(Sqrt_Int(x.raw) * 32);
    }
    // Three roots that are not interchangeable: lengths and angles rely on the odd results of the 64-bit ones, which
    // may lie above the exact root (that of 256 is 17). They serve numbers below 2^62.
    /// Exact, rounded down.
    static constexpr int Sqrt_Int(int n) {
        if (n < 256) return n < 1 ? 0 : sqrtTable[n] >> 4;
        int64_t root = firstRoot(n);
        if (n >= 65536) root = betterRoot(root, n);
        if (n >= 1 << 24) root = betterRoot(root, n);
        return static_cast<int>(root - (root * root > n));
    }
    /// For lengths.
    static constexpr int Sqrt_Long(int64_t n) {
        if (n < 256) return n < 1 ? 0 : sqrtTable[n] >> 4;
        const int64_t root = firstRoot(n);
        return static_cast<int>(n < 65536 ? root : betterRoot(betterRoot(root, n), n));
    }
    /// For angles. The root of a negative number is 1.
    static constexpr int64_t Sqrt_LongLong(int64_t n) {
        if (n < 256) return n < 0 ? 1 : sqrtTable[n] >> 4;
        int64_t root = firstRoot(n);
        if (n < 65536) return root;
        root = betterRoot(betterRoot(root, n), n);
        return n < int64_t{1} << 52 ? root : betterRoot(root, n);
    }

    /// Each of the |n| products is rounded.
    static constexpr XNumber Power(XNumber x, int n) {
        XNumber power = 1;
        for (int i = Abs(n); i > 0; --i) power = x * power;
        return n < 0 ? 1 / power : power;
    }
    /// Of 1..100; beyond them 0 and 2.
    static XNumber Log10(XNumber x);

    /// Both ends belong to the range. With max below min it is the one that goes through 180: angles are -180..180.
    static constexpr bool inAngleRange(XNumber angle, XNumber minAngle, XNumber maxAngle) {
        const bool above = angle >= minAngle, below = angle <= maxAngle;
        return minAngle <= maxAngle ? above && below : above || below;
    }

    /// xMin when there is nothing between them, else a draw: see XRandom.
    static XNumber Random(XNumber xMin, XNumber xMax);

    static constexpr std::array<uint8_t, 256> sqrtTable = [] {                   // the root of 256 i
        std::array<uint8_t, 256> table{};
        for (int i = 0, root = 0; i < 256; ++i) {
            while ((root + 1) * (root + 1) <= 256 * i) ++root;
            table[i] = static_cast<uint8_t>(root);
        }
        return table;
    }();

  private:
    static constexpr uint32_t magnitude(int32_t n) { return n < 0 ? 0u - static_cast<uint32_t>(n) : n; }
    static void logNegativeRoot(XNumber x);
    /// For n from 256. Up to 65535 it is the root already, or one more.
    static constexpr int64_t firstRoot(int64_t n) {
        const int shift = (std::bit_width(static_cast<uint64_t>(n)) - 7) & ~1;   // leaves 64..255
        const int64_t entry = sqrtTable[n >> shift];
        return n < 65536 ? (entry >> (4 - shift / 2)) + 1 : entry << (shift / 2 - 4);
    }
    static constexpr int64_t betterRoot(int64_t root, int64_t n) { return (root + 1 + n / root) >> 1; }
};
