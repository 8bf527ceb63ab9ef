/*
 * Defines the building blocks that messages and other records nest: team sheets, owned
 * footballers, public profiles, cup results and the full set-up of a match. The small records in
 * common come first, because the larger ones in msg_struct hold them by value, up to
 * battleInfo4Room with its two playerData4Battle and ReBattleData with a battleInfo4Room. Every
 * struct here uses MESSAGE_PART, where fields count from 1 in the order of the macro and .number
 * skips ahead. Where a nested record is optional, a missing one can be told from one full of
 * defaults, so readers have to check it before use.
 */
#pragma once
// Parts of many messages: footballers and line-ups, what a player shows to others, and what two sides bring into a
// match.
#include "football/game_type.h"
#include "net/protocol/player_records.h"

namespace msg_struct {

using ::GameType;

}  // namespace msg_struct

namespace common {

/// A tactic card in its slot.
struct CardGrid : Message {
    // Both fields are required, so a slot of 0 has to be sent like any other and can't be implied
    // by leaving it out.
    int64_t CardUID = 0;
    int CardPos = 0;
    MESSAGE_PART(CardGrid, (CardUID, .required = true), (CardPos, .required = true))
};

/// Footballers by their own numbers, in the order of the formation.
struct lineupObj : Message {
    int formationId = 0;
    std::vector<int> footballerUid;
    /// Slots of who takes penalties, far, left and right free kicks, left and right corners.
    std::vector<int> kickBallLocations;
    // Kept apart from footballerUid, so code that looks for a footballer anywhere in the line-up
    // has to search both lists.
    std::vector<int> understudyUid;                    ///< the bench
    std::vector<int> footballerJerseyNumber;
    std::vector<int64_t> coachuid;
    MESSAGE_PART(lineupObj,
        formationId, footballerUid, kickBallLocations, understudyUid, footballerJerseyNumber, coachuid)
};

// Has the same five fields in the same order as msg_struct::footballer_in_lineup, yet is a type of
// its own: the two don't convert into each other. A field added to one has to be added to the
// other if they are to stay alike.
struct footballerInLineup : Message {
    int FootballerUID = 0, FootballerID = 0, FootballerLevel = 0, FootballerGrade = 0;
    std::vector<int> Skills;
    MESSAGE_PART(footballerInLineup, FootballerUID, FootballerID, FootballerLevel, FootballerGrade, Skills)
};

struct CoachInLineup : Message {
    // Nested because only a coach has it, and declared before Badges, which needs the type. It
    // isn't named by itself in lineupRecords.
    struct badge : Message {
        int Type = 0, Level = 0;
        MESSAGE_PART(badge, Type, Level)
    };

    int64_t UID = 0;
    int CoachID = 0, Level = 0, RelativeExp = 0, BreakLevel = 0;
    std::vector<badge> Badges;
    MESSAGE_PART(CoachInLineup, UID, CoachID, Level, RelativeExp, BreakLevel, Badges)
};

/// A team that plays under its coaches.
struct CoachLineUp : Message {
    int LineupScore = 0;
    std::optional<lineupObj> Lineup;
    int ATKTactic = 0, DefTactic = 0;
    // The member has the name of its type, so the type is written with common:: to keep it
    // reachable. From here on, plain CoachInLineup inside this struct means the list.
    std::vector<common::CoachInLineup> CoachInLineup;
    std::vector<footballerInLineup> Footballers;
    // LineupScore is 1, then Lineup jumps to 3, which makes ATKTactic 4, DefTactic 5,
    // CoachInLineup 6 and Footballers 7.
    MESSAGE_PART(CoachLineUp, LineupScore, (Lineup, .number = 3), ATKTactic, DefTactic, CoachInLineup, Footballers)
};

struct battleBriefStatistic : Message {
    int totalGame = 0, totalWinGame = 0, shootInCount = 0;
    MESSAGE_PART(battleBriefStatistic, totalGame, totalWinGame, shootInCount)
};

// Wins and goals stand here as overall figures, but the number of games is only in rank and match.
// A share of wins has to be worked out from one of those, after checking that it is present and
// that totalGame isn't 0.
struct battleBriefStatistics : Message {
    int totalWinGame = 0;
    int shootInCount = 0;                              ///< goals
    std::optional<battleBriefStatistic> rank, match;
    MESSAGE_PART(battleBriefStatistics, totalWinGame, shootInCount, rank, match)
};

struct cupHistoryPlayerData : Message {
    int64_t playerID = 0;
    std::string nickName;
    int cupRound = 0;
    std::optional<TeamEmblem> Emblem;
    // Starts at 1, not 0, as in the other player records here except TavishTourBossInfo, where it
    // starts at 0. Code that compares with the default has to know which record it holds.
    int avatarBoxID = 1;
    std::optional<UsedRoleTitleIDData> RoleTitleIDData;
    int lineupScore = 0, inScore = 0, finalPenaltyGoalCount = 0;
    bool holding = false;
    // The first six fields are 1 to 6, lineupScore jumps to 10, and holding ends at 13.
    MESSAGE_PART(cupHistoryPlayerData,
        playerID, nickName, cupRound, Emblem, avatarBoxID, RoleTitleIDData, (lineupScore, .number = 10), inScore,
        finalPenaltyGoalCount, holding)
};

struct cupHistoryBattle : Message {
    // Either side may be missing, so a reader can't assume two players for each battle.
    std::optional<cupHistoryPlayerData> player1, player2;
    MESSAGE_PART(cupHistoryBattle, player1, player2)
};

/// How far a player has come in a cup.
struct cupData : Message {
    int cupID = 0, cupRound = 0, cupGameTimes = 0, cupEloScore = 0, firstWinReward = 0;
    std::vector<cupHistoryBattle> cupHistory;
    MESSAGE_PART(cupData, cupID, cupRound, cupGameTimes, cupEloScore, firstWinReward, cupHistory)
};

struct cupStatistics : Message {
    int totalGameTimes = 0, winCount = 0, totalShoot = 0;
    std::vector<int> loseStepCounts;
    MESSAGE_PART(cupStatistics, totalGameTimes, winCount, totalShoot, loseStepCounts)
};

}  // namespace common

