// The goalkeeper. Whether he saves a shot stands in the script: `IsKickBallSuccessfully` lets him catch it.
#include "coach/goals/kicks.h"
#include "coach/goals/movement.h"
#include "coach/match/football.h"
#include "coach/match/game_match.h"
#include "coach/settings.h"
#include "coach/team/match_team.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/regions.h"
#include "math/geometry2d.h"

using GroundDataConfig::RegionData;
using enum CXGoalTypeEnum;

// Tries five points on the way from the ball to where it is heading and takes the first that he
// reaches no later than the ball, at a height he can get to. For a way of 20 m these lie at 4, 8,
// 12, 16 and 20 m. If none fits, the last one, the end of the way, remains.
XVector2 GetCatchingPoint(CPlayer& host) {
    const CFootball& ball = *host.match.ball;
    const XVector2 from = ball.position2D();
    const bool isShot = ball.CheckKickType(BallKickType::Shoot) || ball.CheckKickType(BallKickType::FreeKick) ||
                        ball.CheckKickType(BallKickType::CornerKick);
    // Below 5 m/s (25 is the square) the ball's resting place counts. A faster shot is followed to
    // his goal line, anything else to the ball's base position.
    const XVector2 end = ball.curVelocity.sqrMagnitude() < 25 ? ball.getPredictEndPos().xz()
                         : isShot ? ball.getPredictPosByX(host.team->GetBottomLine()).xz() : ball.GetBasePosition();
    XVector2 place = end;
    for (int fifth = 1; fifth <= 5; ++fifth) {
        place = XVector2::Lerp(from, end, XNumber(fifth) / 5);
        const XNumber time = ball.GetBallRunTimeByDistance(XVector2::Distance(from, place));
        const bool isThere = host.GetTime2Point(place, coach::MoveSpeedType::Normal) <= time;
        // Both must hold at the same moment: he is there in time, and the ball is below 2.5 m when
        // it passes.
        if (isThere && ball.GetPredictPos(time).y < 2.5_x) break;
    }
    return {XIntMath::Clamp(place.x, -48, 48), place.y};
}

