#pragma once
// Is somebody within reach? Most are far from it, which the square of their distance tells without a root.
#include "math/vectors.h"

/// How Sqrt_Long(square) compares with a length: 1 if it is longer, -1 if shorter, 0 if equal. Its results lie within
/// one step of the exact root, so only what is within two steps needs it.
constexpr int compareRoot(int64_t square, XNumber length) {
    const int64_t least = int64_t{length.raw} - 2, most = int64_t{length.raw} + 2;
    if (most > 0 && square > most * most) return 1;
    if (least > 0 && square < least * least) return -1;
    return XNumber::create_row(XIntMath::Sqrt_Long(square)).CompareTo(length);
}

/// Distance(a, b) > limit. Most are farther along the pitch alone.
constexpr bool isFarther(XVector2 a, XVector2 b, XNumber limit) {
    const XVector2 way = a - b;
    return XIntMath::Abs(way.x.raw) > int64_t{limit.raw} + 2 || compareRoot(XVector2::exactDot(way, way), limit) > 0;
}
constexpr bool isFarther(XVector3 a, XVector3 b, XNumber limit) {
    const XVector3 way = a - b;
    return XIntMath::Abs(way.x.raw) > int64_t{limit.raw} + 2 || compareRoot(XVector3::exactDot(way, way), limit) > 0;
}
