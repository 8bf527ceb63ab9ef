/*
 * Links gestures and touches to trick moves and finds the level at which a player masters a trick.
 * OnGameStart reads the rows and builds the reverse map from a touch to its actions; the lookups
 * then go from a gesture's move to its fancyId, and from there to a level on the player's card.
 */
#include "modules/gestures.h"

#include <algorithm>

#include "config/config_reader.h"
#include "config/settings/switches.h"
#include "football/footballer_card.h"
#include "match/player/player.h"

void GestureDataModule::OnGameStart() {
    mGestureCfgs = ConfigReader::ReadCSV<GestureConfigItem>("match/Gesture");
    list_spmoves = ConfigReader::ReadCSV<SpmoveActionDataConfigItem>("match/SpmoveActionData");
    // The lists below are appended to, so without this a second start would double every action. A
    // touch that several moves share collects one entry for each.
    mActionMaps.clear();
    for (const SpmoveActionDataConfigItem& row : list_spmoves)
        for (const int touch : row.anim_list)
            mActionMaps[touch].push_back(getActionId(row.id, row.gear, row.condition));
}

int GestureDataModule::GetFancyMoveId(int id) const {
    const auto row = std::ranges::find(list_spmoves, id, &SpmoveActionDataConfigItem::id);
    return row == list_spmoves.end() ? 0 : row->fancyId;
}

const SpmoveActionDataConfigItem* GestureDataModule::GetSpmoveActionData(int fancyId, int level) const {
    // A trick has a row per gear, so only fancyId and gear together pick one.
    const auto row = std::ranges::find_if(
        list_spmoves, [&](const auto& row) { return row.fancyId == fancyId && row.gear == level; });
    return row == list_spmoves.end() ? nullptr : &*row;
}

int GestureDataModule::GetSkillMoveGear(const Player& player) const {
    if (!FuncSwitchConfig::Singleton().Toggle_OpenDribbleFixble || !player.propertyA) return 0;
    const auto& ids = player.propertyA->fancy_id_list;
    const auto& levels = player.propertyA->fancy_level_list;
    // ids and levels run in parallel. With ids 3, 7 and levels 1, 2, a gesture for trick 7 gives
    // 2; a trick that the card lacks gives place 2, which is past the end and yields 0.
    const size_t place = size_t(std::ranges::find(ids, GetFancyMoveId(player.pInputInfo.code_gesture)) - ids.begin());
    return place < levels.size() ? levels[place] : 0;
}
