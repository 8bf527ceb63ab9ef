#pragma once
// How each figure and each pair of boots is made up, by name. What was read once stays.
#include <map>

#include "modules/module.h"
#include "presentation/looks/model_data.h"

struct PlayerModelModule : ModuleSingleton<PlayerModelModule> {
    void OnGameStart() override { loadedModelDataCache.clear(); }
    void OnLogOut() override { loadedModelDataCache.clear(); }

    // Null for an empty name, and for one without a file.
    const PlayerModelDataPack* getPlayerModelData(const std::string& modelName);
    const PlayerModelShoesDataPack* getPlayerShoesData(const std::string& resName);

  private:
    std::map<std::string, std::optional<PlayerModelDataPack>> loadedModelDataCache;
    std::map<std::string, std::optional<PlayerModelShoesDataPack>> loadedShoesDataCache;
};
