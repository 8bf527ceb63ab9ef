/*
 * Builds and changes pictures pixel by pixel on the processor. Whole pictures are mostly made by
 * fill, which asks a small function for the colour of each place; blended pasting goes through the
 * paste helpers, which take the way of blending as a parameter. New pictures come from newPicture,
 * which ties their listing in the resource manager to the pointer that is handed out. Some
 * functions give back the very picture they were given when there is nothing to do, so whoever
 * writes into such a result also changes the source.
 */
#include "presentation/looks/pixels.h"

#include <cmath>

using namespace engine;
using Texture2D = ResManger::Texture;                  // a shared one; the class itself is engine::Texture

namespace {

// The pointer handed out does not delete the texture itself. Its deleter holds the counted one and
// has the manager unload it when the last copy goes, so each refTexture is matched by one
// unloadTexture.
Texture2D newPicture(int width, int height, PixelFormat format, std::string name) {
    const Texture2D counted = ResManger::newT2d(width, height, format, false);
    counted->name = std::move(name);
    ResManger::refTexture(counted);
    return std::shared_ptr<Texture>(counted.get(), [counted](Texture*) { ResManger::unloadTexture(counted); });
}
Texture2D newLike(const Texture2D& src, int width, int height) { return newPicture(width, height, src->format(), src->name); }

/// Fills a picture by what each of its places shows.
template <class ColourAt> const Texture2D& fill(const Texture2D& into, ColourAt&& colourAt) {
    // A row is worked out in full before it is written. setColor may therefore read and write the
    // same picture, since each place needs only its own old colour; mirroring in place would read
    // rows that are already overwritten.
    std::vector<Colour> row(static_cast<size_t>(into->width()));
    for (int y = 0; y < into->height(); ++y) {
        for (int x = 0; x < into->width(); ++x) row[static_cast<size_t>(x)] = colourAt(x, y);
        into->setBlock(0, y, into->width(), 1, row);
    }
    return into;
}

constexpr Colour withAlpha(Colour over, Colour under) { return over * over.a + under * (1 - over.a); }
constexpr Colour opaque(Colour over, Colour under) { return withAlpha(over, under).withAlpha(1); }
// pinLight picks each channel, then the alpha of the upper colour decides how much of that shows.
// At full alpha, 0.8 over 0.3 gives max(0.6, 0.3) = 0.6, and 0.2 over 0.9 gives min(0.4, 0.9) =
// 0.4.
constexpr Colour pinLighted(Colour over, Colour under) {
    const Colour lit{pinLight(over.r, under.r), pinLight(over.g, under.g), pinLight(over.b, under.b), over.a};
    return opaque(lit, under);
}

using Blended = Colour (*)(Colour over, Colour under);
void paste(const Texture2D& src, int x, int y, Colour over, bool srcIsEmpty, Blended blend) {
    // On an empty ground even transparent pixels are written. Otherwise they are passed over,
    // because opaque and pinLighted would set the alpha of that place to 1 although nothing was
    // painted there.
    if (srcIsEmpty) src->setPixel(x, y, over);
    else if (over.a > 0) src->setPixel(x, y, blend(over, src->pixel(x, y)));
}

const Texture2D& paste(const Texture2D& src, const Texture2D& child, int centreX, int centreY, bool srcIsEmpty, Blended blend) {
    // Halves are cut to whole numbers: a child 5 wide has a halfWide of 2 and fills four columns,
    // from centreX - 2 to centreX + 1.
    const int halfWide = child->width() / 2, halfHigh = child->height() / 2;
    for (int y = 0; y < 2 * halfHigh; ++y)
        for (int x = 0; x < 2 * halfWide; ++x)
            paste(src, centreX - halfWide + x, centreY - halfHigh + y, child->pixel(x, y), srcIsEmpty, blend);
    return src;
}

// Rounds up, so that a small piece does not vanish: 3 pixels at 0.25 make 0.75, which becomes 1.
int scaled(int size, float scale) { return toInt(std::ceil(static_cast<float>(size) * scale)); }

}  // namespace

ResManger::Texture newPicture(int width, int height, std::string name) {
    return newPicture(width, height, PixelFormat::rgba, std::move(name));
}

// ---- in place ----

