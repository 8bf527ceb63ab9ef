/*
 * Holds the plain data of one finished match and of what adds up over many, for larger messages to
 * carry. A `PlayerBattleResults` has a `PlayerBattleResult` for each side, and this wraps a
 * `PlayerBattleBasicResult`, so the passes sit one level deeper than the steals. Nothing here
 * computes: whoever fills a record has to keep its counts, lists and best values in agreement.
 * Each type ends by naming its fields for the message code.
 */
#pragma once
// Parts of many messages: how a match ended, and what a player has achieved over time.
#include "football/battle_report.h"
#include "net/protocol/lineup_records.h"
#include "net/protocol/player_records.h"

namespace msg_struct {

using ::changePlayerInBattle;
using ::ExBattleInfo;

}  // namespace msg_struct

namespace common {

// A scorer and how often he scored: an entry of `GoalList` in the totals and of `goalList` in a
// single match.
struct GoalPlayerIdAndCount : Message {
    int goalPlayerID = 0, goalCount = 0;
    MESSAGE_PART(GoalPlayerIdAndCount, goalPlayerID, goalCount)
};

// Held in a `std::optional` wherever it is used, since player 0 at 0 seconds could not be told
// from a match without such a goal.
struct GoalPlayerIdAndTime : Message {
    int goalPlayerID = 0;
    int goalTime = 0;                                  ///< seconds on the match clock
    MESSAGE_PART(GoalPlayerIdAndTime, goalPlayerID, goalTime)
};

// What the totals keep of the match that set a record. It has no room or match id, so the full
// result cannot be looked up from it.
struct SimpleMatchData : Message {
    int Score = 0, OpponentScore = 0;
    std::string OpponentNickName;
    MESSAGE_PART(SimpleMatchData, Score, OpponentScore, OpponentNickName)
};

/// All matches of a player, added up.
struct PlayerBattaBattleStatistical : Message {
    // Matches and events are counted side by side: two goals in one match add 2 to
    // `TotalGoalCount` but 1 to `HasGoalMatchTimes`. With 10 matches, 6 won and 1 drawn, 3 are
    // neither.
    int MatchTimes = 0, WinMatchTimes = 0, DrawMatchTimes = 0, TotalGoalCount = 0, HasGoalMatchTimes = 0;
    int MaxGoalCount = 0;
    // Belongs to `MaxGoalCount`: the two have to change together, or the record would name the
    // wrong match. It can be empty, so check before reading.
    std::optional<SimpleMatchData> MaxGoalCountMatch;
    int TotalFumbleCount = 0, HasFumbleMatchTimes = 0, MaxFumbleCount = 0;
    std::optional<SimpleMatchData> MaxFumbleCountMatch;
    int TotalOwnGoalCount = 0, TotalShootKickCount = 0, TotalShootHitCount = 0, TotalPassCount = 0;
    int TotalPassRecvCount = 0, TotalFreeKickCount = 0, TotalFreeKickGoalCount = 0, TotalCornerBallCount = 0;
    int TotalCornerKickGoalCount = 0, TotalPenaltyCount = 0, TotalPenaltyGoalCount = 0, TotalBePenaltyCount = 0;
    int TotalBePenaltySavedCount = 0, TotalOffsideCount = 0, TotalFoulCount = 0, TotalStealCount = 0;
    int TotalSlidingTackleCount = 0;
    std::vector<GoalPlayerIdAndCount> GoalList;
    std::optional<GoalPlayerIdAndTime> FastGoal;
    int TotalScoredTwiceCount = 0;
    std::optional<GoalPlayerIdAndTime> FastScoredTwice;
    int TotalHatTrickCount = 0;
    std::optional<GoalPlayerIdAndTime> fastHatTrick;
    int RedCardNum = 0, YellowCardNum = 0, MatchRobotTimes = 0;
    // Numbers follow the order of the names, with `.number` where the count jumps: `FastGoal` is
    // the 30th, and the next is 32, not 31. A name put in the middle would shift those after it.
    MESSAGE_PART(PlayerBattaBattleStatistical,
        MatchTimes, WinMatchTimes, DrawMatchTimes, TotalGoalCount, HasGoalMatchTimes, MaxGoalCount, MaxGoalCountMatch,
        TotalFumbleCount, HasFumbleMatchTimes, MaxFumbleCount, MaxFumbleCountMatch, TotalOwnGoalCount,
        TotalShootKickCount, TotalShootHitCount, TotalPassCount, TotalPassRecvCount, TotalFreeKickCount,
        TotalFreeKickGoalCount, TotalCornerBallCount, TotalCornerKickGoalCount, TotalPenaltyCount,
        TotalPenaltyGoalCount, TotalBePenaltyCount, TotalBePenaltySavedCount, TotalOffsideCount, TotalFoulCount,
        TotalStealCount, TotalSlidingTackleCount, GoalList, FastGoal, (TotalScoredTwiceCount, .number = 32),
        FastScoredTwice, TotalHatTrickCount, fastHatTrick, RedCardNum, YellowCardNum, MatchRobotTimes)
};

struct LocalLeagueTeamBattleResult : Message {
    int teamID = 0, inSoccer = 0;
    // Two scorers give "101:2,205:1,": the last entry has its comma too, so splitting at commas
    // leaves an empty piece at the end.
    std::string inSoccerDetail;                        ///< "card:goals," for each scorer
    MESSAGE_PART(LocalLeagueTeamBattleResult, teamID, inSoccer, inSoccerDetail)
};

// Serves twice: as one entry of `turnResults` in the league, and as `localMatchBattle` in the
// result of a match. Either side can be empty by itself.
struct LocalLeaguePlayerBattleResult : Message {
    std::optional<LocalLeagueTeamBattleResult> player, ai;
    MESSAGE_PART(LocalLeaguePlayerBattleResult, player, ai)
};

/// The league against the computer.
struct LocalLeague : Message {
    struct tempData : Message {
        int level = 0, id = 0, rewardResult = 0;
        int64_t createTimestamp = 0, randomSeed = 0;
        int curTurn = 0;
        std::vector<LocalLeaguePlayerBattleResult> turnResults;
        // Without this constructor, `std::optional<tempData>` below would need the defaults of
        // these members while `LocalLeague` is still incomplete, which compilers may reject. `=
        // default` would not help.
        tempData() {}
        MESSAGE_PART(tempData, level, id, rewardResult, createTimestamp, randomSeed, curTurn, turnResults)
    };

