/*
 * Answers geometric and timing questions about a footballer and a moving ball. Most of it builds
 * on the ball's own prediction: points on its way, its place after some time, and the time it
 * needs for a distance. These are set against his place, speed and running time to choose points
 * to run to. The questions about his touch instead compare his motion time and kick count with the
 * contact settings of his current animation. The last group bends his run after a loose ball
 * according to the nearest opponent.
 */
#include "match/decisions/ball_line.h"

#include "config/settings/ball.h"
#include "config/settings/passing.h"
#include "config/settings/running.h"
#include "config/settings/tackling.h"
#include "config/tables/contact.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/pitch/ground_data.h"
#include "match/running/arrival.h"
#include "match/team/match_team.h"
#include "math/geometry2d.h"
#include "math/zones.h"
#include "modules/goal_tables.h"

// ---- points of its way ----

XVector2 GetPlayer2BallLineCrossPoint(const Player& player, Football& ball) {
    return ball.GetVerticalPos(player.position2D(), true);
}

XVector2 GetCrossPoint2BallLine(XVector2 place, Football& ball) {
    const XVector2 from = ball.lastKickData.lastKickPos.xz(),
                   way = ball.lastKickData.lastKickVelocity.xz().normalized();
    const XVector2 toPlace = place - from;
    // Negative when the place lies behind the kick as seen from the ball. With a kick at (0, 0)
    // along x, the ball at (10, 0) and the place at (-3, 2), the answer is (-3, 0).
    if (XVector2::Dot(toPlace, ball.position2D() - from) < 0) return from + way * XVector2::Dot(toPlace, way);
    return ball.GetVerticalPos(place, false);
}

/// Positive when the ball reaches the point before it reaches the slow place.
static XNumber comesSooner(const Football& ball, XVector3 slow, XVector3 point) {
    // Measured from the slow place towards the ball: with the ball at 0, the slow place at 10 and
    // the point at 6, this is (-4) · (-10) = 40, so the point comes first.
    return XVector3::Dot(point - slow, ball.position.ignoreY() - slow);
}

XVector3 GetWishMinSpeedPoint(Football& ball, std::optional<XVector3> point) {
    const XVector3 slow = ball.GetBallPositionBySpeed(2, true).ignoreY();
    return point && comesSooner(ball, slow, *point) >= 0 ? *point : slow;
}

XVector3 GetMinSpeedPoint(Football& ball, std::optional<XVector3> point) {
    const XNumber speed = ball.curVelocity.magnitude();
    // A ball at 2 m/s or less has no slowing to 2 before it, so 0.7 of its present speed is looked
    // for instead: 1.5 gives 1.05.
    const XVector3 slow = ball.GetBallPositionBySpeed(speed <= 2 ? speed * 0.7_x : 2, true).ignoreY();
    return point && comesSooner(ball, slow, *point) <= 0 ? *point : slow;
}

bool IsBallInRangeAfterTime(const Football& ball, XNumber time) {
    return !ball.match->groundData->IsOut(ball.GetPredictPos(time).xz(), ball.radius);
}

bool isArriveStopLine(const Player& player, XNumber slowDis, XNumber farDis) {
    const Football& ball = *player.ball;
    const XVector2 from = ball.position2D(), way = ball.curVelocity.ignoreY().normalized().xz();
    const XNumber ahead = XVector2::Dot(player.position2D() - from, way);
    if (ahead < 0) return false;
    const XNumber aside = XVector2::Distance(player.position2D(), from + way * ahead);
    // Two limits keep the answer from flickering. With 0.5 and 1, a man 0.8 m aside has not
    // arrived yet, but one who had arrived stays so. `isArriveLine` is only read here.
    return player.motionEntity.isArriveLine ? aside <= farDis : aside < slowDis;
}

std::optional<XVector2> calRunToInterceptOnlinePoint(const Player& player, Football& ball) {
    const XVector2 from = ball.position2D(), way = ball.curVelocity.xz(), place = player.positionAfter200ms.xz();
    if (way == XVector2()) return from;
    const XNumber ahead = GoToStealConfig::Singleton().runToInterceptOnLineSmoothTime;
    const auto timeOf = [&](XVector2 point) { return getFreemoveArriveTimeTable(player, point, false); };
    const auto ballTime = [&](XVector2 point) {
        // A point that the ball has already passed gives it no time at all, so his running time
        // plus the margin has nothing to fit into.
        const bool isPast = XVector2::Dot(point - from, way) < 0;
        return isPast ? XNumber(0) : ball.GetBallRunTimeByDistance(XVector2::Distance(point, from));
    };
    const XVector2 nearest = ball.GetVerticalPos(place, true);
    const bool isInTime = timeOf(nearest) + ahead <= ballTime(nearest);
    const auto crossing = ball.GetRayLineCrossPoint(place, player.motionEntity.playerRealVelocity.xz().normalized());
    // The crossing with his present run wins if he is in time there and the nearest point is
    // either too late or takes him longer. With a margin of 0.2, he needs 1.0 s against the ball's
    // 1.1 at the nearest point and fails; 1.3 against 1.6 at the crossing succeeds.
    if (crossing && timeOf(*crossing) + ahead <= ballTime(*crossing) &&
        (!isInTime || timeOf(*crossing) < timeOf(nearest)))
        return crossing;
    return isInTime ? std::optional(nearest) : std::nullopt;
}

