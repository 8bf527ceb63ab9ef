/*
 * Picks the animation that carries a footballer from one run into another or brings him to a stop,
 * and gathers what has to be known while it plays. The tables give candidates for a start, an end
 * and an angle. Among them a slow man gets the one whose pose is nearest and a runner the one that
 * follows soonest in his stride. The id from GetTransMoveIDs names the row that GetTransActionData
 * needs; GetStopAction returns its answer complete. Both choices read roundData.speed, so
 * updateRoundData has to run first.
 */
#include "match/running/run_changes.h"

#include "config/settings/defending.h"
#include "config/settings/running.h"
#include "core/lists.h"
#include "core/log.h"
#include "match/goals/goal.h"
#include "match/player/player.h"
#include "match/running/free_move.h"
#include "match/running/running.h"
#include "match/touches/action_fit.h"
#include "math/geometry2d.h"

using Transition = TransMoveActionData1ConfigItem;

static TransMoveActionData2Module& tables() { return TransMoveActionData2Module::Instance(); }

// ---- loops ----

bool NeedLowCenterState(const Player& player) {
    // All three must hold: a listed goal, a speed below its limit and a target nearer than its
    // limit. Reaching a limit exactly already ends the crouch.
    const DefenceConfig& config = DefenceConfig::Singleton();
    return contains(config.lowCenterState, player.executionCom.expectGoalType) &&
           player.motionEntity.CurSpeedValue < config.lowCenterStateSpeedLimit &&
           XVector2::Distance(player.position2D(), player.motionEntity.pMoveTargetPoint.xz()) <
               config.lowCenterStateDistanceLimit;
}

int GetConfigLoopMove(const Player& player, int anim, const FreeMovesDataConfigItem& row) {
    using enum ActionLowBody;
    static constexpr ActionLowBody low[] = {Forward,      HoverMoveLeft,     HoverMoveRight, Back,
                                            CrossLeftForward, CrossRightForward, CrossLeftBack,  CrossRightBack};
    // `low` is indexed by the distance of the state from ForwardMove, so its entries must stay in
    // the order of MoveState up to CrossBackRight. A state added between those two needs an entry
    // at the same place.
    const MoveState state = FreeMoveTypeMoudle::Instance().GetMoveStateByHash(anim);
    // This also keeps the index inside `low`: Idle or a special animation outside the range
    // returns with its hash unchanged.
    if (state < MoveState::ForwardMove || state > MoveState::CrossBackRight) return anim;
    return NeedLowCenterState(player) ? tables().GetLowBodyAction(low[int(state) - int(MoveState::ForwardMove)])
                                      : GetMoveStateHash(row, player, state);
}

// ---- which change fits? ----

/// Who is slower chooses by his pose, not by his stride.
static bool standsOrWalks(const Player& player, MoveState state) {
    return player.roundData.speed <= 3 || state == MoveState::Idle;
}

/// The part of a stride until an animation follows on: 0 to 1.
template <class Row> static XNumber phaseUntil(Player& player, const Row& row, MoveState state) {
    // Phases go round, so a negative difference means the next stride. A row that begins at 0.2
    // while he is at 0.7 gives -0.5, hence 0.5 of a stride to wait.
    const XNumber phase = GetNormalizedTimeByMoveState(row, state) - player.GetCommonNormalizedTime(state);
    return phase < 0 ? phase + 1 : phase;
}

int GetTransMoveIDs(Player& player, MoveState start, MoveState end, FreeMoveSpeedType startSpeed,
                    FreeMoveSpeedType endSpeed, XNumber angle) {
    const IntList* const ids = tables().GetTransMoveCandidates(start, end, startSpeed, endSpeed, angle);
    if (!ids) return 0;
    const bool isSlow = standsOrWalks(player, start);
    const XBaseGoal* const last = player.executionCom.mLastActionGoal;
    // Rows marked justUseAfterStop drop out when his head goal is listed and his last action was
    // something other than a stop. Without a last action they stay in.
    const bool allowAfterStop =
        !contains(FreeMoveConfig::Singleton().justUseAfterStopValidHeadGoalTypes, player.Goal()) || !last ||
        last->pType == XGoalTypeEnum::FreeMoveStop;
    const ActionFitRes& body = player.getActionFitRes();
    int best = 0;
    XNumber bestFit = XNumber::MaxValue, bestPhase = XNumber::MaxValue;
    bool hasLoopOrNone = true;                         // a real change displaces a plain run
    for (const int id : *ids) {
        const Transition* const row = id == 0 ? nullptr : tables().GetConfigById(id);
        if (!row || (!allowAfterStop && row->justUseAfterStop == 1)) continue;
        const bool isLoop = IsFreeMoveLoopAction(row->hash);
        // A loop counts as a perfect fit without a look at his pose. The changes therefore need
        // the rule of `displaces` below to win against it.
        const XNumber fit = isLoop ? 0 : body.NeedPatchTime(row->hash, false);
        // A strict row is refused as soon as its pose is off at all, even for a runner, whose
        // choice otherwise goes by phase.
        if (row->strictAction == 1 && fit > 0) continue;
        if (!isSlow) {
            // On equal phases the earlier row in the list stays.
            const XNumber phase = phaseUntil(player, *row, start);
            if (phase >= bestPhase) continue;
            bestPhase = phase;
        } else {
            if (isLoop && !hasLoopOrNone) continue;
            // A change within ms166 beats a loop although the loop fits with 0. From then on loops
            // are passed over, and another change has to fit better than the one held. A change
            // with a worse fit still wins while nothing has been chosen, because bestFit starts at
            // the maximum.
            const bool displaces = !isLoop && hasLoopOrNone && fit <= SyncSetting::ms166;
            if (!displaces && fit >= bestFit) continue;
            bestFit = fit;
            hasLoopOrNone = isLoop;
        }
        best = id;
    }
    return best;
}

