#pragma once
#include "config/interpolation.h"
#include "config/setting.h"
#include "football/formation.h"
#include "football/goal_types.h"
#include "football/kicks.h"
#include "football/properties.h"

/// How a side defends: who marks whom, where the back line stands, how the man on the ball is held up.
struct DefenceConfig : XBaseLocalSetting<DefenceConfig> {
    struct Config_XGoal_ManualDefence {
        XNumber x_maxDis = 6, x_minDis = 2, y_dis = 4, point_dis = 4, predict_dis = 2, a = 4;
        FIELDS(Config_XGoal_ManualDefence, x_maxDis, x_minDis, y_dis, point_dis, predict_dis, a)
    };
    struct DFPlayerData {
        int formationId = 0;
        FormationSide side{};
        FormationLine line{};
        FIELDS(DFPlayerData, formationId, side, line)
    };
    /// A slot of the formation, whatever its number.
    struct DFormationPointt {
        FormationLine formationLine{};
        FormationSide formationSide{};
        FIELDS(DFormationPointt, formationLine, formationSide)
    };
    /// The point ahead of the man on the ball at which he is met.
    struct Config_FP {
        XNumber fp_PredictTime = 3, fp_ballVelocity = 1, fp_start_x = 0.2_x, fp_start_y, fp_end_x = 3, fp_end_y = 1,
            fp_dis_mainMarker2BallLine = 1.5_x, fp_velocity_mainMarker = 1.5_x;
        FIELDS(Config_FP, fp_PredictTime, fp_ballVelocity, fp_start_x, fp_start_y, fp_end_x, fp_end_y,
            fp_dis_mainMarker2BallLine, fp_velocity_mainMarker)
    };
    /// Running for a pass to an opponent: the more he must turn, the further ahead he aims.
    struct Config_TryToGetPassBall {
        XNumber dis_ballcross = 1;
        int start_x = 45;
        XNumber start_y_time = 12;
        int end_x = 90;
        XNumber end_y_time = 18;
        FIELDS(Config_TryToGetPassBall, dis_ballcross, start_x, start_y_time, end_x, end_y_time)
    };
    struct Config_ManualDefenceClassic_S0 {
        XNumber dis_root2refer = 4, N = 2, L0_start_x = 4, L0_end_x = 0.5_x, L0_end_y, start_x, start_y = 1, end_x = 2,
            end_y = 5, dis_m2opp = 0.5_x, m_speed = 2.5_x, dis_m2opp2 = 4;
        FIELDS(Config_ManualDefenceClassic_S0, dis_root2refer, N, L0_start_x, L0_end_x, L0_end_y, start_x, start_y,
            end_x, end_y, dis_m2opp, m_speed, dis_m2opp2)
    };
    struct Config_ManualDefenceClassic_S00 {
        XNumber angle = 15, dis_fp2root = 4, start_x = 4, start_y, end_x = 3, end_y = 0.4_x;
        FIELDS(Config_ManualDefenceClassic_S00, angle, dis_fp2root, start_x, start_y, end_x, end_y)
    };
    struct Config_correctExact {
        XNumber dis_predit = 4, vel_predict = 5.5_x;
        int x1 = 150, x2 = 30, x3 = 3600;
        XNumber start_x = 3, start_y = 0.1_x, end_x = 1.5_x, end_y = 1;
        FIELDS(Config_correctExact, dis_predit, vel_predict, x1, x2, x3, start_x, start_y, end_x, end_y)
    };
    struct ReactionFrameForDribble {
        int n = 0;
        XNumber dis;
        int angle = 0;
        XNumber speed;
        FIELDS(ReactionFrameForDribble, n, dis, angle, speed)
    };
    /// The line to which the defenders drop back. It stands higher the more the side presses.
    struct NeedGoDefenceBackLineParameters {
        struct SuperHighParameters {
            XNumber disAmendBearPressure, disAmendOppHigh;
            FIELDS(SuperHighParameters, disAmendBearPressure, disAmendOppHigh)
        };
        struct HighParameters {
            XNumber vFast, vNormal, vMid;
            bool shouldSet = false;
            FIELDS(HighParameters, vFast, vNormal, vMid, shouldSet)
        };
        struct NormalParameters {
            XNumber vFast, vNormal, vSlow;
            bool shouldSet = false;
            FIELDS(NormalParameters, vFast, vNormal, vSlow, shouldSet)
        };
        struct LowParameters {
            XNumber dis2OppLimit, vSlow;
            FIELDS(LowParameters, dis2OppLimit, vSlow)
        };

