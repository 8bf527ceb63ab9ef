/*
 * Gathers the default figures for the computer side's decisions into small plain records, which
 * one large setting record at the end holds by value. Several records carry the slopes, heights
 * and weights of straight lines, so their numbers belong together: a new slope moves the point
 * where its line reaches zero, and a new weight changes what the shares add up to. Two records
 * also answer a question from their own data, one by interpolating over a distance, the other by
 * searching its list of goals. Each record names its members again in FIELDS, so a new member has
 * to go into both places.
 */
#pragma once
#include "config/settings/support_runs.h"

/// Levels of the difficulty table for practice matches.
struct MatchPractice11v11AILevel {
    // The graded defaults lie 6 apart, at 3, 9 and 15, and the fourth starts out equal to the
    // highest.
    int low_ailevel = 3, mid_ailevel = 9, high_ailevel = 15, sigle_ailevel = 15;
    FIELDS(MatchPractice11v11AILevel, low_ailevel, mid_ailevel, high_ailevel, sigle_ailevel)
};

struct BestControllerDefencer {
    XNumber s1 = 20, s2 = 15, x1 = 10, x2 = 15, x3 = 13;
    FIELDS(BestControllerDefencer, s1, s2, x1, x2, x3)
};

struct FrontDefenceControllerFormula {
    // With a as slope and b as height, 0.45 x - 5 crosses zero near x = 11.1 and gives 4 at x =
    // 20. Fractions are written with the `_x` suffix, which makes them XNumber, while whole
    // numbers such as -5 convert by themselves.
    XNumber frontFormulaa = 0.45_x, frontFormulab = -5, currentDistance = 10, insideAngle = 15, ignoreInsideDis = 0.2_x,
        upThreshold = 15, downThreshold = 10;
    FIELDS(FrontDefenceControllerFormula, frontFormulaa, frontFormulab, currentDistance, insideAngle, ignoreInsideDis,
        upThreshold, downThreshold)
};

struct DefenceControllerScore {
    // Taken as lines a x + b, -5.56 x + 111.11 gives about 100 at x = 2 and reaches zero just
    // below x = 20, and -5 x + 120 gives 100 at x = 4 and zero at x = 24. The p pairs have heights
    // near 1 instead of near 100: -0.056 x + 1.12 is zero at x = 20.
    XNumber defenceScoreY1a = -5.56_x, defenceScoreY1b = 111.11_x, defenceScoreY1pa = -0.015_x, defenceScoreY1pb = 1,
        defenceScoreY2a = -5, defenceScoreY2b = 120, defenceScoreY2pa = -0.056_x, defenceScoreY2pb = 1.12_x,
        defenceScoreY3b = 100, defenceScoreY3k = -5, DefenceScoreA, DefenceScoreB;
    FIELDS(DefenceControllerScore, defenceScoreY1a, defenceScoreY1b, defenceScoreY1pa, defenceScoreY1pb,
        defenceScoreY2a, defenceScoreY2b, defenceScoreY2pa, defenceScoreY2pb, defenceScoreY3b, defenceScoreY3k,
        DefenceScoreA, DefenceScoreB)
};

/// How far in front of, behind and beside his man a defender stands, close by and in the closed-up line.
struct DefenceDeploy {
    XNumber closeFront = 4, closeBack = 2, contractFront = 6;
    InterpolationConfig contractBackParam;
    XNumber contractSideMax = 8, contractSideMin = 2;

    // Takes the distance along x alone and drops its sign, so one curve serves both ends of the
    // pitch: a ball at 30 with the goal centre at 50 gives 20, and so does a ball at -30 with the
    // centre at -50.
    XNumber contractBack(XNumber ballPosX, XNumber defenceTeamDoorCenterX) const {
        return contractBackParam.GetInterpolation(XIntMath::Abs(ballPosX - defenceTeamDoorCenterX));
    }
    FIELDS(DefenceDeploy, closeFront, closeBack, contractFront, contractBackParam, contractSideMax, contractSideMin)
};

