/*
 * Measures angles and distances in space, tests points against flat and solid zones, and solves
 * quadratic equations. Feet and distances to lines project onto the vector from perpendicular().
 * The zone tests build on Is_DirectionInSameSide, where true means that the direction does not run
 * between the other two; the rectangle and spherical tests therefore negate it, while the triangle
 * test passes its edges as the direction and uses it as it is. About the up axis, angles from
 * MathUtil have the opposite sign to those from Math3D.
 */
#include "math/geometry3d.h"

#include "math/int_math.h"

namespace {

/// The perpendicular to a line in the plane of the line and the point; `fromLine` leads from the line to the point.
XVector3 perpendicular(XVector3 fromLine, XVector3 line) {
    // Only the direction of the result matters to the callers, which project onto it. It points
    // from the point towards the line, and its length is the distance times the squared length of
    // `line`: (0, 3, 0) and (2, 0, 0) give (0, -12, 0).
    return XVector3::Cross(XVector3::Cross(fromLine, line), line);
}

}  // namespace

namespace Math3D {

XNumber Angle_Direction2Direction(XVector3 from, XVector3 to, XVector3 normal) {
    const XNumber angle = XVector3::Angle(from, to);
    // `normal` decides the sign: seen about up, (0, 0, 1) to (1, 0, 0) is +90, and with the normal
    // reversed it is -90.
    return XVector3::Dot(XVector3::Cross(from, to), normal) < 0 ? -angle : angle;
}

XNumber Angle_Direction2Direction(XVector3 from, XVector3 to) {
    return Angle_Direction2Direction(from, to, XVector3::up);
}

XNumber AngleXZ(XVector3 from, XVector3 to) {
    // The difference in elevation above the horizontal plane, positive when `to` points higher;
    // the headings play no part. Asin10 takes the sine times ten.
    return XIntMath::Asin10(to.normalized().y * 10) - XIntMath::Asin10(from.normalized().y * 10);
}

XNumber Distance_Point2Line(XVector3 position, XVector3 pos_01, XVector3 pos_02) {
    const XVector3 fromLine = position - pos_01;
    return XVector3::Project(fromLine, perpendicular(fromLine, pos_01 - pos_02)).magnitude();
}

XNumber Distance_Point2Segment(XVector3 position, XVector3 pos_01, XVector3 pos_02) {
    XVector3 nearest;
    return Distance_Point2Segment(position, pos_01, pos_02, nearest);
}

XNumber Distance_Point2Segment(XVector3 position, XVector3 pos_01, XVector3 pos_02, XVector3& nearestPos) {
    const XNumber distance1 = XVector3::Distance(position, pos_01), distance2 = XVector3::Distance(position, pos_02);
    const bool firstIsNear = distance1 <= distance2;
    const XVector3 near = firstIsNear ? pos_01 : pos_02, far = firstIsNear ? pos_02 : pos_01;
    // Only the near end needs this test, since a foot beyond the far end would make that end the
    // nearer one. For (0, 0, 0) to (10, 0, 0), the position (-3, 4, 0) gives -30 and the end's
    // distance 5, while (3, 4, 0) gives +30 and goes on to its foot (3, 0, 0) and distance 4.
    if (XVector3::Dot(position - near, far - near) < 0) {  // beyond the near end
        nearestPos = near;
        return firstIsNear ? distance1 : distance2;
    }
    const XVector3 fromLine = position - pos_01;
    const XVector3 offset = XVector3::Project(fromLine, perpendicular(fromLine, pos_01 - pos_02));
    nearestPos = position - offset;
    return offset.magnitude();
}

XNumber Distance_Point2RectArea(XVector3 position, XVector3 pos01, XVector3 pos02, XVector3 pos03, XVector3 pos04) {
    // The corners must come in order round the rectangle, because 01-03 and 02-04 are used as its
    // diagonals: one for the centre, both for the normal.
    const XVector3 centre = (pos01 + pos03) / 2;
    const XVector3 normal = XVector3::Cross(pos01 - pos03, pos02 - pos04);
    const XVector3 onPlane = centre + XVector3::ProjectOnPlane(position - centre, normal);
    if (Is_PointInTriangleArea(onPlane, pos01, pos02, pos03) || Is_PointInTriangleArea(onPlane, pos03, pos04, pos01))
        return XVector3::Project(position - centre, normal).magnitude();
    const auto toEdge = [&](XVector3 from, XVector3 to) { return Distance_Point2Segment(position, from, to); };
    return XIntMath::Min(toEdge(pos01, pos02), toEdge(pos02, pos03), toEdge(pos03, pos04), toEdge(pos04, pos01));
}

bool Is_DirectionInSameSide(XVector3 direction, XVector3 dirA, XVector3 dirB) {
    const XVector3 a = XVector3::Cross(direction, dirA), b = XVector3::Cross(direction, dirB);
    // The cross products point the same way when dirA and dirB lie on one side of `direction`. If
    // `direction` is parallel to either, that product is zero and the answer is false.
    return a != XVector3::zero && b != XVector3::zero && XVector3::Dot(a, b) >= 0;
}

bool Is_DirectionInSameSide_OnPlane(XVector3 direction, XVector3 dirA, XVector3 dirB) {
    return Is_DirectionInSameSide(XVector3::ProjectOnPlane(direction, XVector3::Cross(dirA, dirB)), dirA, dirB);
}

bool Is_DirectionInSameSide_OnPlane(XVector3 direction, XVector3 dirA, XVector3 dirB, XNumber& angleA,
                                    XNumber& angleB) {
    // Dropping the part that sticks out of the plane of dirA and dirB comes first, so the angles
    // belong to the projected direction. They are set whatever the answer is.
    const XVector3 onPlane = XVector3::ProjectOnPlane(direction, XVector3::Cross(dirA, dirB));
    angleA = XVector3::Angle(onPlane, dirA);
    angleB = XVector3::Angle(onPlane, dirB);
    return Is_DirectionInSameSide(onPlane, dirA, dirB);
}

bool Is_PointInTriangleArea(XVector3 position, XVector3 posA, XVector3 posB, XVector3 posC) {
    // For each edge, the third corner and the position must lie on the same side. A position on
    // the line of an edge gives a zero cross product and counts as outside.
    return Is_DirectionInSameSide(posB - posA, posC - posA, position - posA) &&
           Is_DirectionInSameSide(posC - posB, posA - posB, position - posB) &&
           Is_DirectionInSameSide(posA - posC, posB - posC, position - posC);
}

bool Is_PointInRectZone(XVector3 position, XVector3 pos01, XVector3 pos02, XVector3 pos03, XVector3 pos04) {
    const auto outside = [&](XVector3 corner, XVector3 before, XVector3 after) {
        // Projection makes the zone a column without end above and below the rectangle. Positions
        // on an edge count as inside, unlike in Is_PointInTriangleArea. One corner alone doesn't
        // settle it, because a direction straight away from the zone also passes there; the other
        // corners reject it.
        return Is_DirectionInSameSide_OnPlane(position - corner, before - corner, after - corner);
    };
    return !outside(pos01, pos04, pos02) && !outside(pos02, pos01, pos03) && !outside(pos03, pos02, pos04) &&
           !outside(pos04, pos03, pos01);
}

bool Is_PointInCubeZone(XVector3 position, XVector3 pos01, XVector3 pos02, XVector3 pos03, XVector3 pos04,
                        XVector3 pos05) {
    // The box is where two endless columns meet: one over the base 01-02-03-04, one through the
    // side face spanned by 01-02 and 01-05, whose fourth corner is derived from the other three.
    return Is_PointInRectZone(position, pos01, pos02, pos03, pos04) &&
           Is_PointInRectZone(position, pos01, pos02, pos02 + (pos05 - pos01), pos05);
}

bool Is_PointInSphericalZone(XVector3 position, XVector3 posRoot, XVector3 pos01, XVector3 pos02, XVector3 pos03,
                             XNumber& angle12_1, XNumber& angle12_2, XNumber& angle23_2, XNumber& angle23_3) {
    angle12_1 = angle12_2 = angle23_2 = angle23_3 = 0;
    const XVector3 direction = position - posRoot;
    const XVector3 dir1 = pos01 - posRoot, dir2 = pos02 - posRoot, dir3 = pos03 - posRoot;
    // Only the direction from posRoot counts, not the distance. When the first test fails the
    // second doesn't run, and angle23_2 and angle23_3 keep the 0 set above.
    return !Is_DirectionInSameSide_OnPlane(direction, dir1, dir2, angle12_1, angle12_2) &&
           !Is_DirectionInSameSide_OnPlane(direction, dir2, dir3, angle23_2, angle23_3);
}

XVector3 Point_Project_Point2Line(XVector3 point, XVector3 linePosA, XVector3 linePosB) {
    return point + XVector3::Project(linePosA - point, perpendicular(point - linePosA, linePosA - linePosB));
}

XVector3 Point_Cross_lineAndPlane(XVector3 linePosA, XVector3 linePosB, XVector3 planePosA, XVector3 planeNormal) {
    const XNumber heightA = XVector3::Dot(linePosA - planePosA, planeNormal);
    const XNumber heightB = XVector3::Dot(linePosB - planePosA, planeNormal);
    // The plane lies between the two points, so the fraction is within 0..1: heights 3 and -1 give
    // 3 / 4 of the way. `planeNormal` may have any length, since it cancels out of the ratios.
    if (heightA * heightB <= 0) return XVector3::Lerp(linePosA, linePosB, heightA / (heightA - heightB));
    const XNumber ratio = heightA / heightB;
    // Equal heights mean that the line runs parallel to the plane. The zero vector is then
    // returned, which a caller can't tell from a crossing at the origin.
    if (ratio == 1) return XVector3::zero;
    // Both points are on one side, so the crossing lies outside the stretch between them. Heights
    // 4 and 2 give ratio 2 and the point linePosB * 2 - linePosA, at height 0.
    return (linePosA - linePosB * ratio) / (1 - ratio);
}

}  // namespace Math3D

