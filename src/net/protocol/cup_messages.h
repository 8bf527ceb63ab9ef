/*
 * Data records for three contests, exchanged as requests and answers, with one push for the cup
 * against the computer. That cup's requests all carry a Version. Its state travels as two whole
 * answers, one for the event and one for the player's run; other messages embed these instead of
 * copying their fields, so both have to be defined before them. Answers of the first cup have no
 * Ret, while those of the other two contests do.
 */
#pragma once
// The cup, the cup against the computer, and the summit, where the best meet.
#include "net/protocol/lineup_records.h"
#include "net/protocol/player_records.h"

namespace msg_struct {

struct c2sInitCupData : Message {
    bool isClear = false;
    MESSAGE(c2sInitCupData, isClear)
};

struct s2cInitCupData : Message {
    struct cupTimeInfo : Message {
        int64_t startTimestamp = 0, endTimestamp = 0;
        MESSAGE_PART(cupTimeInfo, startTimestamp, endTimestamp)
    };

    // State flags travel beside the timestamps, so the receiver need not judge the phase by its
    // own clock. canMatch is separate from isMatchStart, and one may be true without the other.
    bool isEntryStart = false;
    int64_t entryStartTimestamp = 0, entryCloseTimestamp = 0;
    bool isMatchStart = false;
    int64_t matchStartTimestamp = 0, matchCloseTimestamp = 0;
    bool canMatch = false;
    std::optional<common::cupStatistics> statistics;
    std::optional<common::cupData> cupData;
    std::vector<cupTimeInfo> matchTimeInfo;
    MESSAGE(s2cInitCupData,
        isEntryStart, entryStartTimestamp, entryCloseTimestamp, isMatchStart, matchStartTimestamp, matchCloseTimestamp,
        canMatch, statistics, cupData, matchTimeInfo)
};

struct c2sCupDecTicket : Message { MESSAGE(c2sCupDecTicket) };

struct s2cCupDecTicket : Message {
    int errCode = 0;
    MESSAGE(s2cCupDecTicket, errCode)
};

struct c2sCupGetFirstWinReward : Message { MESSAGE(c2sCupGetFirstWinReward) };

struct s2cCupGetFirstWinReward : Message {
    // There is no return code here: an empty reward is the one way this answer can say that
    // nothing was given.
    std::optional<rewardRecord> reward;
    MESSAGE(s2cCupGetFirstWinReward, reward)
};

/// A match of the cup; the two that led to it hang below. The root is the final.
struct PVECupMatchNode : Message {
    int WinTeamConfigID = 0, Team1ConfigID = 0, Team1Score = 0, Team1GoalCount = 0, Team2ConfigID = 0, Team2Score = 0;
    int Team2GoalCount = 0;
    // A vector may hold the type still being defined, which std::optional or a plain member could
    // not. The vector is empty at a leaf. With eight teams the root has 2 children and 4
    // grandchildren, so 1 + 2 + 4 = 7 nodes.
    std::vector<PVECupMatchNode> Children;
    MESSAGE_PART(PVECupMatchNode,
        WinTeamConfigID, Team1ConfigID, Team1Score, Team1GoalCount, Team2ConfigID, Team2Score, Team2GoalCount, Children)
};

struct PVECupMatchReward : Message {
    int RewardConfigID = 0;
    bool IsFirst = false, IsClaimed = false;
    MESSAGE_PART(PVECupMatchReward, RewardConfigID, IsFirst, IsClaimed)
};

struct S2CQueryPVECupMatch : Message {
    int Ret = 0, Version = 0, CompleteMaxLevel = 0, CurrentAITeamConfigID = 0, CurrentLevel = 0, CurrentRound = 0;
    int CurrentMatch = 0, CurrentMatchCount = 0;
    std::vector<int> LevelCompleteRounds;
    // An empty optional means no tree at all; a root with empty Children is a single match.
    std::optional<PVECupMatchNode> PVECupMatchRootNode;
    std::vector<PVECupMatchReward> RewardList;
    MESSAGE(S2CQueryPVECupMatch,
        Ret, Version, CompleteMaxLevel, CurrentAITeamConfigID, CurrentLevel, CurrentRound, CurrentMatch,
        CurrentMatchCount, LevelCompleteRounds, PVECupMatchRootNode, RewardList)
};

struct S2CQueryPVECupMatchEveryData : Message {
    int Ret = 0, Version = 0;
    int64_t StartTimestamp = 0, EndTimestamp = 0;
    int TodayCanEnjoyTimes = 0, TodayEnjoyTimes = 0, CompleteMaxLevel = 0;
    std::vector<int> LevelCompleteRounds;
    MESSAGE(S2CQueryPVECupMatchEveryData,
        Ret, Version, StartTimestamp, EndTimestamp, TodayCanEnjoyTimes, TodayEnjoyTimes, CompleteMaxLevel,
        LevelCompleteRounds)
};

// Either half can be sent without the other. Each has a Ret and a Version of its own inside, apart
// from the Version here.
struct S2CPVECupMatchNotice : Message {
    int Version = 0;
    std::optional<S2CQueryPVECupMatchEveryData> EverydayData;
    std::optional<S2CQueryPVECupMatch> PlayerPVECupMatchData;
    MESSAGE(S2CPVECupMatchNotice, Version, EverydayData, PlayerPVECupMatchData)
};

struct C2SQueryPVECupMatch : Message {
    int Version = 0;
    MESSAGE(C2SQueryPVECupMatch, Version)
};

struct C2SStartPVECupMatch : Message {
    int Version = 0, Level = 0, TeamConfigID = 0;
    MESSAGE(C2SStartPVECupMatch, Version, Level, TeamConfigID)
};

// Two return codes can be present, Ret here and the one inside pveCupMatchData. The embedded state
// spares the client another C2SQueryPVECupMatch after the start.
struct S2CStartPVECupMatch : Message {
    int Ret = 0;
    std::optional<S2CQueryPVECupMatch> pveCupMatchData;
    int TodayCanEnjoyTimes = 0, TodayEnjoyTimes = 0;
    MESSAGE(S2CStartPVECupMatch, Ret, pveCupMatchData, TodayCanEnjoyTimes, TodayEnjoyTimes)
};

struct C2SClaimPVECupMatchReward : Message {
    int Version = 0, RewardConfigID = 0;
    MESSAGE(C2SClaimPVECupMatchReward, Version, RewardConfigID)
};

struct S2CClaimPVECupMatchReward : Message {
    int Ret = 0, RewardConfigID = 0;
    MESSAGE(S2CClaimPVECupMatchReward, Ret, RewardConfigID)
};

struct C2SQuitPVECupMatch : Message {
    int Version = 0;
    MESSAGE(C2SQuitPVECupMatch, Version)
};

struct S2CQuitPVECupMatch : Message {
    int Ret = 0, CompleteMaxLevel = 0;
    MESSAGE(S2CQuitPVECupMatch, Ret, CompleteMaxLevel)
};

struct C2SQueryPVECupMatchRank : Message {
    int Version = 0, Level = 0;
    MESSAGE(C2SQueryPVECupMatchRank, Version, Level)
};

struct PVECupMatchRankData : Message {
    int TeamConfigID = 0, ChoosingCountFake = 0, WinRate = 0;
    MESSAGE_PART(PVECupMatchRankData, TeamConfigID, ChoosingCountFake, WinRate)
};

struct S2CQueryPVECupMatchRank : Message {
    int Ret = 0, Version = 0, Level = 0;
    std::vector<PVECupMatchRankData> PVECupMatchRank;
    MESSAGE(S2CQueryPVECupMatchRank, Ret, Version, Level, PVECupMatchRank)
};

struct C2SQueryPVECupMatchEveryData : Message {
    int Version = 0;
    MESSAGE(C2SQueryPVECupMatchEveryData, Version)
};

struct C2SQuerySummitInfo : Message { MESSAGE(C2SQuerySummitInfo) };

struct S2CQuerySummitInfo : Message {
    struct Period : Message {
        // Strings, while StartTime and StopTime of the season around them are 64-bit numbers. The
        // two kinds cannot be compared directly.
        std::string StartTime, StopTime;
        MESSAGE_PART(Period, StartTime, StopTime)
    };
    /// How the season before ended.
    struct Settle : Message {
        int Season = 0;
        std::optional<CommonReward> SettleReward;
        int PreRanking = 0, PreScore = 0, WinRate = 0, GameTimes = 0, WinningStreak = 0;
        // Settle is the only nested struct here that its enclosing struct keeps in an optional.
        // The optional may ask whether Settle can be constructed before the outer struct is
        // complete, when the field defaults are not yet usable; a constructor written out answers
        // that without them. It also keeps Settle from being an aggregate.
        Settle() {}
        MESSAGE_PART(Settle, Season, SettleReward, PreRanking, PreScore, WinRate, GameTimes, WinningStreak)
    };

