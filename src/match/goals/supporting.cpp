// Where attackers without the ball run to be free.
#include <algorithm>

#include "config/settings/support_runs.h"
#include "config/settings/team_ai.h"
#include "core/log.h"
#include "match/ball/football.h"
#include "match/decisions/supporters.h"
#include "match/decisions/team_questions.h"
#include "match/game_match.h"
#include "match/goals/goal_kinds.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/lesson_ground.h"
#include "match/pitch/regions.h"
#include "match/player/questions.h"
#include "match/rules/supporting.h"
#include "match/team/crosses.h"
#include "match/team/match_team.h"
#include "math/geometry2d.h"

using enum XGoalStatusEnum;
using Region = GroundDataConfig::RegionData;

namespace {

/// In open play. At their own goal kick all keep the places from which they have spread out; in lessons, those that
/// they were given.
struct XGoal_Supply final : XBaseActionGoal {
    XGoalStatusEnum onCheckGoalStatus() override {
        const GameMatch& match = *mOwner->match;
        const bool isPlaced = !match.kind.usesLayouts && mOwner->Goal() == XGoalHeadTypeEnum::Top_PositionAttack;
        if (match.GameStateType() != MatchStateEnum::eGoalKick && !isPlaced) SupplyCorrect(*mOwner, *ball);
        return eAccomplished;
    }
};

/// The first part of a give-and-go: on, past the offside line, as soon as he has played the ball. Or on, for a user's through ball.
struct XGoal_SupplyPuncture final : XBaseActionGoal {
    void onEnter() override {
        MatchTeam& team = *mOwner->team;
        XVector2 place = XVector2(team.GetOffsideCursor(), mOwner->position2D().y) + team.GetForwardDir() * 2;
        const Region* const inside = team.GetRegion(Region::NarrowMatchAll);
        if (inside && !inside->CheckIn(place))
            place = {XIntMath::Clamp(place.x, inside->XMin(), inside->XMax()),
                     XIntMath::Clamp(place.y, inside->ZMin(), inside->ZMax())};
        mOwner->motionEntity.pMoveTargetPoint = place.x0z();
    }
    XGoalStatusEnum onCheckGoalStatus() override {
        if (const auto place = placeAhead(*mOwner)) mOwner->motionEntity.pMoveTargetPoint = place->x0z();
        else if (XVector2::Distance(mOwner->position2D(), mOwner->motionEntity.pMoveTargetPoint.xz()) < 1)
            mOwner->team->twoTeaseOneId = 0;
        return eAccomplished;
    }
};

// ---- waiting for a cross ----

std::optional<XVector2> crossSupport(Player& host) {
    if (const auto place = placeOnBreak(host)) return place;
    const SupplyCross& config = AIParameterConfig::Singleton().supplyCross;
    MatchTeam& team = *host.team;
    Motion& motion = host.motionEntity;
    RuntimeCross::CrossRegion* const region = team.runtimeCross->GetBindRegion(&host);
    if (!region) return {};
    const CrossGap now(region->vacancyPos1.value, region->vacancyPos2.value),
        gap = motion.deleteCrossArea ? CrossGap(motion.cross_p1, motion.cross_p2) : now;
    const CrossRun run{host.position2D(), GetAttackDir(host), team.GetOffsideCursor()};

    const bool isOnHisWay = host.Goal() == XGoalHeadTypeEnum::Top_SupplyCross &&
                            XIntMath::Abs(run.from.x - motion.pFreeMoveTempPoint.x) > config.disArrived &&
                            region->CheckIn(motion.pMoveTargetPoint.z, gap.p1, gap.p2);
    if (!isOnHisWay) motion.offsideCross = !IsOffset(team, run.from.x);
    const XNumber beyond = motion.offsideCross ? config.disForward : -config.disBack;
    const XNumber x = run.depth(beyond, host.oppTeam->GetBottomLine());

    std::optional<XVector2> place = run.through(gap, x);
    if (!place) {
        XLogger::LogErrorFormat("footballer {0} finds no way into the gap of a cross", host.ID);
        place = XVector2(x, 0);
    }
    place->y = region->CheckIn(place->y, now.p1, now.p2) ? now.keptInside(place->y) : now.besideEdge(place->y);
    if (motion.shouldRunHorizontal && motion.offsideCross) place = run.heldBack(x, place->y);
    // A computer's pass is timed for a run beyond the line. A user's is not: he starts when it is played.
    return team.controllerType == ControllerType::Manual && host.match->authorityController ? heldOnside(host, *place) : *place;
}

/// Beyond the ball, for a short goal kick.
XVector2 goalKickSupport(Player& host) {
    const XVector2 ball = host.ball->GetBasePositionWithoutDelayTime();
    return ball + host.team->GetForwardDir() * 11;
}

// ---- lessons of the tutorial ----

/// Null in other matches.
const LessonGround* lessonGround(const Player& host) { return dynamic_cast<const LessonGround*>(host.match); }

/// What he has to do in this step; null elsewhere.
template <class Step> const Step* lessonStep(Player& host, const std::vector<Step>& steps) {
    if (!lessonGround(host) || steps.empty()) return nullptr;
    int& step = host.motionEntity.StroyId;
    if (step < 0 || size_t(step) >= steps.size()) step = 0;
    return &steps[size_t(step)];
}

/// Around the ball, the farther from it the nearer it is to the goal or marker that his side attacks; first beside its way
/// there, then farther back.
std::optional<XVector2> easySupport(Player& host) {
    const EasySupply* const step = lessonStep(host, AIParameterConfig::Singleton().easySupply);
    if (!step) return {};
    const GameMatch& match = *host.match;
    const LessonGround& ground = *lessonGround(host);
    const XVector2 a = ground.getObstaclePositionById(step->doorId_A).value_or(match.TeamA->OwnDoor->getCenter()),
                   b = ground.getObstaclePositionById(step->doorId_B).value_or(match.TeamB->OwnDoor->getCenter());
    const std::optional<Quadrangle> area = ground.getObstacleQuadrangleMinMaxPositionByAreaId(step->areaId);
    const XVector2 own = host.camp == TeamCamp::A ? a : b, other = host.camp == TeamCamp::A ? b : a;
    const XVector2 from = host.ball->GetBasePosition(), way = (other - own).normalized();
    const XNumber share = XVector2::Distance(own, from) / XVector2::Distance(own, other);
    const XNumber radius = XIntMath::Interpolation(share, step->kFrom, step->kTo, step->rFrom, step->rTo);
    const int side = Math2D::Angle_Dir2Dir(way, from - host.position2D()) > 0 ? 1 : -1;
    for (int eighth = 1; eighth <= 7; ++eighth) {
        const XVector2 place = from + way.rotate(side * 45 * eighth) * radius;
        if (area ? area->checkIn(place) : host.team->IsInRegion(Region::Match_All, place)) return place;
    }
    return host.position2D();
}

/// Runs to the nearest marker that no team-mate with a lower number has taken, anew after each pass, and waits there.
struct XGoal_SupplyPyramid final : PositionGoal {
    std::optional<XVector2> target(Player& host) override {
        const PyramidSupply* const step = lessonStep(host, AIParameterConfig::Singleton().pyramidSupply);
        int& bound = host.motionEntity.bindPyramid;
        if (!step) return {};
        if (bound != -1 && !(ball->isKickedThisTime() && ball->isPassKickBall())) return {};
        std::optional<XVector2> nearest;
        int chosen = bound;
        for (const int marker : step->pyramid) {
            const auto owner = std::ranges::find_if(host.team->playerList, [=](const Player* man) {
                return man->motionEntity.bindPyramid == marker;
            });
            const bool isTaken = owner != host.team->playerList.end() && (*owner == &host || (*owner)->ID < host.ID);
            const std::optional<XVector2> place = isTaken ? std::nullopt : lessonGround(host)->getObstaclePositionById(marker);
            if (!place || (nearest && XVector2::Distance(host.position2D(), *place) >=
                                          XVector2::Distance(host.position2D(), *nearest)))
                continue;
            nearest = place;
            chosen = marker;
        }
        bound = chosen;
        return nearest;
    }
    void onLeave_Child() override { mOwner->motionEntity.bindPyramid = -1; }
};

constexpr GoalKind kinds[] = {
    {XGoalTypeEnum::Supply, goalClass<XGoal_Supply>},
    {XGoalTypeEnum::CrossSupport, crossSupport},
    {XGoalTypeEnum::SupplyPuncture, goalClass<XGoal_SupplyPuncture>},
    {XGoalTypeEnum::SupplyGoalKick, goalKickSupport},
    {XGoalTypeEnum::SupplyEasy, easySupport},
    {XGoalTypeEnum::SupplyPyramid, goalClass<XGoal_SupplyPyramid>},
};

}  // namespace

extern const std::span<const GoalKind> supportingGoals = kinds;
