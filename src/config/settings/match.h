/*
 * Gathers the values shared by a whole match into one setting, `MatchCommonConfig`. The goal
 * frame, the duels of skills, the button times and the rules on passive play are plain structs
 * that it holds by value. They come first because a member held by value needs its complete type.
 * Defaults sit beside the members, so a newly made setting has them before anything is read into
 * it. Each struct also names its own members in a `FIELDS` list, and the outer list names only the
 * parts, not what is inside them.
 */
#pragma once
#include "config/setting.h"
#include "football/match_state.h"

/// The frame of the goal on the right: corners of its mouth and of its back, from the bottom on the side of the lower z
/// over the top to the other side.
struct GoalDoorConfig {
    // The first digit tells mouth (0) from back (1), the second the corner. The posts are 7.32
    // apart (from -3.66 to 3.66), the bar is 2.44 high, and the back lies 2.3 behind the mouth
    // (50.45 - 48.15). A change of size must touch all the corners that share the number: a new
    // height, for instance, goes into `pos02`, `pos03`, `pos12` and `pos13`.
    XVector3 pos01{48.15_x, 0, -3.66_x}, pos02{48.15_x, 2.44_x, -3.66_x}, pos03{48.15_x, 2.44_x, 3.66_x},
        pos04{48.15_x, 0, 3.66_x}, pos11{50.45_x, 0, -3.66_x}, pos12{50.45_x, 2.44_x, -3.66_x},
        pos13{50.45_x, 2.44_x, 3.66_x}, pos14{50.45_x, 0, 3.66_x};
    FIELDS(GoalDoorConfig, pos01, pos02, pos03, pos04, pos11, pos12, pos13, pos14)
};

/// A duel of two skills: how likely the better one wins, by how much he is better.
struct PropertyFightConfig {
    // The order is uneven: `self_min` comes before `self_max`, but `supper_max` before
    // `supper_min`. Set these by name, since values given by position are easily swapped.
    XNumber self_min, self_max, supper_max, supper_min, positiveSuperEffect, positiveLimitEffect, positiveLimitProperty,
        balanceEffect, passiveSuperEffect, passiveLimitEffect, passiveLimitProperty;
    FIELDS(PropertyFightConfig, self_min, self_max, supper_max, supper_min, positiveSuperEffect, positiveLimitEffect,
        positiveLimitProperty, balanceEffect, passiveSuperEffect, passiveLimitEffect, passiveLimitProperty)
};

/// So long a button that cannot be obeyed at once stays pressed.
struct InputCmdConfig {
    // The 13 is made an `XNumber` before the division. As plain integers 13 / 30 would give 0,
    // while this gives about 0.433.
    XNumber holdCancelTime, pressDownCancelTime = 0.1_x, pressUpCancelTime = 0.1_x,
        pressUp2CancelTime = XNumber(13) / 30, energyNormalCancelTime = 1.5_x, energyShootCancelTime = 1.5_x,
        energyHighPassCancelTime = 1.5_x;
    FIELDS(InputCmdConfig, holdCancelTime, pressDownCancelTime, pressUpCancelTime, pressUp2CancelTime,
        energyNormalCancelTime, energyShootCancelTime, energyHighPassCancelTime)
};

