/*
 * Plain data records for requests, their answers and pushes without a request; there is no logic
 * beyond default values. A type with fields names them twice, as members and in its macro list,
 * and the two have to be kept in step. Records are held by value, so they are defined above the
 * messages that use them. A season match goes from the opponent list to C2SMatchCoachRank, whose
 * answer brings a room, and on to C2SEndCoachRank, which hands a room back and is answered with
 * result, standing and rewards.
 */
#pragma once
// Coaches, and the season in which teams play each other under them without their owners.
#include "net/protocol/lineup_records.h"
#include "net/protocol/player_records.h"

namespace msg_struct {

struct C2SGMAddCoach : Message {
    int ID = 0, Num = 0;
    MESSAGE(C2SGMAddCoach, ID, Num)
};

struct S2CGMAddCoach : Message {
    int Ret = 0, ID = 0, Num = 0;
    MESSAGE(S2CGMAddCoach, Ret, ID, Num)
};

/// A coach whom the player has.
struct Coach : Message {
    struct badge : Message {
        int Type = 0, Level = 0;
        MESSAGE_PART(badge, Type, Level)
    };

    // Requests below name a coach by UID, not by CoachID, so two coaches with the same CoachID
    // stay distinct. It is 64 bits wide and must not be passed through an int.
    int64_t UID = 0;
    int CoachID = 0, Level = 0, RelativeExp = 0, BreakLevel = 0;
    std::vector<badge> Badges;
    int Quality = 0;
    MESSAGE_PART(Coach, UID, CoachID, Level, RelativeExp, BreakLevel, Badges, Quality)
};

// No request pairs with this push, hence no return code. Source{} starts at the zero value,
// Unknow, so it holds a named value even when nobody sets it.
struct S2CSyncCoachAdd : Message {
    ENUM_INSIDE(SourceType, Unknow = 0, CoachPack = 1, OptionalRaffle = 2)

    std::vector<Coach> Coachs;
    SourceType Source{};
    MESSAGE(S2CSyncCoachAdd, Coachs, Source)
};

// OperID comes from the requesting side and S2CSellCoach returns it, which ties the answer to this
// sale. Several coaches share one OperID and one Ret.
struct C2SSellCoach : Message {
    int OperID = 0;
    std::vector<int64_t> UID;
    MESSAGE(C2SSellCoach, OperID, UID)
};

struct S2CSellCoach : Message {
    int Ret = 0, OperID = 0;
    MESSAGE(S2CSellCoach, Ret, OperID)
};

struct C2SCoachAddExp : Message {
    int64_t UID = 0;
    std::vector<int64_t> CostUID;
    std::vector<ItemData> CostItems;
    MESSAGE(C2SCoachAddExp, UID, CostUID, CostItems)
};

struct S2CCoachAddExp : Message {
    int Ret = 0;
    // An empty optional means that no coach was sent, while a present one may hold zeros. Test it
    // before reading, whatever Ret says.
    std::optional<Coach> Data;
    MESSAGE(S2CCoachAddExp, Ret, Data)
};

struct C2SCoachBreakLevel : Message {
    int64_t UID = 0;
    std::vector<int64_t> CostUID;
    MESSAGE(C2SCoachBreakLevel, UID, CostUID)
};

struct S2CCoachBreakLevel : Message {
    int Ret = 0;
    std::optional<Coach> Data;
    MESSAGE(S2CCoachBreakLevel, Ret, Data)
};

/// Draws new badges. They count once they are saved under their `OperID`.
struct C2SCoachBadgeAdvance : Message {
    int64_t UID = 0;
    MESSAGE(C2SCoachBadgeAdvance, UID)
};

// Here OperID starts on the answering side, the reverse of a sale. The client sends it back with
// the UID in C2SSaveCoachBadge, but not the badges, so they have to be found again by that number.
struct S2CCoachBadgeAdvance : Message {
    int Ret = 0;
    int64_t UID = 0;
    std::vector<Coach::badge> Badges;
    int64_t OperID = 0;
    MESSAGE(S2CCoachBadgeAdvance, Ret, UID, Badges, OperID)
};

struct C2SSaveCoachBadge : Message {
    int64_t UID = 0, OperID = 0;
    MESSAGE(C2SSaveCoachBadge, UID, OperID)
};

struct S2CSaveCoachBadge : Message {
    int Ret = 0;
    int64_t OperID = 0;
    MESSAGE(S2CSaveCoachBadge, Ret, OperID)
};

struct S2CSyncAllCoach : Message {
    std::vector<Coach> Data;
    MESSAGE(S2CSyncAllCoach, Data)
};

/// They are gone.
struct S2CSyncCoachDel : Message {
    // UIDs, although S2CSyncCoachAdd uses the same member name for whole Coach records.
    std::vector<int64_t> Coachs;
    MESSAGE(S2CSyncCoachDel, Coachs)
};

struct C2SQueryCoachRaffle : Message { MESSAGE(C2SQueryCoachRaffle) };

struct CoachRaffleActivity : Message {
    ENUM_INSIDE(ActivityType, ActivityUnknown = 0, Discount = 1, PurchaseLimitation = 2)
    ENUM_INSIDE(LimitType, LimitUnknown = 0, TotalLimit = 1, EveryDayLimit = 2, Unlimited = 3, NotOpen = 4)

