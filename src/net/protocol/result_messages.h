#pragma once
// The end of a match for the game server: results, rewards, records to look at again. And matches against the computer
// that go on after the line was cut.
#include "net/protocol/lineup_records.h"
#include "net/protocol/player_records.h"
#include "net/protocol/result_records.h"

namespace msg_struct {

struct c2s_buy_cloth_template_id : Message {
    int templateId = 0, itemID = 0;
    MESSAGE(c2s_buy_cloth_template_id, templateId, itemID)
};

struct s2c_buy_cloth_template_id : Message {
    int ret = 0, templateId = 0, itemID = 0;
    int64_t itemNum = 0;
    MESSAGE(s2c_buy_cloth_template_id, ret, templateId, itemID, itemNum)
};

/// A match is over: what does it bring?
struct c2sCompleteGame : Message {
    int64_t roomID = 0;
    GameType gameType{};
    std::optional<PlayerBattleResults> battleResults;
    MESSAGE(c2sCompleteGame, roomID, gameType, battleResults)
};

struct battleRewardRecord : Message {
    ENUM_INSIDE(battleRewardType,
        finish = 20, winOrLose = 21, score = 22, cupAttach = 23, durationAttach = 24, cupFirstReward = 25,
        cupChampionReward = 26, addition = 27, specialAccuScore = 29)

    battleRewardType battleType{};
    std::optional<rewardRecord> reward;
    MESSAGE_PART(battleRewardRecord, battleType, reward)
};

struct GreenProtcScoreItem : Message {
    int Type = 0, Score = 0;
    MESSAGE_PART(GreenProtcScoreItem, Type, Score)
};

/// Good play earns points, and points protect a star.
struct GreenProtectionStarInfo : Message {
    int ProtcStar = 0, ProtcScore = 0, ProtcTriggerExStar = 0;
    std::vector<GreenProtcScoreItem> ProtcScoreItems;
    int ProtcStarInc = 0, ProtcStarDec = 0;
    MESSAGE_PART(GreenProtectionStarInfo,
        ProtcStar, ProtcScore, ProtcTriggerExStar, ProtcScoreItems, ProtcStarInc, ProtcStarDec)
};

struct DecProtectStarInfo : Message {
    int CostNum = 0;
    MESSAGE_PART(DecProtectStarInfo, CostNum)
};

/// What saves the stars of a rank from being lost.
struct ProtectStarInfo : Message {
    std::optional<GreenProtectionStarInfo> greenStarInfo;
    std::optional<DecProtectStarInfo> rankCarnivalInfo, cardInfo;
    MESSAGE_PART(ProtectStarInfo, greenStarInfo, rankCarnivalInfo, cardInfo)
};

/// Only the parts that fit the kind of game are there.
struct s2cCompleteGame : Message {
    struct rankData : Message {
        int danID = 0, star = 0, eloScore = 0, gameTimes = 0, gameWinTimes = 0, winStreakTimes = 0, starNeed = 0;
        int shotScore = 0, topDanID = 0, topDanStar = 0, seasonTopDan = 0, seasonTopStar = 0, seasonWinStreak = 0;
        int RankExStarWinningStreak = 0;
        bool ExtraStarExisted = false;
        std::optional<ProtectStarInfo> protectStarInfo;
        rankData() {}
        MESSAGE_PART(rankData,
            danID, star, eloScore, gameTimes, gameWinTimes, winStreakTimes, starNeed, shotScore, topDanID, topDanStar,
            seasonTopDan, seasonTopStar, seasonWinStreak, RankExStarWinningStreak, ExtraStarExisted,
            (protectStarInfo, .number = 22))
    };
    struct matchData : Message {
        int eloScore = 0, gameTimes = 0, gameWinTimes = 0, winStreakTimes = 0, shotScore = 0;
        matchData() {}
        MESSAGE_PART(matchData, eloScore, gameTimes, gameWinTimes, winStreakTimes, shotScore)
    };
    struct cupData : Message {
        std::optional<common::cupStatistics> statistics;
        std::optional<common::cupData> cup;
        cupData() {}
        MESSAGE_PART(cupData, statistics, cup)
    };
    struct specialData : Message {
        std::optional<SpecialMatchData> data;
        int addScore = 0;
        specialData() {}
        MESSAGE_PART(specialData, data, addScore)
    };
    struct localMatch : Message {
        std::optional<common::LocalLeague> data;
        MESSAGE_PART(localMatch, data)
    };
    struct summit : Message {
        int PreScore = 0, CurScore = 0;
        summit() {}
        MESSAGE_PART(summit, PreScore, CurScore)
    };

