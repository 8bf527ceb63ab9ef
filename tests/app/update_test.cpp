// The start-up update against servers of its own: the lists, the patch with its files, and who hears of it.
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

#include "app/game_manager.h"
#include "app/update_state.h"
#include "config/preferences.h"
#include "config/setting_class.h"
#include "config/settings/login.h"
#include "core/log.h"
#include "core/patience.h"
#include "engine/engine.h"
#include "modules/module.h"
#include "net/transport/digests.h"
#include "platform/phone.h"
#include "platform/sdk.h"
#include "resources/patch_host.h"
#include "resources/update/lists.h"
#include "serialization/data_files.h"
#include "serialization/files.h"
#include "serialization/json.h"
#include "transport/web_server.h"
#include "ui/framework/ui_manager.h"
#include "ui/windows/notices.h"

namespace fs = std::filesystem;

/// Keeps what the player is told. Until the splash window ends, the game stays where the update leaves it.
struct ToldWindows : UIManager {
    static inline bool showsSplash = true, showsNotices = false;
    static inline std::string closed;
    std::vector<NoticeParam>& told;
    explicit ToldWindows(std::vector<NoticeParam>& told) : told(told) {}
    Opened open(std::string_view path, std::any param) override {
        const auto* const notice = std::any_cast<NoticeParam>(&param);
        if (notice) told.push_back(*notice);
        return notice ? showsNotices ? Opened::now : Opened::no : path.ends_with("SplashWindow") && showsSplash ? Opened::now : Opened::no;
    }
    void close(std::string_view path) override { closed = path; }
};

struct Update : testing::Test {
    fs::path folder = fs::temp_directory_path() / ("update_test" + std::to_string(getpid()));
    std::vector<NoticeParam> told;
    std::vector<std::string> reports;                  // what the tool for network troubles hears
    bool mayStore = true;
    int askedForStorage = 0;
    int64_t reach = 2;                                 // a local network
    LogSink before = setLogSink([](LogType, std::string_view) {});
    std::unique_ptr<engine::Engine> game;
    LoginConfig config{.serverListType = "test", .version = "1.2.5.0"};

    Update() {
        fs::remove_all(folder);
        DataFiles::init(true, folder.string(), "");
        ResPath::ResRoot02 = (folder / "package/").string();
        XPlayerPrefs::Singleton().showPermissionAsk = false;
        UIManager::set(std::make_unique<ToldWindows>(told));
        game = std::make_unique<engine::Engine>(engine::Options{.step = 0.02});
        phone::door = [this](const std::string&, const std::string& method,
                             const phone::Values& arguments) -> phone::Value {
            if (method == "vlSetProp")
                reports.push_back(std::get<std::string>(arguments[0]) + " " + std::get<std::string>(arguments[1]));
            if (method == "checkAndRequestPermission") ++askedForStorage;
            if (method == "getReachability") return reach;
            if (method == "checkPermission") return int64_t(mayStore ? 0 : -1);
            return {};
        };
    }
    ~Update() override {
        game = nullptr;
        phone::door = nullptr;
        LoginConfig::set({});
        ModuleManager::reset();
        ToldWindows::showsNotices = false;
        UIManager::set(std::make_unique<UIManager>());
        setLogSink(before);
        DataFiles::useAB = false;
        fs::remove_all(folder);
    }
    void install() {
        ASSERT_TRUE(
            XFile::WriteAllText(ResPath::ResRoot02 + "LocalSettings/LoginConfig.json", XJsonUtility::ToJson(config)));
    }
    void start() {
        install();
        newGameManager().pBootState = GameStateEnum::Update;
        game->frame();
    }
    template <class Test> bool soon(Test test) {
        return happens(test, [&] { game->frame(); });
    }
    bool heard(const std::string& report) const { return std::ranges::find(reports, report) != reports.end(); }
};

/// Windows read some settings before the first frame.
struct EarlyConfig : XBaseLocalSetting<EarlyConfig> {
    int value = 1;
    FIELDS(EarlyConfig, value)
};

TEST_F(Update, BringsSettingsThatWereReadBeforeIt) {
    install();
    newGameManager().pBootState = GameStateEnum::Update;
    EXPECT_EQ(EarlyConfig::Singleton().value, 1);
    ASSERT_TRUE(XFile::WriteAllText(ResPath::ResRoot01 + "LocalSettings/EarlyConfig.json", R"({"value": 2})"));
    EXPECT_TRUE(soon([] { return EarlyConfig::Singleton().value == 2; }));
}