    int maxLevel = 0, completeLevel = 0;
    bool isCreated = false;
    std::vector<int> completeIDs;
    std::optional<tempData> data;
    int todayCreateTimes = 0, todayMaxCreateTimes = 0;
    MESSAGE_PART(LocalLeague,
        maxLevel, completeLevel, isCreated, completeIDs, data, todayCreateTimes, todayMaxCreateTimes)
};

}  // namespace common

namespace msg_struct {

/// What lists of past matches keep of a side.
struct PlayerBattleBasicResult : Message {
    int64_t playerID = 0;
    std::string name;
    std::optional<common::TeamEmblem> Emblem;
    // Starts at 1, unlike the other numbers here, which start at 0.
    int avatarBoxID = 1;
    std::optional<common::UsedRoleTitleIDData> RoleTitleIDData;
    int goalCount = 0, score = 0, passCount = 0, passRecvCount = 0, shootKickCount = 0, shootHitCount = 0;
    int controlBallTime = 0;                           ///< raw
    int foulCount = 0, cornerBallCount = 0, redCardNum = 0, yellowCardNum = 0, finalPenaltyShootCount = 0;
    int finalPenaltyGoalCount = 0, realScore = 0, negativePassTime = 0, flagrantFoulTime = 0;
    // The count jumps twice, to 16 and to 20, then runs on to 34 for `flagrantFoulTime`.
    MESSAGE_PART(PlayerBattleBasicResult,
        playerID, name, Emblem, avatarBoxID, RoleTitleIDData, (goalCount, .number = 16), (score, .number = 20),
        passCount, passRecvCount, shootKickCount, shootHitCount, controlBallTime, foulCount, cornerBallCount,
        redCardNum, yellowCardNum, finalPenaltyShootCount, finalPenaltyGoalCount, realScore, negativePassTime,
        flagrantFoulTime)
};

/// How it ended for one player.
ENUM(BattleResultPlayerType,
    NormalStop = 1, HeartbeatTimeout = 2, Disconn = 3, GMKick = 4, Logout = 5, AuthFailed = 6, Replace = 7,
    InternalError = 8, AntiaddictionKick = 9, DatabaseOperationFailed = 10, ServerDownGMKick = 11, ServerGrayLevel = 12)

/// What a side did in a match.
struct PlayerBattleResult : Message {
    // Needs no constructor like that of `tempData`: it is held in a `std::vector`, which does not
    // ask for one while the outer type is incomplete.
    struct teamDetail : Message {
        int footballerUID = 0, footballerID = 0;
        std::string footballerName;
        int score = 0, level = 0, upgradeLevel = 0;
        std::string position;
        MESSAGE_PART(teamDetail, footballerUID, footballerID, footballerName, score, level, upgradeLevel, position)
    };

