#include "presentation/team_emblems.h"

#include "core/clock.h"
#include "engine/engine.h"
#include "football/match_info.h"
#include "modules/show/emblem.h"

using namespace engine;

void Fight_emblem::show(const TeamInfo& a, const TeamInfo& b) {
    constexpr float usual = 16 / 9.0f, aboveGrass = 0.03f;
    const float fits = std::min(1.0f, float(screen().width) / float(screen().height) / usual);     // also into a narrow picture
    const float size = 9 * fits, fromMiddle = 12 * fits;
    const Handle<Fight_emblem> both = newNode("team_emblem")->add<Fight_emblem>();
    for (const TeamInfo* const team : {&a, &b}) {
        const Handle<Node> sheet = newNode("emblem", both->node);
        const float x = team->location == TeamPosition::Left ? -fromMiddle : fromMiddle;
        sheet->setLocal({x, aboveGrass, 0}, quat::euler(90, 0, 0));
        sheet->setLocalScale(vecOne * size);
        const Handle<ShownMesh> shown = sheet->add<ShownMesh>();
        const Asset<Material>& look = both->looks[team == &b] = makeAsset<Material>("sprite");
        look->set("_MainTex", TeamEmblemModule::Instance().GetTeamEmblemTexture2D(team->emblem));
        shown->mesh = Mesh::quad();
        shown->materials = {look};
        shown->castShadow = shown->receiveShadow = false;
    }
    both->everyFrame();
}

void Fight_emblem::everyFrame() {
    constexpr float full = 0.7f, goes = TIME_N1 + TIME_N2;
    time += frameClock.delta;
    if (time > goes + TIME_N3) return destroy(node);
    const float shown = std::min({1.f, time / TIME_N1, 1 - (time - goes) / TIME_N3});
    for (const Asset<Material>& look : looks) look->set("_Color", Colour::white().withAlpha(full * shown));
}
