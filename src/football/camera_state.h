#pragma once
// What the match may ask of the camera.
#include "serialization/fields.h"

ENUM(CameraStateEnum,
    Start, Normal, Replay_Goal, Replay_OffSide, Penalty, FreeKick, CornerKick, FollowPlayer, GoalKick, FollowPlayerPlus,
    Replay_GoalAB, FightSettlement, ReplayFree, SnapVideo, Feature)

/// Whom it follows.
ENUM(LockPlayerType, Scorer = 1, ReferMan, LinesMan, LastKicker, Fouler)
