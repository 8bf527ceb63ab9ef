#include "ui/effects/films.h"

#include "core/clock.h"
#include "engine/device.h"
#include "engine/engine.h"
#include "engine/sound.h"
#include "net/http/request.h"
#include "ui/framework/windows.h"

using engine::Handle;
using engine::Target;
using engine::VideoClip;
using engine::VideoPlayer;

static engine::Asset<VideoClip> clipNamed(const std::string& name) { return name.empty() ? nullptr : engine::load<VideoClip>("video/" + name); }
/// A film of unknown length is over at once, so that nobody waits for it.
static float lengthOf(const VideoPlayer& player) { return player.length(); }

/// A player that waits to be told.
static Handle<VideoPlayer> playerOn(engine::Node& node, bool silent) {
    Handle<VideoPlayer> player = node.get<VideoPlayer>();
    if (!player) player = node.add<VideoPlayer>();
    player->startsAtOnce = false;
    player->silent = silent || engine::app().mode == engine::Mode::headless;
    return player;
}

// ---- among pictures ----

void UIVideo::Init() {
    rawImage = node->get<engine::TexturePicture>();
    if (!video) {
        video = playerOn(*node, silent);
        prepared = video->ready.add([this] { if (video) video->stepFrame(); });
    }
    if (!renderTexture) renderTexture = engine::makeAsset<Target>(512, 256, true, 1);
}

void UIVideo::StopVideo() {
    if (!video) return;
    if (rawImage) rawImage->fadeAlpha(fadeAlpha, 0);
    end.cancel();
    if (video->playing()) video->stop();
    onPlayEnd();
}

void UIVideo::LoadVideo(const std::string& name) {
    Init();
    StopVideo();
    loadName = name;
    video->clip = clipNamed(name);
    if (name.empty()) return;
    video->target = renderTexture;
    if (rawImage) rawImage->texture = renderTexture, rawImage->markAll();
}

void UIVideo::Load(const std::string& name) {
    LoadVideo(name);
    video->prepare();
}

void UIVideo::Play(const std::string& name) {
    if (name.empty() || name != loadName) LoadVideo(name);
    if (rawImage) rawImage->fadeAlpha(1, fadeInTime);
    end.cancel();
    starting.set(fadeInTime, [this] {
        if (!video) return;
        video->play();
        end.set(lengthOf(*video), [this] { Stop(); });
    });
}

void UIVideo::Stop() {
    if (rawImage) rawImage->fadeAlpha(fadeAlpha, fadeOutTime);
    end.cancel();
    stopping.set(fadeOutTime, [this] {
        if (video && video->playing()) video->stop();
        onPlayEnd();
    });
}

void UIVideo::ending() {
    for (DelayedCall* const call : {&starting, &stopping, &end}) call->cancel();
    if (video) video->stop(), video->clip = nullptr;
}

// ---- from an address ----

void UIVideoUrl::switchedOn() {
    if (!target) target = node->get<engine::TexturePicture>();
    if (!target) return setOn(false);
    if (video) return;
    video = playerOn(*node, silent);
    const vec2 size = target->node->box()->size();
    video->target = engine::makeAsset<Target>(toInt(size.x), toInt(size.y), true, 1);
    video->loop = isLooping;
    target->texture = video->target;
    target->markAll();
}

void UIVideoUrl::Play(const std::string& videoUrl) {
    if (!active() || !video) return;
    video->stop();
    stop(loading);
    loading = start(load(videoUrl), static_cast<RoutineOwner>(id()));
}
Routine UIVideoUrl::load(std::string address) {
    constexpr size_t most = 128 << 20;                 // bytes: it stays in memory while it plays
    const std::shared_ptr<HttpRequest> file = HttpRequest::get(address);
    auto* const films = dynamic_cast<engine::ArrivingFilms*>(engine::Engine::current()->films());
    const std::shared_ptr<engine::ArrivingFilm> film = films ? films->arriving() : nullptr;
    using State = engine::ArrivingFilm::State;
    std::string failure;
    size_t given = 0;
    bool begins = false;
    while (failure.empty() && !(file->done() && begins)) {
        co_await nextFrame();
        if (!video) co_return;
        const std::string& bytes = file->text();
        const float share = file->progress();
        if (bytes.size() > most || (share > 0 && static_cast<float>(bytes.size()) / share > static_cast<float>(most)))
            failure = "the film is too long";
        else if (file->done())
            failure = file->error();
        if (film && failure.empty() && file->status() / 100 == 2) {       // an error's page is no film
            film->add(std::string_view(bytes).substr(given));
            given = bytes.size();
        }
        if (film && file->done()) film->finish();
        if (failure.empty() && film && film->state() == State::none) failure = "this is no film";
        if (!failure.empty() || begins || (film ? film->state() != State::ready : !file->done())) continue;
        begins = true;
        video->arriving = film;
        video->loop = isLooping;
        video->setOn(true);
        video->play();
    }
    if (failure.empty()) co_return;
    XLogger::LogErrorFormat("{0}: {1}", address, failure);
    video->stop();
}
/// With the routine ends the download, and with the player's film its threads.
void UIVideoUrl::ending() {
    stop(loading);
    if (video) video->stop();
}

