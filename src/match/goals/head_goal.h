#pragma once
// A head goal: one thing that can be asked of a footballer, and the tree of goals that does it.
#include <functional>
#include <variant>

#include "match/goals/goal.h"
#include "match/goals/goal_data.h"
#include "math/geometry2d.h"

struct TopGoal {
    Player* const host;
    const XGoalHeadTypeEnum type;
    std::unique_ptr<XBaseGoal> goal;                   ///< the root of its tree
    std::vector<const XBaseGoal*> remembering;         ///< the goals of the tree that remember something

    // What its goals share. Each kind of head goal has what its goals need, from the beginning.
    std::variant<
        std::monostate, GoalStateData::Celebrate_Defence, GoalStateData::Clearance, GoalStateData::Crouching,
        GoalStateData::Intercept, GoalStateData::KeepBall, GoalStateData::KeeperControl, GoalStateData::Linesman,
        GoalStateData::Pass, GoalStateData::Steal, GoalStateData::ThrowIn> data;
    GoalStateData::FreeMove freemoveData;
    std::optional<GoalStateData::Shoot> shootData;
    std::optional<GoalStateData::Dribble> dribbleData;
    std::optional<GoalStateData::Shove> shoveData;     ///< a reset leaves it alone

    XNumber startTime;                                 ///< match time at which it was last asked for; 0 after a reset
    bool reseted = false;                              ///< and not updated since
    FIELDS(TopGoal, startTime, reseted)

    TopGoal(Player* host, XGoalHeadTypeEnum type);

    void Enter();
    XGoalStatusEnum Update();
    void Reset();
    void Leave() { goal->onLeave(); }
    /// Where it leads; (0, 0) when nobody knows. MAY DRAW AND WRITE, like a check of its status.
    XVector2 GetMovePosition();
    /// On the way to what he wants he may take the ball along, or push it on.
    bool mayDribble() const;
    /// Null when this head goal has another record, or none.
    template <class T> T* GetData() { return std::get_if<T>(&data); }
};

/// Calls `visit(record, address)` for all that makes two such goals differ, those of the tree included.
void eachGroup(const TopGoal& goal, const std::function<void(const Record&, const void*)>& visit);
