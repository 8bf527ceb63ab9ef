/*
 * Tests the ball's way in this frame against footballers' limbs and turns a hit into a bounce,
 * which is booked as a kick. handleCapsules chooses whose bodies count, handleCapsule drops those
 * whose touch, action or intent lets the ball by, findContact takes the first limb that meets
 * accepts, and bounce works out direction and speed from it. closesWay and IsStopLegCapsule bend
 * these rules: one gives legs a longer reach, the other takes them out. A bounce changes the
 * shared ball and clears match.authorityController, so whoever is tested later in the same frame
 * finds the changed ball.
 */
#include "match/ball/body_contacts.h"

#include "config/settings/ball.h"
#include "config/settings/constants.h"
#include "config/settings/match.h"
#include "config/settings/receiving.h"
#include "config/settings/switches.h"
#include "match/ball/flight_segment.h"
#include "match/ball/football.h"
#include "match/ball/possession.h"
#include "match/decisions/get_ball.h"
#include "match/decisions/set_off.h"
#include "match/game_match.h"
#include "match/goals/in_stride.h"
#include "match/narrator.h"
#include "match/pitch/regions.h"
#include "match/player/limbs.h"
#include "match/player/questions.h"
#include "match/player/users_man.h"
#include "match/team/match_team.h"
#include "match/touches/contacts.h"
#include "match/touches/touches.h"

using enum BallKickType;

