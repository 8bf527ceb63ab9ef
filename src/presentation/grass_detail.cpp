#include "presentation/grass_detail.h"

#include <cmath>

#include "config/settings/constants.h"
#include "engine/engine.h"
#include "resources/manager.h"
#include "resources/settings.h"

using namespace engine;

static constexpr const char* groundShader = "nbr_base_grass";

Handle<GrassSimulator> GrassSimulator::grow(bool isNewbie) {
    const GameSettingModule& settings = GameSettingModule::Instance();
    if (!settings.renderGrass()) return {};
    const Handle<Node> node = ResManger::loadGameObject("Prefabs/playground/grass_simulator");
    const Handle<GrassSimulator> grass = node ? node->get<GrassSimulator>() : Handle<GrassSimulator>();
    if (!grass) return grass;
    if (const int most = settings.getRenderGrassCameraHight(isNewbie); most >= 0) grass->maxCameraHeight = float(most);
    if (const int radius = settings.renderGrassRadius(); radius >= 0) grass->cullingDistance = float(radius);
    grass->begin();
    return grass;
}

/// Blades have the colour of the ground on which they stand, lines included. So it is photographed from above, before marks
/// and boards lie on it, and without the shadows that wander over it.
void GrassSimulator::begin() {
    constexpr float pixelsPerMetre = 21;
    const Asset<Target> ground = takeTarget(int(matWidth * pixelsPerMetre), int(matHeight * pixelsPerMetre));
    const Handle<Node> eye = newNode("grass eye", node);
    eye->setPosition({0, 0.5f, 0});
    eye->setEuler({90, 0, 0});
    const Handle<Camera> camera = eye->add<Camera>();
    camera->lens = {.near = 0.1f, .far = 0.6f, .ortho = true, .halfHeight = matHeight / 2, .clear = Clear::colour};
    const Shadow before = std::exchange(quality().shadows, Shadow::none);
    camera->renderNow(ground);
    quality().shadows = before;
    destroyNow(eye);

    globalProperties().set("_MGrass_Ground", Asset<Texture>(ground));
    globalProperties().set("_MGrass_GroundDetail", vec4{matWidth, matHeight, matWidth / 2, matHeight / 2});
    globalProperties().set("_MGrass_fadeRadius", fadeDistance);
    const ConstConfig& constants = ConstConfig::Singleton();
    maxGrassLOD = replaceOtherGrassSetting ? constants.nbrBaseHighLOD : Shader::find(groundShader)->maxDetail;
    minGrassLOD = constants.nbrBaseLowLOD;
}

/// Just before the lower edge of the picture; then from where on, and over how many metres, the blades grow shorter.
vec4 GrassSimulator::cullingCenter(const View& view) const {
    const vec3 ahead = view.rotation * vecForward, edge = groundPoint(view.ray({0.5f, 0}));
    const vec3 at = edge - normalized(vec3{ahead.x, 0, ahead.z}) * interval;
    return {at.x, at.z, cullingDistance * (1 - cullingFadeRange), cullingDistance * cullingFadeRange};
}

std::vector<mat4> GrassSimulator::tufts(const View& view) const {
    std::vector<mat4> places;
    const bool isLow = view.position.y <= maxCameraHeight, looksDown = view.ray({0.5f, 0}).direction.y < 0;
    if (disableGrass || cullingDistance <= 0 || interval <= 0 || view.ortho || !isLow || !looksDown) return places;
    const vec4 center = cullingCenter(view);
    const auto flat = [](vec3 way) { return normalized(vec2{way.x, way.z}); };
    const vec2 from{center.x, center.y};
    const vec2 ahead = flat(view.rotation * vecForward), right = flat(view.rotation * vecRight);

    // All tufts stand on one grid, which begins in a corner of the lawn.
    const int beyond = (std::max(outGrassCount, 0) + 1) / 2;
    const auto span = [&](float middle, float ahead, float right, float size) {
        const float reach = cullingDistance * std::abs(right), tip = cullingDistance * ahead;
        const float low = std::max(-size / 2, middle - reach + std::min(tip, 0.f));
        const float high = std::min(size / 2, middle + reach + std::max(tip, 0.f));
        const int first = int((low + size / 2) / interval), last = int(std::ceil((high + size / 2) / interval));
        return std::pair(first - beyond, last + beyond);
    };
    const auto [firstX, lastX] = span(from.x, ahead.x, right.x, width);
    const auto [firstZ, lastZ] = span(from.y, ahead.y, right.y, height);
    for (int z = firstZ; z <= lastZ; ++z)
        for (int x = firstX; x <= lastX; ++x) {
            const vec2 at{float(x) * interval - width / 2, float(z) * interval - height / 2}, way = at - from;
            if (dot(way, way) > cullingDistance * cullingDistance || dot(way, ahead) < 0) continue;
            // Each lies another way, or one would see the pattern.
            const int turned = (int(at.x + width / 2 + 0.2f) + int(at.y + height / 2 + 0.2f)) & 3;
            places.push_back(mat4::place({at.x, 0, at.y}, quat::turn(vecUp, 90.f * float(turned))));
        }
    return places;
}

void GrassSimulator::onRenderUpdate(Handle<Camera> targetCamera) {
    shown.clear();
    if (!targetCamera || !targetCamera->on() || meshes.empty() || meshes.size() != materials.size()) return;
    const View view = targetCamera->view();
    shown = tufts(view);
    Shader::find(groundShader)->maxDetail = shown.empty() ? maxGrassLOD : minGrassLOD;
    if (!shown.empty()) globalProperties().set("_MGrass_CullingCenter", cullingCenter(view));
}

void GrassSimulator::lateFrame() {
    constexpr size_t atOnce = 1000;
    if (shown.empty()) return;
    const size_t kind = size_t(std::clamp(meshIndex, 0, int(meshes.size()) - 1));
    for (size_t i = 0; i < shown.size(); i += atOnce)
        drawInstanced(meshes[kind], 0, materials[kind], std::span(shown).subspan(i, std::min(atOnce, shown.size() - i)));
}