bool WillBallOutCrossSideLine(const Player& player, int prejudgeTime) {
    const GroundData& pitch = *player.match->groundData;
    Football& ball = *player.ball;
    return !pitch.IsOut(ball.position2D(), ball.radius) && !pitch.CheckIn(ball.GetPredictPos(prejudgeTime).xz());
}

XVector2 BallConflict(const Player& player, XVector2 pos) {
    const XVector2 soon = player.ball->positionAfter200ms.xz();
    const XNumber near = FreeMoveConfig::Singleton().ReSetPointByNearBall, distance = XVector2::Distance(pos, soon);
    if (!player.team->isAttacking || distance >= near) return XVector2::zero;
    // Pushes straight away from where the ball will be, just far enough to reach `near`: a place
    // 1.5 m off with `near` 2 moves by 0.5. When the place is exactly the ball's there is no
    // direction, so the player's own side is used.
    return ((distance == 0 ? player.position2D() : pos) - soon).normalized() * (near - distance);
}

// ---- times and speeds ----

XNumber GetPredictTimeByDistance(XNumber dis) {
    // Taking the constants as seconds, 3 m give about 0.47 s, and from 5 m on the cap holds.
    return XIntMath::Min(SyncSetting::ms666, dis * SyncSetting::ms100 + SyncSetting::ms166);
}

XNumber GetMeetTime(const Player* player, const Football& ball, XNumber playerspeed) {
    XNumber from = 0, to = 4, time = 2;
    if (!player) return time;
    for (int step = 0; step < 5; ++step) {
        // Halves the span from 0 to 4 s. If he would reach the ball's place at `time` early, a
        // sooner meeting is tried, otherwise a later one: 1.5 s of running at 2 leads to 1, and 3
        // s leads to 3. Five steps leave the span at 0.125 s. `playerspeed` must not be 0.
        const XNumber his = XVector2::Distance(player->position2D(), ball.GetPredictPos(time).xz()) / playerspeed;
        if (his == time) break;
        (his < time ? to : from) = time;
        time = (from + to) / 2;
    }
    return time;
}

XNumber GetPlayerSpeedByTime(const Player& player, XNumber dis, XVector2 dir, XNumber time) {
    const XNumber fastest = FreeMoveConfig::Singleton().FreeMoveSpeedUpSpeed;
    // Too late already, or he has to turn by more than 90 degrees: full speed.
    if (time <= 0 || XVector2::Angle(player.Forward2D, dir) > 90) return fastest;
    if (player.motionEntity.hasArrivePassThroughPoint) return XIntMath::Min(fastest, dis / time);
    const auto& config = PassBallConfig::Singleton().passThroughDecisionParams;
    // From `receiver_dis` on he runs at least at `receiver_speed`, even when there is time to
    // spare; nearer than that he may slow down to nothing.
    return XIntMath::Clamp(dis / time, dis < config.receiver_dis ? XNumber() : config.receiver_speed, fastest);
}

XVector3 GetPlayerABRelativeVelocity(const Player& A, const Player& B, XVector3 AVel, XVector3 BVel) {
    const XVector3 way = (B.position() - A.position()).normalized();
    // Only the parts along the line from A to B count. A at 5 towards B, who runs away at 2, gives
    // 3 along that line; if B comes towards him at 2, it is 7.
    return (XVector3::Dot(AVel, way) - XVector3::Dot(BVel, way)) * way;
}

XNumber GetCanStopBallSpeedLimitSqr(const Football& ball) {
    const FootballConfig& config = FootballConfig::Singleton();
    const bool isInArea = ball.match->TeamA->IsInPenltyArea(ball.position2D());
    // Squared, for comparison with a squared speed.
    return XIntMath::Power(isInArea ? config.canStopBallSpeedLimit_2 : config.canStopBallSpeedLimit_1, 2);
}

bool WhetherBallIsMoreAndMoreFarawayFromPlayer(const Player& player, const Football& ball) {
    // Whoever controls the ball, and a ball at rest, count as moving away without any look at the
    // angle.
    if (player.match->authorityController == &player || ball.curVelocity == XVector3::zero) return true;
    const XVector2 way = ball.position2D() - player.position2D();
    return XIntMath::Abs(Math2D::Angle_Dir2Dir(ball.curVelocity.xz(), way)) <= 90;
}

// ---- his touch ----

