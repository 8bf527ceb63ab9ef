/*
 * Holds the numbers behind a shot: when to try one, its chance of success, the goalkeeper's
 * distances, penalties, and the arrow for a bent kick. There are no methods. Two nested structs
 * give shapes that are used more than once: the arrow serves shots and high passes, and the curve
 * point builds the three curves of success. Many single figures have starting values, but the
 * curves begin empty. A new member must also go into the FIELDS list.
 */
#pragma once
#include "config/interpolation.h"
#include "config/setting.h"

/// Shots: when to try one, how well it will go, where it ends.
struct ShootConfig : XBaseLocalSetting<ShootConfig> {
    /// The bent arrow that shows a kick with spin.
    struct CurveArrowConfig {
        XNumber ratioHor, ratioVer_Initial, ratioVer_Variation, disHorRatio_Initial, disHorRatio_Variation,
            disVerRatio_Min, disVerRatio_Max;
        FIELDS(CurveArrowConfig, ratioHor, ratioVer_Initial, ratioVer_Variation, disHorRatio_Initial,
            disHorRatio_Variation, disVerRatio_Min, disVerRatio_Max)
    };
    /// A point of a curve: for `param`, a range of values.
    struct ShootParamsConfig {
        // Nothing in the struct sorts the points of a curve, keeps value_min below value_max, or
        // stops two points from sharing a param.
        XNumber param, value_min, value_max;
        FIELDS(ShootParamsConfig, param, value_min, value_max)
    };

    XNumber speed_AvoidKickBar = 0.3_x, dis_KickBar;
    XNumber dis_GKcanSave;
    XNumber time_NoNeedSlower = 0.4_x;
    // Whole numbers, unlike the other distances to the goalkeeper: a limit of 3.5 cannot be held
    // here.
    int dis_GKcatchsuccess = 3, dis_GKcatchOff = 4, dis_GKlose = 3;
    // The four numbers are matched by position, so their order matters.
    InterpolationConfig a_angle{5, 15, 2, 1};
    InterpolationArray a_dis;
    XNumber shootMaxBreakTime = 0.03_x, shootMinBreakTime = 0.04_x, shootChangeAddFrameTime = 0.03_x;
    XNumber property = -10, BiographyPassProperty_head = 5;
    // How far out he shoots.
    XNumber dis_shootlong = 15, dis_shoot = 20;
    // The chance of a shot. Above all, three curves at the end of this list count: by distance, angle and goalkeeper.
    XNumber shoot_success_k = 0.25_x, shoot_success_l = 0.25_x, shoot_success_m = 9, shoot_success_n = 0.5_x;
    InterpolationArray dis_factor_conf;
    XNumber dis_bedefend = 1.5_x, dis_polarPoint = 0.3_x, dis_shootunsuccesslong = 43, energy_shootunsuccesslong = 80,
        dis_shootemptycenter = 9, angle_shootemptycenter = 15, angleup_shootemptycenter = 60,
        angle_dis_shootemptycenter = 6, dis_deadPoint = 1, dis_normalPoint = 1;
    // The spelling enery_ is repeated in the FIELDS list; rename both together.
    XNumber enery_autoShoot, kickTime_autoShoot;
    int goal_PenaltyArea = 2;
    XNumber shootEnergyParamA = 40;
    // From the stick to the place in the goal.
    XNumber shootInputDirParamA1 = 0.16_x, shootInputDirParamB1 = 48.15_x, shootInputDirParamA2 = -0.04_x,
        shootInputDirParamB2 = 5.62_x, shootInputDirParamC2 = 0.2_x;
    // P2_basic and P2_add make 1 together, which is also where P3_basic starts.
    XNumber shootSuccessEnvironment = 0.1_x, P2_basic = 0.9_x, P2_add = 0.1_x, P3_basic = 1, P5_max = 1.1_x,
        P5_add = 0.05_x;
    // The range for the foot is centred on 1, from 0.9 to 1.1; the one for headers runs from 0.5
    // up to 1 and does not pass it.
    XNumber pk_Shoot_MIn = 0.9_x, pk_Shoot_Max = 1.1_x, pk_ShootHead_MIn = 0.5_x, pk_ShootHead_Max = 1;
    XNumber dis_gk2d_max = 6, g_0 = 1, h_0 = 0.2_x, h_1 = 0.01_x, d = 5;
    int indoor_i_max = 4, outdoor_i_max = 4, outdoor_dis_deviation_add = 4;
    CurveArrowConfig curveShoot, curvePassHigh;
    // All three start without a point, so code that reads them must allow for an empty curve.
    std::vector<ShootParamsConfig> shoot_success_distance, shoot_success_angle, shoot_gk_success_angle;
    XNumber penaltyDelayTime, backShootRate;
    FIELDS(ShootConfig, speed_AvoidKickBar, dis_KickBar, dis_GKcanSave, time_NoNeedSlower, dis_GKcatchsuccess,
        dis_GKcatchOff, dis_GKlose, a_angle, a_dis, shootMaxBreakTime, shootMinBreakTime, shootChangeAddFrameTime,
        property, BiographyPassProperty_head, dis_shootlong, dis_shoot, shoot_success_k, shoot_success_l,
        shoot_success_m, shoot_success_n, dis_factor_conf, dis_bedefend, dis_polarPoint, dis_shootunsuccesslong,
        energy_shootunsuccesslong, dis_shootemptycenter, angle_shootemptycenter, angleup_shootemptycenter,
        angle_dis_shootemptycenter, dis_deadPoint, dis_normalPoint, enery_autoShoot, kickTime_autoShoot,
        goal_PenaltyArea, shootEnergyParamA, shootInputDirParamA1, shootInputDirParamB1, shootInputDirParamA2,
        shootInputDirParamB2, shootInputDirParamC2, shootSuccessEnvironment, P2_basic, P2_add, P3_basic, P5_max, P5_add,
        pk_Shoot_MIn, pk_Shoot_Max, pk_ShootHead_MIn, pk_ShootHead_Max, dis_gk2d_max, g_0, h_0, h_1, d, indoor_i_max,
        outdoor_i_max, outdoor_dis_deviation_add, curveShoot, curvePassHigh, shoot_success_distance,
        shoot_success_angle, shoot_gk_success_angle, penaltyDelayTime, backShootRate)
};
