#pragma once
// Plain float vectors, rotations, matrices and colours, for everything that is only seen or heard. What can change a
// match uses the fixed-point types instead: floats give other bits on other machines.
//
// The world is left-handed and measured in metres and degrees: x is right, y up, z forward. A yaw of +90 turns
// forward into right, a pitch of +90 looks down. Euler angles apply in the order z, x, y.

#include <algorithm>
#include <cmath>
#include <concepts>
#include <cstdint>

#include "math/colour.h"
#include "math/rotations.h"
#include "math/vectors.h"

inline constexpr float radians = 0.017453292f;          // in one degree

constexpr float clamp01(float value) { return value > 0 ? std::min(value, 1.0f) : 0; }       // 0 for a NaN
/// The factor is clamped to 0..1 here and in every lerp. Not called lerp itself: the standard's does not clamp.
constexpr float mix(float from, float to, float factor) { return from + (to - from) * clamp01(factor); }
/// The same angle within -180..180.
inline float wrapAngle(float degrees) { return std::remainder(degrees, 360.0f); }
/// The shorter way round.
inline float lerpAngle(float from, float to, float factor) { return from + wrapAngle(to - from) * clamp01(factor); }
constexpr float approach(float from, float to, float step) {
    return from < to ? std::min(from + step, to) : std::max(from - step, to);
}

struct vec2 {
    float x = 0, y = 0;

    constexpr vec2 operator-() const { return {-x, -y}; }
    constexpr vec2 operator+(vec2 b) const { return {x + b.x, y + b.y}; }
    constexpr vec2 operator-(vec2 b) const { return {x - b.x, y - b.y}; }
    constexpr vec2 operator*(vec2 b) const { return {x * b.x, y * b.y}; }
    constexpr vec2 operator/(vec2 b) const { return {x / b.x, y / b.y}; }
    constexpr vec2 operator*(float b) const { return {x * b, y * b}; }
    constexpr vec2 operator/(float b) const { return {x / b, y / b}; }
    constexpr bool operator==(const vec2&) const = default;
};

struct vec3 {
    float x = 0, y = 0, z = 0;

    constexpr vec3 operator-() const { return {-x, -y, -z}; }
    constexpr vec3 operator+(vec3 b) const { return {x + b.x, y + b.y, z + b.z}; }
    constexpr vec3 operator-(vec3 b) const { return {x - b.x, y - b.y, z - b.z}; }
    constexpr vec3 operator*(vec3 b) const { return {x * b.x, y * b.y, z * b.z}; }
    constexpr vec3 operator/(vec3 b) const { return {x / b.x, y / b.y, z / b.z}; }
    constexpr vec3 operator*(float b) const { return {x * b, y * b, z * b}; }
    constexpr vec3 operator/(float b) const { return {x / b, y / b, z / b}; }
    constexpr bool operator==(const vec3&) const = default;

    constexpr vec2 xy() const { return {x, y}; }
    constexpr vec2 xz() const { return {x, z}; }         // as seen from above
    constexpr vec3 flat() const { return {x, 0, z}; }    // on the ground
};

struct vec4 {
    float x = 0, y = 0, z = 0, w = 0;

    constexpr vec4 operator-() const { return {-x, -y, -z, -w}; }
    constexpr vec4 operator+(vec4 b) const { return {x + b.x, y + b.y, z + b.z, w + b.w}; }
    constexpr vec4 operator-(vec4 b) const { return {x - b.x, y - b.y, z - b.z, w - b.w}; }
    constexpr vec4 operator*(vec4 b) const { return {x * b.x, y * b.y, z * b.z, w * b.w}; }
    constexpr vec4 operator*(float b) const { return {x * b, y * b, z * b, w * b}; }
    constexpr vec4 operator/(float b) const { return {x / b, y / b, z / b, w / b}; }
    constexpr bool operator==(const vec4&) const = default;

    constexpr vec3 xyz() const { return {x, y, z}; }
};

inline constexpr vec3 vecRight{1, 0, 0}, vecUp{0, 1, 0}, vecForward{0, 0, 1}, vecOne{1, 1, 1};

