#pragma once
// What both kinds of match note of the phase that they are in.
#include "football/match_state.h"
#include "math/number.h"

/// Steps of the logic frame that match states and kinds of match switch off. They add up. The last one is different: it
/// stops input and trees.
enum class MatchUpdateFlag : uint32_t {
    ManualOperate = 1, TeamAttackState = 2, Authority = 4, OperateMode = 16, UpdateOffside = 32,
    UpdateFoulSliding = 64, NoUpdateOperate = 128
};

/// After a set piece tactics go on as before until the ball has been played or has landed: see `followMatchState`.
struct BaseMatchStateData {
    bool needWait = false;
    int kickCount = 0;                                 ///< the ball's touches when that began
    XNumber landTime;                                  ///< match time at which it lands
    FIELDS(BaseMatchStateData, needWait, kickCount, landTime)
};

/// In these states a ball in the goal is a goal.
constexpr bool isGoalPossible(MatchStateEnum state) {
    using enum MatchStateEnum;
    return state == eRunning || state == FreeKick_InDirect || state == FreeKick_Direct || state == FreeKick_Quick ||
           state == PenaltyKick;
}
