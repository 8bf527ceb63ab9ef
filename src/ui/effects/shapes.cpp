#include "ui/effects/shapes.h"

#include "resources/manager.h"

using engine::FlatMesh;
using engine::Handle;
using engine::Node;
using engine::Vertex;

/// A child by its name, made where there is none.
static Handle<Node> handleFor(Node& graphic, const std::string& name, const char* maker, bool& isNew) {
    Handle<Node> handle = graphic.child(name);
    isNew = !handle;
    if (!isNew) return handle;
    handle = ResManger::newGameObject(name, maker);
    handle->setParent(&graphic, engine::Keep::local);
    return handle;
}

// ---- four corners ----

void UIMeshMod::takeHandles(const FlatMesh& mesh) {
    inited = true;
    if (std::ranges::all_of(referTransformList, [](const Handle<Node>& handle) { return bool(handle); })) return;
    vec2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
    for (const Vertex& vertex : mesh.vertices) {
        low = {std::min(low.x, vertex.position.x), std::min(low.y, vertex.position.y)};
        high = {std::max(high.x, vertex.position.x), std::max(high.y, vertex.position.y)};
    }
    const vec2 corners[] = {low, {low.x, high.y}, high, {high.x, low.y}};
    for (size_t i = 0; i < 4; ++i) {
        bool isNew = false;
        referTransformList[i] = handleFor(*node, "__MOD__" + std::to_string(i), "UIMeshMod, 119", isNew);
        if (isNew) referTransformList[i]->setLocalPosition({corners[i].x, corners[i].y, 0});
    }
}

void UIMeshMod::modify(FlatMesh& mesh) {
    if (mesh.vertices.empty()) return;
    if (!inited) takeHandles(mesh);
    for (size_t i = 0; i < 4; ++i)
        if (referTransformList[i]) transformPos[i] = referTransformList[i]->localPosition();
    vec2 low = mesh.vertices.front().uv[0], high = low;        // its place in the sheet
    for (const Vertex& vertex : mesh.vertices) {
        low = {std::min(low.x, vertex.uv[0].x), std::min(low.y, vertex.uv[0].y)};
        high = {std::max(high.x, vertex.uv[0].x), std::max(high.y, vertex.uv[0].y)};
    }
    const vec2 uv[] = {low, {low.x, high.y}, high, {high.x, low.y}};
    std::array<Vertex, 4> around;
    for (size_t i = 0; i < 4; ++i) around[i] = {.position = transformPos[i], .colour = color, .uv = {uv[i]}};
    mesh.clear();
    mesh.quad(around);
}

void UIMeshMod::everyFrame() {
    if (!inited) return;
    for (size_t i = 0; i < 4; ++i) {
        if (!referTransformList[i]) {
            inited = false;                            // a new one is made with the next shape
            return markShape();
        }
        if (referTransformList[i]->localPosition() != transformPos[i]) return markShape();
    }
}

// ---- every corner ----

bool UIMeshAnimation::hasHandles() const {
    return referTransformList.size() == stream.size() &&
           std::ranges::all_of(referTransformList, [](const Handle<Node>& handle) { return bool(handle); });
}

void UIMeshAnimation::modify(FlatMesh& mesh) {
    stream = mesh.triangles();
    if (!inited || !hasHandles()) {
        inited = true;
        referTransformList.clear();
        for (size_t i = 0; i < stream.size(); ++i) {
            bool isNew = false;
            referTransformList.push_back(handleFor(*node, std::to_string(i), "UIMeshAnimation, 42", isNew));
            referTransformList.back()->setLocalPosition(stream[i].position);
        }
    }
    for (size_t i = 0; i < stream.size(); ++i) stream[i].position = referTransformList[i]->localPosition();
    mesh.setTriangles(stream);
}

void UIMeshAnimation::everyFrame() {
    if (!inited) return;
    if (!hasHandles()) {
        inited = false;
        return markShape();
    }
    for (size_t i = 0; i < stream.size(); ++i)
        if (referTransformList[i]->localPosition() != stream[i].position) return markShape();
}

// ---- the glow ----

void UIFadeShadow::modify(FlatMesh& mesh) {
    std::vector<Vertex> letters = mesh.triangles(), all;
    const colour own = node->get<engine::Graphic>()->colour;
    constexpr int step = 2;
    const std::pair<int, vec2> ways[] = {{left, {-1, 0}}, {right, {1, 0}}, {up, {0, 1}}, {down, {0, -1}}};
    for (size_t from = 0; from + 6 <= letters.size(); from += 6) {
        const std::span<Vertex> letter = std::span(letters).subspan(from, 6);
        vec2 low = letter[0].position.xy(), high = low;
        for (const Vertex& vertex : letter) {
            low = {std::min(low.x, vertex.position.x), std::min(low.y, vertex.position.y)};
            high = {std::max(high.x, vertex.position.x), std::max(high.y, vertex.position.y)};
        }
        std::array<vec2, 4> uv;                        // of the corners: 1 for right, 2 for the top
        for (Vertex& vertex : letter) {
            uv[size_t(vertex.position.x == high.x) + 2 * size_t(vertex.position.y == high.y)] = vertex.uv[0];
            vertex.colour = own;
        }
        constexpr size_t order[] = {2, 3, 0, 3, 1, 0};
        for (const auto& [reach, way] : ways)
            for (int distance = step; distance - step < reach; distance += step) {
                const float share = alphaCurve->at(float(distance) / float(reach));
                for (size_t i = 0; i < 6; ++i) {
                    Vertex copy = letter[i];
                    const vec2 at = vec2{order[i] & 1 ? high.x : low.x, order[i] & 2 ? high.y : low.y} + way * float(distance);
                    copy.position = {at.x, at.y, copy.position.z};
                    copy.colour = rgb().withAlpha(mix(startAlpha, endAlpha, share));
                    copy.uv[0] = uv[order[i]];
                    all.push_back(copy);
                }
            }
    }
    all.insert(all.end(), letters.begin(), letters.end());
    mesh.setTriangles(all);
}
