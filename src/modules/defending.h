#pragma once
// How small a change of his point a defender who marks somebody ignores.
#include "config/tables/support.h"
#include "modules/module.h"

struct DefendModule : ModuleSingleton<DefendModule> {
    std::vector<DefenceFlashVagueConfigItem> mList_DefenceFlashVague;  ///< by kind, then by rising distance

    void OnGameStart() override;
    /// Metres; more when his man turns away from the goal. `direction`: by how many degrees. 0 without rows.
    XNumber GetDefenceFlashVagueDistance(bool isPenalty, XNumber distanceToBall, XNumber direction) const;
};
