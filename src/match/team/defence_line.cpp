// The line to which a defence drops back, or steps up. All is reckoned in metres from its own goal line, so that both
// sides are alike.
#include "config/settings/defending.h"
#include "config/settings/team_ai.h"
#include "core/lists.h"
#include "match/ball/football.h"
#include "match/decisions/defenders.h"
#include "match/game_match.h"
#include "match/player/questions.h"
#include "match/rules/last_men.h"
#include "match/team/full_mode.h"
#include "match/team/lines.h"
#include "match/team/match_team.h"

namespace {

// Stops at the goal line: 8 lowered by 11 gives 0, so no wanted line falls behind the own goal.
XNumber lower(XNumber line, XNumber by) { return XIntMath::Max(line - by, 0); }

// Built afresh for each call, so what must last until the next frame is kept in the team. The
// initialisers run in the order of declaration: `formation` calls `up`, which needs `goal`, so
// `goal` has to stand before it. The private lines have no value until dropBack fills them;
// followAttackers must not read them.
struct DefenceLine {
    explicit DefenceLine(MatchTeam& of) : team(of) {}

    MatchTeam& team;
    const MatchTeam& opponents = *team.oppTeam;
    const Football& ball = *team.match->ball;
    const DefenceConfig& config = DefenceConfig::Singleton();
    const DefenceConfig::NeedGoDefenceBackLineParameters& limits = config.needGoDefenceBackLineParameters;
    const XNumber goal = team.OwnDoor->getCenter().x, half = XIntMath::Abs(goal);
    const XNumber formation = up(team.defencePositionData.snapRuntime.back);

    // With the own goal at -50 on the left, an x of -20 gives 30; with the goal at 50 on the
    // right, an x of 20 gives 30 too.
    XNumber up(XNumber x) const { return team.isLeft() ? x - goal : goal - x; }    ///< and `x` is the way back
    XNumber x(XNumber line) const { return team.isLeft() ? goal + line : goal - line; }

    void dropBack();
    void followAttackers(XNumber deltaTime);

