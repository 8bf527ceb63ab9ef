#include "presentation/bloom.h"

#include "engine/engine.h"
#include "resources/manager.h"

using engine::Asset;
using engine::Target;

void Bloom::created() {
    const engine::Handle<engine::Camera> camera = node->get<engine::Camera>();
    if (camera)
        afterCamera = camera->drawn.add([this] {
            if (active()) draw();
        });
}

/// A quarter of the picture's size is enough for what is blurred anyway.
void Bloom::draw() {
    engine::Painter* const painter = engine::Engine::current()->painter();
    if (!material) material = ResManger::newMaterial(ResManger::FindShader("Hidden/FastBloom"));
    if (!blur) blur = ResManger::newMaterial(ResManger::FindShader("Hidden/FastBlur"));
    const auto fresh = [] {
        const Asset<Target> target = engine::takeTarget(std::max(engine::screen().width / 4, 1),
                                                        std::max(engine::screen().height / 4, 1), false);
        target->filter = engine::Filter::bilinear;
        target->wrap = engine::Wrap::clamp;
        return target;
    };
    enum Pass { bright, add };
    constexpr int upward = 1, sideways = 2;            // of the blur
    Asset<Target> from = fresh();
    material->set("_Parameter", vec4{0, threshold, intensity, 0});
    painter->blit(nullptr, from.get(), material.get(), bright);
    for (int i = 0; i < blurIterations; ++i)
        for (const int pass : {upward, sideways}) {
            blur->set("_Parameter", vec4{blurSize * 4 + float(i), 0, 0, 0});
            const Asset<Target> into = fresh();
            painter->blit(from, into.get(), blur.get(), pass);
            from = into;
        }
    painter->blit(from, nullptr, material.get(), add);
}
