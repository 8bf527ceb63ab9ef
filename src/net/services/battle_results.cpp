#include "net/services/battle_results.h"

#include <numeric>

#include "config/settings/login.h"
#include "core/log.h"
#include "football/record_info.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/report.h"
#include "match/team/match_team.h"
#include "match/team/statistics.h"
#include "modules/lobby/player.h"
#include "net/http/request.h"
#include "net/protocol/match_report.h"
#include "net/services/looks.h"
#include "platform/sdk.h"
#include "serialization/files.h"

using msg_struct::PlayerBattleResult, msg_struct::PlayerBattleResults;

namespace {

std::vector<uint8_t> packed(std::span<const uint8_t> bytes) {
    return XLz4File::getFastLz4Bytes(bytes).value_or(Bytes());
}

template <class List, class Count> int sum(const List& list, Count count) {
    return std::accumulate(list.begin(), list.end(), 0, [&](int all, const auto& one) { return all + one.*count; });
}

// ---- a side ----

std::optional<common::TeamEmblem> emblemOf(const TeamInfo& team) {
    msg_struct::playerData4Battle side;
    looks::back(team.emblem, side);
    return side.Emblem;
}

std::optional<common::GoalPlayerIdAndTime> first(const GoalPlayerIdAndTime& deed) {
    if (deed.playerId == 0) return {};
    return common::GoalPlayerIdAndTime{.goalPlayerID = deed.playerId, .goalTime = deed.goalTime};
}

/// What is known of a side whether it has played or not.
PlayerBattleResult sideOf(const TeamInfo& team, const BattleTeamFacts& facts) {
    PlayerBattleResult side{.EloScores = facts.eloScore,
                            .capacity = facts.capacity,
                            .rank = facts.rankLevel,
                            .rankStar = facts.rankStar,
                            .accountID = std::to_string(team.accountID),
                            .level = team.level,
                            .matchWaitTime = facts.waitTime,
                            .formation = team.formationID,
                            .aiLevel = team.controllerAIID};
    side.basic = {
        .playerID = team.accountID, .name = team.name, .Emblem = emblemOf(team), .avatarBoxID = team.avatarBoxID};
    for (size_t slot = 0; slot < team.playerList.size(); ++slot) {
        const auto& man = team.playerList[slot];
        if (!man) continue;
        const PlayerPropertyConfigData& card = man->recordConfig;
        const int uid = slot < facts.footballers.size() ? facts.footballers[slot].FootballerUID : 0;
        side.team.push_back({.footballerUID = uid,
                             .footballerID = card.ID,
                             .footballerName = card.name,
                             .score = card.score,
                             .level = card.level,
                             .upgradeLevel = card.grade,
                             .position = std::to_string(slot + 1)});
    }
    return side;
}

PlayerBattleResult getPlayerBattleResult(const MatchTeam& team, const BattleTeamFacts& facts) {
    const MatchStatiticsData& did = *team.statiticsData;
    PlayerBattleResult side = sideOf(*team.info, facts);
    msg_struct::PlayerBattleBasicResult& basic = *side.basic;
    basic.name = team.name;
    basic.score = team.score, basic.realScore = did.realScore, basic.goalCount = did.goalCount;
    basic.controlBallTime = int(did.controllBallTime.raw);
    basic.passCount = did.passCount, basic.passRecvCount = did.passRecvCount;
    basic.shootKickCount = did.shootKickCount, basic.shootHitCount = did.shootHitCount;
    basic.cornerBallCount = did.cornerKickCount, basic.foulCount = did.foulCount;
    basic.negativePassTime = did.negativePassTime, basic.flagrantFoulTime = did.flagrantFoulTime;
    basic.finalPenaltyGoalCount = team.penaltyBattleScore, basic.finalPenaltyShootCount = team.penaltyBattleCount;
    basic.yellowCardNum = sum(did.yellowCardList, &GoalPlayerIdAndCount::goalCount);
    basic.redCardNum = sum(did.redCardList, &GoalPlayerIdAndCount::goalCount);

    side.goalCount = did.goalCount, side.fumbleCount = did.fumbleCount, side.ownGoalCount = did.ownGoalCount;
    side.freeKickCount = did.freeKickCount, side.freeKickGoalCount = did.freeKickGoalCount;
    side.cornerKickGoalCount = did.cornerKickGoalCount;
    side.penaltyCount = did.penaltyCount, side.penaltyGoalCount = did.penaltyGoalCount;
    side.bePenaltyCount = did.bePenaltyCount, side.bePenaltySavedCount = did.bePenaltySavedCount;
    side.offsideCount = did.offsideCount, side.stealCount = did.stealCount,
    side.slidingTackleCount = did.slidingTackleCount;
    for (const auto& [card, goals] : did.goalList) side.goalList.push_back({.goalPlayerID = card, .goalCount = goals});
    side.fastGoal = first(did.fastGoal);
    side.scoredTwiceCount = did.scoredTwiceCount, side.fastScoredTwice = first(did.fastScoredTwice);
    side.hatTrickCount = did.hatTrickCount, side.fastHatTrick = first(did.fastHatTrick);
    side.dropPassCount = did.passThroughCount, side.dropPassSucc = did.passThroughRecvCount;
    side.fancyCount = did.spMoveCount, side.passiveFancyCount = did.fancyPassiveCount;
    side.shootDoorpost = did.ShootDoorpost, side.passiveFoulCount = did.PassiveFoulCount;
    side.longRangeShot = did.longShootCount, side.longRangeGoal = did.longShootGoalCount;
    side.divingSaveCount = did.divingSaveCount, side.defendSuccCount = did.defendSuccCount;
    side.strikerShootGoal = did.strikerShootGoal, side.midfieldersPassRecv = did.midfieldersPassRecv;
    side.backStealGoalCount = did.backStealGoalCount;
    side.changePlayers = team.subsLogs;
    return side;
}

/// As it stood when the line was cut.
PlayerBattleResult getPlayerBattleResult2(const TeamInfo& team, const BattleTeamFacts& facts,
                                          const RebattleTeamInfo& left, int score) {
    PlayerBattleResult side = sideOf(team, facts);
    side.basic->score = score;
    side.basic->yellowCardNum = sum(left.yellowCards, &KeyValue::value);
    side.basic->redCardNum = sum(left.redCards, &KeyValue::value);
    return side;
}

// ---- the report: what the match has noted, and what its statistics have ----

void addWays(battle_struct::MatchDetailsTeamData& side, const MatchStatiticsData& did, bool isFirst) {
    for (const auto& way : did.thermodynamicDataList) {
        const auto his =
            std::ranges::find(side.players, way.playerId, &battle_struct::MatchDetailsPlayerData::player_id);
        if (his == side.players.end()) continue;
        his->thermal_player_packet = isFirst ? way.thermodynamicIdListFirst : way.thermodynamicIdListSecond;
        his->run_distance = int((isFirst ? way.runDistanceFirst : way.runDistanceSecond).raw);
    }
}

battle_struct::MatchDetails detailsOf(const GameMatch& match) {
    battle_struct::MatchDetails details = toMessage(match.report->details);
    constexpr int64_t ticksOfMillisecond = 10'000;
    details.time = match.matchInfo->matchStartServerTime * ticksOfMillisecond;
    details.version = LoginConfig::Singleton().GetSVNRevision();
    const MatchTeam& users = *match.GetPlayTeam();
    for (const bool isFirst : {true, false}) {
        battle_struct::MatchDetailsData& half = *(isFirst ? details.first_half : details.second_half);
        half.thermal_ball_packet =
            isFirst ? match.ball->thermodynamicIdListFirst : match.ball->thermodynamicIdListSecond;
        const MatchStatiticsData& did = *users.statiticsData;              // only of his own side is so much known
        battle_struct::MatchDetailsTeamData& side = *(users.camp == TeamCamp::A ? half.team_a : half.team_b);
        addWays(side, did, isFirst);
        side.command = isFirst ? did.commandData_firstHalf : did.commandData_secondHalf;
        for (const PassivePlay& play : did.passivePlays)
            if ((play.half == HalfType::FirstHalf) == isFirst)
                half.negativeData.push_back({.frame = play.frame, .dealType = play.dealType});
    }
    return details;
}

}  // namespace

