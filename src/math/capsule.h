#pragma once
// Capsules: goal posts, crossbar and the body parts of the footballers, against which the ball's path is tested.

#include <optional>

#include "math/vectors.h"

struct XCapsule3D {
    struct CrossData {
        XVector3 CrossPos;
        XNumber CrossLerp;                                 // how far along the path, 0..1
        XVector3 CrossNormal;                              // of the capsule's surface, outward, unit length
    };

    XVector3 Point01, Point02;                             // the ends of the axis
    XNumber Radius;

    /// A body part between two poses; `lerp` is held to 0..1.
    static XCapsule3D lerp(const XCapsule3D& cur, const XCapsule3D& next, XNumber lerp);

    /// Where the path of a point meets the capsule. The path is taken 2 cm longer than it is, so that a ball that stops
    /// just short of a post touches it. False leaves crossData zero.
    ///
    /// For a path exactly SQUARE to the axis the capsule has no ends: it is an endless cylinder, and a ball that passes
    /// just beyond the end of a post, within its radius, is reported as a hit.
    bool cross(XVector3 segmentPos01, XVector3 segmentPos02, CrossData& crossData) const;
    /// This capsule's axis against another capsule. CrossPos lies on the surface of `other`.
    bool cross(const XCapsule3D& other, CrossData& ret) const;
    bool cross(const XCapsule3D& other) const;
};

/// A capsule on the pitch plane, with its own frame: Point01 is the origin, _right runs along the axis.
struct XCapsule2D {
    XVector2 Point01, Point02;
    XNumber Radius;
    XVector2 _right, _up;                                  // _up is _right turned a quarter counter-clockwise
    XNumber _right_x;                                      // length of the axis

    XCapsule2D() = default;
    XCapsule2D(XVector2 pos01, XVector2 pos02, XNumber radius);
    /// Where a segment enters and leaves. False when it lies to one side of the capsule's box, or wholly inside it.
    bool cross(XVector2 segmentPos01, XVector2 segmentPos02, std::optional<XVector2>& crossPos01,
               std::optional<XVector2>& crossPos02) const;
    void draw() const {}                                   // a hook for debug drawing, which nobody uses yet
};

struct XSphere {
    XVector3 Position;
    XNumber Radius;
};

struct XCapsule {
    XVector3 PositionA, PositionB;
    XNumber Radius;

    bool checkCross(const XSphere&, const XSphere&, XNumber /*deltaTime*/) const { return false; }
};
