/*
 * Holds the tuning values for running with the ball as one setting, together with the small row
 * type of which its step tables are made. Defaults stand beside the members, and `FIELDS` names
 * the same members again in one list. Both step tables start out empty, so they offer no step
 * length until rows are put in.
 */
#pragma once
#include "config/interpolation.h"
#include "config/setting.h"
#include "football/int_array.h"

// One row of a step table: a step length paired with a speed.
struct Step2Speed {
    XNumber StepLen, Speed;
    FIELDS(Step2Speed, StepLen, Speed)
};

/// Running with the ball.
struct DribbleConfig : XBaseLocalSetting<DribbleConfig> {
    XNumber breakAngleShove = 60;
    bool Toogle_NoInputLowSpeedDribble = false;
    XNumber Angle_ChangeLowSpeedDribble = 45;
    bool UseRightCheat = true;
    InterpolationArray dribbleType1, dribbleType2, dribbleChange;
    // Sudden turns.
    XNumber RuptAngleStable = 20, RuptAngleSrc1 = 22.5_x, RuptAngleSrc2 = 90, RuptAngleSrc3 = 135, RuptAngleMax1,
        RuptAngleMax2, RuptAngleMax3, SpikeDurationTime = 30;
    IntArray array_gesture_ids;
    XNumber dribble_speed_lowLimit = 1, dirbble_speed_ratio = 0.7_x;
    XNumber AfterBall_Velocity_Min = 4, AfterBall_Velocity_Max = 8;
    XNumber Run_SideMove_BallvMax = 2, Run_SideMove_Angle = 5;
    // The length of his step at each speed.
    std::vector<Step2Speed> Step2Speed_WithOutBall, Step2Speed_WithBall;
    // How often the ball goes too far, and how long after a touch it does not.
    XNumber BallOutNormalSpeedMistakeRate, BallOutHighSpeedMistakeRate, BallOutNormalDirectionMistakeRate,
        DribbleNoMistakeTime_Kick = 40;
    // Members stand in the order of their declaration. A new one does not join this list by itself
    // and has to be added by hand.
    FIELDS(DribbleConfig, breakAngleShove, Toogle_NoInputLowSpeedDribble, Angle_ChangeLowSpeedDribble, UseRightCheat,
        dribbleType1, dribbleType2, dribbleChange, RuptAngleStable, RuptAngleSrc1, RuptAngleSrc2, RuptAngleSrc3,
        RuptAngleMax1, RuptAngleMax2, RuptAngleMax3, SpikeDurationTime, array_gesture_ids, dribble_speed_lowLimit,
        dirbble_speed_ratio, AfterBall_Velocity_Min, AfterBall_Velocity_Max, Run_SideMove_BallvMax, Run_SideMove_Angle,
        Step2Speed_WithOutBall, Step2Speed_WithBall, BallOutNormalSpeedMistakeRate, BallOutHighSpeedMistakeRate,
        BallOutNormalDirectionMistakeRate, DribbleNoMistakeTime_Kick)
};
