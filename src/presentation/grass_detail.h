#pragma once
// Blades of grass before a camera that stands low. From the stands nobody would see them.
#include "engine/shown.h"

struct GrassSimulator : engine::Component {
    // Metres and shares of them.
    float width = 96, height = 62;                     ///< of the lawn, whose middle is the origin
    float interval = 0.5f;                             ///< between two tufts
    float cullingDistance = 7;                         ///< no blade is farther from the picture's lower edge
    float cullingFadeRange = 0.7f;                     ///< over so much of that the blades grow shorter
    float fadeDistance = 3;                            ///< for shaders that fade by themselves
    float maxCameraHeight = 8;
    float matWidth = 96.6f, matHeight = 62.8f;         ///< of the ground's picture, which gives blades their colours
    int outGrassCount = 10;                            ///< rows and columns of tufts beyond what the camera should see
    std::vector<engine::Asset<engine::Mesh>> meshes;   ///< kinds of tufts, each with its material
    std::vector<engine::Asset<engine::Material>> materials;
    int meshIndex = 0;
    bool disableGrass = false;
    bool replaceOtherGrassSetting = true;              ///< settings, not the shader, say how finely the ground is drawn
    FIELDS(GrassSimulator, width, height, interval, cullingDistance, fadeDistance, cullingFadeRange, maxCameraHeight,
           matWidth, matHeight, outGrassCount, meshes, materials, meshIndex, disableGrass, replaceOtherGrassSetting)

    /// As the user has set it; null where he wants none. It belongs to the scene.
    static engine::Handle<GrassSimulator> grow(bool isNewbie);
    void onRenderUpdate(engine::Handle<engine::Camera> targetCamera);
    void lateFrame() override;                         ///< also while the match stands still
    /// Where it stands before this view: a tuft's place never depends on the camera, only whether it is there.
    std::vector<mat4> tufts(const engine::View& view) const;

  private:
    void begin();
    vec4 cullingCenter(const engine::View& view) const;
    int maxGrassLOD = 0, minGrassLOD = 0;
    std::vector<mat4> shown;
};
