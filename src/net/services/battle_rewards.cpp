// What a match brings: the game server is told how it ended, and answers with rewards. They wait in the room until the
// player has read the result.
#include "config/settings/login.h"
#include "config/settings/match.h"
#include "config/settings/switches.h"
#include "football/record_info.h"
#include "game/match/game_match.h"
#include "match/team/match_team.h"
#include "match/team/statistics.h"
#include "modules/lobby/qualifying.h"
#include "modules/settings.h"
#include "net/protocol/achievement_messages.h"
#include "net/protocol/result_messages.h"
#include "net/services/battle_results.h"
#include "net/services/game_server.h"
#include "platform/phone_services.h"
#include "platform/sdk.h"
#include "serialization/files.h"

using namespace msg_struct;

namespace {

/// By the number of its item.
constexpr int accountExperience = 4;
/// Kinds of rewards beside those of `battleRewardRecord`: for a stage, the first time and every other.
enum StageReward { tutorialFirst = 1, tutorialAgain, storyFirst, storyAgain };

void add(BattleRewardData4Lua& to, const rewardRecord& reward, int type) {
    to.addReward(accountExperience, reward.AccountExp, type);
    for (const ItemData& item : reward.Rewards) to.addReward(item.ItemID, item.ItemNum, type);
    for (const ItemData& man : reward.Footballers) to.addRewardFootballerId(man.ItemID, int(man.ItemNum), type);
}

bool isOneOf(GameType type, std::initializer_list<std::pair<int, int>> ranges) {
    return std::ranges::any_of(
        ranges, [&](const auto& range) { return range.first <= int(type) && int(type) <= range.second; });
}

bool isOver(const GameMatch* match) { return match && match->halfState == HalfType::Over; }

}  // namespace

// ---- the end ----

void BattleService::reqCloseBattle() {
    if (!room || room->nologin || room->waitResponseReq == WaitResponseReq::Cancel) return;
    if (room->isPve()) c2sGetPveVerifyFlag();
    else reqRewards();
}

/// The server cannot have watched a match against the computer. It may want to play it again.
void BattleService::c2sGetPveVerifyFlag() {
    room->waitResponseReq = WaitResponseReq::VerifyFlag;
    gameServer::ask<s2cGetPveVerifyFlag>(msg_struct::c2sGetPveVerifyFlag{.sn = room->roomId},
                                         [this](const s2cGetPveVerifyFlag& answer) {
                                             if (!room || room->waitResponseReq != WaitResponseReq::VerifyFlag) return;
                                             room->waitResponseReq = WaitResponseReq::None;
                                             room->flagNeedVerify = answer.flag;
                                             reqRewards();
                                         });
}

bool BattleService::onMainTcpReconnect() {
    const WaitResponseReq waiting = room ? room->waitResponseReq : WaitResponseReq::None;
    if (waiting == WaitResponseReq::Rewards) reqRewards();
    else if (waiting == WaitResponseReq::VerifyFlag) c2sGetPveVerifyFlag();
    else return false;
    return true;
}

// ---- the question: every kind of match has its own ----

void BattleService::reqRewards() {
    if (!room || room->nologin || room->roomType == BattleRoomType::Record) return;
    const GameType type = room->gameType();
    const auto unknown = [](int what) { XLogger::LogErrorFormat("不应该存在的比赛类型：{0}", what); };
    if (!room->isPve()) {
        if (isOneOf(type, {{-1, -1}, {-2, -2}, {1, 2}, {4, 5}, {24, 24}, {201, 210}})) reqRewards(type, false);
        else if (isOneOf(type, {{-8, -6}, {6, 8}, {21, 22}})) reqRewards(type, true);
        else unknown(int(type));
    } else {
        const GameMatch* const match = played.match;
        if (match && match->IsNeedCheckNewPlayerStrong() &&
            MatchCommonConfig::Singleton().countNewPlayerStrong >= match->GetPlayTeam()->info->NewPlayerStrongCount)
            GameSettingModule::Instance().SetCountNewPlayerStrong();
        switch (room->info.pMatchType) {
            using enum MatchTypeEnum;
            case Local_11v11:
                if (isOneOf(type, {{-310, -301}, {-210, -201}, {-22, -21}, {-8, -6}, {-2, -1}, {23, 23}, {301, 310}}))
                    reqRewards(type, true);
                else unknown(int(type));
                break;
            case Practice_11v11: C2SAdvanceEndPVEGame(); break;
            case Practice_Local: reqLeagueRewards(); break;
            case Practice_Newbie: case MatchTypeEnum::StoryStage: reqStageRewards(); break;
            default: unknown(int(room->info.pMatchType));
        }
    }
    AppsFlyer::trackMatchEvent(type);
}

void BattleService::reqRewards(GameType gameType, bool withResults) {
    c2sCompleteGame question{.roomID = room->roomId, .gameType = gameType};
    if (withResults) question.battleResults = getPlayerBattleResults(*room, played);
    room->waitResponseReq = WaitResponseReq::Rewards;
    gameServer::ask<s2cCompleteGame>(question, [this](const s2cCompleteGame& answer) { take(answer); });
}

