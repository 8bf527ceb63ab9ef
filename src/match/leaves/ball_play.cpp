// What somebody with the ball does with it: he runs, passes or shoots, as a user would with stick and buttons.
#include "config/settings/constants.h"
#include "config/settings/shooting.h"
#include "match/ball/football.h"
#include "match/decisions/pass_position.h"
#include "match/decisions/through_ball.h"
#include "match/game_match.h"
#include "match/leaves/shots.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/ground_data.h"
#include "match/player/property.h"
#include "match/player/questions.h"
#include "match/rules/set_pieces.h"
#include "match/rules/way_out.h"
#include "match/team/difficulty.h"
#include "match/team/full_mode.h"
#include "match/team/match_team.h"
#include "match/touches/gestures.h"
#include "match/touches/goalkeeping.h"

namespace {

XVector2 oppositeGoal(const LeafView& now) { return now.host.oppTeam->OwnDoor->getCenter(); }

// ---- running with the ball ----

/// As far to both sides as his team's difficulty lets him see.
WayOut findWayOut(const LeafView& now, WayOutSearch<FullMode, AIGetBallProperty> search, XVector2 direct,
                  XVector2 target) {
    search.isFast = now.host.motionEntity.playerRealVelocity.magnitude() >
                    now.host.property->manager_property.extension_Speed.dribbleSpeed_normal;
    return search.find(direct, Math2D::Angle_Dir2Dir(direct, target) <= 0 ? -1 : 1,
                       now.host.team->autoDiff().levelDribble);
}

/// Given for a team that attacks to the right.
XVector2 seenFrom(const MatchTeam& team, XVector2 point) { return team.isLeft() ? point : -point; }

/// Steers him as a stick does.
void steer(const LeafView& now, XVector2 direction, bool lowTouches) {
    const XVector3 stick = direction.x0z().normalized();
    now.host.pInputInfo.setInputWorldDirection(stick);
    now.host.motionEntity.needDirection = stick;
    now.host.motionEntity.useLowBDribble = lowTouches;
    now.host.executionCom.inputGoalType = XGoalHeadTypeEnum::Top_GetBall;
}

struct ActionGetBall {
    DribbleType dribbleType = DribbleType::NormalInput;
    XVector2 targetAttackPoint{46.1_x, 0};
    GetBallType gtype = GetBallType::TargetPoint;
    bool couldSpeedUp = true, couldAvoid = true, useLowBDribble = false, couldGesture = false;
    FIELDS(ActionGetBall, dribbleType, targetAttackPoint, gtype, couldSpeedUp, couldAvoid, useLowBDribble, couldGesture)

    TaskStatus run(const LeafView& now) const {
        PlayerInput& input = now.host.pInputInfo;
        XVector2 direction;
        if (dribbleType == DribbleType::NoInput) {
            input.pSpeedUp = true;
        } else if (dribbleType == DribbleType::FollowCondition) {
            direction = now.host.executionCom.direction;           // `ConditionCouldGetBall` has found it
        } else {
            const WayOut way = choose(now);
            direction = way.direction;
            input.pSpeedUp = way.speedUp;
        }
        input.code_gesture = couldGesture ? GestureDataModule::Instance().GetRandomGestureCode() : 0;
        steer(now, direction, useLowBDribble);
        return now.CheckNeedDone();
    }

  private:
    XVector2 target(const LeafView& now) const {
        const Player* const receiver = now.host.team->targetController;
        if (gtype == GetBallType::TargetPlayer && receiver) return receiver->positionAfter200ms.xz();
        return gtype == GetBallType::TargetBall ? now.ball.position2D() : seenFrom(*now.host.team, targetAttackPoint);
    }
    WayOut choose(const LeafView& now) const {
        const XVector2 ball = now.ball.GetBasePositionWithoutDelayTime(), aim = target(now),
                       direct = (aim - ball).normalized();
        if (!couldAvoid) return {direct, couldSpeedUp};
        const WayOut way = findWayOut(now, {.host = now.host, .ball = ball, .skill = *now.host.property->aiGetBall,
                                            .maySprint = couldSpeedUp,
                                            .readiness = readinessFor(direct, ball - now.host.position2D()),
                                            .regardsOthers = gtype != GetBallType::TargetBall}, direct, aim);
        return way.direction == XVector2() ? WayOut{{}, true} : way;
    }
};

/// He can take the ball away towards a target. WRITES the direction and the pace for `ActionGetBall`.
struct ConditionCouldGetBall {
    XVector2 targetAttackPoint{46.1_x, 0};
    XNumber minAngle, maxAngle = 30;                   ///< between the direct way and the one that he finds
    GetBallType gtype = GetBallType::TargetPoint;
    bool couldSpeedUp = true, couldBasePosition = true;  ///< `couldBasePosition`: only near his place in the formation
    FIELDS(ConditionCouldGetBall, targetAttackPoint, minAngle, maxAngle, gtype, couldSpeedUp, couldBasePosition)