static const std::string servers = R"({"servers": [{"key": "test"}]})", noPacks = R"({"packlist": []})";

/// A host has a newer ball, and other settings.
struct Patched : Update {
    const std::string ball = std::string(600'000, 'o'),                // too much for a provider's network, unasked
        diff = R"({"version": "1.2.7.3", "replaces": [{"pattern": "\"dcUrl\": \"(.*)\"", "replacement": "new"}]})",
        login = "LocalSettings/LoginConfig.json", list = "downloadlist.json";
    std::unique_ptr<PatchHost> host;
    std::unique_ptr<WebServer> lists;

    Patched() {
        DownloadList files;
        for (const auto& [name, text] : {std::pair("config/ball", ball), {"diff.json", diff}})
            files.add({name, int(text.size()), getMd5({reinterpret_cast<const uint8_t*>(text.data()), text.size()})});
        fs::create_directories(folder);
        host = std::make_unique<PatchHost>(
            std::map<std::string, std::string>{{"/android_1.2.7.3/config/ball", ball}, {"/android_1.2.7.3/diff.json", diff},
                                               {"/android_1.2.7.3/downloadlist_5to7.json", XJsonUtility::ToJson(files)}},
            folder.string());
        const std::string patches = XJsonUtility::ToJson(
            PatchList{.url = "https://localhost:" + std::to_string(host->port), .android = {"1.2.7.3"}});
        lists = std::make_unique<WebServer>(
            std::map<std::string, std::string>{{"/servers", servers}, {"/packs", noPacks}, {"/patches", patches}});
        config.serverListAddress = lists->url("/servers");
        config.packListAddress = lists->url("/packs");
        config.patchListAddress = lists->url("/patches");
    }
    static void put(const std::string& file, const std::string& text) {
        ASSERT_TRUE(XFile::WriteAllText(ResPath::ResRoot01 + file, text));
    }
    /// Into a game that has been installed, and perhaps updated before.
    void startAgain() {
        game = nullptr;
        ModuleManager::reset();
        LoginConfig::set({});
        game = std::make_unique<engine::Engine>(engine::Options{.step = 0.02});
        start();
    }
    void expectTheNewGame(const std::string& when) {
        EXPECT_TRUE(soon([&] { return !told.empty() || LoginConfig::Singleton().dcUrl == "new"; })) << when;
        for (const NoticeParam& notice : told) ADD_FAILURE() << when << ": " << notice.content;
        EXPECT_EQ(LoginConfig::Singleton().version, "1.2.7.3") << when;
        EXPECT_EQ(XFile::ReadAllText(ResPath::ResRoot01 + "config/ball"), ball) << when;
        for (const std::string& note : {list, std::string("diff.json")}) EXPECT_FALSE(XFile::Exists(ResPath::ResRoot01 + note)) << when;
    }
};

TEST_F(Patched, APatchBringsItsFilesAndChangesTheSettings) {
    start();
    expectTheNewGame("a first update");
    for (const char* report : {"patch_version 1.2.7.3", "file_num 2", "patch_check_result true"})
        EXPECT_TRUE(heard(report)) << report;
}

TEST_F(Patched, WhateverAnEarlierUpdateHasLeftTheGameGetsWhole) {
    LoginConfig half = config;
    half.version = "1.2.7.3";
    const std::string updated = XJsonUtility::ToJson_Pretty(half);
    for (const std::string& file : {login, list, std::string("diff.json"), std::string("LocalSettings/FuncSwitchConfig.json"),
                                    std::string("config/match/area3ddata")})
        for (const std::string damaged : {"", "{\"version\": \"1.2", "[]"}) {
            fs::remove_all(ResPath::ResRoot01);
            put(login, updated);
            put(file, damaged);
            startAgain();
            expectTheNewGame(file + " is '" + damaged + "'");
        }
    fs::remove_all(ResPath::ResRoot01);
    put(login, updated);
    put("config/ball", ball);
    put("diff.json", diff);
    startAgain();
    expectTheNewGame("killed before the settings were changed");

    LoginConfig old = config;
    old.version = "1.2.4.0";
    fs::remove_all(ResPath::ResRoot01);
    put(login, XJsonUtility::ToJson_Pretty(old));
    put(list, XJsonUtility::ToJson(DownloadList{.files = {{"config/old", 3, "none"}}}));       // no host has that any more
    startAgain();
    expectTheNewGame("a new program after half a patch of the old one");
}

