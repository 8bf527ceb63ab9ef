// Runs into the box: who waits for a cross, and in which gap of the opponents' back line.
#include "ai/leaf_view.h"
#include "config/settings/support_runs.h"
#include "config/settings/switches.h"
#include "config/settings/team_ai.h"
#include "core/lists.h"
#include "game/match/game_match.h"
#include "match/ball/football.h"
#include "match/decisions/team_questions.h"
#include "match/pitch/goal_door.h"
#include "match/player/property.h"
#include "match/player/questions.h"
#include "match/team/crosses.h"
#include "match/team/marking.h"
#include "match/team/match_team.h"
#include "modules/supports.h"

using Gap = RuntimeCross::CrossRegion;
using enum XGoalHeadTypeEnum;

namespace {

XNumber apart(XNumber a, XNumber b) { return XIntMath::Abs(a - b); }

/// What he finds in a gap: a strip of it, from z1 to z2.
struct Choice {
    Gap* gap = nullptr;
    XNumber z1, z2;
    bool isNarrowed = false;                           ///< the ball, or he himself, is near the line
    bool runsAlongLine = false;
};

struct GapSearch {
    const LeafView& now;
    const std::vector<Player*>& behindHim;             ///< who waits for a cross, too, but comes after him
    Player& host = now.host;
    MatchTeam& team = *host.team;
    RuntimeCross& gaps = *team.runtimeCross;
    const SupplyCross& limits = AIParameterConfig::Singleton().supplyCross;
    const bool isRunning = host.Goal() == Top_SupplyCross;
    const XNumber line = team.GetOffsideCursor(), goalLine = -team.OwnDoor->getCenter().x;
    const XVector2 ball = now.ball.GetBasePositionWithoutDelayTime(), place = host.position2D();
    const XNumber ballToLine = apart(ball.x, line), hostToBall = apart(place.x, ball.x);
    const XNumber ballToGoal = apart(ball.x, goalLine);
    Gap* own = gaps.GetBindRegion(&host);
    Choice last;                                       ///< where the search has got to, without a gap

    Choice find();
    bool isTaken(const Gap* gap) const;

