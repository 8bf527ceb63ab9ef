#include "presentation/ground_marks.h"

#include <cmath>

#include "core/clock.h"
#include "football/match_info.h"
#include "match/game_match.h"
#include "match/pitch/grounds.h"
#include "match/team/match_team.h"
#include "resources/settings.h"

using namespace engine;

// ---- shapes, one metre long along z ----

static Asset<Mesh> flatMesh(const char* name, std::vector<vec3> corners, std::vector<uint32_t> triangles) {
    Mesh mesh;
    mesh.name = name;
    mesh.vertices = std::move(corners);
    mesh.normals.assign(mesh.vertices.size(), vecUp);
    mesh.uv[0].assign(mesh.vertices.size(), vec2());   // all of it is paint
    mesh.sections = {std::move(triangles)};
    return makeAsset<Mesh>(std::move(mesh));
}
static Asset<Mesh> stripe(float width) {
    const float half = width / 2;
    return flatMesh("stripe", {{-half, 0, 0}, {-half, 0, 1}, {half, 0, 1}, {half, 0, 0}}, {0, 1, 2, 0, 2, 3});
}
Asset<Mesh> ringMesh(float inner, float outer) {
    constexpr uint32_t pieces = 32;
    std::vector<vec3> corners;
    std::vector<uint32_t> triangles;
    for (uint32_t i = 0; i < pieces; ++i) {
        const float angle = 2 * float(M_PI) * float(i) / pieces;
        for (const float radius : {inner, outer}) corners.push_back({std::sin(angle) * radius, 0, std::cos(angle) * radius});
        const uint32_t in = 2 * i, out = in + 1, nextIn = 2 * ((i + 1) % pieces), nextOut = nextIn + 1;
        triangles.insert(triangles.end(), {in, out, nextOut, in, nextOut, nextIn});
    }
    return flatMesh("ring", std::move(corners), std::move(triangles));
}

void GroundMark::make(const char* name, Asset<Mesh> mesh) {
    node = newNode(name);
    paint = makeAsset<Material>("marking");
    const Handle<ShownMesh> shown = node->add<ShownMesh>();
    shown->mesh = std::move(mesh);
    shown->materials = {paint};
    shown->castShadow = false;
    hide();
}

void GroundMark::show(vec3 place, vec3 direction, float opacity) {
    if (!node) return;
    node->setPosition({place.x, 0.02f, place.z});
    if (length(direction) > 0) node->lookAt(node->position() + vec3{direction.x, 0, direction.z});
    paint->set("_Color", Colour{1, 1, 1, opacity});
    node->setActive(true);
}

static vec3 placeOf(const Player& player, float lerp) { return ::lerp(toFloat(player.renderPosition), toFloat(player.position()), lerp); }

// ---- the pass ----

PassArrow::PassArrow(const GameMatch& match) : match(match) {
    shaft.make("pass", stripe(0.25f));
    head.make("pass", flatMesh("head", {{-0.5f, 0, 0}, {0, 0, 1}, {0.5f, 0, 0}}, {0, 1, 2}));
    ring.make("receiver", ringMesh(0.8f, 1));
}

XNumber PassArrow::now() const { return match.realTimePassed; }
/// Each step of the tutorial may want it otherwise than the user.
bool PassArrow::isWanted() const {
    return match.setting_enablePassArrow().value_or(GameSettingModule::Instance().enablePassArrow());
}

void PassArrow::showArrow(const Player* player, XVector2 forward) {
    if (!enableInput || !player || !isWanted() || player->team->camp != match.matchInfo->mySide) return;
    passer = player;
    tarForward = forward;
    state = State::Input;
    displayCicle = false;
}
void PassArrow::showCicle(const Player* player, TeamCamp camp) {
    if (!enableInput || camp != match.matchInfo->mySide) return;
    if (player) receiver = player;
    displayCicle = player;
}
void PassArrow::lockArrow(const Player* from, const Player* to) {
    constexpr XNumber moment = XNumber::create_row(409);           // 0.4 seconds
    if (from->team->camp != match.matchInfo->mySide || state != State::Input) return;
    passer = from;
    receiver = to;
    state = State::Lock;
    lockEndTime = now() + moment;
}
void PassArrow::clear(bool atOnce) {
    constexpr XNumber fade = XNumber::create_row(102);             // a tenth of a second
    if (state != State::None) fadeOutEndTime = atOnce ? 0 : now() + fade;
    state = State::None;
}

void PassArrow::checkClear() {
    if (state == State::None) return;
    const bool isOver = state == State::Lock ? now() >= lockEndTime : passer->team->GetControllPlayer() != passer;
    if (isOver || !passer->team->isAttacking) clear(false);
}

void PassArrow::onRenderUpdate(float lerp) {
    checkClear();
    if (state == State::None) {
        if (now() < fadeOutEndTime) return;
        for (GroundMark* mark : {&shaft, &head, &ring}) mark->hide();
        return;
    }
    const vec3 from = placeOf(*passer, lerp);
    const bool hasReceiver = state == State::Lock || displayCicle;
    vec3 way = state == State::Lock ? placeOf(*receiver, lerp) - from : toFloat(tarForward.x0z());
    way.y = 0;
    const float distance = length(way);
    shaft.show(from, way, 0.7f);
    shaft.node->setLocalScale({1, 1, distance});
    head.show(from + way, way, 0.9f);
    if (hasReceiver) ring.show(placeOf(*receiver, lerp), {});
    else ring.hide();
}

// ---- free kicks, offside ----

GroundMarks::GroundMarks(const GameMatch& match) : pass(match), aim(match), match(match) {
    offsideLine.make("offside", stripe(0.2f));
    if (match.matchInfo->pMatchType == MatchTypeEnum::Practice_11v11) return;
    line.make("wall", flatMesh("line", {{-3, 0, -0.06f}, {-3, 0, 0.06f}, {3, 0, 0.06f}, {3, 0, -0.06f}}, {0, 1, 2, 0, 2, 3}));
    circle.make("spot", ringMesh(0.35f, 0.45f));
}

void GroundMarks::markFreeKickLine(XVector2 position, XVector3 direction) { fading = 0, line.show(toFloat(position.x0z()), toFloat(direction)); }
void GroundMarks::markFreeKickCircle(XVector2 position, XVector3 direction) { fading = 0, circle.show(toFloat(position.x0z()), toFloat(direction)); }

void GroundMarks::onRenderUpdate(float lerp) {
    pass.onRenderUpdate(lerp);
    aim.onRenderUpdate();
    if (fading > 0) {
        fading -= frameClock.delta;
        for (GroundMark* mark : {&line, &circle})
            if (mark->node && mark->node->active()) fading > 0 ? mark->paint->set("_Color", Colour{1, 1, 1, fading}) : mark->hide();
    }
    const XNumber now = match.realTimePassed;
    const bool isLookedAt = match.playMode == PlayMode::Replay || match.IsMatchNewbie();
    if (!isLookedAt || now < offside.from || now > offside.to) return offsideLine.hide();
    const float width = float(GroundDataModule::Instance().Height());
    offsideLine.show({offside.x, 0, -width / 2}, vecForward);
    offsideLine.node->setLocalScale({1, 1, width});
}