/// How dangerous an attacker is: y = a x + b for his distance and his angle, weighed together.
struct AttackScore {
    XNumber attackScoreY1ParamA = -1.05_x, attackScoreY1const = 105, attackScoreY1weight = XNumber(7) / 12,
        attackScoreY2Param = 1.67_x, attackScoreY2const = -25.05_x, attackScoreY2weight = XNumber(5) / 12;
    FIELDS(AttackScore, attackScoreY1ParamA, attackScoreY1const, attackScoreY1weight, attackScoreY2Param,
        attackScoreY2const, attackScoreY2weight)
};

struct PassScore {
    // The weights are 6, 4 and 1 parts of 11, so they add up to 1 but for rounding. Taken as a
    // line, Y3 is -6.25 x + 125, which gives 100 at x = 4 and zero at x = 20.
    XNumber attackScoreWeightInPassScore = XNumber(6) / 11, passScoreY2a = -0.4_x, passScoreY2b = -40,
        passScoreY2c = -5, passScoreY2weight = XNumber(4) / 11, passScoreY3a = -6.25_x, passScoreY3b = 125,
        passScoreY3weight = XNumber(1) / 11;
    FIELDS(PassScore, attackScoreWeightInPassScore, passScoreY2a, passScoreY2b, passScoreY2c, passScoreY2weight,
        passScoreY3a, passScoreY3b, passScoreY3weight)
};

struct BallThreat {
    // The weights work on two levels: 7 / 12 and 5 / 12 inside the attack part, then 3 / 10 for
    // that part against 7 / 10 for nearness. Y1 thus has a share of 3 / 10 * 7 / 12 = 7 / 40 in
    // the whole. As lines, -2.22 x + 111.1 is 100 at x = 5, 4 x - 20 is zero at x = 5, and -10 x +
    // 100 is zero at x = 10.
    XNumber ballThreatAttackY1a = -2.22_x, ballThreatAttackY1b = 111.1_x, ballThreatAttackY1weight = XNumber(7) / 12,
        ballThreatAttackY2a = 4, ballThreatAttackY2b = -20, ballThreatAttackY2weight = XNumber(5) / 12,
        ballThreatAttackWeight = XNumber(3) / 10, ballThreatNearPa = -10, ballThreatNearPb = 100,
        ballThreatNearWeight = XNumber(7) / 10;
    FIELDS(BallThreat, ballThreatAttackY1a, ballThreatAttackY1b, ballThreatAttackY1weight, ballThreatAttackY2a,
        ballThreatAttackY2b, ballThreatAttackY2weight, ballThreatAttackWeight, ballThreatNearPa, ballThreatNearPb,
        ballThreatNearWeight)
};

struct PlayerDelayAttackStateParam {
    Interpolation parametersByBallBaseNoDelay, parametersByBallNow;
    FIELDS(PlayerDelayAttackStateParam, parametersByBallBaseNoDelay, parametersByBallNow)
};

/// How likely a footballer relaxes while play rests, at each kind of restart: a line of slope A and height B.
struct RelexParam {
    // The lines differ in where they pass 1: the throw pair at x = 5, the others at x = 10. The
    // throw pair then nears zero at x = 20, the door pair reaches it at 30, and the four that
    // share -0.033 and 1.33 come near it at 40.
    XNumber throwA = -0.067_x, throwB = 1.335_x, doorA = -0.05_x, doorB = 1.5_x, penaltyA = -0.033_x, penaltyB = 1.33_x,
        directA = -0.033_x, directB = 1.33_x, indirectA = -0.033_x, indirectB = 1.33_x, halfBreakA = -0.033_x,
        halfBreakB = 1.33_x;
    FIELDS(RelexParam, throwA, throwB, doorA, doorB, penaltyA, penaltyB, directA, directB, indirectA, indirectB,
        halfBreakA, halfBreakB)
};

