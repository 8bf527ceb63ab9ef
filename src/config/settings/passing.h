/*
 * Groups the tunable numbers for ground, through and high passes, with small formulas that turn
 * them into speeds, weights and time margins. Distances, angles and skill values go in; the
 * formulas scale them, hold them within limits or read them off curves. The nested structs serve
 * as the types of the members further down, so each must stand before its first use. Settings and
 * their FIELDS lists go together: a member that is added, renamed or removed has to be changed in
 * both places. The methods leave the settings as they are, so calls need no particular order.
 */
#pragma once
#include "config/interpolation.h"
#include "config/setting.h"
#include "football/goal_types.h"
#include "football/kicks.h"

/// Passes along the ground and through passes: to whom, where to, how fast, and how safe they must be.
struct PassBallConfig : XBaseLocalSetting<PassBallConfig> {
    /// Lobs whose speed follows from their length: clearances, throw-ins, headed passes.
    struct KickBallSpeedCalculateParams {
        // The ground speed is mul * d + add, held between v1_min and v1_max; n_min and n_max then
        // bound the upward speed as multiples of it. With mul 0.5, add 5 and limits 8 and 20, a
        // distance of 20 gives 15, while 40 would give 25 and is cut to 20.
        struct Param {
            // The maxima come before the minima, which matters if a Param is ever filled by
            // position.
            XNumber mul, add, v1_max, v1_min, n_max, n_min;
            FIELDS(Param, mul, add, v1_max, v1_min, n_max, n_min)
        };
        // An output of calculate rather than a setting, hence no FIELDS list. For a distance of
        // zero or less it comes back empty, so t should not be used as a divisor unchecked.
        struct Result { XNumber v1, t, v2; };      // speed along the ground, time of flight, speed upwards

        // One set of numbers for each kind of lob. The formula is the same for all of them:
        // calculate is static and sees only the set its caller hands over, so the caller chooses
        // the kind.
        Param bigFootParam, throwInParam, passHighHeadParam, passHeadParam;
        /// The kick of a lob that starts at height h and comes down after a distance d.
        static Result calculate(XNumber d, XNumber h, const Param& param);
        FIELDS(KickBallSpeedCalculateParams, bigFootParam, throwInParam, passHighHeadParam, passHeadParam)
    };
    /// By distance, for passers of rising skill.
    struct PassArrivedSpeeds {
        /// For passers with one value of the skill.
        struct PassArrivedSpeed {
            // The skill value this curve stands for. Values between two entries get a blend of
            // both curves, so an entry is needed only where the curve changes shape.
            XNumber property;
            // Speed against distance, read through speedAt before any blending by skill. Two
            // neighbouring entries may therefore have their points at different distances.
            std::vector<Dis2Speed> dis2Speed;
            FIELDS(PassArrivedSpeed, property, dis2Speed)
        };

