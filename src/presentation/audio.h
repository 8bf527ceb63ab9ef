#pragma once
// All that is heard: kicks and whistles in the match, the spectators, and the music of the lobby. Sounds are rows of the
// table "SoundEffect"; a row with several files plays one of them. Without a device they pass in silence.
#include <optional>

#include "config/tables/surroundings.h"
#include "core/event.h"
#include "engine/sound.h"
#include "modules/module.h"

/// The sound beside it dies away once it is told to.
struct AutoVolumeDisappear : engine::Component {
    void SetVolumeDisapper() { signal = true; }
    void switchedOn() override;
    void everyFrame() override;

  private:
    engine::Handle<engine::SoundSource> audio;
    bool signal = false;
};

struct AudioModule : ModuleSingleton<AudioModule> {
    void OnGameStart() override;
    void OnGameQuit() override { enable = false; }

    /// As loud everywhere; the source is null when the user wants no sounds.
    engine::Handle<engine::SoundSource> playSound2D(int soundId, float volume = 1);
    void playSound3D(int soundId, vec3 position, float volume = 1);
    void stopAllSound2D();
    /// How loud a contact is that changes the ball's speed by so many metres a second.
    float getVolumeByDeltaVel(int soundId, float deltaVel) const;

    /// What the spectators sing, again and again while it is asked for; 0: nothing.
    void playCrowd(int soundId);

    void playBGM(int soundId, bool force = false);     ///< `force`: also when the user wants no music
    std::function<bool()> isReviewed = [] { return false; };   ///< the edition that content reviewers see
    void setBGMEnable(bool enable, int falseVolume = 0);       ///< fades it out, down to so many hundredths, or in again
    void useSettings();                                ///< what plays now becomes as loud as the user wants it

    bool enable = false;                               ///< not while frames are skipped
    /// In the tutorial only sounds are played whose rows say so.
    void setEnableCheckNewbie(bool checkNewbie) { needCheckNewbie = checkNewbie; }

  private:
    using Source = engine::Handle<engine::SoundSource>;
    const SoundEffectConfigItem* rowOf(int soundId) const;
    bool notPlayInNewbie(int soundId) const;
    engine::Asset<engine::Sound> getAudioClip(int soundId) const;
    float getVolumeBySoundId(int soundId) const;
    Source newSource(const char* name);
    Source play(std::vector<Source>& pool, int soundId, float volume);
    void toggleBGM(float targetVolume, bool pauses);

    std::vector<SoundEffectConfigItem> configs;
    engine::Handle<engine::Node> root;                 // stays from scene to scene
    std::vector<Source> pool2D, pool3D;                // who has finished plays the next sound
    Source music, song;
    int sung = 0;
    float trackVolume = 1;
    int track = 0;                                     // what would play if he wanted music
    std::optional<int> fadedTo;                        // hundredths, while others are to be heard
    Connection settingsChanged;
    bool needCheckNewbie = false;
    uint64_t fading = 0;                               // the timer
};
