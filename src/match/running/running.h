#pragma once
// How a runner holds himself: which way his legs go against his body, how hard he speeds up and brakes, and where in its
// stride a run begins. Angles are degrees from his facing to his way, clockwise.
#include "football/moves.h"
#include "math/vectors.h"

struct FreeMovesDataConfigItem;
struct Player;

// ---- his legs against his body ----

/// The kind of run for an angle.
MoveState GetMoveStateByAngle(XNumber angleForwardToSpeed);
/// The same for a facing and a way. Who is slower than a walk stands.
MoveState GetFreeMoveStateByAngle(XVector2 forward, XVector2 speedDir, XNumber playerSpeed);
XNumber GetForwardVelocity(MoveState moveState);       ///< the angle of that kind of run
/// What its animation calls straight on.
XNumber GetForwardParam(MoveState moveState);
XNumber GetForwardParam(int anim);
/// Where his run should lead from now on, not of length 1: to the point, from where he would be once he has braked.
XVector3 GetParamTargetDir(MoveState moveState, const Player& player, XVector3 tempTargetPoint, bool isStop);

/// Straight across the pitch, for those who walk on from one of its long sides.
XVector3 GetDirVerticalP(XVector2 pos);
/// Where he follows a ball that he keeps close: a step behind where it will be.
XVector2 GetMultiAfterBallFollowPos(const Player& player);

bool IsFreeMoveLoopAction(int stateNameHash);
bool GetIsInTransAction(const Player& player);         ///< he is in the middle of a change between two runs
/// WRITES `moveStateTransAction`.
void GetCorrectMoveState(Player& player, MoveState cal_MoveState);

// ---- the row of his kind of run, as he runs it ----

/// Metres a second, each second.
XNumber GetAddSpeedByProperty(const FreeMovesDataConfigItem& row, const Player& player);
XNumber GetSlowSpeedByProperty(const FreeMovesDataConfigItem& row, const Player& player);
int GetMoveStateHash(const FreeMovesDataConfigItem& row, const Player& player, MoveState state);   ///< its animation
int GetForwardAnim(const FreeMovesDataConfigItem& row, const Player& player);

// ---- his feet ----

struct FeetPhase {
    bool isInClose = false;                            ///< they come nearer to each other
    bool isRightFootInForward = false;
    XNumber dis_Foot;
};
FeetPhase GetFootRelative(XVector3 last_LeftPos, XVector3 last_RightPos, XVector3 now_LeftPos, XVector3 now_RightPos);
/// The point of a run's animation, 0 to 1, that shows feet like these.
XNumber GetAnimNormalizedTime(MoveState moveState, XNumber speed, const FeetPhase& feet);
