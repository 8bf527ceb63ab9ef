// Where footballers wait for a set piece that another one takes.
#include "match/ball/football.h"
#include "match/decisions/supporters.h"
#include "match/game_match.h"
#include "match/goals/goal_data.h"
#include "match/goals/goal_kinds.h"
#include "match/goals/head_goal.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/ground_component.h"
#include "match/player/questions.h"
#include "match/team/marking.h"
#include "match/team/match_team.h"
#include "match/team/supports.h"
#include "math/geometry2d.h"
#include "math/random.h"

namespace {

/// Offers himself to the thrower.
std::optional<XVector2> supportThrowIn(Player& host) {
    if (!host.team->isAttacking || host.match->GameStateType() != MatchStateEnum::eThrowIning) return {};
    const std::optional<XVector2> offered = host.team->throwInSupportData->GetThrowInSupportPosition(host);
    if (!offered) return {};
    const XVector2 place = PreventOffsetAndOutCorrect(host, *offered);
    return host.executionCom.position = host.motionEntity.calculateMovePosition = place;
}

/// Stands on the goal's side of a man who may get the throw: the closer, the farther the ball is from the goal line that
/// this man defends.
struct XGoal_ThrowInObstruct final : PositionGoal {
    std::optional<XVector2> target(Player& host) override {
        const MatchTeam& team = *host.team;
        if (team.isAttacking || host.match->GameStateType() != MatchStateEnum::eThrowIning) return {};
        const Player* const receiver = team.throwInObstructData->GetThrowInObstructTarget(&host);
        if (!receiver) return {};
        const XVector3 from = receiver->position2D().x0z();
        const XNumber ballX = host.ball->position.x;
        const bool isInOwnHalf = team.isLeft() ? ballX < 0 : ballX > 0;
        const XVector3 side = isInOwnHalf ? team.OwnDoor->getCenter().x0z() - from : goalwards(host);
        const XNumber toLine = host.match->comGround->getGoal2TeamBottomDistance(receiver->team->position);
        const XVector3 place = from + side.normalized() * (11 - toLine * 0.088_x);
        return host.executionCom.position = host.motionEntity.calculateMovePosition = place.xz();
    }

  private:
    /// Back, a little to one side; which one changes every two seconds. DRAWS
    XVector3 goalwards(const Player& host) const {
        GoalStateData::ThrowIn& data = *top->GetData<GoalStateData::ThrowIn>();
        const XNumber now = host.match->realTimePassed;
        if (now - data.lastCheckGoalTime >= 2) {
            data.lastRandomAngle = XRandom::Range(-15, 15);
            data.lastCheckGoalTime = now;
        }
        return XVector3(host.team->isLeft() ? -1 : 1, 0, 0).rotate(data.lastRandomAngle);
    }
};

// ---- corners ----

using GroundDataConfig::RegionData;

/// The post of a goal that is nearer to the ball.
XVector2 nearPost(const GoalDoor& door, XVector2 ball) {
    const XVector2 down = door.downPosition(), up = door.upPosition();
    return XVector2::Distance(ball, down) < XVector2::Distance(ball, up) ? down : up;
}

/// He has a man: close by him, on the side of the goal and of the ball.
XVector2 markAtCorner(const Player& host, const Player& man) {
    const XVector2 ball = host.ball->position2D(), his = man.position2D(), goal = host.team->OwnDoor->getCenter();
    const RegionData* const box = host.team->GetRegion(RegionData::PenaltyArea);
    if (box && man.Goal() == XGoalHeadTypeEnum::Top_CornerKick_SupplyNear && !box->CheckIn(his)) {
        // The man comes short for the ball: he waits where a cross from there enters the box.
        const XVector2 way = (host.team->penaltyPosition - ball).normalized();
        XVector2 one, other;
        if (box->IntersectionPoints({ball, way}, one, other))
            return (XVector2::Distance(ball, one) < XVector2::Distance(ball, other) ? one : other) + way;
    }
    const XVector2 soon = man.positionAfter200ms.xz();
    return soon + ((goal - soon).normalized() + (ball - soon).normalized()) * 0.35_x;
}

/// Nobody is his. Outside the box he shadows the most dangerous man there.
std::optional<XVector2> shadowOutside(const Player& host) {
    const XVector2 here = host.position2D(), goal = host.team->OwnDoor->getCenter();
    const auto isOutside = [&](const Player& player) {
        return !host.team->IsInRegion(RegionData::PenaltyArea, player.position2D()) &&
               XVector2::Distance(player.position2D(), goal) < 30;
    };
    if (!isOutside(host)) return {};
    const Player* nearest = nullptr;
    XNumber least = XNumber::MaxValue;
    for (const Player* man : host.oppTeam->playerList) {
        const XNumber distance = XVector2::Distance(man->position2D(), goal);
        if (!isOutside(*man) || distance >= least) continue;
        least = distance;
        nearest = man;
    }
    if (!nearest) return {};
    return nearest->position2D() * 2 - here;
}

/// Somebody stands in his view of the ball: he steps aside.
std::optional<XVector2> clearView(const Player& host) {
    const XVector2 soon = host.positionAfter200ms.xz(), ball = host.ball->position2D();
    const Player* before = nullptr;
    XNumber least = XNumber::half;
    for (const Player* man : host.oppTeam->playerList) {
        const XVector2 his = man->positionAfter200ms.xz();
        const XNumber aside =
            XVector2::Distance(his, Math2D::PointToLineVertical(his, soon, (ball - soon).normalized()));
        if (aside >= least) continue;
        least = aside;
        before = man;
    }
    if (!before) return {};
    const XVector2 foot = Math2D::PointToLineVertical(soon, before->positionAfter200ms.xz(), GetAttackDir(*before));
    return soon + (soon - foot).normalized();
}

XVector2 defendCorner(Player& host) {
    if (const Player* const man = host.team->defenceCornerKickData->GetMatchPlayer(&host))
        return markAtCorner(host, *man);
    if (const auto place = shadowOutside(host)) return *place;
    const XVector2 here = host.position2D(), ball = host.ball->position2D();
    switch (host.formationCurrent.formationPoint) {
        case FormationPoint::One: {                    // at the near post
            const XVector2 post = nearPost(*host.team->OwnDoor, ball), other = nearPost(*host.oppTeam->OwnDoor, ball);
            return post + (other - post).normalized() * 0.2_x;
        }
        case FormationPoint::Five: case FormationPoint::Eight: return clearView(host).value_or(here);
        default: return here;
    }
}

/// Waits in the box, changes once to a place where he is freer, and never stands still.
struct XGoal_CornerKickSupport final : PositionGoal {
    bool isInRange = false;                            ///< he has changed
    FIELDS(XGoal_CornerKickSupport, isInRange)

