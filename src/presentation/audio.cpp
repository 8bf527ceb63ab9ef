#include "presentation/audio.h"

#include <cstdlib>

#include "config/config_reader.h"
#include "core/log.h"
#include "core/timers.h"
#include "engine/device.h"
#include "football/sync_setting.h"
#include "resources/manager.h"
#include "resources/settings.h"

using namespace engine;

/// Servers and tools have no ears.
static bool isHeadless() { return app().mode == Mode::headless; }
static const GameSettingModule& settings() { return GameSettingModule::Instance(); }
static float battleVolume() { return settings().enableBattleSound() ? settings().battleSoundVolume() : 0; }
/// Reviewers hear another piece in the lobby.
static int trackFor(int soundId) {
    constexpr int lobby = 25, reviewed = 26;
    return soundId == lobby && AudioModule::Instance().isReviewed() ? reviewed : soundId;
}

void AudioModule::OnGameStart() {
    configs = ConfigReader::ReadCSV<SoundEffectConfigItem>("SoundEffect");
    enable = true;
    settingsChanged = GameSettingModule::changed.add([this] { useSettings(); });
}

const SoundEffectConfigItem* AudioModule::rowOf(int soundId) const {
    const auto found = std::ranges::find(configs, soundId, &SoundEffectConfigItem::id);
    return found == configs.end() ? nullptr : &*found;
}

bool AudioModule::notPlayInNewbie(int soundId) const {
    const SoundEffectConfigItem* const row = needCheckNewbie ? rowOf(soundId) : nullptr;
    return row && !row->newbie;
}

Asset<Sound> AudioModule::getAudioClip(int soundId) const {
    const SoundEffectConfigItem* const row = rowOf(soundId);
    if (!row) return XLogger::LogErrorFormat("错误的SoundEffectConfig Id: {0}", soundId), nullptr;
    std::vector<std::string> names{""};
    for (const char letter : row->name) letter == ',' ? void(names.emplace_back()) : names.back().push_back(letter);
    return ResManger::loadSound(
        "music/" + names[static_cast<size_t>(std::rand()) % names.size()]);  // nothing in a match depends on it
}

AudioModule::Source AudioModule::newSource(const char* name) {
    if (!root) keepOverScenes(root = newNode("[AudioSystem]"));
    return newNode(name, root)->add<SoundSource>();
}

AudioModule::Source AudioModule::play(std::vector<Source>& pool, int soundId, float volume) {
    const float loud = enable && !isHeadless() ? battleVolume() * volume : 0;
    if (loud <= 0 || notPlayInNewbie(soundId)) return {};
    const Asset<Sound> clip = getAudioClip(soundId);
    if (!clip) return {};
    std::erase_if(pool, [](const Source& source) { return !source; });
    const auto idle = std::ranges::find_if(pool, [](const Source& source) { return !source->playing(); });
    const Source source = idle != pool.end() ? *idle : pool.emplace_back(newSource(&pool == &pool2D ? "Sound2D" : "Sound3D"));
    source->sound = clip;
    source->volume = loud;
    return source;
}

AudioModule::Source AudioModule::playSound2D(int soundId, float volume) {
    const Source source = play(pool2D, soundId, volume);
    if (source) source->play();
    return source;
}

void AudioModule::playSound3D(int soundId, vec3 position, float volume) {
    const Source source = play(pool3D, soundId, volume);
    if (!source) return;
    source->in3d = true;
    source->near = 40, source->far = 180;              // the camera looks on from the stands
    source->node->setPosition(position);
    source->play();
}

void AudioModule::stopAllSound2D() { for (const Source& source : pool2D) if (source) source->stop(); }

float AudioModule::getVolumeByDeltaVel(int soundId, float deltaVel) const {
    const SoundEffectConfigItem* const row = rowOf(soundId);
    return row && row->maxVolumeSpeed > 0 ? std::min(1.0f, deltaVel / static_cast<float>(row->maxVolumeSpeed)) : 1;
}

