#include "tools/models/shaper.h"

using namespace engine;

void Shaper::tube(std::span<const Ring> rings, int sides, float width) {
    const auto first = static_cast<uint32_t>(mesh->vertices.size()), row = static_cast<uint32_t>(sides + 1);
    for (const Ring& ring : rings) {
        for (int i = 0; i <= sides; ++i) {
            const float share = static_cast<float>(i) / static_cast<float>(sides), angle = share * 360 * radians;
            mesh->vertices.push_back(ring.centre + ring.across * std::cos(angle) + ring.ahead * std::sin(angle));
            mesh->uv[0].push_back({(1 - share) * width, ring.v});
            mesh->weights.push_back(ring.weight);
        }
        const auto last = static_cast<uint32_t>(mesh->vertices.size()) - 1;
        seams.insert(seams.end(), {last, last - static_cast<uint32_t>(sides)});
    }
    for (uint32_t at = first; at + row < mesh->vertices.size(); at += row)
        for (uint32_t i = at; i < at + row - 1; ++i) {
            triangle(i, i + 1, i + row);
            triangle(i + 1, i + row + 1, i + row);
        }
}

void Shaper::quad(std::array<vec3, 4> corners, Area uv, int columns, int rows) {
    const auto first = static_cast<uint32_t>(mesh->vertices.size()), row = static_cast<uint32_t>(columns + 1);
    for (int y = 0; y <= rows; ++y)
        for (int x = 0; x <= columns; ++x) {
            const float s = static_cast<float>(x) / columns, t = static_cast<float>(y) / rows;
            mesh->vertices.push_back(lerp(lerp(corners[0], corners[3], s), lerp(corners[1], corners[2], s), t));
            mesh->uv[0].push_back({uv.x + uv.width * s, uv.y + uv.height * t});
            if (x < columns && y < rows) {
                const uint32_t i = first + static_cast<uint32_t>(y) * row + static_cast<uint32_t>(x);
                triangle(i, i + row, i + 1), triangle(i + 1, i + row, i + row + 1);
            }
        }
}

void Shaper::box(vec3 a, vec3 b, Area uv) {
    quad({vec3{a.x, a.y, a.z}, {a.x, b.y, a.z}, {b.x, b.y, a.z}, {b.x, a.y, a.z}}, uv);        // towards -z
    quad({vec3{b.x, a.y, b.z}, {b.x, b.y, b.z}, {a.x, b.y, b.z}, {a.x, a.y, b.z}}, uv);
    quad({vec3{a.x, a.y, b.z}, {a.x, b.y, b.z}, {a.x, b.y, a.z}, {a.x, a.y, a.z}}, uv);        // towards -x
    quad({vec3{b.x, a.y, a.z}, {b.x, b.y, a.z}, {b.x, b.y, b.z}, {b.x, a.y, b.z}}, uv);
    quad({vec3{a.x, b.y, a.z}, {a.x, b.y, b.z}, {b.x, b.y, b.z}, {b.x, b.y, a.z}}, uv);        // upward
    quad({vec3{a.x, a.y, b.z}, {a.x, a.y, a.z}, {b.x, a.y, a.z}, {b.x, a.y, b.z}}, uv);
}

Asset<Mesh> Shaper::done() {
    mesh->makeNormals();
    for (size_t i = 0; i + 1 < seams.size(); i += 2) {
        vec3 &a = mesh->normals[seams[i]], &b = mesh->normals[seams[i + 1]];
        a = b = normalized(a + b);
    }
    if (mesh->bindPoses.empty()) mesh->weights.clear();
    return mesh;
}
