// How footballers of a coach match move: all other goals only say where to.
#include "coach/goals/movement.h"

#include "ai/behaviour_tree.h"
#include "coach/ai/view.h"
#include "coach/match/football.h"
#include "coach/match/game_match.h"
#include "coach/settings.h"
#include "coach/tables.h"
#include "coach/team/match_team.h"
#include "football/sync_setting.h"

// The order of the tests matters: turning comes before speeding up or slowing down, and being
// steered before being the goalkeeper. A goalkeeper whose side attacks therefore runs like any
// other unsteered player unless he turns.
static XNumber accelerationFor(const CPlayer& host, bool turns, bool speedsUp) {
    const auto& c = CPlayerConfig::Singleton().speedAcceleration;
    const bool isSteered = host.team->GetControllPlayer() == &host, attacks = host.team->isAttacking;
    if (turns && isSteered) return c.ctlTransAcceleration;
    if (turns) return host.IsGk() ? c.gkTransAcceleration : c.noneCtlTransAcceleration;
    if (isSteered && attacks) return speedsUp ? c.attackControllerUpAcceleration : c.attackControllerDownAcceleration;
    if (isSteered) return speedsUp ? c.defenceControllerUpAcceleration : c.defenceControllerDownAcceleration;
    if (attacks) return speedsUp ? c.attackAIUpAcceleration : c.attackAIDownAcceleration;
    if (host.IsGk()) return speedsUp ? c.defenceAIUpAcceleration_gk : c.defenceAIDownAcceleration_gk;
    return speedsUp ? c.defenceAIUpAcceleration : c.defenceAIDownAcceleration;
}

/// A step, changed by half the acceleration times the frame's square at most. That is some 1/1024 of a metre only, so it
/// is worked out in parts of 2^20.
static XVector2 changed(XVector2 step, XVector2 change, XNumber acceleration) {
    constexpr int fine = 20;
    const int64_t interval = SyncSetting::interval.raw;
    // Both raw factors of the interval keep their scale of 1024, so `most` is 2^20 times the true
    // value. That is the scale to which `fine` shifts the other numbers; the two must be changed
    // together.
    const XNumber most = acceleration * XNumber::create_row(interval * interval * XNumber::FRACTION_HALF);
    // If the whole change is allowed, it is taken exactly. This also catches a change of zero,
    // which has no direction to normalise below. The shift needs 64 bits.
    if (int64_t{most.raw} >= int64_t{change.magnitude().raw} << fine) return step + change;
    const XVector2 way = change.normalized();
    const auto part = [&](XNumber now, XNumber unit) {
        const int64_t sum = (int64_t{now.raw} << fine) + (int64_t{unit.raw} * most.raw >> XNumber::FRACTION_BITS);
        // Rounds to the nearest unit, halves upwards: 1.5 becomes 2, 1.25 becomes 1 and -1.5
        // becomes -1.
        return XNumber::create_row((sum / (1 << (fine - 1)) + 1) >> 1);    // as `XVector2` divides
    };
    return {part(step.x, way.x), part(step.y, way.y)};
}

void runToTarget(CPlayer& host) {
    const XVector2 place = host.position2D(), last = host.lastOffset, way = host.targetMovePoint - place;
    // A zero step has no direction, so neither starting from rest nor standing on the target
    // counts as turning back. When he does turn back, the stop area is not asked about at all.
    const bool turnsBack = last != XVector2::zero && way != XVector2::zero && XVector2::Angle(last, way) >= 45;
    const bool turns =
        turnsBack || IsConditionInNeedStopArea(host, host.targetMovePoint, host.isConditionInNeedStopArea);

    const XNumber cruise = host.targetMoveSpeed * SyncSetting::interval, away = way.magnitude();
    // The wished step is a frame at full speed, or just what is left of the way, so that he does
    // not aim past the target. At 6 m/s and an interval of 0.1 s it is 0.6 m, or 0.2 m if only
    // that much remains.
    const XVector2 change = (away > cruise ? way.normalized() * cruise : way) - last;
    const bool speedsUp = last == XVector2::zero || XVector2::Dot(change, last) > 0;
    const XVector2 step = changed(last, change, accelerationFor(host, turns, speedsUp));

    // Who has arrived stays until his target is well away again.
    const auto* const row = CCDataModule::Instance().getFreeMoveArriveDisConfig(host.CurrentHeadGoalType);
    // Two limits keep him from starting and stopping by turns: by default he arrives within 0.4 m
    // and sets off again beyond 1.5 m.
    const XNumber near = row ? row->dis_ArriveGoalMin : 0.4_x, far = row ? row->dis_ArriveGoalMax : 1.5_x;
    host.IsArrive = away <= (host.IsArrive ? far : near);
    if (host.IsArrive) {
        // The wished speed has to be set again before he can run on; `FreeMove` calls `updateRun`
        // for that.
        host.targetMoveSpeed = 0;
        return;
    }
    host.MoveTo(place + step);
    // From metres per frame back to metres per second.
    host.moveSpeed = step.magnitude() * SyncSetting::logic_fps;
}

void updateRun(CPlayer& host) {
    if (host.match.moveTypeTree) host.match.moveTypeTree->OnUpdate(CoachView(host));
}

/// He pushes the ball ahead and runs after it.
static void dribble(CPlayer& host) {
    const CGoalConfig& config = CGoalConfig::Singleton();
    host.match.TriggerPlanEvent(CoachActionEventType::Dribble, &host);
    const XNumber speed = host.dribbleSpeedUp ? config.highSpeedDribble : config.normalSpeedDribble;
    kickBall(host, host.dribbleDirection.x0z() * speed);
    // A dribbler asks for control of the ball, whereas a pass or a shot asks for it to be dropped.
    host.match.RequestGetBallControllAuthority(host);
    keepVelocity(host);
}

static constexpr CoachGoalKind kinds[] = {
    {CXGoalTypeEnum::Idle, {}},
    {CXGoalTypeEnum::FreeMove, {.isDone = [](CPlayer& host) { return updateRun(host), false; }, .run = runToTarget}},
    {CXGoalTypeEnum::KeepPosition, {.isDone = [](CPlayer& host) {
         // With his own place as the target there is no way left to run.
         host.SetTargetMovePoint(host.position2D());
         return true;
     }}},
    {CXGoalTypeEnum::DribblePoint, {.isDone = [](CPlayer& host) {
         host.SetTargetMovePoint(host.match.ball->position2D());
         return true;
     }}},
    {CXGoalTypeEnum::DribbleKick, {.isDone = [](CPlayer& host) {
         // Measured in space, so a ball high above him counts as far away; `isBallInReach`
         // measures on the ground and limits the height separately.
         return XVector3::Distance(host.match.ball->position, host.position) >
                CCDataModule::Instance().getCanKickBallDis(host.CurrentHeadGoalType);
     }, .run = dribble}},
};
const CoachGoalTable movementGoals = kinds;
