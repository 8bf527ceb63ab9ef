/*
 * Packs pictures into one 32-bit word a pixel and paints them from these words in given colours.
 * The shares come in through layersOf or, for emblems, from the opacity of masks; both classes
 * write their words to bytes and check sizes when they read them back. Painting ends in paintOver,
 * which lays the layers on a ground from the lowest up, and the result goes into a picture whole
 * or in blocks. Kits fold two squares onto the same words, so their code first finds out to which
 * of them a row belongs.
 */
#include "presentation/looks/channels.h"

#include <cmath>

#include "serialization/binary.h"

using namespace engine;
using Texture2D = ResManger::Texture;

namespace {

// Eight layers of four bits fill the word exactly, so neither number can grow without a wider
// word. Sides of up to 4096 give at most 16777216 pixels, which an int still holds.
constexpr int bits = 4, full = 15, mostLayers = 8, largest = 4096;

int shareIn(uint32_t word, int layer) { return int(word >> (bits * layer) & full); }

/// The layers `from` to `to` of a pixel, over what lies below. A colour that nobody has named is white.
Colour paintOver(Colour below, uint32_t word, int from, int to, std::span<const Colour> colours) {
    // The order counts, as a higher layer hides part of what the lower ones made. A share of 5
    // goes a third of the way to its colour; 15 takes the colour itself, without a blend.
    for (int layer = from; layer < to; ++layer)
        if (const int share = shareIn(word, layer)) {
            const Colour colour = size_t(layer) < colours.size() ? colours[size_t(layer)] : Colour::white();
            below = share == full ? colour : lerp(below, colour, float(share) / full);
        }
    return below;
}

/// The pixels of a picture in blocks, so that little memory is needed.
template <class ColourAt> void paintBlocks(const Texture2D& into, int width, int height, int blockWide, int blockHigh, ColourAt&& colourAt) {
    std::vector<Colour> block;
    for (int top = 0; top < height; top += blockHigh)
        for (int left = 0; left < width; left += blockWide) {
            // The last blocks are cut to what is left: 100 pixels in blocks of 64 give one of 64
            // and one of 36. Block sides must be above zero, or the loops would not move on.
            const int wide = std::min(blockWide, width - left), high = std::min(blockHigh, height - top);
            block.clear();
            for (int y = top; y < top + high; ++y)
                for (int x = left; x < left + wide; ++x) block.push_back(colourAt(x, y));
            into->setBlock(left, top, wide, high, block);
        }
}

std::vector<uint32_t> readWords(Reader& in, size_t count) {
    std::vector<uint32_t> words;
    // Room for the words is made only once the reader has handed over their bytes. A reader that
    // has failed, here or at an earlier number, ends in the throw below.
    if (const uint8_t* const from = in.take(count * sizeof(uint32_t))) {
        words.resize(count);
        std::memcpy(words.data(), from, count * sizeof(uint32_t));
    }
    if (!in.ok()) throw std::runtime_error(in.error());
    return words;
}
// Has to run before sides from a file are multiplied as size_t, where a negative one would turn
// into a huge count.
void checkSize(int width, int height) {
    if (width < 1 || height < 1 || width > largest || height > largest)
        throw std::runtime_error(formatText("a picture of {0} by {1} pixels", width, height));
}
Bytes bytesOf(const Writer& out) { return {out.bytes().begin(), out.bytes().end()}; }

}  // namespace

// Each layer covers what is below: the highest has its whole share, a lower one what that leaves of it.
uint32_t layersOf(std::span<const float> shares) {
    uint32_t word = 0;
    float open = 1;
    // Works from the top down, since a share is stored relative to what the layers above leave
    // open. Shares of 0.5, 0.3 and 0.2 give 3 for the highest (0.2 of 15), then 6 (0.3 of the open
    // 0.8) and 15 (all of the remaining 0.5), so the word is 0x36F. Once nothing is open, lower
    // layers get 0, which also avoids dividing by zero.
    for (size_t layer = shares.size(); layer-- > 0;) {
        const float share = open > 0 ? clamp01(shares[layer] / open) : 0;
        word |= uint32_t(std::lround(share * full)) << (bits * layer);
        open -= shares[layer];
    }
    return word;
}

