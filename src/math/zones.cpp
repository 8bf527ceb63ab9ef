/*
 * Answers whether a point lies in a zone, and gives corners and border crossings, all in
 * fixed-point numbers. The constructors of the derived-value shapes work out lengths, unit axes
 * and angles once, and the tests read those, so a changed centre or radius leaves them stale until
 * they are worked out again. The strip shapes project the point onto two axes, while the round
 * ones try the discs first and then an angle from a tip. RectangleSimple keeps only its four
 * limits.
 */
#include "math/zones.h"

#include <algorithm>
#include <tuple>
#include <utility>

#include "math/int_math.h"
#include "math/random.h"

namespace {

/// Of two equally near corners the first.
XVector2 nearestCorner(XVector2 pos, XVector2 a, XVector2 b, XVector2 c, XVector2 d) {
    XVector2 nearest = a;
    for (const XVector2 corner : {b, c, d})
        if (XVector2::DistanceSquare(corner, pos) < XVector2::DistanceSquare(nearest, pos)) nearest = corner;
    return nearest;
}

// Strict at both ends, which is what puts the borders of Trapezoid and Rectangle outside. An empty
// range, such as a half-width of 0, holds nothing.
bool within(XNumber value, XNumber low, XNumber high) { return low < value && value < high; }

}  // namespace

namespace Math2DStruct {

bool Triangle::IsIn(XVector2 point) const {
    // With the point as origin, the y of each cross product tells on which side of an edge it
    // lies. Three equal signs mean inside, for either order of the corners.
    const XVector3 toA = (a - point).x0z(), toB = (b - point).x0z(), toC = (c - point).x0z();
    const int turn = XIntMath::Sign(XVector3::Cross(toA, toB).y);
    return turn != 0 && turn == XIntMath::Sign(XVector3::Cross(toB, toC).y) &&
           turn == XIntMath::Sign(XVector3::Cross(toC, toA).y);
}

// With A equal to B the axes and the length are zero, and CheckIn then refuses every point.
Trapezoid::Trapezoid(XVector2 A, XVector2 B, XNumber dA, XNumber dB)
    : A(A), B(B), dA(dA), dB(dB), dis_a2b((A - B).magnitude()), vertical((B - A).normalized()) {
    horizontal = vertical.rotate(90);
}

bool Trapezoid::CheckIn(XVector2 point) const {
    const XVector2 fromA = point - A;
    const XNumber along = XVector2::Dot(fromA, vertical);
    // Passing this test means dis_a2b is above 0, so the division below is sound. With dA 1, dB 3
    // and length 10, a point 5 along gets a half-width of 2.
    if (!within(along, 0, dis_a2b)) return false;
    const XNumber halfWidth = XIntMath::Lerp(dA, dB, along / dis_a2b);
    return within(XVector2::Dot(fromA, horizontal), -halfWidth, halfWidth);
}

void Trapezoid::GetCorners(XVector2& a, XVector2& b, XVector2& c, XVector2& d) const {
    a = A + horizontal * dA;
    b = A - horizontal * dA;
    c = B + horizontal * dB;
    d = B - horizontal * dB;
}

Lampshade::Lampshade(XVector2 point1, XNumber r1, XVector2 point2, XNumber r2)
    : start(point1), center(point2), r1(r1), r2(r2) {
    // The parameters hide the members and keep their old values after the swap, so everything
    // below must read this->r1 and this->r2.
    if (r1 > r2) {
        std::swap(start, center);
        std::swap(this->r1, this->r2);
    }
    s = (center - start).magnitude();
    const XNumber growth = this->r2 - this->r1;
    // Equal radii have parallel tangents that never meet. CheckIn therefore measures the distance
    // to the centre line for them and leaves crossPoint alone.
    if (growth <= 0) return;
    angle = s == 0 ? XNumber(90) : XIntMath::Atan(growth / s);
    // By similar triangles: radii 1 and 3 with centres 10 apart put the point 1 * 10 / 2 = 5
    // behind the smaller centre.
    crossPoint = start + (start - center).normalized() * (this->r1 * s / growth);
}

bool Lampshade::CheckIn(XVector2 point) const {
    if (r1 <= 0 && r2 <= 0) return false;
    if ((point - start).sqrMagnitude() < r1 * r1 || (point - center).sqrMagnitude() < r2 * r2) return true;
    if (XVector2::Dot(start - point, center - point) > 0) return false;       // not between the circles
    if (r1 == r2) return Math2D::DisPointToLinePoint(point, start, center) < r1;
    return XVector2::Angle(point - crossPoint, center - crossPoint) < angle;
}

bool ShapeOo::checkIn(XVector2 pos, XVector2 /*ownPos*/) {
    const XVector2 ahead = pos02 - pos01, toPos = pos - pos01;
    if (XVector2::Angle(-ahead, toPos) < angle) return false;                 // behind the ball nobody is in the way
    if (toPos.sqrMagnitude() < r01 * r01 || (pos - pos02).sqrMagnitude() < r02 * r02) return true;
    // The apex below divides by r02 / r01 - 1, which equal radii would make 0. The tests above
    // still ran with the old r02.
    if (r02 <= r01) r02 = r01 + 0.1_x;
    if (ahead.sqrMagnitude() < (r02 + r01) * (r02 + r01)) return false;       // they overlap: no cone between them

    const XNumber opening = XIntMath::Asin10((r02 - r01) * 10 / ahead.magnitude());
    // Radii 1 and 2 at a distance of 10 give a factor of 1 / (2 - 1) + 1 = 2, so the apex lies 20
    // behind pos02 and 10 behind pos01.
    const XVector2 apex = pos02 - ahead * (1 / (r02 / r01 - 1) + 1);          // where the outer tangents meet
    const XVector2 fromApex = pos - apex;
    return XVector2::Angle(fromApex, ahead) <= opening && fromApex.magnitude() <= (pos02 - apex).magnitude();
}

}  // namespace Math2DStruct

