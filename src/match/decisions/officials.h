#pragma once
// Where the referee and his linesmen belong, and which flag is up.
#include <optional>

#include "football/moves.h"
#include "football/officials.h"
#include "match/fields.h"
#include "math/vectors.h"

/// On the way there he runs like this, or as far as it is, where nothing is said.
struct RefereeTarget {
    XVector3 place;
    std::optional<MoveType> moveType;
};
/// Some twenty metres from where the ball will be played, out of its way and of everybody else's. REMEMBERS whether he
/// is changing his distance.
RefereeTarget GetRefereeTargetPos(Player& referee);

/// The left one runs along the upper touch line, in the left half.
bool IsLeftLinesman(const Player& linesman);
XNumber GetLinesManPosZ(const Player& linesman);
/// Level with the second-last defender of his half. WRITES as `MatchTeam::GetOffsideCursor` does.
XVector2 GetLinesManPos(const Player& linesman);
RaiseFlagType GetRaiseFlagType(const Player& linesman);
