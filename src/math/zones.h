#pragma once
// Zones of the pitch: what a footballer sees, the lane of a pass, the pitch itself. Each answers whether a point lies
// inside; whether its border belongs to it is part of the rules and stands beside the question.

#include "math/geometry2d.h"

namespace Math2DStruct {

struct Triangle {
    XVector2 a, b, c;

    /// Edges are outside. Corners may go round either way.
    bool IsIn(XVector2 point) const;
};

/// A strip from A to B whose half-width goes evenly from dA to dB.
struct Trapezoid {
    XVector2 A, B;
    XNumber dA, dB;
    XNumber dis_a2b;
    XVector2 horizontal, vertical;                         // unit vectors across the strip and from A to B

    Trapezoid() = default;
    Trapezoid(XVector2 A, XVector2 B, XNumber dA, XNumber dB);
    bool CheckIn(XVector2 point) const;                    // borders are outside
    void GetCorners(XVector2& a, XVector2& b, XVector2& c, XVector2& d) const;
    void Draw(XVector2 /*point*/) const {}                 // a hook for debug drawing, which nobody uses yet
};

/// Two discs joined by their outer tangents. The smaller one is always `start`, whichever was passed first.
struct Lampshade {
    XVector2 start, center;
    XNumber r1, r2;
    XNumber s;                                             // between the centres
    XNumber angle;                                         // half the opening between the tangents, degrees
    XVector2 crossPoint;                                   // where the tangents meet, behind `start`

    Lampshade() = default;
    Lampshade(XVector2 point1, XNumber r1, XVector2 point2, XNumber r2);
    bool CheckIn(XVector2 point) const;
};

/// The area ahead of the ball in which an opponent is in the way: two circles joined by their outer tangents, without
/// a sector behind the first one.
struct ShapeOo {
    XVector2 pos01;                                        // the ball
    XNumber r01;
    XVector2 pos02;
    XNumber r02;
    XNumber angle;                                         // half the sector that is left out, degrees

    /// CHANGES the shape: where r02 is not the larger radius, it becomes r01 + 0.1 and stays so for later questions.
    bool checkIn(XVector2 pos, XVector2 ownPos);
};

}  // namespace Math2DStruct

/// A disc and the cone from a point outside that touches it; from a point inside, the disc with a bite taken out.
struct IceCream {
    XVector2 center, start;                                // of the disc; the tip of the cone
    XNumber r, s;                                          // radius; from the tip to the centre
    XNumber angle;                                         // half the opening of the cone, degrees
    XNumber chordLength;                                   // from the tip to where the cone touches the disc

    IceCream() = default;
    IceCream(XVector2 start, XVector2 center, XNumber r);
    bool CheckIn(XVector2 point) const;
    bool checkCone(XVector2 point) const;
    bool checkPizza(XVector2 point) const;
};

/// A rectangle that lies any way, given by its centre line.
struct Rectangle {
    XVector2 start, end;                                   // the middles of the short sides
    XNumber offset;                                        // half the width
    XNumber dis_s2e;
    XVector2 horizontal, vertical;                         // unit vectors across and from start to end

    Rectangle() = default;
    Rectangle(XVector2 start, XVector2 end, XNumber offset);
    /// Two corners of the far side, then two of the near side.
    Rectangle(XVector2 point1, XVector2 point2, XVector2 point3, XVector2 point4);
    /// To be called after `start` or `end` changed.
    void SetValue();

    bool CheckIn(XVector2 point) const;                    // borders are outside
    /// a and b at the start, c and d at the end; a-c and b-d are the long sides.
    void GetCorners(XVector2& a, XVector2& b, XVector2& c, XVector2& d) const;
    /// Where a segment crosses a long side; the short sides are not looked at.
    std::optional<XVector2> getCrossPoint(XVector2 pos01, XVector2 pos02) const;
    /// Where a ray crosses the border. A point inside counts as the first crossing. v1 and v2 are the feet of both
    /// crossings on the centre line, written only when there are two.
    void GetCrossPoint(XVector2 point, XVector2 dir, std::optional<XVector2>& c1, std::optional<XVector2>& c2,
                       XVector2& v1, XVector2& v2) const;
    XVector2 getNearestPoint(XVector2 pos) const;          // a corner
};

/// A rectangle along the axes of the pitch.
struct RectangleSimple {
    struct CrossResult {
        int32_t count = 0;
        XVector2 point1, point2;

        void Add(XVector2 point);
    };

    XNumber xmin, xmax, ymin, ymax;

    RectangleSimple() = default;
    RectangleSimple(XNumber x1, XNumber x2, XNumber y1, XNumber y2) { SetValue(x1, x2, y1, y2); }
    RectangleSimple(XVector2 point1, XVector2 point2, XVector2 point3, XVector2 point4) {
        SetValue(point1, point2, point3, point4);
    }
    void SetValue(XNumber x1, XNumber x2, XNumber y1, XNumber y2);
    void SetValue(XVector2 point1, XVector2 point2, XVector2 point3, XVector2 point4);

    bool CheckIn(XVector2 point) const { return CheckInExtend(point, 0); }   // borders are inside
    bool CheckInExtend(XVector2 point, XNumber exLength) const;
    void GetCorners(XVector2& a, XVector2& b, XVector2& c, XVector2& d) const;
    XVector2 getNearestPoint(XVector2 pos) const;          // a corner
    /// DRAWS two random numbers of the match.
    XVector2 GetRandom() const;
    void Extend(XNumber value);
    /// Where a segment crosses the border. The sides are visited bottom, left, right, top, and a crossing counts only
    /// when it is nearer to pos01 than the one before: of two crossings often just one is told.
    CrossResult getCrossPoint(XVector2 pos01, XVector2 pos02) const;
    void Draw(XVector2 /*point*/, auto... /*areaColor*/) const {}            // as Trapezoid.Draw
};