// ---- over the whole screen ----

void UICameraVideo::created() {
    video = playerOn(*node, silent);
    video->place = mode == RenderMode::CameraFarPlane ? engine::VideoPlace::behindCamera : engine::VideoPlace::beforeCamera;
    if (const auto* const windows = dynamic_cast<const Windows*>(&UIManager::Singleton())) video->camera = windows->getUICamera();
    if (engine::everywhere<engine::SoundListener>(engine::Inactive::skip).empty()) node->add<engine::SoundListener>();
}

engine::VideoFit UICameraVideo::getClipAspectRatio(const VideoClip* clip) {
    if (!clip) return engine::VideoFit::stretch;
    const engine::Screen& screen = engine::screen();
    const bool isWider = float(screen.width) / float(screen.height) <= clip->size.x / clip->size.y;
    return isWider ? engine::VideoFit::fitHeight : engine::VideoFit::fitWidth;
}

void UICameraVideo::LoadVideo(const std::string& name) {
    if (video->playing()) video->stop();
    video->alpha = fadeAlpha;
    if (loadName == name && video->clip) return;
    loadName = name;
    video->clip = clipNamed(name);
}

void UICameraVideo::fade(float to, float seconds) {
    fadeFrom = video->alpha, fadeTo = to, fadeTime = fadeLeft = std::max(seconds, 0.f);
    if (fadeTime == 0) video->alpha = to, fadeLeft = -1;
}
void UICameraVideo::everyFrame() {
    if (fadeLeft < 0 || !video) return;
    fadeLeft -= frameClock.delta;
    video->alpha = fadeLeft <= 0 ? fadeTo : fadeTo + (fadeFrom - fadeTo) * fadeLeft / fadeTime;
}

bool UICameraVideo::Play(const std::string& name) {
    if (!video) return false;
    if (name != loadName) LoadVideo(name);
    if (!video->clip) return false;
    if (AspectFullScreen) video->fit = getClipAspectRatio(video->clip.get());
    fade(1, fadeInTime);
    video->play();
    end.set(lengthOf(*video), [this] {
        stopping.cancel();
        Stop();
    });
    return true;
}

void UICameraVideo::Stop() {
    if (stopping.waits() || !video) return;
    end.cancel();
    fade(fadeAlpha, fadeOutTime);
    stopping.set(fadeOutTime, [this] {
        fadeLeft = -1;
        video->alpha = 0;
        if (video->playing()) video->stop();
        onPlayEnd();
    });
}

void UICameraVideo::ending() {
    stopping.cancel(), end.cancel();
    if (video) video->stop(), video->clip = nullptr;
}

// ---- a camera of its own ----

void UIAutoRenderTexture::started() {
    const Handle<engine::TexturePicture> rawImage = node->get<engine::TexturePicture>();
    if (camera) camera->setOn(false);
    if (!rawImage) return;
    if (allowAutoScale) scale = scale * (float(std::max(engine::screen().width, engine::screen().height)) / 1334);
    const vec2 size = node->box()->size() * scale;
    renderTexture = engine::takeTarget(toInt(std::round(size.x)), toInt(std::round(size.y)), true, 2);
    rawImage->texture = renderTexture;
    rawImage->markAll();
}

void UIAutoRenderTexture::Render() {
    if (!camera || !renderTexture) return;
    if (light) light->setActive(true);
    camera->node->setPosition(pos);
    camera->renderNow(renderTexture);
    if (light) light->setActive(false);
}
