#pragma once
// Where defenders stand against an attack that comes from `fp` in the direction `attack`: the arithmetic of both match
// modes.
#include "math/vectors.h"

struct MatchGroundBase;

struct DefendedGoal {
    XVector2 centre, forward;                          ///< its middle, and the direction from there into the pitch
    XNumber line;                                      ///< the pitch ends there
    XNumber away(XVector2 place) const { return XIntMath::Abs(place.x - centre.x); }   ///< from the goal line
};

/// Who would meet an attacker at `meets`, near the goal line or beyond it, meets him ahead of it.
XVector2 aheadOfGoalLine(XVector2 place, XVector2 fp, XVector2 attack, XVector2 meets, const DefendedGoal& goal);

/// In the attacker's way: level with the defender's `place`, or where they meet, whatever lies nearer to the goal line.
/// But he meets nobody in the six-yard box.
XVector2 blockingPoint(XVector2 place, XVector2 first, XVector2 attack, XVector2 meets, const DefendedGoal& goal);
/// Not nearer to the attacker than this, nor behind him.
XVector2 atLeastAhead(XVector2 point, XVector2 fp, XVector2 attack);

/// One of four gaps around a duel: beside it, and `depth` metres behind it. The nearest to where the helper will be
/// soon; the one that he has closed so far (1 to 4) counts a metre less. WRITES which one it is.
XVector2 nearestGap(XVector2 soon, XVector2 fp, XVector2 attack, XNumber depth, int& last);

/// Keeps a place so far from his side's first defender, who will be `his` soon, as that one needs.
XVector2 keptClearOf(XVector2 his, XVector2 place, bool goesRight);

/// Where he marks an attacker: on that one's side of the offside line, and on the pitch.
XVector2 besideAttacker(XVector2 place, XVector2 attacker, XNumber offsideLine, const MatchGroundBase& ground);