namespace {

/// Where the ball meets a limb within this frame.
struct Contact {
    // Null means no contact, and then cross means nothing, since tries that failed may have
    // written to it. Otherwise it points into the table of BodyCapsuleModule.
    const BodyCapsuleConfigItem* limb = nullptr;
    XCapsule3D::CrossData cross;
};

bool seesBall(const Player& player) {
    return XVector2::Angle(player.Forward2D, player.ball->position2D() - player.position2D()) <= 120;
}

/// It may come to him and go past within this frame.
bool sawBall(const Player& player) {
    return XVector2::Angle(player.Forward2D, player.ball->lastPosition.xz() - player.motionEntity.playerLastPosition.xz()) <= 120;
}

bool isLeg(int bone) {
    using enum QAVBoneType;
    const auto type = QAVBoneType(bone);
    return type == LeftLeg || type == LeftFoot || type == RightLeg || type == RightFoot;
}

/// `moved`: the way of his whole body in this frame.
bool meets(const Limb& limb, const Football& ball, XVector3 moved, XCapsule3D::CrossData& cross) {
    const XVector3 from = ball.lastPosition - moved;   // as one sees it who stands still
    const XNumber reach = XVector3::Distance(limb.now.Point01, limb.now.Point02) + limb.now.Radius;
    if (XVector3::Distance((from + ball.position) / 2, Limb::middle(limb.now)) > reach) return false;
    if (!limb.now.cross(from, ball.position, cross)) return false;
    if (ball.lastPosition == ball.position) return true;
    for (int part = 1, parts = Limb::parts(); part <= parts; ++part) {
        const XNumber share = XNumber(part) / parts;
        // The window of one frame slides on with the pose. With the ball at 0, 1 and 2 m in the
        // last three frames, a share of one half tests the way from 0.5 to 1.5 m. The first window
        // that meets overwrites cross, so the caller gets the data of that one.
        const XVector3 start = XVector3::Lerp(ball.lastlastPosition, ball.lastPosition, share);
        const XVector3 end = XVector3::Lerp(ball.lastPosition, ball.position, share);
        if (limb.at(share).cross(start, end, cross)) return true;
    }
    return false;
}

/// The first limb of the table that it meets.
Contact findContact(const Player& player) {
    const auto& module = BodyCapsuleModule::Instance();
    const auto* const box = player.IsGk() ? player.team->GetRegion(GroundDataConfig::RegionData::PenaltyAreaBig) : nullptr;
    const bool saves = box && box->CheckIn(player.position2D()) &&
                       module.isGKCheckArmCapusleAnim(player.rootAniCtrl->pCurAnimationHash());
    const bool passesLegs = IsStopLegCapsule(player);
    const XVector3 moved = player.position() - player.motionEntity.playerLastPosition;
    // Both frames count, since a ball that was before him may lie behind him by now. The longer
    // reach goes to legs alone.
    const XNumber legReach = closesWay(player) && (seesBall(player) || sawBall(player)) ? 0.3_x : 0;          // metres
    Contact contact;
    for (const BodyCapsuleConfigItem& row : module.pCapsules) {
        if (row.onlyGK && !saves) continue;
        const bool isOfLeg = isLeg(row.node01) || isLeg(row.node02);
        if (passesLegs && isOfLeg) continue;
        // meets treats the ball as a point, so its radius is handed to the limb.
        const Limb limb(player, row, ConstConfig::Singleton().BallRadius + (isOfLeg ? legReach : 0));
        if (!meets(limb, *player.ball, moved, contact.cross)) continue;
        contact.limb = &row;
        break;
    }
    return contact;
}

/// He sees it come, and not too fast.
bool isDeliberate(const Player& player) {
    if (player.Goal() == XGoalHeadTypeEnum::Top_InterceptBall_Normal) return true;
    const Football& ball = *player.ball;
    return ball.curVelocity.magnitude() <= 18 && seesBall(player);
}

/// It only rolls along with him.
bool conditionDoNotNeedCapsuleKick(XVector3 ball, XVector3 limb, const Player& player) {
    using enum XGoalTypeEnum;
    const MatchCommonConfig& config = MatchCommonConfig::Singleton();
    // Only the signs of x are compared. If either x is 0, the ways do not count as the same and
    // the ball bounces.
    const bool sameWay = (ball.x > 0 && limb.x > 0) || (ball.x < 0 && limb.x < 0);
    return sameWay && (ball - limb).magnitude() < config.doNotNeedCapsuleSpeedLimt &&
           ball.magnitude() > config.doNotNeedCapsuleBallSpeedLimit &&
           (player.isInActionGoal(FreeMoveIdle) || player.isInActionGoal(FreeMoveTransMoves) ||
            player.isInActionGoal(FreeMoveMulti) || player.isInActionGoal(FreeMoveStop));
}

/// How fast it leaves a body. The harder it hits, the more is lost.
XNumber GetCapsuleKickVel(XVector3 limb, XVector3 ball) {
    // The speed of the two against each other counts, so running into a resting ball moves it too.
    // Between 16 and 32 the share falls evenly from 0.6 to 0.3: at 24 it is 0.45, which gives
    // 10.8. Both 16 and 32 give 9.6, and the three formulas join without a jump.
    const XNumber speed = (limb - ball).magnitude();
    if (speed <= 16) return speed * 0.6_x;
    if (speed >= 32) return speed * 0.3_x;
    return speed * (0.6_x - (speed - 16) / 16 * 0.3_x);
}

void onCapsuleKickBall(Player& player) {
    GameMatch& match = *player.match;
    const Football& ball = *match.ball;
    if (ball.curVelocity.magnitude() > 6) match.playSound3D(9, ball.position);
    match.requestDropAuthorityControll = true;
    const bool isSave = player.isInActionGoal(XGoalTypeEnum::GoalKeeper_CatchingBall);
    match.narrator->Focus(isSave ? NarratorEvent::GKCatchCapsule : NarratorEvent::CapsuleKickBall, &player);
    player.lookAtBall();
    for (const MatchTeam* team : {match.TeamA.get(), match.TeamB.get()})
        if (Player* const steered = team->GetControllPlayer()) steered->lookAtBall();
}

void bounce(Player& player, const Contact& contact) {
    Football& ball = *player.ball;
    const BodyCapsuleConfigItem& limb = *contact.limb;
    const bool meant = isDeliberate(player);
    const XNumber time = SyncSetting::interval * contact.cross.CrossLerp;
    const XVector3 before = ball.GetPredictVelocity(time), way = before.normalized(), normal = contact.cross.CrossNormal;
    // In a head-on hit way and normal point against each other and the product is -1. A graze of
    // -0.1 is taken as -0.3, so that the ball still turns clearly away from the limb.
    const XNumber depth = XIntMath::Min(XVector3::Dot(way, normal), -0.3_x);
    const XNumber share = meant ? limb.deliberateAngle : limb.undeliberateAngle;
    // A share of 1 mirrors the way at the surface, one half lets it run along the surface, and 0
    // leaves it as it was.
    const XVector3 out = (way - normal * (2 * depth * share)).normalized();
    const XVector3 body = Limb(player, limb).velocity();
    const XNumber speed = GetCapsuleKickVel(body, before) * (meant ? limb.deliberateSpeed : limb.undeliberateSpeed);
    // Has to come before the first change to ball or match, so that a ball which rolls along stays
    // untouched.
    if (conditionDoNotNeedCapsuleKick(before, body, player)) return;

    // Whose ball a tackle has stopped does not run on with it.
    Player* const dribbler = player.match->authorityController;
    // The dribbler has to be read before authorityController is cleared below. Max keeps an
    // unstable time that already reaches further than half a second from now.
    if (dribbler && dribbler->team != player.team && tacklesAtOnce(player))
        dribbler->unStableTime = XIntMath::Max(dribbler->unStableTime, player.match->realTimePassed + XNumber::half);
    const XVector3 from = ball.GetPredictPos(time);
    const XVector3 after = ball.ShortTimeKickBallCorrect(&player, out * speed, time, false);
    ball.Kick(&player, from, after, time, {.refreshKickType = false});
    ball.SetKickType(Capsule);
    ball.position = from;
    player.match->authorityController = nullptr;
    onCapsuleKickBall(player);
}

/// A user's man has struck it away from this opponent, who stands at his shoulder: it leaves from before the legs of that one.
bool isBehindKick(const Player& player) {
    constexpr XNumber near = 1.2_x, abreast = 0.25_x;  // metres
    const Football& ball = *player.ball;
    const Player* const kicker = ball.pLastKickPlayer();
    const bool isKick = ball.lastKickIsPass() || ball.CheckKickType(Shoot) || ball.CheckKickType(Clearance);
    if (!isKick || !kicker || kicker->camp == player.camp || !isSteeredInPlay(*kicker)) return false;
    // Measured from where the kick was struck, not from where the ball is now. An opponent 0.8 m
    // to the side and 0.1 m ahead is 0.81 m away and hardly in front, so the ball passes him; 0.8
    // m straight ahead he can block it.
    const XVector2 way = player.position2D() - ball.lastKickData.lastKickPos.xz();
    return way.magnitude() < near && XVector2::Dot(way, ball.lastKickData.lastKickVelocity.xz().normalized()) < abreast;
}

/// He lets a pass of his user through to the mate whom it is meant for.
bool isForMate(const Player& player) {
    const Football& ball = *player.ball;
    const Player *const kicker = ball.pLastKickPlayer(), *const steered = player.team->GetControllPlayer();
    return kicker && kicker->team == player.team && steered && isSteeredInPlay(*steered) && ball.lastKickIsPass() &&
           ball.lastKickParam.receiverID && ball.lastKickParam.receiverID != player.ID;
}

/// Play rests, and he has been put here since the last frame: he has not run into the ball as fast as that.
bool isPutHere(const Player& player) {
    constexpr int far = 2;                             // metres
    return XVector3::DistanceXZ(player.rootAniCtrl->getNodeWorldPosLast(QAVBoneType::Hips), player.motionEntity.playerLastPosition) > far;
}

/// His own touch is under way, so his body lets the ball be.
bool isTouching(const Player& player) {
    const Motion& motion = player.motionEntity;
    const Football& ball = *player.ball;
    const Area3DDataConfigItem* const touch = motion.pUseCapsule ? nullptr : player.getCurA3dCfg();
    if (!touch || motion.kickMotionOffset.magnitude() > touchReach(player)) return false;
    return touch->anim_type != TouchType::Miss &&
           (motion.kickBallCount == ball.kickedCount || ball.isKickedThisTime() || touch->anim_type == TouchType::Evade);
}

}  // namespace

