#include "engine/extensions.h"

#include <qrencode.h>

#include "engine/engine.h"
#include "engine/video.h"
#include "serialization/files.h"

namespace engine {

// ---- colours and materials ----

Asset<Texture> getHTexture2D(int width, int height) {
    const Asset<Texture> texture = makeAsset<Texture>(width, height);
    texture->name = "ColorExtension 96";
    for (int row = 0; row < height; ++row) {
        const float hue = 6.0f * static_cast<float>(row) / static_cast<float>(std::max(height - 1, 1));
        const Colour pure{clamp01(std::abs(hue - 3) - 1), clamp01(2 - std::abs(hue - 2)), clamp01(2 - std::abs(hue - 4)), 1};
        texture->setBlock(0, row, width, 1, std::vector<Colour>(static_cast<size_t>(width), pure));
    }
    texture->apply();
    return texture;
}

void MaterialExtension::setTexture(Material& material, PropertyName name, const Asset<Texture>& texture) {
    if (!dynamic_cast<const Target*>(texture.get())) material.set(name, texture);
}

void MaterialExtension::reset(Material* material) {
    if (!material) return;
    constexpr int usual = 2000;
    const int queue = material->queue;
    material->setShader(Shader::find(material->shader()->name));
    if (queue != usual) material->queue = queue;
}

void MaterialExtension::resetShader(Handle<Node> root) {
    if (!root) return;
    for (const Handle<Shown> shown : root->all<Shown>(Inactive::see))
        for (const Asset<Material>& material : shown->materials) reset(material.get());
}

void MaterialExtension::setSharedMaterial(Shown& shown, const Asset<Material>& material) {
    if (shown.materials.empty()) shown.materials.resize(1);
    shown.materials.front() = material;
}

void VideoPlayerExtension::PlayWithCheck(Handle<VideoPlayer> player) {
    if (player && (player->address.empty() ? player->clip != nullptr : XFile::Exists(player->address))) player->play();
}

// ---- places and directions ----

std::string TransformExtension::getPath(Handle<Node> root) {
    return root ? getPath(root->parent()) + root->name + "." : "";
}

float Vector3Extension::angleXZ(vec3 from, vec3 to) {
    const auto elevation = [](vec3 v) { return std::asin(std::clamp(normalized(v).y, -1.0f, 1.0f)) / radians; };
    return elevation(to) - elevation(from);
}

vec3 Vector3Extension::rotate(vec3 v, float yaw) {
    const vec2 turned = Rotate(v.xz(), yaw);
    return {turned.x, v.y, turned.y};
}
vec2 Vector3Extension::Rotate(vec2 v, float yaw) {
    const float cosine = std::cos(yaw * radians), sine = std::sin(yaw * radians);
    return {v.x * cosine - v.y * sine, v.x * sine + v.y * cosine};
}

float QuaternionExtension::getAngle(float angle, float baseAdd, float rateAdd, float baseSub, float rateSub) {
    if (angle > baseAdd) return (angle - baseAdd) / rateAdd + baseAdd;
    return angle < -baseSub ? (angle + baseSub) / rateSub - baseSub : angle;
}

quat QuaternionExtension::approach(quat from, quat to, Limit axisY, Limit axisXZUp, Limit axisXZDown, Limit axisForwardUp,
                                   Limit axisForwardDown) {
    if (std::isnan(from.x)) return to;
    const auto turn = [](vec3 axis, float degrees) { return normalized(quat::turn(axis, degrees)); };      // none without an axis
    const auto soften = [](float angle, Limit above, Limit below) {
        return getAngle(angle, above.base, std::max(above.rate, 1.0f), below.base, std::max(below.rate, 1.0f));
    };
    const float yaw = Vector3Extension::angleY(from.up(), to.up());
    const quat turned = turn(vecUp, yaw);
    const vec3 up = turned * from.up(), tiltAxis = cross(up, vecUp);
    const float tilt = Vector3Extension::angleXZ(up, to.up());
    const vec3 left = turn(tiltAxis, tilt) * (turned * -from.right()), rollAxis = cross(left, -to.right());
    const float roll = angle(left, -to.right());       // never below 0: the axis stands on the side of the turn
    return turn(rollAxis, soften(roll, axisForwardUp, axisForwardDown)) * turn(tiltAxis, soften(tilt, axisXZUp, axisXZDown)) *
           turn(vecUp, soften(yaw, axisY, axisY)) * from;
}

// ---- pictures ----

void ExportPng::exportPicture() {
    Painter* const painter = Engine::current() ? Engine::current()->painter() : nullptr;
    if (!painter || !camera) return XLogger::LogWarning("no picture to export: there is no camera, or nothing that draws");
    const Asset<Target> target = takeTarget(1920, 1080);
    camera->renderNow(target);
    XFile::WriteAllText("aaaaa.png", encodePng(painter->read(target.get())));
}

Asset<Texture> QrCodeHelper::GetTexture(const std::string& content, int texSize, Colour dark, Colour light, ECCLevel level) {
    constexpr int most = 8192;
    if (content.empty() || texSize > most) return {};
    constexpr QRecLevel levels[] = {QR_ECLEVEL_L, QR_ECLEVEL_M, QR_ECLEVEL_Q, QR_ECLEVEL_H};
    const std::unique_ptr<QRcode, void (*)(QRcode*)> code(
        QRcode_encodeString8bit(content.c_str(), 0, levels[static_cast<int>(level)]), QRcode_free);
    const int module = code ? texSize / code->width : 0;
    if (module < 1) return {};
    const Asset<Texture> texture = makeAsset<Texture>(module * code->width, module * code->width);
    const std::vector<Colour> darkBrush(static_cast<size_t>(module * module), dark), lightBrush(darkBrush.size(), light);
    for (int y = 0; y < code->width; ++y)
        for (int x = 0; x < code->width; ++x)
            texture->setBlock(x * module, y * module, module, module, code->data[y * code->width + x] & 1 ? darkBrush : lightBrush);
    texture->compress();
    texture->apply(true);
    return texture;
}

}  // namespace engine
