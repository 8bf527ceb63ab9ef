/*
 * Judges whether a man should go for the ball, by comparing distances, arrival times and lines of
 * travel with those of the other side's two foremost men, the suitable one and the steered one.
 * Attackers go on unless they are at a disadvantage and a defender suits the ball; defenders must
 * first suit it themselves and then find a reason to go. Both paths meet in PlayerIsSuit, which
 * takes its limits from the kick, the AI level and getBallActive. Blocking is settled pairwise in
 * ParryBetweenPlayers. Nothing is stored here: each answer is worked out from the state of match
 * and ball at the call.
 */
#include "match/ball/get_ball_contests.h"

#include "config/settings/running.h"
#include "config/settings/switches.h"
#include "config/tables/contact.h"
#include "core/lists.h"
#include "match/ball/football.h"
#include "match/decisions/ball_line.h"
#include "match/decisions/get_ball.h"
#include "match/game_match.h"
#include "match/pitch/ground_data.h"
#include "match/running/arrival.h"
#include "match/team/difficulty.h"
#include "match/team/match_team.h"
#include "modules/goal_tables.h"

using Region = GroundDataConfig::RegionData;

namespace {

XNumber arrival(const Player& player, XVector2 place) { return getFreemoveArriveTimeTableAndSpeed(player, place, true); }
XNumber distance(XVector2 a, XVector2 b) { return XVector2::Distance(a, b); }
// A missing region counts as outside.
bool isIn(const Region* region, XVector2 place) { return region && region->CheckIn(place); }

/// Seconds until the first of a side's two foremost men is there.
XNumber firstArrival(const MatchTeam& team, XVector2 place) {
    // With neither man present this stays at MaxValue, so any real arrival beats that side.
    XNumber time = XNumber::MaxValue;
    for (const Player* man : {team.suitGetBallPlayer, team.GetControllPlayer()})
        if (man) time = XIntMath::Min(time, arrival(*man, place));
    return time;
}

}  // namespace

// Keeps references to the arbiter, its match and the ball, so it must not outlive them, and
// match.ball must be set beforehand.
GetBallContests::GetBallContests(const GodGetBall& god)
    : god(god), match(god.match), ball(*god.match.ball), cfg(GetBallConfig::Singleton()) {}

XNumber GetBallContests::atLevel(const GetBallConfig::GetValueByAILevel& value, const MatchTeam& team) const {
    // The level is the team's dynamicAtt, also where a limit for defending is looked up.
    return value.getValue(team.autoDiff().dynamicAtt, AutoDifficultyModule::Instance().GetMaxLevel());
}
XNumber GetBallContests::runTime(XVector2 place) const {
    return ball.GetBallRunTimeByDistance(distance(ball.position2D(), place));
}
XVector2 GetBallContests::first(XVector2 pointA, XVector2 pointB) const {
    // A positive product puts pointA farther along the ball's course. For a ball moving along (1,
    // 0), A at (10, 0) and B at (6, 0) give 4, so B is first. A tie goes to B.
    return XVector2::Dot(ball.curVelDirectionH, pointA - pointB) >= 0 ? pointB : pointA;
}

bool GetBallContests::KickTimeNotLong(const MatchTeam& team, bool isKickTeam) const {
    const Player* const kicker = ball.pLastKickPlayer();
    // isKickTeam picks whose kick is meant: true for the team's own, false for the other side's.
    // Without a kicker both answers are false.
    return kicker && (kicker->team == &team) == isKickTeam && god.isInTimeDelay;
}

// ---- attackers ----

