#pragma once
// What the makers' service for accounts and payments understands beyond the game's own needs: its methods for friends,
// rankings and payments, their records, and the words for its facts and answers.
#include "platform/phone.h"
#include "platform/services/parvex.h"

struct ConstProp {
#define WORD(_, name) static constexpr const char* name = #name;
    // Facts of the player and of the game, for `setPropStr` and `getPropStr`; features, for `hasFeature`.
    EACH(WORD, , SDK_NAME, CPID, MERUHANT_ID, APP_URL_SCHEME, APP_NAME, APPID, APP_KEY, APP_SECRET, SERVER_ID, SCR_ORIENTATION,
         PAY_CB_URL, PAY_CB_URL_DEBUG, SDK_UPDATE_CHECK_STRICT, APP_CHANNEL, LOGIN_STAT, LOGIN_TYPE, DEVICE_ID, USR_NAME, SESSION,
         GAME_UID, GAME_NAME, MODE_HAS_GUEST, MODE_USE_IAP, GAME_ENGINE, ENABLE_EXLOGIN_GUEST, ENABLE_EXLOGIN_WEIBO, USERINFO_UID,
         USERINFO_AID, USERINFO_NAME, USERINFO_GRADE, USERINFO_HOSTID, USERINFO_HOSTNAME, USERINFO_ROLE_TYPE_ID,
         USERINFO_ROLE_TYPE_NAME, USERINFO_MENPAI_ID, USERINFO_MENPAI_NAME, USERINFO_CAPABILITY, USERINFO_REGION_ID,
         USERINFO_REGION_NAME, USERINFO_BALANCE, USERINFO_VIP, USERINFO_ORG, USERINFO_DATATYPE, IS_ANTI_ADDICTION, FORUM_URL,
         FORUM_TITLE, ORIGIN_GUEST_UID, JF_GAMEID, JF_OPEN_LOG_URL, JF_PAY_LOG_URL, JF_LOG_KEY, JF_CLIENT_LOG_URL, SAUTH_JSON,
         PARVEX_JF_PTK3, PARVEX_JF_PTK3_URL, PARVEX_LOGIN_JSON, FLOAT_BTN_POS, QUERY_RANK_LIMIT, PAYTYPE, PAYCODE,
         GAME_INNER_SWITCH_USER, CPCODE, CREATE_ROLE, USERINFO_STAGE, USERINFO_STAGE_CREATE_ROLE, USERINFO_STAGE_ENTER_SERVER,
         USERINFO_STAGE_LEVEL_UP, USERINFO_STAGE_PAY, USERINFO_STAGE_PAY_SUCESS, USERINFO_STAGE_LEAVE_SERVER,
         USERINFO_STAGE_ENTER_MAIN, USERINFO_STAGE_CHOOSE_SERVER, USERINFO_ROLE_CTIME, REAL_NAME_VERIFIED, GAME_REGION,
         PARVEX_KTRV_URL, PARVEX_LBS_URL, LANGUAGE_CODE, COUNTRY_CODE, SPLASH_PNG_SCALE_TYPE, SPLASH, EB)
#undef WORD
    static constexpr const char *UID = "UIN", *FULL_UID = "FULL_UIN", *MODE_HAS_LOGOUT = "FEATURE_HAS_LOGOUT",
                                *MODE_HAS_MANAGER = "FEATURE_HAS_MANAGER", *MODE_HAS_PAUSE_VIEW = "FEATURE_HAS_PAUSE_VIEW",
                                *MODE_NEED_UNITED_LOGIN = "FEATURE_NEED_UNITED_LOGIN", *MODE_EXIT_VIEW = "FEATURE_EXIT_VIEW",
                                *VL_COMPACT_URL = "COMPACT_URL", *CURRENCY = "currency", *RATE = "rate", *APP_DATA = "app_data",
                                *SPLASH_COLOR = "splash_color";
    static constexpr const char *S_NOT_LOGIN_SESSION = "not_login", *INVALID_DEVICE_ID = "unknown_device", *INVALID_UID = "",
                                *PSEUDO_UID = "0", *SDK_VALTORI = "valtori", *SDK_SORVIN = "sorvin", *GAME_REGION_CN = "CN",
                                *GAME_REGION_AS = "AS", *GAME_REGION_US = "US", *GAME_REGION_SA = "SA", *GAME_REGION_JP = "JP";
    static constexpr float C_MAX_PRICE = 10000;

    // The shops, as `getAppChannel` names them.
    static constexpr const char *APP_CHANNEL_360 = "360_assistant", *APP_CHANNEL_XIAOMI = "xiaomi_app", *APP_CHANNEL_UC = "uc_platform",
                                *APP_CHANNEL_OPPO = "oppo", *APP_CHANNEL_VIVO = "nearme_vivo", *APP_CHANNEL_HUAWEI = "huawei",
                                *APP_CHANNEL_BAIDU = "baidu", *APP_CHANNEL_FLYME = "flyme", *APP_CHANNEL_LENOVO = "lenovo_open",
                                *APP_CHANNEL_JINLI = "", *APP_CHANNEL_Kestrum = "Kestrumcom", *APP_CHANNEL_DANGLE = "dangle";