bool closesWay(const Player& player) {
    constexpr XNumber slow = 8;                        // m/s
    if (!isPrompt(player) || player.IsGk()) return false;
    const Football& ball = *player.ball;
    const Player* const kicker = ball.pLastKickPlayer();
    const bool wantsIt = player.pInputInfo.pDefendDown || player.Goal() == XGoalHeadTypeEnum::Top_GetBall;
    // Measured from the ball's last place, so one that runs past him within this frame still
    // comes.
    const bool comes = XVector2::Dot(ball.curVelocity.xz(), player.position2D() - ball.lastPosition.xz()) > 0;
    if (!wantsIt || !comes || !kicker || kicker->camp == player.camp) return false;
    if (!isAtFeet(ball) && ball.curVelocity.magnitude() > slow) return true;
    // Where a dribbler and who tackles him run at each other, there is no time for more.
    return tacklesAtOnce(player) && (ball.curVelocity.xz() - player.motionEntity.recordVelocity).magnitude() > slow;
}

XVector3 footIntoWay(const Player& player) {
    constexpr XNumber low = 0.8_x, near = 1.2_x, stride = 0.4_x, before = 0.133_x;     // metres, seconds
    if (!closesWay(player) || !seesBall(player)) return {};
    const Football& ball = *player.ball;
    const XVector2 way = ball.position2D() - player.position2D();
    const XVector2 speed = ball.curVelocity.xz() - player.motionEntity.recordVelocity;
    // The lower limit for speed also keeps the division below away from 0.
    if (ball.position.y > low || way.magnitude() > 5 || speed.magnitude() < 1) return {};
    // The moment at which the two are closest if both keep their speed. A ball 1 m ahead and 0.3 m
    // to the side that comes at 10 m/s gives 10 / 100 = 0.1 s and passes at 0.3 m.
    const XNumber time = -XVector2::Dot(way, speed) / speed.sqrMagnitude();
    if (time < -SyncSetting::interval || time >= before) return {};
    const XVector2 past = way + speed * time;
    if (past.magnitude() > near) return {};
    // The foot goes out as the ball nears: 0.1 s before, the share is about 0.25, which puts it
    // some 0.07 m out for a ball that passes at 0.3 m. From the closest moment on the share is 1,
    // and the foot goes out to the ball's line, but no more than 0.4 m.
    const XNumber share = 1 - XIntMath::Max(time, 0) / before;
    return (past.normalized() * (XIntMath::Min(past.magnitude(), stride) * share)).x0z();
}

