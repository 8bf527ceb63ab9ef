// Where a goalkeeper meets a ball that comes into his half.
#include "config/settings/goalkeeping.h"
#include "config/settings/match.h"
#include "football/footballer_card.h"
#include "football/match_info.h"
#include "match/ball/football.h"
#include "match/decisions/attribute_contest.h"
#include "match/decisions/get_ball.h"
#include "match/decisions/run_to_ball.h"
#include "match/decisions/shots.h"
#include "match/game_match.h"
#include "match/pitch/ground_component.h"
#include "match/player/property.h"
#include "match/report.h"
#include "match/running/arrival.h"
#include "match/team/match_team.h"
#include "math/geometry2d.h"
#include "math/zones.h"

using Keeper = JudgeGKCatchingBallMovePoint;
using enum BallKickType;

namespace {

XNumber skill(const Player& player, PropertyType type) {
    return PropertyPercentage1::calValue(player.property->GetPropertyValue(type), 1);
}

/// Somebody stands between him and the ball, or nearly.
XNumber blockedSight(Player& player) {
    const GoalKeeperConfig& config = GoalKeeperConfig::Singleton();
    const Football& ball = *player.ball;
    // A strip from him to the ball, as wide as the config says. The list holds him too, so the
    // test has to leave him out.
    const Rectangle sight(player.position2D(), ball.position2D(), config.GKReactionParam_BlockDis);
    const auto isInWay = [&](const Player* other) { return other != &player && sight.CheckIn(other->position2D()); };
    if (std::ranges::none_of(player.match->playerList, isInWay)) return 0;
    const auto data = player.property->manager_spmove.GetSpmoveData(SpmoveLogicId::EyeFastChips);
    // The special move helps only against a shot. Its own delay then replaces the configured one,
    // and is not added to it.
    if (data.empty() || !ball.CheckKickType(Shoot)) return config.GKReactionParam_Block2;
    player.ShowSpmoveByLogicId(SpmoveLogicId::EyeFastChips);
    return data.front();
}

/// Seconds until he may dive after a kick: less for a good goalkeeper, a poor shot, a long way.
XNumber getGKReactionT(Player& player) {
    const GoalKeeperConfig& config = GoalKeeperConfig::Singleton();
    const Football& ball = *player.ball;
    // Without hard shots the time is fixed: ability, distance and blocked sight do not count.
    if (!player.match->kind.hasHardShots) return config.GKReactionTimeInNewbie;
    const BallKickType kick = ball.LastKickType();
    const bool isShot = kick == Shoot || kick == FreeKick || kick == FreeKick_InDirect || kick == PenaltyKick;
    // Whatever is no shot, or has no known kicker, counts like a roll of one, so the whole
    // `GKReactionTimeParam_Add` is taken off.
    const XNumber chance = isShot && ball.pLastKickPlayer() ? ball.pLastKickPlayer()->roll_percentage : XNumber::one;
    const XNumber base = config.GKReactionUpTime - config.GKReactionTimeParam * skill(player, PropertyType::gk_reaction) -
                         chance * config.GKReactionTimeParam_Add;
    const XNumber distance = XVector2::Distance(player.position2D(), ball.position2D());
    return base + config.ReactionParam_Distance.GetInterpolation(distance) + blockedSight(player);
}

XNumber getTimeBallToPoint(const Football& ball, XVector2 point) {
    const XVector2 way = point - ball.position2D();
    // Zero for a place behind the ball, since it will not come back there. Otherwise the straight
    // distance counts, not the length of a curved way.
    return XVector2::Dot(way, ball.curVelDirectionH) < 0 ? 0 : ball.GetBallRunTimeByDistance(way.magnitude());
}

/// Where the attackers mean to play the ball next.
XVector2 nextTouch(Player& attacker) {
    using enum XGoalHeadTypeEnum;
    switch (attacker.Goal()) {
        // Who cannot stop the ball has a target that says nothing about his touch, so he leaves
        // the switch and is asked for his get-ball point instead.
        case Top_GetBall: if (!IsCanStopBall(attacker)) break; [[fallthrough]];
        case Top_Pass: case Top_PassHigh: case Top_PassThrough: case Top_PassThroughHigh: case Top_Shoot:
        case Top_ShootFlip: case Top_ShootPush: return attacker.motionEntity.pMoveTargetPoint.xz();
        default: break;
    }
    return getGetballPoint(attacker);
}

// Half the width and the depth of his area, from 7 and 9 at a station of 0 up to 15 each at 1. A
// station of 0.5 gives 11 and 12.
XNumber width(XNumber station) { return XIntMath::Min(15, 7 + 8 * station); }
XNumber depth(XNumber station) { return XIntMath::Min(15, 9 + 6 * station); }

}  // namespace

