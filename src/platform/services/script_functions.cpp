#include "platform/services/script_functions.h"

#include "core/log.h"
#include "engine/backend.h"
#include "engine/device.h"
#include "engine/engine.h"
#include "engine/images.h"
#include "engine/types.h"
#include "modules/lobby/player.h"
#include "platform/phone.h"
#include "platform/phone_services.h"
#include "platform/profilers.h"
#include "platform/sdk.h"
#include "platform/services/client_logger.h"
#include "platform/services/lumeno.h"
#include "platform/services/metrix.h"
#include "platform/services/quillet.h"
#include "platform/services/sdk_player.h"
#include "platform/services/sdk_words.h"
#include "platform/services/shared_files.h"
#include "resources/manager.h"
#include "scripting/script_class.h"
#include "scripting/table.h"
#include "serialization/data_files.h"

using std::string;

#define OFFER(T, name) method<&T::name>(#name),
#define OFFER_FREE(_, name) method<&name>(#name),
#define OFFER_FACT(T, name) property<&T::name>(#name),
#define OFFER_CONSTANT(T, name) property<&constant<T::name>>(#name),

// ---- accounts, payments and the device ----

template <auto member> static auto onService() { return (SdkManager::sdk().*member)(); }
static void Exit(bool directly) { SdkManager::sdk().Exit(directly); }
static void OnLoginGameServerSuccess(const string& data) { SdkManager::sdk().OnLoginGameServerSuccess(data); }
static void ShowCompactView(bool isRead) { SdkManager::sdk().ShowCompactView(isRead); }
static void vlCheckOrder(const string& pid, const string& orderDesc, int hostnum) { SdkManager::sdk().vlCheckOrder(pid, orderDesc, hostnum); }
static string joinQQGroup(const string& androidKey, const string& groupNumber, const string& otherKey) {
    return SdkManager::sdk().joinQQGroup(androidKey, groupNumber, otherKey);
}
static void openWebView(const string& url) {
    const GamePlayerModule& player = GamePlayerModule::Instance();
    SdkManager::openWebView(url, player.id, player.level.getProperty());
}
static void KTRV(const string& json) { phone::call(phone::sdk, "KTRV", {json}); }
static bool platformCanSwitchAccount() { return SdkManager::hasFeature("FEATURE_HAS_MANAGER"); }
static int getRealNameVerifiedStatus() { return SdkManager::getPropInt("REAL_NAME_VERIFIED", 0); }
static string getSdkLoginType() { return std::to_string(SdkManager::getPropInt("LOGIN_TYPE", 1)); }
static int GetAuthType() { return int(phone::ask<int64_t>(phone::sdk, "getAuthType", {})); }
static void SetFloatBtnVisible(bool visible) { phone::call(phone::sdk, "vlSetFloatBtnVisible", {visible}); }
static void querySkuDetails() { if (!SdkManager::AppIsInland()) phone::call(phone::activity, "getSkuDetails"); }
static void callVlIsDarenUpdated() { SdkManager::tell("vlIsDarenUpdated"); }
static void vlGetAnnouncementInfo() { SdkManager::tell("vlGetAnnouncementInfo"); }
static void vlOpenMurmur() { SdkManager::tell("vlOpenMurmur"); }
static void vlSwitchAccount() { SdkManager::tell("vlSwitchAccount"); }
static void GuestBind() { SdkManager::tell("vlGuestBind"); }
template <const char* const& channel> static bool isChannel() { return SdkManager::getAppChannel() == channel; }

static void uploadUserCreateInfo() { uploadUserInfo(UserStage::createRole); }
static void setDetectServerInfo(const string& gid, const string& name) { Metrix::gid = gid, Metrix::serverName = name; }
static void initQuillet(const string& engineVersion, const string& resVersion) { startQuillet(engineVersion, resVersion); }

