// Questions about the host himself: what he is doing, how he runs, what his stick says.
#include "ai/leaf_view.h"
#include "game/match/game_match.h"
#include "match/ball/football.h"
#include "match/team/match_team.h"

namespace {

/// He, or the man whom his side or the other one steers, has a head goal.
struct ConditionCheckSelfGoal {
    ENUM_INSIDE(CheckType, Current, Expect, MainGoal, LockGoal, MyTeamCtlCurGoal, OppTeamCtlCurGoal)
    XGoalHeadTypeEnum goalType{};
    CheckType check = CheckType::Current;
    FIELDS(ConditionCheckSelfGoal, goalType, check)

    bool holds(const LeafView& now) const {
        // A null player answers no, so the two TeamCtl cases below can pass on what
        // GetControllPlayer returns without a test of their own.
        const auto runs = [&](const Player* player) { return player && player->Goal() == goalType; };
        // Current and the two TeamCtl cases compare what Goal() returns, while Expect, MainGoal
        // and LockGoal read other state of the host. For one goalType they can therefore disagree
        // at the same moment.
        switch (check) {
            case CheckType::Current: return runs(&now.host);
            case CheckType::Expect: return now.host.isInExpectGoal(goalType);
            case CheckType::MainGoal: return now.host.executionCom.inputGoalType == goalType;
            case CheckType::LockGoal: return now.host.motionEntity.pLockFreeMoveGoal == goalType;
            case CheckType::MyTeamCtlCurGoal: return runs(now.host.team->GetControllPlayer());
            case CheckType::OppTeamCtlCurGoal: return runs(now.host.oppTeam->GetControllPlayer());
        }
        // Reached only with a value outside the six named ones; such a check counts as not met.
        return false;
    }
};

// Takes an XGoalTypeEnum, not the head goal of the check above, so the two cannot stand in for
// each other.
struct ConditionCheckSelfIsInActionGoal {
    XGoalTypeEnum type = XGoalTypeEnum::Idle;
    FIELDS(ConditionCheckSelfIsInActionGoal, type)
    bool holds(const LeafView& now) const { return now.host.isInActionGoal(type); }
};

// The speed stands left and x right of the comparison: with the defaults a host at 4.8 holds and
// one at 5.2 does not. aimPlayer picks the man, speedType which of his speeds.
struct ConditionCheckMyLogicSpeed {
    XNumber x = 5;                                     ///< metres per second
    CompareType type = CompareType::LessEqual;
    AimPlayer aimPlayer = AimPlayer::Host;
    SpeedType speedType = SpeedType::LogicSpeed;
    FIELDS(ConditionCheckMyLogicSpeed, x, type, aimPlayer, speedType)
    bool holds(const LeafView& now) const {
        const Player* const aim = now.GetAimPlayer(aimPlayer);
        // Without a man to look at the answer is no, whatever the comparison; LessEqual does not
        // pass as if he stood still.
        return aim && CompareNumber(GetSpeedType(*aim, speedType), x, type);
    }
};

struct ConditionCheckMyMoveState {
    MoveState moveState = MoveState::Idle;
    FIELDS(ConditionCheckMyMoveState, moveState)
    bool holds(const LeafView& now) const { return now.host.motionEntity.moveState == moveState; }
};

struct ConditionCheckMyPlayerId {
    int playerId = 1000;
    FIELDS(ConditionCheckMyPlayerId, playerId)
    bool holds(const LeafView& now) const { return now.host.ID == playerId; }
};

// The flag belongs to the team, so all men of one side get the same answer.
struct ConditionHaveGetBallPlayer {
    bool checkMyTeam = true;
    FIELDS(ConditionHaveGetBallPlayer, checkMyTeam)
    bool holds(const LeafView& now) const {
        return (checkMyTeam ? now.host.team : now.host.oppTeam)->haveGetBallPlayer;
    }
};

}  // namespace

// Conditions with settings come in as leaf<> of their struct; those without are a name and a
// lambda that captures nothing, which lets the table stay constexpr. A lambda that asks nothing of
// the host takes MatchView.
static constexpr Leaf leaves[] = {
    leaf<ConditionCheckSelfGoal>, leaf<ConditionCheckSelfIsInActionGoal>, leaf<ConditionCheckMyLogicSpeed>,
    leaf<ConditionCheckMyMoveState>, leaf<ConditionCheckMyPlayerId>, leaf<ConditionHaveGetBallPlayer>,

    {"ConditionCheckMySprint",
     [](const LeafView& now) {
         // Either kind of sprint is enough.
         const Motion& motion = now.host.motionEntity;
         return motion.sprintAvoidBall || motion.sprintAvoidController;
     }},
    {"ConditionCheckMyIntertiaMovement",
     [](const LeafView& now) { return now.host.motionEntity.InertiaMovement == 1; }},
    {"ConditionCheckgetBallActive", [](const LeafView& now) { return now.host.getBallActive; }},
    {"ConditionEnergyChargeHasFinished", [](const LeafView& now) { return !now.host.pInputInfo.isCharging; }},
    {"ConditionHasInput", [](const LeafView& now) { return now.host.inputWorldDirection() != XVector3::zero; }},
    {"ConditionExitHoldOperation", [](const LeafView& now) { return now.host.pInputInfo.gestureHold; }},
    {"ConditionIsArriveLine", [](const LeafView& now) { return now.host.motionEntity.isArriveLine; }},
    {"ConditionIsFreeLocation", [](const LeafView& now) { return now.host.isFreeLocation; }},
    {"ConditionIsFollowBall", [](const LeafView& now) { return now.host.motionEntity.isFollowBall; }},
    {"ConditionIsControllBall", [](const LeafView& now) { return now.match.authorityController == &now.host; }},
    {"ConditionIsHighBall", [](const MatchView& now) { return now.ball.IsHighBallNow; }},
    {"ConditionIsBallHasController", [](const MatchView& now) { return now.ball.controlledPlayer() != nullptr; }},
};
// A const at namespace scope is visible only in its own file unless declared extern, so the word
// is needed for other files to link to the list.
extern const std::span<const Leaf> ownStateLeaves = leaves;
