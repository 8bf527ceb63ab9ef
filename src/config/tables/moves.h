#pragma once
// Special moves, and the gestures on the screen that call them.
#include "config/tables/columns.h"

/// The touches of a move at a level, `gear`.
TABLE_ROW(SpmoveActionDataConfigItem,
    (int, id, gear, condition), (IntList, anim_list), (int, fancyId), (IntList, spmove_check_ids),
    (XVector2, speed_fix_rate));

/// `param` holds raw fixed-point numbers: 512 is 0.5.
struct SpmoveConfigConfigItem {
    COLUMNS(SpmoveConfigConfigItem, (int, id, enable, logicId, odds), (IntList, param), (int, order))
    NumberList param_Xnumber;
    void Init() {
        param_Xnumber.clear();
        for (int raw : param) param_Xnumber.push_back(XNumber::create_row(raw));
    }
};

/// A drawn gesture is the first row that it resembles by `score` or more.
TABLE_ROW(GestureConfigItem,
    (std::string, code_gesture), (int, code_logic), (bool, loop), (int, score), (std::string, gesture_icon));
