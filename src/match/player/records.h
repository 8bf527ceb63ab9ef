#pragma once
// Small records that a footballer keeps between frames.
#include <algorithm>

#include "football/sync_setting.h"
#include "football/team_ai.h"
#include "match/touches/touch_results.h"

// ---- with others ----

/// His last contact with another body. The search for contacts fills it, the goals play and judge it.
struct CollisionInfo {
    bool quickCollision = false;                       ///< from two who met at the ball, not from their bodies
    XNumber AvailableTimeTo;                           ///< match time until which it counts
    BodyRegion bodyRegion{};
    ForceSize forceSize{};
    ForceFrom forceFrom{};                             ///< the side of his body
    bool fouled = false;
    XVector3 foulPosition;
    int animationHash = 0;
    bool fouledJudged = false;
    Player* player = nullptr;                          ///< the other one
    bool passive = false;                              ///< the other one was faster
    ForceSize excutedForceSize{};                      ///< as it was played
    bool needJudege = false;                           ///< the referee has to look at it
    FIELDS(CollisionInfo,
        quickCollision, AvailableTimeTo, bodyRegion, forceSize, forceFrom, fouled, foulPosition, animationHash,
        fouledJudged, player, passive, excutedForceSize, needJudege)

    /// No contact counts any more. What it was can still be read.
    void reset() {
        AvailableTimeTo = 0;
        quickCollision = fouled = needJudege = false;
    }
    /// The push gets one step weaker, down to small, unless `up`.
    void updateForceSize(bool up) {
        if (!up && forceSize > ForceSize::Small) forceSize = ForceSize(int(forceSize) - 1);
    }
};

/// A shoulder that pushes the ball carrier off his way. Filled by the match's block-out step.
struct BlockOutData {
    bool inBlockState = false;
    Player* blocker = nullptr;
    Player* blocked = nullptr;
    XVector3 targetPos;
    bool GoToBlockState = false;
    FIELDS(BlockOutData, inBlockState, blocker, blocked, targetPos, GoToBlockState)
};

/// At most one shove against each opponent in `nextTime` seconds.
struct DelayPhysicShove {
    static constexpr XNumber nextTime = 2.5_x;
    std::vector<Player*> targets;
    std::vector<XNumber> timesUpdate;                  ///< when each may be shoved again, by match time
    FIELDS(DelayPhysicShove, targets, timesUpdate)

    /// Writes the next time. It counts from the last due time, not from now: after a pause several shoves may follow
    /// each other at once.
    bool couldUpdate(Player* target, XNumber now) {
        const auto known = std::find(targets.begin(), targets.end(), target);
        if (known == targets.end()) {
            targets.push_back(target);
            timesUpdate.push_back(now + nextTime);
            return true;
        }
        XNumber& due = timesUpdate[known - targets.begin()];
        if (due > now) return false;
        due += nextTime;
        return true;
    }
};

/// Where the tree wants a defender without an opponent of his own. Set by practices.
struct ActionDefenceNoneControllerTheAITarget_Data {
    bool defenceBreakThrough = false, defenceMidApproach = false, defencePassLine = false;
    int obstacleId = 0;
    FIELDS(ActionDefenceNoneControllerTheAITarget_Data,
        defenceBreakThrough, defenceMidApproach, defencePassLine, obstacleId)
};

/// The point of a defender who marks an attacker without the ball.
struct PointTypeData {
    DefenceType defenceType = DefenceType::None;
    XVector2 point;
    XNumber distance;                                  ///< metres with which the point was found
    FIELDS(PointTypeData, defenceType, point, distance)
};

// ---- his own moves ----

/// He pretends to play the ball in one direction.
struct FakeData {
    XNumber timeStart, timeEnd;                        ///< match time
    XVector2 point_fake;                               ///< where the ball will be at the end
    XVector2 velocity_fake;                            ///< the direction that he pretends
    FIELDS(FakeData, timeStart, timeEnd, point_fake, velocity_fake)
    bool isInFake(XNumber now) const { return timeStart < now && now <= timeEnd; }
};

/// A turn on the spot before he touches the ball.
struct AdjustData {
    bool canAdjust = false;
    XNumber adjustAngle;                               ///< degrees from his facing, clockwise
    XNumber adjustTime = -1;                           ///< seconds that it may take
    FIELDS(AdjustData, canAdjust, adjustAngle, adjustTime)
};