XNumber Keeper::getGKTouchBallHeight(const Player& player) {
    const GoalKeeperConfig& config = GoalKeeperConfig::Singleton();
    // As a share of 210, capped at one: a height of 189 counts 0.9. A man without info counts as
    // fully tall.
    const XNumber tall = player.info ? XNumber(player.info->config.height) / 210 : XNumber::one;
    return 2.5_x * (config.weight_height * XIntMath::Min(1, tall) + config.weight_jump * skill(player, PropertyType::jump));
}

XNumber Keeper::getTimeFromPoint2Point(const Player& player, XVector2 to) const {
    const auto& early = GoalKeeperConfig::Singleton().catchingBall;
    const XNumber time = getFreeMoveArriveTimeNegative(player, to, false);
    // Exactly one margin is added, and a ball towards the goal goes before his special moves. As
    // that test reads `endPoint`, the same place can take another time once the end has moved.
    if (isExpendgoalOn(player))
        return time + (player.ball->IsHighBallNow ? early.time_HighBallGKArriveEarly : early.time_LowBallGKArriveEarly);
    if (player.property->CheckSpmove(SpmoveLogicId::DefGK)) return time + early.time_NegativeGKArriveEarly;
    if (player.property->CheckSpmove(SpmoveLogicId::AttGK)) return time + early.time_PositiveGKArriveEarly;
    return time + early.time_NormalGKArriveEarly;
}

bool Keeper::isReachable(const Player& player, XVector2 place) const {
    const Football& ball = *player.ball;
    const XNumber time = getTimeBallToPoint(ball, place);
    return getTimeFromPoint2Point(player, place) < time && ball.GetPredictPos(time).y < getGKTouchBallHeight(player);
}

// ---- a kick ----

void Keeper::followKick(Player& player) {
    const Football& ball = *player.ball;
    const BallKickType kick = ball.LastKickType();
    XNumber moves = GoalKeeperConfig::Singleton().GKMOveReactionTime, dives = getGKReactionT(player);
    // The order matters: each of these lines may overrule the ones before. A dribble stays at 0
    // even if he has read it, because the smaller time wins there.
    if (kick == Dribble || kick == StopBall) moves = dives = 0;
    if (hasReadShot(player)) moves = dives = std::min(dives, 0.1_x);       // from the swing of the leg
    if (kick == Capsule && ball.pLastKickPlayer() == &player) moves = dives = 0.1_x;
    ballKickedCount = ball.kickedCount;
    // He works from where the ball will be when his legs obey him: with 0.3 seconds to wait, from
    // its place 0.3 seconds ahead.
    startPoint = ball.GetPredictPos(moves).xz();

    const Player* const attacker = player.oppTeam->GetControllPlayer();
    const XVector2 onGoalLine = ball.getPredictPosByX(player.team->GetBottomLine()).xz();
    switch (kick) {
        case Shoot: endPoint = onGoalLine; break;
        case FreeKick:
            // A free kick is aimed at the goal line only while the opponent in control is in the
            // action of shooting it; otherwise it counts as a pass to its base position.
            endPoint = attacker && attacker->isInActionGoal(XGoalTypeEnum::ShootFreeKick) ? onGoalLine : ball.GetBasePositionPre();
            break;
        case CatchingBallKeepOff: case Steal: case SlideTackle: case InterceptPass: case InterceptNormal: case Capsule:
        case PostBounceKick: endPoint = ball.getPredictEndPos().xz(); break;
        case CornerKick: endPoint = ball.position2D(); break;
        default: endPoint = ball.GetBasePositionPre(); break;
    }
    auto& shot = player.match->report->tmpBRShootData;     // until there is one, nobody has taken it
    if (shot.shoot_footballer.player_id && shot.shoot_team != player.camp) shot.gk_resp_time = moves.raw;
    const XNumber now = player.match->realTimePassed;
    leftReactionTime = moves;
    leftCatchingBallReactionTime = dives;
    // The ends are kept as match times, and what is left is worked out from them in each frame, so
    // no rounding adds up.
    reactionCountEndTime = now + moves;
    CatchingBallreactionCountEndTime = now + dives;
    // The old point lay on the way of the kick before, and would make `Judge` believe that the
    // ball has already passed it.
    point2JudgeCancatch.reset();
}

