#pragma once
// Fixed-point rotations. They are not a textbook's: a product is always brought back to length 1, + takes the second
// rotation from the first one's hemisphere, Lerp does not normalise, and the normalised zero is the identity.
// A positive angle about up turns clockwise, seen from above: forward becomes right, as with XVector3.rotate.

#include "math/vectors.h"

struct XQuaternion {
    XNumber x, y, z, w;

    static constexpr int FRACTION_BITS = 10, FRACTION_RANGE = 1024, FRACTION_HALF = 512;
    static const XQuaternion identity, zero;

    constexpr XQuaternion() = default;                   // zero, which is no rotation
    constexpr XQuaternion(XNumber x, XNumber y, XNumber z, XNumber w) : x(x), y(y), z(z), w(w) {}

    /// Degrees, applied in the order z, x, y.
    static XQuaternion Euler(XNumber x, XNumber y, XNumber z);
    /// Pitch -90..90, yaw and roll in (-180, 180].
    XVector3 ToEuler() const;
    /// The axis may have any length; zero gives the identity.
    static XQuaternion AngleAxis(XNumber angle, XVector3 axis);
    static XQuaternion AngleAxisY(XNumber angle);        // about up
    /// Turns `from` towards `to`, but is not normalised.
    static XQuaternion FromToRotation(XVector3 from, XVector3 to);

    /// In 64 bits, not shifted back: 1.0 is 1048576.
    constexpr int64_t sqrMagnitude() const {
        return exactProduct(x, x) + exactProduct(y, y) + exactProduct(z, z) + exactProduct(w, w);
    }
    constexpr XNumber magnitude() const { return XNumber::create_row(XIntMath::Sqrt_Long(sqrMagnitude())); }
    XQuaternion normalized() const;

    /// The rotated vector. For components below 200.
    friend constexpr XVector3 operator*(XQuaternion q, XVector3 v);
    /// Both rotations, b first.
    friend XQuaternion operator*(XQuaternion a, XQuaternion b);
    friend constexpr XQuaternion operator*(XQuaternion q, XNumber k) {
        const auto scaled = [k](XNumber c) { return XNumber::create_row((c.raw * k.raw + FRACTION_HALF) >> 10); };
        return {scaled(q.x), scaled(q.y), scaled(q.z), scaled(q.w)};
    }
    /// A step of a weighted blend: b is subtracted when it lies in the other hemisphere.
    friend constexpr XQuaternion operator+(XQuaternion a, XQuaternion b) {
        const int dot = a.x.raw * b.x.raw + a.y.raw * b.y.raw + a.z.raw * b.z.raw + a.w.raw * b.w.raw;
        return dot < 0 ? XQuaternion{a.x - b.x, a.y - b.y, a.z - b.z, a.w - b.w}
                       : XQuaternion{a.x + b.x, a.y + b.y, a.z + b.z, a.w + b.w};
    }
    constexpr bool operator==(const XQuaternion&) const = default;

    /// The rotation back, of one with length 1.
    static constexpr XQuaternion Inverse(XQuaternion q) { return {-q.x, -q.y, -q.z, q.w}; }
    static constexpr XNumber Dot(XQuaternion a, XQuaternion b) { return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w; }
    /// The shorter way round. t is not clamped and the result not normalised.
    static constexpr XQuaternion Lerp(XQuaternion a, XQuaternion b, XNumber t) {
        if (t == 0 || a == b) return a;
        if (t == 1) return b;
        if (Dot(a, b) < 0) b = {-b.x, -b.y, -b.z, -b.w};
        return {a.x + (b.x - a.x) * t, a.y + (b.y - a.y) * t, a.z + (b.z - a.z) * t, a.w + (b.w - a.w) * t};
    }
    /// 0..180 between the two as vectors of four numbers: half the turn between them.
    static XNumber Angle(XQuaternion a, XQuaternion b) { return XIntMath::Acos10(Dot(a, b) * 10); }

    std::string ToString() const;
    friend std::ostream& operator<<(std::ostream& out, XQuaternion q);
};

inline constexpr XQuaternion XQuaternion::identity{0, 0, 0, 1}, XQuaternion::zero{};

constexpr XVector3 operator*(XQuaternion q, XVector3 v) {
    const XVector3 p = v * XNumber::ten;                 // one more decimal on the way
    const int x = q.x.raw, y = q.y.raw, z = q.z.raw, w = q.w.raw;
    const int xx = x * 2 * x >> 10, yy = y * 2 * y >> 10, zz = z * 2 * z >> 10;
    const int xy = x * 2 * y >> 10, xz = x * 2 * z >> 10, yz = y * 2 * z >> 10;
    const int wx = w * 2 * x >> 10, wy = w * 2 * y >> 10, wz = w * 2 * z >> 10;
    const auto sum = [p](int a, int b, int c) {          // each term is shifted on its own
        return XNumber::create_row((p.x.raw * a >> 10) + (p.y.raw * b >> 10) + (p.z.raw * c >> 10));
    };
    return XVector3(sum(1024 - yy - zz, xy - wz, xz + wy),
                    sum(xy + wz, 1024 - xx - zz, yz - wx),
                    sum(xz - wy, yz + wx, 1024 - xx - yy)) / XNumber::ten;
}
