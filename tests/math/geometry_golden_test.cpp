// Every operation of the geometry over 4000 drawn cases, against the check value of its results. Two implementations,
// written apart from each other, agree on these values: a difference in one bit of one case is a match that runs apart
// between two phones. The cases range from the whole pitch to coordinates of a few raw steps, and many lie on a coarse
// grid, where lines are parallel, points lie on borders and circles touch.
//
// A check value tells that something differs, never where. To compare two machines, print the cases of an operation:
//     GEOMETRY=Angle_Dir2Dir build/release/math_tests --gtest_filter='Geometry.*'

#include <gtest/gtest.h>

#include <cstdio>
#include <cstdlib>
#include <iostream>

#include "math/capsule.h"
#include "math/geometry3d.h"
#include "math/random.h"
#include "math/zones.h"

namespace {

using namespace Math2DStruct;

// ---- Cases ----

enum Kind { pitch, near, grid, half, unit, tiny, mixed };
struct Draw { int step, low, high; };                      // step * Range(low, high + 1)
using Draws = Draw[6];                                     // by kind

// One row for each kind, in the order of the enum, in raw steps of which 1024 make 1. So pitch
// reaches 60 each way, near 5, grid takes whole numbers up to 4, half goes in steps of 0.5 up to
// 1.5, unit ends a little beyond 1, and tiny is at most 3 raw steps from zero. The kind mixed has
// no row.
constexpr Draws coordinate2d{{1, -61440, 61440}, {1, -5120, 5120}, {1024, -4, 4},
                             {512, -3, 3},       {1, -1100, 1100}, {1, -3, 3}};
constexpr Draws coordinate3d{{1, -20480, 20480}, {1, -5120, 5120}, {1024, -3, 3},
                             {512, -3, 3},       {1, -1100, 1100}, {1, -3, 3}};
// Each row reaches a little below zero, so that radii and widths that are zero or negative are
// among the cases as well.
constexpr Draws lengths{{1, -1024, 20480}, {1, -256, 3072}, {1024, -1, 4}, {512, -1, 3}, {1, -64, 1100}, {1, -1, 3}};

// One call of an operation: what was drawn for it and what it gave, both as raw integers, so that
// a comparison sees each bit and no rounding of printed fractions hides a difference.
struct Case {
    // Chooses the kind of the coordinates and, for angles, between coarse and fine ones.
    int number;
    std::vector<int> drawn, results;

    // Range leaves out its upper end, hence the + 1. The raw value is noted in the order of
    // drawing, which is the order in which the test prints it.
    XNumber draw(Draw from) {
        drawn.push_back(from.step * XRandom::Range(from.low, from.high + 1));
        return XNumber::create_row(drawn.back());
    }
    XNumber draw(const Draws& from) {
        // Eight entries for seven kinds: grid comes twice, as that is where the special positions
        // are. Case 10, for instance, has 10 % 8 = 2 and lies on the grid.
        constexpr Kind kinds[] = {pitch, near, grid, half, unit, tiny, grid, mixed};
        const int kind = kinds[number % 8];
        // In a mixed case each value draws its own kind first, so one shape can join a corner far
        // out on the pitch with one a few raw steps from zero. This takes one more random number
        // for each value. The 6 must stay the number of rows in Draws.
        return draw(from[kind == mixed ? XRandom::Range(0, 6) : kind]);
    }

