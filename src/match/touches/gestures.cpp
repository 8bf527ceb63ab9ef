#include "match/touches/gestures.h"

#include <algorithm>

#include "config/config_reader.h"
#include "config/settings/switches.h"
#include "football/footballer_card.h"
#include "match/player/player.h"

void GestureDataModule::OnGameStart() {
    mGestureCfgs = ConfigReader::ReadCSV<GestureConfigItem>("match/Gesture");
    list_spmoves = ConfigReader::ReadCSV<SpmoveActionDataConfigItem>("match/SpmoveActionData");
    mActionMaps.clear();
    for (const SpmoveActionDataConfigItem& row : list_spmoves)
        for (const int touch : row.anim_list)
            mActionMaps[touch].push_back(getActionId(row.id, row.gear, row.condition));
}

int GestureDataModule::cal_score(std::string_view pattern, std::string_view code, bool loopAble) {
    if (loopAble && code.size() > 1 && code.front() == code.back()) code = code.substr(0, code.find_last_not_of(code.front()) + 1);
    const int wanted = int(pattern.size()), drawn = int(code.size());
    if (wanted == 0) return 0;
    const int fit = 100 - std::abs(drawn - wanted) * 100 / (2 * wanted);
    int score = fit, first = -1, last = -1;
    const auto way = [&](int place) { return loopAble ? (place - first + drawn) % drawn : place; };
    for (const char direction : pattern) {             // each must come after the one before
        int place = 0;
        while (place < drawn && (code[size_t(place)] != direction || (first >= 0 && way(place) <= way(last)))) ++place;
        if (place < drawn) {
            last = place;
            if (first < 0) first = place;
        } else if (drawn > 0) {
            score -= fit / wanted;
        }
    }
    return score;
}

const GestureConfigItem* GestureDataModule::getLogicCode(std::string_view code) const {
    const auto row = std::ranges::find_if(mGestureCfgs, [&](const GestureConfigItem& each) {
        return cal_score(each.code_gesture, code, each.loop) >= each.score;
    });
    return row == mGestureCfgs.end() ? nullptr : &*row;
}

int GestureDataModule::GetFancyMoveId(int id) const {
    const auto row = std::ranges::find(list_spmoves, id, &SpmoveActionDataConfigItem::id);
    return row == list_spmoves.end() ? 0 : row->fancyId;
}

const SpmoveActionDataConfigItem* GestureDataModule::GetSpmoveActionData(int fancyId, int level) const {
    const auto row = std::ranges::find_if(
        list_spmoves, [&](const auto& row) { return row.fancyId == fancyId && row.gear == level; });
    return row == list_spmoves.end() ? nullptr : &*row;
}

int GestureDataModule::GetSkillMoveGear(const Player& player) const {
    return FuncSwitchConfig::Singleton().Toggle_OpenDribbleFixble ? levelOnCard(player) : 0;
}

int GestureDataModule::levelOnCard(const Player& player) const {
    if (!player.propertyA) return 0;
    const auto& ids = player.propertyA->fancy_id_list;
    const auto& levels = player.propertyA->fancy_level_list;
    const size_t place = size_t(std::ranges::find(ids, GetFancyMoveId(player.pInputInfo.code_gesture)) - ids.begin());
    return place < levels.size() ? levels[place] : 0;
}
