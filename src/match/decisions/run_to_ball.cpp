#include "match/decisions/run_to_ball.h"

#include "config/settings/receiving.h"
#include "config/settings/running.h"
#include "config/tables/contact.h"
#include "match/ball/football.h"
#include "match/decisions/ball_line.h"
#include "match/decisions/get_ball.h"
#include "match/game_match.h"
#include "match/pitch/ground_data.h"
#include "match/player/body.h"
#include "match/player/users_man.h"
#include "match/running/arrival.h"
#include "match/team/match_team.h"
#include "math/geometry2d.h"
#include "math/zones.h"
#include "modules/goal_tables.h"

XVector2 CommonRunToPoint::TargetForDefence(XVector2 targetPoint, XVector2 ballTarget, const Player& attacker) {
    const XNumber near = XIntMath::InverseLerp(10, 2, XVector2::Distance(attacker.position2D(), targetPoint));
    return XVector2::Lerp(ballTarget, targetPoint, near);
}

// ---- a turn before the ball comes ----

namespace {

/// To both sides of where the ball comes from.
XNumber GetExpectRange(const Football& ball) { return ball.curVelDirectionH == XVector2::zero ? 180 : 60; }

XVector2 wish(const Player& man) {
    const XVector2 stick = man.inputWorldDirection().xz();
    return stick == XVector2::zero ? man.Forward2D : stick;
}

}  // namespace

XVector2 CommonAdjustAngle::GetExpectDir(const Player& owner) {
    const XVector2 towardsBall = -owner.ball->curVelDirectionH, wanted = wish(owner);
    const XNumber angle = Math2D::Angle_Dir2Dir(towardsBall, wanted), range = GetExpectRange(*owner.ball);
    return XIntMath::Abs(angle) <= range ? wanted : towardsBall.rotate(angle > 0 ? range : -range);
}

void CommonAdjustAngle::GetAdjustData(Player& owner, XVector2 verticalPos) {
    const Football& ball = *owner.ball;
    const XNumber angle = Math2D::Angle_Dir2Dir(owner.Forward2D, GetExpectDir(owner));
    const XNumber time = SyncSetting::ms400 + SyncSetting::ms333;
    const XVector2 later = ball.GetPredictPos(time).xz(), kickedAt = ball.lastKickData.lastKickPos.xz();
    const bool isTooLate = XVector2::Dot(kickedAt - verticalPos, later - verticalPos) < 0;
    const bool isReady = XVector2::Angle(-ball.curVelDirectionH, owner.Forward2D) <= GetExpectRange(ball) ||
                         owner.isInActionGoal(XGoalTypeEnum::FreeMoveIdle);
    AdjustData& turn = owner.motionEntity.adjustData;
    if (isTooLate || (XIntMath::Abs(angle) < 10 && isReady)) turn.canAdjust = false;
    else turn = {true, angle, time};
}

XVector3 CommonRunToPoint::AdjustStopPoint(Player& player, XVector3 targetPoint, XVector2 crossPoint, bool halfAir) {
    const Football& ball = *player.ball;
    Motion& motion = player.motionEntity;
    const XVector2 need = motion.needDirection.xz();
    const bool mayAdjust = need != XVector2::zero && !ball.IsHighBallNow &&
                           !(ball.CheckKickType(BallKickType::PassThrough) && !motion.hasArrivePassThroughPoint);
    const XNumber range = motion.isUseAdjustPoint ? 55 : 45;
    motion.isUseAdjustPoint =
        mayAdjust && (motion.adjustData.canAdjust ||
                      (!motion.isArriveLine && XVector2::Angle(crossPoint - player.position2D(), need) <= range));
    if (!motion.isUseAdjustPoint && !halfAir) return targetPoint;
    const XVector3 place = targetPoint - CommonAdjustAngle::GetExpectDir(player).x0z() * (halfAir ? 0.1_x : XNumber::half);
    const XVector3 now = motion.pMoveTargetPoint;
    const bool isAlmostSame = XVector3::Angle(place - targetPoint, now - targetPoint) <= 10 &&
                              XVector3::Distance(now, place) <= XNumber::half;
    return isAlmostSame ? now : place;
}