/// Both countdowns go on. False while he cannot move yet.
bool Keeper::endReaction(const Player& player) {
    // Looks one frame ahead, because the frame in which the legs reach 0 still returns false. With
    // a wait of three frames he is held in the kick's frame and the two after it, and moves in the
    // third.
    const XNumber now = player.match->realTimePassed + SyncSetting::interval;
    if (leftCatchingBallReactionTime > 0)
        leftCatchingBallReactionTime = XIntMath::Max(0, CatchingBallreactionCountEndTime - now);
    if (leftReactionTime > 0) {
        leftReactionTime = XIntMath::Max(0, reactionCountEndTime - now);
        return false;
    }
    // -1 says that the countdown is over. The legs can be free while the dive still has to wait.
    leftReactionTime = -1;
    if (leftCatchingBallReactionTime <= 0) leftCatchingBallReactionTime = -1;
    return true;
}

// ---- the point ----

/// The first place from `start` on that he reaches, between one that he does reach and one that he does not.
void Keeper::choosePoint(Player& player, XVector2 way) {
    const Football& ball = *player.ball;
    const XNumber height = getGKTouchBallHeight(player);
    const auto isInTime = [&](XVector2 place) { return getTimeFromPoint2Point(player, place) < getTimeBallToPoint(ball, place); };
    const auto isLow = [&](XVector2 place) { return ball.GetPredictPos(getTimeBallToPoint(ball, place)).y < height; };
    std::optional<XVector2> best;
    // Both are set together, so a fallback taken below also becomes the point that the later
    // questions judge.
    const auto take = [&](XVector2 place) { best = point2JudgeCancatch = place; };
    const auto search = [&](XVector2 good, XVector2 bad) {
        // Seven halvings leave 1/128 of the way: 12.8 shrink to 0.1. `good` is not tested itself,
        // so if no middle can be reached, `best` stays as it was.
        for (int halving = 0; halving < 7; ++halving) {
            const XVector2 middle = (good + bad) / 2;
            const bool isGood = isReachable(player, middle);
            if (isGood) take(middle);
            (isGood ? good : bad) = middle;
        }
    };

    // How far along the way he stands, which needs `way` to have length one. From (30, 0) to (50,
    // 0), a keeper at (45, 4) has 15 and his foot at (45, 0); one at x = 52 has 22, beyond the
    // end.
    const XNumber along = XVector2::Dot(player.position2D() - startPoint, way);
    if (along < 0 || along > XVector2::Distance(startPoint, endPoint)) {       // he does not stand beside its way
        if (isInTime(endPoint)) {
            if (isLow(endPoint)) take(endPoint);
            search(endPoint, startPoint);
        }
        if (!best) {
            Player* const attacker = player.oppTeam->GetControllPlayer();
            const auto toBall = [&](XVector2 place) { return XVector2::DistanceSquare(place, ball.position2D()); };
            const XVector2 touch = attacker ? getGetballPoint(*attacker) : endPoint;
            // Nothing can be reached: he goes for the attacker's touch if that is nearer to the
            // ball than the end, and for the end otherwise.
            take(toBall(touch) < toBall(endPoint) ? touch : endPoint);
        }
    } else {
        const XVector2 foot = startPoint + way * along;
        if (!isInTime(foot)) {
            // Too late even at the nearest place, so only the part beyond it is left, where the
            // ball needs longer.
            search(endPoint, foot);
        } else {
            const bool low = isLow(foot);
            if (low) take(foot);
            // He is there in time. If the ball is low he tries to meet it earlier; if it flies
            // over him, the search begins at the end, where it may have come down.
            search(low ? foot : endPoint, startPoint);
        }
        if (!best) take(endPoint);
    }
    // Both branches take a fallback when the search finds nothing, so there is a value here.
    movePoint = *best;
}

