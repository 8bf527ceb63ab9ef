#include "modules/animation_lists.h"

#include "config/tables/animation.h"
#include "config/tables/free_move.h"
#include "modules/rows_by.h"

void IKDataModule::OnGameStart() {
    noFootIK.clear();
    for (const auto& row : ConfigReader::ReadCSV<ikup_nostable_animelistConfigItem>("match/ikup_nostable_animelist"))
        noFootIK.insert(animationHash("Base.", row.anime_list));
    mNoIKGoals.clear();
    for (const auto& [goal, row] : readRowsBy(&IKDataConfigItem::goalid, "match/IKData")) mNoIKGoals.insert(int{goal}, XNumber(row.duration));
}

void AgileTimeDataModule::OnGameStart() {
    AgileIdList.clear();
    for (const auto& row : ConfigReader::ReadCSV<AgileTimeConfigItem>("match/AgileTime"))
        AgileIdList.insert(animationHash("Base.", row.name));
}

void FixdTurnWhiteListModule::OnGameStart() {
    list.clear();
    for (const auto& row : ConfigReader::ReadCSV<WhiteList_FixdTurnConfigItem>("match/WhiteList_FixdTurn"))
        list.insert(animationHash("Base.", row.name));
}