constexpr float dot(vec2 a, vec2 b) { return a.x * b.x + a.y * b.y; }
constexpr float dot(vec3 a, vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
constexpr float dot(vec4 a, vec4 b) { return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w; }
constexpr float cross(vec2 a, vec2 b) { return a.x * b.y - a.y * b.x; }
constexpr vec3 cross(vec3 a, vec3 b) { return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x}; }
constexpr vec3 min(vec3 a, vec3 b) { return {std::min(a.x, b.x), std::min(a.y, b.y), std::min(a.z, b.z)}; }
constexpr vec3 max(vec3 a, vec3 b) { return {std::max(a.x, b.x), std::max(a.y, b.y), std::max(a.z, b.z)}; }

template <class V> concept FloatVector = requires(V v) { { dot(v, v) } -> std::same_as<float>; v * 1.0f; };

template <FloatVector V> constexpr V operator*(float a, V b) { return b * a; }
template <FloatVector V> constexpr V& operator+=(V& a, V b) { return a = a + b; }
template <FloatVector V> constexpr V& operator-=(V& a, V b) { return a = a - b; }
template <FloatVector V> constexpr V& operator*=(V& a, float b) { return a = a * b; }
template <FloatVector V> constexpr V& operator/=(V& a, float b) { return a = a / b; }
template <FloatVector V> float length(V a) { return std::sqrt(dot(a, a)); }
template <FloatVector V> float distance(V a, V b) { return length(a - b); }
/// A vector too short to have a direction gives zero.
template <FloatVector V> V normalized(V a) {
    const float size = length(a);
    return size > 1e-5f ? a / size : V{};
}
template <FloatVector V> constexpr V lerp(V from, V to, float factor) { return from + (to - from) * clamp01(factor); }
/// One step towards a point, never past it.
template <FloatVector V> V approach(V from, V to, float step) {
    const float way = distance(from, to);
    return way <= step || way == 0 ? to : from + (to - from) * (step / way);
}
template <FloatVector V> V clampLength(V a, float longest) {
    const float size = length(a);
    return size > longest ? a * (longest / size) : a;
}
/// Between two directions, 0..180; 0 when one has no length.
template <FloatVector V> float angle(V a, V b) {
    const float size = std::sqrt(dot(a, a) * dot(b, b));
    return size > 1e-15f ? std::acos(std::clamp(dot(a, b) / size, -1.0f, 1.0f)) / radians : 0;
}
/// Positive when the turn from a to b is one by a positive angle about the axis.
inline float signedAngle(vec3 a, vec3 b, vec3 axis) { return dot(axis, cross(a, b)) < 0 ? -angle(a, b) : angle(a, b); }
/// What is left of a vector in the plane square to a normal of length 1.
constexpr vec3 onPlane(vec3 a, vec3 normal) { return a - normal * dot(a, normal); }

struct quat {
    float x = 0, y = 0, z = 0, w = 1;

    static quat turn(vec3 axis, float degrees) {
        const vec3 v = normalized(axis) * std::sin(degrees * radians / 2);
        return {v.x, v.y, v.z, std::cos(degrees * radians / 2)};
    }
    static quat euler(vec3 degrees) {
        return turn(vecUp, degrees.y) * turn(vecRight, degrees.x) * turn(vecForward, degrees.z);
    }
    static quat euler(float x, float y, float z) { return euler({x, y, z}); }
    /// Turns forward and up into these directions. No rotation when there is no direction.
    static quat look(vec3 forward, vec3 up = vecUp);
    /// The shortest turn of one direction into another.
    static quat between(vec3 from, vec3 to);
    /// From three directions at right angles, each of length 1.
    static quat axes(vec3 right, vec3 up, vec3 forward);

    constexpr quat operator*(quat b) const {             // b first
        return {w * b.x + x * b.w + y * b.z - z * b.y, w * b.y - x * b.z + y * b.w + z * b.x,
                w * b.z + x * b.y - y * b.x + z * b.w, w * b.w - x * b.x - y * b.y - z * b.z};
    }
    constexpr vec3 operator*(vec3 v) const {
        const vec3 axis{x, y, z}, side = cross(axis, v) * 2.0f;
        return v + side * w + cross(axis, side);
    }
    constexpr quat operator-() const { return {-x, -y, -z, -w}; }          // the same rotation
    constexpr quat operator+(quat b) const { return {x + b.x, y + b.y, z + b.z, w + b.w}; }
    constexpr quat operator*(float b) const { return {x * b, y * b, z * b, w * b}; }
    constexpr quat inverse() const { return {-x, -y, -z, w}; }
    constexpr bool operator==(const quat&) const = default;

