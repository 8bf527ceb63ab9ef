#include "ui/effects/blur.h"

#include "engine/device.h"
#include "engine/engine.h"
#include "resources/manager.h"
#include "ui/framework/covered.h"
#include "ui/framework/windows.h"

using engine::Asset;
using engine::Handle;
using engine::Painter;
using engine::Target;

static Painter* painter() { return engine::Engine::current() ? engine::Engine::current()->painter() : nullptr; }

// ---- blurring ----

void BlurEffect::created() {
    rawImage = node->get<engine::TexturePicture>();
    if (rawImage) rawImage->setOn(false), rawImage->colour = blurColor;
}

bool BlurEffect::CheckResources() {
    constexpr const char* name = "Hidden/FastBlur";
    if (blurMaterial) return true;
    if (!painter()) {                                  // without any screen nobody misses it
        if (engine::app().mode != engine::Mode::headless)
            XLogger::LogWarningFormat("The image effect {0} has been disabled as it's not supported on the current platform.", node->path());
        return false;
    }
    if (!engine::Shader::exists(name)) {
        XLogger::LogError("Missing shader in " + node->path());
        return false;
    }
    blurMaterial = ResManger::newMaterial(ResManger::FindShader(name));
    ResManger::refMaterial(blurMaterial, false);
    return true;
}

/// Upward and sideways in turn, each time a little wider.
Asset<Target> BlurEffect::blurred(const Asset<Target>& source) {
    if (!source || !CheckResources()) return source;
    const float spread = blurSize / float(1 << std::clamp(downsample, 0, 16));
    const int first = blurType == BlurType::SgxGauss ? 3 : 1;
    const auto fresh = [&, wide = std::max(source->width() >> downsample, 1), high = std::max(source->height() >> downsample, 1)] {
        Asset<Target> target = engine::takeTarget(wide, high, false);
        target->filter = engine::Filter::bilinear;
        target->wrap = engine::Wrap::clamp;
        return target;
    };
    Asset<Target> from = fresh();
    painter()->blit(source, from.get());
    for (int i = 0; i < blurIterations; ++i)
        for (int pass = first; pass < first + 2; ++pass) {
            blurMaterial->set("_Parameter", vec4{spread + float(i), -spread - float(i), 0, 0});
            const Asset<Target> into = fresh();
            painter()->blit(from, into.get(), blurMaterial.get(), pass);
            from = into;
        }
    return from;
}

void BlurEffect::show(Asset<engine::Texture> picture) {
    if (!rawImage) return;
    rawImage->texture = std::move(picture);
    rawImage->setOn(bool(rawImage->texture));
    rawImage->markAll();
}
void BlurEffect::showVeil() {
    if (!rawImage) return;
    rawImage->texture = nullptr;
    rawImage->colour = colour::black().withAlpha(0.6f);
    rawImage->setOn(true);
}
void BlurEffect::forgetMaterial() {
    if (blurMaterial) ResManger::unloadMaterial(std::exchange(blurMaterial, nullptr));
}

// ---- at once ----

void BlurImage::created() {
    BlurEffect::created();
    if (hideBackWindow && !node->get<UIHideBackWindow>()) node->add<UIHideBackWindow>();
    downsample = 0, blurSize = 1, blurIterations = 3;
    needUpdate = false;
}

Asset<Target> BlurImage::photograph() const {
    const auto* const windows = dynamic_cast<const Windows*>(&UIManager::Singleton());
    if (!windows) return {};
    const Asset<Target> scene = useMatchSceneCamera ? windows->TakeSceneShot(1) : nullptr;
    return scene ? scene : windows->TakeScreenShot(1);
}

void BlurImage::switchedOn() {
    if (texture) return show(texture);
    if (!CheckResources()) return showVeil();
    texture = ProcessRenderImage(photograph());
    if (rawImage && rawImage->material) rawImage->material->set("_Size", sizeValue);
    show(texture);
}

void BlurImage::everyFrame() {
    if (!needUpdate || !rawImage || isCovered(*node) || !CheckResources()) return;
    rawImage->node->setLocalScale({});                 // the picture must not show itself
    texture = ProcessRenderImage(photograph());
    rawImage->node->setLocalScale(vecOne);
    show(texture);
}

void BlurImage::switchedOff() {
    show(nullptr);
    texture = nullptr;
    forgetMaterial();
}

// ---- little by little ----

void BlurImageDynamic::switchedOn() {
    if (sourceTex) return;
    if (!CheckResources()) return showVeil();
    curDownsample = curBlurIterations = -1, curBlurSize = -1;
    if (const auto* const windows = dynamic_cast<const Windows*>(&UIManager::Singleton())) sourceTex = windows->TakeScreenShot(1);
}

void BlurImageDynamic::everyFrame() {
    if (!sourceTex || !rawImage) return;
    rawImage->colour = blurColor;
    if (downsample == curDownsample && blurSize == curBlurSize && blurIterations == curBlurIterations) return;
    curDownsample = downsample, curBlurSize = blurSize, curBlurIterations = blurIterations;
    show(blurred(sourceTex));
}

void BlurImageDynamic::switchedOff() {
    show(nullptr);
    sourceTex = nullptr;
    forgetMaterial();
}
