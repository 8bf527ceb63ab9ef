#pragma once
// Colours that run over a picture or a text, and a chart with six corners. Each changes the shape of the graphic beside it.
//
//     { "type": "Label", "text": "Goal" }, { "type": "UIGradient", "topColor": [1, 1, 0.6, 1], "bottomColor": [1, 0.6, 0, 1] }
#include "engine/ui_graphic.h"

/// What a colour is turned into before it tints a vertex. Here pictures show colours as authored, so templates say `AsIs`.
ENUM(ColorSpace, AsIs = -1, Gamma, Linear)

/// Strips from left to right, each with a colour in every corner. They are as opaque as the picture.
struct ColorImage : engine::Modifier {
    struct Colors {
        colour leftBottom, leftTop, rightBottom, rightTop;
        FIELDS(Colors, leftBottom, leftTop, rightBottom, rightTop)
    };
    std::vector<Colors> colors;

    // Of the first strip. They show with the next `MarkDirty`.
    void setNewValue(colour leftBottom, colour leftTop, colour rightBottom, colour rightTop) {
        colors.at(0) = {leftBottom, leftTop, rightBottom, rightTop};
    }
    void setNewRightTopValue(colour color) { colors.at(0).rightTop = color; }
    void MarkDirty() { markShape(); }
    void modify(engine::FlatMesh&) override;
    FIELDS(ColorImage, colors)
};

/// From one colour to another: upward, or turned by an angle to the right.
struct UIGradient : engine::Modifier {
    engine::Watched<ColorSpace> colorSpace{this, ColorSpace::Linear};
    engine::Watched<colour> topColor{this, colour::white()}, bottomColor{this, colour::white()};
    engine::Watched<float> center{this, 0.5f}, left{this, -1}, right{this, 1};     ///< moves the whole way from `left` to `right`
    engine::Watched<int> angle{this};
    void modify(engine::FlatMesh&) override;
    FIELDS(UIGradient, colorSpace, topColor, bottomColor, center, left, right, angle)
};

/// The same through any number of colours, each at its place: 0 at the top, 1 at the bottom.
struct UIMultiGradient : engine::Modifier {
    struct Stop {
        colour color = colour::white();
        float range = 0;
        FIELDS(Stop, color, range)
    };
    engine::Watched<ColorSpace> colorSpace{this, ColorSpace::Linear};
    engine::Watched<int> angle{this};
    std::vector<Stop> colors;                          ///< by their places
    colour GetLerpColor(float fromBottom) const;       ///< transparent beyond the outermost ones
    void modify(engine::FlatMesh&) override;
    FIELDS(UIMultiGradient, colorSpace, angle, colors)

  private:
    void divide(engine::FlatMesh&) const;
};

ENUM(GradientStyle, Rect, Split)                       // a mask over the whole text, or over each letter

/// Puts the places in the mask beside the letters. `UITextGradientMask` adds it.
struct UITextGradientMaskEx : engine::Modifier {
    engine::Watched<GradientStyle> style{this};
    void modify(engine::FlatMesh&) override;
    FIELDS(UITextGradientMaskEx, style)
};
/// A text that a picture colours.
struct UITextGradientMask : engine::Component {
    engine::Asset<engine::Texture> mask;
    GradientStyle style = GradientStyle::Rect;
    void created() override;
    void switchedOn() override { wear(mat); }
    void switchedOff() override { wear(oldMat); }
    FIELDS(UITextGradientMask, mask, style)

  private:
    void wear(const engine::Asset<engine::Material>&);
    engine::Asset<engine::Material> mat, oldMat;
};

/// Six values as a hexagon, whose corners lie the farther out the larger they are.
struct HexagonImage : engine::Modifier {
    ENUM_INSIDE(Type, Plane, Line, Multi)              // filled, its outline, or both in their own colours
    engine::Watched<Type> type{this};                  ///< "draws" in templates
    engine::Watched<colour> lineColor{this, colour::white()}, planeColor{this, colour::white()};
    engine::Watched<float> thickness{this, 2};         ///< of the outline
    engine::Watched<float> yFactor{this, 0.25f};       ///< half the width of top and bottom, as a share of the whole
    /// Row by row: top left, top right, left, right, bottom left, bottom right.
    std::array<float, 6> values{0.1f, 0.2f, 0.3f, 0.4f, 0.5f, 0.6f};

    void SetValue(int index, float value);
    void MarkDirty() { markShape(); }
    void modify(engine::FlatMesh&) override;
    FIELDS(HexagonImage, (type, .json = "draws"), lineColor, planeColor, thickness, yFactor, values)
};
