#include "resources/scene_resources.h"

#include "engine/animation.h"
#include "resources/manager.h"
#include "resources/scene_localization.h"
#include "resources/settings.h"

using engine::Handle;

static void show(const SceneResHolder::RendererData& data, const std::vector<std::string>& lightmaps) {
    const Handle<engine::Shown> shown = data.target ? data.target->get<engine::Shown>() : Handle<engine::Shown>();
    if (!shown) return;
    if (!data.sharedMaterials.empty()) {
        shown->materials.clear();
        for (const std::string& path : data.sharedMaterials)
            shown->materials.push_back(path.empty() ? nullptr : ResManger::loadCustomMaterial(path));
    }
    if (const auto mesh = data.meshFilter.empty() ? nullptr : ResManger::loadMesh(data.meshFilter)) {
        if (const auto skin = data.target->get<engine::ShownSkin>()) skin->mesh = mesh;
        else if (const auto solid = data.target->get<engine::ShownMesh>()) solid->mesh = mesh;
    }
    if (data.lightmapIndex < 0 || size_t(data.lightmapIndex) >= lightmaps.size()) return;
    if (const auto light = ResManger::loadTexture2D(lightmaps[size_t(data.lightmapIndex)])) {
        shown->overrides.set("_LightMap", light);
        shown->overrides.set("_LightMapPlace", data.lightmapScaleOffset);
    }
}

void SceneResHolder::created() {
    const Handle<SceneLocalization> edition = node->get<SceneLocalization>();
    if (edition) edition->hook();
    const bool isFine = GameSettingModule::Instance().useHighLightmapResolution();
    for (const RendererData& data : rendererDatas) show(data, isFine ? lightSkybox.lightmaps : lightSkybox.lightmaps_lr);
    for (const AnimationData& data : animDatas) {
        const Handle<engine::ClipPlayer> player = data.target ? data.target->get<engine::ClipPlayer>() : Handle<engine::ClipPlayer>();
        if (!player) continue;
        for (size_t i = 0; i < std::min(data.clipPaths.size(), data.stateNames.size()); ++i)
            if (const auto clip = engine::load<engine::Clip>(data.clipPaths[i])) {
                const auto named = engine::makeAsset<engine::Clip>(*clip);
                named->name = data.stateNames[i];
                player->list.push_back(named);
            }
    }
    if (!lightSkybox.skybox.empty()) engine::sceneLook().sky = ResManger::loadCustomMaterial(lightSkybox.skybox);
    if (edition) edition->exchange();
}
