#pragma once
// Shapes meshes out of tubes: rings of any width and depth, one after the other, closed by triangles.
#include <span>

#include "engine/mesh.h"
#include "engine/texture.h"

struct Ring {
    vec3 centre, across, ahead;                          // the last two reach from the centre to the ring
    engine::BoneWeight weight{};
    float v = 0;                                         // in the texture
};

class Shaper {
  public:
    explicit Shaper(std::string name) { mesh->name = std::move(name); }

    /// What follows goes into a section of its own.
    void nextSection() { mesh->sections.emplace_back(); }
    /// The rings follow each other in the direction of cross(across, ahead). Around them, u falls from `width` to 0, so
    /// that pictures read from left to right outside.
    void tube(std::span<const Ring> rings, int sides, float width = 1);
    /// Corners clockwise as seen from the front, from the lower left.
    void quad(std::array<vec3, 4> corners, engine::Area uv = {}, int columns = 1, int rows = 1);
    void box(vec3 low, vec3 high, engine::Area uv = {});
    /// Smooth normals, also across the seams of the texture; flat ones where corners have their own vertices.
    engine::Asset<engine::Mesh> done();

    engine::Asset<engine::Mesh> mesh = engine::makeAsset<engine::Mesh>();

  private:
    void triangle(uint32_t a, uint32_t b, uint32_t c) {
        mesh->sections.back().insert(mesh->sections.back().end(), {a, b, c});
    }
    std::vector<uint32_t> seams;                         // pairs of vertices at the same place that share their normal
};