// ---- emblems ----

XTexture2D::XTexture2D(int width, int height, const std::vector<Texture>& texture2ds)
    : mWidth(width), mHeight(height), layers(int(texture2ds.size())), channels(size_t(width) * size_t(height)) {
    if (layers > mostLayers) throw std::runtime_error(formatText("{0} layers, where 8 have room", layers));
    for (int layer = 0; layer < layers; ++layer) {
        // Masks are brought to the size of the words first, so that index i means the same pixel
        // in both, counted row by row.
        const Texture mask = Texture2DExtension::resizeBilinear(texture2ds[size_t(layer)], width, height);
        for (size_t i = 0; i < channels.size(); ++i) setChannel(i, layer, mask->pixel(int(i) % width, int(i) / width));
    }
}

void XTexture2D::setChannel(size_t index, int channel, Colour color) {
    // Rounding up keeps faint pixels: an opacity of 0.01 still becomes 1, and 0.5 becomes 8.
    // Adding works because the four bits are still zero; a second call for the same layer could
    // carry into the next one.
    if (color.a > 0) channels[index] += uint32_t(std::ceil(color.a * full)) << (bits * channel);
}

XTexture2D::XTexture2D(std::span<const uint8_t> bytes) {
    Reader in(bytes);
    layers = in.number<int32_t>(), mWidth = in.number<int32_t>(), mHeight = in.number<int32_t>();
    // Painting relies on this limit: a ninth layer would need a shift by 32 bits, which is
    // undefined for this word.
    if (layers < 0 || layers > mostLayers) throw std::runtime_error(formatText("{0} layers", layers));
    checkSize(mWidth, mHeight);
    channels = readWords(in, size_t(mWidth) * size_t(mHeight));
}

Bytes XTexture2D::toBytes() const {
    Writer out;
    // The order must stay that of the constructor that reads bytes: layers, width, height, then
    // the words.
    for (const int number : {layers, mWidth, mHeight}) out.number<int32_t>(number);
    out.add(channels.data(), channels.size() * sizeof(uint32_t));
    return bytesOf(out);
}

std::vector<Colour>& XTexture2D::parse(std::span<const Colour> colors, std::vector<Colour>& texPiexls) const {
    texPiexls.resize(channels.size());
    for (size_t i = 0; i < channels.size(); ++i) texPiexls[i] = paintOver(Colour::white(), channels[i], 0, layers, colors).withAlpha(1);
    return texPiexls;
}
void XTexture2D::parse(const Texture& ret, std::span<const Colour> colors) const {
    std::vector<Colour> pixels;
    ret->setBlock(0, 0, mWidth, mHeight, parse(colors, pixels));
}
Texture2D XTexture2D::parse(std::span<const Colour> colors) const {
    const Texture made = newPicture(mWidth, mHeight, "XTexture2D");
    parse(made, colors);
    // Compressing has to come before the pixels are given away by apply.
    made->compress();
    made->apply(true);
    return made;
}
void XTexture2D::parseWithA(const Texture& ret, std::span<const Colour> colors) const {
    // Blocks of 64 by 64 keep no more than 4096 colours in memory at a time. Compressing and
    // applying are left to the caller.
    paintBlocks(ret, mWidth, mHeight, 64, 64, [&](int x, int y) {
        return paintOver(Colour::clear(), channels[size_t(y) * size_t(mWidth) + size_t(x)], 0, layers, colors);
    });
}

// ---- kits ----

XCloth2D::XCloth2D(int width, int height) : mWidth(width), mHeight(height) {
    checkSize(width, height);
    // A row is found by its remainder after division by the width, so a third square would fall on
    // words that are already shared.
    if (height > 2 * width) throw std::runtime_error("a kit's pattern is at most twice as high as wide");
    channels.resize(size_t(width) * size_t(width));
}

