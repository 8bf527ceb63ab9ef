// Who is at the ball first, and cutting out a pass on its way.
#include "match/ball/football.h"
#include "match/decisions/attribute_contest.h"
#include "match/decisions/ball_line.h"
#include "match/decisions/get_ball.h"
#include "match/decisions/run_to_ball.h"
#include "match/game_match.h"
#include "match/leaves/leaf_view.h"
#include "match/player/property.h"
#include "match/running/arrival.h"
#include "match/team/match_team.h"

namespace {

// ---- who is there first? ----

struct ConditionPlayerArriveTimeVSBallArriveTime {
    // CrossPoint falls back on the opposing team's point when the ways do not cross.
    ENUM_INSIDE(PointType, CrossPoint, OppGetBallPoint, MyGetBallPoint)
    AimPlayer aimPlayer{};
    PointType pointType{};
    CompareType compare{};
    XNumber checkValue;                                ///< seconds that he comes later
    FIELDS(ConditionPlayerArriveTimeVSBallArriveTime, aimPlayer, pointType, compare, checkValue)
    bool holds(const LeafView& now) const {
        const Player* const aim = now.GetAimPlayer(aimPlayer);
        // Without a player or a point the condition fails, whatever compare asks for.
        const std::optional<XVector2> point = aim ? pointFor(*aim, now.ball) : std::nullopt;
        if (!point) return false;
        const XVector2 way = *point - now.ball.position2D(),
                       rest = now.ball.getPredictEndPos().xz() - now.ball.position2D();
        // The function gets a bare length, so this time does not tell whether the point lies ahead
        // of the ball or behind it; the sign comes in below.
        const XNumber time = now.ball.GetBallRunTimeByDistance(way.magnitude());
        // A point behind the ball, as seen along its way to its predicted end, gets a negative
        // ball time. If he needs 2 s and the ball 0.5 s, the difference is 1.5 for a point ahead
        // and 2.5 for one behind.
        return CompareNumber(getFreemoveArriveTimeTable(*aim, *point, false) -
                                 (XVector2::Dot(way, rest) < 0 ? -time : time), checkValue, compare);
    }

  private:
    std::optional<XVector2> pointFor(const Player& aim, const Football& ball) const {
        if (pointType == PointType::CrossPoint) {
            const XVector2 target = aim.motionEntity.pFreeMoveTempPoint.xz();
            if (const auto crossing = ball.GetLineSegmentCrossPoint(aim.position2D(), target)) return crossing;
        }
        // Mine and the opponents' are meant from aim's side, not the host's: for
        // AttackerController, aim belongs to the host's opponents.
        const MatchTeam& team = pointType == PointType::MyGetBallPoint ? *aim.team : *aim.oppTeam;
        Player* const steered = team.GetControllPlayer();
        return steered ? std::optional(getGetballPoint(*steered)) : std::nullopt;
    }
};

/// Two times against each other: the ball's to where he runs, and his own, by the way in which he runs.
struct ConditionCheckFramesRelationship {
    ENUM_INSIDE(TimeType, Ball, PlayerPositive, PlayerNegative, PlayerPassThrough)
    TimeType TimeTypeA{}, TimeTypeB{};
    CompareType compareType{};
    XNumber timeCompare;
    FIELDS(ConditionCheckFramesRelationship, TimeTypeA, TimeTypeB, compareType, timeCompare)
    bool holds(const LeafView& now) const {
        // Positive when A takes longer: 1.2 s against 0.9 s gives 0.3, which is compared with
        // timeCompare. Swapping the two turns the sign.
        return CompareNumber(timeOf(now, TimeTypeA) - timeOf(now, TimeTypeB), timeCompare, compareType);
    }

