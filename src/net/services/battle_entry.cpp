#include "net/services/battle_entry.h"

#include <cstdlib>

#include "coach/set_up.h"
#include "config/settings/match.h"
#include "core/log.h"
#include "core/timers.h"
#include "game/tutorial/stage.h"
#include "modules/lobby/line_up.h"
#include "modules/settings.h"
#include "net/services/battle_room.h"
#include "net/services/looks.h"
#include "serialization/json.h"

namespace {

constexpr const char* service = "BattleService";

/// 0 for a text that is no number.
int64_t numberIn(const std::string& text) { return std::strtoll(text.c_str(), nullptr, 10); }

template <class T> T readJson(const std::string& text, const char* what) {
    return text.empty() ? T() : XJsonUtility::FromJson<T>(text, what);
}

// ---- looks ----

/// Odd kits are for the field, and each is followed by its goalkeeper's.
void dress(TeamInfo& team, const std::vector<LuaClothData>& kits, int kit) {
    if (kit < 1 || size_t(kit) >= kits.size()) return XLogger::LogErrorFormat("{0} has no kit {1}", team.name, kit);
    team.cloth = looks::clothInfo(kits[size_t(kit) - 1]);
    team.clothGK = looks::clothInfo(kits[size_t(kit)]);
    team.sponsor.sponsorId = team.cloth.sponsorId;
    team.sponsorGK.sponsorId = team.clothGK.sponsorId;
}

CoachInfo coachOf(const LuaCoach& coach) {
    CoachInfo made{coach.UID, coach.CoachID, coach.Level, coach.RelativeExp, coach.BreakLevel, {}};
    for (size_t i = 0; i + 1 < coach.Badges.size(); i += 2) made.Badges.push_back({coach.Badges[i], coach.Badges[i + 1]});
    return made;
}

// ---- the line-up ----

std::vector<int> usualTakers(int formationId) {
    const auto usual = callService<FormationConfigData>("TeamManageService", "CSGetFormationConfig", formationId);
    if (!usual) return std::vector<int>(6);
    return {usual->default_penalty_player,      usual->default_farfreekick_player, usual->default_frontfreekick_player,
            usual->default_backfreekick_player, usual->default_leftcorner_player,  usual->default_rightcorner_player};
}

/// `cards`: of the eleven, then of the bench, in the order of the line-up.
void lineUp(TeamInfo& team, const LuaLineup& lineup, const std::vector<LuaFootballer>& footballers,
            const std::vector<PlayerPropertyConfigData>& cards) {
    team.formationID = lineup.formationId;
    team.defaultKickBallLocationIndexes =
        lineup.kickBallLocations.size() == 6 ? lineup.kickBallLocations : usualTakers(lineup.formationId);
    struct Man { int uid; PlayerPropertyConfigData card; };
    const auto find = [&](int uid, size_t place) -> std::optional<Man> {
        const auto found = std::ranges::find(footballers, uid, &LuaFootballer::FootballerUID);
        if (uid <= 0 || found == footballers.end() || place >= cards.size()) return {};
        Man man{uid, cards[place]};
        learn(man.card, found->Skills);
        return man;
    };
    const auto play = [](auto& men, int number, const PlayerPropertyConfigData& card) {
        men.push_back(MatchPlayerInfo{.uniqID = number, .recordConfig = card, .config = card});
    };
    const int side = int(team.camp) * 1000;
    constexpr size_t eleven = 11;
    for (size_t i = 0; i < lineup.footballerUid.size(); ++i) {
        const std::optional<Man> man = find(lineup.footballerUid[i], i);
        if (!man) throw std::runtime_error(team.name + " lines up a footballer whom it does not have");
        play(team.playerList, side + int(i), man->card);
    }
    std::vector<Man> bench;
    for (size_t i = 0; i < lineup.understudyUid.size(); ++i)
        if (std::optional<Man> man = find(lineup.understudyUid[i], eleven + i)) bench.push_back(std::move(*man));
    std::ranges::sort(bench, std::greater(), [](const Man& man) { return std::pair(man.card.score, man.uid); });
    for (const Man& man : bench) play(team.benchPlayerList, side + 2000 + int(team.benchPlayerList.size()), man.card);
}

// ---- a side ----

TeamInfo LoadTeamInfoFromLua(const LuaTeamInfo& lua, bool holding, const std::vector<PlayerPropertyConfigData>& cards) {
    TeamInfo team{.accountID = numberIn(lua.accountIDStr), .accountIDStr = lua.accountIDStr, .name = lua.name,
                  .shortName = lua.shortName, .location = holding ? TeamPosition::Left : TeamPosition::Right,
                  .camp = holding ? TeamCamp::A : TeamCamp::B,
                  .controllType = lua.controllType == 1 ? ControllerType::AI : ControllerType::Manual,
                  .avatarBoxID = lua.avatarBoxID, .BallId = lua.ballID, .FootballField = lua.fieldID, .level = lua.level,
                  .controllerAIID = lua.controllerAIID};
    dress(team, readJson<std::vector<LuaClothData>>(lua.clothes, "a team's kits"), lua.useClothID ? lua.useClothID : holding ? 1 : 3);
    team.emblem = looks::emblemInfo(readJson<LuaTeamEmblem>(lua.emblem, "a team's emblem"));
    if (!lua.guildEmblem.empty()) team.guildEmblem = looks::emblemInfo(readJson<LuaTeamEmblem>(lua.guildEmblem, "a guild's emblem"));
    team.guildName = lua.guildName, team.guildPosition = lua.guildPosition;
    lineUp(team, readJson<LuaLineup>(lua.lineup, "a line-up"),
           readJson<std::vector<LuaFootballer>>(lua.footballers, "a team's footballers"), cards);
    if (!lua.coachInfo.empty()) team.coach = coachOf(readJson<LuaCoach>(lua.coachInfo, "a coach"));

    team.SwitchMode = lua.SwitchMode, team.DefenceHelpMode = lua.DefenceHelpMode, team.DefenceMode = lua.DefenceMode;
    team.subsAutoMode = SubsAutoMode(lua.subsAutoMode);
    team.responseForDirectionMode = lua.responseForDirectionMode, team.SwitchContinueMove = lua.SwitchContinueMove;
    team.HalfStateReqSwitch = lua.HalfStateReqSwitch, team.AutoPassToPassThrough = lua.AutoPassToPassThrough;
    team.passTargetSelectWeight = lua.passTargetSelectWeight;
    team.NewPlayerStrongCount = GameSettingModule::Instance().GetCountNewPlayerStrong();
    team.titleBoxId = lua.titleBoxId, team.titlePrefixId = lua.titlePrefixId, team.titleSuffixId = lua.titleSuffixId;
    team.soccerShoes = lua.soccerShoes, team.resShoes = lua.resShoes;
    return team;
}

std::optional<TeamInfo> load(const std::optional<std::string>& text, const char* footballers, bool holding) {
    std::optional<TeamInfo> team;
    if (!text || text->empty()) return XLogger::LogError("the lobby knows no such team"), team;
    runGuarded("a team of the lobby", [&] {
        const auto cards = serviceField<std::vector<PlayerPropertyConfigData>>(service, footballers);
        team = LoadTeamInfoFromLua(readJson<LuaTeamInfo>(*text, "a team"), holding, cards.value_or(std::vector<PlayerPropertyConfigData>{}));
    });
    return team;
}

// ---- the match ----

int averageScore(const TeamInfo& team) {
    std::vector<const PlayerPropertyConfigData*> men;
    for (const auto* list : {&team.playerList, &team.benchPlayerList})
        for (const auto& man : *list) if (man) men.push_back(&man->config);
    return getScoreInLineup(men, team.formationID)[3];
}

/// How many goals each side should get, by how good they are. A computer that is far ahead holds back.
void ComputeExpectedScore(MatchInfo& match) {
    const TeamInfo &own = *match.GetTeamInfo(match.mySide),
                   &other = *match.GetTeamInfo(match.mySide == TeamCamp::A ? TeamCamp::B : TeamCamp::A);
    const std::string answer = callService<std::string>(service, "CSComputeExpectedScore", averageScore(own), averageScore(other),
                                                        int(match.pGameType)).value_or("");
    int goals = -1, opponents = -1, isLimited = 0, by = -1;
    if (std::sscanf(answer.c_str(), "%d,%d,%d,%d", &goals, &opponents, &isLimited, &by) < 2) goals = opponents = -1;
    match.expectedScore = {goals, opponents, by};
    match.aiLevelLimit = isLimited == 1;
}

MatchInfo matchOf(GameType gameType, TeamInfo own, TeamInfo other) {
    BattleRules rules;
    rules.setGameType(gameType);                       // before the set-up: they say how long a match takes
    MatchInfo match = newMatchInfo(XTimeManager::Singleton().getServerTime());
    match.pGameType = gameType;
    match.pSyncType = FrameSyncType::PVE;
    match.mySide = own.camp;
    match.kickoffSide = TeamCamp::A;
    match.pRandomSeed = std::rand() % 99999;
    match.needPenaltyBattle = rules.needPenaltyBattle();
    match.match_negative = rules.MatchNegative();
    match.dynamic_ai_enable = rules.config()->dynamic_ai_enable == 1;
    const bool isHome = own.camp == TeamCamp::A;
    match.pSceneId = isHome ? own.FootballField : other.FootballField;
    match.pBallId = isHome || GameSettingModule::Instance().ShowOwnFootball() ? own.BallId : other.BallId;
    match.teamA = isHome ? own : other;
    match.teamB = isHome ? std::move(other) : std::move(own);
    ComputeExpectedScore(match);
    return match;
}

}  // namespace