StopAction GetStopAction(Player& player, MoveState now, MoveState need, FreeMoveSpeedType speed, XNumber angle,
                         XNumber angle_face, bool isUseAngle) {
    const auto* const stops = tables().GetStopActionByConfig(int(speed), now, need, angle, angle_face, isUseAngle);
    if (!stops) return {};
    const bool isSlow = standsOrWalks(player, now);
    const StopActionDataConfigItem* best = nullptr;
    XNumber least = XNumber::MaxValue;
    for (const int id : stops->ids) {
        const auto* const row = id == 0 ? nullptr : tables().mDictStopAction.find(id);
        if (!row) continue;
        // The same measure as for changes, but without loops or strict rows: the least wait or
        // patch time wins, and the first row wins a tie.
        const XNumber away =
            isSlow ? player.getActionFitRes().NeedPatchTime(row->hash, false) : phaseUntil(player, *row, now);
        if (away >= least) continue;
        least = away;
        best = row;
    }
    if (!best) return {};
    // The angle goes back as it was asked for; the rest comes from the row.
    return {best->hash, angle, best->Interrupt_Normalizetime, best->stopAsIdleTime, best->stopAsIdleTime_super,
            ForwardRotate(best->forwardRotate), best->isTurn};
}

// ---- what is known of a change ----

/// The way on which he will run after it. The row has two, for both ends of its range of turns.
static XVector2 endVelocity(const Player& player, const Transition& row, XNumber angle) {
    if (row.endVel.size() != 2) {
        writeLog(LogType::Error, "配置错误，endVel必须为2");
        return player.Forward2D;
    }
    const auto [from, to] = row.angle1;
    // With a range of 90 to 180, an angle of 135 gives 0.5, midway between both ways. Angles
    // outside take the nearer end, and a range of one angle takes the first way without dividing
    // by zero.
    const XNumber share = from == to ? 0 : (XIntMath::Clamp(angle, from, to) - from) / (to - from);
    const XVector2 way = XVector2::Lerp(row.endVel[0], row.endVel[1], share);
    // The row's ways are relative to his facing, with `up` as straight ahead. Just the direction
    // of the blend is used; its length is lost.
    return player.Forward2D.rotate(Math2D::Angle_Dir2Dir(XVector2::up, way));
}

TransMoveActionData GetTransActionData(const Player& player, const Transition& row, FreeMoveSpeedType target,
                                       XNumber angle) {
    const Motion& motion = player.motionEntity;
    // Begins with a copy of the present data, so fields that are not set below keep their values.
    TransMoveActionData data = motion.trans_action;
    data.isValid = true;
// Copies columns into fields of the same name, so a name added to the list must exist in both the
// row and the data.
#define TAKE(c, name) data.name = row.name;
    EACH(TAKE, , aim_moveState, faultAngle, speedfix_start_min, speedfix_start_max, speedfix_start_min_highproperty,
         speedfix_start_max_highproperty, speedfix_stop_min, speedfix_stop_max, speedfix_stop_min_highproperty,
         speedfix_stop_max_highproperty, time_forward, time_back, time_leftHover, time_rightHover, time_leftCross,
         time_rightCross, time_leftCrossBack, time_rightCrossBack)
#undef TAKE
    data.endVel = endVelocity(player, row, angle);
    // Needs endVel from the line above. A change without a turn counts as 1.
    data.actionVelDir = Math2D::Angle_Dir2Dir(motion.CurVelocity.xz(), data.endVel) < 0 ? -1 : 1;
    // A start is a real change out of standing into something faster than Slow; loops do not
    // count.
    data.isStartAction = !IsFreeMoveLoopAction(row.hash) && motion.moveStateTransAction == MoveState::Idle &&
                         target > FreeMoveSpeedType::Slow;
    return data;
}
