/*
 * Answers questions of plane geometry: signed angles and turns, crossings of lines, rays, segments
 * and circles, perpendicular feet, distances to lines and point-in-triangle tests. Crossings of
 * straight lines rest on crossingAlongB, and the callers differ in which range of its result they
 * accept. A ray against a circle is first cut down to a segment, and Circle::PointWithLineSegment
 * then does the work for both. The functions keep no state between calls, so they may be called in
 * any order.
 */
#include "math/geometry2d.h"

#include "math/decimal.h"
#include "math/int_math.h"
#include "math/rotations.h"

namespace {

/// How far along line B it crosses line A, in lengths of dirB. Nothing when they are parallel.
std::optional<XNumber> crossingAlongB(XVector2 posA, XVector2 dirA, XVector2 posB, XVector2 dirB) {
    // Putting posB + dirB * t into the equation of line A and solving for t gives the quotient
    // below. Example: A from (0, 0) along (1, 0) and B from (3, -2) along (0, 4) give -2 / -4 =
    // 0.5, so they cross at (3, 0). A direction of zero length also makes the denominator 0 and
    // yields nothing.
    const XNumber denominator = dirB.x * dirA.y - dirB.y * dirA.x;
    if (denominator == 0) return {};
    return (posB.y * dirA.x - posB.x * dirA.y + posA.x * dirA.y - posA.y * dirA.x) / denominator;
}

/// Where two lines cross, when the crossing lies between 0 and `longest` lengths along both.
std::optional<XVector2> crossingAhead(XVector2 posA, XVector2 dirA, XVector2 posB, XVector2 dirB, XNumber longest) {
    const auto alongB = crossingAlongB(posA, dirA, posB, dirB);
    if (!alongB || *alongB < 0 || *alongB > longest) return {};
    // Swapping the lines only flips the sign of the denominator, so once the first call has found
    // a value this one has one too and is read without a check.
    const auto alongA = crossingAlongB(posB, dirB, posA, dirA);
    if (*alongA < 0 || *alongA > longest) return {};
    return posB + dirB * *alongB;
}

// `unitDir` must have unit length, because the dot product is taken as the distance from `start`
// to the foot. The foot may lie on either side of `start`.
XVector2 foot(XVector2 point, XVector2 start, XVector2 unitDir) {
    return start + unitDir * XVector2::Dot(point - start, unitDir);
}

bool nearlyZero(XVector2 v) { return XIntMath::ApproximatelyZero(v.x) && XIntMath::ApproximatelyZero(v.y); }

/// On which side of each edge the point lies, times the triangle's own turn: positive is inside, 0 is on the edge's
/// line. XFloat, because these products leave the range of XNumber on a full pitch.
template <class Outside>
bool noEdge(XVector2 p, XVector2 a, XVector2 b, XVector2 c, Outside outside) {
    const XFloat turn = (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
    // Each entry is the cross product of an edge with the way to the point, so its sign names the
    // side. The factor `turn` makes the order of the corners irrelevant: a (0, 0), b (4, 0), c (0,
    // 4) and p (1, 1) give 4, 4 and 8 with turn 16; with b and c swapped all four change sign and
    // the products stay positive.
    const XNumber sides[] = {(b.x - a.x) * (p.y - a.y) - (b.y - a.y) * (p.x - a.x),
                             (a.x - c.x) * (p.y - c.y) - (a.y - c.y) * (p.x - c.x),
                             (c.x - b.x) * (p.y - c.y) - (c.y - b.y) * (p.x - c.x)};
    for (const XNumber side : sides)
        if (outside(XFloat(side) * turn)) return false;
    return true;
}

}  // namespace

namespace Math2DStruct {

Line::Line(XVector2 point, XVector2 dir)
    : startPoint(point), direction(dir == XVector2::zero ? XVector2::right : dir.normalized()) {}

XNumber LineSegment::Distance(XVector2 pos) const {
    const XNumber toEnd = XIntMath::Min(XVector2::Distance(pos, pos1), XVector2::Distance(pos, pos2));
    // Empty when the foot lies beyond an end, and then the nearer end decides. For the segment (0,
    // 0) to (10, 0), the point (3, 4) has its foot at (3, 0) and distance 4, while (13, 4) has
    // none and gets 5 from the end.
    const auto vertical = Math2D::PointToLineSegmentVertical(pos, *this);
    return vertical ? XIntMath::Min((*vertical - pos).magnitude(), toEnd) : toEnd;
}

bool LineSegment::CheckIn(XVector2 position) const {
    return position == pos1 || position == pos2 || XVector2::Dot(pos1 - position, pos2 - position) <= 0;
}

std::optional<XVector2> LineSegment::IntersectionPoint(const Line& line) const {
    // The segment goes in as the second line, so the crossing is computed from pos1 along the
    // segment, and the 1000 metre limit of that overload counts from pos1.
    const auto point = Math2D::Point_Cross_LineAndLine(line, Line(pos1, pos2 - pos1));
    return point && CheckIn(*point) ? point : std::nullopt;
}

std::optional<XVector2> LineSegment::IntersectionPoint(const LineSegment& line) const {
    const auto point = IntersectionPoint(Line(line.pos1, line.pos2 - line.pos1));
    return point && line.CheckIn(*point) ? point : std::nullopt;
}

void Circle::PointWithLineSegmentResult::AddPoint(XVector2 point) {
    // A third point is dropped, so the two fields and `count` stay consistent.
    if (count == 2) return;
    (count == 0 ? point1 : point2) = point;
    ++count;
}

Circle::PointWithLineSegmentResult Circle::PointWithLineSegment(XVector2 linePointOne, XVector2 linePointTwo) const {
    using Result = PointWithLineSegmentResult;
    const bool oneInside = CheckIn(linePointOne), twoInside = CheckIn(linePointTwo);
    if (oneInside && twoInside) return {.reason = Result::inside};

    const XVector2 back = (linePointOne - linePointTwo).normalized();        // from two to one
    // `back` points from two to one, so `along` is negative when the point nearest the centre lies
    // from linePointOne towards linePointTwo. That is why the range check further down uses
    // -along.
    const XNumber along = XVector2::Dot(center - linePointOne, back);
    const XVector2 middle = linePointOne + back * along;                     // the point of the line nearest the centre
    const XNumber distance = (center - middle).magnitude();
    if (distance > radius) return {.reason = Result::passed};
    // With both ends outside, the segment meets the circle only if `middle` lies between them. A
    // positive dot product means both ends are on the same side of it, so the segment stops short
    // or leads away.
    if (!oneInside && !twoInside && XVector2::Dot(linePointOne - middle, linePointTwo - middle) > 0)
        return {.reason = Result::passed};

    Result result;
    if (distance == radius) {                                                // it touches
        const XNumber length = (linePointOne - linePointTwo).magnitude();
        if (-along < 0 || -along > length) return {.reason = Result::passed};
        // When the touching point falls on an end, the end itself is returned rather than
        // `middle`, which has been through rounding.
        result.AddPoint(along == 0 ? linePointOne : -along == length ? linePointTwo : middle);
        return result;
    }
    // Half the chord, by Pythagoras. For radius 5 round (0, 0) and a segment from (-10, 3) to (10,
    // 3), distance is 3 and half is (-4, 0), which gives (-4, 3) and then (4, 3).
    const XVector2 half = back * XIntMath::Sqrt(radius * radius - distance * distance);
    // `middle + half` is the crossing on linePointOne's side. If that end is inside, this crossing
    // lies behind it and off the segment, so the other one becomes point1.
    if (!oneInside) result.AddPoint(middle + half);
    if (!twoInside) result.AddPoint(middle - half);
    return result;
}

Matrix3x3 Matrix3x3::One() { return BuildT(XVector2::zero); }

Matrix3x3 Matrix3x3::BuildT(XVector2 pos) {
    // The shift stands in the third row because points are rows; Transform adds a31 and a32.
    return {1, 0, 0,
            0, 1, 0,
            pos.x, pos.y, 1};
}

Matrix3x3 Matrix3x3::BuildR(XNumber angle) {
    const XNumber cos = XIntMath::Cos(angle), sin = XIntMath::Sin(angle);
    return {cos, sin, 0,
            -sin, cos, 0,
            0, 0, 1};
}

XVector2 Matrix3x3::Transform(XVector2 pos) const {
    // The third column isn't read: it is taken to be (0, 0, 1), as the builders here leave it.
    return {a11 * pos.x + a21 * pos.y + a31, a12 * pos.x + a22 * pos.y + a32};
}

}  // namespace Math2DStruct

namespace Math2D {

XNumber Angle_Dir2Dir(XVector2 from, XVector2 to) {
    if (nearlyZero(from) || nearlyZero(to)) return 0;
    const XNumber angle = XVector2::Angle(from, to);
    // Only a negative cross product flips the sign, so directions that are exactly opposite give
    // +180.
    return XVector3::Cross(from.x0z(), to.x0z()).y < 0 ? -angle : angle;
}

XNumber Angle_Dir2Dir360(XVector2 from, XVector2 to) {
    const XNumber angle = Angle_Dir2Dir(from, to);
    return angle < 0 ? angle + 360 : angle;
}

XNumber Angle_Dir2Dir360(XVector2 from, XVector2 to, bool isClockWise) {
    if (isClockWise) return Angle_Dir2Dir360(from, to);
    const XNumber angle = Angle_Dir2Dir(from, to);
    // Example: (0, 1) to (1, 0) is 90 clockwise, so the way round the other side is 90 - 360 =
    // -270. An angle of 0 stays 0.
    return angle > 0 ? angle - 360 : angle;
}

XVector2 Rotate_Dir2Dir(XNumber angle, XVector2 vector) {
    return (XQuaternion::AngleAxis(angle, XVector3::up) * vector.x0z()).xz();
}

bool Is_DirectionInSameSide(XVector2 direction, XVector2 dirA, XVector2 dirB) {
    // Inside the angle the two parts add up to the whole; outside they exceed it. With dirA and
    // dirB 60 degrees apart, a direction between them gives 20 + 40 = 60, below 60.6, and one 10
    // degrees beyond dirA gives 10 + 70 = 80.
    return XVector2::Angle(dirA, dirB) * 1.010_x < XVector2::Angle(direction, dirA) + XVector2::Angle(direction, dirB);
}

bool is_parallel(XVector2 lhs, XVector2 rhs) {
    if ((lhs.x == 0) != (rhs.x == 0) || (lhs.y == 0) != (rhs.y == 0)) return false;
    return lhs.x / rhs.x == lhs.y / rhs.y;
}

std::optional<XVector2> Point_Cross_LineAndLine(XVector2 posA, XVector2 dirA, XVector2 posB, XVector2 dirB) {
    const auto along = crossingAlongB(posA, dirA, posB, dirB);
    if (!along) return {};
    return posB + dirB * *along;
}

std::optional<XVector2> Point_Cross_LineAndLine(const Line& lineA, const Line& lineB) {
    const auto along = crossingAlongB(lineA.startPoint, lineA.direction, lineB.startPoint, lineB.direction);
    // A Line's direction has unit length, so `along` is a distance here. The overload with bare
    // directions can't apply such a limit, as its value counts in lengths of dirB.
    if (!along || XIntMath::Abs(*along) > 1000) return {};
    return lineB.startPoint + lineB.direction * *along;
}

std::optional<XVector2> Point_Cross_RayAndRay(XVector2 posA, XVector2 dirA, XVector2 posB, XVector2 dirB) {
    return crossingAhead(posA, dirA, posB, dirB, XNumber::MaxValue);
}

std::optional<XVector2> Point_Cross_SegmentAndSegment(XVector2 lineApos1, XVector2 lineApos2, XVector2 lineBpos1,
                                                      XVector2 lineBpos2) {
    // The directions span the whole segments, so 1 is the far end. (0, 0)-(4, 4) and (0, 4)-(4, 0)
    // cross at 0.5 along both, at (2, 2).
    return crossingAhead(lineApos1, lineApos2 - lineApos1, lineBpos1, lineBpos2 - lineBpos1, 1);
}

std::optional<XVector2> Point_Cross_SegmentAndSegment(const LineSegment& l1, const LineSegment& l2) {
    return Point_Cross_SegmentAndSegment(l1.pos1, l1.pos2, l2.pos1, l2.pos2);
}

std::optional<XVector2> Point_Cross_SengmentAndLine(XVector2 segmentPosA, XVector2 segmentPosB, XVector2 linePos,
                                                    XVector2 lineDir) {
    const XVector2 segment = segmentPosB - segmentPosA;
    // The value is measured along the segment, so the range check below binds only the segment;
    // the line stays endless both ways.
    const auto along = crossingAlongB(linePos, lineDir, segmentPosA, segment);
    if (!along || *along < 0 || *along > 1) return {};
    return segmentPosA + segment * *along;
}

XVector2 PointToLineVertical(XVector2 point, const Line& line) { return foot(point, line.startPoint, line.direction); }

XVector2 PointToLineVertical(XVector2 point, XVector2 lineStartPoint, XVector2 lineDir) {
    return foot(point, lineStartPoint, lineDir.normalized());
}

XVector2 PointToLineMirror(XVector2 point, XVector2 lineStartPoint, XVector2 lineDir) {
    // Twice the step to the foot: (3, 4) at the x axis has its foot at (3, 0) and lands on (3,
    // -4).
    return point + (PointToLineVertical(point, lineStartPoint, lineDir) - point) * 2;
}

std::optional<XVector2> PointToLineSegmentVertical(XVector2 point, const LineSegment& ls) {
    const XVector2 direction = (ls.pos2 - ls.pos1).normalized();
    const XNumber along = XVector2::Dot(point - ls.pos1, direction), length = ls.length();
    if (along < 0) return {};
    // A foot exactly on an end returns that end unchanged, without the rounding of `direction *
    // along`.
    if (along == 0) return ls.pos1;
    if (along > length) return {};
    return along == length ? ls.pos2 : ls.pos1 + direction * along;
}

XNumber DisPointToLine(XVector2 point, const Line& line) {
    return XVector2::Distance(PointToLineVertical(point, line), point);
}

XNumber DisPointToLine(XVector2 point, XVector2 linePos01, XVector2 linePos02) {
    return XIntMath::Abs(XVector2::Cross(point - linePos01, (linePos02 - linePos01).normalized()));
}

XNumber DisPointToLinePoint(XVector2 point, XVector2 linePos1, XVector2 linePos2) {
    // Going through Line means that two equal points stand for the line along x through linePos1.
    return DisPointToLine(point, Line(linePos1, linePos1 - linePos2));
}

XNumber Disance_Point2Line(XVector2 point, XVector2 linePos01, XVector2 linePos02) {
    return Disance_Point2LineDir(point, linePos01, linePos01 - linePos02);
}

XNumber Disance_Point2LineDir(XVector2 point, XVector2 linePos, XVector2 lineDir) {
    return XIntMath::Abs(XVector2::Dot(linePos - point, lineDir.normalized().cross()));
}

bool IsPointInTriangle(XVector2 p, XVector2 a, XVector2 b, XVector2 c) {
    return noEdge(p, a, b, c, [](const XFloat& side) { return side <= 0; });
}

bool IsPointInOrOnTriangle(XVector2 p, XVector2 a, XVector2 b, XVector2 c) {
    return noEdge(p, a, b, c, [](const XFloat& side) { return side < 0; });
}

bool Intersection(const Circle& a, const Circle& b, std::optional<XVector2>& p1, std::optional<XVector2>& p2) {
    p1 = p2 = std::nullopt;
    const XNumber distance = XVector2::Distance(a.center, b.center);
    const XNumber reach = a.radius + b.radius, difference = XIntMath::Abs(a.radius - b.radius);
    // The centre test is needed besides the other two: equal circles have distance 0 and
    // difference 0 and would otherwise pass as touching from inside.
    if (a.center == b.center || distance > reach || distance < difference) return false;

    if (distance == reach) {                               // they touch from outside
        p1 = b.center + (a.center - b.center).normalized() * b.radius;
        return true;
    }
    if (distance == difference) {                          // they touch from inside
        const bool aIsLarger = a.radius > b.radius;
        const Circle &large = aIsLarger ? a : b, &small = aIsLarger ? b : a;
        // Seen from the larger centre, the touching point lies in the direction of the smaller
        // one, a full large radius away.
        p1 = large.center + (small.center - large.center).normalized() * large.radius;
        return true;
    }
    // With a's centre as origin and b's on the x axis, the points are (x, height) and (x, -height).
    const XNumber x = (a.radius * a.radius - b.radius * b.radius + distance * distance) / (distance * 2);
    // Example: both radii 5 and centres 6 apart give x = 36 / 12 = 3 and height = 4.
    const XNumber height = XIntMath::Sqrt(XIntMath::Max(0, a.radius * a.radius - x * x));    // rounding may pass 0
    // Angle180 and BuildR both count counter-clockwise, so they belong together. With b straight
    // above a the angle is 90, and (3, 4) becomes (-4, 3) before a's centre is added.
    const auto turn = Math2DStruct::Matrix3x3::BuildR(XVector2::Angle180(XVector2::right, b.center - a.center));
    p1 = turn.Transform({x, height}) + a.center;
    p2 = turn.Transform({x, -height}) + a.center;
    return true;
}

void Cross_CircleAndSegment(XVector2 pos_circle, XNumber radius_circle, XVector2 pos_seg01, XVector2 pos_seg02,
                            std::optional<XVector2>& cross01, std::optional<XVector2>& cross02) {
    const auto found = Circle{pos_circle, radius_circle}.PointWithLineSegment(pos_seg01, pos_seg02);
    // The reason is dropped: a segment that misses the circle and one wholly inside it both leave
    // the two results empty.
    cross01 = cross02 = std::nullopt;
    if (found.count >= 1) cross01 = found.point1;
    if (found.count == 2) cross02 = found.point2;
}

void Cross_CircleAndRay(XVector2 pos_circle, XNumber radius_circle, XVector2 pos_seg01, XVector2 ray_dir,
                        std::optional<XVector2>& cross01, std::optional<XVector2>& cross02) {
    // No point of the circle is farther from the start than this length, so the segment stands for
    // the whole ray. From 10 away with radius 3 it is 13 long.
    const XVector2 beyond = pos_seg01 + ray_dir * (XVector2::Distance(pos_circle, pos_seg01) + radius_circle);
    Cross_CircleAndSegment(pos_circle, radius_circle, pos_seg01, beyond, cross01, cross02);
}

void getTangentByCircleAndPoint(XVector2 pos_circle, XNumber radius_circle, XVector2 pos_point, XVector2& tan01,
                                XVector2& tan02) {
    const XVector2 toPoint = pos_point - pos_circle;
    // The angle at the centre between the point and a touching point has the cosine radius /
    // distance; Acos10 takes it times ten. The point must lie outside the circle, or the ratio
    // isn't below 1.
    const XNumber angle = XIntMath::Acos10(radius_circle * 10 / toPoint.magnitude());
    const auto tangent = [&](XNumber turn) {
        // For radius 3 round (0, 0) and the point (0, 5), the angle is about 53.13: the turned
        // radius is (2.4, 1.8), less (0, 5) is (2.4, -3.2), and the unit direction (0.6, -0.8).
        return (Rotate_Dir2Dir(turn, toPoint).normalized() * radius_circle - toPoint).normalized();
    };
    tan01 = tangent(angle);
    tan02 = tangent(-angle);
}

}  // namespace Math2D
