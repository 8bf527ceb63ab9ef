// Where a footballer meets a ball that rolls towards him or past him.
#include "config/settings/passing.h"
#include "config/settings/receiving.h"
#include "config/settings/running.h"
#include "core/lists.h"
#include "match/ball/flight_segment.h"
#include "match/ball/football.h"
#include "match/decisions/get_ball.h"
#include "match/decisions/run_to_ball.h"
#include "match/decisions/team_questions.h"
#include "match/game_match.h"
#include "match/running/arrival.h"
#include "match/team/difficulty.h"
#include "match/team/match_team.h"
#include "modules/goal_tables.h"

namespace {

/// A place where he can be before the ball, and when he is there.
struct Arrival {
    // Empty if he cannot have the ball there. minTime may be set all the same, so test this one
    // first.
    std::optional<XVector3> point;
    XNumber minTime = XNumber::MaxValue;
};

// Distance alone counts, so `from` must be the ball's place at the moment from which the time is
// to run.
XNumber timeTo(const Football& ball, XVector2 from, XVector2 place) {
    return ball.GetBallRunTimeByDistance(XVector2::Distance(from, place));
}
bool isHighAt(const Football& ball, XNumber time) {
    const PredictEquation* const segment = ball.GetPredictEquation(time);
    // A time for which there is no segment counts as not high.
    return segment && segment->isHigh;
}
/// It will be gone before anybody can react.
bool passesSoon(const Football& ball, XVector2 place) {
    // The two offsets oppose each other only if the ball crosses the place in between: 2 m before
    // it now and 1 m past it then gives -2. This looks from now on, even where the caller judges
    // with isPre.
    return XVector2::Dot(ball.GetPredictPos(0).xz() - place, ball.GetPredictPos(SyncSetting::ms200).xz() - place) < 0;
}

/// How he and the ball lie to each other, now or in 200 ms.
struct Seen {
    XVector2 man, ball, velocity, way;
    // Only the two places move on with isPre; velocity and way stay those of this moment.
    Seen(const Player& player, bool isPre)
        : man(isPre ? player.positionAfter200ms.xz() : player.position2D()),
          ball(isPre ? player.ball->positionAfter200ms.xz() : player.ball->position2D()),
          velocity(player.motionEntity.playerRealVelocity.xz()), way(velocity.normalized()) {}
};

/// Where his run crosses the ball's way. A slow man close to it turns back to it.
Arrival judgeRun2Point_RollBallA(const Player& man, bool isPre) {
    const RunToPointConfig& config = RunToPointConfig::Singleton();
    const GetBallConfig& getBall = GetBallConfig::Singleton();
    Football& ball = *man.ball;
    const Seen seen(man, isPre);
    const bool turnsBack =
        XVector2::Distance(ball.GetVerticalPos(seen.man, true), seen.man) < config.keepSpeedDirctionDistanceLimit &&
        man.motionEntity.playerRealVelocity.magnitude() < config.keepSpeedDirctionSpeedLimit;
    const auto cross = ball.GetRayLineCrossPoint(seen.man, turnsBack ? -seen.way : seen.way);
    // If his line does not meet the ball's way there is no point, and minTime stays at MaxValue.
    if (!cross) return {};
    const XNumber time = timeTo(ball, seen.ball, *cross);
    // The fastest ball that he may take in his run depends on his team's difficulty level. The
    // nearest point of the ball's way, judged below, has no such limit.
    const XNumber fastest = getBall.commonGetBallLimit.vMax.getValue(man.team->autoDiff().dynamicAtt,
                                                                     AutoDifficultyModule::Instance().GetMaxLevel());
    if (isHighAt(ball, time) || ball.GetPredictVelocity(time).xz().magnitude() > fastest || passesSoon(ball, *cross)) return {};
    // The flag still holds the last decision, so a point he already had is judged with another
    // margin than a new one. This keeps him from wavering when the two times are almost equal.
    const XNumber margin = man.isCanStopBallA ? getBall.RoolShakeInTime : getBall.RoolShakeOutTime;
    const XNumber his = earliestArrival(man, ball.GetPredictPos(time).xz(), false, false) + margin;
    return {time > his ? std::optional(cross->x0z()) : std::nullopt, his};
}

/// The nearest point of the ball's way.
Arrival judgeRun2Point_RollBallB(const Player& man, bool isPre) {
    const GetBallConfig& getBall = GetBallConfig::Singleton();
    Football& ball = *man.ball;
    const Seen seen(man, isPre);
    const XVector2 foot = ball.GetVerticalPos(seen.man, true);
    const XNumber time = timeTo(ball, seen.ball, foot);
    if (isHighAt(ball, time) || passesSoon(ball, foot)) return {};

    // He stops there if he is close and no faster than he should be; else his run carries him on first.
    const XNumber distance = XVector2::Distance(seen.man, foot);
    // The part of his speed that leads to the foot: negative if he runs away from it, near 0 if he
    // runs along the ball's way.
    const XNumber approach = XVector2::Dot(seen.velocity, (foot - seen.man).normalized());
    // The farther he is from the line, the faster he must already be coming to count as near:
    // nothing is asked at 0 m, dis2BallLineSpeedLerpMax at dis2BallLine.
    const XNumber least = XIntMath::Interpolation(distance, 0, getBall.dis2BallLine, 0, getBall.dis2BallLineSpeedLerpMax);
    const bool isClose = distance < getBall.dis2BallLineCanStopBall;
    const bool isNear = distance > getBall.dis2BallLineCanStopBall && distance < getBall.dis2BallLine && approach >= least;
    const bool canStop = (isClose || isNear) && approach < getBall.arriveBallLineSpeedLimit;
    const XNumber speed = man.motionEntity.playerRealVelocity.magnitude();
    // Speed squared over 20 is the way he needs to stop at 10 m/s²: 1.8 m from 6 m/s. Where that
    // ends, set back onto the ball's way, is used for his time only; the point handed back is
    // still the foot.
    const XVector2 place = canStop ? foot : ball.GetVerticalPos(seen.man + seen.way * (speed * speed) / 20, true);
    const XNumber margin = man.isCanStopBallB ? getBall.RoolShakeInTime : getBall.RoolShakeOutTime;
    const XNumber his = earliestArrival(man, place, false, false) + margin;
    // Who can stop there gets the point without a race against the ball; the others must be there
    // before it, margin included.
    return {canStop || time > his ? std::optional(foot.x0z()) : std::nullopt, his};
}

// ---- time to spare before an opponent ----

XNumber judgeRun2Point_GetPassUnhurriedTime(XVector2 place, const Player& receiver, const Player& defencer,
                                            XNumber timeReceiver, XNumber timeDefencer) {
    const Football& ball = *receiver.ball;
    XNumber spare;
    PassBallConfig::Singleton().getPassUnhurriedTime.getUnhurriedTime(
        place, receiver.position2D(), defencer.position2D(), timeReceiver, timeDefencer,
        timeTo(ball, ball.position2D(), place), ball.LastKickType(), spare);
    return spare;
}
XNumber judgeRun2Point_GetPassUnhurriedTime(XVector2 place, const Player& receiver, const Player& defencer) {
    // Both times come from the same table, so that they can be compared. A caller with times of
    // its own uses the overload above.
    return judgeRun2Point_GetPassUnhurriedTime(place, receiver, defencer, getFreemoveArriveTimeTable(receiver, place, true),
                                               getFreemoveArriveTimeTable(defencer, place, true));
}

XNumber speedAt(const Football& ball, XVector2 place) {
    return ball.GetPredictVelocity(timeTo(ball, ball.position2D(), place)).magnitude();
}

/// The ball is not too slow there, and no opponent is on his way to it who gets it before.
bool getBallPointisSafeAndComfortable(XVector2 place, const Player& man) {
    const RunToPointConfig& config = RunToPointConfig::Singleton();
    const Football& ball = *man.ball;
    // The caller must have checked that suitGetBallPlayer is set.
    Player& opponent = *man.oppTeam->suitGetBallPlayer;
    const XVector2 his = getGetballPointLast(opponent);
    const bool isNearer = XVector2::Distance(place, ball.position2D()) < XVector2::Distance(his, ball.position2D());
    // A pass needs no fixed speed: it only has to be faster here than comfortablePassPointMore
    // farther on. Where it lies still both speeds are 0 and the place fails. Other balls are held
    // against comfortableBallSpeedMin.
    const XNumber needed = ball.isPassKickBall() ? speedAt(ball, place + ball.curVelDirectionH * config.comfortablePassPointMore)
                                                 : config.comfortableBallSpeedMin;
    return speedAt(ball, place) > needed && (isNearer || !InCollection(opponent.Goal(), HeadGoalType::StoringForce));
}

/// The opponent who gets there first. `isSafe`: he comes hardly sooner, and the ball is still fast.
struct Dummy {
    const Player* defencer;
    XNumber oppTime = XNumber::MaxValue, myArriveTime;
    bool isSafe;
};
Dummy getBallPointisSafeAndComfortableForFakeKick(XVector2 place, const Player& man) {
    // The man himself fills the place until an opponent is found, so defencer is never null for
    // those who read it.
    Dummy found{&man};
    for (const Player* opponent : man.oppTeam->playerList) {
        const XNumber time = earliestArrival(*opponent, place, false, false);
        if (time >= found.oppTime) continue;
        found.oppTime = time;
        found.defencer = opponent;
    }
    found.myArriveTime = earliestArrival(man, place, false, false);
    // Coming 0.4 s after the opponent still passes, 0.5 s does not.
    found.isSafe = found.myArriveTime - found.oppTime < XNumber::half &&
                   speedAt(*man.ball, place) > RunToPointConfig::Singleton().comfortableBallSpeedMin;
    return found;
}

/// Of two points the one where he is sooner; but he does not leave the ball's way for one that lies farther along it.
std::optional<XVector3> sooner(const Player& man, const Arrival& a, const Arrival& b) {
    // If both are empty this hands back the empty b.
    if (!a.point || !b.point) return a.point ? a.point : b.point;
    const auto toBall = [&](XVector3 place) { return XVector2::Distance(place.xz(), man.ball->position2D()); };
    const bool isOnLine = XVector2::Distance(b.point->xz(), man.position2D()) < StopBallConfig::Singleton().dis2BallLine;
    if (isOnLine && toBall(*b.point) < toBall(*a.point)) return b.point;
    return a.minTime < b.minTime ? a.point : b.point;
}

// Marks a choice that does not exist. It lies below every real time to spare, so the maximum
// passes over it.
constexpr XNumber none = XNumber::MinValue;

/// A team-mate has played it: he chooses where he has most time, and stays with that.
std::optional<XVector3> fromTeamMate(Player& man, Arrival& a, Arrival& b, const Player* defencer) {
    const RunToPointConfig& config = RunToPointConfig::Singleton();
    Football& ball = *man.ball;
    Motion& motion = man.motionEntity;
    if (man.oppTeam->suitGetBallPlayer) {
        const auto drop = [&](Arrival& arrival, bool& flag) {
            // The flag goes with the point: it decides which margin the next judgement uses, and
            // whether the point can still be kept as the first choice below.
            if (!arrival.point || getBallPointisSafeAndComfortable(arrival.point->xz(), man)) return;
            arrival.point.reset();
            flag = false;
        };
        drop(a, man.isCanStopBallA);
        drop(b, man.isCanStopBallB);
    }
    // The time to spare is remembered on his motion and replaced only when it changes by more than
    // UnhurriedRangeLimit. Small changes from call to call therefore do not reorder the choices.
    // Without a defencer the new value is 0.
    const auto hold = [&](std::optional<XVector3> place, XNumber& held) {
        if (!place) return void(held = none);
        const XNumber spare = defencer ? judgeRun2Point_GetPassUnhurriedTime(place->xz(), man, *defencer) : XNumber();
        if (held == none || XIntMath::Abs(spare - held) > config.UnhurriedRangeLimit) held = spare;
    };
    hold(a.point, motion.timeUnhurriedA);
    hold(b.point, motion.timeUnhurriedB);
    std::optional<XVector3> c = ball.lastKickParam.targetPoint;
    // A steal meant for him gets no use from the kick's own target: the nearest point of the
    // ball's way to where he will be in 200 ms replaces it.
    if (ball.CheckKickType(BallKickType::Steal) && ball.lastPassstealTargetPalyer == &man)
        c = ball.GetVerticalPos(man.positionAfter200ms.xz(), true).x0z();
    // The pass target counts only for a kick that is a pass to him, and only if he beats the ball
    // there or has arrived on its line.
    if (!KickBallTypeIsPass(man) || !(CommonRunToPoint::isFasterThanBall(man, c->xz(), 0, true) || motion.isArriveLine)) c.reset();
    hold(c, motion.timeUnhurriedC);

    // The index is what keepPointType stores: 1 for the crossing of his run, 2 for the nearest
    // point, 3 for the pass target. Entry 0 stays empty and means no choice, so the order must not
    // change.
    const struct { std::optional<XVector3> point; XNumber held; bool isThere; } choices[] = {
        {}, {a.point, motion.timeUnhurriedA, man.isCanStopBallA}, {b.point, motion.timeUnhurriedB, man.isCanStopBallB},
        {c, motion.timeUnhurriedC, c.has_value()}};
    const XNumber most = XIntMath::Max(choices[1].held, choices[2].held, choices[3].held);
    int type = 0;
    // With equal times the pass target wins, then the nearest point, then the crossing.
    for (const int candidate : {3, 2, 1})
        if (type == 0 && choices[candidate].held == most && most != none) type = candidate;
    if (type == 0) type = c ? 3 : a.point && (!b.point || a.minTime < b.minTime) ? 1 : b.point ? 2 : 0;
    if (type != 0) man.keepPointType = type;

    int& first = man.keepPointTypeLast;                // since the kick
    // ballKickCount still belongs to the last judgement here, so a difference means that the ball
    // has been kicked since and the first choice starts anew.
    if (first == -1 || man.ballKickCount != ball.kickedCount) {
        first = man.keepPointType;
    } else if (first != man.keepPointType && first > 0) {
        const auto& before = choices[first];
        // He leaves the first choice only if another gives him at least
        // UnhurriedRangeLimitThanLast more. Even then `first` stays as it is, so he goes back to
        // it when the gain shrinks.
        if (before.isThere && XIntMath::Abs(most - before.held) < config.UnhurriedRangeLimitThanLast) return before.point;
    }
    return choices[type].point;
}

/// He need not get to the ball's place itself: a little before it will do.
bool isInTime(const Player& man, XVector2 place, XVector2 ballDir) {
    const XVector2 way = place - man.position2D();
    // The place moves towards him by the comfort distance, but not past him: who is nearer than
    // that is tested at his own position.
    const XNumber comfort = XIntMath::Min(way.magnitude(), GetBallConfig::Singleton().getBallPoint.getBallComfortDis);
    XNumber toBall;
    return CommonRunToPoint::isFasterThanBall2(man, place - way.normalized() * comfort, ballDir, toBall, 0);
}

}  // namespace

