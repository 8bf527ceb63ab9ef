#include "match/decisions/classic_defence.h"

#include "game/match/game_match.h"
#include "match/ball/football.h"
#include "match/decisions/targets.h"
#include "match/player/property.h"
#include "match/team/match_team.h"
#include "modules/contacts.h"

static constexpr XNumber never = 20;                   // metres: beyond that it makes no difference

/// Both are there at once when own² · (time)² = distance², a quadratic equation in the metres along the way. Its
/// coefficients are too large for a fixed-point number, so some are kept divided by powers of two.
XNumber calDistanceReach(XNumber away, XNumber own, XNumber speed, XNumber cosine, XNumber delay) {
    const XNumber a = own * own - speed * speed;
    const XNumber b = (2 * (own * own * delay * speed + away * cosine * (speed * speed))).NoZero();
    const XNumber c = (own * own * (delay * delay) - away * away) * (speed * speed) / 1024;
    if (a == 0) {
        const XNumber only = -c / b * 1024;
        return only >= 0 && only <= never ? only : never;
    }
    const XNumber discriminant = b / 4096 * b - c * a;
    if (discriminant < 0) return never;
    if (discriminant == 0) return XIntMath::Clamp(-b / (2 * a), 0, never);
    const XNumber root = XIntMath::Sqrt(discriminant) * 64;
    const XNumber first = (-b - root) / (2 * a), second = (-b + root) / (2 * a);
    if (first > 0 && second > 0) return first > never && second > never ? second : std::min(first, second);
    if (first < 0 && second < 0) return (a <= 0) != (c <= 0) ? 0 : never;
    return first > never || second > never ? never : std::max(first, second);
}

namespace {

/// How fast the attacker is expected to come along his way.
XNumber speedOnWay(const Player& attacker, const Football& ball, XVector2 way, XVector2 fromStart) {
    const XVector2 velocity = attacker.motionEntity.recordVelocity;
    XNumber speed;
    if (ball.isPassKickBall()) {
        speed = 3 * XIntMath::Cos(velocity.magnitude() > 3 ? XVector2::Angle(velocity, way) : 0);
    } else {
        const XNumber near = XIntMath::Interpolation(XVector2::Angle(fromStart, way), 90, 150, 4, 2);
        speed = XIntMath::Max(XVector2::Dot(velocity, way), 0) +
                XIntMath::Interpolation(fromStart.magnitude(), near, 8, 0, 3);
    }
    return std::min(speed, attacker.property->manager_property.extension_Speed.sprintSpeed);
}

/// Seconds for which the attacker still waits for the ball, less those that the defender needs to get free.
XNumber headStart(const Player& owner, const Player& attacker, const Football& ball, XVector2 fp, bool waitsForBall) {
    const bool ballComes = !ball.CheckKickType(BallKickType::Dribble) && !ball.CheckKickType(BallKickType::StopBall) &&
                           attacker.WhetherGetBall != WhetherGetBall::NotGetBall &&
                           owner.match->GameStateType() == MatchStateEnum::eRunning;
    const XNumber wait =
        waitsForBall || ballComes ? ball.GetBallRunTimeByDistance(XVector2::Distance(ball.position2D(), fp)) : 0;
    const bool staggers = CollisionDataModule::Instance().CheckCollisonHash(owner.animation.hash) &&
                          owner.motionEntity.collisionInfo.forceSize == ForceSize::Big;
    return staggers || owner.getCurA3dCfg() ? wait - (owner.animation.length - owner.animation.time) : wait;
}

}  // namespace

XVector2 GetLinePos(const Player& owner, const Player& attacker, XNumber ownSpeed, XVector2 referDir, XVector2 fp,
                    bool waitsForBall) {
    const XVector2 way = owner.position2D() - fp;
    const XNumber away = way.magnitude();
    const XNumber speed = speedOnWay(attacker, *owner.ball, referDir, way);
    const XNumber delay = headStart(owner, attacker, *owner.ball, fp, waitsForBall);
    if (away / ownSpeed < delay || speed == 0) return fp;

    const XNumber lengths = (way.x * way.x + way.y * way.y) * (referDir.x * referDir.x + referDir.y * referDir.y);
    const XNumber cosine = (way.x * referDir.x + way.y * referDir.y) / XIntMath::Sqrt(lengths).NoZero();
    const auto reach = [&](XNumber own) { return calDistanceReach(away, own, speed, cosine, delay); };
    // Near equal speeds the equation jumps, so there the answer is blended.
    const XNumber faster = ownSpeed - speed, edge = faster >= 0 ? 1.5_x : -1.5_x;
    const bool isNearlyEqual = XIntMath::Abs(faster) <= 1.5_x;
    const XNumber distance =
        isNearlyEqual ? XIntMath::Lerp(reach(speed), reach(speed + edge), faster / edge) : reach(ownSpeed);
    return fp + referDir.normalized() * distance;
}

XNumber GetMSpeed(const Player& owner) {
    const XVector2 way = owner.motionEntity.pFreeMoveTempPoint.xz() - owner.position2D();
    const XNumber turn = XVector2::Angle(owner.motionEntity.playerRealVelocity.xz(), way);
    return XIntMath::Clamp(
        owner.motionEntity.playerRealVelocity.magnitude() * XIntMath::Interpolation(turn, 15, 90, 1, 0.5_x), 5.5_x,
        owner.property->manager_property.extension_Speed.sprintSpeed);
}

/// While the ball runs straight, the point does not jump.
static XVector2 GetLinePosDistanceLimit(Player& owner, Player& attacker, XNumber ownSpeed, XVector2 referDir,
                                        XVector2 fp) {
    XVector2 point = GetLinePos(owner, attacker, ownSpeed, referDir, fp);
    XNumber& last = owner.disOld_defencePointClassic;
    const XNumber distance = XVector2::Distance(point, fp);
    if (owner.attackerLast_defencePointClassic != attacker.ID) {
        owner.attackerLast_defencePointClassic = attacker.ID;
    } else {
        const Football& ball = *owner.ball;
        const bool runsStraight = XVector2::Angle(ball.curVelDirectionH, ball.GetVelocityFakeNor().xz()) <= 30;
        if (runsStraight && XIntMath::Abs(distance - last) > 3)
            point = fp + referDir * (last > distance ? last - 3 : last + 3);
    }
    last = XVector2::Distance(point, fp);
    return point;
}

XVector2 GetDefencePointClassic(Player& player) {
    const XNumber now = player.match->realTimePassed;
    Player* const attacker = player.oppTeam->mainMarkedPlayer;
    if (!attacker) return {};
    if (player.cacheTime_defencePointClassic == now) return player.defencePointClassic;
    player.cacheTime_defencePointClassic = now;
    const XVector2 fp = GetControllerFP(*player.match).controllerFP;
    const Football& ball = *player.ball;
    XNumber speed = player.property->manager_property.extension_Speed.sprintSpeed;
    if (player.team->GetControllPlayer() == &player && !ball.CheckKickType(BallKickType::Dribble) &&
        !ball.CheckKickType(BallKickType::StopBall))
        speed = XIntMath::Max(player.motionEntity.playerRealVelocity.magnitude(), 7);
    player.defenceDirClassic = attacker->team->GetAttackDir(fp);
    return player.defencePointClassic = GetLinePosDistanceLimit(player, *attacker, speed, player.defenceDirClassic, fp);
}
