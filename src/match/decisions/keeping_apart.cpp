// How team-mates who run without the ball keep out of each other's way, and out of the way of the one who has it.
#include "config/settings/running.h"
#include "config/settings/support_runs.h"
#include "config/settings/team_ai.h"
#include "match/ball/football.h"
#include "match/decisions/support_mode.h"
#include "match/decisions/supporters.h"
#include "match/game_match.h"
#include "match/goals/head_goal.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/ground_data.h"
#include "match/player/questions.h"
#include "match/rules/support_points.h"
#include "match/team/marking.h"
#include "match/team/match_team.h"
#include "modules/goal_tables.h"

using Math2DStruct::Circle;

// ---- places that others claim ----

PlaceConflict CheckConflictProperty(const Player& host, const Player& other) {
    const int own = host.executionCom.conflictPositionPriority, his = other.executionCom.conflictPositionPriority;
    const bool yields = own < his || (own == his && SupplyPositionConflict::Singleton().CheckConflict(
                                                        host.formationOrigionRuning.formationPoint,
                                                        other.formationOrigionRuning.formationPoint));
    const bool isNearlyThere =
        XVector2::Distance(other.positionAfter200ms.xz(), other.motionEntity.pMoveTargetPoint.xz()) < 8;
    if (!yields || !isNearlyThere) return {};
    return {true, other.executionCom.conflictPositionRange};
}

namespace {

/// Places that others claim, each larger than the one before it: at most one for each man, and one around the ball.
struct Claims {
    std::array<Circle, 12> circles;
    size_t count = 0;
    std::span<const Circle> all() const { return {circles.data(), count}; }
    Circle largest() const { return count ? circles[count - 1] : Circle(); }
};

/// Those that a place lies in.
Claims claimsOn(XVector2 place, const Player& owner, const Football& ball) {
    Claims claims;
    const auto claim = [&](XVector2 centre, XNumber range) { claims.circles[claims.count++] = {centre, range}; };
    for (const Player* const mate : owner.team->playerList) {
        const PlaceConflict conflict = CheckConflictProperty(owner, *mate);
        const XVector2 target = mate->motionEntity.pMoveTargetPoint.xz();
        if (conflict.yields && XVector2::Distance(place, target) < conflict.range && conflict.range > claims.largest().radius)
            claim(target, conflict.range);
    }
    const XVector2 base = ball.GetBasePositionWithoutDelayTime();
    const XNumber aroundBall = FreeMoveConfig::Singleton().ReSetPointByNearBall;
    if (owner.isAttacking() && XVector2::Distance(place, base) < aroundBall && aroundBall > claims.largest().radius)
        claim(base, aroundBall);
    return claims;
}

/// Somebody who comes first stands there now, or the ball is played there.
bool isTaken(XVector2 place, const Player& owner, const Football& ball) {
    constexpr XNumber tolerance = 0.1_x;
    const auto isIn = [&](XVector2 centre, XNumber range) {
        return XVector2::Distance(place, centre) + tolerance < range;
    };
    for (const Player* const mate : owner.team->playerList) {
        const PlaceConflict conflict = CheckConflictProperty(owner, *mate);
        if (conflict.yields && isIn(mate->position2D(), conflict.range)) return true;
    }
    return owner.isAttacking() && isIn(ball.GetBasePosition(), FreeMoveConfig::Singleton().ReSetPointByNearBall);
}

/// To the rim of the largest claim: where another one crosses it, as near to the wanted direction as it goes, or
/// straight on.
XVector2 leaveClaims(XVector2 place, const Player& owner, const Football& ball) {
    const Claims claims = claimsOn(place, owner, ball);
    if (claims.count == 0) return place;
    const Circle largest = claims.largest();
    const XVector2 wanted = place - largest.center;
    XNumber leastAngle = XNumber::MaxValue;
    for (const Circle& other : claims.all()) {
        if (other.center != largest.center && other.radius != largest.radius) {
            std::optional<XVector2> crossing, second;
            Math2D::Intersection(largest, other, crossing, second);
            if (!crossing || isTaken(*crossing, owner, ball)) continue;
            const XNumber angle = XVector2::Angle(wanted, *crossing - largest.center);
            if (angle >= leastAngle) continue;
            place = *crossing;
            leastAngle = angle;
        } else {
            const XVector2 straight = largest.center + wanted.normalized() * largest.radius;
            if (!isTaken(straight, owner, ball)) place = straight;
        }
    }
    return place;
}

}  // namespace

XVector2 CheckGoalPositionBeTaken(XVector2 place, Player& owner, Football& ball, bool checkOffside) {
    if (owner.IsGk() || XVector2::Distance(owner.position2D(), place) > 12) return place;      // time enough later
    place = leaveClaims(place, owner, ball);
    place = owner.match->groundData->LimitInside(place, XNumber::half);
    return checkOffside ? CheckPredictOffside(place, owner) : place;
}

/// The farther the ball is from the goal, the more room he leaves behind the line: up to 2 metres.
XVector2 CheckPredictOffside(XVector2 place, const Player& owner) {
    const MatchTeam& team = *owner.team;
    if (!team.isAttacking) return place;
    const XNumber line = team.oppTeam->GetOffsideCursor_After200ms();
    if (team.oppTeam->isLeft() ? place.x >= line : place.x <= line) return place;
    const XNumber far = XVector2::Distance(owner.ball->GetBasePosition(), team.oppTeam->OwnDoor->getCenter());
    place.x = team.isLeft() ? line + XIntMath::Clamp(-0.03_x * far + 0.06_x, -2, 0)
                            : line + XIntMath::Clamp(0.03_x * far - 0.06_x, 0, 2);
    return place;
}

// ---- the way of the one with the ball ----

bool IsTargetPointNoBlockController(const Player& owner, XVector2 target, bool isInGoal, bool onlySegment) {
    return keepsClear<SupportRuns>(owner, target, isInGoal, onlySegment);
}

bool isParallel(const Player& owner, XVector2 place, XVector2 ballBase, bool isInGoal) {
    return runsParallel<SupportRuns>(owner, place, ballBase, isInGoal);
}
