// How a match comes into being. Footballers draw random numbers while they are made, so what is made when is part of
// the rules.
#include "config/config_reader.h"
#include "config/tables/energy.h"
#include "core/keep_room.h"
#include "football/match_info.h"
#include "match/audience.h"
#include "match/ball/football.h"
#include "match/ball/possession.h"
#include "match/checks/sync_checker.h"
#include "match/dance.h"
#include "match/game_match.h"
#include "match/input/manual_control.h"
#include "match/pitch/ground_component.h"
#include "match/pitch/grounds.h"
#include "match/pitch/match_wall.h"
#include "match/replay/snapshots.h"
#include "match/replay/transitions.h"
#include "match/report.h"
#include "match/requirements.h"
#include "match/shove.h"
#include "match/team/match_team.h"
#include "modules/celebration.h"

void GameMatch::Create(MatchInfo& setUp) {
    requireAll(setUp);
    const RunningMatch running(*this);
    random.setSeed(uint64_t(setUp.pRandomSeed));       // or the draws below would depend on what ran before
    matchInfo = &setUp;
    syncChecker = SyncChecker::begin(setUp);
    groundConfigData = makeOwned<PlaygroundConfigData>(room->groundOf(setUp.pSceneId));
    CelebrateModule::Instance();                       // has no turn of its own at the start: it reads its tables now
    groundData = &GroundDataModule::Instance().GetGroundAreaConfig();
    charges = makeOwned<ChargeTable>(ConfigReader::ReadCSV<EnergyTypeConfigItem>("match/EnergyType"));
    mStateMachine = makeOwned<MatchStateMachine>(*this);
    ball = makeOwned<Football>();
    ball->match = this;
    mTransitionAnim = makeOwned<MatchTransitionAnim>(*audience);
    mTransitionCrossFade = makeOwned<MatchTransitionCrossFade>(*audience);
    Loading();
    comManual = makeOwned<MatchManualComponent>(*this);
    comGround = makeOwned<MatchGroundComponent>(*this);
    mMatchWall = makeOwned<MatchWall>(*this);
    comShove = makeOwned<MatchShoveComponent>(*this);
    comDance = makeOwned<MatchDanceComponent>(*this);
    godGetBall = makeOwned<GodGetBall>(*this);
    trees.load();
    initSubstitution();
    Reset();
}

void GameMatch::createTeams() {
    TeamA = makeOwned<MatchTeam>();
    TeamB = makeOwned<MatchTeam>();
    for (MatchTeam* team : {TeamA.get(), TeamB.get()}) {
        team->match = this;
        team->oppTeam = team == TeamA.get() ? TeamB.get() : TeamA.get();
    }
    TeamA->createTeam(matchInfo->teamA.value());
    TeamB->createTeam(matchInfo->teamB.value());
    for (const MatchTeam* team : {TeamA.get(), TeamB.get()})
        for (Player* player : team->playerList) {
            player->Index = int(playerList.size());
            player->oppTeam = team->oppTeam;
            playerList.push_back(player);
            player->motionEntity.cornerKickAttackPositions.reserve(GroundDataConfig::eleven);
        }
    TeamA->InitRuntimeData();
    TeamB->InitRuntimeData();
    report->initShootDetails();
    lists.resize(6);                                   // more than anybody needs at once
    for (std::vector<Player*>& list : lists) list.reserve(playerList.size());
    keepRoom(playerList.size(), relaxList, mOffsideDatas, requestAuthorityControllList, requestGetAuthorityImmediatelyList, dict_idles_cold);
}

void GameMatch::Back2Init() {
    const RunningMatch running(*this);
    playMode = PlayMode::Normal;
    replayTimeScale = 1;
    random.setSeed(uint64_t(matchInfo->pRandomSeed));
    if (!snapManager) snapManager = makeOwned<SnapManager>();
    InitCompleted();
    InitCompletedLate();
}
