// Restarts: who has a part in them, and what the taker does. While the button is held he waits.
#include "match/ball/football.h"
#include "match/decisions/pass_position.h"
#include "match/decisions/supporters.h"
#include "match/game_match.h"
#include "match/leaves/shots.h"
#include "match/pitch/goal_door.h"
#include "match/player/questions.h"
#include "match/states/dead_pause.h"
#include "match/team/marking.h"
#include "match/team/match_team.h"

using enum XGoalHeadTypeEnum;

namespace {

// ---- the taker ----

bool isCharging(const LeafView& now) { return now.host.pInputInfo.pIsCharging(); }

XNumber within(XNumber value, XNumber limit) { return XIntMath::Clamp(value, -limit, limit); }

/// DRAWS. About the way that the stick's axes give, some degrees to a side.
XVector2 drawDirection(const LeafView& now, XNumber from, XNumber to) {
    return now.host.team->cameraForward.rotate(XRandom::Range(from, to)).xz().normalized();
}

/// The man whom he has in mind gets the ball; on the ground it is played to where he runs.
void choosePassTarget(const LeafView& now, bool isOnGround) {
    Execution& execution = now.host.executionCom;
    if (!execution.target) return;
    execution.passTarget = execution.target;
    if (isOnGround) execution.passPosition = GetPositionToPassTo(now.host, *execution.target);
}

struct ActionCornerKick {
    CornerKickType type{};
    XNumber angle_min = -10, angle_max = 10;           ///< degrees
    int F_min = 50, F_max = 90;                        ///< how hard, of 100
    FIELDS(ActionCornerKick, type, angle_min, angle_max, F_min, F_max)
    void OnInit() {
        angle_min = within(angle_min, 20);
        angle_max = within(angle_max, 20);
        F_min = std::clamp(F_min, 0, 99);
        F_max = std::clamp(F_max, F_min + 1, 100);
    }
    TaskStatus run(const LeafView& now) const {
        Motion& motion = now.host.motionEntity;
        Execution& execution = now.host.executionCom;
        const bool kicks = !isCharging(now);
        motion.cornerKickType = kicks ? type : CornerKickType::Idle;
        execution.passNeedNow = kicks;
        std::optional<XVector2> aim;
        if (kicks) {
            aim = now.ball.position2D() + drawDirection(now, angle_min, angle_max) * 10;
            execution.passEnergy = XRandom::Range(F_min, F_max);
        }
        choosePassTarget(now, type == CornerKickType::Pass);
        now.host.SetGoalByAI(Top_CornerKick, aim);
        if (aim) motion.needDirection = (*aim - now.ball.position2D()).x0z().normalized();
        return now.CheckNeedDone();
    }
};

struct ActionFreeKick {
    FreeKickType type{};
    XNumber angle_min = -10, angle_max = 10, n_min = 0.8_x, n_max = 1.2_x;         ///< `n`: of the fitting strength
    XNumber disToDoor = 15;                            ///< metres before the goal at which he aims
    FIELDS(ActionFreeKick, type, angle_min, angle_max, n_min, n_max, disToDoor)
    void OnInit() {
        angle_min = within(angle_min, 20);
        angle_max = within(angle_max, 20);
        n_min = XIntMath::Clamp(n_min, 0, 100);
        n_max = XIntMath::Clamp(n_max, 0, 100);
    }
    TaskStatus run(const LeafView& now) const {
        Execution& execution = now.host.executionCom;
        const bool kicks = !isCharging(now);
        const XVector2 ball = now.ball.position2D(), toGoal = now.host.oppTeam->OwnDoor->getCenter() - ball;
        now.host.motionEntity.freeKickType = kicks ? type : FreeKickType::Idle;
        std::optional<XVector2> aim;
        if (!kicks) {
            execution.passNeedNow = false;
        } else if (type == FreeKickType::Shoot) {
            execution.shootDir = toGoal.normalized();
            execution.shootEnergy = GetShootForce(now.host);
            execution.shootNeedNow = true;
        } else {
            const XNumber distance = toGoal.magnitude(), wanted = distance - disToDoor;
            aim = ball + drawDirection(now, angle_min, angle_max) * std::min(distance, XIntMath::Clamp(wanted, 10, 40));
            const XNumber fitting = XIntMath::Clamp(wanted, 15, 40) / 40 * 100;
            execution.passEnergy = XRandom::Range(n_min * fitting, XIntMath::Min(n_max * fitting, 100));
            execution.passNeedNow = true;
        }
        choosePassTarget(now, type == FreeKickType::Pass);
        now.host.SetGoalByAI(Top_FreeKick, aim);
        return now.CheckNeedDone();
    }
};

struct ActionGoalKick {
    GoalKickType type{};
    FIELDS(ActionGoalKick, type)
    TaskStatus run(const LeafView& now) const {
        const bool kicks = !isCharging(now);
        now.host.motionEntity.goalKickType = kicks ? type : GoalKickType::Idle;
        now.host.executionCom.passNeedNow = kicks;
        choosePassTarget(now, type == GoalKickType::Pass);
        const Player* const receiver = now.host.executionCom.target;
        if (receiver && type == GoalKickType::PassHigh)
            now.host.executionCom.passPosition = PlayerReciveBallPosition(*receiver, now.host);
        now.host.SetGoalByAI(Top_GoalKick);
        return now.CheckNeedDone();
    }
};

struct ActionThrowIn {
    ThrowInType type{};
    FIELDS(ActionThrowIn, type)
    void run(const LeafView& now) const {
        Execution& execution = now.host.executionCom;
        execution.throwinType = isCharging(now) ? ThrowInType::Hold : type;
        choosePassTarget(now, false);
        if (execution.target) execution.passPosition = PlayerReciveBallPosition(*execution.target, now.host);
        execution.inputGoalType = Top_ThrowIn;
    }
};

struct ActionKeeperControll {
    KeeperInputType type = KeeperInputType::HoldMove;
    FIELDS(ActionKeeperControll, type)
    TaskStatus run(const LeafView& now) const {
        Execution& execution = now.host.executionCom;
        execution.keeperInputType = isCharging(now) ? KeeperInputType::HoldMove : type;
        if (execution.target && (type == KeeperInputType::ThrowBall || type == KeeperInputType::BigFoot)) {
            execution.passTarget = execution.target;
            execution.passPosition = PlayerReciveBallPosition(*execution.target, now.host);
        }
        now.host.SetGoalByAI(Top_KeeperControll);
        return now.CheckNeedDone();
    }
};

TaskStatus playQuickly(const LeafView& now) {
    choosePassTarget(now, true);
    now.host.executionCom.passNeedNow = !isCharging(now);
    now.host.SetGoalByAI(Top_FreeKick_PassQuickly);
    return now.CheckNeedDone();
}

TaskStatus kickOff(const LeafView& now) {
    choosePassTarget(now, true);
    now.host.executionCom.passNeedNow = true;
    if (Player* const receiver = now.host.executionCom.target) receiver->motionEntity.needDirection = {};
    now.host.SetGoalByAI(Top_KickOff);
    return now.CheckNeedDone();
}

// ---- the throw-in's receiver ----

/// His nearest opponent gets to a throw first that covers the ground at this speed.
bool isThrowCut(const LeafView& now, const Player& receiver, XNumber speed) {
    const Player* const rival = now.host.oppTeam->GetNearest(receiver.positionAfter200ms);
    return rival && CouldInterceptPassHigh(now.host, receiver, *rival, speed);
}

/// DRAWS among those who support the throw: among the safe ones, if there are any.
Player* drawThrowInReceiver(const LeafView& now) {
    LentList safe(now.match.lists), all(now.match.lists);
    for (Player* mate : now.host.team->playerList) {
        if (mate == &now.host || mate->Goal() != Top_ThrowIn_Support) continue;
        all.push_back(mate);
        if (!isThrowCut(now, *mate, throwInTo(now.host, mate->position2D()).v1)) safe.push_back(mate);
    }
    const std::vector<Player*>& choice = safe.empty() ? all : safe;
    return choice.empty() ? nullptr : choice[size_t(XRandom::Range(0, int(choice.size())))];
}

/// WRITES whom he throws to. While he takes aim he looks for another one only if an opponent would get the ball.
bool findThrowInReceiver(const LeafView& now) {
    if (!now.host.isInActionGoal(XGoalTypeEnum::ThrowIn_HoldBall)) return false;
    Execution& execution = now.host.executionCom;
    const Player* const aimed = isCharging(now) ? execution.passTarget : nullptr;
    const bool keepsAim =
        aimed && !isThrowCut(now, *aimed, GetPassHighVelocity(*aimed, now.host).xz().magnitude());
    execution.target = keepsAim ? nullptr : drawThrowInReceiver(now);
    return execution.target;
}

// ---- others ----

/// WRITES his target: six metres from the corner, slanting infield.
bool comesShortAtCorner(const LeafView& now) {
    if (now.host.team->cornerKickSupplyNearPlayerId != now.host.ID) return false;
    const XVector3 ball = now.ball.position;
    const XVector2 slant = XVector2(0, 1).rotate(30) * 6;
    const XVector2 infield{ball.x > 0 ? -slant.x : slant.x, ball.z < 0 ? slant.y : -slant.y};
    now.host.motionEntity.pMoveTargetPoint = (now.ball.GetBasePositionWithoutDelayTime() + infield).x0z();
    return true;
}

/// At most so many men of his team, himself included, are as near to where a high ball comes down.
struct ConditionIamTheClosestPlayerForCornerKick {
    int A = 1;
    FIELDS(ConditionIamTheClosestPlayerForCornerKick, A)
    bool holds(const LeafView& now) const {
        if (!now.ball.IsHighBallNow) return false;
        XNumber time;
        const XVector2 landing = now.ball.GetBouncePointByIndex(0, time);
        const auto distance = [&](const Player& player) { return XVector2::Distance(player.position2D(), landing); };
        const auto nearer = std::ranges::count_if(now.host.team->playerList, [&](const Player* mate) {
            return mate != &now.host && !mate->IsGk() && distance(*mate) < distance(now.host);
        });
        return 1 + nearer <= A;
    }
};

}  // namespace

