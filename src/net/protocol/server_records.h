/*
 * Describes data that passes between processes as structs whose fields have default values.
 * MESSAGE_PART names the fields again for the protocol code, so a new field has to go into both
 * the declaration and that list. Rooms and players have 64-bit IDs, while accounts, gates and
 * clients have plain ints.
 */
#pragma once
// Messages and records without a number: the servers have most of them among themselves.
#include "net/protocol/mail_messages.h"
#include "net/protocol/player_records.h"
#include "net/protocol/result_records.h"

namespace msg_struct {

struct c2s_complete_trainning_game : Message {
    int gameResult = 0, difficulty = 0;
    std::optional<PlayerBattleResults> battleResults;
    // difficulty stands second in the list but carries number 3, so the number has to be written
    // out, and both ends must agree on it.
    MESSAGE_PART(c2s_complete_trainning_game, gameResult, (difficulty, .number = 3), battleResults)
};

// The values start at 1, so an int left at 0 stands for none of the three results.
ENUM(GameResultId, win = 1, lose = 2, draw = 3)

ENUM(GameBattleType,
    GameMatch = 1, GameRank = 2, GameSolo = 3, GameChallenge = 4, GameStoryStage = 5, GameLocalLeague = 6)

ENUM(RoomType, Two = 1, Four = 2, TestTwo = -1)
ENUM(CoachIndex, NORMAL = 0, COACHRANK = 1)

struct C2sMatchTest : Message {
    int AccountID = 0;
    MESSAGE_PART(C2sMatchTest, AccountID)
};

struct S2cMatchTest : Message {
    int64_t RoomId = 0;
    int OppsiteAccountId = 0, KickOffAccountId = 0;
    MESSAGE_PART(S2cMatchTest, RoomId, OppsiteAccountId, KickOffAccountId)
};

struct MatchConntest : Message {
    std::string text;
    MESSAGE_PART(MatchConntest, text)
};

/// How often somebody was in a cell of the pitch.
struct thermodynamicData : Message {
    int posId = 0, count = 0;
    MESSAGE_PART(thermodynamicData, posId, count)
};

struct PlayerThermodynamicDataList : Message {
    std::vector<thermodynamicData> data;
    MESSAGE_PART(PlayerThermodynamicDataList, data)
};

struct BallThermodynamicDataList : Message {
    std::vector<thermodynamicData> data;
    MESSAGE_PART(BallThermodynamicDataList, data)
};

struct battleVerifyData : Message {
    int64_t roomID = 0, homePlayerID = 0, awayPlayerID = 0;
    std::vector<uint8_t> verifyData;
    MESSAGE_PART(battleVerifyData, roomID, homePlayerID, awayPlayerID, verifyData)
};

/// One server asks another to end a connection, with a last message.
struct KickClient : Message {
    int GateID = 0, ClientID = 0;
    uint32_t MsgID = 0;
    std::vector<uint8_t> PacketMsg;
    int KeepFinalClient = 0;
    MESSAGE_PART(KickClient, GateID, ClientID, MsgID, PacketMsg, KeepFinalClient)
};

struct ServerInfo : Message {
    int ID = 0;
    int64_t UpTime = 0;
    MESSAGE_PART(ServerInfo, ID, UpTime)
};

// Goes to a list of players and carries its payload as bytes under NoticeMsgID, whereas
// BroadcastNotice below holds strings and names no receivers.
struct NoticeBroadCastMsg : Message {
    std::vector<int64_t> NoticePlayerIDList;
    int NoticeMsgID = 0;
    std::vector<uint8_t> NoticeMsgBytes;
    MESSAGE_PART(NoticeBroadCastMsg, NoticePlayerIDList, NoticeMsgID, NoticeMsgBytes)
};

struct BroadcastNotice : Message {
    int ID = 0;
    std::string NickName;
    std::vector<std::string> Data;
    MESSAGE_PART(BroadcastNotice, ID, NickName, Data)
};

// There is one receiver for all the mails in the vector, so mails for two players need two of
// these.
struct MailBox : Message {
    int64_t ReceiverPlayerID = 0;
    std::vector<MailData> MailDatas;
    MESSAGE_PART(MailBox, ReceiverPlayerID, MailDatas)
};

struct MailItemData : Message {
    std::vector<ItemData> Items;
    MESSAGE_PART(MailItemData, Items)
};

struct MailAttachmentData : Message {
    ENUM_INSIDE(MailAttachmentTypeE, kNone = 1, KItem = 2)

    MailAttachmentTypeE Type{};
    // The member has the name of the record ItemData, so inside this struct that name means the
    // member and no longer the type.
    std::optional<MailItemData> ItemData;
    MESSAGE_PART(MailAttachmentData, Type, ItemData)
};

struct TaskInfo : Message {
    int TaskID = 0, TaskMainType = 0;
    MESSAGE_PART(TaskInfo, TaskID, TaskMainType)
};

struct purchaseRecord : Message {
    int productID = 0, num = 0;
    MESSAGE_PART(purchaseRecord, productID, num)
};

}  // namespace msg_struct
