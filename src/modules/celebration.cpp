#include "modules/celebration.h"

#include <algorithm>

#include "config/config_reader.h"
#include "core/lists.h"
#include "core/log.h"
#include "math/random.h"
#include "modules/rows_by.h"

template <class Row> static std::vector<Row> readRows(std::string_view table) {
    auto rows = ConfigReader::ReadCSV<Row>(table);
    for (Row& row : rows) row.Init();
    return rows;
}

void CelebrateModule::OnGameStart() {
    list_celebrate_defence = readRows<CelebrateDefenceActionDataConfigItem>("match/CelebrateDefenceActionData");
    list_GetScoreAction = readRows<CelebrateGetScorePlayerDataConfigItem>("match/CelebrateGetScorePlayerData");
    using Mate = CelebrateAttackPlayerDataConfigItem;
    for (const Mate& row : ConfigReader::ReadCSV<Mate>("match/CelebrateAttackPlayerData"))
        ids_attacker.push_back(animationHash("Base.Celebrate.", row.animName));
    using Types = CelebrateGetScorePlayerTypeConfigItem;
    for (const Types& row : ConfigReader::ReadCSV<Types>("match/CelebrateGetScorePlayerType")) {
        mDict_GetScorePlayerType.insert(int{row.playerID}, {});    // unless the card has some already
        IntList& types = *mDict_GetScorePlayerType.find(row.playerID);
        types.insert(types.end(), row.celebrateType.begin(), row.celebrateType.end());
    }
}

static int drawFrom(const IntList& all) { return all[size_t(XRandom::Range(0, int(all.size())))]; }

int CelebrateModule::GetActionCameraListHash(int playerTemplateId) const {
    const IntList* types = mDict_GetScorePlayerType.find(playerTemplateId);
    if (!types) types = mDict_GetScorePlayerType.find(0);
    if (!types) {
        writeLog(LogType::Error, "找不到ID为0的 CelebrateGetScorePlayerData");
        return 0;
    }
    const auto weightOf = [&](const CelebrateGetScorePlayerDataConfigItem& row) {
        const bool suits = std::ranges::any_of(row.celebrateType, [&](int type) { return contains(*types, type); });
        return suits ? row.weight : 0;
    };
    int sum = 0;
    for (const auto& row : list_GetScoreAction) sum += weightOf(row);
    if (sum <= 0) return 0;
    int rest = XRandom::Range(0, sum);
    for (const auto& row : list_GetScoreAction)
        if ((rest -= weightOf(row)) < 0) return row.animHash;
    return 0;
}

int CelebrateModule::GetActionCameraList(int action) const {
    const auto row = std::ranges::find(list_GetScoreAction, action, &CelebrateGetScorePlayerDataConfigItem::animHash);
    if (row == list_GetScoreAction.end() || row->cameraTeam.empty()) return 1;
    return row->cameraTeam.size() == 1 ? row->cameraTeam[0] : drawFrom(row->cameraTeam);
}

int CelebrateModule::GetActionPlayerAttacker() const {
    if (ids_attacker.empty()) return 0;
    return ids_attacker.size() == 1 ? ids_attacker[0] : drawFrom(ids_attacker);
}

int CelebrateModule::GetCelebrateDefenceHash(bool isGoalkeeper) const {
    const auto row = std::ranges::find(list_celebrate_defence, isGoalkeeper ? 1 : 2,
                                       &CelebrateDefenceActionDataConfigItem::animType);
    return row == list_celebrate_defence.end() || row->hashs.empty() ? 0 : drawFrom(row->hashs);
}

void LinesmanMovesDataMoudle::OnGameStart() {
    config = readRowsBy(&LinesmanMovesDataConfigItem::id, "match/LinesmanMovesData");
}
