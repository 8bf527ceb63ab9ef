#include "match/decisions/targets.h"

#include "config/settings/defending.h"
#include "config/settings/team_ai.h"
#include "game/match/game_match.h"
#include "match/ball/football.h"
#include "match/decisions/run_to_ball.h"
#include "match/decisions/team_questions.h"
#include "match/team/match_team.h"

const ControllerForwardPoint& GetControllerFP(GameMatch& match) {
    ControllerForwardPoint& known = match.forwardPoint;
    if (known.controllerFPTime != match.realTimePassed) {
        known = FpCalc(match.GetAttackTeam()->mainMarkedPlayer);
        known.controllerFPTime = match.realTimePassed;
    }
    return known;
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
    if (!passes && (ball.CheckKickType(BallKickType::Dribble) || ball.CheckKickType(BallKickType::StopBall))) {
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