struct GoalStableParam {
    XNumber stableLength = 2;
    FIELDS(GoalStableParam, stableLength)
};

/// Goals for which something holds.
struct AvoidPlayerWhiteList {
    std::vector<XGoalHeadTypeEnum> goals;
    // Order and repeated entries make no difference, and an empty list, the default, matches no
    // goal.
    bool Match(XGoalHeadTypeEnum goal) const { return contains(goals, goal); }
    FIELDS(AvoidPlayerWhiteList, goals)
};

struct SecondaryGoalConfig {
    // A match goes with the shorter length but the wider angle, 2 and 15 against 3 and 10, so
    // neither pair is simply the stricter one.
    XNumber currentMatchLen = 2, currentMatchAng = 15, currentMissmatchLen = 3, currentMissmatchAng = 10;
    FIELDS(SecondaryGoalConfig, currentMatchLen, currentMatchAng, currentMissmatchLen, currentMissmatchAng)
};

/// Attackers with one of these goals do not follow each small change of their target.
struct AttTempTargetAmend {
    // With no entries, as by default, this applies to no attacker.
    std::vector<XGoalHeadTypeEnum> goals;
    XNumber timeLimitMax, timeLimitMin, angle, vBackMax, vFrontMin, disEstMin, angleFrontMin, disGoalMax, disGoalMin,
        disDiff;
    FIELDS(AttTempTargetAmend, goals, timeLimitMax, timeLimitMin, angle, vBackMax, vFrontMin, disEstMin, angleFrontMin,
        disGoalMax, disGoalMin, disDiff)
};

/// The computer side plays safer passes.
struct PassSafeForAi {
    XNumber receiverDelayTime, incrementRadius = 2, incrementBlockDis = 0.5_x, incrementCrossDis = 1;
    FIELDS(PassSafeForAi, receiverDelayTime, incrementRadius, incrementBlockDis, incrementCrossDis)
};

/// Overlapping runs.
struct Outride {
    XNumber attheatMax, attheatMin, disOutride, angleMax, angleMin;
    std::vector<XGoalHeadTypeEnum> goals;
    FIELDS(Outride, attheatMax, attheatMin, disOutride, angleMax, angleMin, goals)
};

struct RetractTarget {
    XNumber disAdjustBoost, disAdjustTarget;
    FIELDS(RetractTarget, disAdjustBoost, disAdjustTarget)
};

struct BallIsKeepFastAttackingParameters {
    // One type for both cases, so a figure added here exists for true and for false alike.
    struct BaseParameters {
        XNumber vWithController, vWithoutController, disWithoutController;
        FIELDS(BaseParameters, vWithController, vWithoutController, disWithoutController)
    };

    BaseParameters trueBaseParameters, falseBaseParameters;
    FIELDS(BallIsKeepFastAttackingParameters, trueBaseParameters, falseBaseParameters)
};

struct PassTargetLockParameters {
    bool passTargetBeforeGetTargetLocked = false;
    XNumber disBallToController, speedLimit, angleBottomLimit, angleAttackLimit;
    FIELDS(PassTargetLockParameters, passTargetBeforeGetTargetLocked, disBallToController, speedLimit, angleBottomLimit,
        angleAttackLimit)
};

