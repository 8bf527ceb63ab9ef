#pragma once
// The touches of a dribble. Sixteen files hold them, one for each way of dribbling (`DribbleCfgType`).
#include "config/tables/columns.h"
#include "football/moves.h"

/// Directions are degrees from where the footballer looks. Columns that end in 00, 01, 10 and 11 are the corners of a
/// square, between which the touch is blended.
struct DribbleKickAreaDataConfigItem {
    COLUMNS(DribbleKickAreaDataConfigItem,
        (int, id, (dribblelimit, .column = "dribblelimit ")), (bool, HighSpped),
        (int, foot, TargetFaceDirMin, TargetFaceDirMax, dribbleDirection_min, dribbleDirection_max),
        (XNumber, FeintBallTime), (int, FeintBallDir), (XNumber, FeintBallSpeed),
        (int, outDirection_min00, outDirection_min01, outDirection_min10, outDirection_min11, outDirection_max00,
         outDirection_max01, outDirection_max10, outDirection_max11), (bool, FixSpeedto_low),
        (XNumber, FixSpeedtoValue_low), (int, DribbleAcceleration_low),
        (XNumber, LowSpeedmin_Dirctionmin_00, LowSpeedmin_Dirctionmin_01, LowSpeedmin_Dirctionmin_10,
         LowSpeedmin_Dirctionmin_11, LowSpeedmin_Dirctionmax_00, LowSpeedmin_Dirctionmax_01, LowSpeedmin_Dirctionmax_10,
         LowSpeedmin_Dirctionmax_11), (bool, FixSpeedto_Normal), (XNumber, FixSpeedtoValue_Normal),
        (int, DribbleAcceleration_Normal),
        (XNumber, DribbleSpeedmin_Dirctionmin_00, DribbleSpeedmin_Dirctionmin_01, DribbleSpeedmin_Dirctionmin_10,
         DribbleSpeedmin_Dirctionmin_11, DribbleSpeedmin_Dirctionmax_00, DribbleSpeedmin_Dirctionmax_01,
         DribbleSpeedmin_Dirctionmax_10, DribbleSpeedmin_Dirctionmax_11), (bool, FixSpeedto_SpdU),
        (XNumber, FixSpeedtoValue_SpdU), (int, DribbleAcceleration_SpdU),
        (XNumber, SpdUDribbleSpeedmin_Dirctionmin_00, SpdUDribbleSpeedmin_Dirctionmin_01,
         SpdUDribbleSpeedmin_Dirctionmin_10, SpdUDribbleSpeedmin_Dirctionmin_11, SpdUDribbleSpeedmin_Dirctionmax_00,
         SpdUDribbleSpeedmin_Dirctionmax_01, SpdUDribbleSpeedmin_Dirctionmax_10, SpdUDribbleSpeedmin_Dirctionmax_11),
        (bool, agile, stable), (int, TurnType, DataFor_preferred_foot),
        (XNumber, FirstChoiceTime_min, FirstChoiceTime_max), (IntList, FirstChoice), (bool, autotraning),
        (XNumber, preRealV, curRealV, minusRealV, preRealV01, curRealV01, minusRealV01, preRealV10, curRealV10,
         minusRealV10, preRealV11, curRealV11, minusRealV11, ActionAccLmt))
    FeetStatus dribbleFoot() const { return foot == 1 ? FeetStatus::Left : FeetStatus::Right; }

    /// Where the ball goes for the smallest and for the greatest direction. It need not go where he turns to.
    std::pair<XNumber, XNumber> outDirections(XNumber x, XNumber y) const;
    // How fast the ball is kicked on, in m/s. `x` and `y` say where in the square, `dirFactor` how far from the
    // smallest to the greatest direction; all go from 0 to 1.
    XNumber getKickSpeed(TarKickSpeedType type, XNumber dirFactor, XNumber x, XNumber y) const;
    XNumber getKickSpeed_Low(XNumber dirFactor, XNumber x, XNumber y) const;
    XNumber getKickSpeed_Normal(XNumber dirFactor, XNumber x, XNumber y) const;
    XNumber getKickSpeed_SpeedUp(XNumber dirFactor, XNumber x, XNumber y) const;
    static XNumber getKickSpeed(XNumber speed00, XNumber speed01, XNumber speed10, XNumber speed11, XNumber x,
                                XNumber y) {
        return XIntMath::Lerp(XIntMath::Lerp(speed00, speed10, x), XIntMath::Lerp(speed01, speed11, x), y);
    }
};

/// How the ball slows down: the rate changes at three speeds. Rows 11 and 21 must exist.
TABLE_ROW(DribbleAccelerationDataConfigItem,
    (int, BallRollAccelerationID),
    (XNumber, BallRollAcceleration0, BallRollAcceleration1, BallRollAcceleration2, BallRollAcceleration3,
     BallRollAccelerationThreshold1, BallRollAccelerationThreshold2, BallRollAccelerationThreshold3));

/// How late defenders react to a dribble. The eight times are the corners of a cube: direction, then two inputs.
TABLE_ROW(DribbleReactionFrameConfigItem,
    (int, id), (std::string, name), (XNumber, toKickDistance, minAngle), (int, direction_min, direction_max),
    (Numbers<8>, (reactionTime_aMin, .column = "reactionTime_aMin0")), (XNumber, ActionAccLmt));
