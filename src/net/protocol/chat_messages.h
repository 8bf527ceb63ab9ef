#pragma once
// Chat, notices, and how players look to each other. Also complaints about them.
#include "net/protocol/lineup_records.h"
#include "net/protocol/mail_messages.h"
#include "net/protocol/player_records.h"

namespace msg_struct {

/// `id` is the channel; what follows says who hears it there.
struct C2SChat : Message {
    int id = 0;
    int64_t receiverID = 0;
    std::string receiverNickName, msg;
    int worldMsgType = 0;
    int64_t TeamActivityTeamID = 0, GuildID = 0;
    int ZoneID = 0;
    MESSAGE(C2SChat, id, receiverID, receiverNickName, msg, worldMsgType, TeamActivityTeamID, GuildID, ZoneID)
};

struct S2CChat : Message {
    int id = 0;
    int64_t senderID = 0, receiverID = 0;
    std::string senderNickName, receiverNickName, msg;
    std::optional<common::TeamEmblem> Emblem;
    int avatarBoxID = 0;
    std::optional<common::UsedRoleTitleIDData> RoleTitleIDData;
    int errCode = 0;
    int64_t AccountID = 0;
    std::optional<banInfo> ban;
    int64_t TeamActivityTeamID = 0, GuildID = 0;
    int ZoneID = 0;
    MESSAGE(S2CChat,
        id, senderID, receiverID, senderNickName, receiverNickName, (msg, .number = 7), Emblem, avatarBoxID,
        RoleTitleIDData, (errCode, .number = 14), AccountID, ban, TeamActivityTeamID, GuildID, ZoneID)
};

struct S2CChatterOffline : Message {
    int64_t senderID = 0, receiverID = 0;
    std::string receiverName;
    MESSAGE(S2CChatterOffline, senderID, receiverID, receiverName)
};

/// The card of another player.
struct C2SGetSomeOneInfo : Message {
    int64_t playerID = 0;
    MESSAGE(C2SGetSomeOneInfo, playerID)
};

struct S2CGetSomeOneInfo : Message {
    int ret = 0;
    int64_t playerID = 0;
    std::string nickName;
    int level = 0, topDanID = 0, currentDanID = 0, vipLevel = 0;
    std::optional<common::TeamEmblem> Emblem;
    int avatarBoxID = 0;
    std::optional<common::UsedRoleTitleIDData> RoleTitleIDData;
    std::optional<common::lineupObj> lineup;
    std::optional<footballersInLineUp> footballerInLineup;
    int rankEloScore = 0;
    std::vector<int> achievementCompleted;
    std::vector<common::CoachInLineup> coachInLineup;
    std::optional<common::battleBriefStatistics> battleStatistic;
    std::optional<common::Guild> Guild;
    MESSAGE(S2CGetSomeOneInfo,
        ret, playerID, nickName, (level, .number = 5), (topDanID, .number = 7), currentDanID, vipLevel, Emblem,
        avatarBoxID, RoleTitleIDData, (lineup, .number = 16), footballerInLineup, rankEloScore, achievementCompleted,
        coachInLineup, battleStatistic, Guild)
};

struct ServerNotice : Message {
    int64_t id = 0;
    std::string context;
    int64_t startTime = 0, endTime = 0;
    int internalTime = 0;
    MESSAGE(ServerNotice, id, context, startTime, endTime, internalTime)
};

ENUM(updateFootballerSpecMod,
    DefaultUpdateFootballerList = 0, FootballerForFirstPay = 1, FootballerCardPackFMode = 27, FootballerMix = 111001,
    SlotMachineFootballMod = 157001, OptionalRewardFootballerGet = 177002, LuckyBagDrawFootballerGet = 191001)

struct S2CUpdateFootballerListAdd : Message {
    updateFootballerSpecMod module{};
    std::vector<FootballerData> FootballerList;
    MESSAGE(S2CUpdateFootballerListAdd, module, FootballerList)
};

struct S2CUpdateFootballerListSub : Message {
    std::vector<FootballerData> FootballerList;
    MESSAGE(S2CUpdateFootballerListSub, FootballerList)
};

struct C2SQueryNotice : Message { MESSAGE(C2SQueryNotice) };

struct Notice : Message {
    int ID = 0, Sequence = 0, NoticeType = 0;
    std::string TapName, BackGroud, Banner, Title, Illustrate, Content;
    int FunctionJump = 0, TimeType = 0;
    std::string StartDate, StartTime, EndDate, EndTime;
    int ShowTime = 0;
    MESSAGE_PART(Notice,
        ID, Sequence, NoticeType, TapName, BackGroud, Banner, Title, Illustrate, Content, FunctionJump, TimeType,
        StartDate, StartTime, EndDate, EndTime, ShowTime)
};

/// The board of notices.
struct S2CQueryNotice : Message {
    int Ret = 0;
    std::vector<Notice> Notices;
    MESSAGE(S2CQueryNotice, (Ret, .required = true), Notices)
};

struct S2CNoticeForbiddenMods : Message {
    std::vector<GMForbiddenMod> modules;
    MESSAGE(S2CNoticeForbiddenMods, modules)
};

/// What this player has written is taken back.
struct S2CNoticeRevertChat : Message {
    int64_t playerID = 0;
    MESSAGE(S2CNoticeRevertChat, playerID)
};

struct c2s_report : Message {
    std::string Msg;
    std::vector<int> Type;
    int Channel = 0;
    std::string Reason, Sid;
    int64_t ReporteeID = 0;
    std::string ReporteeNickName;
    MESSAGE(c2s_report, Msg, Type, Channel, Reason, Sid, ReporteeID, ReporteeNickName)
};

struct s2c_report : Message {
    int ret = 0;
    MESSAGE(s2c_report, ret)
};

}  // namespace msg_struct
