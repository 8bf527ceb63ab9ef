#pragma once
// Geometry in space: x along the pitch, y up, z across. Angles are degrees.
//
// WHICH WAY IT TURNS, seen from above with x to the right and z up the page:
//   Math3D::Angle_Direction2Direction   positive = clockwise          (1, 0, 0) to (0, 0, 1) is -90
//   MathUtil::GetRealAngle              positive = counter-clockwise  (1, 0, 0) to (0, 0, 1) is +90
// The first has the sign of Math2D::Angle_Dir2Dir, the second that of XVector2::Angle180.

#include <optional>

#include "math/vectors.h"

namespace Math3D {

/// -180..180, positive clockwise as seen with `normal` pointing at the eye; without one, from above.
/// MathUtil::GetRealAngle has the OPPOSITE sign.
XNumber Angle_Direction2Direction(XVector3 from, XVector3 to, XVector3 normal);
XNumber Angle_Direction2Direction(XVector3 from, XVector3 to);
/// How much higher `to` points than `from`.
XNumber AngleXZ(XVector3 from, XVector3 to);

XNumber Distance_Point2Line(XVector3 position, XVector3 pos_01, XVector3 pos_02);
XNumber Distance_Point2Segment(XVector3 position, XVector3 pos_01, XVector3 pos_02);
XNumber Distance_Point2Segment(XVector3 position, XVector3 pos_01, XVector3 pos_02, XVector3& nearestPos);
/// To a flat quadrilateral with its corners in order, such as the goal mouth.
XNumber Distance_Point2RectArea(XVector3 position, XVector3 pos01, XVector3 pos02, XVector3 pos03, XVector3 pos04);

/// True when dirA and dirB lie on one side of `direction`, so that it does not pass between them.
bool Is_DirectionInSameSide(XVector3 direction, XVector3 dirA, XVector3 dirB);
/// The same for `direction` as it falls on the plane of dirA and dirB: true means OUTSIDE the wedge between them.
bool Is_DirectionInSameSide_OnPlane(XVector3 direction, XVector3 dirA, XVector3 dirB);
bool Is_DirectionInSameSide_OnPlane(XVector3 direction, XVector3 dirA, XVector3 dirB, XNumber& angleA,
                                    XNumber& angleB);
/// For a point in the triangle's plane. Edges are outside.
bool Is_PointInTriangleArea(XVector3 position, XVector3 posA, XVector3 posB, XVector3 posC);
/// Whether the point lies straight above, below or on the rectangle; its edges are inside.
bool Is_PointInRectZone(XVector3 position, XVector3 pos01, XVector3 pos02, XVector3 pos03, XVector3 pos04);
/// A box: its base, and pos05 above pos01.
bool Is_PointInCubeZone(XVector3 position, XVector3 pos01, XVector3 pos02, XVector3 pos03, XVector3 pos04,
                        XVector3 pos05);
/// Whether the point, as seen from posRoot, lies in the wedge pos01-pos02 and in the wedge pos02-pos03. The angles are
/// those to the edges of each wedge; the last two stay 0 when the first wedge already fails.
bool Is_PointInSphericalZone(XVector3 position, XVector3 posRoot, XVector3 pos01, XVector3 pos02, XVector3 pos03,
                             XNumber& angle12_1, XNumber& angle12_2, XNumber& angle23_2, XNumber& angle23_3);

/// The foot of the point on the line.
XVector3 Point_Project_Point2Line(XVector3 point, XVector3 linePosA, XVector3 linePosB);
/// Zero for a line parallel to the plane.
XVector3 Point_Cross_lineAndPlane(XVector3 linePosA, XVector3 linePosB, XVector3 planePosA, XVector3 planeNormal);

}  // namespace Math3D

namespace MathUtil {

/// -180..180 as seen from above, positive counter-clockwise: (1, 0, 0) to (0, 0, 1) is +90.
/// Math3D::Angle_Direction2Direction has the OPPOSITE sign.
XNumber GetRealAngle(XVector3 v1, XVector3 v2);
/// The full angle in space with the sign of GetRealAngle.
XNumber GetRealAngle3D(XVector3 v1, XVector3 v2);
/// The real roots of a x² + b x + c, the larger first when a is positive. With a = 0 the roots are 0.
void QuadraticEquation(XNumber a, XNumber b, XNumber c, std::optional<XNumber>& x1, std::optional<XNumber>& x2);

}  // namespace MathUtil
