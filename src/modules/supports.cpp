#include "modules/supports.h"

#include "modules/rows_by.h"

void SupplyPointModule::OnGameStart() {
    mDict = readRowsBy(&SupplyPointKillRuleConfigItem::id, "match/SupplyPointKillRule");
    mDict_defence = readRowsBy(&SupplyHarmonizeDefenceConfigItem::id, "match/SupplyHarmonizeDefence");
    mDict_job = readRowsBy(&SupplyJobBoddingConfigItem::id, "match/SupplyJobBodding");
    constexpr std::string_view distances = "match/Formation/PlayersSupplyDistance";
    for (const auto& row : ConfigReader::ReadCSV<PlayersSupplyDistanceConfigItem>(distances))
        if (!mDict_dis.insert(GetKey(row.player_id, row.formation_id), row).second)
            throw TableError(
                formatText("{0}: {1} of {2} stands there twice", distances, row.player_id, row.formation_id));
}
