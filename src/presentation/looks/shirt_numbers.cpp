/*
 * Reads the digits of a shirt font from their files and lays one or two of them out on a square
 * texture. A file becomes a DataPack of three Data pictures, and toBytes writes the same layout
 * back. XClothNumber2D puts a lone digit at the place its file names and a pair around the middle,
 * while XClothNumber2DNoGC reckons places of its own and keeps the finished textures. A digit that
 * cannot be read turns into an empty one, which the drawing skips.
 */
#include "presentation/looks/shirt_numbers.h"

#include <cmath>

#include "presentation/looks/last_used.h"
#include "serialization/binary.h"

using namespace engine;
using Texture2D = ResManger::Texture;
using Data = XClothNumber2D::Data;
using DataPack = XClothNumber2D::DataPack;

namespace {

constexpr int square = XClothNumber2D::TEXTURE_WIDTH, gap = 15;

std::optional<DataPack> loadDigit(int fontId, int digit) {
    // The file's name is font and digit with nothing between them: font 12 and digit 3 give "123".
    const std::optional<Bytes> file = ResManger::loadXClothNum(std::to_string(fontId) + std::to_string(digit));
    return file ? std::optional<DataPack>(std::in_place, *file) : std::nullopt;
}

Texture2D newSquare(const char* name) { return newPicture(square, square, name); }
void draw(const Texture2D& into, const Data& digit, int x) {
    if (!digit.isEmpty()) into->setBlock(x, digit.startY, digit.width, digit.height, digit.pixels);
}
Texture2D finished(const Texture2D& texture, bool compress, bool noLongerReadable) {
    if (compress) texture->compress();
    texture->apply(noLongerReadable);
    return texture;
}

}  // namespace

// ---- the files ----

Data::Data(std::span<const uint8_t> bytes) {
    constexpr size_t head = 4;
    if (bytes.size() < head) return;
    // Each byte of the head holds its number less one, so 1 to 256 fit. Width and height are thus
    // at least 1, and a digit of 10 by 20 needs 4 + 4 * 200 = 804 bytes. When pixels are missing,
    // the sizes stay set but isEmpty holds.
    startX = bytes[0] + 1, startY = bytes[1] + 1, width = bytes[2] + 1, height = bytes[3] + 1;
    const size_t count = size_t(width) * size_t(height);
    if (bytes.size() < head + 4 * count) {
        XLogger::LogErrorFormat("a digit's picture is {0} wide and has too few pixels", width);
        return;
    }
    pixels.reserve(count);
    for (const uint8_t* p = &bytes[head]; pixels.size() < count; p += 4)
        pixels.push_back({float(p[0]) / 255, float(p[1]) / 255, float(p[2]) / 255, float(p[3]) / 255});
}

Bytes Data::toBytes() const {
    if (pixels.empty()) return {};
    Bytes bytes;
    // The numbers must lie between 1 and 256 to survive the way through one byte. Channels are
    // rounded rather than cut, so that a file read and written again keeps its values.
    for (const int number : {startX, startY, width, height}) bytes.push_back(uint8_t(number - 1));
    for (const Colour& pixel : pixels)
        for (const float channel : {pixel.r, pixel.g, pixel.b, pixel.a}) bytes.push_back(uint8_t(std::lrint(clamp01(channel) * 255)));
    return bytes;
}

DataPack::DataPack(std::span<const uint8_t> bytes) {
    Reader in(bytes);
    // Two lengths lead the file, and a negative one counts as 0. The third picture has no length:
    // it takes whatever is left, so it must be read last.
    const size_t colour = size_t(std::max(in.number<int32_t>(), 0)), mix = size_t(std::max(in.number<int32_t>(), 0));
    const auto next = [&](size_t length) {
        const uint8_t* const from = in.take(length);
        return from ? Data({from, length}) : Data();
    };
    colorMap = next(colour), mixMap = next(mix), normalMap = next(in.left());
}