// ---- the stages of his point, in their order ----

namespace {

bool hasStoringForce(XGoalHeadTypeEnum goal) { return InCollection(goal, HeadGoalType::StoringForce); }

class PointOfRun {
  public:
    PointOfRun(Player& man, RunToPointType type)
        : man(man), ball(*man.ball), motion(man.motionEntity), type(type), from(man.position2D()), at(ball.position2D()),
          need(motion.needDirection.xz()), way(ball.curVelocity.xz().normalized()), isHigh(CommonRunToPoint::IsHightBall(ball)),
          isThrough(CommonRunToPoint::IsPassThroughBall(man)), getter(man.oppTeam->betterSuitGetBallPlayer),
          steered(man.oppTeam->GetControllPlayer()) {}

    XVector3 compute() {
        crossPoint = GetCrossPoint2BallLine(from, ball);
        begin();
        if (getter) againstKick(*getter);
        if (steered) againstPresser(*steered);
        shield();
        meetBall();
        leaveOrAdjust();
        stopAside();
        return CommonRunToPoint::AvoidTargetPointOutRange(*man.match, point);
    }
    XVector2 target() const { return ballTarget; }

  private:
    Player& man;
    Football& ball;
    Motion& motion;
    const RunToPointType type;
    const XVector2 from, at;                           ///< where he and the ball are
    const XVector2 need;                               ///< the stick
    const XVector2 way;                                ///< of the ball
    const bool isHigh, isThrough;
    Player* const getter;                              ///< who of the others goes for the ball,
    Player* const steered;                             ///< and who is steered
    const StopBallConfig& config = StopBallConfig::Singleton();
    const RunToPointConfig& run = RunToPointConfig::Singleton();
    XVector2 crossPoint, ballTarget;
    XVector3 point;

    static XNumber distance(XVector2 a, XVector2 b) { return XVector2::Distance(a, b); }
    XNumber runTime(XVector2 place) const { return ball.GetBallRunTimeByDistance(distance(at, place)); }
    XVector3 onBallWay(XVector2 place) const { return ball.GetVerticalPos(place, true).x0z(); }
    /// He may still change how he takes a through ball.
    bool isFree() const { return !isThrough || (motion.hasArrivePassThroughPoint && distance(ballTarget, at) > 2); }

    /// Where he can meet it. A through ball first where it was meant to go.
    void begin() {
        ballTarget = getBallTargetPoint(man);
        if (distance(ballTarget, from) <= 1) motion.hasArrivePassThroughPoint = true;
        const bool isOnItsWay = isThrough && XVector2::Dot(ballTarget - at, way) > 0 && !motion.hasArrivePassThroughPoint;
        point = isOnItsWay ? beforeItBounces(man, GetWishMinSpeedPoint(ball, ballTarget.x0z()).xz()).x0z()
                           : CommonRunToPoint::GetBasicPoint(man, type, false, false);
        motion.commonRuntoPointTheoryPoint = point.xz();
        motion.getPassThroughPositiveState = false;
    }

    // ---- an opponent is about to kick the same ball ----

    /// He looks where the ball goes, not at an opponent who only walks along with it.
    bool countsFor(const Player& opponent) const {
        if (ball.isPassThroughKickBall() && XVector2::Dot(ball.curVelDirectionH, man.Forward2D) > 0) return true;
        return !opponent.motionEntity.isFollowBall || opponent.getCurA3dCfg();
    }

