#pragma once
// Somebody runs with the ball, and opponents are in his way. Both match modes look for a way out alike.
#include <algorithm>

#include "match/pitch/ground_data.h"
#include "math/zones.h"

/// No direction: all are blocked.
struct WayOut {
    XVector2 direction;
    bool speedUp = false;
};

/// Looks for a direction that no opponent closes and that does not lead off the pitch: first the direct one, then more
/// and more to both sides.
template <class Mode, class Skill> struct WayOutSearch {
    const typename Mode::Player& host;
    XVector2 ball;
    const Skill& skill;
    bool maySprint = true;
    bool isFast = false;                               ///< he sprints already, and looks a little less far ahead
    XNumber normalSpeed = 5, sprintSpeed = 7.2_x;      ///< metres per second that he reckons with
    XNumber readiness = 1;  ///< 0.5: he has to get round the ball first, and looks twice as far
    bool regardsOthers = true;

    /// `side`: -1 when he turns to the left first, else 1. He turns by `limit` degrees at most.
    WayOut find(XVector2 direct, int side, int limit) const {
        XVector2 direction = direct;
        for (XNumber turn = 0;;) {
            if (maySprint && isFree(direction, true)) return {direction, true};
            if (isFree(direction, false)) return {direction, false};
            side = -side;
            if (side == 1) turn += skill.c;
            if (skill.c <= 0 || turn > limit || side * turn == -180) return {};
            direction = direct.rotate(side * turn);
        }
    }

  private:
    bool isFree(XVector2 direction, bool sprint) const {
        if (!regardsOthers) return true;
        const auto less = [&](XNumber length, XNumber most) {
            return sprint && isFast ? length - XIntMath::Min(0.1_x * length, most) : length;
        };
        if (Mode::pitch(*host.team).IsOut(ball + direction * less(sprint ? skill.d_speedup : skill.d_normal, 1)))
            return false;
        const XNumber way = less((sprint ? skill.s_speedup : skill.s_normal) / readiness, 1);
        const XNumber around = less(way * skill.v_enemy / (sprint ? sprintSpeed : normalSpeed), 0.5_x);
        Math2DStruct::ShapeOo lane{ball, skill.r, ball + direction * way, around, 30};
        return std::ranges::none_of(host.oppTeam->playerList, [&](const auto* opponent) {
            return lane.checkIn(opponent->position2D(), host.position2D()) ||
                   lane.checkIn(Mode::soon(*opponent), host.position2D());
        });
    }
};

/// How well he stands to play the ball in a direction: 1 when he is behind it.
inline XNumber readinessFor(XVector2 direction, XVector2 toBall) {
    const XNumber turn = XVector2::Angle(toBall, direction);
    return turn <= 45 ? 1 : turn <= 135 ? 0.8_x : 0.5_x;
}
