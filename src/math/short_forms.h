#pragma once
// Numbers, vectors and rotations as motion data and snapshots store them. Only the low bits are kept: what is out of
// range wraps, so whoever writes them keeps within it.

#include "math/rotations.h"

/// -32 to just below 32.
struct XNumShort {
    int16_t raw = 0;                                     // the value times 1024

    constexpr XNumShort() = default;
    constexpr XNumShort(XNumber x) : raw(static_cast<int16_t>(x.raw)) {}
    constexpr operator XNumber() const { return XNumber::create_row(raw); }
    constexpr bool operator==(const XNumShort&) const = default;
    constexpr int GetHashCode() const { return raw; }
    std::string ToString() const { return XNumber(*this).ToString(); }
};

struct XVec2Short {
    XNumShort x, y;

    constexpr XVec2Short() = default;
    constexpr XVec2Short(XVector2 v) : x(v.x), y(v.y) {}
    constexpr operator XVector2() const { return {x, y}; }
    constexpr XVector2 xz() const { return *this; }
    constexpr bool operator==(const XVec2Short&) const = default;
    std::string ToString() const { return XVector2(*this).ToString(); }
};

struct XVec3Short {
    XNumShort x, y, z;

    constexpr XVec3Short() = default;
    constexpr XVec3Short(XVector3 v) : x(v.x), y(v.y), z(v.z) {}
    constexpr operator XVector3() const { return {x, y, z}; }
    constexpr XVector2 xz() const { return {x, z}; }
    constexpr bool operator==(const XVec3Short&) const = default;
    std::string ToString() const { return XVector3(*this).ToString(); }
};

/// Four fields of twelve bits in six bytes. The low bytes stand alone, the high halves of x and y share b1, those of
/// z and w share b4. Components reach from -2 to just below 2.
struct SixBytes {
    uint8_t b0 = 0, b1 = 0, b2 = 0, b3 = 0, b4 = 0, b5 = 0;

    constexpr SixBytes() = default;
    constexpr SixBytes(int x, int y, int z, int w)
        : b0(low(x)), b1(high(x, y)), b2(low(y)), b3(low(z)), b4(high(z, w)), b5(low(w)) {}
    constexpr int x() const { return b0 | (b1 & 15) << 8; }
    constexpr int y() const { return b2 | b1 >> 4 << 8; }
    constexpr int z() const { return b3 | (b4 & 15) << 8; }
    constexpr int w() const { return b5 | b4 >> 4 << 8; }
    constexpr bool operator==(const SixBytes&) const = default;

  private:
    static constexpr uint8_t low(int field) { return static_cast<uint8_t>(field); }
    static constexpr uint8_t high(int a, int b) { return static_cast<uint8_t>((a >> 8 & 15) | (b >> 8 & 15) << 4); }
};

/// With fields in two's complement.
struct XQuat48 : SixBytes {
    static constexpr int Bit00001000 = 8, Bit10000000 = 128;                     // the signs in b1 and b4

    constexpr XQuat48() = default;
    constexpr XQuat48(XQuaternion q) : SixBytes(q.x.raw, q.y.raw, q.z.raw, q.w.raw) {}
    constexpr operator XQuaternion() const { return {widened(x()), widened(y()), widened(z()), widened(w())}; }

  private:
    static constexpr XNumber widened(int field) { return XNumber::create_row((field ^ 2048) - 2048); }
};

/// With fields counted from -2.
struct XQuat48U : SixBytes {
    constexpr XQuat48U() = default;
    constexpr XQuat48U(XQuaternion q) : SixBytes(q.x.raw + 2048, q.y.raw + 2048, q.z.raw + 2048, q.w.raw + 2048) {}
    constexpr operator XQuaternion() const { return {widened(x()), widened(y()), widened(z()), widened(w())}; }
    std::string ToString() const { return XQuaternion(*this).ToString(); }

  private:
    static constexpr XNumber widened(int field) { return XNumber::create_row(field - 2048); }
};

/// The three smaller components in ten bits each, and which one is missing. It is worked out again from the length, and
/// is never negative. Each component is about 0.0014 coarse.
struct XQuat32 {
    uint8_t b0 = 0, b1 = 0, b2 = 0, b3 = 0;

    constexpr XQuat32() = default;
    constexpr XQuat32(XQuaternion q) {
        const int parts[] = {q.x.raw, q.y.raw, q.z.raw, q.w.raw};
        const auto size = [&](int i) { return parts[i] < 0 ? -parts[i] : parts[i]; };
        int largest = 0;
        for (int i = 1; i < 4; ++i)
            if (size(i) > size(largest)) largest = i;
        const int sign = parts[largest] < 0 ? -1 : 1;
        uint32_t packed = uint32_t(largest);
        for (int i = 0; i < 4; ++i)
            if (i != largest) packed = packed << 10 | uint32_t(((sign * parts[i] * 512 + 362) / 724 + 511) & 1023);
        b0 = uint8_t(packed >> 24), b1 = uint8_t(packed >> 16), b2 = uint8_t(packed >> 8), b3 = uint8_t(packed);
    }
    constexpr operator XQuaternion() const {
        const uint32_t packed = uint32_t(b0) << 24 | uint32_t(b1) << 16 | uint32_t(b2) << 8 | b3;
        const int missing = int(packed >> 30);
        int parts[4], shift = 20, rest = 1023 * 1023;
        for (int i = 0; i < 4; ++i) {
            if (i == missing) continue;
            parts[i] = (int(packed >> shift & 1023) * 724 - 369708) / 512;
            rest -= parts[i] * parts[i];
            shift -= 10;
        }
        parts[missing] = XIntMath::Sqrt_Int(rest);
        return {XNumber::create_row(parts[0]), XNumber::create_row(parts[1]), XNumber::create_row(parts[2]),
                XNumber::create_row(parts[3])};
    }
    constexpr bool operator==(const XQuat32&) const = default;
};
