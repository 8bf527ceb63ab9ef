/*
 * Holds the numbers that tune how footballers run: without the ball, towards a point where they
 * meet it, and round other men. There are no methods; the four settings are plain data with
 * starting values, and the structs nested in them group values that belong together. Each setting
 * hands its own type to XBaseLocalSetting, so the base can work with the derived type. The FIELDS
 * line that closes a struct repeats its members in the order of declaration, so a new member has
 * to be entered in both places. Fractions carry the _x suffix, whole numbers stand plain.
 */
#pragma once
#include "config/interpolation.h"
#include "config/setting.h"
#include "football/formation.h"
#include "football/goal_types.h"
#include "football/moves.h"

/// Running without the ball and after it.
struct FreeMoveConfig : XBaseLocalSetting<FreeMoveConfig> {
    // With the starting numbers, a rate of 300 a second makes 60 in the shorter time of 0.2 and
    // 159.9 in the longer one of 0.533, so a change of the rate moves both ends.
    struct NeedCheatAngleParams {
        XNumber anglePerSecond = 300, minAddFrameTime = 0.2_x, maxAddFrameTime = 0.533_x, BlendNormalTime = 0.5_x;
        FIELDS(NeedCheatAngleParams, anglePerSecond, minAddFrameTime, maxAddFrameTime, BlendNormalTime)
    };
    /// A sprint with the last of his strength.
    struct SuperRunData {
        // None of the four has a starting value written beside it, so usable numbers have to come
        // from the settings.
        XNumber superSpeed, time, ratio, speedReset;
        FIELDS(SuperRunData, superSpeed, time, ratio, speedReset)
    };
    struct KeepSpeedData {
        // The greater distance stands before the smaller, in the FIELDS list as well; mind this
        // wherever values are given by position.
        XNumber dis2TargetMax, dis2TargetMin, disSlowDown;
        FIELDS(KeepSpeedData, dis2TargetMax, dis2TargetMin, disSlowDown)
    };
    // One shape for two cases: FreeMoveConfig holds it once for a run with input and once for one
    // without, so each can be tuned without touching the other.
    struct FreeMoveAfterBallConfig {
        XNumber v1, v2, s1, s2;
        FIELDS(FreeMoveAfterBallConfig, v1, v2, s1, s2)
    };
    /// The animation of a step.
    struct ActionLowBodyConfig {
        // Without the empty braces a plain enum would start with an indeterminate value.
        ActionLowBody type{};
        std::string name;
        FIELDS(ActionLowBodyConfig, type, name)
    };
    // One row of the table disFits. The struct neither sorts the rows nor keeps two of them from
    // naming the same ball speed.
    struct AfterBallDisFit {
        XNumber ballSpeed, disFit, disFit_min;
        FIELDS(AfterBallDisFit, ballSpeed, disFit, disFit_min)
    };
    struct ArriveEstimate {
        // Not one fixed angle: an interpolation gives a limit that shifts with the value it is
        // asked for.
        Interpolation angleLimit;
        XNumber acc, vMax, vMin;
        FIELDS(ArriveEstimate, angleLimit, acc, vMax, vMin)
    };
    // Ties a radius to one goal, so the berth he gives the ball can differ with what he is doing.
    // The entries go into a plain vector, which would also take the same goal twice.
    struct AvoidBallData {
        XGoalHeadTypeEnum goal{};
        XNumber radius;
        FIELDS(AvoidBallData, goal, radius)
    };
    // Two full sets of the same limits, so In and Out may differ; a change to one does not carry
    // over to the other.
    struct DefendReadyStandAll {
        struct DefendReadyStand {
            Interpolation DisRefAngle;
            XNumber angleAttLimit, angleAuthorLimit;
            FIELDS(DefendReadyStand, DisRefAngle, angleAttLimit, angleAuthorLimit)
        };

        DefendReadyStand defendReadyStandIn, defendReadyStandOut;
        FIELDS(DefendReadyStandAll, defendReadyStandIn, defendReadyStandOut)
    };
    struct FreemoveArrivePoint {
        XVector3 x, y;
        std::vector<XVector2> moveStates;
        FIELDS(FreemoveArrivePoint, x, y, moveStates)
    };
    struct SmallStepAfterBall {
        XNumber speedLimit, speedTargetLimit, speedTargetMin;
        std::vector<XGoalHeadTypeEnum> smallStepGoals;
        FIELDS(SmallStepAfterBall, speedLimit, speedTargetLimit, speedTargetMin, smallStepGoals)
    };