    bool holds(const LeafView& now) const {
        Player& host = now.host;
        if (couldBasePosition && XVector2::Distance(host.position2D(), GetBasePosition(host)) > 20) return false;
        const XVector2 ball = now.ball.GetBasePositionWithoutDelayTime();
        const Player* const receiver = host.team->targetController;
        const XVector2 aim = gtype == GetBallType::TargetBall                 ? now.ball.getPredictEndPos().xz()
                             : gtype == GetBallType::TargetPlayer && receiver ? receiver->positionAfter200ms.xz()
                                                                              : seenFrom(*host.team, targetAttackPoint);
        const XVector2 direct = (aim - ball).normalized();
        const WayOut way = findWayOut(now,
                                      {.host = host,
                                       .ball = ball,
                                       .skill = *host.property->aiGetBall,
                                       .maySprint = couldSpeedUp,
                                       .normalSpeed = 4.5_x,
                                       .sprintSpeed = 7},
                                      direct, aim);
        const XNumber turn = XVector2::Angle(direct, way.direction);
        if (way.direction == XVector2() || turn < minAngle || turn > maxAngle) return false;
        host.executionCom.direction = way.direction;
        host.pInputInfo.pSpeedUp = way.speedUp;
        return true;
    }
};

/// To and fro between two points: for practices.
struct ActionDribbleToPointTest {
    XVector2 point_1{0, 20}, point_2{0, -20};
    bool isSpeedUp = false, useLowBDribble = false;
    FIELDS(ActionDribbleToPointTest, point_1, point_2, isSpeedUp, useLowBDribble)
    void run(const LeafView& now) const {
        // He runs on to the point at which he looks, and turns round there.
        const XVector2 place = now.host.position2D(), ahead = now.host.motionEntity.needDirection.xz();
        const bool isNear1 = XVector2::Distance(place, point_1) <= 1, isNear2 = XVector2::Distance(place, point_2) <= 1;
        const bool runsTo1 = isNear2 || (!isNear1 && XVector2::Dot(ahead, point_1 - point_2) > 0);
        now.host.pInputInfo.pSpeedUp = isSpeedUp;
        steer(now, (runsTo1 ? point_1 : point_2) - place, useLowBDribble);
    }
};

/// Straight at the goal, with tricks.
TaskStatus showTricks(const LeafView& now) {
    PlayerInput& input = now.host.pInputInfo;
    input.pSpeedUp = false;
    steer(now, oppositeGoal(now) - now.ball.GetBasePositionWithoutDelayTime(), false);
    if (!now.host.newbieGetBallVirtuosity && now.match.FrameIndex % 2 == 1) {
        FeetStatus foot = now.host.motionEntity.feetStatus;
        if (foot == FeetStatus::Both)
            foot = now.host.usedFoot == FeetStatus::Left ? FeetStatus::Right : FeetStatus::Left;
        input.code_gesture = foot == FeetStatus::Right ? 1 : 2;
    }
    return now.CheckNeedDone();
}

// ---- passing ----

/// To the man whom he has in mind, or whom an earlier leaf has chosen. He waits while the button is held.
template <class Place> TaskStatus pass(const LeafView& now, XGoalHeadTypeEnum goal, Place place) {
    Execution& execution = now.host.executionCom;
    if (execution.target) execution.passTarget = execution.target;
    if (execution.passTarget) execution.passPosition = place(*execution.passTarget);
    execution.passNeedNow = !now.host.pInputInfo.pIsCharging();
    now.host.SetGoalByAI(goal);
    return now.CheckNeedDone();
}

/// An earlier leaf has chosen whom.
TaskStatus passThrough(const LeafView& now) {
    Execution& execution = now.host.executionCom;
    if (execution.passTarget) {
        const ThroughBall ball = PassThroughDecision::CalculateThroughPosition(now.host, execution.passTarget);
        execution.passPosition = ball.place;
        execution.passThroughArriveSpeed = ball.arriveSpeed;
    }
    execution.passNeedNow = !now.host.pInputInfo.pIsCharging();
    now.host.SetGoalByAI(XGoalHeadTypeEnum::Top_PassThrough);
    return now.CheckNeedDone();
}

/// A cross whose place an earlier leaf has chosen. The farther, the harder: all from 40 metres on.
TaskStatus cross(const LeafView& now) {
    return pass(now, XGoalHeadTypeEnum::Top_PassHigh, [&](const Player& receiver) {
        Execution& execution = now.host.executionCom;
        const XNumber distance = XVector2::Distance(now.ball.positionAfter200ms.xz(), receiver.position2D());
        execution.biographyPointType = BiographyPointType::Success;
        execution.passEnergy = XIntMath::Clamp((distance - 10) / 0.3_x, 0, 100);
        return execution.position;
    });
}

// ---- shooting ----

/// One of two ranges of a factor, the wider one more often.
XNumber drawFactor(XNumber low1, XNumber high1, XNumber low2, XNumber high2) {
    const bool isLow = XRandom::Success((high1 - low1) / ((high1 - low1) + (high2 - low2)) * 100);
    return isLow ? XRandom::Range(low1, high1) : XRandom::Range(low2, high2);
}

struct ActionShoot {
    ShootType shootType = ShootType::Shoot;
    bool shootCenter = false;
    FIELDS(ActionShoot, shootType, shootCenter)

