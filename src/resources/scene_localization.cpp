#include "resources/scene_localization.h"

#include "platform/sdk.h"
#include "resources/manager.h"

using engine::Handle;

/// Whose pictures are shown. The next scene is there before the last one ends.
static const SceneLocalization* current = nullptr;

std::map<std::string, std::string> SceneLocalization::replaced() const {
    std::map<std::string, std::string> all;
    for (const LZGroup& group : texs)
        for (const LZItem& item : group.children)
            if (item.key == SdkManager::edition() && !item.path.empty()) all[group.path] = item.path;
    return all;
}

void SceneLocalization::hook() {
    std::map<std::string, std::string> names = replaced();
    if (names.empty()) return;
    current = this;
    ResManger::hookTex = [names = std::move(names)](const std::string& name) {
        const auto own = names.find(name);
        return own == names.end() ? name : own->second;
    };
}

void SceneLocalization::exchange() const {
    std::map<ResManger::Texture, ResManger::Texture> pictures;
    for (const auto& [from, to] : replaced()) {
        const auto usual = engine::load<engine::Texture>(from), own = engine::load<engine::Texture>(to);
        if (usual && own) pictures[usual] = own;
    }
    // `ownOne` gives the material that may change: others show the same one.
    const auto exchangeIn = [&](const ResManger::Material& material, auto&& ownOne) {
        if (!material) return;
        for (const char* const picture : {"_Albedo", "_MainTex"})
            if (const auto own = pictures.find(material->get<ResManger::Texture>(picture)); own != pictures.end())
                ownOne().set(picture, own->second);
    };
    for (const Handle<engine::Shown> shown : node->all<engine::Shown>(engine::Inactive::see))
        for (size_t i = 0; i < shown->materials.size(); ++i)
            exchangeIn(ResManger::Material(shown->materials[i]), [&]() -> auto& { return shown->ownMaterial(int(i)); });
    ResManger::Material& sky = engine::sceneLook().sky;
    exchangeIn(ResManger::Material(sky), [&]() -> auto& { return *(sky = engine::makeAsset<engine::Material>(*sky)); });
}

void SceneLocalization::ending() {
    if (current != this) return;
    current = nullptr;
    ResManger::hookTex = {};
}
