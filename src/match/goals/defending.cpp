// Defenders who don't press the ball.
#include "config/settings/defending.h"
#include "match/decisions/defending_places.h"
#include "match/goals/goal_kinds.h"
#include "match/player/player.h"
#include "match/player/questions.h"

/// He marks the attacker whom his team has given him.
static std::optional<XVector2> markHisMan(Player& host) {
    Player* const man = host.executionCom.target;
    if (!man) return {};
    Motion& motion = host.motionEntity;
    const XNumber ahead = XVector2::Dot(man->motionEntity.recordVelocity, GetAttackDir(*man).normalized());
    const XNumber time = DefenceConfig::Singleton().defenceNoneController_pos_nms.GetInterpolation(ahead) / 1000;
    motion.pointData = getTargetPos(host, man, man->GetPredictPosition(time).xz(), motion.pointData.defenceType);
    motion.DefenceNoControllerType = motion.pointData.defenceType;
    return motion.calculateMovePosition = motion.pointData.point;
}

static constexpr GoalKind kinds[] = {
    {XGoalTypeEnum::DefenceNoneController, markHisMan},
    {XGoalTypeEnum::ManualDefenceHelp, GetHelperPoint},
};
extern const std::span<const GoalKind> defendingGoals = kinds;
