#pragma once
// Practice and test benches.
#include "config/tables/columns.h"

/// Where a shooting practice begins. The thousands of `id` are the type of practice.
TABLE_ROW(MatchTrainConfigItem,
    (int, id), (IntList, a_AIs, b_AIs), (PointList, a_positions, b_positions), (XVector2, ballPos));

/// Attributes of shooter and goalkeeper.
TABLE_ROW(QorShootTrainPlayerPropConfigItem,
    (int, id, shootProp, shootStrongProp, shootHeadProp, radianProp, gkControllBallProp, gkReactionProp,
     gkSaveBallProp));

/// Shots from one place.
TABLE_ROW(QorShootTrainShootPropConfigItem,
    (int, id), (XVector2, shootPos, pressRange, angelRange), (int, times), (XNumber, onGoalLimit));

/// By the speed attribute in percent.
TABLE_ROW(TestAccelerationConfigItem, (int, id, value), (XNumber, changeValue, Acceleration));

/// By the speed attribute in percent.
TABLE_ROW(TestSprintSpeedConfigItem, (int, value), (XNumber, changeValue, sprintSpeed, sprintRatio));
