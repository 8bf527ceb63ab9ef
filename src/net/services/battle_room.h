#pragma once
// A match against another player: a server joins both inputs to frames and sends them to both devices, so that they play
// the same match.
//
//     KInit   KAllPlayerInRoom   both are ready -> KInLoad   both have loaded -> KInBattle   the match is over -> KEndBattle
//
// A link that breaks is made anew, and the server sends every frame since the last one that came. What the player did
// meanwhile reaches it then. Main thread only.
#include <deque>
#include <optional>

#include "core/property.h"
#include "football/frame.h"
#include "football/lobby_news.h"
#include "football/match_info.h"
#include "net/protocol/room_messages.h"
#include "net/services/battle_rules.h"
#include "net/transport/room_link.h"

struct GameMatch;
struct RecordInfo;
namespace msg_struct { struct s2cCompleteGame; struct s2cGetPveVerifyFlag; struct S2CStageAchieve; }

/// Hands on each frame once and in its turn, whichever way it came.
class FrameOrder {
  public:
    std::function<void(const FrameInfo&)> callback;    ///< nothing is handed on before there is one
    std::function<void(const FrameInfo&)> before;      ///< hears of it first
    int next = 0;                                      ///< the number of the frame that is expected
    /// False when so many have come early that one must be lost.
    bool take(const FrameInfo& frame);
    void forgetEarly() { early.clear(); }

  private:
    static constexpr size_t tooMany = 101;
    std::deque<FrameInfo> early;
};

enum class BattlePlayerState { KInit = 0, kEnterRoom = 1, KReadyToLoad = 2, kInload = 3, kInBattle = 5, KEndBattle = 7 };

/// A side as the servers know it, beyond what a match needs.
struct BattleTeamFacts {
    int64_t playerId = 0;
    std::string sdk_accountId;
    int rankLevel = 0, rankStar = 0, eloScore = 0;
    int waitTime = 0;                                  ///< that it was looked for an opponent, in seconds
    int capacity = 0;                                  ///< how good its line-up is
    std::vector<ClothInfo> clothes;                    ///< three kits, each for the field and then for the goal
    common::lineupObj lineup;
    std::vector<msg_struct::footballer_in_lineup> footballers;     ///< the eleven, then the bench
};
struct BattleTeamData : BattleTeamFacts {
    XProperty<BattlePlayerState> state{BattlePlayerState::KInit};
    XProperty<int> loadProgress{0};                    ///< 0 to 100
    XProperty<int> clothId{0};                         ///< 1, 3 or 5: its goalkeeper has the next one
};

/// What the game server was asked, and has not answered yet. `Cancel`: the player has left, and no answer is wanted.
enum class WaitResponseReq { None = 0, Cancel = 1, VerifyFlag = 2, Rewards = 3 };

/// A match that the lobby has started, on this device or in a room of a server.
class BattleRoomData : public BattleRules {
  public:
    int64_t roomId = 1;
    int cupId = 0;
    int battle_type = 0;                               ///< the lobby's own number for it
    MatchInfo info;
    std::string ip;
    int port = 0;
    bool selfHolding = true;                           ///< the own side is the home side, which is team A
    BattleTeamData ownTeam, oppTeam;
    XProperty<msg_struct::RoomStateE> state{msg_struct::RoomStateE::KInit};
    FrameOrder frames;
    uint32_t word = 0;                                 ///< of input: what the player wants now
    std::vector<std::shared_ptr<ICommand>> unanswered; ///< his commands that no frame has brought back yet
    XProperty<bool> reOpenChantView{false};            ///< the chat is another one than before the substitution board
    bool admitsDefeat = false;                         ///< the room hears it again after a break, until it ends the match
    bool canUseUdp = false;
    bool isOpponentLeaveRoom = false;                  ///< before the match began: who has loaded it hears so
    /// Why the server has ended the match, until that stands and can hear it.
    std::optional<msg_struct::Rs2CNotice_EndBattle::Reason> ended;
    std::vector<int> snapHashs;                        ///< check values of the match so far
    WaitResponseReq waitResponseReq = WaitResponseReq::None;

    /// Puts both sides into the kits that they have chosen. Guests who look like their hosts get another one.
    void chooseKits();
    BattleRewardData4Lua rewards;                      ///< for the end of the match
    std::function<void()> answered;                    ///< all of them are there, or there are none
};

/// One device's part in it.
class BattleService {
  public:
    /// What it wants of the game. Each may be missing.
    struct Game {
        std::function<void()> meet;                    ///< both are in the room, and choose their kits
        std::function<void()> load;                    ///< both are ready: the match is loaded
        std::function<float()> loaded;                 ///< how far that is: 0 to 1
        std::function<void()> fight;                   ///< both have loaded
        std::function<void(msg_struct::Rs2CNotice_EndBattle::Reason, bool byOther)> end;       ///< the server ends it
        std::function<void(int code)> refused;         ///< there is no such room any more; 0: it has ended before its match
        std::function<void()> lost;                    ///< a second attempt has failed too: ask the player
        std::function<void(const msg_struct::Rs2CNotice_Chat&)> chat;
        std::function<void()> leaveToComputer;         ///< the other device has gone astray: the computer plays on for it
    } game;
    BattleService() = default;
    ~BattleService() = default;
    BattleService(const BattleService&) = delete;
    static BattleService& Singleton();
    /// The server's time, in milliseconds since 1970, as a date of this device.
    static std::string getDateTime(int64_t serverTime);

