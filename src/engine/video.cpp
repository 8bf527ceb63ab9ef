/*
 * Plays films into a texture and brings it to a render target, to the materials of its node, or
 * onto a sheet in front of a camera. Preparing opens the source and leaves the state waiting; the
 * next frame step makes it ready, shows the first picture and reports. From then on `passed` is
 * the one clock: frames move it on, pictures are chosen by it, and sound is set to it when play
 * begins.
 */
#include "engine/video.h"

#include "core/clock.h"
#include "engine/engine.h"
#include "serialization/asset_files.h"

namespace engine {

// Gives null without an engine or without a film port, so callers must check.
static std::unique_ptr<FilmReader> read(const std::vector<uint8_t>& file) {
    FilmPort* const films = Engine::current() ? Engine::current()->films() : nullptr;
    return films ? films->open(file) : nullptr;
}

std::shared_ptr<VideoClip> VideoClip::of(std::string name, std::vector<uint8_t> file) {
    auto clip = std::make_shared<VideoClip>(VideoClip{std::move(name), std::move(file)});
    // This reader lives only long enough to tell length and size; a player opens its own. If it
    // fails, the clip is still returned, with those two left as they were.
    if (const auto film = read(clip->file)) {
        clip->length = film->length;
        clip->size = {float(film->width), float(film->height)};
    } else if (Engine::current() && Engine::current()->films()) {
        XLogger::LogWarningFormat("{0} is no film", clip->name);
    }
    return clip;
}

/// The first picture stands there before the film begins.
void VideoPlayer::open() {
    // Nothing to do while the source is the one already open. An arriving film goes before a clip,
    // and a clip before an address.
    if (arriving ? film == arriving : opened && opened == clip && openedAddress == address) return;
    openedAddress = address;
    opened = arriving ? nullptr : clip;
    if (!clip && !arriving && !address.empty())
        opened = VideoClip::of(address, AssetFiles::loadFrom(address).value_or(Bytes()));
    film = arriving;
    if (!film && opened) film = read(opened->file);
    picture = film ? makeAsset<Texture>(film->width, film->height) : nullptr;
    // Comes before the early returns, so a film without sound does not keep the source of the one
    // before.
    if (sound) destroy(std::exchange(sound, {}));
    if (!film) return;
    picture->wrap = place == VideoPlace::material ? Wrap::repeat : Wrap::clamp;  // a wall may show it side by side
    picture->filter = Filter::bilinear;
    // `silent` is read at opening: a film opened silent gets no sound source at all, while one
    // silenced later is muted by play().
    std::optional<SoundData> heard = silent ? std::nullopt : film->sound();
    if (!heard) return;
    sound = node->add<SoundSource>();
    sound->sound = makeAsset<Sound>(std::move(*heard));
    // Has to follow the move, since the film must get the data inside the Sound and not the
    // emptied `heard`.
    if (arriving) arriving->fill(sound->sound->data());
}

void VideoPlayer::showPicture() {
    if (!film || !film->show(passed, picture->bytes())) return;
    picture->apply();
    if (place == VideoPlace::target && target) Engine::current()->painter()->blit(picture, target.get());
    if (place != VideoPlace::material) return;
    // Each other Shown on the node gets the picture; the player is one itself and is passed over.
    for (const auto& part : node->components())
        if (auto* const shown = dynamic_cast<Shown*>(part.get()); shown && shown != this)
            shown->overrides.set("_MainTex", picture);
}

// Works only from the empty state. `ready` is raised by everyFrame, so a caller can still connect
// to it after this returns.
void VideoPlayer::prepare() {
    if (state != State::empty) return;
    state = State::waiting;
    open();
}
void VideoPlayer::play() {
    // A source changed since the last opening sends the state back to empty, without which prepare
    // would do nothing.
    if (openedAddress != address || (clip && opened != clip) || (arriving && film != arriving)) state = State::empty;
    prepare();
    if (passed >= length()) passed = 0;
    isPlaying = on();  // a window that is still opening shows it soon
    if (!sound || !isPlaying) return;
    sound->volume = volume;
    sound->mute = silent;
    sound->play();
    sound->setTime(passed);
    if (arriving) sound->pause();  // until it is there
}
// `passed` stays, and play() sets the sound to it again.
void VideoPlayer::pause() {
    isPlaying = false;
    if (sound) sound->stop();
}
void VideoPlayer::stop() {
    pause();
    passed = 0;
    state = State::empty;
    if (!arriving) return;
    film = arriving = nullptr;                // nobody decodes for it any more
    if (sound) sound->sound = nullptr;
}
// At 25 pictures a second this adds 0.04 seconds, and it stops at the end.
void VideoPlayer::stepFrame() {
    passed = std::min(passed + 1 / rate(), length());
    showPicture();
}

void VideoPlayer::everyFrame() {
    if (state == State::waiting) {
        state = State::ready;
        showPicture();
        // Raised after state and picture are set. A listener that calls play() here starts in this
        // same frame.
        ready();
    }
    if (!isPlaying) return;
    // While data is lacking, time stands still and the sound pauses, so the two stay together.
    if (arriving && arriving->waits(passed)) {
        if (sound) sound->pause();
        return showPicture();
    }
    if (arriving && sound) sound->resume();
    passed += frameClock.unscaledDelta * speed;
    showPicture();
    if (passed < length()) return;
    passed = loop ? 0 : length();
    isPlaying = loop;
    if (loop && sound) sound->play();
    // Comes last, so that a listener's play() or stop() is not overwritten. A looping film raises
    // it after each round.
    ended();
}

/// A sheet across what the camera sees, just before its eye or as far away as it can see.
void VideoPlayer::show(Stage& stage) {
    if (!picture || !camera || alpha <= 0 || state == State::empty || place > VideoPlace::beforeCamera) return;
    const bool isBehind = place == VideoPlace::behindCamera;
    const View view = camera->view();
    // One hundredth inside the clipping planes, or the sheet would be cut away.
    const float away = isBehind ? view.far * 0.99f : view.near * 1.01f;
    // In perspective the view's height grows with distance: at 60 degrees and a distance of 1 it
    // is about 1.15.
    const float high = 2 * (view.ortho ? view.halfHeight : away * std::tan(view.fov * radians / 2)),
                wide = high * view.aspect();
    const float shape = float(film->width) / float(film->height);
    vec2 size{wide, high};
    // For a view of 16 by 9 and a film of 4 to 3 these are 12 by 9 and 16 by 12. `inside` takes
    // the first and leaves bars at the sides, `outside` the second and overlaps above and below.
    const vec2 byHeight{high * shape, high}, byWidth{wide, wide / shape};
    switch (fit) {
        case VideoFit::none:
            // A film 540 high in a view of 1080 fills half its height.
            size = vec2{float(film->width), float(film->height)} * (high / view.size.y);
            break;
        case VideoFit::fitHeight:
            size = byHeight;
            break;
        case VideoFit::fitWidth:
            size = byWidth;
            break;
        case VideoFit::inside:
            size = byHeight.x <= wide ? byHeight : byWidth;
            break;
        case VideoFit::outside:
            size = byHeight.x >= wide ? byHeight : byWidth;
            break;
        case VideoFit::stretch:
            break;
    }
    if (materials.empty()) materials = {makeAsset<Material>("film")};
    materials.front()->queue = isBehind ? 2450 : 4990;
    materials.front()->set("_MainTex", picture);
    materials.front()->set("_Color", Colour{1, 1, 1, std::min(alpha, 1.0f)});
    DrawItem sheet{.mesh = Mesh::quad(), .material = materials.front()};
    sheet.place = mat4::place(view.position + view.rotation.forward() * away, view.rotation, {size.x, size.y, 1});
    sheet.layer = -1;
    sheet.castShadow = sheet.receiveShadow = false;
    sheet.onlyFor = view.camera;
    stage.items.push_back(std::move(sheet));
}

}  // namespace engine
