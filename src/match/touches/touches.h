#pragma once
// Playing the ball: from the touch that was found to the kick.
//
// A goal that wants to touch the ball looks for an animation whose foot, head or hand meets it (see area_checker.h),
// hands what it found to `excuteArea3dRes`, and starts the motion state. When the foot is at the ball the state calls
// the goal back, and the goal kicks.
#include "football/goal_types.h"
#include "match/ball/football.h"
#include "match/touches/touch_results.h"

/// Writes down the touch that he begins: when and where it meets the ball, and for which kick of the ball it holds.
void saveKickCount(Player& player, const Area3DResult& touch);
/// How far the ball, or he himself, may be from where he meant to meet it. A user sees the ball at his man's feet and has asked for the
/// kick: so his man makes his last step fit.
XNumber touchReach(const Player& player);
/// Somebody's leg has touched the ball since he began: his foot goes where it comes now, if he can reach it.
void followBumpedBall(Player& player);
/// Asks for the ball, unless he lies or it is high and still rises.
void RequestGetBallControllAuthority(Player& player);

/// Begins a touch: bends the ball's path into the box, turns him, and writes it down. The motion state comes next.
void excuteArea3dRes(Player& player, const Area3DResult& touch);
/// From where the ball will be in `deltaTime` seconds.
void kickBall(Player& kicker, XVector3 velocity, XNumber deltaTime, const KickWish& wish = {});
/// The same, and bends the path so that the ball stays before the foot that will play it next.
void kickBallCheatRight(Player& kicker, XNumber deltaTime, XVector3 kickDir, XNumber kickSpeed, const KickWish& wish);
/// The same for a ball that he stops: it stays before his body, if he has taken it with his better foot.
void kickBallCheatRightStop(Player& kicker, XNumber deltaTime, XVector3 kickDir, XNumber kickSpeed, bool preferred_foot,
                            const KickWish& wish);

// ---- may he touch it? ----

/// An opponent stands in the way of the touch that he plays, so he had better give it up. Never for a side that
/// attacks, but when he only just gets the ball, and never for a user's man.
bool needCancelKick(const Player& owner, XGoalHeadTypeEnum goal);
/// The ball is far from him and stays so, or somebody is in the way.
bool couldNotTouchBall(const Player& owner);
/// An opponent will stand between him and the ball, less than a metre from the line.
bool IsBlockedWithBall(const Player& owner);
