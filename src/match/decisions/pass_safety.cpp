/*
 * Tells whether the other side can cut out a pass on its way or win it at its end. `PassSafeJudge`
 * may first kick the ball in predict mode, then builds a `PassJudge`, which fixes where the two
 * steered defenders will go, and joins the answers of `isBlocked` and `isLost` into one result.
 * Both rest on the ball's predicted run, so they must be asked before predict mode is left.
 * `pointIsSafe` does the same for a ball already kicked, with its velocity turned to another
 * point.
 */
#include "match/decisions/pass_safety.h"

#include "config/settings/ball.h"
#include "config/settings/constants.h"
#include "config/settings/passing.h"
#include "config/settings/receiving.h"
#include "config/settings/running.h"
#include "config/settings/switches.h"
#include "config/settings/team_ai.h"
#include "match/ball/football.h"
#include "match/decisions/classic_defence.h"
#include "match/decisions/get_ball.h"
#include "match/decisions/run_to_ball.h"
#include "match/decisions/team_questions.h"
#include "match/game_match.h"
#include "match/pitch/ground_component.h"
#include "match/player/property.h"
#include "match/running/arrival.h"
#include "match/team/difficulty.h"
#include "match/team/match_team.h"
#include "math/geometry2d.h"

XVector2 GetDefencePointClassicPredict(const Player& defender, const Player* attacker, XVector2 meetPoint) {
    // Without an attacker the team's main marked man stands in; if there is none either, the
    // defender simply goes to the meeting point.
    if (!attacker) attacker = defender.team->mainMarkedPlayer;
    if (!attacker) return meetPoint;
    return GetLinePos(defender, *attacker, defender.property->manager_property.extension_Speed.sprintSpeed,
                      attacker->team->GetAttackDir(attacker->position2D()), meetPoint, true);
}

namespace {

using Math2D::LineSegment;

XNumber distance(XVector2 a, XVector2 b) { return XVector2::Distance(a, b); }

struct PassJudge {
    using Settings = PassBallConfig::PassSafePosition::PassSafeJudge;
    PassJudge(Player& passer, const FutureController& future, const PassInQuestion& pass);

    // Held by reference, so the pass and the controllers must outlive the judge.
    const PassInQuestion& pass;
    const FutureController& future;
    const Settings& config = PassBallConfig::Singleton().passSafePosition.passSafeJudge;
    Football& ball;
    Player* const steered;                             ///< of the other side
    const std::vector<Player*>& opponents;
    // These are set in the order of declaration: `from` needs `pass` and `ball`, `length` and
    // `way` need `from` and `to`. Moving one above what it reads would use it unset.
    const XVector2 from = (pass.isPre ? ball.positionAfter200ms : ball.position).xz(), to = pass.place;
    const XNumber length = distance(from, to);
    const XVector2 way = (to - from).normalized();
    XVector2 steeredTo, futureTo;                      ///< where the two defend then

    bool isBlocked() const;                            ///< on its way
    bool isLost() const;                               ///< at its end

