/*
 * Seeds a sequence, narrows its draws to a range and picks points in a circle by angle, then
 * distance.
 */
#include "math/random.h"

#include <stdexcept>

void RandomSequence::setSeed(uint64_t newSeed) {
    seed = (newSeed ^ multiplier) & mask;
    Range(0, 10);
}

int RandomSequence::NextInt(int n) {
    if (n <= 0) throw std::invalid_argument("min must be less than max");
    const uint32_t draw = Next(31);
    const bool isPowerOfTwo = (n & -n) == n;
    // A power of two takes the top bits, 8 the top three; other sizes take the remainder.
    return static_cast<int>(isPowerOfTwo ? (int64_t{draw} * n) >> 31 : draw % n);
}

XVector2 XRandom::RangePointInCircle(XVector2 center, XNumber radius) {
    if (XIntMath::ApproximatelyZero(radius)) return center;
    const int yaw = Range(0, 360);
    const XNumber distance = Range(XNumber::zero, radius);
    return center + XVector2::createForwardByYaw(yaw) * distance;
}