    ActivityType AType{};
    int Count = 0;
    LimitType LType{};
    // Has to be read together with LType: 3 is a cap in total under TotalLimit but a cap for one
    // day under EveryDayLimit.
    int LimitCount = 0;
    MESSAGE_PART(CoachRaffleActivity, AType, Count, LType, LimitCount)
};

struct CoachRaffleButton : Message {
    int ID = 0, CardNum = 0;
    std::optional<Int32Pair> ExtractCost, DiscountCost;
    std::string BtnText, BtnPrefab;
    std::vector<CoachRaffleActivity> Activity;
    MESSAGE_PART(CoachRaffleButton, ID, CardNum, ExtractCost, DiscountCost, BtnText, BtnPrefab, Activity)
};

struct CoachRaffleGroup : Message {
    int ID = 0;
    // StopTime comes before StartTime, both here and in the macro list. Anything that fills the
    // two by position has to follow that order.
    int64_t StopTime = 0, StartTime = 0;
    int Lucky = 0, LuckyLimit = 0, Top = 0, TopLimit = 0;
    std::string PrefebName, CDNAddress, TabName;
    std::vector<CoachRaffleButton> ButtonInfo;
    // The flag and the optional are set separately. A true IsBinBox does not by itself prove that
    // BinBoxInfo holds a value.
    bool IsBinBox = false;
    std::optional<BinBox> BinBoxInfo;
    MESSAGE_PART(CoachRaffleGroup,
        ID, StopTime, StartTime, Lucky, LuckyLimit, Top, TopLimit, PrefebName, CDNAddress, TabName, ButtonInfo,
        IsBinBox, BinBoxInfo)
};

struct S2CQueryCoachRaffle : Message {
    int Ret = 0;
    std::vector<CoachRaffleGroup> Groups;
    MESSAGE(S2CQueryCoachRaffle, Ret, Groups)
};

struct C2SCoachRaffle : Message {
    int ButtonID = 0;
    MESSAGE(C2SCoachRaffle, ButtonID)
};

struct S2CCoachRaffle : Message {
    struct ProvItem : Message {
        int Type = 0, ID = 0;
        int64_t Num = 0;
        MESSAGE_PART(ProvItem, Type, ID, Num)
    };

