#include "presentation/picture_cover.h"

#include "engine/engine.h"

using namespace engine;

PictureCover::~PictureCover() { if (node) destroyNow(node); }

/// A camera of its own draws it last, far from the pitch.
void PictureCover::show(Asset<Texture> picture, Colour colour) {
    if (!node) {
        if (colour.a <= 0) return;
        node = newNode("picture cover");
        node->setLayer("UI", Reach::node);
        node->setPosition({0, -1000, 0});
        Lens& lens = node->add<Camera>()->lens;
        lens.ortho = true;
        lens.halfHeight = 0.5f;
        lens.clear = Clear::nothing;
        lens.sees = 1u << node->layer;
        lens.order = 100;
        const Handle<Node> sheet = newNode("sheet", node);
        sheet->layer = node->layer;
        const Handle<ShownMesh> shown = sheet->add<ShownMesh>();
        shown->mesh = Mesh::quad();
        shown->materials = {makeAsset<Material>("ui")};
    }
    node->setActive(colour.a > 0);
    place();
    Material& material = node->child(0)->get<ShownMesh>()->ownMaterial();
    if (picture) material.set("_MainTex", std::move(picture));
    material.set("_Color", colour);
}

/// Where a photograph grows, the point of interest moves into the middle.
void PictureCover::place() const {
    const float wide = float(screen().width) / float(screen().height), moved = (zoom - 1) / 2;
    node->child(0)->setLocalScale(vec3{wide, 1, 1} * zoom);
    node->child(0)->setLocalPosition({zoomWay.x * wide * moved, zoomWay.y * moved, 1});
}

void PictureCover::zoomTo(vec2 point) {
    const vec2 way = vec2{0.5f, 0.5f} - point;
    zoomWay = length(way) > 0 ? way / length(way) : way;
    zooms = true;
}

void PictureCover::cover(bool black) {
    zooms = false;
    zoom = 1;
    curtain = black ? Colour::black() : Colour{0.05f, 0.12f, 0.22f, 1};
    closedUntil = black ? 0.6f : 1.05f;
    age = 0;
}

void PictureCover::onRenderUpdate(float seconds) {
    if (node && zooms && zoom < 2) {
        zoom = std::min(2.f, zoom + 2 * seconds);
        place();
    }
    if (closedUntil == 0) return;
    constexpr float moving = 0.3f;
    age += seconds;
    const float closed = age < closedUntil ? age / moving : 1 - (age - closedUntil) / moving;
    if (closed <= 0) closedUntil = 0;
    show(Texture::white(), curtain.withAlpha(clamp01(closed)));
}

void PictureCover::photograph(Handle<Camera> seen) {
    if (!seen) return;
    const Asset<Target> photo = takeTarget(screen().width / 2, screen().height / 2);
    seen->renderNow(photo);
    closedUntil = 0;
    zooms = false;
    zoom = 1;
    show(photo, Colour::white());
}

void PictureCover::fadePhotograph(float left) {
    show(left > 0 ? Asset<Texture>() : Texture::white(), Colour::white().withAlpha(left));
}
