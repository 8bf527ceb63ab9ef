// A goalkeeper who has nothing to save yet: where he waits before his goal.
#include "config/settings/goalkeeping.h"
#include "game/match/game_match.h"
#include "match/ball/football.h"
#include "match/decisions/run_to_ball.h"
#include "match/goals/goal_kinds.h"
#include "match/pitch/ground_component.h"
#include "match/team/match_team.h"

namespace {

enum class Danger { Comfortable, Normal, Pressure };

Danger dangerFor(const Player& keeper) {
    const GoalKeeperConfig& config = GoalKeeperConfig::Singleton();
    const MatchTeam& team = *keeper.team;
    const Player* const carrier = keeper.ball->controlledPlayer();
    const XNumber distance = keeper.match->comGround->getGoal2TeamBottomDistance(team.position);
    if (distance > config.Distance_Comfortable || (carrier && carrier->team == &team)) return Danger::Comfortable;
    if (distance >= config.Distance_Normal || !carrier) return Danger::Normal;
    const bool isCentral = XIntMath::Abs(keeper.ball->position.z) < 9;
    return isCentral && team.GetAutoDiffLevel(LevelType::DefNoControl) != 0 ? Danger::Pressure : Danger::Normal;
}

/// On the line from behind his goal to where he would meet the ball, so that he covers both corners alike.
XVector2 guard(Player& keeper) {
    const GoalKeeperConfig& config = GoalKeeperConfig::Singleton();
    const XNumber out = dangerFor(keeper) == Danger::Pressure ? config.Distance_Target_Pressure
                                                              : config.Distance_Target_Comfortable;
    const XVector2 centre = keeper.team->OwnDoor->getCenter();
    const XVector2 behind = centre + centre.normalized() * config.GKGuardParam1;
    XVector2 place = behind + (getJudgeGKCatchingBallMovePoint(keeper).movePoint - behind).normalized() * out;
    const XNumber limit = keeper.team->GetBottomLine() + (keeper.team->isLeft() ? 1 : -1);
    if (out >= 2 && XIntMath::Abs(place.x) > XIntMath::Abs(limit)) place.x = limit;    // never on his line
    return place;
}

/// Near his line, towards the post on the ball's side: for a ball near the corner.
XVector2 guardPost(Player& keeper) {
    const GoalKeeperConfig& config = GoalKeeperConfig::Singleton();
    const XVector2 ball = keeper.ball->positionAfter200ms.xz(), centre = keeper.team->OwnDoor->getCenter();
    const XVector2 spot = keeper.match->comGround->cornerKickBallPosition;
    const XNumber flagX = XIntMath::Abs(spot.x), flagY = XIntMath::Abs(spot.y);
    const XVector2 flag(centre.x < 0 ? -flagX : flagX, ball.y <= 0 ? -flagY : flagY);
    const XNumber aside = config.GuardPoint_disY.GetInterpolation(XVector2::Distance(ball, flag));
    const XNumber ahead = keeper.team->isLeft() ? config.GuardPoint_disX : -config.GuardPoint_disX;
    return keeper.motionEntity.calculateMovePosition = {centre.x + ahead, ball.y < 0 ? -aside : aside};
}

constexpr GoalKind kinds[] = {
    {XGoalTypeEnum::GoalKeeper_Guard, guard},
    {XGoalTypeEnum::GuardPoint, guardPost},
};

}  // namespace

extern const std::span<const GoalKind> guardingGoals = kinds;
