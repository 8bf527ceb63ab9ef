#pragma once
// On the root of a scene whose things name what they show in place of holding it: materials, meshes, movements, and the
// light that was computed ahead for them.
#include "engine/node.h"

struct SceneResHolder : engine::Component {
    struct RendererData {
        engine::Handle<engine::Node> target;
        std::vector<std::string> sharedMaterials;      ///< one for each section
        std::string meshFilter;                        ///< its mesh; empty: it keeps its own
        int lightmapIndex = -1;                        ///< none
        vec4 lightmapScaleOffset{1, 1, 0, 0};
        FIELDS(RendererData, target, sharedMaterials, meshFilter, lightmapIndex, lightmapScaleOffset)
    };
    struct AnimationData {
        engine::Handle<engine::Node> target;
        std::vector<std::string> clipPaths, stateNames;            ///< and how each is called there
        FIELDS(AnimationData, target, clipPaths, stateNames)
    };
    struct LightmapAndSkyboxData {
        std::string skybox;
        std::vector<std::string> lightmaps, lightmaps_lr;          ///< fine ones, and coarse ones for small phones
        FIELDS(LightmapAndSkyboxData, skybox, lightmaps, lightmaps_lr)
    };
    std::vector<RendererData> rendererDatas;
    std::vector<AnimationData> animDatas;
    LightmapAndSkyboxData lightSkybox;
    void created() override;
    FIELDS(SceneResHolder, rendererDatas, animDatas, lightSkybox)
};
