#pragma once
// Guilds, the cups that they play among themselves, and the lucky bags that members leave for each other.
#include "net/protocol/lineup_records.h"
#include "net/protocol/player_records.h"

namespace msg_struct {

struct C2SQueryGuild : Message { MESSAGE(C2SQueryGuild) };

struct GuildActiveRewardData : Message {
    int ID = 0, RequestActive = 0, RewardID = 0;
    std::string ShowGift;
    bool IsClaimed = false;
    int GuildExp = 0;
    MESSAGE_PART(GuildActiveRewardData, ID, RequestActive, RewardID, ShowGift, IsClaimed, GuildExp)
};

ENUM(GuildPosition, Unknown = 0, President = 1, VicePresident = 2, Member = 3)
ENUM(GuildStatusE, NoOper = 0, Joined = 1, Applying = 2, Approved = 3, Rejected = 4, Dismissed = 5, Kicked = 6)

/// A guild, and what belongs to it.
struct Guild : Message {
    struct emblem : Message {
        int UsingID = 0;
        std::vector<common::TeamEmblem> Emblem;
        int64_t LastLimitResetTime = 0;
        int AlterCount = 0;
        emblem() {}
        MESSAGE_PART(emblem, UsingID, Emblem, LastLimitResetTime, AlterCount)
    };
    struct gBase : Message {
        int64_t GuildID = 0;
        std::string Name;
        int Level = 0, Exp = 0, Active = 0, Num = 0;
        std::optional<emblem> Emblem;
        int64_t DismissTime = 0;
        std::string Announcement;
        int ZoneID = 0;
        int64_t LastDecayTimestamp = 0;
        int WeeklyActive = 0;
        gBase() {}
        MESSAGE_PART(gBase,
            GuildID, Name, Level, Exp, Active, Num, Emblem, DismissTime, Announcement, ZoneID, LastDecayTimestamp,
            WeeklyActive)
    };
    /// What happened in the guild.
    struct gEvent : Message {
        int ID = 0;
        std::string Content;
        int64_t Time = 0;
        MESSAGE_PART(gEvent, ID, Content, Time)
    };
    /// Who may join.
    struct joinCond : Message {
        bool Unlimit = false;
        int Level = 0, Score = 0;
        joinCond() {}
        MESSAGE_PART(joinCond, Unlimit, Level, Score)
    };
    struct member : Message {
        int64_t ID = 0;
        std::string Name;
        std::optional<common::TeamEmblem> Emblem;
        GuildPosition Position{};
        int LineupScore = 0, Active = 0, Level = 0, HeadFrame = 0;
        int64_t LastOffline = 0, LastDecayTimestamp = 0;
        bool Online = false;
        MESSAGE_PART(member,
            ID, Name, Emblem, Position, LineupScore, Active, Level, HeadFrame, LastOffline, LastDecayTimestamp, Online)
    };
    /// What he did for it.
    struct ownData : Message {
        int Active = 0;
        std::vector<GuildActiveRewardData> RewardData;
        MESSAGE_PART(ownData, Active, RewardData)
    };
    /// How a player stands to a guild.
    struct status : Message {
        int64_t GuildID = 0;
        GuildStatusE Status{};
        int64_t ApplyTime = 0, UpdateTime = 0, QuitTime = 0;
        MESSAGE_PART(status, GuildID, Status, ApplyTime, UpdateTime, QuitTime)
    };

