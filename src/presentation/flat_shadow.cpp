#include "presentation/flat_shadow.h"

#include "engine/engine.h"
#include "presentation/ground_marks.h"
#include "resources/settings.h"

using namespace engine;

constexpr const char* flatShadow = "shadow_planar_stencil";

template <class Kind> static void shadowsOf(Handle<Node> figure, const Asset<Material>& material) {
    for (const Handle<Kind>& shown : figure->all<Kind>(Inactive::see)) {
        const Handle<Node> node = newNode(flatShadow, shown->node);
        node->layer = shown->node->layer;
        const Handle<Kind> shadow = node->add<Kind>();
        shadow->mesh = shown->mesh;
        shadow->materials = {material};
        shadow->castShadow = shadow->receiveShadow = false;
        if constexpr (std::is_same_v<Kind, ShownSkin>) shadow->bones = shown->bones;
    }
}

void addFlatShadow(Handle<Node> figure) {
    static const Asset<Material> material = makeAsset<Material>("flat_shadow");
    shadowsOf<ShownSkin>(figure, material);
    shadowsOf<ShownMesh>(figure, material);
}

void setFlatShadowHeight(Handle<Node> figure, float height) {
    for (const Handle<Shown>& shown : figure->all<Shown>(Inactive::see))
        if (shown->node->name == flatShadow) shown->overrides.set("_ShadowYOffset", height);
}

namespace {

/// The lamps stand in the corners of the stadium, however a man turns.
struct NightShadow : Component {
    void lateFrame() override { node->setRotation({}); }
};

/// Four arms, darkest at his feet.
Asset<Mesh> nightShadowMesh() {
    constexpr float reach = 1.7f, halfWidth = 0.22f;
    constexpr Colour dark{0, 0, 0, 0.3f};
    Mesh mesh;
    mesh.name = "night shadow";
    mesh.sections.resize(1);
    for (const float angle : {35.f, 145.f, 215.f, 325.f}) {
        const quat turn = quat::turn(vecUp, angle);
        const uint32_t first = uint32_t(mesh.vertices.size());
        for (const vec3 corner : {vec3{-halfWidth, 0, 0.1f}, {halfWidth, 0, 0.1f}, {halfWidth, 0, reach}, {-halfWidth, 0, reach}}) {
            mesh.vertices.push_back(turn * corner);
            mesh.colours.push_back(corner.z > 1 ? dark.withAlpha(0) : dark);
        }
        for (const uint32_t corner : {0, 1, 2, 0, 2, 3}) mesh.sections[0].push_back(first + corner);
    }
    mesh.normals.assign(mesh.vertices.size(), vecUp);
    mesh.uv[0].assign(mesh.vertices.size(), vec2{0.5f, 0.5f});
    return makeAsset<Mesh>(std::move(mesh));
}

void addNightShadow(Handle<Node> figure) {
    static const Asset<Mesh> mesh = nightShadowMesh();
    static const Asset<Material> material = makeAsset<Material>("sprite");
    const Handle<Node> node = newNode("shadow_night", figure);
    node->layer = figure->layer;
    node->setLocalPosition({0, 0.015f, 0});
    const Handle<ShownMesh> shown = node->add<ShownMesh>();
    shown->mesh = mesh;
    shown->materials = {material};
    shown->castShadow = shown->receiveShadow = false;
    node->add<NightShadow>();
}

}  // namespace

void addShadowOnPitch(Handle<Node> figure) {
    constexpr int spot = 1, shape = 2;
    const int wanted = GameSettingModule::Instance().ShadowSetting();
    if (wanted == shape && hasFloodlights) return addNightShadow(figure);
    if (quality().shadows != Shadow::none) return;
    if (wanted == shape) addFlatShadow(figure);
    if (wanted != spot) return;
    static const Asset<Mesh> disc = ringMesh(0, 0.4f);
    static const Asset<Material> material = [] {
        const Asset<Material> dark = makeAsset<Material>("marking");
        dark->set("_Color", Colour{0, 0, 0, 0.4f});
        return dark;
    }();
    const Handle<Node> node = newNode("shadow_point", figure);
    node->layer = figure->layer;
    node->setLocalPosition({0, 0.015f, 0});
    const Handle<ShownMesh> shown = node->add<ShownMesh>();
    shown->mesh = disc;
    shown->materials = {material};
    shown->castShadow = shown->receiveShadow = false;
}
