#include "match/decisions/set_off.h"

#include <algorithm>
#include <array>

#include "config/settings/constants.h"
#include "match/ball/football.h"
#include "match/decisions/get_ball.h"
#include "match/decisions/run_to_ball.h"
#include "match/player/player.h"
#include "match/team/match_team.h"
#include "match/touches/touch_fit.h"

constexpr XNumber chest = 1.9_x, thigh = 1.1_x;       ///< metres

/// An opponent can be there by then: he has to be under it sooner, at his chest.
static bool isContested(const Player& man, XVector3 there, XNumber time) {
    constexpr XNumber near = 1.5_x;                    // metres
    return there.y < chest && std::ranges::any_of(man.oppTeam->playerList, [&](const Player* opponent) {
        return XVector2::Distance(opponent->position2D(), there.xz()) < near + time;
    });
}

/// He stands or slows down for so many seconds more, and runs off where the stick points: then the ball comes down at his feet. Before
/// an opponent he must not lose time to turn round.
static bool meetsIt(const Player& man, XVector2 stick, XNumber waits) {
    constexpr XNumber reacts = 0.1_x, longest = 1, reach = 0.8_x;         // seconds, metres
    constexpr int fastest = 7, round = 100;            // m/s, degrees
    const XNumber grip = 3.3_x * SyncSetting::interval;            // the share of his speed that he changes in a frame
    const Football& ball = *man.ball;
    XVector2 place = man.position2D(), run = man.motionEntity.recordVelocity;
    for (XNumber time = 0; time <= longest; time += SyncSetting::interval) {
        const XVector3 there = ball.GetPredictPos(time);
        const bool isHurried = isContested(man, there, time);
        if (there.y < (isHurried ? chest : thigh) && XVector2::Distance(there.xz(), place) < reach)
            return (ball.curVelocity.xz() - run).magnitude() < fastestInRun;
        if (isHurried && (there.y < thigh || XVector2::Angle(man.Forward2D, stick) > round)) return false;
        if (time < waits) run -= run * grip;
        else if (time >= waits + reacts) run += (stick * fastest - run) * grip;
        place += run * SyncSetting::interval;
    }
    return false;
}

bool comesInAir(const Player& man) {
    constexpr XNumber low = XNumber::half, soon = 0.2_x;           // metres, seconds
    const Football& ball = *man.ball;
    return CommonRunToPoint::IsHightBall(ball) || (man.speedUpKeydown() && std::max(ball.position.y, ball.GetPredictPos(soon).y) > low);
}

/// The stick, if this is a ball for that, and he does not still run the other way.
static std::optional<XVector2> wayOn(const Player& man) {
    constexpr int back = 1;                            // m/s
    const Football& ball = *man.ball;
    if (!isSteeredInPlay(man) || !man.HasInputDirection() || !man.speedUpKeydown() || kicksAtOnce(man) || hasTouchedLast(man) ||
        ball.controlledPlayer() || !comesInAir(man) || takesItDownInRun(man)) return {};
    const XVector2 stick = man.inputWorldDirection().xz().normalized();
    if (XVector2::Dot(stick, man.motionEntity.recordVelocity) < -back) return {};
    return stick;
}

bool setsOff(const Player& man) {
    const auto way = wayOn(man);
    return way && meetsIt(man, *way, 0);
}

bool willSetOff(const Player& man) {
    const auto way = wayOn(man);
    return way && std::ranges::any_of(std::array{0_x, 0.1_x, 0.2_x, 0.3_x}, [&](XNumber waits) { return meetsIt(man, *way, waits); });
}

std::optional<XVector2> runUnder(const Player& man) {
    constexpr XNumber longest = 2, jogs = 0.8_x, hurries = 1.2_x;      // seconds, and shares of the speed that takes him there in time
    constexpr int fastest = 6;                         // m/s
    const auto way = wayOn(man);
    if (!way || man.Goal() != XGoalHeadTypeEnum::Top_GetBall) return {};
    const Football& ball = *man.ball;
    for (XNumber time = SyncSetting::interval; time <= longest; time += SyncSetting::interval) {
        const XVector3 there = ball.GetPredictPos(time);
        const bool isHurried = isContested(man, there, time);
        if (ball.GetPredictVelocity(time).y >= 0 || there.y > (isHurried ? chest : thigh)) continue;
        const XVector2 step = there.xz() - man.position2D();
        const bool isRace = std::ranges::any_of(man.oppTeam->playerList, [&](const Player* opponent) {
            return XVector2::Distance(opponent->position2D(), there.xz()) < step.magnitude();
        });
        if (isRace || XVector2::Dot(step, *way) < 0 || step.magnitude() > fastest * time) return {};
        return step * ((isHurried ? hurries : jogs) / time);
    }
    return {};
}
