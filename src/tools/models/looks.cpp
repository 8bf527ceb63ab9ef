// What clubs look like: emblems, sponsors, kits, and letters for shirts.
#include "presentation/looks/shirt_numbers.h"
#include "tools/models/canvas.h"
#include "tools/models/data_folder.h"
#include "tools/models/letters.h"
#include "tools/models/models.h"

using namespace engine;

namespace {

// ---- emblems: which layer a place shows, from 0; -1 shows nothing ----

constexpr vec2 centre{0.5f, 0.5f};

// The margin moves every edge inwards, so a second call with a larger margin leaves a rim. Above
// the bend the sides are straight; below it they follow half an ellipse, whose half width shrinks
// from 0.42 at y 0.5 to nothing at the tip. Without a margin the tip lies at 0.04, with 0.045 at
// 0.085.
bool isInShield(vec2 at, float margin) {
    const float side = std::abs(at.x - 0.5f) + margin, top = 0.94f - margin, bend = 0.5f;
    if (at.y > top || side > 0.42f) return false;
    if (at.y > bend) return true;
    const float down = (bend - at.y) / (bend - 0.04f - margin);          // towards the tip
    // The test for down < 1 must come first: below the tip the root would be taken of a negative
    // number.
    return down < 1 && side < 0.42f * std::sqrt(1 - down * down);
}
bool isInPennant(vec2 at, float margin) {
    return at.y > 0.1f + margin && at.y < 0.9f - margin && at.x > 0.06f + margin && at.x < 0.94f - margin - 0.5f * std::abs(at.y - 0.5f);
}

// Two colours: the first is also that of the third layer, the ornament.
int roundel(vec2 at) {
    // Read from the outside in: a rim down to 0.40, then the second layer, cut by a thin ring of
    // the ornament between 0.355 and 0.37.
    const float from = distance(at, centre);
    return from > 0.47f ? -1 : from > 0.40f ? 0 : from > 0.37f ? 1 : from > 0.355f ? 2 : 1;
}
// Two outlines of the same shape make the rim: what is in the outer but not in the inner one is
// layer 0. The ornament is tested after the rim, so it never covers it.
int shield(vec2 at) { return !isInShield(at, 0) ? -1 : !isInShield(at, 0.045f) ? 0 : at.y > 0.74f ? 2 : 1; }
int pennant(vec2 at) { return !isInPennant(at, 0) ? -1 : !isInPennant(at, 0.04f) ? 0 : at.x < 0.2f ? 2 : 1; }

// Like the other patterns below, this uses only the layers 0 and 1, so the third mask of its
// emblem stays empty. The parts are tested from the tower's foot upwards, then the beams, then the
// sea.
int lighthouse(vec2 at) {
    const vec2 from = at - vec2{0.5f, 0};
    const float side = std::abs(from.x);
    // The tower narrows from a half width of 0.13 at its foot to about 0.087 at the top. Its
    // bands, each a tenth of the picture high, alternate between the two layers.
    if (at.y > 0.18f && at.y < 0.66f && side < 0.13f - 0.09f * (at.y - 0.18f)) return toInt((at.y - 0.18f) * 10) % 2;
    if (at.y >= 0.66f && at.y < 0.69f && side < 0.12f) return 0;
    if (at.y >= 0.69f && at.y < 0.78f && side < 0.06f) return 1;
    // The roof: its half width equals what is left up to 0.86, so it starts at 0.08 and ends in a
    // point.
    if (at.y >= 0.78f && at.y < 0.86f && side < 0.86f - at.y) return 0;
    if (side > 0.09f && side < 0.36f && std::abs(at.y - 0.735f) < 0.02f + 0.1f * (side - 0.09f)) return 1;     // its light
    return at.y < 0.17f && at.y > 0.10f + 0.02f * std::sin(at.x * 40) && side < 0.34f ? 0 : -1;               // the sea
}
int hill(vec2 at) {
    // Two peaks, 0.66 high at x 0.42 and 0.5 high at x 0.66. The higher of the two slopes bounds
    // the hill; the band of 0.09 under the first slope is in the other layer, and so is the disc
    // beside it.
    const float first = 0.66f - 1.25f * std::abs(at.x - 0.42f), second = 0.5f - 1.1f * std::abs(at.x - 0.66f);
    if (at.y > 0.2f && at.y < std::max(first, second)) return at.y > first - 0.09f && at.y < first ? 1 : 0;
    return distance(at, {0.68f, 0.7f}) < 0.085f ? 1 : -1;
}
int star(vec2 at) {
    const vec2 from = at - centre;
    // The angle counts from straight up, hence x before y in atan2, so that one tip points
    // upwards.
    const float fifth = 72 * radians, angle = std::atan2(from.x, from.y);
    const float inside = std::abs(angle - std::round(angle / fifth) * fifth);       // 0 towards a tip, 36 degrees between two
    // The law of sines for a straight edge that leaves the tip at 18 degrees to its axis. Towards
    // a tip it gives 0.36; halfway between two, at 36 degrees, 0.36 * 0.309 / 0.809, or about
    // 0.14.
    const float reach = 0.36f * std::sin(18 * radians) / std::sin(inside + 18 * radians) ;
    return length(from) > reach ? -1 : length(from) > reach * 0.72f ? 0 : 1;
}
int anchor(vec2 at) {
    const float side = std::abs(at.x - 0.5f), ring = distance(at, {0.5f, 0.78f}), arms = distance(at, {0.5f, 0.45f});
    if (std::abs(ring - 0.07f) < 0.025f) return 0;
    if (side < 0.03f && at.y > 0.17f && at.y < 0.72f) return 0;
    if (std::abs(at.y - 0.64f) < 0.028f && side < 0.15f) return 1;
    // The arms are the lower part of a ring with the radius 0.26; the limit on y cuts off the rest
    // of it.
    if (at.y < 0.42f && std::abs(arms - 0.26f) < 0.032f) return 0;
    return side > 0.2f && side < 0.34f && std::abs(at.y - 0.44f) < 0.12f - std::abs(side - 0.27f) * 1.6f - 0.02f ? 1 : -1;
}

/// A stack of masks, as an artist would draw them.
void makeEmblem(const DataFolder& looks, const std::string& name, int (*layerAt)(vec2)) {
    // The size becomes part of the file name, as in roundel128.emb. Each size is painted anew from
    // the same function, not scaled down.
    for (const int size : {128, 256, 512}) {
        std::vector<ResManger::Texture> masks;
        for (int layer = 0; layer < 3; ++layer) {
            // Upper layers lie over whole lower ones, so that no ground shows along their edges.
            const Picture mask = paint(size, size, [&](vec2 at) { return Colour{1, 1, 1, layerAt(at) >= layer ? 1.0f : 0.0f}; });
            const Picture own = paint(size, size, [&](vec2 at) { return Colour{1, 1, 1, layerAt(at) == layer ? 1.0f : 0.0f}; });
            // The bottom mask is the whole outline, the others hold just their own places. A place
            // of layer 2 is thus opaque in the first and third masks and clear in the second.
            masks.push_back(makeAsset<Texture>(layer == 0 ? mask : own, false));
        }
        looks.pack("teamemblem/" + name + std::to_string(size) + ".emb", XTexture2D(size, size, masks).toBytes());
    }
}

// ---- letters ----

/// White, on nothing. The margin keeps neighbours apart.
Picture paintLetter(char letter, int height, float thickness) {
    // The picture is as wide as the letter needs at this height: for the height 112 a letter of
    // the width 1 takes 70 pixels, one of 0.5 takes 35.
    return paint(toInt(std::ceil(static_cast<float>(height) * letterWidth(letter) / letterHeight)), height, [&](vec2 at) {
        const vec2 inBox{at.x * letterWidth(letter), at.y * letterHeight};
        return Colour{1, 1, 1, isInLetter(letter, inBox, thickness) ? 1.0f : 0.0f};
    });
}

/// For the showroom: raised felt with a seam.
XClothNumber2D::DataPack makeDigit(char digit, float thickness) {
    constexpr int wide = 80, high = 128;
    const auto layer = [](auto colourAt) {
        XClothNumber2D::Data data;
        // Centred on 128 both ways: columns 88 to 167 and rows 64 to 191.
        data.startX = 128 - wide / 2, data.startY = 64, data.width = wide, data.height = high;
        const Picture picture = paint(wide, high, colourAt);
        for (size_t i = 0; i < picture.pixels.size(); i += 4)
            data.pixels.push_back({float(picture.pixels[i]) / 255, float(picture.pixels[i + 1]) / 255, float(picture.pixels[i + 2]) / 255, float(picture.pixels[i + 3]) / 255});
        return data;
    };
    // The width needs no factor: 80 to 128 pixels is 1 to 1.6, the shape of a full letter box, so
    // strokes are equally thick both ways.
    const auto isIn = [digit](vec2 at, float thickness) { return isInLetter(digit, {at.x, at.y * letterHeight}, thickness); };
    XClothNumber2D::DataPack pack;
    // The seam is the outer 0.03 of each stroke, found by testing the digit again with thinner
    // strokes.
    pack.colorMap = layer([&](vec2 at) { return !isIn(at, thickness) ? Colour::clear() : isIn(at, thickness - 0.03f) ? Colour::white() : Colour{0.8f, 0.8f, 0.8f, 1}; });
    pack.mixMap = layer([&](vec2 at) { return isIn(at, thickness) ? Colour{0.1f, 0.6f, 1, 1} : Colour::clear(); });
    pack.normalMap = layer([&](vec2 at) {
        // Slightly wider than the digit, so that the slope just outside its edge is kept too.
        if (!isIn(at, thickness + 0.01f)) return Colour::clear();
        // Compares the places on either side. On a left edge only the further place is inside,
        // which gives 0.25; on a right edge 0.75; on flat felt both cancel out to 0.5. The two
        // steps differ because the box is 1.6 times as high as wide: both are 1.6 pixels.
        const auto slope = [&](vec2 step) { return 0.5f + 0.25f * float(isIn(at - step, thickness)) - 0.25f * float(isIn(at + step, thickness)); };
        return Colour{slope({0.02f, 0}), slope({0, 0.0125f}), 1, 1};
    });
    return pack;
}

// ---- boards ----

struct Advert { const char* text; uint32_t ground, letters; };
// There must be one for each of the four panels in paintAdverts(), which uses the panel's number
// as the index.
constexpr Advert adverts[] = {{"FRESH BREAD", 0x16324f, 0xf2c84b}, {"NIGHT FERRY", 0xe9ecef, 0xc8343a},
                              {"WARM BOOTS", 0xc8343a, 0xffffff}, {"GREEN TEA", 0x0f6b57, 0xe9ecef}};

}  // namespace