    std::optional<gBase> Base;
    std::vector<member> Member;
    std::optional<joinCond> Cond;
    MESSAGE_PART(Guild, Base, Member, Cond)
};

struct S2CQueryGuild : Message {
    int Ret = 0;
    std::optional<Guild> GuildInfo;
    std::optional<Guild::status> Status;
    std::optional<Guild::ownData> Own;
    MESSAGE(S2CQueryGuild, Ret, GuildInfo, Status, Own)
};

struct C2SCreateGuild : Message {
    std::string Name;
    std::optional<Guild::emblem> Emblem;
    MESSAGE(C2SCreateGuild, Name, Emblem)
};

struct S2CCreateGuild : Message {
    int Ret = 0;
    std::string Name;
    std::optional<Guild> GuildInfo;
    std::optional<Guild::status> Status;
    MESSAGE(S2CCreateGuild, Ret, Name, GuildInfo, Status)
};

struct ViewGuildFilter : Message {
    bool NotFull = false, MeetRequirements = false;
    MESSAGE_PART(ViewGuildFilter, NotFull, MeetRequirements)
};

struct C2SViewGuild : Message {
    int Start = 0;
    std::optional<ViewGuildFilter> Filter;
    MESSAGE(C2SViewGuild, Start, Filter)
};

struct S2CViewGuild : Message {
    int Ret = 0, Start = 0, NextStart = 0;
    std::vector<msg_struct::Guild> Guild;
    std::optional<ViewGuildFilter> Filter;
    MESSAGE(S2CViewGuild, Ret, Start, NextStart, Guild, Filter)
};

struct C2SApplyGuild : Message {
    int64_t GuildID = 0;
    MESSAGE(C2SApplyGuild, GuildID)
};

struct S2CApplyGuild : Message {
    int Ret = 0;
    int64_t GuildID = 0;
    std::optional<msg_struct::Guild::status> Status;
    std::optional<msg_struct::Guild> Guild;
    MESSAGE(S2CApplyGuild, Ret, GuildID, Status, Guild)
};

struct C2SViewGuildApplication : Message {
    int Start = 0;
    MESSAGE(C2SViewGuildApplication, Start)
};

struct S2CViewGuildApplication : Message {
    int Ret = 0, Start = 0;
    bool NoMore = false;
    std::vector<Guild::member> Players;
    MESSAGE(S2CViewGuildApplication, Ret, Start, NoMore, Players)
};

struct C2SApproveGuildApplication : Message {
    int64_t PlayerID = 0;
    MESSAGE(C2SApproveGuildApplication, PlayerID)
};

struct S2CApproveGuildApplication : Message {
    int Ret = 0;
    int64_t PlayerID = 0;
    std::optional<Guild> GuildInfo;
    MESSAGE(S2CApproveGuildApplication, Ret, PlayerID, GuildInfo)
};

struct C2SRejectGuildApplication : Message {
    int64_t PlayerID = 0;
    MESSAGE(C2SRejectGuildApplication, PlayerID)
};

struct S2CRejectGuildApplication : Message {
    int Ret = 0;
    int64_t PlayerID = 0;
    MESSAGE(S2CRejectGuildApplication, Ret, PlayerID)
};

struct C2SQuitGuild : Message { MESSAGE(C2SQuitGuild) };

struct S2CQuitGuild : Message {
    int Ret = 0;
    std::optional<Guild::status> Status;
    MESSAGE(S2CQuitGuild, Ret, Status)
};

struct C2SGuildKick : Message {
    int64_t PlayerID = 0;
    MESSAGE(C2SGuildKick, PlayerID)
};

struct S2CGuildKick : Message {
    int Ret = 0;
    int64_t PlayerID = 0;
    std::optional<Guild> GuildInfo;
    MESSAGE(S2CGuildKick, Ret, PlayerID, GuildInfo)
};

/// The guild is to end. Until it does, that can be taken back.
struct C2SGuildDismissTendency : Message { MESSAGE(C2SGuildDismissTendency) };

struct S2CGuildDismissTendency : Message {
    int Ret = 0;
    std::optional<msg_struct::Guild::gBase> Guild;
    MESSAGE(S2CGuildDismissTendency, Ret, Guild)
};

struct C2SCancelGuildDismiss : Message { MESSAGE(C2SCancelGuildDismiss) };

struct S2CCancelGuildDismiss : Message {
    int Ret = 0;
    std::optional<msg_struct::Guild::gBase> Guild;
    MESSAGE(S2CCancelGuildDismiss, Ret, Guild)
};

struct C2SAlterGuildInfo : Message {
    std::string Name, Announcement;
    std::optional<Guild::joinCond> Cond;
    MESSAGE(C2SAlterGuildInfo, Name, Announcement, Cond)
};

struct S2CAlterGuildInfo : Message {
    int Ret = 0;
    std::optional<msg_struct::Guild::gBase> Guild;
    std::optional<msg_struct::Guild::joinCond> Cond;
    MESSAGE(S2CAlterGuildInfo, Ret, Guild, Cond)
};

struct C2SGuildAlterPosition : Message {
    int64_t PlayerID = 0;
    GuildPosition Position{};
    MESSAGE(C2SGuildAlterPosition, PlayerID, Position)
};

struct S2CGuildAlterPosition : Message {
    int Ret = 0;
    std::vector<Guild::member> Players;
    MESSAGE(S2CGuildAlterPosition, Ret, Players)
};

struct C2SWithdrawApplication : Message { MESSAGE(C2SWithdrawApplication) };

struct S2CWithdrawApplication : Message {
    int Ret = 0;
    std::optional<Guild::status> Status;
    MESSAGE(S2CWithdrawApplication, Ret, Status)
};

/// Something has changed in the guild.
struct NoticeGuildAlter : Message {
    ENUM_INSIDE(type,
        Unknown = 0, Create = 1, DismissTendency = 2, Dismiss = 3, DismissCancel = 4, NewJoin = 5, NewApply = 6,
        ApplyReject = 7, Info = 8, CupOpen = 9, NewReward = 10, LevelUp = 11, Quit = 12, Position = 13, President = 14,
        Donate = 15, Accepted = 16, WeeklyActiveUpdate = 17, WeeklyActiveReachNewReward = 18, WeeklyActiveReset = 19,
        AddExp = 20, CupCancel = 21, CupEnd = 22)

