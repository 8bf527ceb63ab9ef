/*
 * Answers questions about a defender and the opponent whom his side marks, from positions and
 * velocities alone and without changing either player. The central one is the meeting point: the
 * overload for a running attacker derives his speed along the way and his delay, then passes them
 * to the other, which solves a quadratic for the time at which both arrive. The helpers before it
 * supply the defender's speed and the lateness he is allowed.
 */
#include "match/decisions/covering.h"

#include <algorithm>

#include "config/settings/defending.h"
#include "match/ball/football.h"
#include "match/ball/possession.h"
#include "match/decisions/targets.h"
#include "match/game_match.h"
#include "match/pitch/goal_door.h"
#include "match/player/property.h"
#include "match/player/questions.h"
#include "match/team/match_team.h"
#include "math/geometry2d.h"

bool inNiceDefenceArea(const Player& defender) {
    const Player* const man = defender.oppTeam->mainMarkedPlayer;
    if (!man || defender.ball->controlledPlayer() == man) return false;
    const XVector2 way = defender.position2D() - man->position2D();
    // Both distances are exclusive: at exactly 3 or 6 metres the answer is false. The angle is
    // taken at the attacker, so the defender has to stand on his goal side.
    return 3 < way.magnitude() && way.magnitude() < 6 && XVector2::Angle(way, man->team->GetAttackDir()) < 30 &&
           XIntMath::Abs(man->position2D().x - defender.team->GetBottomLine()) > 30;
}

bool otherCondition2SuperTransAndSuperStop(const Player& defender) {
    if (defender.type != PlayerType::Player || defender.team->isAttackingPre || !IamDF(defender)) return false;
    const XNumber attack = GetControllerFP(*defender.match).controllerFP.x;
    return XIntMath::Abs(attack - defender.team->OwnDoor->getCenter().x) < DefenceConfig::Singleton().dis_DFSurperStop;
}

// ---- meeting him ----

/// He loses speed when he has to turn first.
static XNumber fullSpeed(const Player& defender) {
    const Motion& motion = defender.motionEntity;
    const XNumber turn = XVector2::Angle(motion.playerRealVelocity.xz(),
                                         motion.pFreeMoveTempPoint.xz() - defender.position2D());
    const XNumber share = XIntMath::Interpolation(turn, 15, 90, 0.95_x, 0.8_x);
    return std::max(defender.property->manager_property.extension_Speed.sprintSpeed * share, 6.5_x);
}

/// How late he may come and still count as there: the less, the farther he has to go.
static XNumber tolerance(const Player& defender, XVector2 from) {
    // After a change of the marked attacker the last move target belonged to another run, so no
    // lateness is granted.
    if (defender.oppTeam->mainMarkedPlayer != defender.oppTeam->pLastMainMaker) return 0;
    const XNumber last = XVector2::Distance(defender.motionEntity.pMoveTargetPointLast.xz(), from);
    return last <= 2 ? 2 : last <= 6 ? 1 : XNumber::half;
}

std::optional<XVector2> GetDefenceMeetPoint(const Player& defender, XVector2 from, XVector2 way, XNumber speed,
                                            XNumber delay) {
    constexpr XNumber farthest = 20;
    const XVector2 toHim = defender.position2D() - from;
    const XNumber own = fullSpeed(defender), ahead = XVector2::Dot(toHim, way);
    // After t seconds on his way the attacker is as far from the defender as that one has run: a quadratic equation.
    const XNumber faster = speed * speed - own * own, middle = speed * ahead + own * own * delay;
    XNumber root = middle * middle - faster * (toHim.sqrMagnitude() - own * own * delay * delay);
    // Rounding can push a run that just touches below zero, so small negatives count as zero.
    if (root < -0.03_x) return {};
    root = XIntMath::Sqrt(std::max(root, XNumber::zero));
    const XNumber late = tolerance(defender, from);
    const auto time = [&](XNumber sum) {
        const XNumber solved = sum / faster;
        return -late <= solved && solved <= 0 ? XNumber::zero : solved;
    };
    const XNumber one = time(middle + root), other = time(middle - root);
    // Two negative times mean that the meeting lies in the past: he can only run after him, hence
    // the farthest point.
    if (one < 0 && other < 0) return from + way * farthest;
    // With one time negative, the maximum picks the usable one.
    const XNumber soonest = one >= 0 && other >= 0 ? std::min(one, other) : std::max(one, other);
    return from + way * std::min(farthest, speed * soonest);
}

std::optional<XVector2> GetDefenceMeetPoint(const Player& defender, const Player& attacker, XVector2 from, XVector2 way) {
    const Football& ball = *defender.ball;
    // His heading is combined with the speed he is aiming for, not the one he has reached; a run
    // away from `way` counts as speed 0.
    const XVector2 velocity = attacker.motionEntity.playerRealVelocity.xz().normalized() * attacker.pTargetMoveSpeed();
    const XNumber delay = ball.lastKickIsPass()
                              ? ball.GetBallRunTimeByDistance(XVector2::Distance(
                                    ball.position2D(), GodValidDefence::getAttackGetBallPoint(*defender.match)))
                              : 0;
    return GetDefenceMeetPoint(defender, from, way, std::max(XNumber::zero, XVector2::Dot(velocity, way)), delay);
}

bool IsOpponentPlayerInArea(XVector2 start, XVector2 end, const StripArea& area, const std::vector<Player*>& opponents) {
    const XVector2 way = (end - start).normalized(), right = way.rotate(90);
    return std::ranges::any_of(opponents, [&](const Player* opponent) {
        const XVector2 place = opponent->position2D() - start;
        const XNumber aside = XVector2::Dot(place, right), ahead = XVector2::Dot(place, way);
        return area.rightMin <= aside && aside <= area.rightMax && area.aheadMin <= ahead && ahead <= area.aheadMax;
    });
}
