#pragma once
// From one run into another: which animation leads a footballer there best, as his feet are now.
#include "config/tables/free_move.h"
#include "football/moves.h"
#include "match/player/records.h"

struct Player;

/// He crouches while he defends close by, and all his steps are low.
bool NeedLowCenterState(const Player& player);
/// His own loop for the kind of run that `anim` shows; other animations stay as they are.
int GetConfigLoopMove(const Player& player, int anim, const FreeMovesDataConfigItem& row);

/// The `id` of the animation that turns him by `angle` and brings him to another run or speed; 0 where there is none. A
/// standing man takes the one whose first pose is nearest, a running one that which follows in his stride.
int GetTransMoveIDs(Player& player, MoveState start, MoveState end, FreeMoveSpeedType startSpeed,
                    FreeMoveSpeedType endSpeed, XNumber angle);
/// What he needs to know while it plays.
TransMoveActionData GetTransActionData(const Player& player, const TransMoveActionData1ConfigItem& row,
                                       FreeMoveSpeedType target, XNumber angle);

/// An animation that stops him; without a hash there is none.
struct StopAction {
    int hash = 0;
    XNumber angle, breakTime, stopAsIdleTime, stopAsIdleTime_super;    ///< see `MotionRun`
    ForwardRotate forwardRotate = ForwardRotate::None;
    bool isTurn = false;
};
/// `angle_face` is where he looks, as seen from his way. Without `isUseAngle` he only slows down.
StopAction GetStopAction(Player& player, MoveState now, MoveState need, FreeMoveSpeedType speed, XNumber angle,
                         XNumber angle_face, bool isUseAngle);