void AudioModule::playCrowd(int soundId) {
    constexpr float loud = 0.5f;                       // who plays is heard above them
    if (isHeadless()) return;
    if (notPlayInNewbie(soundId)) soundId = 0;
    if (soundId != std::exchange(sung, soundId) && song) {
        const Source old = std::exchange(song, {});
        old->node->add<AutoVolumeDisappear>()->SetVolumeDisapper();
        destroy(old->node, 2);
    }
    if (soundId == 0 || !enable) return;
    if (!song) song = newSource("Crowd");
    song->volume = loud * battleVolume();              // the user may have changed his mind
    if (song->playing()) return;
    song->sound = getAudioClip(soundId);
    if (song->sound) song->play();
}

// ---- music ----

float AudioModule::getVolumeBySoundId(int soundId) const {
    const SoundEffectConfigItem* const row = rowOf(soundId);
    return row && row->maxVolumeSpeed > 0 ? static_cast<float>(row->maxVolumeSpeed) / 100 : 1;
}

void AudioModule::playBGM(int soundId, bool force) {
    soundId = trackFor(soundId);
    track = soundId;
    fadedTo.reset();
    if (!enable || isHeadless() || (!force && !settings().enableBGM()) || notPlayInNewbie(soundId)) return;
    XTimeManager::Singleton().cancelCall(std::exchange(fading, 0));
    if (!music) music = newSource("BGM");
    trackVolume = getVolumeBySoundId(soundId);
    music->volume = trackVolume * settings().BGMVolume();
    const Asset<Sound> recording = getAudioClip(soundId);
    if (recording && music->sound == recording && music->playing()) return;       // it goes on, from window to window
    music->sound = recording;
    music->loop = true;
    music->sound ? music->play() : music->stop();
}

void AudioModule::useSettings() {
    if (fadedTo) {
        const int rest = *fadedTo;
        if (rest > 0 && settings().enableBGM() && !(music && music->playing())) playBGM(track);
        return setBGMEnable(false, rest);
    }
    if (!settings().enableBGM()) return setBGMEnable(false), fadedTo.reset();
    music && music->playing() ? setBGMEnable(true) : playBGM(track);
}

void AudioModule::setBGMEnable(bool wanted, int falseVolume) {
    if (wanted) fadedTo.reset();
    else fadedTo = falseVolume;
    if (!music) return;
    if (wanted && !music->playing()) music->resume();
    if (wanted) return toggleBGM(trackVolume * settings().BGMVolume(), false);
    if (!settings().enableBGM()) {
        XTimeManager::Singleton().cancelCall(std::exchange(fading, 0));
        music->volume = 0;
        return music->pause();
    }
    const float rest = static_cast<float>(falseVolume) / 100 * settings().BGMVolume();
    toggleBGM(rest, rest == 0);
}

void AudioModule::toggleBGM(float targetVolume, bool pauses) {
    XTimeManager& timers = XTimeManager::Singleton();
    timers.cancelCall(std::exchange(fading, 0));
    const float interval = SyncSetting::intervalFloat();
    fading = timers.intervalCallUnscale(interval, [=, this] {
        if (music) music->volume += (targetVolume - music->volume) * std::min(1.0f, 2 * interval);
        if (music && std::abs(targetVolume - music->volume) >= 0.03f) return;
        if (music) music->volume = targetVolume;
        if (music && pauses) music->pause();
        XTimeManager::Singleton().cancelCall(std::exchange(fading, 0));
    });
}

// ---- a sound that gives way ----

void AutoVolumeDisappear::switchedOn() {
    audio = node->get<SoundSource>();
    if (!audio) XLogger::LogError("找不到AudioSource组件");
    signal = false;
}
void AutoVolumeDisappear::everyFrame() {
    if (!signal || !audio) return;
    signal = audio->volume > 0.1f;
    audio->volume = signal ? audio->volume * 0.92f : 0;
}
