#include "tools/sdk_test.h"

#include "core/log.h"
#include "core/tasks.h"
#include "engine/debug_gui.h"
#include "engine/device.h"
#include "platform/phone.h"
#include "platform/sdk.h"
#include "platform/services/client_logger.h"
#include "platform/services/parvex.h"
#include "serialization/data_files.h"

namespace gui = engine::gui;

ENUM(AuthType, AUTH_UNLOGIN, AUTH_NATIVE, AUTH_GUEST, AUTH_WEIBO)

static void request(const char* method) { SdkManager::extendFunc(toJson(Json().set("methodId", method))); }
static void bindGuest() { SdkManager::tell("vlGuestBind"); }

void ParvexsdkTest::started() {
    SdkManager::game.callback = [this](const std::string& json) { OnSdkMsgCallback(json); };
    SdkManager::game.learn = [this](const std::string& type, int code, const Json& function) { learn(type, code, function); };
    SdkManager::LoadSdkData(DataFiles::loadRawString("sdk_data.json").value_or("{}"));
    SdkManager::Init(sdkOfThisDevice());
}
void ParvexsdkTest::ending() { SdkManager::game = {}; }
void ParvexsdkTest::paused(bool isPaused) { add(formatText("pause: {0}", isPaused)); }

void ParvexsdkTest::OnSdkMsgCallback(const std::string& jsonstr) {
    add(jsonstr);
    XLogger::LogFormat("====> OnGameSdkCallback message: {0}, {1} bytes", SdkManager::kindOf(jsonstr), jsonstr.size());
    SdkManager::OnSdkMsgCallback(jsonstr);
}

void ParvexsdkTest::learn(const std::string& kind, int code, const Json& function) {
    learnFromSdk(kind, code, function);
    constexpr int guestWantsToBind = 130;
    if (kind == "OnLoginDone" && code == guestWantsToBind) {
        add("GUEST_BIND_JSON" + SdkManager::getPropStr("GUEST_BIND_JSON"));
        SdkManager::extendFunc(toJson(
            Json().set("methodId", "guestBindAfterJF").set("code", 500).set("subcode", 0).set("status", "failure")));
    }
    if (kind == "OnExtendFuncCall" && function["methodId"].asText() == "guestNotAllow") bindGuest();
}

void ParvexsdkTest::everyFrame() { ThreadHelper::onUpdate(); }         // the game's root object is not here to do it

void ParvexsdkTest::debugGui() {
    constexpr float width = 200, height = 130;
    int row = 0, place = 0;
    const auto button = [&](const char* caption) {
        return gui::button(caption, {width * float(place++), height * float(row), width, height});
    };
    const auto show = [&](const char* caption, auto value) {
        if (button(caption)) add(formatText("{0}: {1}", caption, value()));
    };
    const auto nextRow = [&] { ++row, place = 0; };

    if (button("guest_login")) request("guestLogin");
    if (button("vllogin")) SdkManager::tell("vlLogin");
    if (button("auth json")) add("authjson: " + SdkManager::sdk().GetSdkLoginData());
    nextRow();
    if (button("guest_bind")) bindGuest();
    nextRow();
    show("GUEST_BIND_JSON", [] { return SdkManager::getPropStr("GUEST_BIND_JSON"); });
    show("MODE_HAS_NATIVE_GUEST_LOGIN", [] { return SdkManager::getPropInt("FEATURE_HAS_NATIVE_GUEST_LOGIN", 0); });
    show("PARVEX_GUEST_LOGIN_STATE", [] { return SdkManager::getPropInt("PARVEX_GUEST_LOGIN_STATE", 0); });
    show("HAS_LOGIN", [] { return SdkManager::sdk().HasLogin(); });
    show("USER_NAME", ClientLogger::account_id);
    show("OLD_USER_NAME", ClientLogger::old_account_id);
    nextRow();
    show("AUTH_TYPE", [] { return AuthType(phone::ask<int64_t>(phone::sdk, "getAuthType", {})); });
    for (const char* method : {"getCertificationInfo", "getCertificationIntent", "showRealnameDialog"})
        if (button(method)) request(method);
    nextRow();
    gui::Scroll scroll({0, height * float(row), width * 6, 220});
    gui::label(msgCallback);
}
