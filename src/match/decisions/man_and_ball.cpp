/*
 * Answers small questions about a player, the ball or a kind of match from the present state, and
 * changes none of it. The measures work on the flat pitch by projection and distance, the
 * questions of place are handed on to the pitch and the teams, and the questions of intent look at
 * the player's current goal.
 */
#include "match/decisions/man_and_ball.h"

#include <algorithm>

#include "config/settings/running.h"
#include "core/lists.h"
#include "game/match/game_match.h"
#include "match/ball/football.h"
#include "match/pitch/ground_data.h"
#include "match/player/questions.h"
#include "match/team/match_team.h"

// ---- he and the ball ----

XNumber getDistance_Ball2Forward(const Player& player) {
    // Only the part square to his facing is kept, without a sign: a ball 4 ahead and 3 to the left
    // gives 3.
    return XVector2::Project(player.ball->position2D() - player.position2D(), player.Forward2D.rotate(90)).magnitude();
}

XVector2 getPoint_Cross_PlayerAndBall(const Player& player) {
    const XVector2 ball = player.ball->position2D();
    return ball + XVector2::Project(player.position2D() - ball, player.ball->curVelocity.xz());
}

XVector2 BallConflict(const Player& player, XVector2 place) {
    const XVector2 ball = player.ball->positionAfter200ms.xz();
    const XNumber distance = XVector2::Distance(place, ball), least = FreeMoveConfig::Singleton().ReSetPointByNearBall;
    if (!player.team->isAttacking || distance >= least) return {};
    // The push ends on the rim of the circle: with a least distance of 5 and a place 2 from the
    // ball it is 3 long. A place right on the ball has no direction of its own, so the player's
    // position lends one.
    return ((place == ball ? player.position2D() : place) - ball).normalized() * (least - distance);
}

bool WillBallOutCrossSideLine(const Football& ball, int seconds) {
    const GroundData& pitch = *ball.match->groundData;
    // Two moments are compared, now and the end of the time; nothing in between is looked at.
    return !pitch.IsOut(ball.position2D(), ball.radius) && !pitch.CheckIn(ball.GetPredictPos(seconds).xz());
}

// ---- where he stands ----

bool isInOppRegion(const Player& player, int regionHash) {
    return player.oppTeam->IsInRegion(regionHash, player.position2D());
}

bool isInArea_InterceptBall(const Player& player) {
    return isInRegion(player, GroundDataConfig::RegionData::Intercept_Normal);
}

XNumber GetMinDisPlayer2Point(std::span<Player* const> players, XVector2 point) {
    // An empty span leaves MaxValue as the answer.
    XNumber least = XNumber::MaxValue;
    for (const Player* const player : players) least = std::min(least, XVector2::Distance(player->position2D(), point));
    return least;
}

// ---- what he is about ----

bool IsInAir(const Player& player) { return player.hipsHeight() > 1; }

bool IsAimTargetPlayer(const Player& player) {
    using enum XGoalHeadTypeEnum;
    static constexpr XGoalHeadTypeEnum kicks[] = {Top_Clearance, Top_Pass,        Top_PassHigh,
                                                  Top_Shoot,     Top_PassThrough, Top_PassThroughHigh};
    return contains(kicks, player.Goal());
}

bool IsAimUrgencyPlayer(const Player& player) {
    return IsAimTargetPlayer(player) || player.Goal() == XGoalHeadTypeEnum::Top_GetBall;
}

bool IsPlayerController(TeamCamp camp, MatchTypeEnum match) {
    using enum MatchTypeEnum;
    // Camp A counts in every kind but AI_11v11, the other camp only in the three online kinds.
    return match != AI_11v11 && (camp == TeamCamp::A || match == Online_11v11 || match == Online_1v1 || match == Online_1);
}
