#pragma once
// Textures, targets that cameras draw into, and sprites.
//
// The pixels live in memory and go to the card when the texture is first drawn, so all of this works without a screen.
// Row 0 is the bottom one. Colours are used as authored, without linear conversion.
#include <span>

#include "engine/assets.h"
#include "engine/images.h"
#include "engine/on_card.h"
#include "math/floats.h"
#include "serialization/values.h"

namespace engine {

ENUM(Wrap, repeat, clamp, mirror)                                // what lies beyond the edges
ENUM(Filter, point, bilinear, trilinear)                         // how pixels are mixed; trilinear: between mips too
ENUM(PixelFormat, rgba, alpha)                                   // alpha: one byte a pixel, white of that opacity

/// In pixels, or in shares of something; from the lower left.
struct Area {
    float x = 0, y = 0, width = 1, height = 1;
    constexpr bool operator==(const Area&) const = default;
};

}  // namespace engine
RAW_TYPE(engine::Area, float, "x y width height")
namespace engine {

class Texture {
  public:
    /// Transparent black.
    Texture(int width, int height, PixelFormat format = PixelFormat::rgba, bool mips = false);
    Texture(Picture, bool mips = true);
    /// The bytes of a picture file, decoded at first use. A broken one is named in the log and shows a checkerboard.
    static Asset<Texture> encoded(std::string name, std::string file, bool mips = true);
    virtual ~Texture() = default;

    std::string name;
    Wrap wrap = Wrap::repeat;
    Filter filter = Filter::trilinear;
    bool mips = false;                                           ///< smaller copies for the distance
    int sharpness = 1;                                           ///< samples along a slanted surface, up to 16

    int width() const { return settle(), wide; }
    int height() const { return settle(), high; }
    PixelFormat format() const { return kind; }

    Colour pixel(int x, int y) const;                            ///< beyond the edges as `wrap` says
    void setPixel(int x, int y, Colour);                         ///< beyond the edges nothing happens
    std::vector<Colour> pixels() const { return block(0, 0, width(), height()); }
    std::vector<Colour> block(int x, int y, int width, int height) const;
    void setBlock(int x, int y, int width, int height, std::span<const Colour>);
    Colour sample(float u, float v) const;                       ///< bilinear; 0..1 spans the picture
    /// Hands what was set to the painter. With `dropPixels` the memory is freed once the card has them: from then on
    /// reading logs an error and gives transparent black.
    void apply(bool dropPixels = false);
    void compress() {}                                           ///< kept for callers; textures stay as they are
    std::string png() const;

    /// The raw bytes, for the painter and for whoever fills a picture at once; call apply() after writing.
    std::span<uint8_t> bytes() { return settle(), data; }
    std::span<const uint8_t> bytes() const { return settle(), data; }
    void uploaded() const;                                       ///< the painter has its copy
    OnCard card;

    static Asset<Texture> white();
    static Asset<Texture> black();

  protected:
    Texture() = default;
    mutable int wide = 0, high = 0;
    mutable bool dropped = false;                                ///< the pixels are on the card only

  private:
    void settle() const;                                         ///< decodes, if that is still to be done
    bool readable() const;
    void read(int x, int y, Colour&) const;

    PixelFormat kind = PixelFormat::rgba;
    mutable std::vector<uint8_t> data;
    mutable std::optional<std::string> file;                     ///< not decoded yet
    bool dropWhenUploaded = false;
};

/// Puts all textures into one of at most `size` pixels square, and says where each one lies there (0..1). They shrink
/// together until they fit.
struct Packed {
    Asset<Texture> texture;
    std::vector<Area> places;
};
Packed pack(const std::vector<Asset<Texture>>&, int size = 2048, int gap = 2);

template <> struct AssetKind<Texture> {
    static constexpr const char* extensions[] = {".png", ".jpg"};
    static std::shared_ptr<Texture> read(std::span<const uint8_t> bytes, const std::string& path) {
        return Texture::encoded(path, {bytes.begin(), bytes.end()});
    }
    static std::shared_ptr<Texture> standIn() { return Texture::white(); }
};

/// A texture that cameras draw into. Its pixels live on the card only: the painter reads them.
class Target : public Texture {
  public:
    Target(int width, int height, bool depth, int samples);
    const bool depth;
    const int samples;
};

/// From a pool, to which it returns when its last holder lets go. What it shows at first is not defined.
Asset<Target> takeTarget(int width, int height, bool depth = true, int samples = 1);

/// A part of a texture to show flat. Files `NAME.sprite` hold its fields; a picture file by itself is a sprite too.
struct Sprite {
    std::string name;
    Asset<Texture> texture;
    Area area{0, 0, 0, 0};                                       ///< in pixels of the texture; without a size: all of it
    vec4 border;                                                 ///< left, bottom, right, top; pixels, never stretched
    vec2 pivot{0.5f, 0.5f};
    float pixelsPerUnit = 100;
    FIELDS(Sprite, name, texture, area, border, pivot, pixelsPerUnit)

    Area part() const;                                           ///< the area, always with its size
    Area uv() const;                                             ///< the same in shares of the texture
};

}  // namespace engine
