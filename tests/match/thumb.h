#pragma once
// A user who never rests, for tests that play on with one.
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/team/match_team.h"

/// Runs to the ball, then at the goal, and presses a button every second: each kind of kick, and all that wins the ball.
inline InputWord tireless(const GameMatch& match, int frame) {
    const MatchTeam& team = *match.TeamA;
    const ControllMode mode = team.pControllMode.getProperty();
    InputWord word;
    word.addControllMode(mode, false);
    const Player* const steered = team.GetControllPlayer();
    if (!steered || match.GameStateType() != MatchStateEnum::eRunning) return word;
    const XVector2 ball = match.ball->position2D(), toBall = ball - steered->position2D();
    word.addStick(toBall.magnitude() < 1.5_x ? team.GetForwardDir() : toBall.normalized());
    if (frame % 20 >= 8) return word;
    const bool isNearGoal = XIntMath::Abs(ball.x - team.oppTeam->GetBottomLine()) < 25;
    const int turn = frame / 20 % 4;
    if (mode == ControllMode::Attack) word.addButton(isNearGoal ? 2 : std::array{1, 3, 4, 7}[turn]);
    else word.addButton(std::array{62, 3, 6, 61}[turn]);
    return word;
}
