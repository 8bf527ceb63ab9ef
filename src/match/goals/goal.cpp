/*
 * Goals form a tree: a check by `onCheckGoalStatus` picks the child in `mIndex`, and
 * `getExpectActionGoal` and `onExcute` then follow that choice down to the action, so the check
 * has to come first. A check also writes: a position goal sets the man's move target on its way
 * through. Init, enter and leave go to all children, chosen or not. The rest serves the actions:
 * whether foot and ball can meet, where the kick goes, and when a new action may begin.
 */
#include "match/goals/goal.h"

#include "match/audience.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/player/questions.h"
#include "match/running/free_move.h"
#include "match/team/match_team.h"
#include "match/touches/touches.h"

using enum XGoalStatusEnum;

// Accomplished in every case, so a sequence goes on to its next child. Without a spot the former
// move target stays.
XGoalStatusEnum PositionGoal::onCheckGoalStatus() {
    constexpr XNumber far = 150;                       // ways that are almost parallel cross kilometres away, where nobody can reckon on
    const XVector2 from = mOwner->position2D();
    if (const std::optional<XVector2> spot = target(*mOwner)) {
        // A spot 400 away becomes a point 150 away in the same direction; one 90 away is taken as
        // it is.
        const XVector2 way = *spot - from;
        mOwner->motionEntity.pMoveTargetPoint = (way.magnitude() > far ? from + way.normalized() * far : *spot).x0z();
    }
    return eAccomplished;
}

// ---- goals that choose ----

XBaseActionGoal* XBaseConditionGoal::getExpectActionGoal() {
    XBaseGoal* const child = mCurrentChild();
    return child ? child->getExpectActionGoal() : nullptr;
}
void XBaseConditionGoal::onExcute() { if (XBaseGoal* const child = mCurrentChild()) child->onExcute(); }
void XBaseConditionGoal::OnInit() { for (const auto& child : mChilds) child->OnInit(); }
void XBaseConditionGoal::onEnter() { for (const auto& child : mChilds) child->onEnter(); }
void XBaseConditionGoal::onLeave() { for (const auto& child : mChilds) child->onLeave(); }

// The first child in order that has a position answers, whichever was chosen last.
std::optional<XVector2> XBaseConditionGoal::getGoalPosition() {
    for (const auto& child : mChilds) if (const auto position = child->getGoalPosition()) return position;
    return {};
}

// Children after the first unaccomplished one are not checked, so what they would write stays
// undone. If all are accomplished, `mIndex` keeps its old value.
XGoalStatusEnum XBaseSequenceGoal::onCheckGoalStatus() {
    for (size_t i = 0; i < mChilds.size(); ++i) {
        if (mChilds[i]->onCheckGoalStatus() == eAccomplished) continue;
        mIndex = int(i);
        return eUnaccomplished;
    }
    return eAccomplished;
}

XGoalStatusEnum XBaseSelectorGoal::onCheckGoalStatus() {
    mIndex = mChilds.empty() ? 0 : onSelectIndex();
    if (XBaseGoal* const child = mCurrentChild()) return child->onCheckGoalStatus();
    mIndex = 0;
    return eAccomplished;
}

std::optional<XVector2> XBaseSelectorGoal::getGoalPosition() {
    // Selects afresh and leaves `mIndex` alone, so asking for a position does not change which
    // child runs.
    const int index = mChilds.empty() ? 0 : onSelectIndex();
    return index >= 0 && index < int(mChilds.size()) ? mChilds[index]->getGoalPosition() : std::nullopt;
}

// ---- his foot and the ball ----

bool XBaseGoal::CheckCanKickBall(XNumber kickTime) {
    const Motion& motion = mOwner->motionEntity;
    const XNumber reach = touchReach(*mOwner);
    // Nobody has kicked the ball since this touch was planned and its path is normal, so the
    // predicted distance need not be measured again.
    const bool isItsWay = motion.kickBallPathType == BallPathType::Normal && motion.kickBallCount == ball->kickedCount;
    const bool mayPlay = !isTackled(*mOwner) && mOwner->match->GameStateType() != MatchStateEnum::eCatchingBall;
    if (mayPlay && motion.kickMotionOffset.magnitude() <= reach &&
        (isItsWay || XVector3::Distance(motion.kickBallPos, ball->GetPredictPos(kickTime)) < reach)) return true;
    // A failed check is not without effect: he asks to give up his control of the ball.
    if (ball->controlledPlayer() == mOwner) mOwner->match->RequestDropBallControllAuthority();
    return false;
}