    // The overloads take each result apart into integers. A result of a type that none of them
    // takes does not compile.
    void add(int value) { results.push_back(value); }
    void add(XNumber value) { add(value.raw); }
    void add(XVector2 value) { add(value.x), add(value.y); }
    void add(XVector3 value) { add(value.x), add(value.y), add(value.z); }
    // An empty optional adds 0 and a default value, so a case gives equally many integers either
    // way, and the leading flag tells an empty one from one that holds zero.
    template <class T>
    void add(const std::optional<T>& value) { add(value.has_value()), add(value.value_or(T())); }
    // The fold over the comma adds the parts from first to last, and a part may be an optional or
    // a vector itself.
    template <class... T>
    void add(const std::tuple<T...>& values) {
        std::apply([&](const auto&... value) { (add(value), ...); }, values);
    }
};

// ---- What can be drawn. Braces keep the order from left to right. ----

struct C { static XNumber draw(Case& c) { return c.draw(coordinate2d); } };
struct N { static XNumber draw(Case& c) { return c.draw(lengths); } };
// Odd cases are multiples of 15 degrees, since 15360 / 1024 = 15, up to 24 * 15 = 360 each way.
// Even ones are any raw angle in the same range.
struct A {
    static XNumber draw(Case& c) { return c.draw(c.number % 2 ? Draw{15360, -24, 24} : Draw{1, -368640, 368640}); }
};
// An angle from 0 to 90 degrees: 90 * 1024 = 92160.
struct H { static XNumber draw(Case& c) { return c.draw(Draw{1, 0, 92160}); } };
// From -0.25 to 1.25, so that an interpolation is also asked for factors outside 0 to 1.
struct T { static XNumber draw(Case& c) { return c.draw(Draw{1, -256, 1280}); } };
struct B { static bool draw(Case& c) { return c.draw(Draw{1, 0, 1}).raw == 1; } };
struct K { static XNumber draw(Case& c) { return c.draw(coordinate3d); } };
// Parts may be built from parts: Tri draws three V, each of two C, which makes six values. Since
// all draws share one random sequence, another order of parts gives other cases and another check
// value. The types of the parts also choose the constructor, as with Rectangle from V, V, N or
// from four V.
template <class Type, class... Parts>
struct Of { static Type draw(Case& c) { return Type{Parts::draw(c)...}; } };
using V = Of<XVector2, C, C>;
using W = Of<XVector3, K, K, K>;
// Of unit length but for rounding. What is noted as drawn is the vector before that.
struct U { static XVector2 draw(Case& c) { return V::draw(c).normalized(); } };
// Four corners drawn freely would seldom lie in one plane, so one corner and two edges are drawn
// and the rest follows.
struct Parallelogram {
    XVector3 o, a, b;
    // The corners go round the shape. Braces with three values fill o, a and b, and these are
    // computed from them, so they must stay declared after the three.
    XVector3 p1 = o, p2 = o + a, p3 = o + a + b, p4 = o + b;
};
using Q = Of<Parallelogram, W, W, W>;

using Lin = Of<Line, V, V>;
using Seg = Of<LineSegment, V, V>;
using Cir = Of<Circle, V, N>;
using Tri = Of<Triangle, V, V, V>;
using Tra = Of<Trapezoid, V, V, N, N>;
using Lam = Of<Lampshade, V, N, V, N>;
using Oo = Of<ShapeOo, V, N, V, N, H>;
using Rec = Of<Rectangle, V, V, N>;
using Sim = Of<RectangleSimple, C, C, C, C>;
using Ice = Of<IceCream, V, V, N>;
using Cap = Of<XCapsule3D, W, W, N>;
using Cap2 = Of<XCapsule2D, V, V, N>;

// ---- The operations ----

struct Operation {
    const char* name;
    // The CRC over the results of all 4000 cases.
    uint32_t check;
    // Draws the arguments from the case, calls the function and adds the results to the same case.
    std::function<void(Case&)> run;
};

// The argument types are named by the caller and the function's type is deduced. The result may be
// a single value or a tuple, whatever Case::add takes.
template <class... Arguments, class Function>
Operation over(const char* name, uint32_t check, Function function) {
    return {name, check, [function](Case& c) {
                // Braces again: in a call with parentheses the order of the draws would be up to
                // the compiler.
                std::tuple arguments{Arguments::draw(c)...};
                c.add(std::apply(function, arguments));
            }};
}

// An overloaded function cannot be passed by its name alone. Inside a generic lambda the argument
// types choose the overload, so Angle_Dir2Dir360 appears twice in the table, once with a bool.
#define CALL(function) [](auto... arguments) { return function(arguments...); }
// The first argument is the shape, taken as a copy, and the others go to its member.
#define ASK(member) [](auto shape, auto... arguments) { return shape.member(arguments...); }

using Point = std::optional<XVector2>;

// The reason is an enum, which has to become an integer to be added.
const auto resultOf = [](const Circle::PointWithLineSegmentResult& r) {
    return std::tuple(int(r.reason), r.point1, r.point2, r.count);
};
const auto matrix = [](const Matrix3x3& m) {
    return std::tuple(m.a11, m.a12, m.a13, m.a21, m.a22, m.a23, m.a31, m.a32, m.a33);
};
// Written once for the three shapes that give their corners through four references.
const auto corners = [](auto shape) {
    XVector2 a, b, c, d;
    shape.GetCorners(a, b, c, d);
    return std::tuple(a, b, c, d);
};
// The derived fields are included, so a difference in the constructor shows here and not just
// through the queries that use them.
const auto rectangle = [](const Rectangle& r) {
    return std::tuple(r.start, r.end, r.offset, r.dis_s2e, r.horizontal, r.vertical);
};
const auto borders = [](const RectangleSimple& r) { return std::tuple(r.xmin, r.xmax, r.ymin, r.ymax); };
// Used for two operations: with a direction of unit length and with one of any length.
const auto ray = [](XVector2 center, XNumber radius, XVector2 start, XVector2 direction) {
    Point p1, p2;
    Math2D::Cross_CircleAndRay(center, radius, start, direction, p1, p2);
    return std::tuple(p1, p2);
};

// An operation's place in this list is its seed. A new one belongs at the end: put in between, it
// would shift the seeds of all that follow, and their check values would no longer fit.
const Operation operations[] = {
    over<V, V>("Angle_Dir2Dir", 0x85682a73, CALL(Math2D::Angle_Dir2Dir)),
    over<V, V>("Angle_Dir2Dir360", 0xaadef815, CALL(Math2D::Angle_Dir2Dir360)),
    over<V, V, B>("Angle_Dir2Dir360_isClockWise", 0x60fb9fda, CALL(Math2D::Angle_Dir2Dir360)),
    over<V, V, V>("Is_DirectionInSameSide", 0xbbb00e80, CALL(Math2D::Is_DirectionInSameSide)),
    over<V, V>("is_parallel", 0x860df886, CALL(Math2D::is_parallel)),
    over<A, V>("Rotate_Dir2Dir", 0xfcca9b92, CALL(Math2D::Rotate_Dir2Dir)),
    over<V, V, V, V>("Point_Cross_LineAndLine", 0xba167197, CALL(Math2D::Point_Cross_LineAndLine)),
    over<Lin, Lin>("Point_Cross_LineAndLine_Line", 0x206db239, CALL(Math2D::Point_Cross_LineAndLine)),
    over<V, V, V, V>("Point_Cross_RayAndRay", 0x19e61b76, CALL(Math2D::Point_Cross_RayAndRay)),
    over<V, V, V, V>("Point_Cross_SegmentAndSegment", 0xdad4c957, CALL(Math2D::Point_Cross_SegmentAndSegment)),
    over<Seg, Seg>("Point_Cross_SegmentAndSegment_LineSegment", 0xefb40817,
                   CALL(Math2D::Point_Cross_SegmentAndSegment)),
    over<V, V, V, V>("Point_Cross_SengmentAndLine", 0x32877391, CALL(Math2D::Point_Cross_SengmentAndLine)),
    over<V, Lin>("PointToLineVertical_Line", 0x176a2c85, CALL(Math2D::PointToLineVertical)),
    over<V, V, V>("PointToLineVertical", 0xae4c1bb9, CALL(Math2D::PointToLineVertical)),
    over<V, V, V>("PointToLineMirror", 0x50e2c995, CALL(Math2D::PointToLineMirror)),
    over<V, Seg>("PointToLineSegmentVertical", 0x8893fd48, CALL(Math2D::PointToLineSegmentVertical)),
    over<V, Lin>("DisPointToLine_Line", 0x50b6cf0e, CALL(Math2D::DisPointToLine)),
    over<V, V, V>("DisPointToLinePoint", 0x2583fdfc, CALL(Math2D::DisPointToLinePoint)),
    over<V, V, V>("DisPointToLine", 0xcc66fe86, CALL(Math2D::DisPointToLine)),
    over<V, V, V>("Disance_Point2Line", 0x53b94661, CALL(Math2D::Disance_Point2Line)),
    over<V, V, V>("Disance_Point2LineDir", 0xba10aaee, CALL(Math2D::Disance_Point2LineDir)),
    over<V, V, V, V>("IsPointInTriangle", 0x99dac142, CALL(Math2D::IsPointInTriangle)),
    over<V, V, V, V>("IsPointInOrOnTriangle", 0x4b726402, CALL(Math2D::IsPointInOrOnTriangle)),
    over<Cir, Cir>("Intersection", 0xc7e0050c, [](const Circle& a, const Circle& b) {
        // Both points start out empty, so what the call leaves untouched is part of the check
        // value too.
        Point p1, p2;
        const bool found = Math2D::Intersection(a, b, p1, p2);
        return std::tuple(found, p1, p2);
    }),
    over<V, N, V, V>("Cross_CircleAndSegment", 0x5c9f7628, [](XVector2 center, XNumber radius, XVector2 a, XVector2 b) {
        Point p1, p2;
        Math2D::Cross_CircleAndSegment(center, radius, a, b, p1, p2);
        return std::tuple(p1, p2);
    }),
    over<V, N, V, U>("Cross_CircleAndRay", 0xfa2f0a40, ray),
    over<V, N, V, V>("Cross_CircleAndRay_long", 0xe2770131, ray),
    over<V, N, V>("getTangentByCircleAndPoint", 0xcfde35e6, [](XVector2 center, XNumber radius, XVector2 point) {
        XVector2 t1, t2;
        Math2D::getTangentByCircleAndPoint(center, radius, point, t1, t2);
        return std::tuple(t1, t2);
    }),
    over<Lin>("Line", 0xbe77f2ee, [](const Line& line) { return std::tuple(line.startPoint, line.direction); }),
    over<Seg>("LineSegment", 0xfc3f9eab, [](const LineSegment& s) { return std::tuple(s.length(), s.sqrLength()); }),
    over<Seg, V>("LineSegment.Distance", 0xecf822eb, ASK(Distance)),
    over<Seg, V>("LineSegment.CheckIn", 0xfe61e76f, ASK(CheckIn)),
    over<Seg, Lin>("LineSegment.IntersectionPoint_Line", 0xadf46406, ASK(IntersectionPoint)),
    over<Seg, Seg>("LineSegment.IntersectionPoint_LineSegment", 0x5f8716de, ASK(IntersectionPoint)),
    over<Cir, V>("Circle.CheckIn", 0x89826ce6, ASK(CheckIn)),
    over<Cir, V, V>("Circle.PointWithLineSegment", 0xb409172f, [](const Circle& c, XVector2 a, XVector2 b) {
        return resultOf(c.PointWithLineSegment(a, b));
    }),
    over<V, V, V>("PointWithLineSegmentResult.AddPoint", 0x3a1508e2, [](auto... points) {
        // Three points go in while the result has fields for two, so the check value also covers
        // what a third one does.
        Circle::PointWithLineSegmentResult result;
        (result.AddPoint(points), ...);
        return resultOf(result);
    }),
    over<V, V>("Matrix3x3.BuildT", 0x83b918d3, [](XVector2 shift, XVector2 point) {
        return std::tuple(matrix(Matrix3x3::BuildT(shift)), Matrix3x3::BuildT(shift).Transform(point));
    }),
    over<A, V>("Matrix3x3.BuildR", 0xd1ad2a68, [](XNumber angle, XVector2 point) {
        return std::tuple(matrix(Matrix3x3::BuildR(angle)), Matrix3x3::BuildR(angle).Transform(point));
    }),
    over<Of<Matrix3x3, C, C, C, C, C, C, C, C, C>, V>("Matrix3x3.Transform", 0x02fc9990, ASK(Transform)),

    over<Tri, V>("Triangle.IsIn", 0xc8a07523, ASK(IsIn)),
    over<Tra>("Trapezoid", 0xc44a1fe0, [](const Trapezoid& t) {
        return std::tuple(t.A, t.B, t.dA, t.dB, t.dis_a2b, t.horizontal, t.vertical);
    }),
    over<Tra, V>("Trapezoid.CheckIn", 0x05063342, ASK(CheckIn)),
    over<Tra>("Trapezoid.GetCorners", 0xe5b38fe2, corners),
    over<Lam>("Lampshade", 0x4a9ced15, [](const Lampshade& l) {
        return std::tuple(l.start, l.center, l.r1, l.r2, l.s, l.angle, l.crossPoint);
    }),
    over<Lam, V>("Lampshade.CheckIn", 0xf594fcc6, ASK(CheckIn)),
    over<Oo, V, V>("ShapeOo.checkIn", 0x9da950a8, [](ShapeOo shape, XVector2 pos, XVector2 ownPos) {
        // Asked on a line of its own because r02 must be read after the call. Within the tuple the
        // order of the two would be open.
        const bool isIn = shape.checkIn(pos, ownPos);
        return std::tuple(isIn, shape.r02);
    }),
    over<Rec>("Rectangle", 0x2cf98b48, rectangle),
    over<Of<Rectangle, V, V, V, V>>("Rectangle_corners", 0x27fbef86, rectangle),
    over<Rec, V, V>("Rectangle.SetValue", 0x3f81cb7b, [](Rectangle r, XVector2 start, XVector2 end) {
        r.start = start;
        r.end = end;
        // New ends alone leave the derived fields as they were, so SetValue has to come before
        // they are read. The offset stays the one drawn.
        r.SetValue();
        return rectangle(r);
    }),
    over<Rec, V>("Rectangle.CheckIn", 0x827536d2, ASK(CheckIn)),
    over<Rec>("Rectangle.GetCorners", 0x3919b520, corners),
    over<Rec, V, V>("Rectangle.getCrossPoint", 0x5e217549, ASK(getCrossPoint)),
    over<Rec, V, V>("Rectangle.GetCrossPoint", 0x2529e6e8, [](const Rectangle& r, XVector2 point, XVector2 dir) {
        Point c1, c2;
        XVector2 v1, v2;
        r.GetCrossPoint(point, dir, c1, c2, v1, v2);
        return std::tuple(c1, c2, v1, v2);
    }),
    over<Rec, V>("Rectangle.getNearestPoint", 0xa665a98d, ASK(getNearestPoint)),
    over<Sim>("RectangleSimple", 0x56286297, borders),
    over<Of<RectangleSimple, V, V, V, V>>("RectangleSimple_corners", 0x4e9e12a8, borders),
    over<Sim, V>("RectangleSimple.CheckIn", 0x7c138c29, ASK(CheckIn)),
    over<Sim, V, N>("RectangleSimple.CheckInExtend", 0xc0b52bf8, ASK(CheckInExtend)),
    over<Sim>("RectangleSimple.GetCorners", 0x1d06c8bb, corners),
    over<Sim>("RectangleSimple.GetRandom", 0x72765ef9, ASK(GetRandom)),
    over<Sim, N>("RectangleSimple.Extend", 0xc983848e, [](RectangleSimple r, XNumber value) {
        // Extend changes the copy in place. The value can be negative, so the rectangle shrinks in
        // some cases.
        r.Extend(value);
        return borders(r);
    }),
    over<Sim, V>("RectangleSimple.getNearestPoint", 0xb2c41294, ASK(getNearestPoint)),
    over<Sim, V, V>("RectangleSimple.getCrossPoint", 0x696400eb, [](const RectangleSimple& r, XVector2 a, XVector2 b) {
        const auto found = r.getCrossPoint(a, b);
        return std::tuple(found.count, found.point1, found.point2);
    }),
    over<V, V, V>("CrossResult.Add", 0x1f759524, [](auto... points) {
        RectangleSimple::CrossResult result;
        (result.Add(points), ...);
        return std::tuple(result.count, result.point1, result.point2);
    }),
    over<Ice>("IceCream", 0x1e3e0169, [](const IceCream& i) {
        return std::tuple(i.center, i.start, i.r, i.s, i.angle, i.chordLength);
    }),
    over<Ice, V>("IceCream.CheckIn", 0xf4f5bc4f, ASK(CheckIn)),
    over<Ice, V>("IceCream.checkCone", 0x3eeea95e, ASK(checkCone)),
    over<Ice, V>("IceCream.checkPizza", 0xa0a74863, ASK(checkPizza)),

    over<W, W, W>("Math3D.Angle_Direction2Direction_normal", 0x7d22dbd4, CALL(Math3D::Angle_Direction2Direction)),
    over<W, W>("Math3D.Angle_Direction2Direction", 0xcaf15459, CALL(Math3D::Angle_Direction2Direction)),
    over<W, W>("MathUtil.GetRealAngle", 0xf4c3b82d, CALL(MathUtil::GetRealAngle)),
    over<W, W>("MathUtil.GetRealAngle3D", 0xf8759170, CALL(MathUtil::GetRealAngle3D)),
    over<W, W>("Math3D.AngleXZ", 0x731594d8, CALL(Math3D::AngleXZ)),
    over<W, W, W>("Math3D.Distance_Point2Line", 0x17a19b99, CALL(Math3D::Distance_Point2Line)),
    over<W, W, W>("Math3D.Distance_Point2Segment", 0xb1abca69, CALL(Math3D::Distance_Point2Segment)),
    over<W, W, W>("Math3D.Distance_Point2Segment_nearestPos", 0x2458477e, [](XVector3 p, XVector3 a, XVector3 b) {
        XVector3 nearest;
        // The distance is fetched first, as the same call fills in nearest.
        const XNumber distance = Math3D::Distance_Point2Segment(p, a, b, nearest);
        return std::tuple(distance, nearest);
    }),
    over<W, Q>("Math3D.Distance_Point2RectArea", 0x6a73b0d6, [](XVector3 position, const Parallelogram& q) {
        return Math3D::Distance_Point2RectArea(position, q.p1, q.p2, q.p3, q.p4);
    }),
    over<W, W, W>("Math3D.Is_DirectionInSameSide", 0x8578626b, CALL(Math3D::Is_DirectionInSameSide)),
    over<W, W, W>("Math3D.Is_DirectionInSameSide_OnPlane", 0xef9eb502, CALL(Math3D::Is_DirectionInSameSide_OnPlane)),
    over<W, W, W>("Math3D.Is_DirectionInSameSide_OnPlane_angles", 0x8ea56f74, [](XVector3 dir, XVector3 a, XVector3 b) {
        XNumber angleA, angleB;
        const bool outside = Math3D::Is_DirectionInSameSide_OnPlane(dir, a, b, angleA, angleB);
        return std::tuple(outside, angleA, angleB);
    }),
    over<W, W, W, W>("Math3D.Is_PointInTriangleArea", 0x755aca2c, CALL(Math3D::Is_PointInTriangleArea)),
    over<W, Q>("Math3D.Is_PointInRectZone", 0xb93557f4, [](XVector3 position, const Parallelogram& q) {
        return Math3D::Is_PointInRectZone(position, q.p1, q.p2, q.p3, q.p4);
    }),
    over<W, Q, W>("Math3D.Is_PointInCubeZone", 0x5a714d4f, [](XVector3 p, const Parallelogram& q, XVector3 above) {
        return Math3D::Is_PointInCubeZone(p, q.p1, q.p2, q.p3, q.p4, above);
    }),
    over<W, W, W, W, W>("Math3D.Is_PointInSphericalZone", 0x8d7b6dcc, [](auto... points) {
        XNumber a, b, c, d;
        const bool isIn = Math3D::Is_PointInSphericalZone(points..., a, b, c, d);
        return std::tuple(isIn, a, b, c, d);
    }),
    over<W, W, W>("Math3D.Point_Project_Point2Line", 0x73cf73f3, CALL(Math3D::Point_Project_Point2Line)),
    over<W, W, W, W>("Math3D.Point_Cross_lineAndPlane", 0xe0b2fb6d, CALL(Math3D::Point_Cross_lineAndPlane)),
    over<C, C, C>("MathUtil.QuadraticEquation", 0x5e037476, [](XNumber a, XNumber b, XNumber c) {
        // Optional roots keep an equation without a solution apart from one whose root is 0. On
        // the grid a is often 0 too, which leaves no quadratic term.
        std::optional<XNumber> x1, x2;
        MathUtil::QuadraticEquation(a, b, c, x1, x2);
        return std::tuple(x1, x2);
    }),

    over<Cap, Cap, T>("XCapsule3D.lerp", 0xa18d04b2, [](const XCapsule3D& from, const XCapsule3D& to, XNumber t) {
        const XCapsule3D c = XCapsule3D::lerp(from, to, t);
        return std::tuple(c.Point01, c.Point02, c.Radius);
    }),
    over<Cap, W, W>("XCapsule3D.cross", 0xc9451cbf, [](const XCapsule3D& capsule, XVector3 from, XVector3 to) {
        XCapsule3D::CrossData data;
        const bool found = capsule.cross(from, to, data);
        return std::tuple(found, data.CrossPos, data.CrossLerp, data.CrossNormal);
    }),
    over<Cap, Cap>("XCapsule3D.cross_capsule", 0x1e92f893, [](const XCapsule3D& capsule, const XCapsule3D& other) {
        XCapsule3D::CrossData data;
        // The overload with data. The next operation asks the one without it, on cases of its own,
        // as its seed differs.
        const bool found = capsule.cross(other, data);
        return std::tuple(found, data.CrossPos, data.CrossLerp, data.CrossNormal);
    }),
    over<Cap, Cap>("XCapsule3D.cross_capsule_only", 0x288a1a59, ASK(cross)),
    over<Cap2>("XCapsule2D", 0x431d95b3, [](const XCapsule2D& c) {
        return std::tuple(c.Point01, c.Point02, c.Radius, c._right, c._up, c._right_x);
    }),
    over<Cap2, V, V>("XCapsule2D.cross", 0xff30e1df, [](const XCapsule2D& capsule, XVector2 from, XVector2 to) {
        Point p1, p2;
        const bool found = capsule.cross(from, to, p1, p2);
        return std::tuple(found, p1, p2);
    }),
};

// Takes the 32 bits from the lowest up, which equals the usual reflected CRC-32 over four bytes
// with the least significant first. Working on the value and not on its memory makes the outcome
// independent of the machine's byte order. The caller supplies the starting value of all ones and
// the final inversion.
uint32_t addToCrc32(uint32_t crc, uint32_t value) {
    for (int bit = 0; bit < 32; ++bit, value >>= 1) crc = (crc >> 1) ^ ((crc ^ value) & 1 ? 0xEDB88320 : 0);
    return crc;
}

}  // namespace