    type Type{};
    std::optional<Guild::gEvent> Event;
    int WeeklyActive = 0;
    MESSAGE(NoticeGuildAlter, Type, Event, WeeklyActive)
};

struct C2SAlterEmblem : Message {
    std::optional<Guild::emblem> Emblem;
    MESSAGE(C2SAlterEmblem, (Emblem, .number = 2))
};

struct S2CAlterEmblem : Message {
    int Ret = 0;
    std::optional<Guild::emblem> Emblem;
    MESSAGE(S2CAlterEmblem, Ret, Emblem)
};

struct C2SGuildQueryEvent : Message { MESSAGE(C2SGuildQueryEvent) };

struct S2CGuildQueryEvent : Message {
    int Ret = 0;
    std::vector<Guild::gEvent> Event;
    MESSAGE(S2CGuildQueryEvent, Ret, Event)
};

/// Any guild will do.
struct C2SGuildRandomApply : Message { MESSAGE(C2SGuildRandomApply) };

struct C2SClaimGuildWeeklyActiveReward : Message {
    int64_t GuildID = 0;
    int RewardID = 0;
    MESSAGE(C2SClaimGuildWeeklyActiveReward, GuildID, RewardID)
};

struct S2CClaimGuildWeeklyActiveReward : Message {
    int Ret = 0;
    int64_t GuildID = 0;
    int RewardID = 0;
    MESSAGE(S2CClaimGuildWeeklyActiveReward, Ret, GuildID, RewardID)
};

struct C2SQueryGuildMember : Message {
    int64_t GuildID = 0;
    MESSAGE(C2SQueryGuildMember, GuildID)
};

struct S2CQueryGuildMember : Message {
    int Ret = 0;
    int64_t GuildID = 0;
    std::vector<Guild::member> Players;
    MESSAGE(S2CQueryGuildMember, Ret, GuildID, Players)
};

ENUM(LuckyBagSendChannelEnum, GuildChannel = 1)

struct C2SQueryAllLuckyBages : Message {
    LuckyBagSendChannelEnum Channel{};
    MESSAGE(C2SQueryAllLuckyBages, Channel)
};

/// Some members draw from it, until it is empty or too old.
struct LuckyBag : Message {
    struct DrawnPlayerInfo : Message {
        std::optional<playerMinimalBriefInfo> Player;
        std::optional<CommonReward> Reward;
        int64_t DrawnTimestamp = 0;
        MESSAGE_PART(DrawnPlayerInfo, Player, Reward, DrawnTimestamp)
    };