namespace msg_struct {

/// A footballer whom the player has. `FootBallerId` is his card, `FootballerUID` this one copy.
struct FootballerData : Message {
    // The id is spelled FootBallerId with a capital B here, but FootballerID in the line-up
    // records; both are the card, while FootballerUID is the copy.
    int FootballerUID = 0, FootBallerId = 0, Number = 0, FootballerGrade = 0, Quality = 0, FootBallerLevel = 0;
    int FootballerRelativeExp = 0;
    std::vector<common::CardGrid> TacticCards;
    int advanceLevel = 0, relativeAdvancePoint = 0;
    std::vector<int> skills;
    // ExpireTime and Type are numbers 12 and 13, after the eleven fields shared with
    // common::FootballerData, which has neither of them.
    int64_t ExpireTime = 0;
    int Type = 0;
    MESSAGE_PART(FootballerData,
        FootballerUID, FootBallerId, Number, FootballerGrade, Quality, FootBallerLevel, FootballerRelativeExp,
        TacticCards, advanceLevel, relativeAdvancePoint, skills, ExpireTime, Type)
};

struct footballer_in_lineup : Message {
    int FootballerUID = 0, FootballerID = 0, FootballerLevel = 0, FootballerGrade = 0;
    std::vector<int> Skills;
    MESSAGE_PART(footballer_in_lineup, FootballerUID, FootballerID, FootballerLevel, FootballerGrade, Skills)
};

// Wraps the list so that it can be absent as a whole: TavishTourBossInfo holds it as an optional,
// while playerData4Battle has the plain vector, where absent and empty look the same.
struct footballersInLineUp : Message {
    std::vector<footballer_in_lineup> footballer;
    MESSAGE_PART(footballersInLineUp, footballer)
};

/// A line in a ranking list.
struct playerMinimalBriefInfo : Message {
    int64_t playerID = 0;
    std::string nickName;
    int rankEloScore = 0;
    std::optional<common::battleBriefStatistics> battleStatistic;
    int danID = 0, starNum = 0, level = 0;
    std::optional<common::TeamEmblem> Emblem;
    int ranklistScore = 0, formation = 0, avatarBoxID = 1, CurrSeason = 0;
    std::optional<common::UsedRoleTitleIDData> RoleTitleIDData;
    int TotalCoachRank = 0, TotalCoachRankWin = 0, TotalCoachRankGoal = 0, TotalCoachRankLost = 0;
    std::optional<common::Guild> Guild;
    MESSAGE_PART(playerMinimalBriefInfo,
        playerID, nickName, rankEloScore, battleStatistic, danID, starNum, level, Emblem, ranklistScore, formation,
        avatarBoxID, CurrSeason, RoleTitleIDData, TotalCoachRank, TotalCoachRankWin, TotalCoachRankGoal,
        TotalCoachRankLost, Guild)
};

/// One side of a match that is about to start.
struct playerData4Battle : Message {
    int64_t playerID = 0;
    std::optional<common::lineupObj> lineup;
    // The details for the line-up above, which names footballers only by UID: here each UID comes
    // with its card, level, grade and skills. A footballer is matched by FootballerUID.
    std::vector<footballer_in_lineup> footballerInLineup;
    std::string nickName;
    int level = 0;
    std::string teamShortName;
    std::vector<common::ClothData> clothData;
    int SponsorsID = 0;
    std::optional<common::TeamEmblem> Emblem;
    int avatarBoxID = 1;
    std::optional<common::UsedRoleTitleIDData> RoleTitleIDData;
    int soccerShoes = 0, eloScore = 0, rankGameStreakLoseTimes = 0, rankGameWinStreakTimes = 0;
    int matchGameStreakLoseTimes = 0, matchGameStreakWinTimes = 0, totalPlayTimes = 0, danID = 0, danStar = 0;
    std::string accountID;
    std::vector<int> trainingIDs;
    int robotTrainingLv = 0, robotLevel = 0;
    std::vector<common::cupHistoryPlayerData> cupHistory;
    bool isTestRank = false;
    int WaitTime = 0, vipLevel = 0, formation = 0;
    int capacity = 0;                                  ///< how strong the line-up is
    int expectedScore = 0, RankExStarWinningStreak = 0;
    std::vector<int> clientSettings;                   ///< the nine that `TeamInfo` has, from `SwitchMode` on
    std::optional<common::Version> clientVersion;
    int64_t robotID = 0;
    bool isTavishTourBoss = false;
    int64_t tavishTourBossKey = 0, createTime = 0;
    std::vector<common::CoachInLineup> coachInLineup;
    std::vector<int64_t> recentlyMatchedPlayerIDList;
    int64_t guilID = 0, opPlayerID = 0, matchEndTime = 0;
    std::optional<common::Guild> Guild;
    // The numbers have many gaps, and each .number keeps the fields behind it in place. SponsorsID
    // is 11 and soccerShoes 15, then eloScore jumps to 19; clientSettings is 50 and Guild, the
    // last, 61. A new field belongs at the end, as one put in the middle would shift those up to
    // the next .number.
    MESSAGE_PART(playerData4Battle,
        playerID, (lineup, .number = 4), footballerInLineup, nickName, level, teamShortName, clothData,
        (SponsorsID, .number = 11), Emblem, avatarBoxID, RoleTitleIDData, soccerShoes, (eloScore, .number = 19),
        rankGameStreakLoseTimes, rankGameWinStreakTimes, matchGameStreakLoseTimes, matchGameStreakWinTimes,
        totalPlayTimes, (danID, .number = 29), danStar, accountID, trainingIDs, robotTrainingLv,
        (robotLevel, .number = 36), cupHistory, isTestRank, (WaitTime, .number = 42), vipLevel, formation, capacity,
        expectedScore, RankExStarWinningStreak, (clientSettings, .number = 50), clientVersion, robotID,
        isTavishTourBoss, tavishTourBossKey, createTime, coachInLineup, recentlyMatchedPlayerIDList, guilID, opPlayerID,
        matchEndTime, Guild)
};

/// What a match starts with.
struct battleInfo4Room : Message {
    int64_t roomID = 0;
    // The empty braces give it a defined value before a message is read; without them it would be
    // left indeterminate.
    GameType gameType{};
    std::string replySrvAddr;                          ///< address and port of the room server
    int randomSeed = 0;
    bool holding = false;                              ///< the receiver holds the room, and plays at home
    int cupID = 0, cupRoun = 0;
    // Seen from the receiver, like holding above, so the two players of one match can't be sent
    // the same copy: what is my side for one is the opponent for the other.
    std::optional<playerData4Battle> myBattleInfo, opBattleInfo;
    std::vector<uint8_t> p2Fields;
    int FootballField = 0, Ball = 0;
    int64_t time = 0;
    int rankSeason = 0;
    bool dynamicDiffcultBool = false;
    int64_t timestamp = 0;
    int timezone = 0, unSyncAILevel = 0;
    // cupRoun is 7 and myBattleInfo jumps to 9, so opBattleInfo is 10 and unSyncAILevel 19.
    MESSAGE_PART(battleInfo4Room,
        roomID, gameType, replySrvAddr, randomSeed, holding, cupID, cupRoun, (myBattleInfo, .number = 9), opBattleInfo,
        p2Fields, FootballField, Ball, time, rankSeason, dynamicDiffcultBool, timestamp, timezone, unSyncAILevel)
};

/// A match to go on with.
struct ReBattleData : Message {
    // The type needs msg_struct:: because the member takes the same name and hides it within the
    // struct.
    std::optional<msg_struct::battleInfo4Room> battleInfo4Room;
    int battle_type = 0, stageId = 0;
    std::vector<uint8_t> pveBattleDelta;               ///< a `RebattleInfo`, in the binary form of the game
    int ownClothId = 0, oppClothId = 0;
    std::string matchID;
    int localmatchTeamID = 0;
    // oppClothId is 6, matchID jumps to 50 and localmatchTeamID is 51.
    MESSAGE_PART(ReBattleData,
        battleInfo4Room, battle_type, stageId, pveBattleDelta, ownClothId, oppClothId, (matchID, .number = 50),
        localmatchTeamID)
};

struct SpecialMatchConfigData : Message {
    struct bonusInterval : Message {
        int low = 0, up = 0;
        MESSAGE_PART(bonusInterval, low, up)
    };
    // Comes after bonusInterval, which it holds, and before configs, which holds it. The ratios
    // are doubles, while the interval bounds are whole numbers.
    struct bonusBoxConfig : Message {
        std::vector<int> footballerID;
        std::vector<bonusInterval> interval;
        std::vector<double> ratio;
        MESSAGE_PART(bonusBoxConfig, footballerID, interval, ratio)
    };

