// Where footballers wait for a set piece that another one takes.
#include "game/match/game_match.h"
#include "match/ball/football.h"
#include "match/decisions/supporters.h"
#include "match/goals/goal_data.h"
#include "match/goals/goal_kinds.h"
#include "match/goals/head_goal.h"
#include "match/pitch/ground_component.h"
#include "match/team/marking.h"
#include "match/team/match_team.h"
#include "match/team/supports.h"
#include "math/random.h"

namespace {

/// Offers himself to the thrower.
std::optional<XVector2> supportThrowIn(Player& host) {
    if (!host.team->isAttacking || host.match->GameStateType() != MatchStateEnum::eThrowIning) return {};
    const std::optional<XVector2> offered = host.team->throwInSupportData->GetThrowInSupportPosition(host);
    if (!offered) return {};
    const XVector2 place = PreventOffsetAndOutCorrect(host, *offered);
    return host.executionCom.position = host.motionEntity.calculateMovePosition = place;
}

/// Stands on the goal's side of a man who may get the throw: the closer, the farther the ball is from the goal line that
/// this man defends.
struct XGoal_ThrowInObstruct final : PositionGoal {
    std::optional<XVector2> target(Player& host) override {
        const MatchTeam& team = *host.team;
        if (team.isAttacking || host.match->GameStateType() != MatchStateEnum::eThrowIning) return {};
        const Player* const receiver = team.throwInObstructData->GetThrowInObstructTarget(&host);
        if (!receiver) return {};
        const XVector3 from = receiver->position2D().x0z();
        const XNumber ballX = host.ball->position.x;
        const bool isInOwnHalf = team.isLeft() ? ballX < 0 : ballX > 0;
        const XVector3 side = isInOwnHalf ? team.OwnDoor->getCenter().x0z() - from : goalwards(host);
        const XNumber toLine = host.match->comGround->getGoal2TeamBottomDistance(receiver->team->position);
        const XVector3 place = from + side.normalized() * (11 - toLine * 0.088_x);
        return host.executionCom.position = host.motionEntity.calculateMovePosition = place.xz();
    }

  private:
    /// Back, a little to one side; which one changes every two seconds. DRAWS
    XVector3 goalwards(const Player& host) const {
        GoalStateData::ThrowIn& data = *top->GetData<GoalStateData::ThrowIn>();
        const XNumber now = host.match->realTimePassed;
        if (now - data.lastCheckGoalTime >= 2) {
            data.lastRandomAngle = XRandom::Range(-15, 15);
            data.lastCheckGoalTime = now;
        }
        return XVector3(host.team->isLeft() ? -1 : 1, 0, 0).rotate(data.lastRandomAngle);
    }
};

XVector2 kickOffPlace(Player& host) {
    const auto type = host.team->isAttacking ? MatchTeam::FormationType::Attack : MatchTeam::FormationType::Defense;
    const XVector2 place = host.team->GetKickoffPosition(int(host.formationOrigionRuning.formationPoint), type);
    host.motionEntity.pFreeMoveTempPoint = place.x0z();
    return host.motionEntity.calculateMovePosition = place;
}

XVector2 whereBallWentOut(Player& host) { return host.ball->LastOutPosition.xz(); }

constexpr GoalKind kinds[] = {
    {XGoalTypeEnum::ThrowIn_Support, supportThrowIn},
    {XGoalTypeEnum::ThrowIn_Obstruct, goalClass<XGoal_ThrowInObstruct>},
    {XGoalTypeEnum::GotoKickoffPoint, kickOffPlace},
    {XGoalTypeEnum::Run2BallLastOutPosition, whereBallWentOut},
};

}  // namespace

extern const std::span<const GoalKind> setPiecePlaceGoals = kinds;
