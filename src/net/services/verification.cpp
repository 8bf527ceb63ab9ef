#include "net/services/verification.h"

#include <algorithm>
#include <stdexcept>
#include <tuple>

#include "core/log.h"
#include "core/timers.h"
#include "football/commands.h"
#include "match/kinds/match_factory.h"
#include "match/team/match_team.h"
#include "modules/lobby/line_up.h"
#include "net/services/battle_answers.h"
#include "serialization/binary.h"

namespace {

constexpr int TeamInfo::* settings[] = {&TeamInfo::SwitchMode, &TeamInfo::DefenceHelpMode, &TeamInfo::DefenceMode, nullptr,
    &TeamInfo::responseForDirectionMode, &TeamInfo::SwitchContinueMove, &TeamInfo::HalfStateReqSwitch,
    &TeamInfo::AutoPassToPassThrough, &TeamInfo::passTargetSelectWeight};
constexpr size_t substitutions = 3;                    // the one that is an enumeration

// ---- into the record ----

std::vector<uint8_t> bytesOf(const FrameInfo& frame, TeamCamp side) {
    const auto& input = frame.input(side);
    if (!input || !input->Command) return {};
    Writer out;
    write(out, input->Command);
    return {out.bytes().begin(), out.bytes().end()};
}

/// What a match needs to know besides stands behind the settings, so that the record keeps its form.
std::vector<int> settingsOf(const TeamInfo& team, const MatchInfo& setUp) {
    std::vector<int> all;
    for (size_t i = 0; i < std::size(settings); ++i)
        all.push_back(i == substitutions ? int(team.subsAutoMode) : team.*settings[i]);
    all.insert(all.end(), {team.NewPlayerStrongCount, setUp.unSyncAILevel, setUp.stageInfo ? setUp.stageInfo->stageId : 0});
    if (!team.coach) return all;
    const CoachInfo& coach = *team.coach;
    all.insert(all.end(), {coach.CoachID, coach.Level, coach.RelativeExp, coach.BreakLevel});
    for (const BadgeInfo& badge : coach.Badges) all.insert(all.end(), {badge.Type, badge.Level});
    return all;
}

VerifyTeamData teamData(const TeamInfo& team, const MatchInfo& setUp, XNumber expectedScore) {
    VerifyTeamData data{.ExpectedScore = expectedScore.floor(), .Settings = settingsOf(team, setUp), .AILevel = team.controllerAIID,
                        .PropertyEffect = int(team.ai_team_propertycoefficient.raw)};
    data.Formation = {.FormationID = team.formationID, .Kicks = team.defaultKickBallLocationIndexes};
    const auto list = [&](const auto& men, std::vector<int>& ids) {
        for (const auto& man : men) {
            if (!man) continue;
            const PlayerPropertyConfigData& card = man->recordConfig;
            ids.push_back(man->uniqID);
            data.Players.push_back({man->uniqID, card.ID, card.grade, card.level, card.spmove_list});
        }
    };
    list(team.playerList, data.Formation.Mains);
    list(team.benchPlayerList, data.Formation.Subs);
    return data;
}

// ---- out of the record ----

/// `match` gets what both sides have noted of it.
TeamInfo teamOf(const VerifyTeamData& data, TeamCamp camp, bool isAi, MatchInfo& match) {
    if (data.Settings.size() < std::size(settings)) throw std::runtime_error("a team without its settings");
    TeamInfo team{.formationID = data.Formation.FormationID, .location = camp == TeamCamp::A ? TeamPosition::Left : TeamPosition::Right,
                  .camp = camp, .controllType = isAi ? ControllerType::AI : ControllerType::Manual,
                  .controllerAIID = data.AILevel, .ai_team_propertycoefficient = XNumber::create_row(data.PropertyEffect),
                  .defaultKickBallLocationIndexes = data.Formation.Kicks};
    size_t place = 0;
    const auto next = [&] { return place < data.Settings.size() ? data.Settings[place++] : 0; };
    for (size_t i = 0; i < std::size(settings); ++i)
        if (i == substitutions) team.subsAutoMode = SubsAutoMode(next());
        else team.*settings[i] = next();
    team.NewPlayerStrongCount = next();
    match.unSyncAILevel = next();
    if (const int stage = next()) match.stageInfo = MatchStageInfo{.stageId = stage};
    if (place < data.Settings.size()) {
        CoachInfo& coach = team.coach.emplace();
        for (int* const value : {&coach.CoachID, &coach.Level, &coach.RelativeExp, &coach.BreakLevel}) *value = next();
        while (place < data.Settings.size()) {
            BadgeInfo& badge = coach.Badges.emplace_back();
            badge.Type = next();
            badge.Level = next();
        }
    }
    const auto lineUp = [&](const std::vector<int>& ids, auto& men, int number) {
        for (const int id : ids) {
            const auto found = std::ranges::find(data.Players, id, &VerifyPlayerData::UID);
            if (found == data.Players.end()) throw std::runtime_error("a line-up names somebody whom the team does not have");
            const PlayerPropertyConfigData card = GetPlayerConfig(found->ID, found->Level, found->Grade, found->Skills);
            men.push_back(MatchPlayerInfo{.uniqID = number++, .recordConfig = card, .config = card});
        }
    };
    lineUp(data.Formation.Mains, team.playerList, int(camp) * 1000);
    lineUp(data.Formation.Subs, team.benchPlayerList, int(camp) * 1000 + 2000);
    return team;
}

/// Which match belongs to a kind of game, and who made its frames.
struct Played { int from, to; MatchTypeEnum type; FrameSyncType sync; };
constexpr Played kinds[] = {
    {0, 0, MatchTypeEnum::Local_11v11, FrameSyncType::PVE},       {9, 9, MatchTypeEnum::StoryStage, FrameSyncType::PVE},
    {12, 12, MatchTypeEnum::StoryStage, FrameSyncType::PVE},      {10, 10, MatchTypeEnum::Practice_11v11, FrameSyncType::PVE},
    {11, 11, MatchTypeEnum::Practice_Newbie, FrameSyncType::PVE}, {101, 199, MatchTypeEnum::Practice_Local, FrameSyncType::PVE},
    {301, 310, MatchTypeEnum::Local_11v11, FrameSyncType::PVE},   {1, 8, MatchTypeEnum::Online_11v11, FrameSyncType::PVP},
    {21, 22, MatchTypeEnum::Online_11v11, FrameSyncType::PVP},    {24, 24, MatchTypeEnum::Online_11v11, FrameSyncType::PVP},
    {202, 210, MatchTypeEnum::Online_11v11, FrameSyncType::PVP},  {23, 23, MatchTypeEnum::Local_11v11, FrameSyncType::PVM},
    {-3, -1, MatchTypeEnum::Local_11v11, FrameSyncType::PVM},     {-8, -6, MatchTypeEnum::Local_11v11, FrameSyncType::PVM},
    {-22, -21, MatchTypeEnum::Local_11v11, FrameSyncType::PVM},   {-210, -202, MatchTypeEnum::Local_11v11, FrameSyncType::PVM},
    {-310, -301, MatchTypeEnum::Local_11v11, FrameSyncType::PVM}};

// ---- the verdict ----

/// Hears the check values of the match that is played again, and compares them with both reports.
struct Comparison {
    const VerifyResultData& job;
    const bool isOnline;
    VerifyResult& verdict;
    int heard = 0;
    bool differs = false;