std::optional<TeamInfo> getOwnTeamInfo(bool holding) {
    return load(serviceField<std::string>(service, "ownTeamInfoStr"), "ownTeamFootballers", holding);
}
std::optional<TeamInfo> getOppTeamInfo(bool holding) {
    return load(serviceField<std::string>(service, "oppTeamInfoStr"), "oppTeamFootballers", holding);
}
std::optional<TeamInfo> getAITeamInfo(bool holding, int aiTeamId) {
    return load(callService<std::string>(service, "BuildAITeamInfo", aiTeamId), "oppTeamFootballers", holding);
}

std::optional<MatchInfo> enterBattle_AITeam(int aiTeamId, bool selfHolding, GameType gameType) {
    std::optional<TeamInfo> own = getOwnTeamInfo(selfHolding), other = getAITeamInfo(!selfHolding, aiTeamId);
    if (!own || !other) return {};
    MatchInfo match = matchOf(gameType, std::move(*own), std::move(*other));
    match.pMatchType = MatchTypeEnum::Practice_Local;
    return match;
}

std::unique_ptr<BattleRoomData> localRoom(const MatchInfo& match) {
    auto room = std::make_unique<BattleRoomData>();
    room->roomType = BattleRoomType::local2AI;
    room->selfHolding = match.mySide == TeamCamp::A;
    room->setGameType(match.pGameType);
    room->info = match;
    const auto own = readJson<LuaTeamInfo>(serviceField<std::string>(service, "ownTeamInfoStr").value_or(""), "a team");
    int number = 0;
    for (const LuaClothData& kit : readJson<std::vector<LuaClothData>>(own.clothes, "a team's kits")) room->ownTeam.clothes[++number] = looks::clothInfo(kit);
    const int usual = room->selfHolding ? 1 : 3;
    room->ownTeam.setClothId(own.useClothID ? own.useClothID : usual);
    const TeamInfo& opponent = room->oppInfo();
    const int others = room->selfHolding ? 3 : 1;      // the computer has chosen
    room->oppTeam.clothes = {{others, opponent.cloth}, {others + 1, opponent.clothGK}};
    room->oppTeam.setClothId(others);
    return room;
}

