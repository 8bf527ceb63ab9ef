#include "resources/skins.h"

#include <map>

#include "resources/cache_queue.h"
#include "serialization/data_files.h"

using engine::Asset;
using engine::Handle;
using engine::Inactive;
using engine::Material;
using engine::Mesh;
using engine::Node;
using engine::ShownSkin;
using engine::SkinMesh;

// ---- files ----

static Asset<SkinMesh> readSkinMesh(const std::string& path) {
    const std::optional<Bytes> file = DataFiles::loadLz4Bytes(path);
    if (!file) return {};
    Reader in(*file);
    SkinMesh skin = engine::readSkin(in);
    const std::string fault = !in.ok() ? in.error() : skin.bones.size() != skin.mesh->bindPoses.size() ? "its bones have no names" : skin.mesh->fault();
    if (fault.empty()) return engine::makeAsset<SkinMesh>(std::move(skin));
    XLogger::LogErrorFormat("{0}: {1}", path, fault);
    return {};
}

Asset<SkinMesh> loadSkinMesh(const std::string& path) {
    constexpr int partsOfTwoTeams = 30;
    static ResStrategy_CacheQueue<SkinMesh> skins(partsOfTwoTeams, true, readSkinMesh);
    return skins.recent(path);
}

Asset<Material> loadModelMaterial(const std::string& path) {
    if (const Asset<Material> shared = engine::load<Material>(path)) return engine::makeAsset<Material>(*shared);
    const std::optional<Bytes> file = DataFiles::loadLz4Bytes(path);
    if (!file) return {};
    Reader in(*file);
    const Asset<Material> packed = engine::readMaterial(in);
    if (in.ok()) return packed;
    XLogger::LogErrorFormat("{0}: {1}", path, in.error());
    return {};
}

// ---- on a skeleton ----

static void collect(Handle<Node> node, std::map<std::string, Handle<Node>>& named) {
    named.try_emplace(node->name, node);
    for (int i = 0; i < node->childCount(); ++i) collect(node->child(i), named);
}

void MeshBonesHelper::InitBones() {
    const Handle<ShownSkin> skin = node->get<ShownSkin>();
    if (!skin || !node->parent()) return;
    std::map<std::string, Handle<Node>> named;
    collect(node->parent(), named);
    const auto bone = [&](const std::string& name) {
        const auto found = named.find(name);
        return found == named.end() ? Handle<Node>() : found->second;
    };
    skin->bones.clear();
    for (const std::string& name : bonesInfo) skin->bones.push_back(bone(name));
    if (!rootBone.empty()) skin->rootBone = bone(rootBone);
}

Handle<Node> newSkin(const SkinMesh& from) {
    const Handle<Node> node = engine::newNode(from.name);
    node->setLocalScale(from.scale);
    node->setLocalEuler(from.rotation);
    node->add<ShownSkin>()->mesh = from.mesh;
    const Handle<MeshBonesHelper> bones = node->add<MeshBonesHelper>();
    bones->rootBone = from.rootBone;
    bones->bonesInfo = from.bones;
    return node;
}

void setParent(Handle<Node> parent, Handle<Node> child) {
    child->setParent(parent, engine::Keep::local);
    child->layer = parent->layer;
    child->setLocal({}, {});
    child->setLocalScale(vecOne);
    if (const Handle<MeshBonesHelper> bones = child->get<MeshBonesHelper>()) {
        bones->InitBones();
        engine::destroyNow(bones);
    }
}

// ---- put together ----

namespace {

using Parts = std::vector<Handle<ShownSkin>>;

Parts partsOf(Handle<Node> root, bool withoutClothAndPants) {
    Parts parts = root->all<ShownSkin>(Inactive::skip);
    std::erase_if(parts, [&](const Handle<ShownSkin>& part) {
        const std::string& name = part->node->name;
        return !part->mesh || part->mesh->bindPoses.empty() || (withoutClothAndPants && (name == "cloth" || name == "pants"));
    });
    return parts;
}

/// The bones of several parts. Those of the same node and bind pose are one.
struct Bones {
    std::vector<Handle<Node>> nodes;
    std::vector<mat4> poses;

