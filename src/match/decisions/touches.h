#pragma once
// Playing the ball: from the touch that was found to the kick.
//
// A goal that wants to touch the ball looks for an animation whose foot, head or hand meets it (see area_checker.h),
// hands what it found to `excuteArea3dRes`, and starts the motion state. When the foot is at the ball the state calls the
// goal back, and the goal kicks.
#include "football/goal_types.h"
#include "match/touch_results.h"

/// An opponent stands in the way of the touch that he plays, so he had better give it up. Never for a side that
/// attacks, but when he only just gets the ball.
bool needCancelKick(const Player& owner, XGoalHeadTypeEnum goal);
/// The ball is far from him and stays so, or somebody is in the way.
bool couldNotTouchBall(const Player& owner);
/// An opponent will stand between him and the ball, less than a metre from the line.
bool IsBlockedWithBall(const Player& owner);