/// A side that only plays the ball about in its own half heats up with each pass. Each time it boils over, the next row
/// of `timeAndDeal` says what follows: a warning, a goal kick, a penalty, a lost match.
struct PassivePassConfig {
    // The integers are set to 0 because a plain `int` member would otherwise start with an
    // undefined value.
    struct passiveTimeAndDeal {
        int times = 0, dealType = 0;
        std::string key;
        XNumber timeTips;
        FIELDS(passiveTimeAndDeal, times, dealType, key, timeTips)
    };
    // These two limits bear the same names as members of the enclosing struct but are separate
    // values. Changing the outer ones leaves the rows as they are.
    struct passiveTimeAndHotValueStart {
        int times = 0;
        XNumber hotValueStart, hotValueMax;
        FIELDS(passiveTimeAndHotValueStart, times, hotValueStart, hotValueMax)
    };
    struct passiveGameSeriousScale {
        XNumber seriousPassiveGameGetBallPoint2Door, seriousPassiveGame;
        FIELDS(passiveGameSeriousScale, seriousPassiveGameGetBallPoint2Door, seriousPassiveGame)
    };
    // One row of a table that pairs a moment of the match with a coefficient. The next struct does
    // the same for time spent in the own half.
    struct passiveCoefficientAndMatchTime {
        XNumber matchTime, passiveCoefficientByMatchTime;
        FIELDS(passiveCoefficientAndMatchTime, matchTime, passiveCoefficientByMatchTime)
    };
    struct passiveCoefficientAndStayOwnHalfGroundTime {
        XNumber stayTime, passiveCoefficientByStayTime;
        FIELDS(passiveCoefficientAndStayOwnHalfGroundTime, stayTime, passiveCoefficientByStayTime)
    };

    bool allMatchTypeNeed = true;
    // By default a back pass or a cross pass counts for more than an ordinary one, 2 against 1.35,
    // and the value for cooling equals the ordinary one for heating.
    XNumber hotValueStart = 2, hotValueMax = 100, hotValueUp = 1.35_x, hotValueUpBackPass = 2, hotValueUpCrossPass = 2,
        hotValueDown = 1.35_x, passDistance = 20, passBackDistance = 10;
    // The tables start out empty. The order of the rows in this one matters, because the next row
    // is taken each time the side boils over. The row types are declared above since a member's
    // type must be known before it is used.
    std::vector<passiveTimeAndDeal> timeAndDeal;
    std::vector<passiveTimeAndHotValueStart> timeAndHotValueStarts;
    std::vector<passiveGameSeriousScale> passiveGameSeriousCoefficientScale;
    std::vector<passiveCoefficientAndMatchTime> coefficientAndMatchTime;
    std::vector<passiveCoefficientAndStayOwnHalfGroundTime> coefficientAndStayTime;
    FIELDS(PassivePassConfig, allMatchTypeNeed, hotValueStart, hotValueMax, hotValueUp, hotValueUpBackPass,
        hotValueUpCrossPass, hotValueDown, passDistance, passBackDistance, timeAndDeal, timeAndHotValueStarts,
        passiveGameSeriousCoefficientScale, coefficientAndMatchTime, coefficientAndStayTime)
};

/// Rules and values that the whole match shares.
struct MatchCommonConfig : XBaseLocalSetting<MatchCommonConfig> {
    struct MatchReplaySpeed {
        struct MomentIconData {
            // The braces set the enum to zero. Without them it would be undefined until a value is
            // read.
            MomentType momentType{};
            std::string icon;
            FIELDS(MomentIconData, momentType, icon)
        };

        // The speeds are meant relative to `normal`, which is 1: `slow` is half of it and
        // `veryFast` five times as much.
        XNumber slow = 0.5_x, normal = 1, fast = 2, veryFast = 5;
        std::vector<MomentIconData> momentIcons;
        FIELDS(MatchReplaySpeed, slow, normal, fast, veryFast, momentIcons)
    };
    // A pair of one input and the value that belongs to it. Two separate tables below are made of
    // such rows.
    struct DribbleProtectParamsConfig {
        XNumber param, value;
        FIELDS(DribbleProtectParamsConfig, param, value)
    };
    struct AttributionConfig {
        // Each kind of duel has its own full copy of the limits and effects, so tuning one does
        // not change the others.
        PropertyFightConfig ShootFightConfig, ShoveFightConfig, StepblockConfig, BackDefenceFightConfig,
            biographyFightConfig, shoveEventEffectPropertyConfig, shoveEventEffectPassCenterPropertyConfig,
            haveProtectConsciousnessCofig;
        FIELDS(AttributionConfig, ShootFightConfig, ShoveFightConfig, StepblockConfig, BackDefenceFightConfig,
            biographyFightConfig, shoveEventEffectPropertyConfig, shoveEventEffectPassCenterPropertyConfig,
            haveProtectConsciousnessCofig)
    };

