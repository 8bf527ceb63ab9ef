#include "modules/show/player_models.h"

#include "core/log.h"
#include "serialization/binary.h"
#include "serialization/data_files.h"

template <class Pack> static const Pack* packNamed(std::map<std::string, std::optional<Pack>>& known, const std::string& name, const std::string& path) {
    if (name.empty()) return nullptr;
    const auto [found, isNew] = known.try_emplace(name);
    if (isNew) {
        const std::optional<Bytes> file = DataFiles::loadLz4Bytes(path);
        if (!file) XLogger::LogErrorFormat("there is no model {0}", path);
        else {
            Reader in(*file);
            found->second = read<Pack>(in);
            if (!in.ok()) XLogger::LogErrorFormat("{0}: {1}", path, in.error()), found->second.reset();
        }
    }
    return found->second ? &*found->second : nullptr;
}

const PlayerModelDataPack* PlayerModelModule::getPlayerModelData(const std::string& modelName) {
    return packNamed(loadedModelDataCache, modelName, formatText("player/sample/{0}", ResPath::modelResName2FilePath(modelName)));
}
const PlayerModelShoesDataPack* PlayerModelModule::getPlayerShoesData(const std::string& resName) {
    return packNamed(loadedShoesDataCache, resName, formatText("shoes/sample/{0}", resName));
}
