#include "match/decisions/get_ball.h"

#include <array>

#include "config/settings/constants.h"
#include "config/settings/match.h"
#include "config/settings/receiving.h"
#include "config/settings/running.h"
#include "config/settings/switches.h"
#include "match/ball/body_contacts.h"
#include "match/ball/flight_segment.h"
#include "match/ball/football.h"
#include "match/ball/possession.h"
#include "match/decisions/ball_line.h"
#include "match/decisions/reach.h"
#include "match/decisions/run_to_ball.h"
#include "match/decisions/set_off.h"
#include "match/decisions/team_questions.h"
#include "match/game_match.h"
#include "match/pitch/ground_data.h"
#include "match/player/body.h"
#include "match/player/practice.h"
#include "match/player/questions.h"
#include "match/player/users_man.h"
#include "match/running/arrival.h"
#include "match/team/match_team.h"
#include "match/touches/touch_fit.h"
#include "math/geometry2d.h"
#include "modules/goal_tables.h"

namespace {

XNumber runTime(const Football& ball, XVector2 place) {
    return ball.GetBallRunTimeByDistance(XVector2::Distance(ball.position2D(), place));
}

bool canMeet(Player& man) {
    return CommonRunToPoint::GetBasicPointCalc(man, RunToPointType::StopBall, true, false).has_value();
}

/// A through ball that comes to him, or whose way he crosses. One that has stopped short of its target comes no more: he would
/// wait for it for ever.
bool comesThrough(Player& man) {
    const Football& ball = *man.ball;
    if (!CommonRunToPoint::IsPassThroughBall(man) || ball.curVelocity == XVector3::zero) return false;
    const XVector2 target = ball.lastKickParam.targetPoint2D(), from = ball.position2D();
    if (FuncSwitchConfig::Singleton().enable_through_stopBall && XVector2::Dot(target - from, ball.curVelDirectionH) > 0)
        return true;
    if (XVector2::Dot(target - from, ball.getPredictEndPos().xz() - from) < 0) return false;
    const XVector3 run = GetAfterBallForwardCorret(man, getTargetForward2Ball(man));
    return Math2D::Point_Cross_SengmentAndLine(target, from, man.position2D(), run.xz()).has_value();
}

/// Seconds within which he need not be there before the ball.
bool isTooLateForThrough(Player& man) {
    const RunToPointConfig& config = RunToPointConfig::Singleton();
    const XVector2 place = CommonRunToPoint::GetPassThorughPoint(man, man.ball->lastKickParam.targetPoint2D());
    const XNumber margin = man.motionEntity.lastFrameIsCanStopBall ? config.passThroughFasterThanBallTime
                                                                   : config.passThroughFasterThanBallTimeRange;
    return earliestArrival(man, place, false, false) > runTime(*man.ball, place) + margin;
}

/// Who is steered and right at a slow, low ball plays it on.
bool playsItOn(const Player& man, XNumber height) {
    const Football& ball = *man.ball;
    const XVector2 velocity = ball.curVelocity.xz();
    return (man.HasInputDirection() || man.pInputInfo.hasCommond()) && velocity.magnitude() <= 5 &&
           XVector3::Distance(man.positionAfter200ms, ball.positionAfter200ms) <= 2 &&
           (man.motionEntity.playerRealVelocity.xz() - velocity).magnitude() <= 10 && height < XNumber::half;
}

bool judgeStop(Player& man) {
    if (takesItDownInRun(man) || setsOff(man)) return true;
    const Football& ball = *man.ball;
    if (takesAlong(man)) return !WhetherBallIsMoreAndMoreFarawayFromPlayer(man, ball);
    const bool isThrough = comesThrough(man);
    const XNumber height = ball.GetCurrentKickMaxY();
    const bool hasIt = man.match->authorityController == &man, isKicker = ball.pLastKickPlayer() == &man;
    const bool hasTakenItDown = isKicker && ball.CheckKickType(BallKickType::StopBall);
    if (hasTakenItDown && man.IsManualControll() && man.HasInputDirection()) return false;       // he runs on with it
    const bool comes = !WhetherBallIsMoreAndMoreFarawayFromPlayer(man, ball) && !hasIt && !isKicker;
    const bool isCandidate =
        isThrough || (comes && canMeet(man)) ||
        (height > 1 && (hasTakenItDown ||
                        (MatchCommonConfig::Singleton().enableFL31701 && !hasIt && canMeet(man))));
    if (!isCandidate || playsItOn(man, height)) return false;
    return !CommonRunToPoint::IsPassThroughBall(man) || !isTooLateForThrough(man);
}

// ---- the earliest point that he reaches ----

struct Search {
    XNumber speedMin, distance2BallLine, heightMax;
    int times;
    XNumber tolerance;                                 ///< metres
};

XVector2 StressGetBallPoint(Player& man, const Search& search) {
    Football& ball = *man.ball;
    const auto onPitch = [&](XVector2 place) { return CommonRunToPoint::AvoidTargetPointOutRange(*man.match, place.x0z()).xz(); };
    const XVector2 from = ball.position2D();
    const PredictEquation* const segment = ball.GetPredictEquation(0);
    if (ball.curVelocity.magnitude() < search.speedMin || !segment) return onPitch(from);
    const XVector2 end = segment->GetPosition2D(segment->duration);
    const auto orEnd = [&](XVector2 place) { return onPitch(place == XVector2::zero ? end : place); };

    const XVector2 now = man.position2D(), soon = man.positionAfter200ms.xz(), foot = ball.GetVerticalPos(now, false);
    const XNumber distance = XVector2::Distance(now, foot);
    if (!ball.IsHighBallNow && XVector2::Dot(from - foot, end - foot) < 0 && distance < search.distance2BallLine &&
        XVector2::Distance(soon, ball.GetVerticalPos(soon, false)) < distance) return orEnd(foot);

    const bool isHigh = segment->GetHighestPosition().y > search.heightMax;
    XNumber falls;
    XVector2 near = isHigh ? segment->GetPositionByHeight(search.heightMax, falls, true).xz() : segment->GetPosition2D(0);
    XVector2 far = ball.GetBallPositionBySpeed(search.speedMin, true).xz();
    for (int step = 0; step < search.times; ++step) {
        const XVector2 middle = (near + far) / 2;
        const XNumber time = runTime(ball, middle), his = earliestArrival(man, middle, true, false);
        const XNumber window = search.tolerance / ball.GetPredictVelocity(time).magnitude();
        if (isHigh ? time >= his && time - his <= 0.1_x : step > 3 && XIntMath::Abs(time - his) <= window) return orEnd(middle);
        (time >= his ? far : near) = middle;
    }
    return orEnd({});
}

XVector2 getGetballPointCalc(Player& man, bool isBackMove) {
    const RunToPointConfig& c = RunToPointConfig::Singleton();
    if (man.motionEntity.isArriveLine && IsInStopBallAcitonGoal(man.executionCom.mCurrentActionGoalType))
        return man.ball->GetVerticalPos(man.position2D(), true);
    if (IsCanStopBall(man)) return CommonRunToPoint::GetCommonRunToPointBasicPoint(man, RunToPointType::StopBall, isBackMove);
    return StressGetBallPoint(man, {c.afterBallGetBallPointBallSpeedMin, c.afterBallGetBallPointDistance2BallLine,
                                    c.afterBallGetBallPointBallHeightMax, c.afterBallGetBallPointCalculationTimes,
                                    c.afterBallGetBallPointDistanceToleranceRange});
}

XVector2 freshGetballPoint(Player& man) {
    if (IsInTargetAnimAndTime(man)) return man.motionEntity.kickBallPos.xz();
    if (IsCanStopBall(man) && CommonRunToPoint::IsPassThroughBall(man)) return passThroughGetBallPoint(man);
    return getGetballPointCalc(man, false);
}

void refreshGetballPoint(Player& man) {
    if (man.StopBallTime == man.match->realTimePassed) return;
    man.StopBallPointLast = man.StopBallPoint;
    man.StopBallPoint = man.team->getballData.cal(man);            // which looks at the old point
    man.StopBallTime = man.match->realTimePassed;
}

}  // namespace

