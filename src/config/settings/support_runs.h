/*
 * Holds the settings for attackers who support the man on the ball: triangles, runs into the box,
 * looking before a run, getting out of a defender's shadow, and keeping apart from teammates.
 * Beyond a membership test in ObserveSupply and the lookups in SupplyPositionConflict, the types
 * only carry values. In SupplyPositionConflict a goal leads to a rule with a priority and a range,
 * while two formation points are turned into priorities and compared. The lookups are const, so
 * once the lists are filled they may be called in any order.
 */
#pragma once
#include "config/interpolation.h"
#include "config/setting.h"
#include "core/lists.h"
#include "football/formation.h"
#include "football/goal_types.h"
#include "football/team_ai.h"

struct EasySupply {
    int doorId_A = 0, doorId_B = 0, areaId = 0;
    XNumber kFrom, kTo, rFrom, rTo;
    FIELDS(EasySupply, doorId_A, doorId_B, areaId, kFrom, kTo, rFrom, rTo)
};

/// Ids of the footballers that form a triangle.
struct PyramidSupply {
    std::vector<int> pyramid;
    FIELDS(PyramidSupply, pyramid)
};

/// Runs into the box for a cross.
struct SupplyCross {
    /// By how well a footballer reads the game.
    struct SupplyCrossProperty {
        // Two points only: the value at a low property and the value at a high one. Nothing in
        // this struct works out what lies between or beyond them.
        XNumber propertyLow, valuePropertyLow, propertyHigh, valuePropertyHigh;
        FIELDS(SupplyCrossProperty, propertyLow, valuePropertyLow, propertyHigh, valuePropertyHigh)
    };
    struct CrossRegionCompete {
        XNumber speedLimit, disOnX, disOnZ;
        FIELDS(CrossRegionCompete, speedLimit, disOnX, disOnZ)
    };

    XNumber disArrived, disForward, disBack, disAwayOppBottom, disCrossShrinkMin, disCrossShrinkMax, disXShrinkMin,
        disXShrinkMax, disCheckMin, disCheckMax, disDeleteMin, disDeleteMax, disSideDeleteMin, disSideDeleteMax,
        disCrossDeleteMin, disCrossDeleteMax, disXDeleteMin, disXDeleteMax;
    XVector2 disTargetLimit, disTargetSideLimit, disPlayerBase, disPlayerSideBase;
    // From here on the pairs are declared Max first and Min second, the other way round from the
    // pairs above. FIELDS keeps the same order, so take care when copying a line from one group to
    // the other.
    XNumber disYDeleteMax, disYDeleteMin;
    XVector2 angleTargetLimitMax, angleTargetLimitMin;
    XNumber disRunHorizontalMax, disRunHorizontalMin;
    SupplyCrossProperty disBall2PointLimitMax, disBall2PointLimitMin;
    XNumber disTarget2CrossPointLimitMax, disTarget2CrossPointLimitMin, disBall2OffLineLimitMax,
        disBall2OffLineLimitMin, disPlayerNearBottomLimitMax, disPlayerNearBottomLimitMin, disNear, disJudgeMethod,
        disCrossAway, disSmoothness;
    Interpolation disBackForHorizontal;
    CrossRegionCompete crossRegionCompete;
    XNumber disSortToEnd, disSideOnlySide, disUseSecond, disRegionMin;
    XVector2 disVacancyPlayer, disVacancyPlayerDelete;
    bool VacancyPlayerMustBeBackLine = false;
    FIELDS(SupplyCross, disArrived, disForward, disBack, disAwayOppBottom, disCrossShrinkMin, disCrossShrinkMax,
        disXShrinkMin, disXShrinkMax, disCheckMin, disCheckMax, disDeleteMin, disDeleteMax, disSideDeleteMin,
        disSideDeleteMax, disCrossDeleteMin, disCrossDeleteMax, disXDeleteMin, disXDeleteMax, disTargetLimit,
        disTargetSideLimit, disPlayerBase, disPlayerSideBase, disYDeleteMax, disYDeleteMin, angleTargetLimitMax,
        angleTargetLimitMin, disRunHorizontalMax, disRunHorizontalMin, disBall2PointLimitMax, disBall2PointLimitMin,
        disTarget2CrossPointLimitMax, disTarget2CrossPointLimitMin, disBall2OffLineLimitMax, disBall2OffLineLimitMin,
        disPlayerNearBottomLimitMax, disPlayerNearBottomLimitMin, disNear, disJudgeMethod, disCrossAway, disSmoothness,
        disBackForHorizontal, crossRegionCompete, disSortToEnd, disSideOnlySide, disUseSecond, disRegionMin,
        disVacancyPlayer, disVacancyPlayerDelete, VacancyPlayerMustBeBackLine)
};