Bytes DataPack::toBytes() const {
    const Bytes colour = colorMap.toBytes(), mix = mixMap.toBytes(), normal = normalMap.toBytes();
    Writer out;
    out.number<int32_t>(int32_t(colour.size()));
    out.number<int32_t>(int32_t(mix.size()));
    for (const Bytes& part : {colour, mix, normal}) out.add(part.data(), part.size());
    return {out.bytes().begin(), out.bytes().end()};
}

// ---- a number by itself ----

Texture2D Data::getTexture2D(bool compress, bool noLongerReadable) const {
    if (isEmpty()) return {};
    const Texture made = newSquare("XClothNumber2D 110");
    draw(made, *this, startX);
    return finished(made, compress, noLongerReadable);
}

Texture2D Data::getTexture2DWith(const Data& right, bool compress, bool noLongerReadable) const {
    if (isEmpty() || right.isEmpty()) return (isEmpty() ? right : *this).getTexture2D(compress, noLongerReadable);
    const Texture made = newSquare("XClothNumber2D 249");
    // Widths of 60 and 80 with the gap make 155, so the pair starts at 128 - 77 = 51 and the right
    // digit at 51 + 60 + 15 = 126.
    const int x = square / 2 - (width + right.width + gap) / 2;
    draw(made, *this, x);
    draw(made, right, x + width + gap);
    return finished(made, compress, noLongerReadable);
}

XClothNumber2D::XClothNumber2D(int fontId, int number) {
    // 7 gives only a left digit; 123 gives 2 on the left and 3 on the right.
    leftNumber = loadDigit(fontId, number < 10 ? number : number / 10 % 10);
    if (number >= 10) rightNumber = loadDigit(fontId, number % 10);
    if (!leftNumber && !rightNumber) XLogger::LogErrorFormat("找不到 fontId = {0} number = {1}的数字资源", fontId, number);
}

Texture2D XClothNumber2D::layer(Data DataPack::*which, bool compress, bool noLongerReadable) const {
    if (leftNumber && rightNumber) return ((*leftNumber).*which).getTexture2DWith((*rightNumber).*which, compress, noLongerReadable);
    // When one digit of two has no file, the other is shown as if it were alone.
    const std::optional<DataPack>& only = leftNumber ? leftNumber : rightNumber;
    return only ? ((*only).*which).getTexture2D(compress, noLongerReadable) : engine::Texture::white();
}

// ---- the numbers that the showroom shows ----

static XClothNumber2DNoGC makeNumber(int fontId, int number) {
    const XClothNumber2D digits(fontId, number);
    const DataPack left = digits.leftNumber.value_or(DataPack()), right = digits.rightNumber.value_or(DataPack());
    // A single digit stands in the middle. Two stand apart, unless that takes more room than there is.
    const int wide = left.colorMap.width + right.colorMap.width, apart = std::clamp(square - wide, 0, gap);
    // Colour widths of 60 and 80 start at 51, with 15 between them. Widths that sum to 250 leave 6
    // between them and start at 0.
    const int start = std::max(square / 2 - ((apart + wide) >> 1), 0);
    const auto lay = [&](Data DataPack::*which, const char* name, bool compress) {
        const Texture2D made = newSquare(name);
        draw(made, left.*which, number < 10 ? square / 2 - (left.*which).width / 2 : start);
        // The right digit's place comes from the colour picture in all three layers, so that shine
        // and relief lie under the same digit.
        draw(made, right.*which, start + left.colorMap.width + apart);
        return finished(made, compress, true);
    };
    return {lay(&DataPack::colorMap, "shirt number", true), lay(&DataPack::mixMap, "shirt number's shine", true),
            lay(&DataPack::normalMap, "shirt number's relief", false)};
}

XClothNumber2DNoGC XClothNumber2DNoGC::Get(int fontId, int number) {
    // Never deleted, so no destructor gives textures back while the program shuts down. A third
    // number pushes out the one unused for longest, but its textures live on while a material
    // holds them.
    static auto& caches = *new LastUsed<std::pair<int, int>, XClothNumber2DNoGC>;
    return caches.get({fontId, number}, [&] { return makeNumber(fontId, number); });
}
