#pragma once
// Runs into the box: who waits for a cross, and in which gap of the opponents' back line. Both match modes decide
// alike.
//
// `Runs` extends a mode (see crosses.h) by how its footballers run: where to, how far they look.
#include "core/lists.h"
#include "match/pitch/goal_door.h"
#include "match/rules/crosses.h"
#include "match/rules/named_lines.h"
#include "math/geometry2d.h"
#include "modules/supports.h"

/// Searches the gaps for one of them. Who runs to one already keeps it more easily.
template <class Runs> struct GapSearch {
    using Player = typename Runs::Player;
    using Team = typename Runs::Team;
    using Gap = CrossRegionOf<typename Runs::Mode>;

    /// What he finds in a gap: a strip of it, from z1 to z2.
    struct Choice {
        Gap* gap = nullptr;
        XNumber z1, z2;
        bool isNarrowed = false;                       ///< the ball, or he himself, is near the line
        bool isBesideBall = false;                     ///< so that a part of it is level with the ball
        bool runsAlongLine = false;
    };

    Player& host;
    const std::vector<Player*>& behindHim;             ///< who waits for a cross, too, but comes after him
    Team& team = *host.team;
    Crosses<typename Runs::Mode>& gaps = *team.runtimeCross;
    const SupplyCross& limits = AIParameterConfig::Singleton().supplyCross;
    const bool isRunning = Runs::runsToCross(&host);
    const XNumber line = team.GetOffsideCursor(), goalLine = -team.OwnDoor->getCenter().x;
    const XVector2 ball = Runs::ballBase(team), place = host.position2D();
    const XNumber ballToLine = apart(ball.x, line), hostToBall = apart(place.x, ball.x);
    const XNumber ballToGoal = apart(ball.x, goalLine);
    Gap* own = gaps.GetBindRegion(&host);
    Choice last{};                                     ///< where the search has got to, without a gap

    // ---- who is there already? ----

    bool isTaken(const Gap* gap) const {
        return gap && std::ranges::any_of(gap->players, [&](const Player* mate) {
            return mate != &host && Runs::runsToCross(mate) &&
                   (!contains(behindHim, mate) || isBetterPlaced(*mate, gap->center));
        });
    }

    // ---- the search: gaps come with the best one first ----

    Choice find() {
        const Player* const marker = team.oppTeam->defenseDeployByOffsideData->GetPDSDefencer(&host);
        const bool hasArrived = XVector2::Distance(place, Runs::wayPoint(host)) <= 1;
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

            bool isAskew = false;                      // he would run far across, as the ball sees it
            if (!gap.IsSideLineRegion()) {
                const auto pick = [&](XVector2 pair) { return isOwn ? pair.y : pair.x; };
                const XNumber angle = XVector2::Angle(point - place, point - ball);
                strip.runsAlongLine = angle < pick(limits.angleTargetLimitMin);
                isAskew = angle > pick(limits.angleTargetLimitMax);
                const bool keepsRunning = isOwn && Runs::memory(host).shouldRunHorizontal;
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

  private:
    static XNumber apart(XNumber a, XNumber b) { return XIntMath::Abs(a - b); }

    /// `other` is onside, on his way, and not clearly farther from the gap.
    bool isBetterPlaced(const Player& other, XVector2 centre) const {
        const SupplyCross::CrossRegionCompete& compete = limits.crossRegionCompete;
        if (!Runs::memory(other).offsideCross || Runs::memory(other).shouldRunHorizontal) return false;
        if (isOffside(team, place.x)) return true;
        if (Runs::speedOnHisWay(other) < compete.speedLimit) return false;
        const XVector2 his = other.position2D() - centre, hosts = place - centre;
        return XIntMath::Abs(his.x) - XIntMath::Abs(hosts.x) <= compete.disOnX &&
               XIntMath::Abs(his.y) - XIntMath::Abs(hosts.y) <= compete.disOnZ;
    }

    /// While the ball is far from the goal, wingers stay on their side.
    bool isOnHisWing(const Gap& gap) const {
        const FormationSide side = host.formationCurrent.formationSide;
        if (ballToGoal <= limits.disSideOnlySide ||
            (side != FormationSide::LeftPosition && side != FormationSide::RightPosition))
            return true;
        return team.isLeft() == (side == FormationSide::LeftPosition) ? gap.IsUpSideLineRegion()
                                                                      : gap.IsDownSideLineRegion();
    }

    /// Leaves out what is level with the ball. False: too little is left.
    bool narrow(Choice& strip) {
        const Gap& gap = *strip.gap;
        if (gap.isFrontType) return true;
        const bool isHis = gap.IsBind(&host);
        strip.isNarrowed = ballToLine <= (isHis ? limits.disCrossShrinkMin : limits.disCrossShrinkMax) ||
                           hostToBall <= (isHis ? limits.disXShrinkMin : limits.disXShrinkMax);
        if (strip.isNarrowed) {
            const XNumber around = isHis ? limits.disCheckMin : limits.disCheckMax;
            const XNumber from = ball.y - around, to = ball.y + around;
            strip.isBesideBall = from < strip.z2 && strip.z1 < to;
            if (strip.isBesideBall) {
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
    bool belongsToHim(Gap& gap, const Choice& strip) {
        const XNumber target = Runs::target(host).y;
        if (isRunning && strip.z1 <= target && target <= strip.z2) own = &gap;
        return own == &gap;
    }

    /// Where he would cross the line if he ran towards the goal, but not right at a defender.
    XVector2 entry(const Choice& strip) const {
        const XVector2 from{line, strip.z1}, to{line, strip.z2};
        const auto crossing = Math2D::Point_Cross_SengmentAndLine(from, to, place, team.GetAttackDir(place));
        const XNumber z = crossing ? crossing->y
                          : XIntMath::Abs(strip.z1) < XIntMath::Abs(strip.z2) ? strip.z1 : strip.z2;
        const XNumber low = strip.gap->vacancyPos1.value, high = strip.gap->vacancyPos2.value;
        const XNumber inside = XIntMath::Min(limits.disCrossAway, apart(low, high) / 2);
        return {line, XIntMath::Clamp(z, low + inside, high - inside)};
    }

    bool isSpoiltByBall(XVector2 point, bool isOwn) const {
        const XVector2 at = Runs::disturbingBall(team);
        const XNumber behind = apart(at.x, goalLine) - apart(place.x, goalLine);
        return apart(point.y, at.y) <=
                   (isOwn ? limits.disTarget2CrossPointLimitMin : limits.disTarget2CrossPointLimitMax) &&
               (apart(at.x, line) <= (isOwn ? limits.disBall2OffLineLimitMin : limits.disBall2OffLineLimitMax) ||
                behind <= (isOwn ? limits.disPlayerNearBottomLimitMin : limits.disPlayerNearBottomLimitMax));
    }

    /// Too far from the ball for a cross, or beyond it.
    bool isOutOfReach(const Choice& strip, bool isOwn) const {
        const XVector2 level{line, ball.y};
        const bool usesMiddle = Runs::narrowedGapsMove ? strip.isNarrowed : strip.isBesideBall;
        const XVector2 centre = usesMiddle ? XVector2(line, (strip.z1 + strip.z2) / 2) : strip.gap->center;
        return XIntMath::Min(apart(strip.z1, ball.y), apart(strip.z2, ball.y)) > Runs::longestCross(host, isOwn) ||
               (!strip.gap->isFrontType && XVector2::Dot(place - level, centre - level) < 0);
    }

    /// He would have to run in front of the ball, which is near the line already.
    bool isLevelWithBall(const Gap& gap) const {
        const bool keeps = own && own->isFrontType;
        const bool isNear = ballToLine <= (keeps ? limits.disCrossDeleteMin : limits.disCrossDeleteMax) ||
                            hostToBall <= (keeps ? limits.disXDeleteMin : limits.disXDeleteMax);
        return gap.isFrontType && isNear &&
               apart(ball.y, place.y) <= (keeps ? limits.disYDeleteMin : limits.disYDeleteMax);
    }

    bool isFarFromPlace(const Gap& gap, XVector2 point, bool isOwn) const {
        const auto pick = [&](XVector2 pair) { return isOwn ? pair.x : pair.y; };
        const bool isWide = gap.IsSideLineRegion();
        return apart(point.y, Runs::basePosition(host).y) >
                   pick(isWide ? limits.disPlayerSideBase : limits.disPlayerBase) ||
               (Runs::keepsToTarget(host) && apart(point.y, Runs::target(host).y) >
                                                 pick(isWide ? limits.disTargetSideLimit : limits.disTargetLimit));
    }

    /// Clearly nearer to the ball than his own, across the pitch, or to the goal's middle once the ball is near its
    /// line.
    bool isClearlyBetter(const Gap& gap) const {
        const XNumber wanted = apart(ball.x, team.oppTeam->GetBottomLine()) >= limits.disJudgeMethod ? ball.y : 0;
        return apart(gap.center.y, wanted) < apart(own->center.y, wanted) - limits.disSmoothness;
    }
};

/// Of all who wait for a cross, so many may who have their place nearest to the line. WRITES the strip in which he
/// waits, and binds him to the gap. The two lists are lent for a moment.
template <class Runs, class Player>
bool findGapForCross(Player& host, int most, std::vector<Player*>& runners, std::vector<Player*>& behind) {
    auto& team = *host.team;
    const auto* const job = SupplyPointModule::Instance().GetSupplyJob(XGoalHeadTypeEnum::Top_SupplyCross);
    // For who does not run yet it counts as farther.
    const auto way = [&](const Player* player) {
        const XNumber ahead = (team.GetOffsideCursor() - Runs::basePosition(*player).x) * (team.isLeft() ? 1 : -1);
        return Runs::runsToCross(player) || !job ? ahead : ahead + job->tolerateDis;
    };
    runners.clear();
    for (Player* const mate : team.playerList)
        if (mate == &host || Runs::runsToCross(mate))
            runners.insert(std::ranges::upper_bound(runners, way(mate), {}, way), mate);
    const auto place = std::ranges::find(runners, &host);
    if (place - runners.begin() >= most || team.runtimeCross->GetListCrossRegion().empty()) return false;
    behind.assign(place + 1, runners.end());

    GapSearch<Runs> search{host, behind};
    if (search.isRunning && search.isTaken(search.own)) search.own->UnBindPlayer(&host);
    auto& memory = Runs::memory(host);
    if (!search.isRunning) memory.shouldRunHorizontal = false;
    const auto choice = search.find();
    memory.deleteCrossArea = choice.isNarrowed;
    memory.shouldRunHorizontal = choice.runsAlongLine;
    memory.cross_p1 = choice.z1;
    memory.cross_p2 = choice.z2;
    search.gaps.UnBindPlayer(&host);
    if (choice.gap) choice.gap->BindPlayer(&host);
    return choice.gap;
}
