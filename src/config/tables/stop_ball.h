#pragma once
// How a footballer brings a ball under control, and how a running one stops. Animations as in pass.h.
//
// Directions are sectors: 1 to 4 for the incoming ball and for an opponent, 1 to 24 for the outgoing ball, which is 25
// where the player gives no direction.
#include "config/tables/columns.h"

/// `anims` serve the first touch, `last_anims` the second.
TABLE_ROW(StopBallActionDataConfigItem, (int, indir, outdir), (IntList, anims, last_anims));

/// With an opponent close by, in direction `angledir`.
TABLE_ROW(StopBallProtectedActionDataConfigItem, (int, indir, outdir, angledir), (IntList, pAnims, anims, last_anims));

/// How fast the ball leaves the foot, in sectors of 15 degrees.
TABLE_ROW(StopBallSpeedDataConfigItem,
    (int, id), (IntList, section, mixParam), (int, DataFor_preferred_foot), (bool, preferred_foot),
    (int, angle, angle_rotationMin, angle_rotationMax),
    (XNumber, speed1, speed2, speed3, speed4, speed7, speed8, speed9, speed10, speed11, speed12, speed13, speed14,
     speed15, speedForNoInputMin, speedForNoInputMax), (int, verticalSpeedType),
    (XNumber, minHSpeed, elevation, FirstChoiceTime_min, FirstChoiceTime_max), (IntList, FirstChoiceActionList),
    (bool, FixSpeedto_low, FixSpeedto_Normal, FixSpeedto_SpdU),
    (XNumber, FixSpeedtoValue_low, FixSpeedtoValue_Normal, FixSpeedtoValue_SpdU));

/// Which stop serves a runner: the first row whose lists and angles hold what he does. `ids` name rows of
/// `StopActionDataConfigItem`.
TABLE_ROW(StopActionConfigItem,
    (IntList, ids, stopType, moveType_pre, moveType_aim),
    (XNumber, angle_face_min, angle_face_max, angle_min, angle_max), (int, usedForSlower));

struct StopActionDataConfigItem {
    COLUMNS(StopActionDataConfigItem,
        (int, id), (std::string, animName),
        (XNumber, stopAsIdleTime, stopAsIdleTime_super, time_forward, time_back, time_leftHover, time_rightHover,
         time_leftCross, time_rightCross, time_leftCrossBack, time_rightCrossBack, Interrupt_Normalizetime),
        (int, forwardRotate), (bool, isTurn), (XNumber, breakSpeed, endSpeed))
    int hash = 0;
    void Init() { hash = animationHash("Base.", std::exchange(animName, {})); }
};

/// How far the ball is away, by the id of a touch.
struct BallDisData {
    int id = 0;
    XNumber distance;
};
struct BallDistanceData { std::vector<BallDisData> list; };
