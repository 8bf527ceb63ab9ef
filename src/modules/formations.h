#pragma once
// What the tables say of formations: who stands where, who fills a gap, who changes places, who tires how fast.
#include <optional>

#include "config/tables/formation.h"
#include "core/ordered_map.h"
#include "modules/module.h"

struct FormationModule : ModuleSingleton<FormationModule> {
    OrderedMap<int, FormationPlayersRankConfigItem> mDict_Formation;
    OrderedMap<int, FormationPhysicalConfigItem> mDict_FormationPhysical;
    OrderedMap<int, FormationAddedLogicConfigItem> mDict_FormationAddedLogic;
    OrderedMap<int, FormationCoverConfigItem> mDict_FormationCover;
    OrderedMap<int, FormationCommonTranspositionConfigItem> mDict_ChangeFomationCommon;
    OrderedMap<int, FormationAttackTranspositionConfigItem> mDict_ChangeFomationAttack;
    std::vector<FormationFreeKickPlayersPositionConfigItem> list_FormationFreeKickPlayersPosition;
    OrderedMap<int, FormationFreeKickRankConfigItem> mDict_FormationFreeKickRank;

    void OnGameStart() override;
    // Null for an unknown formation.
    const FormationPlayersRankConfigItem* GetFormationById(int formationId) const { return mDict_Formation.find(formationId); }
    const FormationPhysicalConfigItem* GetPhysicalData(int formationId) const { return mDict_FormationPhysical.find(formationId); }
    /// Its points by what they are for.
    const FormationAddedLogicConfigItem* GetFormationKickerById(int formationId) const {
        return mDict_FormationAddedLogic.find(formationId);
    }
    /// Who may take over a point that nobody holds.
    const FormationCoverConfigItem* GetFormationCoverById(int formationId) const {
        return mDict_FormationCover.find(formationId);
    }
    /// Pairs that change places wherever the ball is, and who steps in for the man on the ball.
    const FormationCommonTranspositionConfigItem* GetChangeFromatonCommonById(int formationId) const {
        return mDict_ChangeFomationCommon.find(formationId);
    }
    const FormationAttackTranspositionConfigItem* GetChangeFromatonAttackById(int formationId, FormationLine line,
                                                                              FormationSide side) const {
        return mDict_ChangeFomationAttack.find(formationId * 100 + int(line) * 10 + int(side));
    }
    /// Where the man of a cell stands at a free kick, and the parts that men have in it.
    const FormationFreeKickPlayersPositionConfigItem* GetFreeKickDataById(int formationId, FormationLine line,
                                                                          FormationSide side) const;
    const FormationFreeKickRankConfigItem* GetFreeKickKickerData(int formationId) const {
        return mDict_FormationFreeKickRank.find(formationId);
    }
    /// The place on that line and side, if the formation has one.
    std::optional<Formation> placeAt(int formationId, FormationLine line, FormationSide side) const;
    /// A place of a formation, with the line and side on which it lies. Both are the goalkeeper's where no table knows it.
    Formation place(int formationId, FormationPoint point) const;
    /// The points in the middle of the back line, from the right.
    std::vector<int> centralBacks(int formationId) const;
};