/// Sixteen metres by one, in four panels.
Picture paintAdverts() {
    return paint(2048, 128, [](vec2 at) {
        const int panel = toInt(at.x * 4);
        const Advert& advert = adverts[panel];
        if (at.y > 0.96f) return Colour::rgb(0x9aa2ab);
        constexpr float tall = 0.62f;                    // metres
        // Centres the text in its panel of four metres: one that is 5 wide at the height 1 takes
        // 3.1 metres here and starts at 0.45.
        const float left = (4 - textWidth(advert.text) * tall) / 2;
        const vec2 inText{((at.x * 4 - panel) * 4 - left) / tall, (at.y - 0.16f) / tall};
        const bool isLetter = inText.x > 0 && inText.y > 0 && inText.y < 1 && isInText(advert.text, inText, 0.14f);
        return Colour::rgb(isLetter ? advert.letters : advert.ground);
    });
}

Picture paintSponsor(std::string_view text) {
    const float wide = textWidth(text);
    // 64 pixels for the height of the text and a border of 4 on each side: a text 5 wide gives 328
    // by 72. The lambda undoes the same border and scale, so the numbers must change together.
    return paint(toInt(64 * wide) + 8, 72, [&](vec2 at) {
        const vec2 inText{(at.x * (wide * 64 + 8) - 4) / 64, (at.y * 72 - 4) / 64};
        return Colour{1, 1, 1, inText.y > 0 && inText.y < 1 && isInText(text, inText, 0.14f) ? 1.0f : 0.0f};
    });
}

