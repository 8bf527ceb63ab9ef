#pragma once
// Parts of the pitch by name: the penalty area, the wings, where a goal is celebrated. The pitch files describe them by
// points relative to named anchors; each team turns them into plain rectangles, as seen from its own half.
#include "core/crc.h"
#include "football/sides.h"
#include "math/geometry2d.h"
#include "serialization/exact_values.h"

namespace GroundDataConfig {

// ---- As people write them ----

struct Anchor {
    std::string name;
    XVector2 pos;
    FIELDS(Anchor, name, pos)
};

/// The places of all anchors in one stadium.
struct AnchorList {
    std::vector<Anchor> anchors;
    FIELDS(AnchorList, anchors)
};

/// A length that has a name: that between two anchors.
struct LengthRef {
    ENUM_INSIDE(XYType, X, Y, XY)                      // along the pitch, across it, straight
    std::string name, anchorA, anchorB;
    XYType type = XYType::XY;
    XNumber GetLength(const std::vector<Anchor>& anchors) const;
    FIELDS(LengthRef, name, anchorA, anchorB, type)
};

/// An anchor, moved by parts of two lengths.
struct Point {
    std::string anchorName, lengthRefX;
    XNumber factorX;
    std::string lengthRefY;
    XNumber factorY;
    /// What names nothing counts as the middle of the pitch, or as no length.
    XVector2 GetPoint(const std::vector<Anchor>& anchors, const std::vector<LengthRef>& lengthRefs) const;
    FIELDS(Point, anchorName, lengthRefX, factorX, lengthRefY, factorY)
};

/// A rectangle from its upper left to its lower right corner.
struct Quadrangle {
    Point A, B;
    FIELDS(Quadrangle, A, B)
};

struct Region {
    std::string name;
    std::vector<Quadrangle> quadrangle;
    FIELDS(Region, name, quadrangle)
};

// ---- As the match asks them ----

/// Corners may stand in any order. Borders are inside.
struct RectData {
    XVector2 leftUp, rightDown;

    XNumber XMin() const { return XIntMath::Min(leftUp.x, rightDown.x); }
    XNumber XMax() const { return XIntMath::Max(leftUp.x, rightDown.x); }
    XNumber ZMin() const { return XIntMath::Min(leftUp.y, rightDown.y); }
    XNumber ZMax() const { return XIntMath::Max(leftUp.y, rightDown.y); }
    XVector2 Center() const { return {(leftUp.x + rightDown.x) / 2, (leftUp.y + rightDown.y) / 2}; }

    bool CheckIn(XNumber x, XNumber z) const { return CheckIn({x, z}); }
    bool CheckIn(XVector2 pos, XNumber offset = 0) const;
    XVector2 Clamp(XVector2 pos) const;
    XVector2 RandomPoint() const;                      ///< DRAWS twice
    /// Where an endless line crosses the border: in one or two points, of which the second may be zero.
    bool IntersectionPoint(const Math2DStruct::Line& line, XVector2& p1, XVector2& p2) const;
    /// The nearest point of the four sides, which count as endless lines.
    XVector2 VerticalPoint(XVector2 point) const;
    /// Turns it about the middle of the pitch, for the side that plays the other way.
    RectData& CenterInvert();
    std::string ToString() const;

    FIELDS(RectData, leftUp, rightDown)
};

#define REGION_NAME(c, name) static constexpr int name = CRCHelper::CRC32(#name);

struct RegionData {
    // The regions that rules ask for, by the hash of their names.
    EACH(REGION_NAME, , Match_All, Match_All_Big, NarrowMatchAll, SupportKickOff_RU, SupportKickOff_RD,
        SupportKickOff_LU, SupportKickOff_LD, RightSide, LeftSide, RightHalf, LeftHalf, Middle_All, PenaltyArea,
        PenaltyAreaBig, Attack_PenaltyArea, PenaltyAreaBig_Defence, GoalArea, Defend_Field_a, Defend_Field_b,
        GK_Tendto_Getball, GK_Walk, GK_Walk_Big, Biography_Origin_L, Biography_Origin_R, CrossingCorrectProperty,
        Biography_Destination_L, Biography_Destination_R, Biography_Destination, CMAreaDefence, FarFreeKick,
        LeftFreeKick, RightFreeKick, NoRelaxArea, All, RefereeArea, GoalDoorArea, CelebrateArea1, CelebrateArea2,
        CelebrateArea3, CelebrateArea4, Attack_Beneficial, LW_SupSideFront, LW_SupSideFront_Small, RW_SupSideFront,
        RW_SupSideFront_Small, ReservedPassThroughArea, SideBig, SideSmall, NotShootFar)
    // The files spell these in their own way.
    static constexpr int Intercept_Normal = CRCHelper::CRC32("Intercept_Urgency");
    static constexpr int Defense_Get_Line_Point_Area = CRCHelper::CRC32("DefenseGetLinePointArea");
    static constexpr int Biography_CrossingCorrect = CRCHelper::CRC32("CrossingCorrect");
    static constexpr int NoDefence = CRCHelper::CRC32("NoDefense");
    static constexpr int FrontHalfArea = CRCHelper::CRC32("FrontHalf");
    static constexpr int BackHalfArea = CRCHelper::CRC32("BackHalf");
    static constexpr int ShootProtected = CRCHelper::CRC32("shootprotected");

    explicit RegionData(std::string name = {}) : name(std::move(name)), nameHash(CRCHelper::CRC32(this->name)) {}

    std::string name;
    int nameHash;
    std::vector<RectData> rectList;

    // The bounds of all rectangles together. An empty region has none: its lower bounds lie above its upper ones.
    XNumber XMin() const;
    XNumber XMax() const;
    XNumber ZMin() const;
    XNumber ZMax() const;
    XVector2 Center() const { return {(XMin() + XMax()) / 2, (ZMin() + ZMax()) / 2}; }

    bool CheckIn(XNumber x, XNumber z) const { return CheckIn({x, z}); }
    bool CheckIn(XVector2 pos, XNumber offset = 0) const;
    XVector2 Clamp(XVector2 pos) const;                ///< into one rectangle after the other: in the end into the last
    XVector2 RandomPoint() const;                      ///< in the first rectangle. DRAWS twice
    bool IntersectionPoints(const Math2DStruct::Line& line, XVector2& p1, XVector2& p2) const;
    void CenterInvert();
    void AddRect() { rectList.emplace_back(); }
    void RemoveRect(int index) { rectList.erase(rectList.begin() + index); }
    std::string ToString() const;

    FIELDS(RegionData, name, nameHash, rectList)
};

#undef REGION_NAME

}  // namespace GroundDataConfig