        // Must be sorted by rising property: getValue takes the front entry as the lowest skill,
        // the back entry as the highest, and looks between neighbours for the rest. Skills beyond
        // either end get the end entry's curve, not an extrapolation. An empty list yields 0.
        std::vector<PassArrivedSpeed> passArrivedSpeeds;
        /// `correction` is added to what the curves say.
        XNumber getValue(XNumber dis, XNumber property, XNumber correction = 0) const;
        FIELDS(PassArrivedSpeeds, passArrivedSpeeds)
    };
    // A weight that falls in a straight line with distance until it meets a floor.
    struct PassThroughPointCalculateParams {
        // The slope is negative by default, which is what makes near points weigh more than far
        // ones. A positive weight_mul would turn that round, and weight_min would then matter only
        // at short range.
        XNumber weight_min, weight_mul = -0.017_x, weight_add = 0.5_x;
        // With the default slope and offset, a distance of 10 gives -0.17 + 0.5 = 0.33. The line
        // crosses zero a little beyond 29, so a weight_min of zero or more keeps far points from
        // getting a negative weight.
        XNumber GetWeight(XNumber d) const { return XIntMath::Max(weight_min, weight_mul * d + weight_add); }
        FIELDS(PassThroughPointCalculateParams, weight_min, weight_mul, weight_add)
    };
    // Shares the names weight1 to weight3 with PassThroughDecisionParams, but the two sets are
    // separate and have different defaults: here the third weight starts lower than the other two.
    struct PassThroughHighDecisionParams {
        XNumber weight1 = 1, weight2 = 1, weight3 = 0.8_x, typeAngle = 30, offsetFactor = 0.08_x;
        FIELDS(PassThroughHighDecisionParams, weight1, weight2, weight3, typeAngle, offsetFactor)
    };
    // Holds two parallel sets of five coefficients, the second marked by the suffix
    // _aggravateRotate. Their defaults are equal, so the sets differ only once they are configured
    // differently. k_angle and vMax_passThrough exist once and have no such twin.
    struct PassThroughSpeedAmend {
        XNumber k_sMin = 1, sMin = 1, k_sMax = 1, sMax = 1, k_add = 0.1_x, k_sMin_aggravateRotate = 1,
            sMin_aggravateRotate = 1, k_sMax_aggravateRotate = 1, sMax_aggravateRotate = 1,
            k_add_aggravateRotate = 0.1_x, k_angle = 0.1_x, vMax_passThrough = 7.5_x;
        FIELDS(PassThroughSpeedAmend, k_sMin, sMin, k_sMax, sMax, k_add, k_sMin_aggravateRotate, sMin_aggravateRotate,
            k_sMax_aggravateRotate, sMax_aggravateRotate, k_add_aggravateRotate, k_angle, vMax_passThrough)
    };
    /// Whether a receiver reaches the ball early enough before the nearest opponent.
    struct UnhurriedTime {
        // deploymentNeed gives, by angle, the margin that makes a receiver fully ready. It is a
        // divisor, so it must not reach zero at angles below its refMax. deplymentAdd is a bonus
        // on the resulting 0 to 1 share, not a time; a bonus of 1 makes him fully ready when his
        // margin is not negative.
        Interpolation deploymentNeed, deplymentAdd;
        // disposeBallMax is the time an unready receiver needs to get rid of the ball,
        // disposeBallMin that of a ready one, so the first should be the larger.
        // receiverAndDefencer is the lead over the defender from which the bonus counts.
        // absoluteUnhurriedTime is the least spare time that passes the test, and a value equal to
        // it still passes.
        XNumber disposeBallMax, disposeBallMin, receiverAndDefencer, absoluteUnhurriedTime;
        /// True when he does. The times are those at which receiver, defender and ball reach the target. `timeDiff`
        /// becomes what he has to spare.
        bool getUnhurriedTime(XVector2 posTarget, XVector2 posReceiver, XVector2 posDefencer, XNumber timeReceiver,
                              XNumber timeDefencer, XNumber timeBall, BallKickType lastKick, XNumber& timeDiff) const;
        FIELDS(UnhurriedTime, deploymentNeed, deplymentAdd, disposeBallMax, disposeBallMin, receiverAndDefencer,
            absoluteUnhurriedTime)
    };
    struct PassThroughDecisionParams {
        // v_ball_comfort is the base of the comfortable speed and v_ball_add what a full unit of
        // skill adds to it. They feed getRealVBallComfort below; v_ball_min does not.
        XNumber weight1 = 1, weight2 = 1, weight3 = 1, v_ball_comfort = 8, v_ball_add = 2, v_ball_min;
        Interpolation angleNear, angleFar, rateNearFar;
        // Most of these have no default written here, so useful values have to be supplied. The
        // exceptions are the distance range dis_min to dis_max, which starts as 2 to 14, and the
        // two counts n_att and n_reserved.
        XNumber v_receiver_type_min_v, v_receiver_type_max_v, v_receiver_type_min_Target, v_receiver_type_max_Target,
            v_receiver_type_min_attack_Target, v_receiver_type_max_attack_v, v_receiver_type_min_attack_v,
            v_receiver_type_max_attack_Target, dis_antioffside_receiver, dis_antioffside_bottomline, angle_forward2dir,
            d_type, border_angle, dis_max = 14, dis_min = 2, n_att = 5, n_reserved = 3, receiver_dis, receiver_speed;
        InterpolationArray throughAngleArray;
        XNumber receiverSpeedMax, timeAvoidGK;
        /// The speed of a through pass that its receiver can take comfortably.
        XNumber getRealVBallComfort(XNumber distance, XNumber propertyValue, XNumber correction = 0) const {
            // Each unit of distance takes off 0.1, so a longer pass is wanted slower. With the
            // defaults, distance 10 and skill 0.5 give -1 + 8 + 1 = 8. Nothing bounds the result
            // here: at skill 0 it falls below zero beyond a distance of 80, so a caller that needs
            // a floor must apply one.
            return -0.1_x * distance + v_ball_comfort + v_ball_add * propertyValue + correction;
        }
        FIELDS(PassThroughDecisionParams, weight1, weight2, weight3, v_ball_comfort, v_ball_add, v_ball_min, angleNear,
            angleFar, rateNearFar, v_receiver_type_min_v, v_receiver_type_max_v, v_receiver_type_min_Target,
            v_receiver_type_max_Target, v_receiver_type_min_attack_Target, v_receiver_type_max_attack_v,
            v_receiver_type_min_attack_v, v_receiver_type_max_attack_Target, dis_antioffside_receiver,
            dis_antioffside_bottomline, angle_forward2dir, d_type, border_angle, dis_max, dis_min, n_att, n_reserved,
            receiver_dis, receiver_speed, throughAngleArray, receiverSpeedMax, timeAvoidGK)
    };
    /// The point near a receiver to which a pass goes, so that no opponent gets there first.
    struct PassSafePosition {
        // Limits for judging whether a pass would be blocked. Distances, angles, speeds and rates
        // stand side by side here, so check the prefix of a name before changing its number.
        struct PassSafeJudge {
            XNumber blockDis = 0.8_x;
            // Two separate curves rather than fixed rates, so each can vary with its own reference
            // value while blockDis stays a single number.
            Interpolation rateBlockDis, rateBlockDisSubsidiary;
            XNumber speedMin, rateEnemyAroundPos, angleEnemy, disSegLimit, timeReaction, disPos2CrossLimit,
                angleParallel;
            FIELDS(PassSafeJudge, blockDis, rateBlockDis, rateBlockDisSubsidiary, speedMin, rateEnemyAroundPos,
                angleEnemy, disSegLimit, timeReaction, disPos2CrossLimit, angleParallel)
        };
        // Scales a reference value and keeps the outcome within fixed limits.
        struct Clamp {
            // valueMin must not exceed valueMax. The maximum is declared first, while getValue
            // passes the minimum first, so take care with filling by position.
            XNumber valueMax, valueMin, rate;
            // The rate is applied before the limits, which therefore bound the result and not the
            // input. With rate 0.5 and limits 1 and 4, an input of 6 gives 3, 10 gives 4 and 1
            // gives 1.
            XNumber getValue(XNumber refValue) const { return XIntMath::Clamp(refValue * rate, valueMin, valueMax); }
            FIELDS(Clamp, valueMax, valueMin, rate)
        };
        struct CorrectParameters {
            XNumber disDefencerArrived, disNearLimit, disFarAway, disAvoidOffSide;
            FIELDS(CorrectParameters, disDefencerArrived, disNearLimit, disFarAway, disAvoidOffSide)
        };
        struct CheckEnemyAround {
            XNumber rate, vLow;
            FIELDS(CheckEnemyAround, rate, vLow)
        };
        // An entry in the lists of fallback points below, made of a kind of position and a level.
        struct AlternativePoint {
            // The empty braces give the member a defined starting value; a plain enum without them
            // would be left indeterminate.
            PassPosType passPosType{};
            int passPosLevel = 0;
            FIELDS(AlternativePoint, passPosType, passPosLevel)
        };
        struct MustRetract {
            XNumber speed, dis;
            FIELDS(MustRetract, speed, dis)
        };
        struct PosFeasibility {
            XNumber disAfter6, speedLimit, angleTarget, angleSpeed, angleFace, disIgnoreFeasibility, disBall2PosLimit,
                angleBall2PosLimit;
            FIELDS(PosFeasibility, disAfter6, speedLimit, angleTarget, angleSpeed, angleFace, disIgnoreFeasibility,
                disBall2PosLimit, angleBall2PosLimit)
        };

