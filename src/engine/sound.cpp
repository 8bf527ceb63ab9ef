/*
 * Mixes all playing sounds into one stereo stream. SoundSource::play puts a Voice into the shared
 * Mixer, advanceSounds sets its loudness from the frame loop, and runAll moves it on and adds its
 * samples. With a device, runAll is called from the device's callback; without one, advanceSounds
 * calls it with no buffer, so that sounds still take their time and end. The mixer's lock guards
 * the list of voices and what both sides use in them; the listeners belong to the frame loop and
 * are used without it.
 */
#include "engine/sound.h"

#include <mutex>

#include "core/log.h"
#include "engine/engine.h"
#include "engine/shown.h"

namespace engine {

/// A sound on its way out. The frame loop and the device's thread share it, under the mixer's lock.
struct Voice {
    std::shared_ptr<const SoundData> data;
    // `at` has a fraction, because the sound's rate and the device's may differ.
    double at = 0, delay = 0;                          // in the sound's own samples; in seconds
    float left = 0, right = 0, oldLeft = 0, oldRight = 0;        // as loud as it shall be, and as it was
    bool loops = false, isPaused = false, isDone = false, isNew = true;
    Handle<SoundSource> source;                        // for the frame loop alone
};

namespace {

struct Mixer {
    std::mutex lock;
    std::vector<std::shared_ptr<Voice>> voices;
    bool isHeld = false;                               // the game is minimised
    bool hasDevice = false;
    float master = 1;
    std::vector<Handle<SoundListener>> listeners;
};
Mixer& mixer() { static Mixer only; return only; }

/// Lets a voice go on by some samples of the device, and adds it to them if there are any.
void run(Voice& voice, size_t count, float* into) {
    const SoundData& data = *voice.data;
    const size_t length = data.length(), channels = static_cast<size_t>(data.channels);
    const double step = static_cast<double>(data.rate) / SoundPort::rate;
    // A new voice starts at its full loudness instead of rising from silence over the first block.
    if (std::exchange(voice.isNew, false)) voice.oldLeft = voice.left, voice.oldRight = voice.right;
    for (size_t i = 0; i < count && !voice.isDone; ++i) {
        if (voice.delay > 0) {
            voice.delay -= 1.0 / SoundPort::rate;
            continue;
        }
        const auto first = static_cast<size_t>(voice.at);
        if (first >= length) {
            // An empty sound is done even when it loops; otherwise this loop would never get past
            // it.
            voice.isDone = !voice.loops || length == 0;
            // The fraction is kept, so that a loop does not drift: with 100 samples, 100.5 goes on
            // at 0.5. A sound that does not loop stays at its length, which time() then reports as
            // the end.
            voice.at = voice.loops && length ? std::fmod(voice.at, static_cast<double>(length)) : static_cast<double>(length);
            --i;                                       // the same moment again, from the start
            continue;
        }
        if (into) {
            // The neighbour for blending: at 10.25 the result is three quarters of sample 10 and
            // one quarter of sample 11. The last sample blends into the first if the sound loops,
            // else into itself.
            const size_t second = first + 1 < length ? first + 1 : voice.loops ? 0 : first;
            const auto share = static_cast<float>(voice.at - static_cast<double>(first)), done = static_cast<float>(i) / static_cast<float>(count);
            const auto sample = [&](size_t channel) {
                const float a = data.samples[first * channels + channel], b = data.samples[second * channels + channel];
                return (a + (b - a) * share) / 32768;
            };
            // Jumps in volume would crack.
            into[2 * i] += sample(0) * mix(voice.oldLeft, voice.left, done);
            // A sound with one channel goes to both ears; of more than two channels, only the
            // first two are heard.
            into[2 * i + 1] += sample(channels > 1 ? 1 : 0) * mix(voice.oldRight, voice.right, done);
        }
        voice.at += step;
    }
    voice.oldLeft = voice.left, voice.oldRight = voice.right;
}

void runAll(size_t count, float* into) {
    Mixer& all = mixer();
    const std::scoped_lock hold(all.lock);
    if (all.isHeld) return;
    for (const auto& voice : all.voices)
        if (!voice->isPaused && !voice->isDone) run(*voice, count, into);
}

void setLoudness(Voice& voice, const SoundSource& source, const Node* ears) {
    float loud = source.mute ? 0 : source.volume * mixer().master, pan = 0;
    if (source.in3d && ears) {
        const vec3 way = ears->directionToLocal(source.node->position() - ears->position());
        const float away = length(way);
        // Falls in a straight line: with near 1 and far 500, half is left at 250.5. The lower
        // bound avoids a division by zero when both are equal.
        loud *= 1 - clamp01((away - source.near) / std::max(source.far - source.near, 1e-3f));
        pan = away > 0.1f ? way.x / away * 0.7f : 0;             // the other ear hears it too
    }
    // Panning only takes away from the far ear: wholly to the right, pan is 0.7, which gives 0.3
    // on the left and 1 on the right.
    voice.left = loud * std::min(1 - pan, 1.0f), voice.right = loud * std::min(1 + pan, 1.0f);
    voice.loops = source.loop;
}

Handle<Node> hearing() {
    std::vector<Handle<SoundListener>>& all = mixer().listeners;
    std::erase_if(all, [](const Handle<SoundListener>& one) { return !one; });
    // Searched from the back, where switchedOn puts the newest. One that is switched off keeps its
    // place but is passed over.
    for (auto one = all.rbegin(); one != all.rend(); ++one) if ((*one)->active()) return (*one)->node;
    const Handle<Camera> camera = mainCamera();
    return camera ? camera->node : Handle<Node>();
}

}  // namespace

const std::shared_ptr<const SoundData>& Sound::data() const {
    SoundPort* const port = Engine::current() ? Engine::current()->sound() : nullptr;
    // Without a port this stays null, and play then does nothing.
    if (decoded || !port) return decoded;
    std::optional<SoundData> made = port->decode(file);
    if (!made) XLogger::LogErrorFormat("{0}: this is no sound that can be played", name);
    // A failed sound is stored as an empty one, so that it is neither decoded nor logged again.
    decoded = std::make_shared<const SoundData>(made ? std::move(*made) : SoundData{});
    file = {};
    return decoded;
}

void SoundSource::play(float delay) {
    stop();
    if (!sound || !sound->data() || !active()) return;
    voice = std::make_shared<Voice>();
    voice->data = sound->data();
    voice->delay = delay;
    voice->source = this;
    // No lock is needed yet, as the device's thread can't see the voice before it is in the list.
    setLoudness(*voice, *this, hearing().get());
    const std::scoped_lock hold(mixer().lock);
    mixer().voices.push_back(voice);
}
void SoundSource::stop() {
    if (!voice) return;
    // Under the lock the device's thread can't be in the middle of this voice. One that has ended
    // also stays in the list until now, so that finished() can tell.
    const std::scoped_lock hold(mixer().lock);
    std::erase(mixer().voices, voice);
    voice.reset();
}
void SoundSource::pause() {
    const std::scoped_lock hold(mixer().lock);
    if (voice) voice->isPaused = true;
}
void SoundSource::resume() {
    const std::scoped_lock hold(mixer().lock);
    if (voice) voice->isPaused = false;
}
bool SoundSource::playing() const {
    const std::scoped_lock hold(mixer().lock);
    return voice && !voice->isPaused && !voice->isDone;
}
bool SoundSource::finished() const {
    const std::scoped_lock hold(mixer().lock);
    return voice && voice->isDone;
}
float SoundSource::time() const {
    const std::scoped_lock hold(mixer().lock);
    return voice ? static_cast<float>(voice->at / std::max(voice->data->rate, 1)) : 0;
}
void SoundSource::setTime(float seconds) {
    const std::scoped_lock hold(mixer().lock);
    if (voice) voice->at = std::max(seconds, 0.0f) * static_cast<float>(voice->data->rate);
}

void SoundListener::switchedOn() {
    std::erase(mixer().listeners, Handle<SoundListener>(this));
    mixer().listeners.push_back(this);
}

void setMasterVolume(float volume) { mixer().master = clamp01(volume); }

void startSounds(SoundPort* port) {
    mixer().hasDevice = port && port->start([](std::span<float> stereo) {
        // Voices add to what is there, so the buffer must start at zero, and their sum may go
        // beyond the range that is clamped below.
        std::ranges::fill(stereo, 0.0f);
        runAll(stereo.size() / 2, stereo.data());
        for (float& sample : stereo) sample = std::clamp(sample, -1.0f, 1.0f);
    });
}

void advanceSounds(float seconds) {
    // Found before the lock is taken, so the device's thread does not wait for the search.
    const Handle<Node> ears = hearing();
    {
        const std::scoped_lock hold(mixer().lock);
        for (const auto& voice : mixer().voices)
            if (voice->source) setLoudness(*voice, *voice->source, ears.get());
    }
    if (!mixer().hasDevice) runAll(static_cast<size_t>(std::lround(seconds * SoundPort::rate)), nullptr);
}

void holdSounds(bool isHeld) {
    const std::scoped_lock hold(mixer().lock);
    mixer().isHeld = isHeld;
}

void endSounds() {
    const std::scoped_lock hold(mixer().lock);
    mixer().voices.clear();
    mixer().listeners.clear();
    mixer().isHeld = mixer().hasDevice = false;
    mixer().master = 1;
}

}  // namespace engine
