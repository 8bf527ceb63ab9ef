#pragma once
// Where the referee and his linesmen belong, and which flag is up.
#include "football/officials.h"
#include "match/fields.h"
#include "math/vectors.h"

/// Some twenty metres from where the ball will be played, out of its way and of everybody else's. REMEMBERS whether he
/// is changing his distance.
XVector3 GetRefereeTargetPos(Player& referee);

/// The left one runs along the upper touch line, in the left half.
bool IsLeftLinesman(const Player& linesman);
XNumber GetLinesManPosZ(const Player& linesman);
/// Level with the second-last defender of his half. WRITES as `MatchTeam::GetOffsideCursor` does.
XVector2 GetLinesManPos(const Player& linesman);
RaiseFlagType GetRaiseFlagType(const Player& linesman);