        InterpolationConfig overLineDis{15, 19, 8, 5};
        XNumber underLineAdd;
        XVector2 bearPressureJudgeSuperHigh, bearPressureJudgeHigh, bearPressureJudgeNormal;
        XNumber holdTime;
        std::vector<BallKickType> ballKickTypes;
        XNumber disLagBehind, disThreat, disThreatAdd, vThreatMax, vThreatMin, disY2FPMax, disY2FPMin, vBallLimit,
            angleForwardLimit;
        SuperHighParameters superHighParameters;
        HighParameters highParameters;
        NormalParameters normalParameters;
        LowParameters lowParameters;
        XNumber disSmoothness, disX_SafeSpeed = 6, safeSpeedMid = 3.5_x, safeSpeedSlow = 1.5_x;
        FIELDS(NeedGoDefenceBackLineParameters, overLineDis, underLineAdd, bearPressureJudgeSuperHigh,
            bearPressureJudgeHigh, bearPressureJudgeNormal, holdTime, ballKickTypes, disLagBehind, disThreat,
            disThreatAdd, vThreatMax, vThreatMin, disY2FPMax, disY2FPMin, vBallLimit, angleForwardLimit,
            superHighParameters, highParameters, normalParameters, lowParameters, disSmoothness, disX_SafeSpeed,
            safeSpeedMid, safeSpeedSlow)
    };
    /// A factor by a skill, for those who read the game well.
    struct NeedKeepDisParams {
        PropertyType type = PropertyType::station;
        int propertyFrom = 60, propertyTo = 100;
        XNumber resultFrom = 1, resultTo = 1, resultMin = 1, resultMax = 1;
        FIELDS(NeedKeepDisParams, type, propertyFrom, propertyTo, resultFrom, resultTo, resultMin, resultMax)
    };
    struct ShoveUpperBodyAction {
        XVector2 disLimit, angleSpeedLimit, angleFaceLimit;
        XNumber targetSpeedaddspeedup, targetSpeedadd;
        FIELDS(ShoveUpperBodyAction, disLimit, angleSpeedLimit, angleFaceLimit, targetSpeedaddspeedup, targetSpeedadd)
    };

