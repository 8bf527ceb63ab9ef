#pragma once
// Parts of figures: read from packed files, hung on a skeleton by the names of its bones, and put together again into few
// meshes, for each mesh and material costs the card a call.
#include "engine/shown.h"
#include "engine/skin_files.h"

/// On a skin that does not know its skeleton yet.
struct MeshBonesHelper : engine::Component {
    std::string rootBone;
    std::vector<std::string> bonesInfo;                ///< names, in the order of the mesh's bind poses
    void InitBones();                                  ///< finds them at its parent and below; the first of a name counts
    FIELDS(MeshBonesHelper, rootBone, bonesInfo)
};

/// Null when there is none, or with a line in the log when it is broken. The last ones stay loaded.
engine::Asset<engine::SkinMesh> loadSkinMesh(const std::string& path);
/// A node with the skin, which still has to be bound to bones.
engine::Handle<engine::Node> newSkin(const engine::SkinMesh&);
/// The other way, for a file: a part that may hang on its bones already.
engine::SkinMesh skinMeshOf(engine::Handle<engine::Node> part);
/// For a model alone: from a text, or packed as models from elsewhere bring it. Null when there is neither.
engine::Asset<engine::Material> loadModelMaterial(const std::string& path);

/// A model in one piece, with its skeleton, as others bring it. Null when there is none, or with a line in the log when it is
/// broken.
engine::Handle<engine::Node> loadPackedModel(const std::string& path);
engine::Handle<engine::Node> readPackedModel(Reader&);

/// Hangs a part on a model, in its layer and on its bones.
void setParent(engine::Handle<engine::Node> parent, engine::Handle<engine::Node> child);

// Both put parts that are active together, and end them. Bones that they share count once; parts that would bring more than
// the card takes stay as they are. "cloth" and "pants" may be left out.
void combineMesh(engine::Handle<engine::Node> root, bool withoutClothAndPants);                ///< those of the same materials
/// All, with a section for each material, and with the share of triangles that the switch `lod` leaves them.
void combineDifferentMesh(engine::Handle<engine::Node> root, bool withoutClothAndPants);

/// Makes one skin with one material of all below a figure, which wears it itself. Those that are switched off vanish.
engine::Handle<engine::Node> CombineSkin(engine::Handle<engine::Node> root);

struct SkinCombine {
    /// Makes one mesh with one material of the children with these names: their pictures lie side by side in one. Null, and
    /// nothing has changed, with fewer than two.
    static engine::Handle<engine::Node> combine(engine::Handle<engine::Node> root, const std::string& name = "body",
                                                const std::vector<std::string>& childrenNames = {"head", "legs", "arms", "hands"});
};