XCloth2D::XCloth2D(std::span<const uint8_t> bytes) : mWidth(0), mHeight(0) {
    Reader in(bytes);
    const int width = in.number<int32_t>(), height = in.number<int32_t>();
    *this = XCloth2D(width, height);
    // The assignment above has checked the size and set the count, which is width times width
    // whatever the height.
    channels = readWords(in, channels.size());
}

Bytes XCloth2D::toBytes() const {
    Writer out;
    for (const int number : {mWidth, mHeight}) out.number<int32_t>(number);
    out.add(channels.data(), channels.size() * sizeof(uint32_t));
    return bytesOf(out);
}

void XCloth2D::setLayers(int x, int y, std::span<const float> shares) {
    uint32_t& word = channels[wordAt(x, y)];
    constexpr uint32_t lower = (1u << (bits * lowerColours)) - 1;
    // Only the bits of the pixel's own square are replaced; the other square keeps its part of the
    // word. With a width of 512, row 600 shares its words with row 88 and uses the bits from 12
    // up. More than three shares below the middle would spill into those.
    word = y < mWidth ? (word & ~lower) | layersOf(shares) : (word & lower) | layersOf(shares) << (bits * lowerColours);
}

Colour XCloth2D::at(int x, int y, std::span<const Colour> colors) const {
    const bool isLower = y < mWidth;
    return paintOver(Colour::white(), channels[wordAt(x, y)], isLower ? 0 : lowerColours, isLower ? lowerColours : allColours, colors).withAlpha(1);
}

void XCloth2D::parse2(std::span<const Colour> colors, std::vector<Colour>& texPiexls, const Texture& ret) const {
    texPiexls.resize(size_t(mWidth) * size_t(mHeight));
    for (int y = 0; y < mHeight; ++y)
        for (int x = 0; x < mWidth; ++x) texPiexls[size_t(y) * size_t(mWidth) + size_t(x)] = at(x, y, colors);
    ret->setBlock(0, 0, mWidth, mHeight, texPiexls);
}
void XCloth2D::parse3(std::span<const Colour> colors, int blockWidth, int blockHeight, const Texture& ret) const {
    paintBlocks(ret, mWidth, mHeight, blockWidth, blockHeight, [&](int x, int y) { return at(x, y, colors); });
}

// Expects the array of an earlier full painting of the same size, because the other square is left
// as it is found there. Channels 0 to 2 repaint the rows below the width, higher ones the rows
// from there on; a pattern no higher than wide has none of these.
std::vector<Colour>& XCloth2D::parse(std::span<const Colour> colors, std::vector<Colour>& texPiexls, int changedChannel) const {
    texPiexls.resize(size_t(mWidth) * size_t(mHeight));
    const bool isLower = changedChannel < lowerColours;
    for (int y = isLower ? 0 : mWidth; y < (isLower ? std::min(mWidth, mHeight) : mHeight); ++y)
        for (int x = 0; x < mWidth; ++x) {
            Colour& pixel = texPiexls[size_t(y) * size_t(mWidth) + size_t(x)];
            pixel = at(x, y, colors).withAlpha(pixel.a);
        }
    return texPiexls;
}

Texture2D XCloth2D::parseWithoutCompressAndReadable(std::span<const Colour> colors) const {
    const Texture made = newPicture(mWidth, mHeight, "XCloth2D 72");
    parse3(colors, 64, 64, made);
    return made;
}
Texture2D XCloth2D::parseWithoutCompressAndReadable(std::span<const Colour> colors, std::vector<Colour>& texPiexls) const {
    const Texture made = newPicture(mWidth, mHeight, "XCloth2D 89");
    parse2(colors, texPiexls, made);
    return made;
}
Texture2D XCloth2D::parse(std::span<const Colour> colors) const {
    const Texture made = newPicture(mWidth, mHeight, "XCloth2D 53");
    parse3(colors, 64, 64, made);
    made->compress();
    made->apply(true);
    return made;
}
