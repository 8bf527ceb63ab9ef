#pragma once
// Points and directions in metres. On the pitch plane x runs from goal to goal and y across; in space that is x and z,
// and y points up: xz() and x0z() lead from one to the other.
//
// Alike operations round differently, and matches rely on it: XVector2 * number rounds down, XVector3 * number rounds
// to the nearest, halves up.
//
// Which way a turn goes, seen from above with x to the right and the other axis up:
//   yaw        clockwise: 0 is (0, 1), 90 is (1, 0)
//   rotate     clockwise for a positive yaw, in XVector2 and XVector3
//   Rotate     anticlockwise for a positive angle (only XVector2 has it; RotateSelf too)
//   Angle180   negative when the target lies clockwise; Math2D.Angle_Dir2Dir is positive then

#include "math/int_math.h"

struct XFloat;

/// What brings a vector to length 1, from the sum of its squared raw components.
class UnitScale {
  public:
    explicit constexpr UnitScale(int64_t square)
        : shift(square < shortest ? 21 : 11),            // short vectors get ten more bits
          root(XIntMath::Sqrt_Long(square < shortest ? square << 20 : square)) {}
    constexpr XNumber operator()(XNumber component) const {
        return XNumber::create_row(((int64_t{component.raw} << shift) / root + 1) >> 1);
    }
    /// Lengths of 0.990 to 1.009 pass for 1 and stay as they are.
    static constexpr bool isUnit(int64_t square) { return square >= shortest && square <= 1068155; }

  private:
    static constexpr int64_t shortest = 1028197;
    int shift;
    int64_t root;
};

/// A vector's component divided by a number that is not 0. With a negative one an exact result comes out a step low.
constexpr XNumber divideComponent(XNumber component, XNumber k) {
    const int64_t twice = int64_t{component.raw} * 2048 / k.raw;
    return XNumber::create_row((twice + (k.raw < 0 && component.raw != 0 ? -1 : 1)) >> 1);
}

/// Degrees between two directions, 0..180, from their squared lengths and their product, all in 64 bits.
XNumber angleBetween(int64_t squareA, int64_t squareB, int64_t product);

struct XVector2 {
    XNumber x, y;

    static constexpr int FRACTION_BITS = 10, FRACTION_RANGE = 1024;
    static const XVector2 zero, one, up, down, left, right;

    constexpr XVector2() = default;
    constexpr XVector2(XNumber x, XNumber y) : x(x), y(y) {}
    explicit constexpr XVector2(XNumber both) : x(both), y(both) {}
    template <std::same_as<XFloat> F> constexpr XVector2(F x, F y) : x(XNumber(x)), y(XNumber(y)) {}
    static XVector2 createForwardByYaw(XNumber yaw) { return {XIntMath::Sin(yaw), XIntMath::Cos(yaw)}; }

    constexpr XVector2 yx() const { return {y, x}; }
    constexpr XVector3 x0z() const;
    constexpr XVector3 xy0() const;
    constexpr XVector2 cross() const { return {y, -x}; }                         // a quarter turn clockwise
    constexpr XVector2 MirrorY() const { return {-x, y}; }
    constexpr XVector2 ignoreX() const { return {0, y}; }
    constexpr XVector2 ignoreY() const { return {x, 0}; }