IceCream::IceCream(XVector2 start, XVector2 center, XNumber r)
    : center(center), start(start), r(r), s((center - start).magnitude()) {
    if (r > 0) angle = XIntMath::Asin10(r * 10 / s);
    // The tangent length by Pythagoras: s 5 and r 3 give 4. Max keeps the root from a negative
    // number when the tip lies inside the disc.
    chordLength = r > 0 ? XIntMath::Sqrt(XIntMath::Max(0, s * s - r * r)) : s;
}

bool IceCream::CheckIn(XVector2 point) const {
    if (r <= 0) return false;
    return s > r ? checkCone(point) : checkPizza(point);
}

bool IceCream::checkCone(XVector2 point) const {
    if ((point - center).sqrMagnitude() < r * r) return true;
    // The tangent length is far enough, because every ray within the cone has entered the disc by
    // then, and the disc was tested above.
    if ((point - start).sqrMagnitude() >= chordLength * chordLength) return false;
    return XIntMath::Abs(Math2D::Angle_Dir2Dir(center - start, point - start)) < angle;
}

bool IceCream::checkPizza(XVector2 point) const {
    if ((point - center).sqrMagnitude() > r * r) return false;
    // The bite spans 80 degrees to either side of the direction from the centre out through start.
    return XVector2::Angle(point - start, start - center) >= 80;
}

Rectangle::Rectangle(XVector2 start, XVector2 end, XNumber offset) : start(start), end(end), offset(offset) {
    SetValue();
}

// Here horizontal runs from point2 to point1, so it may point opposite to the one SetValue would
// give, which swaps the sides of a and b. The other initialisers read start and end, which must
// stay declared first.
Rectangle::Rectangle(XVector2 point1, XVector2 point2, XVector2 point3, XVector2 point4)
    : start((point3 + point4) / 2),
      end((point1 + point2) / 2),
      offset((point1 - point2).magnitude() / 2),
      dis_s2e((start - end).magnitude()),
      horizontal((point1 - point2).normalized()),
      vertical((end - start).normalized()) {}

void Rectangle::SetValue() {
    dis_s2e = (start - end).magnitude();
    vertical = (end - start).normalized();
    horizontal = vertical.rotate(90);
}

bool Rectangle::CheckIn(XVector2 point) const {
    const XVector2 fromStart = point - start;
    return within(XVector2::Dot(fromStart, horizontal), -offset, offset) &&
           within(XVector2::Dot(fromStart, vertical), 0, dis_s2e);
}

void Rectangle::GetCorners(XVector2& a, XVector2& b, XVector2& c, XVector2& d) const {
    a = start + horizontal * offset;
    b = start + horizontal * -offset;
    c = a + vertical * dis_s2e;
    d = b + vertical * dis_s2e;
}

std::optional<XVector2> Rectangle::getCrossPoint(XVector2 pos01, XVector2 pos02) const {
    XVector2 a, b, c, d;
    GetCorners(a, b, c, d);
    // When both long sides are crossed, the one through a and c wins, even if the other is nearer
    // to pos01.
    const auto crossing = Math2D::Point_Cross_SegmentAndSegment(a, c, pos01, pos02);
    return crossing ? crossing : Math2D::Point_Cross_SegmentAndSegment(b, d, pos01, pos02);
}

