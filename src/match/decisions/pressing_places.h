#pragma once
// Where a defender stands up to the man with the ball.
#include "match/fields.h"
#include "math/vectors.h"

struct Football;

/// How far before the ball he waits for it: the nearer it is to his goal, the closer. Below 0 at the goal itself.
XNumber GetDefenceDistanceY(const Football& ball, XVector2 doorCenter);
/// From where the attack comes: ahead of the man on whom the defence gathers, or the ball's place while there is none.
XVector2 GetDefenceFrontPoint(const Player& player);
/// The way on which he blocks an attack from there: straight to his goal near it, along the pitch far from it.
XVector2 GetBlockedDir(const MatchTeam& defence, XVector2 from);

/// Where he meets an attack that comes from `defencePoint`.
struct FrontPosition {
    XVector2 defencePoint, attackDir;
    XNumber y;                                         ///< metres from the first, on that way
    XVector2 place() const { return defencePoint + attackDir * y; }
};
FrontPosition GetComeUpPosition(const Player& host);

/// Moves his point on in the direction in which the attacker runs: farthest before one who runs fast and across the
/// pitch. WRITES whether he is so near that the attacker's way counts, not his own.
XVector2 CorrectExact(const Player& owner, const Player& attacker, XVector2 referDir, XVector2 targetPos,
                      bool& isLastFPPredictDir);
/// Close to a dribbler he runs no faster than he can turn. WRITES the limit, which holds for one run.
void TargetSpeedLimit(Player& owner, XVector2 fp, XVector2 dir);
/// Where he meets the attacker, but `point_param` when he is far ahead of him already. WRITES whether he is, which
/// brings that nearer, and the limit above.
XVector2 getTargetDefencePoint(Player& owner, XVector2 point_param, XVector2 fp, XVector2 referDir, bool& isLastParam);