  private:
    // As they are in this frame.
    XNumber bear, before, backLine, underLine, overLine, oppHigh, cross;
    // The team stores this line as a pitch x, so it is turned into metres on each reading and back
    // again in `set`. A `set` therefore shows at once in the next `line()`.
    XNumber line() const { return up(team.runtimeNeedGoDefenseBackLine); }
    void set(XNumber line) { team.runtimeNeedGoDefenseBackLine = x(line); }
    BearPressure pressure() const;
    void amend(XNumber speed, bool hold, bool mayJump);
    bool isPlayedOn() const;
    bool isCarried() const;
    bool isLagging() const;
    bool isThreatened() const { return OppPlayerThreat(team, x(cross)); }
    XNumber turnOfGetter() const;
};

// ---- how hard the opponents press ----

/// By how far the ball is in front of the last men. Each level is kept a little longer than it takes to get there.
BearPressure DefenceLine::pressure() const {
    // Reads `bear` and the level of the frame before, so both must be in place when it is called.
    // Suppose a limit has x = 12 and y = 10 and the ball is 11 ahead: a team already at that level
    // stays there, while one whose level compares greater does not get in yet.
    const XNumber ahead = up(ball.GetBasePosition().x) - bear;
    const auto isWithin = [&](BearPressure level, XVector2 limit) {
        return ahead <= (team.bearPressure > level ? limit.y : limit.x);
    };
    // SuperHigh is tested first, so where several limits fit the hardest pressure wins. Low is
    // what remains when none fits.
    return isWithin(BearPressure::SuperHigh, limits.bearPressureJudgeSuperHigh) ? BearPressure::SuperHigh
           : isWithin(BearPressure::High, limits.bearPressureJudgeHigh)         ? BearPressure::High
           : isWithin(BearPressure::Normal, limits.bearPressureJudgeNormal)     ? BearPressure::Normal
                                                                                : BearPressure::Low;
}

/// The opponents have played one of the passes that a line waits for.
bool DefenceLine::isPlayedOn() const {
    const Player* const kicker = ball.pLastKickPlayer();
    return kicker && kicker->team == &opponents && contains(limits.ballKickTypes, ball.LastKickType());
}
bool DefenceLine::isCarried() const {
    // The product counts just the part of the ball's motion that goes back towards the own goal; a
    // ball rolling straight across gives 0.
    return ball.controlledPlayer() &&
           XVector2::Dot(ball.GetAverageVector2(), -team.GetForwardDir()) >= limits.vBallLimit;
}
/// One man stays behind the others, and keeps an opponent onside.
bool DefenceLine::isLagging() const {
    // Either line may be the deeper one, hence min and max. With `bear` 30, a lag line of 25 and a
    // limit of 4, the gap of 5 is enough; with `cross` 27 an opponent at 28 then makes it true.
    // Both ends belong to the span.
    const XNumber low = std::min(bear, cross), high = std::max(bear, cross);
    return bear - up(team.defenceLagLine) >= limits.disLagBehind &&
           std::ranges::any_of(opponents.playerList, [&](const Player* opponent) {
               const XNumber his = up(opponent->position2D().x);
               return low <= his && his <= high;
           });
}
/// Degrees from the attack to the run of the opponent who gets the ball; 0 for nobody.
XNumber DefenceLine::turnOfGetter() const {
    const Player* const getter = opponents.betterSuitGetBallPlayer;
    if (!getter) return 0;
    const XVector2 run = getter->motionEntity.pFreeMoveTempPoint.xz() - getter->position2D();
    return XVector2::Angle(team.oppTeam->GetAttackDir(), run);
}

// ---- the line to which it drops back ----

/// A step towards where it should be: the line that the formation wants, or under low pressure the deepest that makes
/// sense. `mayJump`: it follows the men when they run away from it.
void DefenceLine::amend(XNumber speed, bool hold, bool mayJump) {
    const bool isLow = team.bearPressure == BearPressure::Low;
    // Reads the level that dropBack has just stored, so the target already belongs to this frame's
    // pressure.
    const XNumber now = line(), target = isLow ? underLine : backLine;
    const int direction = target < now ? -1 : 1;
    // `hold` keeps `next` where the line is, but `step` is still worked out, because a held line
    // may have to move after all further down.
    const XNumber step = speed * direction * SyncSetting::interval, next = hold ? now : now + step;
    // With target 20, `before` 22, `bear` 23 and `next` 26, the men have moved from 2 to 3 metres
    // off the target. If that is faster than the configured speed, the line goes to 23 at once. As
    // `bear` must be less than `next`, this jump can only take it back towards the goal, and it
    // works on a held line too.
    const XNumber off = bear - target, offBefore = before - target;
    if (mayJump && off > 0 && offBefore > 0 && offBefore < off &&
        bear - before > config.bearPressureLineSpeed * SyncSetting::interval && bear < next)
        return set(bear);
    // The product is positive when `next` lies beyond both lines on the same side, whichever of
    // them is deeper. Between 20 and 30, 35 gives 15 * 5 and is outside, 25 gives 5 * -5 and is
    // inside; an edge gives 0 and counts as inside.
    const bool isOutside = (next - underLine) * (next - formation) > 0;
    if (isOutside && isLow && direction < 0) return;
    // A held line outside the span moves in spite of `hold`, at the speed that the caller passed.
    // Close to the own goal it takes the target directly instead of stepping.
    if (isOutside && !isLow && hold) {
        const XNumber nearGoal = config.needGoBackLine_dis2BottomLimit;
        return set(next <= nearGoal && target <= nearGoal ? target : now + step);
    }
    set((target - now) * (target - next) < 0 ? target : next);
}

// Works out the lines of this frame, then the pressure, and leaves it to the case for that level
// to choose a line or a speed. The order matters: `pressure` reads `bear`, and `isLagging` and
// `isThreatened` read `cross`.
void DefenceLine::dropBack() {
    const GameMatch& match = *team.match;
    calLagAndBearPressureLine<FullMode>(team);
    const XNumber offside = team.oppTeam->GetOffsideCursor();
    if (match.GameStateType() != MatchStateEnum::eRunning) {
        // The cursor is a pitch x already, so it is stored without `x()`. Normal is the level from
        // which the limits are judged when play runs again.
        team.runtimeNeedGoDefenseBackLine = offside;
        team.bearPressure = BearPressure::Normal;
        return;
    }
    const AIParameterConfig& ai = AIParameterConfig::Singleton();
    bear = up(team.bearPressureLine);
    before = up(team.lastBearPressureLine);
    backLine = ai.needGoBackLine_UseNewBackLine
                   ? XIntMath::Max(formation, bear - config.needGoBackLine_disX_useNewBackLine) : formation;
    cross = lower(up(offside), ai.supplyCross.disForward);
    // Starts at the far goal line and stays there if no opponent counts. Those who are already
    // deeper than `cross` are passed over.
    oppHigh = 2 * half;
    for (const Player* const opponent : opponents.playerList) {
        const XNumber his = up(opponent->position2D().x);
        if (his >= cross) oppHigh = std::min(oppHigh, his);
    }
    const XVector2 base = ball.GetBasePositionPre();
    // The lower bound is cut to `half`, so that the bounds stay in order when the formation stands
    // beyond the halfway line.
    const auto inOwnHalf = [&](XNumber wanted) { return XIntMath::Clamp(wanted, std::min(formation, half), half); };
    overLine = inOwnHalf(up(base.x) - limits.overLineDis.GetInterpolation(XIntMath::Abs(base.y)));
    // Never above `overLine`, so the two can serve as the ends of a range below.
    underLine = std::min(overLine, inOwnHalf(XIntMath::Max(backLine, lower(oppHigh, limits.underLineAdd))));

    // The argument is evaluated before the exchange, so `pressure` still sees the old level, which
    // its limits depend on.
    const BearPressure last = std::exchange(team.bearPressure, pressure());
    const bool isLoose = isPlayedOn() && !ball.controlledPlayer(), isForward = isCarried();
    const bool waits = isLoose && match.realTimePassed - ball.lastBeKickedTime <= limits.holdTime;
    const bool runsAtGoal = turnOfGetter() <= limits.angleForwardLimit;
    const bool isFar = XIntMath::Abs(backLine - line()) > limits.disX_SafeSpeed;
    // The speed matters only where `amend` has to move a held line.
    const auto hold = [&](bool mayJump) { amend(isFar ? limits.safeSpeedMid : limits.safeSpeedSlow, true, mayJump); };

    switch (team.bearPressure) {
        case BearPressure::SuperHigh: {
            const auto& speeds = limits.superHighParameters;
            // Sets the line without any step. If the three come to 28, 26 and 29, 26 is wanted,
            // and the range from `underLine` to `overLine` has the last word.
            const XNumber wanted = std::min({lower(bear, speeds.disAmendBearPressure),
                                             lower(oppHigh, speeds.disAmendOppHigh), up(team.defenceLagLine)});
            return set(wanted > overLine ? overLine : XIntMath::Max(wanted, underLine));
        }
        case BearPressure::High: {
            const auto& speeds = limits.highParameters;
            if (waits) return hold(speeds.shouldSet);
            using GroundDataConfig::RegionData;
            const auto isOn = [&](int wing) {
                const RegionData* const region = team.GetRegion(wing);
                return region && region->CheckIn(base);
            };
            const bool isGot = opponents.betterSuitGetBallPlayer;
            const bool runsDeep = isGot && (isForward || (isLoose && runsAtGoal)) && isThreatened();
            const bool runsWide = isGot && (isForward || (isLoose && !runsAtGoal)) &&
                                  (isOn(RegionData::LeftSide) || isOn(RegionData::RightSide));
            // Lagging or a deep run takes precedence over a run on the wing, so a move that is
            // both gets `vFast`.
            return amend(isLagging() || runsDeep ? speeds.vFast : runsWide ? speeds.vMid : speeds.vNormal, false,
                         speeds.shouldSet);
        }
        case BearPressure::Normal: {
            const auto& speeds = limits.normalParameters;
            if (waits) return hold(speeds.shouldSet);
            if (isLagging()) return amend(speeds.vFast, false, speeds.shouldSet);
            // `waits` has returned above, so a loose ball that gets here was kicked longer ago
            // than `holdTime`.
            if (isForward || (isLoose && runsAtGoal) || ball.stableSlowType == Football::StableType::statical)
                return amend(isThreatened() ? speeds.vNormal : speeds.vSlow, false, speeds.shouldSet);
            // Coming from a level that compares less than Normal, the line first goes to the last
            // men; `hold` then reads it anew and goes on from there.
            if (last < BearPressure::Normal) set(bear);
            return hold(speeds.shouldSet);
        }
        case BearPressure::Low: {
            const auto& speeds = limits.lowParameters;
            // With `oppHigh` 45 and a limit of 5, a line at 38 may move, one at 41 is held. The
            // defence must also be close together. Neither way allows a jump.
            const bool mayStepUp = line() <= lower(oppHigh, speeds.dis2OppLimit) &&
                                   XIntMath::Abs(bear - up(team.defenceLagLine)) <= limits.disLagBehind;
            return mayStepUp ? amend(speeds.vSlow, false, false) : hold(false);
        }
    }
}

// ---- the simpler line: it stays just behind the deepest attacker ----

void DefenceLine::followAttackers(XNumber deltaTime) {
    // While the team attacks, its line is simply that of the formation, and this is where the
    // stepping starts once it defends.
    if (team.isAttacking) {
        team.runtimeDefenseBackLine = team.defencePositionData.snapRuntime.back;
        return;
    }
    MatchTeam& attackers = *team.match->GetAttackTeam();
    // Starting from `half`, attackers beyond the halfway line do not push the target up; starting
    // from 0, those who run back do not count for the speed.
    XNumber last = half, speed = 0;
    for (const Player* const attacker : attackers.playerList) {
        const XNumber his = up(attacker->position2D().x);
        last = std::min(last, his);
        // Only those from 6 behind to 4 in front of the formation set the speed. The deepest man
        // is taken before this test, so he counts wherever he is.
        if (his < formation - 6 || his > formation + 4) continue;
        const XVector2 velocity = attacker->motionEntity.playerRealVelocity.xz();
        speed = XIntMath::Max(speed, XVector2::Dot(velocity, attackers.GetAttackDir(GetBasePosition(*attacker))));
    }
    // For a formation at 30, a deepest attacker at 33 gives 31, and one at 25 gives 28, since the
    // line may be at most 2 behind the formation.
    const XNumber now = up(team.runtimeDefenseBackLine),
                  target = XIntMath::Clamp(last - 2, formation - 2, formation + 4.8_x);
    // An attacker coming on at 6 lets the line move at 9, so it can outrun him; if nobody comes on
    // it moves at 5. The limit holds in both directions.
    const XNumber step = (speed > 0 ? 1.5_x * speed : 5) * deltaTime;
    team.runtimeDefenseBackLine = x(now + XIntMath::Clamp(target - now, -step, step));
}

}  // namespace

void UpdateRuntimeNeedGoDefenceBackLine(MatchTeam& team) {
    // In this practice neither the line nor the stored pressure is touched.
    if (!team.match->IsMatch(MatchTypeEnum::Practice_1)) DefenceLine{team}.dropBack();
}
void UpdateRuntimeDefenseBackLine(MatchTeam& team, XNumber deltaTime) { DefenceLine{team}.followAttackers(deltaTime); }
