#pragma once
// A match against another player: a server joins both inputs to frames and sends them to both devices, so that they play
// the same match.
//
//     KInit   KAllPlayerInRoom   both are ready -> KInLoad   both have loaded -> KInBattle   the match is over -> KEndBattle
//
// A link that breaks is made anew, and the server sends every frame since the last one that came. Main thread only.
#include <deque>
#include <optional>

#include "core/property.h"
#include "football/frame.h"
#include "football/lobby_news.h"
#include "football/match_info.h"
#include "net/protocol/room_messages.h"
#include "net/services/battle_rules.h"
#include "net/transport/room_link.h"

/// Hands on each frame once and in its turn, whichever way it came.
class FrameOrder {
  public:
    std::function<void(const FrameInfo&)> callback;    ///< nothing is handed on before there is one
    int next = 0;                                      ///< the number of the frame that is expected
    /// False when so many have come early that one must be lost.
    bool take(const FrameInfo& frame);
    void forgetEarly() { early.clear(); }

  private:
    static constexpr size_t tooMany = 101;
    std::deque<FrameInfo> early;
};

enum class BattlePlayerState { KInit = 0, kEnterRoom = 1, KReadyToLoad = 2, kInload = 3, kInBattle = 5, KEndBattle = 7 };

struct BattleTeamData {
    int64_t playerId = 0;
    XProperty<BattlePlayerState> state{BattlePlayerState::KInit};
    XProperty<int> loadProgress{0};                    ///< 0 to 100
    std::map<int, ClothInfo> clothes;                  ///< 1, 3 and 5 are for the field, each followed by its goalkeeper's
    XProperty<int> clothId{0};                         ///< the one for the field that is worn
    XProperty<ClothInfo> cloth;
    void setClothId(int id);                           ///< 0, or a kit that it does not have, changes nothing
    void dress(TeamInfo& team) const;                  ///< for the match
};

class BattleRoomData : public BattleRules {
  public:
    int64_t roomId = 1;
    std::string ip;
    int port = 0;
    bool selfHolding = true;                           ///< the own side is the home side, which is team A
    BattleTeamData ownTeam, oppTeam;
    MatchInfo info;                                    ///< the match that is to be played
    TeamInfo& ownInfo() { return *info.GetTeamInfo(selfHolding ? TeamCamp::A : TeamCamp::B); }
    TeamInfo& oppInfo() { return *info.GetTeamInfo(selfHolding ? TeamCamp::B : TeamCamp::A); }
    XProperty<msg_struct::RoomStateE> state{msg_struct::RoomStateE::KInit};
    FrameOrder frames;
    bool canUseUdp = false;
    bool isOppAdmited = false;                         ///< somebody had given up before the match stood
    std::vector<int> snapHashs;                        ///< check values of the match so far
    BattleRewardData4Lua rewards;                      ///< for the end of the match
};

/// One device's part in it.
class BattleService {
  public:
    /// What it wants of the game. Each may be missing.
    struct Game {
        std::function<void()> load;                    ///< both are ready: the match is loaded
        std::function<float()> loaded;                 ///< how far that is: 0 to 1
        std::function<void()> fight;                   ///< both have loaded
        std::function<void(msg_struct::Rs2CNotice_EndBattle::Reason, bool byOther)> end;       ///< the server ends it
        std::function<void(int code)> refused;         ///< there is no such room any more
        std::function<void()> lost;                    ///< a second attempt has failed too: ask the player
        std::function<void(const msg_struct::Rs2CNotice_Chat&)> chat;
        std::function<void()> leaveToComputer;         ///< the other device has gone astray: the computer plays on for it
    } game;
    BattleService() = default;
    ~BattleService() = default;
    BattleService(const BattleService&) = delete;
    static BattleService& Singleton();

    std::unique_ptr<BattleRoomData> room;
    XProperty<int> pingDelay{33};                      ///< milliseconds, one way

    void connectBattleServer();
    void reconnectBattle();
    /// The link is dead: a match that goes on gets a new one.
    void onTcpDisconnected();
    void close() { conn = nullptr; }
    void release();
    bool isConnected() const { return conn != nullptr; }
    /// For a match on this device. The opponent is ready.
    void enterLocalRoom(std::unique_ptr<BattleRoomData> local);

    void C2RsUniformsInfomation(int clothId);
    // Against the computer there is nobody to wait for.
    void C2RsReadyToLoad();
    void C2RsLoadProcess(int loadProgress);            ///< at 100 the own device is ready
    void c2RsChat(int chatId);
    void C2RsAdmitDefeat();
    void C2RsEndBattle(const msg_struct::PlayerBattleResults& results);
    void C2RsClientInput(uint32_t operation, const std::shared_ptr<ICommand>& command);
    void c2sVerifyHash(int index, int hash);
    /// Once a picture: takes what has come by the fast way, and asks now and then how far the server is.
    void update();

  private:
    void listen(TUdpConnection& link);
    void onTcpConnected(bool success);
    void entered(const msg_struct::Rs2CEnterRoom& answer);
    void entered(const msg_struct::Rs2CReenterRoom& answer);
    void changeRoomState(msg_struct::RoomStateE state);
    void onRoomState(msg_struct::RoomStateE state);
    void takeFrame(TcpConnection::Body body);
    void take(const FrameInfo& frame);
    void ping();
    void pong(const msg_struct::Rs2CPing& answer, int& waiting);
    template <class M> void say(const M& message);

    std::unique_ptr<TUdpConnection> conn;
    bool isReconnect = false, reconnecting = false;
    bool isLoaded = false, serverIsReady = false;      // the battle begins when both are
    double lastPingTime = -1;
    int tcpPingCount = 0, udpPingCount = 0;            // without an answer
};