    int64_t LuckyBagID = 0;
    std::optional<playerMinimalBriefInfo> Sender;
    LuckyBagSendChannelEnum Channel{};
    int ConfID = 0, TotalNumber = 0;
    int64_t SendTime = 0, ExpireTime = 0;
    std::vector<DrawnPlayerInfo> Recvs;
    MESSAGE_PART(LuckyBag, LuckyBagID, Sender, Channel, ConfID, TotalNumber, SendTime, ExpireTime, Recvs)
};

struct S2CQueryAllLuckyBages : Message {
    int Ret = 0;
    LuckyBagSendChannelEnum Channel{};
    std::vector<LuckyBag> Bages;
    MESSAGE(S2CQueryAllLuckyBages, Ret, Channel, Bages)
};

struct C2SQuerySingleLuckyBage : Message {
    int64_t LuckyBagID = 0;
    MESSAGE(C2SQuerySingleLuckyBage, LuckyBagID)
};

struct S2CQuerySingleLuckyBage : Message {
    int Ret = 0;
    std::optional<LuckyBag> Bage;
    MESSAGE(S2CQuerySingleLuckyBage, Ret, Bage)
};

struct C2SDrawLuckyBag : Message {
    int64_t LuckyBagID = 0;
    MESSAGE(C2SDrawLuckyBag, LuckyBagID)
};

struct S2CDrawLuckyBag : Message {
    int Ret = 0;
    int64_t LuckyBagID = 0;
    std::optional<CommonReward> Reward;
    MESSAGE(S2CDrawLuckyBag, Ret, LuckyBagID, Reward)
};

struct NoticeNewLuckyBag : Message {
    int64_t LuckyBagID = 0, SenderID = 0;
    int Channel = 0, ConfID = 0;
    int64_t SendTime = 0, ExpireTime = 0;
    MESSAGE(NoticeNewLuckyBag, LuckyBagID, SenderID, Channel, ConfID, SendTime, ExpireTime)
};

struct C2SQueryGuildPVPCup : Message { MESSAGE(C2SQueryGuildPVPCup) };

struct CupGameRandTimeStampData : Message {
    int64_t StartTime = 0, MatchDeadLine = 0, EndTime = 0;
    MESSAGE_PART(CupGameRandTimeStampData, StartTime, MatchDeadLine, EndTime)
};

ENUM(GuildCupGameRoomStateEnum,
    CupGameRoomNOTINIT = 0, CupGameRoomWAITJOIN = 1, CupGameRoomINBATTLE = 2, CupGameRoomENDBATTLE = 3)

/// A match in the tree of the cup.
struct GuildPVPGameData : Message {
    int64_t TreeNodeIndex = 0, RoomID = 0;
    std::optional<playerMinimalBriefInfo> PlayerA, PlayerB;
    GuildCupGameRoomStateEnum State{};
    int PlayerAScore = 0, PlayerBScore = 0;
    MESSAGE_PART(GuildPVPGameData, TreeNodeIndex, RoomID, PlayerA, PlayerB, State, PlayerAScore, PlayerBScore)
};

ENUM(CupMatchRuleEnum, Rand = 0, LineupScore = 1, SeedFirst = 2)
ENUM(GuildCupGameAdvanceEnum, Time = 0, Auto = 1)

struct S2CQueryGuildPVPCup : Message {
    int Ret = 0;
    std::vector<GuildPVPGameData> CupGameDatas;
    std::vector<CupGameRandTimeStampData> StampDataList;
    CupMatchRuleEnum MatchMod{};
    GuildCupGameAdvanceEnum AdvanceMod{};
    int ReadyTime = 0;
    MESSAGE(S2CQueryGuildPVPCup, Ret, CupGameDatas, StampDataList, MatchMod, AdvanceMod, ReadyTime)
};

struct C2SCreateGuildPVPCup : Message {
    CupMatchRuleEnum MatchMod{};
    std::vector<int64_t> ParticipantsList;
    GuildCupGameAdvanceEnum AdvanceMod{};
    int ReadyTime = 0;
    MESSAGE(C2SCreateGuildPVPCup, MatchMod, ParticipantsList, AdvanceMod, ReadyTime)
};

struct S2CCreateGuildPVPCup : Message {
    int Ret = 0;
    std::vector<GuildPVPGameData> CupGameDatas;
    std::vector<CupGameRandTimeStampData> StampDataList;
    CupMatchRuleEnum MatchMod{};
    GuildCupGameAdvanceEnum AdvanceMod{};
    int ReadyTime = 0;
    MESSAGE(S2CCreateGuildPVPCup, Ret, CupGameDatas, StampDataList, MatchMod, AdvanceMod, ReadyTime)
};

struct C2SCancelGuildPVPCup : Message { MESSAGE(C2SCancelGuildPVPCup) };

struct S2CCancelGuildPVPCup : Message {
    int Ret = 0;
    MESSAGE(S2CCancelGuildPVPCup, Ret)
};

struct S2CNoticeGuildPVPCup : Message {
    struct CupGameResult : Message {
        int TreeNodeIndex = 0, PlayerAScore = 0, PlayerBScore = 0;
        GuildCupGameRoomStateEnum State{};
        MESSAGE_PART(CupGameResult, TreeNodeIndex, PlayerAScore, PlayerBScore, State)
    };

    std::vector<CupGameRandTimeStampData> StampDataList;
    std::vector<CupGameResult> GameResult;
    MESSAGE(S2CNoticeGuildPVPCup, StampDataList, GameResult)
};

}  // namespace msg_struct
