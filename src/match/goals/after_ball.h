#pragma once
// Running after a ball that he has pushed ahead.
#include "match/goals/goal.h"

/// How fast he runs after it: at its own speed once he is near it, with all he has from `slowDownDis` metres on.
void UpdateAfterBallSpeed(Player& player, XNumber slowDownDis);

/// Until he can touch it again.
struct XGoal_AfterBall2 : XBaseActionGoal {
    XGoalStatusEnum onCheckGoalStatus() override;
    bool onCouldExcute_AnyOne(int currentAnimationHash) override;
    void onExcute() override;
    virtual XVector3 GetAfterBallDir();                ///< where he looks meanwhile
};