void Keeper::Judge(Player& player) {
    Football& ball = *player.ball;
    const XNumber now = player.match->realTimePassed;
    // Judged once per match time. Whoever asks again in the same frame gets the first answer, even
    // if something has changed since.
    if (lastTime == now) return;
    lastTime = now;
    // Holds wherever the judgement stops early, so he keeps his present target while he is still
    // reacting or the ball is in the other half.
    movePoint = player.motionEntity.pMoveTargetPoint.xz();
    // A kick in the other half is not followed yet. The counts still differ when the ball crosses
    // over, so his reaction begins only then.
    if (!player.IsGk() || (ball.position.x < 0) != player.team->isLeft()) return;

    // A slow ball that nobody has kicked anew needs no reaction and no search: he goes to where it
    // will be in 200 ms. A fresh kick, however slow, passes through `followKick` first.
    if (ballKickedCount == ball.kickedCount && ball.curVelocity.magnitude() < 3) {
        movePoint = ball.positionAfter200ms.xz();
        point2JudgeCancatch = movePoint;
        leftReactionTime = leftCatchingBallReactionTime = -1;
        startPoint = ball.position2D();
        endPoint = ball.getPredictEndPos().xz();
        return;
    }
    if (ballKickedCount != ball.kickedCount) followKick(player);
    if (!endReaction(player)) return;

    XVector2 way = (endPoint - ball.lastKickData.lastKickPos.xz()).normalized();
    const XVector2 expected = point2JudgeCancatch.value_or(endPoint);
    // Not ahead of the ball any more, measured along the way from the kick. The next leg starts at
    // that place and leads to the attacker's touch; without an attacker the old end stays. Both
    // ends are kept for later frames.
    if (XVector2::Dot(expected - ball.position2D(), way) <= 0) {   // the ball has got there: what comes next?
        startPoint = expected;
        if (Player* const attacker = player.oppTeam->GetControllPlayer()) endPoint = nextTouch(*attacker);
        point2JudgeCancatch.reset();
        way = (endPoint - startPoint).normalized();
    }
    // Overrules the step above: while this is set, the leg is drawn afresh from the ball itself in
    // each frame.
    if (ball.isBounceGuard) {
        startPoint = ball.position2D();
        endPoint = ball.GetBasePositionPre();
        way = (endPoint - startPoint).normalized();
    }
    const MatchGroundComponent& pitch = *player.match->comGround;
    // Has to come before the end is cut off, since that asks where the way from `startPoint`
    // leaves the pitch.
    if (!pitch.CheckIn(startPoint)) {
        movePoint = player.position2D();
        return;
    }
    if (!pitch.CheckIn(endPoint)) endPoint = pitch.getOutPoint(startPoint, way);
    choosePoint(player, way);
    // Only the place to run to is changed. `point2JudgeCancatch` stays as it was chosen, and the
    // questions about catching go by that.
    movePoint = ball.GetVerticalPos(movePoint, true);
}

