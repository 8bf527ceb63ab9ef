#include "modules/show/cloth.h"

#include "core/tasks.h"
#include "core/utf8.h"
#include "football/match_info.h"

using Texture2D = ResManger::Texture;

std::optional<XCloth2D> ClothModule::GetCloth2D(const std::string& cloth2DFileName) {
    const std::string path = formatText("clothes/clothes/{0}.bytes", cloth2DFileName);
    std::optional<XCloth2D> pattern;
    const std::optional<Bytes> file = DataFiles::loadLz4Bytes(path);
    if (file) runGuarded(path, [&] { pattern.emplace(*file); });
    else XLogger::LogErrorFormat("there is no kit {0}", path);
    return pattern;
}

Texture2D ClothModule::GetClothNumTexture2D(int fontId, const std::string& num) {
    return num.empty() ? nullptr : caches.get({Kind::number, fontId, num}, [&] { return write(Kind::number, fontId, num); });
}
Texture2D ClothModule::GetClothNameTexture2D(int fontId, const std::string& name) {
    return name.empty() ? nullptr : caches.get({Kind::name, fontId, name}, [&] { return write(Kind::name, fontId, name); });
}

/// Of Latin, Greek and Cyrillic letters, whatever the device's language is.
static char32_t capital(char32_t letter) {
    const auto isIn = [letter](char32_t first, char32_t last) { return letter >= first && letter <= last; };
    if (isIn('a', 'z') || (isIn(0xE0, 0xFE) && letter != 0xF7) || isIn(0x3B1, 0x3C1) || isIn(0x3C3, 0x3C9) || isIn(0x430, 0x44F)) return letter - 0x20;
    if (isIn(0x450, 0x45F)) return letter - 0x50;
    if (letter == 0xFF) return 0x178;                  // y with two dots
    const bool isEven = letter % 2 == 0;               // in this range each capital stands before its small letter
    if (isIn(0x139, 0x148) || isIn(0x179, 0x17E)) return isEven ? letter - 1 : letter;
    return isIn(0x100, 0x137) || isIn(0x14A, 0x177) ? isEven ? letter : letter - 1 : letter;
}

Texture2D ClothModule::write(Kind kind, int fontId, const std::string& text) const {
    struct Letter { Texture2D picture; int width; };
    std::vector<Letter> letters;
    int wide = 0, high = 0;
    for (size_t at = 0; at < text.size();) {
        const size_t from = at;
        nextCharacter(text, at);
        std::string character = text.substr(from, at - from);
        if (kind == Kind::name) {
            if (character == " " || character == "-" || character == ".") continue;
            size_t start = 0;
            const char32_t letter = nextCharacter(character, start);
            character.clear();
            appendCharacter(character, capital(letter));
        }
        const Texture2D picture = engine::load<engine::Texture>((kind == Kind::name ? "clothes/eng/" : "clothes/num/") + std::to_string(fontId) + character);
        if (!picture) continue;
        // Who plays without the lobby has letters as wide as their pictures.
        const int known = kind == Kind::name ? GetNameFontWidthById(fontId, character) : GetFontWidthById(fontId, character);
        const int width = known > 0 ? known : picture->width();
        letters.push_back({picture, width});
        wide += width, high = std::max(high, picture->height());
    }
    const Texture2D made = newPicture(wide, high, kind == Kind::name ? "ClothModule 144" : "ClothModule 106");
    int x = 0;
    for (const Letter& letter : letters) {
        const int height = letter.picture->height();
        Texture2DExtension::combine(made, letter.picture, x + letter.width / 2, height / 2, letter.width, height);
        x += letter.width;
    }
    Texture2DExtension::cleanBorder(made);
    made->wrap = engine::Wrap::clamp;
    made->mips = true;                                 // from the stands, letters would flicker without
    made->compress();
    made->apply(true);
    return made;
}

// ---- kits that are alike ----

bool ClothModule::IsClothColorSimiliar(const ClothInfo& clothA, const ClothInfo& clothB) const {
    return ask("CSIsClothColorSimiliar", false, clothA.colors, clothB.colors, clothA.clothId, clothB.clothId);
}
float ClothModule::getColorMaxDis(const ClothInfo& a, const ClothInfo& b) const {
    return NewGetDistance(a.colors, b.colors, a.clothId, b.clothId);
}

std::array<colour, 2> ClothModule::GetMiniMapColor(const MatchInfo& match) const {
    const ClothInfo &a = match.teamA->cloth, &b = match.teamB->cloth;
    const auto first = [](const ClothInfo& kit) { return kit.colors.empty() ? colour::white() : kit.colors[0]; };
    std::array colours{first(a), first(b)};
    colour& other = colours[match.mySide == TeamCamp::A ? 1 : 0];
    if (IsClothColorSimiliar(a.colors, b.colors)) other = RevertColor(other);
    return colours;
}
