#pragma once
#include "engine/shown.h"

/// On a camera: what is bright shines beyond its edges.
struct Bloom : engine::Component {
    float threshold = 0.6f;  ///< from this brightness on
    float intensity = 0.33f;
    float blurSize = 0.25f;
    int blurIterations = 1;
    void created() override;
    FIELDS(Bloom, threshold, intensity, blurSize, blurIterations)

  private:
    void draw();
    engine::Asset<engine::Material> material, blur;
    Connection afterCamera;
};
