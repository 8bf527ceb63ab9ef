#include "modules/relaxing.h"

#include <algorithm>

#include "core/log.h"
#include "math/random.h"
#include "modules/rows_by.h"

void RelaxActionModule::OnGameStart() {
    for (const auto& row : ConfigReader::ReadCSV<RelaxDataConfigItem>("match/RelaxData"))
        dic_actionName.insert(int{row.id}, animationHash("Base.Relax.", row.name));
    for (const auto& row : ConfigReader::ReadCSV<RelaxActionDataConfigItem>("match/RelaxActionData"))
        dic_actionData.insert(GetKey(row.type, row.transType, row.Speed, row.emotion), row.anims);
    for (const auto& row : ConfigReader::ReadCSV<FinalRelaxDataConfigItem>("match/FinalRelaxData"))
        dic_finalRelaxData.insert(int{row.animType}, animationHashes("Base.Relax.", row.animName));
    foulShows = ConfigReader::ReadCSV<FoulShowActionDataConfigItem>("match/FoulShowActionData");
    for (auto& row : foulShows) row.Init();
    list_FoulShowPlayer = ConfigReader::ReadCSV<PlayerFoulShowActionDataConfigItem>("match/PlayerFoulShowActionData");
    for (auto& row : list_FoulShowPlayer) row.Init();
}

static int draw(const IntList* all) {
    return all && !all->empty() ? (*all)[size_t(XRandom::Range(0, int(all->size())))] : 0;
}

/// One of the rows that belong to a type; null, and no draw, when there is none.
template <class Row> static const Row* draw(const std::vector<Row>& rows, int Row::*type, FoulShowType wanted) {
    const auto suits = [&](const Row& row) { return row.*type == int(wanted); };
    const int count = int(std::ranges::count_if(rows, suits));
    if (count == 0) return nullptr;
    int drawn = XRandom::Range(0, count);
    return &*std::ranges::find_if(rows, [&](const Row& row) { return suits(row) && drawn-- == 0; });
}

int RelaxActionModule::GetRelaxAction(int key) const {
    const int id = draw(dic_actionData.find(key));
    const int* const hash = dic_actionName.find(id);
    if (id != 0 && !hash)
        writeLog(LogType::Error, formatText("配置表中配置了id : {0}          但是没有配置该id 对应的动作名", id));
    return hash ? *hash : 0;
}

int RelaxActionModule::GetFinalRelax(int myScore, int oppScore, bool isHalfTime) const {
    return draw(dic_finalRelaxData.find(isHalfTime || myScore == oppScore ? 3 : myScore > oppScore ? 1 : 2));
}

const FoulShowActionDataConfigItem* RelaxActionModule::GetFoulShowDataByType(FoulShowType type) const {
    return draw(foulShows, &FoulShowActionDataConfigItem::animType, type);
}

int RelaxActionModule::GetPlayerFoulShowHashByByType(FoulShowType type) const {
    const auto* const row = draw(list_FoulShowPlayer, &PlayerFoulShowActionDataConfigItem::type, type);
    return row ? row->hash : 0;
}

bool RelaxActionModule::IsFoulShowRefereeAction(int hash) const {
    return std::ranges::any_of(foulShows, [&](const auto& row) { return row.hash == hash; });
}
