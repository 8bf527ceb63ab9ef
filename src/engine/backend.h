#pragma once
// The engine's side doors to the machine: drawing, window, debug GUI. Headless there are none of them, and the
// verification server links without any of their libraries.
//
// How a picture comes about, once a frame:
//
//     Stage stage;                                              // the components put into it what there is to see
//     stage.items.push_back({.mesh = mesh, .material = material, .place = node->matrix()});
//     stage.lamps.push_back({.direction = node->forward()});
//
//     painter.begin(1334, 750);
//     painter.draw(view, stage);                                // each camera, lowest `order` first
//     painter.end();
//     Picture seen = painter.read();                            // or, where there is a window: window.show()
//
// A skinned mesh brings the matrices of its bones, in the order of the mesh's bind poses:
//
//     item.bones = stage.keep(matrices);                        // bone space to world; `place` has no effect then
#include <functional>
#include <span>

#include "engine/camera.h"
#include "engine/input.h"
#include "engine/material.h"
#include "engine/mesh.h"

namespace engine {

ENUM(Shadow, none, hard, soft)

/// A light without its node.
struct Lamp {
    vec3 direction{0, -1, 0};                                    ///< in which it shines
    Colour colour{1, 1, 1, 1};
    float strength = 1;
    uint32_t lights = 0xffffffff;                                ///< a bit for each layer
    Shadow shadow = Shadow::soft;
    FIELDS(Lamp, colour, strength, lights, shadow)               // its node gives the direction
};

/// Some of the stage's matrices.
struct Matrices {
    uint32_t first = 0, count = 0;
};

/// Masks of windows: what is drawn with `open` becomes the only place where things one level deeper show, until the
/// same is drawn with `close`.
ENUM(MaskStep, none, open, close)

/// One section of a mesh in one material. Draw calls follow from these, one by one.
struct DrawItem {
    Asset<Mesh> mesh{};
    int section = 0;
    Asset<Material> material{};                                  ///< none: a plain grey
    mat4 place{};
    Matrices bones{};                                            ///< of a skin
    Matrices copies{};                                           ///< the mesh stands at each of them, in one call
    const Properties* overrides = nullptr;                       ///< must live until the frame is drawn
    int layer = 0;                                               ///< below 0: in all of them
    int order = 0;                                               ///< among see-through things of one queue
    bool castShadow = true, receiveShadow = true;
    MaskStep maskStep = MaskStep::none;
    int maskDepth = 0;                                           ///< inside so many masks, at most 8
    int onlyFor = 0;                                             ///< the camera that sees it; 0: all
    bool inWindow = false;                                       ///< see-through, whatever the material says; `order` alone counts
};

struct Line {
    vec3 from{}, to{};
    Colour colour{1, 1, 1, 1};
};

struct Quality {
    Shadow shadows = Shadow::soft;                               ///< the most that a lamp may have
    float shadowDistance = 150;                                  ///< metres from the camera
    int shadowMap = 2048;                                        ///< pixels along each side
    int skinWeights = 4;                                         ///< 1, 2 or 4 bones for each vertex
};

/// All there is to see in one frame.
struct Stage {
    std::vector<DrawItem> items;
    std::vector<Lamp> lamps;                                     ///< the first one that lights a thing's layer counts
    std::vector<Line> lines;                                     ///< for debugging, over everything else
    std::vector<mat4> matrices;
    Colour ambient{0.4f, 0.42f, 0.45f, 1};
    Asset<Material> sky;                                         ///< none: the camera's colour
    Quality quality;
    float time = 0;                                              ///< seconds, for shaders that move

    Matrices keep(std::span<const mat4> some) {
        const Matrices range{static_cast<uint32_t>(matrices.size()), static_cast<uint32_t>(some.size())};
        matrices.insert(matrices.end(), some.begin(), some.end());
        return range;
    }
    void clear() { items.clear(), lamps.clear(), lines.clear(), matrices.clear(); }
};

struct DrawCounts {
    int calls = 0, triangles = 0;                                ///< shadows included
};

struct Painter {
    virtual ~Painter() = default;
    /// A new picture for the screen, of this size in pixels.
    virtual void begin(int width, int height) = 0;
    /// What a camera sees, into its target or the screen. The view's size is that of the target or screen.
    virtual void draw(const View&, const Stage&) = 0;
    /// Copies a texture (none: what is on the screen) over a whole target (none: the screen), through a material's pass if
    /// one is given.
    virtual void blit(const Asset<Texture>& from, Target* into, const Material* through = nullptr, int pass = 0) = 0;
    virtual void end() = 0;
    /// What a target shows (none: the screen); `part` in pixels, all of it when it has no size.
    virtual Picture read(const Target* from = nullptr, Area part = {0, 0, 0, 0}) = 0;
    /// Since begin().
    virtual DrawCounts counts() const = 0;
};

/// Letters from the system's fonts, as pictures. Headless there is none, and all texts are 0 wide.
struct GlyphSource {
    struct Letter {
        float advance = 0;                                       ///< pixels; not rounded, so that texts are as wide in all sizes
        int left = 0, top = 0;                                   ///< of the picture, from the pen; upward
        int width = 0, height = 0;
        std::vector<uint8_t> opacity;                            ///< the bottom row first
    };
    struct Lines { float ascent = 0, descent = 0; };             ///< above and below the pen, for a size of 1
    const int number = ++made;                                   ///< tells it from those before it
    virtual ~GlyphSource() = default;
    /// By its name among the system's fonts; -1 when there is none.
    virtual int open(const std::string& file) = 0;
    virtual std::optional<Letter> letter(int font, char32_t, int pixels, bool bold, bool italic) = 0;
    virtual Lines lines(int font) = 0;

