#pragma once
// Sounds, and who plays and hears them. Headless nothing plays; offscreen everything takes its time, in silence.
#include "engine/backend.h"
#include "engine/node.h"

namespace engine {

/// Decoded when it is first needed. A broken one is named in the log, and is silent and short.
class Sound {
  public:
    Sound(std::string name, std::vector<uint8_t> file) : name(std::move(name)), file(std::move(file)) {}
    explicit Sound(SoundData made) : decoded(std::make_shared<const SoundData>(std::move(made))) {}
    std::string name;
    float length() const { return data() ? data()->seconds() : 0; }        ///< seconds; 0 when headless
    const std::shared_ptr<const SoundData>& data() const;

  private:
    mutable std::vector<uint8_t> file;
    mutable std::shared_ptr<const SoundData> decoded;
};
template <> struct AssetKind<Sound> {
    static constexpr const char* extensions[] = {".ogg", ".flac", ".wav"};
    static std::shared_ptr<Sound> read(std::span<const uint8_t> bytes, const std::string& path) {
        return std::make_shared<Sound>(path, std::vector<uint8_t>(bytes.begin(), bytes.end()));
    }
    static std::shared_ptr<Sound> standIn() { return std::make_shared<Sound>(SoundData{}); }
};

/// Plays one sound at a time. Switched off, it stops.
struct SoundSource : Component {
    Asset<Sound> sound;
    float volume = 1;
    bool loop = false, mute = false;
    bool in3d = false;                                           ///< otherwise as loud everywhere
    float near = 1, far = 500;                                   ///< metres: full up to `near`, silent from `far` on
    bool startsAtOnce = false;

    void play(float delay = 0);                                  ///< from the start
    void pause();
    void resume();
    void stop();
    bool playing() const;                                        ///< or waits for its delay
    bool finished() const;                                       ///< it has played to its end
    float time() const;                                          ///< seconds from the sound's start
    void setTime(float);

    void switchedOn() override { if (startsAtOnce) play(); }
    void switchedOff() override { stop(); }
    FIELDS(SoundSource, sound, volume, loop, mute, in3d, near, far, startsAtOnce)

  private:
    std::shared_ptr<struct Voice> voice;                         // from `play` to `stop`
};

/// The one that was switched on last hears; without any, the main camera does.
struct SoundListener : Component {
    void switchedOn() override;
};

void setMasterVolume(float);

/// For the frame loop.
void startSounds(SoundPort*);
void advanceSounds(float seconds);
void holdSounds(bool);                                           ///< while the game is minimised
void endSounds();

}  // namespace engine
