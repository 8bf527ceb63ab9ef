// What the phone's services hear of the game, through a phone that only listens.
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <thread>

#include "config/settings/constants.h"
#include "config/settings/switches.h"
#include "core/log.h"
#include "core/tasks.h"
#include "modules/lobby/player.h"
#include "platform/phone.h"
#include "platform/phone_services.h"
#include "platform/sdk.h"
#include "platform/services/client_logger.h"
#include "platform/services/lumeno.h"
#include "platform/services/metrix.h"
#include "platform/services/parvex.h"
#include "platform/services/quillet.h"
#include "platform/services/shared_files.h"
#include "serialization/data_files.h"
#include "serialization/json.h"

namespace fs = std::filesystem;
using Heard = std::vector<std::string>;

class PhoneServices : public testing::Test {
  protected:
    Heard heard;                                       // "method argument argument"
    LogSink before = setLogSink([](LogType, std::string_view) {});
    fs::path folder = fs::temp_directory_path() / ("phone_test" + std::to_string(getpid()));

    PhoneServices() {
        DataFiles::init(false, folder.string(), "");
        phone::door = [this](const std::string&, const std::string& method, const phone::Values& arguments) -> phone::Value {
            std::string line = method;
            for (const phone::Value& value : arguments) {
                if (const auto* text = std::get_if<std::string>(&value)) line += " " + *text;
                if (const auto* whole = std::get_if<int64_t>(&value)) line += " " + std::to_string(*whole);
                if (const auto* flag = std::get_if<bool>(&value)) line += *flag ? " true" : " false";
            }
            heard.push_back(line);
            return {};
        };
    }
    ~PhoneServices() override {
        Quillet::Stop();
        phone::door = nullptr;
        setLogSink(before);
        fs::remove_all(folder);
    }
    Heard only(std::string_view method) const {
        Heard found;
        for (const std::string& line : heard) if (line.starts_with(method)) found.push_back(line);
        return found;
    }
};

TEST_F(PhoneServices, AnErrorIsReportedOnceUntilAnotherComes) {
    Quillet::Init("game", "key", "1", "2", true);
    Quillet::RecordMsgString("first\nline");
    const auto fail = [](const char* text) { XLogger::EditorLogErrorFormat("{0}", text); };
    for (const char* text : {"a", "a", "b", "a 1", "a 2"}) fail(text);         // a number alone makes no other error
    XLogger::LogError("red, and no error");
    EXPECT_EQ(only("postScriptDump").size(), 3u);
    EXPECT_NE(only("postScriptDump")[0].find("]first line\n"), std::string::npos);

    std::thread([&] { fail("elsewhere"); }).join();
    EXPECT_EQ(only("postScriptDump").size(), 3u);
    ThreadHelper::onUpdate();
    EXPECT_EQ(only("postScriptDump").size(), 4u);
}

TEST_F(PhoneServices, ALookForTroublesBeginsWithTheFactsOfItsStep) {
    Metrix::vlParvexsdkInit(false);
    EXPECT_TRUE(heard.empty());                        // switched off
    Metrix::vlGameDownPatch(Metrix::StartType_DownloadPatch, false, "https://patches", {.error_log = "lost", .file_num = "3"});
    ASSERT_FALSE(heard.empty());
    EXPECT_EQ(heard[0], "vlResetDocument");
    EXPECT_EQ(heard.back(), "vlStart");
    EXPECT_EQ(only("vlSetScene"), Heard{"vlSetScene 6"});
    EXPECT_EQ(only("vlSetProp"), (Heard{"vlSetProp http_code ", "vlSetProp patch_version ", "vlSetProp download_id 1",
                                        "vlSetProp file_num 3", "vlSetProp error_log lost"}));
    heard.clear();
    phone::door = nullptr;
    Metrix::vlGameOffline(Metrix::StartType_Offline);
    EXPECT_FALSE(ShareInfo::IsPlatFormInstalled(ShareInfo::qq));
    EXPECT_TRUE(heard.empty());
}

TEST_F(PhoneServices, TheCenterHearsNoServersNames) {
    const std::pair<std::string, std::string> messages[] = {
        {"lost: https://host.example:80/a/b?c", "lost_ _a_b?c"}, {"https://host/?x https://host/?y", "_x _y"}, {"a/b:c", "a/b_c"},
        {std::string(200, 'x'), std::string(127, 'x')}};
    for (const auto& [message, clean] : messages) EXPECT_EQ(ClientLogger::cleanMessage(message), clean);
}