    constexpr XVector2 operator-() const { return {-x, -y}; }
    friend constexpr XVector2 operator+(XVector2 a, XVector2 b) { return {a.x + b.x, a.y + b.y}; }
    friend constexpr XVector2 operator-(XVector2 a, XVector2 b) { return {a.x - b.x, a.y - b.y}; }
    friend constexpr XVector2 operator*(XVector2 a, XVector2 b) { return {shifted(a.x, b.x), shifted(a.y, b.y)}; }
    friend constexpr XVector2 operator*(XVector2 a, XNumber k) { return {shifted(a.x, k), shifted(a.y, k)}; }
    friend constexpr XVector2 operator*(XNumber k, XVector2 a) { return a * k; }
    /// Dividing by zero is logged and gives zero.
    friend constexpr XVector2 operator/(XVector2 a, XNumber k) {
        if (k.raw == 0) {
            logMathError("除0了");
            return {};
        }
        return {divideComponent(a.x, k), divideComponent(a.y, k)};
    }
    constexpr XVector2& operator+=(XVector2 b) { return *this = *this + b; }
    constexpr XVector2& operator-=(XVector2 b) { return *this = *this - b; }
    constexpr XVector2& operator*=(XNumber k) { return *this = *this * k; }
    constexpr XVector2& operator/=(XNumber k) { return *this = *this / k; }
    constexpr bool operator==(const XVector2&) const = default;
    constexpr bool Equals(XVector2 other) const { return *this == other; }
    constexpr int GetHashCode() const { return x.raw ^ y.raw; }

    constexpr XNumber sqrMagnitude() const { return Dot(*this, *this); }
    /// Exactly 1 for lengths of 0.990 to 1.009. Distance and XVector3 have no such band.
    constexpr XNumber magnitude() const {
        const int64_t square = exactDot(*this, *this);
        return UnitScale::isUnit(square) ? XNumber::one : XNumber::create_row(XIntMath::Sqrt_Long(square));
    }
    constexpr XVector2 normalized() const {
        const int64_t square = exactDot(*this, *this);
        if (square <= 0 || UnitScale::isUnit(square)) return *this;
        const UnitScale unit(square);
        return {unit(x), unit(y)};
    }
    static constexpr XNumber Dot(XVector2 a, XVector2 b) { return XNumber::create_row(exactDot(a, b) >> 10); }
    /// Positive when b lies anticlockwise of a.
    static constexpr XNumber Cross(XVector2 a, XVector2 b) {
        return XNumber::create_row((exactProduct(a.x, b.y) - exactProduct(b.x, a.y)) >> 10);
    }
    static constexpr XNumber Distance(XVector2 a, XVector2 b) {
        return XNumber::create_row(XIntMath::Sqrt_Long(exactDot(a - b, a - b)));
    }
    static constexpr XNumber DistanceSquare(XVector2 a, XVector2 b) { return (a - b).sqrMagnitude(); }
    /// The part of v that runs along n.
    static constexpr XVector2 Project(XVector2 v, XVector2 n);

    /// 0..180, without a direction. 0 when one of the two is zero.
    static XNumber Angle(XVector2 a, XVector2 b) {
        return angleBetween(exactDot(a, a), exactDot(b, b), exactDot(a, b));
    }
    /// -180..180: NEGATIVE when `to` lies clockwise of `from`, the opposite of Math2D.Angle_Dir2Dir.
    /// From (0, 1) to (1, 0) it is -90.
    static XNumber Angle180(XVector2 from, XVector2 to) {
        const XNumber angle = Angle(from, to);
        return isClockwise(from, to) ? -angle : angle;
    }
    /// The same turn as Angle180 in [0, 360), anticlockwise. From (0, 1) to (1, 0) it is 270.
    static XNumber Angle360(XVector2 from, XVector2 to) {
        const XNumber angle = Angle180(from, to);
        return angle < 0 ? angle + 360 : angle;
    }
    /// Clockwise from (0, 1), in [-90, 270).
    XNumber getYaw() const {
        const XVector2 direction = normalized();
        const XNumber angle = XIntMath::Asin10(direction.x * 10);
        return direction.y < 0 ? 180 - angle : angle;
    }

