#pragma once
// Where a defender meets an attacker: on the attacker's way, at the point where both arrive together.
#include "math/vectors.h"

struct Meeting {
    XVector2 start, way;                               ///< the attacker's
    XNumber speed;                                     ///< and his speed on it,
    XNumber delay;                                     ///< once that many seconds have passed

    /// For a defender who runs there straight from his place. The start itself, where he is there before the attacker
    /// leaves it, or the attacker doesn't come.
    XVector2 with(XVector2 defender, XNumber ownSpeed) const;
};

/// How fast an attacker is expected to come along his way. `isPassed`: the ball is on its way to him. `fromStart`: to
/// the defender.
XNumber speedOnWay(XVector2 velocity, XVector2 way, XVector2 fromStart, bool isPassed);

/// The point at which a defender stands up to the same attacker, less any jump by more than 3 metres. `last`: how far
/// from the start it was a frame ago. WRITES how far it is.
XVector2 withoutJump(XVector2 point, XVector2 start, XVector2 way, XNumber& last, bool isLimited);
