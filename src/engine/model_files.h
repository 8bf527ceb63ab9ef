#pragma once
// Pictures, meshes and materials as files, and the binary forms of models inside other records.
#include "engine/material.h"
#include "engine/mesh.h"
#include "serialization/binary.h"

namespace engine {

/// A mesh with its skin, in half precision: fewer than 65,536 vertices and 256 bones. All triangles fall into one
/// section.
void writeMesh(Writer&, const Mesh&);
Asset<Mesh> readMesh(Reader&);
/// The same with all its sections.
void writeSections(Writer&, const Mesh&);
Asset<Mesh> readSections(Reader&);
void writeBoneWeight(Writer&, const BoneWeight&);
BoneWeight readBoneWeight(Reader&);
void writeHalfBoneWeight(Writer&, const BoneWeight&);
BoneWeight readHalfBoneWeight(Reader&);
/// A material as the model files hold it. `textureNamed` finds its pictures; models with other shelves replace it.
Asset<Material> readMaterial(Reader&);
extern std::function<Asset<Texture>(const std::string&)> textureNamed;
/// Makes these forms known by the names that stored data use.
void registerModelForms();

template <> struct AssetKind<Mesh> {
    static constexpr const char* extensions[] = {".mesh"};
    static std::shared_ptr<Mesh> read(std::span<const uint8_t> bytes, const std::string& path);
    static std::shared_ptr<Mesh> standIn() { return Mesh::sphere(); }
};
/// { "shader": "lit", "queue": 2000, "keywords": ["USE_CLOTH_COLOR"],
///   "properties": { "_Width": 0.12, "_Size": [1, 2], "_Color": "#d02c32", "_clothColors": ["#ffffff", "#d02c32"],
///                   "_MainTex": "models/ball", "_Albedo": {"texture": "models/net", "scale": [2, 2]} } }
template <> struct AssetKind<Material> {
    static constexpr const char* extensions[] = {".material"};
    static std::shared_ptr<Material> read(std::span<const uint8_t> bytes, const std::string& path);
    static std::shared_ptr<Material> standIn();
};

}  // namespace engine