    /// ANTICLOCKWISE by an angle, rounding down: (0, 1) by 90 is (-1, 0). With a small r it turns the other way.
    XVector2 Rotate(XNumber angle) const {
        const int s = XIntMath::SinRaw(angle.raw), c = XIntMath::CosRaw(angle.raw);
        return {XNumber::create_row((x.raw * c - y.raw * s) >> 10), XNumber::create_row((y.raw * c + x.raw * s) >> 10)};
    }
    /// Rotate in place.
    XVector2 RotateSelf(XNumber angle) { return *this = Rotate(angle); }
    /// CLOCKWISE by a yaw, to the nearest: (0, 1) by 90 is (1, 0). It brings what is seen by somebody who faces the
    /// yaw onto the pitch. With a capital R it turns the other way.
    XVector2 rotate(XNumber yaw) const {
        const int s = XIntMath::SinRaw(yaw.raw), c = XIntMath::CosRaw(yaw.raw);
        return {XNumber::create_row((x.raw * c + y.raw * s + 512) >> 10),
                XNumber::create_row((y.raw * c - x.raw * s + 512) >> 10)};
    }

    /// t is clamped to 0..1; rounds down. For distances below 2048.
    static constexpr XVector2 Lerp(XVector2 from, XVector2 to, XNumber t) {
        return LerpNoClamp(from, to, XIntMath::Clamp01(t));
    }
    static constexpr XVector2 LerpNoClamp(XVector2 from, XVector2 to, XNumber t) {
        return {XNumber::xlerp(from.x, to.x, t), XNumber::xlerp(from.y, to.y, t)};
    }

    std::string ToString() const;                        // (1.000, -0.500)
    std::string ToString(std::string_view format) const;
    /// "(1.5, -2)", "1.5, -2" or "1.5 -2". Throws std::invalid_argument.
    static XVector2 Parse(std::string_view text);
    friend std::ostream& operator<<(std::ostream& out, XVector2 v);

    /// In 64 bits, not shifted back: 1.0 is 1048576.
    static constexpr int64_t exactDot(XVector2 a, XVector2 b) {
        return exactProduct(a.x, b.x) + exactProduct(a.y, b.y);
    }

  private:
    static constexpr XNumber shifted(XNumber a, XNumber b) { return XNumber::create_row(exactProduct(a, b) >> 10); }
    static constexpr bool isClockwise(XVector2 from, XVector2 to) { return Cross(to, from) > 0; }
};

inline constexpr XVector2 XVector2::zero{0, 0}, XVector2::one{1, 1}, XVector2::up{0, 1}, XVector2::down{0, -1},
                          XVector2::left{-1, 0}, XVector2::right{1, 0};

struct XVector3 {
    XNumber x, y, z;

    static constexpr int FRACTION_BITS = 10, FRACTION_RANGE = 1024;
    static const XVector3 zero, one, up, down, left, right, forward, back;
    static const XVector3 gravity;                       // metres per second, each second

    constexpr XVector3() = default;
    constexpr XVector3(XNumber x, XNumber y, XNumber z) : x(x), y(y), z(z) {}
    template <std::same_as<XFloat> F>
    constexpr XVector3(F x, F y, F z) : x(XNumber(x)), y(XNumber(y)), z(XNumber(z)) {}
    static XVector3 createForwardByYaw(XNumber yaw) { return {XIntMath::Sin(yaw), 0, XIntMath::Cos(yaw)}; }
    static XVector3 createRightByYaw(XNumber yaw) { return createForwardByYaw(yaw + 90); }

    constexpr XVector2 xz() const { return {x, z}; }
    constexpr XVector2 xy() const { return {x, y}; }
    constexpr XVector2 zy() const { return {z, y}; }
    constexpr XVector3 XZMirror() const { return {-x, y, -z}; }
    constexpr XVector3 ignoreX() const { return {0, y, z}; }
    constexpr XVector3 ignoreY() const { return {x, 0, z}; }                     // flat on the pitch
    constexpr XVector3 ignoreZ() const { return {x, y, 0}; }

