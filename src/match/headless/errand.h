#pragma once
// Sends a footballer to a point, whatever else he would do: for situations, tests and measurements. He runs there by
// the same motions as in a match, and waits.
#include "match/goals/goal.h"

struct Errand final : XBaseActionGoal {
    XVector2 point;
    bool isThere = false, hasBegun = false;
    std::unique_ptr<XBaseGoal> replaced;               ///< what he did before; others may still point at it

    XNumber distance() const;
    void onEnter() override { hasBegun = false; }
    XGoalStatusEnum onCheckGoalStatus() override;
    bool onCouldExcute_AnyOne(int animation) override;
    void onExcute() override;
};

/// Anew: he changes his way.
Errand& sendTo(Player& player, XVector2 point);