bool IsCanStopBall(Player& man) {
    if (man.ball->kickedCount == 0 && stopTraining(man)) return true;
    if (man.isCanStopBallTime == man.match->realTimePassed) return man.isCanStopBall;
    man.isCanStopBallTime = man.match->realTimePassed;
    return man.isCanStopBall = man.motionEntity.lastFrameIsCanStopBall = judgeStop(man);
}

XVector2 getGetballPoint(Player& man) {
    refreshGetballPoint(man);
    return man.StopBallPoint;
}
XVector2 getGetballPointLast(Player& man) {
    refreshGetballPoint(man);
    return man.StopBallPointLast;
}

XVector2 passThroughGetBallPoint(Player& man) {
    const RunToPointConfig& c = RunToPointConfig::Singleton();
    return StressGetBallPoint(man, {c.passThroughGetBallPointBallSpeedMin, c.passThroughGetBallPointDistance2BallLine,
                                    c.passThroughGetBallPointBallHeightMax, c.passThroughGetBallPointCalculationTimes,
                                    c.passThroughGetBallPointDistanceToleranceRange});
}

XVector2 GetBasicGetBallPoint(Player& man) {
    const Motion& motion = man.motionEntity;
    return IsCanStopBall(man) ? motion.commonRuntoPointTheoryPoint : motion.afterballTheoryPoint;
}

