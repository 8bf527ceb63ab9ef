#pragma once
// Pictures and texts whose outline moves, and texts with a soft glow.
#include "engine/animation.h"
#include "engine/ui_graphic.h"

/// The picture hangs between four children, which clips can move. They are made where the template has none.
struct UIMeshMod : engine::Modifier {
    engine::Watched<colour> color{this, colour::white()};
    std::array<engine::Handle<engine::Node>, 4> referTransformList;    ///< bottom left, top left, top right, bottom right
    void modify(engine::FlatMesh&) override;
    void everyFrame() override;
    FIELDS(UIMeshMod, color, referTransformList)

  private:
    void takeHandles(const engine::FlatMesh&);
    std::array<vec3, 4> transformPos;                  // as last drawn
    bool inited = false;
};

/// The same with a child for each corner of each triangle.
struct UIMeshAnimation : engine::Modifier {
    std::vector<engine::Handle<engine::Node>> referTransformList;
    void modify(engine::FlatMesh&) override;
    void everyFrame() override;
    FIELDS(UIMeshAnimation, referTransformList)

  private:
    bool hasHandles() const;
    std::vector<engine::Vertex> stream;                // as last drawn
    bool inited = false;
};

/// Copies of each letter under it, in steps of two units, that fade with the distance.
struct UIFadeShadow : engine::Modifier {
    engine::Watched<int> left{this}, right{this}, up{this}, down{this};            ///< how far they reach
    engine::Watched<colour> rgb{this, colour::clear()};
    engine::Watched<float> startAlpha{this, 1}, endAlpha{this, 0};
    engine::Watched<engine::Curve> alphaCurve{this, engine::Curve::line(0, 0, 1, 1)};      ///< from the first to the second, over the reach
    void modify(engine::FlatMesh&) override;
    FIELDS(UIFadeShadow, left, right, up, down, rgb, startAlpha, endAlpha, alphaCurve)
};
