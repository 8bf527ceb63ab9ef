#pragma once
// Where a footballer takes the ball, and how. Teams, goals and the possession arbiter ask him in every frame.
//
// He can stop a ball or go after it: `IsCanStopBall` says which, and his get-ball point is the place for that. Answers
// hold for a frame, and some take the one before into account, so that nobody runs to and fro: these queries WRITE them
// down in the footballer, and make the ball's path remember what it was asked.
#include <optional>

#include "math/vectors.h"

struct Player;

// ---- his point in this frame ----

bool IsCanStopBall(Player& man);
XVector2 getGetballPoint(Player& man);
XVector2 getGetballPointLast(Player& man);             ///< in the frame before
XVector2 passThroughGetBallPoint(Player& man);         ///< for a through ball of his own side
XVector2 GetBasicGetBallPoint(Player& man);            ///< without corrections, as it was last worked out
/// Where the last kick should go, as he reads it: a through ball leaves him room.
XVector2 getBallTargetPoint(Player& man);
XVector2 getTargetPoint(const Player& man);            ///< where he is heading, if he runs freely

/// He has to stop the ball with his body before an opponent, whom he remembers.
bool NeedProtectedStopBall(Player& man);

// ---- a rolling ball ----

/// Where he meets it: where his run crosses its way, at the nearest point of that, or where it was meant to go. With
/// opponents around, where he will have most time. Empty when he comes too late.
std::optional<XVector3> judgeRun2Point_RollBall(Player& man);
// The same without memory, for others who think about him; `isPre`: as it will be in 200 ms.
std::optional<XVector3> judgeRun2Point_RollBallCalcDefence(Player& man, bool isPre);
XVector3 judgeRun2Point_RollBallCalcAttack(Player& man, XVector2 passTarget);
bool KickBallTypeIsPass(const Player& man);            ///< the last kick was one for him

// ---- a ball that he has pushed ahead ----

struct AfterBall { XVector2 point, dir; };
AfterBall GetAfterBallPoint(const Player& man);
XVector3 getTargetForward2Ball(const Player& man);

/// His own touch rolls on before him. A user's man does not wait for it when he has run past it, after a first touch, which may have gone
/// aside, and when it lies aside of his run.
bool followsOwnTouch(const Player& man);
XVector2 firstMeeting(const Player& man);              ///< where he takes a ball as soon as he can
XNumber timeToMeet(const Player& man);                 ///< seconds until he can be there
/// His point, unless that lies beyond where a high ball comes down: what he can reach there a user's man takes before it has bounced.
XVector2 beforeItBounces(const Player& man, XVector2 point);
/// His user points where a high ball of the others flies: he goes back under it and has it come down before him.
bool letsItDrop(const Player& man);
/// A high ball comes down on the way that his user has him run: he goes on, and knocks it ahead of him.
bool takesItDownInRun(const Player& man);
/// A pass on the ground comes to a user's man, or he runs over it.
bool rollsPast(const Player& man);
/// He is to run, wherever to.
bool comesPast(const Player& man);
/// It comes up with him, or crosses his way, and he is to run on.
bool comesAlong(const Player& man);
/// He takes it along, and never stops it. Who has run back to meet it turns with a touch; if he is to sprint he turns at once, unless he is too fast.
bool takesAlong(const Player& man);
/// The speed with which he is there when the ball is. Whoever runs before it has to let it catch up.
XNumber speedToMeet(const Player& man);
/// And on through it: who stops there has to start again after each touch of the other one.
XVector2 throughBall(const Player& host);
/// An opponent who has begun to take it, and has it within so many seconds.
const Player* whoTakesItWithin(const Player& man, XNumber limit);
/// Where an opponent gets to a ball that nobody has, within so many seconds, or has begun to take it.
std::optional<XVector2> whereTheyTakeItWithin(const Player& man, XNumber limit);
/// The same, by so many seconds before him.
std::optional<XVector2> whereTheyTakeIt(const Player& man, XNumber sooner = 0.1_x);

/// From the foot with which he plays to where the ball will be.
struct Foot2Ball { XVector2 pointUse, pointBall; };
Foot2Ball getDir_UseFoot2Ball(const Player& man);
