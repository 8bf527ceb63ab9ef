#pragma once
#include "config/setting.h"
#include "football/goal_types.h"
#include "football/match_state.h"

/// How poses are corrected: hands reach for the ball, heads turn to an opponent, feet stay where they stand.
struct IKDataConfig : XBaseLocalSetting<IKDataConfig> {
    /// Footballers without the ball look at the man they mark, for a while, then away for a while.
    struct LookAtDefenceTarget {
        std::vector<MatchStateEnum> matchStates;
        std::vector<XGoalHeadTypeEnum> goals;
        XNumber accTrigger, accHold, timeLook, timeNotLook;
        FIELDS(LookAtDefenceTarget, matchStates, goals, accTrigger, accHold, timeLook, timeNotLook)
    };

    XNumber ikHandUpTime = 0.2_x, ikHandDownTime = 0.2_x;
    XNumber IKChestHipYDisMin = 0.15_x;
    int Body_LeftAndRight_MaxAngle = 30, Body_LeftAndRight_MinAngle = -30;
    LookAtDefenceTarget lookAtDefenceTarget;
    // How long a change of pose may take: for feet, for hips that rise and for hips that sink, at the slowest and at
    // the fastest run. Kicks have their own.
    bool NeedPatchTime_powersaveswitch = false;
    XNumber NeedPatchTime_max = 0.2_x, NeedPatchTime_speed_kick_min, NeedPatchTime_foot_kick_min = 0.133_x,
        NeedPatchTime_hip_up_kick_min = 0.666_x, NeedPatchTime_hip_down_kick_min = 0.333_x,
        NeedPatchTime_speed_kick_max = 8, NeedPatchTime_foot_kick_max = 0.133_x,
        NeedPatchTime_hip_up_kick_max = 0.666_x, NeedPatchTime_hip_down_kick_max = 0.333_x;
    XNumber NeedPatchTime_speed_min, NeedPatchTime_foot_min = 0.133_x, NeedPatchTime_hip_up_min = 0.666_x,
        NeedPatchTime_hip_down_min = 0.333_x, NeedPatchTime_speed_max = 8, NeedPatchTime_foot_max = 0.133_x,
        NeedPatchTime_hip_up_max = 0.666_x, NeedPatchTime_hip_down_max = 0.333_x;
    // How fast the upper body turns, in degrees a second about each axis. With 0 it is stiff.
    XVector3 TarselSpeedMax;
    // A foot stays where it stands while it is low enough and moves little.
    XNumber LockFoot_HipLimit = 0.65_x, LockFoot_HeightLimitFoot = 0.05_x, LockFoot_MoveLimitFoot = 0.1_x,
        LockFoot_HeightLimitToe = 0.05_x, LockFoot_MoveLimitToe = 0.1_x, LockFoot_FootHipLimit = 0.8_x,
        LockFoot_ToeHipLimit = 0.7_x, LockFoot_InFloorLimit = -0.02_x, LockFoot_InFloorLimitToe = -0.02_x;
    std::vector<int> LockFoot_BlackList;
    // The share of its last correction that a bone keeps from frame to frame.
    XNumber LerpBoneLimit;
    FIELDS(IKDataConfig, ikHandUpTime, ikHandDownTime, IKChestHipYDisMin, Body_LeftAndRight_MaxAngle,
        Body_LeftAndRight_MinAngle, lookAtDefenceTarget, NeedPatchTime_powersaveswitch, NeedPatchTime_max,
        NeedPatchTime_speed_kick_min, NeedPatchTime_foot_kick_min, NeedPatchTime_hip_up_kick_min,
        NeedPatchTime_hip_down_kick_min, NeedPatchTime_speed_kick_max, NeedPatchTime_foot_kick_max,
        NeedPatchTime_hip_up_kick_max, NeedPatchTime_hip_down_kick_max, NeedPatchTime_speed_min, NeedPatchTime_foot_min,
        NeedPatchTime_hip_up_min, NeedPatchTime_hip_down_min, NeedPatchTime_speed_max, NeedPatchTime_foot_max,
        NeedPatchTime_hip_up_max, NeedPatchTime_hip_down_max, TarselSpeedMax, LockFoot_HipLimit,
        LockFoot_HeightLimitFoot, LockFoot_MoveLimitFoot, LockFoot_HeightLimitToe, LockFoot_MoveLimitToe,
        LockFoot_FootHipLimit, LockFoot_ToeHipLimit, LockFoot_InFloorLimit, LockFoot_InFloorLimitToe,
        LockFoot_BlackList, LerpBoneLimit)
};
