#include "net/services/battle_entry.h"

#include <climits>

#include "coach/set_up.h"
#include "config/config_reader.h"
#include "config/settings/match.h"
#include "config/tables/difficulty.h"
#include "core/log.h"
#include "core/timers.h"
#include "match/kinds/set_up.h"
#include "match/kinds/tutorial/stage.h"
#include "modules/lobby/line_up.h"
#include "modules/lobby/player.h"
#include "net/services/battle_room.h"
#include "net/services/looks.h"
#include "resources/club_grounds.h"
#include "resources/settings.h"
#include "serialization/binary.h"
#include "serialization/json.h"

namespace {

constexpr const char* service = "BattleService";

/// 0 for a text that is no number.
int64_t numberIn(const std::string& text) { return std::strtoll(text.c_str(), nullptr, 10); }

template <class T> T readJson(const std::string& text, const char* what) {
    return text.empty() ? T() : XJsonUtility::FromJson<T>(text, what);
}

struct Side {
    TeamInfo team;
    BattleTeamFacts facts;
    int kit = 0;
};

// ---- looks ----

/// Odd kits are for the field, and each is followed by its goalkeeper's.
void dress(TeamInfo& team, const std::vector<ClothInfo>& kits, int kit) {
    if (kit < 1 || size_t(kit) >= kits.size()) return XLogger::LogErrorFormat("{0} has no kit {1}", team.name, kit);
    team.cloth = kits[size_t(kit) - 1];
    team.clothGK = kits[size_t(kit)];
    team.sponsor.sponsorId = team.cloth.sponsorId;
    team.sponsorGK.sponsorId = team.clothGK.sponsorId;
}

/// Over the shirts of those who train against their own club.
void putOnBibs(std::vector<ClothInfo>& kits) {
    constexpr colour bib{0.98f, 0.45f, 0.05f, 1};
    constexpr size_t partsOfShirt = 3;
    for (size_t kit = 0; kit < kits.size(); kit += 2)
        for (size_t part = 0; part < std::min(partsOfShirt, kits[kit].colors.size()); ++part) kits[kit].colors[part] = bib;
}

/// On the board of the coach mode a man is a piece in the first two colours of his kit.
bool hasSamePieces(const ClothInfo& a, const ClothInfo& b) {
    constexpr const char* kits = "ClothModuleService";
    const float enough = callService<float>(kits, "GetColorSimilarThreshold").value_or(0);
    const auto isAlike = [&](size_t part) {
        return callService<float>(kits, "GetDistance", a.colors[part], b.colors[part]).value_or(0) < enough;
    };
    return std::min(a.colors.size(), b.colors.size()) > 1 && isAlike(0) && isAlike(1);
}

/// Nobody should confuse the sides: the guests change, if another kit of theirs helps.
int kitOfGuests(const ClothInfo& hosts, const std::vector<ClothInfo>& guests, int kit, bool hasBoard = false) {
    const auto isAlike = [&](int number) {
        if (number < 1 || size_t(number) > guests.size()) return true;
        const ClothInfo& other = guests[size_t(number) - 1];
        if (hasBoard && hasSamePieces(other, hosts)) return true;
        return callService<bool>("ClothModuleService", "CSIsClothColorSimiliar", other.colors, hosts.colors,
                                 other.clothId, hosts.clothId)
            .value_or(false);
    };
    if (!isAlike(kit)) return kit;
    const int next = (kit + 2) % 6, last = (next + 2) % 6;
    return !isAlike(next) ? next : !isAlike(last) ? last : kit;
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
void lineUp(TeamInfo& team, BattleTeamFacts& facts, const LuaLineup& lineup,
            const std::vector<LuaFootballer>& footballers, const std::vector<PlayerPropertyConfigData>& cards) {
    team.formationID = lineup.formationId;
    team.defaultKickBallLocationIndexes =
        lineup.kickBallLocations.size() == 6 ? lineup.kickBallLocations : usualTakers(lineup.formationId);
    struct Man { int uid; PlayerPropertyConfigData card; };
    const auto find = [&](int uid, size_t place) -> std::optional<Man> {
        const auto found = std::ranges::find(footballers, uid, &LuaFootballer::FootballerUID);
        if (uid <= 0 || found == footballers.end() || place >= cards.size() || !cards[place].ID) return {};
        Man man{uid, cards[place]};
        learn(man.card, found->Skills);
        return man;
    };
    facts.lineup = {.formationId = team.formationID, .footballerUid = lineup.footballerUid,
                    .kickBallLocations = team.defaultKickBallLocationIndexes};
    const auto play = [&](auto& men, int number, const Man& man) {
        men.push_back(MatchPlayerInfo{.uniqID = number, .recordConfig = man.card, .config = man.card});
        facts.footballers.push_back({.FootballerUID = man.uid,
                                     .FootballerID = man.card.ID,
                                     .FootballerLevel = man.card.level,
                                     .FootballerGrade = man.card.grade,
                                     .Skills = man.card.spmove_list});
    };
    const int side = int(team.camp) * 1000;
    constexpr size_t eleven = 11;
    for (size_t i = 0; i < lineup.footballerUid.size(); ++i) {
        const std::optional<Man> man = find(lineup.footballerUid[i], i);
        if (!man) throw std::runtime_error(team.name + " lines up a footballer whom it does not have");
        play(team.playerList, side + int(i), *man);
    }
    std::vector<Man> bench;
    for (size_t i = 0; i < lineup.understudyUid.size(); ++i)
        if (std::optional<Man> man = find(lineup.understudyUid[i], eleven + i)) bench.push_back(std::move(*man));
    std::ranges::sort(bench, std::greater(), [](const Man& man) { return std::pair(man.card.score, man.uid); });
    for (const Man& man : bench) {                     // servers pair the numbers with the footballers
        facts.lineup.understudyUid.push_back(man.uid);
        play(team.benchPlayerList, side + 2000 + int(team.benchPlayerList.size()), man);
    }
}

// ---- a side ----

int averageScore(const TeamInfo& team) {
    std::vector<const PlayerPropertyConfigData*> men;
    for (const auto* list : {&team.playerList, &team.benchPlayerList})
        for (const auto& man : *list) if (man) men.push_back(&man->config);
    return getScoreInLineup(men, team.formationID)[3];
}

Side LoadTeamInfoFromLua(const LuaTeamInfo& lua, bool holding, const std::vector<PlayerPropertyConfigData>& cards) {
    TeamInfo team{.accountID = numberIn(lua.accountIDStr), .accountIDStr = lua.accountIDStr, .name = lua.name,
                  .shortName = lua.shortName, .location = holding ? TeamPosition::Left : TeamPosition::Right,
                  .camp = holding ? TeamCamp::A : TeamCamp::B,
                  .controllType = lua.controllType == 1 ? ControllerType::AI : ControllerType::Manual,
                  .avatarBoxID = lua.avatarBoxID, .BallId = lua.ballID, .FootballField = lua.fieldID, .level = lua.level,
                  .controllerAIID = lua.controllerAIID};
    const int kit = lua.useClothID ? lua.useClothID : holding ? 1 : 3;
    std::vector<ClothInfo> kits;
    for (const LuaClothData& one : readJson<std::vector<LuaClothData>>(lua.clothes, "a team's kits"))
        kits.push_back(looks::clothInfo(one));
    dress(team, kits, kit);
    team.emblem = looks::emblemInfo(readJson<LuaTeamEmblem>(lua.emblem, "a team's emblem"));
    if (!lua.guildEmblem.empty()) team.guildEmblem = looks::emblemInfo(readJson<LuaTeamEmblem>(lua.guildEmblem, "a guild's emblem"));
    team.guildName = lua.guildName, team.guildPosition = lua.guildPosition;
    BattleTeamFacts facts{.playerId = team.accountID,
                          .sdk_accountId = lua.sdk_accountId,
                          .rankLevel = lua.rankLevel,
                          .rankStar = lua.rankStar,
                          .eloScore = lua.eloScore,
                          .waitTime = lua.waitTime,
                          .clothes = std::move(kits)};
    lineUp(team, facts, readJson<LuaLineup>(lua.lineup, "a line-up"),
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
    team.localmatchTeamID = lua.localmatchTeamID;
    facts.capacity = averageScore(team);
    return {std::move(team), std::move(facts), kit};
}

std::optional<Side> load(const std::optional<std::string>& text, const char* footballers, bool holding) {
    std::optional<Side> side;
    if (!text || text->empty()) return XLogger::LogError("the lobby knows no such team"), side;
    runGuarded("a team of the lobby", [&] {
        const auto cards = serviceField<std::vector<PlayerPropertyConfigData>>(service, footballers);
        side = LoadTeamInfoFromLua(readJson<LuaTeamInfo>(*text, "a team"), holding,
                                   cards.value_or(std::vector<PlayerPropertyConfigData>{}));
    });
    return side;
}

/// A side as the script "BattleService" knows it: the user's own, the opponent's, or one that the computer leads.
/// Empty, with a line in the log, when the scripts know no such team.
std::optional<Side> getOwnTeamInfo(bool holding) {
    return load(serviceField<std::string>(service, "ownTeamInfoStr"), "ownTeamFootballers", holding);
}
std::optional<Side> getOppTeamInfo(bool holding) {
    return load(serviceField<std::string>(service, "oppTeamInfoStr"), "oppTeamFootballers", holding);
}
std::optional<Side> getAITeamInfo(bool holding, int aiTeamId) {
    std::optional<Side> side = load(callService<std::string>(service, "BuildAITeamInfo", aiTeamId), "oppTeamFootballers", holding);
    const auto teams = ConfigReader::ReadCSV<AITeamConfigData>("lobby/t_ai_team_config");
    const auto row = std::ranges::find(teams, aiTeamId, &AITeamConfigData::id);
    if (side && row != teams.end()) side->team.ai_team_propertycoefficient = XNumber(row->ai_team_propertycoefficient);
    return side;
}

// ---- the match ----

/// How many goals each side should get, by how good they are. A computer that is far ahead holds back.
void ComputeExpectedScore(BattleRoomData& room) {
    const std::string answer = callService<std::string>(service, "CSComputeExpectedScore", room.ownTeam.capacity,
                                                        room.oppTeam.capacity, int(room.gameType()))
                                   .value_or("");
    int goals = -1, opponents = -1, isLimited = 0, by = -1;
    if (std::sscanf(answer.c_str(), "%d,%d,%d,%d", &goals, &opponents, &isLimited, &by) < 2) goals = opponents = -1;
    room.info.expectedScore = {goals, opponents, by};
    room.info.aiLevelLimit = isLimited == 1;
}

/// What the room's rules say of a match.
MatchInfo matchIn(const BattleRoomData& room) {
    MatchInfo match = newMatchInfo(XTimeManager::Singleton().getServerTime());
    match.pGameType = room.gameType();
    match.kickoffSide = TeamCamp::A;
    match.needPenaltyBattle = room.needPenaltyBattle();
    match.match_negative = room.MatchNegative();
    match.dynamic_ai_enable = room.config()->dynamic_ai_enable == 1;
    return match;
}

void take(BattleTeamData& place, Side& side) {
    static_cast<BattleTeamFacts&>(place) = std::move(side.facts);
    place.clothId.setProperty(side.kit);
}

/// Both sides go to their places in the room, and into its match.
void join(BattleRoomData& room, Side own, Side other) {
    room.selfHolding = own.team.camp == TeamCamp::A;
    room.info.mySide = own.team.camp;
    take(room.ownTeam, own);
    take(room.oppTeam, other);
    room.info.teamA = room.selfHolding ? own.team : other.team;
    room.info.teamB = room.selfHolding ? std::move(other.team) : std::move(own.team);
}

using Pitch = ClubGroundModule::GROUND_TYPE;
const ClubGroundModule& club() { return ClubGroundModule::Instance(); }
/// Some users always want to see their own ball.
int shownBall(int matchBall) { return GameSettingModule::Instance().ShowOwnFootball() ? club().GetCurBallID() : matchBall; }

std::unique_ptr<BattleRoomData> newRoom(GameType gameType, BattleRoomType type) {
    auto room = std::make_unique<BattleRoomData>();
    room->setGameType(gameType);                       // before the match: the rules say how long that takes
    room->roomType = type;
    room->nologin = !GameSettingModule::onlineBoot;
    room->info = matchIn(*room);
    return room;
}

void prepareHere(BattleRoomData& room) {
    room.info.pSyncType = FrameSyncType::PVE;
    ComputeExpectedScore(room);
    room.newbieGuiding = room.info.newbieGuiding;
    room.chooseKits();
}

/// A match on this device alone begins to load at once.
MatchInfo playHere(std::unique_ptr<BattleRoomData> room) {
    prepareHere(*room);
    room->state.setProperty(msg_struct::RoomStateE::KInLoad);
    for (BattleTeamData* const side : {&room->ownTeam, &room->oppTeam})
        side->state.setProperty(BattlePlayerState::kInload);
    BattleService::Singleton().room = std::move(room);
    return BattleService::Singleton().room->info;
}

/// At home on the club's present pitch for it, and with its ball; as a guest on that of the others.
std::unique_ptr<BattleRoomData> localRoom(GameType gameType, Side own, Side other, Pitch pitch = Pitch::NORMAL) {
    auto room = newRoom(gameType, BattleRoomType::local2AI);
    MatchInfo& match = room->info;
    match.pRandomSeed = int(localChance() % 99999);
    const bool isHome = own.team.camp == TeamCamp::A;
    match.pSceneId = isHome ? club().GetCurGroundID(pitch) : other.team.FootballField;
    match.pBallId = isHome ? club().GetCurBallID() : shownBall(other.team.BallId);
    join(*room, std::move(own), std::move(other));
    return room;
}

/// The own team once more, led by the computer.
std::optional<Side> copyOfOwnTeam() {
    std::optional<Side> side = getOwnTeamInfo(false);
    if (!side) return side;
    constexpr int64_t nobody = -3;
    TeamInfo& copy = side->team;
    copy.accountID = side->facts.playerId = nobody;
    copy.accountIDStr = std::to_string(nobody);
    copy.SwitchMode = copy.DefenceHelpMode = copy.DefenceMode = copy.responseForDirectionMode = 0;
    copy.SwitchContinueMove = copy.HalfStateReqSwitch = copy.AutoPassToPassThrough = copy.passTargetSelectWeight = 0;
    copy.controllType = ControllerType::AI;
    return side;
}

}  // namespace

void BattleRoomData::chooseKits() {
    const bool isOwnHost = selfHolding && roomType == BattleRoomType::online_pvp;
    BattleTeamData &host = isOwnHost ? ownTeam : oppTeam, &guest = isOwnHost ? oppTeam : ownTeam;
    const auto teamOf = [&](const BattleTeamData& side) -> TeamInfo& {
        return *((&side == &ownTeam) == selfHolding ? info.teamA : info.teamB);
    };
    const auto wear = [&](const BattleTeamData& side) {
        dress(teamOf(side), side.clothes, side.clothId.getProperty());
    };
    wear(host);
    guest.clothId.setProperty(kitOfGuests(teamOf(host).cloth, guest.clothes, guest.clothId.getProperty()));
    wear(guest);
}

// ---- matches on this device ----

std::optional<MatchInfo> enterBattle_AITeam(int aiTeamId, bool selfHolding, GameType gameType) {
    std::optional<Side> own = getOwnTeamInfo(selfHolding), other = getAITeamInfo(!selfHolding, aiTeamId);
    if (!own || !other) return {};
    auto room = localRoom(gameType, std::move(*own), std::move(*other));
    room->battle_type = int(gameType);
    room->info.pMatchType = MatchTypeEnum::Practice_Local;
    prepareHere(*room);
    const MatchInfo match = room->info;
    BattleService& service = BattleService::Singleton();
    service.release();
    service.room = std::move(room);
    service.changeRoomState(msg_struct::RoomStateE::KAllPlayerInRoom);
    return match;
}

std::optional<MatchInfo> enterBattle_AIAbility(TeamAbilityType ability, int aiTeamLevel) {
    std::optional<Side> own = getOwnTeamInfo(true), other = copyOfOwnTeam();
    if (!own || !other) return {};
    other->team.controllerAIID = aiTeamLevel;
    using enum TeamAbilityType;
    const XNumber factor = ability == Easy ? 0.8_x : ability == Hard ? 1.5_x : ability == Hell ? 2 : 1;
    const int most = MatchCommonConfig::Singleton().property_param_O.floor();
    for (auto* men : {&other->team.playerList, &other->team.benchPlayerList})
        for (auto& man : *men)
            if (man && factor != 1) man->config.scale(factor, most), man->recordConfig = man->config;
    auto room = localRoom(GameType::Training, std::move(*own), std::move(*other), Pitch::PRACTICE);
    putOnBibs(room->oppTeam.clothes);
    room->info.pMatchType = MatchTypeEnum::Practice_11v11;
    return playHere(std::move(room));
}

std::optional<MatchInfo> enterBattle_Local(const AITeamConstructCfg& teamA, const AITeamConstructCfg& teamB) {
    const auto pairs = ConfigReader::ReadCSV<aivsai_configConfigItem>("aivsai_config");
    if (pairs.empty()) return {};
    const aivsai_configConfigItem& pair = pairs[localChance() % pairs.size()];
    const auto build = [](bool holding, int team, const AITeamConstructCfg& wish) {
        std::optional<Side> side = getAITeamInfo(holding, team);
        if (!side) return side;
        side->team.controllerAIID = wish.teamAbilityType;
        side->team.formationID = wish.teamFormationID;
        side->team.defaultKickBallLocationIndexes = usualTakers(wish.teamFormationID);
        side->team.passTargetSelectWeight = wish.passTargetSelectWeight;
        for (auto* men : {&side->team.playerList, &side->team.benchPlayerList})
            for (auto& man : *men) if (man) man->config.setValue(wish.teamProperty), man->recordConfig = man->config;
        return side;
    };
    std::optional<Side> own = build(true, pair.home_id, teamA), other = build(false, pair.away_id, teamB);
    if (!own || !other) return {};
    const auto room = localRoom(GameType::None, std::move(*own), std::move(*other));
    prepareHere(*room);
    room->info.pMatchType = MatchTypeEnum::Local_11v11;
    room->info.expectedScore = {teamA.expectScore, teamB.expectScore, 1};
    return room->info;
}

std::optional<MatchInfo> enterBattle_Stage(const MatchStageInfo& stage, int luaGameType) {
    enum { tutorial = 1, story = 3 };
    if (stage.stageType != tutorial && stage.stageType != story) return {};
    GameType gameType = GameType::StoryStage;
    if (luaGameType >= 1 && !nameOf(GameType(luaGameType)).empty()) gameType = GameType(luaGameType);
    else if (luaGameType >= 1) XLogger::LogErrorFormat("无效的GameType= {0}", luaGameType);
    const bool isTutorial = stage.stageType == tutorial;
    std::optional<Side> own = getOwnTeamInfo(true),
                        other = isTutorial ? copyOfOwnTeam() : getAITeamInfo(false, stage.ai_team_id);
    if (!own || !other) return {};
    auto room = localRoom(gameType, std::move(*own), std::move(*other), Pitch::STAGEPRACTICE);
    MatchInfo& match = room->info;
    match.stageInfo = stage;
    match.newbieGuiding = callService<bool>("GuidanceService", "IsGuidingMatchStep").value_or(false);
    match.pMatchType = MatchTypeEnum::StoryStage;
    if (isTutorial) beginTutorial(match, stage);
    else match.pSceneId = stage.playground, match.rebattleInfo = getRebattleInfo(match.mySide, stage);
    match.pGameType = gameType;
    return playHere(std::move(room));
}

// ---- matches in a room of a server ----

/// "address:port". Another text changes nothing.
static void setAddress(BattleRoomData& room, const std::string& text) {
    const size_t colon = text.rfind(':');
    if (colon == std::string::npos) return;
    room.ip = text.substr(0, colon);
    room.port = int(numberIn(text.substr(colon + 1)));
}

/// The room that the server has given to the lobby's scripts.
static std::unique_ptr<BattleRoomData> getBattleRoomData() {
    const std::string text = serviceField<std::string>(service, "roomInfoStr").value_or("");
    if (text.empty()) return XLogger::LogError("the lobby knows no room"), nullptr;
    const auto lua = readJson<LuaRoomData>(text, "a room");
    std::optional<Side> own = getOwnTeamInfo(lua.holding), other = getOppTeamInfo(!lua.holding);
    if (!own || !other) return nullptr;
    auto room = newRoom(GameType(lua.gameType), BattleRoomType::online_pvp);
    room->roomId = numberIn(lua.roomId);
    room->cupId = lua.cupId;
    setAddress(*room, lua.replySrvAddr);
    MatchInfo& match = room->info;
    match.pRandomSeed = lua.randomSeed;
    match.pBallId = shownBall(lua.Ball);
    match.pSceneId = lua.FootballField;
    match.expectedScore = {lua.ownExpectedScore, lua.oppExpectedScore, lua.fluctuateScore};
    match.aiLevelLimit = lua.dynamicDiffcultBool;
    match.unSyncAILevel = lua.unSyncAILevel;
    if (lua.timestamp > 0) match.pSceneTimestamp = lua.timestamp, match.pSceneTimezone = lua.timezone;
    join(*room, std::move(*own), std::move(*other));
    room->ownTeam.playerId = GamePlayerModule::Instance().id;
    return room;
}

/// How a kind of game is played. The first row that has it counts.
struct PlayedAs { int from, to; MatchTypeEnum match; FrameSyncType sync; BattleRoomType room; };
static constexpr PlayedAs kinds[] = {
    {-8, -6, MatchTypeEnum::Local_11v11, FrameSyncType::PVM, BattleRoomType::online_pve},
    {-2, -1, MatchTypeEnum::Local_11v11, FrameSyncType::PVM, BattleRoomType::online_pve},
    {-22, -21, MatchTypeEnum::Local_11v11, FrameSyncType::PVM, BattleRoomType::online_pve},
    {23, 23, MatchTypeEnum::Local_11v11, FrameSyncType::PVM, BattleRoomType::online_pve},
    {-210, -201, MatchTypeEnum::Local_11v11, FrameSyncType::PVM, BattleRoomType::online_pve},
    {-310, -301, MatchTypeEnum::Local_11v11, FrameSyncType::PVM, BattleRoomType::online_pve},
    {0, 0, MatchTypeEnum::Practice_11v11, FrameSyncType::PVE, BattleRoomType::local2AI},
    {10, 10, MatchTypeEnum::Practice_11v11, FrameSyncType::PVE, BattleRoomType::local2AI},
    {9, 9, MatchTypeEnum::StoryStage, FrameSyncType::PVE, BattleRoomType::local2AI},
    {12, 12, MatchTypeEnum::StoryStage, FrameSyncType::PVE, BattleRoomType::local2AI},
    {11, 11, MatchTypeEnum::Practice_Newbie, FrameSyncType::PVE, BattleRoomType::local2AI},
    {101, 199, MatchTypeEnum::Practice_Local, FrameSyncType::PVE, BattleRoomType::local2AI},
    {301, 310, MatchTypeEnum::Local_11v11, FrameSyncType::PVE, BattleRoomType::local2AI},
    {INT_MIN, INT_MAX, MatchTypeEnum::Online_11v11, FrameSyncType::PVP, BattleRoomType::online_pvp}};

static void playAs(BattleRoomData& room, const PlayedAs& kind) {
    room.info.pMatchType = kind.match;
    room.info.pSyncType = kind.sync;
    room.roomType = kind.room;
    (room.selfHolding ? room.info.teamB : room.info.teamA)->controllType =
        room.isPve() ? ControllerType::AI : ControllerType::Manual;
}

static void playAsItsKind(BattleRoomData& room) {
    const int game = int(room.gameType());
    const auto isIts = [&](const PlayedAs& kind) { return kind.from <= game && game <= kind.to; };
    playAs(room, *std::ranges::find_if(kinds, isIts));
}

static std::unique_ptr<BattleRoomData> openRoom() {
    std::unique_ptr<BattleRoomData> room;
    runGuarded("a room of the lobby", [&] { room = getBattleRoomData(); });
    if (room) playAsItsKind(*room);
    return room;
}

bool enterBattle_online() {
    std::unique_ptr<BattleRoomData> room = openRoom();
    if (!room) return false;
    BattleService& service = BattleService::Singleton();
    service.release();
    service.room = std::move(room);
    if (!service.room->isPve()) return service.connectBattleServer(), true;
    MatchInfo& match = service.room->info;
    std::string& name = (service.room->selfHolding ? match.teamB : match.teamA)->name;        // of a made-up opponent
    name = callService<std::string>("MultiLanguage", "translate", name).value_or(name);
    service.changeRoomState(msg_struct::RoomStateE::KAllPlayerInRoom);
    return true;
}

// ---- matches that were interrupted ----

static RebattleInfo savedPoint(const msg_struct::ReBattleData& data) {
    if (data.pveBattleDelta.empty()) return {};
    Reader in(data.pveBattleDelta);
    const auto point = read<std::optional<RebattleInfo>>(in);
    if (in.ok()) return point.value_or(RebattleInfo());
    XLogger::LogErrorFormat("a match that was interrupted: {0}", in.error());
    return {};
}

/// A stage opens where its description says.
static MatchStageInfo stageFrom(const RebattleInfo& point, int stageId, bool isHome) {
    const RebattleTeamInfo &own = isHome ? point.teamA : point.teamB, &other = isHome ? point.teamB : point.teamA;
    return {.stageId = stageId,
            .start_time = point.start_time,
            .myScore = own.score,
            .oppScore = other.score,
            .openTeam = point.kickCamp,
            .openMatchState = int(point.state),
            .openBallPosX = point.ballPosX,
            .openBallPosZ = point.ballPosZ,
            .myScoreInfo = own.scoreInfos,
            .opScoreInfo = other.scoreInfos,
            .playground = 0,
            .stageName = {}};
}

/// While nobody was there, the server let the match go on. In minutes of its clock.
static int minutesSince(const RebattleInfo& point, const MatchInfo& match) {
    const int64_t seconds = (XTimeManager::Singleton().getServerTime() - point.server_time) / 1000;
    return point.server_time > 0
               ? int(std::clamp<int64_t>(seconds, 0, 2 * match.wholeTime)) * 90 / std::max(match.wholeTime, 1)
               : 0;
}

ReEntered reEnterBattle(const msg_struct::ReBattleData& data) {
    std::unique_ptr<BattleRoomData> opened = openRoom();
    if (!opened) return ReEntered::no;
    BattleService& service = BattleService::Singleton();
    service.release();
    service.room = std::move(opened);
    BattleRoomData& room = *service.room;
    for (auto [side, kit] : {std::pair(&room.ownTeam, data.ownClothId), {&room.oppTeam, data.oppClothId}})
        if (kit > 0) side->clothId.setProperty(kit);
    room.battle_type = data.battle_type;
    if (!room.isPve()) {
        if (data.battleInfo4Room) setAddress(room, data.battleInfo4Room->replySrvAddr);
        if (!room.ip.empty()) return service.reconnectBattle(), ReEntered::room;
        // No server has it: it is played here.
        playAs(room, {0, 0, MatchTypeEnum::Practice_Local, FrameSyncType::PVE, BattleRoomType::local2AI});
    }

    room.chooseKits();
    room.info.rebattleInfo = savedPoint(data);
    if (room.info.pMatchType == MatchTypeEnum::StoryStage || room.info.pMatchType == MatchTypeEnum::Practice_Newbie)
        room.info.stageInfo = stageFrom(room.info.rebattleInfo, data.stageId, room.selfHolding);
    if (room.isPurePve()) return ReEntered::ask;
    constexpr int over = 91;
    room.info.rebattleInfo.start_time += minutesSince(room.info.rebattleInfo, room.info);
    if (room.info.rebattleInfo.start_time < over) return ReEntered::match;
    service.reqCloseBattle();
    return ReEntered::over;
}

static std::string preparedText(const char* field) { return serviceField<std::string>(service, field).value_or(""); }

void takeCoachScripts(CMatchInfo& match) {
    if (const std::string script = preparedText("coachScriptStr"); !script.empty())
        match.coachScripts = readJson<std::vector<CoachScriptData>>(script, "a coach match's script");
    if (const std::string expected = preparedText("coachExpectData"); !expected.empty())
        match.expectData = readJson<CoachExpectData>(expected, "what a coach match's statistics should show");
}

std::optional<CMatchInfo> enterCoachBattle() {
    const std::string prepared = preparedText("coachBattleStr");
    if (prepared.empty()) return {};
    const auto room = readJson<LuaCoachBattleData>(prepared, "a coach match");
    std::optional<Side> own = getOwnTeamInfo(room.holding), other = getOppTeamInfo(!room.holding);
    if (!own || !other) return {};
    Side &hosts = room.holding ? *own : *other, &guests = room.holding ? *other : *own;
    const std::vector<ClothInfo>& kits = guests.facts.clothes;
    dress(guests.team, kits, kitOfGuests(hosts.team.cloth, kits, guests.kit, true));
    MatchInfo match;
    match.mySide = own->team.camp;
    match.kickoffSide = TeamCamp::A;
    match.pRandomSeed = room.randomSeed;
    match.pBallId = shownBall(room.Ball);
    match.pSceneId = room.FootballField;
    match.teamA = std::move(hosts.team);
    match.teamB = std::move(guests.team);
    CMatchInfo coach = coachSetUp(match);
    if (room.timestamp > 0) coach.pSceneTimestamp = room.timestamp, coach.pSceneTimezone = room.timezone;
    takeCoachScripts(coach);
    return coach;
}
