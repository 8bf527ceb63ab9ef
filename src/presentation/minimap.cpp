#include "presentation/minimap.h"

#include <cmath>

#include "config/settings/switches.h"
#include "match/player/player.h"
#include "match/team/match_team.h"
#include "modules/ground_data.h"
#include "presentation/ball_render.h"
#include "presentation/player_render.h"

using namespace engine;

namespace {

constexpr float depth = 99;                            // metres below the grass
constexpr int layer = 20;                              // only its own camera sees it

/// Lines and circles of the pitch, as one mesh.
struct Drawing {
    Asset<Mesh> mesh = makeAsset<Mesh>();

    void quad(vec3 a, vec3 b, vec3 c, vec3 d) {
        const uint32_t first = uint32_t(mesh->vertices.size());
        mesh->vertices.insert(mesh->vertices.end(), {a, b, c, d});
        for (const uint32_t corner : {0, 1, 2, 0, 2, 3, 0, 2, 1, 0, 3, 2}) mesh->sections[0].push_back(first + corner);    // from both sides
    }
    void line(float x1, float z1, float x2, float z2) {
        constexpr float half = 0.5f;
        const vec3 from{x1, 0, z1}, to{x2, 0, z2}, along = normalized(to - from) * half, aside{along.z, 0, -along.x};
        quad(from - along - aside, from - along + aside, to + along + aside, to + along - aside);
    }
    /// A disc when `inner` is 0.
    void ring(float inner, float outer, int segments) {
        const auto at = [&](int i, float radius) {
            const float angle = 2 * float(M_PI) * float(i) / float(segments);
            return vec3{std::sin(angle) * radius, 0, std::cos(angle) * radius};
        };
        for (int i = 0; i < segments; ++i) quad(at(i, outer), at(i + 1, outer), at(i + 1, inner), at(i, inner));
    }
};

Handle<Node> show(const char* name, const Drawing& drawing, float height, colour colour, Handle<Node> parent) {
    const Handle<Node> made = newNode(name, parent);
    made->layer = layer;
    made->setLocalPosition({0, height, 0});
    const Handle<ShownMesh> shown = made->add<ShownMesh>();
    shown->mesh = drawing.mesh;
    shown->castShadow = shown->receiveShadow = false;
    const Asset<Material> paint = makeAsset<Material>("unlit");
    paint->set("_Color", colour);
    shown->materials = {paint};
    return made;
}

Drawing pitchLines(const GroundData& ground) {
    Drawing lines;
    const float x = float(ground.width) / 2, z = float(ground.height) / 2;
    for (const float side : {-1.f, 1.f}) {
        lines.line(side * x, -z, side * x, z);
        lines.line(-x, side * z, x, side * z);
        const auto area = [&](float width, float length) {
            for (const float edge : {-width / 2, width / 2}) lines.line(side * x, edge, side * (x - length), edge);
            lines.line(side * (x - length), -width / 2, side * (x - length), width / 2);
        };
        area(float(ground.door.width), float(ground.door.length));
        area(float(ground.door.penaltyArea.width), float(ground.door.penaltyArea.length));
    }
    lines.line(0, -z, 0, z);
    lines.ring(float(ground.centerRadius) - 0.5f, float(ground.centerRadius) + 0.5f, 50);
    return lines;
}

}  // namespace

Minimap::Minimap(const BallRender& ball, const std::vector<std::unique_ptr<PlayerRender>>& all) : ball(ball) {
    const PerformanceTestConfig& switches = PerformanceTestConfig::Singleton();
    if (switches.CloseMiniMap) return;
    const GroundData& ground = GroundDataModule::Instance().GetGroundAreaConfig();
    instance = newNode("mini map");
    instance->setPosition({0, -depth, 0});
    Drawing field;
    const float x = float(ground.width) / 2 + 3, z = float(ground.height) / 2 + 3;
    field.quad({-x, 0, -z}, {-x, 0, z}, {x, 0, z}, {x, 0, -z});
    back = show("bg", field, -1.4f, {0.02f, 0.12f, 0.08f, 1}, instance);
    show("map", pitchLines(ground), -0.3f, {0.75f, 0.85f, 0.8f, 1}, instance);
    ballMark = disc("ball", 2.2f, 0, colour::white(), instance);
    for (const auto& player : all) addPlayer(*player);

    if (switches.CloseCameraMiniMap) return;
    if (const Handle<Camera> play = mainCamera()) play->lens.sees &= ~(1u << layer);
    const Handle<Node> eye = newNode("mini map cam", instance);
    eye->setLocalPosition({0, 20, 0});
    eye->setLocalEuler({90, 0, 0});
    Lens& lens = eye->add<Camera>()->lens;
    lens.ortho = true;
    lens.halfHeight = z;
    lens.near = 1, lens.far = 40;
    lens.clear = Clear::depth;
    lens.sees = 1u << layer;
    lens.order = 3;                                    // over the match, under the windows
    constexpr float width = 0.16f;                     // of the picture
    lens.area = {0.5f - width / 2, 0.02f, width, width * z / x * 1334 / 750};
}

Minimap::~Minimap() { if (instance) destroyNow(instance); }

Handle<Node> Minimap::disc(const char* name, float radius, float height, colour paint, Handle<Node> parent) {
    Drawing round;
    round.ring(0, radius, 20);
    return show(name, round, height, paint, parent);
}

void Minimap::addPlayer(const PlayerRender& player) {
    if (!instance) return;
    const bool isA = player.player().team && player.player().team->camp == TeamCamp::A;
    const Handle<Node> node = disc("player", 2, isA ? -0.2f : -0.1f, isA ? colour{0.2f, 0.5f, 1, 1} : colour{1, 0.45f, 0.2f, 1}, instance);
    const Handle<Node> focus = disc("focus", 3, -0.05f, {1, 1, 0.5f, 1}, node);
    focus->setActive(false);
    players.push_back({&player, node, focus});
}

void Minimap::removePlayer(const PlayerRender& player) {
    const auto found = std::ranges::find(players, &player, &Marker::player);
    if (found == players.end()) return;
    destroyNow(found->node);
    players.erase(found);
}

void Minimap::onRenderUpdate() {
    if (!instance || !instance->active()) return;
    const auto follow = [](Handle<Node> mark, Handle<Node> seen) {
        if (!seen) return;
        const vec3 at = seen->position();
        mark->setLocalPosition({at.x, mark->localPosition().y, at.z});
    };
    follow(ballMark, ball.node());
    for (const Marker& each : players) {
        follow(each.node, each.player->root());
        const Player& man = each.player->player();
        each.focus->setActive(man.team && man.team->GetControllPlayer() == &man);
    }
}