bool GetBallContests::JudgeGetBallAtt(MatchTeam& A, XVector2 pointA, MatchTeam& B, XVector2 pointB, bool smoothness) const {
    // Both sides must have a suitGetBallPlayer before this is called.
    Player &a = *A.suitGetBallPlayer, &b = *B.suitGetBallPlayer;
    const XVector2 from = ball.position2D();
    // Two gaps of more than a half are needed together: his point is farther from the ball than
    // B's, and he is farther from B's point than b is.
    const bool isFarther = distance(from, pointA) - distance(from, pointB) > XNumber::half &&
                           distance(a.position2D(), pointB) - distance(b.position2D(), pointB) > XNumber::half;
    const XNumber defence = firstArrival(B, pointB) * atLevel(cfg.timeRateDef, B), there = arrival(a, pointB);
    // Being late also takes two things: he misses the ball at his own point, and the defence beats
    // him to theirs, both by more than competeTimeDiff.
    const bool isLater = arrival(a, pointA) > runTime(pointA) + cfg.competeTimeDiff && there - defence > cfg.competeTimeDiff;
    if (!isFarther && !isLater) return true;
    // Keeps the roles steady between judgements: if B had the ball-getter last time and A had
    // none, B goes on having him.
    if (smoothness && B.haveGetBallPlayerLast && !A.haveGetBallPlayerLast) return false;
    if (god.isHighBall || there <= runTime(pointB) + cfg.competeTimeDiff) return true;
    Player* defender = &b;
    if (Player* const steered = B.GetControllPlayer()) {
        const XVector2 his = getGetballPoint(*steered);
        // Positive if b's point lies beyond the steered man's, as seen from the ball. With the
        // ball at 0, his point at 4 and b's at 7, 4 * 3 is above zero and the steered man is the
        // one to beat; with his at 9 it stays b.
        if (XVector2::Dot(his - from, getGetballPoint(b) - his) > 0) defender = steered;
    }
    return !PlayerIsSuit(B, *defender, &a, nullptr);
}

// ---- defenders ----

bool GetBallContests::canDribbleOn(const Player& player) const {
    const auto& limit = cfg.playerCanDribble;
    const XVector2 velocity = ball.curVelocity.xz();
    // All four limits must hold. Matching the ball's pace is not enough if the ball itself is too
    // fast or too high.
    return (player.motionEntity.realVelocity - velocity).magnitude() <= limit.playerSpeedRelativeBall &&
           XVector3::DistanceXZ(player.positionAfter200ms, ball.positionAfter200ms) <= limit.disPlayer2Ball &&
           velocity.magnitude() <= limit.ballSpeed && ball.position.y < limit.ballHeight;
}