    /// The new numbers of a part's bones; nothing when they are too many.
    std::optional<std::vector<uint8_t>> add(const ShownSkin& part) {
        constexpr size_t most = 128;
        const size_t before = nodes.size();
        std::vector<uint8_t> numbers;
        for (size_t i = 0; i < part.mesh->bindPoses.size(); ++i) {
            const Handle<Node> node = i < part.bones.size() ? part.bones[i] : Handle<Node>();
            size_t place = 0;
            while (place < nodes.size() && !(nodes[place] == node && poses[place] == part.mesh->bindPoses[i])) ++place;
            if (place == nodes.size()) nodes.push_back(node), poses.push_back(part.mesh->bindPoses[i]);
            numbers.push_back(uint8_t(place));
        }
        if (nodes.size() <= most) return numbers;
        nodes.resize(before), poses.resize(before);
        return {};
    }
};

/// One skin in place of many: a section for each material, in the order in which they first appear.
void join(Handle<Node> root, const Parts& parts, const std::vector<Asset<Material>>& all) {
    Bones bones;
    Parts joined;
    std::vector<Asset<Mesh>> meshes;
    for (const Handle<ShownSkin>& part : parts) {
        const auto numbers = bones.add(*part);
        if (!numbers) continue;
        const Asset<Mesh> mesh = engine::makeAsset<Mesh>(*part->mesh);
        for (engine::BoneWeight& weight : mesh->weights) for (uint8_t& bone : weight.bones) bone = (*numbers)[bone];
        mesh->bindPoses.clear();                       // the numbers are right already
        for (size_t i = 1; i < mesh->sections.size(); ++i) mesh->sections[0].insert(mesh->sections[0].end(), mesh->sections[i].begin(), mesh->sections[i].end());
        mesh->sections.resize(1);
        meshes.push_back(mesh);
        joined.push_back(part);
    }
    if (joined.size() < 2) return;

    const Handle<Node> node = engine::newNode("", root);
    const Handle<ShownSkin> whole = node->add<ShownSkin>();
    const Asset<Mesh> mesh = Mesh::combine(meshes, false);
    std::vector<std::vector<uint32_t>> sections;
    for (size_t i = 0; i < joined.size(); ++i) {
        const Asset<Material> material = joined[i]->materials.empty() ? Asset<Material>() : joined[i]->materials.front();
        const size_t place = size_t(std::ranges::find(whole->materials, material) - whole->materials.begin());
        if (place == whole->materials.size()) whole->materials.push_back(material), sections.emplace_back();
        sections[place].insert(sections[place].end(), mesh->sections[i].begin(), mesh->sections[i].end());
        node->name += joined[i]->node->name;
    }
    if (!all.empty()) whole->materials = all;
    mesh->name = node->name;
    mesh->sections = std::move(sections);
    mesh->bindPoses = std::move(bones.poses);
    whole->mesh = mesh;
    whole->bones = std::move(bones.nodes);
    whole->rootBone = joined.front()->rootBone;
    whole->castShadow = joined.front()->castShadow, whole->receiveShadow = joined.front()->receiveShadow;
    node->layer = root->layer;
    for (const Handle<ShownSkin>& part : joined) engine::destroyNow(part->node);
}

}  // namespace

void combineMesh(Handle<Node> root, bool withoutClothAndPants) {
    std::vector<Parts> groups;
    for (const Handle<ShownSkin>& part : partsOf(root, withoutClothAndPants)) {
        const auto group = std::ranges::find_if(groups, [&](const Parts& one) { return one.front()->materials == part->materials; });
        if (group == groups.end()) groups.push_back({part});
        else group->push_back(part);
    }
    for (const Parts& group : groups) if (group.size() > 1) join(root, group, group.front()->materials);
}

void combineDifferentMesh(Handle<Node> root, bool withoutClothAndPants) { join(root, partsOf(root, withoutClothAndPants), {}); }
