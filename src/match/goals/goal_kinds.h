#pragma once
// The table of goals: which types exist, and what each does.
//
//     const GoalKind restingGoals[] = {
//         {XGoalTypeEnum::Idle, goalClass<XGoal_Idle>},
//         // a spot to run to
//         {XGoalTypeEnum::TargetPoint, [](Player& host) { return host.motionEntity.leavePos; }},
//         // a condition with two children, and a choice among several
//         {XGoalTypeEnum::ShouldAfterBall, [](Player& host) { return !host.IsCanStopBall(); }},
//         {XGoalTypeEnum::GoalKick, [](Player& host) { return int(host.motionEntity.goalKickType); }},
//     };
//
// A goal that remembers something is a small class:
//
//     /// Marks the ball carrier from the side.
//     struct XGoal_SideDefence final : PositionGoal {
//         bool isWide = false;
//         FIELDS(XGoal_SideDefence, isWide)
//         void onEnter() override { isWide = false; }
//         std::optional<XVector2> target(Player& host) override { ... }
//     };
//
// Each file of goals has such a table, and a line in goal_kinds.cpp.
#include <span>

#include "match/goals/goal.h"
#include "serialization/fields.h"

template <class Goal> inline constexpr std::type_identity<Goal> goalClass{};

struct GoalKind {
    using Spot = XVector2 (*)(Player& host);
    using SpotIfAny = std::optional<XVector2> (*)(Player& host);
    using Condition = bool (*)(Player& host);
    using Choice = int (*)(Player& host);

    XGoalTypeEnum type;
    std::unique_ptr<XBaseGoal> (*make)();
    const Record& (*memory)() = nullptr;               ///< what such a goal remembers
    // What a goal without a class does.
    Spot spot = nullptr;
    SpotIfAny spotIfAny = nullptr;
    Condition condition = nullptr;
    Choice choice = nullptr;

    template <class Goal> constexpr GoalKind(XGoalTypeEnum type, std::type_identity<Goal>)
        : type(type), make([]() -> std::unique_ptr<XBaseGoal> { return std::make_unique<Goal>(); }) {
        if constexpr (HasFields<Goal>) memory = Goal::template fieldList<>;
    }
    constexpr GoalKind(XGoalTypeEnum type, Spot spot) : type(type), make(makePosition), spot(spot) {}
    constexpr GoalKind(XGoalTypeEnum type, SpotIfAny spot) : type(type), make(makePosition), spotIfAny(spot) {}
    constexpr GoalKind(XGoalTypeEnum type, Condition holds) : type(type), make(makeCondition), condition(holds) {}
    constexpr GoalKind(XGoalTypeEnum type, Choice choose) : type(type), make(makeChoice), choice(choose) {}

  private:
    static std::unique_ptr<XBaseGoal> makePosition();
    static std::unique_ptr<XBaseGoal> makeCondition();
    static std::unique_ptr<XBaseGoal> makeChoice();
};

/// Null for a type that no goal has.
const GoalKind* findGoalKind(XGoalTypeEnum type);
