#pragma once
// What the makers of the game learn of its use. Three hear of it: the game server, to which events go as messages with
// names and values; their own reporting service, by way of the phone; and, in the domestic edition, a center that watches
// over the steps of start and login. Whom it cannot reach hears nothing, and nothing is sent later.
#include "core/singleton.h"
#include "net/protocol/service_messages.h"

struct Json;

/// An event as {"name":"Chat","content":"..."}. Of two values with the same key, the later one counts.
struct CustomExtesion { static std::string toJson(const msg_struct::C2SClientLog& message); };

class ClientLogger : public SingletonTemplate<ClientLogger> {
  public:
    using Log = msg_struct::C2SClientLog;
    using Units = std::initializer_list<std::pair<const char*, std::string>>;

    // ---- the device ----

    bool isDeviceRooted = false, isEmulator = false;   ///< told only: the game is the same there
    std::string locationStr = R"({"longitude":"0", "latitude":"0"})";
    static std::string os_name(), os_ver(), udid(), imei(), deviceModel();
    static std::string mac_addr(), local_ipAddress();  ///< no phone tells them any more
    static std::string location(), root_info(), emulator_info();
    static std::string lang();                         ///< in which the user plays
    static int aid();                                  ///< of his account
    static std::string network();                      ///< "wifi", "nonetwork", or what the carrier has
    static std::string account_id(), old_account_id(); ///< the second for guests
    static std::string nation(), country_code();

    // ---- events for the game server ----

    Log getCommonMsg_1() const;                    ///< the device
    Log getCommonMsg_2() const;                    ///< and the player, where the settings want him in each event
    static void AddC2SClientLogUnit(Log& message, const std::string& key, const std::string& value);
    void sendMsg(const Log& message) const;
    void sendChatLog(const std::string& content, const std::string& shield, const std::string& channel, const std::string& roleID) const;
    void sendTutorialLog2(const std::string& tutorialId, const std::string& tutorialName, const std::string& details,
                          const std::string& startTime, int startLevel, int endLevel, int time, const std::string& stepType) const;
    void sendMatchNewbieLog(int id, const std::string& name, const std::string& complete) const;
    void sendUserCertification() const;
    void sendOrderCheckLog(const std::string& pid, const std::string& orderId, int orderStatus, const std::string& orderErrReason,
                           const std::string& orderChannel, const std::string& orderCurrency) const;
    void sendFrameLockStepLog(int64_t roomId, const std::vector<int>& counts) const;
    void loggedIn();
    void sendArriveGameMainLog();                      ///< once after each login

    // ---- records for the reporting service ----

    void KTRV(Json record) const;
    void sendActiveLog() const;
    void sendUpdateLog(const std::string& oldVersion, const std::string& reached, int status, const std::string& updated, int64_t seconds) const;
    void sendUILoginReachLog() const;

    /// From any thread; `code` 0 is a success.
    void send2DiagnosticCenter(const std::string& type, const std::string& phase, int code = 0, const std::string& message = {},
                               int uid = 0, const std::string& tag3 = {});
    /// Short, without the server's name in an address, and without colons.
    static std::string cleanMessage(std::string message);

    // ---- how smooth a battle is ----

    void recordFps(float seconds);                     ///< each picture of a match that is played
    void recordUdpDelay(float milliseconds) { udp.add(milliseconds); }
    void recordTcpDelay(float milliseconds) { tcp.add(milliseconds); }
    /// At the end of a match in a room. Only a game that began with a login sends it; others keep their samples.
    void sendPingLog(const std::string& matchId, bool pve);

  private:
    void sendEvent(const char* name, Log common, Units units) const;

    struct Delays {
        struct Sample { float most = 0, least = 0, average = 0; };
        float most = 0, least = 0, sum = 0;            // since the last sample; 0 is no minimum
        int count = 0;
        std::vector<Sample> samples;
        void add(float delay);
        void sample();
        std::string text() const;
    } udp, tcp;
    std::vector<float> rates;
    float frameSeconds = 0;
    int frames = 0;
    bool needSendArriveGameMainLog = false;
    int64_t login2GameStartServerTime = 0;
};
