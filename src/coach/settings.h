#pragma once
// How the coach mode is tuned. Rows that differ with a head goal stand in tables: see tables.h.
#include "config/interpolation.h"
#include "config/setting.h"
#include "config/settings/ball.h"
#include "football/coach.h"
#include "football/match_state.h"

/// A share that the statistics show moves, over the match, from what really happened towards what the script expects.
struct DataCheatParam {
    XNumber x_rate = 4, Max_Rate = 0.05_x;             ///< how much of the difference stays, and at most
    int TimeMin_Rate = 30, TimeMax_Rate = 85;          ///< minutes between which it moves
    FIELDS(DataCheatParam, x_rate, Max_Rate, TimeMin_Rate, TimeMax_Rate)

    /// What is shown in this minute. `expected` and `real` are shares of 1.
    XNumber shown(XNumber real, XNumber expected, XNumber minutes) const {
        const XNumber target = expected + XIntMath::Clamp((real - expected) / x_rate, -Max_Rate, Max_Rate);
        return XIntMath::Interpolation(minutes, TimeMin_Rate, TimeMax_Rate, real, target);
    }
};

struct CCommonConfig : XBaseLocalSetting<CCommonConfig> {
    XNumber BallRadius = 0.11_x;
    XNumber coachBattleTimeScale = 1;
    int matchTime = 300, matchPreEndTime = 260;        ///< seconds for 90 minutes, and when the script is done early
    XNumber aTimeSpeed_HigLight = 0.5_x, aTimeSpeed_Max = 5;   ///< of the clock: in clips, and at the end of a half
    XNumber coachTipsShowTime = 3;
    bool useOpenningHighlight = true;
    XNumber coachHalfBreakTime = 3;
    DataCheatParam controlBallCheat, passBallCheat;
    XNumber HDDisParam16 = 16, HDDisParam10 = 10, HDDisParam36 = 36, HDDisParam20 = 20;
    BallAftering ballAfteringAttack, ballAfteringDefence, ballAfteringDefenceMB;
    InterpolationConfig cameraY{XNumber(4) / 3, 2, 95, 66}, cameraZ{XNumber(4) / 3, 2, -130, -96};   ///< by the screen's width to its height
    XNumber highlightSwitchDelayTime, highlightSwitchFadeTime = 0.5_x;
    FIELDS(CCommonConfig,
        BallRadius, coachBattleTimeScale, matchTime, matchPreEndTime, aTimeSpeed_HigLight, aTimeSpeed_Max,
        coachTipsShowTime, useOpenningHighlight, coachHalfBreakTime, controlBallCheat, passBallCheat, HDDisParam16,
        HDDisParam10, HDDisParam36, HDDisParam20, ballAfteringAttack, ballAfteringDefence, ballAfteringDefenceMB,
        cameraY, cameraZ, highlightSwitchDelayTime, highlightSwitchFadeTime)
};

struct CGoalConfig : XBaseLocalSetting<CGoalConfig> {
    /// How fast a pass arrives, by its length.
    struct PassArrivedSpeed {
        std::vector<Dis2Speed> dis2Speed;
        XNumber getValue(XNumber dis) const { return speedAt(dis2Speed, dis); }
        FIELDS(PassArrivedSpeed, dis2Speed)
    };
    PassArrivedSpeed passArrivedSpeeds, passThroughArrivedSpeeds;
    XNumber shootSpeedLimitMin = 1, shootSpeedLimitMax = 30;
    XNumber disSupplyAway, manualDefence_dis_meet = 6;
    XNumber manualSteal_ArriveBallSpeedMin_Steal = 4, manualSteal_ArriveBallSpeedMax_Steal = 6;
    XNumber manualSteal_disMin_GetBallPlayer_Steal = 3, manualSteal_disMax_GetBallPlayer_Steal = 10;
    XNumber manualSteal_angle_GetBallPlayer_Steal = 90, manualSteal_keepStandTime = 0.2_x;
    XNumber defenderHelperDis = 20, dis_ManualDefenceBackPoint = 6;
    XNumber throwin_select_radius = 15, bigfoot_wait_time = 3, kickball_wait_time = 3;
    XNumber gk_putball_height = 2.5_x, gk_putball_speed = 25, gk_putball_distance = 3.5_x;
    XNumber highSpeedDribble = 8.2_x, normalSpeedDribble = 5.5_x;
    XNumber manualDefenceFail_dis_FailPointX = 3, manualDefenceFail_dis_FailPointY = 1;
    XNumber kickBallVelocityLossA = 0.8_x;
    FIELDS(CGoalConfig,
        passArrivedSpeeds, shootSpeedLimitMin, disSupplyAway, manualSteal_ArriveBallSpeedMin_Steal,
        manualSteal_disMin_GetBallPlayer_Steal, manualSteal_angle_GetBallPlayer_Steal, defenderHelperDis,
        throwin_select_radius, kickball_wait_time, gk_putball_speed, highSpeedDribble, manualDefenceFail_dis_FailPointX,
        kickBallVelocityLossA, passThroughArrivedSpeeds, shootSpeedLimitMax, manualDefence_dis_meet,
        manualSteal_ArriveBallSpeedMax_Steal, manualSteal_disMax_GetBallPlayer_Steal, manualSteal_keepStandTime,
        dis_ManualDefenceBackPoint, bigfoot_wait_time, gk_putball_height, gk_putball_distance, normalSpeedDribble,
        manualDefenceFail_dis_FailPointY)
};

