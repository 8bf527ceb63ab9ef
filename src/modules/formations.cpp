#include "modules/formations.h"

#include "core/log.h"
#include "modules/rows_by.h"

void FormationModule::OnGameStart() {
    mDict_Formation = readRowsBy(&FormationPlayersRankConfigItem::id, "match/Formation/FormationPlayersRank");
    mDict_FormationPhysical = readRowsBy(&FormationPhysicalConfigItem::formationId, "match/Formation/FormationPhysical");
    mDict_FormationAddedLogic = readRowsBy(&FormationAddedLogicConfigItem::id, "match/Formation/FormationAddedLogic");
}

Formation FormationModule::place(int formationId, FormationPoint point) const {
    const auto* const row = GetFormationById(formationId);
    const auto cell = row && unsigned(point) < row->list.size() ? std::span<const int>(row->list[size_t(point)]) : std::span<const int>();
    if (cell.size() < 3) {
        writeLog(LogType::Error, formatText("formation {0} has no place {1}", formationId, int(point)));
        return {point};
    }
    return {point, FormationLine(cell[size_t(FormationType::Line)]), FormationSide(cell[size_t(FormationType::Side)])};
}