    int Ret = 0, Season = 0;
    int64_t StartTime = 0, StopTime = 0;
    int Ranking = 0, Score = 0;
    int64_t NextStartTime = 0;
    std::optional<Settle> SettleInfo;
    std::vector<Period> MatchTime;
    std::vector<int> HistorySeasons;
    int Dan = 0;
    MESSAGE(S2CQuerySummitInfo,
        Ret, Season, StartTime, StopTime, Ranking, Score, NextStartTime, SettleInfo, MatchTime, HistorySeasons, Dan)
};

struct C2SQuerySummitRankingList : Message {
    int Season = 0;
    MESSAGE(C2SQuerySummitRankingList, Season)
};

// MyRanking and MyScore stand outside the list, so a player who is not in RankingList can still be
// told them.
struct S2CQuerySummitRankingList : Message {
    int Ret = 0, Season = 0, MyRanking = 0, MyScore = 0;
    std::vector<playerMinimalBriefInfo> RankingList;
    MESSAGE(S2CQuerySummitRankingList, Ret, Season, MyRanking, MyScore, RankingList)
};

struct C2SQuerySummitSeasonReward : Message { MESSAGE(C2SQuerySummitSeasonReward) };

// The request names no season, so Season here tells which one the rewards belong to.
struct S2CQuerySummitSeasonReward : Message {
    struct Reward : Message {
        // One entry covers a span of rankings. The struct keeps the two bounds as given and does
        // not put them in order.
        int ID = 0, RankingBegin = 0, RankingEnd = 0;
        std::optional<CommonReward> RewardData;
        MESSAGE_PART(Reward, ID, RankingBegin, RankingEnd, RewardData)
    };

    int Ret = 0, Season = 0;
    std::vector<Reward> SettleRewards, DailyRewards;
    MESSAGE(S2CQuerySummitSeasonReward, Ret, Season, SettleRewards, DailyRewards)
};

}  // namespace msg_struct
