#pragma once
// Films. Headless nobody sees them: then each lasts a tenth of a second and ends, so that no flow waits for ever.
#include "core/event.h"
#include "engine/arriving_film.h"
#include "engine/shown.h"
#include "engine/sound.h"

namespace engine {

struct VideoClip {
    std::string name;
    std::vector<uint8_t> file;
    float length = 0.1f;  ///< seconds
    vec2 size{16, 9};     ///< pixels
    static std::shared_ptr<VideoClip> of(std::string name, std::vector<uint8_t> file);
};
template <>
struct AssetKind<VideoClip> {
    static constexpr const char* extensions[] = {".mp4", ".webm"};
    static std::shared_ptr<VideoClip> read(std::span<const uint8_t> bytes, const std::string& path) {
        return VideoClip::of(path, {bytes.begin(), bytes.end()});
    }
    static std::shared_ptr<VideoClip> standIn() { return std::make_shared<VideoClip>(); }
};

ENUM(VideoPlace, behindCamera, beforeCamera, target,
     material)  // where it shows; material: on what is drawn at its node
ENUM(VideoFit, none, fitHeight, fitWidth, inside, outside, stretch)  // before and behind cameras

struct VideoPlayer : Shown {
    Asset<VideoClip> clip;
    std::string address;                     ///< of a file, instead of a clip
    std::shared_ptr<ArrivingFilm> arriving;  ///< instead of both, and until `stop`; it has to be ready
    VideoPlace place = VideoPlace::target;
    VideoFit fit = VideoFit::fitWidth;
    Asset<Target> target;
    Handle<Camera> camera;
    float alpha = 1, speed = 1, volume = 1;
    bool loop = false, silent = false, startsAtOnce = true;
    Event<> ready, ended;

    void prepare();  ///< `ready` comes in the next frame
    void play();
    void pause();
    void stop();
    void stepFrame();  ///< one picture further
    bool playing() const { return isPlaying; }
    bool prepared() const { return state == State::ready; }
    float time() const { return passed; }
    float length() const { return film ? film->length : 0.1f; }
    int frame() const { return toInt(passed * rate()); }
    int frames() const { return toInt(length() * rate()); }

    void show(Stage&) override;
    void everyFrame() override;
    void switchedOn() override {
        if (startsAtOnce && (clip || !address.empty())) play();
    }
    void switchedOff() override { stop(); }
    FIELDS(VideoPlayer, clip, address, place, fit, camera, alpha, speed, volume, loop, silent, startsAtOnce)

  private:
    void open();
    void showPicture();
    enum class State { empty, waiting, ready } state = State::empty;
    bool isPlaying = false;
    float passed = 0;
    float rate() const { return film ? film->rate : 30; }  // pictures a second
    Asset<VideoClip> opened;
    std::string openedAddress;
    std::shared_ptr<FilmReader> film;
    Asset<Texture> picture;
    Handle<SoundSource> sound;
};

}  // namespace engine
