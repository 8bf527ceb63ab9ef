#include "match/rules/meeting.h"

#include <algorithm>

static constexpr XNumber never = 20;                   // metres: beyond that it makes no difference

/// Metres along the way of somebody who starts after `delay` seconds at `speed`, until a defender who runs at `own` can
/// be there. He is `away` metres from the start, in a direction with this cosine to the way.
///
/// Both are there at once when own² · (time)² = distance², a quadratic equation in the metres along the way. Its
/// coefficients are too large for a fixed-point number, so some are kept divided by powers of two.
static XNumber calDistanceReach(XNumber away, XNumber own, XNumber speed, XNumber cosine, XNumber delay) {
    const XNumber a = own * own - speed * speed;
    const XNumber b = (2 * (own * own * delay * speed + away * cosine * (speed * speed))).NoZero();
    const XNumber c = (own * own * (delay * delay) - away * away) * (speed * speed) / 1024;
    if (a == 0) {
        const XNumber only = -c / b * 1024;
        return only >= 0 && only <= never ? only : never;
    }
    const XNumber discriminant = b / 4096 * b - c * a;
    if (discriminant < 0) return never;
    if (discriminant == 0) return XIntMath::Clamp(-b / (2 * a), 0, never);
    const XNumber root = XIntMath::Sqrt(discriminant) * 64;
    const XNumber first = (-b - root) / (2 * a), second = (-b + root) / (2 * a);
    if (first > 0 && second > 0) return first > never && second > never ? second : std::min(first, second);
    if (first < 0 && second < 0) return (a <= 0) != (c <= 0) ? 0 : never;
    return first > never || second > never ? never : std::max(first, second);
}

XVector2 Meeting::with(XVector2 defender, XNumber ownSpeed) const {
    const XVector2 toHim = defender - start;
    const XNumber away = toHim.magnitude();
    if (away / ownSpeed < delay || speed == 0) return start;

    const XNumber lengths = (toHim.x * toHim.x + toHim.y * toHim.y) * (way.x * way.x + way.y * way.y);
    const XNumber cosine = (toHim.x * way.x + toHim.y * way.y) / XIntMath::Sqrt(lengths).NoZero();
    const auto reach = [&](XNumber own) { return calDistanceReach(away, own, speed, cosine, delay); };
    // Near equal speeds the equation jumps, so there the answer is blended.
    const XNumber faster = ownSpeed - speed, edge = faster >= 0 ? 1.5_x : -1.5_x;
    const bool isNearlyEqual = XIntMath::Abs(faster) <= 1.5_x;
    const XNumber distance =
        isNearlyEqual ? XIntMath::Lerp(reach(speed), reach(speed + edge), faster / edge) : reach(ownSpeed);
    return start + way.normalized() * distance;
}

XNumber speedOnWay(XVector2 velocity, XVector2 way, XVector2 fromStart, bool isPassed) {
    if (isPassed) return 3 * XIntMath::Cos(velocity.magnitude() > 3 ? XVector2::Angle(velocity, way) : 0);
    const XNumber near = XIntMath::Interpolation(XVector2::Angle(fromStart, way), 90, 150, 4, 2);
    return XIntMath::Max(XVector2::Dot(velocity, way), 0) +
           XIntMath::Interpolation(fromStart.magnitude(), near, 8, 0, 3);
}

XVector2 withoutJump(XVector2 point, XVector2 start, XVector2 way, XNumber& last, bool isLimited) {
    const XNumber distance = XVector2::Distance(point, start);
    if (isLimited && XIntMath::Abs(distance - last) > 3) point = start + way * (last > distance ? last - 3 : last + 3);
    last = XVector2::Distance(point, start);
    return point;
}