bool GetBallContests::JudgeGetBallDef(Player* player, MatchTeam& A, XVector2 pointA, MatchTeam& B, XVector2 pointB,
                                      bool smoothness) const {
    Player *const suit = B.suitGetBallPlayer, *const steered = B.GetControllPlayer();
    if (!player || !PlayerIsSuit(A, *player, suit, steered)) return false;
    // Like first(), but a tie goes to pointA, the defender's own point.
    const XVector2 reached = XVector2::Dot(ball.curVelDirectionH, pointB - pointA) >= 0 ? pointA : pointB;
    if (BeParriedToGiveUp(player, B, reached)) return false;
    // These three reasons settle it before pitch and times are looked at, so they hold even where
    // B has no suitable man.
    if (player->motionEntity.isHoldingBallThisTime || IsInTargetAnimAndTime(*player) || ParryToGiveUp(player, B, reached))
        return true;
    const Player* const kicker = ball.pLastKickPlayer();
    const Region* const pitch = A.GetRegion(Region::Match_All_Big);
    // With both points off the large pitch region he goes on only if the last kicker was not one
    // of B's men.
    if (!(kicker && kicker->team != &B) && !isIn(pitch, pointA) && !isIn(pitch, pointB)) return false;
    if (!suit) return false;

    // He stands on the ball's way, and it passes him before any opponent.
    const XNumber rate = A.shouldGetBallNegative ? atLevel(cfg.timeRateDef, A) : 1;
    // The rate weighs his time while his side defends passively: at 1.2, an arrival after 2 s
    // counts as 2.4 s.
    const XNumber theirs = firstArrival(B, pointB), his = arrival(*player, pointA) * rate;
    const XVector2 from = ball.position2D(), cross = GetPlayer2BallLineCrossPoint(*player, ball);
    const XVector2 run = player->motionEntity.recordVelocity, along = (cross - from).normalized();
    // The part of his run across the ball's way. If the way is (1, 0) and he runs at (2, 3), 3 is
    // left; too much of it would carry him off the line.
    const XNumber aside = (run - along * XVector2::Dot(run, along)).magnitude();
    if (!smoothness && distance(player->position2D(), cross) <= cfg.disArrivedLine &&
        aside < FreeMoveConfig::Singleton().FreeMoveSpeedType_Mid) {
        // Places on the line are compared by their distance from where the ball was kicked, so the
        // smaller one is met earlier.
        const auto fromKick = [&](Player& man) { return distance(GetPlayer2BallLineCrossPoint(man, ball), ball.kickPoint); };
        XNumber nearest = fromKick(*suit);
        if (steered) nearest = XIntMath::Min(nearest, fromKick(*steered));
        // His crossing point may lie at or beyond his get-ball point, or short of it by at most
        // disCross2GetBallPoint.
        const bool isPast = XVector2::Dot(cross - pointA, ball.curVelDirectionH) >= 0;
        if ((isPast || distance(cross, pointA) <= cfg.disCross2GetBallPoint) && distance(cross, ball.kickPoint) <= nearest)
            return true;
    }

    const XNumber ownWay = distance(from, pointA), theirWay = distance(from, pointB), more = ownWay - theirWay;
    // `more` is negative if his point is the nearer one. The disadvantage allowed depends on how
    // far the ball has to go to theirs.
    if (more <= cfg.disAdvantage.getValue(theirWay) && (his <= theirs || canDribbleOn(*player))) return true;
    if (!A.shouldGetBallNegative && more <= -0.1_x && his <= ball.GetBallRunTimeByDistance(ownWay)) return true;
    const bool mayChase =
        !A.shouldGetBallNegative || (ball.CheckKickType(BallKickType::PassThrough) && cfg.defUseOppPassThrough);
    // The later of ball and opponents sets the limit: with the ball there after 1.2 s and the
    // first opponent after 1.5 s, he has 1.5 s. A side that had the ball-getter last gets
    // competeTimeDiff on top, which keeps the decision from flickering.
    const XNumber limit = XIntMath::Max(ball.GetBallRunTimeByDistance(theirWay), theirs);
    return mayChase && arrival(*player, pointB) * rate <= limit + (A.haveGetBallPlayerLast ? cfg.competeTimeDiff : 0);
}

// ---- whether the ball suits him ----

const GetBallConfig::GetBallLimit& GetBallContests::GetPlayerGetBallLimit(Player& player) const {
    const MatchTeam& team = *player.team;
    const bool isSteered = team.GetControllPlayer() == &player;
    const Player* const kicker = ball.pLastKickPlayer();
    // The order of these tests matters: level 0 overrides everything after it, and a kick by his
    // own side overrides a failed reaction.
    if ((isSteered ? team.autoDiff().dynamicDefControl : team.autoDiff().dynamicDefNoControl) == 0) return cfg.easyAIGetBallLimit;
    if ((kicker && kicker->team == &team) || team.ballPathPreHard) return cfg.positiveGetBallLimit;
    // getBallActive is what Football::UpdatePlayerGetBallActive left after the kick. With
    // noShowInPenalty set, a man whose point lies in the PenaltyArea region is spared the negative
    // limits.
    if (!player.getBallActive &&
        (!cfg.noShowInPenalty || !isIn(team.GetRegion(Region::PenaltyArea), getGetballPoint(player))))
        return ball.CheckKickType(BallKickType::PassThrough) ? cfg.negativePassThroughGetBallLimit : cfg.negativeGetBallLimit;
    return isSteered && InCollection(player.Goal(), HeadGoalType::DefenceControlelr) ? cfg.positiveGetBallLimit
                                                                                      : cfg.commonGetBallLimit;
}