    int Ret = 0;
    std::optional<CoachRaffleGroup> Group;
    std::vector<ProvItem> Provs;
    MESSAGE(S2CCoachRaffle, Ret, Group, Provs)
};

struct C2SQueryCoachRafflePool : Message {
    int GroupID = 0, PageNo = 0;
    MESSAGE(C2SQueryCoachRafflePool, GroupID, PageNo)
};

struct S2CQueryCoachRafflePool : Message {
    struct stuff : Message {
        int ID = 0;
        bool Gained = false;
        MESSAGE_PART(stuff, ID, Gained)
    };

    int Ret = 0, TotalPage = 0, CurPage = 0;
    std::vector<stuff> Coachs, Items;
    MESSAGE(S2CQueryCoachRafflePool, Ret, TotalPage, CurPage, Coachs, Items)
};

struct C2SSaveCoachRankLineup : Message {
    std::optional<common::lineupObj> lineup;
    int ATKTactic = 0, DefTactic = 0;
    MESSAGE(C2SSaveCoachRankLineup, lineup, ATKTactic, DefTactic)
};

struct S2CSaveCoachRankLineup : Message {
    int ret = 0;
    std::optional<common::lineupObj> lineup;
    int ATKTactic = 0, DefTactic = 0;
    MESSAGE(S2CSaveCoachRankLineup, ret, lineup, ATKTactic, DefTactic)
};

struct C2SQuerySomeOneCoachRankLineup : Message {
    int64_t PlayerID = 0;
    MESSAGE(C2SQuerySomeOneCoachRankLineup, PlayerID)
};

struct S2CQuerySomeOneCoachRankLineup : Message {
    int Ret = 0;
    int64_t PlayerID = 0;
    // The type needs its common:: prefix, since the member has the same name and hides it within
    // the struct.
    std::optional<common::CoachLineUp> CoachLineUp;
    // Matches can be drawn, so games minus wins is not the number of defeats: 10 games with 6 wins
    // leave 4 that were drawn or lost.
    int TotalCoachRankGame = 0, TotalCoachRankWin = 0, TotalCoachRankGoal = 0, TotalCoachRankLost = 0;
    MESSAGE(S2CQuerySomeOneCoachRankLineup,
        Ret, PlayerID, CoachLineUp, TotalCoachRankGame, TotalCoachRankWin, TotalCoachRankGoal, TotalCoachRankLost)
};

struct C2SMatchCoachRank : Message {
    int Season = 0;
    int64_t OpPlayerID = 0;
    bool RecordOp = false;
    MESSAGE(C2SMatchCoachRank, Season, OpPlayerID, RecordOp)
};

struct coachRankBattlePlayerData4Battle : Message {
    int64_t playerID = 0;
    std::optional<common::lineupObj> lineup;
    std::vector<common::footballerInLineup> footballerInLineup;
    std::string nickName;
    int level = 0;
    std::string teamShortName;
    std::vector<common::ClothData> clothData;
    std::optional<common::TeamEmblem> Emblem;
    // Starts at 1, not at 0 like the numbers around it, so a record that nobody filled still names
    // box 1.
    int avatarBoxID = 1;
    std::optional<common::UsedRoleTitleIDData> RoleTitleIDData;
    int eloScore = 0;
    std::string accountID;
    int robotLevel = 0;
    std::vector<int> clientSettings;
    std::optional<common::Version> clientVersion;
    std::vector<common::CoachInLineup> coachInLineup;
    int ATKTactic = 0, DEFTactic = 0, soccerShoes = 0;
    MESSAGE_PART(coachRankBattlePlayerData4Battle,
        playerID, lineup, footballerInLineup, nickName, level, teamShortName, clothData, Emblem, avatarBoxID,
        RoleTitleIDData, eloScore, accountID, robotLevel, clientSettings, clientVersion, coachInLineup, ATKTactic,
        DEFTactic, soccerShoes)
};

ENUM(CoachRankResult, NOTSETTLE = 0, WIN = 1, FAIL = 2, DARW = 3)

/// A match under coaches: before it starts, and with its scores afterwards.
struct coachbattleInfo4Room : Message {
    int randomSeed = 0;
    bool holding = false;
    std::optional<coachRankBattlePlayerData4Battle> myBattleInfo;
    int myScore = 0;
    std::optional<coachRankBattlePlayerData4Battle> opBattleInfo;
    int opScore = 0, footballField = 0, ball = 0;
    int64_t startTime = 0, endTime = 0;
    int timezone = 0;
    bool canRevenge = false;
    // Tells a draw from a match not yet settled: both may show 0:0, but the first has DARW and the
    // second NOTSETTLE, which is also the default.
    CoachRankResult result{};
    int myChangeElo = 0;
    int64_t Id = 0;
    // Kept apart from myChangeElo; nothing here makes one the negative of the other.
    int opChangeElo = 0;
    MESSAGE_PART(coachbattleInfo4Room,
        randomSeed, holding, myBattleInfo, myScore, opBattleInfo, opScore, footballField, ball, startTime, endTime,
        timezone, canRevenge, result, myChangeElo, Id, opChangeElo)
};

struct S2CMatchCoachRank : Message {
    int Ret = 0;
    std::optional<coachbattleInfo4Room> CoachBattleRoomInfo;
    MESSAGE(S2CMatchCoachRank, Ret, CoachBattleRoomInfo)
};

/// How the player stands in the season.
struct C2SQueryCoachMatchList : Message {
    int Season = 0;
    MESSAGE(C2SQueryCoachMatchList, Season)
};

ENUM(CoachRankOpState, INIT = 0, CHALLENGEING = 1, CHANLLENGE_FAIL = 2, CHANLLENGE_DRAW = 3, CHANLLENGE_SUCC = 4)

/// An opponent who may be challenged.
struct CoachMatchInfo : Message {
    int Index = 0;
    std::optional<playerMinimalBriefInfo> Player;
    int Score = 0;
    CoachRankOpState State{};
    int Ranking = 0;
    std::optional<common::CoachLineUp> Lineup;
    int64_t RefreshTimeStamp = 0;
    MESSAGE_PART(CoachMatchInfo, Index, Player, Score, State, Ranking, Lineup, RefreshTimeStamp)
};

struct S2CQueryCoachMatchList : Message {
    int Ret = 0, Season = 0;
    int64_t SeasonEndTime = 0;
    int MyRank = 0, MyElo = 0, Recognition = 0, ChallengeTimes = 0, RefreshTimes = 0, OldRank = 0;
    int64_t LastRefreshTimeStamp = 0;
    std::vector<CoachMatchInfo> Lists;
    // std::vector<bool> packs its bits and gives out proxies instead of bool references. A deque
    // holds real bool objects, which code can treat like the elements of other containers.
    std::deque<bool> IsRewardRecognition;
    std::optional<CoachMatchInfo> ChallengeOp;
    int TotalCoachRankGame = 0, TotalCoachRankWin = 0, TotalCoachRankGoal = 0, TotalCoachRankLost = 0;
    int64_t SeasonStartTime = 0;
    MESSAGE(S2CQueryCoachMatchList,
        Ret, Season, SeasonEndTime, MyRank, MyElo, Recognition, ChallengeTimes, RefreshTimes, OldRank,
        LastRefreshTimeStamp, Lists, IsRewardRecognition, ChallengeOp, TotalCoachRankGame, TotalCoachRankWin,
        TotalCoachRankGoal, TotalCoachRankLost, SeasonStartTime)
};

// The scores go back inside the room, the same type that S2CMatchCoachRank delivers; there is no
// separate field for them. With the optional empty, the request carries a season and no result.
struct C2SEndCoachRank : Message {
    int Season = 0;
    std::optional<coachbattleInfo4Room> CoachBattleRoomInfo;
    MESSAGE(C2SEndCoachRank, Season, CoachBattleRoomInfo)
};

// Renews a part of S2CQueryCoachMatchList. RefreshTimes, the season times and the totals are not
// in it, so a client needs a new query to see those change.
struct S2CEndCoachRank : Message {
    int Ret = 0;
    CoachRankResult Result{};
    int MyRank = 0, MyElo = 0, Recognition = 0, ChallengeTimes = 0;
    std::vector<CoachMatchInfo> Lists;
    std::optional<CoachMatchInfo> ChallengeOp;
    std::vector<ItemData> Rewards;
    MESSAGE(S2CEndCoachRank, Ret, Result, MyRank, MyElo, Recognition, ChallengeTimes, Lists, ChallengeOp, Rewards)
};

struct C2SRewardRecognition : Message {
    int Index = 0;
    MESSAGE(C2SRewardRecognition, Index)
};

// Answers with a whole row of flags, not with the Index that was claimed, so the receiver can
// replace its copy.
struct S2CRewardRecognition : Message {
    int Ret = 0;
    std::deque<bool> IsRewardRecognition;
    MESSAGE(S2CRewardRecognition, Ret, IsRewardRecognition)
};

struct C2SRefreshOp : Message {
    int Season = 0;
    MESSAGE(C2SRefreshOp, Season)
};

struct S2CRefreshOp : Message {
    int Ret = 0;
    std::vector<CoachMatchInfo> Lists;
    // Lists is the second entry but is given number 9 by hand. Dropping the override or numbering
    // by position would change the field's number.
    MESSAGE(S2CRefreshOp, Ret, (Lists, .number = 9))
};

struct C2SQueryCoachRankList : Message {
    int PageNo = 0, PageNum = 0, Season = 0;
    MESSAGE(C2SQueryCoachRankList, PageNo, PageNum, Season)
};

// Names neither the page nor the season, unlike S2CQueryCoachRafflePool with its CurPage. A client
// with more than one request open has to remember what it asked for.
struct S2CQueryCoachRankList : Message {
    int Ret = 0;
    std::vector<playerMinimalBriefInfo> PlayerData;
    int MyRank = 0, MyScore = 0;
    MESSAGE(S2CQueryCoachRankList, Ret, PlayerData, MyRank, MyScore)
};

struct C2SQueryCoachRankBattleRecord : Message {
    int Season = 0;
    MESSAGE(C2SQueryCoachRankBattleRecord, Season)
};

struct miniCoachBattleRecord : Message {
    int id = 0;
    std::optional<playerMinimalBriefInfo> op;
    int myScore = 0, opScore = 0, changeElo = 0;
    bool isChallenger = false, canChallenge = false;
    int64_t startTime = 0, endTime = 0;
    std::optional<common::CoachLineUp> opLineupInfo;
    std::optional<common::Version> clientVersion;
    MESSAGE_PART(miniCoachBattleRecord,
        id, op, myScore, opScore, changeElo, isChallenger, canChallenge, startTime, endTime, opLineupInfo,
        clientVersion)
};

struct S2CQueryCoachRankBattleRecord : Message {
    int Ret = 0;
    std::vector<miniCoachBattleRecord> Records;
    MESSAGE(S2CQueryCoachRankBattleRecord, Ret, Records)
};

struct C2SQueryCoachRankBattleRecordRoomInfo : Message {
    int Season = 0, Id = 0;
    MESSAGE(C2SQueryCoachRankBattleRecordRoomInfo, Season, Id)
};

struct S2CQueryCoachRankBattleRecordRoomInfo : Message {
    int Ret = 0;
    std::optional<coachbattleInfo4Room> roomInfo;
    MESSAGE(S2CQueryCoachRankBattleRecordRoomInfo, Ret, roomInfo)
};

// Same fields as S2CQueryCoachRankBattleRecord, but no request pairs with it. Being a type of its
// own lets a receiver tell an update from an answer.
struct S2CUpdateCoachRankBattleRecord : Message {
    int Ret = 0;
    std::vector<miniCoachBattleRecord> Records;
    MESSAGE(S2CUpdateCoachRankBattleRecord, Ret, Records)
};

}  // namespace msg_struct
