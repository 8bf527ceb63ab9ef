#pragma once
// Rectangles of windows, and the sheets on which they are drawn.
//
// A box hangs between two anchors in its parent's rectangle. With the parent's size P and the anchors' span
// S = (high - low) * P, its size is S + extra, and its pivot lies at low * P + S * pivot + offset, from the parent's lower
// left. `offset` and the node's own position are one truth: whoever moves one moves the other.
//
// Layout is lazy. Writing only marks; reading a rectangle, a corner or the place of a node first settles whatever is
// marked: sizes from the children up where something is as large as its content, places from the top down.
//
//     Handle<Box> list = newNode("list", window)->add<Box>();
//     list->fill({20, 20, 20, 80});                             // the window, but for its edges
//     float wide = list->rect().width;
#include "engine/camera.h"
#include "engine/shown.h"
#include "engine/watched.h"

namespace engine {

struct Box final : Component {
    Watched<vec2> anchorLow{this, {0.5f, 0.5f}}, anchorHigh{this, {0.5f, 0.5f}}, pivot{this, {0.5f, 0.5f}};
    Watched<vec2> offset{this}, extra{this, {100, 100}};

    vec2 size() const;
    void setSize(vec2);                                          ///< the anchors stay
    Area rect() const;                                           ///< relative to the pivot
    /// Points of the world: bottom left, top left, top right, bottom right.
    std::array<vec3, 4> corners() const;
    bool contains(vec2 local) const;
    /// The whole parent, but for a margin: left, bottom, right, top.
    void fill(vec4 margin = {});

    void mark();                                                 ///< lay it out anew
    void fieldsSet() override { mark(); }
    void treeChanged() override { mark(); }
    Box* asBox() override { return this; }
    Box();
    FIELDS(Box, anchorLow, anchorHigh, pivot, offset, extra)

    /// For groups: the size and the lower left corner within the parent, whatever the anchors were.
    void put(vec2 corner, vec2 size);

  private:
    friend struct Node;
    friend struct Layout;
    void follow(vec2 position) { offset.setQuietly(position - anchor); }
    vec2 own, anchor;                                            // as last laid out; `anchor` in the parent's space
    Area parent{0, 0, -1, -1}, seen{0, 0, -1, -1};               // of the parent; and its own, as its parts know it
    bool isMarked = false;
};

/// While one of these lives, boxes are only marked: whole trees are built before anybody measures them.
struct LayoutPause { LayoutPause(); ~LayoutPause(); LayoutPause(const LayoutPause&) = delete; };

/// The point of a box's plane that a screen point shows, in the box's own coordinates or the world's. None where the plane
/// is not met. Without a camera the world's units are the screen's pixels, as in overlay sheets.
std::optional<vec2> toLocal(const Box&, vec2 screen, const Camera* = nullptr);
std::optional<vec3> toWorld(const Box&, vec2 screen, const Camera* = nullptr);

/// A component with a say in the layout of its node's box.
struct BoxPart : Component {
    /// The size that its content would like; `width` counts for texts that wrap.
    virtual std::optional<vec2> wanted(float width) const { return (void)width, std::nullopt; }
    virtual vec2 fit(Box&, vec2 size) { return size; }           ///< the box's size, given the one that anchors make
    virtual bool placesChildren() const { return false; }
    virtual void placeChildren(Box&, vec2 size) { (void)size; }
    virtual void sized() {}                                      ///< the box has another size or pivot now
    /// Whether the box's size or place depends on what is in it.
    virtual bool followsContent() const { return placesChildren(); }

    void markLayout() { if (node) if (Box* box = node->box()) box->mark(); }
    void fieldsSet() override { markLayout(); }
    void switchedOn() override { markLayout(); }
    void switchedOff() override { markLayout(); }
};
/// The size that the contents of a box would like: of its group, its text or its picture.
vec2 wantedSize(const Box&, float width = 1e9f);

ENUM(SheetMode, overlay, camera)

/// The root of a tree that is drawn. On an overlay sheet the world's units are pixels from the screen's lower left; in
/// camera mode the sheet fills what the camera sees, at some distance.
struct Sheet final : BoxPart {
    Watched<SheetMode> mode{this};
    Watched<Handle<Camera>> camera{this};
    int order = 0;                                               ///< higher ones lie in front
    Watched<vec2> reference{this, {1334, 750}};                  ///< the size for which windows are drawn
    Watched<float> match{this};                                  ///< 0: its width fits the screen, 1: its height
    Watched<float> distance{this, 100};                          ///< from the camera

    float scale() const;                                         ///< pixels in one unit
    vec2 canvas() const;                                         ///< the screen's size in units
    Handle<Camera> usedCamera() const { return mode == SheetMode::camera ? camera() : Handle<Camera>(); }
    vec2 fit(Box&, vec2) override;
    bool isFitted() const;                                       ///< its place is still that of screen and camera
    void switchedOn() override;
    void switchedOff() override;
    FIELDS(Sheet, mode, camera, order, reference, match, distance)

    std::shared_ptr<struct SheetDrawing> drawing;                ///< what is kept from picture to picture

  private:
    mat4 wantedPlace() const;
    mat4 fitted;
    vec2 fittedTo;
};
/// The sheet above, or on, a node.
Handle<Sheet> sheetOf(const Node&);
/// Those that are switched on, the hindmost first.
std::vector<Handle<Sheet>> sheets();
/// For the frame loop: sheets follow the screen and their cameras.
void fitSheets();

ENUM(Corner, upperLeft, upperRight, lowerLeft, lowerRight)

/// Children in rows of equal cells.
struct GridLayout : BoxPart {
    Watched<vec2> cell{this, {100, 100}}, gap{this};
    Watched<vec4> margin{this};                                  ///< left, bottom, right, top
    Watched<int> columns{this}, rows{this};                      ///< fixed; 0: as many as fit
    Watched<bool> downFirst{this};                               ///< fills columns, not rows
    Watched<Corner> first{this};                                 ///< where the first child stands

    std::optional<vec2> wanted(float width) const override;
    bool placesChildren() const override { return true; }
    void placeChildren(Box&, vec2 size) override;
    FIELDS(GridLayout, cell, gap, margin, columns, rows, downFirst, first)

  private:
    std::pair<int, int> shape(int count, vec2 size) const;       ///< columns and rows
};

/// Children beside or below each other, each as large as it is.
struct LineLayout : BoxPart {
    Watched<bool> vertical{this};
    Watched<float> gap{this};
    Watched<vec4> margin{this};                                  ///< left, bottom, right, top
    Watched<vec2> align{this, {0, 1}};                           ///< of the line in the box, and of each child across it
    Watched<bool> stretch{this};                                 ///< children fill the box across the line

    std::optional<vec2> wanted(float width) const override;
    bool placesChildren() const override { return true; }
    void placeChildren(Box&, vec2 size) override;
    FIELDS(LineLayout, vertical, gap, margin, align, stretch)
};

/// The box is as large as its content would like.
struct FitContent final : BoxPart {
    Watched<bool> width{this, true}, height{this, true};
    vec2 fit(Box&, vec2) override;
    bool followsContent() const override { return active(); }
    FIELDS(FitContent, width, height)
};

/// Width and height in a fixed proportion.
struct FitAspect final : BoxPart {
    Watched<float> ratio{this, 1};                               ///< width by height
    Watched<bool> fromHeight{this};                              ///< otherwise the height follows from the width
    vec2 fit(Box&, vec2) override;
    FIELDS(FitAspect, ratio, fromHeight)
};

}  // namespace engine