namespace MathUtil {

XNumber GetRealAngle(XVector3 v1, XVector3 v2) { return GetRealAngle3D(v1.xz().x0z(), v2.xz().x0z()); }

XNumber GetRealAngle3D(XVector3 v1, XVector3 v2) {
    const XNumber angle = XVector3::Angle(v1, v2);         // 0 when one of them is zero
    // Positive is counter-clockwise seen from above: (0, 0, 1) to (1, 0, 0) gives -90, where
    // Math3D::Angle_Direction2Direction gives +90.
    return XVector3::Cross(v1, v2).y > 0 ? -angle : angle;
}

void QuadraticEquation(XNumber a, XNumber b, XNumber c, std::optional<XNumber>& x1, std::optional<XNumber>& x2) {
    x1 = x2 = std::nullopt;
    // `a` must not be 0, because the solutions divide by it. For 1, -5, 6 the discriminant is 1,
    // which gives x1 = 3 and x2 = 2; with a negative `a`, x1 is the smaller one.
    const XNumber discriminant = b * b - a * 4 * c;
    if (discriminant < 0) return;
    if (discriminant == 0) {
        x1 = -b / (a * 2);
        return;
    }
    const XNumber root = XIntMath::Sqrt(discriminant);
    x1 = (-b + root) / (a * 2);
    x2 = (-b - root) / (a * 2);
}

}  // namespace MathUtil
