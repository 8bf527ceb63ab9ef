#include "match/decisions/targets.h"

#include "config/settings/defending.h"
#include "config/settings/running.h"
#include "config/settings/team_ai.h"
#include "match/ball/football.h"
#include "match/ball/possession.h"
#include "match/decisions/run_to_ball.h"
#include "match/decisions/team_questions.h"
#include "match/game_match.h"
#include "match/player/questions.h"
#include "match/rules/defending_places.h"
#include "match/team/match_team.h"

const ControllerForwardPoint& GetControllerFP(GameMatch& match) {
    ControllerForwardPoint& known = match.forwardPoint;
    if (known.controllerFPTime != match.realTimePassed) {
        known = FpCalc(match.GetAttackTeam()->mainMarkedPlayer);
        known.controllerFPTime = match.realTimePassed;
    }
    return known;
}

/// `falloff`: by how much less the goal counts with each metre.
static XVector2 wayToGoal(XVector2 from, XNumber line, XVector2 goal, XNumber falloff) {
    const XNumber weight = XIntMath::Max(0, -falloff * XIntMath::Abs(from.x - line) + 1);
    const XVector2 ahead = XVector2(line - from.x, 0).normalized(), atGoal = (goal - from).normalized();
    return ((1 - weight) * ahead + weight * atGoal).normalized();
}
XVector2 GetNoInputShootDir(XVector2 sixPoint, XNumber oppBottomLine, XVector2 oppDoorCenter) {
    return wayToGoal(sixPoint, oppBottomLine, oppDoorCenter, XNumber::create_row(1));
}
XVector2 GetPassThroughAttackDir(XVector2 sixPoint, XNumber oppBottomLine, XVector2 oppDoorCenter) {
    return wayToGoal(sixPoint, oppBottomLine, oppDoorCenter, XNumber::create_row(33));
}

/// Metres that he gains while he speeds up to the speed that he wants. None during a touch.
static XNumber GetY0(const Player& man) {
    const Motion& motion = man.motionEntity;
    if (motion.pos_timeKick && motion.pos_timeEnd) return 0;
    const auto& config = DefenceConfig::Singleton().conf_fp;
    const XVector2 ahead = (motion.pMoveTargetPoint.xz() - man.position2D()).normalized();
    const XNumber toGain = man.pTargetMoveSpeed() - XVector2::Dot(motion.playerRealVelocity.xz(), ahead);
    return XIntMath::Interpolation(toGain, config.fp_start_x, config.fp_end_x, config.fp_start_y, config.fp_end_y);
}

ControllerForwardPoint FpCalc(Player* man) {
    if (!man) return {};
    const auto& config = DefenceConfig::Singleton().conf_fp;
    const Motion& motion = man->motionEntity;
    Football& ball = *man->ball;
    const XVector2 velocity = motion.playerRealVelocity.xz(), place = man->position2D();
    const XNumber foreseen = config.fp_PredictTime * motion.playerRealVelocity.magnitude();

    const Player* const steered = man->match->GetAttackTeam()->GetControllPlayer();
    const bool passes = steered && steered->motionEntity.AttackFutureController();
    if (!passes && isAtFeet(ball)) {
        // He has the ball: it leads.
        const XVector2 toBall = ball.position2D() - place;
        const XNumber distance = toBall.magnitude();
        const XNumber lead = XIntMath::Clamp(distance * (distance - 1.5_x), 0.4_x, XIntMath::Max(distance, 0.4_x));
        const bool rolls = ball.curVelocity.magnitude() >= config.fp_ballVelocity;
        const XVector2 direction = (rolls ? man->GetBallDirInEye() : toBall).normalized();
        return {place + toBall.normalized() * lead + direction * (foreseen + GetY0(*man)), direction};
    }

    const bool comesFromAside =
        XVector2::Distance(ball.GetVerticalPos(place, true), place) > config.fp_dis_mainMarker2BallLine;
    const bool runsToBall = comesFromAside && man->Goal() == XGoalHeadTypeEnum::Top_GetBall;
    XVector2 from = runsToBall ? motion.pMoveTargetPoint.xz() : man->positionAfter200ms.xz();
    if (runsToBall && ball.CheckKickType(BallKickType::PassThrough))
        from = CommonRunToPoint::TargetForDefence(from, ball.lastKickParam.targetPoint2D(), *man);
    const XVector2 direction = man->team->GetAttackDir(from);
    const XNumber turn = XVector2::Angle(place - from, direction);
    const XVector2 start = from + direction * XIntMath::Clamp(0.8_x - 0.009_x * turn, 0, 0.8_x) + direction * foreseen;
    if (runsToBall) return {start, direction};
    const bool goesElsewhere = velocity.magnitude() < config.fp_velocity_mainMarker ||
                               XVector2::Angle(velocity, motion.pMoveTargetPoint.xz() - place) > 30;
    return {start + (goesElsewhere ? direction : velocity.normalized()) * GetY0(*man), direction};
}

