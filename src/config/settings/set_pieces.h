#pragma once
#include "config/setting.h"

/// Free kicks. The size of the wall follows from the distance of the ball to the goal.
struct FreeKickConfig : XBaseLocalSetting<FreeKickConfig> {
    XNumber kickPlayerDisToKickPoint = 2, timeoutSecond = 10, distance_no_kick = 40, distanceFar_two_player = 30,
        distanceFar_three_player = 22, distanceNear_two_player = 8, distanceNear_three_player = 12,
        distance_four_player = 16;
    // No man of either side comes nearer.
    XNumber distance_limit_attack = 9.5_x, distance_limit_defence = 11, disToleranceOffside;
    FIELDS(FreeKickConfig, kickPlayerDisToKickPoint, timeoutSecond, distance_no_kick, distanceFar_two_player,
        distanceFar_three_player, distanceNear_two_player, distanceNear_three_player, distance_four_player,
        distance_limit_attack, distance_limit_defence, disToleranceOffside)
};

// After so long the taker must kick.
struct CornerKickConfig : XBaseLocalSetting<CornerKickConfig> {
    XNumber timeoutSecond = 6;
    FIELDS(CornerKickConfig, timeoutSecond)
};

struct GoalKickConfig : XBaseLocalSetting<GoalKickConfig> {
    XNumber timeoutSecond = 6;
    FIELDS(GoalKickConfig, timeoutSecond)
};

struct PenaltyKickConfig : XBaseLocalSetting<PenaltyKickConfig> {
    XNumber timeoutSecond = 10;
    FIELDS(PenaltyKickConfig, timeoutSecond)
};

struct ThrowInConfig : XBaseLocalSetting<ThrowInConfig> {
    XNumber timeoutSecond = 6;
    XNumber fireDistanceFactor = 0.2_x, fireMinDistance = 1, fireHighDistanceFactor = 0.25_x, fireHighMinDistance = 1;
    FIELDS(ThrowInConfig, timeoutSecond, fireDistanceFactor, fireMinDistance, fireHighDistanceFactor,
        fireHighMinDistance)
};
