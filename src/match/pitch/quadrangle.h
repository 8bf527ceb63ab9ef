#pragma once
// An area with four corners on the pitch, as the tutorial marks them.
#include "math/geometry2d.h"

struct Quadrangle {
    XVector2 point0, point1, point2, point3;           ///< in order

    /// Its edges belong to it.
    bool checkIn(XVector2 point) const {
        return Math2D::IsPointInOrOnTriangle(point, point0, point1, point2) ||
               Math2D::IsPointInOrOnTriangle(point, point0, point2, point3);
    }
};
