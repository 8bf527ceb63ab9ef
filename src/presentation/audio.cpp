#include "presentation/audio.h"

#include <cstdlib>

#include "config/config_reader.h"
#include "core/log.h"
#include "core/timers.h"
#include "engine/device.h"
#include "football/sync_setting.h"
#include "modules/settings.h"
#include "resources/manager.h"

using namespace engine;

/// From these numbers on the table has the spectators: their murmur, then their songs.
static constexpr int crowdSounds = 200;
/// Servers and tools have no ears.
static bool isHeadless() { return app().mode == Mode::headless; }
static const GameSettingModule& settings() { return GameSettingModule::Instance(); }
static float battleVolume() { return settings().enableBattleSound() ? settings().battleSoundVolume() : 0; }
static float musicVolume() { return settings().enableBGM() ? settings().BGMVolume() : 0; }

void AudioModule::OnGameStart() {
    configs = ConfigReader::ReadCSV<SoundEffectConfigItem>("SoundEffect");
    enable = true;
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

void AudioModule::playCrowd(int wanted) {
    if (isHeadless()) return;
    const int next = wanted > 0 ? crowdSounds + wanted : 0;
    const auto loop = [&](Source& source, int soundId, float volume) {
        const Asset<Sound> clip = soundId && enable ? getAudioClip(soundId) : nullptr;
        if (!source && clip) source = newSource("Crowd");
        if (!source || (source->playing() && source->sound == clip)) return;
        source->stop();
        source->sound = clip;
        source->loop = true;
        source->volume = volume * battleVolume();
        if (clip) source->play();
    };
    loop(murmur, wanted < 0 ? 0 : crowdSounds, 0.35f);
    if (next && song && song->playing() && song->sound != getAudioClip(next)) {
        const Source old = std::exchange(song, {});
        old->node->add<AutoVolumeDisappear>()->SetVolumeDisapper();
        destroy(old->node, 2);
    }
    loop(song, next, 0.5f);
}

// ---- music ----

float AudioModule::getVolumeBySoundId(int soundId) const {
    const SoundEffectConfigItem* const row = rowOf(soundId);
    return row && row->maxVolumeSpeed > 0 ? static_cast<float>(row->maxVolumeSpeed) / 100 : 1;
}

void AudioModule::playBGM(int soundId, bool force) {
    if (!enable || isHeadless() || (!force && musicVolume() == 0) || notPlayInNewbie(soundId)) return;
    XTimeManager::Singleton().cancelCall(std::exchange(fading, 0));
    if (!music) music = newSource("BGM");
    trackVolume = getVolumeBySoundId(soundId);
    music->sound = getAudioClip(soundId);
    music->volume = trackVolume * musicVolume();
    music->loop = true;
    if (music->sound) music->play();
}

void AudioModule::setBGMEnable(bool wanted, int falseVolume) {
    if (!music) return;
    if (wanted && !music->playing()) music->resume();
    if (wanted) return toggleBGM(trackVolume * musicVolume(), false);
    toggleBGM(static_cast<float>(falseVolume) / 100 * musicVolume(), falseVolume == 0);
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
