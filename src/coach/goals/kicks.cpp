/*
 * Turns a player's decision to kick into motion of the ball. `kickAsWanted` picks the kind of kick
 * from `CurrentHeadGoalType`; the kick works out a velocity from the aim stored on the player,
 * hands it to `kickBall`, and only then records the receiver and the target point. Passes and
 * shots both ask for control of the ball to be dropped afterwards, while `playOnTo` does not. The
 * goal table at the end offers the kick while the ball is in reach, a timed wait, and the choice
 * of a man at kick-off.
 */
#include "coach/goals/kicks.h"

#include "coach/match/football.h"
#include "coach/match/game_match.h"
#include "coach/settings.h"
#include "coach/tables.h"
#include "coach/team/match_team.h"
#include "config/settings/ball.h"
#include "match/ball/lofted_kick.h"
#include "match/rules/shots.h"
#include "match/team/statistics.h"
#include "match/touches/passes.h"

void playSound(const CPlayer& host, int id) { host.match.audience.playSound2D(id); }

// Callers here kick first, so what is written describes the kick just made. The receiver may be an
// opponent: he becomes the ball's receiver too, but only a team-mate is entered for the pass
// record.
void sendTo(CPlayer& kicker, CPlayer& receiver, XVector2 place) {
    CFootball& ball = *kicker.match.ball;
    receiver.team->SetRecivePassPlayer(&kicker, &receiver);
    ball.SetReceiverID(receiver.ID);
    if (receiver.camp == kicker.camp) ball.SetReceiverID4PassRcvRecord(receiver.ID);
    ball.SetTargetPoint(place.x0z());
    ball.lastKickParam.stopBallPoint = place;
}

// Without a `passTarget` the ball still gets its destination, but no receiver is set here.
static void afterPassBall(CPlayer& host) {
    CFootball& ball = *host.match.ball;
    if (host.passTarget) {
        sendTo(host, *host.passTarget, host.passPosition);
    } else {
        ball.SetTargetPoint(host.passPosition.x0z());
        ball.lastKickParam.stopBallPoint = host.passPosition;
    }
    host.match.RequestDropBallControllAuthority();
    keepVelocity(host);
}

/// Along the ground, so that the ball arrives with this speed.
static XVector3 velocityTo(const CPlayer& host, XVector2 place, XNumber arriveSpeed) {
    return PassActionDataModule::Instance().GetPassThroughVelocity(host.match.ball->position, place, arriveSpeed, false);
}

static void passAlongGround(CPlayer& host, const CGoalConfig::PassArrivedSpeed& speeds) {
    // Measured from the ball, not from the kicker, because the ball's own run decides how fast it
    // should arrive. Passes and through balls differ only in the speed table handed in.
    const XNumber distance = XVector2::Distance(host.match.ball->position2D(), host.passPosition);
    kickBall(host, velocityTo(host, host.passPosition, speeds.getValue(distance)));
    afterPassBall(host);
}
void kickBallByPass(CPlayer& host) { passAlongGround(host, CGoalConfig::Singleton().passArrivedSpeeds); }
void kickBallByPassThrough(CPlayer& host) { passAlongGround(host, CGoalConfig::Singleton().passThroughArrivedSpeeds); }

void kickBallByPassHigh(CPlayer& host) {
    const XVector3 from = host.match.ball->position;
    // The speed is looked up by level distance and starting height, then turned towards
    // `passPosition`. `flight` goes to `kickBall` as a whole, next to its starting velocity `v`.
    const auto speed = PassActionDataModule::Instance().GetPassThroughHighSpeedData(
        XVector2::Distance(from.xz(), host.passPosition), from.y, BiographyPointType::None, 0);
    KickResult flight =
        GetPassThroughHighResult(PassActionDataModule::velocity(speed, from.ignoreY(), host.passPosition), from.y,
                                 FootballConfig::Singleton().passThroughHighAccelerate, speed.ax);
    kickBall(host, flight.v, &flight);
    afterPassBall(host);
}

void playOnTo(CPlayer& host, CPlayer& receiver, XNumber arriveSpeed, bool isKick) {
    // The aim is where the receiver stands now; his own running is not allowed for.
    const XVector2 place = receiver.position2D();
    kickBall(host, velocityTo(host, place, arriveSpeed), nullptr, isKick, isKick);
    keepVelocity(host);
    sendTo(host, receiver, place);
}

// ---- shots ----

static XVector3 shotVelocity(const CPlayer& host) {
    const CGoalConfig& config = CGoalConfig::Singleton();
    static const CoachShootSpeedConfigItem none{};
    const auto* const found = CCDataModule::Instance().getShootSpeedConfig(host.CurrentHeadGoalType, false);
    const CoachShootSpeedConfigItem& row = found ? *found : none;
    // What the table leaves open goes at a metre per second.
    const XVector3 level =
        host.shootDirection.x0z() * speedForForce(host.shootForce, row.Flist_vHor, row.vHorList).value_or(1);
    // Only the level part is limited; the upward part is added afterwards. With limits of 10 and
    // 30, a level speed of 40 becomes 30, and 5 upwards then makes about 30.4 in all.
    const XNumber speed = XIntMath::Clamp(level.magnitude(), config.shootSpeedLimitMin, config.shootSpeedLimitMax);
    return level.normalized() * speed +
           XVector3::up * speedForForce(host.shootForce, row.Flist_vVer, row.vVerList).value_or(1);
}

