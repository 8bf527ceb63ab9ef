/*
 * Turns meshes, skins, materials and templates into binary records and back, and reads mesh and
 * material files. Each binary form is a pair of functions that must handle the same fields in the
 * same order and width, because nothing in the stream names them. Mesh forms share writeBody and
 * readBody and differ in where the triangles stand. registerModelForms wraps the pairs for the
 * registry, so that records can hold them by type name. The file readers build on the same parts,
 * but throw when the content cannot be used.
 */
#include "engine/model_files.h"

#include <nlohmann/json.hpp>

#include "core/colour_text.h"
#include "core/log.h"
#include "engine/extensions.h"
#include "engine/skin_files.h"
#include "engine/template.h"
#include "serialization/registry.h"

namespace engine {
namespace {

// Assumes V consists of floats and nothing else: a vec3 has 3 parts, a mat4 has 16. writeHalves
// and readHalves copy the raw memory on that basis.
template <class V> constexpr int partsOf = sizeof(V) / sizeof(float);

template <class V> void writeHalves(Writer& out, const V& value) {
    float parts[partsOf<V>];
    std::memcpy(parts, &value, sizeof value);
    for (float part : parts) out.half(part);
}
template <class V> V readHalves(Reader& in) {
    float parts[partsOf<V>];
    for (float& part : parts) part = in.half();
    V value;
    std::memcpy(&value, parts, sizeof value);
    return value;
}

template <class T, class Write> void writeAll(Writer& out, const std::vector<T>& items, Write write) {
    out.count(items.size());
    for (const T& item : items) write(out, item);
}
// itemBytes is what one item takes in the stream, not in memory. It has to change together with
// the function that reads the item.
template <class Read> auto readAll(Reader& in, size_t itemBytes, Read read) {
    std::vector<decltype(read(in))> items(in.count(itemBytes));
    for (auto& item : items) item = read(in);
    return items;
}

// Indices are cut to 16 bits, so 65,536 would come back as 0. Meshes written this way must keep
// their indices below that.
void writeTriangles(Writer& out, const std::vector<uint32_t>& indices) {
    writeAll(out, indices, [](Writer& to, uint32_t index) { to.number<uint16_t>(static_cast<uint16_t>(index)); });
}
std::vector<uint32_t> readTriangles(Reader& in) {
    return readAll(in, 2, [](Reader& from) { return uint32_t{from.number<uint16_t>()}; });
}

// With null for triangles the list is left out entirely, not written as empty; the caller then
// writes the sections after the body. Any change of order here needs the same change in readBody.
void writeBody(Writer& out, const Mesh& mesh, const std::vector<uint32_t>* triangles) {
    out.text(mesh.name);
    writeAll(out, mesh.bindPoses, writeHalves<mat4>);
    writeAll(out, mesh.weights, writeHalfBoneWeight);
    writeAll(out, mesh.normals, writeHalves<vec3>);
    writeAll(out, mesh.tangents, writeHalves<vec4>);
    if (triangles) writeTriangles(out, *triangles);
    for (const auto& set : mesh.uv) writeAll(out, set, writeHalves<vec2>);
    writeAll(out, mesh.vertices, writeHalves<vec3>);
}

Asset<Mesh> readBody(Reader& in, bool withTriangles) {
    Asset<Mesh> mesh = makeAsset<Mesh>();
    mesh->name = in.text();
    // The sizes follow from halves of two bytes: 16 of them make 32 for a matrix, four and four
    // bone bytes make 12 for a weight, three make 6 for a vec3.
    mesh->bindPoses = readAll(in, 32, readHalves<mat4>);
    mesh->weights = readAll(in, 12, readHalfBoneWeight);
    mesh->normals = readAll(in, 6, readHalves<vec3>);
    mesh->tangents = readAll(in, 8, readHalves<vec4>);
    // Replaces the one empty section that a new mesh starts with.
    if (withTriangles) mesh->sections = {readTriangles(in)};
    for (auto& set : mesh->uv) set = readAll(in, 4, readHalves<vec2>);
    mesh->vertices = readAll(in, 6, readHalves<vec3>);
    return mesh;
}

}  // namespace

// Full floats: 20 bytes a weight, against 12 for the half form below. The two cannot be read in
// place of each other.
void writeBoneWeight(Writer& out, const BoneWeight& weight) {
    for (float share : weight.weights) out.number<float>(share);
    for (uint8_t bone : weight.bones) out.number<uint8_t>(bone);
}
BoneWeight readBoneWeight(Reader& in) {
    BoneWeight weight;
    for (float& share : weight.weights) share = in.number<float>();
    for (uint8_t& bone : weight.bones) bone = in.number<uint8_t>();
    return weight;
}

void writeHalfBoneWeight(Writer& out, const BoneWeight& weight) {
    for (float share : weight.weights) out.half(share);
    for (uint8_t bone : weight.bones) out.number<uint8_t>(bone);
}
BoneWeight readHalfBoneWeight(Reader& in) {
    BoneWeight weight;
    for (float& share : weight.weights) share = in.half();
    for (uint8_t& bone : weight.bones) bone = in.number<uint8_t>();
    return weight;
}

// Joins the sections end to end, which loses their borders: the mesh comes back with a single
// section, whatever it had before.
void writeMesh(Writer& out, const Mesh& mesh) {
    std::vector<uint32_t> triangles;
    for (const auto& section : mesh.sections) triangles.insert(triangles.end(), section.begin(), section.end());
    writeBody(out, mesh, &triangles);
}
Asset<Mesh> readMesh(Reader& in) { return readBody(in, true); }

void writeSections(Writer& out, const Mesh& mesh) {
    out.count(mesh.sections.size());
    // The count of 0 is already written and tells readSections that a plain mesh follows, with its
    // empty triangle list inside the body. Such a mesh comes back with one empty section instead
    // of none.
    if (mesh.sections.empty()) return writeMesh(out, mesh);
    writeBody(out, mesh, nullptr);
    for (const auto& section : mesh.sections) writeTriangles(out, section);
}

Asset<Mesh> readSections(Reader& in) {
    const size_t count = in.count(4);
    if (count == 0) return readMesh(in);
    Asset<Mesh> mesh = readBody(in, false);
    mesh->sections.resize(count);
    for (auto& section : mesh->sections) section = readTriangles(in);
    return mesh;
}

std::function<Asset<Texture>(const std::string&)> textureNamed = [](const std::string& name) {
    return load<Texture>(name);
};

// Reads the shader name, the queue, the keywords and then the properties, each with its name and a
// kind byte that decides how many bytes follow.
Asset<Material> readMaterial(Reader& in) {
    enum PropertyKind : uint8_t { tint, vector, number, range, picture };
    Asset<Material> material = makeAsset<Material>(in.text());
    material->queue = in.number<int32_t>();
    // The count is read once, as the start value, and then run down to 0.
    for (size_t i = in.count(4); i > 0; --i) material->keyword(in.text(), true);
    in.number<int32_t>();                              // how it takes part in baked light, which we do not have
    for (size_t i = in.count(5); i > 0; --i) {
        const std::string name = in.text();
        // Kinds are numbered as in the enum: 0 and 1 carry four floats, 2 and 3 one float, 4 a
        // picture.
        switch (in.number<uint8_t>()) {
            case tint: case vector: material->set(name, read<vec4>(in)); break;
            case number: case range: material->set(name, in.number<float>()); break;
            case picture: {
                // A set flag means there is no picture, and then no name follows. The placement
                // below follows in either case and must be read to stay in step with the stream.
                if (!in.flag())
                    if (const Asset<Texture> texture = textureNamed(in.text())) MaterialExtension::setTexture(*material, name, texture);
                const vec4 place = read<vec4>(in);
                // The first two numbers are the scale, the last two the offset.
                material->place(name, {place.x, place.y}, {place.z, place.w});
                break;
            }
            default: break;                            // kinds without a value
        }
    }
    return material;
}

// The mesh must be set, as it is written without a check. It goes through writeMesh, so a skin
// keeps no separate sections.
void writeSkin(Writer& out, const SkinMesh& skin) {
    write(out, skin.name);
    writeMesh(out, *skin.mesh);
    write(out, skin.rootBone), write(out, skin.bones), write(out, skin.scale), write(out, skin.rotation);
}
SkinMesh readSkin(Reader& in) {
    SkinMesh skin;
    read(in, skin.name);
    skin.mesh = readMesh(in);
    read(in, skin.rootBone), read(in, skin.bones), read(in, skin.scale), read(in, skin.rotation);
    return skin;
}

/// People write templates as JSON, and so they travel.
static void writeTemplate(Writer& out, const Template& written) {
    // Without content an empty object is written, so that the reader still finds JSON to parse.
    write(out, written.path), write(out, written.content ? written.content->dump() : std::string("{}"));
}
static Template readTemplate(Reader& in) {
    const std::string path = in.text(), text = in.text();
    // Text from a failed read is not parsed; the caller gets an empty template and finds the error
    // in the reader.
    return in.ok() ? *AssetKind<Template>::read({reinterpret_cast<const uint8_t*>(text.data()), text.size()}, path) : Template();
}

// ---- by name ----

namespace {

/// A field type that is read and written by two functions.
template <class T, auto writeOne, auto readOne> struct ModelForm {
    // The registry knows values only as void pointers, and T restores the type. Reading assigns to
    // the value, so a constructed T must already stand there.
    static constexpr CustomOps ops{[](Writer& out, const void* value) { writeOne(out, *static_cast<const T*>(value)); },
                                   [](Reader& in, void* value) { *static_cast<T*>(value) = readOne(in); }, nullptr, nullptr};
    static constexpr FieldType type{.shape = Shape::custom, .size = sizeof(T), .custom = &ops};
    static Registered named(const char* name) {
        return {name, &type, &typeid(T), Stored::asIs, []() -> std::shared_ptr<void> {
            if constexpr (std::is_same_v<T, Material>) return std::make_shared<Material>("lit");
            else return std::make_shared<T>();
        }};
    }
};

// Fills the writing half that ModelForm asks for: an attempt to store a material fails the writer.
void refuseMaterial(Writer& out, const Material&) { out.fail("materials are only read"); }

}  // namespace

void registerModelForms() {
    // One C++ type may stand here under two names, and the name decides the layout: "Mesh" has one
    // section, "SubMesh" keeps them all. These names occur in stored data and must stay as they
    // are.
    static const Registered forms[] = {
        ModelForm<Mesh, writeMesh, [](Reader& in) { return *readMesh(in); }>::named("Mesh"),
        ModelForm<Mesh, writeSections, [](Reader& in) { return *readSections(in); }>::named("SubMesh"),
        ModelForm<BoneWeight, writeBoneWeight, readBoneWeight>::named("BoneWeight"),
        ModelForm<BoneWeight, writeHalfBoneWeight, readHalfBoneWeight>::named("HalfBoneWeight"),
        ModelForm<Material, refuseMaterial, [](Reader& in) { return *readMaterial(in); }>::named("Material"),
        ModelForm<SkinMesh, writeSkin, readSkin>::named("SkinMesh"),
        ModelForm<Template, writeTemplate, readTemplate>::named("Template"),
    };
    registerTypes(forms);
}

// ---- as files ----

std::shared_ptr<Mesh> AssetKind<Mesh>::read(std::span<const uint8_t> bytes, const std::string&) {
    Reader in(bytes);
    Asset<Mesh> mesh = readSections(in);
    // The reader is asked first, since lists from a broken stream mean nothing. Only then does
    // fault() compare lengths and indices.
    if (!in.ok()) throw std::runtime_error(in.error());
    if (const std::string fault = mesh->fault(); !fault.empty()) throw std::runtime_error(fault);
    return mesh;
}

std::shared_ptr<Material> AssetKind<Material>::read(std::span<const uint8_t> bytes, const std::string& path) {
    using Part = nlohmann::json;
    // The last two arguments make the parser throw on bad JSON and skip comments.
    const Part json = Part::parse(bytes.begin(), bytes.end(), nullptr, true, true);
    const auto material = std::make_shared<Material>(json.value("shader", "lit"));
    material->name = path;
    // Without an entry the queue that the material was constructed with stays.
    material->queue = json.value("queue", material->queue);
    for (const std::string& word : json.value("keywords", std::vector<std::string>())) material->keyword(word, true);

    const auto isColour = [](const Part& value) {
        return value.is_string() && value.get<std::string>().starts_with('#');
    };
    const auto vector = [&](const Part& value) {
        if (isColour(value)) {
            const Colour colour = ColorExtension::ParseColor(value.get<std::string>().substr(1));
            return vec4{colour.r, colour.g, colour.b, colour.a};
        }
        // Missing parts keep these values: [1, 2] becomes (1, 2, 0, 1). Numbers after the fourth
        // are ignored.
        vec4 parts{0, 0, 0, 1};
        float* const place[] = {&parts.x, &parts.y, &parts.z, &parts.w};
        for (size_t i = 0; i < std::min<size_t>(4, value.size()); ++i) *place[i] = value[i].get<float>();
        return parts;
    };
    // A picture that cannot be found costs a warning and leaves the property unset; the rest of
    // the material still loads.
    const auto picture = [&](const std::string& name, const std::string& file) {
        if (const Asset<Texture> texture = load<Texture>(file)) material->set(name, texture);
        else XLogger::LogWarningFormat("{0}: there is no picture {1}", path, file);
    };
    // Kept in a variable because items() only refers to the object, which has to outlive the loop.
    const Part properties = json.value("properties", Part::object());
    // The shape of the value picks its meaning, and the order of the tests matters. A string is a
    // picture unless it starts with '#'. An array whose first item is no number is a list of
    // vectors, so ["#ffffff", "#d02c32"] gives two, while [1, 2] falls through to the end as one
    // vector.
    for (const auto& [name, value] : properties.items()) {
        if (value.is_number()) {
            material->set(name, value.get<float>());
        } else if (value.is_object()) {
            const vec4 scale = vector(value.value("scale", Part{1, 1})),
                       offset = vector(value.value("offset", Part{0, 0}));
            material->place(name, {scale.x, scale.y}, {offset.x, offset.y});
            if (value.contains("texture")) picture(name, value["texture"]);
        } else if (value.is_string() && !isColour(value)) {
            picture(name, value);
        } else if (value.is_array() && !value.empty() && !value[0].is_number()) {
            std::vector<vec4> list;
            for (const Part& item : value) list.push_back(vector(item));
            material->set(name, std::move(list));
        } else {
            material->set(name, vector(value));
        }
    }
    return material;
}
std::shared_ptr<Material> AssetKind<Material>::standIn() { return std::make_shared<Material>("lit"); }

}  // namespace engine
