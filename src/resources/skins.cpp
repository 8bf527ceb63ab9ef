#include "resources/skins.h"

#include <meshoptimizer.h>

#include <map>

#include "config/settings/switches.h"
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

static std::string faultOf(const SkinMesh& skin) {
    return skin.bones.size() != skin.mesh->bindPoses.size() ? "its bones have no names" : skin.mesh->fault();
}

static Asset<SkinMesh> readSkinMesh(const std::string& path) {
    const std::optional<Bytes> file = DataFiles::loadLz4Bytes(path);
    if (!file) return {};
    Reader in(*file);
    SkinMesh skin = engine::readSkin(in);
    const std::string fault = in.ok() ? faultOf(skin) : in.error();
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

static void wear(Handle<Node> node, const SkinMesh& from) {
    node->add<ShownSkin>()->mesh = from.mesh;
    const Handle<MeshBonesHelper> bones = node->add<MeshBonesHelper>();
    bones->rootBone = from.rootBone;
    bones->bonesInfo = from.bones;
}

Handle<Node> newSkin(const SkinMesh& from) {
    const Handle<Node> node = engine::newNode(from.name);
    node->setLocalScale(from.scale);
    node->setLocalEuler(from.rotation);
    wear(node, from);
    return node;
}

SkinMesh skinMeshOf(Handle<Node> part) {
    const Handle<ShownSkin> skin = part->get<ShownSkin>();
    SkinMesh packed{.name = part->name, .mesh = skin->mesh, .scale = part->localScale(), .rotation = part->localEuler()};
    if (const Handle<MeshBonesHelper> unbound = part->get<MeshBonesHelper>()) {
        packed.rootBone = unbound->rootBone, packed.bones = unbound->bonesInfo;
        return packed;
    }
    const auto nameOf = [](Handle<Node> bone) { return bone ? bone->name : std::string(); };
    packed.rootBone = nameOf(skin->rootBone);
    for (const Handle<Node>& bone : skin->bones) packed.bones.push_back(nameOf(bone));
    return packed;
}

static void bind(Handle<Node> part) {
    const Handle<MeshBonesHelper> bones = part->get<MeshBonesHelper>();
    if (!bones) return;
    bones->InitBones();
    engine::destroyNow(bones);
}

void setParent(Handle<Node> parent, Handle<Node> child) {
    child->setParent(parent, engine::Keep::local);
    child->layer = parent->layer;
    child->setLocal({}, {});
    child->setLocalScale(vecOne);
    bind(child);
}

// ---- models in one piece ----

static void readSkinOf(Handle<Node> node, Reader& in) {
    SkinMesh skin;
    skin.mesh = engine::readMesh(in);
    read(in, skin.rootBone), read(in, skin.bones);
    const Asset<Material> material = engine::readMaterial(in);
    if (const std::string fault = faultOf(skin); in.ok() && !fault.empty()) in.fail(fault);
    if (!in.ok()) return;
    wear(node, skin);
    node->get<ShownSkin>()->materials = {material};
}

static void readNode(Handle<Node> node, Reader& in) {
    enum Section : int32_t { children, animator, skin, end };
    const Reader::Nesting inside(in);
    node->name = in.text();
    const vec3 position = read<vec3>(in);
    node->setLocal(position, read<quat>(in));
    node->setLocalScale(read<vec3>(in));
    while (in.ok()) switch (in.number<int32_t>()) {
        case children:
            for (size_t i = in.count(48); i > 0 && in.ok(); --i) readNode(engine::newNode("", node), in);
            break;
        case animator: in.text(), in.flag(), in.number<int32_t>(), in.number<int32_t>(); break;    // motions find the bones by name
        case skin: readSkinOf(node, in); break;
        case end: return;
        default: break;                                // sections that say nothing to us
    }
}

Handle<Node> readPackedModel(Reader& in) {
    const Handle<Node> model = engine::newNode("");
    readNode(model, in);
    if (!in.ok()) return engine::destroyNow(model), Handle<Node>();
    for (const Handle<ShownSkin>& part : model->all<ShownSkin>(Inactive::see)) bind(part->node);
    return model;
}

Handle<Node> loadPackedModel(const std::string& path) {
    const std::optional<Bytes> file = DataFiles::loadLz4Bytes(path);
    if (!file) return {};
    Reader in(*file);
    const Handle<Node> model = readPackedModel(in);
    if (!model) XLogger::LogErrorFormat("{0}: {1}", path, in.error());
    return model;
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

/// With its node, unless that is the figure itself.
void drop(Handle<ShownSkin> part, Handle<Node> root) {
    if (!part) return;                                 // it hung below one that has gone
    if (part->node == root) engine::destroyNow(part);
    else engine::destroyNow(part->node);
}

/// One skin in place of many: a section for each material, in the order in which they first appear. It is a new child, or
/// belongs to the node `onto`. Null when there is nothing to join.
Handle<Node> join(Handle<Node> root, const Parts& parts, const std::vector<Asset<Material>>& all, Handle<Node> onto = {}) {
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
    if (joined.size() < 2) return {};

    const Handle<Node> node = onto ? onto : engine::newNode("", root);
    const Handle<ShownSkin> whole = node->add<ShownSkin>();
    const Asset<Mesh> mesh = Mesh::combine(meshes, false);
    mesh->name.clear();
    std::vector<std::vector<uint32_t>> sections;
    for (size_t i = 0; i < joined.size(); ++i) {
        const Asset<Material> material = joined[i]->materials.empty() ? Asset<Material>() : joined[i]->materials.front();
        const size_t place = size_t(std::ranges::find(whole->materials, material) - whole->materials.begin());
        if (place == whole->materials.size()) whole->materials.push_back(material), sections.emplace_back();
        sections[place].insert(sections[place].end(), mesh->sections[i].begin(), mesh->sections[i].end());
        mesh->name += joined[i]->node->name;
    }
    if (!all.empty()) whole->materials = all;
    mesh->sections = std::move(sections);
    mesh->bindPoses = std::move(bones.poses);
    whole->mesh = mesh;
    whole->bones = std::move(bones.nodes);
    whole->rootBone = joined.front()->rootBone;
    whole->castShadow = joined.front()->castShadow, whole->receiveShadow = joined.front()->receiveShadow;
    if (!onto) node->name = mesh->name, node->layer = root->layer;
    for (const Handle<ShownSkin>& part : joined) drop(part, root);
    return node;
}

/// As the triangles lie now. Corners at one place that looked the same way do so still: no seam shows.
void turnNormals(Mesh& mesh) {
    const std::vector<vec3> before = std::exchange(mesh.normals, {});
    if (before.size() != mesh.vertices.size()) return;
    mesh.makeNormals();
    std::map<std::array<float, 6>, vec3> together;
    const auto sumOf = [&](size_t i) -> vec3& {
        const vec3 at = mesh.vertices[i], was = before[i];
        return together[{at.x, at.y, at.z, was.x, was.y, was.z}];
    };
    for (size_t i = 0; i < before.size(); ++i) sumOf(i) += mesh.normals[i];
    for (size_t i = 0; i < before.size(); ++i) mesh.normals[i] = normalized(sumOf(i));
    if (!mesh.tangents.empty()) mesh.makeTangents();
}

/// Leaves a share of the triangles. Their corners stay where they are, and follow the same bones.
void simplify(Mesh& mesh, float share) {
    constexpr float largestStep = 0.05f;               // of the mesh's size: rather too many triangles than a man without a nose
    for (std::vector<uint32_t>& section : mesh.sections) {
        std::vector<uint32_t> fewer(section.size());
        fewer.resize(meshopt_simplify(fewer.data(), section.data(), section.size(), &mesh.vertices.front().x, mesh.vertices.size(),
                                      sizeof(vec3), size_t(float(section.size()) * share), largestStep));
        section = std::move(fewer);
    }
    turnNormals(mesh);
}

/// Gives parts one material: their pictures lie side by side in one, and each part looks for its own there.
void shareMaterial(const Parts& parts, int largest) {
    using Picture = Asset<engine::Texture>;
    const Asset<Material> material = engine::makeAsset<Material>(*parts.front()->materials.front());
    const auto picturesOf = [&](const char* property) {
        std::vector<Picture> pictures;
        for (const Handle<ShownSkin>& part : parts) pictures.push_back(part->materials.front()->get<Picture>(property));
        return pictures;
    };
    const auto isThere = [](const Picture& picture) { return bool(picture); };
    std::vector<engine::Area> places;
    for (const char* const property : {std::ranges::any_of(picturesOf("_MainTex"), isThere) ? "_MainTex" : "_Albedo", "_Normalmap"}) {
        std::vector<Picture> pictures = picturesOf(property);
        const auto first = std::ranges::find_if(pictures, isThere);
        if (first == pictures.end()) continue;
        std::ranges::replace(pictures, Picture(), Picture(*first));
        const engine::Packed all = engine::pack(pictures, largest, 0);
        material->set(property, all.texture);
        if (places.empty()) places = all.places;       // relief lies as the colours do
    }
    for (size_t i = 0; i < parts.size(); ++i) {
        parts[i]->materials = {material};
        if (places.empty()) continue;
        parts[i]->mesh = engine::makeAsset<Mesh>(*parts[i]->mesh);     // others show the old one
        for (vec2& at : parts[i]->mesh->uv[0])
            at = {places[i].x + std::clamp(at.x, 0.0f, 1.0f) * places[i].width, places[i].y + std::clamp(at.y, 0.0f, 1.0f) * places[i].height};
    }
}
bool hasMaterial(const Handle<ShownSkin>& skin) { return skin && skin->mesh && !skin->materials.empty() && skin->materials.front(); }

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

void combineDifferentMesh(Handle<Node> root, bool withoutClothAndPants) {
    const Handle<Node> whole = join(root, partsOf(root, withoutClothAndPants), {});
    const float share = float(FuncSwitchConfig::Singleton().lod);
    if (whole && share > 0 && share < 1) simplify(*whole->get<ShownSkin>()->mesh, share);
}

Handle<Node> SkinCombine::combine(Handle<Node> root, const std::string& name, const std::vector<std::string>& childrenNames) {
    Parts parts;
    for (const std::string& child : childrenNames) {
        const Handle<Node> part = root->child(child);
        const Handle<ShownSkin> skin = part ? part->get<ShownSkin>() : Handle<ShownSkin>();
        if (hasMaterial(skin)) parts.push_back(skin);
    }
    if (parts.size() < 2) return {};
    shareMaterial(parts, 1024);
    const Handle<Node> whole = join(root, parts, {});
    if (whole) whole->name = name;
    return whole;
}

Handle<Node> CombineSkin(Handle<Node> root) {
    Parts parts;
    for (const Handle<ShownSkin>& skin : root->all<ShownSkin>(Inactive::see)) {
        if (!skin) continue;
        if (!skin->on() || !hasMaterial(skin)) {
            drop(skin, root);
            continue;
        }
        for (Handle<Node>& bone : skin->bones) if (bone) bone = root->find(bone->name, Inactive::see);
        parts.push_back(skin);
    }
    if (parts.size() < 2) return root;
    shareMaterial(parts, 512);
    join(root, parts, {}, root);
    return root;
}
