// Matches against the computer that can go on after the line was cut: the server knows their set-up from the beginning,
// and from then on where they stand.
#include "config/preferences.h"
#include "core/timers.h"
#include "net/protocol/result_messages.h"
#include "net/services/battle_results.h"
#include "net/services/game_server.h"
#include "net/services/looks.h"
#include "serialization/binary.h"

using namespace msg_struct;

static playerData4Battle sideOf(const BattleTeamFacts& facts, const TeamInfo& team, XNumber expectedScore) {
    playerData4Battle side{
        .playerID = team.accountID,
        .lineup = facts.lineup,
        .footballerInLineup = facts.footballers,
        .nickName = team.name,
        .level = team.level,
        .teamShortName = team.shortName,
        .avatarBoxID = team.avatarBoxID,
        .soccerShoes = team.soccerShoes,
        .eloScore = facts.eloScore,
        .danID = facts.rankLevel,
        .danStar = facts.rankStar,
        .accountID = facts.sdk_accountId,
        .robotLevel = team.controllerAIID,
        .WaitTime = facts.waitTime,
        .formation = team.formationID,
        .capacity = facts.capacity,
        .expectedScore = expectedScore.floor(),
        .clientSettings = {team.SwitchMode, team.DefenceHelpMode, team.DefenceMode, int(team.subsAutoMode),
                           team.responseForDirectionMode, team.SwitchContinueMove, team.HalfStateReqSwitch,
                           team.AutoPassToPassThrough, team.passTargetSelectWeight}};
    for (const ClothInfo& kit : facts.clothes) side.clothData.push_back(looks::back(kit));
    side.RoleTitleIDData = {.roleTitleBoxID = team.titleBoxId,
                            .roleTitlePrefixID = team.titlePrefixId,
                            .roleTitleSuffixID = team.titleSuffixId};
    looks::back(team.emblem, side);
    looks::back(team.sponsor, side);
    looks::guildBack(team.guildEmblem, side);
    side.Guild->Name = team.guildName;
    side.Guild->Position = team.guildPosition;
    return side;
}

static ReBattleData getRebattleData(const BattleRoomData& room) {
    const MatchInfo& match = room.info;
    const TeamInfo &own = room.selfHolding ? *match.teamA : *match.teamB,
                   &other = room.selfHolding ? *match.teamB : *match.teamA;
    ReBattleData data{.battle_type = room.battle_type, .ownClothId = room.ownTeam.clothId.getProperty(),
                      .oppClothId = room.oppTeam.clothId.getProperty(), .localmatchTeamID = other.localmatchTeamID};
    if (match.stageInfo) data.stageId = match.stageInfo->stageId, data.matchID = getMatchId(room);
    battleInfo4Room& info = data.battleInfo4Room.emplace();
    info.roomID = room.roomId, info.gameType = room.gameType(), info.cupID = room.cupId;
    info.holding = room.selfHolding;
    info.randomSeed = match.pRandomSeed, info.Ball = match.pBallId, info.FootballField = match.pSceneId;
    info.dynamicDiffcultBool = match.aiLevelLimit;
    info.myBattleInfo = sideOf(room.ownTeam, own, room.selfHolding ? match.expectedScore.x : match.expectedScore.y);
    info.opBattleInfo = sideOf(room.oppTeam, other, room.selfHolding ? match.expectedScore.y : match.expectedScore.x);
    return data;
}

void BattleService::C2SStartPVEGame() {
    if (!isResumable() || room->info.rebattleInfo.sended) return;
    registered = room;
    gameServer::ask<S2CStartPVEGame>(msg_struct::C2SStartPVEGame{.reBattleData = getRebattleData(*room)},
                                     [this](const S2CStartPVEGame& answer) {
                                         const auto its = registered.lock();
                                         if (its && !gameServer::showErrorCode(answer.errCode)) its->roomId = answer.roomID;
                                     });
}

void BattleService::C2SPVEBattleSnap(const RebattleInfo& point) {
    if (!isResumable()) return;
    RebattleInfo now = point;
    now.server_time = XTimeManager::Singleton().getServerTime();
    Writer out;
    write(out, now);
    gameServer::ask<S2CPVEBattleDelta>(
        C2SPVEBattleDelta{.data = {out.bytes().begin(), out.bytes().end()}},
        [](const S2CPVEBattleDelta& answer) { gameServer::showErrorCode(answer.errCode); });
}

/// Should the server not hear of it, the next login tells it again.
void BattleService::C2SAdvanceEndPVEGame() { if (room) C2SAdvanceEndPVEGame(*room); }

void BattleService::C2SAdvanceEndPVEGame(BattleRoomData& its) {
    if (!its.needReEnterPVE()) return;
    its.waitResponseReq = WaitResponseReq::Cancel;
    gameServer::say(msg_struct::C2SAdvanceEndPVEGame{.gameType = its.gameType()});
    constexpr int64_t unknownToServer = 1;
    if (its.roomId == unknownToServer) return;
    XPlayerPrefs::Singleton().exitBattleData = ExitBattleData{its.roomId, its.gameType()};
    XPlayerPrefs::Singleton().save();
}

void BattleService::C2SCancelReBattle() {
    if (room)
        gameServer::ask<S2CCancelReBattle>(
            msg_struct::C2SCancelReBattle{.data = getRebattleData(*room)},
            [](const S2CCancelReBattle& answer) { gameServer::showErrorCode(answer.errCode); });
}