std::string getMatchId(const BattleRoomData& room) {
    const MatchInfo& match = room.info;
    if (match.stageInfo) return formatText("{0}({1})", match.stageInfo->stageName, match.stageInfo->stageId);
    if (match.pSyncType == FrameSyncType::PVP && room.roomId != 0) return std::to_string(room.roomId);
    return formatText("{0}_{1}", GamePlayerModule::Instance().id, match.matchStartServerTime);
}

bool isWon(const GameMatch* match) { return match && match->GetPlayTeam()->score > match->GetOpponentTeam()->score; }

PlayerBattleResults getPlayerBattleResults(const BattleRoomData& room, const BattleService::Played& played) {
    using enum msg_struct::BattleResultType;
    const MatchInfo& info = room.info;
    const BattleTeamFacts &home = room.selfHolding ? room.ownTeam : room.oppTeam,
                          &away = room.selfHolding ? room.oppTeam : room.ownTeam;
    PlayerBattleResults results{.roomID = room.roomId,
                                .gameType = room.gameType(),
                                .battleDuration = info.wholeTime * 1024,
                                .battleResultType = Normal,
                                .battleStartTime = info.matchStartServerTime,
                                .matchID = getMatchId(room),
                                .cupID = room.cupId};
    if (info.teamA && info.teamB)
        results.localmatchTeamID = (room.selfHolding ? info.teamB : info.teamA)->localmatchTeamID;

    if (const GameMatch* const match = played.match) {
        const MatchTeam &teamA = *match->TeamA, &teamB = *match->TeamB;
        const MatchStatiticsData& users = *match->GetPlayTeam()->statiticsData;
        results.battleDuration =
            int((teamA.statiticsData->controllBallTime + teamB.statiticsData->controllBallTime).raw);
        results.TeamA = getPlayerBattleResult(teamA, home);
        results.TeamB = getPlayerBattleResult(teamB, away);
        if (users.giveUp) results.battleResultType = AdmitDefeat;
        results.ExBattleInfo = users.exBattleInfo();
        results.battlePointData = packed(encode(detailsOf(*match)));
        return results;
    }

    // Who does not come back to a shoot-out has lost it.
    const RebattleInfo& left = info.rebattleInfo;
    constexpr int fullTime = 90, leastWin = 3;
    if (left.start_time <= fullTime || !info.needPenaltyBattle || left.teamA.score != left.teamB.score) return results;
    const int won = std::max(leastWin, left.teamA.score);
    results.battleResultType = AdmitDefeat;
    results.TeamA = getPlayerBattleResult2(*info.teamA, home, left.teamA, room.selfHolding ? 0 : won);
    results.TeamB = getPlayerBattleResult2(*info.teamB, away, left.teamB, room.selfHolding ? won : 0);
    return results;
}

void sendDetails(const GameMatch& match, const std::string& recordName) {
    const std::string& address = SdkManager::data.statistics;
    if (address.empty() || !LoginConfig::Singleton().couldUseGM()) return;
    XLogger::Log("发送数据给Ledgr ...");
    battle_struct::MatchDetails details = detailsOf(match);
    details.recordFileNameInfo = recordName;
    const Bytes bytes = encode(details);
    XHttpRequest::Post(address + "/upload/match", std::string(bytes.begin(), bytes.end()));
}
