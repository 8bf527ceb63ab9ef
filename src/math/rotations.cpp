#include "math/rotations.h"

XQuaternion XQuaternion::Euler(XNumber x, XNumber y, XNumber z) {
    const auto halfOf = [](XNumber angle) { return angle.raw / 2; };             // towards zero, unlike AngleAxis
    const int64_t cx = XIntMath::CosRaw(halfOf(x)), sx = XIntMath::SinRaw(halfOf(x));
    const int64_t cy = XIntMath::CosRaw(halfOf(y)), sy = XIntMath::SinRaw(halfOf(y));
    const int64_t cz = XIntMath::CosRaw(halfOf(z)), sz = XIntMath::SinRaw(halfOf(z));
    return {XNumber::create_row((cz * cy * sx + sz * sy * cx) >> 20),
            XNumber::create_row((cz * sy * cx - sz * cy * sx) >> 20),
            XNumber::create_row((sz * cy * cx - cz * sy * sx) >> 20),
            XNumber::create_row((cz * cy * cx + sz * sy * sx) >> 20)};
}

XVector3 XQuaternion::ToEuler() const {
    const XNumber x2 = x * 2, y2 = y * 2, z2 = z * 2;
    const XNumber xx = x * x2, yy = y * y2, zz = z * z2, xy = x * y2, xz = x * z2, yz = y * z2;
    const XNumber wx = w * x2, wy = w * y2, wz = w * z2;
    const XNumber down = yz - wx;                        // minus the sine of the pitch
    constexpr XNumber straight = XNumber::create_row(1023);
    if (down > straight) return {-90, XIntMath::Atan2(wz - xy, 1 - yy - zz), 0};
    if (down < -straight) return {90, XIntMath::Atan2(xy - wz, 1 - yy - zz), 0};
    return {XIntMath::Asin10(down * -10), XIntMath::Atan2(wy + xz, 1 - xx - yy), XIntMath::Atan2(wz + xy, 1 - xx - zz)};
}

XQuaternion XQuaternion::AngleAxis(XNumber angle, XVector3 axis) {
    const int length = axis.magnitude().raw;
    if (length == 0) return identity;
    const int half = angle.raw >> 1;
    const int64_t sine = (int64_t{XIntMath::SinRaw(half)} * 2048 / length + 1) >> 1;
    const auto part = [sine](XNumber c) { return XNumber::create_row(static_cast<int>(sine) * c.raw >> 10); };
    return {part(axis.x), part(axis.y), part(axis.z), XNumber::create_row(XIntMath::CosRaw(half))};
}

XQuaternion XQuaternion::AngleAxisY(XNumber angle) {
    const XNumber half = XNumber::create_row(angle.raw >> 1);
    return {0, XIntMath::Sin(half), 0, XIntMath::Cos(half)};
}

XQuaternion XQuaternion::FromToRotation(XVector3 from, XVector3 to) {
    const XVector3 axis = XVector3::Cross(from, to);
    return {axis.x, axis.y, axis.z,
            XVector3::Dot(from, to) + XIntMath::Sqrt(to.sqrMagnitude() * from.sqrMagnitude())};
}

XQuaternion XQuaternion::normalized() const {
    const int64_t square = sqrMagnitude();
    if (square <= 0) return identity;
    if (square >= 1048567 && square <= 1048585) return *this;                    // nearly 1 already
    const auto scaled = [square](XNumber c) {
        const int size = XIntMath::Sqrt_Long((exactProduct(c, c) << 20) / square);
        return XNumber::create_row(c.raw < 0 ? -size : size);
    };
    return {scaled(x), scaled(y), scaled(z), scaled(w)};
}

XQuaternion operator*(XQuaternion a, XQuaternion b) {
    const int ax = a.x.raw, ay = a.y.raw, az = a.z.raw, aw = a.w.raw;
    const int bx = b.x.raw, by = b.y.raw, bz = b.z.raw, bw = b.w.raw;
    const int64_t x = aw * bx + ax * bw + ay * bz - az * by, y = aw * by + ay * bw + az * bx - ax * bz;
    const int64_t z = aw * bz + az * bw + ax * by - ay * bx, w = aw * bw - ax * bx - ay * by - az * bz;
    const int64_t square = (x * x + y * y + z * z + w * w) >> 5;
    if (square == 0) return XQuaternion::zero;
    const auto scaled = [square](int64_t c) {            // back to length 1
        const int size = XIntMath::Sqrt_Long((c * c << 15) / square);
        return XNumber::create_row(c < 0 ? -size : size);
    };
    return {scaled(x), scaled(y), scaled(z), scaled(w)};
}
