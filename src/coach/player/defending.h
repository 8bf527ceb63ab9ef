#pragma once
// Where defenders of a coach match meet the attack.
#include "coach/fields.h"
#include "math/vectors.h"

/// The point on the way from `fp` in the direction `referDir` at which a defender, who runs at this speed, meets the
/// attacker.
XVector2 GetLinePos(const CPlayer& owner, const CPlayer& attacker, XNumber ownSpeed, XVector2 referDir, XVector2 fp);

/// The steered defender does not hold an attack from `fp` alone. WRITES as the judgements of a footballer.
bool calConditionDefenderCannotDefence(const CMatchTeam& team, CPlayer& steered, XVector2 fp, XVector2 attackDir);
