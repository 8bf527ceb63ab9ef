#include "match/ball/possession.h"

#include "game/match/game_match.h"
#include "match/ball/football.h"

GodGetBall::GodGetBall(const GameMatch& match)
    : ballKickCount(match.ball->kickedCount), lastBallController(match.authorityController),
      kickPoint(match.ball->checkPoint), match(match) {}

bool GodGetBall::BallIsKickedThisTime() const { return ballKickCount != match.ball->kickedCount; }
bool GodGetBall::ShouldSmoothness() const {
    return lastBallController == match.authorityController && !BallIsKickedThisTime();
}
