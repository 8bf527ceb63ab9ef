#include "net/services/looks.h"

#include "config/cells.h"
#include "core/colour_text.h"
#include "football/lobby_looks.h"
#include "scripting/script.h"

namespace looks {
namespace {

ClothInfo computersKit(const AITeamConfigData& team, bool isKeeper) {
    const auto look = callService<AIClothColorConfigData>("TeamManageService", "CSGetAIClothColorConfigDataById", team.cloth_color).value_or(AIClothColorConfigData());
    ClothInfo kit{.fontId = team.numberfont, .nameFontId = team.namefont, .clothId = isKeeper ? look.cloth_type_gk : look.cloth_type,
                  .clothNeckId = look.neck_id, .sponsorId = team.sponsor_id, .replaceIds = team.replaceIds};
    for (const std::string_view colour : splitAt(isKeeper ? look.cloth_color_gk : look.cloth_color, ';'))
        kit.colors.push_back(ColorExtension::ParseColor(colour));
    return kit;
}

EmblemTeamConfigData emblemRow(int id) {
    return callService<EmblemTeamConfigData>("TeamEmblemService", "getEmblemConfigById", id).value_or(EmblemTeamConfigData());
}

void write(const EmblemInfo& info, std::optional<common::TeamEmblem>& emblem) {
    if (!emblem) emblem.emplace();
    const auto append = [](std::vector<uint32_t>& to, const std::vector<colour>& colours) {
        for (const uint32_t packed : ColorExtension::parseToUint(colours)) to.push_back(packed);
    };
    emblem->ID = info.emblemID;
    emblem->FloorID = info.floorId;
    append(emblem->FloorColor, info.floorColor);
    emblem->PatternID = info.patternId;
    append(emblem->PatternColor, info.patternColor);
}

}  // namespace

// ---- kits. A neck or a name's letters that nobody has chosen are the first ones ----

ClothInfo clothInfo(const LuaClothData& kit) {
    return {.colors = ColorExtension::parseInt(kit.colors), .fontId = kit.fontId, .nameFontId = std::max(kit.nameFontId, 1),
            .clothId = kit.templateId, .clothNeckId = std::max(kit.clothNeckId, 1), .sponsorId = kit.sponsorId,
            .replaceIds = kit.replaceIds};
}
ClothInfo clothInfo(const common::ClothData& kit) {
    return {.colors = ColorExtension::parseInt(kit.BodyColors), .fontId = kit.FontID, .nameFontId = std::max(kit.NameFontID, 1),
            .clothId = kit.TemplateID, .clothNeckId = std::max(kit.NeckID, 1), .sponsorId = kit.SponsorID, .replaceIds = {}};
}
ClothInfo clothInfo(const AITeamConfigData& team) { return computersKit(team, false); }
ClothInfo clothInfoGK(const AITeamConfigData& team) { return computersKit(team, true); }

common::ClothData back(const ClothInfo& kit) {
    common::ClothData data;
    data.TemplateID = kit.clothId, data.NeckID = kit.clothNeckId;
    data.FontID = kit.fontId, data.NameFontID = kit.nameFontId, data.SponsorID = kit.sponsorId;
    for (const colour& one : kit.colors) {
        uint32_t packed = 0;
        constexpr float almost = 0.001f;               // what came as a byte goes back as the same one
        for (const float channel : {one.r, one.g, one.b, one.a}) packed = packed << 8 | uint32_t(std::min(clamp01(channel) * 255 + almost, 255.f));
        data.BodyColors.push_back(packed);
    }
    return data;
}

// ---- emblems ----

EmblemInfo emblemInfo(const LuaTeamEmblem& emblem) {
    if (emblem.ID <= 0) return {};
    return {.emblemID = emblem.ID, .floorId = emblem.FloorID, .floorColor = ColorExtension::parseInt(emblem.FloorColor),
            .patternId = emblem.PatternID, .patternColor = ColorExtension::parseInt(emblem.PatternColor),
            .emblemUrl = {}, .emblemIcon = emblem.Icon};
}
EmblemInfo emblemInfo(const msg_struct::playerData4Battle& side) {
    if (!side.Emblem) return {};
    const common::TeamEmblem& emblem = *side.Emblem;
    return {.emblemID = emblem.ID, .floorId = emblem.FloorID, .floorColor = ColorExtension::parseInt(emblem.FloorColor),
            .patternId = emblem.PatternID, .patternColor = ColorExtension::parseInt(emblem.PatternColor),
            .emblemUrl = {}, .emblemIcon = emblemRow(emblem.ID).icon_emblem};
}
EmblemInfo emblemInfo(int emblemId) {
    const EmblemTeamConfigData row = emblemRow(emblemId);
    return {.emblemID = emblemId, .floorId = row.emblemfloor_id, .floorColor = row.floorColor, .patternId = row.emblempattern_id,
            .patternColor = row.patternColor, .emblemUrl = {}, .emblemIcon = row.icon_emblem};
}

void back(const EmblemInfo& info, msg_struct::playerData4Battle& side) { write(info, side.Emblem); }
void guildBack(const EmblemInfo& info, msg_struct::playerData4Battle& side) {
    if (!side.Guild) side.Guild.emplace();
    write(info, side.Guild->Emblem);
}

}  // namespace looks
