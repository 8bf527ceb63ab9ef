#pragma once
// How well the computer plays, and how it adapts.
#include "config/tables/columns.h"

/// A level: how often the team thinks, with which attack and defence levels it starts, and between which bounds they
/// may move. Rows rise in both defence levels, and row 0 must exist.
TABLE_ROW(AiTeamLevelConfigItem,
    (int, id, feq, levelAtt, levelDefControl, levelDefNoControl),
    (IntList, limitAtt, limitDefControl, limitDefNoControl), (XNumber, advanceDefenceTime), (int, defenderHelperDis));

/// What an attack level means. Rising.
TABLE_ROW(LevelAttConfigItem, (int, levelAtt, levelValue0, levelValue1, levelDribble));

/// The steps towards the expected score, by how far the score is from it. Rising. Buff 5005 is neutral.
TABLE_ROW(DynamicDifficultyConfigItem, (int, scoreDiffAbs, amendAtt, amendDefControl, amendDefNoControl, amendBuffId));

TABLE_ROW(PropertyDifficultyLimitConfigItem, (int, id), (bool, couldAmend), (XVector2, amendLimit));

/// Two teams that can meet in a match on this device.
TABLE_ROW(aivsai_configConfigItem, (int, id, home_id, away_id));

/// Head goals that can have a second one beside them.
TABLE_ROW(DoubleAIConfigItem, (int, id), (bool, trigger, execute));
