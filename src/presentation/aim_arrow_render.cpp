#include "presentation/aim_arrow_render.h"

#include <cmath>

#include "config/settings/shooting.h"
#include "football/sync_setting.h"
#include "match/game_match.h"
#include "match/player/player.h"
#include "presentation/render_time.h"

using namespace engine;

namespace {

constexpr float arrowLength = 5, gap = 0.5f;                // metres; between ball and arrow
/// The curves count their way so that the arrow lies between these two, and they leave the ground at the third.
constexpr float wayBegin = 0.25f, wayEnd = 0.75f, bendBegin = 0.3f;
enum Section { filled, empty, mark };

}  // namespace

// ---- how it bends ----

void AimArrowRender::CurveData::ease(float peakAt, float peak, float share) {
    const float wide = bendBegin - peakAt, newA = wide == 0 ? 0 : -peak / (wide * wide);
    a = std::lerp(a, newA, share);
    b = std::lerp(b, -2 * newA * peakAt, share);
    c = std::lerp(c, peak + newA * peakAt * peakAt, share);
}

float AimArrowRender::CurveData::at(float t) const {
    return t <= bendBegin ? 0 : (a * t * t + b * t + c) * arrowLength / (wayEnd - wayBegin);
}

void AimArrowRender::bend() {
    const AimArrowOnGround& arrow = match.pAimArrowOnGround;
    if (!arrow.bendBy || arrow.bend == AimArrowOnGround::Bend::Straight) return void(aside = upward = {});
    const ShootConfig& config = ShootConfig::Singleton();
    const bool isShot = arrow.bend == AimArrowOnGround::Bend::Shot;
    const ShootConfig::CurveArrowConfig& c = isShot ? config.curveShoot : config.curvePassHigh;
    const Motion& swipe = arrow.bendBy->motionEntity;
    const float most = float(SyncSetting::ms400);
    const float sideways = -float(swipe.freeKickHorizontalRecord), upwards = float(swipe.freeKickVeritcalRecord);
    const bool isLeft = arrow.bendBy->usedFoot == FeetStatus::Left;
    const float spin = isLeft ? (most - sideways) / (2 * most) : (most + sideways) / (-2 * most);
    const float initial = float(c.disHorRatio_Initial) * (isLeft ? 1.f : -1.f), reach = 0.45f;
    const float easing = 1 - std::pow(0.9f, renderTime / SyncSetting::intervalFloat());    // a tenth in a logic frame
    const float widest = initial + (0.9f * spin + 0.1f) * float(c.disHorRatio_Variation);
    aside.ease(float(c.ratioHor) * reach + bendBegin, reach * widest, easing);
    const float highestAt = float(c.ratioVer_Initial) + float(c.ratioVer_Variation) * upwards / most;
    const float charge = clamp01(float(arrow.bendEnergy));
    const float highest = std::lerp(float(c.disVerRatio_Min), float(c.disVerRatio_Max), charge);
    upward.ease(highestAt * reach + bendBegin, reach * highest, easing);
}

// ---- how it looks ----

/// `from` and `to`: shares of its length.
void AimArrowRender::addPiece(int section, float from, float to, float halfWidth, float halfWidthAtEnd) {
    const uint32_t first = uint32_t(mesh->vertices.size());
    for (const auto& [share, half] : {std::pair(from, halfWidth), std::pair(to, halfWidthAtEnd)}) {
        const float t = std::lerp(wayBegin, wayEnd, share);
        const vec3 middle{-aside.at(t), std::max(0.f, upward.at(t)), gap + share * arrowLength};
        for (const float side : {-half, half}) mesh->vertices.push_back(middle + vecRight * side);
    }
    mesh->normals.resize(mesh->vertices.size(), vecUp);
    mesh->uv[0].resize(mesh->vertices.size());         // all of it is paint
    for (const uint32_t corner : {0, 2, 3, 0, 3, 1, 0, 3, 2, 0, 1, 3})             // from both sides
        mesh->sections[size_t(section)].push_back(first + corner);
}

void AimArrowRender::build(float energy, float bestEnergy) {
    constexpr int pieces = 20;
    constexpr float halfWidth = 0.16f, headBegin = 0.86f, headWidth = 0.42f;
    mesh->vertices.clear(), mesh->normals.clear(), mesh->uv[0].clear();
    mesh->sections.assign(3, {});
    const auto add = [&](int section, float from, float to) {
        const auto widthAt = [](float share) { return headWidth * (1 - share) / (1 - headBegin); };
        const bool isHead = from >= headBegin;
        if (to <= from) return;
        addPiece(section, from, to, isHead ? widthAt(from) : halfWidth, isHead ? widthAt(to) : halfWidth);
    };
    for (int i = 0; i < pieces; ++i) {
        const float from = float(i) / pieces, to = float(i + 1) / pieces, border = std::clamp(energy, from, to);
        add(filled, from, border);
        add(empty, border, to);
    }
    if (bestEnergy > 0) addPiece(mark, bestEnergy, bestEnergy + 0.02f, 2 * halfWidth, 2 * halfWidth);
    mesh->changed();
}

void AimArrowRender::onRenderUpdate() {
    const AimArrowOnGround& arrow = match.pAimArrowOnGround;
    const bool isShown = arrow.isEnable && arrow.isSeen && match.playMode == PlayMode::Normal;
    if (!isShown) {
        aside = upward = {};
        if (node) node->setActive(false);
        return;
    }
    if (!node) {
        node = newNode("aim");
        mesh = makeAsset<Mesh>();
        const Handle<ShownMesh> shown = node->add<ShownMesh>();
        shown->mesh = mesh;
        shown->castShadow = false;
        constexpr Colour charged{1, 0.8f, 0.15f, 0.95f}, rest{1, 1, 1, 0.45f}, best{1, 0.25f, 0.15f, 0.95f};
        for (const Colour colour : {charged, rest, best})
            shown->materials.emplace_back(makeAsset<Material>("marking"))->set("_Color", colour);
    }
    node->setActive(true);
    node->setPosition(toFloat(arrow.position.ignoreY()) + vecUp * 0.03f);
    node->setRotation(quat::look(toFloat(arrow.aimDirection), vecUp) * quat::euler({-float(arrow.upAngle), 0, 0}));
    bend();
    build(clamp01(float(arrow.energy)), clamp01(float(arrow.bestEnergy)));
}
