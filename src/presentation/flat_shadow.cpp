#include "presentation/flat_shadow.h"

#include "engine/engine.h"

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
