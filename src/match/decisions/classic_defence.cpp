/*
 * Finds the point at which a defender meets the marked attacker by letting both run and looking
 * for where they arrive together. GetDefencePointClassic is the way in: it takes the controller's
 * fp and the attack direction there, picks the defender's speed and hands both to
 * GetLinePosDistanceLimit, which has GetLinePos work out the point and then limits its jump. The
 * point, its direction, the time of the frame and the last attacker's ID stay on the player, so a
 * second call in the same frame reads the stored answer.
 */
#include "match/decisions/classic_defence.h"

#include "match/ball/football.h"
#include "match/ball/possession.h"
#include "match/decisions/targets.h"
#include "match/game_match.h"
#include "match/player/property.h"
#include "match/rules/meeting.h"
#include "match/team/match_team.h"
#include "match/touches/contacts.h"

namespace {

/// Seconds for which the attacker still waits for the ball, less those that the defender needs to get free.
XNumber headStart(const Player& owner, const Player& attacker, const Football& ball, XVector2 fp, bool waitsForBall) {
    const bool ballComes = !isAtFeet(ball) && attacker.WhetherGetBall != WhetherGetBall::NotGetBall &&
                           owner.match->GameStateType() == MatchStateEnum::eRunning;
    const XNumber wait =
        waitsForBall || ballComes ? ball.GetBallRunTimeByDistance(XVector2::Distance(ball.position2D(), fp)) : 0;
    // Both a heavy stagger and a running action tie the defender down until the animation ends.
    // With a wait of 1.2 s and an animation of 0.8 s now at 0.3 s, 0.7 s remain; without any wait
    // the result is -0.5, a head start for the attacker.
    const bool staggers = CollisionDataModule::Instance().CheckCollisonHash(owner.animation.hash) &&
                          owner.motionEntity.collisionInfo.forceSize == ForceSize::Big;
    return staggers || owner.getCurA3dCfg() ? wait - (owner.animation.length - owner.animation.time) : wait;
}

}  // namespace

XVector2 GetLinePos(const Player& owner, const Player& attacker, XNumber ownSpeed, XVector2 referDir, XVector2 fp,
                    bool waitsForBall) {
    const XNumber speed = speedOnWay(attacker.motionEntity.recordVelocity, referDir, owner.position2D() - fp,
                                     owner.ball->isPassKickBall());
    return Meeting{.start = fp, .way = referDir,
                   .speed = std::min(speed, attacker.property->manager_property.extension_Speed.sprintSpeed),
                   .delay = headStart(owner, attacker, *owner.ball, fp, waitsForBall)}
        .with(owner.position2D(), ownSpeed);
}

XNumber GetMSpeed(const Player& owner) {
    const XVector2 way = owner.motionEntity.pFreeMoveTempPoint.xz() - owner.position2D();
    const XNumber turn = XVector2::Angle(owner.motionEntity.playerRealVelocity.xz(), way);
    // Up to 15 degrees costs nothing, 90 degrees halves the speed: 8 m/s becomes 4, which the
    // clamp lifts to 5.5.
    return XIntMath::Clamp(
        owner.motionEntity.playerRealVelocity.magnitude() * XIntMath::Interpolation(turn, 15, 90, 1, 0.5_x), 5.5_x,
        owner.property->manager_property.extension_Speed.sprintSpeed);
}

/// While the ball runs straight, the point does not jump.
static XVector2 GetLinePosDistanceLimit(Player& owner, Player& attacker, XNumber ownSpeed, XVector2 referDir,
                                        XVector2 fp) {
    const Football& ball = *owner.ball;
    const XVector2 point = GetLinePos(owner, attacker, ownSpeed, referDir, fp);
    // The exchange stores the new ID while comparing the old one, so a change of attacker frees
    // the point to jump once.
    const bool isSameAttacker = std::exchange(owner.attackerLast_defencePointClassic, attacker.ID) == attacker.ID;
    const bool runsStraight = XVector2::Angle(ball.curVelDirectionH, ball.GetVelocityFakeNor().xz()) <= 30;
    return withoutJump(point, fp, referDir, owner.disOld_defencePointClassic, isSameAttacker && runsStraight);
}

XVector2 GetDefencePointClassic(Player& player) {
    const XNumber now = player.match->realTimePassed;
    Player* const attacker = player.oppTeam->mainMarkedPlayer;
    // This test comes before the cache, so a stored point is not returned once the marked attacker
    // is gone.
    if (!attacker) return {};
    if (player.cacheTime_defencePointClassic == now) return player.defencePointClassic;
    player.cacheTime_defencePointClassic = now;
    const XVector2 fp = GetControllerFP(*player.match).controllerFP;
    const Football& ball = *player.ball;
    XNumber speed = player.property->manager_property.extension_Speed.sprintSpeed;
    if (player.team->GetControllPlayer() == &player && !isAtFeet(ball))
        speed = XIntMath::Max(player.motionEntity.playerRealVelocity.magnitude(), 7);
    player.defenceDirClassic = attacker->team->GetAttackDir(fp);
    return player.defencePointClassic = GetLinePosDistanceLimit(player, *attacker, speed, player.defenceDirClassic, fp);
}
