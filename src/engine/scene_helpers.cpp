#include "engine/scene_helpers.h"

#include "core/utf8.h"
#include "core/worker.h"
#include "engine/shown.h"

namespace engine {

void XObjectPool::push(int type, Handle<Node> instance) {
    mObjs[type].push_back(instance);
    instance->setActive(false);
}

Handle<Node> XObjectPool::pop(int type, Handle<Node> pattern) {
    std::vector<Handle<Node>>& idle = mObjs[type];
    while (!idle.empty()) {
        const Handle<Node> last = idle.back();
        idle.pop_back();
        if (last) return last;                         // others have ended with their scene
    }
    return instantiate(pattern);
}

void XAsyncBehavior::started() {
    mSyncUpdate = XAsyncHelper::Singleton().beginLoop();
    keepOverScenes(node);
}

void XAsyncBehavior::ending() {
    if (!mSyncUpdate) return;
    XAsyncHelper::Singleton().endLoop();
    XAsyncUtils::isStarted = false;
}

Handle<CoroutineHelper> CoroutineHelper::Instance() {
    static Handle<CoroutineHelper> _instance;
    if (!_instance) {
        const Handle<Node> node = newNode("CoroutineHelper");
        keepOverScenes(node);
        _instance = node->add<CoroutineHelper>();
    }
    return _instance;
}

Handle<Node> FindChildRecursive(Handle<Node> tr, std::string_view name) {
    if (lowerCase(tr->name) == lowerCase(name)) return tr;
    for (int i = 0; i < tr->childCount(); ++i)
        if (const Handle<Node> found = FindChildRecursive(tr->child(i), name)) return found;
    return {};
}

Handle<Node> CombineSkin(Handle<Node> root) {
    std::vector<Asset<Mesh>> parts;
    std::vector<Asset<Texture>> textures;
    std::vector<Handle<Node>> bones;
    Asset<Material> material;
    for (const Handle<ShownSkin> skin : root->all<ShownSkin>(Inactive::see)) {
        if (!skin) continue;                               // it hung below another one
        if (skin->on() && skin->mesh) {
            const Asset<Material> own = skin->materials.empty() ? nullptr : skin->materials.front();
            const Asset<Texture> texture = own ? own->get<Asset<Texture>>("_MainTex") : nullptr;
            if (!material && own) material = makeAsset<Material>(*own);
            parts.push_back(skin->mesh);
            textures.push_back(texture ? texture : Texture::white());
            for (const Handle<Node> bone : skin->bones)
                bones.push_back(bone ? root->find(bone->name, Inactive::see) : Handle<Node>());
        }
        if (skin->node == root) destroyNow(skin);
        else destroyNow(skin->node);
    }
    if (parts.empty()) return root;

    constexpr int size = 512;
    const Packed packed = pack(textures, size, 0);
    const Asset<Mesh> mesh = Mesh::combine(parts, true);
    mesh->uv[0].resize(mesh->vertices.size());
    auto at = mesh->uv[0].begin();
    for (size_t part = 0; part < parts.size(); ++part) {
        const Area& place = packed.places[part];
        for (const auto end = at + std::ptrdiff_t(parts[part]->vertices.size()); at != end; ++at)
            *at = {place.x + at->x * place.width, place.y + at->y * place.height};
    }
    if (!material) material = makeAsset<Material>("lit");
    material->set("_MainTex", packed.texture);
    const Handle<ShownSkin> whole = root->add<ShownSkin>();
    whole->mesh = mesh;
    whole->bones = std::move(bones);
    whole->materials = {material};
    return root;
}

void registerSceneHelpers() {
    registerType<XAsyncBehavior>("XAsyncBehavior");
    registerType<CoroutineHelper>("CoroutineHelper");
    XAsyncUtils::startWorker = [] { newNode("[AsyncHelper]")->add<XAsyncBehavior>(); };
}

}  // namespace engine
