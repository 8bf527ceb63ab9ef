/*
 * Decodes sound files held in memory into 16-bit samples, and lets a callback feed the audio
 * device with floats. Decoding touches no member, so it works with or without `start`. Sound comes
 * out only once `start` has stored the filler and opened the device; from then on SDL calls the
 * filler on a thread of its own until the destructor closes the device.
 */
#include "engine/backends/sdl_sound.h"

#include <SDL.h>
#include <sndfile.h>

#include "core/log.h"

namespace engine {
namespace {

/// A file in memory, as libsndfile reads it.
struct Bytes {
    std::span<const uint8_t> all;
    sf_count_t at = 0;
};
constexpr sf_count_t longest = SoundPort::rate * 60 * 20;        // samples: a small file may claim to be a huge sound

SF_VIRTUAL_IO access() {
    return {[](void* user) { return static_cast<sf_count_t>(static_cast<Bytes*>(user)->all.size()); },
            [](sf_count_t offset, int from, void* user) {
                auto& bytes = *static_cast<Bytes*>(user);
                const auto size = static_cast<sf_count_t>(bytes.all.size());
                // Whatever is neither SEEK_CUR nor SEEK_END counts from the beginning. In 100
                // bytes, -10 from the end gives 90, and +20 from the end stops at 100.
                const sf_count_t start = from == SEEK_CUR ? bytes.at : from == SEEK_END ? size : 0;
                return bytes.at = std::clamp<sf_count_t>(start + offset, 0, size);
            },
            [](void* into, sf_count_t count, void* user) {
                auto& bytes = *static_cast<Bytes*>(user);
                // At 90 of 100 bytes, a wish for 20 gets 10. As `at` never passes the size, the
                // upper bound is never negative.
                count = std::clamp<sf_count_t>(count, 0, static_cast<sf_count_t>(bytes.all.size()) - bytes.at);
                // At the end `at` equals the size, where indexing would be out of range.
                if (count) std::memcpy(into, &bytes.all[static_cast<size_t>(bytes.at)], static_cast<size_t>(count));
                bytes.at += count;
                return count;
            },
            [](const void*, sf_count_t, void*) { return sf_count_t{0}; },
            [](void* user) { return static_cast<Bytes*>(user)->at; }};
}

class SdlSound final : public SoundPort {
  public:
    explicit SdlSound(bool withDevice) : wantsDevice(withDevice) {}
    ~SdlSound() override {
        if (device) SDL_CloseAudioDevice(device);                // no call to `fill` after this
    }

    std::optional<SoundData> decode(std::span<const uint8_t> file) override {
        Bytes bytes{file};
        SF_VIRTUAL_IO io = access();
        SF_INFO info{};
        // Declared after `bytes`, through which it reads, so that it is closed before they go.
        const std::unique_ptr<SNDFILE, int (*)(SNDFILE*)> sound(sf_open_virtual(&io, SFM_READ, &info, &bytes), sf_close);
        if (!sound || info.channels < 1 || info.channels > 8 || info.samplerate < 1 || info.frames < 0 || info.frames > longest) return {};
        SoundData data{info.samplerate, info.channels, std::vector<int16_t>(static_cast<size_t>(info.frames * info.channels))};
        const sf_count_t read = sf_readf_short(sound.get(), data.samples.data(), info.frames);
        // The header may promise more frames than can be read, so only those that came are kept.
        data.samples.resize(static_cast<size_t>(std::max<sf_count_t>(read, 0) * info.channels));
        return data;
    }

    bool start(std::function<void(std::span<float>)> filler) override {
        if (!wantsDevice) return false;
        fill = std::move(filler);
        SDL_AudioSpec wanted{};
        wanted.freq = rate;
        wanted.format = AUDIO_F32SYS;
        wanted.channels = 2;
        wanted.samples = 1024;
        wanted.userdata = this;
        // SDL counts in bytes: 1024 frames of two floats arrive as 8192 bytes and are passed on as
        // 2048 floats.
        wanted.callback = [](void* user, Uint8* into, int size) {
            static_cast<SdlSound*>(user)->fill({reinterpret_cast<float*>(into), static_cast<size_t>(size) / sizeof(float)});
        };
        // With null for the format obtained, SDL converts for the hardware, and `fill` can rely on
        // the format wanted here.
        if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
        if (!device) XLogger::LogWarningFormat("no sound: {0}", SDL_GetError());
        else SDL_PauseAudioDevice(device, 0);
        return device != 0;
    }

  private:
    const bool wantsDevice;
    SDL_AudioDeviceID device = 0;
    std::function<void(std::span<float>)> fill;
};

}  // namespace

std::unique_ptr<SoundPort> makeSound(bool withDevice) { return std::make_unique<SdlSound>(withDevice); }

}  // namespace engine
