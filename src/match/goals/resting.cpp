// Standing, and other goals of footballers who have nothing to do.
#include "match/goals/goal_kinds.h"
#include "match/player/motion_state.h"
#include "math/random.h"

/// Stands until something else is asked of him.
struct XGoal_Idle final : XBaseActionGoal {
    XGoalStatusEnum onCheckGoalStatus() override { return XGoalStatusEnum::eUnaccomplished; }
    void onExcute() override {
        mOwner->MotionRevise_NoPatchTime();
        mOwner->setParameter(Player::pFrequency, 1);
        mOwner->UpdateMoveSpeed(0);
        mOwner->setTargetMoveSpeed(0);
        mOwner->stateMachine->enterState(PlayerStateEnum::eIdle);
    }
};

/// Strolls along his stretch of the far touch line.
struct XGoal_RandomMoveInRegion final : PositionGoal {
    void onEnter() override { mOwner->executionCom.offsetTime = XRandom::Range(XNumber(0), 0.5_x); }
    std::optional<XVector2> target(Player& host) override {
        const XNumber x = host.position2D().x;
        const XNumber column = x < -30 ? -5 : x < -15 ? -2 : x < 15 ? 0 : x < 30 ? 2 : 5;
        return host.motionEntity.calculateMovePosition = {column, -50};
    }
};

static constexpr GoalKind kinds[] = {
    {XGoalTypeEnum::Idle, goalClass<XGoal_Idle>},
    {XGoalTypeEnum::RandomMoveInRegion, goalClass<XGoal_RandomMoveInRegion>},
    {XGoalTypeEnum::SetTargetMovePointAtFeet, [](Player& host) { return host.position2D(); }},
    {XGoalTypeEnum::TargetPoint, [](Player& host) { return host.motionEntity.leavePos; }},
    {XGoalTypeEnum::ShouldDribble, [](Player&) { return false; }},     // the second child does it
};
extern const std::span<const GoalKind> restingGoals = kinds;