    /// Towards the ball, so that he is there first.
    void goToMeet(XVector2 their, const Player& opponent) {
        if (distance(their, at) > config.disOppTargetPoint2Ball || distance(opponent.position2D(), from) <= config.dis2Opp) return;
        point = positiveGetBallAdjustTargetPoint(30);
        motion.getPassThroughPositiveState = true;
    }
    XVector3 positiveGetBallAdjustTargetPoint(XNumber angle) const {
        if (motion.isArriveLine) return from.x0z();
        const XVector2 toPoint = point.xz() - from;
        const XNumber toBall = Math2D::Angle_Dir2Dir(toPoint, at - from);
        if (XIntMath::Abs(toBall) <= run.changPointAngleLimit) return point;
        const XVector2 turned = toPoint.rotate(toBall > 0 ? angle : -angle);
        const auto cross = Math2D::Point_Cross_LineAndLine(at, ball.curVelocity.xz(), from, turned);
        return cross ? cross->x0z() : point;
    }
    /// To the opponent's point, or on a through ball nearer to the ball.
    void take(XVector3 their, XVector2 asked, const Player& opponent) {
        if (!isThrough) point = their;
        else if (distance(asked, opponent.position2D()) <= config.disOppTargetPoint2Position) goToMeet(asked, opponent);
    }

    void againstKick(Player& opponent) {
        if (motion.isInProtectedBallState || opponent.WhetherGetBall == WhetherGetBall::NotGetBall ||
            !hasStoringForce(opponent.Goal()) || !hasStoringForce(opponent.executionCom.lastFrameRunningHeadGoalType) ||
            !countsFor(opponent)) return;
        const Area3DDataConfigItem* const touch = opponent.getCurA3dCfg();
        if (touch && (touch->isKick() || touch->anim_type == TouchType::Head) && !IsKickRealBallLine(opponent)) return;

        // Who is about to head it stands a little beyond the place where it drops.
        const Motion& his = opponent.motionEntity;
        const XVector3 theirPoint = isHigh && kicksAtOnce(opponent) ? his.commonRuntoPointTheoryPoint.x0z() : his.pMoveTargetPointLast;
        const XVector2 their = theirPoint.xz(), theirBall = getGetballPoint(opponent);
        const XNumber way1 = distance(from, point.xz()), way2 = distance(opponent.position2D(), their);
        if (way1 >= 10 && way2 >= 10) return;
        if (way1 < XNumber::half && way2 < XNumber::half && isHigh) {          // both wait under it
            XNumber time;
            if (distance(at, from) <= XNumber::half) point = ball.GetBouncePointByIndex(0, time).x0z();
            return;
        }
        const bool storing = hasStoringForce(man.Goal());
        const XNumber own = distance(at, point.xz()), toTheir = distance(at, their), toTheirBall = distance(at, theirBall);
        if (toTheir > toTheirBall) {
            if (own < toTheirBall) return;
            if (storing) take(onBallWay(theirBall), theirBall, opponent);
        } else {
            const bool getsBall = man.Goal() == XGoalHeadTypeEnum::Top_GetBall;
            const bool bothGet = getsBall && opponent.Goal() == XGoalHeadTypeEnum::Top_GetBall && isHigh;
            if (own < (bothGet ? toTheirBall : toTheir)) return;
            const bool isNear = distance(point.xz(), their) < 1;
            const XNumber later = isNear && getsBall ? laterThanSteered() : 0;
            const bool waits = isHigh && distance(from, motion.pMoveTargetPointLast.xz()) < XNumber::half &&
                               way2 > XNumber::half && steered && distance(from, at) < distance(steered->position2D(), at);
            if (waits && storing) {
                if (bothGet) point = onBallWay(theirBall);
                else if (!getsBall) point = (point + theirPoint) / 2;
                else if (!isNear || later > config.canStopTimeLimt) point = theirPoint;
            } else if (bothGet) {
                if (storing) take(onBallWay(theirBall), theirBall, opponent);
            } else if (getsBall ? !isNear || later > config.canStopTimeLimt || later < -config.oppLateTimeLimit : storing) {
                take(theirPoint, their, opponent);
            }
        }
        ballTarget = point.xz();
    }
    /// Seconds by which he is later than their steered man, where that one is going.
    XNumber laterThanSteered() const {
        if (!steered) return 0;
        const XVector2 place = steered->motionEntity.pMoveTargetPointLast.xz();
        return getFreeMoveArriveTimePassThrough(man, place, true, false) -
               getFreeMoveArriveTimePassThrough(*steered, place, true, false);
    }

    // ---- an opponent comes for him while he waits ----