  private:
    bool isOnHisWing(const Gap& gap) const;
    bool narrow(Choice& strip);
    bool belongsToHim(Gap& gap, const Choice& strip);
    XVector2 entry(const Choice& strip) const;
    bool isSpoiltByBall(XVector2 point, bool isOwn) const;
    bool isOutOfReach(const Choice& strip, bool isOwn) const;
    bool isLevelWithBall(const Gap& gap) const;
    bool isFarFromPlace(const Gap& gap, XVector2 point, bool isOwn) const;
    bool isClearlyBetter(const Gap& gap) const;
};

// ---- who is there already? ----

/// `other` is onside, on his way, and not clearly farther from the gap.
bool isBetterPlaced(const Player& other, const Player& host, XVector2 centre) {
    const SupplyCross::CrossRegionCompete& limits = AIParameterConfig::Singleton().supplyCross.crossRegionCompete;
    const Motion& motion = other.motionEntity;
    if (!motion.offsideCross || motion.shouldRunHorizontal) return false;
    if (IsOffset(*host.team, host.position2D().x)) return true;
    const XVector2 way = (motion.pMoveTargetPoint.xz() - other.position2D()).normalized();
    if (XVector2::Dot(motion.realVelocity, way) < limits.speedLimit) return false;
    const XVector2 his = other.position2D() - centre, hosts = host.position2D() - centre;
    return XIntMath::Abs(his.x) - XIntMath::Abs(hosts.x) <= limits.disOnX &&
           XIntMath::Abs(his.y) - XIntMath::Abs(hosts.y) <= limits.disOnZ;
}

bool GapSearch::isTaken(const Gap* gap) const {
    return gap && std::ranges::any_of(gap->players, [&](const Player* mate) {
        return mate != &host && mate->Goal() == Top_SupplyCross &&
               (!contains(behindHim, mate) || isBetterPlaced(*mate, host, gap->center));
    });
}

// ---- is a gap good? Who runs to it already keeps it more easily ----

/// While the ball is far from the goal, wingers stay on their side.
bool GapSearch::isOnHisWing(const Gap& gap) const {
    const FormationSide side = host.formationCurrent.formationSide;
    if (ballToGoal <= limits.disSideOnlySide ||
        (side != FormationSide::LeftPosition && side != FormationSide::RightPosition))
        return true;
    return team.isLeft() == (side == FormationSide::LeftPosition) ? gap.IsUpSideLineRegion()
                                                                  : gap.IsDownSideLineRegion();
}

/// Leaves out what is level with the ball. False: too little is left.
bool GapSearch::narrow(Choice& strip) {
    const Gap& gap = *strip.gap;
    if (gap.isFrontType) return true;
    const bool isHis = gap.IsBind(&host);
    strip.isNarrowed = ballToLine <= (isHis ? limits.disCrossShrinkMin : limits.disCrossShrinkMax) ||
                       hostToBall <= (isHis ? limits.disXShrinkMin : limits.disXShrinkMax);
    if (strip.isNarrowed) {
        const XNumber around = isHis ? limits.disCheckMin : limits.disCheckMax;
        const XNumber from = ball.y - around, to = ball.y + around;
        if (from < strip.z2 && strip.z1 < to) {
            if (ball.y <= strip.z2) {
                if (to <= strip.z2) strip.z1 = to;
            } else if (from >= strip.z1) {
                strip.z2 = from;
            } else {
                return false;
            }
        }
    }
    const XNumber least = gap.IsSideLineRegion() ? (isHis ? limits.disSideDeleteMin : limits.disSideDeleteMax)
                                                 : (isHis ? limits.disDeleteMin : limits.disDeleteMax);
    return apart(strip.z1, strip.z2) > least;
}

/// WRITES it down as his when he runs there.
bool GapSearch::belongsToHim(Gap& gap, const Choice& strip) {
    const XNumber target = host.motionEntity.pMoveTargetPoint.z;
    if (isRunning && strip.z1 <= target && target <= strip.z2) own = &gap;
    return own == &gap;
}

/// Where he would cross the line if he ran towards the goal, but not right at a defender.
XVector2 GapSearch::entry(const Choice& strip) const {
    const XVector2 from{line, strip.z1}, to{line, strip.z2};
    const auto crossing = Math2D::Point_Cross_SengmentAndLine(from, to, place, team.GetAttackDir(place));
    const XNumber z = crossing ? crossing->y : XIntMath::Abs(strip.z1) < XIntMath::Abs(strip.z2) ? strip.z1 : strip.z2;
    const XNumber low = strip.gap->vacancyPos1.value, high = strip.gap->vacancyPos2.value;
    const XNumber inside = XIntMath::Min(limits.disCrossAway, apart(low, high) / 2);
    return {line, XIntMath::Clamp(z, low + inside, high - inside)};
}

bool GapSearch::isSpoiltByBall(XVector2 point, bool isOwn) const {
    const bool isAhead = TempSwitchConfig::Singleton().tempSwitchSupplyCrossDisturbBall;
    const XVector2 at = isAhead ? now.ball.positionAfter200ms.xz() : ball;
    const XNumber behind = apart(at.x, goalLine) - apart(place.x, goalLine);
    return apart(point.y, at.y) <=
               (isOwn ? limits.disTarget2CrossPointLimitMin : limits.disTarget2CrossPointLimitMax) &&
           (apart(at.x, line) <= (isOwn ? limits.disBall2OffLineLimitMin : limits.disBall2OffLineLimitMax) ||
            behind <= (isOwn ? limits.disPlayerNearBottomLimitMin : limits.disPlayerNearBottomLimitMax));
}

/// Too far from the ball for a cross, or beyond it.
bool GapSearch::isOutOfReach(const Choice& strip, bool isOwn) const {
    const SupplyCross::SupplyCrossProperty& far = isOwn ? limits.disBall2PointLimitMax : limits.disBall2PointLimitMin;
    const XNumber farthest = host.property->getValueByProperty(
        PropertyType::tactical, far.propertyLow, far.propertyHigh, far.valuePropertyLow, far.valuePropertyHigh);
    const XVector2 level{line, ball.y};
    const XVector2 centre = strip.isNarrowed ? XVector2(line, (strip.z1 + strip.z2) / 2) : strip.gap->center;
    return XIntMath::Min(apart(strip.z1, ball.y), apart(strip.z2, ball.y)) > farthest ||
           (!strip.gap->isFrontType && XVector2::Dot(place - level, centre - level) < 0);
}

/// He would have to run in front of the ball, which is near the line already.
bool GapSearch::isLevelWithBall(const Gap& gap) const {
    const bool keeps = own && own->isFrontType;
    const bool isNear = ballToLine <= (keeps ? limits.disCrossDeleteMin : limits.disCrossDeleteMax) ||
                        hostToBall <= (keeps ? limits.disXDeleteMin : limits.disXDeleteMax);
    return gap.isFrontType && isNear &&
           apart(ball.y, place.y) <= (keeps ? limits.disYDeleteMin : limits.disYDeleteMax);
}

bool GapSearch::isFarFromPlace(const Gap& gap, XVector2 point, bool isOwn) const {
    const auto pick = [&](XVector2 pair) { return isOwn ? pair.x : pair.y; };
    const bool isWide = gap.IsSideLineRegion();
    return apart(point.y, GetBasePosition(host).y) > pick(isWide ? limits.disPlayerSideBase : limits.disPlayerBase) ||
           (host.IsFreeMoveTypeGoal() && apart(point.y, host.motionEntity.pMoveTargetPoint.z) >
                                             pick(isWide ? limits.disTargetSideLimit : limits.disTargetLimit));
}

/// Clearly nearer to the ball than his own, across the pitch, or to the goal's middle once the ball is near its line.
bool GapSearch::isClearlyBetter(const Gap& gap) const {
    const XNumber wanted = apart(ball.x, team.oppTeam->GetBottomLine()) >= limits.disJudgeMethod ? ball.y : 0;
    return apart(gap.center.y, wanted) < apart(own->center.y, wanted) - limits.disSmoothness;
}

// ---- the search: gaps come with the best one first ----

Choice GapSearch::find() {
    const Player* const marker = team.oppTeam->defenseDeployByOffsideData->GetPDSDefencer(&host);
    const bool hasArrived = XVector2::Distance(place, host.motionEntity.pFreeMoveTempPoint.xz()) <= 1;
    Choice chosen, secondBest;
    for (Gap& gap : gaps.GetListCrossRegion()) {
        if (!isOnHisWing(gap)) continue;
        Choice strip{&gap, gap.vacancyPos1.value, gap.vacancyPos2.value};
        const bool isWideEnough = narrow(strip);
        last.z1 = strip.z1;
        last.z2 = strip.z2;
        const bool isOwn = isWideEnough && belongsToHim(gap, strip);
        const XVector2 point = entry(strip);
        if (!isWideEnough || isSpoiltByBall(point, isOwn) || isOutOfReach(strip, isOwn) || isTaken(&gap)) {
            last.isNarrowed = strip.isNarrowed;
            continue;
        }
        if (isLevelWithBall(gap) || isFarFromPlace(gap, point, isOwn)) continue;

        bool isAskew = false;                          // he would run far across, as the ball sees it
        if (!gap.IsSideLineRegion()) {
            const auto pick = [&](XVector2 pair) { return isOwn ? pair.y : pair.x; };
            const XNumber angle = XVector2::Angle(point - place, point - ball);
            strip.runsAlongLine = angle < pick(limits.angleTargetLimitMin);
            isAskew = angle > pick(limits.angleTargetLimitMax);
            const bool keepsRunning = isOwn && host.motionEntity.shouldRunHorizontal;
            const XNumber least = keepsRunning ? limits.disRunHorizontalMin : limits.disRunHorizontalMax;
            if (strip.runsAlongLine &&
                (apart(place.y, point.y) <= least || (ball.y - place.y) * (point.y - place.y) >= 0))
                continue;
        }
        const bool isBehindMarker = marker && !isRunning && (point.y - marker->position2D().y) *
                                                                    (ball.y - marker->position2D().y) > 0;
        const bool isSecondBest = ballToGoal <= limits.disUseSecond && (isAskew || isBehindMarker);
        if (isSecondBest && !secondBest.gap) secondBest = strip;

        const Choice candidate = chosen.gap ? chosen : isSecondBest ? Choice() : strip;
        if (&gap == own) {
            if (!hasArrived) return strip;
            if (candidate.gap && candidate.gap != own) return candidate;
        } else if (!isSecondBest && (!own || isClearlyBetter(gap))) {
            return strip;
        }
        chosen = candidate;
    }
    return chosen.gap ? chosen : secondBest.gap ? secondBest : last;
}

// ---- who may wait for a cross ----

/// How far behind the offside line his place is. For who does not run yet it counts as farther.
XNumber behindLine(const Player& player, XNumber tolerance) {
    MatchTeam& team = *player.team;
    const XNumber ahead = (team.GetOffsideCursor() - GetBasePosition(player).x) * (team.isLeft() ? 1 : -1);
    return player.Goal() == Top_SupplyCross ? ahead : ahead + tolerance;
}

/// WRITES the strip in which he waits, and binds him to the gap.
struct ConditionCouldSupplyCross {
    int PlayerNumber = 1;
    FIELDS(ConditionCouldSupplyCross, PlayerNumber)