// Paints everything in memory and hands it to DataFolder, under paths relative to the given
// folder.
void makeLooks(const std::string& dataFolder) {
    const DataFolder looks{dataFolder + "/"};
    for (const auto& [name, pattern] : {std::pair("plain", KitPattern::plain), {"stripes", KitPattern::stripes}, {"sash", KitPattern::sash},
                                        {"hoops", KitPattern::hoops}, {"halves", KitPattern::halves}}) {
        looks.pack(formatText("clothes/clothes/{0}.bytes", name), weaveKit(pattern, 512).toBytes());
        looks.pack(formatText("clothes/clothes/{0}_l.bytes", name), weaveKit(pattern, 256).toBytes());
    }
    // A string_view, because a loop over the literal itself would also take in its closing zero.
    for (const char digit : std::string_view("0123456789")) {
        // The number before the digit is the font, 1 with thick strokes and 2 with thin ones:
        // 15.png is a thick five. The felt digits below follow the same scheme.
        looks.write(formatText("clothes/num/1{0}.png", std::string(1, digit)), encodePng(paintLetter(digit, 112, 0.13f)));
        looks.write(formatText("clothes/num/2{0}.png", std::string(1, digit)), encodePng(paintLetter(digit, 112, 0.09f)));
        looks.pack(formatText("xclothnum/1{0}.num", std::string(1, digit)), makeDigit(digit, 0.14f).toBytes());
        looks.pack(formatText("xclothnum/2{0}.num", std::string(1, digit)), makeDigit(digit, 0.09f).toBytes());
    }
    // File names have small letters, pictures have capitals: 'c' in font 1 becomes 1c.png and
    // shows a C.
    for (char letter = 'a'; letter <= 'z'; ++letter)
        for (const auto& [font, thickness] : {std::pair(1, 0.11f), {2, 0.07f}})
            looks.write(formatText("clothes/eng/{0}{1}.png", font, std::string(1, letter)), encodePng(paintLetter(char(letter - 'a' + 'A'), 48, thickness)));
    const auto even = [](float gloss) { return encodePng(paint(8, 8, [gloss](vec2) { return Colour{0, gloss, 1, 1}; })); };
    looks.write("clothes/eng/cloth_m.png", even(0.5f));
    // Both names get the same picture.
    for (const char* const size : {"", "_l"}) {          // for the lobby and for matches
        looks.write(formatText("clothes/gloss/sash{0}.png", size), even(0.45f));
        looks.write(formatText("clothes/normal/stripes{0}.png", size), encodePng(paintRelief()));
    }
    const std::array<Colour, 7> violet{Colour::rgb(0x6b2d8f), Colour::rgb(0xf4d35e), Colour::rgb(0x2a1038), Colour::rgb(0xf4d35e),
                                       Colour::rgb(0x6b2d8f), Colour::rgb(0x6b2d8f), Colour::rgb(0xf4d35e)};
    for (const auto& [name, width] : {std::pair("quarters", 1024), {"quarters_l", 512}})
        looks.write(formatText("clothes/classic/{0}.png", name), encodePng(paintKitIn(KitPattern::quarters, width, violet)));

    using Emblem = std::pair<const char*, int (*)(vec2)>;
    // The floors use all three layers, the patterns two. The folder in the name goes into the
    // file's path.
    for (const auto& [name, layerAt] : {Emblem{"floor/roundel", roundel}, {"floor/shield", shield}, {"floor/pennant", pennant},
                                        {"pattern/lighthouse", lighthouse}, {"pattern/hill", hill}, {"pattern/star", star}, {"pattern/anchor", anchor}})
        makeEmblem(looks, name, layerAt);
    for (const auto& [name, text] : {std::pair("ferry", "NIGHT FERRY"), {"bread", "FRESH BREAD"}, {"tea", "GREEN TEA"}})
        looks.write(formatText("ui/sprite/sponsor/sponsor_{0}.png", name), encodePng(paintSponsor(text)));
    looks.write("ui/sprite/boards/boards_pitch.png", encodePng(paintAdverts()));
}