void BattleService::take(const s2cCompleteGame& answer) {
    if (!room) return;
    room->waitResponseReq = WaitResponseReq::None;
    if (gameServer::showErrorCode(answer.errCode)) return;
    if (answer.rank) {
        QualifyingModule& ranked = QualifyingModule::Instance();
        ranked.curRankLevel = answer.rank->danID, ranked.rankGameStar = answer.rank->star;
    }
    if (isOneOf(answer.gameType, {{101, 130}})) callService("LocalMatchService", "saveTheMatchResult");
    for (const battleRewardRecord& each : answer.reward)
        if (each.reward) add(room->rewards, *each.reward, int(each.battleType));
    room->rewards.result = answer.gameResult;
    if (!answer.battleResults) return;
    for (const auto& side : {answer.battleResults->TeamA, answer.battleResults->TeamB})
        if (side && side->basic && side->basic->playerID == room->ownTeam.playerId)
            room->rewards.goalCount = side->basic->realScore;
}

/// "card:goals," for each scorer.
static std::string scorersOf(const MatchTeam& team) {
    std::string text;
    for (const auto& [card, goals] : team.statiticsData->goalList) text += formatText("{0}:{1},", card, goals);
    return text;
}

/// The lobby's scripts keep the league's table.
void BattleService::reqLeagueRewards() {
    if (!isOver(played.match)) return C2SAdvanceEndPVEGame();
    constexpr const char* league = "LocalMatchService";
    const MatchTeam &own = *played.match->GetPlayTeam(), &other = *played.match->GetOpponentTeam();
    const std::string ownScorers = own.score == 0 ? "" : scorersOf(own), otherScorers = scorersOf(other);
    setServiceField(league, "shooterMyInfo", ownScorers);
    setServiceField(league, "shooterOtherInfo", otherScorers);
    setServiceField(league, "myTeamScore", own.score);
    setServiceField(league, "oppoTeamScore", other.score);
    const std::string place = callService<std::string>(league, "getCurLocalMatchInfo").value_or("");
    PlayerBattleResults results = getPlayerBattleResults(*room, played);
    int ownId = 0, otherId = 0;
    if (std::sscanf(place.c_str(), "%d,%d,%d,%d", &results.localMatchId, &results.leagueTurn, &ownId, &otherId) != 4)
        return XLogger::LogErrorFormat("the league does not know this match: {0}", place);
    results.localMatchBattle.emplace();
    results.localMatchBattle->player = {.teamID = ownId, .inSoccer = own.score, .inSoccerDetail = ownScorers};
    results.localMatchBattle->ai = {.teamID = otherId, .inSoccer = other.score, .inSoccerDetail = otherScorers};
    room->waitResponseReq = WaitResponseReq::Rewards;
    gameServer::ask<s2cCompleteGame>(
        c2sCompleteGame{.roomID = room->roomId, .gameType = room->gameType(), .battleResults = std::move(results)},
        [this](const s2cCompleteGame& answer) { take(answer); });
}

void BattleService::reqStageRewards() {
    if (!isOver(played.match)) return C2SAdvanceEndPVEGame();
    const bool isStory = room->info.pMatchType == MatchTypeEnum::StoryStage;
    const int ownScore = played.match->GetPlayTeam()->score;
    if (!isWon(played.match)) {
        C2SAdvanceEndPVEGame();
        if (isStory) SdkManager::game.tip("CODETEXT_STORYSTAGE_MISSION_FAILURE");
        return;
    }
    const int stage = room->info.stageInfo ? room->info.stageInfo->stageId : 0;
    const bool isFirst = callService<int>("StageService", "getStageAchivementNum", stage).value_or(-1) == 0;
    const int type = isStory ? isFirst ? storyFirst : storyAgain : isFirst ? tutorialFirst : tutorialAgain;
    gameServer::ask<S2CStageAchieve>(
        C2SStageAchieve{.StageID = stage, .battleResult = getPlayerBattleResults(*room, played)},
        [this, type, goals = isStory ? ownScore : 0](const S2CStageAchieve& answer) {
            if (!room || gameServer::showErrorCode(answer.Ret)) return;
            for (const rewardRecord& reward : answer.Rewards) add(room->rewards, reward, type);
            room->rewards.result = 1;
            room->rewards.goalCount = goals;
        });
}

/// For others who want to watch it.
void BattleService::C2SUploadBattleRecord() const {
    if (!FuncSwitchConfig::Singleton().Toggle_RecordUpload || room->nologin || room->isPve() || !played.record) return;
    Writer out;
    write(out, *played.record);
    if (auto record = XLz4File::getFastLz4Bytes(out.bytes()))
        gameServer::say(msg_struct::C2SUploadBattleRecord{.RoomID = room->roomId, .ClientRecord = std::move(*record),
                                                                 .Version = LoginConfig::Singleton().version});
}
