#pragma once
#include "config/setting.h"

/// Defenders that go for the ball by themselves.
struct AutoStealConfig : XBaseLocalSetting<AutoStealConfig> {
    bool protectConsciousnessForAutoSteal = true;
    XNumber protectConsciousnessDribbleAngle = 20;
    XNumber steal_speed_dot = -2, steal_cheat_angle = 20, steal_cheat_angle_limit = 20;
    // How likely a tackle from each side succeeds, and against a man who shields the ball.
    XNumber stealRatio_side = 0.4_x, stealRatio_front = 0.8_x, stealRatio_back = 0.2_x,
        haveProtectConsciousness_stealRatio_side, haveProtectConsciousness_stealRatio_front = 1,
        haveProtectConsciousness_stealRatio_back;
    XNumber run2Shove_basic = 0.15_x, run2Shove_add = 0.25_x, run2Shove_add_property = 0.5_x,
        run2Shove_down_property = 0.3_x, shovetime = 2;
    // Stepping between man and ball.
    XNumber steoblock2time = 0.4_x, steoblock2AngleWithProperty = 20, steoblock2OppSpeedLimit = 3;
    XNumber timecouldSteal = 10, steal_desire = 0.1_x;
    XNumber dis_empty = 0.5_x, dis_empty_add = 1.5_x, dis_empty_far = 1, angle_limit = 20, angle_passlimit = 20,
        dis_passlimit = 10, dis_passsafe = 2.5_x;
    std::vector<int> steal2myself;
    FIELDS(AutoStealConfig, protectConsciousnessForAutoSteal, protectConsciousnessDribbleAngle, steal_speed_dot,
        steal_cheat_angle, steal_cheat_angle_limit, stealRatio_side, stealRatio_front, stealRatio_back,
        haveProtectConsciousness_stealRatio_side, haveProtectConsciousness_stealRatio_front,
        haveProtectConsciousness_stealRatio_back, run2Shove_basic, run2Shove_add, run2Shove_add_property,
        run2Shove_down_property, shovetime, steoblock2time, steoblock2AngleWithProperty, steoblock2OppSpeedLimit,
        timecouldSteal, steal_desire, dis_empty, dis_empty_add, dis_empty_far, angle_limit, angle_passlimit,
        dis_passlimit, dis_passsafe, steal2myself)
};

/// Running into a tackle.
struct GoToStealConfig : XBaseLocalSetting<GoToStealConfig> {
    XNumber radius = 0.6_x, GoToStealBallSpeed = 0.6_x, GoToStealKickBallTime = 20, runToInterceptOnLineSmoothTime;
    FIELDS(GoToStealConfig, radius, GoToStealBallSpeed, GoToStealKickBallTime, runToInterceptOnLineSmoothTime)
};

/// The ranges from which speed and rise of a clearance are drawn, in whole m/s and degrees.
struct ClearanceConfig : XBaseLocalSetting<ClearanceConfig> {
    int FootBreakMinSpeed = 15, FootBreakMaxSpeed = 20, FootBreakMinAngle = 30, FootBreakMaxAngle = 40;
    int HeadBreakMinSpeed = 15, HeadBreakMaxSpeed = 20, HeadBreakMinAngle = 30, HeadBreakMaxAngle = 40;
    // When there is no time to turn.
    int NoAngle_FootBreakMinSpeed = 16, NoAngle_FootBreakMaxSpeed = 20, NoAngle_FootBreakMinAngle = 30,
        NoAngle_FootBreakMaxAngle = 40;
    FIELDS(ClearanceConfig, FootBreakMinSpeed, FootBreakMaxSpeed, FootBreakMinAngle, FootBreakMaxAngle,
        HeadBreakMinSpeed, HeadBreakMaxSpeed, HeadBreakMinAngle, HeadBreakMaxAngle, NoAngle_FootBreakMinSpeed,
        NoAngle_FootBreakMaxSpeed, NoAngle_FootBreakMinAngle, NoAngle_FootBreakMaxAngle)
};
