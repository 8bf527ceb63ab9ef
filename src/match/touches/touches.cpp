#include "match/touches/touches.h"

#include "config/settings/constants.h"
#include "config/settings/dribbling.h"
#include "config/settings/match.h"
#include "config/tables/contact.h"
#include "core/log.h"
#include "match/ball/flight_segment.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/ground_data.h"
#include "match/player/body.h"
#include "match/player/player.h"
#include "match/player/practice.h"
#include "match/player/users_man.h"
#include "match/team/match_team.h"
#include "match/touches/touch_fit.h"

/// How far the ball lies from where the movement itself has it, to the right of him and ahead.
static XVector3 besideMovement(const Area3DResult& found) {
    const Area3DDataConfigItem& touch = *found.conf;
    const auto off = [](XNumber min, XNumber max, XNumber share, XNumber middle, XNumber shown) {
        return XIntMath::Lerp(min, max, share) - middle - shown * (2 * share - 1);
    };
    return {off(touch.x_min, touch.x_max, found.XParam, touch.x_comfortable, touch.touchFoot2ball.x), 0,
            off(touch.z_min, touch.z_max, found.ZParam, touch.z_comfortable, touch.touchFoot2ball.z)};
}

void saveKickCount(Player& player, const Area3DResult& touch) {
    Motion& motion = player.motionEntity;
    const Football& ball = *player.ball;
    player.LastArea3DRes = touch;
    motion.kickMotionOffset = {};
    motion.kickBallCount = ball.kickedCount;
    motion.kickBallPathType = touch.ballPathType;
    if (!touch.conf) return XLogger::LogError("触球动作必须要传入盒子参数");
    player.lastAred3DResPrejudgeTime = touch.conf->preJudgeTime + player.match->realTimePassed;

    const XNumber time = touch.extraTime + touch.conf->preJudgeTime;
    motion.kickBallPos = touch.ballPathType == BallPathType::Old    ? ball.GetPredictPos_last(time)
                         : touch.ballPathType == BallPathType::Fake ? ball.GetPredictPos_fake(time)
                                                                    : ball.GetPredictPos(time);
    // His foot reaches up for a ball that bounces, if the touch is one on the ground.
    constexpr XNumber onTheGround = 0.12_x;
    const bool bounces = touch.conf->y_min == 0 && motion.kickBallPos.y > onTheGround;
    motion.kickBallFootOffset = besideMovement(touch).rotate(player.Yaw + touch.cheatAngle) * player.Scale;
    if (bounces) motion.kickBallFootOffset.y = motion.kickBallPos.y - onTheGround;
}

/// A goalkeeper goes down for a dribbler's ball with both arms, and has it though its next touch comes first.
XNumber touchReach(const Player& player) {
    const bool isAtHisFeet = player.motionEntity.catchType != CatchType::None && player.ball->CheckKickType(BallKickType::Dribble);
    return isAtHisFeet ? 0.6_x : isPrompt(player) ? 0.4_x : ConstConfig::Singleton().MaxTouchBallDistance;
}

void followBumpedBall(Player& player) {
    Motion& motion = player.motionEntity;
    const Football& ball = *player.ball;
    // What a user's man has just headed on is no bump: who was about to take it comes too late.
    const Player* const kicker = ball.pLastKickPlayer();
    const bool isHeadedOn = !player.IsManualControll() && ball.lastKickData.lastKickTypeIsHeadKick && kicker && kicker->team != player.team;
    if (!isPrompt(player) || isHeadedOn || motion.kickBallCount == ball.kickedCount || motion.kickBallPathType != BallPathType::Normal) return;
    const Area3DDataConfigItem* const touch = player.getCurA3dCfg();
    const XNumber left = touch && touch->isForBall() ? touch->preJudgeTime - player.CurMotionTime() + player.patchTime : 0;
    if (left <= 0) return;
    const XVector3 place = ball.GetPredictPos(left), way = place - motion.kickBallPos;
    // The foot that swings at a kick gets to all that his leg reaches. It need not start anew.
    constexpr XNumber leg = 0.7_x;                     // metres
    const bool isInReach = touch->isKick() && kicksAtOnce(player) && motion.pos_timeKick && place.y < body::knee &&
                           XVector2::Distance(place.xz(), *motion.pos_timeKick) < leg;
    if (way.magnitude() > touchReach(player) && !isInReach) return;
    motion.kickBallPos = place;
    motion.kickBallFootOffset += way;
    motion.kickBallCount = ball.kickedCount;
}

