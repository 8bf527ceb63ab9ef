#pragma once
// Masks with soft edges, what shows in spite of masks, particles among pictures, and buttons of any shape.
#include <map>

#include "core/event.h"
#include "engine/particles.h"
#include "engine/ui_graphic.h"

/// Clips what is below it, which also fades towards the edges. It follows its window while that opens.
struct FadeMask : engine::Mask {
    vec4 m_FadeRadius{0, 30, 0, 0};                    ///< how far it fades from the left, bottom, right and top edge
    vec4 m_ViewRectOffset;                             ///< moves these edges
    float customDirtyTime = 0;                         ///< seconds of following; 0: as long as the window's opening takes

    const vec4& fadeRadius() const { return m_FadeRadius; }
    void fadeRadius(vec4 radius) { if (std::exchange(m_FadeRadius, radius) != radius) modGraphicsMaterial(); }
    const vec4& viewOffset() const { return m_ViewRectOffset; }
    void viewOffset(vec4 offset) { if (std::exchange(m_ViewRectOffset, offset) != offset) modGraphicsMaterial(); }
    /// Left, bottom, right and top on its sheet; without one, everything.
    vec4 getMaskRect() const;
    void MarkDirty() { dirtyTime = customDirtyTime; }
    void modGraphicsMaterial();                        ///< also reaches graphics that have come meanwhile

    void started() override;
    void everyFrame() override;
    void fieldsSet() override { modGraphicsMaterial(); }
    void switchedOn() override { modGraphicsMaterial(); }
    void switchedOff() override { resetGraphicsMaterial(); }
    void ending() override;
    FIELDS_WITH_BASE(FadeMask, engine::Mask, m_FadeRadius, m_ViewRectOffset, customDirtyTime)

  private:
    std::vector<engine::Handle<engine::Graphic>> graphics() const;
    void resetGraphicsMaterial();
    void put(engine::Material&) const;
    engine::Asset<engine::Material> m_FadeMaskMaterial;
    std::map<int, Connection> watching;                // by graphic: another material of its needs our edges too
    float dirtyTime = 0;
    bool inited = false;
};

/// Shows its graphic, or all below it, in spite of the masks around them.
struct UnMask : engine::Component {
    bool withChild = false;
    void started() override;
    FIELDS(UnMask, withChild)
};

/// Draws the particles beside it as pictures of the window: they lie between others, and masks clip them.
struct UIParticleSystem : engine::Graphic {
    bool useRotation3D = false;                        ///< those that turn also tilt out of the window's plane
    engine::Asset<engine::Texture> particleTexture;
    engine::Asset<engine::Sprite> particleSprite;
    vec2 sizeScale{1, 1};                              ///< other than 1, particles are stretched along their way
    float pauseDelayTime = 0;                          ///< seconds after which they freeze; 0: never

    void created() override;
    void switchedOn() override;
    void everyFrame() override;
    void fill(engine::FlatMesh&) override;
    engine::Asset<engine::Texture> mainTexture() const override;
    FIELDS_WITH_BASE(UIParticleSystem, engine::Graphic, useRotation3D, particleTexture, particleSprite, sizeScale, pauseDelayTime)

  private:
    engine::Handle<engine::Particles> _particleSystem;
    float pauseCalculateTime = 0;
};

/// Corners of an area in its node's units, around the edge.
struct PolygonArea : engine::Component {
    std::vector<vec2> points;
    bool contains(vec2) const;
    FIELDS(PolygonArea, points)
};
/// A picture that is touched only inside the polygon beside it.
struct NonRectangularButtonImage : engine::SpritePicture {
    bool hit(vec2 local) const override;
};

/// Cells that are laid out anew for a while, or always: for contents that come little by little.
struct UIGrid : engine::GridLayout {
    float updateTime = 2;
    bool always = false;
    void everyFrame() override;
    FIELDS_WITH_BASE(UIGrid, engine::GridLayout, updateTime, always)
};