std::optional<XVector3> CommonRunToPoint::RollBallHalfLogic(const Player& player, XVector2 A, XVector2 B,
                                                             XVector2 dir_ball) {
    // A is the early end of the search and is tested by itself, since the halving below tries only
    // times between the two.
    if (isInTime(player, A, dir_ball)) return A.x0z();
    const Football& ball = *player.ball;
    const XVector2 from = ball.position2D();
    return HalfLogicTime(player, timeTo(ball, from, A), timeTo(ball, from, B), dir_ball);
}

std::optional<XVector3> CommonRunToPoint::HalfLogicTime(const Player& player, XNumber timeA, XNumber timeB,
                                                         XVector2 dir_ball) {
    std::optional<XVector3> found;
    // Halves the span five times, on the assumption that once he is in time he stays so for later
    // places. From 1 to 2 s, with him in time from 1.6 s on, it tries 1.5, 1.75, 1.625, 1.5625 and
    // 1.59375 and hands back the place at 1.625. timeB itself is not tried; if no middle will do,
    // the result is empty.
    for (int step = 0; step < 5; ++step) {
        const XNumber middle = (timeA + timeB) / 2;
        const XVector3 place = player.ball->GetPredictPos(middle);
        if (isInTime(player, place.xz(), dir_ball)) {
            found = place;
            timeB = middle;
        } else {
            timeA = middle;
        }
    }
    return found;
}