/// Two attackers do not run side by side.
struct AvoidParallel {
    bool shouldAvoidParallel = false;
    XNumber myDisArrivedMin, myDisArrivedMax, oppDisArrived, disNearMin, disNearMax, angleParallelMin, angleParallelMax,
        disBallLimitMin, disBallLimitMax;
    FIELDS(AvoidParallel, shouldAvoidParallel, myDisArrivedMin, myDisArrivedMax, oppDisArrived, disNearMin, disNearMax,
        angleParallelMin, angleParallelMax, disBallLimitMin, disBallLimitMax)
};

/// He looks before he runs.
struct ObserveSupply {
    struct NoObserveSupplyWhiteList {
        std::vector<XGoalHeadTypeEnum> goals;
        // Tests for membership only, so an empty list exempts no goal.
        bool Match(XGoalHeadTypeEnum goal) const { return contains(goals, goal); }
        FIELDS(NoObserveSupplyWhiteList, goals)
    };

    XNumber speed1To2, disArrived;
    Interpolation timeObserveSupply;
    NoObserveSupplyWhiteList noObserveSupplyWhiteList;
    FIELDS(ObserveSupply, speed1To2, disArrived, timeObserveSupply, noObserveSupplyWhiteList)
};

/// Running out of a defender's shadow, so that a pass can reach him.
struct RunForPassPath {
    std::vector<XGoalHeadTypeEnum> goals;
    std::vector<SupplyPointCorrectType> blackTypes;
    XNumber angleMin, angleMax, disMin, disMax;
    Interpolation angleAmend;
    XNumber disOppMin, disOppMax, disFarAwayNow;
    FIELDS(RunForPassPath, goals, blackTypes, angleMin, angleMax, disMin, disMax, angleAmend, disOppMin, disOppMax,
        disFarAwayNow)
};

struct SupplyPointAvoidTeammates {
    XNumber disMin, disMax;
    FIELDS(SupplyPointAvoidTeammates, disMin, disMax)
};

struct SupplyAvoidCoincideDis {
    // Both bounds are interpolations, not fixed numbers as in SupplyPointAvoidTeammates, so each
    // must be evaluated before it can be compared with a distance.
    Interpolation disCoincideMin, disCoincideMax;
    FIELDS(SupplyAvoidCoincideDis, disCoincideMin, disCoincideMax)
};

/// Two supporting attackers must not run to the same place: the less important one gives way.
struct SupplyPositionConflict : XBaseLocalSetting<SupplyPositionConflict> {
    /// How far the place of a man with this goal reaches.
    struct AttackConfig {
        XGoalHeadTypeEnum goal = XGoalHeadTypeEnum::Top_None;
        int priority = 0;
        XNumber range = 5;
        FIELDS(AttackConfig, goal, priority, range)
    };
    struct PositionPriority {
        FormationPoint pos{};
        int priority = 0;
        FIELDS(PositionPriority, pos, priority)
    };
    using DefenceConfig = AttackConfig;

    // The three lists are searched from the front and the first match counts. A second entry for
    // the same goal or position is never reached by the lookups below.
    std::vector<AttackConfig> attackConfig;
    std::vector<DefenceConfig> defenceConfig;
    std::vector<PositionPriority> positionConfig;
    /// Null for a goal without a rule.
    const AttackConfig* FindAttackConfig(XGoalHeadTypeEnum goal) const { return find(attackConfig, goal); }
    // DefenceConfig is another name for AttackConfig, which is why one helper serves both lists.
    // The pointer leads into the vector itself, so it must not be kept once the list is reassigned
    // or grows.
    const DefenceConfig* FindDefenceConfig(XGoalHeadTypeEnum goal) const { return find(defenceConfig, goal); }
    // A position that is not listed counts as 0, the same as an entry that sets no priority. An
    // entry with a negative priority therefore ranks below all unlisted positions.
    int FindPositionPriority(FormationPoint p) const {
        const auto found = std::ranges::find(positionConfig, p, &PositionPriority::pos);
        return found == positionConfig.end() ? 0 : found->priority;
    }
    /// Whether the host gives way. Both by the slots that role swaps gave them.
    bool CheckConflict(FormationPoint host, FormationPoint other) const {
        // Strictly less, so of two men at most one gives way. With priorities 2 and 5 the first
        // yields, since 2 < 5, and asked the other way round 5 < 2 is false. With 3 and 3 both
        // calls return false and neither yields by this test.
        return FindPositionPriority(host) < FindPositionPriority(other);
    }
    // The end check has to come before the dereference, because end() refers to no element.
    // `&*found` turns the iterator into a plain pointer to the entry, so nothing is copied.
    static const AttackConfig* find(const std::vector<AttackConfig>& rules, XGoalHeadTypeEnum goal) {
        const auto found = std::ranges::find(rules, goal, &AttackConfig::goal);
        return found == rules.end() ? nullptr : &*found;
    }
    FIELDS(SupplyPositionConflict, attackConfig, defenceConfig, positionConfig)
};
