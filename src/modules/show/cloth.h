#pragma once
// What shirts are made of: their patterns and other pictures, and numbers and names, put together from a picture for each
// character. The lobby's scripts know the kits and their fonts.
#include "football/lobby_looks.h"
#include "modules/module.h"
#include "presentation/looks/channels.h"
#include "presentation/looks/last_used.h"
#include "scripting/script.h"

struct ClothInfo;
struct MatchInfo;

struct ClothModule : ModuleSingleton<ClothModule> {
    using Texture = ResManger::Texture;

    // Null for an empty text. A character that the font lacks is left out.
    Texture GetClothNumTexture2D(int fontId, const std::string& num);
    Texture GetClothNameTexture2D(int fontId, const std::string& name);

    // Null, with a line in the log, when there is none of that name.
    static Texture GetClothMaskTex(const std::string& texName) { return ResManger::loadTexture("clothes/mask/" + texName); }
    static Texture GetClothNormalTex(const std::string& texName) { return ResManger::loadTexture("clothes/normal/" + texName); }
    static Texture GetClothSpecularTex(const std::string& texName) { return ResManger::loadTexture("clothes/gloss/" + texName); }
    static Texture GetClothClassicTex(const std::string& texName) { return ResManger::loadTexture("clothes/classic/" + texName); }
    /// The pattern of a kit. Nothing, with a line in the log, for a missing or broken one.
    static std::optional<XCloth2D> GetCloth2D(const std::string& cloth2DFileName);

    // ---- the lobby's scripts ----

    int GetFontWidthById(int id, const std::string& c) const { return ask("CSGetFontWidthByFontId", 0, id, c); }
    int GetNameFontWidthById(int id, const std::string& c) const { return ask("CSGetNameFontWidthByFontId", 0, id, c); }
    ClothConfigData GetClothConfigById(int id) const { return ask("CSGetClothDataByFontId", ClothConfigData(), id); }
    std::string GetClothNeckResName(int neckId, bool isLong) const { return ask("CSGetNeckResName", std::string(), neckId, isLong); }

    // Whether one can tell two kits apart, which nobody doubts where there are no scripts.
    using Colours = std::vector<colour>;
    float NewGetDistance(const Colours& A, const Colours& B, int clothAId, int clothBId) const {
        return ask("CSGetNeedClothCompareDistance", 0.f, A, B, clothAId, clothBId);
    }
    float GetMaxDistance() const { return ask("GetColorSimilarThreshold", 0.f); }
    bool IsClothColorSimiliar(const Colours& A, const Colours& B) const { return ask("IsClothColorSimiliar", false, A, B); }
    float GetDistance(colour A, colour B) const { return ask("GetDistance", 200.f, A, B); }
    /// Whole kits, which scripts may know to be alike in spite of their colours.
    bool IsClothColorSimiliar(const ClothInfo& clothA, const ClothInfo& clothB) const;
    float getColorMaxDis(const ClothInfo& a, const ClothInfo& b) const;

    static constexpr colour RevertColor(colour A) { return {1 - A.r, 1 - A.g, 1 - A.b, 1}; }
    /// Of side A and side B on the small map. Where their kits are alike, the opponent's colour is turned round.
    std::array<colour, 2> GetMiniMapColor(const MatchInfo&) const;

  private:
    template <class T, class... Arguments>
    static T ask(std::string_view function, T usual, const Arguments&... arguments) {
        return callService<T>("ClothModuleService", function, arguments...).value_or(std::move(usual));
    }
    enum class Kind { number, name };
    Texture write(Kind, int fontId, const std::string& text) const;

    struct Key { Kind kind; int fontId; std::string content; bool operator==(const Key&) const = default; };
    LastUsed<Key, Texture> caches;
};