void Rectangle::GetCrossPoint(XVector2 point, XVector2 dir, std::optional<XVector2>& c1, std::optional<XVector2>& c2,
                              XVector2& v1, XVector2& v2) const {
    c1 = c2 = std::nullopt;
    const auto squareTo = [&](XVector2 side) { return dir.x * side.y - dir.y * side.x; };
    if (CheckIn(point)) c1 = point;
    else if (squareTo(vertical) == 0 || squareTo(horizontal) == 0) return;

    XVector2 a, b, c, d;
    GetCorners(a, b, c, d);
    for (const auto& [from, to] : {std::pair(a, b), std::pair(a, c), std::pair(b, d), std::pair(d, c)}) {
        const auto crossing = Math2D::Point_Cross_SengmentAndLine(from, to, point, dir);
        // The crossing is sought on the whole line, so those behind the point are dropped here.
        // The rest are kept in the order of the sides, not by distance.
        if (!crossing || XVector2::Dot(*crossing - point, dir) < 0) continue;
        if (c1) {
            c2 = crossing;
            break;
        }
        c1 = crossing;
    }
    if (!c2) return;
    v1 = start + vertical * XVector2::Dot(*c1 - start, vertical);
    v2 = start + vertical * XVector2::Dot(*c2 - start, vertical);
}

XVector2 Rectangle::getNearestPoint(XVector2 pos) const {
    XVector2 a, b, c, d;
    GetCorners(a, b, c, d);
    return nearestCorner(pos, a, b, c, d);
}

void RectangleSimple::CrossResult::Add(XVector2 point) {
    // The count goes on past 2, but only the first two points are kept.
    ++count;
    if (count == 1) point1 = point;
    if (count == 2) point2 = point;
}

void RectangleSimple::SetValue(XNumber x1, XNumber x2, XNumber y1, XNumber y2) {
    xmin = XIntMath::Min(x1, x2);
    xmax = XIntMath::Max(x1, x2);
    ymin = XIntMath::Min(y1, y2);
    ymax = XIntMath::Max(y1, y2);
}

void RectangleSimple::SetValue(XVector2 point1, XVector2 point2, XVector2 point3, XVector2 point4) {
    // The list form of std::minmax returns values, not references, so tying them to the members is
    // sound. Tilted corners give the box around them.
    std::tie(xmin, xmax) = std::minmax({point1.x, point2.x, point3.x, point4.x});
    std::tie(ymin, ymax) = std::minmax({point1.y, point2.y, point3.y, point4.y});
}

bool RectangleSimple::CheckInExtend(XVector2 point, XNumber exLength) const {
    return point.x >= xmin - exLength && point.x <= xmax + exLength && point.y >= ymin - exLength &&
           point.y <= ymax + exLength;
}

void RectangleSimple::GetCorners(XVector2& a, XVector2& b, XVector2& c, XVector2& d) const {
    a = {xmin, ymin};
    b = {xmax, ymin};
    c = {xmin, ymax};
    d = {xmax, ymax};
}

XVector2 RectangleSimple::getNearestPoint(XVector2 pos) const {
    XVector2 a, b, c, d;
    GetCorners(a, b, c, d);
    return nearestCorner(pos, a, b, c, d);
}

XVector2 RectangleSimple::GetRandom() const {
    const XNumber x = XRandom::Range(xmin, xmax);          // x is drawn first
    const XNumber y = XRandom::Range(ymin, ymax);
    return {x, y};
}

// A negative value shrinks the rectangle. Beyond half its width the limits pass each other, and
// CheckIn then refuses every point.
void RectangleSimple::Extend(XNumber value) {
    xmin -= value;
    xmax += value;
    ymin -= value;
    ymax += value;
}

RectangleSimple::CrossResult RectangleSimple::getCrossPoint(XVector2 pos01, XVector2 pos02) const {
    XVector2 a, b, c, d;
    GetCorners(a, b, c, d);
    CrossResult result;
    XNumber nearest = XNumber::MaxValue;
    for (const auto& [from, to] : {std::pair(a, b), std::pair(a, c), std::pair(d, b), std::pair(d, c)}) {
        const auto crossing = Math2D::Point_Cross_SegmentAndSegment(from, to, pos01, pos02);
        if (!crossing) continue;
        const XNumber distance = XVector2::Distance(*crossing, pos01);
        // With x and y from 0 to 10, a segment from (-5, 5) to (15, 5) meets the left side at
        // distance 5 and skips the right one at 15: count 1. Reversed, it takes the left at 15,
        // then the right at 5: count 2, with the nearer crossing in point2.
        if (distance >= nearest) continue;
        result.Add(*crossing);
        nearest = distance;
    }
    return result;
}