    XNumber transSpeedProperty1 = 1, transSpeedProperty2 = 1, transSpeedProperty3 = 1, transSpeedProperty4 = 1;
    NeedCheatAngleParams needCheatAngleParams;
    // openFakeTransAddSpeedLimit is the one switch of this setting that starts on.
    bool onlyFakeTrans = false, openFakeTransAddSpeedLimit = true;
    // The one list of this setting that has an entry from the start; the others begin empty.
    std::vector<XGoalHeadTypeEnum> justUseAfterStopValidHeadGoalTypes{XGoalHeadTypeEnum::Top_Keeper_CatchingBall};
    bool multiConditionToggle = false, moveStateUseActionVel = false;
    // The first is a distance, the second a share of a speed: 0.6 of a run at 5 is 3.
    XNumber getBallSpeedBreakDis = 4, fakeTransStartSpeedRatio = 0.6_x;
    // How he starts, turns and changes step.
    XNumber BePhysicShoveSpeed = 3, blockOutSpeed = 3, transForwardAngle = 45, transBackAngle = -30;
    // The four marks rise and lie evenly about 0.5: 0.1 and 0.9 add up to 1, and so do 0.4 and
    // 0.6. Keep them rising if they are to part a stretch in order.
    XNumber transLoopActionDirection1 = 0.1_x, transLoopActionDirection2 = 0.4_x, transLoopActionDirection3 = 0.6_x,
        transLoopActionDirection4 = 0.9_x, freeMovePredictSpeed = 6, multi_speed_tolerance_radius_ratio = 2;
    // Each Lerp value lies 2 above the limit it goes with: 5.5 over 3.5, and 7.5 over 5.5. Raising
    // a limit alone narrows that band, and raising it by 2 leaves none.
    XNumber defenceOppSpeedMax = 3.5_x, defenceOppSpeedLerpMax = 5.5_x, defencerSpeedLimit = 5.5_x,
        defencerSpeedLerpLimit = 7.5_x, disDefencer2Controller = 3, disDefencerDoor2Controller = 45;
    SuperRunData superRunData;
    KeepSpeedData keepSpeedData;
    // A ratio, not a speed: for a target speed of 8 it stands for 4.8.
    XNumber FreeMoveTargetSpeedRatioMin = 0.6_x;
    // Starts empty, so a search by type must allow for a step that has no entry.
    std::vector<ActionLowBodyConfig> lowBodyActions;
    XNumber acceleration_down_time = 4, acceleration_up_time = 5;
    XNumber dis_fitAfterBall_VMin;
    std::vector<AfterBallDisFit> disFits;
    XNumber disProtectMax = 0.4_x, disProtectMin = 0.1_x;
    // Three of these are speeds in rising order: 0.5 at the end of slowing down, 5 for a normal
    // run, 8 for speeding up. A change to one should keep that order.
    XNumber FreeMoveUrgencySlowAngle = 60, FreeMoveNormalSpeed = 5, FreeMoveSpeedUpSpeed = 8,
        FreeMoveSlowDownEndSpeed = 0.5_x, FreeMoveIdleDis_far = 0.5_x;
    XNumber DisSpeedUpDirection = 6, DisNomalDirection = 4, PredictBallTime = 10, ReSetPointByNearBall = 3,
        AutoBallDistancePara1 = 2.5_x, AutoBallDistancePara2 = 3, AutoDistancePara1 = 5, AutoDistancePara2 = 6;
    // The two heights of the feet both start at 0.15 but are separate members, so a change must be
    // made twice if they are to stay equal.
    XNumber Dis_Feet2Ground = 0.15_x, Dis_Feet2Ground_Run = 0.15_x, CorrectParamB = 20, CorrectParamA = 5,
        FreeMoveIdleSpeed = 1, FreeMoveCheatAngle = 10, AngleByRunWithOutBallNor = 45;
    // The speeds up to which a run counts as slow, middling and normal, and the stop of each.
    XNumber FreeMoveSpeedType_Slow = 2.5_x, FreeMoveSpeedType_Mid = 3.5_x, FreeMoveSpeedType_Normal = 6,
        FreeMoveSpeedType_SlowStop = 1, FreeMoveSpeedType_MidStop = 2.5_x, FreeMoveSpeedType_NormalStop = 3.5_x,
        FreeMoveAddSpeed_R = 4;
    std::vector<AvoidBallData> avoidBallData;
    // Lists of exceptions. Both start empty, so at first no goal is excepted.
    std::vector<XGoalHeadTypeEnum> NoCorrectTempPointList, NoBlockRelease;
    FreemoveArrivePoint arrivePoint;
    // The goals with which he looks for the ball.
    std::vector<XGoalHeadTypeEnum> lookChooseGoals;
    // These are values of XGoalTypeEnum, while lookChooseGoals takes XGoalHeadTypeEnum, so an
    // entry cannot simply be moved from one list to the other.
    std::vector<XGoalTypeEnum> lookChooseGoalChilds;
    XNumber afterBall_Protect_SixAngle = 45;
    DefendReadyStandAll defendReadyStandAll;
    std::vector<XGoalHeadTypeEnum> AvoidControllerGoals;
    // The formations are held by value, so copying this setting copies them all; a reference is
    // cheaper for reading.
    std::vector<FormationConfig> GiveWayFormationConfigs;
    std::vector<XGoalTypeEnum> inferGoalTypeEnums;
    SmallStepAfterBall smallStepAfterBall;
    XNumber timeDiffNoInterpolation;
    ArriveEstimate arriveEstimateSide, arriveEstimateBack;
    XNumber interruptAheadTime, timeSlowDown;
    bool isNewAfterBall = false;
    FreeMoveAfterBallConfig freemoveAfterBallHasInput, freemoveAfterBallNoInput;
    bool avoidPlayerChangeAngle = false, noUsePassThroughAmend = false;
    // Entering and leaving have limits of their own, 15 and 5, with a gap of 10 between them.
    // Setting both to one value would close that gap.
    XNumber idleEnterAngle = 15, idleLeaveAngle = 5;
    FIELDS(FreeMoveConfig, transSpeedProperty1, transSpeedProperty2, transSpeedProperty3, transSpeedProperty4,
        needCheatAngleParams, onlyFakeTrans, openFakeTransAddSpeedLimit, justUseAfterStopValidHeadGoalTypes,
        multiConditionToggle, moveStateUseActionVel, getBallSpeedBreakDis, fakeTransStartSpeedRatio, BePhysicShoveSpeed,
        blockOutSpeed, transForwardAngle, transBackAngle, transLoopActionDirection1, transLoopActionDirection2,
        transLoopActionDirection3, transLoopActionDirection4, freeMovePredictSpeed, multi_speed_tolerance_radius_ratio,
        defenceOppSpeedMax, defenceOppSpeedLerpMax, defencerSpeedLimit, defencerSpeedLerpLimit, disDefencer2Controller,
        disDefencerDoor2Controller, superRunData, keepSpeedData, FreeMoveTargetSpeedRatioMin, lowBodyActions,
        acceleration_down_time, acceleration_up_time, dis_fitAfterBall_VMin, disFits, disProtectMax, disProtectMin,
        FreeMoveUrgencySlowAngle, FreeMoveNormalSpeed, FreeMoveSpeedUpSpeed, FreeMoveSlowDownEndSpeed,
        FreeMoveIdleDis_far, DisSpeedUpDirection, DisNomalDirection, PredictBallTime, ReSetPointByNearBall,
        AutoBallDistancePara1, AutoBallDistancePara2, AutoDistancePara1, AutoDistancePara2, Dis_Feet2Ground,
        Dis_Feet2Ground_Run, CorrectParamB, CorrectParamA, FreeMoveIdleSpeed, FreeMoveCheatAngle,
        AngleByRunWithOutBallNor, FreeMoveSpeedType_Slow, FreeMoveSpeedType_Mid, FreeMoveSpeedType_Normal,
        FreeMoveSpeedType_SlowStop, FreeMoveSpeedType_MidStop, FreeMoveSpeedType_NormalStop, FreeMoveAddSpeed_R,
        avoidBallData, NoCorrectTempPointList, NoBlockRelease, arrivePoint, lookChooseGoals, lookChooseGoalChilds,
        afterBall_Protect_SixAngle, defendReadyStandAll, AvoidControllerGoals, GiveWayFormationConfigs,
        inferGoalTypeEnums, smallStepAfterBall, timeDiffNoInterpolation, arriveEstimateSide, arriveEstimateBack,
        interruptAheadTime, timeSlowDown, isNewAfterBall, freemoveAfterBallHasInput, freemoveAfterBallNoInput,
        avoidPlayerChangeAngle, noUsePassThroughAmend, idleEnterAngle, idleLeaveAngle)
};