bool XBaseGoal::CheckCanKickBallAndLookAtBallIfCouldnot(XNumber kickTime) {
    const bool can = CheckCanKickBall(kickTime);
    if (!can) mOwner->lookAtBall();
    return can;
}

void XBaseActionGoal::setKickDirectionByDir(XVector3 kickDir) {
    ball->kickDirection = kickDir.normalized();
    ball->kickDirectionWriteTime = mOwner->match->realTimePassed;
}
void XBaseActionGoal::setKickDirectionByTargetPos(XVector3 targetPos) {
    setKickDirectionByDir(targetPos - ball->GetBasePositionWithoutDelayTime().x0z());
}

void XBaseActionGoal::SetRecivePassPlayer(Player* receiver) {
    using enum XGoalHeadTypeEnum;
    if (receiver) mOwner->team->SetRecivePassPlayer(mOwner, receiver, pType);
    // The arrow depends on the head goal that runs, not on `pType`. Without a receiver it is
    // cleared, while the team's record is left as it was.
    const XGoalHeadTypeEnum running = mOwner->Goal();
    const bool isPlain = running == Top_Pass || running == Top_PassFast || running == Top_PassHigh;
    if (receiver && isPlain) mOwner->match->audience->lockPassArrow(mOwner, receiver);
    else mOwner->match->audience->clearPassArrow(false);
}

void XBaseActionGoal::watchGk() {
    if (Player* const keeper = mOwner->oppTeam->GetFormationPlayerCurrent(FormationPoint::Zero)) mOwner->lookAt(keeper);
}

// ---- when an action may begin ----

bool XBaseActionGoal::IsInCurrentGoal() const {
    const Execution& execution = mOwner->executionCom;
    return execution.expectGoalType == execution.currentGoalType && execution.mCurrentActionGoalType == pType;
}

void XBaseActionGoal::startCommand(InputStatus status) {
    mOwner->pInputInfo.startExcutedCmd(SyncSetting::ms333, status);
    XNumber& left = mOwner->executionCom.energyChargingLifeTime;
    // Only ever shortens the charging time that is left.
    left = std::min(left, SyncSetting::ms333);
}

void XBaseGoal::onSaveInput() { mOwner->motionEntity.setLastUsedDirection(mOwner->inputWorldDirection()); }

// Compares with the direction that `onSaveInput` stored. A new direction or goal answers at once;
// otherwise he waits for a fitting moment in a looping motion.
bool XBaseGoal::onCouldExcute_AnyOne(int) {
    const XVector3 before = mOwner->motionEntity.pLastUsedDirection, now = mOwner->inputWorldDirection();
    // An angle to a zero vector means nothing, so starting or letting go of the stick counts as a
    // change by itself.
    if (before != now && (before == XVector3::zero || now == XVector3::zero || XVector3::Angle(before, now) > 3))
        return true;
    const Execution& execution = mOwner->executionCom;
    if (execution.expectGoalType != execution.currentGoalType || !mOwner->isInActionGoal(pType)) return true;

    if (!mOwner->MotionIsLoop()) return false;
    const XNumber time = mOwner->CurMotionTime(), length = mOwner->animation.length, middle = length / 2;
    // In a loop of length 20 this is open between 9 and 11, and the end from 19 on; the start up
    // to 1 counts only when he is not in `ForwardMove`.
    if (middle - 1 < time && time < middle + 1) return true;
    const bool runsAhead =
        FreeMoveTypeMoudle::Instance().IsMoveStateByHash(mOwner->MotionCurStateHash(), MoveState::ForwardMove);
    return (!runsAhead && time <= 1) || time >= length - 1;
}
