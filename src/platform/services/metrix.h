#pragma once
// Tells the phone's tool for network troubles how a step ended; the tool then looks for the cause by itself. Without such a
// tool nothing happens. Scripts send some of these reports: numbers of theirs arrive as texts.
#include <string>

struct Metrix {
    // With what a report begins its search.
    static constexpr const char *StartType_DownloadPatch = "2", *StartType_ConnectServer = "3", *StartType_Offline = "4",
                                *StartType_DownloadPatchList = "9", *StartType_DownloadServerList = "10", *StartType_InGame = "11",
                                *StartType_SdkNetworkInit = "12", *StartType_SdkLogin = "13", *StartType_SdkPay = "14";
    static inline std::string serverName, gid = "-";   ///< the chosen server and its group

    // The service for accounts and payments; only where the settings want it.
    static void vlParvexsdkInit(bool result);
    static void vlParvexsdkSignIn(bool result);
    static void vlParvexsdkPay(bool result);

    /// What is known of a download or a check. Each report takes what belongs to it.
    struct Facts {
        std::string http_code, error_log, dl_speed, time_cost, file_size, patch_version, download_id, file_num, patch_check_result,
            download_newpatch;
    };
    using Text = const std::string&;
    static void vlGameDownServerList(Text startType, bool result, Text serverListUrl, const Facts& facts);
    static void vlGameDownPatchList(Text startType, bool result, Text patchListUrl, const Facts& facts);
    static void vlGamePatchCheckResult(Text startType, bool result, const Facts& facts);
    static void vlGameDownPatch(Text startType, bool result, Text patchUrl, const Facts& facts);
    static void vlGameDownPatchBegin(Text downloadId, Text url, Text version, int64_t downloadSize);

    static void vlGameLoginFail(Text startType, Text errorLog, Text loginServerResult, Text gameServerResult);
    static void vlGameLoginSuccess(Text startType, int timeCost);
    static void vlGameOffline(Text startType);
    static void vlGameDelay(Text startType);
    static void vlGameLostPackets(Text startType);
    static void vlGameNormal(Text startType);
    /// The server that is being tried, for reports before the login.
    static void vlSetServerIpAndPort(Text ip, int port);
};
