#pragma once
#include "coach/goals/goal.h"

/// How fast he runs, and how near he goes: his side's tree for that decides.
void updateRun(CPlayer& host);
/// A frame of his run to `targetMovePoint`, at `targetMoveSpeed` if his legs allow it.
void runToTarget(CPlayer& host);
