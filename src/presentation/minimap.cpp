/*
 * Lays a flat model of the pitch far below the real one and films it with a camera of its own. The
 * constructor makes ground, lines, ball and a mark for each figure it is given; after that each
 * picture fits the camera's window to the pitch and copies the places of ball and men onto the
 * discs. If the map is switched off, `instance` stays null and the methods that need it do
 * nothing. Marks hold plain pointers to the figures, so removePlayer has to come before a figure
 * is destroyed.
 */
#include "presentation/minimap.h"

#include <cmath>

#include "config/settings/switches.h"
#include "engine/engine.h"
#include "match/pitch/grounds.h"
#include "match/player/player.h"
#include "match/team/match_team.h"
#include "modules/show/cloth.h"
#include "presentation/ball_render.h"
#include "presentation/player_render.h"
#include "resources/manager.h"

using namespace engine;

namespace {

constexpr float depth = 99;                            // metres below the grass
constexpr const char* layer = "mini map";              // only its own camera sees it
constexpr float margin = 3;                            // metres around the pitch

/// Lines and circles of the pitch, as one mesh.
struct Drawing {
    Asset<Mesh> mesh = makeAsset<Mesh>();

    // The corners must run round the edge, since both triangles share the diagonal from a to c.
    // Indices count from `first`: the second quad begins at 4, so its first triangle is 4, 5, 6.
    void quad(vec3 a, vec3 b, vec3 c, vec3 d) {
        const uint32_t first = uint32_t(mesh->vertices.size());
        mesh->vertices.insert(mesh->vertices.end(), {a, b, c, d});
        for (const uint32_t corner : {0, 1, 2, 0, 2, 3, 0, 2, 1, 0, 3, 2}) mesh->sections[0].push_back(first + corner);    // from both sides
    }
    // One metre wide and half a metre longer at both ends, so that lines meeting at a corner close
    // it. From z -34 to 34 at x 0, `along` is (0, 0, 0.5) and `aside` (0.5, 0, 0), which covers z
    // from -34.5 to 34.5. The ends must differ, or there is no direction.
    void line(float x1, float z1, float x2, float z2) {
        constexpr float half = 0.5f;
        const vec3 from{x1, 0, z1}, to{x2, 0, z2}, along = normalized(to - from) * half, aside{along.z, 0, -along.x};
        quad(from - along - aside, from - along + aside, to + along + aside, to + along - aside);
    }
    void ring(float inner, float outer, int segments) {
        const auto at = [&](int i, float radius) {
            const float angle = 2 * float(M_PI) * float(i) / float(segments);
            return vec3{std::sin(angle) * radius, 0, std::cos(angle) * radius};
        };
        // The last piece ends at a full turn, where the first began, so the ring closes. With 50
        // segments a piece spans 7.2 degrees.
        for (int i = 0; i < segments; ++i) quad(at(i, outer), at(i + 1, outer), at(i + 1, inner), at(i, inner));
    }
};

Asset<Material> look(const char* name) { return ResManger::loadMaterial(std::string("minimap/mini_map_") + name); }

Handle<Node> flat(const char* name, Asset<Mesh> mesh, Asset<Material> look, float height, Handle<Node> parent) {
    const Handle<Node> made = newNode(name, parent);
    made->setLayer(layer, Reach::node);
    made->setLocalPosition({0, height, 0});
    const Handle<ShownMesh> shown = made->add<ShownMesh>();
    shown->mesh = std::move(mesh);
    shown->materials = {std::move(look)};
    shown->castShadow = shown->receiveShadow = false;
    return made;
}

/// Its look cuts it out of a square.
Handle<Node> disc(const char* name, float radius, Asset<Material> look, float height, Handle<Node> parent) {
    const Handle<Node> made = flat(name, Mesh::quad(), std::move(look), height, parent);
    // Lays the upright square down, then scales it to the diameter: a radius of 2.4 gives 4.8.
    made->setLocalEuler({90, 0, 0});
    made->setLocalScale(vecOne * (2 * radius));
    return made;
}

Drawing pitchLines(const GroundData& ground) {
    Drawing lines;
    // The pitch is centred on zero, with its width along x and its height along z. A width of 105
    // puts the goal lines at x -52.5 and 52.5.
    const float x = float(ground.width) / 2, z = float(ground.height) / 2;
    for (const float side : {-1.f, 1.f}) {
        lines.line(side * x, -z, side * x, z);
        lines.line(-x, side * z, x, side * z);
        // Three sides of a box, the goal line being the fourth. Its width runs along z, its length
        // into the field: from 52.5, a length of 16.5 puts the front at x 36, and at -36 on the
        // other side.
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

Minimap::Minimap(const MatchInfo& match, const BallRender& ball, const std::vector<std::unique_ptr<PlayerRender>>& all) : ball(ball) {
    const PerformanceTestConfig& switches = PerformanceTestConfig::Singleton();
    if (switches.CloseMiniMap) return;
    const GroundData& ground = GroundDataModule::Instance().GetGroundAreaConfig();
    instance = newNode("mini map");
    instance->setPosition({0, -depth, 0});
    Drawing field;
    const float x = float(ground.width) / 2 + margin, z = float(ground.height) / 2 + margin;
    field.quad({-x, 0, -z}, {-x, 0, z}, {x, 0, z}, {x, 0, -z});
    // Heights decide what covers what from above: ground at -1.4, lines at -0.3, men at -0.2 and
    // -0.1, the focus at -0.05 and the ball on top at 0.
    back = flat("bg", field.mesh, look("ground"), -1.4f, instance);
    flat("map", pitchLines(ground).mesh, look("line"), -0.3f, instance);
    ballMark = disc("ball", 3.6f, look("ball"), 0, instance);        // larger than a man, who may wear white, too
    sides = {look("mat_own"), look("mat_opposite")};
    control = look("focus");
    const std::array kits = ClothModule::Instance().GetMiniMapColor(match);
    // The men of a side share one material, so the kit's colour is set once here, made opaque.
    for (size_t i = 0; i < sides.size(); ++i) if (sides[i]) sides[i]->set("_Color", kits[i].withAlpha(1));
    for (const auto& player : all) addPlayer(*player);

    if (switches.CloseCameraMiniMap) return;
    // Clears the map's bit in what the play camera sees. The number of the layer is read from the
    // first child, so the ground has to be made before this.
    if (const Handle<Camera> play = mainCamera()) play->lens.sees &= ~(1u << instance->child(0)->layer);
    const Handle<Node> eye = ResManger::loadViewObj("UI/Minimap/mini_map_cam");
    if (!eye) return;
    eye->setParent(instance, Keep::local);
    miniCam = eye->get<Camera>();
    // Kept because fit moves the window and needs the place it came from.
    if (miniCam) usualX = miniCam->lens.area.x;
}

Minimap::~Minimap() { if (instance) destroyNow(instance); }

/// The whole pitch, whatever shape the screen has. Who aims a corner kick has the ball where the map is: it stands aside.
void Minimap::fit() {
    if (!miniCam) return;
    const GroundData& ground = GroundDataModule::Instance().GetGroundAreaConfig();
    const float x = float(ground.width) / 2 + margin, z = float(ground.height) / 2 + margin;
    Lens& lens = miniCam->lens;
    lens.halfHeight = z;
    // The window is measured in shares of the screen, so its shape depends on the screen's. With x
    // 55.5, z 37, a width of 0.2 and 1920 by 1080 pixels the height is about 0.237: 384 by 256
    // pixels, the same 3 to 2 as the pitch.
    lens.area.height = lens.area.width * z / x * float(screen().width) / float(screen().height);
    const Handle<Camera> play = mainCamera();
    // Applies while the ground is hidden and the ball is seen lower than the map's upper edge.
    const bool isOverBall = back && !back->active() && play && ball.node() &&
                            play->toView(ball.node()->position()).y < lens.area.y + lens.area.height;
    // Moves left by its own width, reckoned from the usual place so that the shift does not add up
    // from picture to picture.
    lens.area.x = usualX - (isOverBall ? lens.area.width : 0);
}

void Minimap::addPlayer(const PlayerRender& player) {
    if (!instance) return;
    const bool isA = player.player().team && player.player().team->camp == TeamCamp::A;
    const Handle<Node> node = newNode("player", instance);
    // Camp A takes the first material, anyone else the second, a man without a team included. The
    // two heights keep overlapping marks of opposite sides from lying in one plane.
    disc("mark", 2.4f, sides[!isA], isA ? -0.2f : -0.1f, node);
    const Handle<Node> focus = disc("focus", 3.5f, control, -0.05f, node);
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
    // A hidden map is not kept up to date; its marks catch up in the first picture after it is
    // shown.
    if (!instance || !instance->active()) return;
    fit();
    const auto follow = [](Handle<Node> mark, Handle<Node> seen) {
        if (!seen) return;
        const vec3 at = seen->position();
        // World x and z serve as local ones because `instance` is moved straight down and not
        // turned. The mark keeps its own height, and with it its place in the stack. With nothing
        // to follow it stays where it was.
        mark->setLocalPosition({at.x, mark->localPosition().y, at.z});
    };
    follow(ballMark, ball.node());
    for (const Marker& each : players) {
        follow(each.node, each.player->root());
        const Player& man = each.player->player();
        // Set in each picture, so the ring moves on as soon as the team controls another man.
        each.focus->setActive(man.team && man.team->GetControllPlayer() == &man);
    }
}
