/*
 * Finds system fonts by file name and draws their letters with FreeType. open() gives a number
 * that indexes `list`, and letter() and lines() take that number. A letter is loaded as an
 * outline, thickened or slanted if asked, and only then rendered to a grey picture, whose rows are
 * copied out from the bottom up.
 */
#include "engine/backends/freetype_glyphs.h"

#include <filesystem>
#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

namespace engine {
namespace {

/// Where the system keeps its fonts, in folders of any depth.
constexpr const char* fontFolders[] = {"/usr/share/fonts", "/usr/local/share/fonts"};

std::optional<std::filesystem::path> findFont(const std::string& file) {
    std::error_code ignored;                           // a folder that is missing or closed has no fonts
    for (const char* folder : fontFolders) {
        std::filesystem::recursive_directory_iterator entry(folder, ignored), end;
        // increment() reports an unreadable folder through the error code, where ++ would throw.
        // An error ends the walk below this root, and the next root gets its turn.
        for (; !ignored && entry != end; entry.increment(ignored))
            if (entry->path().filename() == file) return entry->path();
    }
    return {};
}

constexpr float fraction = 64;                         // FreeType counts pixels in 64ths, line lengths in 65536ths

class FreeTypeGlyphs final : public GlyphSource {
  public:
    FreeTypeGlyphs() { if (FT_Init_FreeType(&library)) throw std::runtime_error("letters cannot be drawn"); }
    ~FreeTypeGlyphs() override { FT_Done_FreeType(library); }              // the faces end with it

    int open(const std::string& file) override {
        if (const auto known = faces.find(file); known != faces.end()) return known->second;
        const auto path = findFont(file);
        FT_Face face = nullptr;
        int number = -1;
        if (path && !FT_New_Face(library, path->c_str(), 0, &face)) {
            number = static_cast<int>(list.size());
            list.push_back(face);
        }
        // Failures are remembered as -1 as well, so a missing font costs one walk through the
        // folders, not one for each call.
        return faces[file] = number;
    }

    std::optional<Letter> letter(int font, char32_t code, int pixels, bool bold, bool italic) override {
        // The -1 of a failed open() turns into a huge index here, and at() throws
        // std::out_of_range.
        const FT_Face face = list.at(static_cast<size_t>(font));
        const FT_UInt glyph = FT_Get_Char_Index(face, code);
        // Glyph 0 means that the font lacks the character. A space does have a glyph and comes
        // back as a letter with an advance and no picture.
        if (!glyph || FT_Set_Pixel_Sizes(face, 0, static_cast<FT_UInt>(pixels)) || FT_Load_Glyph(face, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP))
            return {};
        const FT_GlyphSlot slot = face->glyph;
        Letter letter;
        letter.advance = static_cast<float>(slot->linearHoriAdvance) / 65536;
        if (slot->format != FT_GLYPH_FORMAT_OUTLINE) return letter;
        if (bold) {
            // At 48 pixels the strength is 2: the outline grows by 128 64ths, and the advance by
            // the same 2 pixels, so that bold letters don't run into each other.
            const float strength = static_cast<float>(pixels) / 24;
            FT_Outline_Embolden(&slot->outline, static_cast<FT_Pos>(strength * fraction));
            letter.advance += strength;
        }
        if (italic) {
            // In 16.16 fixed point, 0x3700 is about 0.215: a point 100 above the baseline moves
            // 21.5 to the right, and heights stay.
            const FT_Matrix slant{0x10000, 0x3700, 0, 0x10000};
            FT_Outline_Transform(&slot->outline, &slant);
        }
        if (FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL)) return letter;
        const FT_Bitmap& bitmap = slot->bitmap;
        letter.left = slot->bitmap_left, letter.top = slot->bitmap_top;
        letter.width = static_cast<int>(bitmap.width), letter.height = static_cast<int>(bitmap.rows);
        // FreeType's rendered rows start at the top. `pitch` is the step from row to row and can
        // exceed the width, so just `width` bytes of each are taken.
        for (int row = letter.height - 1; row >= 0; --row) {
            const uint8_t* line = bitmap.buffer + row * bitmap.pitch;
            letter.opacity.insert(letter.opacity.end(), line, line + letter.width);
        }
        return letter;
    }

    Lines lines(int font) override {
        const FT_Face face = list.at(static_cast<size_t>(font));
        // Fonts without outlines may have 0 units, hence the 1. FreeType's descender is negative
        // below the baseline: -512 of 2048 units gives a descent of 0.25.
        const auto unit = static_cast<float>(std::max<int>(face->units_per_EM, 1));
        return {static_cast<float>(face->ascender) / unit, -static_cast<float>(face->descender) / unit};
    }

  private:
    FT_Library library = nullptr;
    std::map<std::string, int> faces;                  // -1: there is none
    std::vector<FT_Face> list;
};

}  // namespace

std::unique_ptr<GlyphSource> makeGlyphs() { return std::make_unique<FreeTypeGlyphs>(); }

}  // namespace engine
