// What a match brings: the game server is told how it ended, and answers with rewards. They wait in the room until the
// player has read the result.
#include "config/settings/login.h"
#include "config/settings/match.h"
#include "config/settings/switches.h"
#include "football/record_info.h"
#include "match/game_match.h"
#include "match/team/match_team.h"
#include "match/team/statistics.h"
#include "modules/lobby/player.h"
#include "modules/lobby/qualifying.h"
#include "net/protocol/achievement_messages.h"
#include "net/protocol/result_messages.h"
#include "net/services/battle_results.h"
#include "net/services/game_server.h"
#include "net/services/verification.h"
#include "platform/phone_services.h"
#include "platform/sdk.h"
#include "resources/settings.h"
#include "serialization/binary.h"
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

/// Or about to be: a match says so while it ends.
bool isOver(const GameMatch* match) {
    return match && (match->halfState == HalfType::Over || match->GameStateType() == MatchStateEnum::Leave);
}

}  // namespace

/// What the server is still to hear of a match that is over. It waits here as long as that takes: the player may have left
/// the match, and lost his line, long before.
struct BattleService::FinishedMatch {
    std::shared_ptr<BattleRoomData> room;              ///< its `waitResponseReq` says what has no answer yet
    int64_t player = 0;
    bool isAsked = false;                              ///< over the present line
    std::optional<VerifyResultData> record;            ///< with which it can be played again
    /// How it ended. Neither, when it brings nothing.
    std::optional<c2sCompleteGame> game;
    std::optional<C2SStageAchieve> stage;
    int stageReward = 0, goals = 0;
};

static constexpr int64_t notHis = -1;                  // a question of another kind
/// Whose answer has come. A server need not say the number, and a short match ends before it has one; then answers come in
/// the order of the questions. Null for a question that was asked twice, and answered before.
static auto whose(const auto& finished, WaitResponseReq question, int64_t number, auto numberOf) {
    constexpr int64_t unknown = 1;                     // or 0
    const auto find = [&](auto fits) {
        const auto found = std::ranges::find_if(finished, [&](const auto& match) {
            const int64_t its = numberOf(*match);
            return match->room->waitResponseReq == question && its != notHis && fits(its);
        });
        return found == finished.end() ? nullptr : *found;
    };
    const auto his = find([&](int64_t its) { return its == number; });
    return his ? his : find([&](int64_t its) { return number <= unknown || its <= unknown; });
}

// ---- the end ----

/// The next match helps him less.
static void countNewcomersMatch(const GameMatch& match) {
    if (match.IsNeedCheckNewPlayerStrong() &&
        MatchCommonConfig::Singleton().countNewPlayerStrong >= match.GetPlayTeam()->info->NewPlayerStrongCount)
        GameSettingModule::Instance().SetCountNewPlayerStrong();
}

void BattleService::reqCloseBattle() {
    if (!room || room->nologin || room->waitResponseReq == WaitResponseReq::Cancel) return;
    if (room->isPve() && played.match) countNewcomersMatch(*played.match);
    const bool hasServer = GamePlayerModule::Instance().id > 0;        // or had one, which may come back
    if (!hasServer) return;
    const auto match = std::make_shared<FinishedMatch>(FinishedMatch{.room = room, .player = GamePlayerModule::Instance().id});
    describeEnd(*match);
    // The server cannot have watched a match against the computer. It may want to play it again.
    if (room->isPve() && played.match && played.record && canBeVerified(*played.record))
        match->record = verificationRecord({*played.record, "", LoginConfig::Singleton().version, played.match->TeamA->score,
                                            played.match->TeamB->score, room->snapHashs});
    room->waitResponseReq = room->isPve() ? WaitResponseReq::VerifyFlag : WaitResponseReq::Rewards;
    finished.push_back(match);
    askAboutFinished();
}