/// Token and login data reach the service, and no log.
TEST_F(PhoneServices, TheMakersServiceLogsInAndChecksOrders) {
    std::string log;
    setLogSink([&](LogType, std::string_view text) { log.append(text).append("\n"); });
    SdkManager::game.learn = learnFromSdk;
    SdkManager::data.log_key = "key of the bills";
    SdkManager::Init(std::make_unique<Parvex>());
    EXPECT_EQ(only("setPropStr JF_LOG_KEY"), Heard{"setPropStr JF_LOG_KEY key of the bills"});
    EXPECT_EQ(only("handleOn"), (Heard{"handleOnStart", "handleOnResume"}));

    ConstConfig::Singleton().vlLoginIntervalTime = 5;
    SdkManager::OnSdkMsgCallback(R"({"callbackType": "OnLoginDone", "code": 12})");
    SdkManager::sdk().Login();
    EXPECT_EQ(only("vlLogin").size(), 1u) << "the second one came too soon";
    ConstConfig::Singleton().vlLoginIntervalTime = 0;
    const std::string place = R"({"methodId": "getLocation", "location": {"lat": 30.1, "log": "120"}})";
    for (const Json& data : {Json(place), parseJson(place)}) {                 // services differ in how they send it
        ClientLogger::Singleton().locationStr.clear();
        SdkManager::OnSdkMsgCallback(toJson(Json::object().set("callbackType", "OnExtendFuncCall").set("data", data)));
        EXPECT_EQ(ClientLogger::Singleton().locationStr, R"({"longitude":"120", "latitude":"30.1"})");
    }

    SdkManager::sdk().OnLoginGameServerSuccess(
        R"({"code": 200, "username": "mira@home@maker", "aid": 9, "parvex_login_json": "secret"})");
    EXPECT_EQ(only("setPropStr UIN"), Heard{"setPropStr UIN mira@home"});
    EXPECT_EQ(only("setPropStr PARVEX_LOGIN_JSON"), Heard{"setPropStr PARVEX_LOGIN_JSON secret"});
    SdkManager::sdk().OnLoginGameServerSuccess("secret, and no JSON");
    EXPECT_EQ(log.find("secret"), log.npos);
    EXPECT_EQ(log.find("key of"), log.npos);

    GamePlayerModule::Instance().id = 42;
    SdkManager::sdk().vlCheckOrder("ball", "a ball", 3);
    const std::string order = only("vlCheckOrder").at(0);
    EXPECT_NE(order.find(R"("pid":"ball","productCurrentPrice":-1)"), order.npos) << order;
    EXPECT_NE(order.find(R"("orderStatus":0)"), order.npos) << order;
    GamePlayerModule::Instance().id = 0;
    SdkManager::game = {};
    SdkManager::data = {};
}

TEST_F(PhoneServices, ALoginReachesAllWhoReport) {
    SdkManager::data = {};
    AppsFlyer::init();
    GamePlayerModule& player = GamePlayerModule::Instance();
    player.SetPlayerData({.PlayerId = 42, .NickName = "Mira", .PlayerLevel = 7}, 3, 100, "host", 80);
    EXPECT_EQ(only("trackEvent"), Heard{R"(trackEvent login {"appsflyer":""})"});
    EXPECT_EQ(only("setPropStr USERINFO_STAGE"), Heard{"setPropStr USERINFO_STAGE USERINFO_STAGE_ENTER_SERVER"});
    EXPECT_EQ(player.lastBattleTs, 100'000);

    Lumeno::AddInfo("grass", "high");
    Lumeno::AddInfo("grass", "low");
    EXPECT_EQ(Lumeno::report()["grass"].asText(), "low");
    Lumeno::Prepare();
    EXPECT_EQ(Lumeno::report()["grass"].asText(), "high");
    EXPECT_EQ(Lumeno::report()["user_id"].asText(), "42");
    EXPECT_TRUE(Lumeno::report()["scene_id"].isNull());
}

TEST_F(PhoneServices, WithoutItsCrashReporterAPhonePlaysAsWell) {
    phone::door = [](const std::string&, const std::string&, const phone::Values&) -> phone::Value { throw std::runtime_error("no such class"); };
    EXPECT_NO_THROW(FaultTrap::setProjectInfo("football", "key"));
    EXPECT_EQ(FaultTrap::postMessage("title", "text"), "");
}

TEST_F(PhoneServices, ScriptsKeepToTheirFolders) {
    SharedFiles::WriteHttpFileAllText("\xEF\xBB\xBF" "abc", "news", "today");
    EXPECT_EQ(SharedFiles::GetHttpFileMD5("news", "today"), "900150983CD24FB0D6963F7D28E17F72");
    const std::string other = ResPath::ResRoot01 + "settings";
    ASSERT_TRUE(XFile::WriteAllText(other, "mine"));
    SharedFiles::deleteShareFile(other);
    SharedFiles::deleteShareFile(SharedFiles::getSharePath() + "../ResRoot/settings");
    SharedFiles::WriteHttpFileAllText("theirs", "..", "ResRoot/settings");
    SharedFiles::deleteHttpFolder("../ResRoot");
    EXPECT_EQ(XFile::ReadAllText(other), "mine");
}