    void againstPresser(const Player& opponent) {
        if (motion.recordVelocity.magnitude() >= config.recordSpeedLimit || isHigh || distance(from, point.xz()) >= 1 || !isFree())
            return;
        const XVector2 his = opponent.position2D(), velocity = opponent.motionEntity.realVelocity;
        const XVector3 ballWay = ball.curVelocity.normalized();
        if (XVector2::Angle(at - from, his - from) < 90) {             // from where the ball comes
            const auto cross = Math2D::Point_Cross_SengmentAndLine(at, from, his, velocity);
            if (cross && XVector2::Dot(velocity, *cross - his) > 0) {
                const bool isSooner = distance(his, *cross) / opponent.motionEntity.CurSpeedValue < runTime(*cross);
                const bool isNearer =
                    getter && distance(getter->motionEntity.pMoveTargetPointLast.xz(), at) < distance(point.xz(), at);
                if (isSooner || isNearer) {
                    point = onBallWay(from) - 2 * ballWay;
                    return;
                }
            }
        } else if (XVector2::Angle(from - point.xz(), his - point.xz()) > 15 && distance(his, from) <= 2) {
            point = point - ballWay * config.forwardDistanceLimit;
            return;
        }
        if (ball.curVelocity.xz().magnitude() < 5 && ball.position.y < 1 &&
            XVector3::DistanceXZ(man.positionAfter200ms, ball.positionAfter200ms) < 4) point = ball.positionAfter333ms;
    }

    // ---- his body between opponent and ball ----

    void shield() {
        const XVector2 before = point.xz() - way * 0.7_x;
        motion.protectedStopBallPoint = before;
        if (!NeedProtectedStopBall(man)) return;
        const Player& opponent = *man.executionCom.protectedStopBallAgainstTarget;
        const XVector3 kickedAt = ball.lastKickData.lastKickPos;
        const XVector3 aside = man.position() + (opponent.position() - man.position()).normalized();
        const XNumber longer = XVector3::Distance(point, kickedAt) - XVector3::Distance(aside, kickedAt);
        const bool isAside = longer > run.disProtectGetBall_Min && longer < run.disProtectGetBall_Max;
        if (distance((isAside ? aside : point).xz(), opponent.position2D()) >= 7) return;      // too far off to matter
        XVector2 offset = (opponent.position2D() - before).normalized() * 0.7_x;
        if (need != XVector2::zero) {                  // and on the side away from where he wants to go
            const XVector2 back = -need, velocity = ball.curVelocity.xz();
            if (Math2D::Angle_Dir2Dir(velocity, offset) * Math2D::Angle_Dir2Dir(velocity, back) < 0)
                offset = offset.Rotate(-XIntMath::Clamp(Math2D::Angle_Dir2Dir(offset, back), -45, 45));
        }
        const XVector3 place = (before + offset).x0z();
        motion.isInProtectedBallState = true;
        const bool isThere = XVector3::Distance(man.position(), place) < 0.7_x && runTime(ballTarget) < SyncSetting::ms100;
        point = isThere ? man.position() : place;
    }

    // ---- a kick from the air ----

    /// Nearer to where the ball comes from than an opponent who would have it: behind that one's back he would look on.
    XVector2 before(XVector2 theirs) const { return theirs - way * 0.3_x; }

