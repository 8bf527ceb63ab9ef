#pragma once
// What passes along the ground have in common, whoever asks for them.
#include "config/settings/ball.h"
#include "match/goals/head_goal.h"
#include "match/goals/kick_goal.h"

namespace PassKick {

/// He kicks it ahead, as seen from where his touch leads.
bool IsConditionForwardKick(const Player& player, XVector2 dir_action, XVector2 passPosition, XVector2 ballPos);
bool IsPlaceGoal(const Player& player);                ///< he takes a set piece
struct Fault { bool isFault = false, isBodyDown = false; };
/// DRAWS once. Only a pass from a bad pose can fail, and no user's.
Fault IsFault(const Player& player, bool isForwardKick);
/// DRAWS once. Where it really goes: the longer the pass and the worse the passer, the farther aside. A user has pointed at his man: his passes go
/// half as far, also those that are played backwards.
XVector2 PassPositionCorrect(const FootballConfig::PassKickRotateData& conf, const Player& player,
                             XVector2 passPosition, XVector2 ballPos, bool isForwardKick);
/// The point moved onto the way that the ball takes, to where it is neither too fast nor too slow.
XVector2 PassPositionCorrect(Football& ball, XVector2 passPosition, XNumber startSpeed, XNumber arriveSpeed);
/// With which velocity a header gets there. `isLong`: a lofted one.
XVector3 headedVelocity(XVector3 from, XVector2 to, bool isLong);
/// His last pass is over, and the ball still near him: he may play another one.
bool CanBreakInAction2(const Player& player, const Area3DDataConfigItem* touch);

}  // namespace PassKick

/// Turns to a ball that comes slowly, before he kicks it: for passes, shots and clearances.
struct XGoal_PassKickAdjustAngle : XBaseActionGoal {
    XGoalStatusEnum onCheckGoalStatus() override;
    bool onCouldExcute_AnyOne(int currentAnimationHash) override;
    void onLeave_Child() override { mOwner->motionEntity.adjustData = {}; }
    void onExcute() override;
};