/// The own team once more, led by the computer.
static std::optional<TeamInfo> copyOfOwnTeam() {
    std::optional<TeamInfo> copy = getOwnTeamInfo(false);
    if (!copy) return copy;
    constexpr int64_t nobody = -3;
    copy->accountID = nobody;
    copy->accountIDStr = std::to_string(nobody);
    copy->SwitchMode = copy->DefenceHelpMode = copy->DefenceMode = copy->responseForDirectionMode = 0;
    copy->SwitchContinueMove = copy->HalfStateReqSwitch = copy->AutoPassToPassThrough = copy->passTargetSelectWeight = 0;
    copy->controllType = ControllerType::AI;
    return copy;
}

std::optional<MatchInfo> enterBattle_AIAbility(TeamAbilityType ability, int aiTeamLevel) {
    std::optional<TeamInfo> own = getOwnTeamInfo(true), other = copyOfOwnTeam();
    if (!own || !other) return {};
    other->controllerAIID = aiTeamLevel;
    using enum TeamAbilityType;
    const XNumber factor = ability == Easy ? 0.8_x : ability == Hard ? 1.5_x : ability == Hell ? 2 : 1;
    const int most = MatchCommonConfig::Singleton().property_param_O.floor();
    for (auto* men : {&other->playerList, &other->benchPlayerList})
        for (auto& man : *men)
            if (man && factor != 1) man->config.scale(factor, most), man->recordConfig = man->config;
    MatchInfo match = matchOf(GameType::Training, std::move(*own), std::move(*other));
    match.pMatchType = MatchTypeEnum::Practice_11v11;
    return match;
}