// ---- the team's estimate ----

/// Whoever asks first in a frame sets it; later ones can only bring it nearer to the ball. Men who matter have points of
/// their own, the others go by the team's.
XVector2 TeamGetBallData::cal(Player& man) {
    Football& ball = *man.ball;
    const XNumber now = man.match->realTimePassed, before = now - SyncSetting::interval;
    const XVector2 from = ball.position2D();
    const bool isFresh = now != timeIndex;
    const bool isOwn = isFresh || &man == man.team->controllPlayer || &man == man.team->suitGetBallPlayer ||
                       (man.IsGk() && ball.position.x * man.position().x > 0) ||
                       getFreemoveArriveTimeTableAndSpeed(man, targetPoint, true) <= needTime || man.motionEntity.isArriveLine;
    XVector2 point = GetMinSpeedPoint(ball, targetPoint.x0z()).xz();
    if (isOwn) point = freshGetballPoint(man);

    // A new point has to collect reasons for some frames before he changes his mind.
    const XVector2 old = man.StopBallPoint;
    const XNumber oldDistance = XVector2::Distance(from, old), distance = XVector2::Distance(from, point);
    const bool isHeld = !ball.isKickedLastTime() && XVector2::Dot(ball.curVelDirectionH, from - old) <= 0 &&
                        man.StopBallTime == before && oldDistance < distance;
    man.useNew = !isHeld ? XNumber::hundred
                         : man.useNew + GetBallConfig::Singleton().getBallPoint.getAddAll(
                               XIntMath::Abs(oldDistance - distance), XVector2::Angle(old - man.position2D(), point - man.position2D()),
                               Math2D::Disance_Point2LineDir(man.position2D(), from, ball.curVelDirectionH));
    if (man.useNew < 100) point = old;
    else man.useNew = 0;

    const XNumber chosen = XVector2::Distance(from, point);
    if (isFresh || chosen <= dis2Ball) {
        if (isFresh) timeIndex = now;
        targetPoint = point;
        dis2Ball = chosen;
        needTime = ball.GetBallRunTimeByDistance(dis2Ball);
    }
    return point;
}

// ---- the target of the last kick ----

namespace {

XVector2 getBallTargetPointCalc(Player& man) {
    const Football& ball = *man.ball;
    const XVector2 target = ball.lastKickParam.targetPoint2D();
    if (!CommonRunToPoint::IsPassThroughBall(man)) return target;
    // He looks along the stretch from where he would like it to where it was meant to go, to both sides of his facing.
    const XVector2 wish = CommonRunToPoint::GetPassThorughPoint(man, target), from = man.position2D();
    const XNumber distance = XVector2::Distance(wish, target);
    const XVector2 start = distance > 6 ? target : distance < 2 ? wish : target + (wish - target).normalized() * 2;
    const auto cross = [&](XNumber turn) {
        return Math2D::Point_Cross_SegmentAndSegment(from, from + man.Forward2D.rotate(turn) * 100, start, target);
    };
    const auto left = cross(-45), right = cross(45);
    const XVector2 way = ball.curVelocity.xz().normalized();
    XVector2 place = start;
    if (left && right) place = XVector2::Distance(*left, start) < XVector2::Distance(*right, start) ? *left : *right;
    else if (left && XVector2::Dot(*left - target, way) < 0) place = *left;
    else if (right && XVector2::Dot(*right - target, way) > 0) place = *right;

    const Player* const kicker = ball.pLastKickPlayer();
    const XVector2 getBall = getGetballPoint(man);
    const auto toKicker = [&](XVector2 p) { return XVector2::Distance(kicker->position2D(), p); };
    return kicker && toKicker(getBall) > toKicker(place) ? getBall : place;
}

}  // namespace

