#pragma once
// Composes pictures on the processor: emblems, shirt numbers and shirt names are put together from small pieces.
//
// Pixels count from the lower left, shares of a picture from 0 to 1. What changes a picture leaves it to the caller to
// `apply` it. New pictures have no smaller copies for the distance, unless somebody switches them on.
#include "resources/manager.h"

/// A new picture, transparent, that the resource manager lists for as long as somebody holds it.
ResManger::Texture newPicture(int width, int height, std::string name);

struct Texture2DExtension {
    using Texture = ResManger::Texture;

    // ---- in place; the picture comes back ----

    static const Texture& clean(const Texture&);                         ///< all of it transparent
    /// The outermost pixels transparent, so that nothing is smeared beyond the edges.
    static const Texture& cleanBorder(const Texture&);
    static const Texture& setColor(const Texture&, Colour);              ///< multiplies
    static const Texture& setColor2(const Texture&, Colour);             ///< fills

    // ---- new pictures; the same one where nothing would change ----

    static Texture copy(const Texture&, bool mipmap);
    static Texture resize(const Texture&, int sizeX, int sizeY);         ///< the nearest pixels
    static Texture resizeBilinear(const Texture&, int sizeX, int sizeY);
    /// So many pixels along the edges become transparent white.
    static Texture resizeBilinear(const Texture&, engine::PixelFormat, int sizeX, int sizeY, int margin);
    static Texture scale(const Texture&, float scale);
    static Texture scaleBilinear(const Texture&, float scale);
    static Texture roate(const Texture&, int angle);                     ///< by 90, 180 or 270 degrees
    static Texture mirror(const Texture&, bool isUpDown);
    /// Side by side or stacked, whichever is closer to a square. Null when there is nothing in them.
    static Texture merge(const std::vector<Texture>&);

    // ---- a child pasted with its middle on a point. Of an odd width or height, the last column or row is lost.
    //      `srcIsEmpty`: there is nothing to blend with, so the child's pixels are copied. ----

    static const Texture& combine(const Texture& src, const Texture& child, int centerPosX, int centerPosY, bool srcIsEmpty);  ///< opaque
    static const Texture& combinewithA(const Texture& src, const Texture& child, int centerPosX, int centerPosY, bool srcIsEmpty);
    /// As light shines through glass: dark on dark stays, light on light too. For stubble on skin.
    static const Texture& combine_pin_light(const Texture& src, const Texture& child, int centerPosX, int centerPosY, bool srcIsEmpty);
    static const Texture& combinewithAWithScale(const Texture& src, const Texture& child, int centerPosX, int centerPosY, float scale, bool srcIsEmpty);
    /// Copies the middle of the child, up to this size.
    static const Texture& combine(const Texture& src, const Texture& child, int centerPosX, int centerPosY, int width, int height);
    /// A copy with the scaled child over its middle, moved by so many pixels.
    static Texture CombineWithScaleandOffset(const Texture& src, const Texture& child, int xOffset, int yOffset, float scale);
};

/// One channel of the pin-light blend.
constexpr float pinLight(float over, float under) {
    return over > 0.5f ? std::max(2 * (over - 0.5f), under) : std::min(2 * over, under);
}
