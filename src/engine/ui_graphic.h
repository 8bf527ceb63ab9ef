#pragma once
// What is drawn on sheets: pictures, texts, invisible places that take touches; and the masks around them.
//
// Tree order is drawing order. Neighbours with the same material, texture and masks share a draw call, so sprites that
// stand beside each other belong into one texture.
#include "engine/tween.h"
#include "engine/ui_box.h"

namespace engine {

struct Vertex {
    vec3 position;
    Colour colour{1, 1, 1, 1};
    std::array<vec2, 4> uv{};                                    ///< the first two sets reach the shader
    vec3 normal{0, 0, -1};
    vec4 tangent{1, 0, 0, -1};
};

/// The triangles of a graphic, in its own coordinates.
struct FlatMesh {
    std::vector<Vertex> vertices;
    std::vector<uint32_t> corners;                               ///< three a triangle

    void clear() { vertices.clear(), corners.clear(); }
    /// Around the edge: pictures go bottom left, top left, top right, bottom right; letters start at the top left and
    /// end at the bottom left.
    void quad(const std::array<Vertex, 4>&);
    void triangle(uint32_t a, uint32_t b, uint32_t c) { corners.insert(corners.end(), {a, b, c}); }
    /// All triangles, three vertices each. A picture's quad reads bottom left, top left, top right, top right, bottom
    /// right, bottom left.
    std::vector<Vertex> triangles() const;
    void setTriangles(std::span<const Vertex>);
};

struct Graphic : BoxPart {
    Watched<Colour> colour{this, Colour::white()};
    Asset<Material> material;                                    ///< none: that of all windows, `uiMaterial()`
    bool takesTouches = true;
    bool unmasked = false;                                       ///< shows in spite of the masks around it
    Colour tint = Colour::white();                               ///< over everything it draws; fades change it

    float drawAlpha() const { return tint.a; }
    void setDrawAlpha(float alpha) { tint.a = alpha; }
    void fadeAlpha(float to, float seconds, bool scaled = true);
    void fadeColour(Colour to, float seconds, bool scaled = true, bool withAlpha = true);
    /// The one that is drawn. Masks set the stencil while drawing, and need no material of their own.
    const Asset<Material>& drawnMaterial() const;

    void markShape();                                            ///< rebuild the shape before it is drawn again
    void markAll() { markShape(), markLayout(); }
    const FlatMesh& shape();                                     ///< after all modifiers

    virtual void fill(FlatMesh&) {}
    virtual Asset<Texture> mainTexture() const { return {}; }    ///< none: the material's own, or plain white
    virtual bool isOutdated() const { return false; }            ///< its shape is, though nobody has marked it
    /// Whether a touch at this point of its own coordinates is its own.
    virtual bool hit(vec2 local) const { return node->box()->contains(local); }

    void fieldsSet() override { markAll(); }
    void sized() override { markShape(); }
    void switchedOn() override { markAll(); }
    FIELDS(Graphic, colour, material, takesTouches, unmasked, tint)

  private:
    FlatMesh built;
    bool isMarked = true;
    TweenId fading;
};

const Asset<Material>& uiMaterial();                             ///< shared by all windows: never change it

/// Changes the shape of the graphic beside it, after the graphic itself and the modifiers before it.
struct Modifier : Component {
    virtual void modify(FlatMesh&) = 0;
    void markShape() { if (node) if (const Handle<Graphic> graphic = node->get<Graphic>()) graphic->markShape(); }
    void fieldsSet() override { markShape(); }
    void switchedOn() override { markShape(); }
    void switchedOff() override { markShape(); }
};

template <> struct AssetKind<Sprite> {
    static constexpr const char* extensions[] = {".sprite", ".png", ".jpg"};
    static std::shared_ptr<Sprite> read(std::span<const uint8_t> bytes, const std::string& path);
    static std::shared_ptr<Sprite> standIn();
};

ENUM(PictureKind, simple, sliced, filled)
ENUM(FillFrom, left, right, bottom, top, around)                 // around: clockwise from the top

/// Without a sprite it is a plain rectangle.
struct SpritePicture : Graphic {
    Watched<Asset<Sprite>> sprite{this};
    Watched<PictureKind> kind{this};
    Watched<bool> keepAspect{this};
    Watched<float> filled{this, 1};                              ///< how much of a `filled` one shows
    Watched<FillFrom> fillFrom{this};

    void fill(FlatMesh&) override;
    Asset<Texture> mainTexture() const override { return sprite() ? sprite()->texture : nullptr; }
    std::optional<vec2> wanted(float) const override;
    FIELDS_WITH_BASE(SpritePicture, Graphic, sprite, kind, keepAspect, filled, fillFrom)
};

/// Any texture: photographs, film, what a camera sees.
struct TexturePicture : Graphic {
    Asset<Texture> texture;
    Watched<Area> part{this};                                    ///< in shares of the texture
    void fill(FlatMesh&) override;
    Asset<Texture> mainTexture() const override { return texture; }
    FIELDS_WITH_BASE(TexturePicture, Graphic, texture, part)
};

/// Takes touches and shows nothing.
struct TouchArea : Graphic {};

/// Clips everything below it to the graphic beside it. Up to 8 inside each other.
struct Mask : Component {
    bool showGraphic = true;                                     ///< otherwise it only clips
    FIELDS(Mask, showGraphic)
};

/// Four copies around the shape, under it.
struct OutlineEffect : Modifier {
    Watched<Colour> colour{this, {0, 0, 0, 0.5f}};
    Watched<vec2> distance{this, {1, -1}};
    void modify(FlatMesh&) override;
    FIELDS(OutlineEffect, colour, distance)
};
/// One copy under the shape.
struct ShadowEffect : Modifier {
    Watched<Colour> colour{this, {0, 0, 0, 0.5f}};
    Watched<vec2> distance{this, {1, -1}};
    void modify(FlatMesh&) override;
    FIELDS(ShadowEffect, colour, distance)
};

/// A sprite in the world, in metres.
struct ShownSprite : Shown {
    Watched<Asset<Sprite>> sprite{this};
    Watched<Colour> colour{this, Colour::white()};
    Watched<bool> flipX{this}, flipY{this};
    Watched<vec2> slicedSize{this};                              ///< with a size its borders keep theirs; otherwise it is as large as it is
    void show(Stage&) override;
    void fieldsSet() override { mesh.reset(); }
    FIELDS_WITH_BASE(ShownSprite, Shown, sprite, colour, flipX, flipY, slicedSize)

  private:
    Asset<Mesh> mesh;
};
/// The triangles as a mesh. Colours and the first two uv sets come along.
void copyMesh(const FlatMesh&, Mesh& into, float scale = 1);

inline int letterMoves = 0;                                      ///< grows when letters change their places in a texture

/// For the frame loop: the sheets of one mode, as draw calls in their order.
void showSheets(Stage&, SheetMode);
/// The topmost graphic that takes a touch there, and the sheet's camera.
struct Touched { Handle<Graphic> graphic; Handle<Camera> camera; };
Touched graphicAt(vec2 screen);

}  // namespace engine