  private:
    static inline int made = 0;
};

/// A sound, decoded.
struct SoundData {
    int rate = 44100, channels = 1;
    std::vector<int16_t> samples;                                ///< of all channels in turn
    size_t length() const { return samples.size() / static_cast<size_t>(std::max(channels, 1)); }
    float seconds() const { return static_cast<float>(length()) / static_cast<float>(std::max(rate, 1)); }
};

struct SoundPort {
    virtual ~SoundPort() = default;
    virtual std::optional<SoundData> decode(std::span<const uint8_t> file) = 0;
    /// From now on the device asks for left and right samples in turn, from a thread of its own. False when there is no
    /// device: then the frame loop lets time pass instead, and all is as if somebody heard it.
    virtual bool start(std::function<void(std::span<float>)> fill) = 0;
    static constexpr int rate = 44100;
};

/// A film, picture after picture.
struct FilmReader {
    virtual ~FilmReader() = default;
    int width = 0, height = 0;                                   ///< pixels
    float length = 0, rate = 30;                                 ///< seconds; pictures a second
    /// Puts what is seen at this time into `rgba`, the bottom row first. False where it is the picture of the last call.
    virtual bool show(float time, std::span<uint8_t> rgba) = 0;
    /// All that is heard with it; nothing for a silent film.
    virtual std::optional<SoundData> sound() = 0;
};
struct FilmPort {
    virtual ~FilmPort() = default;
    /// Null for what is no film. The file must live as long as the reader.
    virtual std::unique_ptr<FilmReader> open(std::span<const uint8_t> file) = 0;
};

struct WindowPort {
    virtual ~WindowPort() = default;
    virtual std::vector<InputEvent> poll() = 0;
    virtual vec2 size() const = 0;                               ///< pixels
    virtual float dpi() const = 0;
    virtual void setFullScreen(bool) = 0;
    virtual void show() = 0;                                     ///< the painter's finished picture
    virtual void rumble(float strength, float seconds) = 0;
    virtual void copyText(const std::string&) = 0;               ///< for other programs to paste
};

/// The debug GUI: made anew in every frame, between begin and end. Pixels count from the upper left. A widget without
/// a size takes the next place in the present row, column or scroll.
struct GuiPort {
    struct Style {
        Colour colour{1, 1, 1, 1};
        float size = 14;                                         ///< pixels
    };
    virtual ~GuiPort() = default;
    virtual void begin(vec2 screen, float delta, const std::vector<InputEvent>&) = 0;
    virtual void label(Area, const std::string& text, const Style&) = 0;
    virtual bool button(Area, const std::string& text) = 0;      ///< true in the frame it was pressed
    virtual bool textArea(Area, std::string& text) = 0;          ///< true when it was edited
    virtual void line(vec2 from, vec2 to, Colour) = 0;
    virtual void openRow() = 0;
    virtual void closeRow() = 0;
    virtual void openColumn() = 0;
    virtual void closeColumn() = 0;
    virtual void openScroll(Area) = 0;
    virtual void closeScroll() = 0;
    virtual void space(float pixels) = 0;
    virtual bool wantsInput() const = 0;                         ///< a finger or key is busy here, not in the game
    virtual void end() = 0;                                      ///< draws it over the painter's picture
};

/// `engine/backends/backends.h` opens them. Headless, all are null.
struct Backends {
    std::unique_ptr<Painter> painter;
    std::unique_ptr<WindowPort> window;
    std::unique_ptr<GuiPort> gui;
    std::unique_ptr<GlyphSource> glyphs;
    std::unique_ptr<SoundPort> sound;
    std::unique_ptr<FilmPort> films;
};

}  // namespace engine
