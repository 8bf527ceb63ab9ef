#include "game/play/understudies.h"

#include <algorithm>

#include "game/match/game_match.h"
#include "game/play/errand.h"
#include "match/ball/ball_predictor.h"
#include "match/ball/football.h"
#include "match/pitch/goal_door.h"
#include "match/team/match_team.h"

Understudies::Understudies(GameMatch& of, int seed) : match(of) {
    chance.setSeed(uint64_t(seed));
    playing = match.hook_onLogicUpdatePrePlayer.add([this](XNumber) { playFrame(); });
}

void Understudies::playFrame() {
    const MatchStateEnum state = match.GameStateType();
    if (state != MatchStateEnum::eRunning) {
        for (Player* player : match.playerList) sendTo(*player, player->position2D());     // they wait
        if (Player* const taker = whoRestarts()) play(*taker);
        return;
    }
    for (Player* player : match.playerList) sendTo(*player, player->team->GetBasePosition(*player));
    if (Player* const stuck = whoIsStuck()) play(*stuck);
}

/// The ball lies there, and nobody finds a touch that would play it, or goes for it at all.
Player* Understudies::whoIsStuck() {
    const XVector3 ball = match.ball->position;
    if (ball != restsAt) restsSince = match.realTimePassed;
    restsAt = ball;
    if (match.realTimePassed - restsSince < 10) return nullptr;
    const auto toBall = [&](const Player* player) { return XVector2::Distance(player->position2D(), ball.xz()); };
    return *std::ranges::min_element(match.playerList, {}, toBall);
}

/// Goalkeepers, who have still to learn it all.
Player* Understudies::whoRestarts() const {
    const MatchStateEnum state = match.GameStateType();
    const bool isKeepers = state == MatchStateEnum::eGoalKick || state == MatchStateEnum::eCatchingBall;
    return isKeepers && match.CurrentState()->lastTime >= 15 && !match.kickOffed ? match.authorityController : nullptr;
}

void Understudies::play(Player& player) {
    const XVector2 from = match.ball->position2D(), goal = player.oppTeam->OwnDoor->getCenter();
    const bool shoots = XVector2::Distance(from, goal) < 25;
    XVector2 target = goal + XVector2(0, chance.Range(-5, 6));
    if (!shoots) {
        const auto& men = player.team->playerList;
        const Player* const receiver = men[size_t(chance.NextInt(int(men.size())))];
        target = receiver == &player ? goal : receiver->position2D();
    }
    const XVector2 way = target - from;
    const XNumber speed = shoots ? 22 : 8 + way.magnitude() / 4;
    const XNumber up = shoots ? chance.NextInt(6) : chance.NextInt(3) * 3;
    match.ball->Kick(&player, way.normalized().x0z() * speed + XVector3(0, up, 0));
    const BallKickType inPlay = shoots ? BallKickType::Shoot : up > 0 ? BallKickType::PassHigh : BallKickType::Pass;
    match.ball->SetKickType(match.GameStateType() == MatchStateEnum::eGoalKick ? BallKickType::GoalKick : inPlay)
        .SetTargetPoint(match.ball->mBallPredictor->getEndPos());      // they don't know how hard it must be
}
