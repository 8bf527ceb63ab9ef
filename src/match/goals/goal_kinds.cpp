/*
 * Gathers the tables of goals into one lookup by type, and supplies the classes for rows that give
 * only a function. Such a goal holds no function itself: it calls the one in its row through
 * `kind`, which is set after `make` while the trees are built, so nothing may be asked of it
 * before.
 */
#include "match/goals/goal_kinds.h"

#include "core/ordered_map.h"
#include "match/player/player.h"

// ---- all tables ----

extern const std::span<const GoalKind> afterBallGoals, afterBallRunGoals, avoidingGoals, choosingGoals, clearingGoals, defendingGoals,
    ceremonyGoals, freeKickPlaceGoals, officiatingGoals,
    interceptingGoals, keepingAwayGoals, shovingGoals, stealingGoals, tacklingGoals, pressingGoals, steeredDefendingGoals,
    dribbleGoals, freeMoveGoals, freeMovePlanGoals, freeMoveTargetGoals, guardingGoals, passingGoals, positionGoals,
    restingGoals, savingGoals, servingGoals, setPieceGoals, setPiecePlaceGoals, shieldingGoals, shootingGoals,
    stoppingGoals, supportingGoals;

const GoalKind* findGoalKind(XGoalTypeEnum type) {
    // Filled at the first call, not at start-up: C++ doesn't fix the order in which tables of
    // other source files are initialised. It holds pointers to the rows, so `sequence` has to be
    // static too.
    static const OrderedMap<XGoalTypeEnum, const GoalKind*> kinds = [] {
        static constexpr GoalKind sequence{XGoalTypeEnum::Common_Sequence, goalClass<XBaseSequenceGoal>};
        OrderedMap<XGoalTypeEnum, const GoalKind*> all{{sequence.type, &sequence}};
        // The types of a table left out here are unknown, and a configuration that uses one is
        // refused.
        for (const std::span<const GoalKind> table :
             {ceremonyGoals, freeKickPlaceGoals, officiatingGoals,
              interceptingGoals, keepingAwayGoals, shovingGoals, stealingGoals, tacklingGoals, pressingGoals, steeredDefendingGoals,
              afterBallGoals, afterBallRunGoals, avoidingGoals, choosingGoals, clearingGoals, defendingGoals, dribbleGoals,
              freeMoveGoals, freeMovePlanGoals, freeMoveTargetGoals, guardingGoals, passingGoals, positionGoals,
              restingGoals, savingGoals, servingGoals, setPieceGoals, setPiecePlaceGoals, shieldingGoals, shootingGoals,
              stoppingGoals, supportingGoals})
            for (const GoalKind& kind : table)
                if (!all.insert(kind.type, &kind).second)
                    throw std::logic_error("two goals have the type " + std::string(nameOf(kind.type)));
        return all;
    }();
    const GoalKind* const* const kind = kinds.find(type);
    return kind ? *kind : nullptr;
}

// ---- goals without a class ----

std::unique_ptr<XBaseGoal> GoalKind::makePosition() {
    struct Made final : PositionGoal {
        std::optional<XVector2> target(Player& host) override {
            // Each constructor of `GoalKind` sets one function, so where `spot` is null the row
            // has `spotIfAny`, which may return no target.
            return kind->spot ? kind->spot(host) : kind->spotIfAny(host);
        }
    };
    return std::make_unique<Made>();
}
std::unique_ptr<XBaseGoal> GoalKind::makeCondition() {
    struct Made final : XBaseIfElseGoal {
        bool onCheckCondition() override { return kind->condition(*mOwner); }
    };
    return std::make_unique<Made>();
}
std::unique_ptr<XBaseGoal> GoalKind::makeChoice() {
    struct Made final : XBaseSelectorGoal {
        // An index into the children, from 0; one outside them selects nothing.
        int onSelectIndex() override { return kind->choice(*mOwner); }
    };
    return std::make_unique<Made>();
}