    constexpr XVector3 operator-() const { return {-x, -y, -z}; }
    friend constexpr XVector3 operator+(XVector3 a, XVector3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
    friend constexpr XVector3 operator-(XVector3 a, XVector3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
    friend constexpr XVector3 operator*(XVector3 a, XNumber k) { return {a.x * k, a.y * k, a.z * k}; }
    friend constexpr XVector3 operator*(XNumber k, XVector3 a) { return a * k; }
    /// Dividing by zero gives zero.
    friend constexpr XVector3 operator/(XVector3 a, XNumber k) {
        if (k.raw == 0) return {};
        return {divideComponent(a.x, k), divideComponent(a.y, k), divideComponent(a.z, k)};
    }
    constexpr XVector3& operator+=(XVector3 b) { return *this = *this + b; }
    constexpr XVector3& operator-=(XVector3 b) { return *this = *this - b; }
    constexpr XVector3& operator*=(XNumber k) { return *this = *this * k; }
    constexpr XVector3& operator/=(XNumber k) { return *this = *this / k; }
    constexpr bool operator==(const XVector3&) const = default;
    constexpr bool Equals(XVector3 other) const { return *this == other; }
    constexpr int GetHashCode() const { return x.raw ^ y.raw ^ z.raw; }

    constexpr XNumber sqrMagnitude() const { return Dot(*this, *this); }
    constexpr XNumber magnitude() const { return XNumber::create_row(XIntMath::Sqrt_Long(exactDot(*this, *this))); }
    constexpr XVector3 normalized() const {
        const int64_t square = exactDot(*this, *this);
        if (square <= 0 || UnitScale::isUnit(square)) return *this;
        const UnitScale unit(square);
        return {unit(x), unit(y), unit(z)};
    }
    constexpr void normalize() { *this = normalized(); }
    /// Brings x and z to length 1 and leaves y.
    constexpr void normalizeXZ() {
        const XVector2 flat = xz().normalized();
        x = flat.x;
        z = flat.y;
    }
    static constexpr XNumber Dot(XVector3 a, XVector3 b) { return XNumber::create_row(exactDot(a, b) >> 10); }
    /// The cosine between a and b.
    static constexpr XNumber DotUnit(XVector3 a, XVector3 b) {
        const int lengthA = a.magnitude().raw, lengthB = b.magnitude().raw;
        return lengthA == 0 || lengthB == 0 ? XNumber::zero
                                            : XNumber::create_row(exactDot(a, b) * 1024 / lengthA / lengthB);
    }
    /// On the pitch (y = 0) it points up when b lies clockwise of a, seen from above.
    static constexpr XVector3 Cross(XVector3 a, XVector3 b) {
        return {XNumber::create_row((exactProduct(a.y, b.z) - exactProduct(b.y, a.z)) >> 10),
                XNumber::create_row((exactProduct(a.z, b.x) - exactProduct(b.z, a.x)) >> 10),
                XNumber::create_row((exactProduct(a.x, b.y) - exactProduct(a.y, b.x)) >> 10)};
    }
    static constexpr XNumber Distance(XVector3 a, XVector3 b) { return (a - b).magnitude(); }
    static constexpr XNumber DistanceXZ(XVector3 a, XVector3 b) { return XVector2::Distance(a.xz(), b.xz()); }
    /// In 64 bits, not shifted back: 1.0 is 1048576.
    static constexpr int64_t SqrDistanceXZ(XVector3 a, XVector3 b) {
        return XVector2::exactDot((a - b).xz(), (a - b).xz());
    }
    /// The part of v that runs along n.
    static constexpr XVector3 Project(XVector3 v, XVector3 n) {
        const XVector3 unit = n.normalized();
        const XNumber along = Dot(v, unit);
        return {XNumber::create_row(exactProduct(unit.x, along) >> 10),
                XNumber::create_row(exactProduct(unit.y, along) >> 10),
                XNumber::create_row(exactProduct(unit.z, along) >> 10)};
    }
    /// What is left of v in the plane square to n.
    static constexpr XVector3 ProjectOnPlane(XVector3 v, XVector3 n) { return v - Project(v, n); }
    /// 0..180. 0 when one of the two is zero.
    static XNumber Angle(XVector3 a, XVector3 b) {
        return angleBetween(exactDot(a, a), exactDot(b, b), exactDot(a, b));
    }
    /// Within one step of 1/1024 in each component.
    static constexpr bool Approximately(XVector3 a, XVector3 b) {
        return XIntMath::Approximately(a.x, b.x) && XIntMath::Approximately(a.y, b.y) &&
               XIntMath::Approximately(a.z, b.z);
    }

    /// CLOCKWISE by a yaw, seen from above, to the nearest: forward by 90 is right. As XVector2.rotate.
    XVector3 rotate(XNumber yaw) const {
        const XVector2 turned = xz().rotate(yaw);
        return {turned.x, y, turned.y};
    }

    /// t is clamped to 0..1; rounds down (XIntMath.Lerp rounds to the nearest). For distances below 2048.
    static constexpr XVector3 Lerp(XVector3 from, XVector3 to, XNumber t) {
        return xlerp(from, to, XIntMath::Clamp01(t));
    }
    static constexpr XVector3 xlerp(XVector3 from, XVector3 to, XNumber t) {
        return {XNumber::xlerp(from.x, to.x, t), XNumber::xlerp(from.y, to.y, t), XNumber::xlerp(from.z, to.z, t)};
    }

    std::string ToString() const;
    std::string ToString(std::string_view format) const;
    static XVector3 Parse(std::string_view text);        // as XVector2.Parse
    friend std::ostream& operator<<(std::ostream& out, XVector3 v);

    static constexpr int64_t exactDot(XVector3 a, XVector3 b) {
        return exactProduct(a.x, b.x) + exactProduct(a.y, b.y) + exactProduct(a.z, b.z);
    }
};

inline constexpr XVector3 XVector3::zero{0, 0, 0}, XVector3::one{1, 1, 1}, XVector3::up{0, 1, 0},
                          XVector3::down{0, -1, 0}, XVector3::left{-1, 0, 0}, XVector3::right{1, 0, 0},
                          XVector3::forward{0, 0, 1}, XVector3::back{0, 0, -1}, XVector3::gravity{0, -9.8_x, 0};

constexpr XVector3 XVector2::x0z() const { return {x, 0, y}; }
constexpr XVector3 XVector2::xy0() const { return {x, y, 0}; }
constexpr XVector2 XVector2::Project(XVector2 v, XVector2 n) { return XVector3::Project(v.x0z(), n.x0z()).xz(); }

constexpr XVector2 XIntMath::Lerp(XVector2 from, XVector2 to, XNumber t) { return from + (to - from) * Clamp01(t); }
constexpr XVector3 XIntMath::Lerp(XVector3 from, XVector3 to, XNumber t) { return from + (to - from) * Clamp01(t); }
constexpr XVector2 XIntMath::Interpolation(XNumber x, XNumber a_min, XNumber a_max, XVector2 from, XVector2 to) {
    return a_min == a_max ? from : Lerp(from, to, (Clamp(x, a_min, a_max) - a_min) / (a_max - a_min));
}

/// Four numbers; products are those of XNumber, lengths have steps of 1/32.
struct XVector4 {
    XNumber x, y, z, w;

    static constexpr XVector4 zero() { return {0, 0, 0, 0}; }
    static constexpr XVector4 one() { return {1, 1, 1, 1}; }

    constexpr XVector4() = default;
    constexpr XVector4(XNumber x, XNumber y, XNumber z = 0, XNumber w = 0) : x(x), y(y), z(z), w(w) {}
    constexpr XVector4(XVector2 v) : XVector4(v.x, v.y) {}
    constexpr XVector4(XVector3 v) : XVector4(v.x, v.y, v.z) {}
    constexpr operator XVector2() const { return {x, y}; }
    constexpr operator XVector3() const { return {x, y, z}; }
    constexpr void Set(XNumber newX, XNumber newY, XNumber newZ, XNumber newW) { *this = {newX, newY, newZ, newW}; }
    /// Throws std::out_of_range beyond 0..3.
    XNumber& operator[](int index);
    const XNumber& operator[](int index) const;

    constexpr XVector2 xy() const { return {x, y}; }
    constexpr XVector2 zw() const { return {z, w}; }

    constexpr XVector4 operator-() const { return {-x, -y, -z, -w}; }
    friend constexpr XVector4 operator+(XVector4 a, XVector4 b) { return {a.x + b.x, a.y + b.y, a.z + b.z, a.w + b.w}; }
    friend constexpr XVector4 operator-(XVector4 a, XVector4 b) { return {a.x - b.x, a.y - b.y, a.z - b.z, a.w - b.w}; }
    friend constexpr XVector4 operator*(XVector4 a, XNumber k) { return {a.x * k, a.y * k, a.z * k, a.w * k}; }
    friend constexpr XVector4 operator*(XNumber k, XVector4 a) { return a * k; }
    friend constexpr XVector4 operator/(XVector4 a, XNumber k) { return {a.x / k, a.y / k, a.z / k, a.w / k}; }
    /// TOLERANT: components may differ by up to 22 steps each. Equals is exact.
    friend constexpr bool operator==(XVector4 a, XVector4 b) { return SqrMagnitude(a - b) == 0; }
    constexpr bool Equals(XVector4 v) const { return x == v.x && y == v.y && z == v.z && w == v.w; }
    constexpr int GetHashCode() const { return x.raw ^ (y.raw << 2) ^ (z.raw >> 2) ^ (w.raw >> 1); }

    static constexpr XVector4 Scale(XVector4 a, XVector4 b) { return {a.x * b.x, a.y * b.y, a.z * b.z, a.w * b.w}; }
    constexpr void Scale(XVector4 s) { *this = Scale(*this, s); }
    static constexpr XNumber Dot(XVector4 a, XVector4 b) { return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w; }
    static constexpr XNumber SqrMagnitude(XVector4 a) { return Dot(a, a); }
    constexpr XNumber SqrMagnitude() const { return Dot(*this, *this); }
    constexpr XNumber sqrMagnitude() const { return Dot(*this, *this); }
    static XNumber Magnitude(XVector4 a) { return XIntMath::Sqrt(Dot(a, a)); }
    XNumber magnitude() const { return Magnitude(*this); }
    static XVector4 Normalize(XVector4 a) {
        const XNumber length = Magnitude(a);
        return length > XNumber::epsilon ? a / length : zero();
    }
    void Normalize() { *this = Normalize(*this); }
    XVector4 normalized() const { return Normalize(*this); }
    static XNumber Distance(XVector4 a, XVector4 b) { return Magnitude(a - b); }
    static constexpr XVector4 Project(XVector4 a, XVector4 b) { return b * Dot(a, b) / Dot(b, b); }
    static constexpr XVector4 Lerp(XVector4 a, XVector4 b, XNumber t) { return a + (b - a) * XIntMath::Clamp01(t); }
    static constexpr XVector4 LerpUnclamped(XVector4 a, XVector4 b, XNumber t) { return a + (b - a) * t; }
    static XVector4 MoveTowards(XVector4 current, XVector4 target, XNumber maxDistanceDelta) {
        const XVector4 way = target - current;
        const XNumber length = way.magnitude();
        return length <= maxDistanceDelta || length == 0 ? target : current + way / length * maxDistanceDelta;
    }
    static constexpr XVector4 Min(XVector4 a, XVector4 b) {
        return {XIntMath::Min(a.x, b.x), XIntMath::Min(a.y, b.y), XIntMath::Min(a.z, b.z), XIntMath::Min(a.w, b.w)};
    }
    static constexpr XVector4 Max(XVector4 a, XVector4 b) {
        return {XIntMath::Max(a.x, b.x), XIntMath::Max(a.y, b.y), XIntMath::Max(a.z, b.z), XIntMath::Max(a.w, b.w)};
    }

    std::string ToString() const;
    std::string ToString(std::string_view format) const;
    static XVector4 Parse(std::string_view text);        // as XVector2.Parse
    friend std::ostream& operator<<(std::ostream& out, XVector4 v);
};