    constexpr vec3 right() const { return *this * vecRight; }
    constexpr vec3 up() const { return *this * vecUp; }
    constexpr vec3 forward() const { return *this * vecForward; }
    /// Degrees, each within 0..360. Looking straight up or down there is no roll.
    vec3 euler() const;
};

constexpr float dot(quat a, quat b) { return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w; }
inline quat normalized(quat q) {
    const float size = std::sqrt(dot(q, q));
    return size > 1e-5f ? quat{q.x / size, q.y / size, q.z / size, q.w / size} : quat{};
}
inline vec3 quat::euler() const {
    const quat q = normalized(*this);                    // rotations from fixed point are a little too long or short
    const vec3 f = q.forward(), r = q.right();
    const auto positive = [](float angle) { return angle < 0 ? angle / radians + 360 : angle / radians; };
    const float pitch = std::asin(std::clamp(-f.y, -1.0f, 1.0f));
    if (std::abs(f.y) > 0.99999f) return {positive(pitch), positive(std::atan2(-r.z, r.x)), 0};
    return {positive(pitch), positive(std::atan2(f.x, f.z)), positive(std::atan2(r.y, q.up().y))};
}
/// Degrees between two rotations, 0..180.
inline float angle(quat a, quat b) {
    const quat d = b * a.inverse();
    return 2 * std::atan2(length(vec3{d.x, d.y, d.z}), std::abs(d.w)) / radians;
}
/// Takes the shorter way and stays a rotation.
inline quat lerp(quat from, quat to, float factor) {
    const float t = clamp01(factor), s = dot(from, to) < 0 ? -t : t, f = 1 - t;
    return normalized(from * f + to * s);
}
/// As lerp, at an even speed of turning.
inline quat slerp(quat from, quat to, float factor) {
    const float cosine = std::abs(dot(from, to)), t = clamp01(factor);
    if (cosine > 0.9995f) return lerp(from, to, t);
    const float half = std::acos(cosine), a = std::sin((1 - t) * half) / std::sin(half);
    const float b = std::sin(t * half) / std::sin(half) * (dot(from, to) < 0 ? -1.0f : 1.0f);
    return normalized(from * a + to * b);
}
inline quat approach(quat from, quat to, float degrees) {
    const float way = angle(from, to);
    return way <= degrees || way == 0 ? to : slerp(from, to, degrees / way);
}

inline quat quat::axes(vec3 r, vec3 u, vec3 f) {
    const float trace = r.x + u.y + f.z;
    if (trace > 0) return normalized(quat{u.z - f.y, f.x - r.z, r.y - u.x, 1 + trace});
    if (r.x >= u.y && r.x >= f.z) return normalized(quat{1 + r.x - u.y - f.z, r.y + u.x, f.x + r.z, u.z - f.y});
    if (u.y >= f.z) return normalized(quat{r.y + u.x, 1 + u.y - r.x - f.z, u.z + f.y, f.x - r.z});
    return normalized(quat{f.x + r.z, u.z + f.y, 1 + f.z - r.x - u.y, r.y - u.x});
}
inline quat quat::look(vec3 forward, vec3 up) {
    const vec3 f = normalized(forward);
    if (f == vec3{}) return {};
    const vec3 r = normalized(cross(up, f));
    return r == vec3{} ? between(vecForward, f) : axes(r, cross(f, r), f);
}
inline quat quat::between(vec3 from, vec3 to) {
    const vec3 a = normalized(from), b = normalized(to), axis = cross(a, b);
    const float cosine = dot(a, b);
    if (cosine > -0.9999f) return normalized(quat{axis.x, axis.y, axis.z, 1 + cosine});
    return turn(cross(a, std::abs(a.x) < 0.9f ? vecRight : vecUp), 180);          // any way round will do
}