TEST(Geometry, EveryBitIsAgreedOn) {
    const char* setting = std::getenv("GEOMETRY");         // an operation's name, or "all" for the check values
    const std::string wanted = setting ? setting : "";
    int seed = 0;
    for (const Operation& operation : operations) {
        // A fresh seed for each operation, so its cases do not depend on how many numbers the ones
        // before it drew.
        XRandom::setSeed(++seed);
        uint32_t crc = ~0u;
        for (int number = 0; number < 4000; ++number) {
            // Starts with empty lists, so nothing of one case gets into the next.
            Case one{number, {}, {}};
            operation.run(one);
            for (const int result : one.results) crc = addToCrc32(crc, result);
            // The check value is complete by now for this case, so printing cannot alter it.
            if (wanted != operation.name) continue;
            std::cout << number << " in";
            for (const int drawn : one.drawn) std::cout << ' ' << drawn;
            std::cout << " out";
            for (const int result : one.results) std::cout << ' ' << result;
            std::cout << '\n';
        }
        // Expects and does not assert, so one run names each operation that differs.
        EXPECT_EQ(~crc, operation.check) << operation.name;
        // Prints eight hex digits, as the table writes them, whether or not the value agreed.
        // After an intended change the new ones can be copied from here.
        if (wanted == "all") std::printf("%s %08x\n", operation.name, ~crc);
    }
}
