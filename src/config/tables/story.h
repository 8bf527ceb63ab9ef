#pragma once
// Stories: the tutorial and its stages.
#include "config/tables/columns.h"

/// A step, the scenes that it consists of, and the step that follows.
TABLE_ROW(StoryListConfigItem,
    (int, id, next_id, com_type, com_condition, num, fail_num), (IntList, storyLogicIds, setPre),
    (int, logicOrder, guideComCondition, guideNum, guideStoryLogicId, guideCartoon));

/// A scene: who stands where, and what completes it.
TABLE_ROW(StoryLogicConfigItem,
    (int, id), (IntList, a_playerIds, a_AIs, a_contorller), (PointList, a_bases, a_positions, a_playerFace),
    (IntList, b_playerIds, b_AIs, b_contorller), (PointList, b_bases, b_positions, b_playerFace), (XVector2, ballPos),
    (std::string, author, storyBarrierIds), (int, aControllerAI), (IntList, cartoonBarrierIds, cartoons),
    (bool, authorInDead), (int, control_mode, energyId), (IntList, aiControlBarrierId, specialCondition),
    (std::string, failedType), (int, completeCondition), (std::string, record, pauseLogicByTime, pauseEndByTime));

/// An obstacle on the pitch. What `position` holds depends on its style.
TABLE_ROW(StoryBarrierConfigItem,
    (int, id, styleId), (std::string, position, ext), (int, target),
    (IntList, state, color, (arrowColor, .column = "arrowColor ")), (int, showPause));