static string GetCountry() { return SdkManager::nativeCountry; }
static string GetLanguage() { return SdkManager::nativeLanguage; }
static int64_t getDiskFreeSpace() { return engine::device::freeDisk(ResPath::ResRoot01); }
static bool isDiskEnough(int64_t size) {               // without a size, what an update may need
    constexpr int64_t forAnUpdate = 500 << 20;
    return getDiskFreeSpace() > (size > 0 ? size : forAnUpdate);
}
static int getMemoryLeftMB() { return int((engine::device::memory() - memoryInUse()) >> 20); }
static bool checkFileExists(const string& path) { return XFile::Exists(path); }
static string getResRoot01() { return ResPath::ResRoot01; }
static int getKeyBoardHeight() {
    int64_t height = 0;
    runGuarded("the keyboard", [&] { height = phone::ask<int64_t>(phone::activity, "getTouchKeyBoardHeight", {}); });
    return int(height);
}
static void zvEnabledRecordAudio(bool mute) {
    runGuarded("zvEnabledRecordAudio", [&] { phone::call("com.valtori.zv.screen_record.codec.ZVRecorder.SharedZVRecorder()", "enableRecordAudio", {mute}); });
}

// ---- sharing ----

/// In scripts, an empty text counts as one that is there.
template <auto function, class... Arguments> static std::optional<string> found(const Arguments&... arguments) {
    const string path = function(arguments...);
    return path.empty() ? std::nullopt : std::optional(path);
}

/// What a camera has drawn lies on the card.
static std::optional<string> PrepareTextureToShare(const engine::Asset<engine::Texture>& texture) {
    std::optional<string> path;
    if (!texture) return path;
    runGuarded("a picture to share", [&] {
        const auto* const target = dynamic_cast<const engine::Target*>(texture.get());
        engine::Painter* const painter = target ? engine::Engine::current()->painter() : nullptr;
        path = found<&ShareInfo::PrepareTextureToShare>(painter ? engine::encodePng(painter->read(target)) : texture->png());
    });
    return path;
}
static std::optional<string> PrepareVideoToShare(const string& name) { return found<&ShareInfo::PrepareVideoToShare>(name); }
static std::optional<string> GetHttpFileMD5(const string& folder, const string& fileName) {
    return found<&SharedFiles::GetHttpFileMD5>(folder, fileName);
}
static bool isFacebookInstalled() { return ShareInfo::IsPlatFormInstalled(ShareInfo::facebook); }
static bool isTwitterInstalled() { return ShareInfo::IsPlatFormInstalled(ShareInfo::twitter); }
static bool canOpenUrl(const string&) { return true; }

// ---- troubles of the network, as the scripts' own downloads meet them ----

static void vlGameDownServerList(const string& startType, bool result, const string& httpCode, const string& error,
                                 const string& url, const string& speed, const string& time, const string& size) {
    Metrix::vlGameDownServerList(startType, result, url, {httpCode, error, speed, time, size});
}
static void vlGameDownPatchList(const string& startType, bool result, const string& httpCode, const string& url,
                                const string& error, const string& speed, const string& time, const string& size) {
    Metrix::vlGameDownPatchList(startType, result, url, {httpCode, error, speed, time, size});
}
static void vlGamePatchCheckResult(const string& startType, bool result, const string& httpCode, const string& checked,
                                   const string& error, const string& version, const string& id, const string& files,
                                   const string& size, const string& time, const string& isNew) {
    Metrix::vlGamePatchCheckResult(startType, result,
                                   {httpCode, error, "", time, size, version, id, files, checked, isNew});
}
static void vlGameDownPatch(const string& startType, bool result, const string& httpCode, const string& url,
                            const string& version, const string& id, const string& error, const string& files,
                            const string& size, const string& time, const string& speed) {
    Metrix::vlGameDownPatch(startType, result, url, {httpCode, error, speed, time, size, version, id, files});
}

static bool iOSDevices() { return false; }

// ---- values ----

