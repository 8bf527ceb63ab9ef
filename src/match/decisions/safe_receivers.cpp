// Can a team-mate be served, somewhere around where he will be?
#include "config/settings/passing.h"
#include "config/settings/running.h"
#include "config/settings/team_ai.h"
#include "config/tables/free_move.h"
#include "match/ball/football.h"
#include "match/decisions/pass_position.h"
#include "match/decisions/pass_safety.h"
#include "match/decisions/team_questions.h"
#include "match/game_match.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/regions.h"
#include "match/player/property.h"
#include "match/running/arrival.h"
#include "match/team/match_team.h"
#include "match/touches/passes.h"

using Region = GroundDataConfig::RegionData;

// Falls back to the attacking direction when he has no goal to run to, or is already within
// `disIdle` of it. That early return also catches a way of length zero, so the last line never
// normalizes one. Above the slow speed his actual run counts, below it the line to his goal.
XVector2 JudgePositionToPassTo::getSelectPointRefDirection(const Player& receiver, bool isPre) {
    const XVector2 base = (isPre ? receiver.positionAfter333ms : receiver.position()).xz();
    const Motion& motion = receiver.motionEntity;
    const XVector2 way = motion.pFreeMoveTempPoint.xz() - base, run = motion.recordVelocity;
    const XNumber near = motion.moveTypeConfig ? motion.moveTypeConfig->disIdle : 0;
    if (!receiver.IsFreeMoveTypeGoal() || way.magnitude() <= near) return receiver.team->GetAttackDir(base);
    return (run.magnitude() > FreeMoveConfig::Singleton().FreeMoveSpeedType_Slow ? run : way).normalized();
}

// A place within 5 of his own goal's centre along x is refused before any opponent is looked at.
bool JudgePositionToPassTo::NoEnemyAroundPos(XVector2 place, XNumber radius, const Player& receiver) {
    if (XIntMath::Abs(place.x - receiver.team->OwnDoor->getCenter().x) <= 5) return false;
    const XNumber slow = PassBallConfig::Singleton().passSafePosition.checkEnemyAround.vLow;
    // An opponent within the radius counts if he moves towards the place or is slower than `vLow`;
    // one who runs away from it faster than that is ignored.
    return std::ranges::none_of(receiver.oppTeam->playerList, [&](const Player* opponent) {
        const XVector2 his = opponent->positionAfter333ms.xz();
        const Motion& motion = opponent->motionEntity;
        return XVector2::Distance(his, place) <= radius &&
               (XVector2::Dot(place - his, motion.recordVelocity) > 0 || motion.CurSpeedValue < slow);
    });
}

namespace {

struct Probes {
    Player &receiver, &kicker;
    // Predicted once and shared by all the probes of one question.
    const FutureController opponents;
    // Must stay declared before `ballTime`, whose initializer reads it through `passTime()`.
    const XVector2 from = receiver.positionAfter333ms.xz();
    // The time of a pass to `from`. Each probe is measured against it, even where its place lies
    // some metres off.
    const XNumber ballTime = passTime();