    /// Where a ball that drops comes before him as high as he can head or volley it: the highest of these touches for which he is in time.
    /// Nowhere if it has flown past each of these places before he gets there: he meets it after it has bounced. A user's man who is asked
    /// for a kick does not wait for a ball of the others that flies over heads if one of them has it before him: he fights for it there.
    std::optional<XVector2> placeInTheAir() const {
        struct Touch { XNumber height, ahead, takes; };            // metres, metres before him, seconds
        constexpr Touch jump{2, XNumber::half, 0.3_x}, header{1.65_x, 0.2_x, 0.2_x}, volley{0.6_x, 0.1_x, 0.2_x};
        constexpr int longest = 3, beside = 1;         // seconds, metres
        constexpr XNumber tooLate = 0.25_x;                        // seconds
        const bool comes = XVector2::Dot(way, from - at) > 0;
        const bool headsAwayFromUser = man.Goal() == XGoalHeadTypeEnum::Top_Clearance && isHurriedByUser(man);
        if (!isHigh || !comes || type == RunToPointType::StopBall || !(kicksAtOnce(man) || headsAwayFromUser)) return {};
        std::optional<XVector2> best;
        XNumber least = XNumber::MaxValue, when;
        for (const auto& [height, ahead, takes] : {jump, header, volley}) {
            XNumber time;
            for (bool wasAbove = false; time < longest; time += SyncSetting::interval) {
                const XNumber now = ball.GetPredictPos(time).y;
                if (wasAbove && now <= height) break;
                wasAbove = now > height;
            }
            if (time >= longest) continue;
            const XVector2 place = ball.GetPredictPos(time).xz() + way * ahead;
            const XNumber late = getFreemoveArriveTimeTableAndSpeed(man, place, true) + takes - time;
            if (late < least) best = place, when = time;
            least = std::min(least, late);
            if (late <= 0) break;
        }
        const Player* const kicker = ball.pLastKickPlayer();
        const bool isTheirs = kicker && kicker->team != man.team && ball.GetCurrentKickMaxY() > jump.height;
        if (best && isTheirs && kicksAtOnce(man))
            if (const auto theirs = whereTheyTakeItWithin(man, when + std::max(least, XNumber::zero))) return before(*theirs);
        if (best && least > tooLate && distance(*best, from) > beside) return {};
        return best;
    }

    /// Where an opponent would have a mate's ball before it is at his chest he goes there, to be first.
    std::optional<XVector2> placeInDuel() const {
        constexpr int longest = 3;                     // seconds
        const Player* const kicker = ball.pLastKickPlayer();
        if (!isHigh || ball.position.y < body::head || !isSteeredInPlay(man) || !kicker || kicker->team != man.team) return {};
        XNumber time;
        while (time < longest && (ball.GetPredictPos(time).y > body::chest || ball.GetPredictVelocity(time).y > 0))
            time += SyncSetting::interval;
        const auto theirs = whereTheyTakeItWithin(man, time);
        return theirs ? std::optional(before(*theirs)) : std::nullopt;
    }

    /// A user's man has to hurry to be there with the ball, and an opponent will be, too: he does not slow down for it before the last metre.
    bool isRaceTo(XVector2 place) const {
        constexpr int last = 1, run = 3;               // metres, m/s
        const XNumber time = runTime(place), far = distance(from, place);
        return isSteeredInPlay(man) && far > last && far > run * time && whereTheyTakeItWithin(man, time + SyncSetting::ms100);
    }

    // ---- the stick ----

    /// The ball is out of his reach there, and comes down farther on.
    bool fliesOver(XVector2 place) const {
        return XVector2::Dot(place - at, way) <= 0 || ball.GetPredictPos(runTime(place)).y > body::head;
    }

