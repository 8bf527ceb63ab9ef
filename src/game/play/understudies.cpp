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
        if (Player* const taker = whoRestarts()) {
            play(*taker);
            if (state == MatchStateEnum::eMidfielderKickoff) match.changeRunning();
        }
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

/// Footballers have goals for this, and get time for them first.
static bool isTakenByThemselves(MatchStateEnum state) {
    using enum MatchStateEnum;
    return state == eMidfielderKickoff || state == eThrowIning || state == eGoalKick;
}

/// After a look around.
Player* Understudies::whoRestarts() const {
    const MatchStateEnum state = match.GameStateType();
    const int patience = isTakenByThemselves(state) ? 15 : 3;
    const bool isKicked = state == MatchStateEnum::PenaltyKick
                              ? match.ball->CheckKickType(BallKickType::PenaltyKick)
                              : state != MatchStateEnum::eMidfielderKickoff && match.kickOffed;
    const bool isTime = state != MatchStateEnum::Dead && state != MatchStateEnum::Cheers &&
                        match.CurrentState()->lastTime >= patience;
    return isTime && !isKicked ? match.authorityController : nullptr;
}

BallKickType Understudies::typeOfKick(BallKickType inPlay) const {
    switch (match.GameStateType()) {
        using enum BallKickType;
        case MatchStateEnum::eThrowIning: return ThrowIn;
        case MatchStateEnum::eGoalKick: return GoalKick;
        case MatchStateEnum::eCornerKick: return CornerKick;
        case MatchStateEnum::FreeKick_Direct: return FreeKick;
        case MatchStateEnum::FreeKick_InDirect: return FreeKick_InDirect;
        case MatchStateEnum::PenaltyKick: return PenaltyKick;
        default: return inPlay;
    }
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
    match.ball->SetKickType(typeOfKick(inPlay))
        .SetTargetPoint(match.ball->mBallPredictor->getEndPos());      // they don't know how hard it must be
}