void kickBallByShoot(CPlayer& host) {
    CGameMatch& match = host.match;
    const CFootball& ball = *match.ball;
    kickBall(host, shotVelocity(host));
    keepVelocity(host);
    match.RequestDropBallControllAuthority();
    // Kicks of a penalty shoot-out stay out of the shot statistics.
    if (match.halfState == HalfType::PenaltyGoalBattle) return;
    MatchStatiticsData& report = *host.team->statiticsData;
    ++report.shootKickCount;
    // Asked after the kick, so that the new flight is judged and not the one before it.
    if (goesIntoGoal(ball, host.GetShootDoor(), match.realTimePassed - ball.lastBeKickedTime)) ++report.shootHitCount;
}

// ---- the kick that his head goal wants ----

/// How near the ball has to be: a high one may be farther off.
static XNumber reachAt(XNumber height) { return XIntMath::Interpolation(height, 0.05_x, 2.3_x, 0.8_x, 1.4_x); }

bool isBallInReach(const CPlayer& host) {
    const CFootball& ball = *host.match.ball;
    const XNumber height = ball.position.y;
    return height <= 3.5_x && XVector2::Distance(ball.position2D(), host.position2D()) <= reachAt(height);
}

/// A high pass comes down near one of the central defenders: the script wants to know.
static void tellCentreBacks(CPlayer& host) {
    CGameMatch& match = host.match;
    // Only a plan of the other side is told; with no plan, or one of the kicker's own side,
    // nothing happens.
    if (!match.curPlan || match.curPlan->teamCamp() == host.camp) return;
    const InterpolationConfig& reach = CScriptEventConfig::Singleton().dis_HighBallToCBArea;
    const auto isNear = [&](const CPlayer* player) {
        const XNumber away = XVector2::Distance(player->position2D(), host.passPosition);
        return player->IsCenterBack() && away <= reach.GetInterpolation(away);
    };
    // One event at most, however many defenders are near.
    if (std::ranges::any_of(host.oppTeam->playerList, isNear))
        match.TriggerPlanEvent(CoachActionEventType::HighBallToCBArea, &host);
}

static void kickAsWanted(CPlayer& host) {
    const CFootball& ball = *host.match.ball;
    // The plan hears of the kick before the aim and the ball's height are read below.
    host.match.TrigglePlanKick(host.CurrentHeadGoalType, host);
    // Both are taken before the kick, since the ball's state is no longer the same after it. A
    // `Top_PassSideOut` of exactly 15 m is lofted, one of 14 m stays on the ground; above 2 m any
    // pass sounds like a header.
    const bool isFar = XVector2::Distance(host.passPosition, ball.position2D()) >= 15, isHeader = ball.position.y > 2;
    const auto lofted = [&] {
        kickBallByPassHigh(host);
        playSound(host, isHeader ? 14 : 3);
        tellCentreBacks(host);
    };
    const auto ground = [&](void (*kick)(CPlayer&)) {
        kick(host);
        playSound(host, isHeader ? 14 : 4);
    };
    switch (host.CurrentHeadGoalType) {
        using enum CXGoalHeadTypeEnum;
        case Top_KickOff: case Top_Pass: return ground(kickBallByPass);
        case Top_PassThrough: return ground(kickBallByPassThrough);
        case Top_PassSideOut: return isFar ? lofted() : ground(kickBallByPass);
        case Top_PassHigh: case Top_PassThroughHigh: return lofted();
        case Top_Shoot: case Top_ShootFlip: case Top_ShootPush:
            kickBallByShoot(host);
            return playSound(host, 5);
        // For other head goals the plan has been told, but the ball is left alone.
        default: return;
    }
}

static constexpr CoachGoalKind kinds[] = {
    {CXGoalTypeEnum::KickBall, {.isDone = [](CPlayer& host) { return !isBallInReach(host); }, .run = kickAsWanted}},

    /// He lets some time pass before he takes it.
    {CXGoalTypeEnum::KickBallWait, {.isDone = [](CPlayer& host) {
         return host.match.realTimePassed - host.TimeEnterHeadGoal >= CGoalConfig::Singleton().kickball_wait_time;
     }}},

    {CXGoalTypeEnum::KickOff, {.isDone = [](CPlayer& host) {
         // Only the man and the place are chosen here; the `Top_KickOff` case of `kickAsWanted`
         // plays to them. If no team-mate is found, `passPosition` keeps its former value.
         host.passTarget = host.GetNearestTeammate();
         if (host.passTarget) host.passPosition = host.passTarget->position2D();
         return true;
     }}},
};
const CoachGoalTable kickGoals = kinds;
