#include "resources/pictures.h"

#include "config/settings/constants.h"
#include "core/format.h"
#include "core/log.h"
#include "resources/manager.h"
#include "resources/settings.h"

std::string getSpritePath(const std::string& name) {
    std::string path = "UI/Sprite/";
    for (size_t start = 0, end; (end = name.find('_', start)) != name.npos; start = end + 1) path += name.substr(start, end - start) + "/";
    return path + name;
}

/// In the player's language, or else in the usual one.
template <auto load> static auto pictureNamed(const std::string& name) -> decltype(load(name)) {
    if (name.empty()) return {};
    const std::string usual = ConstConfig::defaultLanguageKey;
    const bool isTranslated = name.find("{0}") != name.npos;
    for (const std::string& key : {isTranslated ? GameSettingModule::getCurrentLanguageKey() : usual, usual}) {
        const std::string wanted = formatText(name, key);
        if (const auto found = load(getSpritePath(wanted))) return found;
        XLogger::LogError("not found:" + wanted);
        if (key == usual) break;
    }
    return {};
}
static engine::Asset<engine::Texture> loadPicture(const std::string& path) {
    return engine::load<engine::Texture>(ResManger::hookTex ? ResManger::hookTex(path) : path);
}
engine::Asset<engine::Sprite> GetSprite(const std::string& name) { return pictureNamed<ResManger::loadSprite>(name); }
engine::Asset<engine::Texture> GetTexture2D(const std::string& name) { return pictureNamed<loadPicture>(name); }