    std::vector<bonusBoxConfig> configs;
    int bossBigRewardLimitTimes = 0, bossBigRewardID = 0, bossSmallRewardID = 0;
    MESSAGE_PART(SpecialMatchConfigData, configs, bossBigRewardLimitTimes, bossBigRewardID, bossSmallRewardID)
};

/// Another player's team, led by the computer.
struct TavishTourBossInfo : Message {
    int64_t id = 0;
    std::string nickName;
    int level = 0;
    std::optional<common::TeamEmblem> Emblem;
    int avatarBoxID = 0;
    std::optional<common::UsedRoleTitleIDData> RoleTitleIDData;
    std::optional<common::lineupObj> lineup;
    std::optional<footballersInLineUp> footballerInLineup;
    std::optional<common::battleBriefStatistics> battleStatistic;
    std::vector<int> achievementCompleted;
    int dan = 0;
    std::vector<common::CoachInLineup> coachInLineup;
    // Four stretches of numbers: id is 1, nickName and level are 3 and 4, Emblem to
    // RoleTitleIDData 10 to 12, and lineup to coachInLineup 16 to 21.
    MESSAGE_PART(TavishTourBossInfo,
        id, (nickName, .number = 3), level, (Emblem, .number = 10), avatarBoxID, RoleTitleIDData,
        (lineup, .number = 16), footballerInLineup, battleStatistic, achievementCompleted, dan, coachInLineup)
};

/// Matches with rules of their own, which count by themselves.
struct SpecialMatchData : Message {
    // Several counts come twice, once plain and once with cur in front: games, wins, losses and
    // long-range shots. An update of one pair member doesn't touch the other, so whoever writes
    // them has to set both.
    int activityType = 0, gameTimes = 0, winTimes = 0, loseTimes = 0, elo = 0, curID = 0, curAccScore = 0;
    int curGameTimes = 0, curWinTimes = 0, curLoseTimes = 0, curRewardID = 0, longRangeShot = 0, curLongRangeShot = 0;
    std::optional<SpecialMatchConfigData> config;
    std::vector<int> curTaskIDs;
    // A flag beside an optional that already knows whether it is set. The struct doesn't tie them
    // together, so a writer has to keep them in step and a reader still has to check bossInfo
    // itself.
    bool hasTavishTourBossInfo = false;
    std::optional<TavishTourBossInfo> bossInfo;
    int tavishTourType = 0, tavishTourWinBossTimes = 0, tavishTourTodayWinBossTimes = 0;
    // elo is 5, curID jumps to 20 and curRewardID is 25; longRangeShot jumps to 99, so the last
    // field is 107.
    MESSAGE_PART(SpecialMatchData,
        activityType, gameTimes, winTimes, loseTimes, elo, (curID, .number = 20), curAccScore, curGameTimes,
        curWinTimes, curLoseTimes, curRewardID, (longRangeShot, .number = 99), curLongRangeShot, config, curTaskIDs,
        hasTavishTourBossInfo, bossInfo, tavishTourType, tavishTourWinBossTimes, tavishTourTodayWinBossTimes)
};

}  // namespace msg_struct
