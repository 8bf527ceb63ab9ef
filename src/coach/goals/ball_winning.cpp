// Getting the ball: running to it, stopping it, taking it off somebody; and the places from which attackers start.
#include "coach/goals/kicks.h"
#include "coach/match/football.h"
#include "coach/match/game_match.h"
#include "coach/match/match_ground.h"
#include "coach/settings.h"
#include "coach/team/calculators.h"
#include "coach/team/match_team.h"
#include "match/rules/named_lines.h"
#include "math/random.h"

namespace {

// ---- to a pass ----

/// Where the ball will be taken, while it goes there; else the ball. A through ball is met a metre earlier.
bool runToPass(CPlayer& host) {
    using enum BallKickType;
    const CFootball& ball = *host.match.ball;
    const XVector2 from = ball.position2D(), velocity = ball.curVelocity.xz(), place = ball.lastKickParam.stopBallPoint;
    // Only through balls are met early, yet all four kinds of pass count below; after another kick
    // he runs to the ball itself.
    const bool isThrough = ball.CheckKickType(PassThrough) || ball.CheckKickType(PassThroughHigh);
    const bool isPass = isThrough || ball.CheckKickType(Pass) || ball.CheckKickType(PassHigh);
    // The product is above zero only while the stopping place lies ahead of the ball. With the
    // ball at x = 0, rolling at 10 towards 20, it is 200, and a through ball is met at 19. A
    // resting ball gives 0, so no zero vector gets normalized.
    if (!isPass || XVector2::Dot(velocity, place - from) <= 0) host.SetTargetMovePoint(from);
    else host.SetTargetMovePoint(isThrough ? place - velocity.normalized() : place);
    // True means that nothing is left to carry out: the target stays set, and a sequence goes on
    // to its next child, which may replace it.
    return true;
}

bool runToStopPoint(CPlayer& host) {
    const CFootball& ball = *host.match.ball;
    const XVector2 from = ball.position2D(), place = ball.lastKickParam.stopBallPoint;
    // Below 4 m/s the ball is fetched where it is, even if it still rolls towards the stopping
    // place.
    const bool comes = XVector2::Dot(ball.curVelocity.xz(), place - from) >= 0 && ball.curVelocity.magnitude() >= 4;
    host.SetTargetMovePoint(comes ? place : from);
    return true;
}

void stopBall(CPlayer& host) {
    CGameMatch& match = host.match;
    CFootball& ball = *match.ball;
    match.TriggerPlanEvent(CoachActionEventType::StopBall, &host);
    // Read before `kickBall`, which hands the ball this man as its kicker.
    const CPlayer* const kicker = ball.pLastKickPlayer();
    // An unknown kicker counts as an opponent. An interception is told in addition to the stop,
    // not in its place.
    if (!kicker || kicker->camp != host.camp) match.TriggerPlanEvent(CoachActionEventType::InterceptBall, &host);
    kickBall(host, host.GetAttackDir().x0z() * 0.05_x);
    match.RequestGetBallControllAuthority(host);
    ball.SetKickType(BallKickType::StopBall);
    // The pass has arrived: nobody is waited for any longer, and receiver 0 stands for none.
    host.team->readyReceiver = nullptr;
    ball.lastKickParam.receiverID = 0;
    keepVelocity(host);
}

// ---- a tackle that the script lets succeed ----

/// To whom the ball jumps: the nearest man ahead who is neither too near nor too far, or else the nearest one.
CPlayer* whoGetsLooseBall(const CPlayer& host) {
    const CGoalConfig& config = CGoalConfig::Singleton();
    const XVector2 ball = host.match.ball->position2D();
    const CPlayer* const steered = host.team->GetControllPlayer();
    // Ahead means as seen from the steered man through the ball; without one, from the host.
    const XVector2 ahead = ball - (steered ? *steered : host).position2D();
    CPlayer *best = nullptr, *other = nullptr;
    XNumber bestAway, otherAway;
    for (CPlayer* const mate : host.team->playerList) {
        const XVector2 way = mate->PredictPoint() - ball;
        const XNumber away = way.magnitude();
        // With limits of 5 and 15 m, say, men ahead at 6 and 9 m both qualify and the one at 6
        // wins. A man at 2 m is too near and serves only as the fallback, when nobody qualifies.
        const bool isAhead = away >= config.manualSteal_disMin_GetBallPlayer_Steal &&
                             away <= config.manualSteal_disMax_GetBallPlayer_Steal &&
                             XVector2::Angle(way, ahead) <= config.manualSteal_angle_GetBallPlayer_Steal;
        if (isAhead && (!best || away < bestAway)) best = mate, bestAway = away;
        if (!isAhead && mate != &host && !mate->IsGk() && (!other || away < otherAway)) other = mate, otherAway = away;
    }
    return best ? best : other;
}

// As `isDone` it settles, before `playWonBall` runs, whether he keeps the ball or who gets it.
// True, for a tackle that is to fail or a ball out of reach, passes the turn on.
template <CXGoalTypeEnum tackle> bool hasNoBall(CPlayer& host) {
    if (!host.IsKickBallSuccessfully || !canKickBallOnGround(host)) return true;
    // Drawn only while this tackle is not yet his action goal. Later frames keep the answer, or it
    // could flip in the middle of the movement.
    if (host.CurrentActionGoalType() != tackle) host.IGetBall = XRandom::Success(70);  // else it runs to a team-mate
    if (!host.IGetBall) host.passTarget = whoGetsLooseBall(host);
    return false;
}

void playWonBall(CPlayer& host) {
    const CGoalConfig& config = CGoalConfig::Singleton();
    CGameMatch& match = host.match;
    // Without anybody to play to he keeps the ball himself, whatever was drawn.
    if (host.IGetBall || !host.passTarget) {
        // Pushes the ball away from him, along the line from his body through it, at speed 8.
        kickBall(host, (match.ball->position - host.position).normalized() * 8);
        match.authorityController = nullptr;           // who had it cannot hold on to it until the next frame decides
        match.RequestGetBallControllAuthorityImmediately(host);
        keepVelocity(host);
    } else {
        const XNumber speed = XRandom::Range(config.manualSteal_ArriveBallSpeedMin_Steal,
                                             config.manualSteal_ArriveBallSpeedMax_Steal);
        playOnTo(host, *host.passTarget, speed);
        // While the ball is on its way to the team-mate it belongs to nobody.
        match.RequestDropBallControllAuthority();
    }
    // Only a script whose first event is this tackle, and only on the side that it names, gets the
    // mark; the plan may also be null.
    const bool isScripted = match.curPlan && match.curPlan->event1 == int(CoachPlanEvent::DefenceSingle);
    if (isScripted && match.curPlan->teamCamp() == host.camp) match.aiPlanParam = 1;
    playSound(host, 13);
    match.TrigglePlanKick(host.CurrentHeadGoalType, host);
}

// ---- places ----

bool takeAttackPosition(CPlayer& host) {
    CMatchTeam& team = *host.team;
    // The order counts: keeping clear of the marker can carry him beyond the offside line, so that
    // is tested afterwards, and the clamp to the pitch comes last so that the final target lies on
    // it.
    XVector2 place = team.GetAttackPosition(host.formationCurrent.formationPoint);
    if (team.isAttacking) place = awayFromMarker(host, place);
    if (isOffside(team, place.x)) place.x = team.GetOffsideCursor();
    host.SetTargetMovePoint(host.match.comGround->getClampPoint(place));
    return true;
}

// The rows without `run` report done every time; they only set a target and leave the running to
// others.
constexpr CoachGoalKind kinds[] = {
    {CXGoalTypeEnum::Run2KickPoint, {.isDone = runToPass}},
    {CXGoalTypeEnum::StopBallPoint, {.isDone = runToStopPoint}},
    {CXGoalTypeEnum::StopBall, {.isDone = [](CPlayer& host) { return !isBallInReach(host); }, .run = stopBall}},
    {CXGoalTypeEnum::ManualStealKick, {.isDone = hasNoBall<CXGoalTypeEnum::ManualStealKick>, .run = playWonBall}},
    {CXGoalTypeEnum::SlidingSuccess, {.isDone = hasNoBall<CXGoalTypeEnum::SlidingSuccess>, .run = playWonBall}},
    {CXGoalTypeEnum::PositionAttack, {.isDone = takeAttackPosition}},
    {CXGoalTypeEnum::ResetPosition, {.isDone = [](CPlayer& host) {
         host.SetTargetMovePoint(host.GetBasePosition());
         return true;
     }}},
};

}  // namespace

const CoachGoalTable ballWinningGoals = kinds;
