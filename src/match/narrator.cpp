#include "match/narrator.h"

#include <algorithm>

#include "match/ball/ball_predictor.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/pitch/goal_door.h"
#include "match/team/match_team.h"
#include "match/team/statistics.h"
#include "math/zones.h"

using enum NarratorEvent;
using Than = Narrator::Than;

namespace {

constexpr XNumber halfGoal = 3.66_x;

template <class... Events> bool isOneOf(NarratorEvent e, Events... events) { return ((e == events) || ...); }
bool isShot(NarratorEvent e) { return isOneOf(e, Shoot, ShootHead, ShootFlip, ShootFlipHead); }
bool isPass(NarratorEvent e) { return isOneOf(e, PassKick, PassHead, PassAir, PassHigh); }

bool compare(XNumber measure, Than than, XNumber value) {
    return than == Than::Equal ? measure == value : than == Than::Greater ? measure > value
                                                  : than == Than::Less && measure < value;
}
bool compareDistance(XVector2 a, XVector2 b, Than than, XNumber distance) {
    return compare((a - b).sqrMagnitude(), than, distance * distance);
}

XVector2 towards(TeamPosition position) { return position == TeamPosition::Right ? XVector2::right : XVector2::left; }
Player* scorer(const MatchTeam& team, const Football& ball) {
    return team.prepareGoalMan ? team.prepareGoalMan : ball.pLastKickPlayer();
}
const Player* goalkeeper(const MatchTeam& team) { return team.GetFormationPlayerCurrent(FormationPoint::Zero); }

}  // namespace

// ---- what has happened ----

void Narrator::Focus(NarratorEvent e, Player* eventKicker, Player* eventTarget) {
    lastKicker = std::exchange(kicker, eventKicker);
    target = eventTarget;
    narratorEvents[nextNarratorEventIdx] = {e, host.realTimePassed};
    nextNarratorEventIdx = (nextNarratorEventIdx + 1) % int(narratorEvents.size());
    takeFacts();
    onFocus(e, kicker);
}

void Narrator::Focus(NarratorEvent e, XVector2 position) {
    freeKickPos = position;
    Focus(e);
}

void Narrator::FocusGoal(MatchTeam& team) {
    lastGoalTeam = &team;
    const Player* man = scorer(team, *host.ball);
    lastGoalIsOwnGoal = man && man->team != &team;
    Focus(Goal);
}

Narrator::EventData Narrator::getHistoryEventData(int offset) const {
    const int size = int(narratorEvents.size());
    if (offset < 0 || offset >= size) return {};
    return narratorEvents[(nextNarratorEventIdx - 1 - offset + size) % size];
}

bool Narrator::checkNarratorEvents(std::span<const NarratorEvent> events) const {
    return std::ranges::any_of(events, [&](NarratorEvent e) {
        return e != None && std::ranges::count(narratorEvents, e, &EventData::nEvent) > 0;
    });
}

void Narrator::takeFacts() {
    const Football& ball = *host.ball;
    const NarratorEvent now = getCurrentEvent(), before = getLastEvent();
    lastBallPosition4Area = std::exchange(ballPosition4Area, ball.position2D());
    passByStopAngleBetweenPdAndAd = passByStopDistance = std::nullopt;
    if (isShot(now)) {
        takeShot();
    } else if (now == BallOutsideOfBottomLine) {
        lastOutOfBottomBallPosition = isShot(before) ? std::optional(ball.position) : std::nullopt;
    } else if (now == Goal) {
        for (int i = 0; i < 5; ++i) narratorEventsBeforeLastGoal[i] = getHistoryEventData(i + 1);
    } else if (isPass(now) && kicker) {
        passBallPosition = ball.position2D();
        // Not the question without a place: it writes its answer down, and the match would know that somebody listens.
        passAttackDir = kicker->team->GetAttackDir(ball.GetLastBasePositionWithoutDelayTime());
    } else if (isOneOf(now, StopBall, StopBallAir) && isPass(before)) {
        passByStopAngleBetweenPdAndAd = XVector2::Angle(passAttackDir, ball.position2D() - passBallPosition);
        passByStopDistance = XVector2::Distance(ball.position2D(), passBallPosition);
    }
}

void Narrator::takeShot() {
    const MatchTeam& defenders = *host.GetDefenceTeam();
    const XVector2 ball = host.ball->position2D();
    lastShootBallToDefenceDoorCenterDistance = XVector2::Distance(ball, defenders.OwnDoor->getCenter());
    lastShootAngle = XVector2::Angle(towards(defenders.position), host.ball->curVelDirectionH);
    lastShootTeam = kicker ? kicker->team : nullptr;
}