/// Where he meets a ball that rolls or flies.
struct RunToPointConfig : XBaseLocalSetting<RunToPointConfig> {
    struct AlignmentTarget {
        XNumber angleSpeedMin, angleSpeedMax;
        FIELDS(AlignmentTarget, angleSpeedMin, angleSpeedMax)
    };
    struct DisSide {
        XNumber disIn, disOut;
        FIELDS(DisSide, disIn, disOut)
    };

    XNumber speed_goto_ball = 1.5_x;
    // Angles between stick, ball and body at which he begins to run towards the ball, and at which he gives up.
    XNumber angle_input2ballDir_con = 90, angle_input2forward_con = 90, angle_forward2ballDir_con = 90,
        angle_player2ballDir_con = 135, angle_input2Ball_con = 90;
    // The limits for giving up are not all wider than those for beginning. Stick to forward goes
    // from 90 to 120 and stick to ball from 90 to 95, but the other three shrink: 90 to 60 twice,
    // and 135 to 120.
    XNumber angle_input2ballDir_con_out = 60, angle_input2forward_con_out = 120, angle_forward2ballDir_con_out = 60,
        angle_player2ballDir_con_out = 120, angle_input2Ball_con_out = 95;
    XNumber keepSpeedDirctionDistanceLimit = 1, keepSpeedDirctionSpeedLimit = 3.5_x;
    XNumber passThroughFasterThanBallTime, passThroughFasterThanBallTimeRange = 0.2_x, comfortableBallSpeedMin = 6,
        comfortablePassPointMore = 2, stopBallBallSpeedLimit = 8;
    // The search for the meeting point: so many halvings, until it is as close as the tolerance.
    XNumber afterBallGetBallPointBallSpeedMin = 1, afterBallGetBallPointDistance2BallLine = 2,
        afterBallGetBallPointBallHeightMax = 2;
    // Seven halvings divide a stretch by 128, so one of up to 192 comes down to the tolerance of
    // 1.5; a longer one would need more steps.
    int afterBallGetBallPointCalculationTimes = 7;
    // A shorter stretch gets there sooner: 48 is down to 1.5 after five halvings. A smaller
    // tolerance needs more of them.
    XNumber afterBallGetBallPointDistanceToleranceRange = 1.5_x;
    XNumber passThroughGetBallPointBallSpeedMin = 1, passThroughGetBallPointDistance2BallLine = 2,
        passThroughGetBallPointBallHeightMax = 2;
    // The search for a through ball has its own five numbers. They start equal to those of the
    // search above, but a change to one set leaves the other as it was.
    int passThroughGetBallPointCalculationTimes = 7;
    XNumber passThroughGetBallPointDistanceToleranceRange = 1.5_x;
    XNumber passHighFastThanBall = 0.2_x, disProtectGetBall_Min, disProtectGetBall_Max = 3;
    // Two distances, then two angles. The angles share the starting value of 30 but are set apart.
    XNumber dis2OppPlayer = 8, dis2MyGetBallPoint = 4, angleTargetPlayer2BallLine = 30, changPointAngleLimit = 30;
    XNumber UnhurriedRangeLimit = 5, UnhurriedRangeLimitThanLast = 5, passCenterTimeUnhurried = 0.05_x;
    AlignmentTarget alignmentTarget;
    DisSide disSide;
    FIELDS(RunToPointConfig, speed_goto_ball, angle_input2ballDir_con, angle_input2forward_con,
        angle_forward2ballDir_con, angle_player2ballDir_con, angle_input2Ball_con, angle_input2ballDir_con_out,
        angle_input2forward_con_out, angle_forward2ballDir_con_out, angle_player2ballDir_con_out,
        angle_input2Ball_con_out, keepSpeedDirctionDistanceLimit, keepSpeedDirctionSpeedLimit,
        passThroughFasterThanBallTime, passThroughFasterThanBallTimeRange, comfortableBallSpeedMin,
        comfortablePassPointMore, stopBallBallSpeedLimit, afterBallGetBallPointBallSpeedMin,
        afterBallGetBallPointDistance2BallLine, afterBallGetBallPointBallHeightMax,
        afterBallGetBallPointCalculationTimes, afterBallGetBallPointDistanceToleranceRange,
        passThroughGetBallPointBallSpeedMin, passThroughGetBallPointDistance2BallLine,
        passThroughGetBallPointBallHeightMax, passThroughGetBallPointCalculationTimes,
        passThroughGetBallPointDistanceToleranceRange, passHighFastThanBall, disProtectGetBall_Min,
        disProtectGetBall_Max, dis2OppPlayer, dis2MyGetBallPoint, angleTargetPlayer2BallLine, changPointAngleLimit,
        UnhurriedRangeLimit, UnhurriedRangeLimitThanLast, passCenterTimeUnhurried, alignmentTarget, disSide)
};

