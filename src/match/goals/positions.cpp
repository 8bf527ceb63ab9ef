// Places in the formation.
#include "match/decisions/supporters.h"
#include "match/decisions/targets.h"
#include "match/game_match.h"
#include "match/goals/goal_kinds.h"
#include "match/team/match_team.h"

/// Ahead, onside.
static XVector2 attackPosition(Player& host) {
    const XVector2 place = host.match->kind.usesLayouts ? PreventOffsetAndOutCorrect(host, host.team->GetAttackPosition(host))
                                                          : host.motionEntity.newbieInitPosition.value_or(host.position2D());
    return host.motionEntity.calculateMovePosition = place;
}

/// Back, unless his side throws in. In open play he keeps out of others' way.
static XVector2 defencePosition(Player& host) {
    const bool throwsIn = host.match->GameStateType() == MatchStateEnum::eThrowIning && host.team->isAttacking;
    const XVector2 place = host.motionEntity.calculateMovePosition =
        throwsIn ? host.team->GetAttackPosition(host) : host.team->GetDefencePosition(host);
    if (host.match->InDeployState()) return place;
    const XVector2 free = GetAvoidDefenceControllerCorrect(host, CheckGoalPositionBeTaken(place, host, *host.ball, true));
    return getGiveWayCorrect(host, free);
}

static constexpr GoalKind kinds[] = {
    {XGoalTypeEnum::PositionAttack, attackPosition},
    {XGoalTypeEnum::ResetPosition, defencePosition},
};
extern const std::span<const GoalKind> positionGoals = kinds;