struct CAIParamConfig : XBaseLocalSetting<CAIParamConfig> {
    struct GetBallProperty {
        XNumber c = 45, d_normal = 5, d_speedup = 9, s_normal = 3, s_speedup = 7, r = 0.5_x, v_enemy = 6.5_x,
            v_me_normal = 5, v_me_speedup = 7.2_x;
        FIELDS(GetBallProperty, c, d_normal, d_speedup, s_normal, s_speedup, r, v_enemy, v_me_normal, v_me_speedup)
    };
    struct SupplyCross {
        XNumber disBall2PointLimitMax, disBall2PointLimitMin, disForward;
        FIELDS(SupplyCross, disBall2PointLimitMax, disBall2PointLimitMin, disForward)
    };
    struct SupplyHeading {
        XNumber disToOffLine;
        XVector2 posZNormalLimit, posZPassCenterLimit; ///< from, to
        FIELDS(SupplyHeading, disToOffLine, posZNormalLimit, posZPassCenterLimit)
    };
    GetBallProperty getBallProperty;
    SupplyCross supplyCross;
    SupplyHeading supplyHeading;
    XNumber manualSwitchCoolTime;
    FIELDS(CAIParamConfig, getBallProperty, supplyCross, supplyHeading, manualSwitchCoolTime)
};

/// Stamina. Times are for a match of 300 seconds: shorter ones tire faster.
struct CPhysicalPowerConfig : XBaseLocalSetting<CPhysicalPowerConfig> {
    struct InterpolationTime {
        XNumber refMin, refMax, timeFrom, timeTo;      ///< seconds in which 100 points are gone, at both ends
        FIELDS(InterpolationTime, refMin, refMax, timeFrom, timeTo)
        /// Points a second; none below the range.
        XNumber getValue(XNumber ref, XNumber wholeTime) const {
            if (ref < refMin) return 0;
            const XNumber scale = wholeTime > 0 ? wholeTime / 300 : XNumber::one;
            return XIntMath::Interpolation(ref, refMin, refMax, 100 / (timeFrom * scale), 100 / (timeTo * scale));
        }
    };
    struct CurPhysicalTime {
        InterpolationTime subCurVel, subCurAcc, subCurDec;   ///< by speed, and by how much it has to rise or fall
        XNumber addCurRed, addCurBlue;                 ///< seconds of a full recovery: when he is tired, and else
        FIELDS(CurPhysicalTime, subCurVel, subCurAcc, subCurDec, addCurRed, addCurBlue)
    };
    struct UpperPhysical {
        XNumber subUpperBlue, subUpperRed;
        FIELDS(UpperPhysical, subUpperBlue, subUpperRed)
    };
    struct RateByProperty {
        XNumber propertyLow, ratioPropertyLow, propertyHigh, ratioPropertyHigh;
        FIELDS(RateByProperty, propertyLow, ratioPropertyLow, propertyHigh, ratioPropertyHigh)
        XNumber getRateByProperty(XNumber stamina) const {
            return XIntMath::Interpolation(stamina, propertyLow, propertyHigh, ratioPropertyLow, ratioPropertyHigh);
        }
    };
    XNumber physicalRed;                               ///< up to here he is tired
    CurPhysicalTime curPhysicalControlTime, curPhysicalNoControlTime;
    UpperPhysical upperPhysicalDefenceController, UpperPhysicalControl;
    XNumber canSpeedUpMax, canSpeedUpMin, addUpper;
    RateByProperty rateByProperty;
    XNumber slowDownPhysical, slowDownRate;
    FIELDS(CPhysicalPowerConfig,
        physicalRed, curPhysicalControlTime, curPhysicalNoControlTime, upperPhysicalDefenceController,
        UpperPhysicalControl, canSpeedUpMax, canSpeedUpMin, addUpper, rateByProperty, slowDownPhysical, slowDownRate)
};

