/*
 * Turns the state of an attack into the spot where a defender stops it. One path joins a starting
 * point, the attack's direction and a clamped distance into a FrontPosition. The other looks a
 * little ahead of the marked attacker, limits the defender's speed and corrects the spot for
 * offside. The bool references are memory as well as results: the caller has to hand back the last
 * value, because it shifts the threshold of the next decision.
 */
#include "match/decisions/pressing_places.h"

#include "config/settings/defending.h"
#include "config/settings/team_ai.h"
#include "match/ball/football.h"
#include "match/ball/possession.h"
#include "match/decisions/classic_defence.h"
#include "match/decisions/defending_places.h"
#include "match/decisions/targets.h"
#include "match/game_match.h"
#include "match/pitch/goal_door.h"
#include "match/player/questions.h"
#include "match/team/match_team.h"
#include "math/geometry2d.h"

XNumber GetDefenceDistanceY(const Football& ball, XVector2 doorCenter) {
    const FrontDefenceControllerFormula& formula = AIParameterConfig::Singleton().frontDefenceParam;
    return formula.frontFormulaa * XVector2::Distance(ball.GetBasePosition(), doorCenter) + formula.frontFormulab;
}

XVector2 GetDefenceFrontPoint(const Player& player) {
    return player.oppTeam->mainMarkedPlayer ? GetControllerFP(*player.match).controllerFP
                                            : player.ball->GetBasePosition();
}

XVector2 GetBlockedDir(const MatchTeam& defence, XVector2 from) {
    const XVector2 alongPitch = -defence.GetForwardDir(), toGoal = defence.OwnDoor->getCenter() - from;
    const XNumber angle = XVector2::Angle(alongPitch, toGoal);
    // Up to 15 m from the goal the turn is 0, from 61.6 m on it is the whole angle. At 38.3 m it
    // is half of it: 23.3 / 46.6.
    const XNumber turn = XIntMath::Clamp(angle * (toGoal.magnitude() - 15) / 46.6_x, 0, angle);
    return toGoal.Rotate(turn * XVector2::Angle180(toGoal, alongPitch) / angle).normalized();
}

FrontPosition GetComeUpPosition(const Player& host) {
    const bool runsFreely = host.isInExpectGoal(XGoalHeadTypeEnum::Top_FreeMovesForAI);
    const XVector2 from = runsFreely ? host.ball->GetBasePosition() : GetDefenceFrontPoint(host);
    const XNumber y = GetDefenceDistanceY(*host.ball, host.team->OwnDoor->getCenter());
    return {from, host.oppTeam->GetAttackDir(from), XIntMath::Clamp(y, 0.4_x, 4)};
}

XVector2 CorrectExact(const Player& owner, const Player& attacker, XVector2 referDir, XVector2 targetPos,
                      bool& isLastFPPredictDir) {
    const auto& config = DefenceConfig::Singleton().conf_correctExact;
    const XNumber speed = XVector2::Dot(attacker.motionEntity.playerRealVelocity.xz(), referDir);
    // An attacker who runs against referDir has a negative speed here and gives no lead; from
    // vel_predict on the lead stays at dis_predit.
    const XNumber lead = XIntMath::Clamp(speed * config.dis_predit / config.vel_predict, 0, config.dis_predit);
    const XNumber angle = XVector2::Angle(referDir, attacker.team->GetForwardDir());
    const XNumber across = XIntMath::Clamp01(-(angle - config.x1) * (angle - config.x2) / config.x3);
    const XVector2 way = targetPos - owner.position2D();
    // Once near he counts as near up to 2 m, else only from 1 m, so that the direction does not
    // flip at the border.
    isLastFPPredictDir = way.magnitude() <= (isLastFPPredictDir ? 2 : 1);
    return targetPos + (isLastFPPredictDir ? referDir : way.normalized()) * (lead * across);
}

void TargetSpeedLimit(Player& owner, XVector2 fp, XVector2 dir) {
    const Football& ball = *owner.ball;
    if (!isAtFeet(ball)) return;
    const XVector2 away = owner.position2D() - fp;
    const XNumber angle = XVector2::Angle(away, dir);
    if (angle >= 135 || away.magnitude() >= 2.5_x) return;
    // The more he is in the attacker's way, the slower: 6 at 30 degrees, 6.5 at 60, 7 at 90, 8.2
    // at 135.
    owner.motionEntity.targetSpeedLimit =
        angle < 90 ? XIntMath::Interpolation(angle, 30, 90, 6, 7) : XIntMath::Interpolation(angle, 90, 135, 7, 8.2_x);
}

XVector2 getTargetDefencePoint(Player& owner, XVector2 point_param, XVector2 fp, XVector2 referDir, bool& isLastParam) {
    const Player* const attacker = owner.oppTeam->mainMarkedPlayer;
    // With nobody marked, neither the flag nor the speed limit is touched.
    if (!attacker) return point_param;
    const XVector2 soon = fp + referDir * 0.1_x * attacker->motionEntity.playerRealVelocity.magnitude();
    const XVector2 attack = attacker->team->GetAttackDir(soon);
    const XVector2 ahead = Math2D::PointToLineVertical(owner.position2D(), soon, attack) - soon;
    const XVector2 line = GetLinePos(owner, *attacker, GetMSpeed(owner), attack, point_param);
    TargetSpeedLimit(owner, soon, attack);
    // He must be 8 m ahead along the attack to keep point_param, and then holds it until he is
    // less than 6 m ahead.
    isLastParam = XVector2::Dot(ahead, attack) >= 0 && ahead.magnitude() >= (isLastParam ? 6 : 8);
    return isLastParam ? point_param : OffsideCorrect(owner, soon, line, referDir);
}
