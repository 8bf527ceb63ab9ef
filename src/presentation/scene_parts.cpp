#include "presentation/scene_parts.h"

#include "config/settings/constants.h"
#include "config/tables/contact.h"
#include "core/clock.h"
#include "core/lists.h"
#include "engine/engine.h"
#include "engine/particles.h"
#include "match/player/player.h"
#include "match/touches/touch_areas.h"
#include "presentation/commentary.h"

using namespace engine;

// ---- whose figure it is ----

void PlayerFlag::AttachInfo(Handle<Node> figure, const Player& player) {
    Handle<PlayerFlag> flag = figure->get<PlayerFlag>();
    if (!flag) flag = figure->add<PlayerFlag>();
    flag->playerId = player.ID;
    flag->player = &player;
}

const Player* PlayerFlag::GetInfo(Handle<Node> figure) {
    const Handle<PlayerFlag> flag = figure->get<PlayerFlag>();
    return flag ? flag->player : nullptr;
}

void PlayerFlag::everyFrame() {
    if (area3DId == 0 || !player) return;
    const Area3DDataConfigItem* const area = Area3DDataModule::Instance().getConfig(area3DId);
    if (!area) return;
    const auto corner = [&](int which) {
        const XNumber x = which & 1 ? area->x_max : area->x_min, y = which & 2 ? area->y_max : area->y_min;
        const XNumber z = which & 4 ? area->z_max : area->z_min;
        return toFloat(player->position() + player->right() * x + XVector3::up * y + player->forward() * z);
    };
    for (int from = 0; from < 8; ++from)
        for (const int axis : {1, 2, 4})
            if (!(from & axis)) debugLine(corner(from), corner(from | axis), {0, 1, 0, 1});
}

// ---- light ----

void PlayerMainLight::created() {
    globalProperties().set("_NVStrength", NVStrength);
    globalProperties().set("_EnvStrength", EnvStrength);
    const Handle<Light> light = node->get<Light>();
    if (!light) return;
    const Colour c = light->lamp.colour;
    globalProperties().set("_MarlLightColor", Colour{1 - c.r, 1 - c.g, 1 - c.b, 1 - c.a});
    const bool hasShadows = quality().shadows != Shadow::none;
    const ConstConfig& constants = ConstConfig::Singleton();
    if (Shader::exists("marlune/pbr_cloth"))
        Shader::find("marlune/pbr_cloth")->maxDetail = hasShadows ? constants.nbrBaseHighLOD : constants.nbrBaseLowLOD;
    light->lamp.shadow = hasShadows ? Shadow::hard : Shadow::none;
}

// ---- the stadium ----

bool MatchVenueShowTypeController::stays(ResType kind, MatchVenueShowType shown) {
    using enum ResType;
    static const std::vector<ResType> kinds[] = {
        {None}, {Venue}, {Audience, Venue}, {Flags, Venue}, {None, Audience, Flags, Venue},
        {None, Audience, Flags, VenueDetail, Venue}, {Flags, VenueDetail, Venue}, {VenueDetail, Venue}};
    return size_t(shown) >= std::size(kinds) || contains(kinds[size_t(shown)], kind);
}

void MatchVenueShowTypeController::created() {
    if (!shown) return;
    const bool isHidden = resType == ResType::Flags && Commentary::isReviewed;
    if (isHidden || !stays(resType, *shown)) destroy(node);
}

void ParticleSystemIntervalPlay::switchedOn() { countdown = delay; }

void ParticleSystemIntervalPlay::everyFrame() {
    if (countdown > 0) return void(countdown -= frameClock.delta);
    countdown = interval;
    for (const Handle<Particles>& cloud : node->all<Particles>(Inactive::see)) {
        if (cloud->playing()) cloud->stop();
        cloud->play();
    }
}

void ParticleSystemIntervalPlay::switchedOff() {
    for (const Handle<Particles>& cloud : node->all<Particles>(Inactive::see)) if (cloud->playing()) cloud->stop();
}

/// Others may show the same mesh.
static void grow(Asset<Mesh>& shared, float scale) {
    if (!shared) return;
    shared = makeAsset<Mesh>(*shared);
    Bounds box = shared->bounds();
    box.extents *= scale;
    shared->setBounds(box);
}

void MeshBoundsScaler::created() { if (const auto shown = node->get<ShownMesh>()) grow(shown->mesh, scale); }

// ---- the end ----

void BoundsScaler::apply() {
    for (const Handle<BoundsScaler>& one : everywhere<BoundsScaler>(Inactive::see)) {
        if (const auto skin = one->node->get<ShownSkin>()) grow(skin->mesh, one->scale);
        else if (const auto mesh = one->node->get<ShownMesh>()) grow(mesh->mesh, one->scale);
    }
}
