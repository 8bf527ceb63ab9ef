#include "presentation/audio.h"

#include <gtest/gtest.h>

#include "config/config_reader.h"
#include "core/timers.h"
#include "engine/engine.h"
#include "resources/settings.h"
#include "scripting/lua_helper.h"
#include "scripting/script.h"
#include "serialization/data_files.h"

TEST(Audio, EverySoundOfTheTableHasItsFiles) {
    DataFiles::init(false, testing::TempDir(), "");
    const auto rows = ConfigReader::ReadCSV<SoundEffectConfigItem>("SoundEffect");
    EXPECT_FALSE(rows.empty());
    for (const SoundEffectConfigItem& row : rows)
        for (size_t from = 0, to = 0; to != std::string::npos; from = to + 1) {
            to = row.name.find(',', from);
            const std::string file = "music/" + row.name.substr(from, to - from) + ".wav";
            EXPECT_TRUE(DataFiles::loadRawBytes(file)) << row.id << ": " << file;
        }
}

/// As quietly as before.
TEST(Audio, MusicThatIsSwitchedOffAndOnDuringAPracticePlaysAgain) {
    struct Silence : engine::SoundPort {
        std::optional<engine::SoundData> decode(std::span<const uint8_t>) override {
            return engine::SoundData{.samples = std::vector<int16_t>(44100)};
        }
        bool start(std::function<void(std::span<float>)>) override { return false; }
    };
    DataFiles::init(false, testing::TempDir() + "practice", "");
    for (const auto& [name, text] : {std::pair("Global", "Global = {}"),
                                     {"SettingService", "local S = { on = true }\n"
                                                        "function S:enableBGM() return S.on end\n"
                                                        "function S:GetBGMVolume() return 50 end\n"
                                                        "function S:choose(on) S.on = on end\n"
                                                        "return S"}})
        ASSERT_TRUE(XLz4File::writeString(ResPath::ResRoot01 + "LuaScripts/" + name + ".lua", text));
    LuaHelper::init(true, true);
    engine::readAssetsFrom("data");
    engine::Backends silent;
    silent.sound = std::make_unique<Silence>();
    {
        engine::Engine game({.mode = engine::Mode::offscreen, .step = 0.05}, std::move(silent));
        AudioModule& audio = AudioModule::Instance();
        audio.OnGameStart();
        audio.playBGM(25);
        audio.setBGMEnable(false, 20);
        const auto music = engine::findNode("BGM")->get<engine::SoundSource>();
        const auto choose = [&](bool isOn) {
            callService("SettingService", "choose", isOn);
            GameSettingModule::changed();
            for (int i = 0; i < 100; ++i) game.frame(), XTimeManager::Singleton().onUpdate();
        };
        ASSERT_TRUE(music->playing());
        choose(false);
        EXPECT_FALSE(music->playing());
        choose(true);
        EXPECT_TRUE(music->playing());
        EXPECT_NEAR(music->volume, 0.1f, 0.001f);
    }
    LuaHelper::close();
    engine::setAssetSource({});
}
