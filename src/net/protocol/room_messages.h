#pragma once
// Between the client and the server of a match room. The frames of the match and the input for them are no messages:
// they have forms of their own.
#include "net/protocol/result_records.h"

namespace msg_struct {

struct C2RsEnterRoom : Message {
    int64_t RoomId = 0, PlayerId = 0;
    MESSAGE(C2RsEnterRoom, RoomId, PlayerId)
};

/// A player as the room sees him.
struct RoomPlayerInfo : Message {
    int64_t playerId = 0;
    bool isExit = false;                               ///< he is gone
    bool isReady = false;
    int clothId = 0;
    int loadProcess = 0;                               ///< 0 to 100
    MESSAGE_PART(RoomPlayerInfo, playerId, isExit, isReady, clothId, loadProcess)
};

/// One side of the room.
struct RoomTeamInfo : Message {
    std::vector<RoomPlayerInfo> players;
    bool isAdmit = false;
    bool isDisconnTimeout = false;                     ///< away for too long
    MESSAGE_PART(RoomTeamInfo, players, isAdmit, isDisconnTimeout)
};

ENUM(RoomResultCodeE,
    KSuccess = 0, KNone = 2300002, KRoomNotExist = 1300003, KInRoom = 2300004, KPlayerNotFound = 2300005,
    KDestroyRoomSomeoneNotInRoomInInit = 1300006, KDestroyRoomSomeoneExitTooLong = 2300007,
    KDestroyRoomEndBattle = 2300008, KIntervalVerifyError = 2300009, KCallRoomTimeout = 1300009)

struct Rs2CEnterRoom : Message {
    RoomResultCodeE Result{};
    uint32_t KcpConnID = 0;                            ///< names the session on the faster way, see `TUdpConnection`
    std::optional<RoomTeamInfo> home, away;
    MESSAGE(Rs2CEnterRoom, Result, KcpConnID, home, away)
};

struct C2RsActiveKcpSession : Message { MESSAGE(C2RsActiveKcpSession) };

struct RS2CActiveKcpSession : Message {
    RoomResultCodeE Result{};
    MESSAGE(RS2CActiveKcpSession, Result)
};

struct Rs2CNotice_EnterRoom : Message {
    std::optional<RoomPlayerInfo> player;
    MESSAGE(Rs2CNotice_EnterRoom, player)
};

/// A player changes his kit while he waits.
struct C2RsUniformsInfomation : Message {
    int ClothId = 0;
    MESSAGE(C2RsUniformsInfomation, ClothId)
};

struct C2RsReadyToLoad : Message { MESSAGE(C2RsReadyToLoad) };

struct RS2CNotice_UniformsInfomation : Message {
    std::optional<RoomPlayerInfo> player;
    MESSAGE(RS2CNotice_UniformsInfomation, player)
};

struct Rs2CNotice_ReadyToLoad : Message {
    int64_t playerId = 0;
    MESSAGE(Rs2CNotice_ReadyToLoad, playerId)
};

struct C2RsLoadProcess : Message {
    int Process = 0;
    MESSAGE(C2RsLoadProcess, Process)
};

struct C2RsReadyToBattle : Message { MESSAGE(C2RsReadyToBattle) };

struct Rs2CNotice_LoadProcess : Message {
    std::optional<RoomPlayerInfo> player;
    MESSAGE(Rs2CNotice_LoadProcess, player)
};

struct C2RsChat : Message {
    int chatId = 0;
    MESSAGE(C2RsChat, chatId)
};

struct C2RsAdmitDefeat : Message { MESSAGE(C2RsAdmitDefeat) };

struct C2RsEndBattle : Message {
    std::optional<PlayerBattleResults> battleResult;
    MESSAGE(C2RsEndBattle, battleResult)
};

struct Rs2CNotice_Chat : Message {
    int chatId = 0;
    int64_t playerID = 0;
    MESSAGE(Rs2CNotice_Chat, chatId, playerID)
};

struct Rs2CNotice_AdmitDefeat : Message {
    int64_t playerId = 0;
    MESSAGE(Rs2CNotice_AdmitDefeat, playerId)
};

struct Rs2CNotice_EndBattle : Message {
    ENUM_INSIDE(Reason,
        TeamHomeAdmit = 1, TeamAwayAdmit = 2, TeamHomeDisconnTimeout = 3, TeamAwayDisconnTimeout = 4,
        VerifyDataNotEqual = 5)

