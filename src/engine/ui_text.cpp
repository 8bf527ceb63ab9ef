/*
 * Turns text with marks into textured quads for labels and for texts in the world. Text becomes
 * one record for each code point, then lines, then pens, then four vertices a letter, and the font
 * draws letter pictures into its sheet as layout and drawing ask for them. Any such request can
 * fill the sheet and start it anew, which makes texture places taken earlier stale. Whoever keeps
 * vertices therefore keeps the font's version beside them and builds again when it differs.
 */
#include "engine/ui_text.h"

#include <charconv>

#include "core/utf8.h"
#include "engine/engine.h"
#include "engine/template.h"

namespace engine {
namespace {

GlyphSource* glyphSource() { return Engine::current() ? Engine::current()->glyphs() : nullptr; }

bool isBold(TextStyle style) { return style == TextStyle::bold || style == TextStyle::boldItalic; }
bool isItalic(TextStyle style) { return style == TextStyle::italic || style == TextStyle::boldItalic; }
struct FontFile { std::vector<std::string> files; FIELDS(FontFile, files) };

// Relies on the order of TextStyle: bold counts 1 and italic 2, so both together give 3,
// boldItalic.
TextStyle styleOf(bool bold, bool italic) { return static_cast<TextStyle>(int{bold} + 2 * int{italic}); }

}  // namespace

// ---- fonts ----

Asset<Font> Font::usual() {
    // A weak pointer does not keep the font alive; the labels that store the result do. Once the
    // last of them is gone, the next call loads it again.
    static std::weak_ptr<Font> held;                   // ends with its last label, as others do
    Asset<Font> font(held.lock());
    if (!font) {
        font = load<Font>("fonts/usual");
        if (!font) font = makeAsset<Font>(std::vector<std::string>{"DejaVuSans.ttf"});
        held = font;
    }
    return font;
}

std::shared_ptr<Font> AssetKind<Font>::read(std::span<const uint8_t> bytes, const std::string& path) {
    return std::make_shared<Font>(readRecord<FontFile>(bytes, path).files);
}

// Runs before each use of faces or sheet and does its work only when the glyph source has another
// number than last time. As openedIn starts at -1 and no source counts as 0, the first call gets
// through even headless, so texture() has a sheet to give.
void Font::open() {
    GlyphSource* const source = glyphSource();
    const int number = source ? source->number : 0;
    if (std::exchange(openedIn, number) == number) return;
    faces.clear();
    for (const std::string& file : source ? files : std::vector<std::string>()) {
        const int face = source->open(file);
        // A file that fails is left out, so faces keeps the order of files but not their indices.
        if (face < 0) XLogger::LogWarningFormat("there is no font {0}", file);
        else faces.push_back(face);
    }
    restart(512);
}

// Forgets each letter drawn so far and puts a new Texture in place of the old one, so pointers
// from glyph() and stored texture places end here. The event comes last, when the empty sheet is
// already in order and a listener may ask for letters.
void Font::restart(int size) {
    glyphs.clear();
    sheet = makeAsset<Texture>(size, size, PixelFormat::alpha);
    sheet->name = "letters";
    sheet->wrap = Wrap::clamp;
    sheet->filter = Filter::bilinear;
    x = 0, y = 1, row = 0;                             // the first row stays empty, for letters that show nothing
    ++rebuilds, ++letterMoves;
    rebuilt();
}

// Gives the stored picture or draws it now. A letter that no face has stays in the map as an empty
// entry, so the faces are not searched for it again until the next restart.
const Glyph* Font::glyph(char32_t letter, int size, TextStyle style) {
    open();
    size = std::clamp(size, 1, 400);
    const auto [place, isNew] = glyphs.try_emplace({letter, size, style});
    if (!isNew) return place->second ? &*place->second : nullptr;
    std::optional<GlyphSource::Letter> drawn;
    for (size_t i = 0; i < faces.size() && !drawn; ++i)
        drawn = glyphSource()->letter(faces[i], letter, size, isBold(style), isItalic(style));
    if (!drawn) return nullptr;

    constexpr int gap = 1, largest = 4096;
    const int side = sheet->width();
    // Letters stand in rows, with a gap of one pixel so that smoothing does not mix neighbours. In
    // a sheet 512 wide with x at 500, a letter 12 wide needs 513 and opens a new row, above the
    // highest letter of the last one.
    if (x + drawn->width + gap > side) x = 0, y += row + gap, row = 0;
    if (y + drawn->height + gap > side) {
        // Full: begin anew, larger if it may be, with this letter as the first.
        restart(std::min(side * 2, largest));
        // The restart has cleared the map, so `place` points nowhere now; the letter must be
        // looked up afresh. The side goes 512, 1024, 2048, 4096, and at 4096 the sheet is only
        // emptied.
        return glyph(letter, size, style);
    }
    for (int line = 0; line < drawn->height; ++line)
        std::copy_n(&drawn->opacity[size_t(line) * drawn->width], drawn->width, &sheet->bytes()[size_t(y + line) * side + x]);
    sheet->apply();
    const auto share = [&](int pixels) { return static_cast<float>(pixels) / static_cast<float>(side); };
    // The box is measured from the pen with y upward: a top of 10 and a height of 12 put the lower
    // edge at -2, under the line. The texture places are shares of the side, so they hold only for
    // this sheet.
    place->second = Glyph{drawn->advance,
                          {float(drawn->left), float(drawn->top - drawn->height), float(drawn->width), float(drawn->height)},
                          {share(x), share(y)}, {share(x + drawn->width), share(y + drawn->height)}};
    x += drawn->width + gap;
    row = std::max(row, drawn->height);
    return &*place->second;
}

// Draws letters ahead of their use. If the sheet fills up on the way, those drawn before are gone
// again.
void Font::request(std::string_view letters, int size, TextStyle style) {
    for (size_t at = 0; at < letters.size();) (void)glyph(nextCharacter(letters, at), size, style);
}

const Asset<Texture>& Font::texture() {
    open();
    return sheet;
}

// The first opened face alone sets the line metrics, also for letters that a later face draws.
GlyphSource::Lines Font::lines() {
    open();
    return faces.empty() ? GlyphSource::Lines{} : glyphSource()->lines(faces.front());
}

// ---- labels ----

namespace {

/// One code point of the text; those of marks are empty.
struct Letter {
    char32_t code = 0;
    float size = 0, advance = 0;
    TextStyle style{};
    Colour colour;
    bool isEmpty = false;
    vec2 pen;                                          // from the upper left of the text
};
// Covers the letters from `from` up to but not including `to`; each line begins where the one
// before ended. `low` is its lower edge, measured from the top of the text, and stays so even when
// the pens are moved into a box.
struct TextLine {
    size_t from = 0, to = 0;
    float width = 0, height = 0, ascent = 0, low = 0;
    vec2 end;                                          // the pen behind it
    bool isCut = false;
};

}  // namespace

struct TextLayout {
    std::vector<Letter> letters;
    std::vector<TextLine> lines;                       // at least one
    vec2 size;
};

namespace {

/// The mark that begins here: its length in bytes, its name, and what stands behind "=". None when it is plain text.
struct Mark { size_t length = 0; std::string_view name, value; bool closes = false; };
// "<size=20>" gives length 9, name "size" and value "20"; "<quad size=20 width=1.5/>" gives "quad"
// and all behind the first blank. A name that is not known makes the whole thing plain text, so a
// stray "<" is written as it stands. The views point into the given text.
std::optional<Mark> markAt(std::string_view text) {
    const size_t end = text.find('>');
    if (text.empty() || text[0] != '<' || end == std::string_view::npos) return {};
    Mark mark{end + 1, text.substr(1, end - 1), {}, false};
    if (mark.name.starts_with('/')) mark.closes = true, mark.name.remove_prefix(1);
    const size_t stop = mark.name.find_first_of("= /");
    if (stop != std::string_view::npos) mark.value = mark.name.substr(stop + 1), mark.name = mark.name.substr(0, stop);
    static constexpr std::string_view known[] = {"b", "i", "size", "color", "quad"};
    return std::ranges::count(known, mark.name) ? std::optional(mark) : std::nullopt;
}

// The copy is there because strtof needs a closing zero, which a view lacks. Reading stops at the
// first character that does not fit, so "1.5/" gives 1.5 and "20 width=1.5/" gives 20.
float numberIn(std::string_view text, float otherwise) {
    const std::string copy(text);
    char* end = nullptr;
    const float number = std::strtof(copy.c_str(), &end);
    return end == copy.c_str() ? otherwise : number;
}

/// "#rrggbb", "#rrggbbaa", or a plain name.
Colour colourIn(std::string_view text, Colour otherwise) {
    static const std::map<std::string_view, uint32_t> names{
        {"white", 0xffffff}, {"black", 0}, {"red", 0xff0000}, {"green", 0x008000}, {"blue", 0x0000ff}, {"yellow", 0xffff00},
        {"orange", 0xffa500}, {"grey", 0x808080}, {"lime", 0x00ff00}, {"cyan", 0x00ffff}, {"purple", 0x800080}};
    if (text.starts_with('"') && text.size() > 1) text = text.substr(1, text.size() - 2);
    if (const auto named = names.find(text); named != names.end()) return Colour::rgb(named->second);
    uint32_t hex = 0;
    if (!text.starts_with('#') || std::from_chars(text.data() + 1, text.data() + text.size(), hex, 16).ec != std::errc()) return otherwise;
    // With eight digits the last two are the alpha: "#ff000080" splits into ff0000 and 80, which
    // is 128 / 255, about half.
    return text.size() >= 9 ? Colour::rgb(hex >> 8).withAlpha(static_cast<float>(hex & 255) / 255) : Colour::rgb(hex);
}

/// What is written with which look.
std::vector<Letter> readLetters(std::string_view text, bool hasMarks, float size, TextStyle style, Colour colour) {
    std::vector<Letter> letters;
    std::vector<std::pair<std::string, Letter>> outer;           // for each open mark: its name, and the look before it
    Letter look{.size = size, .style = style, .colour = colour};
    for (size_t at = 0; at < text.size();) {
        const std::optional<Mark> mark = hasMarks ? markAt(text.substr(at)) : std::nullopt;
        if (!mark) {
            Letter letter = look;
            letter.code = nextCharacter(text, at);
            letters.push_back(letter);
            continue;
        }
        Letter empty = look;
        empty.isEmpty = true;
        const size_t first = letters.size();
        // A mark leaves one empty letter for each of its code points, so an index into the letters
        // is also an index into the code points of the text. penBefore and the order of the
        // vertices depend on that.
        for (const size_t end = at + mark->length; at < end;) (void)nextCharacter(text, at), letters.push_back(empty);
        if (mark->name == "quad") {
            const auto number = [&](std::string_view key, float otherwise) {
                const size_t found = mark->value.find(key);
                return found == std::string_view::npos ? otherwise : numberIn(mark->value.substr(found + key.size()), otherwise);
            };
            // The first empty letter carries the whole gap: size=20 and width=1.5 give an advance
            // of 30. Its size counts for the height of the line too.
            letters[first].size = number("size=", look.size);
            letters[first].advance = letters[first].size * number("width=", 1);
        } else if (mark->closes) {
            // Only the innermost open mark can be closed. In "<b><i>x</b>" the closing mark is
            // swallowed without effect, and what follows stays bold and italic.
            if (!outer.empty() && outer.back().first == mark->name) look = outer.back().second, outer.pop_back();
        } else {
            outer.emplace_back(mark->name, look);
            if (mark->name == "b") look.style = styleOf(true, isItalic(look.style));
            if (mark->name == "i") look.style = styleOf(isBold(look.style), true);
            if (mark->name == "size") look.size = numberIn(mark->value, look.size);
            // The label's own alpha is multiplied in, so coloured parts fade with the rest. An
            // unreadable colour falls back to the present one with alpha 1; otherwise an alpha of
            // 0.5 would count twice and give 0.25.
            if (mark->name == "color") look.colour = colourIn(mark->value, look.colour.withAlpha(1)) * Colour{1, 1, 1, colour.a};
        }
    }
    return letters;
}

/// Lines may break behind a blank, and anywhere in scripts that write without them.
bool breaksAfter(char32_t code) { return code == ' ' || code == '-' || (code >= 0x2E80 && code < 0xFF00) || code >= 0x20000; }

// Fills lines greedily in one pass, then sets the pens in a second, downward from 0 at the top.
// `scale` only chooses how many pixels the pictures have; widths and results are in units. Callers
// pass a width of 1e9 for no wrapping.
TextLayout layOut(std::vector<Letter> letters, Font& font, float scale, float width, float usualSize, float spacing) {
    TextLayout text{std::move(letters), {}, {}};
    const GlyphSource::Lines metrics = font.lines();
    size_t from = 0, breakAt = 0;
    float x = 0, widthAtBreak = 0;
    const auto endLine = [&](size_t to, float wide) {
        // An empty line has no letter to take its height from, so it gets the usual size. Spacing
        // stretches the height but not the ascent, so the extra room lies beneath the letters.
        float largest = from == to ? usualSize : 0;
        for (size_t i = from; i < to; ++i) largest = std::max(largest, text.letters[i].size);
        text.lines.push_back({.from = from, .to = to, .width = wide, .height = largest * (metrics.ascent + metrics.descent) * spacing,
                              .ascent = largest * metrics.ascent});
        from = breakAt = to;
    };
    for (size_t i = 0; i < text.letters.size(); ++i) {
        Letter& letter = text.letters[i];
        if (letter.code == '\n') {
            // The newline belongs to the line that it ends. A text that ends in one thus gets a
            // last, empty line from the call after the loop.
            endLine(i + 1, x);
            x = 0;
            continue;
        }
        if (!letter.isEmpty) {
            const int pixels = std::max(toInt(std::round(letter.size * scale)), 1);
            const Glyph* glyph = font.glyph(letter.code == '\t' ? ' ' : letter.code, pixels, letter.style);
            // Back from pixels to units: size 14 at scale 1.5 is drawn with 21 pixels, and an
            // advance of 12 pixels becomes 8 units.
            letter.advance = glyph ? glyph->advance * letter.size / static_cast<float>(pixels) : 0;
        }
        // The small allowance absorbs rounding, so that text still fits a box of just its measured
        // width. Blanks may hang over the edge, and i > from keeps a letter wider than the box
        // from leaving an empty line before it.
        if (x + letter.advance > width + 0.01f && i > from && letter.code != ' ') {
            const bool hasBreak = breakAt > from;
            // What stands behind the break moves to the new line. With a width of 50, a break at
            // 30 and x at 48, an advance of 8 ends the line at 30 and begins the next with 18.
            // This is worked out first, because endLine moves breakAt.
            const float rest = hasBreak ? x - widthAtBreak : 0;
            endLine(hasBreak ? breakAt : i, hasBreak ? widthAtBreak : x);
            x = rest;
        }
        x += letter.advance;
        if (breaksAfter(letter.code)) breakAt = i + 1, widthAtBreak = x;
    }
    endLine(text.letters.size(), x);

    float top = 0;
    for (TextLine& line : text.lines) {
        // Uses top before the line's height is added: two lines of height 16 and ascent 12 have
        // their pens at -12 and -28.
        line.end = {0, -top - line.ascent};
        line.low = -top - line.height;
        for (size_t i = line.from; i < line.to; ++i) {
            text.letters[i].pen = line.end;
            line.end.x += text.letters[i].advance;
        }
        text.size = {std::max(text.size.x, line.width), top += line.height};
    }
    return text;
}

}  // namespace

// Storing the usual font here is also what keeps it loaded for others.
Font& Label::used() const {
    if (font()) return *font();
    if (!usual) usual = Font::usual();
    return *usual;
}

float Label::raster() const {
    const Handle<Sheet> sheet = node ? sheetOf(*node) : Handle<Sheet>();
    return sheet ? sheet->scale() : 1;
}

// Without a bestHigh above 0 the plain size holds. Otherwise whole sizes are tried downward: from
// 12 to 10 it lays out 12, then 11, and takes 10 untested. Each try asks the font for its letters
// in that size, which takes room in the sheet. Parts with a size mark keep their own size.
int Label::fitted(const std::string& words, vec2 room) const {
    if (bestHigh() <= 0) return size;
    for (int one = bestHigh(); one > bestLow(); --one) {
        const TextLayout text = layOut(readLetters(words, marks, static_cast<float>(one), style, colour), used(), 1,
                                       wrap ? room.x : 1e9f, static_cast<float>(one), lineSpacing);
        if (text.size.x <= room.x && text.size.y <= room.y) return one;
    }
    return std::max(bestLow(), 1);
}

// Asks for the room of the largest size, not the fitted one, since fitting depends on the box that
// this answer helps to set.
vec2 Label::measure(float width) const {
    const auto usual = static_cast<float>(bestHigh() > 0 ? bestHigh() : size());
    return layOut(readLetters(shownText(), marks, usual, style, colour), used(), 1, wrap ? width : 1e9f, usual, lineSpacing).size;
}

TextLayout Label::arranged(const std::string& words) const {
    const Area area = node->box()->rect();
    const float scale = raster();
    const auto whole = static_cast<float>(fitted(words, {area.width, area.height}));
    TextLayout text = layOut(readLetters(words, marks, whole, style, colour), used(), scale, wrap ? area.width : 1e9f, whole, lineSpacing);
    // The nine places of TextAlign are read as three rows of three: centre is 4, giving half and
    // half, and lowerRight is 8, giving 1 and 1.
    const int place = static_cast<int>(align());
    const vec2 share{static_cast<float>(place % 3) / 2, static_cast<float>(place / 3) / 2};       // across, and down from the top
    // Whole pixels where a line begins: otherwise letters blur.
    const auto sharp = [&](float units) { return std::round(units * scale) / scale; };
    const float top = area.y + area.height - sharp((area.height - text.size.y) * share.y);
    for (TextLine& line : text.lines) {
        const vec2 start{area.x + sharp((area.width - line.width) * share.x), top};
        // The first line stays however low the box is. Cut lines are only flagged, so that their
        // letters keep their places among the vertices.
        line.isCut = cut && line.from > 0 && start.y + line.low < area.y - 0.5f;
        line.end += start;
        for (size_t i = line.from; i < line.to; ++i) text.letters[i].pen += start;
    }
    return text;
}

// `letter` counts code points, those of marks included. An index past the end gives the pen behind
// the last line.
vec2 Label::penBefore(const std::string& words, size_t letter) const {
    const TextLayout text = arranged(words);
    return letter < text.letters.size() ? text.letters[letter].pen : text.lines.back().end;
}

/// Four vertices for each letter, from the top left clockwise.
static std::vector<Vertex> drawLetters(const TextLayout& text, Font& font, float scale) {
    std::vector<Vertex> vertices;
    vertices.reserve(4 * text.letters.size() + 4);
    for (const TextLine& line : text.lines)
        for (size_t i = line.from; i < line.to; ++i) {
            const Letter& letter = text.letters[i];
            // Must round just as layOut does, or other pictures would be drawn than those that
            // were measured.
            const int pixels = std::max(toInt(std::round(letter.size * scale)), 1);
            // Letters that show nothing still get four vertices, so letter i begins at vertex 4 *
            // i.
            const bool isSeen = !letter.isEmpty && letter.code != '\n' && !line.isCut;
            const Glyph* const glyph = isSeen ? font.glyph(letter.code, pixels, letter.style) : nullptr;
            const float unit = letter.size / static_cast<float>(pixels);
            // A gap for a picture is as high as its letters would be, and shows nothing.
            Area box{0, 0, letter.isEmpty ? letter.advance : 0, letter.isEmpty && letter.advance > 0 ? letter.size : 0};
            if (glyph) box = {glyph->box.x * unit, glyph->box.y * unit, glyph->box.width * unit, glyph->box.height * unit};
            const vec2 low = letter.pen + vec2{box.x, box.y}, high = low + vec2{box.width, box.height};
            const vec2 from = glyph ? glyph->uvLow : vec2{}, to = glyph ? glyph->uvHigh : vec2{};
            const auto corner = [&](vec2 at, vec2 uv) {
                vertices.push_back({.position = {at.x, at.y, 0}, .colour = letter.colour, .uv = {uv}});
            };
            corner({low.x, high.y}, {from.x, to.y});
            corner(high, to);
            corner({high.x, low.y}, {to.x, from.y});
            corner(low, from);
        }
    return vertices;
}

std::vector<Vertex> Label::quads(const std::string& words) const {
    const TextLayout text = arranged(words);
    std::vector<Vertex> vertices = drawLetters(text, used(), raster());
    const vec2 end = text.lines.back().end;
    vertices.insert(vertices.end(), 4, Vertex{.position = {end.x, end.y, 0}, .colour = colour});
    return vertices;
}

void Label::fill(FlatMesh& mesh) {
    Font& font = used();
    std::vector<Vertex> all = quads(shownText());
    // fontVersion still holds the last drawing's version, or -1, so the first drawing builds twice
    // as well.
    if (fontVersion != font.version()) all = quads(shownText());   // the letters have moved in the texture meanwhile
    fontVersion = font.version(), drawnAt = raster();
    // Leaves out the four closing vertices: three letters make 16, and quads begin at 0, 4 and 8.
    for (size_t i = 0; i + 8 <= all.size(); i += 4) mesh.quad({all[i], all[i + 1], all[i + 2], all[i + 3]});
}

bool Label::isOutdated() const { return fontVersion != used().version() || drawnAt != raster(); }

// ---- texts in the world ----

Font& ShownText::used() const {
    if (font()) return *font();
    if (!usual) usual = Font::usual();
    return *usual;
}

TextLayout ShownText::layout() const {
    // The scale is pixels for each metre: sharpness 48 at a characterSize of 0.5 gives 96, so a
    // letter of 0.5 gets its 48 pixels.
    return layOut(readLetters(text(), true, characterSize, style, colour), used(), static_cast<float>(sharpness()) / characterSize(), 1e9f,
                  characterSize, lineSpacing);
}
vec2 ShownText::size() const { return layout().size; }

void ShownText::show(Stage& stage) {
    for (int tries = 0; tries < 3 && (!mesh || fontVersion != used().version()); ++tries) {
        // Taken before the layout, so that a restart during it shows as a difference and the loop
        // goes round again. Opening a font for the first time counts as one. After three tries the
        // rest waits for the next call.
        fontVersion = used().version();
        TextLayout laid = layout();
        const auto share = [](TextAlign of) { return vec2{static_cast<float>(static_cast<int>(of) % 3) / 2, static_cast<float>(static_cast<int>(of) / 3) / 2}; };
        // The text hangs down from 0, so a centred one of 4 by 1 is moved by -2 and 0.5.
        const vec2 start{-laid.size.x * share(anchor).x, laid.size.y * share(anchor).y};
        for (const TextLine& line : laid.lines)
            for (size_t i = line.from; i < line.to; ++i)
                laid.letters[i].pen += start + vec2{(laid.size.x - line.width) * share(align).x, 0};
        FlatMesh flat;
        const std::vector<Vertex> all = drawLetters(laid, used(), static_cast<float>(sharpness()) / characterSize());
        for (size_t i = 0; i < all.size(); i += 4) flat.quad({all[i], all[i + 1], all[i + 2], all[i + 3]});
        mesh = makeAsset<Mesh>();
        copyMesh(flat, *mesh);
    }
    if (materials.empty()) materials = {makeAsset<Material>("sprite")};
    // Set on each call, because a restart replaces the texture object itself.
    overrides.set("_MainTex", used().texture());
    DrawItem item;
    item.place = node->matrix();
    put(stage, mesh, item);
}

}  // namespace engine