    TaskStatus run(const LeafView& now) const {
        Execution& execution = now.host.executionCom;
        const XNumber force = GetShootForce(now.host);
        const XVector2 direction =
            shootCenter ? oppositeGoal(now) - now.ball.GetBasePositionWithoutDelayTime() : aim(now);
        const bool isTrick = shootType == ShootType::ShootVirtuosity;
        execution.shootEnergy = isTrick ? force * 0.4_x : now.match.kind.hasHardShots ? force : force * 0.75_x;
        execution.shootNeedNow = isTrick || !now.host.pInputInfo.pIsCharging();
        execution.shootDir = shootType == ShootType::PenaltyKick
                                 ? direction.rotate(drawPenaltyAngle(now.match)).normalized()
                                 : direction;
        using enum XGoalHeadTypeEnum;
        switch (shootType) {
            case ShootType::Shoot: now.host.SetGoalByAI(Top_Shoot); break;
            case ShootType::ShootFlip: now.host.SetGoalByAI(Top_ShootFlip); break;
            case ShootType::PenaltyKick: now.host.SetGoalByAI(Top_PenaltyKick); break;
            case ShootType::ShootPush: now.host.SetGoalByAI(Top_ShootPush); break;
            case ShootType::ShootVirtuosity: now.host.SetGoalByAI(Top_ShootVirtuosity); break;
            case ShootType::ShootFreeKick: break;      // another leaf asks for that
        }
        return now.CheckNeedDone();
    }