        XNumber backAngle, backAngleShove;
        PassSafeJudge passSafeJudge;
        XNumber radiusMax, speedReceiverMin;
        Interpolation rateRadius;
        // As a Clamp, this limit grows with the reference value but never leaves its fixed range;
        // disBack works the same way. The neighbouring Interpolation members follow a curve
        // instead.
        Clamp disExcursionLimit;
        Interpolation angleExcursion;
        Clamp disBack;
        // A whole number, unlike the distances and rates around it, and zero until configured.
        int numCross = 0;
        CorrectParameters correctParameters;
        CheckEnemyAround checkEnemyAround;
        XNumber rankDisRate;
        Interpolation rankAngleLimit;
        // Four independent lists of the same entry type. Each keeps the order in which its entries
        // were given, and an entry wanted in more than one list has to be repeated in each. A list
        // that is not configured is empty.
        std::vector<AlternativePoint> alternativePointsRF, alternativePointsRNF, alternativePointsNRF,
            alternativePointsNRNF;
        // The curve gives a value that varies with its input, while speedSlowDownMin beside it is
        // one fixed number.
        Interpolation speedSlowDown;
        XNumber speedSlowDownMin, speedDiff;
        Interpolation disPreventRepet, disAmendAvoidBlock;
        XNumber disDetectionAvoidBlock, angleDetectionAvoidBlock;
        // A speed and a distance that belong together; change them as a pair.
        MustRetract mustRetract;
        PosFeasibility posFeasibility;
        XNumber anglePassNoAttack, disPassNoAttack, speedMaxAdd, speedMinSub, disAggravateRotateMin, disFar;
        FIELDS(PassSafePosition, backAngle, backAngleShove, passSafeJudge, radiusMax, speedReceiverMin, rateRadius,
            disExcursionLimit, angleExcursion, disBack, numCross, correctParameters, checkEnemyAround, rankDisRate,
            rankAngleLimit, alternativePointsRF, alternativePointsRNF, alternativePointsNRF, alternativePointsNRNF,
            speedSlowDown, speedSlowDownMin, speedDiff, disPreventRepet, disAmendAvoidBlock, disDetectionAvoidBlock,
            angleDetectionAvoidBlock, mustRetract, posFeasibility, anglePassNoAttack, disPassNoAttack, speedMaxAdd,
            speedMinSub, disAggravateRotateMin, disFar)
    };
    // By default the second time is about two thirds of the first. Both are separate numbers, so a
    // change to one does not rescale the other.
    struct FastKickBallConfig {
        XNumber fastKickTriggerTime = 1, fastKickExcuteTime = 0.67_x;
        FIELDS(FastKickBallConfig, fastKickTriggerTime, fastKickExcuteTime)
    };
    struct ChangeDir {
        // The angle comes from a curve, whereas changeDirDis is one fixed distance.
        Interpolation changeDirAngle;
        XNumber changeDirDis = 6;
        FIELDS(ChangeDir, changeDirAngle, changeDirDis)
    };
    /// Passes whose end is decided before they are played.
    struct BiographyConfig {
        // None of these has a default written here, unlike many members of the enclosing struct,
        // so an entry left out of the configuration has no sensible fallback in this place.
        // Several come in pairs, such as the Min and Max ratios, and the minimum of a pair should
        // stay at or below its maximum.
        XNumber F, firstSpeedMin, firstDistanceMin, firstDistance, offsideDistance, speed, PassDistanceMin,
            DoorpointDisMax, DoorpointDisMaxRatio, DoorpointDisMinRatio, energyRatio, speed_attack_first,
            speed_start_ave, firstDistancePass, distanceGoalDoor, distanceGoalDoorMin, speedCorrect, angleCorrect,
            ballArriveBasicTime, basicTimeProperty, fixTimeProperty, basicDistanceProperty, fixDistanceProperty,
            cardPassTime, cardPassTimeRatio, dis2BackLine, minPassMissRatio, maxPassMissRatio, playerObstructDis,
            lineObstructDis;
        FIELDS(BiographyConfig, F, firstSpeedMin, firstDistanceMin, firstDistance, offsideDistance, speed,
            PassDistanceMin, DoorpointDisMax, DoorpointDisMaxRatio, DoorpointDisMinRatio, energyRatio,
            speed_attack_first, speed_start_ave, firstDistancePass, distanceGoalDoor, distanceGoalDoorMin, speedCorrect,
            angleCorrect, ballArriveBasicTime, basicTimeProperty, fixTimeProperty, basicDistanceProperty,
            fixDistanceProperty, cardPassTime, cardPassTimeRatio, dis2BackLine, minPassMissRatio, maxPassMissRatio,
            playerObstructDis, lineObstructDis)
    };
    struct ArriveFrame {
        /// The share of his speed that a receiver keeps: the less the more he must turn.
        struct PlayerSpeedRate {
            // angleMin and angleMax must differ, as they span the range over which the rate
            // changes.
            XNumber angleMin, angleMax, speedRateMin, speedRateMax;
            XNumber getValue(XNumber refValue) const {
                // The larger rate is passed first on purpose: angleMin maps to speedRateMax and
                // angleMax to speedRateMin. Swapping them would make a receiver faster the more he
                // turns. With angles 0 to 180 and rates 0.4 to 1, an angle of 90 gives 0.7.
                return XIntMath::Interpolation(refValue, angleMin, angleMax, speedRateMax, speedRateMin);
            }
            // Needs no angle. It equals what getValue gives halfway between the two angles, 0.7
            // for rates 0.4 and 1.
            XNumber getMiddle() const { return (speedRateMax + speedRateMin) / 2; }
            FIELDS(PlayerSpeedRate, angleMin, angleMax, speedRateMin, speedRateMax)
        };