// ---- questions ----

bool Narrator::isInRegion(const std::optional<XVector2>& ball, CommentaryRegion region, bool isDefendSide) const {
    const MatchTeam& team = isDefendSide ? *host.GetDefenceTeam() : *host.GetAttackTeam();
    const auto* found = team.GetRegion(nameOf(region));
    return found && ball && found->CheckIn(*ball);
}
bool Narrator::CheckCurBallInRegion(CommentaryRegion region, bool isDefendSide) const {
    return isInRegion(ballPosition4Area, region, isDefendSide);
}
bool Narrator::CheckLastBallInRegion(CommentaryRegion region, bool isDefendSide) const {
    return isInRegion(lastBallPosition4Area, region, isDefendSide);
}

bool Narrator::IsUrgent() const {
    constexpr int box = GroundDataConfig::RegionData::PenaltyAreaBig;
    return kicker && kicker->oppTeam->IsInRegion(box, kicker->position2D());
}

bool Narrator::IsShootHigh() const { return isShotOut() && XIntMath::Abs(host.ball->position.z) < halfGoal; }
bool Narrator::IsShootWide() const { return isShotOut() && XIntMath::Abs(host.ball->position.z) >= halfGoal; }

/// How high the ball will be when it goes between the posts, if it does.
std::optional<XNumber> Narrator::heightInDoor(const GoalDoor& door, XVector2 from) const {
    const Football& ball = *host.ball;
    const Math2DStruct::LineSegment mouth{door.upPosition(), door.downPosition()};
    const auto cross = mouth.IntersectionPoint(Math2DStruct::LineSegment{ball.getPredictEndPos().xz(), from});
    if (!cross) return {};
    return ball.GetPredictPos(ball.GetBallRunTimeByDistance(XVector2::Distance(ball.position2D(), *cross))).y;
}

bool Narrator::IsBallWillEnterMyDoor() const {
    const Player* player = isOneOf(getCurrentEvent(), DoorColumn, DoorBeam) ? lastKicker : kicker;
    if (!player) return false;
    const GoalDoor& door = *player->team->OwnDoor;
    const auto height = heightInDoor(door, host.ball->position2D());
    return height && *height <= door.Height();
}

/// A ball on the line or in the goal counts as well.
bool Narrator::IsBallWillEnterOppositeDoor() const {
    const Football& ball = *host.ball;
    const GoalDoor& door = *host.GetDefenceTeam()->OwnDoor;
    if (const auto height = heightInDoor(door, ball.position2D())) return *height <= door.Height();
    const XNumber line = XIntMath::Abs(door.upPosition().x);
    return XIntMath::Abs(ball.position.x) >= line - 0.05_x && XIntMath::Abs(ball.getPredictEndPos().x) > line &&
           XIntMath::Abs(ball.position.z) <= XIntMath::Abs(door.upPosition().y) && ball.position.y <= door.Height();
}

bool Narrator::flightEndsIn(const MatchTeam& team, XVector2 from) const {
    const PredictEquation* const segment = host.ball->GetPredictEquation(0);
    const auto height = heightInDoor(*team.OwnDoor, from);
    return segment && !segment->roll() && height && *height <= team.OwnDoor->Height() + 0.1_x;
}
bool Narrator::BallWillIntoDoor_A() const { return flightEndsIn(*host.TeamA, host.ball->position2D()); }
bool Narrator::BallWillIntoDoor_B() const {
    const Player* const saver =
        isOneOf(getCurrentEvent(), GKCatchOff, GKCatchSuccess) ? goalkeeper(*host.TeamB) : nullptr;
    return flightEndsIn(*host.TeamB, saver ? saver->motionEntity.kickBallPos.xz() : host.ball->position2D());
}

bool Narrator::IsBallClose2BallControllerDoor() const {
    const Player* const owner = host.ball->controlledPlayer();
    return owner && (host.ball->position.x < 0) != (owner->team->OwnDoor->getCenter().x > 0);
}

bool Narrator::CheckMatchTime(XNumber minutes, Than than) const {
    return compare(host.matchTimePassed, than, minutes * 60);
}

bool Narrator::IsKickBallThisFrameAndTeamIsSame() const {
    const Player *last = host.ball->pLastKickPlayer(), *before = host.ball->lastLastKickPlayer;
    return host.ball->isKickedThisTime() && last && before && last->team == before->team;
}
bool Narrator::IsKickBallThisFrameAndTeamIsDiffrent() const {
    const Player *last = host.ball->pLastKickPlayer(), *before = host.ball->lastLastKickPlayer;
    return host.ball->isKickedThisTime() && last && before && last->team != before->team;
}