bool KickBallTypeIsPass(const Player& man) {
    const auto& passes = StopBallConfig::Singleton().ballKickTypesIsPassBall;
    const Football& ball = *man.ball;
    // An empty list switches passes off altogether, also the steal that is meant for him.
    if (passes.empty()) return false;
    return contains(passes, ball.LastKickType()) ||
           (ball.CheckKickType(BallKickType::Steal) && ball.lastPassstealTargetPalyer == &man);
}

std::optional<XVector3> judgeRun2Point_RollBall(Player& man) {
    Football& ball = *man.ball;
    const XNumber now = man.match->realTimePassed;
    // Further calls at the same match time get the same answer, an empty one included. This also
    // keeps the flags and remembered times from being moved on twice in one step; a new kick
    // forces a fresh judgement.
    if (man.cacheTime_judgeRun2Point_RollBall == now && man.ballKickCount == ball.kickedCount)
        return man.point_judgeRun2Point_RollBall;
    man.cacheTime_judgeRun2Point_RollBall = now;

    // Both are judged before the flags are written, because each reads its own flag from the last
    // time.
    Arrival a = judgeRun2Point_RollBallA(man, false), b = judgeRun2Point_RollBallB(man, false);
    man.isCanStopBallA = a.point.has_value();
    man.isCanStopBallB = b.point.has_value();
    const Player* const defencer = GetFutureControllerInReceiver(man, ball, {}, FuturePosType::BallBaseNoDelay).controller;
    const Player* const kicker = ball.pLastKickPlayer();
    // Only a team-mate's ball is weighed by time to spare. After an opponent's kick, or with no
    // kicker known, the point where he is sooner is taken.
    std::optional<XVector3> place =
        kicker && kicker->team == man.team ? fromTeamMate(man, a, b, defencer) : sooner(man, a, b);
    // For a slow ball without a point he tries the middle between the ball and where it will lie,
    // if he is there first.
    if (!place && ball.curVelocity.magnitude() < RunToPointConfig::Singleton().stopBallBallSpeedLimit) {
        const XVector3 halfway = (ball.position + ball.getPredictEndPos()) / 2;
        if (earliestArrival(man, halfway.xz(), false, false) < timeTo(ball, ball.position2D(), halfway.xz())) place = halfway;
    }
    // Written only now: fromTeamMate compares the old count with the ball's to notice a new kick.
    man.ballKickCount = ball.kickedCount;
    return man.point_judgeRun2Point_RollBall = place;
}

