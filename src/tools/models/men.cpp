// Who the sample footballers are: each gets a description of his own, put together from shared parts. Nobody has a double
// among his team-mates.
#include <map>

#include "config/config_reader.h"
#include "config/tables/lobby.h"
#include "core/colour_text.h"
#include "engine/skin_files.h"
#include "presentation/looks/model_data.h"
#include "tools/models/canvas.h"
#include "tools/models/data_folder.h"
#include "tools/models/models.h"
#include "tools/models/skeleton.h"

using namespace engine;

namespace {

// ---- faces. The picture is that of all bare skin: see bodyDyeAt() ----

constexpr int faceSize = 256;

// Colours each place by the number of its dye, so bodyDyeAt() must stay below 8. The piece covers
// the full square, and both ends of its ranges are included: 0 to 255.
PinchFaceSrcData wholePiece(const std::array<Colour, 8>& dyes) {
    const Picture picture = paint(faceSize, faceSize, [&](vec2 at) { return dyes[static_cast<size_t>(bodyDyeAt(at))]; });
    PinchFaceSrcData piece{faceSize, faceSize, 0, faceSize - 1, 0, faceSize - 1, {}, {}};
    // Pieces are stored column by column, pictures row by row. Place (3, 2) is read from byte 4 *
    // (2 * 256 + 3) = 2060 and becomes entry 3 * 256 + 2 = 770. overlay() keeps the same order.
    for (int x = 0; x < faceSize; ++x)
        for (int y = 0; y < faceSize; ++y) {
            const uint8_t* const p = &picture.pixels[size_t(4 * (y * faceSize + x))];
            piece.pixelColors.push_back({p[0], p[1], p[2]});
        }
    return piece;
}

/// White, to be tinted; only the part that shows something is kept.
template <class OpacityAt> PinchFaceSrcData overlay(OpacityAt&& opacityAt) {
    const Picture picture = paint(faceSize, faceSize, [&](vec2 at) { return Colour{1, 1, 1, opacityAt(at)}; });
    const auto opacity = [&](int x, int y) { return picture.pixels[size_t(4 * (y * faceSize + x) + 3)]; };
    // The box starts inside out, so the first visible pixel sets all four limits. If nothing is
    // visible it stays so, the loops below do not run, and the piece has no pixels.
    PinchFaceSrcData piece{faceSize, faceSize, faceSize, -1, faceSize, -1, {}, {}};
    for (int x = 0; x < faceSize; ++x)
        for (int y = 0; y < faceSize; ++y)
            if (opacity(x, y)) {
                piece.minPixelX = std::min(piece.minPixelX, x), piece.maxPixelX = std::max(piece.maxPixelX, x);
                piece.minPixelY = std::min(piece.minPixelY, y), piece.maxPixelY = std::max(piece.maxPixelY, y);
            }
    // Every pixel of the box is stored, clear ones too, because a place is known only by its
    // position in the list: columns 10 to 12 and rows 20 to 21 give six entries.
    for (int x = piece.minPixelX; x <= piece.maxPixelX; ++x)
        for (int y = piece.minPixelY; y <= piece.maxPixelY; ++y) piece.pixelColorsWithAlpha.push_back({255, 255, 255, opacity(x, y)});
    return piece;
}

// From light to dark, and the order counts: difference() measures the distance between two
// indices, drawLook() takes those above 2 as dark, and file names carry the index plus one.
constexpr uint32_t skins[][2] = {{0xe9bb9d, 0xc07a68}, {0xd7a07c, 0xa9654f}, {0xb47b54, 0x94563f}, {0x8a5838, 0x754132}, {0x5f3b28, 0x4f2c22}};       // and their lips

/// How low hair grows: over the forehead, around the ears, and down to the neck.
float hairline(float x) {
    // The picture wraps around the head with the face at x 0.75, so the shorter way round is
    // taken: x 0.1 is 0.65 away directly but 0.35 across the edge.
    const float turn = std::abs(x - 0.75f) > 0.5f ? 1 - std::abs(x - 0.75f) : std::abs(x - 0.75f);       // 0 in front, 0.5 behind
    if (turn < 0.13f) return 0.845f - 0.2f * turn;
    // The pieces meet almost without a step: about 0.82 at the temple, then steeply down to 0.664
    // at the ear, then gently to the neck, where 0.6 is the lowest.
    return turn < 0.19f ? 0.82f - 2.6f * (turn - 0.13f) : std::max(0.664f - 0.45f * (turn - 0.19f), 0.6f);
}

// Writes the skins and the overlays that describe() later names in colorTexPack. A name changed
// here must change there or in the list of beards as well.
void makeFaces(const DataFolder& data) {
    for (size_t i = 0; i < std::size(skins); ++i) {
        const Colour skin = Colour::rgb(skins[i][0]);
        // Dye 1, that of the brows, gets the colour of the skin here: brows come from the
        // overlays, where they can be tinted. Dye 4 is the lips.
        data.record(formatText("pinchface/skin_{0}.face", i + 1),
                    wholePiece({skin, skin, skin, skin, Colour::rgb(skins[i][1]), Colour::rgb(0x2a1d14), skin, Colour::white()}));
    }
    // The limit on height is needed because the picture covers the whole body, and only places in
    // its upper half may count as brows.
    const auto isBrow = [](vec2 at) { return at.y > 0.5f && bodyDyeAt(at) == 1; };
    data.record("pinchface/brows.face", overlay([&](vec2 at) { return isBrow(at) ? 1.0f : 0.0f; }));
    data.record("pinchface/shaven.face", overlay([&](vec2 at) {
        // Fades in over 0.02 above the hairline: nothing on the line, 0.4 halfway, 0.8 from there
        // up. The brows are included because describe() uses this overlay in place of the one with
        // brows alone.
        return isBrow(at) ? 1.0f : at.y > 0.5f ? 0.8f * clamp01((at.y - hairline(at.x)) / 0.02f) : 0.0f;
    }));
    const auto chin = [](vec2 at) {                      // around the mouth, up to the ears
        const float side = std::abs(at.x - 0.75f);
        // The upper edge rises away from the middle, from 0.60 under the mouth to about 0.735 at a
        // side of 0.15. The ellipse keeps the mouth free.
        return at.y > 0.52f && at.y < 0.60f + 0.9f * side && at.y < 0.74f && side < 0.19f && !inEllipse({side, at.y}, {0, 0.613f}, {0.045f, 0.016f});
    };
    const auto lip = [](vec2 at) { return inEllipse({std::abs(at.x - 0.75f), at.y}, {0.02f, 0.637f}, {0.032f, 0.011f}); };
    const auto tip = [](vec2 at) { return inEllipse({at.x - 0.75f, at.y}, {0, 0.565f}, {0.055f, 0.034f}); };
    data.record("pinchface/stubble.face", overlay([&](vec2 at) { return chin(at) || lip(at) ? 0.35f : 0.0f; }));
    data.record("pinchface/beard.face", overlay([&](vec2 at) { return chin(at) || lip(at) ? 0.95f : 0.0f; }));
    data.record("pinchface/moustache.face", overlay([&](vec2 at) { return lip(at) ? 0.95f : 0.0f; }));
    data.record("pinchface/goatee.face", overlay([&](vec2 at) { return lip(at) || tip(at) ? 0.95f : 0.0f; }));
}

// ---- who looks how ----

constexpr const char* beards[] = {"", "stubble", "beard", "moustache", "goatee"};
// The names serve as material files in makeParts() and as units in describe(). A Look holds the
// index, and the first pair is what referees wear.
constexpr std::pair<const char*, uint32_t> boots[] = {{"black", 0x23262b}, {"white", 0xf2f4f5}, {"red", 0xc8343a}, {"yellow", 0xe9c12e}, {"blue", 0x2b62c4}};
// Black, dark brown, brown, blond, red, grey.
constexpr ColorRGB hairColours[] = {{26, 20, 17}, {62, 42, 26}, {108, 70, 40}, {196, 150, 76}, {164, 74, 30}, {122, 122, 126}};

// Indices into the tables above, and for the build into builds. A hair equal to the number of
// styles means shaven, one more means bald, so code must check before it looks up a style.
struct Look {
    int hair = 0;                                        // a style; behind them the shaven and the bald
    // The build defaults to the middle one, the same that buildOf() gives for usual weights.
    int hairColour = 0, skin = 0, beard = 0, boots = 0, build = 1;
    bool hasLongSleeves = false;
};

/// How easily one tells them apart, from near and from afar.
int difference(const Look& a, const Look& b) {
    // Each comparison counts as 0 or 1 times its weight. Another hair style and the next skin tone
    // make 5 + 2 = 7; the most that can come out is 22. Zero means a double.
    return 5 * (a.hair != b.hair) + 3 * (a.hairColour != b.hairColour) + 2 * std::abs(a.skin - b.skin) + 2 * (a.beard != b.beard) +
           2 * (a.boots != b.boots) + (a.build != b.build) + (a.hasLongSleeves != b.hasLongSleeves);
}

/// The same numbers on every machine.
struct Dice {
    uint32_t state;
    int operator()(int sides) {
        // Unsigned arithmetic may overflow here and simply wraps around. The upper half is used
        // because the low bits of such a generator repeat after few steps. From the state 0, six
        // sides give 15470 % 6 = 2. The number of sides must not be 0.
        state = state * 1664525 + 1013904223;
        return int((state >> 16) % uint32_t(sides));
    }
};

Look drawLook(Dice& dice, int build) {
    const int styles = int(hairStyleNames().size());
    // Values in braces are computed from left to right, so the order of the draws is fixed. A new
    // draw, or another order, gives every man a new look.
    Look look{.hair = dice(styles + 2), .skin = dice(int(std::size(skins))), .beard = dice(int(std::size(beards))),
              .boots = dice(int(std::size(boots))), .build = build, .hasLongSleeves = dice(4) == 0};
    // Drawn last, since it depends on the skin: for the two darkest tones only black and dark
    // brown, the first two colours, are possible.
    look.hairColour = dice(look.skin > 2 ? 2 : 6);       // who has dark skin has dark hair
    return look;
}

/// Of a few looks the one that differs most from all whom he could be taken for.
Look drawLook(Dice& dice, int build, const std::vector<Look>& others) {
    Look best;
    // Below every possible result, so that the first attempt is always taken.
    int farthest = -1;
    for (int attempt = 0; attempt < 40; ++attempt) {
        const Look look = drawLook(dice, build);
        // Higher than difference() can get. With nobody to compare, every attempt scores 100 and
        // the first one stays.
        int nearest = 100;
        for (const Look& other : others) nearest = std::min(nearest, difference(look, other));
        // What counts is the most similar team-mate, not the average: scores of 2 and 20 lose
        // against 6 and 7. On equal scores the earlier attempt is kept.
        if (nearest > farthest) best = look, farthest = nearest;
    }
    return best;
}

/// By height and weight: 22 to 24 kg a square metre are usual.
int buildOf(const FootballerConfigItem& man) {
    // Height is in centimetres, weight in kilograms. At 180 cm, 70 kg gives 21.6 and the build 0,
    // 75 kg gives 23.1 and 1, 80 kg gives 24.7 and 2.
    const float metres = float(man.height) / 100, share = float(man.weight) / (metres * metres);
    return share < 22.3f ? 0 : share > 24.1f ? 2 : 1;
}

/// Hair that is painted on skin. Paint gets twice as light there, but in no channel lighter than the skin: so that grey does
/// not turn green, all of it stays darker.
ColorRGB painted(ColorRGB hair, uint32_t skin) {
    const Colour tint = colour(hair), under = Colour::rgb(skin);
    // The tightest channel decides for all three, which keeps the hue. Grey hair (122, 122, 126)
    // on the darkest skin (95, 59, 40) is limited by blue: 40 / 126 / 2 is about 0.16, which
    // leaves roughly 19, 19, 20.
    const float share = std::min({1.0f, under.r / tint.r, under.g / tint.g, under.b / tint.b}) / 2;
    return {toInt(float(hair.r) * share), toInt(float(hair.g) * share), toInt(float(hair.b) * share)};
}

// Turns the indices of a look into the names of files. They must match what makeFaces(),
// makeParts() and makeRoots() write, as nothing here checks that the files exist.
PlayerModelDataPack describe(const Look& look) {
    const std::vector<std::string> styles = hairStyleNames();
    const bool isShaven = look.hair == int(styles.size()), isBald = look.hair > int(styles.size());
    const std::string build = builds[look.build].name, sleeves = look.hasLongSleeves ? "long" : "short";
    PlayerModelData low{.rootFilePath = formatText("root/man_{0}_{1}", build, sleeves)};
    const std::string colour = boots[look.boots].first, shirt = "cloth/" + build + "_round" + (look.hasLongSleeves ? "_long" : "");
    low.units = {{"head/" + build, "head/skin"}, {shirt, "cloth/kit"}, {"pants/" + build, "cloth/kit"}, {"shoes/boots", "shoes/" + colour}};
    // The shaven have their hair in the face picture instead, and the bald have none.
    if (!isShaven && !isBald) low.units.push_back({"hair/" + styles[size_t(look.hair)], "hair/hair"});
    PlayerModelFaceTexData face;
    face.colorHair = face.colorEyebrow = hairColours[look.hairColour];
    // Beard and shaven hair lie on the skin picture, so they take the darkened colour; hair and
    // brows keep the full one.
    face.colorBeard = face.colorShortHair = painted(face.colorHair, skins[look.skin][0]);
    face.colorTexPack = {formatText("skin_{0}", look.skin + 1), isShaven ? "shaven" : "brows", beards[look.beard]};
    low.faceData = face;
    // Copied only when the low model is complete, so both share units and face. The finer one then
    // gets eyes and brows as parts of their own.
    PlayerModelData high = low;
    high.units.insert(high.units.end(), {{"eyes/eyes", "eyes/eyes"}, {"eyebrow/brows", "hair/hair"}});
    return {high, low};
}

// ---- their heads, small, for lists ----

/// The outline of his hair around a head that fills the middle of the picture; none for who has none.
bool isHair(const std::string& style, vec2 at) {
    const vec2 crown{0.5f, 0.6f};
    // Leaves the face free: true above a slightly curved forehead line and beside the face. Most
    // styles are an ellipse around the crown cut by this.
    const bool isAbove = at.y > 0.66f - 0.5f * std::abs(at.x - 0.5f) * std::abs(at.x - 0.5f) || std::abs(at.x - 0.5f) > 0.235f;
    if (style == "crop") return isAbove && at.y > 0.5f && inEllipse(at, crown, {0.28f, 0.3f});
    if (style == "curls") {                              // a ring of locks
        const vec2 from = at - crown;
        // Fourteen waves around the crown, which move the outline in and out by 0.025.
        const float locks = 0.025f * std::cos(14 * std::atan2(from.y, from.x));
        return isAbove && at.y > 0.46f && inEllipse(at, crown, {0.34f + locks, 0.35f + locks});
    }
    if (style == "long") return isAbove && at.y > 0.2f && (inEllipse(at, crown, {0.31f, 0.31f}) || (at.y < crown.y && std::abs(at.x - 0.5f) < 0.31f));
    if (style == "crest") return at.y > 0.7f && inEllipse(at, {0.5f, 0.74f}, {0.13f, 0.24f});
    if (style == "swept") return (isAbove && at.y > 0.54f && inEllipse(at, crown, {0.28f, 0.29f})) || inEllipse(at, {0.56f, 0.86f}, {0.22f, 0.09f});
    // Any style without a branch of its own ends up here, so a new one needs a branch to look
    // different.
    return (isAbove && at.y > 0.52f && inEllipse(at, crown, {0.28f, 0.29f})) || inEllipse(at, {0.5f, 0.93f}, {0.09f, 0.065f});      // a knot
}

Colour headAt(const Look& look, vec2 at) {
    // Static because this runs for every pixel; the names are fetched once.
    static const std::vector<std::string> styles = hairStyleNames();
    const ColorRGB dyed = hairColours[look.hairColour];
    const Colour hair{float(dyed.r) / 255, float(dyed.g) / 255, float(dyed.b) / 255, 1}, skin = Colour::rgb(skins[look.skin][0]);
    const float side = std::abs(at.x - 0.5f);
    const bool isFace = inEllipse(at, {0.5f, 0.53f}, {0.25f, 0.31f}) || inEllipse({side, at.y}, {0.25f, 0.52f}, {0.04f, 0.07f});
    const bool isShaven = look.hair == int(styles.size());
    // Hair comes first, so that it covers the face. The check of the index keeps the shaven and
    // the bald away from the list of styles.
    if (look.hair < int(styles.size()) && isHair(styles[size_t(look.hair)], at)) return hair;
    if (isFace) {
        if (inEllipse({side, at.y}, {0.1f, 0.55f}, {0.025f, 0.03f})) return Colour::rgb(0x1c1512);
        if (inEllipse({side, at.y}, {0.1f, 0.625f}, {0.055f, 0.014f})) return hair;
        const std::string beard = beards[look.beard];
        const bool isMouth = inEllipse({side, at.y}, {0, 0.36f}, {0.08f, 0.018f}), isLip = inEllipse({side, at.y}, {0, 0.41f}, {0.1f, 0.025f});
        // The edge of the beard stays at 0.4 under the mouth and rises outside it: at a side of
        // 0.18 it is 0.49, and never above 0.52.
        const bool isChin = at.y < 0.4f + 0.9f * std::max(side - 0.08f, 0.0f) && at.y < 0.52f;
        // The mouth goes before the beard, which would otherwise cover it.
        if (isMouth) return Colour::rgb(skins[look.skin][1]);
        if ((beard == "beard" && (isChin || isLip)) || (beard == "moustache" && isLip) || (beard == "goatee" && (isLip || (isChin && side < 0.1f)))) return hair;
        if (beard == "stubble" && (isChin || isLip)) return lerp(skin, hair, 0.35f);
        return isShaven && at.y > 0.7f ? lerp(skin, hair, 0.6f) : skin;
    }
    return side < 0.13f && at.y < 0.4f ? shaded(skin, 0.85f) : Colour::clear();        // the neck
}

Colour footprintAt(vec2 at) {                            // of the left foot
    const bool isSole = inEllipse(at, {0.5f, 0.62f}, {0.17f, 0.2f}) || inEllipse(at, {0.46f, 0.22f}, {0.11f, 0.14f}) || inEllipse(at, {0.44f, 0.42f}, {0.1f, 0.2f});
    const bool isToe = inEllipse(at, {0.64f, 0.87f}, {0.07f, 0.09f}) || inEllipse(at, {0.5f, 0.89f}, {0.045f, 0.055f}) || inEllipse(at, {0.39f, 0.85f}, {0.04f, 0.05f});
    return isSole || isToe ? Colour::white() : Colour::clear();
}

/// One picture for all, and a name for each part of it. What lists show beside a head stands in the last row.
void makeHeads(const DataFolder& data, const std::vector<std::pair<int, Look>>& men) {
    constexpr int size = 48, across = 18;
    // Rounds up to full rows and adds one for the extra pictures: 30 men take 2 + 1 rows, and the
    // last begins at cell 36. With no men there is just that row, from cell 0.
    const int rows = (int(men.size()) + across - 1) / across + 1, last = (rows - 1) * across;
    const std::pair<const char*, uint32_t> qualities[] = {{"bronze", 0xb4763c}, {"silver", 0xc4ccd6}, {"gold", 0xf2c14e}};
    data.write("ui/heads.png", encodePng(paint(across * size, rows * size, [&](vec2 at) {
        const float x = at.x * across, y = at.y * float(rows);
        // Cells count along the rows. Those between the last man and the last row have a negative
        // number beside and stay clear.
        const int number = int(y) * across + int(x), beside = number - last;
        const vec2 in{x - std::floor(x), y - std::floor(y)};
        if (number < int(men.size())) return headAt(men[size_t(number)].second, in);
        // The right foot is the left one mirrored.
        if (beside == 0 || beside == 1) return footprintAt({beside == 0 ? in.x : 1 - in.x, in.y});
        return beside >= 2 && beside < 5 && inEllipse(in, {0.5f, 0.5f}, {0.49f, 0.49f}) ? Colour::rgb(qualities[beside - 2].second) : Colour::clear();
    })));
    const auto name = [&](const std::string& kind, const std::string& which, int number) {
        // The area is the corner and size of the cell in pixels: cell 20 is in column 2 of row 1,
        // so it starts at 96, 48.
        data.write(formatText("ui/sprite/{0}/{0}_{1}.sprite", kind, which),
                   formatText("{ \"texture\": \"ui/heads\", \"area\": [{0}, {1}, {2}, {2}], \"pixelsPerUnit\": 100 }\n",
                              number % across * size, number / across * size, size));
    };
    for (size_t i = 0; i < men.size(); ++i) name("head", std::to_string(men[i].first), int(i));
    // These places must agree with the cells painted above: two feet, then the three qualities.
    name("foot", "left", last), name("foot", "right", last + 1);
    for (int i = 0; i < 3; ++i) name("quality", qualities[i].first, last + 2 + i);
}

void makeDescriptions(const DataFolder& data) {
    const auto write = [&](const std::string& name, const Look& look) {
        data.record("player/sample/" + ResPath::modelResName2FilePath(name), describe(look));
    };
    std::map<int, std::vector<Look>> teams;
    std::vector<std::pair<int, Look>> heads;
    for (const FootballerConfigItem& man : ConfigReader::ReadCSV<FootballerConfigItem>("lobby/footballers")) {
        // The number without its last two digits is the team: 1207 and 1231 are both in team 12
        // and get compared with each other.
        std::vector<Look>& others = teams[man.ID / 100];
        // Each man starts his own dice from his number. His look still depends on the team-mates
        // before him in the table, so a changed order or a new man can change those who follow.
        Dice dice{uint32_t(man.ID) * 2654435761u};
        others.push_back(drawLook(dice, buildOf(man), others));
        write(std::to_string(man.ID), others.back());
        heads.push_back({man.ID, others.back()});
    }
    makeHeads(data, heads);
    std::vector<Look> officials;
    for (int i = 1; i <= 3; ++i) {
        Dice dice{uint32_t(i) * 40503};
        officials.push_back(drawLook(dice, 1, officials));
        // Set after the draw, so all referees have short sleeves and the first boots whatever the
        // dice gave.
        officials.back().hasLongSleeves = false, officials.back().boots = 0;
        write(formatText("referee_{0}", i), officials.back());
    }
}

// ---- what they are made of ----

std::string plain(uint32_t colour) { return formatText("{ \"shader\": \"lit\", \"properties\": { \"_AlbedoColor\": \"#{0}\" } }\n", ColorExtension::EncodeColor24(Colour::rgb(colour))); }

void writeMesh(const DataFolder& data, const std::string& name, const Mesh& mesh) {
    Writer out;
    writeSections(out, mesh);
    data.write(name + ".mesh", {reinterpret_cast<const char*>(out.bytes().data()), out.size()});
}

// Writes the meshes and materials of one level of detail into its own folders; makeMen() calls it
// once for each level.
void makeParts(const DataFolder& data, Detail detail) {
    const std::string folder = detail == Detail::high ? "player/high_model/" : "player/low_model/";
    const std::string shoes = detail == Detail::high ? "shoes/high_model/" : "shoes/low_model/";
    std::vector<std::string> bones;
    // All parts get the same full list of bones, in the order of the skeleton.
    for (const BoneRow& bone : skeleton) bones.push_back(bone.name);
    for (const FigurePart& part : makeFigureParts(detail)) {
        Writer out;
        writeSkin(out, {.name = part.mesh->name, .rootBone = "Hips", .bones = bones, .mesh = part.mesh});
        data.pack(folder + part.path, out.bytes());
        // Only shoes go on from here: they are written a second time to a folder of their own, and
        // in high detail also as a mesh without bones.
        if (!part.path.starts_with("shoes/")) continue;
        data.pack(shoes + part.mesh->name, out.bytes());
        if (detail == Detail::high) writeMesh(data, "shoes/pose/boots", *part.mesh);           // alone, without their man
    }
    writeMesh(data, folder + "special/gloves", *makeGloves(detail));
    data.write(folder + "special/keeper.json", makeSpecialParts(folder));
    data.write(folder + "head/skin.material", "{ \"shader\": \"lit\" }\n");
    data.write(folder + "hair/hair.material", "{ \"shader\": \"lit\" }\n");
    // Both folders need the materials, as the shoes lie in both.
    for (const auto& [name, colour] : boots)
        for (const std::string& place : {folder + "shoes/", shoes}) data.write(place + name + ".material", plain(colour));
}

// The file names must match rootFilePath in describe(), which is put together from the same build
// and sleeves.
void makeRoots(const DataFolder& data) {
    for (const Build& build : builds) {
        std::vector<std::string> patches;
        // Each patch is written as a mesh, and its name is kept for the roots of the high model
        // below. The low model gets a root without patches.
        for (const FigurePart& patch : makeShirtPatches(build)) {
            writeMesh(data, formatText("player/high_model/patches/{0}_{1}", build.name, patch.path), *patch.mesh);
            patches.push_back(patch.path);
        }
        for (const char* const sleeves : {"short", "long"}) {
            data.write(formatText("player/low_model/root/man_{0}_{1}.json", build.name, sleeves), makeRoot(build.name, {}));
            data.write(formatText("player/high_model/root/man_{0}_{1}.json", build.name, sleeves), makeRoot(build.name, patches));
        }
    }
}

/// Boots to choose from, for a whole club.
void makeShoes(const DataFolder& data) {
    // The pair refers to the mesh named boots and to the material that makeParts() writes under
    // the same colour name.
    for (const auto& [name, colour] : boots)
        data.record(formatText("shoes/sample/{0}", name), PlayerModelShoesDataPack{"pair", {"boots", name}, {"boots", name}});
}

}  // namespace

// The steps write separate files that refer to each other by name only. The table of footballers
// must be readable beforehand, since makeDescriptions() takes numbers, heights and weights from
// it.
void makeMen(const std::string& dataFolder) {
    const DataFolder data{dataFolder + "/"};
    makeFaces(data);
    makeDescriptions(data);
    for (const Detail detail : {Detail::low, Detail::high}) makeParts(data, detail);
    makeRoots(data);
    makeShoes(data);
    data.write("player/high_model/patches/clear.png", encodePng(paint(4, 4, [](vec2) { return Colour::clear(); })));
    data.write("player/high_model/eyes/eye.png", encodePng(paint(64, 32, [](vec2 at) {
        const float side = std::abs(at.x - 0.75f);       // the front
        // The pupil lies within the iris and so has to be tested first.
        return inEllipse({side, at.y}, {0, 0.5f}, {0.055f, 0.12f}) ? Colour::black() : inEllipse({side, at.y}, {0, 0.5f}, {0.11f, 0.25f}) ? Colour::rgb(0x4a3524) : Colour::rgb(0xf4f2ee);
    })));
}
