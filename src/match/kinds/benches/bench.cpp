#include "match/kinds/benches/bench.h"

#include "match/ball/football.h"
#include "match/decisions/run_to_ball.h"
#include "match/goals/guarding.h"
#include "match/kinds/benches/pass_balancing.h"
#include "match/kinds/benches/property_practice.h"
#include "match/kinds/benches/shoot_training.h"
#include "match/kinds/benches/shot_balancing.h"
#include "match/kinds/benches/steal_balancing.h"
#include "match/player/property.h"
#include "match/states/dead_pause.h"
#include "match/team/match_team.h"

std::unique_ptr<GameMatch> createBench(MatchTypeEnum type) {
    switch (type) {
        using enum MatchTypeEnum;
        case Practice_Property: return std::make_unique<MatchPractice_Property>();
        case ShootTrain: return std::make_unique<MatchShootTrain>();
        case MatchTypeEnum::QorShootTrain: return std::make_unique<::QorShootTrain>();
        case MatchTypeEnum::QorPassTrain: return std::make_unique<::QorPassTrain>();
        case MatchTypeEnum::QorStealTrain: return std::make_unique<::QorStealTrain>();
        default: return nullptr;
    }
}

void BenchMatch::Back2Init() {
    GameMatch::Back2Init();
    const RunningMatch running(*this);
    TeamA->InitRuntimeData();
    TeamB->InitRuntimeData();
    for (MatchTeam* team : {TeamA.get(), TeamB.get()}) {
        team->isAttacking = team->camp == whoAttacks();
        team->passiveGameChecker = nullptr;
    }
    changeState(MatchStateEnum::eRunning, whoBegins());
}

void BenchMatch::rest() { mStateMachine->changeState(MatchStateEnum::Dead, TeamCamp::A, 0, DeadPause()); }

void putTo(Player& player, XVector2 place) {
    player.Reset();
    player.TransportTo(place);
    player.motionEntity.pMoveTargetPoint = player.position();
    player.enableAI = false;
}

void putAllAside(GameMatch& match) {
    for (size_t i = 0; i < match.playerList.size(); ++i) putTo(*match.playerList[i], {int(i) - 1, 100});
}

void steer(Player* player) { if (player) player->team->SetControllPlayer(player); }

void equip(Player& player, int all, std::initializer_list<std::pair<PropertyType, XNumber>> others) {
    player.property->SetSameData(all);
    for (const auto& [type, value] : others) player.property->SetPropertyValue(type, value);
}

void guardGoal(Player& keeper) {
    keeper.judgeGKCatchingBallMovePoint->lastTime = 0;
    keeper.TransportTo(getGuardPosition(keeper));
    keeper.setForward((keeper.ball->position2D() - keeper.position2D()).normalized().x0z());
    keeper.enableAI = true;
}

XVector2 AngleToDir(XNumber angle) { return XVector2::createForwardByYaw(90 - angle); }