    bool closeTeamPKWinLogic = true, enableFL31701 = true;
    XNumber requestGetBallControllAuthority_BallHeight = 1;
    MatchReplaySpeed matchReplaySpeed;
    XNumber AllowSpeedDownFit;
    int countNewPlayerStrong = 3;
    // What a skill of 0 to 100 is worth: a curve with three factors and three bounds.
    XNumber property_param_a = 0.25_x, property_param_b = 2, property_param_c = 1, property_boundary_a = 60,
        property_boundary_b = 80, property_boundary_c = 90;
    // A second set with the same six defaults as the first. The two are separate fields, so a
    // change to one does not carry over to the other.
    XNumber property_param_a_new = 0.25_x, property_param_b_new = 2, property_param_c_new = 1,
        property_boundary_a_new = 60, property_boundary_b_new = 80, property_boundary_c_new = 90;
    // Shooting and passing have an M and an N of their own, and `property_param_M_ShootGk` stands
    // alone without an N. The defaults agree, 1 for each M and 300 for each N, but they are not
    // linked.
    XNumber property_param_M = 1, property_param_N = 300, property_param_M_new = 1, property_param_N_new = 300,
        property_param_O = 300, property_param_M_Shoot = 1, property_param_N_Shoot = 300, property_param_M_Pass = 1,
        property_param_N_Pass = 300, property_param_M_ShootGk = 1;
    // `property_StopballH` and `property_StopballV` add up to 1 by default (0.7 + 0.3). Change
    // both if that sum is to be kept.
    XNumber property_StopFixHighV = 10, property_StopFixGroundV = 10, property_StopNoFix = 85,
        property_StopballH = 0.7_x, property_StopballV = 0.3_x, property_HeadBox = 0.4_x;
    XNumber property_SlideTackle_P1 = 0.3_x, property_SlideTackle_P2 = 0.3_x, property_SlideTackle_S1 = 5;
    XNumber strong_value = 0.3_x, LookBreakAddSpeed1 = 1;
    int practiceBGMVolume = 20;
    XNumber matchAdSwitchInterval = 1;
    XNumber disAttDirApproachDoor, disAttDirApproachBottom;
    // Held by value, so the part brings its own defaults along: a new `MatchCommonConfig` already
    // has a `hotValueMax` of 100 in here.
    PassivePassConfig passivePassConfig;
    InputCmdConfig inputCmdConfig;
    XNumber quickPass_ball2mineTime = 0.3_x, quickPass_myChargingEnergy = 0.1_x;
    GoalDoorConfig goalDoorConfig;
    // Shielding the ball with the body.
    bool useDribbleProtectBall = false;
    // Distances, speeds and angles share this one declaration, so look at the name before changing
    // a number. The speeds run from 2.5 to 7. Of the two angle limits the upper one, 180, is
    // declared before the lower one, 90, the reverse of the speeds.
    XNumber useDribbleProtectBallNoResult = 5, DribbleProtectBallPorgress = 0.2_x, useDribbleProtectBallLeaveRange = 2,
        useDribbleProtectDistanceMy2Opp = 1, useDribbleProtectOppDistanceLimit = 2,
        useDribbleProtectSpuperGetBallDistanceLimit = 2, useDribbleProtectSpeedMin = 2.5_x,
        useDribbleProtectSpeedMax = 7, useDribbleProtectCalculateDistance = 1, useDirblleProtectMixScaleX = 1,
        useDirblleProtectMixScaleZ = 1, useDribbleProtectDistanceLimitInFirstContact = 0.5_x,
        useDribbleProtectActionBlendLimt = 0.5_x, useDribbleProtectBallSpeedAndBall2MyAngleLimitMax = 180,
        useDribbleProtectBallSpeedAndBall2MyAngleLimitMin = 90;
    XNumber disLerp1InFirstContact = 0.35_x, disLerp2InFirstContact = 0.5_x;
    bool logicToolInFirstContact = true;
    // The first two angles lie evenly about a right angle: 90 - 20 = 70 and 90 + 20 = 110. Move
    // both by the same amount to keep the range centred.
    XNumber angleBallDir2EndLineMin = 70, angleBallDir2EndLineMax = 110, angleDirbbleDirChange = 30;
    XNumber distancePlayerLimit = 1, doNotNeedCapsuleSpeedLimt = 5, doNotNeedCapsuleBallSpeedLimit = 2;
    XNumber delaytime = 0.2_x, back_angle = 150, inferiorKickTime;
    // Both tables are empty by default, so whoever looks up a value must be ready to find no row.
    std::vector<DribbleProtectParamsConfig> DribbleProtectStrong, DribbleProtectPorgress;
    AttributionConfig attributionConfig;
    XNumber goalKeepAwayDis, goalKeepAwayTargetDis;
    // The two shares are equal by default and add up to 1.
    XNumber balanceInShove = 0.5_x, dribbleInShove = 0.5_x;
    // The list follows the order of declaration, odd spellings included. A member added above must
    // be entered here too, as the language does not do it.
    FIELDS(MatchCommonConfig, closeTeamPKWinLogic, enableFL31701, requestGetBallControllAuthority_BallHeight,
        matchReplaySpeed, AllowSpeedDownFit, countNewPlayerStrong, property_param_a, property_param_b, property_param_c,
        property_boundary_a, property_boundary_b, property_boundary_c, property_param_a_new, property_param_b_new,
        property_param_c_new, property_boundary_a_new, property_boundary_b_new, property_boundary_c_new,
        property_param_M, property_param_N, property_param_M_new, property_param_N_new, property_param_O,
        property_param_M_Shoot, property_param_N_Shoot, property_param_M_Pass, property_param_N_Pass,
        property_param_M_ShootGk, property_StopFixHighV, property_StopFixGroundV, property_StopNoFix,
        property_StopballH, property_StopballV, property_HeadBox, property_SlideTackle_P1, property_SlideTackle_P2,
        property_SlideTackle_S1, strong_value, LookBreakAddSpeed1, practiceBGMVolume, matchAdSwitchInterval,
        disAttDirApproachDoor, disAttDirApproachBottom, passivePassConfig, inputCmdConfig, quickPass_ball2mineTime,
        quickPass_myChargingEnergy, goalDoorConfig, useDribbleProtectBall, useDribbleProtectBallNoResult,
        DribbleProtectBallPorgress, useDribbleProtectBallLeaveRange, useDribbleProtectDistanceMy2Opp,
        useDribbleProtectOppDistanceLimit, useDribbleProtectSpuperGetBallDistanceLimit, useDribbleProtectSpeedMin,
        useDribbleProtectSpeedMax, useDribbleProtectCalculateDistance, useDirblleProtectMixScaleX,
        useDirblleProtectMixScaleZ, useDribbleProtectDistanceLimitInFirstContact, useDribbleProtectActionBlendLimt,
        useDribbleProtectBallSpeedAndBall2MyAngleLimitMax, useDribbleProtectBallSpeedAndBall2MyAngleLimitMin,
        disLerp1InFirstContact, disLerp2InFirstContact, logicToolInFirstContact, angleBallDir2EndLineMin,
        angleBallDir2EndLineMax, angleDirbbleDirChange, distancePlayerLimit, doNotNeedCapsuleSpeedLimt,
        doNotNeedCapsuleBallSpeedLimit, delaytime, back_angle, inferiorKickTime, DribbleProtectStrong,
        DribbleProtectPorgress, attributionConfig, goalKeepAwayDis, goalKeepAwayTargetDis, balanceInShove,
        dribbleInShove)
};
