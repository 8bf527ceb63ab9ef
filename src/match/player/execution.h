#pragma once
// What a footballer has been asked to do, and what he needs for doing it: his goals, and the target, power and draws of
// the next pass, shot, save or tackle.
#include "football/formation.h"
#include "football/goal_types.h"
#include "football/kicks.h"
#include "match/player/records.h"

/// His goals. The goal manager writes them when it chooses; input, trees and match states write only `inputGoalType`.
/// In the order in which one leads to the next: asked for, heading for, running.
struct ExecutionGoal {
    XGoalHeadTypeEnum inputGoalType = XGoalHeadTypeEnum::Top_None;
    XGoalHeadTypeEnum expectGoalType = XGoalHeadTypeEnum::Top_None, pLastExpectGoalType = XGoalHeadTypeEnum::Top_None;
    XGoalHeadTypeEnum currentGoalType = XGoalHeadTypeEnum::Top_None;
    XGoalHeadTypeEnum pLastRunningHeadGoalType = XGoalHeadTypeEnum::Top_None;   ///< before the last change
    XGoalHeadTypeEnum lastFrameRunningHeadGoalType = XGoalHeadTypeEnum::Top_None;   ///< when this frame began
    int conflictPositionPriority = 0;                  ///< who gives way when two want one place
    XNumber conflictPositionRange;                     ///< metres within which it is one place
    FIELDS(ExecutionGoal,
        inputGoalType, expectGoalType, pLastExpectGoalType, currentGoalType, pLastRunningHeadGoalType,
        lastFrameRunningHeadGoalType, conflictPositionPriority, conflictPositionRange)
};

/// A tree condition that goes by chance draws once and then stays with its answer. Each has a number of its own.
struct AIChanceData {
    struct Item {
        explicit Item(int hash = 0) : hash(hash) {}
        int hash;
        bool inited = false, result = false;
        XNumber endTime;
        FIELDS(Item, hash, inited, result, endTime)
        void Set(bool value) {
            inited = true;
            result = value;
        }
    };
    std::deque<Item> dataSet;                          ///< items stay where they are when more come
    FIELDS(AIChanceData, dataSet)

    /// Writes: makes the item at the first question.
    Item& CheckInit(int hash);
    /// Everything is drawn again.
    void Reset();
};

struct ExecutionGoalKept {
    // A reset points them at the goal that does nothing.
    TopGoal* expectGoal = nullptr;
    XBaseGoal* mCurrentActionGoal = nullptr;           ///< what he does now, a leaf below the running head goal
    XBaseGoal* mLastActionGoal = nullptr;
    XGoalTypeEnum mCurrentActionGoalType{};
    XNumber lastExcuteTime;                            ///< match time at which it began
    bool mainGoalValid = false;                        ///< the tree has decided in this pass
    std::optional<XGoalHeadTypeEnum> secondaryGoalType;   ///< its second decision, which wins, but not over the user
    AIChanceData chanceData;
    FIELDS(ExecutionGoalKept,
        expectGoal, mCurrentActionGoal, mLastActionGoal, mCurrentActionGoalType, lastExcuteTime, mainGoalValid,
        secondaryGoalType, chanceData)
};

/// Whom and where his decision means. Written by trees, input and the team.
struct ExecutionTarget {
    Player* target = nullptr;                          ///< the marked man or the receiver
    Player* targetLast = nullptr;                      ///< a frame ago
    XVector2 position;                                 ///< where his head goal leads
    XVector2 direction;
    GoalPositionType AIPositionType = GoalPositionType::DefenseFightBack_CBL;
    bool changeTargetPointForPassSafe = false;         ///< a tree lets him move to where a pass is safe
    FIELDS(ExecutionTarget, target, targetLast, position, direction, AIPositionType, changeTargetPointForPassSafe)
};