XVector2 getBallTargetPoint(Player& man) {
    if (man.ballTargetTime != man.match->realTimePassed) {
        man.ballTargetTime = man.match->realTimePassed;
        man.ballTargetPoint = getBallTargetPointCalc(man);
    }
    return man.ballTargetPoint;
}

XVector2 getTargetPoint(const Player& man) {
    const bool isFree = man.team->GetControllPlayer() != &man && man.IsFreeMoveTypeGoal();
    return isFree ? man.motionEntity.pMoveTargetPoint.xz() : man.position2D();
}

// ---- with his body before an opponent ----

namespace {

/// Somebody who comes for him or the ball.
Player* findPresser(Player& man) {
    Player* opponent = man.oppTeam->GetNearestAfter200ms(man.positionAfter200ms);
    if (!opponent || XVector3::DistanceXZ(opponent->positionAfter200ms, man.positionAfter200ms) > 6) return nullptr;
    const XVector2 his = man.position2D();
    const auto comesFrom = [&](const Player& other) {
        return XVector2::Angle(other.motionEntity.playerRealVelocity.xz(), his - other.position2D());
    };
    if (XVector2::Distance(getTargetPoint(*opponent), his) > 4 || comesFrom(*opponent) > 30)
        opponent = man.oppTeam->GetControllPlayer();
    if (!opponent) return nullptr;
    const XVector2 place = getGetballPoint(man), theirs = opponent->position2D();
    if (!InCollection(opponent->Goal(), HeadGoalType::ManualDefenceController) &&
        (XVector2::Distance(his, place) > 3 || XVector2::Angle(man.ball->position2D() - his, theirs - his) < 30 ||
         comesFrom(*opponent) > 120 / XIntMath::Max(1, XVector2::Distance(his, theirs)))) return nullptr;
    const bool isOnLine = XVector2::Angle(theirs - place, -man.ball->curVelocity.xz()) <
                          RunToPointConfig::Singleton().angleTargetPlayer2BallLine;
    return isOnLine ? nullptr : opponent;
}

}  // namespace

bool NeedProtectedStopBall(Player& man) {
    const RunToPointConfig& config = RunToPointConfig::Singleton();
    const Football& ball = *man.ball;
    Motion& motion = man.motionEntity;
    motion.isInProtectedBallState = false;
    Player* opponent = std::exchange(man.executionCom.protectedStopBallAgainstTarget, nullptr);
    const XVector2 target = getBallTargetPoint(man);
    if (ball.isPassThroughKickBall() &&
        (!motion.hasArrivePassThroughPoint || XVector2::Distance(target, ball.position2D()) <= 2)) return false;
    if (CommonRunToPoint::IsHightBall(ball) || ball.CheckKickType(BallKickType::StopBall)) return false;

    if (opponent) {
        if (XVector3::DistanceXZ(opponent->positionAfter200ms, man.positionAfter200ms) > config.dis2OppPlayer ||
            XVector2::Distance(man.position2D(), getGetballPoint(man)) > config.dis2MyGetBallPoint) return false;
    } else if (!(opponent = findPresser(man))) {
        return false;
    }
    const auto toTarget = [](const Player& one) { return XVector2::Distance(one.position2D(), getTargetPoint(one)); };
    if (toTarget(man) > toTarget(*opponent)) return false;
    switch (man.executionCom.mCurrentActionGoalType) {
        using enum XGoalTypeEnum;
        case FreeMoveIdle: case FreeMoveTransMoves: case FreeMoveMulti: case FreeMoveStop: case FreeMoveAfterBall: break;
        default: return false;
    }
    man.executionCom.protectedStopBallAgainstTarget = opponent;
    return true;
}

// ---- after a ball that he has pushed ahead ----

Foot2Ball getDir_UseFoot2Ball(const Player& man) {
    const XVector3 later = man.ball->GetPredictPos(SyncSetting::ms333);
    const XNumber side = XIntMath::Lerp(0.05_x, 0.15_x, XVector3::DistanceXZ(man.position(), later) / 4);
    return {(man.position() + man.Right3D * (man.usedFoot == FeetStatus::Left ? -side : side)).xz(), later.xz()};
}