    void operator()(int index, int value) {
        if (!isOnline) index = heard++;                // matches on one device count from their first
        const std::vector<int>&a = job.KeyDataTeamA.SnapHashs, &b = job.KeyDataTeamB.SnapHashs;
        if (index < 0 || size_t(index) >= std::min(a.size(), b.size()) || differs) return;
        const int reportedA = a[size_t(index)], reportedB = b[size_t(index)];
        const auto agrees = [&](int reported) { return reported == 0 || reported == value; };
        if (agrees(reportedA) && agrees(reportedB)) return;
        differs = true;
        verdict.IsTeamACheat = value != reportedA;
        verdict.IsTeamBCheat = value != reportedB;
        XLogger::LogErrorFormat("校验出作弊情况  MatchUID:{0}, GameType:{1}, Index:{2}, TeamAHash:{3}, TeamBHash:{4}, VerifyHash:{5}",
                                job.MatchUID, job.GameType, index, reportedA, reportedB, value);
    }
};

/// Where a match is played again. The rules let a side lose here as on the phone; between two players the server decides,
/// and its frames end there.
struct JudgedRoom final : BattleAnswers {
    GameMatch& match;
    JudgedRoom(GameMatch& match, GameType game) : match(match) { rules.setGameType(game); }
    void admitDefeatForFouls() override { admitDefeat(); }
    void admitDefeatForPassivePlay(const std::string&) override { admitDefeat(); }
    void admitDefeat() override {
        if (match.matchInfo->pSyncType == FrameSyncType::PVP) return;
        match.GetPlayTeam()->GiveUp();
        match.TerminateAndLeave();
    }
};

/// With which goals of A and of B the match may have ended. Who gives up does so between two frames, and then there are no
/// more: of that the record says nothing.
std::vector<std::pair<int, int>> possibleScores(const GameMatch& match) {
    MatchTeam &a = *match.TeamA, &b = *match.TeamB;
    std::vector<std::pair<int, int>> scores{{a.score, b.score}};
    for (MatchTeam* const loser : {&a, &b}) {
        const bool isUsers = match.matchInfo->pSyncType == FrameSyncType::PVP || loser == match.GetPlayTeam();
        if (match.over || !isUsers) continue;
        loser->GiveUp();
        scores.push_back({a.score, b.score});
        std::tie(a.score, b.score) = scores.front();
    }
    return scores;
}

/// The device that played against the computer has made all of the record's frames, also those of the other side.
bool isForged(const FrameInfo& frame, TeamCamp own) {
    const TeamCamp computers = own == TeamCamp::A ? TeamCamp::B : TeamCamp::A;     // it has no thumbs
    if (frame.getCommand(computers) || frame.getOperation(computers) != FrameInfo::absent) return true;
    return std::ranges::any_of(std::array{TeamCamp::A, TeamCamp::B}, [&](TeamCamp side) {
        const ICommand* const command = frame.getCommand(side);
        return command && isForged(*command, side, false);
    });
}

VerifyResult playAgain(const VerifyResultData& job, const std::string& version) {
    VerifyResult verdict{.Version = version};
    MatchInfo setUp = getMatchInfo(job);
    const std::unique_ptr<GameMatch> match = MatchFactory::create(setUp);
    JudgedRoom room(*match, setUp.pGameType);
    match->room = &room;
    match->Create(setUp);
    match->Back2Init();
    Comparison compare{job, setUp.pSyncType == FrameSyncType::PVP, verdict};
    match->HookVerifyHash = [&](int index, int value) { compare(index, value); };
    if (job.Record_.Frames.empty()) return XLogger::LogError("没有找到帧操作数据"), verdict;
    for (size_t i = 0; i < job.Record_.Frames.size() && !match->over; ++i) {
        const FrameInfo frame = getFrameInfo(job.Record_.Frames[i], int(i));
        if (setUp.pSyncType != FrameSyncType::PVP && isForged(frame, setUp.mySide)) {
            XLogger::LogErrorFormat("MatchUID:{0}: no game sends the command in {1}", job.MatchUID, frame.ToString());
            verdict.IsTeamACheat = verdict.IsTeamBCheat = true;
            return verdict;
        }
        match->FixedUpdate(frame);
        if (compare.differs) return verdict;
    }
    const auto scores = possibleScores(*match);
    const auto told = [](const VerifyKeyData& report) { return std::pair(report.ScoreTeamA, report.ScoreTeamB); };
    verdict.IsTeamACheat = !std::ranges::count(scores, told(job.KeyDataTeamA));
    verdict.IsTeamBCheat = !std::ranges::count(scores, told(job.KeyDataTeamB));
    const bool agree = !verdict.IsTeamACheat && told(job.KeyDataTeamA) == told(job.KeyDataTeamB);
    std::tie(verdict.ScoreTeamA, verdict.ScoreTeamB) = agree ? told(job.KeyDataTeamA) : scores.front();
    return verdict;
}

}  // namespace

