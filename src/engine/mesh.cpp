/*
 * Works out what a mesh can derive from its own lists (bounds, normals, tangents), checks those
 * lists before drawing, and builds new meshes by joining others or from formulas. The vertex count
 * is the measure for everything: lists that run beside the vertices are either empty or of that
 * length, and sections hold indices into them. Tangents build on normals, so makeTangents calls
 * makeNormals when their number does not fit. The box is cached and follows the vertices only once
 * changed() has dropped the old one.
 */
#include "engine/mesh.h"

#include "core/format.h"

namespace engine {

// Takes the smallest and largest value on each axis, then the middle and half the distance. Points
// (0,0,0) and (4,2,0) give centre (2,1,0) and extents (2,1,0). No points give a default Bounds,
// since points[0] would not exist.
Bounds Bounds::of(std::span<const vec3> points) {
    if (points.empty()) return {};
    vec3 low = points[0], high = points[0];
    for (const vec3 point : points) low = min(low, point), high = max(high, point);
    return {(low + high) / 2, (high - low) / 2};
}

int Mesh::triangles() const {
    size_t indices = 0;
    for (const auto& section : sections) indices += section.size();
    return static_cast<int>(indices / 3);
}

const Bounds& Mesh::bounds() const {
    // Computed on the first call after changed() and then reused, so vertices edited without
    // changed() leave the old box in place. A box from setBounds switches this off for good.
    if (!boundsFixed && !boundsKnown) box = Bounds::of(vertices), boundsKnown = true;
    return box;
}

void Mesh::makeNormals() {
    // Starts from zero because the loop below adds every face to its three corners. Triangles that
    // share an index are smoothed together; a hard edge needs separate vertices.
    normals.assign(vertices.size(), {});
    for (const auto& section : sections)
        for (size_t i = 0; i + 2 < section.size(); i += 3) {
            const vec3 a = vertices[section[i]], b = vertices[section[i + 1]], c = vertices[section[i + 2]];
            const vec3 face = cross(b - a, c - a);               // its length is the area: large ones count for more
            for (int k = 0; k < 3; ++k) normals[section[i + k]] += face;
        }
    // The factor leaves the direction alone and only lengthens the sums, which are very short
    // where triangles are tiny.
    for (vec3& normal : normals) normal = normalized(normal * 1000.0f);
}

void Mesh::makeTangents() {
    if (normals.size() != vertices.size()) makeNormals();
    std::vector<vec3> along(vertices.size()), across(vertices.size());
    if (uv[0].size() == vertices.size())
        for (const auto& section : sections)
            for (size_t i = 0; i + 2 < section.size(); i += 3) {
                // Solves for the directions in which u and v grow across the triangle. With s =
                // (1,0) and t = (0,1) the area is 1, so along gains ab and across gains ac.
                const uint32_t a = section[i], b = section[i + 1], c = section[i + 2];
                const vec3 ab = vertices[b] - vertices[a], ac = vertices[c] - vertices[a];
                const vec2 s = uv[0][b] - uv[0][a], t = uv[0][c] - uv[0][a];
                const float area = cross(s, t);
                // Corners in one line on the picture give no direction and would divide by zero.
                if (area == 0) continue;
                for (const uint32_t corner : {a, b, c}) {
                    along[corner] += (ab * t.y - ac * s.y) / area;
                    across[corner] += (ac * s.x - ab * t.x) / area;
                }
            }
    tangents.resize(vertices.size());
    for (size_t i = 0; i < vertices.size(); ++i) {
        const vec3 n = normals[i];
        vec3 t = normalized(onPlane(along[i], n));
        // Without a usable direction any one at right angles to the normal will do. Up serves
        // unless the normal is itself nearly vertical, where the cross product would shrink to
        // nothing; then forward takes over.
        if (t == vec3{}) t = normalized(cross(std::abs(n.y) < 0.9f ? vecUp : vecForward, n));
        // Mirrored uvs make the rebuilt third axis point against across, which w records as -1. A
        // zero across counts as 1.
        tangents[i] = {t.x, t.y, t.z, dot(cross(n, t), across[i]) < 0 ? -1.0f : 1.0f};
    }
}

std::string Mesh::fault() const {
    const auto wrong = [&](const char* list, size_t length) {
        return length != 0 && length != vertices.size()
                   ? formatText("{0} {1} for {2} vertices", length, list, vertices.size()) : std::string();
    };
    for (const auto& [list, length] : {std::pair("normals", normals.size()), {"tangents", tangents.size()},
                                       {"colours", colours.size()}, {"weights", weights.size()}, {"uv", uv[0].size()},
                                       {"uv2", uv[1].size()}, {"uv3", uv[2].size()}, {"uv4", uv[3].size()}})
        if (const std::string text = wrong(list, length); !text.empty()) return text;
    for (const auto& section : sections) {
        if (section.size() % 3) return "a section that is no list of triangles";
        for (const uint32_t index : section)
            if (index >= vertices.size()) return formatText("corner {0} of {1} vertices", index, vertices.size());
    }
    if (bindPoses.size() > 128) return formatText("{0} bones, of at most 128", bindPoses.size());
    // Bones with a share of 0 are checked too, so weights without any bind poses are a fault: bone
    // 0 of 0.
    for (const BoneWeight& weight : weights)
        for (const uint8_t bone : weight.bones)
            if (bone >= bindPoses.size()) return formatText("bone {0} of {1}", int(bone), bindPoses.size());
    return {};
}

Asset<Mesh> Mesh::combine(const std::vector<Asset<Mesh>>& meshes, bool merge) {
    Asset<Mesh> all = makeAsset<Mesh>();
    all->sections.resize(merge ? 1 : 0);
    // A list that only some parts have is filled up with what its absence means.
    const auto append = [&](auto& to, const auto& from, size_t before, size_t count, const auto& usual) {
        if (from.empty() && to.empty()) return;
        // With 4 vertices before and 3 new ones, a list that first appears here is padded to 4,
        // takes the new items, and is padded to 7 if the part had none.
        to.resize(before, usual);
        to.insert(to.end(), from.begin(), from.end());
        to.resize(before + count, usual);
    };
    for (const Asset<Mesh>& mesh : meshes) {
        if (!mesh) continue;
        // Taken before anything is appended: these are the offsets by which the part's indices and
        // bones move.
        const size_t before = all->vertices.size(), count = mesh->vertices.size(), bones = all->bindPoses.size();
        all->vertices.insert(all->vertices.end(), mesh->vertices.begin(), mesh->vertices.end());
        append(all->normals, mesh->normals, before, count, vecUp);
        append(all->tangents, mesh->tangents, before, count, vec4{1, 0, 0, 1});
        append(all->colours, mesh->colours, before, count, Colour::white());
        for (int i = 0; i < 4; ++i) append(all->uv[i], mesh->uv[i], before, count, vec2{});
        append(all->weights, mesh->weights, before, count, BoneWeight{});
        for (size_t i = before; i < all->weights.size(); ++i)
            for (uint8_t& bone : all->weights[i].bones) bone = static_cast<uint8_t>(bone + bones);
        all->bindPoses.insert(all->bindPoses.end(), mesh->bindPoses.begin(), mesh->bindPoses.end());
        for (const auto& section : mesh->sections) {
            if (!merge) all->sections.emplace_back();
            for (const uint32_t index : section) all->sections.back().push_back(static_cast<uint32_t>(index + before));
        }
    }
    return all;
}

Asset<Mesh> Mesh::sphere() {
    // Built once and shared, so a change to the returned mesh shows wherever it is used.
    static const Asset<Mesh> shared = [] {
        constexpr int around = 20, rings = 12;
        Asset<Mesh> mesh = makeAsset<Mesh>();
        mesh->name = "sphere";
        for (int ring = 0; ring <= rings; ++ring)
            for (int i = 0; i <= around; ++i) {
                const vec2 at{float(i) / around, float(ring) / rings};
                const vec3 normal = quat::euler(90 - 180 * at.y, -360 * at.x, 0).forward();
                mesh->vertices.push_back(normal * 0.5f);
                mesh->normals.push_back(normal);
                mesh->uv[0].push_back(at);
                // The last row and column only close the grid: 21 by 13 vertices for 20 by 12
                // cells. The seam is doubled because u is 0 on one side and 1 on the other.
                if (ring == rings || i == around) continue;
                // The cell's corner and the one a row further: ring 1, i 2 gives a = 23 and b =
                // 44.
                const uint32_t a = ring * (around + 1) + i, b = a + around + 1;
                mesh->sections[0].insert(mesh->sections[0].end(), {a, b, a + 1, a + 1, b, b + 1});
            }
        return mesh;
    }();
    return shared;
}

Asset<Mesh> Mesh::quad() {
    static const Asset<Mesh> shared = [] {
        Asset<Mesh> mesh = makeAsset<Mesh>();
        mesh->name = "quad";
        for (const vec2 at : {vec2{0, 0}, vec2{0, 1}, vec2{1, 1}, vec2{1, 0}}) {
            mesh->vertices.push_back({at.x - 0.5f, at.y - 0.5f, 0});
            mesh->uv[0].push_back(at);
        }
        mesh->normals.assign(4, -vecForward);
        mesh->sections[0] = {0, 1, 2, 0, 2, 3};
        return mesh;
    }();
    return shared;
}

}  // namespace engine