namespace {

/// Along the ground. A flying ball loses its speed evenly until it comes down.
XNumber speedOverGround(const Football& ball) {
    const PredictEquation *const segment = ball.GetPredictEquation(0), *const next = ball.getEquation(0, 1);
    if (!segment || segment->roll() || !next) return ball.curVelocity.xz().magnitude();
    const XVector2 start = segment->GetPosition2D(0), end = segment->GetPosition2D(segment->duration);
    return XIntMath::Lerp(segment->GetSpeed(0).xz().magnitude(), next->GetSpeed(0).xz().magnitude(),
                          XVector2::Distance(start, ball.position2D()) / XVector2::Distance(start, end));
}

AfterBall GetAfterBallPointNew(const Player& man) {
    const FreeMoveConfig& config = FreeMoveConfig::Singleton();
    const auto& lead = man.HasInputDirection() ? config.freemoveAfterBallHasInput : config.freemoveAfterBallNoInput;
    const XNumber distance = XIntMath::Interpolation(man.ball->curVelocity.magnitude(), lead.v1, lead.v2, lead.s1, lead.s2);
    const XVector2 place = man.ball->position2D() + man.afterBallDir * distance;
    return {place, (place - man.position2D()).normalized()};
}

/// Where and when he is at the ball.
struct NextTouch { XVector2 place; XNumber time; };
constexpr int longest = 3;                             ///< seconds: what he has not reached by then he does not reach

/// The opponents, and where they can be by and by.
class Opponents {
  public:
    Opponents() = default;
    explicit Opponents(const Player& man, XNumber react = 0.15_x) {
        for (const Player* opponent : man.oppTeam->playerList) reaches[count++] = Reach::of(*opponent, XNumber::half, react);
    }
    bool canTake(XVector3 ball) const { return std::any_of(reaches.begin(), reaches.begin() + count, Takes{ball}); }
    void forgetWhoCanTake(XVector3 ball) {
        count = int(std::remove_if(reaches.begin(), reaches.begin() + count, Takes{ball}) - reaches.begin());
    }
    void goOn() { for (int i = 0; i < count; ++i) reaches[i].goOn(); }

