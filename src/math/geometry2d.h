#pragma once
// Lines, segments and circles on the pitch plane. An XVector2 holds the pitch's x in `x` and its z in `y`.
//
// A match depends on the last bit of these results: every product and quotient rounds on its own, so no formula here
// may be regrouped or replaced by one that is equal on paper.
//
// WHICH WAY IT TURNS, seen with x to the right and y up:
//   Math2D::Angle_Dir2Dir     positive = clockwise          (0, 1) to (1, 0) is +90
//   Math2D::Rotate_Dir2Dir    positive = clockwise          (0, 1) by 90 is (1, 0)
//   XVector2::Angle180        positive = counter-clockwise  (0, 1) to (1, 0) is -90
//   Matrix3x3::BuildR         positive = counter-clockwise  (1, 0) by 90 is (0, 1)
// An angle from one pair must never meet a turn from the other.

#include <cstdint>
#include <optional>

#include "math/vectors.h"

namespace Math2DStruct {

/// An endless line.
struct Line {
    XVector2 startPoint;
    XVector2 direction;                                    // unit length

    Line() = default;
    /// A zero `dir` gives the line along x.
    Line(XVector2 point, XVector2 dir);
};

struct LineSegment {
    XVector2 pos1, pos2;

    XNumber length() const { return (pos1 - pos2).magnitude(); }
    XNumber sqrLength() const { return (pos1 - pos2).sqrMagnitude(); }
    /// From `pos` to the nearest point of the segment.
    XNumber Distance(XVector2 pos) const;
    /// Whether `position` lies in the disc that has the segment as its diameter. For a point that is known to lie on
    /// the segment's line this means: between the end points.
    bool CheckIn(XVector2 position) const;
    std::optional<XVector2> IntersectionPoint(const Line& line) const;
    std::optional<XVector2> IntersectionPoint(const LineSegment& line) const;
};

struct Circle {
    /// Where a segment crosses a circle.
    struct PointWithLineSegmentResult {
        enum : uint8_t { crossed = 0, passed = 1, inside = 2 };   // inside: both ends lie in the circle
        uint8_t reason = crossed;
        XVector2 point1{}, point2{};                       // those beyond `count` are zero
        int32_t count = 0;

        void AddPoint(XVector2 point);
    };

    XVector2 center;
    XNumber radius;

    /// A point on the circle itself is outside.
    bool CheckIn(XVector2 point) const { return (point - center).magnitude() < radius; }
    /// With two crossings, point1 is the one nearer to `linePointOne`.
    PointWithLineSegmentResult PointWithLineSegment(XVector2 linePointOne, XVector2 linePointTwo) const;
};

/// Turn, scale and shift on the plane; points are rows, multiplied from the left.
struct Matrix3x3 {
    XNumber a11, a12, a13, a21, a22, a23, a31, a32, a33;

    static Matrix3x3 One();
    static Matrix3x3 BuildT(XVector2 pos);
    /// Degrees; positive turns (1, 0) towards (0, 1), against Math2D::Rotate_Dir2Dir.
    static Matrix3x3 BuildR(XNumber angle);
    XVector2 Transform(XVector2 pos) const;
};

}  // namespace Math2DStruct