JudgeGKCatchingBallMovePoint& getJudgeGKCatchingBallMovePoint(Player& player) {
    // Judges first, so callers need not care who asks first in a frame.
    player.judgeGKCatchingBallMovePoint->Judge(player);
    return *player.judgeGKCatchingBallMovePoint;
}

// ---- questions ----

bool Keeper::isExpendgoalOn(const Player& player) const {
    const XNumber line = XIntMath::Abs(player.team->GetBottomLine()), x = XIntMath::Abs(endPoint.x);
    // From 1 before the goal line to 0.01 behind it: with a line at 52, x from 51 to 52.01. Signs
    // are dropped, so one test serves both sides.
    return line - 1 <= x && x <= line + 0.01_x && XIntMath::Abs(endPoint.y) <= 5.5_x;
}

bool Keeper::isGKActiveAreaOn(const Player& player) const {
    const GoalKeeperConfig& config = GoalKeeperConfig::Singleton();
    const Football& ball = *player.ball;
    const XNumber line = player.team->GetBottomLine(), station = skill(player, PropertyType::gk_station);
    // A high ball kicked less than 5 from the goal line, or behind it, gets a depth of its own;
    // the width stays the same.
    const bool isCross = ball.IsHighBallNow && XIntMath::Abs(ball.lastKickData.lastKickPos.x) > XIntMath::Abs(line) - 5;
    const XNumber deep = isCross ? config.Dis_passcross + station * config.Dis_passcross_add : depth(station);
    // Towards the middle of the pitch on either side: a depth of 10 puts it at 42 for a line at
    // 52, and at -42 for one at -52.
    const XNumber wide = width(station), inner = line > 0 ? line - deep : line + deep;
    const auto isIn = [&](XVector2 place) { return XIntMath::Abs(line - place.x) <= deep && XIntMath::Abs(place.y) <= wide; };
    const auto crosses = [&](XVector2 from, XVector2 to) {
        return Math2D::Point_Cross_SegmentAndSegment(startPoint, endPoint, from, to).has_value();
    };
    // The ball may fly right through the area with both ends outside, so the four sides are tested
    // as well.
    return isIn(startPoint) || isIn(endPoint) || crosses({line, wide}, {inner, wide}) || crosses({line, wide}, {line, -wide}) ||
           crosses({inner, wide}, {inner, -wide}) || crosses({line, -wide}, {inner, -wide});
}

/// By the plain ability, not by what it weighs.
bool Keeper::CheckPointIsInGKActiveArea(const Player& player) const {
    if (!point2JudgeCancatch) return false;
    const MatchCommonConfig& config = MatchCommonConfig::Singleton();
    const XNumber value = player.property->GetPropertyValue(PropertyType::gk_station);
    // Grows ever more slowly with the ability: a value equal to `property_param_N` gives half of
    // `property_param_M`. With 1 for the latter that is 0.5, so a half width of 11 and a depth of
    // 12.
    const XNumber station = config.property_param_M * value / (value + config.property_param_N);
    return XIntMath::Abs(point2JudgeCancatch->y) <= width(station) &&
           XIntMath::Abs(player.team->GetBottomLine() - point2JudgeCancatch->x) <= depth(station);
}

bool Keeper::CheckGK2PointTime(const Player& player, XVector2 point) const {
    const auto& early = GoalKeeperConfig::Singleton().catchingBall;
    const bool isCatching = player.Goal() == XGoalHeadTypeEnum::Top_Keeper_CatchingBall;
    // The offset is taken off his time, so a larger one lets him come later. Which one counts
    // depends on whether he is already catching, so his goal alone can change the answer.
    return getTimeFromPoint2Point(player, point) - (isCatching ? early.time_OffsetPositive : early.time_Offset) <=
           getTimeBallToPoint(*player.ball, point);
}