template <auto member> static string fact() { return SdkManager::data.*member; }
template <const char* const& text> static string constant() { return text; }
static void startSdk() { if (!SdkManager::Inited()) SdkManager::Init(sdkOfThisDevice()); }
/// The events are functions of a table, and lobbies also find it here.
static void giveLogger(ScriptCall& call) {
    call.give(serviceField<ScriptTable>("_G", "ClientLogger").value_or(ScriptTable()));
}

static void offerSdk() {
    offerFunctions(
        "SdkManager",
        {EACH(OFFER, SdkManager, AppIsInland, Inited, InitGasUrl, getAppChannel, extendFunc, extendFuncOpenGMPage,
              OnSdkMsgCallback, setPropStr, getPropStr, setPropInt, getPropInt, hasFeature, vlSetFloatBtnVisible,
              vlSetLanguage, getTimeZone, SystemLanguage2CountryCode, SystemLanguage2CountryCodeWithoutLang,
              SystemLanguage2CountryCallingCode)
             EACH(OFFER, SharedFiles, getSharePath, deleteShareFile, createShareFolder, deleteShareFolder,
                  deleteHttpFolder, ReadHttpFileAllText, WriteHttpFileAllText, SaveImageToPhotosAlbum,
                  SaveVideoToPhotosAlbum)
                 EACH(OFFER_FREE, , Exit, OnLoginGameServerSuccess, ShowCompactView, vlCheckOrder, joinQQGroup,
                      openWebView, KTRV, platformCanSwitchAccount, getRealNameVerifiedStatus, getSdkLoginType,
                      GetAuthType, SetFloatBtnVisible, querySkuDetails, iOSDevices, callVlIsDarenUpdated,
                      vlGetAnnouncementInfo, vlOpenMurmur, vlSwitchAccount, GuestBind, uploadUserCreateInfo)
                     EACH(OFFER_FREE, , setDetectServerInfo, initQuillet, GetCountry,
                          GetLanguage, getDiskFreeSpace, isDiskEnough, memoryInUse, getMemoryLeftMB, checkFileExists,
                          getResRoot01, getKeyBoardHeight, checkPermission, checkAndRequestPermission,
                          openPermissionManager, zvEnabledRecordAudio, requestProductsHuaweiOversea)
                         method<&GetHttpFileMD5>("GetHttpFileMD5"), method<&GetHttpFileMD5>("GetHttpFileMD52"),
         method<&startSdk>("Init"), method<&memoryInUse>("getMemoryInUse"), method<&onService<&ISdkBase::Login>>("Login"),
         method<&onService<&ISdkBase::Logout>>("Logout"), method<&onService<&ISdkBase::HasLogin>>("HasLogin"),
         method<&onService<&ISdkBase::GetSdkLoginData>>("GetSdkLoginData"),
         method<&onService<&ISdkBase::OpenSDKManager>>("OpenSDKManager"),
         method<&onService<&ISdkBase::getVersion>>("getVersion"), method<&isChannel<ConstProp::APP_CHANNEL_XIAOMI>>("appChannel_Xiaommi"),
         method<&isChannel<ConstProp::APP_CHANNEL_360>>("appChannel_360"), method<&isChannel<ConstProp::APP_CHANNEL_BAIDU>>("appChannel_Baidu"),
         method<&isChannel<ConstProp::APP_CHANNEL_Kestrum>>("appChannel_Kestrum"), method<&ResManger::videoName2Url>("videoName2Url"),
         method<&PushManager::GetDeviceId>("getPushDeviceId"), method<&AppsFlyer::trackEvent>("appsflyerTrackEvent"),
         method<&Quillet::setHotfixVer>("setHotfixVer"), method<&FaultTrap::setVersion>("setQuilletVersion")},
        {property<&fact<&SdkData::jf_game_id>>("JF_GAMEID"), property<&fact<&SdkData::xm_game_id>>("GAMEID"),
         property<&fact<&SdkData::url_overtime>>("url_overtime"), property<&fact<&SdkData::compact_url>>("url_compact"),
         property<&fact<&SdkData::clientlog>>("url_clientlog"), property<&fact<&SdkData::pay_log>>("url_pay_log"),
         property<&fact<&SdkData::open_log>>("url_open_log"), property<&fact<&SdkData::ktrv>>("url_ktrv"),
         property<&fact<&SdkData::log_key>>("jf_log_key"), classField<&selectedServerName>("selectedServerName"),
         ScriptProperty{"logger", giveLogger, nullptr}});
    offerFunctions(
        "VlParvex.ShareInfo",
        {EACH(OFFER, ShareInfo, vlShare, PrepareVideoAudio, vlHasPlatform, IsPlatFormInstalled)
             EACH(OFFER_FREE, , PrepareTextureToShare, PrepareVideoToShare, isFacebookInstalled, isTwitterInstalled, canOpenUrl)});
}

