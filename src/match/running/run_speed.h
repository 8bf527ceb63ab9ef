#pragma once
// How fast a footballer runs without the ball: by the kind of his run, to whom he keeps up, and how much room he has.
#include "football/moves.h"
#include "math/vectors.h"

struct FreeMovesDataConfigItem;
struct Player;

/// Once for each decision to run. WRITES his `roundData`: where the ball will be, and whither he looks.
void updateRoundData(Player& player);

/// The speed that his kind of run asks for, with his legs in this direction.
XNumber GetTargetSpeedByMoveState(Player& player, MoveState moveState, const FreeMovesDataConfigItem& row);
/// Behind a ball at his feet: as fast as the ball when he is near it.
XNumber GetAfterBallSpeed(const Player& player, MoveState moveState, const FreeMovesDataConfigItem& row);
/// How far before his feet he likes a ball of this speed.
struct BallDistance { XNumber disFit, disFit_min; };
BallDistance GetDisFit(XNumber ballVelocity);
/// The part of his man's speed that goes in the direction `refer`.
XNumber NeedKeepDisSpeed(const Player& player, XVector2 refer);

/// Nobody turns on the spot at full speed. Faster than this he would run past the ball, or circle round it.
XNumber fastestTurnToBall(const Player& player);
/// Lowers the speed so that he can stop at his point, and says how hard he brakes.
SlowDownType UpdateSlowDownState(const Player& player, XNumber& targetSpeed);
/// The part of his speed, 0 to 1, with which he doesn't run into the man before him; `rate` when nobody is in his way.
XNumber setMoveSlowRate2ProtectSelf(const Player& player, XNumber rate, XNumber targetSpeed, XVector3 targetPoint);
/// At this speed he runs into somebody right before him.
bool setMoveSlowRate2ProtectSelf_avoidwall(const Player& player, XVector3 velocity);