    /// A user's man meets the ball as soon as he can, whatever his stick says: that is for the touch. Computers' men do so against him. Where a
    /// steep one comes down beside him he would else keep under it, and be there too late.
    void meetBall() {
        if (letsItDrop(man)) {                         // to where it comes down, if that is behind him
            XNumber time;
            const XVector2 down = ball.GetBouncePointByIndex(0, time) + 0.7_x * way;
            if (XVector2::Dot(down - from, need) > 0) point = down.x0z();
        }
        const bool isInRun = isHigh && takesItDownInRun(man);
        const auto kicksIt = placeInTheAir();
        if (const auto place = kicksIt || isInRun ? kicksIt : placeInDuel()) {
            // Metres: so far before his point he stands, and in a race he aims beyond that.
            constexpr XNumber there = 0.15_x, stops = XNumber::half, races = 2;
            const XVector2 step = *place - from;
            point = (step.magnitude() > there ? *place + step.normalized() * (isRaceTo(*place) ? races : stops) : *place).x0z();
            motion.isInputCorrect = true;
            return;
        }
        if (isHigh && !isInRun) {
            if (isSteeredInPlay(man) && fliesOver(point.xz())) point = firstMeeting(man).x0z();
            return;
        }
        if (isPrompt(man, Rivals::All)) {
            constexpr XNumber farther = 2, there = XNumber::half;      // metres: in a run he does not stop under it
            const XVector2 place = firstMeeting(man), step = place - from;
            const XVector2 on = step.magnitude() < there ? need : step.normalized();       // through that place, and not past it
            point = (place + (isHigh ? on * farther : XVector2())).x0z();
            motion.isInputCorrect = true;
            return;
        }
        const bool was = motion.isInputCorrect;
        const XNumber toWay = was ? run.angle_input2ballDir_con_out : run.angle_input2ballDir_con;
        const XNumber toFacing = was ? run.angle_input2forward_con_out : run.angle_input2forward_con;
        const XNumber facing = was ? run.angle_forward2ballDir_con_out : run.angle_forward2ballDir_con;
        const XNumber place = was ? run.angle_player2ballDir_con_out : run.angle_player2ballDir_con;
        const XNumber toBall = was ? run.angle_input2Ball_con_out : run.angle_input2Ball_con;
        motion.isInputCorrect = false;
        if (XVector2::Angle(need, way) <= toWay || XVector2::Angle(need, man.Forward2D) >= toFacing ||
            XVector2::Angle(man.Forward2D, way) <= facing || XVector2::Angle(at - from, way) <= place) return;
        const XVector2 sooner = CommonRunToPoint::GetSpeedPoint(man, point.xz());
        const XNumber across = XIntMath::Abs(XVector2::Dot(motion.realVelocity, way.rotate(90)));
        if (XVector2::Angle(need, sooner - from) >= toBall || across >= run.speed_goto_ball + (was ? 1 : 0)) return;
        point = sooner.x0z();
        motion.isInputCorrect = true;
    }

    void leaveOrAdjust() {
        if (motion.isInProtectedBallState || motion.isInputCorrect) return;
        motion.isInCanLeaveBall = NoNeedGetBall();
        if (need == XVector2::zero) {
            point = CommonRunToPoint::AdjustStopPoint(man, point, crossPoint, false);
        } else if (motion.isInCanLeaveBall) {
            LeaveBallDir();
            if (const auto place = CorrectLeaveBall()) point = *place;
        }
    }

    // ---- letting it run past him ----

