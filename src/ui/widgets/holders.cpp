#include "ui/widgets/holders.h"

#include "config/settings/constants.h"
#include "engine/particles.h"
#include "resources/manager.h"
#include "resources/settings.h"
#include "ui/effects/masks.h"
#include "ui/effects/pictures.h"

using engine::Asset;

// ---- languages ----

std::string ImageLanguageHolder::_getLanguageSpritePath(const std::string& name, const std::string& key) {
    return name.starts_with("icon_") || name == "icon" ? name : key + (name.find('_') == name.npos ? "" : name.substr(name.find('_')));
}

/// In the player's language, or else in the usual one.
template <auto load> static auto translated(const std::string& name) -> decltype(load(name)) {
    for (const std::string& key : {GameSettingModule::getCurrentLanguageKey(), std::string(ConstConfig::defaultLanguageKey)})
        if (const auto found = load(ImageLanguageHolder::_getLanguageSpritePath(name, key))) return found;
    return {};
}
Asset<engine::Sprite> ImageLanguageHolder::LoadSprite(const std::string& name) { return translated<GetSprite>(name); }
Asset<engine::Texture> ImageLanguageHolder::LoadTexture(const std::string& name) { return translated<GetTexture2D>(name); }

// ---- what is held ----

void ResourceHolder::viewBegins() { if (!std::exchange(inited, true)) put(true); }
void ResourceHolder::viewEnds() { if (std::exchange(inited, false)) put(false); }

void ResourceHolder::put(bool isHeld) {
    const bool isTranslated = bool(node->get<ImageLanguageHolder>());
    const auto sprite = [&](const std::string& path) {
        if (!isHeld || path.empty()) return Asset<engine::Sprite>();
        if (path.find("{0}") != path.npos) return GetSprite(path);     // designers leave a place for the language
        return isTranslated ? ImageLanguageHolder::LoadSprite(path) : ResManger::loadSprite(path);
    };
    const auto texture = [&](const std::string& path) {
        if (!isHeld || path.empty()) return Asset<engine::Texture>();
        return isTranslated ? ImageLanguageHolder::LoadTexture(path) : ResManger::loadTexture(path);
    };
    const auto material = [&] { return isHeld && !shaderName.empty() ? ResManger::newMaterial(ResManger::FindShader(shaderName)) : nullptr; };
    const auto fill = [&](std::vector<Asset<engine::Sprite>>& sprites, bool onlyEmpty) {
        if (spritePaths.empty()) return;
        if (!isHeld) return sprites.clear();
        sprites.resize(std::max(sprites.size(), spritePaths.size()));
        for (size_t i = 0; i < spritePaths.size(); ++i) if (!onlyEmpty || !sprites[i]) sprites[i] = sprite(spritePaths[i]);
    };

    if (const auto particles = node->get<UIParticleSystem>()) {
        if (!texturePath.empty()) particles->particleTexture = texture(texturePath);
        if (!spritePath.empty()) particles->particleSprite = sprite(spritePath);
        if (!shaderName.empty()) particles->material = material();
    } else if (const auto picture = node->get<engine::SpritePicture>()) {
        if (!spritePath.empty()) picture->sprite = sprite(spritePath);
        if (!shaderName.empty()) picture->material = material();
    } else if (const auto raw = node->get<engine::TexturePicture>()) {
        if (!texturePath.empty()) raw->texture = texture(texturePath);
        if (!shaderName.empty()) raw->material = material();
    }
    if (const auto shown = node->get<engine::ShownSprite>(); shown && !spritePath.empty()) shown->sprite = sprite(spritePath);
    if (const auto text = node->get<engine::Label>(); text && !fontGuid.empty())
        text->font = isHeld ? engine::load<engine::Font>(fontGuid) : Asset<engine::Font>();
    if (const auto switcher = node->get<ImageSwitcher>(); switcher && !spritePaths.empty()) {
        fill(switcher->sprites, true);
        if (isHeld) switcher->setOn(switcher->sprites.size() > 1), switcher->showImage();
    }
    if (const auto sequence = node->get<UISequeueImage>()) fill(sequence->sprites, false);
    if (const auto cloud = node->get<engine::Particles>(); cloud && !materialPath.empty())
        cloud->materials = {isHeld ? ResManger::loadMaterial(materialPath) : ResManger::Material()};
}

void registerHolders() {
    engine::ComponentType& holder = engine::registerType<ResourceHolder>("RawImageHolder");
    for (const char* beside : {"ImageHolder", "SpriteRendererHolder", "FontHolder", "ImageSwitcherHolder", "UISequeueImageHolder", "ParticleSystemHolder",
                               "UIParticleSystemHolder"})
        holder.alsoNamed(beside);                      // templates call them by what stands there
    engine::registerType<ImageLanguageHolder>("ImageLanguageHolder");
}
