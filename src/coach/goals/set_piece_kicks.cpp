// Restarts, and the goalkeeper's punt. Whom they find and how well they aim is mostly chance, within the script.
#include "coach/goals/kicks.h"
#include "coach/match/football.h"
#include "coach/match/game_match.h"
#include "coach/settings.h"
#include "coach/team/match_team.h"
#include "match/pitch/goal_door.h"
#include "math/random.h"

using enum CXGoalTypeEnum;

namespace {

// The target is stored even when it is null, so that no receiver of an earlier pass lingers. In
// that case nothing is kicked and `passPosition` stays as it was.
void passTo(CPlayer& host, CPlayer* receiver, void (*kick)(CPlayer&)) {
    host.passTarget = receiver;
    if (!receiver) return;
    host.passPosition = receiver->position2D();
    kick(host);
}

/// A punt and a throw-in are never done: he plays the ball once, and stands until he has something else to do.
bool hasPlayed(const CPlayer& host, BallKickType type) {
    const CFootball& ball = *host.match.ball;
    // Both must hold: the type alone could come from somebody else's kick, and the kicker alone
    // from another kick of his.
    return ball.pLastKickPlayer() == &host && ball.CheckKickType(type);
}

// ---- the goalkeeper's punt ----

bool isPuntDone(CPlayer& host) {
    if (host.CurrentHeadGoalType == CXGoalHeadTypeEnum::Top_GoalKick) return !canKickBallOnGround(host);
    // True while he still waits and false afterwards, which lets `punt` through only once the
    // waiting time is over. From then on `hasPlayed` prevents a second punt.
    return host.match.realTimePassed - host.TimeEnterHeadGoal < CGoalConfig::Singleton().bigfoot_wait_time;
}

void punt(CPlayer& host) {
    if (hasPlayed(host, BallKickType::BigFoot)) return;
    CGameMatch& match = host.match;
    LentList near(match.lists);
    for (CPlayer* const mate : host.team->playerList)
        if (mate != &host && XVector2::Distance(mate->position2D(), host.position2D()) < 40) near.push_back(mate);
    // Any team-mate within 40 m is equally likely; the nearest one is the fallback. The index
    // relies on the random range leaving out its upper end.
    CPlayer* const receiver =
        near.empty() ? host.GetNearestTeammate() : near[size_t(XRandom::Range(0, int(near.size())))];
    if (!receiver) return;
    // Below 25 m the ball stays on the ground, from 25 m on it is lofted.
    const bool isShort = XVector2::Distance(receiver->position2D(), host.position2D()) < 25;
    passTo(host, receiver, isShort ? kickBallByPass : kickBallByPassHigh);
    playSound(host, 3);
    // This mark is what `hasPlayed` looks for. A goal kick goes without it, because `isPuntDone`
    // ends that one as soon as the ball cannot be kicked from the ground any more.
    if (host.CurrentHeadGoalType != CXGoalHeadTypeEnum::Top_GoalKick) match.ball->SetKickType(BallKickType::BigFoot);
    using enum CoachActionEventType;
    const MatchStateEnum state = match.GameStateType();
    if (state == MatchStateEnum::eGoalKick) match.TriggerPlanEvent(BigFootInGoalKick, &host);
    else if (state == MatchStateEnum::eCatchingBall) match.TriggerPlanEvent(BigFootInCatchingBall, &host);
}

// ---- corners, throw-ins, free kicks to a team-mate ----

void takeCorner(CPlayer& host) {
    passTo(host, host.GetNearestTeammate(), kickBallByPass);
    host.match.TriggerPlanEvent(CoachActionEventType::CornerPass, &host);
}

/// To somebody near, but not too near.
void throwIn(CPlayer& host) {
    if (hasPlayed(host, BallKickType::ThrowIn)) return;
    const XNumber wanted = CGoalConfig::Singleton().throwin_select_radius;
    CPlayer* receiver = nullptr;
    XNumber bestGap = XNumber::MaxValue, nearest = XNumber::MaxValue;
    for (CPlayer* const mate : host.team->playerList) {
        const XNumber away = XVector2::Distance(mate->position2D(), host.match.ball->position2D());
        const XNumber gap = XIntMath::Abs(away - wanted);
        // A new man must be both nearer and closer to the wanted distance than the last choice, so
        // the order of the list counts. With 10 wanted and men at 14, 8 and 11, the one at 8
        // replaces the first, and the one at 11 is passed over as he is farther away.
        if (mate == &host || away >= nearest || gap >= bestGap) continue;
        receiver = mate, nearest = away, bestGap = gap;
    }
    passTo(host, receiver, kickBallByPassHigh);
    // Set after the throw, so that the next call finds it in `hasPlayed` and does nothing.
    host.match.ball->SetKickType(BallKickType::ThrowIn);
    host.match.TriggerPlanEvent(CoachActionEventType::ThrowIn, &host);
}

/// Near the other goal he lifts it before that, else he plays it to the next man.
void passFreeKick(CPlayer& host) {
    const XNumber line = host.oppTeam->GetBottomLine();
    if (XIntMath::Abs(host.match.ball->position.x - line) < 40) {
        // The man nearest to a spot 8 m in front of the middle of the goal line gets it. The sign
        // of `line` tells which way is in front: 50 gives x = 42, and -50 gives x = -42.
        passTo(host, host.team->GetNearest({line > 0 ? line - 8 : line + 8, 0}, &host), kickBallByPassHigh);
    } else {
        CPlayer* nearest = nullptr;
        const auto away = [&](const CPlayer* mate) {
            // Squares are enough for comparing and need no root.
            return XVector2::DistanceSquare(mate->position2D(), host.position2D());
        };
        for (CPlayer* const mate : host.team->playerList)
            if (mate != &host && !mate->IsGk() && (!nearest || away(mate) < away(nearest))) nearest = mate;
        passTo(host, nearest, kickBallByPass);
    }
    host.match.TriggerPlanEvent(CoachActionEventType::FreeKickPass, &host);
}

// ---- shots ----

bool isSaveWanted(const CGameMatch& match) {
    // True only while the plan's second event has no result and its failure is to be a save or a
    // catch. The shots then go towards the goalkeeper.
    if (!match.curPlan || match.curPlan->event2_result) return false;
    const CoachPlanEvent end = CoachPlanEvent(match.curPlan->event2_fail);
    return end == CoachPlanEvent::SaveShoot || end == CoachPlanEvent::CatchShoot;
}

void shoot(CPlayer& host, XVector2 way, CoachActionEventType news) {
    // Made one long, so that the distance to the aim does not alter the speed. The caller must
    // have set `shootForce` before, as `kickBallByShoot` reads it.
    host.shootDirection = way.normalized();
    kickBallByShoot(host);
    host.match.TriggerPlanEvent(news, &host);
}

bool isFreeKickShotDone(CPlayer& host) {
    const XVector2 ball = host.match.ball->position2D();
    // No shot from 25 m or more off the middle, nor from 30 m or more before the goal line.
    return XIntMath::Abs(ball.y) >= 25 || XIntMath::Abs(ball.x - host.oppTeam->GetBottomLine()) >= 30 ||
           !canKickBallOnGround(host);
}

/// At the goalkeeper, into a corner, or anywhere.
void shootFreeKick(CPlayer& host) {
    const XVector2 post = host.GetShootDoor().upPosition();
    // Twenty, and two more for each metre: 25 m gives 70. As `isFreeKickShotDone` ends at 30 m,
    // this stays below 80, and so below the 85 to 100 of a failed shot.
    const XNumber byDistance = 20 + 2 * XIntMath::Abs(host.match.ball->position.x - host.oppTeam->GetBottomLine());
    XNumber aside;
    host.shootForce = byDistance;
    if (isSaveWanted(host.match)) {
        aside = XRandom::Range(0, 2);
    } else if (host.IsKickBallSuccessfully) {
        // Between 0.5 and 1.5 m inside the post. With a post at 3.5 that is 2 to 3, while the
        // failed shot below may go anywhere from 0 to 5.5.
        aside = XRandom::Range(post.y - 1.5_x, post.y - 0.5_x);
    } else {
        aside = XRandom::Range(XNumber(), post.y + 2);
        host.shootForce = XRandom::Range(85, 100);
    }
    // The goal lies evenly about y = 0, so changing the sign picks the other side.
    if (!XRandom::Success(50)) aside = -aside;
    shoot(host, XVector2(post.x, aside) - host.match.ball->position2D(), CoachActionEventType::FreeKickShoot);
}

/// Somewhere between two points of the goal line.
void shootPenaltyBetween(CPlayer& host, XVector2 from, XVector2 to) {
    const XVector2 ball = host.match.ball->position2D(), first = (from - ball).normalized();
    // The angle carries a sign for the side to turn to, but the random range needs a positive
    // size.
    const XNumber opening = XVector2::Angle180(first, to - ball), size = XIntMath::Abs(opening);
    const XNumber turn = XRandom::Range(XNumber(), size);
    // Gives the turn its sign back: an opening of -8 and a turn of 2 make -2. `NoZero` keeps the
    // division valid when both points lie in the same direction.
    shoot(host, first.Rotate(turn / size.NoZero() * opening), CoachActionEventType::PenaltyKick);
}

void shootPenalty(CPlayer& host) {
    const GoalDoor& goal = host.GetShootDoor();
    const XVector2 up = goal.upPosition(), down = goal.downPosition(), inwards{0, 1};      // from the lower post
    // `isSaveWanted` has to be asked first: it is true only if there is a plan, which the second
    // test then reads.
    if (isSaveWanted(host.match) && !host.match.curPlan->event1_result) {
        XNumber aside = XRandom::Range(0, 2);
        if (!XRandom::Success(50)) aside = -aside;
        host.shootForce = XRandom::Range(20, 40);
        return shoot(host, XVector2(up.x, aside) - host.match.ball->position2D(), CoachActionEventType::PenaltyKick);
    }
    if (host.IsKickBallSuccessfully) {                 // near a post
        host.shootForce = XRandom::Range(20, 40);
        // Either post is equally likely, and the ball goes 0.5 to 2 m inside it.
        if (XRandom::Success(50)) shootPenaltyBetween(host, up - inwards * 0.5_x, up - inwards * 2);
        else shootPenaltyBetween(host, down + inwards * 2, down + inwards * 0.5_x);
        return;
    }
    host.shootForce = XRandom::Range(20, 100);
    // A force above 80 may aim between the posts, since its height makes it miss. Up to 80 the aim
    // itself has to miss, 1 to 2 m outside one of the posts.
    if (host.shootForce > 80) shootPenaltyBetween(host, up - inwards * 0.5_x, down + inwards * 0.5_x);   // over the bar
    else if (XRandom::Success(50)) shootPenaltyBetween(host, up + inwards * 2, up + inwards);
    else shootPenaltyBetween(host, down - inwards, down - inwards * 2);
}

// The kick itself ends these goals, since it carries the ball away; unlike the throw-in they need
// no `hasPlayed`.
bool isOutOfReach(CPlayer& host) { return !canKickBallOnGround(host); }

constexpr CoachGoalKind kinds[] = {
    {GK_BigFoot, {.isDone = isPuntDone, .run = punt}},
    {CornerPass, {.isDone = isOutOfReach, .run = takeCorner}},
    {FreeKickPass, {.isDone = isOutOfReach, .run = passFreeKick}},
    {FreeKickShoot, {.isDone = isFreeKickShotDone, .run = shootFreeKick}},
    {PenaltyKick, {.isDone = isOutOfReach, .run = shootPenalty}},
    {ThrowIn, {.run = throwIn}},
};

}  // namespace

const CoachGoalTable setPieceKickGoals = kinds;