std::optional<MatchInfo> enterBattle_Stage(const MatchStageInfo& stage, int luaGameType) {
    enum { tutorial = 1, story = 3 };
    if (stage.stageType != tutorial && stage.stageType != story) return {};
    GameType gameType = GameType::StoryStage;
    if (luaGameType >= 1 && !nameOf(GameType(luaGameType)).empty()) gameType = GameType(luaGameType);
    else if (luaGameType >= 1) XLogger::LogErrorFormat("无效的GameType= {0}", luaGameType);
    const bool isTutorial = stage.stageType == tutorial;
    std::optional<TeamInfo> own = getOwnTeamInfo(true), other = isTutorial ? copyOfOwnTeam() : getAITeamInfo(false, stage.ai_team_id);
    if (!own || !other) return {};
    MatchInfo match = matchOf(gameType, std::move(*own), std::move(*other));
    match.stageInfo = stage;
    match.newbieGuiding = callService<bool>("GuidanceService", "IsGuidingMatchStep").value_or(false);
    match.pMatchType = MatchTypeEnum::StoryStage;
    if (isTutorial) beginTutorial(match, stage);
    else match.pSceneId = stage.playground;
    match.pGameType = gameType;
    return match;
}

std::optional<CMatchInfo> enterCoachBattle() {
    const auto text = [](const char* field) { return serviceField<std::string>(service, field).value_or(""); };
    if (text("coachBattleStr").empty()) return {};
    const auto room = readJson<LuaCoachBattleData>(text("coachBattleStr"), "a coach match");
    std::optional<TeamInfo> own = getOwnTeamInfo(room.holding), other = getOppTeamInfo(!room.holding);
    if (!own || !other) return {};
    MatchInfo match;
    match.mySide = own->camp;
    match.kickoffSide = TeamCamp::A;
    match.pRandomSeed = room.randomSeed;
    match.pBallId = GameSettingModule::Instance().ShowOwnFootball() ? own->BallId : room.Ball;
    match.pSceneId = room.FootballField;
    match.teamA = room.holding ? *own : *other;
    match.teamB = room.holding ? std::move(*other) : std::move(*own);
    CMatchInfo coach = coachSetUp(match);
    if (room.timestamp > 0) coach.pSceneTimestamp = room.timestamp, coach.pSceneTimezone = room.timezone;
    if (const std::string script = text("coachScriptStr"); !script.empty())
        coach.coachScripts = readJson<std::vector<CoachScriptData>>(script, "a coach match's script");
    if (const std::string expected = text("coachExpectData"); !expected.empty())
        coach.expectData = readJson<CoachExpectData>(expected, "what a coach match's statistics should show");
    return coach;
}
