// Sounds without a device: they take their time, and end.
#include <gtest/gtest.h>

#include "engine/backends/backends.h"
#include "engine/engine.h"
#include "engine/sound.h"

using namespace engine;

namespace {

/// Half a second of silence, as a WAV file.
std::string wave() {
    // Copies the first bytes of the value as they lie in memory, which is the order WAV wants on a
    // little-endian machine.
    const auto number = [](uint32_t value, int bytes) { return std::string(reinterpret_cast<const char*>(&value), static_cast<size_t>(bytes)); };
    // 8000 bytes are 4000 samples, half a second at this rate.
    constexpr uint32_t rate = 8000, size = rate;                 // two bytes a sample
    return "RIFF" + number(36 + size, 4) + "WAVEfmt " + number(16, 4) + number(1, 2) + number(1, 2) + number(rate, 4) + number(rate * 2, 4) +
           number(2, 2) + number(16, 2) + "data" + number(size, 4) + std::string(size, '\0');
}

}  // namespace

TEST(Sounds, TakeTheirTimeOffscreen) {
    setAssetSource([](const std::string& path) -> std::optional<std::vector<uint8_t>> {
        // Thirty bytes end inside the format chunk, before any sound data. Other paths give no
        // file at all.
        const std::string file = path == "music/whistle.wav" ? wave() : path == "music/torn.wav" ? wave().substr(0, 30) : "";
        return file.empty() ? std::nullopt : std::optional(std::vector<uint8_t>(file.begin(), file.end()));
    });
    {
        // The engine has its own scope, so that it is gone before the asset source is taken away.
        Engine game({.mode = Mode::offscreen, .step = 0.1, .width = 32, .height = 32}, openOffscreen());
        const Handle<SoundSource> source = newNode("referee")->add<SoundSource>();
        const auto frames = [&](int count) { while (count-- > 0) game.frame(); };
        source->sound = load<Sound>("music/whistle");
        EXPECT_NEAR(source->sound->length(), 0.5f, 1e-4f);
        // The sound waits 0.15 seconds: after three frames, 0.3 seconds, it has played 0.15.
        source->play(0.15f);
        frames(3);
        EXPECT_NEAR(source->time(), 0.15f, 0.01f);
        source->pause();
        // Paused frames do not count. Three more after resume() reach 0.45, still within the half
        // second, and the fourth passes its end.
        frames(5);
        EXPECT_FALSE(source->playing());
        source->resume();
        frames(3);
        EXPECT_TRUE(source->playing());
        frames(1);
        EXPECT_TRUE(source->finished());
        source->loop = true;
        source->play();
        // Eight frames are 0.8 seconds: one round of 0.5 and 0.3 of the next.
        frames(8);
        EXPECT_NEAR(source->time(), 0.3f, 0.01f);                // the second time round
        source->node->setActive(false);
        EXPECT_FALSE(source->playing());
        EXPECT_EQ(load<Sound>("music/torn")->length(), 0);
    }
    setAssetSource({});
}