void BattleService::askAboutFinished() {
    for (const auto& match : std::vector(finished.begin(), finished.end())) {
        if (std::exchange(match->isAsked, true)) continue;
        BattleRoomData& its = *match->room;
        const auto answered = [this](const auto& answer) { take(answer); };
        if (match->game) match->game->roomID = its.roomId;             // a short match ends before it has a number
        if (its.waitResponseReq == WaitResponseReq::VerifyFlag)
            gameServer::ask<s2cGetPveVerifyFlag>(msg_struct::c2sGetPveVerifyFlag{.sn = its.roomId}, answered);
        else if (match->game) gameServer::ask<s2cCompleteGame>(*match->game, answered);
        else if (match->stage) gameServer::ask<S2CStageAchieve>(*match->stage, answered);
        else its.waitResponseReq = WaitResponseReq::None, C2SAdvanceEndPVEGame(its);
    }
    closeFinished();
}

/// Those to which all is answered.
void BattleService::closeFinished() {
    std::vector<std::shared_ptr<FinishedMatch>> closed;
    std::erase_if(finished, [&closed](const auto& match) {
        const WaitResponseReq waits = match->room->waitResponseReq;
        if (waits == WaitResponseReq::VerifyFlag || waits == WaitResponseReq::Rewards) return false;
        closed.push_back(match);
        return true;
    });
    for (const auto& match : closed)
        if (const auto goOn = std::exchange(match->room->answered, nullptr)) goOn();
}

bool BattleService::onMainTcpReconnect() {
    std::erase_if(finished, [](const auto& match) { return match->player != GamePlayerModule::Instance().id; });
    for (const auto& match : finished) match->isAsked = false;
    askAboutFinished();
    const bool isBehind = isRoomOver && !isPlayedOut;  // he still sees its last minutes
    return room && (isBehind || std::ranges::count(finished, room, &FinishedMatch::room));
}

bool BattleService::isFinished(int64_t roomId) const {
    return std::ranges::any_of(finished, [roomId](const auto& match) { return match->room->roomId == roomId; });
}

void BattleService::take(const s2cGetPveVerifyFlag& answer) {
    const auto match = whose(finished, WaitResponseReq::VerifyFlag, answer.sn, [](const auto& each) { return each.room->roomId; });
    if (!match) return;
    match->room->waitResponseReq = WaitResponseReq::Rewards;
    match->isAsked = false;
    auto* const results = match->game ? &match->game->battleResults : match->stage ? &match->stage->battleResult : nullptr;
    if (results && *results) (*results)->roomID = match->room->roomId;
    if (answer.flag && match->record && results && *results) {
        match->record->MatchUID = std::to_string(match->room->roomId);
        Writer out;
        write(out, *match->record);
        (*results)->pveVerifyData = XLz4File::getFastLz4Bytes(out.bytes()).value_or(Bytes());
    }
    askAboutFinished();
}

// ---- the question: every kind of match has its own ----

void BattleService::describeEnd(FinishedMatch& end) const {
    const GameType type = room->gameType();
    const auto unknown = [](int what) { XLogger::LogErrorFormat("不应该存在的比赛类型：{0}", what); };
    const auto ask = [&](bool withResults) {
        end.game = {.roomID = room->roomId, .gameType = type};
        if (withResults) end.game->battleResults = getPlayerBattleResults(*room, played);
    };
    if (!room->isPve()) {
        if (isOneOf(type, {{-1, -1}, {-2, -2}, {1, 2}, {4, 5}, {24, 24}, {201, 210}})) ask(false);
        else if (isOneOf(type, {{-8, -6}, {6, 8}, {21, 22}})) ask(true);
        else unknown(int(type));
    } else {
        switch (room->info.pMatchType) {
            using enum MatchTypeEnum;
            case Local_11v11:
                if (isOneOf(type, {{-310, -301}, {-210, -201}, {-22, -21}, {-8, -6}, {-2, -1}, {23, 23}, {301, 310}})) ask(true);
                else unknown(int(type));
                break;
            case Practice_11v11: break;
            case Practice_Local: describeLeagueMatch(end); break;
            case Practice_Newbie: case MatchTypeEnum::StoryStage: describeStage(end); break;
            default: unknown(int(room->info.pMatchType));
        }
    }
    AppsFlyer::trackMatchEvent(type);
}

