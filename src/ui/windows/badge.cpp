/*
 * Paints what identifies a club: emblem and frame through TeamBadge, kit colours as strips in a
 * ColorImage. showClubs does both for the two sides, finding each place by its name and passing
 * over places that the template lacks. Painted emblems are remembered by weak references, so the
 * map by itself keeps no texture alive.
 */
#include "ui/windows/badge.h"

#include "football/match_info.h"
#include "modules/show/cloth.h"
#include "modules/show/emblem.h"
#include "resources/pictures.h"
#include "serialization/json.h"
#include "ui/effects/colours.h"
#include "ui/framework/view.h"

/// Emblems take long to paint, so all windows that are open share them.
static ResManger::Texture emblemOf(const EmblemInfo& emblem) {
    static std::map<std::string, std::weak_ptr<engine::Texture>> shown;
    std::erase_if(shown, [](const auto& one) { return one.second.expired(); });
    // The whole emblem as JSON is the key, so clubs with equal emblems get one texture. Expired
    // entries must be swept before this line: a new entry counts as expired too, and a later sweep
    // would erase it and leave `kept` dangling.
    std::weak_ptr<engine::Texture>& kept = shown[XJsonUtility::ToJson(emblem)];
    ResManger::Texture texture{kept.lock()};
    if (!texture) kept = texture = TeamEmblemModule::Instance().GetTeamEmblemTexture2D(emblem);
    return texture;
}

void TeamBadge::show(const TeamInfo& team) {
    emblem->texture = emblemOf(team.emblem);
    emblem->markShape();
    emblem->node->setActive(bool(emblem->texture));
    showSprite(frame, callService<std::string>("ClubService", "getHeadFreamNameById", team.avatarBoxID).value_or(""));
}

void ShowColorBar(engine::Handle<engine::Graphic> picture, const ClothInfo& cloth) {
    const std::vector<int> strips = ClothModule::Instance().GetClothConfigById(cloth.clothId).battle_colorbar;
    const engine::Handle<ColorImage> bar = picture->node->get<ColorImage>();
    if (strips.empty() || !bar) return;
    bar->colors.clear();
    for (const int strip : strips) {
        // A strip is an index into the kit's colours. With three colours, 2 is the last that
        // counts, while 3 or -1 gives white.
        const colour one =
            strip >= 0 && size_t(strip) < cloth.colors.size() ? cloth.colors[size_t(strip)] : colour::white();
        bar->colors.push_back({one, one, one, one});
    }
    bar->MarkDirty();
}

void showClubs(const UIContext& parts, const TeamInfo& home, const TeamInfo& guests) {
    const struct {
        const TeamInfo& team;
        const char *badge, *bar;
    } sides[] = {{home, "badgeA", "barA"}, {guests, "badgeB", "barB"}};
    for (const auto& side : sides) {
        if (const auto badge = parts.getComponent2<TeamBadge>(side.badge)) badge->show(side.team);
        if (const auto bar = parts.getComponent2<engine::Graphic>(side.bar)) ShowColorBar(bar, side.team.cloth);
    }
}

void showSprite(engine::Handle<engine::SpritePicture> picture, const std::string& name) {
    picture->node->setActive(!name.empty());
    if (!name.empty()) picture->sprite = GetSprite(name);
}

void registerBadges() { engine::registerType<TeamBadge>("TeamBadge"); }