    std::optional<PlayerBattleBasicResult> basic;
    // Same name as in `PlayerBattleResults`, but another list: 4 is `GMKick` here and
    // `VerifyDataNotEqual` there. Unset it is 0, which has no name in either.
    BattleResultPlayerType battleResultType{};
    // `goalCount` is in `basic` as well. They are separate fields: setting one leaves the other as
    // it was.
    int EloScores = 0, goalCount = 0, fumbleCount = 0, ownGoalCount = 0, freeKickCount = 0, freeKickGoalCount = 0;
    int cornerKickGoalCount = 0, penaltyCount = 0, penaltyGoalCount = 0, bePenaltyCount = 0, bePenaltySavedCount = 0;
    int offsideCount = 0, stealCount = 0, slidingTackleCount = 0;
    // If 7 scores, then 9, then 7 again, the list is 7 with 2 goals, then 9 with 1.
    std::vector<common::GoalPlayerIdAndCount> goalList;   ///< in the order of their first goals
    std::optional<common::GoalPlayerIdAndTime> fastGoal;
    int scoredTwiceCount = 0;
    // If 7 scores at 600 and 2000 seconds and 9 at 900 and 1500, this is player 9 at 1500.
    std::optional<common::GoalPlayerIdAndTime> fastScoredTwice;   ///< who scored twice first, and when
    int hatTrickCount = 0;
    std::optional<common::GoalPlayerIdAndTime> fastHatTrick;
    int dropPassCount = 0;                             ///< through balls
    int dropPassSucc = 0, fancyCount = 0, shootDoorpost = 0, passiveFoulCount = 0, longRangeGoal = 0;
    int divingSaveCount = 0, defendSuccCount = 0, passiveFancyCount = 0, longRangeShot = 0, strikerShootGoal = 0;
    int midfieldersPassRecv = 0, backStealGoalCount = 0, capacity = 0;
    std::vector<teamDetail> team;
    int rank = 0, rankStar = 0;
    std::string accountID;
    int level = 0, vipLevel = 0, matchWaitTime = 0, formation = 0, aiLevel = 0, expectedScore = 0;
    std::vector<changePlayerInBattle> changePlayers;
    // From `stealCount` at 28 the count runs to 48, jumps to 100 for `capacity`, reaches 110 with
    // `expectedScore` and jumps to 200.
    MESSAGE_PART(PlayerBattleResult,
        basic, battleResultType, (EloScores, .number = 10), (goalCount, .number = 16), fumbleCount, ownGoalCount,
        freeKickCount, freeKickGoalCount, cornerKickGoalCount, penaltyCount, penaltyGoalCount, bePenaltyCount,
        bePenaltySavedCount, offsideCount, (stealCount, .number = 28), slidingTackleCount, goalList, fastGoal,
        scoredTwiceCount, fastScoredTwice, hatTrickCount, fastHatTrick, dropPassCount, dropPassSucc, fancyCount,
        shootDoorpost, passiveFoulCount, longRangeGoal, divingSaveCount, defendSuccCount, passiveFancyCount,
        longRangeShot, strikerShootGoal, midfieldersPassRecv, backStealGoalCount, (capacity, .number = 100), team, rank,
        rankStar, accountID, level, vipLevel, matchWaitTime, formation, aiLevel, expectedScore,
        (changePlayers, .number = 200))
};

/// How a match ended.
ENUM(BattleResultType, Normal = 1, AdmitDefeat = 2, DisconnPunish = 3, VerifyDataNotEqual = 4)

/// A match that is over.
struct PlayerBattleResults : Message {
    int64_t roomID = 0;
    GameType gameType{};
    int battleDate = 0;
    int battleDuration = 0;                            ///< raw
    BattleResultType battleResultType{};
    bool isGiveReward = false;
    int64_t battleStartTime = 0, battleEndTime = 0;
    std::optional<PlayerBattleResult> TeamA;           ///< the side that holds the room
    std::optional<PlayerBattleResult> TeamB;
    // The LZ4 block format does not store the unpacked size, so whoever unpacks this has to know
    // or bound it.
    std::vector<uint8_t> pveVerifyData;                ///< the record to compute the match again, as one LZ4 block
    // The type is written with its namespace because the member has the same name, which would
    // otherwise change its meaning inside the struct.
    std::optional<msg_struct::ExBattleInfo> ExBattleInfo;
    int localMatchId = 0, leagueTurn = 0;
    std::optional<common::LocalLeaguePlayerBattleResult> localMatchBattle;
    std::string matchID;
    int cupID = 0, localmatchTeamID = 0, rankSeason = 0;
    std::vector<uint8_t> battlePointData;              ///< a `MatchDetails`, as one LZ4 block
    std::string clientRecordURL;
    std::optional<common::Version> recordVersion;
    // 16 to 19 and 24 to 49 are skipped: `localMatchBattle` is 15, `matchID` 20, `rankSeason` 23
    // and `battlePointData` 50.
    MESSAGE_PART(PlayerBattleResults,
        roomID, gameType, battleDate, battleDuration, battleResultType, isGiveReward, battleStartTime, battleEndTime,
        TeamA, TeamB, pveVerifyData, ExBattleInfo, localMatchId, leagueTurn, localMatchBattle, (matchID, .number = 20),
        cupID, localmatchTeamID, rankSeason, (battlePointData, .number = 50), clientRecordURL, recordVersion)
};

}  // namespace msg_struct