/// Angles are degrees. An empty result means that there is no such point.
namespace Math2D {

using Math2DStruct::Circle;
using Math2DStruct::Line;
using Math2DStruct::LineSegment;

/// -180..180, positive clockwise: (0, 1) to (1, 0) is +90. XVector2::Angle180 has the OPPOSITE sign.
/// 0 when either direction is shorter than two raw steps in both components.
XNumber Angle_Dir2Dir(XVector2 from, XVector2 to);
/// The same clockwise turn as 0..360.
XNumber Angle_Dir2Dir360(XVector2 from, XVector2 to);
/// Clockwise as 0..360, or the turn the other way round as -360..0.
XNumber Angle_Dir2Dir360(XVector2 from, XVector2 to, bool isClockWise);
/// Turns `vector` clockwise for positive angles: (0, 1) by 90 is (1, 0). The partner of Angle_Dir2Dir.
XVector2 Rotate_Dir2Dir(XNumber angle, XVector2 vector);

/// True when `direction` lies OUTSIDE the angle between dirA and dirB (one per cent of it is forgiven).
bool Is_DirectionInSameSide(XVector2 direction, XVector2 dirA, XVector2 dirB);
bool is_parallel(XVector2 lhs, XVector2 rhs);

// Crossings; parallel lines have none. Lines and rays are a point and a direction of any length.
std::optional<XVector2> Point_Cross_LineAndLine(XVector2 posA, XVector2 dirA, XVector2 posB, XVector2 dirB);
/// None either when the crossing lies more than 1000 metres from lineB's start.
std::optional<XVector2> Point_Cross_LineAndLine(const Line& lineA, const Line& lineB);
std::optional<XVector2> Point_Cross_RayAndRay(XVector2 posA, XVector2 dirA, XVector2 posB, XVector2 dirB);
/// Segments that touch at an end cross; segments on one line don't.
std::optional<XVector2> Point_Cross_SegmentAndSegment(XVector2 lineApos1, XVector2 lineApos2, XVector2 lineBpos1,
                                                      XVector2 lineBpos2);
std::optional<XVector2> Point_Cross_SegmentAndSegment(const LineSegment& l1, const LineSegment& l2);
std::optional<XVector2> Point_Cross_SengmentAndLine(XVector2 segmentPosA, XVector2 segmentPosB, XVector2 linePos,
                                                    XVector2 lineDir);

// Perpendicular feet, and the mirror image at a line.
XVector2 PointToLineVertical(XVector2 point, const Line& line);
XVector2 PointToLineVertical(XVector2 point, XVector2 lineStartPoint, XVector2 lineDir);
XVector2 PointToLineMirror(XVector2 point, XVector2 lineStartPoint, XVector2 lineDir);
/// None when the foot lies beyond an end.
std::optional<XVector2> PointToLineSegmentVertical(XVector2 point, const LineSegment& ls);

// Distances to a line. On paper they are one; each rounds in its own way, so callers may not exchange them.
XNumber DisPointToLine(XVector2 point, const Line& line);
XNumber DisPointToLine(XVector2 point, XVector2 linePos01, XVector2 linePos02);
XNumber DisPointToLinePoint(XVector2 point, XVector2 linePos1, XVector2 linePos2);
XNumber Disance_Point2Line(XVector2 point, XVector2 linePos01, XVector2 linePos02);
XNumber Disance_Point2LineDir(XVector2 point, XVector2 linePos, XVector2 lineDir);

/// Points on an edge are outside; a triangle without area contains nothing.
bool IsPointInTriangle(XVector2 p, XVector2 a, XVector2 b, XVector2 c);
/// Points on an edge are inside; a triangle without area contains EVERY point.
bool IsPointInOrOnTriangle(XVector2 p, XVector2 a, XVector2 b, XVector2 c);

/// Where two circles meet; one point when they touch, false and no points when they don't meet or share their centre.
bool Intersection(const Circle& a, const Circle& b, std::optional<XVector2>& p1, std::optional<XVector2>& p2);
void Cross_CircleAndSegment(XVector2 pos_circle, XNumber radius_circle, XVector2 pos_seg01, XVector2 pos_seg02,
                            std::optional<XVector2>& cross01, std::optional<XVector2>& cross02);
/// `ray_dir` must have unit length.
void Cross_CircleAndRay(XVector2 pos_circle, XNumber radius_circle, XVector2 pos_seg01, XVector2 ray_dir,
                        std::optional<XVector2>& cross01, std::optional<XVector2>& cross02);
/// The unit directions from a point to where its two tangents touch the circle.
void getTangentByCircleAndPoint(XVector2 pos_circle, XNumber radius_circle, XVector2 pos_point, XVector2& tan01,
                                XVector2& tan02);

}  // namespace Math2D