  private:
    static XNumber timeOf(const LeafView& now, TimeType type) {
        // One target for every type, or the two times could not be set against each other.
        const XVector2 target = now.host.motionEntity.pFreeMoveTempPoint.xz();
        switch (type) {
            case TimeType::Ball:
                return now.ball.GetBallRunTimeByDistance(XVector2::Distance(now.ball.position2D(), target));
            case TimeType::PlayerNegative: return getFreeMoveArriveTimeNegative(now.host, target, false);
            default: return getFreeMoveArriveTimePassThrough(now.host, target, true, false);
        }
    }
};

/// He is at his target before the ball; or, if that is near, where a low ball passes him.
struct ConditionIsStopBallNear {
    XNumber time, speedMax = 5.5_x, speedMin = 3, disCross, speedInvertLimit = -5;
    FIELDS(ConditionIsStopBallNear, time, speedMax, speedMin, disCross, speedInvertLimit)
    bool holds(const LeafView& now) const {
        const XVector2 place = now.host.position2D(), target = now.host.motionEntity.pMoveTargetPoint.xz();
        // The part of his recorded velocity that leads to the target: at speed 6 it is 6 straight
        // towards it, 0 across and -6 straight away.
        const XNumber towards = XVector2::Dot(now.host.motionEntity.recordVelocity, (target - place).normalized());
        // With the defaults, a man who stands still is credited with 3 and one at 8 with 5.5.
        const XNumber speed = XIntMath::Clamp(towards, speedMin, speedMax);
        if (CommonRunToPoint::isFasterThanBall(now.host, target, speed, time)) return true;
        // This needs the unclamped value, since the clamp hides that he runs away. With the
        // default limit, moving away at 5 or more rules out the second chance, at 4 it does not.
        if (now.ball.IsHighBallNow || towards <= speedInvertLimit) return false;
        const XVector2 passing = GetPlayer2BallLineCrossPoint(now.host, now.ball);
        return XVector2::Distance(place, passing) <= disCross &&
               CommonRunToPoint::isFasterThanBall(now.host, passing, speed, time);
    }
};

// ---- cutting it out. The better he stands by nature, the farther he reaches ----

/// The ball has gone past the point where he would cut it out, or there is none.
struct ConditionInterceptOnLineBallAfterPoint {
    XNumber smoothTime;                                ///< seconds that the ball has to be past it
    FIELDS(ConditionInterceptOnLineBallAfterPoint, smoothTime)
    bool holds(const LeafView& now) const {
        const auto point = calRunToInterceptOnlinePoint(now.host, now.ball);
        const XVector2 velocity = now.ball.curVelocity.xz();
        // Shifting the point forward by smoothTime equals setting the ball back by it. At speed 10
        // and 0.2 s that is 2, so a point 1 behind the ball still counts as ahead and one 3 behind
        // as passed. A ball at rest gives 0, so false as long as there is a point.
        return !point || XVector2::Dot(*point + velocity * smoothTime - now.ball.position2D(), velocity) < 0;
    }
};

XNumber standing(const Player& player) {
    return PropertyPercentage1::calValue(player.property->GetPropertyValue(PropertyType::station), 1);
}

/// The ball has still to pass him.
struct ConditionInterceptOnLineDropPointOnBallLine {
    XNumber extraDis;                                  ///< metres by which its way counts as longer, at both ends
    FIELDS(ConditionInterceptOnLineDropPointOnBallLine, extraDis)
    bool holds(const LeafView& now) const {
        const XVector2 nearest = now.ball.GetVerticalPos(now.host.position2D(), true);
        const XVector2 longer = extraDis > 0 ? now.ball.curVelocity.xz().normalized() * extraDis : XVector2();
        const XVector2 from = now.ball.position2D() - longer;
        const XVector2 to = now.ball.GetBasePositionWithoutDelayTime() + longer;
        // The product is negative when his nearest point lies between the two ends. On a way from
        // 0 to 10, a point at 4 gives -4 * 6 = -24 and holds; at 12 it gives -12 * -2 = 24 and
        // does not. With extraDis 3 the ends are -3 and 13, and -15 * 1 lets it hold.
        return XVector2::Dot(from - nearest, to - nearest) <= 0;
    }
};

// He is near enough to the ball's line, judged by where he will be in 200 ms.
struct ConditionInterceptOnLineDropPointToBallLine {
    XNumber distance, basicdis;                        ///< for the best defender more; for all
    FIELDS(ConditionInterceptOnLineDropPointToBallLine, distance, basicdis)
    bool holds(const LeafView& now) const {
        const XVector2 place = now.host.positionAfter200ms.xz();
        // With standing 0.5, distance 2 and basicdis 1 he reaches 2. Squaring below hides a sign,
        // so the settings have to keep this at zero or more.
        const XNumber reach = standing(now.host) * distance + basicdis;
        return XVector2::DistanceSquare(place, now.ball.GetVerticalPos(place, true)) < reach * reach;
    }
};

/// He has taken in the pass.
struct ConditionInterceptReactionTime {
    XNumber minValue = 0.1_x, maxValue = 0.3_x;        ///< seconds
    FIELDS(ConditionInterceptReactionTime, minValue, maxValue)
    bool holds(const LeafView& now) const {
        // After any other kind of kick the condition fails, however long ago it was.
        const bool isPass =
            now.ball.CheckKickType(BallKickType::Pass) || now.ball.CheckKickType(BallKickType::PassThrough);
        return isPass && now.match.realTimePassed - now.ball.lastBeKickedTime >
                             XIntMath::Lerp(minValue, maxValue, standing(now.host));
    }
};

}  // namespace

// Conditions with settings are structs with FIELDS; those with nothing to set are plain functions.
static constexpr Leaf leaves[] = {
    leaf<ConditionPlayerArriveTimeVSBallArriveTime>, leaf<ConditionCheckFramesRelationship>,
    leaf<ConditionIsStopBallNear>, leaf<ConditionInterceptOnLineBallAfterPoint>,
    leaf<ConditionInterceptOnLineDropPointOnBallLine>, leaf<ConditionInterceptOnLineDropPointToBallLine>,
    leaf<ConditionInterceptReactionTime>,

    {"ConditionIsCanStopBall", [](const LeafView& now) { return IsCanStopBall(now.host); }},
    {"ConditionOppositeControllerWillMeetBallBeforeMe",
     [](const LeafView& now) {
         // Strictly earlier, so equal times give false. Both calls pass the same 5, which keeps
         // the two times comparable.
         return GetMeetTime(now.host.oppTeam->GetControllPlayer(), now.ball, 5) < GetMeetTime(&now.host, now.ball, 5);
     }},
    {"ConditionCanInterceptBallOnline",                // right before the receiver
     [](const LeafView& now) {
         Player* const receiver = now.host.oppTeam->readyReceiver;
         // A missing receiver leaves the point empty, and the test of it below then stops before
         // *receiver is touched.
         const auto point = receiver ? calRunToInterceptOnlinePoint(now.host, now.ball) : std::nullopt;
         return point && XVector2::Distance(*point, getGetballPoint(*receiver)) < 2;
     }},
};
extern const std::span<const Leaf> interceptionLeaves = leaves;