struct CPlayerConfig : XBaseLocalSetting<CPlayerConfig> {
    struct MoveSpeedConfig {
        XNumber FastSpeed = 8.2_x, NormalFast = 7, Normal = 5.5_x, Med = 4.5_x, Mid = 3, Slow = 1.8_x, Stand;
        FIELDS(MoveSpeedConfig, FastSpeed, NormalFast, Normal, Med, Mid, Slow, Stand)
    };
    struct SpeedAccelerationConfig {
        XNumber attackControllerUpAcceleration = 10, attackControllerDownAcceleration = 20, attackAIUpAcceleration = 6,
            attackAIDownAcceleration = 20, defenceControllerUpAcceleration = 10, defenceControllerDownAcceleration = 20,
            defenceAIUpAcceleration = 6, defenceAIDownAcceleration = 20, defenceAIUpAcceleration_gk = 6,
            defenceAIDownAcceleration_gk = 20, ctlTransAcceleration = 20, noneCtlTransAcceleration = 20,
            gkTransAcceleration = 20;
        FIELDS(SpeedAccelerationConfig,
            attackControllerUpAcceleration, attackControllerDownAcceleration, attackAIUpAcceleration,
            attackAIDownAcceleration, defenceControllerUpAcceleration, defenceControllerDownAcceleration,
            defenceAIUpAcceleration, defenceAIDownAcceleration, defenceAIUpAcceleration_gk,
            defenceAIDownAcceleration_gk, ctlTransAcceleration, noneCtlTransAcceleration, gkTransAcceleration)
    };
    MoveSpeedConfig moveSpeed;
    SpeedAccelerationConfig speedAcceleration;
    XNumber speedRange = 0.8_x;
    FIELDS(CPlayerConfig, moveSpeed, speedAcceleration, speedRange)

    static XNumber GetMoveSpeed(coach::MoveSpeedType type);   ///< the normal speed for kinds without one of their own
};

struct CScriptEventConfig : XBaseLocalSetting<CScriptEventConfig> {
    InterpolationConfig dis_HighBallToCBArea{20, 46, 6, 12};
    XNumber time_Repeat = 40, time_OverTime = 15;      ///< an event that takes longer is stuck, or overdue
    XNumber dis_LongPass = 20;
    std::vector<MatchStateEnum> BlackListNoHDStates;   ///< in which no clip begins
    XNumber highlight_extend_zone_dis = 2.5_x;
    FIELDS(CScriptEventConfig,
        dis_HighBallToCBArea, time_Repeat, time_OverTime, dis_LongPass, BlackListNoHDStates, highlight_extend_zone_dis)
};

/// Which tips are shown over footballers and on the grass.
struct CUIConfig : XBaseLocalSetting<CUIConfig> {
    struct CoachEventTipConf {
        CoachActionEventType type{};
        std::string key;                               ///< of the text, in the player's language
        FIELDS(CoachEventTipConf, type, key)
    };
    ENUM_INSIDE(PlanEventTipType, atktiki, atkcross, atkside, atktotal, atkcounter, defcb, defsb, defswp, defgp, defchange)
    struct CoachPlanTipConf {
        CoachPlanEvent type{};
        PlanEventTipType key{};
        FIELDS(CoachPlanTipConf, type, key)
    };
    std::vector<CoachEventTipConf> eventTips;
    std::vector<CoachPlanTipConf> planTips;
    XNumber time_AddPassNum = 2;
    FIELDS(CUIConfig, eventTips, planTips, time_AddPassNum)
};

/// Once, before the settings start.
void addCoachSettings();
