#pragma once
// Meshes: plain lists of vertices and triangles, always readable. Clockwise triangles face the viewer.
#include <array>
#include <span>
#include <string>
#include <vector>

#include "engine/assets.h"
#include "engine/on_card.h"
#include "math/floats.h"

namespace engine {

struct Bounds {
    vec3 centre, extents;                                        ///< extents: half the size
    vec3 low() const { return centre - extents; }
    vec3 high() const { return centre + extents; }
    static Bounds of(std::span<const vec3> points);
    bool operator==(const Bounds&) const = default;
};

/// Up to four bones move a vertex; the weights add up to 1.
struct BoneWeight {
    std::array<float, 4> weights{1, 0, 0, 0};
    std::array<uint8_t, 4> bones{};
    bool operator==(const BoneWeight&) const = default;
};

/// Set the vertices first. The other lists are empty or as long as that of the vertices. After a change to a mesh that
/// was drawn already, call `changed()`.
class Mesh {
  public:
    std::string name;
    std::vector<vec3> vertices, normals;
    std::vector<vec4> tangents;                                  ///< w: which way the third axis goes
    std::vector<Colour> colours;
    std::array<std::vector<vec2>, 4> uv;
    std::vector<BoneWeight> weights;
    std::vector<mat4> bindPoses;                                 ///< from the mesh into each bone's own space
    std::vector<std::vector<uint32_t>> sections{1};              ///< three indices a triangle; a material each

    void changed() { card.changed(); boundsKnown = false; }
    int triangles() const;
    /// Follow the vertices, unless set by hand.
    const Bounds& bounds() const;
    void setBounds(const Bounds& fixed) { box = fixed; boundsFixed = true; }
    void makeNormals();                                          ///< smooth ones, from the triangles
    void makeTangents();                                         ///< from normals and the first uv set
    /// What is wrong with it (list lengths, indices out of range); empty when it can be drawn.
    std::string fault() const;

    /// One mesh of many, their bones numbered part after part. With `merge` all triangles fall into one section,
    /// otherwise each mesh keeps its own.
    static Asset<Mesh> combine(const std::vector<Asset<Mesh>>& meshes, bool merge);
    static Asset<Mesh> sphere();                                 ///< diameter 1
    static Asset<Mesh> quad();                                   ///< 1 by 1, seen from the front (looking forward)

    OnCard card;

  private:
    mutable Bounds box;
    mutable bool boundsKnown = false;
    bool boundsFixed = false;
};

}  // namespace engine