bool canBeVerified(const RecordInfo& played) {
    return played.matchInfo.pMatchType != MatchTypeEnum::Practice_Newbie && played.frameList.size() < RecordInfo::longest;
}

VerifyResultData verificationRecord(const PlayedForVerification& match) {
    const MatchInfo& setUp = match.played.matchInfo;
    VerifyResultData record{.MatchUID = match.matchId, .MatchEndTime = int(uint32_t(XTimeManager::Singleton().getServerTime())),
                            .GameType = int(setUp.pGameType), .VerifyReason = "抽查"};
    const auto report = [&](const TeamInfo& team) {
        return VerifyKeyData{0, team.name, match.version, match.scoreA, match.scoreB, match.snapHashs, team.controllType == ControllerType::AI};
    };
    record.KeyDataTeamA = report(*setUp.teamA);
    record.KeyDataTeamB = report(*setUp.teamB);
    record.KeyDataResult = {match.version, false, false, match.scoreA, match.scoreB};
    VerifyMatchData& data = record.Record_;
    data = {.GameType = int(setUp.pGameType), .SceneId = setUp.pSceneId, .BallId = setUp.pBallId, .RandomSeed = setUp.pRandomSeed,
            .EnableDynamicDiffcult = setUp.aiLevelLimit, .FluctuateScore = setUp.expectedScore.z.floor(),
            .RebattleInfo = {setUp.rebattleInfo}, .TeamA = teamData(*setUp.teamA, setUp, setUp.expectedScore.x),
            .TeamB = teamData(*setUp.teamB, setUp, setUp.expectedScore.y)};
    for (const FrameInfo& frame : match.played.frameList)
        data.Frames.push_back({frame.getOperation(TeamCamp::A), bytesOf(frame, TeamCamp::A),
                               frame.getOperation(TeamCamp::B), bytesOf(frame, TeamCamp::B)});
    return record;
}