  private:
    struct Takes {
        XVector3 ball;
        bool operator()(const Reach& one) const { return ball.y < body::head && one.has(ball.xz()); }
    };
    std::array<Reach, GroundDataConfig::eleven> reaches;
    int count = 0;
};

bool comesToUsersMan(const Player& man) { return man.IsManualControll() && !hasTouchedLast(man); }

/// A high ball, and before it has bounced.
bool takesItFalling(const Player& man) { return man.IsManualControll() && CommonRunToPoint::IsHightBall(*man.ball); }

/// So much of a way, or a speed, leads where the stick points.
XNumber alongStick(const Player& man, XVector2 way) { return XVector2::Dot(way, man.inputWorldDirection().xz()); }

/// He is to run on where it goes, and would have to turn round with it. To a user's man it may come from the side, too, if it
/// gains ground where the stick points.
bool letsItComeUpWithHim(const Player& man) {
    constexpr int gains = 3, aside = 50;               // m/s, degrees
    const XVector2 stick = man.inputWorldDirection().xz(), velocity = man.ball->curVelocity.xz();
    if (comesToUsersMan(man)) return alongStick(man, velocity) > gains;
    return stick != XVector2() && XVector2::Angle(stick, velocity) < aside;
}

bool needNotSlowDownFor(const Player& man, const NextTouch& touch) {
    constexpr XNumber run = 4, slow = 2;               // m/s
    const XNumber on = alongStick(man, touch.place - man.position2D());
    if (takesItFalling(man)) return on >= run * touch.time - XNumber::half;
    const XNumber his = std::max(run, alongStick(man, man.motionEntity.recordVelocity));
    const XNumber pace = comesToUsersMan(man) ? std::min(his, alongStick(man, man.ball->curVelocity.xz())) : slow;
    return on >= XIntMath::Max(1, pace * touch.time);
}

/// Metres. A second costs him more of them than he could run: who trots before the ball is caught up with. But who is there at a
/// run is off sooner, and who runs back has to turn first. Of places that are as good he takes the one to which he has to run:
/// who stands and waits does not seem to hear his user, and what he could have jogged meanwhile counts against that place.
XNumber worthOf(const Player& man, const NextTouch& touch) {
    constexpr int jog = 3;                             // m/s
    const XVector2 way = touch.place - man.position2D();
    const XNumber on = alongStick(man, way), runs = alongStick(man, man.motionEntity.recordVelocity);
    const XNumber arrives = 2 * on / std::max(touch.time, SyncSetting::interval) - runs;
    const XNumber stands = std::max(XNumber::zero, jog * touch.time - way.magnitude());
    return on - 10 * touch.time + XIntMath::Clamp(arrives, -7, 7) * 0.3_x - stands;
}

/// Who sprints does so, rather than wait for the ball.
bool risksThatTheyAreQuicker(const Player& man) { return comesToUsersMan(man) && man.speedUpKeydown(); }

/// Seconds. Asked for a kick he turns after a slow ball that slips past his feet: where it is just now it is gone by the time
/// that his foot gets there.
XNumber soonestKick(const Player& man) {
    constexpr int slow = 5;                            // m/s
    const XVector2 comes = man.ball->curVelocity.xz() - man.motionEntity.recordVelocity;
    return kicksAtOnce(man) && comes.magnitude() < slow ? 0.25_x : 0;
}

/// A ball that is just coming past he takes with his foot, and one that he takes along with his next step.
Reach reachForBall(const Player& man) {
    Reach his = Reach::of(man, closesWay(man) ? 1.2_x : comesAlong(man) ? 0.8_x : XNumber::half);
    if (takesItFalling(man) && man.speedUpKeydown()) his.fastest = 8;
    return his;
}

/// The first point of the ball's way that he reaches in time, or where it has come up with him, unless somebody cuts it out or it
/// leaves the pitch before. If it is too slow for that a user's man takes it where that is worth most.
NextTouch meet(const Player& man) {
    constexpr int touchLine = 1;                       // metres
    const Football& ball = *man.ball;
    const GroundData& pitch = *man.match->groundData;
    const bool falls = takesItFalling(man), comesUp = letsItComeUpWithHim(man), isRisky = risksThatTheyAreQuicker(man);
    const XNumber soonest = soonestKick(man);
    Reach his = reachForBall(man);
    Opponents theirs = comesUp ? Opponents(man, isRisky ? 0.35_x : 0.15_x) : Opponents();
    std::optional<NextTouch> best, inAir;
    bool isCut = false;
    for (XNumber time = 0;; time += SyncSetting::interval) {
        const XVector3 there = ball.GetPredictPos(time);
        const NextTouch now{there.xz(), time};
        if (!best && inAir && !pitch.CheckIn(now.place)) return *inAir;        // it will be out before it is low
        if (falls && !inAir && there.y < body::head && his.has(now.place)) inAir = now;
        if (isRisky && !falls && !best) theirs.forgetWhoCanTake(there);    // he can't be there before them, and it may get past
        isCut = isCut || theirs.canTake(there);
        const bool hasBounced = falls && ball.GetPredictVelocity(time).y > 0;
        if (best && (isCut || hasBounced || !pitch.CheckInDistance(now.place, touchLine))) return *best;
        if ((time >= soonest && there.y < (falls ? body::thigh : body::head) && his.has(now.place)) || time >= longest) {
            if (!comesUp || isCut || needNotSlowDownFor(man, now)) return now;
            if (!best || (comesToUsersMan(man) && worthOf(man, now) > worthOf(man, *best))) best = now;
            if (time >= longest) return *best;
        }
        his.goOn();
        theirs.goOn();
    }
}

/// Others against a user reckon with the time of a turn and a steady run. That leaves the user his chance.
XVector2 meetSteadily(const Player& man) {
    constexpr XNumber turn = 150, run = 5;             // degrees and metres in a second
    const XVector2 from = man.position2D(), velocity = man.motionEntity.recordVelocity;
    const XVector2 ahead = velocity.magnitude() < 1 ? man.Forward2D : velocity;
    XVector2 place;
    for (XNumber time = 0; time <= 2; time += SyncSetting::interval) {
        place = man.ball->GetPredictPos(time).xz();
        const XVector2 way = place - from;
        if (XVector2::Angle(ahead, way) / turn + way.magnitude() / run <= time) break;
    }
    return place;
}

}  // namespace

