/*
 * Keeps the difficulty tables and turns a team level into the values that a match plays with.
 * OnGameStart fills the lists, and the lookups then search them row by row and hand out pointers
 * into them. setLevel joins two tables: the level's row names an attack level, whose own row
 * supplies the remaining values.
 */
#include "modules/difficulty.h"

#include <algorithm>

#include "config/config_reader.h"

void AutoDifficultyModule::OnGameStart() {
    list_DifficultyLimit = ConfigReader::ReadCSV<PropertyDifficultyLimitConfigItem>("match/Difficulty/PropertyDifficultyLimit");
    list_AiTeamLevel = ConfigReader::ReadCSV<AiTeamLevelConfigItem>("match/Difficulty/AiTeamLevel");
    list_LevelAtt = ConfigReader::ReadCSV<LevelAttConfigItem>("match/Difficulty/LevelAtt");
    list_DynamicDifficulty = ConfigReader::ReadCSV<DynamicDifficultyConfigItem>("match/Difficulty/DynamicDifficulty");
    maxLevel = 0;
    // Starts from 0, so an empty table leaves maxLevel at 0.
    for (const AiTeamLevelConfigItem& row : list_AiTeamLevel) maxLevel = std::max(maxLevel, int(row.id));
    // Clears DefaultData first and then fills it in place from level 0. This must follow the
    // reading of the level and attack tables, or the values would stay at their defaults.
    setLevel(DefaultData = {}, 0);
}

template <class Row> static const Row* firstWith(const std::vector<Row>& rows, int Row::*key, int value) {
    // The first of several equal keys wins. The pointer leads into the vector, so reading the
    // table again makes it invalid.
    const auto row = std::ranges::find(rows, value, key);
    return row == rows.end() ? nullptr : &*row;
}

const PropertyDifficultyLimitConfigItem* AutoDifficultyModule::GetPropertyDifficultyById(int id) const {
    return firstWith(list_DifficultyLimit, &PropertyDifficultyLimitConfigItem::id, id);
}
const AiTeamLevelConfigItem* AutoDifficultyModule::GetAITeamLevelById(int id) const {
    return firstWith(list_AiTeamLevel, &AiTeamLevelConfigItem::id, id);
}
const LevelAttConfigItem* AutoDifficultyModule::GetLevelAttByLevelAtt(int levelAtt) const {
    return firstWith(list_LevelAtt, &LevelAttConfigItem::levelAtt, levelAtt);
}
const DynamicDifficultyConfigItem* AutoDifficultyModule::GetDynamicConfigByDiff(int scoreDiffAbs) const {
    // Matches exactly: a score difference without a row of its own gives null, not the nearest
    // row.
    return firstWith(list_DynamicDifficulty, &DynamicDifficultyConfigItem::scoreDiffAbs, scoreDiffAbs);
}

void AutoDifficultyModule::setLevel(AutoDifficultData& difficulty, int id) const {
    const AiTeamLevelConfigItem* const level = GetAITeamLevelById(id);
    // An unknown level leaves the caller's values as they were.
    if (!level) return;
    difficulty.freq = level->feq;
    difficulty.advanceDefenceTime = level->advanceDefenceTime;
    difficulty.defenderHelperDis = level->defenderHelperDis;
    difficulty.dynamicAtt = level->levelAtt;
    difficulty.dynamicDefControl = level->levelDefControl;
    difficulty.dynamicDefNoControl = level->levelDefNoControl;
    // Without a row for the attack level these three values keep what they held before, although
    // the others have already changed.
    if (const LevelAttConfigItem* const attack = GetLevelAttByLevelAtt(level->levelAtt)) {
        difficulty.level0 = attack->levelValue0;
        difficulty.level1 = attack->levelValue1;
        difficulty.levelDribble = attack->levelDribble;
    }
}
