// An opponent restarts play or his goalkeeper holds the ball: who stands too near walks off.
#include "config/settings/match.h"
#include "match/ball/football.h"
#include "match/goals/goal_kinds.h"
#include "match/player/player.h"
#include "match/player/questions.h"
#include "math/geometry2d.h"

static constexpr XNumber farEnough = 11.15_x;          // metres

/// Away from the ball, but never towards the goal line behind it.
static XVector2 wayOff(const Player& host, XVector2 away) {
    const XVector2 line(host.ball->position.x >= 0 ? 1 : -1, 0);
    const XNumber angle = Math2D::Angle_Dir2Dir(line, away);
    return XIntMath::Abs(angle) >= 120 ? away : Math2D::Rotate_Dir2Dir(angle >= 0 ? 120 : -120, line);
}

static XVector2 keepAway(Player& host) {
    const XVector2 from = host.ball->position2D(), away = (host.Position2D - from).normalized();
    const KeepAwayType type = host.executionCom.keepAwayType;
    if ((type == KeepAwayType::GoalKeeperHoldBall || type == KeepAwayType::GoalDoorBall) && maySteerAway(host))
        return host.Position2D + host.inputWorldDirection().xz() * farEnough;
    switch (type) {
        using enum KeepAwayType;
        case GoalKeeperHoldBall: return from + wayOff(host, away) * farEnough;
        case GoalDoorBall: return from + wayOff(host, away) * MatchCommonConfig::Singleton().goalKeepAwayTargetDis;
        case ThrowInBall: return host.Position2D + away * 11;
        case CornerBall: case FreeKick: return host.Position2D + away * farEnough;
    }
    return host.Position2D;
}

static constexpr GoalKind kinds[] = {{XGoalTypeEnum::KeepAwayBall, keepAway}};
extern const std::span<const GoalKind> keepingAwayGoals = kinds;
