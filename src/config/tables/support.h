#pragma once
// Where footballers offer themselves for a pass, and what defenders make of it.
#include "config/tables/columns.h"

/// A numbered point of the pitch.
TABLE_ROW(PlayersCoordinatesOnCornerKickConfigItem, (int, id), (XNumber, x, y));

/// Each row adds a group of such points to four lines of attackers.
TABLE_ROW(PlayersPositionOnCornerKickConfigItem, (int, positionid), (IntList, upid1, upid2, downid1, downid2));

/// When a defender counts as being in the way. Distances in metres, angles in degrees.
TABLE_ROW(SupplyHarmonizeDefenceConfigItem,
    (int, id, firstChoice, secondChoice), (XNumber, disExpect, disSmoothness), (bool, shouldFarAway),
    (XNumber, disPassLineNear, disPassLineMin, disPassLineMax, anglePassLine, angleForward, angleAttack));

/// What the footballer who decides adds to his own way, in metres, when a run (`id`, a head goal) goes to the nearest.
TABLE_ROW(SupplyJobBoddingConfigItem, (int, id), (XNumber, tolerateDis));

/// Which rules strike out points, for each type of point: 1 for those that count.
TABLE_ROW(SupplyPointKillRuleConfigItem, (int, id), (Ints<17>, (exclude, .column = "exclude1")));

/// How far away a defender falls for a feint. Rows for penalties stand together, and so do the others, with rising
/// distance.
TABLE_ROW(DefenceFlashVagueConfigItem, (bool, IsPenalty), (XNumber, DistanceToBall, FlashSize));
