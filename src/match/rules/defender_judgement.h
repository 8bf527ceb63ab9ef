#pragma once
// How well a defender stands against the attack. Both match modes judge alike; `Mode` names their classes, and answers
// where they differ. The answers are kept on the footballer: they hold for a frame, and help the next one.
#include <optional>
#include <utility>

#include "config/settings/team_ai.h"
#include "football/kicks.h"
#include "football/moves.h"
#include "football/sync_setting.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/regions.h"
#include "math/geometry2d.h"

template <class Mode> struct DefenderJudgement {
    using Player = typename Mode::Player;
    using Point = std::optional<XVector2>;             ///< nothing: the one at which the defence looks

    /// The attack is near his goal line; while his side attacks, near the other one. WRITES the answer.
    static bool isFpCloseBackLine(Player& player, Point place) {
        const XNumber now = Mode::now(player);
        if (std::exchange(player.cacheTime_isFpCloseBackLine, now) == now) return player.isFpCloseBackLine;
        const XVector2 fp = place ? *place : Mode::attackFrom(player);
        const auto& team = player.team->isAttacking ? *player.oppTeam : *player.team;
        return player.isFpCloseBackLine =
                   XIntMath::Abs(fp.x - team.OwnDoor->getCenter().x) <= (player.isFpCloseBackLine ? 18 : 16);
    }

    /// He has the attack under control; `canBe`: he will. WRITES the answer, which counts until his tree decides again.
    static bool isEffective(Player& player, Point place, bool canBe) {
        bool& answer = canBe ? player.isCanBe : player.isHas;
        XNumber& time = canBe ? player.time_CanBe : player.time_Has;
        const XNumber now = Mode::now(player), since = now - time;
        if (since == 0) return answer;
        if (since >= AIParameterConfig::Singleton().AILoopTime) answer = false;
        time = now;
        const bool isNearGoal = isFpCloseBackLine(player, place);
        const XVector2 his = canBe ? Mode::soon(player) : player.position2D();
        return answer = Mode::isEffectiveAt(player, his, answer, isNearGoal, canBe);
    }

    /// Where he will be when the attack arrives.
    static XVector2 futurePoint(const Player& player) {
        const auto& ball = Mode::ball(player);
        const XNumber time = ball.getTime2BasePositionWithoutDelayTime();
        if (ball.CheckKickType(BallKickType::Dribble) || time < SyncSetting::ms266) return Mode::soon(player);
        const XNumber sprint = Mode::sprintSpeed(player);
        const XVector2 fp = Mode::attackFrom(player), way = fp - player.position2D();
        return way.magnitude() / sprint <= time ? fp : player.position2D() + way.normalized() * sprint * time;
    }

    /// He stands so near the point, and so far before his goal, or he can be there in time. WRITES as above.
    static bool canDefend(Player& player, XVector2 point, XNumber radius, XNumber beforeGoal) {
        const XVector2 stand = Mode::classicPoint(player);
        const XNumber goal = player.team->OwnDoor->getCenter().x;
        if (XVector2::Distance(stand, point) < radius && XIntMath::Abs(stand.x - goal) > beforeGoal) return true;
        if (XVector2::Distance(Mode::soon(player), point) < 2) return true;
        if (Mode::ball(player).CheckKickType(BallKickType::Dribble)) return false;
        const XVector2 future = futurePoint(player);
        const bool isNearGoal = isFpCloseBackLine(player, {});
        return Mode::isEffectiveAt(player, future, false, isNearGoal, false) ||
               XVector2::Distance(point, future) <= 2 || XVector2::Distance(stand, future) <= 1;
    }

    /// He can still get in front of an attack from `fp`. WRITES the answer if `isFp`.
    static bool canMeet(Player& player, XVector2 fp, bool isFp) {
        const bool wasSo = isFp && player.meetDefence;
        const XVector2 stand = Mode::classicPoint(player);
        const XVector2 foot = Math2D::PointToLineVertical(player.position2D(), fp, player.defenceDirClassic);
        bool meets = XVector2::Dot(foot - stand, fp - stand) <= 0 || XVector2::Distance(foot, stand) < (wasSo ? 3 : 1);
        const auto& ball = Mode::ball(player);
        if (!meets && !ball.CheckKickType(BallKickType::Dribble) && !ball.CheckKickType(BallKickType::StopBall))
            meets = XVector2::Distance(fp, stand) <= (wasSo ? 3 : 2) ||
                    XVector2::Distance(futurePoint(player), fp) < (wasSo ? 2 : 1);
        if (isFp) player.meetDefence = meets;
        return meets;
    }

    // ---- the steered defender ----

    /// He does not hold the attack alone. `attacker`: with whom he is in a duel, null for nobody. WRITES as above.
    static bool cannotDefend(const typename Mode::Team& team, Player& steered, XVector2 fp, XVector2 attackDir,
                             XVector2 ballBase, const Player* attacker) {
        using Region = GroundDataConfig::RegionData;
        const auto isAt = [&](int name) {
            const Region* const region = team.GetRegion(name);
            return region && region->CheckIn(ballBase);
        };
        const bool isDeepAtSide = (isAt(Region::RightSide) || isAt(Region::LeftSide)) &&
                                  XIntMath::Abs(ballBase.x - team.OwnDoor->getCenter().x) <= 20;
        if (isDeepAtSide && !isSideClosed(team, fp, attackDir)) return true;
        if (attacker && losesDuel(*attacker, attackDir)) return true;
        const XVector2 stand = Mode::classicPoint(steered);
        if (XIntMath::Abs(stand.x - team.GetBottomLine()) >= 12 && XVector2::Distance(stand, fp) <= 12) return false;
        return XVector2::Distance(Mode::soon(steered), fp) > 1.5_x;
    }

  private:
    /// Somebody already stands in front of an attack along the touch line.
    static bool isSideClosed(const typename Mode::Team& team, XVector2 fp, XVector2 attackDir) {
        const Player* const nearest = Mode::nearest(team, fp);
        if (!nearest) return false;
        const XVector2 way = nearest->position2D() - fp;
        const bool isAhead = XVector2::Angle(attackDir, way) <= 15 && XVector2::Angle(team.GetForwardDir(), way) <= 15;
        return way.magnitude() <= 1.5_x || (way.magnitude() <= 4 && isAhead);
    }
    /// The ball's owner gets past him.
    static bool losesDuel(const Player& attacker, XVector2 attackDir) {
        const auto& ball = Mode::ball(attacker);
        const XVector2 way = ball.curVelocity.magnitude() <= 1.5_x
                                 ? (ball.position2D() - attacker.position2D()).normalized()
                                 : ball.curVelDirectionH;
        const StableState run = Mode::runOf(attacker);
        return XVector2::Angle(way, attackDir) < 60 &&
               (run == StableState::StableQuickForword || run == StableState::StableNormalForword ||
                run == StableState::NoStableForward);
    }
};
