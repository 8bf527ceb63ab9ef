#pragma once
// The phone's services for accounts, payments and pages: the one place through which the game reaches them.
//
// A service stands behind `ISdkBase`. Its answers come later, each as a JSON text with "callbackType", "code" and "data";
// the root object brings them here. They carry login tokens, so no log ever shows more of them than their kind.
#include <functional>
#include <memory>
#include <string>

#include "serialization/json.h"

struct ISdkBase {
    virtual ~ISdkBase() = default;
    virtual void Init() = 0;
    virtual void InitGasUrl() = 0;                     ///< tells it the address of the account service
    virtual void Login() = 0;
    virtual void Logout() = 0;
    virtual void Exit(bool directly) = 0;              ///< or after a question
    virtual bool HasLogin() = 0;
    virtual void OnSdkMsgCallback(const std::string& json) = 0;
    virtual std::string GetSdkLoginData() = 0;         ///< for the game server
    virtual void OnLoginGameServerSuccess(const std::string& data) = 0;
    virtual void OpenSDKManager() = 0;
    virtual void ShowCompactView(bool isRead) = 0;
    virtual std::string getAppChannel() = 0;           ///< the shop that the game is from
    virtual std::string getVersion() = 0;
    virtual void vlOpenWebView(const std::string& url) = 0;
    virtual std::string joinQQGroup(const std::string& androidKey, const std::string& groupNumber, const std::string& otherKey) = 0;
    virtual void vlExtendFunc(const std::string& json) = 0;
    virtual void vlCheckOrder(const std::string& pid, const std::string& orderDesc, int hostnum) = 0;
};

/// Keys and addresses of the deployment, from "sdk_data". The keys are secrets.
struct SdkData {
    std::string jf_game_id, xm_game_id, env_key, env_host, quillet_key, url_overtime, clientlog, open_log, pay_log, log_key,
        ktrv, compact_url, httpdns, lumeno, ipv6;      ///< the last: a name that has only an IPv4 address
    std::string analysis, frame_times;                 ///< where measured times of the match go: of its functions, of its frames
    std::string statistics;                            ///< where developers' matches go, with all that happened in them
    std::string account_domain;                        ///< behind the names of accounts: ".example"
    std::string dump_url;                              ///< where reports of crashes go from abroad
    FIELDS(SdkData,
        jf_game_id, xm_game_id, env_key, env_host, quillet_key, url_overtime, clientlog, open_log, pay_log, log_key, ktrv,
        compact_url, httpdns, lumeno, ipv6, analysis, frame_times, statistics, account_domain, dump_url)
};

/// What the services need of the game. The root object fills it in.
struct SdkGame {
    std::function<void(const std::string& json)> callback = [](const std::string&) {};     ///< an answer has come
    /// Before the scripts; `function` is what a function answered.
    std::function<void(const std::string& type, int code, const Json& function)> learn = [](const std::string&, int,
                                                                                            const Json&) {};
    std::function<bool(const std::string& json)> tellScripts = [](const std::string&) { return false; };   ///< false: none run
    std::function<void()> logout = [] {}, askToExit = [] {};
    std::function<void(const std::string& url)> openUrl = [](const std::string&) {};
    std::function<void(const std::string& key)> tip = [](const std::string&) {};           ///< shows a text of the game
};

struct SdkManager {
    static inline SdkData data;
    /// From the file's text. Without one, or with a broken one, all stays empty.
    static void LoadSdkData(const std::string& json);
    static inline std::string triedEdition;            ///< for developers, who want to see another one
    static const std::string& edition() { return triedEdition.empty() ? data.xm_game_id : triedEdition; }
    static bool AppIsInland() { return data.xm_game_id == "kp27"; }    ///< the domestic edition
    static void setOvertimeUrl(const std::string& url) { if (!url.empty()) data.url_overtime = url; }

    /// Keeps the service and starts it, after the small ones. What it says meanwhile already reaches it.
    static void Init(std::unique_ptr<ISdkBase> sdk);
    static bool Inited() { return service != nullptr; }
    static ISdkBase& sdk() { return *service; }        ///< only after `Init`
    static void InitGasUrl() { if (service) service->InitGasUrl(); }
    static std::string getAppChannel() { return service ? service->getAppChannel() : ""; }
    static void extendFunc(const std::string& json) { if (service) service->vlExtendFunc(json); }
    static void OnSdkMsgCallback(const std::string& json) { if (service) service->OnSdkMsgCallback(json); }

    // ---- what accounts and payments know of each other ----

    // Facts by name, such as "LANGUAGE_CODE". Without a phone, those stay here that the game itself has set. Scripts may set
    // anything but nothing: empty names and texts are passed over.
    static void setPropStr(const std::string& key, const std::string& value);
    static std::string getPropStr(const std::string& key);
    static void setPropInt(const std::string& key, int value);
    static int getPropInt(const std::string& key, int defaultVal);
    static bool hasFeature(const std::string& feature);
    /// A method without arguments or answer, such as "vlOpenMurmur".
    static void tell(const std::string& method);
    static void openWebView(const std::string& url, int64_t playerId, int level);
    static void extendFuncOpenGMPage(const std::string& url);
    static void vlSetFloatBtnVisible(bool visible);
    static void vlSetLanguage(const std::string& languageCode);

    // ---- where the player is ----

    static inline std::string nativeCountry, nativeLanguage;   ///< "CN", "zh"; empty when the device does not say
    static std::string getTimeZone();                  ///< in whole hours: "+8"
    // By the device, or else by the language of its system: its code or its number, as `SystemLanguage` reads them.
    static std::string SystemLanguage2CountryCode(const std::string& language);                ///< "de-DE"
    static std::string SystemLanguage2CountryCodeWithoutLang(const std::string& language);     ///< "DE"
    /// "DE" when the device says so, or else the number to call that country: "49".
    static std::string SystemLanguage2CountryCallingCode(const std::string& language);

    // Who wants to hear of some answers.
    static inline std::function<void()> OnZVRecordBeRejected, OnZVStartRecordCallback;     ///< recording the screen
    static inline std::function<void(const std::string& permission, int result)> OnRequestPermissionCallback;   ///< refused
    static inline std::function<void(int state)> OnWifiStateChangedCallback;

    static inline SdkGame game;

    /// What every service does with an answer.
    static void handleCallback(const std::string& json);
    static std::string kindOf(const std::string& json);        ///< "OnLoginDone"

  private:
    static inline std::unique_ptr<ISdkBase> service;
};

/// Stands in where no service is: everybody is logged in, and web pages open in the browser.
class NoneSdk : public ISdkBase {
  public:
    void Init() override;
    void InitGasUrl() override {}
    void Login() override {}
    void Logout() override { SdkManager::game.logout(); }
    void Exit(bool directly) override { if (!directly) SdkManager::game.askToExit(); }
    bool HasLogin() override { return true; }
    void OnSdkMsgCallback(const std::string& json) override { SdkManager::handleCallback(json); }
    std::string GetSdkLoginData() override { return ""; }
    void OnLoginGameServerSuccess(const std::string&) override {}
    void OpenSDKManager() override {}
    void ShowCompactView(bool) override {}
    std::string getAppChannel() override { return "android"; }
    std::string getVersion() override { return "0.0.0"; }
    void vlOpenWebView(const std::string& url) override;
    std::string joinQQGroup(const std::string& androidKey, const std::string& groupNumber, const std::string& otherKey) override;
    void vlExtendFunc(const std::string& json) override;
    void vlCheckOrder(const std::string&, const std::string&, int) override {}
};