/// By how much he would have to turn for it.
XNumber GetBallContests::GetBallAngle(const Player& player, XVector2 getBallPoint) const {
    const XNumber mid = FreeMoveConfig::Singleton().FreeMoveSpeedType_Mid;
    const XVector2 run = player.motionEntity.realVelocity, toPoint = getBallPoint - player.position2D();
    const bool isSlow = run.magnitude() <= mid;
    // Close to the point the direction to it says little, so a slow man there need not turn at
    // all.
    if (isSlow && toPoint.magnitude() <= cfg.disArrivedGetBallPoint) return 0;
    // A slow man is measured from where he faces, a steered one from his actual run, and the
    // others from the direction expected of them.
    const XVector2 way = isSlow ? player.Forward2D
                         : player.team->GetControllPlayer() == &player ? run.normalized() : expectDir(player);
    const XNumber angle = XVector2::Angle(way, toPoint);
    const bool seesBall = ball.CheckKickType(BallKickType::PassThrough) ? cfg.angleUseBallNowPassThrough : cfg.angleUseBallNow;
    // The larger turn counts: 30 degrees to the point and 70 to the ball give 70.
    return seesBall ? XIntMath::Max(XVector2::Angle(way, ball.position2D() - player.position2D()), angle) : angle;
}

/// It lies where the ball was within 200 ms of the kick: nobody could react.
bool GetBallContests::TargetCannotResponse(XVector2 target, const Player& player) const {
    using enum BallKickType;
    constexpr BallKickType shortTouches[] = {Capsule, Steal, Dribble};
    // Short touches are exempt, and so is the kicker himself.
    if (contains(shortTouches, ball.LastKickType()) || ball.pLastKickPlayer() == &player) return false;
    const XVector2 from = ball.kickPoint, to = ball.kickPointAfterSix;
    // The lower bound keeps the division below from meeting zero when the ball has hardly moved.
    const XNumber straight = XIntMath::Max(distance(from, to), XNumber::deviation);
    // The detour through the target over the straight way: 1 on the stretch itself, more the
    // farther off it lies. From (0, 0) to (4, 0), a target at (6, 0) gives (6 + 2) / 4 = 2.
    return (distance(from, target) + distance(target, to)) / straight <= XNumber::create_row(1126);
}

bool GetBallContests::PlayerIsSuit(MatchTeam& team, Player& player, Player* opp1, Player* opp2) const {
    const XVector2 point = getGetballPoint(player);
    // A fresh kick by the other side rules him out until the delay has passed.
    if (TargetCannotResponse(point, player) || KickTimeNotLong(team, false)) return false;
    // For these balls the limits on speed, angle and distance are skipped.
    if (ball.IsHighBallNow || team.ballPathPreHard) return true;
    const GetBallConfig::GetBallLimit& limit = GetPlayerGetBallLimit(player);
    if (ball.GetPredictVelocity(runTime(point)).xz().magnitude() > atLevel(limit.vMax, team)) return false;
    // He is busy with something else.
    if (!team.haveGetBallPlayerLast && team.shouldGetBallNegative) {
        const Player* const marks = player.executionCom.target;
        // A man he is marking is no hindrance if it is opp1, the opponent he is compared with;
        // opp2 does not count for this.
        if (GetBallAngle(player, point) > atLevel(limit.angle, team) || (marks && marks != opp1) ||
            distance(player.motionEntity.pMoveTargetPoint.xz(), point) > atLevel(limit.disTarget, team)) return false;
    }
    const auto toLine = [&](Player& man) { return distance(man.position2D(), GetPlayer2BallLineCrossPoint(man, ball)); };
    XNumber theirs = opp1 ? toLine(*opp1) : XNumber::MaxValue;
    if (opp2) theirs = XIntMath::Min(theirs, toLine(*opp2));
    // He passes within his own limit, or if he is at least a half nearer to the line than both
    // opponents. With a limit of 2 and opponents at 5 and 4, up to 3.5 will do. Without opponents
    // MaxValue lets him through.
    return toLine(player) <= XIntMath::Max(atLevel(limit.disCross, team), theirs - XNumber::half);
}

// ---- who stands in whose way ----