    Reason reason{};
    MESSAGE(Rs2CNotice_EndBattle, reason)
};

/// Both phones compute the same match: the server compares what they make of it.
struct C2RsCommitVeritySnapShoot : Message {
    int idx = 0;
    int hashCode = 0;                                  ///< of the whole match
    MESSAGE(C2RsCommitVeritySnapShoot, idx, hashCode)
};

/// The phones no longer agree. The computer plays on for the opponent.
struct Rs2CNotice_UnSync_Ai_Takeover : Message { MESSAGE(Rs2CNotice_UnSync_Ai_Takeover) };

struct Rs2CNotice_DestoryRoom : Message {
    RoomResultCodeE result{};
    MESSAGE(Rs2CNotice_DestoryRoom, result)
};

/// Back into a match that goes on.
struct C2RsReenterRoom : Message {
    int64_t RoomId = 0, PlayerId = 0;
    int frameNum = 0;                                  ///< the next one that the client needs
    MESSAGE(C2RsReenterRoom, RoomId, PlayerId, frameNum)
};

/// The room goes through these in turn.
ENUM(RoomStateE, KInit = 1, KAllPlayerInRoom = 2, KInLoad = 3, KInBattle = 4, KEndBattle = 5)

struct Rs2CReenterRoom : Message {
    RoomResultCodeE Result{};
    RoomStateE roomState{};
    std::optional<RoomTeamInfo> home, away;
    uint32_t kcpConv = 0;                              ///< as `KcpConnID`
    std::vector<uint8_t> historyFrame;                 ///< all frames since the one asked for, in their own form
    MESSAGE(Rs2CReenterRoom, Result, roomState, home, away, kcpConv, historyFrame)
};

/// The time comes back as it was sent.
struct C2RsPing : Message {
    int64_t ClientSendTime = 0;                        ///< milliseconds since the client's start
    MESSAGE(C2RsPing, ClientSendTime)
};

struct Rs2CPing : Message {
    int64_t ClientSendTime = 0;
    MESSAGE(Rs2CPing, ClientSendTime)
};

struct Rs2CNotice_RoomState : Message {
    RoomStateE state{};
    MESSAGE(Rs2CNotice_RoomState, state)
};

struct Rs2CNotice_ReenterRoom : Message {
    std::optional<RoomPlayerInfo> player;
    MESSAGE(Rs2CNotice_ReenterRoom, player)
};

struct Rs2CNotice_ExitRoom : Message {
    int64_t playerID = 0;
    MESSAGE(Rs2CNotice_ExitRoom, (playerID, .number = 2))
};

/// The result so far, after each goal.
struct C2RsTemporaryBattle : Message {
    int frameNo = 0;                                   ///< in which the goal fell
    std::optional<PlayerBattleResults> battleResults;
    MESSAGE(C2RsTemporaryBattle, frameNo, battleResults)
};

struct Rs2CTemporaryBattle : Message {
    RoomResultCodeE errCode{};
    MESSAGE(Rs2CTemporaryBattle, errCode)
};

/// For developers: a room where two of them can meet.
struct GMReplyCreateSoloRoomReq : Message {
    std::vector<uint8_t> teamInfo;                     ///< a `TeamInfo`, in the binary form of the game
    MESSAGE(GMReplyCreateSoloRoomReq, teamInfo)
};

struct GMReplyCreateSoloRoomRes : Message {
    int64_t roomID = 0;
    MESSAGE(GMReplyCreateSoloRoomRes, roomID)
};

struct GMReplyEnterSoloRoomReq : Message {
    int64_t roomID = 0;
    std::vector<uint8_t> teamInfo;
    MESSAGE(GMReplyEnterSoloRoomReq, roomID, teamInfo)
};

struct GMReplyNoticeSoloRoom : Message {
    int64_t playerID = 0, opPlayerID = 0;
    std::vector<uint8_t> opTeamInfo;
    MESSAGE(GMReplyNoticeSoloRoom, playerID, opPlayerID, opTeamInfo)
};

}  // namespace msg_struct