void excuteArea3dRes(Player& player, const Area3DResult& touch) {
    Football& ball = *player.ball;
    ball.cheatOffset(touch.ballFix, touch.extraTime + touch.conf->preJudgeTime);
    saveKickCount(player, touch);
    player.MotionRevise_DelayRotate(touch.cheatAngle, touch.conf->preJudgeTime);
    player.MotionRevise_AssignPatchTime(touch.extraTime);
    player.setParameter(Player::pAnim_Offset_X, touch.XParam);
    player.setParameter(Player::pAnim_Offset_Y, touch.YParam);
    player.setParameter(Player::pAnim_Offset_Z, touch.ZParam);
    player.setParameter(Player::pAnim_Dribble_X, touch.XParam);
    player.setParameter(Player::pAnim_Dribble_Y, touch.ZParam);
    Motion& motion = player.motionEntity;
    motion.angle_execute_dir = ball.curVelocity.magnitude() >= 1 ? ball.curVelDirectionH : player.Forward2D;
    motion.forward_execute_kick = player.Forward2D;
    for (MatchTeam* team : {player.oppTeam, player.team}) team->PassTimeDefenceController = team->GetControllPlayer();
}

// ---- the kick ----

void kickBall(Player& kicker, XVector3 velocity, XNumber deltaTime, const KickWish& wish) {
    Football& ball = *kicker.ball;
    ball.Kick(&kicker, ball.GetPredictPos(deltaTime), velocity, deltaTime, wish);
}

namespace {

struct Sideways {
    XVector3 place, right;                             ///< where his touch will have led him
};
Sideways afterTouch(Player& kicker) {
    const auto [place, yaw] = kicker.MotionPredict_PosAndYawAtEndTime();
    return {place, XVector3::createRightByYaw(yaw)};
}

/// Shifts the ball's way sideways, so that at a time it lies abreast of a place.
void bringAbreast(Football& ball, XVector3 place, XVector3 right, XNumber time) {
    ball.cheatKick(time, right * XVector3::Dot(place - ball.GetPredictPos(time), right));
}

/// Towards a line that is near, a user's man takes the ball so softly that it stays in play. Only into their goal may it go.
XVector3 keepInPlay(const Player& man, XVector3 velocity) {
    if (!isSteeredInPlay(man)) return velocity;
    const GroundData& pitch = *man.match->groundData;
    const XVector3 ball = man.ball->position;
    const auto soften = [](XNumber& speed, XNumber place, XNumber line) {
        const XNumber most = std::max(0.2_x, line - XIntMath::Abs(place)) * 2;     // a rolling ball stops within that way
        speed = place > 0 ? std::min(speed, most) : std::max(speed, -most);
    };
    soften(velocity.z, ball.z, pitch.height / 2);
    const bool isBeforeGoal = ball.x * man.oppTeam->OwnDoor->getCenter().x > 0 && XIntMath::Abs(ball.z) < 5;
    if (!isBeforeGoal) soften(velocity.x, ball.x, pitch.width / 2);
    return velocity;
}

}  // namespace

void kickBallCheatRight(Player& kicker, XNumber deltaTime, XVector3 kickDir, XNumber kickSpeed, const KickWish& wish) {
    Football& ball = *kicker.ball;
    const XVector3 from = ball.GetPredictPos(deltaTime);
    kickBall(kicker, kickDir * kickSpeed, deltaTime, wish);
    const Player* const opponent = kicker.oppTeam->GetControllPlayer();
    const bool isPressed = opponent && opponent->Goal() == XGoalHeadTypeEnum::Top_Run2Shove;
    if (kicker.isInShoveEvent() || isPressed || kickSpeed <= 2) return;

    const auto [place, right] = afterTouch(kicker);
    const int foot = kicker.usedFoot == FeetStatus::Right ? 1 : -1;
    if (DribbleConfig::Singleton().UseRightCheat) {
        // After a user's trick it leaves on the way that he has drawn, and is led before that foot more gently.
        const bool isDrawn = kicker.IsManualControll() && kicker.isInActionGoal(XGoalTypeEnum::DribbleGesture);
        return bringAbreast(ball, place + right * foot * 0.15_x, right, 2 / XIntMath::Max(isDrawn ? 6 : 10, kickSpeed));
    }
    if (dribbleTraining(kicker)) return;               // the touch is judged by where the ball goes
    // Only as far as the ball may be turned aside.
    const XNumber time = 2 / XIntMath::Max(6, kickSpeed);
    const XNumber limit = XIntMath::Tan(ConstConfig::Singleton().dribbleAngleBallMove) *
                          XVector3::DistanceXZ(from, ball.GetPredictPos(time));
    const XNumber beside = XVector3::Dot(place + right * foot * 0.05_x - from, right);
    ball.cheatKick(time, right * XIntMath::Clamp(beside, -limit, limit));
}