void BattleService::take(const s2cCompleteGame& answer) {
    const auto match = whose(finished, WaitResponseReq::Rewards, answer.roomID, [](const auto& each) { return each.game ? each.room->roomId : notHis; });
    if (!match) return;
    match->room->waitResponseReq = WaitResponseReq::None;
    if (match->room == room) needResetPause.setProperty(true);         // not the pause of the next match
    if (!gameServer::showErrorCode(answer.errCode)) reward(*match->room, answer);
    closeFinished();
}

void BattleService::reward(BattleRoomData& its, const s2cCompleteGame& answer) {
    if (answer.rank) {
        QualifyingModule& ranked = QualifyingModule::Instance();
        ranked.curRankLevel = answer.rank->danID, ranked.rankGameStar = answer.rank->star;
    }
    if (isOneOf(answer.gameType, {{101, 130}})) callService("LocalMatchService", "saveTheMatchResult");
    for (const battleRewardRecord& each : answer.reward)
        if (each.reward) add(its.rewards, *each.reward, int(each.battleType));
    its.rewards.result = answer.gameResult;
    if (!answer.battleResults) return;
    for (const auto& side : {answer.battleResults->TeamA, answer.battleResults->TeamB})
        if (side && side->basic && side->basic->playerID == its.ownTeam.playerId)
            its.rewards.goalCount = side->basic->realScore;
}

/// "card:goals," for each scorer.
static std::string scorersOf(const MatchTeam& team) {
    std::string text;
    for (const auto& [card, goals] : team.statiticsData->goalList) text += formatText("{0}:{1},", card, goals);
    return text;
}

/// The lobby's scripts keep the league's table.
void BattleService::describeLeagueMatch(FinishedMatch& end) const {
    if (!isOver(played.match)) return;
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
    end.game = {.roomID = room->roomId, .gameType = room->gameType(), .battleResults = std::move(results)};
}

void BattleService::describeStage(FinishedMatch& end) const {
    const bool isStory = room->info.pMatchType == MatchTypeEnum::StoryStage;
    if (isOver(played.match) && !isWon(played.match) && isStory) SdkManager::game.tip("CODETEXT_STORYSTAGE_MISSION_FAILURE");
    if (!isOver(played.match) || !isWon(played.match)) return;
    const int stage = room->info.stageInfo ? room->info.stageInfo->stageId : 0;
    const bool isFirst = callService<int>("StageService", "getStageAchivementNum", stage).value_or(-1) == 0;
    end.stageReward = isStory ? isFirst ? storyFirst : storyAgain : isFirst ? tutorialFirst : tutorialAgain;
    end.goals = isStory ? played.match->GetPlayTeam()->score : 0;
    end.stage = {.StageID = stage, .battleResult = getPlayerBattleResults(*room, played)};
}

/// Only the tutorial says why the server refuses it.
void BattleService::take(const S2CStageAchieve& answer) {
    const auto match = whose(finished, WaitResponseReq::Rewards, answer.ID, [](const auto& each) { return each.stage ? each.stage->StageID : notHis; });
    if (!match) return;
    match->room->waitResponseReq = WaitResponseReq::None;
    const bool isStory = match->room->info.pMatchType == MatchTypeEnum::StoryStage;
    if (answer.Ret == 0) {
        for (const rewardRecord& reward : answer.Rewards) add(match->room->rewards, reward, match->stageReward);
        match->room->rewards.result = 1;
        match->room->rewards.goalCount = match->goals;
    } else if (!isStory) gameServer::showErrorCode(answer.Ret);
    closeFinished();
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
