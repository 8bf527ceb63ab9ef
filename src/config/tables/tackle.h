#pragma once
// Steals, slide tackles, blocks and interceptions. Animations as in pass.h.
#include "config/tables/columns.h"
#include "football/touch_search.h"

/// Standing steals. Lists in "_gr" hold those that cannot fail.
struct StealActionDataConfigItem {
    COLUMNS(StealActionDataConfigItem,
        (int, block, angle),
        (IntList, anim_auto, anim_auto_gr, anim_manual, anim_manual_gr, anim_dribble, anim_dribble_gr, anim_empty,
         anim_pass, anim_pass_gr))
    const IntList& getIds(StealMode mode) const { return listOf(mode, false); }
    const IntList& getGuaranteeIds(StealMode mode) const { return listOf(mode, true); }
    const IntList& getIds(StealMode mode, bool isGuarante) const {
        return mode == StealMode::Empty ? anim_empty : listOf(mode, isGuarante);
    }

  private:
    const IntList& listOf(StealMode mode, bool isGuarante) const {
        switch (mode) {
            case StealMode::Auto: return isGuarante ? anim_auto_gr : anim_auto;
            case StealMode::Manual: return isGuarante ? anim_manual_gr : anim_manual;
            case StealMode::Pass: return isGuarante ? anim_pass_gr : anim_pass;
            default: return isGuarante ? anim_dribble_gr : anim_dribble;
        }
    }
};

/// The directions in which a steal, `anim`, may send the ball.
TABLE_ROW(StealActionDirectionDataConfigItem, (int, anim), (XNumber, dir_min, dir_max));

/// The first three of `mixParam`, each 0 or 1, are the corner of a cube between whose speeds a steal is blended.
struct StealSpeedDataConfigItem {
    COLUMNS(StealSpeedDataConfigItem,
        (int, id), (IntList, mixParam), (int, angle), (XNumber, speed_auto, speed_manaul, speed_dribble))
    XNumber getSpeed(StealMode mode) const;
};

TABLE_ROW(PredictStealConfigItem, (int, type), (IntList, idlist));

/// Two rows count, and both must exist.
TABLE_ROW(SlideTackleActionDataConfigItem, (int, animType), (IntList, anims));

struct SlideTackleGetupDataConfigItem {
    COLUMNS(SlideTackleGetupDataConfigItem, (int, id), (std::string, GetupAnimName), (XNumber, time))
    int getup_hash = 0;
    void Init() { getup_hash = animationHash("Base.", GetupAnimName); }
};

/// Feigned ones. `dis_id` is the class of the distance to the ball: up to 1.5 m, up to 3 m, beyond.
TABLE_ROW(SlideTackleFakeActionDataConfigItem,
    (int, id), (IntList, anims), (NumberList, start_time, end_time), (int, dis_id));

/// One row.
TABLE_ROW(StepBlockDataConfigItem, (IntList, list_success, list_failure));

/// `faceToball` is the class of the direction in which the ball is met, 1 to 5.
TABLE_ROW(InterceptActionDataConfigItem, (int, faceToball), (IntList, anim));

/// `ballLineType` is 1 for a ball that stays below 1 m, 2 for others.
TABLE_ROW(InterceptUrgencyActionDataConfigItem,
    (int, (ballLineType, .column = "ballLineType "), faceToball), (IntList, anim));

TABLE_ROW_AS(InterceptShootActionDataConfigItem, InterceptActionDataConfigItem);

/// `id` is the touch itself.
TABLE_ROW(InterceptBallActiveActionDataConfigItem, (int, id), (XNumber, kickBallSpeed));
