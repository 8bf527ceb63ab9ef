/*
 * Loads the formation tables and answers who stands where in a formation. Most tables are found by
 * a number through ordered maps, while the free kick positions are searched by formation, line and
 * side. The place queries build on each other: place reads the cell of one point, placeAt tries
 * the points until line and side fit, and centralBacks asks placeAt for three sides of the back
 * line.
 */
#include "modules/formations.h"

#include "core/log.h"
#include "modules/rows_by.h"

void FormationModule::OnGameStart() {
    mDict_Formation = readRowsBy(&FormationPlayersRankConfigItem::id, "match/Formation/FormationPlayersRank");
    mDict_FormationPhysical = readRowsBy(&FormationPhysicalConfigItem::formationId, "match/Formation/FormationPhysical");
    mDict_FormationAddedLogic = readRowsBy(&FormationAddedLogicConfigItem::id, "match/Formation/FormationAddedLogic");
    mDict_FormationCover = readRowsBy(&FormationCoverConfigItem::id, "match/Formation/FormationCover");
    mDict_ChangeFomationCommon =
        readRowsBy(&FormationCommonTranspositionConfigItem::id, "match/Formation/FormationCommonTransposition");
    mDict_ChangeFomationAttack =
        readRowsBy(&FormationAttackTranspositionConfigItem::key, "match/Formation/FormationAttackTransposition");
    list_FormationFreeKickPlayersPosition = ConfigReader::ReadCSV<FormationFreeKickPlayersPositionConfigItem>(
        "match/Formation/FormationFreeKickPlayersPosition");
    mDict_FormationFreeKickRank =
        readRowsBy(&FormationFreeKickRankConfigItem::formation, "match/Formation/FormationFreeKickRank");
}

const FormationFreeKickPlayersPositionConfigItem*
FormationModule::GetFreeKickDataById(int formationId, FormationLine line, FormationSide side) const {
    // The first fitting row wins. Each row of the formation needs at least two entries in player,
    // the line and then the side.
    for (const auto& row : list_FormationFreeKickPlayersPosition)
        if (row.formation == formationId && row.player[0] == int(line) && row.player[1] == int(side)) return &row;
    return nullptr;
}

std::optional<Formation> FormationModule::placeAt(int formationId, FormationLine line, FormationSide side) const {
    const auto* const row = GetFormationById(formationId);
    // An unknown formation ends the loop before its first step, so it gives an empty result
    // without the error that place would log.
    for (size_t point = 0; row && point < row->list.size(); ++point) {
        const Formation found = place(formationId, FormationPoint(point));
        if (found.formationLine == line && found.formationSide == side) return found;
    }
    return {};
}

Formation FormationModule::place(int formationId, FormationPoint point) const {
    const auto* const row = GetFormationById(formationId);
    // An unknown formation and a point outside the list both become an empty cell, so that the one
    // size check below catches them together with cells that are too short. A negative point turns
    // into a huge unsigned number and fails the same way.
    const auto cell = row && unsigned(point) < row->list.size() ? std::span<const int>(row->list[size_t(point)]) : std::span<const int>();
    if (cell.size() < 3) {
        writeLog(LogType::Error, formatText("formation {0} has no place {1}", formationId, int(point)));
        return {point};
    }
    return {point, FormationLine(cell[size_t(FormationType::Line)]), FormationSide(cell[size_t(FormationType::Side)])};
}

std::vector<int> FormationModule::centralBacks(int formationId) const {
    std::vector<int> found;
    using enum FormationSide;
    // The order of the sides is the order of the result. A side that the formation lacks is
    // skipped, so the result holds zero to three points and an index in it doesn't tell the side.
    for (const FormationSide side : {RightMiddlePosition, MiddlePosition, LeftMiddlePositon})
        if (const auto back = placeAt(formationId, FormationLine::BackLine, side))
            found.push_back(int(back->formationPoint));
    return found;
}