    XNumber passTime() const {
        const auto scalpel = kicker.property->manager_spmove.GetSpmoveData(SpmoveLogicId::ScalpelSpeed);
        return PassActionDataModule::Instance()
            .GetPassSpeedData(kicker.ball->position, from, scalpel.empty() ? 0 : scalpel.front(), {})
            .time;
    }
    /// Some steps on in a direction, the more the faster he runs there.
    XVector2 ahead(XVector2 way) const {
        // Running against `way` counts as standing, which leaves just the one step of `way`
        // itself.
        const XNumber speed = XIntMath::Max(0, XVector2::Dot(receiver.motionEntity.recordVelocity, way));
        // At 5 m/s along `way` and a ball time of 1.5 s this is 1.5 m, so the place lies 2.5 m on.
        // The cap of 3 limits the total to 4 m.
        const XVector2 offset = way * (speed * 0.2_x * ballTime);
        return from + (offset.magnitude() > 3 ? offset.normalized() * 3 : offset) + way;
    }
    bool isSafe(XVector2 place, bool checkAround = false) const {
        const PassSafeForAi& settings = AIParameterConfig::Singleton().passSafeForAi;
        const XNumber rate = PassBallConfig::Singleton().passSafePosition.checkEnemyAround.rate;
        // He must be there, delay included, strictly before the ball; a tie fails.
        if (getFreemoveArriveTimeTable(receiver, place, true) + settings.receiverDelayTime >= ballTime) return false;
        // The further he has to go from `from`, the wider the space that must be free.
        const XNumber radius = XVector2::Distance(from, place) * rate + settings.incrementRadius;
        if (checkAround && !JudgePositionToPassTo::NoEnemyAroundPos(place, radius, receiver)) return false;
        const XVector3 velocity = PassActionDataModule::Instance().GetPassVelocity(
            kicker, kicker.ball->positionAfter200ms, place, {});
        return PassSafeJudge(kicker, opponents, {place, receiver, FuturePosType::Pass, &velocity, true}) ==
               PassSafeJudgeResult::AllSafe;
    }
};

bool isOnFlank(const Player& player, XVector2 place) {
    const auto isIn = [&](int name) {
        const Region* const region = player.team->GetRegion(name);
        // A region the team does not have counts as not being in it.
        return region && region->CheckIn(place);
    };
    return isIn(Region::LeftSide) || isIn(Region::RightSide);
}

}  // namespace

// Tries places around his predicted position and stops at the first safe one, so the order of the
// probes affects only the cost, not the answer. Sideways places come last, and only for some pass
// directions.
bool receiverIsSafe(Player& receiver, Player& kicker) {
    Football& ball = *kicker.ball;
    const Probes probes{receiver, kicker, GetFutureControllerInReceiver(receiver, ball, {}, FuturePosType::Pass)};
    const XVector2 from = probes.from, soon = ball.positionAfter200ms.xz();
    const XNumber way = XVector2::Distance(from, soon);
    const XNumber radius = XIntMath::Clamp(0.3_x * XVector2::Distance(from, ball.position2D()), 0, 5);
    // With the ball still and 10 m away, `radius` is 3 and `half` is 2.5; from 20 m on both are 5.
    const XNumber half = XIntMath::Min(XIntMath::Min(0.5_x * way, 20) / 2, radius);
    const XVector2 runs = JudgePositionToPassTo::getSelectPointRefDirection(receiver, true);
    const XVector2 forward =
        (receiver.oppTeam->OwnDoor->getCenter() - receiver.team->OwnDoor->getCenter()).normalized();
    const XVector2 ahead = probes.ahead(runs);
    const bool isWide = isOnFlank(receiver, from);
    // Only the `half` steps also ask for free space around the place. The extra step along his run
    // is 1 m for a 10 m pass and 3 m from 20 m on.
    if (probes.isSafe(from + forward * half, true) || probes.isSafe(from + runs * half, true) || probes.isSafe(ahead) ||
        probes.isSafe(from) || (isWide && probes.isSafe(probes.ahead(forward))) ||
        probes.isSafe(ahead + runs * XIntMath::Clamp(0.2_x * way - 1, 0, 3)) ||
        (isWide && probes.isSafe(probes.ahead(-forward))) || probes.isSafe(from - forward * half, true) ||
        probes.isSafe(from - runs * XIntMath::Clamp(0.1_x * way, 1, 2)))
        return true;

    // `aside` is the pass direction turned by a right angle: (1, 0) gives (0, 1).
    const XVector2 pass = (from - soon).normalized(), aside(-pass.y, pass.x);
    const XNumber angle = XVector2::Angle(pass, receiver.team->GetAttackDir(from));
    // For a pass more across the pitch than along it, a step aside would lead up or down the
    // pitch, so it is not tried. Exactly 45 or 135 degrees still goes on.
    if (angle > 45 && angle < 135) return false;
    return probes.isSafe(from + aside * radius) || probes.isSafe(from - aside * radius);
}