MatchInfo getMatchInfo(const VerifyResultData& job) {
    const VerifyMatchData& data = job.Record_;
    const auto kind = std::ranges::find_if(kinds, [&](const Played& each) { return each.from <= data.GameType && data.GameType <= each.to; });
    if (kind == std::end(kinds)) throw std::runtime_error("there is no match for the game " + std::to_string(data.GameType));
    BattleRules rules;
    rules.setGameType(GameType(data.GameType));
    MatchInfo info = newMatchInfo(0);
    info.pMatchType = kind->type;
    info.pSyncType = kind->sync;
    info.pGameType = GameType(data.GameType);
    info.pSceneId = data.SceneId, info.pBallId = data.BallId, info.pRandomSeed = data.RandomSeed;
    info.aiLevelLimit = data.EnableDynamicDiffcult;
    info.expectedScore = {data.TeamA.ExpectedScore, data.TeamB.ExpectedScore, data.FluctuateScore};
    info.needPenaltyBattle = rules.needPenaltyBattle();
    info.match_negative = rules.MatchNegative();
    info.dynamic_ai_enable = rules.config()->dynamic_ai_enable == 1;
    info.teamA = teamOf(data.TeamA, TeamCamp::A, job.KeyDataTeamA.IsAi, info);
    info.teamB = teamOf(data.TeamB, TeamCamp::B, job.KeyDataTeamB.IsAi, info);
    if (data.RebattleInfo.info) info.rebattleInfo = *data.RebattleInfo.info;
    info.mySide = job.KeyDataTeamA.IsAi && !job.KeyDataTeamB.IsAi ? TeamCamp::B : TeamCamp::A;
    info.kickoffSide = TeamCamp::A;
    return info;
}

FrameInfo getFrameInfo(const VerifyFrameData& data, int index) {
    const auto input = [](uint32_t operation, const std::vector<uint8_t>& bytes) {
        return FrameInput{operation, bytes.empty() ? nullptr : readCommand(bytes)};
    };
    return {.FrameNum = index, .TeamAInputs = input(data.TeamAOp, data.TeamACmd), .TeamBInputs = input(data.TeamBOp, data.TeamBCmd)};
}

void verifyMatch(VerifyResultData& job, const std::string& version) {
    XLogger::LogFormat("开始校验数据: MatchUID:{0}, GameType:{1}, TeamAData:{2}, TeamBData:{3}", job.MatchUID, job.GameType,
                       job.KeyDataTeamA.ToJson(), job.KeyDataTeamB.ToJson());
    const double start = Clock::real();
    job.KeyDataResult = {.Version = version};          // for what cannot be played: never its sender's score
    if (!runGuarded("verification of a match", [&] { job.KeyDataResult = playAgain(job, version); })) return;
    XLogger::LogFormat("完成校验数据: MatchUID:{0}, GameType:{1}, ResultData:{2}, CostTime:{3}", job.MatchUID, job.GameType,
                       job.KeyDataResult.ToJson(), Clock::real() - start);
}
