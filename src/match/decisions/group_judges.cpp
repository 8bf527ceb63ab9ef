/*
 * Runs a judgement at most once between resets, and picks the two footballers nearest to the ball,
 * whose marks then decide which waiting animation each one gets.
 */
#include "match/decisions/group_judges.h"

#include "match/ball/football.h"
#include "match/dance.h"

void GroupJudgeBase::Judge(std::span<Player* const> players, const Football& ball, const std::any& param) {
    if (judged) return;
    judged = true;
    onJudge(players, ball, param);
}

int GroupJudgeNearestPlayers::DanceInfo::getAnimationHash(const Player& player) const {
    return getWaitingAnimation(player, pIsNear2Player);
}

void GroupJudgeNearestPlayers::onJudge(std::span<Player* const> players, const Football& ball, const std::any&) {
    const auto [nearest, second] = getNearestTwo(players, ball.position);
    if (nearest) pPlayerKickOff = nearest;
    if (second) pPlayerWaitBall = second;
    // Men outside this group keep the mark of an earlier judgement.
    for (const Player* player : players) mDanceInfos[player].pIsNear2Player = player == nearest || player == second;
}