    int errCode = 0;
    GameType gameType{};
    int64_t roomID = 0;
    int gameResult = 0;
    std::vector<battleRewardRecord> reward;
    int relativeExp = 0, level = 0;
    std::optional<PlayerBattleResults> battleResults;
    std::optional<rankData> rank;
    std::optional<matchData> match;
    std::optional<cupData> cup;
    std::optional<specialData> special;
    std::vector<uint8_t> verifyData;
    std::optional<summit> SummitData;
    MESSAGE(s2cCompleteGame,
        errCode, gameType, roomID, gameResult, reward, (relativeExp, .number = 7), level, battleResults, rank, match,
        cup, special, verifyData, SummitData)
};

/// A match against the computer ran on the phone alone. The server may ask for a record of it, to compute it again.
struct c2sGetPveVerifyFlag : Message {
    int64_t sn = 0;
    MESSAGE(c2sGetPveVerifyFlag, sn)
};

struct s2cGetPveVerifyFlag : Message {
    bool flag = false;                                 ///< a record is wanted
    int64_t sn = 0;
    MESSAGE(s2cGetPveVerifyFlag, flag, sn)
};

/// A recorded match, to be looked at by others.
struct C2SUploadBattleRecord : Message {
    int64_t RoomID = 0;
    std::vector<uint8_t> ClientRecord;
    std::string Version;
    MESSAGE(C2SUploadBattleRecord, RoomID, ClientRecord, Version)
};

struct S2CUpdateBattleRecord : Message {
    int64_t RoomID = 0;
    std::string ClientRecordURL;
    std::optional<common::Version> RecordVersion;
    MESSAGE(S2CUpdateBattleRecord, RoomID, ClientRecordURL, RecordVersion)
};

struct C2SQueryBattleStatistics : Message { MESSAGE(C2SQueryBattleStatistics) };

struct S2CQueryBattleStatistics : Message {
    struct data : Message {
        int GameType = 0, StatisticsCount = 0, RecentlyControl = 0, RecentlyPass = 0, RecentlyWinRate = 0;
        MESSAGE_PART(data, GameType, StatisticsCount, RecentlyControl, RecentlyPass, RecentlyWinRate)
    };

    int Ret = 0;
    std::vector<data> Datas;
    MESSAGE(S2CQueryBattleStatistics, Ret, Datas)
};

ENUM(RecordType, Player_Record = 0, Guild_Record = 1)

struct C2SQueryBattleRecordUrl : Message {
    int64_t RecordID = 0;
    msg_struct::RecordType RecordType{};
    int64_t ViewID = 0;
    MESSAGE(C2SQueryBattleRecordUrl, RecordID, RecordType, ViewID)
};

struct S2CQueryBattleRecordUrl : Message {
    int Ret = 0;
    int64_t RecordID = 0;
    std::string URL;
    std::optional<common::Version> Version;
    msg_struct::RecordType RecordType{};
    int64_t ViewID = 0;
    MESSAGE(S2CQueryBattleRecordUrl, Ret, RecordID, URL, Version, RecordType, ViewID)
};

/// The player does not want to play on.
struct C2SCancelReBattle : Message {
    std::optional<ReBattleData> data;
    MESSAGE(C2SCancelReBattle, data)
};

struct S2CCancelReBattle : Message {
    int errCode = 0;
    MESSAGE(S2CCancelReBattle, errCode)
};

/// A match against the computer begins. Should the line be cut, the next login brings it back.
struct C2SStartPVEGame : Message {
    std::optional<ReBattleData> reBattleData;
    MESSAGE(C2SStartPVEGame, reBattleData)
};

struct S2CStartPVEGame : Message {
    int errCode = 0;
    int64_t roomID = 0;
    MESSAGE(S2CStartPVEGame, errCode, roomID)
};

/// Where such a match stands: sent at each restart of play.
struct C2SPVEBattleDelta : Message {
    std::vector<uint8_t> data;                         ///< a `RebattleInfo`, in the binary form of the game
    MESSAGE(C2SPVEBattleDelta, (data, .number = 2))
};

struct S2CPVEBattleDelta : Message {
    int errCode = 0;
    MESSAGE(S2CPVEBattleDelta, errCode)
};

/// The player leaves it for good.
struct C2SAdvanceEndPVEGame : Message {
    GameType gameType{};
    MESSAGE(C2SAdvanceEndPVEGame, gameType)
};

}  // namespace msg_struct
