/*
 * Builds rotations from angles, axes and pairs of directions, turns them back into angles and
 * brings them to length 1. They are computed in fixed point with ten fraction bits, so the way
 * each shift rounds is part of the result. The product has a fast path that compares with a table
 * of where each root begins. The same table, worked out at compile time, also yields the edges of
 * BoneTurn.
 */
#include "math/bone_turn.h"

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
    // Straight up or down, yaw and roll turn about the same axis, so the whole turn goes into yaw
    // and roll is 0.
    if (down > straight) return {-90, XIntMath::Atan2(wz - xy, 1 - yy - zz), 0};
    if (down < -straight) return {90, XIntMath::Atan2(xy - wz, 1 - yy - zz), 0};
    return {XIntMath::Asin10(down * -10), XIntMath::Atan2(wy + xz, 1 - xx - yy), XIntMath::Atan2(wz + xy, 1 - xx - zz)};
}

XQuaternion XQuaternion::AngleAxis(XNumber angle, XVector3 axis) {
    const int length = axis.magnitude().raw;
    if (length == 0) return identity;
    const int half = angle.raw >> 1;
    // One extra bit is kept through the division and rounded off by the + 1. The axis (0, 2, 0)
    // has length 2048: a sine of 512 becomes 256 here, and 256 * 2048 >> 10 gives 512 again.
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
    // The cross product grows with the sine of the angle, the last part with 1 plus its cosine:
    // the ratio of the half angle's sine to its cosine. For unit vectors at a right angle both are
    // 1, so half the turn is 45 degrees.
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

namespace {

/// From which square on `Sqrt_Long` gives each root. It never falls, so comparing with these tells a root without it.
constexpr std::array<int, 1100> rootsBegin = [] {
    std::array<int, 1100> begin{};
    for (int root = 1; root < int(begin.size()); ++root) {
        int low = begin[size_t(root) - 1], high = root * root + 1;
        while (low < high) {
            const int middle = (low + high) / 2;
            if (XIntMath::Sqrt_Long(middle) < root) low = middle + 1;
            else high = middle;
        }
        begin[size_t(root)] = low;
    }
    return begin;
}();

}  // namespace

constexpr std::array<float, 1100> BoneTurn::edges = [] {
    std::array<float, 1100> edges{-1};                   // nothing is less than no steps
    for (int whole = 1; whole < int(edges.size()) - 1; ++whole) {
        // From firstOdd on one root is skipped, so the loop stops early enough to keep whole + 1
        // inside the table. The 26 extra bits become 13 in the root, which stays below 2^24 and so
        // fits a float exactly.
        const int64_t square = int64_t{rootsBegin[size_t(whole < firstOdd ? whole : whole + 1)]} << 26;
        int64_t root = 0;
        for (int64_t bit = 1 << 24; bit; bit >>= 1)
            if ((root + bit) * (root + bit) <= square) root += bit;
        edges[size_t(whole)] = float(root) / (1 << 13);
    }
    return edges;
}();

XQuaternion operator*(XQuaternion a, XQuaternion b) {
    const int ax = a.x.raw, ay = a.y.raw, az = a.z.raw, aw = a.w.raw;
    const int bx = b.x.raw, by = b.y.raw, bz = b.z.raw, bw = b.w.raw;
    const int64_t x = aw * bx + ax * bw + ay * bz - az * by, y = aw * by + ay * bw + az * bx - ax * bz;
    const int64_t z = aw * bz + az * bw + ax * by - ay * bx, w = aw * bw - ax * bx - ay * by - az * bz;
    const int64_t sum = x * x + y * y + z * z + w * w, square = sum >> 5;

    // The length is within 5 percent of 1, as that of rotations should be. Then a short series gives nearly what to
    // divide by, and comparing finds the very result of the twelve divisions below. Footballers' bones need thousands
    // of these products in each frame. `excess` is that of the length's square; it and the series count in 1/2^30.
    const int64_t excess = (sum - (int64_t{1} << 40)) >> 10;
    if (excess > -(1 << 30) / 10 && excess < (1 << 30) / 10) {
        // This is 1 - e/2 + 3/8 of e squared. The next term, 5/16 of e cubed, is about 0.0003 at
        // the window's edge, a third of a raw step.
        const int64_t reciprocal = (1 << 30) - (excess * ((1 << 29) - (excess * 3 >> 3)) >> 30);
        const auto scaled = [square, reciprocal](int64_t c) {
            const int64_t size = c < 0 ? -c : c, target = size * size << 15;
            const int64_t guess = (size * reciprocal + (int64_t{1} << 39)) >> 40;        // off by 1 at most
            const int* const begin = &rootsBegin[size_t(guess)];
            // Root r is right when begin[r] * square <= target < begin[r + 1] * square, which is
            // the division by square turned round. The guess moves by one where it misses that.
            const int root = int(guess) + (begin[1] * square <= target) - (begin[0] * square > target);
            return XNumber::create_row(c < 0 ? -root : root);
        };
        return {scaled(x), scaled(y), scaled(z), scaled(w)};
    }
    // Unlike normalized(), a product without length stays zero.
    if (square == 0) return XQuaternion::zero;
    const auto scaled = [square](int64_t c) {            // back to length 1
        // The factor 2^20 is split into 15 bits here and 5 taken off square, which fits 64 bits
        // while each part of the product is below 16.
        const int size = XIntMath::Sqrt_Long((c * c << 15) / square);
        return XNumber::create_row(c < 0 ? -size : size);
    };
    return {scaled(x), scaled(y), scaled(z), scaled(w)};
}
