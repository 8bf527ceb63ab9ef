/*
 * Keeps pictures as bytes in memory, decodes them when their size or pixels are first asked for,
 * and packs several into one. pixel(), block(), sample() and setBlock() go through readable(),
 * which decodes through settle() and refuses once the memory copy is given up. Writes change
 * memory alone: apply() then tells the card, and the painter answers with uploaded(). Targets hold
 * no bytes here and come from a pool.
 */
#include "engine/texture.h"

#include "core/log.h"

namespace engine {
namespace {

int size(PixelFormat format) { return format == PixelFormat::alpha ? 1 : 4; }

/// The pixel that shows at a place beyond the edges too.
int wrapped(int at, int count, Wrap wrap) {
    if (wrap == Wrap::clamp) return std::clamp(at, 0, count - 1);
    const int period = wrap == Wrap::mirror ? 2 * count : count;
    // The second % brings negative places into range, as % keeps the sign. Mirrored with 4 pixels
    // the period is 8: place -1 gives 7 and so pixel 0, place 5 gives pixel 2.
    const int inside = (at % period + period) % period;
    return inside < count ? inside : period - 1 - inside;
}

/// Plainly a stand-in, and no eyesore.
Picture checkerboard() {
    Picture picture{8, 8, std::vector<uint8_t>(8 * 8 * 4, 255)};
    for (int i = 0; i < 64; ++i)
        if ((i / 8 + i) % 2) picture.pixels[i * 4] = picture.pixels[i * 4 + 1] = picture.pixels[i * 4 + 2] = 150;
    return picture;
}

Asset<Texture> plain(const char* name, Colour colour) {
    Asset<Texture> texture = makeAsset<Texture>(1, 1);
    texture->name = name;
    texture->setPixel(0, 0, colour);
    return texture;
}

}  // namespace

Texture::Texture(int width, int height, PixelFormat format, bool mips)
    : mips(mips), wide(std::max(width, 1)), high(std::max(height, 1)), kind(format),
      data(size_t(wide) * high * size(format)) {}

Texture::Texture(Picture picture, bool mips)
    : mips(mips), wide(picture.width), high(picture.height), data(std::move(picture.pixels)) {}

Asset<Texture> Texture::encoded(std::string name, std::string file, bool mips) {
    // make_shared cannot reach the protected constructor. wide and high stay 0 until settle() has
    // run, so sizes must be asked through width() and height().
    std::shared_ptr<Texture> texture(new Texture);
    texture->name = std::move(name);
    texture->file = std::move(file);
    texture->mips = mips;
    return texture;
}

void Texture::settle() const {
    if (!file) return;
    Picture picture;
    try {
        picture = decodePicture(*file);
    } catch (const BadPicture& bad) {
        XLogger::LogErrorFormat("{0}: {1}", name, bad.what());
        picture = checkerboard();
    }
    wide = picture.width, high = picture.height;
    data = std::move(picture.pixels);
    // Dropping the file marks the work as done: later calls return at once, and a broken picture
    // is logged a single time.
    file.reset();
}

bool Texture::readable() const {
    settle();
    if (dropped) XLogger::LogErrorFormat("{0}: its pixels lie on the card only and cannot be read here", name);
    return !dropped;
}

Colour Texture::pixel(int x, int y) const {
    Colour colour = Colour::clear();
    if (readable()) read(x, y, colour);
    return colour;
}

// Checks nothing itself: the caller must have passed readable(), or there may be no bytes to read.
void Texture::read(int x, int y, Colour& colour) const {
    const size_t at = size_t(wrapped(y, high, wrap)) * wide + wrapped(x, wide, wrap);
    if (kind == PixelFormat::alpha) {
        colour = {1, 1, 1, data[at] / 255.0f};
    } else {
        const uint8_t* p = &data[at * 4];
        colour = {p[0] / 255.0f, p[1] / 255.0f, p[2] / 255.0f, p[3] / 255.0f};
    }
}

void Texture::setPixel(int x, int y, Colour colour) { setBlock(x, y, 1, 1, {&colour, 1}); }

std::vector<Colour> Texture::block(int x, int y, int width, int height) const {
    // Negative sizes give an empty list, and without colours the loop below never divides by a
    // width of 0. Dropped pixels leave the list transparent black.
    std::vector<Colour> colours(size_t(std::max(width, 0)) * std::max(height, 0), Colour::clear());
    if (readable())
        for (size_t i = 0; i < colours.size(); ++i) read(x + int(i) % width, y + int(i) / width, colours[i]);
    return colours;
}

void Texture::setBlock(int x, int y, int width, int height, std::span<const Colour> colours) {
    if (!readable()) return;
    // Ends at the shorter of block and list. Places outside are skipped one by one, not wrapped,
    // so a block may hang over an edge.
    for (int i = 0; i < width * height && i < int(colours.size()); ++i) {
        const int column = x + i % width, row = y + i / width;
        if (column < 0 || row < 0 || column >= wide || row >= high) continue;
        const Colour& colour = colours[i];
        uint8_t* p = &data[(size_t(row) * wide + column) * size(kind)];
        if (kind == PixelFormat::alpha) *p = toByte(colour.a);
        else p[0] = toByte(colour.r), p[1] = toByte(colour.g), p[2] = toByte(colour.b), p[3] = toByte(colour.a);
    }
}

Colour Texture::sample(float u, float v) const {
    if (!readable()) return Colour::clear();
    // Pixel centres lie at halves, hence the 0.5. In a picture 4 wide, u = 0.5 gives x = 1.5: left
    // is 1, and pixels 1 and 2 mix evenly. At u = 0 left is -1, which read() resolves by `wrap`.
    const float x = u * wide - 0.5f, y = v * high - 0.5f, left = std::floor(x), low = std::floor(y);
    Colour corner[4];
    for (int i = 0; i < 4; ++i) read(toInt(left) + i % 2, toInt(low) + i / 2, corner[i]);
    return lerp(lerp(corner[0], corner[1], x - left), lerp(corner[2], corner[3], x - left), y - low);
}

void Texture::apply(bool dropPixels) {
    settle();
    dropWhenUploaded = dropPixels;
    card.changed();
}

void Texture::uploaded() const {
    if (!dropWhenUploaded) return;
    data = {};
    dropped = true;
}

std::string Texture::png() const {
    Picture picture{width(), height(), {}};
    picture.pixels.reserve(size_t{4} * picture.width * picture.height);
    for (const Colour& colour : pixels())
        for (const float channel : {colour.r, colour.g, colour.b, colour.a}) picture.pixels.push_back(toByte(channel));
    return encodePng(picture);
}

Asset<Texture> Texture::white() {
    static const Asset<Texture> texture = plain("white", Colour::white());
    return texture;
}
Asset<Texture> Texture::black() {
    static const Asset<Texture> texture = plain("black", Colour::black());
    return texture;
}

// Rows of falling height, each filled from the left. Simple, and close to the best for pictures of like sizes.
Packed pack(const std::vector<Asset<Texture>>& textures, int size, int gap) {
    Packed packed{{}, std::vector<Area>(textures.size())};
    std::vector<size_t> order;
    // Indices are sorted, not textures, so that places keep the caller's order. An empty entry is
    // left out and keeps the default Area.
    for (size_t i = 0; i < textures.size(); ++i)
        if (textures[i]) order.push_back(i);
    std::ranges::stable_sort(order, std::greater(), [&](size_t i) { return textures[i]->height(); });
    size = std::max(size, 1);

    // Each round lays out everything anew at 0.9 of the last scale and overwrites the places. The
    // floor on the scale ends the search even if the gaps alone take too much room; then the
    // texture is cut to size and setBlock() skips what sticks out.
    for (float scale = 1;; scale *= 0.9f) {
        int x = 0, y = 0, row = 0, right = 1, top = 1;
        const auto shrunk = [&](int pixels) { return std::max(toInt(pixels * scale), 1); };
        for (const size_t i : order) {
            const int width = shrunk(textures[i]->width()), height = shrunk(textures[i]->height());
            // Two textures 64 square with a gap of 2 lie at x = 0 and 66, so right becomes 130;
            // with a smaller size the second one starts a new row.
            if (x + width > size) x = 0, y += row + gap, row = 0;
            packed.places[i] = {float(x), float(y), float(width), float(height)};
            row = std::max(row, height);
            right = std::max(right, x + width), top = std::max(top, y + height);
            x += width + gap;
        }
        if ((right > size || top > size) && scale > 1e-4f) continue;

        packed.texture = makeAsset<Texture>(std::min(right, size), std::min(top, size), PixelFormat::rgba, true);
        for (const size_t i : order) {
            Area& place = packed.places[i];
            const int width = toInt(place.width), height = toInt(place.height);
            std::vector<Colour> colours;
            if (scale == 1) colours = textures[i]->pixels();
            else
                for (int p = 0; p < width * height; ++p)
                    colours.push_back(textures[i]->sample((p % width + 0.5f) / width, (p / width + 0.5f) / height));
            packed.texture->setBlock(toInt(place.x), toInt(place.y), width, height, colours);
            const float wide = packed.texture->width(), high = packed.texture->height();
            // Pixels until here, as setBlock() needs them; now shares of the real texture, which
            // may be smaller than size. x = 66 in one 130 wide becomes about 0.51.
            place = {place.x / wide, place.y / high, place.width / wide, place.height / high};
        }
        return packed;
    }
}

Target::Target(int width, int height, bool depth, int samples) : depth(depth), samples(samples) {
    wide = std::max(width, 1), high = std::max(height, 1);
    wrap = Wrap::clamp;
    filter = Filter::bilinear;
    dropped = true;
    name = "target";
}

Asset<Target> takeTarget(int width, int height, bool depth, int samples) {
    static auto& idle = *new std::vector<std::unique_ptr<Target>>;             // outlives all holders
    // Depth and samples are fixed in a target, so they must match like the size. Its wrap, filter
    // and name stay as the last holder left them.
    const auto fits = [&](const auto& t) {
        return t->width() == width && t->height() == height && t->depth == depth && t->samples == samples;
    };
    std::unique_ptr<Target> target;
    if (const auto found = std::find_if(idle.begin(), idle.end(), fits); found != idle.end()) {
        target = std::move(*found);
        idle.erase(found);
    } else {
        target = std::make_unique<Target>(width, height, depth, samples);
    }
    return std::shared_ptr<Target>(target.release(), [](Target* back) {
        if (idle.size() >= 8) idle.erase(idle.begin());            // the one that nobody wanted for longest
        idle.emplace_back(back);
    });
}

}  // namespace engine
