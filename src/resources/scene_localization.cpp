#include "resources/scene_localization.h"

#include "platform/sdk.h"
#include "resources/manager.h"

using engine::Handle;

/// Whose pictures are shown. The next scene is there before the last one ends.
static const SceneLocalization* current = nullptr;

void SceneLocalization::created() {
    std::map<std::string, std::string> replaced;
    for (const LZGroup& group : texs)
        for (const LZItem& item : group.children)
            if (item.key == SdkManager::edition() && !item.path.empty()) replaced[group.path] = item.path;
    if (replaced.empty()) return;

    std::map<ResManger::Texture, ResManger::Texture> pictures;
    for (const auto& [from, to] : replaced) {
        const auto usual = engine::load<engine::Texture>(from), own = engine::load<engine::Texture>(to);
        if (usual && own) pictures[usual] = own;
    }
    for (const Handle<engine::Shown> shown : node->all<engine::Shown>(engine::Inactive::see))
        for (size_t i = 0; i < shown->materials.size(); ++i) {
            if (!shown->materials[i]) continue;
            for (const char* const picture : {"_Albedo", "_MainTex"})
                if (const auto own = pictures.find(shown->materials[i]->get<ResManger::Texture>(picture));
                    own != pictures.end())
                    shown->ownMaterial(int(i)).set(picture, own->second);
        }
    current = this;
    ResManger::hookTex = [replaced = std::move(replaced)](const std::string& name) {
        const auto own = replaced.find(name);
        return own == replaced.end() ? name : own->second;
    };
}

void SceneLocalization::ending() {
    if (current != this) return;
    current = nullptr;
    ResManger::hookTex = {};
}
