#pragma once
#include "config/interpolation.h"
#include "config/setting.h"
#include "football/ball_roll.h"
#include "football/kicks.h"
#include "football/match_state.h"
#include "football/sync_setting.h"

/// Who goes for a loose ball or a pass, where he meets it, and whether he wins it.
struct GetBallConfig : XBaseLocalSetting<GetBallConfig> {
    /// A value for the weakest and one for the strongest computer side.
    struct GetValueByAILevel {
        XNumber valueHighLevel, valueLowLevel;
        /// Levels run from 1; the highest of the difficulty table counts like the one below it.
        XNumber getValue(XNumber AILevel, int maxLevel) const {
            return XIntMath::Interpolation(AILevel, 1, maxLevel - 1, valueLowLevel, valueHighLevel);
        }
        FIELDS(GetValueByAILevel, valueHighLevel, valueLowLevel)
    };
    /// The ball's highest speed, his distance from its line, his angle to it, and his distance from the target.
    struct GetBallLimit {
        GetValueByAILevel vMax, disCross, angle, disTarget;
        FIELDS(GetBallLimit, vMax, disCross, angle, disTarget)
    };
    struct Interpolation {
        XNumber a_min, a_max, from, to;
        XNumber getValue(XNumber refValue) const { return XIntMath::Interpolation(refValue, a_min, a_max, from, to); }
        FIELDS(Interpolation, a_min, a_max, from, to)
    };
    /// When an opponent stands in the way to the ball.
    struct BeParried {
        XNumber disBallOnFeet;
        Interpolation angleParriedMin, angleParriedMax;
        XNumber rateParriedMin, rateParriedMax, disMaxParriedMin, disMaxParriedMax, ballLowSpeedMin, ballLowSpeedMax,
            disCrossParriedMin, disCrossParriedMax;
        XVector2 disControlBall;
        FIELDS(BeParried, disBallOnFeet, angleParriedMin, angleParriedMax, rateParriedMin, rateParriedMax,
            disMaxParriedMin, disMaxParriedMax, ballLowSpeedMin, ballLowSpeedMax, disCrossParriedMin,
            disCrossParriedMax, disControlBall)
    };
    /// Winning the ball in a duel of bodies.
    struct SuperGetBallConfig {
        Interpolation disAuthorCollision, angleSuperGetBall;
        XNumber r1Max, r1Rate, r2Max;
        Interpolation r2Rate;
        XNumber attackGetBallPointDisLimit, timeDiff, defenceGetBallPointDisLimitMin, defenceGetBallPointDisLimitRate,
            angleLimitBallAndDef, angleUnfavourable, disUnfavourable, disRateDefencer;
        XVector2 disRangeDefencer;
        XNumber angleTwoToBall, disAuthor, disAttacker, angleAttacker;
        FIELDS(SuperGetBallConfig, disAuthorCollision, angleSuperGetBall, r1Max, r1Rate, r2Max, r2Rate,
            attackGetBallPointDisLimit, timeDiff, defenceGetBallPointDisLimitMin, defenceGetBallPointDisLimitRate,
            angleLimitBallAndDef, angleUnfavourable, disUnfavourable, disRateDefencer, disRangeDefencer, angleTwoToBall,
            disAuthor, disAttacker, angleAttacker)
    };
    /// How soon he gives up his meeting point for a better one: when what is added in each frame has reached 100.
    struct GetBallPoint {
        struct RefAdd {
            XNumber refMin, refMax, timeRefMin, timeRefMax, rate;
            XNumber getAdd(XNumber refValue) const {
                const XNumber time = XIntMath::Interpolation(refValue, refMin, refMax, timeRefMin, timeRefMax);
                return rate * (SyncSetting::interval / time);
            }
            FIELDS(RefAdd, refMin, refMax, timeRefMin, timeRefMax, rate)
        };

        RefAdd disAdd, angleAdd, disCrossAdd;
        XNumber getBallComfortDis;
        XNumber getAddAll(XNumber dis, XNumber angle, XNumber disCross) const {
            return disAdd.getAdd(dis) + angleAdd.getAdd(angle) + disCrossAdd.getAdd(disCross);
        }
        FIELDS(GetBallPoint, disAdd, angleAdd, disCrossAdd, getBallComfortDis)
    };
    /// Which of two men on the ball has it.
    struct RequestAuthority {
        XNumber disDiffBlock, angleBlock, disGK;
        FIELDS(RequestAuthority, disDiffBlock, angleBlock, disGK)
    };
    /// Speeds at which a slowing ball is looked at again, the highest first.
    struct CheckPoints {
        struct CheckPoint {
            XNumber speedRate, speedValue;
            FIELDS(CheckPoint, speedRate, speedValue)
        };