bool PassTargetShouldLock(const Player& player, XVector2 ballPos) {
    const PassTargetLockParameters& limits = AIParameterConfig::Singleton().passTargetLockParameters;
    MatchTeam& team = *player.team;
    const Player* const passer = team.GetControllPlayer();
    if (!limits.passTargetBeforeGetTargetLocked || &player != team.passTargetBeforeGet || player.IsGk() || !passer ||
        IsOffset(team, player.position2D().x) ||
        XVector2::Distance(passer->position2D(), ballPos) > limits.disBallToController ||
        player.motionEntity.CurSpeedValue < limits.speedLimit)
        return false;
    const XGoalHeadTypeEnum goal = passer->Goal();
    if (goal != XGoalHeadTypeEnum::Top_PassThrough && goal != XGoalHeadTypeEnum::Top_PassThroughHigh) return true;
    const XVector2 run = (player.motionEntity.pFreeMoveTempPointLast - player.lastRenderPosition).xz();
    return XVector2::Angle(team.GetForwardDir(), run) <= limits.angleBottomLimit ||
           XVector2::Angle(team.GetAttackDir(player.position2D()), run) <= limits.angleAttackLimit;
}

// ---- his point, corrected ----

XVector2 GetAvoidDefenceControllerCorrect(Player& owner, XVector2 place) {
    const MatchTeam& team = *owner.team;
    const Player* const steered = team.GetControllPlayer();
    Motion& motion = owner.motionEntity;
    if (!steered || steered == &owner) return place;
    const XNumber range = motion.isAvoidDefenceControllerCorrect ? 6 : 4;      // once he keeps out of the way, he goes on so
    motion.isAvoidDefenceControllerCorrect = XVector2::Distance(steered->position2D(), place) <= range;
    if (!motion.isAvoidDefenceControllerCorrect) return place;

    const XVector2 his = steered->positionAfter200ms.xz();
    const bool isLevel = XIntMath::Abs(motion.calculateMovePosition.x - his.x) < 1;
    const bool goesRight = IamDF(owner) ? !team.isLeft() : (isLevel && !team.isLeft()) || place.x > his.x;
    return keptClearOf(his, place, goesRight);
}

XVector2 GetAvoidDefendTooDeepCorrect(Player& owner, XVector2 place) {
    const Player* const man = owner.executionCom.target;
    if (!man) return place;
    const MatchTeam& team = *owner.team;
    const XNumber beyond = DefenceConfig::Singleton().getAvoidDefendTooDeep_disX_CrossLine, line = team.bearPressureLine;
    const XNumber his = man->positionAfter200ms.x, deepest = team.isLeft() ? line - beyond : line + beyond;
    const bool isTooDeep = team.isLeft() ? his <= line && place.x <= deepest : his >= line && place.x >= deepest;
    return isTooDeep ? XVector2(deepest, place.y) : place;
}

XVector2 getGiveWayCorrect(Player& owner, XVector2 place) {
    const GameMatch& match = *owner.match;
    const Player* const steered = match.GetAttackTeam()->GetControllPlayer();
    if (!steered || owner.team->autoDiff().dynamicDefNoControl > 5 ||
        !IsFormationMatch(owner, FreeMoveConfig::Singleton().GiveWayFormationConfigs)) return place;
    const XVector2 his = steered->positionAfter200ms.xz();
    const XNumber across = XIntMath::Abs(his.y - place.y), along = XIntMath::Abs(his.x - place.x);
    if (across >= 6 || along >= 8) return place;
    const XNumber step = XIntMath::Clamp(8 - along, 0, 6 - across);
    XNumber& last = owner.motionEntity.giveWayTime;
    const bool goesOn = last + SyncSetting::interval == match.realTimePassed;  // who has begun to pass him keeps his side
    if (place.y - his.y <= (goesOn ? -2 : 0)) return {place.x, place.y - step};
    last = match.realTimePassed;
    return {place.x, place.y + step};
}