TEST_F(Patched, WithoutRoomForTheListOfItsFilesAnUpdateDoesNotBegin) {
    put(login, XJsonUtility::ToJson_Pretty(config));
    fs::create_directories(ResPath::ResRoot01 + list + "/taken");      // nothing can be written there
    start();
    ASSERT_TRUE(soon([&] { return !told.empty(); }));
    EXPECT_EQ(told[0].content, "UPDATE_LOW_DISK_STORAGE");
    EXPECT_EQ(GameUpdateState::loadLocal<LoginConfig>(login)->version, "1.2.5.0");
    fs::remove_all(ResPath::ResRoot01 + list);
    std::exchange(told, {})[0].confirm();
    expectTheNewGame("with room");
}

TEST_F(Patched, WhoComesHomeNeedNotAnswerWhatTheProviderWouldCost) {
    ToldWindows::showsNotices = true;
    reach = 1;
    start();
    ASSERT_TRUE(soon([&] { return !told.empty(); }));
    ASSERT_EQ(told[0].content, "UPDATE_WIFI");
    reach = 2;
    ASSERT_TRUE(soon([&] { return ToldWindows::closed == Notice::two; }));
    std::exchange(told, {})[0].confirm();              // his finger was on its way
    expectTheNewGame("at home");
}

TEST_F(Patched, TestersKeepTheirOrderUntilTheirFilesAreThere) {
    const std::string order = "https://localhost:" + std::to_string(host->port) + "/testers/;config/trial";
    put(login, XJsonUtility::ToJson_Pretty(config));
    put(list, XJsonUtility::ToJson(DownloadList{.files = {{order, 3, "none"}}}));
    start();
    ASSERT_TRUE(soon([&] { return !told.empty(); }));  // that host has no such file
    const auto rest = GameUpdateState::loadLocal<DownloadList>(list);
    ASSERT_EQ(rest->files.size(), 1u);
    EXPECT_EQ(rest->files[0].url, order);
}

TEST_F(Update, AMissingListIsToldAndTriedAgain) {
    WebServer lists({{"/servers", servers}, {"/packs", noPacks}, {"/patches", "{}"}});
    config.serverListAddress = lists.url("/servers");
    config.packListAddress = lists.url("/none");
    config.patchListAddress = lists.url("/patches");
    start();
    ASSERT_TRUE(soon([&] { return !told.empty(); }));
    EXPECT_EQ(told[0].content, "UPDATE_ERROR");
    EXPECT_TRUE(std::ranges::any_of(
        reports, [](const std::string& line) { return line.starts_with("error_log packlistError:HTTP status 404"); }));
    config.packListAddress = lists.url("/packs");
    install();
    told[0].confirm();
    EXPECT_TRUE(soon([&] { return LoginConfig::Singleton().packListAddress == config.packListAddress; }));
    EXPECT_EQ(told.size(), 1u);
}

TEST_F(Update, NothingLeadsPastAProgramThatIsTooOld) {
    WebServer lists({{"/servers", servers},
                     {"/packs", R"({"packlist": [{"channel": "", "url": "https://shop", "version": "1.3.0.0"}]})"}});
    config.serverListAddress = lists.url("/servers");
    config.packListAddress = lists.url("/packs");
    start();
    for (size_t times : {1, 2}) {
        ASSERT_TRUE(soon([&] { return told.size() == times; }));
        EXPECT_EQ(told.back().content, "UPDATE_MUST_UPDATE_APP");
        told.back().confirm();
    }
}

TEST_F(Update, WithoutTheRightToStoreFilesNothingBegins) {
    WebServer lists({});
    config.serverListAddress = lists.url("/none");
    mayStore = false;
    start();
    ASSERT_TRUE(soon([&] { return askedForStorage == 2; }));
    SdkManager::OnSdkMsgCallback(R"({"callbackType": "OnRequestPermissionsResult",
        "data": [{"permission": "android.permission.WRITE_EXTERNAL_STORAGE", "result": -1}]})");
    ASSERT_EQ(told.size(), 1u);
    EXPECT_EQ(told[0].content, "UPDATE_ASKFOR_STORAGE_PERMISSION");
    mayStore = true;
    told[0].confirm();
    EXPECT_TRUE(soon([&] { return told.size() == 2; }));                // now it has asked for the list
}

TEST_F(Update, TheGameBeginsBehindIt) {
    ToldWindows::showsSplash = false;
    start();
    EXPECT_TRUE(soon([] { return ModuleManager::progress == 1; }));
    ToldWindows::showsSplash = true;
}