        // The same rule with two sets of numbers, one for through passes and one for the others,
        // so they can be tuned apart.
        PlayerSpeedRate passThroughSpeedRate, noPassThroughSpeedRate;
        FIELDS(ArriveFrame, passThroughSpeedRate, noPassThroughSpeedRate)
    };
    struct CommonChooseTarget {
        XNumber disAdd, limitAngle, hipHeight, limitDis;
        Interpolation weighting;
        FIELDS(CommonChooseTarget, disAdd, limitAngle, hipHeight, limitDis, weighting)
    };
    struct NewbiePassTargetTendency {
        // Both ids start at 0, so an entry that leaves them out looks the same as one that names
        // id 0.
        int controllerId = 0, tendencyId = 0;
        XNumber tendencyRate;
        FIELDS(NewbiePassTargetTendency, controllerId, tendencyId, tendencyRate)
    };
    struct UseLongPassAction {
        XNumber angleDefencerLimit, disLimit, speedDiffLimit, speedLimit, angleBallLimit;
        FIELDS(UseLongPassAction, angleDefencerLimit, disLimit, speedDiffLimit, speedLimit, angleBallLimit)
    };
    struct PassChangeTimeParameters {
        // Only timeChanged has a default here; the other three times need to be supplied.
        XNumber timeBefore, timeChanged = 20, timeRemain, timeAdd;
        FIELDS(PassChangeTimeParameters, timeBefore, timeChanged, timeRemain, timeAdd)
    };
    struct PassChangeToPassThrough {
        XNumber angleReceiver;
        Interpolation speedLimit;
        XNumber disBlock;
        FIELDS(PassChangeToPassThrough, angleReceiver, speedLimit, disBlock)
    };
    struct SmartFlipParameters {
        XNumber dis, angle;
        FIELDS(SmartFlipParameters, dis, angle)
    };
    struct PassThroughDefencerCalculate {
        // Off unless the configuration turns it on.
        bool calculatePrecise = false;
        XNumber angleLimit;
        FIELDS(PassThroughDefencerCalculate, calculatePrecise, angleLimit)
    };
    struct CheckAggravateRotateByProperty {
        // Two points, each a skill and the ratio that belongs to it. Keep propertyLow below
        // propertyHigh, and move a skill together with its ratio.
        XNumber propertyLow, ratioPropertyLow, propertyHigh, ratioPropertyHigh;
        FIELDS(CheckAggravateRotateByProperty, propertyLow, ratioPropertyLow, propertyHigh, ratioPropertyHigh)
    };
    struct LimitKickSpeed {
        // Laid out like CheckAggravateRotateByProperty, but the value at each skill is a kick
        // speed and not a ratio.
        XNumber propertyLow, limitKickSpeedPropertyLow, propertyHigh, limitKickSpeedPropertyHigh;
        FIELDS(LimitKickSpeed, propertyLow, limitKickSpeedPropertyLow, propertyHigh, limitKickSpeedPropertyHigh)
    };

