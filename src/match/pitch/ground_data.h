#pragma once
// The pitch as the data files describe it: sizes, spots of the ball, line-ups, regions. x runs from goal line to goal
// line, z from touch line to touch line, the middle is 0. It does not change during a match.
//
// Each file fills one part. What a file does not name keeps its default.
#include "football/match_state.h"
#include "match/pitch/formation_layout.h"
#include "match/pitch/free_kick_lines.h"
#include "match/pitch/regions.h"

namespace GroundDataConfig {

struct PenaltyData {
    XNumber width = 30, length = 15;                   ///< across the pitch, and from the goal line
    FIELDS(PenaltyData, width, length)
};

/// The goal and the areas before it. The goal that stops the ball is `MatchCommonConfig.goalDoorConfig`: both agree.
struct DoorData {
    XVector3 leftDown, leftUp, rightDown, rightUp, backLeftDown, backLeftUp, backRightDown, backRightUp;
    XNumber length, width;                             ///< of the goal area, as for the penalty area
    PenaltyData penaltyArea;
    FIELDS(DoorData, leftDown, leftUp, rightDown, rightUp, backLeftDown, backLeftUp, backRightDown, backRightUp, length,
        width, penaltyArea)
};

/// "otherdata/part_door.json"
struct Part_Door {
    XNumber width = XNumber::create_row(95539), height = XNumber::create_row(53452);   // 93.3 m and 52.2 m
    XNumber penaltyX;                                  ///< from the goal line to the penalty spot
    XNumber centerRadius = 10;
    XVector2 goalKickBallPosition{XNumber::create_row(42598), -6};
    XVector2 cornerKickBallPosition{width / 2, -height / 2};
    DoorData door;
    FIELDS(Part_Door, width, height, penaltyX, centerRadius, goalKickBallPosition, cornerKickBallPosition, door)
};

/// "otherdata/part_freekick.json"
struct Part_FreeKick {
    FreeKickPlayerLineDataBlender freekickPlayerLineDataBlenderAtt, freekickPlayerLineDataBlenderDef;
    Part_FreeKick() { setSides(); }
    /// The files do not say so: they are written for a side on the left that takes the kick.
    void setSides() { freekickPlayerLineDataBlenderDef.position = TeamPosition::Right; }
    FIELDS(Part_FreeKick, freekickPlayerLineDataBlenderAtt, freekickPlayerLineDataBlenderDef)
};

/// "otherdata/part_open.json": how the side on the left walks on. The other one does it the other way round.
struct Part_Open {
    XVector2 openStartPosition, openEndPosition;
    std::vector<XVector2> openLinePositions;
    FIELDS(Part_Open, openStartPosition, openEndPosition, openLinePositions)
};

/// "otherdata/part_region.json", drawn for the side on the left.
struct Part_Region {
    std::vector<Region> regions;
    std::vector<AnchorList> anchorList;                ///< one for each stadium of `seceneNames`
    std::vector<std::string> anchorNames;
    std::vector<LengthRef> lengthRefs;
    std::vector<std::string> lengthRefNames, seceneNames;
    FIELDS(Part_Region, regions, anchorList, anchorNames, lengthRefs, lengthRefNames, seceneNames)

    /// The regions of a team: those of a stadium (the first one, when it has none of its own), seen from its half.
    std::vector<RegionData> regionsFor(TeamPosition side, int sceneId) const;

    // ---- For the pitch layout tool. Anchors and lengths start as "None". ----
    void AddAnchor();
    void RemoveAnchor(int index);
    void CopyAnchor(int index, int indexAnchor);       ///< from one stadium to all
    void AddLengthRef();
    void RemoveLengthRef(int index);
    void AddRegionRect(int index);
    void RemoveRegionRect(int regionIndex, int rectIndex);
};

}  // namespace GroundDataConfig

struct GroundData : GroundDataConfig::Part_Door,
                    GroundDataConfig::Part_FreeKick,
                    GroundDataConfig::Part_Open,
                    GroundDataConfig::Part_Region {
    using FormationData = GroundDataConfig::FormationData;
    using LineSegment = Math2DStruct::LineSegment;

    std::vector<FormationData> formationList;          ///< for the pitch layout tool

    XVector2 pLeftUp() const { return {-width / 2, height / 2}; }
    XVector2 pLeftDown() const { return {-width / 2, -height / 2}; }
    XVector2 pRightUp() const { return {width / 2, height / 2}; }
    XVector2 pRightDown() const { return {width / 2, -height / 2}; }
    LineSegment lUp() const { return {pLeftUp(), pRightUp()}; }
    LineSegment lDown() const { return {pLeftDown(), pRightDown()}; }
    LineSegment lLeft() const { return {pLeftDown(), pLeftUp()}; }
    LineSegment lRight() const { return {pRightDown(), pRightUp()}; }

    /// The lines belong to the pitch.
    bool CheckIn(XVector2 pos) const { return !IsOut(pos, 0); }
    bool CheckInDistance(XVector2 pos, XNumber dis) const { return !IsOut(pos, -dis); }
    bool IsOut(XVector2 pos, XNumber offset = 0) const {
        return XIntMath::Abs(pos.x) > width / 2 + offset || XIntMath::Abs(pos.y) > height / 2 + offset;
    }
    /// Over which line; at a corner it is the touch line.
    MatchGroundPositionEnum OutType(XVector2 pos, XNumber offset) const;
    XVector2 LimitInside(XVector2 pos, XNumber offset) const;
    /// The cell of the heat maps in which a place lies: row by row from 1 at -x, +z.
    int Position2GroundLocation(XVector2 pos) const;
    /// Where a way leaves the pitch: its end when it does not. Nothing for one from outside to outside.
    std::optional<XVector2> CalcCrossPoint(LineSegment line) const;
    XVector2 getCornerBallPos(int signX, int signY) const { return {width / 2 * signX, height / 2 * signY}; }

    void AddFormationData(const std::string& name, int formationIdx);      ///< a copy of one, or a new one
    void RemoveFormationData(int index) { formationList.erase(formationList.begin() + index); }
    const FormationData* GetFormationData(int id) const;
    const FormationData& IndexOfForamtion(int index) const { return formationList[index]; }
};