  private:
    static XNumber drawPenaltyAngle(const GameMatch& match) {
        if (AutoDifficultyModule::Instance().AIAutoPenltyKick(match)) return XRandom::Success(50) ? -22 : 22;
        return XRandom::Range(-22, 22);
    }
    /// The weaker the side shall look, the farther from the posts, and in the end from the goal.
    static XVector2 aim(const LeafView& now) {
        const XVector2 ball = now.ball.GetBasePositionWithoutDelayTime();
        const GoalDoor& goal = *now.host.oppTeam->OwnDoor;
        const XNumber level = now.host.team->autoDiff().level1;
        if (level >= 60) {
            XVector2 corner = now.match.groundData->cornerKickBallPosition;        // at either end
            corner.x = now.host.oppTeam->isLeft() ? -XIntMath::Abs(corner.x) : XIntMath::Abs(corner.x);
            if (XRandom::Success(50)) corner.y = -corner.y;
            return corner - ball;
        }
        if (level >= 40) return goal.getCenter() - ball;
        const XNumber aside = level >= 20 ? goal.HalfWidth() / 2 : goal.HalfWidth() * 0.9_x;
        return goal.getCenter() + XVector2(0, XRandom::Success(50) ? aside : -aside) - ball;
    }
};

/// Pupils learn to dive: the ball comes to the part of the goal that the goalkeeper has chosen.
TaskStatus shootAtPupil(const LeafView& now) {
    const GoalDoor& goal = *now.host.oppTeam->OwnDoor;
    XVector2 target = goal.getCenter();
    int area = 0;
    if (const Player* const keeper = now.host.oppTeam->GetControllPlayer()) {
        XVector2 dive = keeper->executionCom.penaltyInputPoint;
        if (dive == XVector2::zero) dive = {XNumber::half, XNumber::half};
        const XNumber half = goal.HalfWidth() + penaltyMargin;
        target.y += 2 * half * dive.x - half;
        area = GKSavePenaltyModule::GetPenaltyDoorAreaRatio(goal, dive);
    }
    const bool isHigh = area == 1 || area == 4, isMiddle = area == 2 || area == 5 || area == 7;
    Execution& execution = now.host.executionCom;
    execution.shootDir = target - now.ball.position2D();
    execution.shootEnergy = isHigh ? 0.55_x : isMiddle ? 0.35_x : 0.15_x;
    execution.shootNeedNow = !now.host.pInputInfo.pIsCharging();
    now.host.SetGoalByAI(XGoalHeadTypeEnum::Top_PenaltyKick);
    return now.CheckNeedDone();
}

}  // namespace

XNumber GetShootForce(const Player& host) {
    const XNumber distance =
        XVector2::Distance(host.oppTeam->OwnDoor->getCenter(), host.ball->GetBasePositionWithoutDelayTime());
    const XNumber fitting = XIntMath::Min(100 * distance / ShootConfig::Singleton().shootEnergyParamA, 70);
    const XNumber level = host.team->autoDiff().level1;
    XNumber factor = 1;
    if (level >= 60 && level <= 100) factor = drawFactor(0.1_x, 0.2_x, 1.3_x, 1.4_x);
    else if (level >= 40 && level < 60) factor = drawFactor(0.2_x, 0.4_x, 1.1_x, 1.3_x);
    else if (level >= 20 && level < 40) factor = drawFactor(0.4_x, 0.8_x, 0.9_x, 1.3_x);
    else if (level >= 10 && level < 20) factor = XRandom::Range(0.8_x, 1.2_x);
    return XIntMath::Max(fitting, ConstConfig::Singleton().KickMinForce) * factor / 100;
}

static constexpr Leaf leaves[] = {
    leaf<ActionGetBall>,
    leaf<ConditionCouldGetBall>,
    leaf<ActionDribbleToPointTest>,
    leaf<ActionShoot>,

    {"ActionPenaltyShootInNewBie", [](const LeafView& now) { return shootAtPupil(now); }},
    {"ActionGetBallVirtuosity", [](const LeafView& now) { return showTricks(now); }},
    {"ActionPass",
     [](const LeafView& now) {
         return pass(now, XGoalHeadTypeEnum::Top_Pass,
                     [&](Player& receiver) { return GetPositionToPassTo(now.host, receiver); });
     }},
    {"ActionPassHigh",
     [](const LeafView& now) { return pass(now, XGoalHeadTypeEnum::Top_PassHigh, GetPassHighPositionTo); }},
    {"ActionPassThrough", [](const LeafView& now) { return passThrough(now); }},
    {"ActionPassThroughHigh",  // earlier leaves have chosen whom and where
     [](const LeafView& now) {
         now.host.executionCom.passNeedNow = !now.host.pInputInfo.pIsCharging();
         now.host.SetGoalByAI(XGoalHeadTypeEnum::Top_PassThroughHigh);
         return now.CheckNeedDone();
     }},
    {"ActionBiographyPass", [](const LeafView& now) { return cross(now); }},
};
extern const std::span<const Leaf> ballPlayLeaves = leaves;
