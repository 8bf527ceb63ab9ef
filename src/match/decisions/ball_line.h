#pragma once
// A footballer and the ball's way: where they meet, when, and how he runs after it. Questions that ask the ball for the
// nearest point of its way make it REMEMBER the answer, see `BallPredictor::GetVerticalPos`.
#include <optional>

#include "math/vectors.h"

struct Football;
struct Player;

// ---- points of its way ----

XVector2 GetPlayer2BallLineCrossPoint(const Player& player, Football& ball);   ///< the nearest one that lies ahead of it
/// The nearest one at all. Behind the place of the kick its way counts as straight.
XVector2 GetCrossPoint2BallLine(XVector2 place, Football& ball);
/// Where it will have slowed to 2 m/s, or the point when that comes sooner on its way.
XVector3 GetWishMinSpeedPoint(Football& ball, std::optional<XVector3> point);
/// The same or the point, whichever comes later.
XVector3 GetMinSpeedPoint(Football& ball, std::optional<XVector3> point);
bool IsBallInRangeAfterTime(const Football& ball, XNumber time);               ///< it will still be on the pitch

/// He stands on its way. `slowDis` metres bring him there, beyond `farDis` he has left it.
bool isArriveStopLine(const Player& player, XNumber slowDis, XNumber farDis);

/// Where he is in time to cut it out: on the way that he runs, or the nearest point. Empty when he comes too late.
std::optional<XVector2> calRunToInterceptOnlinePoint(const Player& player, Football& ball);

// ---- times and speeds ----

XNumber GetPredictTimeByDistance(XNumber dis);         ///< a rough guess how long a pass takes
XNumber GetMeetTime(const Player* player, const Football& ball, XNumber playerspeed);      ///< at most 4 seconds
/// How fast he has to run to a point `dis` away, in the direction `dir`, to be there in time.
XNumber GetPlayerSpeedByTime(const Player& player, XNumber dis, XVector2 dir, XNumber time);
XVector3 GetPlayerABRelativeVelocity(const Player& A, const Player& B, XVector3 AVel, XVector3 BVel);
inline XNumber GetPlayerABRelativeSpeed(const Player& A, const Player& B, XVector3 AVel, XVector3 BVel) {
    return GetPlayerABRelativeVelocity(A, B, AVel, BVel).magnitude();
}
XNumber GetCanStopBallSpeedLimitSqr(const Football& ball);
bool WhetherBallIsMoreAndMoreFarawayFromPlayer(const Player& player, const Football& ball);

/// It is still on the pitch, and after so many seconds no longer.
bool WillBallOutCrossSideLine(const Player& player, int prejudgeTime);
/// By how much an attacker's place has to give way to the ball; zero when it is far enough away.
XVector2 BallConflict(const Player& player, XVector2 pos);

// ---- his touch ----

/// His foot is on its way to this ball, and nobody has touched it since he began.
bool isReachingForBall(const Player& player);
/// And he will have it then, or play it to somebody: he neither dribbles already nor tackles for it.
bool IsInTargetAnimAndTime(const Player& player);
bool IsBeforeKickOutTime_ForInterupt(const Player& player);
/// He has begun his touch for the way on which the ball really goes.
bool IsKickRealBallLine(const Player& player);

// ---- after a loose ball ----

/// He runs to shoulder away an opponent who is right before him and wants the ball, too. DRAWS as `GetShovePoint` does.
XVector3 GetAfterBallForwardCorret(Player& player, XVector3 oldDir);
/// How far he steps across the line of an opponent who comes from the side; the sign says to which one.
XNumber GetAfterBallSideMoveValue(const Player& player);
XVector2 GetAfterBallPoint(const Player& player, XVector2 targetDir);

/// Where an attacker takes the ball, for somebody who wants to win it. Not of length 1.
XVector2 GetManualStealDribbleDir(const Player& marked);
/// Beside the man with the ball: where a defender runs to shove him off it. `isInGoal`: he does so already, and keeps his
/// side. WRITES the choice. DRAWS once for each touch of the other one.
XVector3 GetShovePoint(Player& defender, Player& carrier, bool isInGoal);