    void onEnter() override { isInRange = false; }
    void onLeave() override { isInRange = false; }
    std::optional<XVector2> target(Player& host) override {
        XVector2 place = host.motionEntity.pMoveTargetPoint.xz();
        const XVector2 here = host.position2D();
        if (XVector2::DistanceSquare(here, place) <= XNumber::half * XNumber::half) {
            const std::optional<XVector2> freer = freerPlace(host, place);
            if (freer && !std::exchange(isInRange, true)) place = *freer;
        }
        if (XVector2::Distance(here, place) >= 1) return place;
        const int yaw = XRandom::Range(0, 360);
        const XVector2 step = XVector2::up.rotate(yaw) * XRandom::Range(1.5_x, 1.7_x);
        return host.oppTeam->IsInRegion(RegionData::PenaltyArea, here + step) ? here + step : place;
    }

  private:
    /// Of the places at corners, the one farthest from all team-mates, if that is farther than now.
    static std::optional<XVector2> freerPlace(const Player& host, XVector2 now) {
        const auto room = [&](XVector2 place) {
            const Player* const mate = host.team->GetNearest(place.x0z(), &host);
            return mate ? XVector2::DistanceSquare(mate->position2D(), place) : XNumber::MaxValue;
        };
        const auto isTaken = [&](XVector2 place) {
            return std::ranges::any_of(host.team->playerList, [&](const Player* mate) {
                return XVector2::Distance(mate->motionEntity.pMoveTargetPoint.xz(), place) < 1;
            });
        };
        std::optional<XVector2> best;
        XNumber most = room(now);
        for (const XVector2 place : host.motionEntity.cornerKickAttackPositions) {
            if (place == now || isTaken(place) || room(place) <= most) continue;
            most = room(place);
            best = place;
        }
        return best;
    }
};

XVector2 kickOffPlace(Player& host) {
    const auto type = host.team->isAttacking ? MatchTeam::FormationType::Attack : MatchTeam::FormationType::Defense;
    const XVector2 place = host.team->GetKickoffPosition(int(host.formationOrigionRuning.formationPoint), type);
    host.motionEntity.pFreeMoveTempPoint = place.x0z();
    return host.motionEntity.calculateMovePosition = place;
}

XVector2 whereBallWentOut(Player& host) { return host.ball->LastOutPosition.xz(); }

constexpr GoalKind kinds[] = {
    {XGoalTypeEnum::ThrowIn_Support, supportThrowIn},
    {XGoalTypeEnum::ThrowIn_Obstruct, goalClass<XGoal_ThrowInObstruct>},
    {XGoalTypeEnum::CornerKickDefence, defendCorner},
    {XGoalTypeEnum::CornerKickSupport, goalClass<XGoal_CornerKickSupport>},
    {XGoalTypeEnum::GotoKickoffPoint, kickOffPlace},
    {XGoalTypeEnum::Run2BallLastOutPosition, whereBallWentOut},
};

}  // namespace

extern const std::span<const GoalKind> setPiecePlaceGoals = kinds;