        std::vector<CheckPoint> checkPoints;
        /// The next of them for a ball of this speed; false, with its own speed, when there is none.
        bool getCheckSpeed(XNumber speedNow, XNumber& speedCheck) const {
            speedCheck = speedNow;
            for (const CheckPoint& point : checkPoints) {
                if (speedNow < point.speedValue) continue;
                speedCheck = XIntMath::Min(speedNow * point.speedRate, point.speedValue);
                return true;
            }
            return false;
        }
        FIELDS(CheckPoints, checkPoints)
    };
    struct TeammatesCompete {
        bool shouldCompete = false;
        Interpolation timeLeadControl, timeLeadSuit;
        FIELDS(TeammatesCompete, shouldCompete, timeLeadControl, timeLeadSuit)
    };
    struct PlayerCanDribble {
        XNumber ballSpeed, disPlayer2Ball, playerSpeedRelativeBall, ballHeight;
        FIELDS(PlayerCanDribble, ballSpeed, disPlayer2Ball, playerSpeedRelativeBall, ballHeight)
    };
    /// Balls that are hard to read before they come down.
    struct KickTypePreHard {
        BallKickType kickType{};
        bool mustBeHighBall = false;
        FIELDS(KickTypePreHard, kickType, mustBeHighBall)
    };
    struct ChooseSuitGetBallPlayer {
        std::vector<BallKickType> usePassTargetKickTypes;
        XNumber PassTarget_MaxAngleParam;
        FIELDS(ChooseSuitGetBallPlayer, usePassTargetKickTypes, PassTarget_MaxAngleParam)
    };

    // What a ball may be like for a man who is not after it, who is, and for whom it is meant.
    GetBallLimit negativeGetBallLimit, negativePassThroughGetBallLimit, commonGetBallLimit, positiveGetBallLimit,
        easyAIGetBallLimit;
    GetValueByAILevel timeRateDef;
    Interpolation timeSmoothness, disAdvantage;
    XNumber disLimit, competeTimeDiff;
    BeParried beParried;
    SuperGetBallConfig superGetBallConfig;
    GetBallPoint getBallPoint;
    RequestAuthority requestAuthority;
    // He meets a rolling ball only where he is earlier than the ball by so much: while he has such a point already, and
    // before.
    XNumber RoolShakeInTime = 10, RoolShakeOutTime = 6;
    CheckPoints checkPoints;
    TeammatesCompete teammatesCompete;
    XNumber disArrivedGetBallPoint, arriveBallLineSpeedLimit = 5;
    PlayerCanDribble playerCanDribble;
    XNumber timeDefDelay;
    /// Kicks that opponents may be slow to read. Without the list every kick is one.
    std::optional<std::vector<BallKickType>> ballKickTypesDefWeaken;
    XNumber disAvoidGK;
    bool angleUseBallNow = false, angleUseBallNowPassThrough = false;
    XVector2 posNoNegative;
    bool useNewCornerKick = false, useNewFreeKick = false, usePassCenter = false, defUseOppPassThrough = false;
    std::vector<MatchStateEnum> noGetBallPlayerMatchStates;
    std::vector<KickTypePreHard> kickTypesPreHard;
    XNumber goOnTryingDisRate, disArrivedLine, disCross2GetBallPoint;
    XNumber dis2BallLine = 1.5_x, dis2BallLineCanStopBall = 0.75_x, dis2BallLineSpeedLerpMax = 3, outSideDis;
    ChooseSuitGetBallPlayer chooseSuitGetBallPlayer;
    bool noShowInPenalty = false;
    FIELDS(GetBallConfig, negativeGetBallLimit, negativePassThroughGetBallLimit, commonGetBallLimit,
        positiveGetBallLimit, easyAIGetBallLimit, timeRateDef, timeSmoothness, disAdvantage, disLimit, competeTimeDiff,
        beParried, superGetBallConfig, getBallPoint, requestAuthority, RoolShakeInTime, RoolShakeOutTime, checkPoints,
        teammatesCompete, disArrivedGetBallPoint, arriveBallLineSpeedLimit, playerCanDribble, timeDefDelay,
        ballKickTypesDefWeaken, disAvoidGK, angleUseBallNow, angleUseBallNowPassThrough, posNoNegative,
        useNewCornerKick, useNewFreeKick, usePassCenter, defUseOppPassThrough, noGetBallPlayerMatchStates,
        kickTypesPreHard, goOnTryingDisRate, disArrivedLine, disCross2GetBallPoint, dis2BallLine,
        dis2BallLineCanStopBall, dis2BallLineSpeedLerpMax, outSideDis, chooseSuitGetBallPlayer, noShowInPenalty)
};

