#pragma once
#include "config/interpolation.h"
#include "config/setting.h"
#include "football/ball_roll.h"
#include "football/kicks.h"

/// Formations follow a lagging image of the ball, so that they do not jump with each touch. These are its limits.
struct BallAftering {
    InterpolationArray vxMax;
    XNumber vyMax, disMax, disMin;
    FIELDS(BallAftering, vxMax, vyMax, disMax, disMin)
};

/// How the ball takes kicks and passes.
struct FootballConfig : XBaseLocalSetting<FootballConfig> {
    /// The goalkeeper throws more steeply the nearer the target is.
    struct GKHandThrowBallSpeed {
        XNumber ball_height_min = 2, ball_height_max = 3.5_x, ball_height_interval = 0.1_x, distance_min = 15,
            distance_max = 40, distance_interval = 1, angle_factor = 1, angle_min = 15, angle_max = 15, ax = 1.5_x,
            vx_min = 18, vx_max = 22, vx_interval = 0.1_x;
        XNumber GetAngle(XNumber curDistance) const {
            return XIntMath::Min(angle_max, XIntMath::Max(angle_min + angle_factor * (80 - curDistance), angle_min));
        }
        FIELDS(GKHandThrowBallSpeed, ball_height_min, ball_height_max, ball_height_interval, distance_min, distance_max,
            distance_interval, angle_factor, angle_min, angle_max, ax, vx_min, vx_max, vx_interval)
    };
    struct PassThroughSpeed {
        XNumber height_min, height_max, height_interval, distance_min, distance_max, distance_interval;
        InterpolationArray dis2Angle;
        XNumber speed_min, speed_max, speed_interval;
        FIELDS(PassThroughSpeed, height_min, height_max, height_interval, distance_min, distance_max, distance_interval,
            dis2Angle, speed_min, speed_max, speed_interval)
    };
    struct PassKickRotateData {
        XNumber rotateAngle_min, rotateAngle, rotateAngle_backrate, rotateAngle1;
        FIELDS(PassKickRotateData, rotateAngle_min, rotateAngle, rotateAngle_backrate, rotateAngle1)
    };
    /// Lobs and middle-high passes.
    struct PassThroughHighSpeed {
        XNumber ball_height_min = 0.1_x, ball_height_max = 1.49_x, ball_height_interval = 0.1_x, distance_min = 1,
            distance_max = 60, distance_min_bio = 5, distance_max_bio = 68, distance_interval = 1;
        InterpolationArray angle1;
        XNumber angle_factor_passMiddle = 0.8_x, angle_min_passMiddle = 30, angle_max_passMiddle = 60,
            angle_factor3 = 0.8_x, angle_min3 = 30, angle_max3 = 60, angle_factor4 = 0.8_x, angle_min4 = 30,
            angle_max4 = 60;
        InterpolationArray axLerp;
        XNumber ax, ax_roll;
        XNumber GetAngle1(XNumber curDistance) const { return angle1.GetInterpolation(curDistance); }
        XNumber GetAngle2(XNumber curDistance) const {
            return steeperWhenNear(100 - curDistance, angle_factor_passMiddle, angle_min_passMiddle,
                                   angle_max_passMiddle);
        }
        XNumber GetAngle3(XNumber curDistance) const {
            return steeperWhenNear(100 - curDistance, angle_factor3, angle_min3, angle_max3);
        }
        XNumber GetAngle4(XNumber curDistance) const {
            return steeperWhenNear(80 - curDistance, angle_factor4, angle_min4, angle_max4);
        }
        static constexpr XNumber steeperWhenNear(XNumber nearness, XNumber factor, XNumber min, XNumber max) {
            return XIntMath::Clamp(min + factor * nearness, min, max);
        }
        FIELDS(PassThroughHighSpeed, ball_height_min, ball_height_max, ball_height_interval, distance_min, distance_max,
            distance_min_bio, distance_max_bio, distance_interval, angle1, angle_factor_passMiddle,
            angle_min_passMiddle, angle_max_passMiddle, angle_factor3, angle_min3, angle_max3, angle_factor4,
            angle_min4, angle_max4, axLerp, ax, ax_roll)
    };
    struct PassThroughHighAccelerate {
        XNumber ay_a, ay_0;
        FIELDS(PassThroughHighAccelerate, ay_a, ay_0)
    };
    /// When an opponent's ball may pass between a footballer's legs.
    struct DisableLegCapsule {
        XNumber ballHighLimit, anglePlayerAndBallLimit, speedBallLimit, speedPlayerLimit;
        FIELDS(DisableLegCapsule, ballHighLimit, anglePlayerAndBallLimit, speedBallLimit, speedPlayerLimit)
    };
    struct ArrivedSpeed {
        std::vector<Dis2Speed> dis2Speed;
        XNumber getValue(XNumber dis) const { return speedAt(dis2Speed, dis); }
        FIELDS(ArrivedSpeed, dis2Speed)
    };