namespace {

/// On the ball's way to the middle of the goal, some metres before it.
XVector2 guardPoint(const CPlayer& host) {
    // When the script lets him save, he waits on the middle axis, 43 m from the centre in the half
    // where he now stands.
    if (host.IsKickBallSuccessfully) return {host.position.x > 0 ? 43 : -43, 0};
    static constexpr int guarded = CRCHelper::CRC32("Coach_GK_Guard");
    const XVector2 goal = host.GetDefenseDoor().getCenter(), ball = host.match.ball->position2D();
    const RegionData* const region = host.team->GetRegion(guarded);
    XVector2 first, second;
    const Math2D::Line way(ball, (goal - ball).normalized());
    // Without the region, or when the ball's way misses it, the middle of the goal serves.
    if (!region || !region->IntersectionPoints(way, first, second)) return goal;
    const auto away = [&](XVector2 place) { return XIntMath::Abs(place.x - goal.x); };
    // Of the two crossings, the one farther from the goal line.
    const XVector2 place = away(first) <= away(second) ? second : first;
    if (!region->CheckIn(place)) return goal;
    const XNumber least = XIntMath::Max(away(place), XNumber::half);       // never on the line, nor behind it
    // Into the pitch from either goal. With the goal at x = -52, say, a crossing 4 m away gives
    // -48, and one only 0.2 m away is moved out to half a metre.
    return {goal.x + (host.team->isLeft() ? least : -least), place.y};
}

/// To where a penalty crosses the goal line, or to the other side.
bool diveForPenalty(CPlayer& host) {
    const CFootball& ball = *host.match.ball;
    // Only the x matters, as the line runs on in both directions.
    const XVector2 line(host.team->GetBottomLine(), -99);
    const auto crossing = Math2D::Point_Cross_LineAndLine(ball.position2D(), ball.curVelDirectionH, line, XVector2::up);
    // A ball moving along the goal line, or not at all, never crosses it; his target then stays as
    // it was.
    if (!crossing) return true;
    const XNumber width = host.GetDefenseDoor().HalfWidth();
    // For a miss the side is mirrored. With a half width of 3.6, a ball crossing at 2 sends him to
    // 2 or -2; one crossing at 5 lies beyond the post and is drawn in to 3.1.
    const XNumber side = host.IsKickBallSuccessfully ? crossing->y : -crossing->y;
    const XNumber inside = XIntMath::Abs(side) > width ? XIntMath::Sign(side) * (width - XNumber::half) : side;
    host.SetTargetMovePoint({crossing->x, inside});
    return true;
}

// ---- with the ball ----

void hold(CPlayer& host, XVector3 ball) {
    // Shared by the catch and by the frames in which he carries the ball, so both leave it in the
    // same state.
    host.match.ball->resetPos(ball);
    host.match.ball->SetKickType(BallKickType::CatchingBallSuccess);
    host.match.RequestGetBallControllAuthorityImmediately(host);
}

/// He takes it along, to the edge of the six-yard box.
void keepBall(CPlayer& host) {
    const XNumber line = host.team->GetBottomLine();
    // The sign of the goal line tells which way leads into the pitch; he keeps his own z, so he
    // runs straight out.
    host.SetTargetMovePoint({line > 0 ? line - 5.5_x : line + 5.5_x, host.position.z});
    runToTarget(host);
    // After the run, so that the ball lies where he now stands and does not trail a frame behind.
    hold(host, host.position);
}

bool isBeyondReach(const CPlayer& host, XNumber height, XNumber speed, XNumber distance) {
    const CFootball& ball = *host.match.ball;
    // One limit reached is enough, and a value equal to its limit already counts as beyond.
    return ball.position.y >= height || ball.curVelocity.magnitude() >= speed ||
           XVector2::Distance(ball.position2D(), host.position2D()) >= distance;
}

void catchBall(CPlayer& host) {
    CGameMatch& match = host.match;
    match.TriggerPlanEvent(CoachActionEventType::CarryBall, &host);
    // The ball stops where it is, not at his body; he is then sent to it at speed 20, and
    // `keepBall` brings the two together.
    hold(host, match.ball->position);
    match.onCatchingBall(host.camp);
    playSound(host, 2);
    host.SetTargetMovePoint(match.ball->position2D());
    host.SetTargetMoveSpeed(20);
    runToTarget(host);
}

// ---- he parries it ----

bool isParried(CPlayer& host) {
    // True means that the ball is out of reach, so that he does not parry and the tree goes on.
    // Only then is he sent after it; otherwise `parry` runs with the target untouched.
    const CGoalConfig& config = CGoalConfig::Singleton();
    const bool isGone =
        isBeyondReach(host, config.gk_putball_height, config.gk_putball_speed, config.gk_putball_distance);
    if (isGone) host.SetTargetMovePoint(host.match.ball->position2D());
    return isGone;
}

/// Out to the side from which it came: to a team-mate, unless an opponent is five metres nearer.
CPlayer* whoGetsRebound(const CPlayer& host) {
    const CFootball& ball = *host.match.ball;
    const GoalDoor& goal = host.GetDefenseDoor();
    const XVector2 from = ball.kickPoint, place = host.position2D(), up = goal.upPosition(), down = goal.downPosition();
    // The post nearer to where the shot was taken.
    const XVector2 post = XVector2::Distance(up, from) < XVector2::Distance(down, from) ? up : down;
    const XVector2 way = XVector2::Lerp((from - place).normalized(), (post - place).normalized(), XNumber::half);
    // `way` is the mean of two unit vectors and thus at most 1 long: a shot from 20 m gives a
    // place at most 10 m from the ball.
    const XVector2 wanted = ball.position2D() + way * (XNumber::half * XVector2::Distance(from, place));
    // Whoever stands behind the ball would get it through the goal.
    const auto away = [&](XVector2 point) { return XIntMath::Abs(point.x - host.team->GetBottomLine()); };
    const auto nearest = [&](const CMatchTeam& team) {
        CPlayer* best = nullptr;
        const auto distance = [&](const CPlayer* player) { return XVector2::Distance(player->position2D(), wanted); };
        for (CPlayer* const player : team.playerList)
            if (player != &host && away(player->position2D()) > away(ball.position2D()) &&
                (!best || distance(player) < distance(best))) best = player;
        return best;
    };
    CPlayer *const mate = nearest(*host.team), *const opponent = nearest(*host.oppTeam);
    // With only one candidate he gets it, even if he is an opponent; with none the result is null.
    if (!mate || !opponent) return mate ? mate : opponent;
    const XNumber his = XVector2::Distance(mate->position2D(), wanted);
    // A team-mate 12 m from the wanted place beats an opponent at 8 m, as 12 is within 13, but
    // loses to one at 6 m.
    return his <= XVector2::Distance(opponent->position2D(), wanted) + 5 ? mate : opponent;
}

void parry(CPlayer& host) {
    CGameMatch& match = host.match;
    match.TriggerPlanEvent(CoachActionEventType::PutBall, &host);
    CPlayer* const receiver = whoGetsRebound(host);
    // Without a receiver the parry has been told, but the ball flies on untouched.
    if (!receiver) return;
    const XNumber distance = XVector2::Distance(receiver->position2D(), match.ball->position2D());
    playOnTo(host, *receiver, CGoalConfig::Singleton().passArrivedSpeeds.getValue(distance), false);
    // Set after the kick, so that the ball carries this type and not that of a pass.
    match.ball->SetKickType(BallKickType::CatchingBallKeepOff);
    playSound(host, 9);
    match.RequestGetBallControllAuthority(*receiver);
}

// `GK_KeeperControll` updates his run inside `isDone` and answers false through the comma, so
// `keepBall` is carried out whenever a tree gets there.
constexpr CoachGoalKind kinds[] = {
    {GK_Guard, {.isDone = [](CPlayer& host) {
         host.SetTargetMovePoint(guardPoint(host));
         return true;
     }}},
    {GK_GotoCatchingBall, {.isDone = [](CPlayer& host) {
         host.SetTargetMovePoint(GetCatchingPoint(host));
         return true;
     }}},
    {GK_Stand, {.isDone = [](CPlayer& host) {
         host.SetTargetMovePoint(host.position2D());
         return true;
     }}},
    {PenaltyGKCatching, {.isDone = diveForPenalty}},
    {GKInCatchingArea, {.chooses = [](CPlayer& host) {
         // Without such a region the answer is false, and the second child is followed.
         const RegionData* const area = host.team->GetRegion(RegionData::PenaltyArea);
         return area && area->CheckIn(host.position2D());
     }}},
    {GK_KeeperControll, {.isDone = [](CPlayer& host) { return updateRun(host), false; }, .run = keepBall}},
    {GK_CarryBall, {.isDone = [](CPlayer& host) {
         // A shot that the script does not let him save is never caught here, however near it
         // passes.
         return !host.IsKickBallSuccessfully || isBeyondReach(host, 2.5_x, 30, 1.5_x);
     }, .run = catchBall}},
    {GK_PutBall, {.isDone = isParried, .run = parry}},
};

}  // namespace

// A view of the array above, which therefore has to be static; a new row needs no other change
// here.
const CoachGoalTable keeperGoals = kinds;