void kickBallCheatRightStop(Player& kicker, XNumber deltaTime, XVector3 kickDir, XNumber kickSpeed, bool preferred_foot,
                            const KickWish& wish) {
    Football& ball = *kicker.ball;
    XVector3 velocity = kickDir * kickSpeed;
    const bool kicksNext = kicksAtOnce(kicker);        // it goes on before his feet, as he does
    if (kicksNext) {                                   // off his chest he sends it down to them: by itself it would fall for half a second
        constexpr int down = 3;                        // m/s
        velocity = kicker.motionEntity.recordVelocity.x0z() + XVector3::up * (ball.position.y > body::thigh ? -down : velocity.y);
    }
    const XVector3 inPlay = keepInPlay(kicker, velocity);
    kickBall(kicker, inPlay, deltaTime, wish);
    if (inPlay != velocity || kicksNext || !preferred_foot || kickSpeed <= 2) return;
    const auto [place, right] = afterTouch(kicker);
    bringAbreast(ball, place, right, 2 / XIntMath::Max(10, kickSpeed));
}

// ---- asking for the ball ----

void RequestGetBallControllAuthority(Player& player) {
    const Football& ball = *player.ball;
    const PredictEquation* const flight = ball.GetPredictEquation(0);
    const XNumber highest = MatchCommonConfig::Singleton().requestGetBallControllAuthority_BallHeight;
    const bool isOutOfReach = flight && flight->isHigh && (ball.curVelocity.y > 0 || ball.position.y > highest);
    if (player.hipsHeight() >= 0.6_x && !isOutOfReach) player.match->RequestGetBallControllAuthority(player);
}

bool needCancelKick(const Player& owner, XGoalHeadTypeEnum goal) {
    if (!owner.team) return false;
    const Area3DDataConfigItem* const touch = owner.getCurA3dCfg();
    if (goal != XGoalHeadTypeEnum::Top_GetBall || !touch) {
        const bool isSteered = owner.team->GetControllPlayer() == &owner;
        if (isSteered ? owner.team->isAttackingPre : owner.team->isAttacking) return false;
    }
    if (!touch || touch->anim_type == TouchType::Unblocked || touch->touchFoot == 0) return false;
    if (isSteeredInPlay(owner)) return false;          // he would give it up and begin it anew in turns, as long as somebody is beside him

    // His leg sweeps a disc a quarter of the way to the ball, and from there a cone that closes at the ball.
    const XVector2 kick = owner.motionEntity.kickBallPos.xz(), from = owner.position2D();
    const XNumber radius = XVector2::Distance(kick, from) / 4;
    const XVector2 ahead = (kick - from).normalized(), aside(ahead.y, -ahead.x), centre = from + ahead * radius;
    const XVector3 quarterTurn =
        XQuaternion::AngleAxis(90, XVector3::up) * XVector3(kick.x - centre.x, 0, kick.y - centre.y);
    const XVector2 rim = centre + quarterTurn.xz().normalized() * radius;
    const XNumber halfCone = XVector2::Angle(rim - kick, centre - kick);
    const bool isBeforeRelease = owner.CurMotionTime() < touch->preJudgeTimeOut;
    for (const Player* opponent : owner.oppTeam->playerList) {
        const XVector2 place = opponent->position2D(), way = place - centre;
        if (touch->danger && isBeforeRelease && XVector2::Distance(place, kick) <= 0.3_x) return true;
        if (way.magnitude() <= radius) return true;
        const XNumber along = XVector2::Dot(way, ahead), beside = XVector2::Dot(way, aside);
        if (along < 0 || along > radius * 3 || beside > radius || beside < -radius) continue;
        if (XVector2::Angle(place - kick, centre - kick) < halfCone) return true;
    }
    return false;
}

bool couldNotTouchBall(const Player& owner) {
    const auto isFar = [&](XVector3 ball) { return XVector2::Distance(ball.xz(), owner.position2D()) > 5; };
    return (isFar(owner.ball->position) && isFar(owner.ball->positionAfter333ms)) ||
           needCancelKick(owner, owner.executionCom.expectGoalType);
}

bool IsBlockedWithBall(const Player& owner) {
    const XVector3 toBall = owner.ball->positionAfter200ms - owner.position();
    const XVector3 ahead = toBall.normalized(), aside = XVector3::Cross(ahead, XVector3::up);
    const XNumber distance = toBall.xz().magnitude();
    for (const Player* opponent : owner.oppTeam->playerList) {
        const XVector3 way = opponent->positionAfter200ms - owner.position();
        const XNumber along = XVector3::Dot(way, ahead);
        if (0 <= along && along <= distance && XIntMath::Abs(XVector3::Dot(way, aside)) <= 1) return true;
    }
    return false;
}