/// Running round others.
struct AvoidConfig : XBaseLocalSetting<AvoidConfig> {
    std::vector<XGoalHeadTypeEnum> BlackList;
    XNumber avoid_fre_A = 1.2_x, avoid_fre_B = 0.3_x, avoid_mySpeed = 2, avoid_myAddSpeed = 6, avoid_myMoveAngle = 75,
        avoid_disLimitUp = 0.8_x, avoid_disLimitDown = 2, avoid_dotLimit_1 = -1.3_x, avoid_dotLimit_2;
    XNumber avoid_crossPointTime = 1.5_x, avoid_crossPointDis = 1.2_x;
    // Jumping over a man on the ground.
    XNumber avoidJumpDistanceMax = 2.2_x, avoidJumpDistanceLerpMax = 8.2_x, avoidJumpDistanceLerpMin = 6.5_x,
        avoidJumpAngleLerpMax = 180, avoidJumpAngleLerpMin = 60, avoidJumpXDotLimt = 0.2_x, avoidJumpZDotLimt = 0.7_x,
        avoidJumpXDotLimtInSlideTackle = 0.5_x, avoidJumpZDotLimtInSlideTackle = 0.8_x;
    XNumber avoid_autoStealTime;
    // The opposite of BlackList: it names what is allowed, so an empty list allows nothing. It
    // also takes the other enum, XGoalTypeEnum.
    std::vector<XGoalTypeEnum> canAvoidGoalInAutoStealState;
    XNumber relativeSpeedLimit = 0.75_x;
    FIELDS(AvoidConfig, BlackList, avoid_fre_A, avoid_fre_B, avoid_mySpeed, avoid_myAddSpeed, avoid_myMoveAngle,
        avoid_disLimitUp, avoid_disLimitDown, avoid_dotLimit_1, avoid_dotLimit_2, avoid_crossPointTime,
        avoid_crossPointDis, avoidJumpDistanceMax, avoidJumpDistanceLerpMax, avoidJumpDistanceLerpMin,
        avoidJumpAngleLerpMax, avoidJumpAngleLerpMin, avoidJumpXDotLimt, avoidJumpZDotLimt,
        avoidJumpXDotLimtInSlideTackle, avoidJumpZDotLimtInSlideTackle, avoid_autoStealTime,
        canAvoidGoalInAutoStealState, relativeSpeedLimit)
};

/// The room that runners leave each other.
struct AvoidPlayerConfig : XBaseLocalSetting<AvoidPlayerConfig> {
    // Keep distanceMin below distanceMax, since nothing in the struct checks it; at the start they
    // span 0.5 to 5.
    XNumber S1 = 6, S2 = 5, S3 = 5, R1 = 2, R2 = 1, velFactor = 4, disFactor = 4, angle = 90, distanceMin = 0.5_x,
        distanceMax = 5;
    FIELDS(AvoidPlayerConfig, S1, S2, S3, R1, R2, velFactor, disFactor, angle, distanceMin, distanceMax)
};
