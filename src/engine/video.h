#pragma once
// Film. No decoder is built in yet: whatever is played lasts a tenth of a second, shows nothing and ends, so that no flow
// waits for ever.
#include "core/event.h"
#include "engine/shown.h"

namespace engine {

struct VideoClip {
    std::string name;
    float length = 0.1f;                                         ///< seconds
    vec2 size{16, 9};                                            ///< pixels
};
template <> struct AssetKind<VideoClip> {
    static constexpr const char* extensions[] = {".mp4", ".webm"};
    static std::shared_ptr<VideoClip> read(std::span<const uint8_t>, const std::string& path) {
        return std::make_shared<VideoClip>(VideoClip{path});
    }
    static std::shared_ptr<VideoClip> standIn() { return std::make_shared<VideoClip>(); }
};

ENUM(VideoPlace, behindCamera, beforeCamera, target, material)   // where it shows
ENUM(VideoFit, none, fitHeight, fitWidth, inside, outside, stretch)

struct VideoPlayer : Component {
    Asset<VideoClip> clip;
    std::string address;                                         ///< instead of a clip
    VideoPlace place = VideoPlace::target;
    VideoFit fit = VideoFit::fitWidth;
    Asset<Target> target;
    Handle<Camera> camera;
    float alpha = 1, speed = 1;
    bool loop = false, silent = false, startsAtOnce = true;
    Event<> ready, ended;

    void prepare();                                              ///< `ready` comes in the next frame
    void play();
    void pause() { isPlaying = false; }
    void stop();
    void stepFrame();                                            ///< one picture further
    bool playing() const { return isPlaying; }
    bool prepared() const { return state == State::ready; }
    float time() const { return passed; }
    float length() const { return clip ? clip->length : 0.1f; }
    int frame() const { return toInt(passed * rate); }
    int frames() const { return toInt(length() * rate); }

    void everyFrame() override;
    void switchedOn() override { if (startsAtOnce && (clip || !address.empty())) play(); }
    void switchedOff() override { stop(); }
    FIELDS(VideoPlayer, clip, address, place, fit, camera, alpha, speed, loop, silent, startsAtOnce)

  private:
    static constexpr float rate = 30;                            // pictures a second
    enum class State { empty, waiting, ready } state = State::empty;
    bool isPlaying = false;
    float passed = 0;
};

}  // namespace engine