bool IsKickRealBallLine(const Player& player) {
    const Motion& motion = player.motionEntity;
    return motion.kickBallPathType == BallPathType::Normal && motion.kickBallCount == player.ball->kickedCount;
}

bool isReachingForBall(const Player& player) {
    const Area3DDataConfigItem* const touch = player.getCurA3dCfg();
    return touch && player.CurMotionTime() < touch->preJudgeTime && player.motionEntity.kickBallCount == player.ball->kickedCount;
}

bool IsInTargetAnimAndTime(const Player& player) {
    // `isReachingForBall` has to come first: it makes sure that there are contact settings before
    // they are used.
    return isReachingForBall(player) && player.getCurA3dCfg()->isForBall() &&
           !InCollection(player.executionCom.mCurrentActionGoalType, ChildGoalType::IsSteal);
}

bool IsBeforeKickOutTime_ForInterupt(const Player& player) {
    const Area3DDataConfigItem* const touch = player.getCurA3dCfg();
    // Asks for the later time limit and, unlike `isReachingForBall`, does not care whether
    // somebody else has touched the ball since.
    return touch && player.CurMotionTime() <= touch->preJudgeTimeOut;
}

// ---- after a loose ball ----

static Player* nearestOpponent(const Player& player, auto&& counts) {
    Player* nearest = nullptr;
    XNumber least = XNumber::MaxValue;
    for (Player* opponent : player.oppTeam->playerList) {
        const XNumber distance = XVector2::Distance(opponent->position2D(), player.position2D());
        // The distance is compared first, so `counts` is not asked about men who are no nearer. At
        // equal distance the first one stays; null means that nobody counted.
        if (distance >= least || !counts(*opponent)) continue;
        nearest = opponent;
        least = distance;
    }
    return nearest;
}

XVector3 GetAfterBallForwardCorret(Player& player, XVector3 oldDir) {
    const XVector2 from = player.position2D(), way = oldDir.xz().normalized();
    // A strip from 0.3 to 4 m ahead along his old direction. If the nearest man in it is not the
    // one his team controls, or is not after the ball, the old direction is returned, flat and of
    // length 1.
    const Rectangle ahead(from + way * 0.3_x, from + way * 4, 0.6_x);
    Player* const opponent =
        nearestOpponent(player, [&](const Player& man) { return ahead.CheckIn(man.position2D()); });
    if (!opponent || opponent->team->GetControllPlayer() != opponent ||
        opponent->Goal() != XGoalHeadTypeEnum::Top_GetBall)
        return way.x0z();
    return (GetShovePoint(player, *opponent, true).xz() - from).normalized().x0z();
}

XNumber GetAfterBallSideMoveValue(const Player& player) {
    const Football& ball = *player.ball;
    if (ball.curVelocity.magnitude() <= 0) return 0;
    const Player* const opponent = nearestOpponent(player, [](const Player&) { return true; });
    if (!opponent || XVector2::Distance(opponent->position2D(), player.position2D()) > 3) return 0;

    const XVector2 toBall = ball.position2D() - player.position2D(),
                   toOpponent = opponent->position2D() - player.position2D();
    const XNumber angle = XVector2::Angle(toBall, toOpponent);
    const XVector2 hisWay = ball.position2D() - opponent->position2D();
    const auto towards = [](const Player& man, XVector2 way) {
        return XVector2::Project(man.motionEntity.playerRealVelocity.xz(), way).magnitude();
    };
    const XNumber his = towards(*opponent, hisWay);
    // He steps across only if the opponent comes from the side, moves at more than 2 m/s, is not
    // clearly outrun, and the ball rolls roughly away from the player.
    if (angle < 80 || angle > 170 || his <= 2 || towards(player, toBall) - his >= 2 ||
        XVector2::Angle(ball.curVelocity.xz(), toBall) >= 30) return 0;
    const XNumber along = XVector2::Project(-toBall, -hisWay).magnitude(), distance = toBall.magnitude();
    // By Pythagoras, his distance from the opponent's line to the ball: 2.5 m to the ball with 2 m
    // along the line leaves 1.5. The result is the signed angle times gap / 1.5, here the full
    // angle, and nothing once he stands on that line. The maximum with 0 guards the root against
    // rounding.
    const XNumber gap = XIntMath::Sqrt(XIntMath::Max(0, distance * distance - along * along));
    return Math2D::Angle_Dir2Dir(toBall, toOpponent) * (gap / 1.5_x);
}

XVector2 GetAfterBallPoint(const Player& player, XVector2 targetDir) {
    const Football& ball = *player.ball;
    if (ball.curVelocity.xz().magnitude() == 0) return ball.position2D();
    // As far away as the ball is, but in the direction asked for, so `targetDir` should have
    // length 1. A ball at rest is run to directly.
    return player.position2D() + targetDir * XVector2::Distance(player.position2D(), ball.position2D());
}