    XNumber dis_PassSafe = 3, Time_KeepDL = 0.1_x;
    // The distance within which a defender faces the man on the ball, by that man's distance and angle to the goal.
    InterpolationConfig canDefendCfg_L{15, 20, 4, 10}, canDefendCfg_m{30, 60, 1, 2.5_x}, canDefendCfg_n{20, 25, 1, 0};
    // Where the men of the back line stand, along the pitch (x) and across it (y).
    XNumber runtimeDefenseDeployByOffsideData_MidAreaDis = 12,
        runtimeDefenseDeployByOffsideData_contractDefenceFarDis = 6,
        runtimeDefenseDeployByOffsideData_disXBallCrossLine,
        runtimeDefenseDeployByOffsideData_dis_RealBackLineToNeedGoBackLine = 2,
        runtimeDefenseDeployByOffsideData_disX_CrossLine;
    InterpolationConfig disX_SideDefencePass{16, 26, 1, 3}, disX_SideDefencePassParamA{0, 1, 2, 1};
    XNumber disX_SideDefencePassMax = 3, getAvoidDefendTooDeep_disX_CrossLine = 2, needGoBackLine_dis2BottomLimit = 20,
        needGoBackLine_disX_useNewBackLine = 2, defenceBlocker_dis_CrossLine = 4, defenceBlocker_dis_FarAway = 12;
    InterpolationConfig defenceNoneController_pos_nms{1.5_x, 5.5_x, 200, 667},
        defenceNoneController_angle_DefencePass{12, 22, 90, 45};
    XNumber runtimeDefenseDeployByOffsideData_D_disY = 3, runtimeDefenseDeployByOffsideData_E_disX = -1,
        runtimeDefenseDeployByOffsideData_F_disX = -4;
    // The line closes up towards its middle man, and neighbours keep apart.
    XNumber fixPositionWithKeepMiddle_dis_yBaseType3 = 10, fixPositionWithKeepMiddle_dis_yBaseType4 = 8,
        fixPositionWithKeepMiddle_dis_yBaseType5 = 8, fixPositionWithKeepMiddle_dis_yMatch = 16,
        fixPositionWithRelativeDistance_Neighbour_disX = 2, fixPositionWithRelativeDistance_Neighbour_disY,
        fixPositionWithRelativeDistance_dis_yNeighbour = 3;
    Config_XGoal_ManualDefence goalManualDefenceConfig;
    // So long the player keeps his defender after a change.
    XNumber manualSwitchCoolTime, autoSwitchAfterManualCoolTime_Dribble = 3, autoSwitchAfterManualCoolTime_Pass,
        autoSwitchAfterManualCoolTime_PassHigh, autoSwitchAfterAutoCoolTime = 0.166_x;
    // A man gives his opponent to another only who suits better by so much.
    XNumber runtimeDefenseMatrixData_BetterScore = 4, runtimeDefenseDeployByOffsideData_BetterScore = 8,
        runtimeDefenseDeployByOffsideData_NeedHelpBetterScore = 6;
    std::vector<DFPlayerData> dfPlayerDatas;
    // Defenders run back to their line by themselves.
    XNumber autoRunDefenceBackLine_dis = 30;
    InterpolationConfig autoRunDefenceBackLine_Lx{12, 20, 6, 12}, autoRunDefenceBackLine_Ly{12, 20, 6, 10},
        autoRunDefenceBackLine_m{30, 120, 2, 1}, autoRunDefenceBackLine_n{20, 40, 1, 2};
    XVector2 autoRunDefenceBackLine_disX{6, 20}, autoRunDefenceBackLine_disY{6, 12};
    XNumber defenceTriggeringAreaPlusYDis, defenceTriggeringAreaPlusXDis2Line = 8, defenceActiveAreaPlusXDis2Line = 10;
    InterpolationConfig manualDefenceHelpM;
    XNumber bearPressureLineSpeed = 3, betterDis = 2, goalDis = 5;
    XVector2 futureControllerExpectBackDistance{2, 2};
    XNumber futureControllerExpectBackDistance_disX_SecondPlayer = 30;
    // How long an outrun input is kept, by its angle, after each kind of switch to another defender.
    InterpolationConfig changeInputTime1, changeInputTime2, changeInputTime3, changeInputTimeManual, changeInputTime4;
    XNumber DefenceLevel09DisY = 12, DefenceLevel09Dis = 12;
    XVector4 AnisotropyParam2{15, 0.5_x, 90, 1};
    bool Open_ReactionProperty = false;
    Config_FP conf_fp;
    Config_TryToGetPassBall conf_tryToGetPassBall;
    Config_ManualDefenceClassic_S0 conf_ManualDefenceClassic_S0;
    Config_ManualDefenceClassic_S00 conf_ManualDefenceClassic_S00;
    Config_correctExact conf_correctExact;
    ReactionFrameForDribble conf_reaction;
    // Defending by hand: where the footballer runs while his player holds the button, by his place and speed relative
    // to the man on the ball.
    XNumber dism2OppReferDirLimit = 10, dism2OppReferDirLimit2 = 2, disLimit1 = 6, disLimit2 = 8, disLimit3 = 4,
        disLimit4 = 3, disLimit5 = 2, speedLimit = 3.5_x, lerpDistanceLimit = 1, fpPointExtend = 3, angleLimit = 30,
        angleLimit2 = 100, angleLimit3 = 30, angleLimit4 = 20, rotateAngle = 30, needRotateAngle = 45,
        moreLerpValue = 0.5_x, moreLerpValueMax = 7.5_x, angleChangeLimit = 40, attackDirDistanceLimit = 3.5_x,
        tempTargetPointRotateAngle = 20, tempTargetPointDot2AttakDir = 4, tempTargetPointDot2AttakDirAngleLimit = 60,
        isFpDistanceRange = 4, isFpLerpRange = 2, ballLineAndSpeed = 30;
    bool useGetBallPoint = true;
    XNumber lerpValueRangeMax = 50, lerpValueResultMax = 10, lerpValueResultMin;
    // Pushing the man on the ball.
    XNumber shoveAngleLimitMax = 165, shoveAngleLimitMin = 15;
    XNumber manaualStealBallSpeedDirMin = 1, manaualStealBallSpeedDirMax = 4;
    XNumber dis2SelectPosMin, dis2SelectPosMax = 5, dis2SelectPosLerpMin = 2, dis2SelectPosLerpMax,
        targetPlayerSpeedMin, targetPlayerSpeedMax = 8, targetPlayerSpeedLerpMin, targetPlayerSpeedLerpMax = 2;
    XNumber kcikGoalDistancem2TargetPointIn = 10, kcikGoalDistancem2TargetPointOut = 20,
        kcikGoalAngleTargetPoint2SpeedIn = 30, kcikGoalAngleTargetPoint2SpeedOut = 15,
        defencerDistancem2TargetPointIn = 20, defencerDistancem2TargetPointOut = 30,
        defencerAngleTargetPoint2SpeedIn = 20, defencerAngleTargetPoint2SpeedOut = 10,
        defenceHelperDistancem2TargetPointIn = 8, defenceHelperDistancem2TargetPointOut = 16,
        defenceHelperAngleTargetPoint2SpeedIn = 45, defenceHelperAngleTargetPoint2SpeedOut = 25,
        InProtectedBallStateDistancem2TargetPointIn = 2, InProtectedBallStateDistancem2TargetPointOut = 12;
    // Stopping dead before the man on the ball.
    XNumber dis_DFSurperStop = 25, both2BallAngleLimit = 60, both2BallAngleLimitCansle = 40, disLimtMy2Opp = 0.3_x;
    // Blocking shots.
    XNumber interceptShootDistance2BallLineLimit = 1, interceptShootDistanceLimit = 2.5_x,
        interceptShootOppAngleLimit = 100, interceptShootAngleLimit = 45, interceptShootOverTime = 0.1_x,
        interceptShootBasicPoint2Ball = 0.7_x;
    // The slots whose men defend in each way.
    std::vector<DFormationPointt> locations_BreakThrough, locations_MidApproach_Forward, locations_MidApproach_Slope,
        locations_PassLine;
    InterpolationConfig defendHelpConfig;
    InterpolationArray defencePressureRatio;
    // A factor of the distance kept from the man on the ball, by how well the defender reads the game.
    XNumber bPropertyFrom = 60, bPropertyTo = 100, bResultFrom = 1.3_x, bResultTo = 1, bResultMin = 0.9_x,
        bResultMax = 1.3_x;
    NeedGoDefenceBackLineParameters needGoDefenceBackLineParameters;
    std::vector<XVector2> shoveEventProperty, shoveEventPasscross;
    std::vector<XGoalHeadTypeEnum> superStopWhiteListDefenceGoalType, superStopWhiteListOtherGoalType;
    std::vector<XGoalHeadTypeEnum> lowCenterState;
    XNumber lowCenterStateSpeedLimit = 2.5_x, lowCenterStateDistanceLimit = 2.5_x;
    std::vector<XGoalHeadTypeEnum> notEnterSlowDownGoalType;
    // The distance to the man whom he marks.
    NeedKeepDisParams needKeepDis;
    XNumber needKeepDisSideDis = 1, needKeepDisMidDis = 4, needKeepDisXCrossLine = -2;
    XNumber contractDefenceSideDis = 1, contractDefenceMidDis = 3;
    InterpolationConfig defenceBreakThroughDirParam;
    XNumber defenceBreakThroughDir_dis_x = 2;
    InterpolationConfig contractDefence_needKeepPoint_ParamA{-1, 2, 0.2_x, 1},
        contractDefence_needKeepPoint_ParamA_Speed{-1, 3, 0.1_x, 1}, contractDefence_needKeepPoint_ParamB{-1, 0, 1, 1};
    ShoveUpperBodyAction shoveUpperBodyAction;