/// The short animation that leads from one run into another: a start, a turn, a change to side steps.
struct TransMoveActionData {
    bool isValid = false;
    int aim_moveState = 0, faultAngle = 0;
    // Speeds between which the animation may be scaled, at its start and end; `highproperty` for the most agile.
    XNumber speedfix_start_min, speedfix_start_max, speedfix_start_min_highproperty, speedfix_start_max_highproperty;
    XNumber speedfix_stop_min, speedfix_stop_max, speedfix_stop_min_highproperty, speedfix_stop_max_highproperty;
    XVector2 endPos, endVel;
    int actionVelDir = 0;                              ///< to which side it turns: -1 or 1
    bool isStartAction = false;
    // The part of it, 0 to 1, that fits the stride of each kind of run from which it begins.
    XNumber time_forward, time_back, time_leftHover, time_rightHover;
    XNumber time_leftCross, time_rightCross, time_leftCrossBack, time_rightCrossBack;
    FIELDS(TransMoveActionData,
        isValid, aim_moveState, faultAngle, speedfix_start_min, speedfix_start_max, speedfix_start_min_highproperty,
        speedfix_start_max_highproperty, speedfix_stop_min, speedfix_stop_max, speedfix_stop_min_highproperty,
        speedfix_stop_max_highproperty, endPos, endVel, actionVelDir, isStartAction, time_forward, time_back,
        time_leftHover, time_rightHover, time_leftCross, time_rightCross, time_leftCrossBack, time_rightCrossBack)
};

/// The place and facing that his animation leads to, worked out once a frame.
struct Vec3Cache {
    XNumber timeIndex;                                 ///< match time for which it holds
    XVector3 position, vel;
    XVector2 forward;
    FIELDS(Vec3Cache, timeIndex, position, vel, forward)
};

/// The foot with which he would shoot now.
struct ShotFoot {
    XNumber timeIndex;                                 ///< match time for which it holds
    FeetStatus foot{};
    FIELDS(ShotFoot, timeIndex, foot)
};

/// At whom or what he looks.
struct IKHeadComponent {
    ENUM_INSIDE(TType, None, Ball, Player)
    Player* targetPlayer = nullptr;
    XNumber cacheTime;                                 ///< match time of the last decision
    XNumber lookPlayerTime;                            ///< since when he has looked at this one
    TType tarType = TType::None;
    FIELDS(IKHeadComponent, targetPlayer, cacheTime, lookPlayerTime, tarType)
};

/// A wall of the tutorial has stopped him.
struct ObstacleWallBlock {
    XVector2 blockDir;                                 ///< from him to the wall
    XNumber blockTime;                                 ///< match time
    FIELDS(ObstacleWallBlock, blockDir, blockTime)
    bool IsBlocked(XNumber now) const { return blockTime < now && now < blockTime + SyncSetting::ms166; }
};

/// One sample of how fast free running follows its input: for tuning only, so no match depends on it.
struct FreeMoveResponseTime {
    XNumber time, inputNum;
    int id_moveType = 0, id_action = 0;
    XNumber time_delay, param_direction, param_switchAngle;
    XVector2 dir_input;
    XNumber angle_Input, angle_forward;
};

/// What his last decision to run was based on. Written by the free-move goals.
struct RoundData {
    XVector3 ballPos;                                  ///< where the ball will be
    XVector2 forwardPoint;                             ///< where he looks
    XVector2 accordPoint;                              ///< to which he keeps his run in line
    XNumber angleForward, absAngleForward;             ///< degrees from his facing to the first, clockwise
    XNumber speed;                                     ///< his own
    FIELDS(RoundData, ballPos, forwardPoint, accordPoint, angleForward, absAngleForward, speed)
};

/// What his statistics need to know of the frame before.
struct StatisticsMemory {
    // Whether the steered defender and the one who is ready to take over were in his way.
    bool lastBuildBattleCondition1 = true, lastBuildBattleCondition2 = true;
    int headGoalKickCount = 0;                         ///< the ball's touches at his last header duel
    bool lastUpSteal = false;                          ///< he put pressure on the ball carrier
    FIELDS(StatisticsMemory, lastBuildBattleCondition1, lastBuildBattleCondition2, headGoalKickCount, lastUpSteal)
};