    std::shared_ptr<BattleRoomData> room;              ///< one that waits for its rewards outlives the stay there
    XProperty<int> pingDelay{33};                      ///< milliseconds, one way
    GameType lastGameType = GameType::None;            ///< of the room that was left last; the lobby opens with it

    void connectBattleServer();
    void reconnectBattle();
    /// The link is dead: a match that goes on gets a new one.
    void onTcpDisconnected();
    void close();
    void release();
    bool isConnected() const { return conn != nullptr; }
    /// One that only waits for the game server's answer is over.
    bool isInBattle() const { return room && room->waitResponseReq == WaitResponseReq::None; }

    void C2RsUniformsInfomation(int clothId);
    void C2RsReadyToLoad();
    void C2RsLoadProcess(int loadProgress);            ///< at 100 the own device is ready
    void c2RsChat(int chatId);
    void C2RsAdmitDefeat();
    void judgeAdmit();                                 ///< tells the match that the server has ended it
    /// The match is over. Against another player its server says when the room is, too.
    void C2RsEndBattle();
    void C2RsTemporaryBattle(int frame, int scoreA, int scoreB);       ///< after each goal
    /// Rooms in which the makers try a team, in the binary form of the game. Only they ask for them.
    void GMReplyCreateSoloRoomReq(std::vector<uint8_t> teamInfo);
    void GMReplyEnterSoloRoomReq(int64_t roomId, std::vector<uint8_t> teamInfo);
    void C2RsClientInput(uint32_t operation, const std::shared_ptr<ICommand>& command);
    void c2sVerifyHash(int index, int hash);
    /// Once a picture: takes what has come by the fast way, and asks now and then how far the server is.
    void update();
    /// Each picture. The makers learn how evenly frames come; a finished room, from which no more come, then leaves the match to itself.
    void countWaiting(int frames);
    void changeRoomState(msg_struct::RoomStateE state);

    // ---- what the game server hears of the match, and gives for it. Only after a start with a login ----

    /// What is played in the room; the game says so for as long as it stands.
    struct Played { const GameMatch* match = nullptr; const RecordInfo* record = nullptr; } played;
    /// The match is over, as far as the lobby is concerned: its rewards come into `room`.
    void reqCloseBattle();
    /// The player goes. The room's server may still wait for the other device: that keeps nobody from his rewards.
    void leaveMatch();
    /// After a login: asks again what the server has not answered. False when the present room waits neither for that nor for its last frames.
    bool onMainTcpReconnect();
    bool isFinished(int64_t roomId) const;             ///< the server may not know yet that its match is over
    bool hasComeBack() const { return isReconnect; }   ///< to a match that he had left
    XProperty<bool> needResetPause{false};             ///< a match that rests goes on: its rewards have come

    // Matches against the computer can go on after the line was cut. The server keeps where they stand.
    void C2SStartPVEGame();
    void C2SPVEBattleSnap(const RebattleInfo& point);
    void C2SAdvanceEndPVEGame();                       ///< the player leaves it for good
    void C2SCancelReBattle();                          ///< he does not want it back

  private:
    void listen(TUdpConnection& link);
    void onTcpConnected(bool success);
    void entered(const msg_struct::Rs2CEnterRoom& answer);
    void entered(const msg_struct::Rs2CReenterRoom& answer);
    void takePlaces(const msg_struct::Rs2CReenterRoom& answer);
    void onRoomState(msg_struct::RoomStateE state);
    void send(const FrameInput& input);
    void hear(const FrameInfo& frame);
    void takeFrame(TcpConnection::Body body);
    void take(const FrameInfo& frame);
    void tellResults();
    void ping();
    void showSilence();
    void pong(const msg_struct::Rs2CPing& answer, int& waiting);
    template <class M> void say(const M& message);
    bool isResumable() const { return room && room->needReEnterPVE(); }
    struct FinishedMatch;
    void describeEnd(FinishedMatch& end) const;
    void describeLeagueMatch(FinishedMatch& end) const;
    void describeStage(FinishedMatch& end) const;
    void askAboutFinished();
    void closeFinished();
    void take(const msg_struct::s2cGetPveVerifyFlag& answer);
    void take(const msg_struct::s2cCompleteGame& answer);
    void take(const msg_struct::S2CStageAchieve& answer);
    static void reward(BattleRoomData& its, const msg_struct::s2cCompleteGame& answer);
    void C2SAdvanceEndPVEGame(BattleRoomData& its);
    void C2SUploadBattleRecord() const;

    std::weak_ptr<BattleRoomData> registered;          // the match that the server was told of last
    std::deque<std::shared_ptr<FinishedMatch>> finished;           // of which it has still to hear the end
    std::unique_ptr<TUdpConnection> conn;
    bool isReconnect = false, reconnecting = false;
    bool repeatsCommands = false;                      // after the next frame
    double commandTime = 0;                            // when the last one was sent,
    bool isCommandFast = false;                        // and which way
    bool isLoaded = false, serverIsReady = false;      // the battle begins when both are
    bool isPlayedOut = false;                          // the room's server is to hear how the match ended,
    bool isRoomOver = false;                           // unless it has closed the room, and sent the last frames
    std::vector<int> waitingFrames;                    // how often so many waited; the last counts all above
    double lastPingTime = -1, attemptTime = 0;         // no ping while a link is made; when that began
    double frameTime = 0;                              // when the last frame came
    int tcpPingCount = 0, udpPingCount = 0;            // without an answer
};
