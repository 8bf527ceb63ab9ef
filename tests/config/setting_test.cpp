#include "config/setting_class.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "config/config_reader.h"
#include "config/interpolation.h"
#include "config/tables/camera.h"
#include "core/log.h"
#include "serialization/data_files.h"
#include "serialization/json.h"

namespace fs = std::filesystem;

namespace {

struct TestConfig : XBaseLocalSetting<TestConfig> {
    XNumber speed = 3;
    InterpolationConfig bonus{0, 90, 25, 8};
    int loads = 0;
    void AfterLoad() { ++loads; }
    FIELDS(TestConfig, speed, bonus)
};
struct LoginConfig : XBaseLocalSetting<LoginConfig> {
    int server = 1;
    FIELDS(LoginConfig, server)
};

/// An update folder of its own for each test.
struct Settings : testing::Test {
    const std::string folder = fs::temp_directory_path() / ("football_settings_" + std::to_string(getpid()));
    Settings() { DataFiles::init(true, folder, ""); }
    ~Settings() override {
        DataFiles::useAB = false;
        fs::remove_all(folder);
    }
    void update(const std::string& name, const std::string& text) const {
        ASSERT_TRUE(XFile::WriteAllText(folder + "/ResRoot/LocalSettings/" + name + ".json", text));
    }
};

}  // namespace

TEST_F(Settings, AFileOverridesTheDefaultsItNames) {
    EXPECT_EQ(TestConfig::load()->speed, 3);
    update("TestConfig", R"({"bonus": {"to": 6}, "unknown": 1})");
    const auto loaded = TestConfig::load();
    EXPECT_EQ(loaded->speed, 3);
    EXPECT_EQ(loaded->bonus.from, 25);
    EXPECT_EQ(loaded->bonus.to, 6);
    EXPECT_EQ(loaded->loads, 1);
}

TEST_F(Settings, AnUpdateReloadsWhatWasReadMeanwhileAndHoldersKeepTheirs) {
    SettingsToReload::begin();
    const auto held = TestConfig::share();
    LoginConfig::Singleton().server = 7;
    update("TestConfig", R"({"speed": 4})");
    SettingsToReload::finish();
    EXPECT_EQ(TestConfig::Singleton().speed, 4);
    EXPECT_EQ(held->speed, 3);
    EXPECT_EQ(LoginConfig::Singleton().server, 7);

}

/// The phone has lost its power, or a server has sent nonsense. Here the package has no such file: the defaults serve.
TEST_F(Settings, ADamagedFileGivesWayAndTheVersionOfTheUpdateWithIt) {
    const LogSink before = setLogSink([](LogType, std::string_view) {});
    for (const char* damaged : {"", R"({"speed": {"raw": 20)", R"({"speed": {"raw": 2048}, "bonus": "none"})", "[]"}) {
        update("LoginConfig", R"({"version": "1.2.7.3"})");
        update("TestConfig", damaged);
        const auto loaded = TestConfig::load();
        EXPECT_EQ(loaded->speed, 3) << damaged;
        EXPECT_EQ(XFile::ReadAllText(folder + "/ResRoot/LocalSettings/TestConfig.json.broken"), damaged);
        EXPECT_FALSE(XFile::Exists(folder + "/ResRoot/LocalSettings/LoginConfig.json")) << damaged;
    }
    setLogSink(before);
}

TEST_F(Settings, SoDoesADamagedTable) {
    const LogSink before = setLogSink([](LogType, std::string_view) {});
    const std::string table = folder + "/ResRoot/config/openingui";
    const std::string noContent("\x40\1\0\0\0", 5), half = std::string("\xF0\5\1\0\0\0\x64", 7) + std::string(15, '\0');     // of a row
    for (const std::string& damaged : {std::string(), noContent, half}) {
        update("LoginConfig", R"({"version": "1.2.7.3"})");
        ASSERT_TRUE(XFile::WriteAllText(table, damaged));
        EXPECT_TRUE(ConfigReader::ReadCSV<OpeningUIConfigItem>("OpeningUI").empty());
        EXPECT_TRUE(XFile::Exists(table + ".broken") && !XFile::Exists(table));
        EXPECT_FALSE(XFile::Exists(folder + "/ResRoot/LocalSettings/LoginConfig.json"));
    }
    setLogSink(before);
}
