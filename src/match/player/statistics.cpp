#include "match/player/statistics.h"

#include "core/lists.h"
#include "match/ball/football.h"
#include "match/ball/possession.h"
#include "match/game_match.h"
#include "match/goals/head_goal.h"
#include "match/pitch/goal_door.h"
#include "match/replay/coach_recorder.h"
#include "match/report.h"
#include "match/team/match_team.h"

using enum PlayerEventType;

void AddDataCount(const Player& player, PlayerEventType type) {
    if (type == PassPlayer && player.match->coachRecorder) player.match->coachRecorder->OnBreakThrough();
    if (MatchDetailsPlayerData* const his = player.match->report->GetPlayerDetails(player))
        ++his->playerEventCount[size_t(type) - 1];
}

void ThreatPassCount(const Player& player) {
    if (player.match->GameStateType() == MatchStateEnum::OffSide) return;
    const XNumber goal = player.oppTeam->OwnDoor->getCenter().x;
    const XNumber left = XIntMath::Abs(player.ball->position.x - goal);
    const auto isBehind = [&](const Player* other) {
        return !other->IsGk() && XIntMath::Abs(other->position().x - goal) < left;
    };
    if (!std::ranges::any_of(player.oppTeam->playerList, isBehind)) AddDataCount(player, ThreatPass);
}

namespace {

bool isHeader(XGoalTypeEnum goal) {
    using enum XGoalTypeEnum;
    constexpr XGoalTypeEnum headers[] = {FakeHeadKick, PassHead, PassHighHead, ShootHead,
                                         ShootHighHead, ShootLowKick, ClearanceHead};
    return contains(headers, goal);
}
bool isInHeadGoal(const Player& player) { return isHeader(player.executionCom.mCurrentActionGoalType); }

/// He leads the ball, or led it last.
bool carries(const Player& player) {
    const Football& ball = *player.ball;
    return ball.controlledPlayer() == &player || (ball.pLastKickPlayer() == &player && isAtFeet(ball));
}

/// He runs at a defender who can tackle him, and gets past him.
void BuildBattleMethod(Player& player) {
    const GameMatch& match = *player.match;
    const auto [a, b] = match.report->closeDefenders();
    const bool wasA = std::exchange(player.statistics.lastBuildBattleCondition1, a);
    const bool wasB = std::exchange(player.statistics.lastBuildBattleCondition2, b);
    if (match.GameStateType() != MatchStateEnum::eRunning || !carries(player)) return;
    if (XVector2::Dot(match.ball->GetAverageVector2(), player.team->GetAttackDir(player.position2D())) < 2) return;
    const bool meetsA = a && !wasA, meetsB = b && !wasB, passesA = !a && wasA, passesB = !b && wasB;
    if (meetsA || meetsB) AddDataCount(player, BuildBattle);
    if (passesA || passesB) AddDataCount(player, PassPlayer);
}

/// What the ball had counted before the last touch. Who takes it and plays it on has touched it once, but that counts as two kicks.
int kicksBefore(const Football& ball) {
    const Player* const man = ball.pLastKickPlayer();
    const bool hadTakenIt = man && man->motionEntity.ballTaken.kickedCount == ball.kickedCount - 1;
    return ball.kickedCount - (hadTakenIt ? 2 : 1);
}

/// He has won a header duel when the next touch is his. Each opponent in it counts.
void countWonHeaders(Player& player) {
    int& counted = player.statistics.headGoalKickCount;
    const Football& ball = *player.ball;
    if (counted != kicksBefore(ball) || !isInHeadGoal(player) || ball.pLastKickPlayer() != &player) return;
    for (const Player* other : player.oppTeam->playerList) {
        const XBaseGoal* const last = other->executionCom.mLastActionGoal;
        if (!isInHeadGoal(*other) && !(last && isHeader(last->pType))) continue;
        AddDataCount(player, HeadGoalSuccess);
        ++counted;
    }
}

/// Both want to head it: a duel with each of them.
void countHeaders(Player& player) {
    int& counted = player.statistics.headGoalKickCount;
    const Football& ball = *player.ball;
    if (counted > kicksBefore(ball) || !isInHeadGoal(player)) return;
    for (const Player* other : player.oppTeam->playerList) {
        if (!isInHeadGoal(*other)) continue;
        AddDataCount(player, HeadGoal);
        counted = ball.kickedCount;
    }
}

/// For each frame in which he presses the man on the ball.
void countPressure(Player& player) {
    bool& presses = player.statistics.lastUpSteal;
    const auto isOpponent = [&](const Player* other) { return other && other->camp != player.camp && carries(*other); };
    const Football& ball = *player.ball;
    presses = player.match->GameStateType() == MatchStateEnum::eRunning &&
              (isOpponent(ball.controlledPlayer()) || isOpponent(ball.pLastKickPlayer())) &&
              XVector2::Distance(player.position2D(), ball.position2D()) <= (presses ? 3 : 1);
    if (presses) AddDataCount(player, StealCount);
}

void countKicks(const Player& player) {
    const Football& ball = *player.ball;
    if (!ball.isKickedThisTime() || ball.pLastKickPlayer() != &player) return;
    const BallKickType kick = ball.LastKickType();
    const XGoalTypeEnum goal = player.executionCom.mCurrentActionGoalType;
    const bool intercepts = goal == XGoalTypeEnum::InterceptBall_Normal || goal == XGoalTypeEnum::InterceptBall_Urgency;
    if (intercepts && (kick == BallKickType::InterceptPass || kick == BallKickType::InterceptNormal ||
                       kick == BallKickType::Capsule)) AddDataCount(player, InterceptBallCount);
    if (kick == BallKickType::Clearance) AddDataCount(player, ClearanceCount);
}

void notePlace(const Player& player) {
    constexpr int everyFrames = 80;
    if (player.match->FrameIndex % everyFrames != 0) return;
    if (MatchDetailsPlayerData* const his = player.match->report->GetPlayerDetails(player))
        his->position.push_back((player.team->isLeft() ? player.position2D() : -player.position2D()).x0z());
}

}  // namespace

void updateStatistics(Player& player) {
    BuildBattleMethod(player);
    countWonHeaders(player);
    countHeaders(player);
    countPressure(player);
    countKicks(player);
    notePlace(player);
}