/// The first touch.
struct StopBallConfig : XBaseLocalSetting<StopBallConfig> {
    /// The space ahead that must be free.
    struct Rectangle {
        XNumber disLong, disWideHalf;
        FIELDS(Rectangle, disLong, disWideHalf)
    };
    /// Letting the ball run past him into free space, instead of stopping it.
    struct LeaveBallStop {
        XNumber ballSpeedExp, disBallPre2PlayerMax, disBallPre2PlayerMin, disBall2CrossMin, disBall2CrossMax,
            disPlayer2CrossMax, disPlayer2CrossMin, angleInput2BallDirMin, angleInput2BallDirMax,
            anglePlayer2BallDirLimit;
        Rectangle rectangleMax, rectangleMin;
        FIELDS(LeaveBallStop, ballSpeedExp, disBallPre2PlayerMax, disBallPre2PlayerMin, disBall2CrossMin,
            disBall2CrossMax, disPlayer2CrossMax, disPlayer2CrossMin, angleInput2BallDirMin, angleInput2BallDirMax,
            anglePlayer2BallDirLimit, rectangleMax, rectangleMin)
    };
    struct StopBallReady {
        XNumber stop_ball_readyTimeMin, stop_ball_readyTimeMax = 5, stop_ball_readySpeed = 5;
        FIELDS(StopBallReady, stop_ball_readyTimeMin, stop_ball_readyTimeMax, stop_ball_readySpeed)
    };

    InterpolationArray stop_ball_readyInfo;
    // A hard pass may bounce off.
    XNumber stop_passFast_P = 1.1_x, stop_passFast_Q = 1;
    XVector2 stop_fault_angle1{15, 60}, stop_fault_angle2{15, 60};
    XNumber stop_passFast_weight = 0.3_x;
    InterpolationArray PastFastAddStopSpeed;
    XNumber AfterBall_Distance_Min = 1, AfterBall_Distance_Mult = 0.05_x, AfterBall_Distance_Add = 0.3_x;
    BallRollConfig rollConfig, rollConfig_noCheat;
    LeaveBallStop leaveBallStop;
    XNumber canStopTimeLimt, disOppTargetPoint2Ball = 5, disOppTargetPoint2Position = 5, dis2Opp = 5,
        dis2TargetPoint = 0.7_x, playerArrivePointFasterThanBallTime, oppLateTimeLimit = 0.4_x,
        recordSpeedLimit = 1.5_x, forwardDistanceLimit = 3, dis2BallLine = 1.5_x;
    // With an opponent this close he stops the ball in a hurry.
    XNumber streesStopBallBallSpeedMin, streesStopBallBallSpeedMax = 3, streesStopBallBallPlayerSpeedMax = 3,
        streesStopBallDistanceBall2Player = 0.4_x, streesStopBallDistanceDefencer2Controller = 0.7_x;
    std::vector<BallKickType> ballKickTypesIsPassBall;
    FIELDS(StopBallConfig, stop_ball_readyInfo, stop_passFast_P, stop_passFast_Q, stop_fault_angle1, stop_fault_angle2,
        stop_passFast_weight, PastFastAddStopSpeed, AfterBall_Distance_Min, AfterBall_Distance_Mult,
        AfterBall_Distance_Add, rollConfig, rollConfig_noCheat, leaveBallStop, canStopTimeLimt, disOppTargetPoint2Ball,
        disOppTargetPoint2Position, dis2Opp, dis2TargetPoint, playerArrivePointFasterThanBallTime, oppLateTimeLimit,
        recordSpeedLimit, forwardDistanceLimit, dis2BallLine, streesStopBallBallSpeedMin, streesStopBallBallSpeedMax,
        streesStopBallBallPlayerSpeedMax, streesStopBallDistanceBall2Player, streesStopBallDistanceDefencer2Controller,
        ballKickTypesIsPassBall)
};