    XNumber passFast_youxiao_time = 0.333_x, canBreakInActionPointCheckDistance = 3;
    FastKickBallConfig fastKickBallConfig;
    // The score of each team-mate as the target of a pass: by his angle to the stick, his distance and his safety.
    Interpolation calPassTarget_Inter;
    // The largest angle between two directions is 180, so as a limit that default shuts out no
    // direction, while 75 does.
    XNumber calPassTarget_goodAngle = 75, calPassTarget_passThroughAngle = 180, offensive_disToSelectPlayer = 6;
    BiographyConfig biographyConfig;
    XNumber PassTarget_MaxGoodAngle = 90, PassTarget_MinGoodAngle = 15;
    // Filled by position, so the meaning of these four numbers rests on the member order of
    // InterpolationConfig. The same goes for PassTarget_DisParam below.
    InterpolationConfig PassTarget_MaxAngleParam{0, 1, 1, 5};
    XNumber PassTarget_MinAngleParam = 0.5_x, PassTarget_MaxAngleParam_AutoKick = 20;
    InterpolationConfig PassTarget_DisParam{0, 90, 25, 8};
    // Scores and distances are mixed in this declaration: the names with Score are points, the two
    // with Dis are lengths.
    XNumber calPassTargetSafeScore = 1, calPassTargetDoorDis = 13, calPassTargetDenDis = 2, calPassTargetAttScore = 2,
        smoothnessScoreSub;
    XNumber energy_autoPass, kickTime_autoPass, emergencyKickDis;
    // The mark on the ground where a high ball will fall.
    XNumber showFallingTargetMinHeight = 1, showFallingTargetMinHorizontalDis = 1, hideFallingTargetDis = 0.1_x;
    XNumber passPointCorrectParam = 0.5_x, positionToPassTo_s1 = 10;
    // An opponent so close forces a quick pass.
    XNumber stressPassBallDistance2Defencer = 0.7_x, stressPassBallPlayerSpeedMax = 3, stressPassBallBallSpeedMax = 3,
        stressPassBallDangerAngleRange = 120, stressPassBallPassAngleRange = 90, stressPassBallPassDistanceMax = 15,
        stressPassBallPassDistanceMin = 2, stressPassBallInterceptAngle = 45;
    PassThroughPointCalculateParams passThroughPointCalculateParams;
    KickBallSpeedCalculateParams kickBallSpeedCalculateParams;
    PassThroughDecisionParams passThroughDecisionParams;
    PassThroughHighDecisionParams passThroughHighDecisionParams;
    // The first and third defaults are equal with opposite signs; the second has none written
    // here.
    XNumber dis_RunInTime1 = 0.6_x, dis_RunInTime2, dis_RunInTime3 = -0.6_x;
    PassSafePosition passSafePosition;
    ChangeDir changeDir;
    PassThroughSpeedAmend passThroughSpeedAmend;
    XNumber dis_rate = 0.3_x;
    ArriveFrame arriveFrame;
    CommonChooseTarget commonChooseTarget;
    XNumber disPassTargetMax, disThrowBallMax;
    // Empty unless configured, which leaves no tendency for any controller.
    std::vector<NewbiePassTargetTendency> newbiePassTargetTendencies;
    UseLongPassAction useLongPassAction;
    PassChangeTimeParameters passChangeTimeParameters;
    XNumber passersToNear;
    // How fast the ball should still be when it arrives.
    PassArrivedSpeeds passArrivedSpeeds, passFastArrivedSpeeds, vFailureFastArrivedSpeeds,
        passArrivedSpeedsAggravateRotate, passThroughArrivedSpeeds, passThroughArrivedSpeedsAggravateRotate,
        vFailureArrivedSpeeds;
    // The default is a fraction, 0.4, not a percentage.
    XNumber failure_rate = 0.4_x, fluctuatingSpeedTarget;
    // Whether the receiver has time enough.
    UnhurriedTime passUnhurriedTime, passThroughUnhurriedTime, getPassUnhurriedTime;
    CheckAggravateRotateByProperty checkAggravateRotateByProperty;
    LimitKickSpeed limitKickSpeed;
    PassChangeToPassThrough passChangeToPassThrough;
    Interpolation angleLimit;
    SmartFlipParameters smartFlipParameters;
    // Single numbers for ordinary passes; the two passFast counterparts that follow are
    // InterpolationArray members, so the values cannot simply be copied across.
    XNumber passAddTimeMin, passTimeMin;
    InterpolationArray passFastAddTimeMin, passFastTimeMin;
    // A list of head types that is empty by default, so no type is exempt until it is named here.
    std::vector<XGoalHeadTypeEnum> noFaultXGoalHeadTypes;
    PassThroughDefencerCalculate passThroughDefencerCalculate;
    // Nested settings appear by member name only, because each of their types has a FIELDS list of
    // its own.
    FIELDS(PassBallConfig, passFast_youxiao_time, canBreakInActionPointCheckDistance, fastKickBallConfig,
        calPassTarget_Inter, calPassTarget_goodAngle, calPassTarget_passThroughAngle, offensive_disToSelectPlayer,
        biographyConfig, PassTarget_MaxGoodAngle, PassTarget_MinGoodAngle, PassTarget_MaxAngleParam,
        PassTarget_MinAngleParam, PassTarget_MaxAngleParam_AutoKick, PassTarget_DisParam, calPassTargetSafeScore,
        calPassTargetDoorDis, calPassTargetDenDis, calPassTargetAttScore, smoothnessScoreSub, energy_autoPass,
        kickTime_autoPass, emergencyKickDis, showFallingTargetMinHeight, showFallingTargetMinHorizontalDis,
        hideFallingTargetDis, passPointCorrectParam, positionToPassTo_s1, stressPassBallDistance2Defencer,
        stressPassBallPlayerSpeedMax, stressPassBallBallSpeedMax, stressPassBallDangerAngleRange,
        stressPassBallPassAngleRange, stressPassBallPassDistanceMax, stressPassBallPassDistanceMin,
        stressPassBallInterceptAngle, passThroughPointCalculateParams, kickBallSpeedCalculateParams,
        passThroughDecisionParams, passThroughHighDecisionParams, dis_RunInTime1, dis_RunInTime2, dis_RunInTime3,
        passSafePosition, changeDir, passThroughSpeedAmend, dis_rate, arriveFrame, commonChooseTarget, disPassTargetMax,
        disThrowBallMax, newbiePassTargetTendencies, useLongPassAction, passChangeTimeParameters, passersToNear,
        passArrivedSpeeds, passFastArrivedSpeeds, vFailureFastArrivedSpeeds, passArrivedSpeedsAggravateRotate,
        passThroughArrivedSpeeds, passThroughArrivedSpeedsAggravateRotate, vFailureArrivedSpeeds, failure_rate,
        fluctuatingSpeedTarget, passUnhurriedTime, passThroughUnhurriedTime, getPassUnhurriedTime,
        checkAggravateRotateByProperty, limitKickSpeed, passChangeToPassThrough, angleLimit, smartFlipParameters,
        passAddTimeMin, passTimeMin, passFastAddTimeMin, passFastTimeMin, noFaultXGoalHeadTypes,
        passThroughDefencerCalculate)
};