  private:
    // A pass still being planned is judged by where everybody will be in 200 ms, matching `from`.
    XVector2 placeOf(const Player& p) const { return (pass.isPre ? p.positionAfter200ms : p.position()).xz(); }
    // These men get the crossing test on the way and are looked at at the end; of the rest only
    // `suitsBest` is looked at there.
    bool isKeyMan(const Player& p) const { return &p == future.controller || &p == steered || p.IsGk(); }
    XVector2 targetOf(const Player& p) const {
        // Only the two steered men have a worked-out target; the others, the goalkeeper too unless
        // he is one of them, go where they are already heading.
        return &p == future.controller ? futureTo : &p == steered ? steeredTo : p.motionEntity.pMoveTargetPoint.xz();
    }
    XNumber runTime(XVector2 place) const { return ball.GetBallRunTimeByDistance(distance(from, place)); }
    LineSegment pathToReceiver() const;
    bool isNearWay(const Player& p) const;
    bool blocks(const Player& p, const LineSegment& path) const;
    bool crosses(const Player& p, const LineSegment& path, XVector2 run, XNumber speed, XNumber radius,
                 XNumber react) const;
    bool maySuitGetBall(const Player& p, XVector2 place, XNumber ballSpeed, XNumber offWay) const;
};

PassJudge::PassJudge(Player& passer, const FutureController& future, const PassInQuestion& pass)
    : pass(pass), future(future), ball(*passer.ball), steered(passer.oppTeam->GetControllPlayer()),
      opponents(passer.oppTeam->playerList) {
    const Player* const attacker = passer.motionEntity.AttackFutureController();
    if (steered) steeredTo = GetDefencePointClassicPredict(*steered, attacker, to);
    // If nobody takes over, or the same man stays steered, both share one target.
    futureTo = !future.controller || future.controller == steered
                   ? steeredTo
                   : GetDefencePointClassicPredict(*future.controller, attacker, to);
}

/// To the place, or on to where he is nearest to the ball's way.
LineSegment PassJudge::pathToReceiver() const {
    const XNumber along = XVector2::Dot(pass.receiver.position2D() - from, way);
    // With a length of 10, a receiver 12 metres along stretches the path to 12; one at 7 leaves it
    // at 10.
    return {from, along > length ? from + way * along : to};
}

// ---- on its way ----

bool PassJudge::isNearWay(const Player& p) const {
    const XVector2 place = placeOf(p), fromBall = place - from;
    // Close to the end he counts from whatever side; the allowed distance grows with the length of
    // the pass.
    if (distance(place, to) < length * config.rateEnemyAroundPos) return true;
    const XNumber away = fromBall.magnitude();
    // Otherwise he must be inside a cone from the ball, no farther than its end. Within 1 metre of
    // the ball the cone does not count him.
    return away >= 1 && away < length && XVector2::Angle(way, fromBall) < config.angleEnemy;
}

bool PassJudge::blocks(const Player& p, const LineSegment& path) const {
    const XVector2 place = placeOf(p), velocity = p.motionEntity.realVelocity;
    const bool isKey = isKeyMan(p);
    const XVector2 run = isKey ? (targetOf(p) - place).normalized() : expectDir(p);
    XNumber angle = XVector2::Angle(way, run);
    // Running with the ball or against it is the same here, so 150 degrees becomes 30 and the
    // range is 0 to 90.
    if (angle > 90) angle = 180 - angle;
    // At a crawl his direction says little, so he is treated as running along the way.
    if (velocity.magnitude() <= config.speedMin) angle = 0;
    const XNumber more = pass.isPre ? AIParameterConfig::Singleton().passSafeForAi.incrementBlockDis : 0;
    const XNumber reach = config.blockDis + more;
    const XNumber radius = reach * (isKey ? config.rateBlockDis : config.rateBlockDisSubsidiary).getValue(angle);
    const XNumber sinceKick = p.match->realTimePassed - ball.lastBeKickedTime;
    // For a ball already on its way, the time since the kick has used up part of the reaction: 0.3
    // less 0.1 leaves 0.2.
    const XNumber react = config.timeReaction - (pass.kind == FuturePosType::BallBaseNoDelay ? sinceKick : 0);

    const XVector2 foot = from + way * XVector2::Dot(place - from, way);
    // The product is negative only when the foot lies between start and end, so men before or past
    // the pass are left out.
    const bool isNear = XVector2::Dot(from - foot, to - foot) < 0 && distance(place, foot) < radius;
    const XNumber ballTime = isNear ? runTime(foot) : 0;
    // A ball that passes before he can react is not blocked, however close he is.
    const bool isBeside = isNear && ballTime > react;
    const auto isInTime = [&] { return getFreemoveArriveTimeTableAndSpeed(p, foot, true) <= ballTime; };
    const bool runsAlong = angle < config.angleParallel ||
                           velocity.magnitude() <= FreeMoveConfig::Singleton().FreeMoveSpeedType_Normal;
    // The comparison of running times is made only with the switch on; otherwise being beside the
    // way in time to react is enough.
    if (runsAlong && isBeside &&
        (!TempSwitchConfig::Singleton().tempSwitchPassSafeControllerCrossRefTime || isInTime())) return true;
    // The others block only in the way above; the crossing test is for the key men.
    if (!isKey) return false;
    const XNumber speed = XVector2::Dot(velocity, run);
    // If he is not moving towards his target yet, there is no run to follow, so he must be beside
    // the way and reach the foot no later than the ball.
    return speed <= 0 ? isBeside && isInTime() : crosses(p, path, run, speed, radius, react);
}

/// He runs across its way.
bool PassJudge::crosses(const Player& p, const LineSegment& path, XVector2 run, XNumber speed, XNumber radius,
                        XNumber react) const {
    const XVector2 place = placeOf(p), target = targetOf(p);
    std::optional<XVector2> meeting = to;
    // With the switch on and his target at the end of the pass, the two meet there and no crossing
    // is sought.
    if (target != to || !TempSwitchConfig::Singleton().tempSwitchPassSafeCross) {
        LineSegment his{place, target};
        const XNumber shortest = XIntMath::Min(path.length(), config.disSegLimit);
        // A short run would hardly ever cross the path, so it is lengthened in his expected
        // direction, up to the path's length or `disSegLimit`, whichever is smaller.
        if (his.length() < shortest) his.pos2 = place + expectDir(p) * shortest;
        meeting = Math2D::Point_Cross_SegmentAndSegment(path, his);
    }
    // A slow man gets at least the idle speed, and the test for zero guards the division that
    // follows.
    speed = XIntMath::Max(speed, FreeMoveConfig::Singleton().FreeMoveIdleSpeed);
    if (!meeting || speed == 0) return false;
    const XNumber time = distance(*meeting, place) / speed;
    // Near the end of the pass the receiver wins a tie, as arriving at the same time is enough.
    if (distance(to, *meeting) <= config.disPos2CrossLimit &&
        getFreemoveArriveTimeTableAndSpeed(pass.receiver, to, true) <= time) return false;     // the receiver has it
    // First view: when he gets to the meeting point, is the ball within his radius of it?
    if (time > react && distance(ball.GetPredictPos(time).xz(), *meeting) < radius) return true;
    const XNumber ballTime = runTime(*meeting);
    if (ballTime <= react) return false;
    // Second view: where he is when the ball gets there. At speed 5 and 0.6 seconds he is 3 metres
    // on. His places now and in 200 ms count too, as he may wait there or have run past.
    const XVector2 then = place + run * speed * ballTime;
    const auto isAtMeeting = [&](XVector2 his) { return distance(his, *meeting) < radius; };
    return isAtMeeting(then) || isAtMeeting(place) || isAtMeeting(p.positionAfter200ms.xz());
}

bool PassJudge::isBlocked() const {
    const LineSegment path = pathToReceiver();
    // Stops at the first opponent who blocks.
    return std::ranges::any_of(opponents, [&](const Player* p) { return isNearWay(*p) && blocks(*p, path); });
}

// ---- at its end ----

bool PassJudge::maySuitGetBall(const Player& p, XVector2 place, XNumber ballSpeed, XNumber offWay) const {
    const GetBallConfig& receiving = GetBallConfig::Singleton();
    const auto& limit = pass.isThrough() ? receiving.negativePassThroughGetBallLimit : receiving.negativeGetBallLimit;
    const auto most = [&](const GetBallConfig::GetValueByAILevel& value) {
        // The limits follow the level of the defender's own team, so the same pass may be lost to
        // one side and not to another.
        return value.getValue(p.team->autoDiff().dynamicAtt, AutoDifficultyModule::Instance().GetMaxLevel());
    };
    const XVector2 target = targetOf(p), own = p.position2D();
    // All four limits must hold, each inclusive: the ball's speed, the turn from his run, the
    // distance from his target, and how far he is off the way.
    return ballSpeed <= most(limit.vMax) && XVector2::Angle(place - own, target - own) <= most(limit.angle) &&
           distance(place, target) <= most(limit.disTarget) && offWay <= most(limit.disCross);
}

bool PassJudge::isLost() const {
    const XNumber arrival = runTime(to), speed = ball.GetPredictVelocity(arrival).xz().magnitude();
    bool lost = false;
    for (Player* p : opponents) {
        if (!isKeyMan(*p) && p != future.suitsBest) continue;
        // With `place` left at the end of the pass, the product tested below is zero, so only
        // `suitsBest` can win the ball earlier.
        XVector2 place = to;
        if (p == future.suitsBest)
            place = pass.velocity ? CommonRunToPoint::GetVagueStopBallPoint(*p, to, pass.isPre, false, false)
                                  : getGetballPoint(*p);
        const XVector2 own = placeOf(*p), target = targetOf(*p);
        const auto toWay = [&](XVector2 his) { return Math2D::DisPointToLine(his, from, to); };
        const bool isInWay = Math2D::Point_Cross_SegmentAndSegment(own, target, from, to).has_value();
        // If his run cuts the pass he is not off the way at all; otherwise the nearer of its two
        // ends counts.
        const XNumber offWay = isInWay ? 0 : XIntMath::Min(toWay(own), toWay(target));
        // Only a point short of the end counts: on a pass from 0 to 20, one at 12 does and one at
        // 23 does not.
        if (XVector2::Dot(to - from, to - place) > 0) lost = lost || maySuitGetBall(*p, place, speed, offWay);
        // Needed because the last line of the loop assigns to `lost` and could turn it back to
        // false for a later opponent.
        if (lost) continue;
        const XNumber his = getFreemoveArriveTimeTableAndSpeed(*p, to, true);
        // For a through pass the receiver's time is not asked; otherwise the opponent must be
        // there no later than he is.
        const bool isFirst = pass.isThrough() || getFreemoveArriveTimeTableAndSpeed(pass.receiver, to, true) >= his;
        if (his <= arrival && isFirst) lost = maySuitGetBall(*p, to, speed, offWay);
    }
    return lost;
}

}  // namespace

