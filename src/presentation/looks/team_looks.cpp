/*
 * Dresses a footballer: dress copies the cloth's material, gives it the pattern and colours of the
 * team's kit, then adds emblem, sponsor, name and number where the kit's layout puts them.
 * TeamLooks keeps the team's pictures after their first use, so many materials can share them,
 * until release forgets them. Layouts are vectors of scale and offset, in which an x of 0 means
 * that there is no layout. What a kit lacks is mostly left as the copied material has it.
 */
#include "presentation/looks/team_looks.h"

#include "config/settings/switches.h"
#include "modules/show/cloth.h"
#include "modules/show/emblem.h"
#include "resources/pictures.h"

using namespace engine;
using Texture2D = ResManger::Texture;

// ---- pictures ----

std::string GetTeamSponsorTextureRes(int id) { return callService<std::string>("ClubService", "CSGetSponsorResNameById", id).value_or(""); }
Texture2D GetTeamSponsorTexture2D(const SponsorInfo& sponsor) { return GetTexture2D(GetTeamSponsorTexture2DRes(sponsor)); }

/// Makes it once. That there is none is worth knowing too.
template <class Make> static const Texture2D& kept(std::optional<Texture2D>& known, Make&& make) {
    // This tests the optional, not the picture: a null picture inside counts as known and is not
    // looked for again until release.
    if (!known) known = make();
    return *known;
}

Texture2D TeamLooks::GetTeamEmblemTexture2D() {
    return kept(emblem, [&] { return TeamEmblemModule::Instance().GetTeamEmblemTexture2D(team.emblem); });
}
Texture2D TeamLooks::GetGuildTeamEmblemTexture2D() {
    return kept(guildEmblem, [&] { return TeamEmblemModule::Instance().GetTeamGuildEmblemTexture2D(team.guildEmblem); });
}
Texture2D TeamLooks::GetTeamSponsorTexture2D(bool isGK) {
    // The flag is the index: 0 for the field players, 1 for the goalkeeper. The leading :: reaches
    // the free function, which the member of the same name would otherwise hide.
    return kept(sponsors[isGK], [&] { return ::GetTeamSponsorTexture2D(isGK ? team.sponsorGK : team.sponsor); });
}

Texture2D TeamLooks::GetTeamClothTexture2D(bool isGk, const std::string& clothType) {
    const ClothInfo& kit = clothOf(isGk);
    // With a cut for each man, one slot per kit cannot hold them all, so nothing is kept and each
    // call makes the picture anew. Otherwise the first cut asked for fills the slot and serves
    // every later call, whatever its clothType.
    if (FuncSwitchConfig::Singleton().useZIVClothTypeInBattle) return getClothTexture(kit, clothType);  // each man has his own cut
    return kept(cloths[isGk], [&] { return getClothTexture(kit, clothType); });
}

/// What a kit's pictures are called. Matches have smaller ones.
static std::string picturesOf(const ClothConfigData& layout, const std::string& clothType) {
    const std::string name = layout.GetClothTexture2D(clothType);
    // An empty name stays empty, since callers take that as a sign that there is no picture; a
    // bare "_l" would get past their check.
    return name.empty() || FuncSwitchConfig::Singleton().UseHighModelOnTheMatch ? name : name + "_l";
}

Texture2D TeamLooks::getClothTexture(const ClothInfo& info, const std::string& clothType) {
    const ClothConfigData layout = ClothModule::Instance().GetClothConfigById(info.clothId);
    const std::string name = picturesOf(layout, clothType);
    if (name.empty()) return {};
    constexpr int classic = 3;                         // a finished picture, which has its colours
    if (layout.template_type == classic) return ClothModule::GetClothClassicTex(name);
    const std::optional<XCloth2D> pattern = ClothModule::GetCloth2D(name);
    if (!pattern) return {};
    const Texture texture = pattern->parseWithoutCompressAndReadable(info.colors);
    texture->mips = true;
    texture->compress();
    // The pixels stay readable only when SkinCombine is on.
    texture->apply(!FuncSwitchConfig::Singleton().SkinCombine);
    return texture;
}

void TeamLooks::release() {
    emblem.reset(), guildEmblem.reset();
    // Here {} is an empty optional, not a null picture, so the next call makes the picture again.
    // Materials that already hold one keep it.
    for (auto* both : {&sponsors, &cloths}) both->fill({});
}

// ---- kits ----

/// Places in a kit's list of colours, behind the seven of its pattern.
static constexpr size_t upperNumber = 7, lowerNumber = 8, sponsorColour = 9;

static void setColour(Material& kit, const char* property, const ClothInfo& info, size_t place) {
    // Lists of colours may be shorter: with eight colours, places 0 to 7, only the upper number
    // gets its own, and the others stay as the material has them.
    if (place < info.colors.size()) kit.set(property, info.colors[place]);
}
/// Scale and offset; a layout that nobody has made leaves it where the material has it.
static void place(Material& kit, const char* property, vec4 where) {
    if (where.x != 0) kit.place(property, {where.x, where.y}, {where.z, where.w});
}

