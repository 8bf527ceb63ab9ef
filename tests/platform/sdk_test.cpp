#include "platform/sdk.h"

#include <gtest/gtest.h>

#include "core/log.h"
#include "core/tasks.h"

class Sdk : public testing::Test {
  protected:
    std::vector<std::string> log, heard;
    bool scriptsRun = true;
    LogSink before = setLogSink([this](LogType, std::string_view text) { log.emplace_back(text); });
    Sdk() {
        SdkManager::game = {.callback = [](const std::string& json) { SdkManager::OnSdkMsgCallback(json); },
                            .tellScripts = [this](const std::string& json) { heard.push_back(json); return scriptsRun; },
                            .openUrl = [this](const std::string& url) { heard.push_back("browser " + url); }};
        SdkManager::Init(std::make_unique<NoneSdk>());
        ThreadHelper::onUpdate();
    }
    ~Sdk() override {
        SdkManager::game = {};
        SdkManager::OnRequestPermissionCallback = nullptr;
        setLogSink(before);
    }
};

TEST_F(Sdk, WithoutAServiceScriptsHearTheSameAnswers) {
    EXPECT_EQ(heard, std::vector<std::string>{R"({"callbackType":"OnFinishInit","code":0,"data":""})"});
    heard.clear();
    SdkManager::sdk().vlOpenWebView("https://a");
    EXPECT_EQ(heard, (std::vector<std::string>{"browser https://a",
        R"({"callbackType":"OnWebViewNativeCall","code":1,"data":"{\"action\":\"finish\",\"url\":\"https://a\"}"})"}));
    SdkManager::extendFunc(R"({"methodId": "vlOpenGMPage", "refer": "https://b"})");
    EXPECT_EQ(heard.back(), "browser https://b");
}

TEST_F(Sdk, RefusedPermissionsReachTheGameWhileNoScriptsRun) {
    std::vector<std::string> refused;
    SdkManager::OnRequestPermissionCallback = [&](const std::string& permission, int) { refused.push_back(permission); };
    const std::string answer = R"({"callbackType": "OnRequestPermissionsResult",
        "data": [{"permission": "disk", "result": -1}, {"permission": "net", "result": 0}, {"permission": "mic", "result": -1}]})";
    SdkManager::OnSdkMsgCallback(answer);
    EXPECT_TRUE(refused.empty());
    scriptsRun = false;
    SdkManager::OnSdkMsgCallback(answer);
    EXPECT_EQ(refused, (std::vector<std::string>{"disk", "mic"}));
}

TEST_F(Sdk, TokensStayOutOfTheLog) {
    scriptsRun = false;
    SdkManager::OnSdkMsgCallback(R"({"callbackType": "OnLoginDone", "data": "token"})");
    SdkManager::OnSdkMsgCallback("token, and no JSON");
    ASSERT_EQ(log.size(), 3u);
    for (const std::string& line : log) EXPECT_EQ(line.find("token"), line.npos) << line;
}