bool GetBallContests::BeParriedToGiveUp(Player* player, const MatchTeam& team, XVector2 point) const {
    // One man in the way is enough; a missing one does not block.
    return ParryBetweenPlayers(player, team.suitGetBallPlayer, point) ||
           ParryBetweenPlayers(player, team.GetControllPlayer(), point);
}
bool GetBallContests::ParryToGiveUp(Player* player, const MatchTeam& team, XVector2 point) const {
    // The roles are swapped: the player must block both men, and if one is missing the answer is
    // false.
    return ParryBetweenPlayers(team.suitGetBallPlayer, player, point) &&
           ParryBetweenPlayers(team.GetControllPlayer(), player, point);
}

/// B keeps A from the point. Whoever goes for the ball already gives up less easily in some respects, and more in others.
bool GetBallContests::ParryBetweenPlayers(Player* A, Player* B, XVector2 point) const {
    if (!A || !B || god.isHighBall || B->WhetherGetBall == WhetherGetBall::NotGetBall) return false;
    const auto& parried = cfg.beParried;
    const bool goes = A->WhetherGetBall != WhetherGetBall::NotGetBall;
    const XVector2 from = ball.position2D(), a = A->position2D(), b = B->position2D();
    const auto toBall = [&](const Player& man) {
        // The larger of the distances now and in 200 ms, so a man who is just running past the
        // ball does not count as having it.
        return XIntMath::Max(distance(man.position2D(), from), XVector3::DistanceXZ(man.positionAfter200ms, ball.positionAfter200ms));
    };
    const auto [close, wide] = parried.disControlBall;
    // With close at 1 and wide at 2, A at 1.5 and B at 0.8, a waiting A gives up here, but one who
    // already goes does not.
    if (toBall(*A) > (goes ? wide : close) && toBall(*B) <= (goes ? close : wide)) return true;      // he has it

    const XNumber his = distance(b, point), own = distance(a, point);
    if (!goes && his <= parried.disBallOnFeet) return true;
    const XNumber angle = (goes ? parried.angleParriedMin : parried.angleParriedMax).getValue(his);
    if (XVector2::Angle(point - a, point - b) < angle) {
        const XNumber rate = goes ? parried.rateParriedMax : parried.rateParriedMin;
        const XNumber most = goes ? parried.disMaxParriedMax : parried.disMaxParriedMin;
        // B must be nearer by more than the smaller allowance. If he is 4 away, with a rate of 0.5
        // and a most of 1.5, the allowance is 1.5, so A at 6 gives up and A at 5 does not.
        if (own - his > XIntMath::Min(most, his * rate)) return true;
        // Here any lead will do, provided that B and the point lie on opposite sides of the ball.
        if (TempSwitchConfig::Singleton().tempSwitchParryAfterBall && own > his && XVector2::Dot(point - from, b - from) < 0)
            return true;
    }

    const XVector2 velocity = ball.curVelocity.xz();
    // What follows depends on the ball's direction of travel, so a slow ball ends the matter here.
    if (velocity.magnitude() <= (goes ? parried.ballLowSpeedMax : parried.ballLowSpeedMin)) return false;
    const XVector2 cross = GetPlayer2BallLineCrossPoint(*B, ball);
    // The ball has yet to come to B's place on its line, A stands beyond that place, and B is near
    // it, able to react and facing the ball: it meets B before A.
    return XVector2::Dot(velocity, from - cross) < 0 &&
           distance(b, cross) <= (goes ? parried.disCrossParriedMin : parried.disCrossParriedMax) &&
           XVector2::Angle(velocity, a - cross) < angle && !TargetCannotResponse(cross, *B) &&
           XVector2::Dot(B->Forward2D, from - b) >= 0;
}

// ---- how keenly ----