/// Four columns: where the three axes and the origin go. In memory it is what the graphics card wants.
struct mat4 {
    vec4 x{1, 0, 0, 0}, y{0, 1, 0, 0}, z{0, 0, 1, 0}, w{0, 0, 0, 1};

    static constexpr mat4 place(vec3 position, quat rotation = {}, vec3 scale = vecOne) {
        const vec3 r = rotation.right() * scale.x, u = rotation.up() * scale.y, f = rotation.forward() * scale.z;
        return {{r.x, r.y, r.z, 0}, {u.x, u.y, u.z, 0}, {f.x, f.y, f.z, 0}, {position.x, position.y, position.z, 1}};
    }
    /// What a camera at the origin sees forward, as clip coordinates. The field of view is the vertical one.
    static mat4 perspective(float fov, float aspect, float near, float far) {
        const float high = 1 / std::tan(fov * radians / 2), depth = far - near;
        return {{high / aspect, 0, 0, 0}, {0, high, 0, 0},
                {0, 0, (far + near) / depth, 1}, {0, 0, -2 * far * near / depth, 0}};
    }
    static constexpr mat4 ortho(float halfWidth, float halfHeight, float near, float far) {
        const float depth = far - near;
        return {{1 / halfWidth, 0, 0, 0}, {0, 1 / halfHeight, 0, 0},
                {0, 0, 2 / depth, 0}, {0, 0, -(far + near) / depth, 1}};
    }

    constexpr vec4 operator*(vec4 v) const { return x * v.x + y * v.y + z * v.z + w * v.w; }
    constexpr mat4 operator*(const mat4& b) const { return {*this * b.x, *this * b.y, *this * b.z, *this * b.w}; }
    constexpr bool operator==(const mat4&) const = default;
    constexpr vec3 point(vec3 p) const { return x.xyz() * p.x + y.xyz() * p.y + z.xyz() * p.z + w.xyz(); }
    constexpr vec3 direction(vec3 d) const { return x.xyz() * d.x + y.xyz() * d.y + z.xyz() * d.z; }
    constexpr vec3 position() const { return w.xyz(); }
    /// The way back from a placement (never from a projection). What is squeezed flat has none and gives the identity.
    constexpr mat4 inverse() const {
        const vec3 a = x.xyz(), b = y.xyz(), c = z.xyz(), bc = cross(b, c), ca = cross(c, a), ab = cross(a, b);
        const float volume = dot(a, bc);
        if (volume == 0) return {};
        const vec3 r = bc / volume, u = ca / volume, f = ab / volume, p = w.xyz();
        return {{r.x, u.x, f.x, 0}, {r.y, u.y, f.y, 0}, {r.z, u.z, f.z, 0}, {-dot(r, p), -dot(u, p), -dot(f, p), 1}};
    }
};

constexpr colour lerp(colour from, colour to, float factor) { return from + (to + from * -1) * clamp01(factor); }
/// A channel as a byte: clamped, and rounded to the nearest.
constexpr uint8_t toByte(float channel) { return static_cast<uint8_t>(clamp01(channel) * 255 + 0.5f); }

// What a match has computed, for showing it. The way back is for settings and input, before they enter a match.
constexpr float toFloat(XNumber n) { return static_cast<float>(n); }
constexpr vec2 toFloat(XVector2 v) { return {toFloat(v.x), toFloat(v.y)}; }
constexpr vec3 toFloat(XVector3 v) { return {toFloat(v.x), toFloat(v.y), toFloat(v.z)}; }
constexpr vec4 toFloat(XVector4 v) { return {toFloat(v.x), toFloat(v.y), toFloat(v.z), toFloat(v.w)}; }
constexpr quat toFloat(XQuaternion q) { return {toFloat(q.x), toFloat(q.y), toFloat(q.z), toFloat(q.w)}; }
constexpr XNumber toFixed(float f) { return XNumber(f); }
constexpr XVector2 toFixed(vec2 v) { return {XNumber(v.x), XNumber(v.y)}; }
constexpr XVector3 toFixed(vec3 v) { return {XNumber(v.x), XNumber(v.y), XNumber(v.z)}; }
constexpr XQuaternion toFixed(quat q) { return {XNumber(q.x), XNumber(q.y), XNumber(q.z), XNumber(q.w)}; }
