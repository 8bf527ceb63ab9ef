#include "modules/free_move.h"

#include "config/config_reader.h"
#include "config/tables/free_move.h"
#include "core/format.h"

void FreeMoveTypeMoudle::OnGameStart() {
    mLoopAction.clear();
    for (const auto& row : ConfigReader::ReadCSV<FreeMoveLoopActionDataConfigItem>("match/FreeMoveLoopActionData"))
        if (!mLoopAction.insert(animationHash("Base.", row.anim_name), MoveState(row.move_type)).second)
            throw TableError(formatText("match/FreeMoveLoopActionData: {0} stands there twice", row.anim_name));
}
