#pragma once
// What the rules want to know about goals, head goals and match states. Each has one row.
#include "config/tables/columns.h"
#include "football/match_state.h"

/// The flags are those of `ChildGoalType`. Accelerations serve the blending of positions.
TABLE_ROW(XGoalTypeEnumConfigItem,
    (int, id),
    (bool, TouchBall, DribbleTouchBall, IsShootKick, IsShootHighKick, IsShoot, IsPassKick, IsPassHighKick, IsPass,
     IsThrough, IsPassOrThrough, IsSteal, CannotControlBall, PSSTouchBall),
    (XNumber, AccelerationBeforeCorrectionWithBall, AccelerationAfterCorrectionWithBall,
     AccelerationBeforeCorrectionWithoutBall, AccelerationAfterCorrectionWithoutBall), (bool, IsStopBall, IsTouchBall));

/// The flags are those of `HeadGoalType`.
TABLE_ROW(XGoalHeadTypeEnumConfigItem,
    (int, id),
    (bool, DefenceController, ManualDefenceController, AllPass, DefenceNoneController, StoringForce, WantBall,
     DFDefence, AttackSupply));

/// `blendOffset`: no blending of positions (0), by offset (1), by the feet (2).
TABLE_ROW(MatchStateConfigConfigItem,
    (int, id, block, physicshove, blendOffset, handik, shoveik, skipenable, headik_enable));

/// States that a pause comes before: `lasts` seconds.
TABLE_ROW(MatchStateDeadConfigItem,
    (MatchStateEnum, (state, .byName = true)), (XNumber, lasts), (bool, crossUI, isLockCamera),
    (XNumber, cameraDelay, newTime, newTimeProbability));