    XNumber unStableTime = 0.1_x, unStableTimeAdd = 0.1_x;
    XNumber ShortTimeKickSpeed = 5, ShortTimeKickTime = 0.06_x, ShortTimeKickDis = 0.25_x, ShortTimeKickAngle = 10;
    GKHandThrowBallSpeed gkHandThrowBalSpeed;
    std::vector<BallKickType> basePositionViewKickTypeWhiteList;
    XNumber basePositionCalculateDelayTime;
    XNumber canStopBallSpeedLimit_1 = 5, canStopBallSpeedLimit_2 = 6;
    // Grids of the tables in which kicks are looked up.
    PassThroughSpeed passThrough1, passThrough2, passThrough3, passFast1, passFast2, passFast3, aggravateRotate1,
        aggravateRotate2, smartFlipPass1, smartFlipPass2, aggravateRotateSmartFlipPass1, aggravateRotateSmartFlipPass2;
    // How far a pass may go astray, and how much further when it is played backwards.
    XNumber P_x = 0.2_x, P_x_min = 0.2_x, P_y = 0.2_x, P_y_min = 0.2_x, passbackrate_x = 2, passbackrate_y = 2;
    PassKickRotateData RotateDataPassKick, RotateDataPassThrough;
    PassThroughHighSpeed passThroughHigh;
    PassThroughHighAccelerate passThroughHighAccelerate, passMiddleAccelerate, passMiddleCardAccelerate,
        passThroughRollAccelerate;
    XNumber PassHigh_A = 10, PassRoll_A = 0.75_x, Alpha_Max = 10, Alpha_Max_PassRoll, assistTimeLimit;
    BallAftering ballAfteringAttack, ballAfteringDefence, ballAfteringDefenceMB;
    XNumber ballArrivedSpeedFreeKick;
    // Passes with more spin.
    BallRollConfig aggravateRotateRollConfig;
    XNumber aggravateRotateBoundPowerSlowdown, aggravateRotateBoundPowerSlowdownLimit;
    DisableLegCapsule disableLegCapsule;
    FIELDS(FootballConfig, unStableTime, unStableTimeAdd, ShortTimeKickSpeed, ShortTimeKickTime, ShortTimeKickDis,
        ShortTimeKickAngle, gkHandThrowBalSpeed, basePositionViewKickTypeWhiteList, basePositionCalculateDelayTime,
        canStopBallSpeedLimit_1, canStopBallSpeedLimit_2, passThrough1, passThrough2, passThrough3, passFast1,
        passFast2, passFast3, aggravateRotate1, aggravateRotate2, smartFlipPass1, smartFlipPass2,
        aggravateRotateSmartFlipPass1, aggravateRotateSmartFlipPass2, P_x, P_x_min, P_y, P_y_min, passbackrate_x,
        passbackrate_y, RotateDataPassKick, RotateDataPassThrough, passThroughHigh, passThroughHighAccelerate,
        passMiddleAccelerate, passMiddleCardAccelerate, passThroughRollAccelerate, PassHigh_A, PassRoll_A, Alpha_Max,
        Alpha_Max_PassRoll, assistTimeLimit, ballAfteringAttack, ballAfteringDefence, ballAfteringDefenceMB,
        ballArrivedSpeedFreeKick, aggravateRotateRollConfig, aggravateRotateBoundPowerSlowdown,
        aggravateRotateBoundPowerSlowdownLimit, disableLegCapsule)
};
