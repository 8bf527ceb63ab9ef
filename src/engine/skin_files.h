#pragma once
// Parts of figures as files: a mesh that names the bones it follows, so that it fits every skeleton which has them.
#include "engine/model_files.h"

namespace engine {

struct SkinMesh {
    std::string name, rootBone;
    std::vector<std::string> bones;                    ///< in the order of the mesh's bind poses
    Asset<Mesh> mesh = makeAsset<Mesh>();
    vec3 scale{1, 1, 1}, rotation;                     ///< degrees
};
void writeSkin(Writer&, const SkinMesh&);
SkinMesh readSkin(Reader&);

}  // namespace engine
