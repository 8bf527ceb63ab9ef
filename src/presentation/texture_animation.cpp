#include "presentation/texture_animation.h"

#include "core/clock.h"
#include "core/format.h"
#include "engine/animation.h"

using namespace engine;

// ---- flip-books ----

void AnimatedTextureUVController::init() {
    if (std::exchange(inited, true)) return;
    if (const auto player = node->get<ClipPlayer>()) destroy(player);
    for (const Handle<AnimatedTextureUV>& one : node->all<AnimatedTextureUV>(Inactive::see)) {
        const Handle<Shown> shown = one->node->get<Shown>();
        if (shown && !shown->materials.empty() && shown->materials[0] && one->colCount > 0 && one->fps > 0) {
            const auto isAlike = [&](const Data& data) {
                return data.colCount == one->colCount && data.fps == one->fps && data.isPingpong == one->isPingpong && data.matOffset == one->matOffset;
            };
            auto found = std::ranges::find_if(animDatas, isAlike);
            if (found == animDatas.end()) {
                const auto copy = makeAsset<Material>(*shown->materials[0]);
                copy->name = formatText("{0}_{1}_{2}", one->colCount, one->fps, one->isPingpong ? "True" : "False");
                const auto* const strip = std::get_if<TextureSlot>(copy->find("_maintex"));
                found = animDatas.insert(found, {one->colCount, one->fps, one->isPingpong, one->matOffset, copy, strip ? strip->scale : vec2{1, 1}, frameClock.now});
            }
            shown->materials[0] = found->mat;
        }
        destroy(one);
    }
}

void AnimatedTextureUVController::Data::tick() {
    if (!isPingpong) {
        index = (index + 1) % (colCount * fps);
        return;
    }
    index += needMinusIndex ? -1 : 1;
    if (index <= 0 && needMinusIndex) needMinusIndex = false;
    else if (index >= fps * (colCount - 1)) needMinusIndex = true;
}

void AnimatedTextureUVController::everyFrame() {
    init();
    constexpr double tick = 1.0 / 60;
    for (Data& data : animDatas) {
        for (; frameClock.now - data.lastTime >= tick; data.lastTime += tick) data.tick();
        data.mat->place("_maintex", data.scale, data.matOffset + vec2{0, static_cast<float>(data.frame()) / static_cast<float>(data.colCount)});
    }
}

// ---- lines that draw themselves ----

Handle<SpriteStencilUVAnim> SpriteStencilUVAnim::getOrAdd(Handle<Node> node) {
    if (!node) return {};
    const Handle<SpriteStencilUVAnim> known = node->get<SpriteStencilUVAnim>();
    return known ? known : node->add<SpriteStencilUVAnim>();
}

void SpriteStencilUVAnim::created() {
    mr = node->get<ShownMesh>();
    setOn(bool(mr));
}

void SpriteStencilUVAnim::switchedOn() {
    curValue = 0;
    everyFrame();
}

void SpriteStencilUVAnim::everyFrame() {
    constexpr float speed = 3, whole = 360;
    if (!mr || curValue >= whole) return;
    curValue += rate * speed * frameClock.unscaledDelta;
    mr->overrides.set("_uvx", curValue);
}