const Texture2D& Texture2DExtension::clean(const Texture& src) {
    std::ranges::fill(src->bytes(), uint8_t{0});
    return src;
}

const Texture2D& Texture2DExtension::cleanBorder(const Texture& src) {
    const int wide = src->width(), high = src->height();
    // One strip serves both rows and columns, so it is as long as the longer side.
    const std::vector<Colour> nothing(static_cast<size_t>(std::max(wide, high)), Colour::clear());
    for (const int y : {0, high - 1}) src->setBlock(0, y, wide, 1, nothing);
    for (const int x : {0, wide - 1}) src->setBlock(x, 0, 1, high, nothing);
    return src;
}

const Texture2D& Texture2DExtension::setColor(const Texture& src, Colour colour) {
    // Multiplying by white changes nothing, so the pass over all pixels is spared.
    return colour == Colour::white() ? src : fill(src, [&](int x, int y) { return src->pixel(x, y) * colour; });
}
const Texture2D& Texture2DExtension::setColor2(const Texture& src, Colour colour) {
    return fill(src, [&](int, int) { return colour; });
}

// ---- new pictures ----

Texture2D Texture2DExtension::copy(const Texture& src, bool mipmap) {
    const Texture made = newLike(src, src->width(), src->height());
    made->mips = mipmap;
    return fill(made, [&](int x, int y) { return src->pixel(x, y); });
}

Texture2D Texture2DExtension::resize(const Texture& src, int sizeX, int sizeY) {
    if (sizeX == src->width() && sizeY == src->height()) return src;
    // Rounds the place in the source up. From 5 pixels to 2, place 0 reads pixel 0 and place 1
    // reads (1 * 5 + 1) / 2 = 3.
    const auto from = [](int at, int size, int whole) { return (at * whole + size - 1) / size; };
    return fill(newLike(src, sizeX, sizeY), [&](int x, int y) {
        return src->pixel(from(x, sizeX, src->width()), from(y, sizeY, src->height()));
    });
}

Texture2D Texture2DExtension::resizeBilinear(const Texture& src, int sizeX, int sizeY) {
    if (sizeX == src->width() && sizeY == src->height()) return src;
    return resizeBilinear(src, src->format(), sizeX, sizeY, 0);
}
Texture2D Texture2DExtension::resizeBilinear(const Texture& src, PixelFormat format, int sizeX, int sizeY, int margin) {
    return fill(newPicture(sizeX, sizeY, format, src->name), [&](int x, int y) {
        // The margin hides the edge of the resized picture and does not squeeze the picture inside
        // it: with sizeX 8 and margin 1, column 1 still samples at 1/8. White under the zero alpha
        // keeps later filtering from drawing a dark rim.
        const bool isMargin = x < margin || y < margin || x >= sizeX - margin || y >= sizeY - margin;
        return isMargin ? Colour::white().withAlpha(0)
                        : src->sample(static_cast<float>(x) / static_cast<float>(sizeX), static_cast<float>(y) / static_cast<float>(sizeY));
    });
}

Texture2D Texture2DExtension::scale(const Texture& src, float scale) {
    return resize(src, scaled(src->width(), scale), scaled(src->height(), scale));
}
Texture2D Texture2DExtension::scaleBilinear(const Texture& src, float scale) {
    return resizeBilinear(src, scaled(src->width(), scale), scaled(src->height(), scale));
}

Texture2D Texture2DExtension::roate(const Texture& src, int angle) {
    const int wide = src->width(), high = src->height();
    // As y counts upward, 90 turns counterclockwise: the lower left pixel lands at the lower
    // right. With 270 it lands at the upper left. Both swap width and height. Any other angle, 0
    // included, gives back src itself.
    switch (angle) {
        case 90: return fill(newLike(src, high, wide), [&](int x, int y) { return src->pixel(y, high - 1 - x); });
        case 180: return fill(newLike(src, wide, high), [&](int x, int y) { return src->pixel(wide - 1 - x, high - 1 - y); });
        case 270: return fill(newLike(src, high, wide), [&](int x, int y) { return src->pixel(wide - 1 - y, x); });
        default: return src;
    }
}