PassSafeJudgeResult PassSafeJudge(Player& passer, const FutureController& opponents, const PassInQuestion& pass) {
    Football& ball = *passer.ball;
    // Without a velocity the ball is judged on the run it already has.
    if (pass.velocity) {
        ball.enterPredictMode();
        ball.Kick(nullptr, *pass.velocity,
                  {.roll = pass.aggravateRotate ? &FootballConfig::Singleton().aggravateRotateRollConfig
                                                : &ConstConfig::Singleton().rollConfig});
    }
    // Built after the trial kick, so that the run it asks for is that of the kick.
    const PassJudge judge(passer, opponents, pass);
    const bool isBlocked = judge.isBlocked(), isLost = judge.isLost();
    // Comes after both answers, as they read the predicted run, and must be reached whenever the
    // mode was entered.
    if (pass.velocity) ball.exitPredictMode();
    using enum PassSafeJudgeResult;
    // Each name says what holds: `BlockSafe` is free on the way but lost at the end, `GetBallSafe`
    // the other way round.
    return isLost ? isBlocked ? None : BlockSafe : isBlocked ? GetBallSafe : AllSafe;
}

PassSafeJudgeResult pointIsSafe(const FutureController& opponents, XVector2 passPoint, XVector2 originPoint, Football& ball,
                                Player* receiver, bool isPassThrough) {
    Player* const passer = ball.pLastKickPlayer();
    // `None` stands for a pass that cannot be judged as well as for one that fails both tests.
    if (!receiver || !passer || !ball.match->comGround->CheckIn(passPoint)) return PassSafeJudgeResult::None;
    const XVector2 from = ball.position2D();
    // The receiver must be there strictly before the ball, except for a through pass. This check
    // comes before the costlier judgement.
    if (!isPassThrough &&
        getFreemoveArriveTimeTable(*receiver, passPoint, true) >= ball.GetBallRunTimeByDistance(distance(from, passPoint)))
        return PassSafeJudgeResult::None;
    // Turned by the angle between the old and the new direction, so the speed stays: 10 degrees
    // between the points turns the velocity by 10.
    const XVector3 velocity = ball.curVelocity.rotate(Math2D::Angle_Dir2Dir(originPoint - from, passPoint - from));
    // The velocity is passed by address; the local outlives the call, which is all that is needed.
    return PassSafeJudge(*passer, opponents, {passPoint, *receiver, FuturePosType::BallBaseNoDelay, &velocity});
}
