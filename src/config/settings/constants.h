#pragma once
#include "config/setting.h"
#include "football/ball_roll.h"

/// What many parts of the game share: the physics of the ball, the goal's net, waiting times, limits of devices.
struct ConstConfig : XBaseLocalSetting<ConstConfig> {
    // Radii of the virtual stick: within the first it points nowhere, within the second it keeps its direction.
    XNumber vituralStickArea01 = 10, vituralStickArea02 = 10;
    // Who may jump in front of a pass, and how likely he is to, by the third of the pitch.
    XNumber canInterceptBallMaxDistance = 6, canInterceptBallMinDistance, canInterceptBallSpeedLimet = 8,
        blockSageNarrow = 0.8_x, disInterceptPlayer2GK = 40, disTeamMate2CrossPointMax = 20,
        disTeamMate2InterceptPlayererMin = 2, angleTeamMate2MineAndGK2Mine = 45, distanceLimitFakeInterceptMin = 0.5_x,
        interceptBallAngleBallSpeed2ForwardLimit = 30, interceptBallAngleMyForward2Ball = 145,
        interceptBallDistance2BallLineLimit = 1.2_x, interceptBallAttackField = 0.5_x, interceptBallMiddleField = 0.7_x,
        ballHeight = 1.4_x;
    // The referee takes his time before he whistles.
    XNumber judgeDelayTime = 1, judgeDelayTimeBefore = 0.5_x, judgeDelayTimeCard = 0.2_x;
    // Up to these speeds he speeds up as in a walk and as in a run.
    XNumber walkMaxSpeed = 1, commonAccelerationMaxSpeed = 2, speedupAccelerationMaxSpeed = 3;
    // The ball stops bouncing when it comes up slower than this. It touches the ground with its centre at this height.
    // Passes and through passes have values of their own.
    XNumber MinBounceVerticalSpeed = 1, GROUNDPOSY = 0.15_x, pass_bound_MinBounceVerticalSpeed = 1,
        pass_bound_ROUNDPOSY = 0.15_x, passthrough_bound_MinBounceVerticalSpeed = 1,
        passthrough_bound_ROUNDPOSY = 0.15_x;
    BallRollConfig rollConfig, rollConfig_noCheat, rollConfigPassFast, rollConfigSlow, passthrough_rollConfigSlow;
    // What passes lose more at each bounce, as a share, from a speed on.
    bool needBallSlowDown = true;
    XNumber pass_bound_power_slowdown = 0.1_x, pass_bound_power_slowdownLimit, passthrough_bound_power_slowdown = 0.1_x,
        passthrough_bound_power_slowdownLimit;
    XNumber BallRadius = 0.11_x;
    XNumber Turn_SpeedThreholdMax = 3, Turn_SpeedThreholdMin = 1, StopBallMaxChestHeight = 1.8_x;
    // The net, hit from inside and from outside.
    XNumber InDoorElasticFactor = 12, OutDoorElasticFactor = 1, DoorFrictionFactor = 0.8_x,
        DoorDampingFlexFactor = 0.5_x, DoorDampingRigFactor = 1;
    XNumber BallMass = 0.43_x;
    // The weakest kick, of 100.
    XNumber KickMinForce = 5;
    XNumber GravityValue = -9.8_x;
    // Farther than this from where the animation expects it, the ball is not touched.
    XNumber MaxTouchBallDistance = 0.1_x;
    XNumber middleFieldKickOffWaitTime = 10, middleFieldKickOffUIShowTime = 2.5_x,
        middleFieldKickOffManualDelayTime = 3;
    XNumber defensiveAreaParamD = 5;
    // The goal posts' radius.
    XNumber goalr = 0.15_x;
    XNumber dribbleAngleBallMove = 45, StopBallAngleBallMove = 45, GiveUpBtnShowTime = 5;
    // Reports of events are sent so often, in seconds.
    int lumenoUploadInterval = 300;
    // Memory in MB below which a device is spared.
    int scoutGPUMemory = 1024, androidLowMemoryUpValue = 4096, iOSLowMemoryUpValue = 2048;
    int shareAntiAliasing = 4;
    // The grid in which heat maps are counted.
    int groundHorizontalSquareCount = 96, groundVerticalSquareCount = 62;
    XNumber recordHotDataInterval = 1;
    int nbrBaseLowLOD = 100, nbrBaseHighLOD = 200;
    XNumber sharePauseJudgeThreshold = 0.5_x;
    // No name may contain one of these.
    std::string specialSymbol = ",|^;:";
    // So long the curtain falls between two scenes.
    XNumber deadCallBackTime = 0.95_x, vlLoginIntervalTime;
    int camera3DTextureAntiAliasing = 2;

    static constexpr const char *defaultLanguageKey = "en", *defaultLanguageKeyCN = "zhcn";   // no file changes them
    FIELDS(ConstConfig, vituralStickArea01, vituralStickArea02, canInterceptBallMaxDistance,
        canInterceptBallMinDistance, canInterceptBallSpeedLimet, blockSageNarrow, disInterceptPlayer2GK,
        disTeamMate2CrossPointMax, disTeamMate2InterceptPlayererMin, angleTeamMate2MineAndGK2Mine,
        distanceLimitFakeInterceptMin, interceptBallAngleBallSpeed2ForwardLimit, interceptBallAngleMyForward2Ball,
        interceptBallDistance2BallLineLimit, interceptBallAttackField, interceptBallMiddleField, ballHeight,
        judgeDelayTime, judgeDelayTimeBefore, judgeDelayTimeCard, walkMaxSpeed, commonAccelerationMaxSpeed,
        speedupAccelerationMaxSpeed, MinBounceVerticalSpeed, GROUNDPOSY, pass_bound_MinBounceVerticalSpeed,
        pass_bound_ROUNDPOSY, passthrough_bound_MinBounceVerticalSpeed, passthrough_bound_ROUNDPOSY, rollConfig,
        rollConfig_noCheat, rollConfigPassFast, rollConfigSlow, passthrough_rollConfigSlow, needBallSlowDown,
        pass_bound_power_slowdown, pass_bound_power_slowdownLimit, passthrough_bound_power_slowdown,
        passthrough_bound_power_slowdownLimit, BallRadius, Turn_SpeedThreholdMax, Turn_SpeedThreholdMin,
        StopBallMaxChestHeight, InDoorElasticFactor, OutDoorElasticFactor, DoorFrictionFactor, DoorDampingFlexFactor,
        DoorDampingRigFactor, BallMass, KickMinForce, GravityValue, MaxTouchBallDistance, middleFieldKickOffWaitTime,
        middleFieldKickOffUIShowTime, middleFieldKickOffManualDelayTime, defensiveAreaParamD, goalr,
        dribbleAngleBallMove, StopBallAngleBallMove, GiveUpBtnShowTime, lumenoUploadInterval, scoutGPUMemory,
        androidLowMemoryUpValue, iOSLowMemoryUpValue, shareAntiAliasing, groundHorizontalSquareCount,
        groundVerticalSquareCount, recordHotDataInterval, nbrBaseLowLOD, nbrBaseHighLOD, sharePauseJudgeThreshold,
        specialSymbol, deadCallBackTime, vlLoginIntervalTime, camera3DTextureAntiAliasing)
};
