#pragma once
// Sends a footballer to a point, whatever else he would do: for situations, tests and measurements. He runs there by the
// same motions as in a match, and waits.
#include "match/goals/goal.h"

struct Errand final : XBaseActionGoal {
    XVector2 point;
    bool isThere = false;

    XNumber distance() const;
    XGoalStatusEnum onCheckGoalStatus() override;
    bool onCouldExcute_AnyOne(int animation) override;
    void onExcute() override;
};

/// The errand lives until his goals are made anew.
Errand& sendTo(Player& player, XVector2 point);