    // Kinds of answers.
#define ANSWER(_, name) static constexpr const char* CALLBACKTYPE_##name = #name;
    EACH(ANSWER, , OnFinishInit, OnLoginDone, OnLeaveSdk, OnOrderCheck, OnContinue, OnExitView, OnQueryFriendList,
         OnQueryAvailablesInvitees, OnQueryMyAccount, OnApplyFriend, OnIsDarenUpdated, OnQueryRank, OnShare, OnReceivedNotification,
         OnExtendFuncCall, OnProtocolFinish, OnWebViewNativeCall, OnRequestPermissionsResult, OnWifiStateChangedCallback)
#undef ANSWER
    static constexpr const char *CALLBACKTYPE_OnLogoutDone = "onLogoutDone", *CALLBACKTYPE_OnQuerySkuDetails = "OnQuerySkuDetailsCallback",
                                *CALLBACKTYPE_OnGetNewDevId = "OnGetNewDevIdCallback";

    enum Orientation { E_SO_PORTRAIT = 1, E_SO_LANDSCAPE = 2, E_SO_AUTO = 4 };
    enum LoginState { E_LS_NOT_LOGIN, E_LS_LOGIN_OK };
    enum Engine { ENGINE_COCOS, ENGINE_QMOTOR3D, ENGINE_BRIX };
    enum ButtonPlace {
        FLOAT_BTN_POS_LEFT_TOP = 1, FLOAT_BTN_POS_LEFT_CENTER, FLOAT_BTN_POS_LEFT_BOTTOM, FLOAT_BTN_POS_RIGHT_TOP,
        FLOAT_BTN_POS_RIGHT_CENTER, FLOAT_BTN_POS_RIGHT_BOTTOM, FLOAT_BTN_POS_CENTER_TOP, FLOAT_BTN_POS_CENTER_BOTTOM
    };
    enum LoginKind { AUTH_UNLOGIN, AUTH_NATIVE, AUTH_GUEST, AUTH_WEIBO };      ///< what `getAuthType` answers
    enum OrderCheck { S_PREPARING, S_SDK_CHECKING, S_SDK_CHECK_OK, S_SDK_CHECK_ERR, S_GS_CHECKING, S_GS_CHECK_OK, S_GS_CHECK_ERR };
    enum Splash { NOT_HAS_SPLASH = 0, HAS_SPLASH = 1, SPLASH_PNG_CENTER_CROP = 1 };
};

struct QueryRankInfo {
    static constexpr const char *QUERY_RANK_TYPE_SCORE = "QUERY_RANK_TYPE_SCORE", *QUERY_RANK_TYPE_GRADE = "QUERY_RANK_TYPE_GRADE",
                                *QUERY_RANK_SCOPE_ALL = "QUERY_RANK_SCOPE_ALL", *QUERY_RANK_SCOPE_FRIEND = "QUERY_RANK_SCOPE_FRIEND",
                                *QUERY_RANK_TYPE = "queryRankType", *QUERY_RANK_Scope = "queryRankScope";
    std::string queryRankType, queryRankScope;
    FIELDS(QueryRankInfo, queryRankType, queryRankScope)
};
struct AccountInfo {
    std::string accountId, idType, nickname, icon;
    bool inGame = false;
    double rankScore = 0;
    int64_t rank = 0;
    std::string remark;
    FIELDS(AccountInfo, accountId, idType, nickname, icon, inGame, rankScore, rank, remark)
};
struct Payment {
    bool success = false;
    std::string order_id, error_msg;
    FIELDS(Payment, success, order_id, error_msg)
};

/// Answers to the first ones come later, as a message of the kind that `ConstProp` names.
struct SdkQm3 {
    using Text = const std::string&;
#define TELL(_, name) static void name() { phone::call(phone::sdk, #name); }
    EACH(TELL, , vlOpenPauseView, resetCommonProp, vlDoSdkRealNameRegister, vlQueryFriendList, vlQueryAvailablesInvitees, vlQueryMyAccount,
         vlShowDaren, handleOnPause)
#undef TELL
#define TELL_TEXT(_, name) static void name(Text text) { phone::call(phone::sdk, #name, {text}); }
    EACH(TELL_TEXT, , vlAntiAddiction, vlApplyFriend, vlShowWeb, vlCollectEvent)
#undef TELL_TEXT
    static void setDebugMode(bool isOn) { phone::call(phone::sdk, "setDebugMode", {isOn}); }
    static void vlUpdateRank(Text rankType, double score) { phone::call(phone::sdk, "vlUpdateRank", {rankType, score}); }
    static void vlQueryRank(const QueryRankInfo& wanted) { phone::call(phone::sdkClass, "vlQueryRank", {XJsonUtility::ToJson(wanted)}); }
    static void vlConsume(const VlOrderInfo& order) { phone::call(phone::sdkClass, "vlConsume", {XJsonUtility::ToJson(order)}); }

    static std::string getUserInfo(Text fact) { return phone::ask<std::string>(phone::sdk, "getUserInfo", {fact}); }
    static std::string getPayChannel() { return phone::ask<std::string>(phone::sdk, "getPayChannel", {}); }
    static std::string getPayChannelByPid(Text pid) { return phone::ask<std::string>(phone::sdk, "getPayChannelByPid", {pid}); }
    static std::string getChannelByImsi() { return phone::ask<std::string>(phone::sdk, "getChannelByImsi", {}); }
    static std::string getMacAddress() { return phone::ask<std::string>(phone::sdkUtils, "getMacAddress", {phone::Activity()}); }
};