    bool holds(const LeafView& now) const {
        Player& host = now.host;
        const auto* const job = SupplyPointModule::Instance().GetSupplyJob(Top_SupplyCross);
        const auto way = [&](const Player* player) { return behindLine(*player, job ? job->tolerateDis : 0); };
        std::vector<Player*>&runners = now.match.tempPlayers1, &behind = now.match.tempPlayers2;
        runners.clear();
        for (Player* const mate : host.team->playerList)
            if (mate == &host || mate->Goal() == Top_SupplyCross)
                runners.insert(std::ranges::upper_bound(runners, way(mate), {}, way), mate);
        const auto place = std::ranges::find(runners, &host);
        if (place - runners.begin() >= PlayerNumber || host.team->runtimeCross->GetListCrossRegion().empty())
            return false;
        behind.assign(place + 1, runners.end());

        GapSearch search{now, behind};
        if (search.isRunning && search.isTaken(search.own)) search.own->UnBindPlayer(&host);
        Motion& motion = host.motionEntity;
        if (!search.isRunning) motion.shouldRunHorizontal = false;
        const Choice choice = search.find();
        motion.deleteCrossArea = choice.isNarrowed;
        motion.shouldRunHorizontal = choice.runsAlongLine;
        motion.cross_p1 = choice.z1;
        motion.cross_p2 = choice.z2;
        search.gaps.UnBindPlayer(&host);
        if (choice.gap) choice.gap->BindPlayer(&host);
        return choice.gap;
    }
};

}  // namespace

static constexpr Leaf leaves[] = {leaf<ConditionCouldSupplyCross>};
extern const std::span<const Leaf> crossRunLeaves = leaves;
