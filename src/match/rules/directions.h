#pragma once
// Lines and directions on the pitch. Angles are degrees.
#include "math/vectors.h"

namespace Geometry2D {

inline XNumber PointDistance(XVector2 from, XVector2 to) { return (to - from).magnitude(); }

/// All the way round: from one to the other and back are 360 together.
inline XNumber Angle(XVector3 from, XVector3 to) {
    const XNumber angle = XVector3::Angle(from, to);
    return XVector3::Cross(from, to).y > 0 ? 360 - angle : angle;
}

/// Also where one runs against the other. The points only say which lines are meant.
inline bool CheckParallelLine(XVector2 /*point1*/, XVector2 dir1, XVector2 /*point2*/, XVector2 dir2) {
    return Angle(dir1.x0z(), dir2.x0z()) % 180 == 0;
}

/// Where two lines meet that are not parallel.
inline XVector2 PointBetweenTwoLine(XVector2 point1, XVector2 dir1, XVector2 point2, XVector2 dir2) {
    const auto yAt = [](XNumber x, XVector2 point, XVector2 dir) { return (x - point.x) / dir.x * dir.y + point.y; };
    const auto xAt = [](XNumber y, XVector2 point, XVector2 dir) { return (y - point.y) / dir.y * dir.x + point.x; };
    if (dir1.x == 0) return {point1.x, yAt(point1.x, point2, dir2)};
    if (dir1.y == 0) return {xAt(point1.y, point2, dir2), point1.y};
    if (dir2.x == 0) return {point2.x, yAt(point2.x, point1, dir1)};
    if (dir2.y == 0) return {xAt(point2.y, point1, dir1), point2.y};
    const XNumber x = (point1.x * dir1.y / dir1.x - point2.x * dir2.y / dir2.x - point1.y + point2.y) /
                      (dir1.y / dir1.x - dir2.y / dir2.x);
    return {x, yAt(x, point1, dir1)};
}

/// As long as `dir`, and turned so far from the x axis.
inline XVector2 Rotation(XVector2 dir, XNumber angle) {
    const XNumber length = dir.magnitude();
    return {length * XIntMath::Cos(angle), length * XIntMath::Sin(angle)};
}

/// Along `dir`, as long as the sine of the angle between both.
inline XVector3 V3ProjectToDir(XVector3 ori, XVector3 dir) { return dir.normalized() * XIntMath::Sin(Angle(ori, dir)); }

}  // namespace Geometry2D