/// Some kits have relief and gloss of their own, in pictures of the same name.
static void addFeel(Material& kit, const std::string& name) {
    if (name.empty()) return;
    // The name is the one from picturesOf, so a kit with "_l" looks for its relief and gloss under
    // that name too. Where none is found, the material's own stays.
    for (const auto& [property, folder] : {std::pair("_Normalmap", "clothes/normal/"), {"_MixMap", "clothes/gloss/"}})
        if (const Asset<Texture> picture = load<Texture>(folder + name)) kit.set(property, picture);
}

ResManger::Material makeKit(const Material& cloth, const ClothInfo& info, const ClothConfigData& layout, const std::string& clothType, const Texture2D& picture) {
    // A copy, because the cloth passed in may serve other kits and must not take on these colours.
    const auto kit = makeAsset<Material>(cloth);
    addFeel(*kit, picturesOf(layout, clothType));
    // A ready picture already has its colours, so colouring by the material is switched off.
    // Without one, the list of colours goes to the material instead, provided that it is long
    // enough.
    if (picture) {
        kit->set("_Albedo", picture);
        kit->keyword("USE_CLOTH_COLOR", false);
    } else if (info.colors.size() >= XCloth2D::allColours) {
        kit->set("_clothColors", std::vector<Colour>(info.colors.begin(), info.colors.begin() + XCloth2D::allColours));
    }
    setColour(*kit, "_NumberUpColor", info, upperNumber);
    setColour(*kit, "_NumberDownColor", info, lowerNumber);
    setColour(*kit, "_SponsorColor", info, sponsorColour);
    place(*kit, "_TeamEmblemTex", layout.mat_teamemblem_up);
    // The lower emblem has no texture of its own here; its place is handed over whole, as a plain
    // vector.
    if (layout.mat_teamemblem_down.x != 0) kit->set("_TeamEmblemDown", layout.mat_teamemblem_down);
    return kit;
}

/// A picture in the middle of its place, as large as it has room there without losing its shape. The kit's picture spans a metre round the trunk, and two metres
/// upward.
static vec4 fitted(const Texture2D& picture, vec4 where) {
    constexpr float upward = 2;
    // A larger scale makes a smaller picture. For a scale of 4 by 4 the place is 1/4 m wide and
    // 2/4 m high, so room is 0.5. A square picture has wide = 1, which gives closerX = 1 and
    // closerY = 2: the scale becomes 4 by 8, and the picture 1/4 m each way. where.x must not be
    // 0, which callers check first.
    const float wide = float(picture->width()) / float(picture->height()), room = where.y / where.x / upward;
    const float closerX = std::max(room / wide, 1.0f), closerY = std::max(wide / room, 1.0f);
    // Offsets are stretched around 0.5, the picture's middle, so the middle stays on the same spot
    // of the shirt. A scale of 4 with offset -1 shows it at 1.5 / 4; doubled, 8 with -2.5 shows it
    // at 3 / 8, the same.
    return {where.x * closerX, where.y * closerY, (where.z - 0.5f) * closerX + 0.5f, (where.w - 0.5f) * closerY + 0.5f};
}

void print(Material& kit, const ClothInfo& fonts, const ClothConfigData& layout, const std::string& name, const std::string& number) {
    const auto add = [&](const char* property, const Texture2D& picture, vec4 where) {
        if (!picture) return;
        kit.set(property, picture);
        if (where.x != 0) place(kit, property, fitted(picture, where));
    };
    add("_NameTex", ClothModule::Instance().GetClothNameTexture2D(fonts.nameFontId, name), layout.mat_name);
    const Texture2D digits = ClothModule::Instance().GetClothNumTexture2D(fonts.fontId, number);
    add("_NumberTex", digits, layout.mat_num_up);
    // The same picture of the number is shown a second time, so only its place is set, fitted to
    // the same shape.
    if (digits && layout.mat_num_down.x != 0) kit.set("_NumberDown", fitted(digits, layout.mat_num_down));
}

ResManger::Material TeamLooks::dress(const engine::Material& cloth, bool isGk, const PlayerPropertyConfigData& card) {
    const ClothInfo& info = clothOf(isGk);
    const ClothConfigData layout = ClothModule::Instance().GetClothConfigById(info.clothId);
    // A card that names no cut gets "N", and both the cloth's picture and its relief and gloss are
    // then looked up by that.
    const std::string cut = card.cloth_type.empty() ? "N" : card.cloth_type;
    const Material kit = makeKit(cloth, info, layout, cut, GetTeamClothTexture2D(isGk, cut));
    kit->set("_TeamEmblemTex", GetTeamEmblemTexture2D());
    if (const Texture sponsor = GetTeamSponsorTexture2D(isGk)) {
        kit->set("_TeamSponsor", sponsor);
        // The sponsor is placed here and not in makeKit, because fitting it needs the shape of its
        // picture.
        if (layout.mat_teamsponsor.x != 0) place(*kit, "_TeamSponsor", fitted(sponsor, layout.mat_teamsponsor));
    }
    print(*kit, info, layout, nameOnShirt(card), std::to_string(card.model_number));
    return kit;
}