    /// Nobody is behind him, and the stick points along the ball's way.
    bool NoNeedGetBall() {
        const auto& limit = config.leaveBallStop;
        if (man.Goal() != XGoalHeadTypeEnum::Top_GetBall || (getter && getter->WhetherGetBall != WhetherGetBall::NotGetBall) ||
            need == XVector2::zero) return false;
        const XVector2 cross = ball.GetVerticalPos(from, true), direction = ball.curVelDirectionH.normalized();
        const XVector2 there = ball.GetPredictPos(getFreemoveArriveTimeTableAndSpeed(man, cross, true)).xz() - cross;
        const XNumber aside = distance(from, cross), turn = XVector2::Angle(need, direction);
        const XNumber toSlow = distance(ball.GetBallPositionBySpeed(limit.ballSpeedExp, true).xz(), from);
        const bool was = motion.isInCanLeaveBall;
        if (XVector2::Dot(there, direction) >= 0) return false;
        if (was ? aside > limit.disPlayer2CrossMax || toSlow <= limit.disBallPre2PlayerMin || turn > limit.angleInput2BallDirMax
                : ball.IsHighBallNow || there.magnitude() < limit.disBall2CrossMin || there.magnitude() > limit.disBall2CrossMax ||
                      aside > limit.disPlayer2CrossMin || turn > limit.angleInput2BallDirMin ||
                      XVector2::Dot(man.Forward2D, cross - from) < 0 ||
                      XVector2::Angle(direction, man.Forward2D) <= limit.anglePlayer2BallDirLimit ||
                      toSlow <= limit.disBallPre2PlayerMax) return false;
        const auto& strip = was ? limit.rectangleMin : limit.rectangleMax;
        return man.match->groundData->CheckIn(cross + direction * strip.disLong) && IsNearNoOppPlayer(strip.disLong, strip.disWideHalf);
    }
    bool IsNearNoOppPlayer(XNumber length, XNumber halfWidth) const {
        const Rectangle strip(crossPoint, crossPoint + ball.curVelDirectionH.normalized() * length, halfWidth);
        return std::ranges::none_of(man.oppTeam->playerList, [&](const Player* opponent) { return strip.CheckIn(opponent->position2D()); });
    }
    /// To which side he steps: he keeps one for a while.
    void LeaveBallDir() const {
        int& side = motion.stateReadyForward;
        if (side < -1 || side > 1) return;
        const XNumber angle = Math2D::Angle_Dir2Dir(man.inputWorldDirection().xz(), way);
        side = angle < -120 || angle > 120 ? 0 : angle >= -20 * side ? 1 : -1;
    }
    /// Beside the place where it will be slow, on his side or on the other one.
    std::optional<XVector3> CorrectLeaveBall() {
        const XVector2 aside = way.rotate(motion.stateReadyForward * 90) * 0.2_x, near = crossPoint + aside;
        const auto mirrored = [&](XVector2 place) { return Math2D::PointToLineMirror(place, at, ball.curVelocity.xz()); };
        const bool isBeyond = XVector2::Dot(from - crossPoint, near - crossPoint) < 0;
        const XVector2 slow = ball.GetBallPositionBySpeed(4, true).xz() + aside;
        // Who has a side keeps it up to 2 metres.
        const auto isAt = [&](bool isOther, XNumber range) {
            return isOther ? isBeyond && distance(mirrored(near), from) <= range : distance(near, from) <= range;
        };
        using enum LeaveBallType;
        LeaveBallType& mode = motion.leaveBallType;
        const bool isOther = mode == LeaveBallPointDefault;
        if (isAt(isOther, mode == None ? 0.7_x : 2)) mode = isOther ? LeaveBallPointDefault : LeaveBallPoint;
        else if (isAt(!isOther, 0.7_x)) mode = isOther ? LeaveBallPoint : LeaveBallPointDefault;
        else mode = None;
        if (mode == None) motion.isInCanLeaveBall = false;
        if (mode == None || (mode == LeaveBallPointDefault && !isBeyond)) return {};
        return (mode == LeaveBallPoint ? slow : mirrored(slow)).x0z();
    }

    // ---- a step aside, so that the ball goes to where he wants to ----

    void stopAside() {
        bool& steps = motion.stopBallWithInput;
        const XNumber angle = XVector2::Angle(need, way);
        if (need == XVector2::zero || isHigh || motion.isInProtectedBallState || !isFree() || motion.isInCanLeaveBall ||
            motion.isInputCorrect || angle <= (steps ? 15 : 30) || angle >= (steps ? 175 : 150)) {
            steps = false;
            return;
        }
        const XVector2 target = point.xz();
        const bool isRight = Math2D::Angle_Dir2Dir(way, need) > 0, isHeRight = Math2D::Angle_Dir2Dir(way, from - target) > 0;
        const XVector2 aside = motion.isArriveLine ? way.rotate(isRight ? -90 : 90)
                                                   : (from - target) * (isRight == isHeRight ? -1 : 1);
        const XVector2 place = target + aside.normalized() * config.dis2TargetPoint;
        if (!steps && runTime(place) <= getFreeMoveArriveTimeNegative(man, place, false) + config.playerArrivePointFasterThanBallTime)
            return;
        point = place.x0z();
        steps = true;
    }
};

}  // namespace

void CommonRunToPoint::ComputePoint() {
    Reset();
    dir_ball = ball.curVelocity.xz().normalized();
    PointOfRun run(player, type);
    const XVector3 place = run.compute();
    targetPoint = place;
    Motion& motion = player.motionEntity;
    motion.pMoveTargetPoint = place;
    motion.calculateMovePosition = place.xz();
    // Whoever knocked it up had no target: a user's man is in time when he is where he will take it.
    const XVector2 meets = player.IsManualControll() && IsHightBall(ball) ? place.xz() : run.target();
    motion.pArrivePassThroughTime = ball.GetBallRunTimeByDistance(XVector2::Distance(ball.position2D(), meets));
}
