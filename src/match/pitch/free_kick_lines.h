#pragma once
// Where the lines of both sides stand at an indirect free kick, for any place of the ball. The pitch files give them
// for seven places along the pitch and five across it; between these they change evenly.
#include "football/sides.h"
#include "serialization/exact_values.h"

namespace GroundDataConfig {

/// Places along the pitch, from the goalkeeper to the front.
struct FreeKickPlayerLineHorizontalData {
    XNumber gkLine, bLine, bmLine, mline, fmLine, fline;
    void Mirror();
    FIELDS(FreeKickPlayerLineHorizontalData, gkLine, bLine, bmLine, mline, fmLine, fline)
};

/// Places across it, from the right to the left.
struct FreeKickPlayerLineVerticalData {
    XNumber rRow, rmRow, mRow, lmRow, lRow;
    void Mirror();
    FIELDS(FreeKickPlayerLineVerticalData, rRow, rmRow, mRow, lmRow, lRow)
};

struct FreeKickPlayerLineDataBlender {
    std::vector<FreeKickPlayerLineHorizontalData> horizontalDataList = std::vector<FreeKickPlayerLineHorizontalData>(7);
    std::vector<FreeKickPlayerLineVerticalData> verticalDataList = std::vector<FreeKickPlayerLineVerticalData>(5);
    TeamPosition position = TeamPosition::Left;        ///< the side for which the samples are written; not in the files

    FreeKickPlayerLineHorizontalData getKickLineHorizontalData(XNumber ballPosX, XNumber groundWidth,
                                                               TeamPosition forSide) const;
    /// For the other side the rows change their signs, but the ball's place does not: write samples that are alike on
    /// both halves across the pitch.
    FreeKickPlayerLineVerticalData getKickLineVerticalData(XNumber ballPosZ, XNumber groundHeight,
                                                           TeamPosition forSide) const;
    FIELDS(FreeKickPlayerLineDataBlender, horizontalDataList, verticalDataList)
};

}  // namespace GroundDataConfig