/// His own goalkeeper is on his way to it.
bool GetBallContests::leavesItToKeeper(const Player& player, XVector2 point, XNumber time) const {
    const Player* const keeper = player.team->GetFormationPlayerCurrent(FormationPoint::Zero);
    using enum XGoalHeadTypeEnum;
    constexpr XGoalHeadTypeEnum comesOut[] = {Top_Clearance, Top_Keeper_CatchingBall, Top_GK_ComeOut};
    if (!keeper || !contains(comesOut, keeper->Goal())) return false;
    const Area3DDataConfigItem* const touch = keeper->getCurA3dCfg();
    if (touch && touch->isForBall() && player.CurMotionTime() > touch->preJudgeTimeOut) return false;
    // The keeper is judged by the place he is running to, not by where he stands.
    const XVector2 his = keeper->motionEntity.pFreeMoveTempPoint.xz();
    const XNumber hisTime = arrival(*keeper, his);
    // The man must beat the keeper by the margin to keep the ball. If the keeper needs 1 s and the
    // margin is 0.2 s, a man arriving after 0.9 s leaves it, one arriving after 0.7 s does not.
    return distance(his, point) <= cfg.disAvoidGK && distance(his, keeper->position2D()) <= cfg.disAvoidGK &&
           time + cfg.timeSmoothness.getValue(hisTime) > hisTime;
}

/// The ball has left the pitch before he gets there.
bool GetBallContests::goesOut(const MatchTeam& team, XNumber time) const {
    const XVector2 place = ball.GetPredictPos(time).xz();
    const GroundData& pitch = *match.groundData;
    // Outside the region is not enough; the ball must also be past the line by outSideDis. On a
    // width of 100 with a margin of 1, x has to exceed 51 either way.
    return !isIn(team.GetRegion(Region::Match_All), place) && (XIntMath::Abs(place.x) > pitch.width / 2 + cfg.outSideDis ||
                                                               XIntMath::Abs(place.y) > pitch.height / 2 + cfg.outSideDis);
}

bool GetBallContests::CheckPlayerPositive(MatchTeam& team, Player& player, bool shouldPositive) const {
    // The caller's wish overrides all the checks below, the blocked way included.
    if (shouldPositive) return true;
    const XVector2 point = getGetballPoint(player), from = ball.position2D();
    const XNumber time = arrival(player, point), way = distance(from, point);
    const Player* const kicker = ball.pLastKickPlayer();
    const bool isTheirs = kicker && kicker->team != &team, isShot = ball.CheckKickType(BallKickType::Shoot);

    // A high ball of the others, for which they come sooner. Before the own goal he tries all the same.
    const XVector2 base = ball.GetBasePositionWithoutDelayTime();
    Player* const opponent = player.oppTeam->suitGetBallPlayer;
    // The zone where he tries all the same has |x| of at least posNoNegative.x and |y| of at most
    // posNoNegative.y.
    if (isTheirs && opponent && god.isHighBall &&
        (XIntMath::Abs(base.x) < cfg.posNoNegative.x || XIntMath::Abs(base.y) > cfg.posNoNegative.y)) {
        const XVector2 his = getGetballPoint(*opponent);
        const XNumber hisTime = arrival(*opponent, his);
        if (way > distance(from, his) && time > hisTime + cfg.timeSmoothness.getValue(hisTime)) {
            // A man already going gets extra time, so that a small change in the estimates does
            // not stop him.
            const XNumber grace = player.WhetherGetBall == WhetherGetBall::PositiveGetBall ? cfg.competeTimeDiff : 0;
            if (team.shouldGetBallNegative || time > runTime(his) + grace) return false;
        }
    }
    if (!player.IsGk()) {
        if (leavesItToKeeper(player, point, time)) return false;
        const XNumber run = ball.GetBallRunTimeByDistance(way);
        // Matters only if the ball gets to his point before him; otherwise he can still meet it on
        // the pitch.
        if (run < time && (isTheirs || isShot) && goesOut(team, time)) return false;
        // A shot by his own side that is too fast for him at his point is left to run.
        if (isShot && kicker && !isTheirs &&
            ball.GetPredictVelocity(run).xz().magnitude() > atLevel(GetPlayerGetBallLimit(player).vMax, team)) return false;
    }
    return !player.obstacleWallBlockData.IsBlocked(match.realTimePassed);
}
