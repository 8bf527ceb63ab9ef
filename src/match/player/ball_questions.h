#pragma once
// Small questions about a footballer, the ball and what he is about, beside those of `questions.h`.
#include <algorithm>
#include <span>

#include "football/match_state.h"
#include "match/ball/football.h"
#include "match/pitch/regions.h"
#include "match/player/player.h"
#include "match/player/property.h"
#include "match/team/match_team.h"

inline XVector2 soon(const Player& player) { return player.positionAfter200ms.xz(); }      ///< where he will be in 200 ms
inline XNumber ability(const Player& player, PropertyType type) { return player.property->GetPropertyValue(type); }    ///< with its buffs
inline bool IsInAir(const Player& player) { return player.hipsHeight() > 1; }

/// He is about to kick the ball somewhere.
inline bool IsAimTargetPlayer(const Player& player) {
    using enum XGoalHeadTypeEnum;
    constexpr XGoalHeadTypeEnum kicks[] = {Top_Clearance, Top_Pass,        Top_PassHigh,
                                           Top_Shoot,     Top_PassThrough, Top_PassThroughHigh};
    return std::ranges::count(kicks, player.Goal());
}
/// Or he goes for it.
inline bool IsAimUrgencyPlayer(const Player& player) {
    return IsAimTargetPlayer(player) || player.Goal() == XGoalHeadTypeEnum::Top_GetBall;
}

/// Who played the ball before his present touch, and how it came. While his foot carries it, the ball itself knows only him.
inline BallTaken playedBefore(const Player& player) {
    const Football& ball = *player.ball;
    const BallTaken& taken = player.motionEntity.ballTaken;
    if (taken.kickedCount == ball.kickedCount) return taken;
    return {ball.kickedCount, ball.pLastKickPlayer(), ball.LastKickType(), ball.curVelocity};
}

/// How far the ball lies to his side.
inline XNumber getDistance_Ball2Forward(const Player& player) {
    return XVector2::Project(player.ball->position2D() - player.position2D(), player.right().xz()).magnitude();
}
/// On the line along which the ball moves, the place nearest to him; where it lies when it is at rest.
inline XVector2 getPoint_Cross_PlayerAndBall(const Player& player) {
    const XVector2 ball = player.ball->position2D();
    return ball + XVector2::Project(player.position2D() - ball, player.ball->curVelocity.xz());
}

inline bool isInOppRegion(const Player& player, int regionHash) {
    return player.oppTeam->IsInRegion(regionHash, player.position2D());
}
/// There his team cuts out crosses.
inline bool isInArea_InterceptBall(const Player& player) {
    return player.team->IsInRegion(GroundDataConfig::RegionData::Intercept_Normal, player.position2D());
}

/// How far the nearest of them is from there.
inline XNumber GetMinDisPlayer2Point(std::span<Player* const> list, XVector2 point) {
    XNumber least = XNumber::MaxValue;
    for (const Player* const player : list) least = std::min(least, XVector2::Distance(player->position2D(), point));
    return least;
}

/// Somebody's thumbs play for that side in such a match.
constexpr bool IsPlayerController(TeamCamp camp, MatchTypeEnum matchType) {
    using enum MatchTypeEnum;
    if (matchType == AI_11v11) return false;
    return camp == TeamCamp::A || matchType == Online_11v11 || matchType == Online_1v1 || matchType == Online_1;
}
