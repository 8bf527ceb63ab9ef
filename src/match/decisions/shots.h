#pragma once
// A shot: from the stick and the charge to where the ball goes.
#include "football/goal_types.h"
#include "match/ball/kick_result.h"

struct Area3DDataConfigItem;
struct Player;

/// A ball behind a goal line counts as in front of it.
XVector2 CheckBallPos(const Player& player, XVector2 ballPos);
/// The power of a shot in percent: the charge, 0 to 1, but no less than it needs from there.
XNumber GetCorrectEnergy(const Player& player, XVector2 ballPos, XNumber inputEnergy);
XNumber GetMinEnergy(const Player& player, XVector2 ballPos);

/// Where he aims. As yet: at the corner to which the stick points.
XVector2 GetAutoShootDir(const Player& player, XVector2 ballPos, XVector2 inputDir);
/// With which velocity it leaves. As yet: by the power alone.
XVector3 GetKickVelocity(XVector2 kickDir, XNumber kickEnergy);
/// The shot that he plays now. As yet it goes where he aims, whoever shoots.
KickResult GetShootResult(const Player& player, XVector2 inputDir, XNumber kickEnergy);