static constexpr Leaf leaves[] = {
    leaf<ActionCornerKick>,
    leaf<ActionFreeKick>,
    leaf<ActionGoalKick>,
    leaf<ActionThrowIn>,
    leaf<ActionKeeperControll>,
    leaf<ConditionIamTheClosestPlayerForCornerKick>,

    {"ActionFreeKickQuicklyPass", [](const LeafView& now) { return playQuickly(now); }},
    {"ActionKickOff", [](const LeafView& now) { return kickOff(now); }},
    {"ActionCallForCornerKickSupplyNear",
     [](const LeafView& now) {
         now.host.team->CallForCornerKickSupplyNear();
         return now.CheckNeedDone();
     }},
    {"ConditionCouldThrowIn", [](const LeafView& now) { return findThrowInReceiver(now); }},
    {"ConditionIamCornerKicker",
     [](const LeafView& now) {
         return now.match.GameStateType() == MatchStateEnum::eCornerKick && now.match.authorityController == &now.host;
     }},
    {"ConditionIAmCornerKickSupplyNearPlayer", [](const LeafView& now) { return comesShortAtCorner(now); }},
    {"ConditionAwaitsCorner", [](const LeafView& now) { return awaitsCorner(*now.host.team); }},
    {"ConditionIAmGoalKickSupplyPlayer",
     [](const LeafView& now) { return IsConditionIAmGoalKickSupplyPlayer(now.host); }},
    {"ConditionDeadBecauseOfFoul",
     [](const LeafView& now) {
         return now.match.GameStateType() == MatchStateEnum::Dead &&
                now.match.lastMatchState == MatchStateEnum::FoulSliding;
     }},
    {"ConditionIamFoulPlayerOrReferee",
     [](const LeafView& now) { return now.match.mFoulSliding.player_foul == &now.host; }},
};
extern const std::span<const Leaf> setPieceLeaves = leaves;