std::optional<XVector3> judgeRun2Point_RollBallCalcDefence(Player& man, bool isPre) {
    const Arrival b = judgeRun2Point_RollBallB(man, isPre);    // first: the ball's path remembers it
    // The choice is not stored on the man, yet the margins inside depend on the flags that
    // judgeRun2Point_RollBall left there.
    return sooner(man, judgeRun2Point_RollBallA(man, isPre), b);
}

XVector3 judgeRun2Point_RollBallCalcAttack(Player& man, XVector2 passTarget) {
    const auto spare = [&](const Dummy& dummy) {
        // The time to spare is always taken at passTarget; the other points lend only the two
        // arrival times.
        return judgeRun2Point_GetPassUnhurriedTime(passTarget, man, *dummy.defencer, dummy.myArriveTime, dummy.oppTime);
    };
    const auto judge = [&](const Arrival& arrival) {
        if (!arrival.point) return none;
        const Dummy dummy = getBallPointisSafeAndComfortableForFakeKick(arrival.point->xz(), man);
        return dummy.isSafe ? spare(dummy) : none;
    };
    const Arrival a = judgeRun2Point_RollBallA(man, false), b = judgeRun2Point_RollBallB(man, false);
    const XNumber timeA = judge(a), timeB = judge(b);
    // The pass target is weighed even if it fails the isSafe test, so there is always something to
    // fall back on.
    const XNumber timeC = spare(getBallPointisSafeAndComfortableForFakeKick(passTarget, man));
    const XNumber most = XIntMath::Max(timeA, timeB, timeC);
    // Equal times go to the pass target, then to b. Past this line `most` is a real time, so the
    // point that it came from is set and may be dereferenced.
    if (most == none || most == timeC) return passTarget.x0z();
    return most == timeB ? *b.point : *a.point;
}
