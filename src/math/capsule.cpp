#include "math/capsule.h"

#include "math/geometry2d.h"
#include "math/int_math.h"

namespace {

/// XVector3::Dot rounds the whole sum once; here every product rounds on its own.
XNumber sumOfProducts(XVector3 a, XVector3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }

/// When a point that starts at `offset` from a centre and moves by `step` a metre is exactly `radius` away from it.
struct Passage {
    XNumber enter, leave;
};

std::optional<Passage> passage(XVector3 offset, XVector3 step, XNumber radius) {
    const XNumber a = sumOfProducts(step, step);
    if (a == 0) return {};
    const XNumber b = sumOfProducts(offset * 2, step);
    const XNumber c = sumOfProducts(offset, offset) - radius * radius;
    const XNumber discriminant = b * b - a * 4 * c;
    if (discriminant < 0) return {};
    const XNumber root = XIntMath::Sqrt(discriminant);
    return Passage{(-b - root) / (a * 2), (-b + root) / (a * 2)};
}

}  // namespace

XCapsule3D XCapsule3D::lerp(const XCapsule3D& cur, const XCapsule3D& next, XNumber lerp) {
    return {XIntMath::Lerp(cur.Point01, next.Point01, lerp), XIntMath::Lerp(cur.Point02, next.Point02, lerp),
            XIntMath::Lerp(cur.Radius, next.Radius, lerp)};
}

bool XCapsule3D::cross(XVector3 segmentPos01, XVector3 segmentPos02, CrossData& crossData) const {
    crossData = {};
    const XVector3 path = segmentPos02 - segmentPos01;
    const XNumber withAxis = XVector3::Dot(path, Point02 - Point01);
    // The axis is taken from A to B so that the path never runs against it.
    const XVector3 A = withAxis < 0 ? Point02 : Point01, B = withAxis < 0 ? Point01 : Point02;
    const XVector3 direction = path.normalized(), axis = (B - A).normalized();
    const XVector3 end = segmentPos02 + direction * 0.020_x;
    const XNumber length = (end - segmentPos01).magnitude();

    // Where the path crosses the planes through A and B that cut off the round ends. A path square to the axis never
    // does: for it the cylinder has no ends.
    const XNumber slope = sumOfProducts(direction, axis), startHeight = sumOfProducts(segmentPos01, axis);
    const bool isSquare = withAxis == 0 || slope == 0;
    const XNumber planeA = isSquare ? XNumber(0) : (sumOfProducts(A, axis) - startHeight) / slope;
    const XNumber planeB = isSquare ? XNumber(0) : (sumOfProducts(B, axis) - startHeight) / slope;

    // The first of both crossings that lies on the path and on this part of the capsule.
    const auto hit = [&](const std::optional<Passage>& found, auto belongs) {
        if (found)
            for (const XNumber along : {found->enter, found->leave})
                if (along >= 0 && along <= length && belongs(along)) {
                    crossData.CrossPos = segmentPos01 + direction * along;
                    crossData.CrossLerp = along / length;
                    return true;
                }
        return false;
    };
    const auto pointAwayFrom = [&](XVector3 inner) {
        crossData.CrossNormal = (crossData.CrossPos - inner).normalized();
        return true;
    };

    const XVector3 fromA = segmentPos01 - A;
    if (XVector3::Dot(fromA, axis) <= 0 &&
        hit(passage(fromA, direction, Radius), [&](XNumber along) { return isSquare || along <= planeA; }))
        return pointAwayFrom(A);

    if (isSquare || (length >= planeA && planeB >= 0)) {
        const XVector3 offset = fromA - axis * (startHeight - sumOfProducts(A, axis));
        const XVector3 step = direction - axis * slope;
        if (hit(passage(offset, step, Radius),
                [&](XNumber along) { return isSquare || (planeA <= along && along <= planeB); }))
            return pointAwayFrom(A + axis * XVector3::Dot(crossData.CrossPos - A, axis));
    }

    if ((isSquare || XVector3::Dot(end - B, axis) >= 0) &&
        hit(passage(segmentPos01 - B, direction, Radius), [](XNumber) { return true; }))
        return pointAwayFrom(B);
    return false;
}

bool XCapsule3D::cross(const XCapsule3D& other, CrossData& ret) const {
    const XCapsule3D grown{other.Point01, other.Point02, other.Radius + Radius};
    if (!grown.cross(Point01, Point02, ret)) return false;
    ret.CrossPos = ret.CrossPos - ret.CrossNormal * Radius;
    return true;
}

bool XCapsule3D::cross(const XCapsule3D& other) const {
    CrossData ignored;
    return cross(other, ignored);
}

XCapsule2D::XCapsule2D(XVector2 pos01, XVector2 pos02, XNumber radius)
    : Point01(pos01),
      Point02(pos02),
      Radius(radius),
      _right((pos02 - pos01).normalized()),
      _up(-_right.y, _right.x),
      _right_x((pos02 - pos01).magnitude()) {}

bool XCapsule2D::cross(XVector2 segmentPos01, XVector2 segmentPos02, std::optional<XVector2>& crossPos01,
                       std::optional<XVector2>& crossPos02) const {
    crossPos01 = crossPos02 = std::nullopt;
    const auto local = [&](XVector2 point) {
        return XVector2{XVector2::Dot(point - Point01, _right), XVector2::Dot(point - Point01, _up)};
    };
    const XVector2 p = local(segmentPos01), q = local(segmentPos02);
    const XNumber R = Radius, end = _right_x + R;
    if ((p.y > R && q.y > R) || (p.y < -R && q.y < -R) || (p.x < -R && q.x < -R) || (p.x > end && q.x > end))
        return false;
    const auto inBox = [&](XVector2 at) { return -R < at.x && at.x < end && -R < at.y && at.y < R; };
    if (inBox(p) && inBox(q)) return false;

    // Both ends move along the segment to the border: first to the strip between the long sides, then to the round end
    // if they are beyond it.
    const XVector2 way = (q - p).normalized();
    const XNumber stretch = way.y == 0 ? XNumber(1) : 1 / XIntMath::Abs(way.y);
    XNumber forward = 0, back = 0;                         // of the first end; of the second, negative
    if (way.y >= 0) {
        if (p.y < -R) forward = (-R - p.y) * stretch;
        if (q.y > R) back = -(q.y - R) * stretch;
    } else {
        if (p.y > R) forward = (p.y - R) * stretch;
        if (q.y < -R) back = -(-R - q.y) * stretch;
    }
    const auto toRoundEnd = [&](XVector2 from, XNumber toStrip, int sign) {
        const XVector2 at = from + way * toStrip, beyond{at.x - _right_x, at.y};
        Math2D::Circle cap{XVector2::zero, R};
        if (at.x > _right_x && beyond.magnitude() >= R) cap.center.x = _right_x;
        else if (!(at.x < 0 && at.magnitude() >= R)) return toStrip;
        const auto found = cap.PointWithLineSegment(p, q);
        if (found.count == 0) return XNumber(0);
        const XNumber first = (found.point1 - from).magnitude();
        return (found.count == 1 ? first : XIntMath::Min(first, (found.point2 - from).magnitude())) * sign;
    };
    forward = toRoundEnd(p, forward, 1);
    back = toRoundEnd(q, back, -1);

    const XVector2 direction = (segmentPos02 - segmentPos01).normalized();
    if (forward != 0) crossPos01 = segmentPos01 + direction * forward;
    if (back != 0) crossPos02 = segmentPos02 + direction * back;
    return true;
}