bool IsStopLegCapsule(const Player& player) {
    const Football& ball = *player.ball;
    const Player* const kicker = ball.pLastKickPlayer();
    if (!kicker || kicker->camp == player.camp) return false;
    const auto& kinds = GetBallConfig::Singleton().ballKickTypesDefWeaken;
    if (kinds && std::ranges::count(*kinds, ball.LastKickType()) == 0) return false;
    const auto& limits = FootballConfig::Singleton().disableLegCapsule;
    if (ball.position.y < limits.ballHighLimit) return false;
    if (ball.lastKickData.smartFlip) return true;
    if (player.getBallActive) return false;
    if (ball.lastKickData.aggravateRotate || ball.lastKickData.isPassFast) return true;
    const XVector2 run = player.motionEntity.realVelocity, way = ball.curVelocity.xz();
    if (way.magnitude() < limits.speedBallLimit || run.magnitude() < limits.speedPlayerLimit) return false;
    const XNumber angle = XVector2::Angle(run, way), limit = limits.anglePlayerAndBallLimit;
    // Across means away from both parallel ways: with a limit of 60, angles from 60 to 120 degrees
    // pass, while a ball along his run or against it can meet his legs.
    return limit <= angle && angle <= 180 - limit;
}

void handleCapsule(Player& player) {
    const Football& ball = *player.ball;
    if (player.motionEntity.pNoCapsuleTime > 0) {
        // Runs down only in frames in which he gets as far as this, so it stands still while
        // handleCapsules passes him over. The frame that uses it up is still free of contact.
        player.motionEntity.pNoCapsuleTime -= SyncSetting::interval;
        return;
    }
    if (XVector2::Distance(ball.position2D(), player.position2D()) > 2 || isPutHere(player) || isTouching(player)) return;
    // bounce kicks in the name of the man it hit, so the first test also keeps the ball from
    // bouncing off him again and again.
    if (ball.pLastKickPlayer() == &player || isTackled(player) || takesItDownInRun(player) || setsOff(player) || knocksOn(player) ||
        isBehindKick(player) || isForMate(player))
        return;
    if (player.isInActionGoal(XGoalTypeEnum::Avoid) || player.isInActionGoal(XGoalTypeEnum::AvoidBall)) return;
    if (player.Goal() == XGoalHeadTypeEnum::Top_GetBall && player.IsFreeMoveTypeGoal() && !closesWay(player)) return;
    const PredictEquation* const path = ball.GetPredictEquation(0);
    const bool isLofted = path && path->type == PredictEquation::Type::ThroughHigh;
    const bool isPass = ball.CheckKickType(Pass) || ball.CheckKickType(PassThrough);
    if (isPass && isLofted && !FuncSwitchConfig::Singleton().Toggle_RollBallStop) return;
    if (const Contact contact = findContact(player); contact.limb) bounce(player, contact);
}

void handleCapsules(GameMatch& match) {
    using enum MatchStateEnum;
    const MatchStateEnum state = match.GameStateType();
    if (match.ball->CheckKickType(Reset) || state == eMidfielderKickoff || state == eCatchingBall || state == Leave) return;
    // Read once: a bounce clears authorityController, but who counts as holder stays the same for
    // the rest of the loop, which goes on after a hit.
    const Player* const holder = match.authorityController;
    for (Player* player : match.playerList)
        if (!holder || holder->camp != player->camp || closesWay(*player)) handleCapsule(*player);
}
