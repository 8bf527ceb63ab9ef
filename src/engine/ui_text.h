#pragma once
// Texts of windows, and the fonts that they are written in.
//
// A label understands marks for parts of its text: <b>, <i>, <size=20>, <color=#ff0000>, each closed as </b>, and
// <quad size=20 width=1.5/>, which leaves a gap of size by size * width units for a picture.
#include "core/event.h"
#include "engine/ui_graphic.h"

namespace engine {

ENUM(TextStyle, normal, bold, italic, boldItalic)
ENUM(TextAlign, upperLeft, upperCentre, upperRight, left, centre, right, lowerLeft, lowerCentre, lowerRight)

/// One letter in one size, in pixels, from the point where the pen stands on the line.
struct Glyph {
    float advance = 0;
    Area box{0, 0, 0, 0};
    vec2 uvLow, uvHigh;                                          ///< in the font's texture
};

/// Letters of one or more font files; the first file that has a letter serves. They are drawn into one texture when they
/// are first asked for. Headless there are none, and all texts are 0 wide.
class Font {
  public:
    explicit Font(std::vector<std::string> files) : files(std::move(files)) {}
    /// None for a letter that no file has. It stands until the next call.
    const Glyph* glyph(char32_t letter, int size, TextStyle style);
    void request(std::string_view letters, int size, TextStyle style);
    const Asset<Texture>& texture();
    GlyphSource::Lines lines();                                  ///< above and below the pen, for a size of 1
    float lineHeight(float size) { return (lines().ascent + lines().descent) * size; }
    /// The texture was full and began anew: all places in it have changed. Labels see to themselves.
    Event<> rebuilt;
    int version() const { return rebuilds; }

    static Asset<Font> usual();                                  ///< for labels without one

  private:
    struct Key { char32_t letter; int size; TextStyle style; auto operator<=>(const Key&) const = default; };
    void open();
    void restart(int size);
    std::vector<std::string> files;
    int openedIn = -1;                                           // the number of the glyph source
    std::vector<int> faces;                                      // of that source
    std::map<Key, std::optional<Glyph>> glyphs;
    Asset<Texture> sheet;
    int x = 0, y = 0, row = 0, rebuilds = 0;                     // where the next letter goes
};
template <> struct AssetKind<Font> {
    static constexpr const char* extensions[] = {".font"};       ///< a list of files: their names among the system's fonts
    static std::shared_ptr<Font> read(std::span<const uint8_t> bytes, const std::string& path);
    static std::shared_ptr<Font> standIn() { return Font::usual(); }
};

struct TextLayout;

struct Label : Graphic {
    Watched<std::string> text{this};
    Watched<Asset<Font>> font{this};
    Watched<int> size{this, 14};
    Watched<TextStyle> style{this};
    Watched<TextAlign> align{this};
    Watched<bool> wrap{this, true}, cut{this};                   ///< breaks lines at the box's edge; leaves out lines below it
    Watched<float> lineSpacing{this, 1};
    Watched<int> bestLow{this}, bestHigh{this};                  ///< best fit: the largest size between them that fits
    Watched<bool> marks{this, true};                             ///< understands <b> and the like

    float preferredWidth() const { return measure(1e9f).x; }
    /// What is written in place of `text`.
    virtual std::string shownText() const { return text; }
    /// The vertices of another text in this label's box and style: four for each letter, from the top left clockwise,
    /// empty ones for marks, and four more at the end.
    std::vector<Vertex> quads(const std::string&) const;
    vec2 penBefore(const std::string&, size_t letter) const;     ///< where a letter of another text would begin, on its line

    void fill(FlatMesh&) override;
    Asset<Texture> mainTexture() const override { return used().texture(); }
    std::optional<vec2> wanted(float width) const override { return measure(width); }
    FIELDS_WITH_BASE(Label, Graphic, text, font, size, style, align, wrap, cut, lineSpacing, bestLow, bestHigh, marks)

    bool isOutdated() const override;

  private:
    Font& used() const;
    vec2 measure(float width) const;
    TextLayout arranged(const std::string&) const;
    int fitted(const std::string&, vec2 room) const;             // the size of its letters
    float raster() const;                                        // pixels in one unit
    mutable Asset<Font> usual;
    int fontVersion = -1;                                        // as last drawn
    float drawnAt = 0;
};
/// Text in the world: on boards, above heads. The node stands at the anchor.
struct ShownText : Shown {
    Watched<std::string> text{this};
    Watched<Asset<Font>> font{this};
    Watched<float> characterSize{this, 1};                       ///< metres
    Watched<TextStyle> style{this};
    Watched<TextAlign> anchor{this};                             ///< which corner of the text is at the node
    Watched<TextAlign> align{this};                              ///< of its lines: left, centre or right
    Watched<float> lineSpacing{this, 1};
    Watched<Colour> colour{this, Colour::white()};
    Watched<int> sharpness{this, 48};                            ///< pixels in a letter's picture
    vec2 size() const;                                           ///< metres
    void show(Stage&) override;
    void fieldsSet() override { mesh.reset(); }
    FIELDS_WITH_BASE(ShownText, Shown, text, font, characterSize, style, anchor, align, lineSpacing, colour, sharpness)

  private:
    TextLayout layout() const;
    Font& used() const;
    mutable Asset<Font> usual;
    Asset<Mesh> mesh;
    int fontVersion = -1;
};

}  // namespace engine
