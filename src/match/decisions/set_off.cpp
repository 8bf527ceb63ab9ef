#include "match/decisions/set_off.h"

#include <algorithm>

#include "config/settings/constants.h"
#include "match/ball/football.h"
#include "match/decisions/get_ball.h"
#include "match/decisions/reach.h"
#include "match/decisions/run_to_ball.h"
#include "match/player/body.h"
#include "match/player/player.h"
#include "match/player/users_man.h"
#include "match/team/match_team.h"
#include "match/touches/touch_fit.h"

constexpr XNumber highestInHurry = 1.9_x;              ///< metres: so high he takes it if he has to hurry

/// An opponent can be there by then: he has to be under it sooner.
static bool isContested(const Player& man, XVector3 there, XNumber time) {
    constexpr XNumber near = 1.5_x;                    // metres
    return there.y < highestInHurry && std::ranges::any_of(man.oppTeam->playerList, [&](const Player* opponent) {
        return XVector2::Distance(opponent->position2D(), there.xz()) < near + time;
    });
}

namespace {

/// Through the place where it comes down, and on to where the stick points: now, or he still has time.
struct Start { XVector2 way; bool isNow; };

/// He sets off when the ball comes down at the edge of the places that he can reach. One that is too fast for his feet drops off his body as he
/// runs. Before an opponent he does not wait until it is any lower.
std::optional<Start> meetsIt(const Player& man, XVector2 stick) {
    constexpr XNumber reacts = 0.1_x, longest = 1, reach = 0.8_x;         // seconds, metres
    const Football& ball = *man.ball;
    Reach his = Reach::of(man, 0, reacts);
    std::optional<Start> later;
    for (XNumber time = 0; time <= longest; time += SyncSetting::interval) {
        const XVector3 there = ball.GetPredictPos(time);
        const bool isHurried = isContested(man, there, time);
        const XVector2 step = there.xz() - his.centre, way = (step + stick * reach).normalized();
        const bool isSlow = (ball.curVelocity.xz() - his.old - way * his.speed).magnitude() < fastestInRun;
        if (there.y < (isHurried ? highestInHurry : body::thigh) && (isSlow || there.y > body::knee)) {
            if (XVector2::Distance(step, way * his.radius) < reach) return Start{way, true};
            if (!later && step.magnitude() < his.radius + reach) later = Start{way, false};
        }
        if (isHurried && there.y < body::thigh) break;
        his.goOn();
    }
    return later;
}

}  // namespace

bool comesInAir(const Player& man) {
    constexpr XNumber low = XNumber::half, soon = 0.2_x;           // metres, seconds
    const Football& ball = *man.ball;
    return CommonRunToPoint::IsHightBall(ball) || (man.speedUpKeydown() && std::max(ball.position.y, ball.GetPredictPos(soon).y) > low);
}

/// The stick, if this is a ball for that.
static std::optional<XVector2> wayOn(const Player& man) {
    const Football& ball = *man.ball;
    if (!isToRun(man) || !man.speedUpKeydown() || hasTouchedLast(man) || ball.controlledPlayer() || !comesInAir(man) || takesItDownInRun(man)) return {};
    return man.inputWorldDirection().xz().normalized();
}

std::optional<XVector2> setsOff(const Player& man) {
    const auto stick = wayOn(man);
    const auto start = stick ? meetsIt(man, *stick) : std::nullopt;
    return start && start->isNow ? std::optional(start->way) : std::nullopt;
}

bool willSetOff(const Player& man) {
    const auto stick = wayOn(man);
    return stick && meetsIt(man, *stick);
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
        if (ball.GetPredictVelocity(time).y >= 0 || there.y > (isHurried ? highestInHurry : body::thigh)) continue;
        const XVector2 step = there.xz() - man.position2D();
        const bool isRace = std::ranges::any_of(man.oppTeam->playerList, [&](const Player* opponent) {
            return XVector2::Distance(opponent->position2D(), there.xz()) < step.magnitude();
        });
        if (isRace || XVector2::Dot(step, *way) < 0 || step.magnitude() > fastest * time) return {};
        return step * ((isHurried ? hurries : jogs) / time);
    }
    return {};
}
