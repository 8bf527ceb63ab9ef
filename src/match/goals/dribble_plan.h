#pragma once
// A dribble with steps that are planned ahead: the touch sends the ball to where the last of them will end.
#include "match/goals/goal.h"
#include "match/player/records.h"

struct DribblePlanWish {
    bool fake = false;                                 ///< only the speed is wanted
    XNumber deltaTime;                                 ///< seconds until the ball leaves
    bool isSprint = false;
    DribblePlanType type{};
};
/// For the touch that he plays. Gives the speed of the kick. WRITES the steps into his motion, unless it is a fake.
XNumber planDribble(Player& player, const DribblePlanWish& wish);

/// Takes the planned steps, one after the other, until somebody plays the ball or his stick turns.
struct XGoal_DribblePlanMove final : XBaseActionGoal {
    void onEnter() override;
    void onLeave() override;
    void onSaveInput() override {}
    bool onCouldExcute_AnyOne(int currentAnimationHash) override;
    XGoalStatusEnum onCheckGoalStatus() override;
    void onLeave_Child() override;
    void onExcute() override;
};