/// His next kick. Written by input, trees and the pass decisions.
struct ExecutionKick {
    Player* passTarget = nullptr;
    XVector2 passPosition;
    bool passNeedNow = false;
    bool pass2PassThrough = false;                     ///< it became a through ball
    XNumber passThroughArriveSpeed;                    ///< metres a second, of a through ball
    PassSafeJudgeResult safeResult = PassSafeJudgeResult::None;
    BiographyPointType biographyPointType = BiographyPointType::None;   ///< how a pass ends, if drawn before
    XVector2 shootDir;                                 ///< of any length
    XNumber shootEnergy;                               ///< 0 to 1
    bool shootNeedNow = false, shootAuto = false;      ///< at once; it aims by itself
    EnergyChargingType energyChargingType = EnergyChargingType::None;   ///< the kick whose power a tree charges
    bool energyChargingEnable = false;
    XNumber energyChargingTime, passEnergyChargingTime;   ///< seconds: asked for, done so far
    XNumber energyChargingLifeTime;                    ///< seconds until the wish ends
    XVector2 penaltyInputPoint;                        ///< where he aims a penalty or dives, in parts of the goal
    ThrowInType throwinType = ThrowInType::Hold;
    Player* protectedStopBallAgainstTarget = nullptr;  ///< against whom he shields the ball when he takes it,
    Player* protectedFollowBallAgainstTarget = nullptr;   ///< when he runs after it
    FIELDS(ExecutionKick,
        passTarget, passPosition, passNeedNow, pass2PassThrough, passThroughArriveSpeed, safeResult, biographyPointType,
        shootDir, shootEnergy, shootNeedNow, shootAuto, energyChargingType, energyChargingEnable, energyChargingTime,
        passEnergyChargingTime, energyChargingLifeTime, penaltyInputPoint, throwinType, protectedStopBallAgainstTarget,
        protectedFollowBallAgainstTarget)
};

struct ExecutionKickKept {
    Player* passActionTmpPlayerWithInputDir = nullptr; ///< the receiver for the moment; ends with the head goal
    XNumber passEnergy;                                ///< 0 to 100, unlike a shot's
    bool shoot_isOutDoor = false;                      ///< his shot was drawn to miss
    XVector3 penaltyKickTargetPoint;
    FIELDS(ExecutionKickKept,
        passActionTmpPlayerWithInputDir, passEnergy, shoot_isOutDoor, penaltyKickTargetPoint)
};

/// Defending and goalkeeping. Written by trees, input and match states.
struct ExecutionDefence {
    bool penaltyGKNeedCatch = false;                   ///< at a penalty the goalkeeper has to dive,
    int penaltyGKArea = 1;                             ///< into this part of the goal
    int roll_shoot_gk = 0;                             ///< drawn for a shot at him: 1 he gets there, 2 it beats him
    XVector3 willingDirection;                         ///< where the goalkeeper wants to go with the ball
    uint8_t defenceCMAreaIndex = 0;                    ///< his area in the middle
    KeepAwayType keepAwayType = KeepAwayType::GoalKeeperHoldBall;   ///< from what he keeps his distance
    std::optional<ActionDefenceNoneControllerTheAITarget_Data> adncAIData;
    FIELDS(ExecutionDefence,
        penaltyGKNeedCatch, penaltyGKArea, roll_shoot_gk, willingDirection, defenceCMAreaIndex, keepAwayType,
        adncAIData)
};

struct ExecutionDefenceKept {
    bool roll_shoot_success = false;                   ///< drawn for a shot at him: it is a good one
    StealActionResult autoSteal, predictResult;        ///< the steal that plays by itself, the expected one
    InterceptActionResult interceptResult;
    XNumber comeupDistance, comeupTime;                ///< how near he comes to an opponent, and since when,
    XNumber keepCloseDistance, keepCloseTime;          ///< how near he stays, and since when, by match time
    KeeperInputType keeperInputType{};
    FormationPoint fightBackLocation{};                ///< the place to which he runs back
    bool inFightBackStayState = false;                 ///< he keeps to it instead of moving up
    XNumber offsetTime;                                ///< seconds, drawn: he strolls out of step with the others
    // Answers of tree conditions.
    bool isInCanBeEffectivelyDefenceArea = false, isInHasEffectivelyDefenceArea = false;
    bool teammatesInisInCanBeEffectivelyDefenceArea = false;
    FIELDS(ExecutionDefenceKept,
        roll_shoot_success, autoSteal, predictResult, interceptResult, comeupDistance, comeupTime, keepCloseDistance,
        keepCloseTime, keeperInputType, fightBackLocation, inFightBackStayState, offsetTime,
        isInCanBeEffectivelyDefenceArea, isInHasEffectivelyDefenceArea, teammatesInisInCanBeEffectivelyDefenceArea)
};

struct Execution
    : Grouped<
          ExecutionGoal, ExecutionGoalKept, ExecutionTarget, ExecutionKick, ExecutionKickKept, ExecutionDefence,
          ExecutionDefenceKept> {
    Player* const host;
    explicit Execution(Player* host) : host(host) {}

    void OnReset();
    /// Another head goal has taken over.
    void onChangeTopGoal() { passActionTmpPlayerWithInputDir = nullptr; }
};
