#pragma once
#include "config/interpolation.h"
#include "config/setting.h"

/// The goalkeeper: where he stands, how fast he reacts, what he holds and what he only parries.
struct GoalKeeperConfig : XBaseLocalSetting<GoalKeeperConfig> {
    /// How much earlier than the ball he must be there.
    struct CatchingBallConfigData {
        XNumber time_HighBallGKArriveEarly, time_LowBallGKArriveEarly, time_NegativeGKArriveEarly,
            time_PositiveGKArriveEarly, time_NormalGKArriveEarly, time_OffsetPositive = 0.333_x, time_Offset = 0.5_x;
        FIELDS(CatchingBallConfigData, time_HighBallGKArriveEarly, time_LowBallGKArriveEarly,
            time_NegativeGKArriveEarly, time_PositiveGKArriveEarly, time_NormalGKArriveEarly, time_OffsetPositive,
            time_Offset)
    };

    XNumber maxSpeed_catchOff = 12, p_catchsuccess = 0.5_x;
    CatchingBallConfigData catchingBall;
    // Throwing the ball to a team-mate.
    XNumber disSpmoveThrow = 30, allDirLimitSpeed = 3, handThrowBoundCorrectDis = 10, handThrowSecondPointMaxDis = 20,
        handThrowStandUnhurriedDis = 2, handThrowRunUnhurriedDis = 2, handThrowPredictTime = 2,
        handThrowSecondMaxDistance = 22;
    // The ball's distance from the goal line beyond which he is at ease, and beyond which he is not yet pressed. Then
    // how far he comes out when at ease and when pressed, counted from `GKGuardParam1` behind his goal.
    XNumber Distance_Comfortable, Distance_Normal, GKGuardParam1 = 1, Distance_Target_Comfortable,
        Distance_Target_Pressure, Distance_Arrive_TargetPos;
    XNumber GuardPoint_disX = 1;
    InterpolationConfig GuardPoint_disY{7, 12, 0.5_x, 3.7_x};
    XNumber Distance_ArrivePoint = 0.6_x;
    // A clearance from his hands.
    XNumber BigFoot_Force_Distance_Param_Multi = 0.2_x, BigFoot_Force_Distance_Param_Add = 30;
    XNumber weight_height = 1, weight_jump;
    XNumber Dis_passcross = 5, Dis_passcross_add = 3, Dis_att = 0.5_x, Dis_def = -1.5_x, Dis_normal = -0.5_x;
    // The goal in seven areas: width of the outer ones, heights of the upper and lower ones.
    XNumber GKDistanceX1 = 3, GKDistanceY1 = 1.7_x, GKDistanceY2 = 0.7_x;
    XNumber GKMOveReactionTime = 0.2_x, GKReactionUpTime = 0.467_x, GKReactionTimeParam = 7,
        GKReactionTimeParam_Add = 2;
    // Up to these speeds he holds the ball, and beyond them parries it.
    XNumber GKCatchingSuccessBallSpeed = 14, GKCatchingOffBallSpeed = 22, GKCatchingRollBallSpeed = 14,
        GKCatchSuccessBallSpeed = 14, GKCatchSuccessBallSpeed_Add = 8, GKCatchOffBallSpeed = 22,
        GKCatchingRollBallSpeed_HeadShoot = 100, GKCatchSuccessBallSpeed_HeadShoot = 14,
        GKCatchOffBallSpeed_HeadShoot = 20, GKCatchOffBallSpeed_Add = 8, GKCatchOffDistance = 7,
        GKCatchFailureDistance = 5;
    XNumber isSuccessActionCanUse_min = 0.1_x, isSuccessActionCanUse_add = 0.5_x, CrossGKDistance = 2.25_x;
    XNumber GKReactionTimeInNewbie = 18;
    InterpolationArray ReactionParam_Distance;
    XNumber GKReactionParam_Block2 = 1, GKReactionParam_BlockDis = 0.5_x;

    // A header comes from nearer than a shot.
    XNumber GetGKCatchOffBallSpeed(bool headShoot) const {
        return headShoot ? GKCatchOffBallSpeed_HeadShoot : GKCatchOffBallSpeed;
    }
    XNumber GetGKCatchingRollBallSpeed(bool headShoot) const {
        return headShoot ? GKCatchingRollBallSpeed_HeadShoot : GKCatchingRollBallSpeed;
    }
    XNumber GetGKCatchSuccessBallSpeed(bool headShoot) const {
        return headShoot ? GKCatchSuccessBallSpeed_HeadShoot : GKCatchSuccessBallSpeed;
    }
    FIELDS(GoalKeeperConfig, maxSpeed_catchOff, p_catchsuccess, catchingBall, disSpmoveThrow, allDirLimitSpeed,
        handThrowBoundCorrectDis, handThrowSecondPointMaxDis, handThrowStandUnhurriedDis, handThrowRunUnhurriedDis,
        handThrowPredictTime, handThrowSecondMaxDistance, Distance_Comfortable, Distance_Normal, GKGuardParam1,
        Distance_Target_Comfortable, Distance_Target_Pressure, Distance_Arrive_TargetPos, GuardPoint_disX,
        GuardPoint_disY, Distance_ArrivePoint, BigFoot_Force_Distance_Param_Multi, BigFoot_Force_Distance_Param_Add,
        weight_height, weight_jump, Dis_passcross, Dis_passcross_add, Dis_att, Dis_def, Dis_normal, GKDistanceX1,
        GKDistanceY1, GKDistanceY2, GKMOveReactionTime, GKReactionUpTime, GKReactionTimeParam, GKReactionTimeParam_Add,
        GKCatchingSuccessBallSpeed, GKCatchingOffBallSpeed, GKCatchingRollBallSpeed, GKCatchSuccessBallSpeed,
        GKCatchSuccessBallSpeed_Add, GKCatchOffBallSpeed, GKCatchingRollBallSpeed_HeadShoot,
        GKCatchSuccessBallSpeed_HeadShoot, GKCatchOffBallSpeed_HeadShoot, GKCatchOffBallSpeed_Add, GKCatchOffDistance,
        GKCatchFailureDistance, isSuccessActionCanUse_min, isSuccessActionCanUse_add, CrossGKDistance,
        GKReactionTimeInNewbie, ReactionParam_Distance, GKReactionParam_Block2, GKReactionParam_BlockDis)
};