Texture2D Texture2DExtension::mirror(const Texture& src, bool isUpDown) {
    const int wide = src->width(), high = src->height();
    return fill(newLike(src, wide, high), [&](int x, int y) {
        return isUpDown ? src->pixel(x, high - 1 - y) : src->pixel(wide - 1 - x, y);
    });
}

Texture2D Texture2DExtension::merge(const std::vector<Texture>& textures) {
    int wide = 0, high = 0, widest = 0, highest = 0;
    for (const Texture& one : textures) {
        wide += one->width(), high += one->height();
        widest = std::max(widest, one->width()), highest = std::max(highest, one->height());
    }
    if (wide == 0) return {};
    // Compares wide / highest with high / widest, multiplied out, in 64 bits so that the products
    // do not overflow. Two pieces of 100 by 20 give 200 * 100 against 40 * 20, so they are stacked
    // to 100 by 40. A tie, as with two equal squares, is stacked too.
    const bool isRow = int64_t(wide) * widest < int64_t(high) * highest;
    const Texture made = newPicture(isRow ? wide : widest, isRow ? highest : high, "merged");
    int at = 0;
    for (const Texture& one : textures) {
        made->setBlock(isRow ? at : 0, isRow ? 0 : at, one->width(), one->height(), one->pixels());
        at += isRow ? one->width() : one->height();
    }
    return made;
}

// ---- pasting ----

const Texture2D& Texture2DExtension::combine(const Texture& src, const Texture& child, int centerPosX, int centerPosY, bool srcIsEmpty) {
    return paste(src, child, centerPosX, centerPosY, srcIsEmpty, opaque);
}
const Texture2D& Texture2DExtension::combinewithA(const Texture& src, const Texture& child, int centerPosX, int centerPosY, bool srcIsEmpty) {
    return paste(src, child, centerPosX, centerPosY, srcIsEmpty, withAlpha);
}
const Texture2D& Texture2DExtension::combine_pin_light(const Texture& src, const Texture& child, int centerPosX, int centerPosY, bool srcIsEmpty) {
    return paste(src, child, centerPosX, centerPosY, srcIsEmpty, pinLighted);
}

const Texture2D& Texture2DExtension::combinewithAWithScale(const Texture& src, const Texture& child, int centerPosX, int centerPosY, float scale, bool srcIsEmpty) {
    const int halfWide = scaled(child->width(), scale) / 2, halfHigh = scaled(child->height(), scale) / 2;
    // Sampling divides by the size before rounding, so the child keeps its exact scale: 5 wide at
    // 1.5 covers 8 columns, and the last samples at 7 / 7.5, about 0.93.
    const float wide = static_cast<float>(child->width()) * scale, high = static_cast<float>(child->height()) * scale;
    for (int y = centerPosY - halfHigh; y < std::min(src->height(), centerPosY + halfHigh); ++y)
        for (int x = centerPosX - halfWide; x < std::min(src->width(), centerPosX + halfWide); ++x)
            paste(src, x, y, child->sample(static_cast<float>(x - centerPosX + halfWide) / wide, static_cast<float>(y - centerPosY + halfHigh) / high),
                  srcIsEmpty, withAlpha);
    return src;
}

const Texture2D& Texture2DExtension::combine(const Texture& src, const Texture& child, int centerPosX, int centerPosY, int width, int height) {
    const int wide = std::min(child->width(), width), high = std::min(child->height(), height);
    // Goes one pixel further when half the size is odd. Around centre 50, size 8 starts at 46, and
    // size 10 at 50 - 5 - 1 = 44. It does not go below 0.
    const auto start = [](int centre, int size) { return std::max(0, centre - size / 2 - size / 2 % 2); };
    // A child larger than the size asked for loses as much on either side: 20 wide with a width of
    // 10 is read from column 5. Nothing is blended, so its alpha is copied too.
    src->setBlock(start(centerPosX, width), start(centerPosY, height), wide, high,
                  child->block(std::max(0, child->width() - width) / 2, std::max(0, child->height() - height) / 2, wide, high));
    return src;
}

Texture2D Texture2DExtension::CombineWithScaleandOffset(const Texture& src, const Texture& child, int xOffset, int yOffset, float scale) {
    const Texture made = copy(src, src->mips);
    return combinewithAWithScale(made, child, made->width() / 2 + xOffset, made->height() / 2 + yOffset, scale, true);
}