/// A ball that goes out before he is there he follows to the line. Near a corner a place far beyond that line may lie nearer to the other one,
/// and would lead him aside. A high one he awaits where it crosses the line.
XVector2 firstMeeting(const Player& man) {
    if (!isPrompt(man)) return meetSteadily(man);
    const auto isIn = [&](XVector2 place) { return man.match->groundData->CheckIn(place); };
    const XVector2 place = meet(man).place;
    if (isIn(place) || !CommonRunToPoint::IsHightBall(*man.ball)) return man.match->groundData->LimitInside(place, 0);
    XVector2 last = man.ball->position2D();
    for (XNumber time = 0; time < longest; time += SyncSetting::interval) {
        const XVector2 next = man.ball->GetPredictPos(time).xz();
        if (!isIn(next)) break;
        last = next;
    }
    return man.match->groundData->LimitInside(last, 0);
}

XNumber timeToMeet(const Player& man) {
    constexpr int run = 7;                             // m/s
    const auto [place, time] = meet(man);
    return time < longest ? time : time + XVector2::Distance(place, man.position2D()) / run;
}

XVector2 beforeItBounces(const Player& man, XVector2 point) {
    constexpr int bounced = 3;                         // metres farther on
    if (!isSteeredInPlay(man) || kicksAtOnce(man) || !CommonRunToPoint::IsHightBall(*man.ball)) return point;
    const XVector2 place = firstMeeting(man);
    return XVector2::Dot(point - place, man.ball->curVelDirectionH) > bounced ? place : point;
}

bool letsItDrop(const Player& man) {
    const Football& ball = *man.ball;
    const Player* const kicker = ball.pLastKickPlayer();
    return man.IsManualControll() && man.HasInputDirection() && CommonRunToPoint::IsHightBall(ball) && kicker && kicker->team != man.team &&
           XVector2::Angle(man.inputWorldDirection().xz(), ball.curVelDirectionH) < 60;
}

bool takesItDownInRun(const Player& man) {
    constexpr XNumber run = 4.5_x, jog = 2.5_x, theirs = 5.5_x, going = 3, start = 0.8_x;            // m/s, seconds
    const Football& ball = *man.ball;
    const XVector2 stick = man.inputWorldDirection().xz();
    const XNumber pace = XVector2::Dot(man.motionEntity.recordVelocity, stick);
    if (!isToRun(man) || hasTouchedLast(man) || !CommonRunToPoint::IsHightBall(ball) || XVector2::Angle(stick, ball.curVelDirectionH) > 60 ||
        (pace < run && !man.speedUpKeydown())) return false;
    const auto [place, time] = meet(man);
    if (time >= longest) return false;
    const XNumber ahead = XVector2::Dot(place - man.position2D(), stick) + XNumber::half;
    const Player* const opponent = man.oppTeam->GetNearest(place.x0z());
    const XNumber his = opponent ? XVector2::Distance(opponent->position2D(), place) : XNumber::MaxValue;
    const bool isRace = time >= XNumber::half && his <= theirs * time;
    // Past an opponent who stands nearer to that place he sprints to be there first, and takes it down with his body between them.
    if (man.speedUpKeydown() && isRace && his < XVector2::Distance(man.position2D(), place)) return false;
    if (pace >= run && ahead >= run * time) return true;
    // Who sprints slows down for one that drops nearer, rather than stand under it, if he gets going before and no opponent is as soon.
    return man.speedUpKeydown() && ahead >= jog * time && (pace >= going || time >= start) && !isRace;
}

bool rollsPast(const Player& man) {
    constexpr XNumber slow = 3, low = XNumber::half;   // m/s, metres
    const Football& ball = *man.ball;
    const Player* const kicker = ball.pLastKickPlayer();
    const XVector2 velocity = ball.curVelocity.xz(), comes = velocity - man.motionEntity.recordVelocity;
    return isSteeredInPlay(man) && kicker && !hasTouchedLast(man) &&
           (kicker->camp == man.camp || receives(man)) && !isAtFeet(ball) &&
           !CommonRunToPoint::IsHightBall(ball) && ball.position.y <= low && !CanNotResponse(man) &&
           std::max(velocity.magnitude(), comes.magnitude()) > slow;
}

bool comesPast(const Player& man) { return isToRun(man) && rollsPast(man); }

bool comesAlong(const Player& man) {
    constexpr int slow = 3;                            // m/s
    const XVector2 velocity = man.ball->curVelocity.xz();
    return comesPast(man) && velocity.magnitude() > slow &&
           XVector2::Angle(man.inputWorldDirection().xz(), velocity) < (man.speedUpKeydown() ? 110 : 90);
}