/// What the computer side weighs when it decides: who defends, who attacks, to whom the ball goes.
struct AIParameterConfig : XBaseLocalSetting<AIParameterConfig> {
    XNumber anglePassTargetLock;
    XNumber conditionInNeedStopArea_x0 = 3;
    bool needGoBackLine_UseNewBackLine = true, runtimeDefenseDeployByOffsideDataUseBearLineADAssign = true,
        runtimeDefenseDeployByOffsideDataUseThreat = true;
    MatchPractice11v11AILevel practiceAILevel;
    XNumber DynamicDifficultyInterval, DynamicDifficultyBuffer, AILoopTime;
    XNumber couldStealDis = 4;
    BestControllerDefencer bestControllerDefencer;
    FrontDefenceControllerFormula frontDefenceParam;
    DefenceControllerScore defenceControllerScore;
    DefenceDeploy defenceDep;
    AttackScore attackScore;
    PassScore passScore;
    BallThreat ballThreat;
    PlayerDelayAttackStateParam delayAtt;
    RelexParam relex;
    GoalStableParam goalStableParam;
    // Two separate lists of one type: a change to AvoidPlayerWhiteList or its Match affects both.
    AvoidPlayerWhiteList avoidPlayer, InertiaMoveGoal;
    SecondaryGoalConfig secondaryGoalConfig;
    XNumber ConditionKeeperControl_Param_V, ConditionGoalKick_Param_V;
    // Runs into space.
    std::vector<EasySupply> easySupply;
    std::vector<PyramidSupply> pyramidSupply;
    AttTempTargetAmend attTempTargetAmend;
    PassSafeForAi passSafeForAi;
    SupplyCross supplyCross;
    AvoidParallel avoidParallel;
    XNumber passDisMinNewbie;
    ObserveSupply observeSupply;
    RunForPassPath runForPassPath;
    SupplyPointAvoidTeammates supplyPointAvoidTeammates;
    RetractTarget retractTarget;
    XNumber timeWaitPlayerLimit;
    XVector2 disWaitPlayerLimit;
    Outride outride;
    XNumber disPreventOffset;
    BallIsKeepFastAttackingParameters ballIsKeepFastAttackingParameters;
    XNumber disAddDefenceHope, disSideBackLag;
    // How well a defender suits an attacker.
    InterpolationConfig defenseMatrixScoreParamA, defenseMatrixScoreParamB, defenseMatrixScoreParamC,
        defenseMatrixScoreParamY1, defenseMatrixScoreParamY2;
    // The two shares add up to 1; changing one alone also changes the scale of a sum weighted by
    // them.
    XNumber defenseMatrixScoreParamN1 = 0.4_x, defenseMatrixScoreParamN2 = 0.6_x;
    XNumber defenceOffsideParamDis_BaseY = 16;
    bool autoDefenceUseAIDefender = false;
    PassTargetLockParameters passTargetLockParameters;
    SupplyAvoidCoincideDis supplyAvoidCoincideDis;
    // Keeps the order of the declarations above, which makes a forgotten member easy to spot.
    FIELDS(AIParameterConfig, anglePassTargetLock, conditionInNeedStopArea_x0, needGoBackLine_UseNewBackLine,
        runtimeDefenseDeployByOffsideDataUseBearLineADAssign, runtimeDefenseDeployByOffsideDataUseThreat,
        practiceAILevel, DynamicDifficultyInterval, DynamicDifficultyBuffer, AILoopTime, couldStealDis,
        bestControllerDefencer, frontDefenceParam, defenceControllerScore, defenceDep, attackScore, passScore,
        ballThreat, delayAtt, relex, goalStableParam, avoidPlayer, InertiaMoveGoal, secondaryGoalConfig,
        ConditionKeeperControl_Param_V, ConditionGoalKick_Param_V, easySupply, pyramidSupply, attTempTargetAmend,
        passSafeForAi, supplyCross, avoidParallel, passDisMinNewbie, observeSupply, runForPassPath,
        supplyPointAvoidTeammates, retractTarget, timeWaitPlayerLimit, disWaitPlayerLimit, outride, disPreventOffset,
        ballIsKeepFastAttackingParameters, disAddDefenceHope, disSideBackLag, defenseMatrixScoreParamA,
        defenseMatrixScoreParamB, defenseMatrixScoreParamC, defenseMatrixScoreParamY1, defenseMatrixScoreParamY2,
        defenseMatrixScoreParamN1, defenseMatrixScoreParamN2, defenceOffsideParamDis_BaseY, autoDefenceUseAIDefender,
        passTargetLockParameters, supplyAvoidCoincideDis)
};