    // `AllLine` and `AllPosition` in a list match every line and side.
    static bool isAmong(const std::vector<DFormationPointt>& slots, FormationLine line, FormationSide side) {
        return std::ranges::any_of(slots, [&](DFormationPointt slot) {
            return (slot.formationLine == line || slot.formationLine == FormationLine::AllLine) &&
                   (slot.formationSide == side || slot.formationSide == FormationSide::AllPosition);
        });
    }
    bool IsInLocationsBreakThrough(FormationLine line, FormationSide side) const {
        return isAmong(locations_BreakThrough, line, side);
    }
    bool IsInLocationsMidApproachForward(FormationLine line, FormationSide side) const {
        return isAmong(locations_MidApproach_Forward, line, side);
    }
    bool IsInLocationsMidApproachSlope(FormationLine line, FormationSide side) const {
        return isAmong(locations_MidApproach_Slope, line, side);
    }
    bool IsInLocationsPassLine(FormationLine line, FormationSide side) const {
        return isAmong(locations_PassLine, line, side);
    }
    FIELDS(DefenceConfig, dis_PassSafe, Time_KeepDL, canDefendCfg_L, canDefendCfg_m, canDefendCfg_n,
        runtimeDefenseDeployByOffsideData_MidAreaDis, runtimeDefenseDeployByOffsideData_contractDefenceFarDis,
        runtimeDefenseDeployByOffsideData_disXBallCrossLine,
        runtimeDefenseDeployByOffsideData_dis_RealBackLineToNeedGoBackLine,
        runtimeDefenseDeployByOffsideData_disX_CrossLine, disX_SideDefencePass, disX_SideDefencePassParamA,
        disX_SideDefencePassMax, getAvoidDefendTooDeep_disX_CrossLine, needGoBackLine_dis2BottomLimit,
        needGoBackLine_disX_useNewBackLine, defenceBlocker_dis_CrossLine, defenceBlocker_dis_FarAway,
        defenceNoneController_pos_nms, defenceNoneController_angle_DefencePass,
        runtimeDefenseDeployByOffsideData_D_disY, runtimeDefenseDeployByOffsideData_E_disX,
        runtimeDefenseDeployByOffsideData_F_disX, fixPositionWithKeepMiddle_dis_yBaseType3,
        fixPositionWithKeepMiddle_dis_yBaseType4, fixPositionWithKeepMiddle_dis_yBaseType5,
        fixPositionWithKeepMiddle_dis_yMatch, fixPositionWithRelativeDistance_Neighbour_disX,
        fixPositionWithRelativeDistance_Neighbour_disY, fixPositionWithRelativeDistance_dis_yNeighbour,
        goalManualDefenceConfig, manualSwitchCoolTime, autoSwitchAfterManualCoolTime_Dribble,
        autoSwitchAfterManualCoolTime_Pass, autoSwitchAfterManualCoolTime_PassHigh, autoSwitchAfterAutoCoolTime,
        runtimeDefenseMatrixData_BetterScore, runtimeDefenseDeployByOffsideData_BetterScore,
        runtimeDefenseDeployByOffsideData_NeedHelpBetterScore, dfPlayerDatas, autoRunDefenceBackLine_dis,
        autoRunDefenceBackLine_Lx, autoRunDefenceBackLine_Ly, autoRunDefenceBackLine_m, autoRunDefenceBackLine_n,
        autoRunDefenceBackLine_disX, autoRunDefenceBackLine_disY, defenceTriggeringAreaPlusYDis,
        defenceTriggeringAreaPlusXDis2Line, defenceActiveAreaPlusXDis2Line, manualDefenceHelpM, bearPressureLineSpeed,
        betterDis, goalDis, futureControllerExpectBackDistance, futureControllerExpectBackDistance_disX_SecondPlayer,
        changeInputTime1, changeInputTime2, changeInputTime3, changeInputTimeManual, changeInputTime4,
        DefenceLevel09DisY, DefenceLevel09Dis, AnisotropyParam2, Open_ReactionProperty, conf_fp, conf_tryToGetPassBall,
        conf_ManualDefenceClassic_S0, conf_ManualDefenceClassic_S00, conf_correctExact, conf_reaction,
        dism2OppReferDirLimit, dism2OppReferDirLimit2, disLimit1, disLimit2, disLimit3, disLimit4, disLimit5,
        speedLimit, lerpDistanceLimit, fpPointExtend, angleLimit, angleLimit2, angleLimit3, angleLimit4, rotateAngle,
        needRotateAngle, moreLerpValue, moreLerpValueMax, angleChangeLimit, attackDirDistanceLimit,
        tempTargetPointRotateAngle, tempTargetPointDot2AttakDir, tempTargetPointDot2AttakDirAngleLimit,
        isFpDistanceRange, isFpLerpRange, ballLineAndSpeed, useGetBallPoint, lerpValueRangeMax, lerpValueResultMax,
        lerpValueResultMin, shoveAngleLimitMax, shoveAngleLimitMin, manaualStealBallSpeedDirMin,
        manaualStealBallSpeedDirMax, dis2SelectPosMin, dis2SelectPosMax, dis2SelectPosLerpMin, dis2SelectPosLerpMax,
        targetPlayerSpeedMin, targetPlayerSpeedMax, targetPlayerSpeedLerpMin, targetPlayerSpeedLerpMax,
        kcikGoalDistancem2TargetPointIn, kcikGoalDistancem2TargetPointOut, kcikGoalAngleTargetPoint2SpeedIn,
        kcikGoalAngleTargetPoint2SpeedOut, defencerDistancem2TargetPointIn, defencerDistancem2TargetPointOut,
        defencerAngleTargetPoint2SpeedIn, defencerAngleTargetPoint2SpeedOut, defenceHelperDistancem2TargetPointIn,
        defenceHelperDistancem2TargetPointOut, defenceHelperAngleTargetPoint2SpeedIn,
        defenceHelperAngleTargetPoint2SpeedOut, InProtectedBallStateDistancem2TargetPointIn,
        InProtectedBallStateDistancem2TargetPointOut, dis_DFSurperStop, both2BallAngleLimit, both2BallAngleLimitCansle,
        disLimtMy2Opp, interceptShootDistance2BallLineLimit, interceptShootDistanceLimit, interceptShootOppAngleLimit,
        interceptShootAngleLimit, interceptShootOverTime, interceptShootBasicPoint2Ball, locations_BreakThrough,
        locations_MidApproach_Forward, locations_MidApproach_Slope, locations_PassLine, defendHelpConfig,
        defencePressureRatio, bPropertyFrom, bPropertyTo, bResultFrom, bResultTo, bResultMin, bResultMax,
        needGoDefenceBackLineParameters, shoveEventProperty, shoveEventPasscross, superStopWhiteListDefenceGoalType,
        superStopWhiteListOtherGoalType, lowCenterState, lowCenterStateSpeedLimit, lowCenterStateDistanceLimit,
        notEnterSlowDownGoalType, needKeepDis, needKeepDisSideDis, needKeepDisMidDis, needKeepDisXCrossLine,
        contractDefenceSideDis, contractDefenceMidDis, defenceBreakThroughDirParam, defenceBreakThroughDir_dis_x,
        contractDefence_needKeepPoint_ParamA, contractDefence_needKeepPoint_ParamA_Speed,
        contractDefence_needKeepPoint_ParamB, shoveUpperBodyAction)
};
