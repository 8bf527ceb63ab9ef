#pragma once
// What the tables say of formations: who stands where, who fills a gap, who changes places, who tires how fast.
#include "config/tables/formation.h"
#include "core/ordered_map.h"
#include "modules/module.h"

struct FormationModule : ModuleSingleton<FormationModule> {
    OrderedMap<int, FormationPlayersRankConfigItem> mDict_Formation;
    OrderedMap<int, FormationPhysicalConfigItem> mDict_FormationPhysical;
    OrderedMap<int, FormationAddedLogicConfigItem> mDict_FormationAddedLogic;

    void OnGameStart() override;
    // Null for an unknown formation.
    const FormationPlayersRankConfigItem* GetFormationById(int formationId) const { return mDict_Formation.find(formationId); }
    const FormationPhysicalConfigItem* GetPhysicalData(int formationId) const { return mDict_FormationPhysical.find(formationId); }
    /// Its points by what they are for.
    const FormationAddedLogicConfigItem* GetFormationKickerById(int formationId) const {
        return mDict_FormationAddedLogic.find(formationId);
    }
    /// A place of a formation, with the line and side on which it lies. Both are the goalkeeper's where no table knows it.
    Formation place(int formationId, FormationPoint point) const;
};
