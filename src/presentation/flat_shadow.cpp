#include "presentation/flat_shadow.h"

#include "engine/engine.h"
#include "modules/settings.h"
#include "presentation/ground_marks.h"

using namespace engine;

template <class Kind> static void shadowsOf(Handle<Node> figure, const Asset<Material>& material) {
    for (const Handle<Kind>& shown : figure->all<Kind>(Inactive::see)) {
        const Handle<Node> node = newNode("shadow_planar_stencil", shown->node);
        node->layer = shown->node->layer;
        const Handle<Kind> shadow = node->add<Kind>();
        shadow->mesh = shown->mesh;
        shadow->materials = {material};
        shadow->castShadow = shadow->receiveShadow = false;
        if constexpr (std::is_same_v<Kind, ShownSkin>) shadow->bones = shown->bones;
    }
}

void addFlatShadow(Handle<Node> figure) {
    if (quality().shadows != Shadow::none) return;
    static const Asset<Material> material = makeAsset<Material>("flat_shadow");
    shadowsOf<ShownSkin>(figure, material);
    shadowsOf<ShownMesh>(figure, material);
}

void addShadowOnPitch(Handle<Node> figure) {
    constexpr int spot = 1, shape = 2;
    const int wanted = GameSettingModule::Instance().ShadowSetting();
    if (wanted == shape) addFlatShadow(figure);
    if (wanted != spot || quality().shadows != Shadow::none) return;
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