/// High passes.
struct PassHighConfig : XBaseLocalSetting<PassHighConfig> {
    // Hides the Interpolation type that PassBallConfig uses: inside this struct the name means a
    // single straight line given by four numbers. It has to stay above Biography and
    // CommonPassHigh, whose members rely on that meaning.
    struct Interpolation {
        // a_min and a_max bound the input and must differ; from and to are the outputs at those
        // ends. Setting from above to gives a falling line.
        XNumber a_min, a_max, from, to;
        // With inputs 10 to 30 and outputs 2 to 6, a reference value of 20 gives 4.
        XNumber getValue(XNumber refValue) const { return XIntMath::Interpolation(refValue, a_min, a_max, from, to); }
        FIELDS(Interpolation, a_min, a_max, from, to)
    };
    struct Biography {
        // Both vary along a line with a reference value, unlike the fixed limits that follow.
        Interpolation disBest, disDiffMax;
        XNumber disXDiffMax, disHeadMax, angleExcursionMax, xNoTargetMin, xNoTargetMax, angleDisSub, rateDisSub,
            judgeTime;
        FIELDS(Biography, disBest, disDiffMax, disXDiffMax, disHeadMax, angleExcursionMax, xNoTargetMin, xNoTargetMax,
            angleDisSub, rateDisSub, judgeTime)
    };
    struct CommonPassHigh {
        // Radius rate, radius maximum and angle occur twice, once for high passes in general and
        // once with Head in the name. Changing one trio leaves the other alone.
        XNumber passHighHeadBallMinY, passHighRadiusRate, passHighRadiusMax, passHighAngle, passHighHeadRadiusRate,
            passHighHeadRadiusMax, passHighHeadAngle, passHighFastReachSpeed;
        Interpolation rateEnergy, disRefEnergy;
        // randomMin and randomMax form one range, so keep the first at or below the second.
        XNumber disAwayOpp, randomMin, randomMax;
        FIELDS(CommonPassHigh, passHighHeadBallMinY, passHighRadiusRate, passHighRadiusMax, passHighAngle,
            passHighHeadRadiusRate, passHighHeadRadiusMax, passHighHeadAngle, passHighFastReachSpeed, rateEnergy,
            disRefEnergy, disAwayOpp, randomMin, randomMax)
    };

    Biography biography;
    CommonPassHigh commonPassHigh;
    FIELDS(PassHighConfig, biography, commonPassHigh)
};
