#include "modules/show/cloth.h"

#include <cctype>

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
            if (character.size() == 1) character[0] = char(std::toupper(character[0]));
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
