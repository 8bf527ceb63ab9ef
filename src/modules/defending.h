#pragma once
// What escapes a defender: small changes of his point, and for a moment what a dribbler does.
#include "config/tables/dribble.h"
#include "config/tables/support.h"
#include "core/ordered_map.h"
#include "modules/module.h"

struct DefendModule : ModuleSingleton<DefendModule> {
    std::vector<DefenceFlashVagueConfigItem> mList_DefenceFlashVague;  ///< by kind, then by rising distance

    OrderedMap<int, DribbleReactionFrameConfigItem> mDict_reactionTime;    ///< by the dribbler's touch

    void OnGameStart() override;
    const DribbleReactionFrameConfigItem* GetConfigById(int id) const { return mDict_reactionTime.find(id); }
    /// Seconds until he reacts to a touch, by its animation's parameters. 0 for a touch without a row.
    XNumber GetInterpolation(int id, XNumber direction, XNumber dribble_x, XNumber dribble_y) const;
    /// Metres; more when his man turns away from the goal. `direction`: by how many degrees. 0 without rows.
    XNumber GetDefenceFlashVagueDistance(bool isPenalty, XNumber distanceToBall, XNumber direction) const;
};