bool Narrator::CheckBallDis2OppTeamDoorCenter(XNumber distance, Than than) const {
    return kicker && compareDistance(host.ball->position2D(), kicker->oppTeam->OwnDoor->getCenter(), than, distance);
}
bool Narrator::CheckBallDis2DefenceTeamDoorCenter(XNumber distance, Than than) const {
    const GoalDoor& door = *host.GetDefenceTeam()->OwnDoor;
    return kicker && compareDistance(host.ball->position2D(), door.getCenter(), than, distance);
}

bool Narrator::CheckGoalManSelfGoalCount(int count) const {
    const Player* man = getCurrentEvent() == Goal && lastGoalTeam ? scorer(*lastGoalTeam, *host.ball) : nullptr;
    return man && man->team == lastGoalTeam &&
           man->team->statiticsData->GetGoalCountByPlayerId(man->info->config.ID) == count;
}

bool Narrator::CheckBothTeamControllerDistance(XNumber distance, Than than) const {
    const Player *a = host.TeamA->controllPlayer, *b = host.TeamB->controllPlayer;
    return a && b && compareDistance(a->position2D(), b->position2D(), than, distance);
}
bool Narrator::CheckBothTeamControllerDistance2BallControllerBottomLine(Than than) const {
    const Player *a = host.TeamA->controllPlayer, *b = host.TeamB->controllPlayer;
    const Player* const owner = host.ball->controlledPlayer();
    if (!a || !b || !owner) return false;
    const XNumber line = owner->team->GetBottomLine();
    return compare(XIntMath::Abs(a->position().x - line), than, XIntMath::Abs(b->position().x - line));
}

bool Narrator::isHeading(const MatchTeam* team, XNumber angle, Than than) const {
    return team && compare(XVector2::Angle(towards(team->position), host.ball->curVelDirectionH), than, angle);
}
bool Narrator::CheckBallIsheadingAttack(XNumber angle, Than than) const {
    const Player* const last = host.ball->pLastKickPlayer();
    return isHeading(last ? last->team : nullptr, angle, than);
}
bool Narrator::CheckBallIsheadingDefend(XNumber angle, Than than) const {
    return isHeading(host.ball->pLastKickPlayer() ? host.GetDefenceTeam() : nullptr, angle, than);
}

bool Narrator::NoOneElseBetweenControllerAndOppGK() const {
    const Player* const owner = host.ball->controlledPlayer();
    if (!owner) return true;
    const Player* const keeper = goalkeeper(*owner->oppTeam);
    if (!keeper) return false;
    const Rectangle strip(owner->position2D(), keeper->position2D(), 10);
    return std::ranges::none_of(host.playerList, [&](const Player* player) {
        return player != owner && player != keeper && strip.CheckIn(player->position2D());
    });
}

bool Narrator::CheckCurrentMatchState(int state) const {
    return host.CurrentState() && int(host.GameStateType()) == state;
}

bool Narrator::CheckDsitanceBetweenLastShooterAndGK(XNumber distance, Than than) const {
    const bool isAnswer = isOneOf(getCurrentEvent(), GKCatchOff, GKCatchSuccess, GKCatchFailure);
    if (getLastEvent() != Shoot || !isAnswer || !lastKicker) return false;
    const Player* const keeper = goalkeeper(*lastKicker->oppTeam);
    return keeper && compare(XVector2::Distance(lastKicker->position2D(), keeper->position2D()), than, distance);
}

bool Narrator::CheckDistanceBetweenPasserAndBallBasePosition(XNumber distance, Than than, Along dimension) const {
    const NarratorEvent now = getCurrentEvent();
    if (now < PassKick || now > PassThroughHighAir || now == PassCenter || !kicker) return false;
    const XVector2 way = host.ball->GetBasePositionWithoutDelayTime() - kicker->position2D();
    return compare(dimension == Along::width ? XIntMath::Abs(way.y) : dimension == Along::length ? XIntMath::Abs(way.x)
                                                                                                 : way.magnitude(),
                   than, distance);
}

bool Narrator::CheckDistance2OpponentMinPlayer(XNumber distance, Than than) const {
    XNumber nearest;
    return kicker && kicker->oppTeam->GetNearest(kicker->position(), nearest) && compare(nearest, than, distance);
}