// ---- events ----

using Log = ClientLogger::Log;
static ClientLogger& logger() { return ClientLogger::Singleton(); }
template <auto member, class = decltype(member)> struct OfLogger;
template <auto member, class Result, class... Arguments> struct OfLogger<member, Result (ClientLogger::*)(Arguments...)> {
    static Result call(Arguments... arguments) { return (logger().*member)(arguments...); }
};
template <auto member, class Result, class... Arguments> struct OfLogger<member, Result (ClientLogger::*)(Arguments...) const> {
    static Result call(Arguments... arguments) { return (logger().*member)(arguments...); }
};
#define OFFER_LOGGER(_, name) method<&OfLogger<&ClientLogger::name>::call>(#name),

/// Scripts put an event together piece by piece, so these two change the one that they are given.
static void setName(ScriptCall& call) {
    Log& message = call.self<Log>();
    if (const string name = call.take<string>(); !name.empty()) message.name = name;
}
static void addUnit(ScriptCall& call) {
    Log& message = call.self<Log>();
    const string key = call.take<string>();
    if (!key.empty()) ClientLogger::AddC2SClientLogUnit(message, key, call.take<string>());
}
static void sendMsg(ScriptCall& call) { logger().sendMsg(call.self<Log>()); }

void offerServicesToScripts() {
    offerSdk();
    offerRecord<Log>();
    offerFunctions("ClientLogger", {
        {"SetC2SClientLogName", setName}, {"AddC2SClientLogUnit", addUnit}, {"sendMsg", sendMsg},
        EACH(OFFER_LOGGER, , getCommonMsg_1, getCommonMsg_2, sendChatLog, sendTutorialLog2, sendMatchNewbieLog, sendUserCertification,
            sendOrderCheckLog, sendArriveGameMainLog, sendUILoginReachLog, send2DiagnosticCenter)
        }, {EACH(OFFER_FACT, ClientLogger, os_name, os_ver, udid, imei, mac_addr, local_ipAddress, location, root_info, emulator_info,
                 deviceModel, network, account_id, old_account_id, nation, country_code, lang, aid)});
    offerFunctions("Metrix", {EACH(OFFER, Metrix, vlParvexsdkInit, vlParvexsdkSignIn, vlParvexsdkPay, vlGameDownPatchBegin, vlGameLoginFail,
        vlGameLoginSuccess, vlGameOffline, vlGameDelay, vlGameLostPackets, vlGameNormal, vlSetServerIpAndPort)
        EACH(OFFER_FREE, , vlGameDownServerList, vlGameDownPatchList, vlGamePatchCheckResult, vlGameDownPatch)},
        {EACH(OFFER_CONSTANT, Metrix, StartType_DownloadPatch, StartType_ConnectServer, StartType_Offline, StartType_DownloadPatchList,
              StartType_DownloadServerList, StartType_InGame, StartType_SdkNetworkInit, StartType_SdkLogin, StartType_SdkPay)});
    offerFunctions("Valtori.Lumeno", {EACH(OFFER, Lumeno, setUserInfo, setSceneAndStageId, Prepare, AddInfo, UploadInfo)});
}
