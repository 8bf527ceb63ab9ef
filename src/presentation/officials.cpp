/*
 * Dresses the officials and handles the things they carry. One plain material is made from the kit
 * that a script picks against the cloths of both teams, and each official gets a copy with his
 * name. The flags and the card exist only after load(); then they can be put into hands and the
 * card's colour chosen.
 */
#include "presentation/officials.h"

#include "engine/template.h"
#include "football/lobby_records.h"
#include "modules/show/cloth.h"
#include "presentation/looks/team_looks.h"

using namespace engine;

RefereeKit::RefereeKit(const TeamInfo& teamA, const TeamInfo& teamB) {
    const ClothInfo &a = teamA.cloth, &b = teamB.cloth;
    const auto chosen = callService<RefereeClothColors>("TeamManageService", "CSGetRefereeClothDatas", a.clothId, a.colors, b.clothId, b.colors);
    // With no answer plain stays null, and of() then returns null as well.
    if (!chosen) return;
    kit = {.colors = chosen->colors, .clothId = chosen->clothId};
    layout = ClothModule::Instance().GetClothConfigById(kit.clothId);
    const Asset<Material> cloth = load<Material>("player/low_model/cloth/kit");
    plain = makeKit(cloth ? *cloth : Material("lit"), kit, layout, "N", TeamLooks::getClothTexture(kit, "N"));
}

Asset<Material> RefereeKit::of(const PlayerPropertyConfigData& official) const {
    if (!plain) return {};
    // Printing changes the material, so each name goes on a copy and plain stays without one.
    const Asset<Material> own = makeAsset<Material>(*plain);
    print(*own, kit, layout, TeamLooks::nameOnShirt(official), "");
    return own;
}

void OfficialsThings::load() {
    for (Handle<Node>& flag : flags) flag = instantiate(engine::load<Template>("models/officials/flag"));
    card = instantiate(engine::load<Template>("models/officials/card"));
}

void OfficialsThings::hold(Handle<Node> thing, Handle<Node> hand) {
    if (thing && thing->parent() != hand) thing->setParent(hand, Keep::local);
}

void OfficialsThings::show(ReferManCard which) const {
    if (!card) return;
    // Any other value switches both off.
    card->child("yellow")->setActive(which == ReferManCard::YellowCard);
    card->child("red")->setActive(which == ReferManCard::RedCard);
}