bool takesAlong(const Player& man) {
    const int back = man.speedUpKeydown() ? 4 : 2;     // m/s
    return comesAlong(man) && XVector2::Dot(man.motionEntity.recordVelocity, man.inputWorldDirection().xz()) > -back;
}

XNumber speedToMeet(const Player& man) {
    const auto [place, time] = meet(man);
    if (time <= SyncSetting::ms100) return XNumber::MaxValue;
    const XVector2 way = place - man.position2D();
    // His speed changes evenly. Who gets his user's pass while he runs away from there turns round first, and not in a wide curve.
    const XNumber along = XVector2::Dot(man.motionEntity.recordVelocity, way.normalized());
    const XNumber now = getsUsersPass(man) ? std::max(XNumber::zero, along) : along;
    return std::max(XNumber::one, 2 * way.magnitude() / time - now);
}

const Player* whoTakesItWithin(const Player& man, XNumber limit) {
    const auto& opponents = man.oppTeam->playerList;
    const auto taker = std::ranges::find_if(opponents, [&](const Player* one) {
        return one != man.ball->pLastKickPlayer() && IsInTargetAnimAndTime(*one) && one->getCurA3dCfg()->preJudgeTime - one->CurMotionTime() < limit;
    });
    return taker == opponents.end() ? nullptr : *taker;
}

std::optional<XVector2> whereTheyTakeItWithin(const Player& man, XNumber limit) {
    const Football& ball = *man.ball;
    if (const Player* const taker = whoTakesItWithin(man, limit)) return taker->motionEntity.kickBallPos.xz();
    if (man.match->authorityController) return {};
    Opponents theirs(man);
    for (XNumber time = 0; time < limit; time += SyncSetting::interval) {
        const XVector3 there = ball.GetPredictPos(time);
        if (theirs.canTake(there)) return there.xz();
        theirs.goOn();
    }
    return {};
}

std::optional<XVector2> whereTheyTakeIt(const Player& man, XNumber sooner) { return whereTheyTakeItWithin(man, meet(man).time - sooner); }

XVector2 throughBall(const Player& host) {
    constexpr int farther = 2;
    const std::optional<XVector2> theirs = host.IsManualControll() ? whereTheyTakeIt(host) : std::nullopt;
    const XVector2 meets = theirs ? *theirs : firstMeeting(host);
    return meets + (meets - host.position2D()).normalized() * farther;
}

bool followsOwnTouch(const Player& man) {
    if (!hasPlayedLast(man)) return false;
    const Football& ball = *man.ball;
    const XVector2 way = ball.position2D() - man.position2D(), run = man.motionEntity.recordVelocity;
    const bool hasRunPast = XVector2::Dot(way, ball.curVelDirectionH) < 0;
    const bool hasLaidItAside = man.HasInputDirection() && (ball.CheckKickType(BallKickType::StopBall) ||
                                                            (run.magnitude() > 2 && XVector2::Angle(run, way) > 60));
    return !man.IsManualControll() || (!hasRunPast && !hasLaidItAside);
}

AfterBall GetAfterBallPoint(const Player& man) {
    if (FreeMoveConfig::Singleton().isNewAfterBall) return GetAfterBallPointNew(man);
    const ConstConfig& config = ConstConfig::Singleton();
    Football& ball = *man.ball;
    // After a touch of his own he runs to where the ball will be slow. Any other ball he takes as soon as he can, if a user plays.
    const XVector2 slow = isPrompt(man, Rivals::All) && !followsOwnTouch(man)
                              ? firstMeeting(man) : ball.GetBallPositionBySpeed(config.Turn_SpeedThreholdMin, true).xz();
    const XNumber speed = speedOverGround(ball);
    const auto [foot, near] = getDir_UseFoot2Ball(man);
    const bool isSlow = speed <= config.Turn_SpeedThreholdMin;
    const XVector2 place = isSlow ? near
                                  : XIntMath::Interpolation(speed, config.Turn_SpeedThreholdMin, config.Turn_SpeedThreholdMax, near, slow);
    return {ball.GetPredictPos(runTime(ball, place)).xz(), (place - (isSlow ? foot : man.position2D())).normalized()};
}

XVector3 getTargetForward2Ball(const Player& man) { return GetAfterBallPoint(man).dir.x0z(); }
