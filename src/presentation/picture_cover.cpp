#include "presentation/picture_cover.h"

#include "engine/engine.h"
#include "football/match_info.h"
#include "modules/show/emblem.h"

using namespace engine;

// The picture is one unit high.
static constexpr float slant = 0.12f;                  // by which the curtain's seam leans to either side
static float pictureWidth() { return float(screen().width) / float(screen().height); }

static Handle<ShownMesh> flat(Handle<Node> at, Asset<Mesh> mesh, std::vector<Asset<Material>> materials) {
    const Handle<ShownMesh> shown = at->add<ShownMesh>();
    shown->mesh = std::move(mesh);
    shown->materials = std::move(materials);
    return shown;
}

PictureCover::~PictureCover() { if (node) destroyNow(node); }

/// A camera of its own draws it last, far from the pitch.
void PictureCover::make() {
    if (node) return;
    node = newNode("picture cover");
    node->setPosition({0, -1000, 0});
    Lens& lens = node->add<Camera>()->lens;
    lens.ortho = true;
    lens.halfHeight = 0.5f;
    lens.clear = Clear::nothing;
    lens.order = 100;
    photo = newNode("photograph", node);
    flat(photo, Mesh::quad(), {makeAsset<Material>("ui")});
    photo->setActive(false);
    halves = {makeHalf(*teams[0], -1), makeHalf(*teams[1], 1)};
    node->setLayer("UI", Reach::tree);
    lens.sees = 1u << node->layer;
}

// ---- the curtain ----

/// Cloth from the side of the picture up to the seam, which has a hem, and the club's emblem. `side`: -1 for the left one.
PictureCover::Half PictureCover::makeHalf(const TeamInfo& team, float side) const {
    constexpr float wide = 3, hem = 0.012f, emblemSize = 0.34f, fromMiddle = 0.36f;
    Half half{newNode("curtain", node), {}, makeAsset<Material>("ui"), makeAsset<Material>("ui")};
    Mesh mesh;
    for (const vec2 corner : {vec2{-wide, -0.5f}, {-wide, 0.5f}, {slant, 0.5f}, {-slant, -0.5f},
                              {-slant - hem, -0.5f}, {slant - hem, 0.5f}, {slant, 0.5f}, {-slant, -0.5f}})
        mesh.vertices.push_back(vec3{corner.x, corner.y, 0} * -side);      // the other half is the same, turned round
    mesh.uv[0].resize(mesh.vertices.size());
    mesh.sections = {{0, 1, 2, 0, 2, 3}, {4, 5, 6, 4, 6, 7}};
    flat(half.node, makeAsset<Mesh>(std::move(mesh)), {half.cloth, half.seam});
    if (const Asset<Texture> picture = TeamEmblemModule::Instance().GetTeamEmblemTexture2D(team.emblem)) {
        half.emblem = newNode("emblem", half.node);
        half.emblem->setLocalPosition({side * fromMiddle, 0, -0.5f});
        half.emblem->setLocalScale(vecOne * emblemSize);
        const Asset<Material> look = makeAsset<Material>("ui");
        look->set("_MainTex", picture);
        flat(half.emblem, Mesh::quad(), {look});
    }
    half.node->setActive(false);
    return half;
}

void PictureCover::cover(bool black) {
    make();
    closedUntil = black ? 0.6f : 1.05f;
    age = 0;
    for (size_t i = 0; i < halves.size(); ++i) {
        // As dark as a stadium by night: a white kit would dazzle.
        constexpr Colour night{0.03f, 0.07f, 0.14f, 1};
        const std::vector<colour>& kit = teams[i]->cloth.colors;
        const Colour club = kit.empty() ? Colour::white() : kit[0];
        halves[i].cloth->set("_Color", black ? Colour::black() : (night * 0.6f + club * 0.4f).withAlpha(1));
        halves[i].seam->set("_Color", black ? Colour::black() : (club * 0.4f + Colour::white() * 0.6f).withAlpha(1));
        if (halves[i].emblem) halves[i].emblem->setActive(!black);
    }
}

/// 0: the halves wait beside the picture, 1: they meet in its middle.
void PictureCover::draw(float closed) {
    const float eased = closed * closed * (3 - 2 * closed), way = pictureWidth() / 2 + slant;
    for (size_t i = 0; i < halves.size(); ++i) {
        halves[i].node->setActive(closed > 0);
        halves[i].node->setLocalPosition({(i == 0 ? -1.f : 1.f) * way * (1 - eased), 0, 2});
    }
    node->setActive(closed > 0 || photo->active());
}

void PictureCover::onRenderUpdate(float seconds) {
    if (node && zooms && zoom < 2) {
        zoom = std::min(2.f, zoom + 2 * seconds);
        placePhotograph();
    }
    if (closedUntil == 0) return;
    constexpr float moving = 0.4f;
    age += seconds;
    const float closed = clamp01(age < closedUntil ? age / moving : 1 - (age - closedUntil) / moving);
    if (closed == 0 && age >= closedUntil) closedUntil = 0;
    draw(closed);
}

// ---- the photograph ----

/// Where it grows, the point of interest moves into the middle.
void PictureCover::placePhotograph() const {
    const float wide = pictureWidth(), moved = (zoom - 1) / 2;
    photo->setLocalScale(vec3{wide, 1, 1} * zoom);
    photo->setLocalPosition({zoomWay.x * wide * moved, zoomWay.y * moved, 3});
}

void PictureCover::zoomTo(vec2 point) {
    const vec2 way = vec2{0.5f, 0.5f} - point;
    zoomWay = length(way) > 0 ? way / length(way) : way;
    zooms = true;
}

void PictureCover::photograph(Handle<Camera> seen) {
    if (!seen) return;
    make();
    const Asset<Target> picture = takeTarget(screen().width / 2, screen().height / 2);
    seen->renderNow(picture);
    closedUntil = 0;
    zooms = false;
    zoom = 1;
    photo->get<ShownMesh>()->materials[0]->set("_MainTex", Asset<Texture>(picture));
    placePhotograph();
    photo->setActive(true);
    draw(0);
    fadePhotograph(1);
}

void PictureCover::fadePhotograph(float left) {
    if (!photo || !photo->active()) return;
    Material& look = *photo->get<ShownMesh>()->materials[0];
    look.set("_Color", Colour::white().withAlpha(left));
    if (left > 0) return;
    look.set("_MainTex", Texture::white());            // the picture goes back to those that are lent
    photo->setActive(false);
    node->setActive(closedUntil > 0);
}
