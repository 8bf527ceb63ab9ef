#pragma once
// Small components of scenes beside those of "presentation/scene_parts.h".
#include "engine/shown.h"

/// Bones that go through stored poses again and again, thirty a second: spectators need no more.
struct LowBAnimation : engine::Component {
    struct Frame {
        std::vector<quat> PoseList;                    ///< how each bone is turned
        FIELDS(Frame, PoseList)
    };
    std::vector<engine::Handle<engine::Node>> bones;
    std::vector<Frame> frames;                         ///< the last one is the first again
    float curIdx = 0;
    void everyFrame() override;
    FIELDS(LowBAnimation, bones, frames)
};

// What makers of scenes note down there; the game itself does not read it.
struct crystalManSampler : engine::Component {
    bool preview = true;
    quat saveRotation;
    engine::Asset<engine::Material> defaultMaterial;
    FIELDS(crystalManSampler, preview, saveRotation, defaultMaterial)
};
struct ShaderLodSwitcher : engine::Component {
    std::string shaderName;
    bool lowQuality = false;
    FIELDS(ShaderLodSwitcher, shaderName, lowQuality)
};
