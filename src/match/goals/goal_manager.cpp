#include "match/goals/goal_manager.h"

#include "config/settings/match.h"
#include "config/settings/team_ai.h"
#include "config/tables/contact.h"
#include "core/log.h"
#include "match/ball/football.h"
#include "match/decisions/get_ball.h"
#include "match/decisions/set_off.h"
#include "match/game_match.h"
#include "match/goals/in_stride.h"
#include "match/goals/kick_goal.h"
#include "match/goals/stealing.h"
#include "match/player/motion_state.h"
#include "match/player/questions.h"
#include "match/player/users_man.h"
#include "match/team/match_team.h"
#include "match/team/statistics.h"
#include "match/touches/action_fit.h"
#include "match/touches/touch_fit.h"
#include "match/touches/touches.h"
#include "modules/goal_tables.h"

using enum XGoalHeadTypeEnum;

XGoalManager::XGoalManager(Player& owner, const XGoalConfig& config)
    : mOwner(owner), mHeadGoals(config.toInstance(*this, owner, owner.ball)) {
    for (const auto& [type, head] : mHeadGoals) head->goal->OnInit();
    standBy();
}

void XGoalManager::standBy() {
    Execution& execution = mOwner.executionCom;
    execution.expectGoalType = Top_None;
    execution.expectGoal = GetHeadGoal(Top_None);
    execution.mCurrentActionGoal = execution.expectGoal->goal.get();
    execution.mCurrentActionGoalType = execution.mCurrentActionGoal->pType;
}

void Execution::OnReset() {
    clearGroups<ExecutionGoal, ExecutionTarget, ExecutionKick, ExecutionDefence>();
    host->pXGoalManager->standBy();
    mLastActionGoal = mCurrentActionGoal;
}

TopGoal* XGoalManager::GetHeadGoal(XGoalHeadTypeEnum type) const {
    const auto* const head = mHeadGoals.find(type);
    return head ? head->get() : nullptr;
}

XVector2 XGoalManager::GetGoalPosition(XGoalHeadTypeEnum type) const {
    TopGoal* const head = GetHeadGoal(type);
    return head ? head->GetMovePosition() : XVector2();
}

void XGoalManager::Reset() {
    for (const auto& [type, head] : mHeadGoals) head->Reset();
    if (XBaseGoal* const running = mOwner.executionCom.mCurrentActionGoal) running->onReset();
}

// ---- once a frame ----

void XGoalManager::onLogicUpdate(XGoalHeadTypeEnum inputGoalType) {
    followBumpedBall(mOwner);
    if (!takeAlong(mOwner)) takeInStride(mOwner);
    Execution& execution = mOwner.executionCom;
    if (inputGoalType != execution.expectGoalType && !GetHeadGoal(inputGoalType))
        inputGoalType = Top_None;                      // the configuration has no tree for it
    execution.lastFrameRunningHeadGoalType = execution.currentGoalType;
    if (mOwner.motionEntity.InertiaMovement == 1 &&
        AIParameterConfig::Singleton().InertiaMoveGoal.Match(execution.currentGoalType))
        inputGoalType = execution.currentGoalType;     // he runs on

    // What may never be broken off isn't even asked, but by a collision.
    if (mOwner.stateMachine->pInterruptType == ActionInterruptType::Never) {
        if (inputGoalType != Top_Collision) return;
        if (execution.currentGoalType == Top_Collision &&
            !execution.mCurrentActionGoal->couldBreakPassAction(Top_Collision))
            return;
    }

    if (inputGoalType != execution.expectGoalType) changeHeadGoal(inputGoalType);
    if (execution.expectGoal->Update() == XGoalStatusEnum::eAccomplished) {
        execution.expectGoal->Leave();
        execution.expectGoalType = Top_None;
        execution.expectGoal = GetHeadGoal(Top_None);
        execution.expectGoal->Update();
    }

    XBaseActionGoal* const next = execution.expectGoal->goal->getExpectActionGoal();
    if (next && canExcuteGoal(*next)) start(*next);
    // A run is no reason to wait: it goes on, but in the name of the new head goal.
    else if (execution.mCurrentActionGoal && execution.mCurrentActionGoal->pRefHeadType == Top_FreeMoves &&
             execution.expectGoalType != execution.currentGoalType) setRunningHeadGoal();
    countStableTime();
}

void XGoalManager::changeHeadGoal(XGoalHeadTypeEnum type) {
    Execution& execution = mOwner.executionCom;
    execution.expectGoal->Leave();
    execution.pLastExpectGoalType = std::exchange(execution.expectGoalType, type);
    execution.expectGoal = GetHeadGoal(type);
    if (type != execution.currentGoalType) execution.expectGoal->Reset();
    execution.expectGoal->Enter();
    execution.onChangeTopGoal();
}

void XGoalManager::goOnAs(XBaseActionGoal& action) {
    Execution& execution = mOwner.executionCom;
    if (execution.mCurrentActionGoal && execution.mCurrentActionGoalType != action.pType)
        execution.mCurrentActionGoal->onLeave_Child();
    execution.mLastActionGoal = std::exchange(execution.mCurrentActionGoal, &action);
    execution.mCurrentActionGoalType = action.pType;
}

void XGoalManager::start(XBaseActionGoal& action) {
    Execution& execution = mOwner.executionCom;
    Motion& motion = mOwner.motionEntity;
    mOwner.getActionFitRes();                          // his body as it is before the new motion
    if (action.pType != XGoalTypeEnum::DribblePlanMove) motion.pPlanRunList.clear();
    goOnAs(action);

    motion.moveStateAction = motion.moveState;
    motion.moveStateActionNeed = motion.moveStateNeed;
    const bool passes = InCollection(action.pType, ChildGoalType::IsPass) && execution.passTarget;
    motion.attackFutureController = passes ? execution.passTarget->ID : 0;
    mOwner.ClearMotion();
    motion.trans_action.isValid = false;
    action.onExcute();
    SetRootPos_kickTime();
    action.onSaveInput();
    setRunningHeadGoal();
    if (execution.currentGoalType != execution.pLastRunningHeadGoalType)
        mOwner.match->onPlayerCurrentTopGoalChange(mOwner.ID);
    execution.lastExcuteTime = mOwner.match->realTimePassed;
    mOwner.lookAt(nullptr);                            // he has eyes for nobody while he begins
    if (mOwner.team) mOwner.team->statiticsData->RecordCommandData(mOwner);
}

void XGoalManager::setRunningHeadGoal() {
    Execution& execution = mOwner.executionCom;
    execution.pLastRunningHeadGoalType = std::exchange(execution.currentGoalType, execution.expectGoalType);
}

/// The way of his body until the foot meets the ball, and to the end of the touch.
void XGoalManager::SetRootPos_kickTime() {
    Motion& motion = mOwner.motionEntity;
    motion.pos_timeStart = mOwner.position2D();
    motion.pos_timeKick = motion.pos_timeEnd = motion.forward_timeStart = std::nullopt;
    const Area3DDataConfigItem* const touch = mOwner.getCurA3dCfg();
    if (!touch) return;
    const auto placeAfter = [&](XVector2 way) {
        return mOwner.position2D() + mOwner.right().xz() * way.x + mOwner.Forward2D * way.y;
    };
    motion.pos_timeKick = placeAfter(touch->rootPos_kickFrame);
    motion.pos_timeEnd = placeAfter(touch->rootPos_endFrame);
    motion.forward_timeStart = mOwner.Forward2D;
}

void XGoalManager::countStableTime() {
    const XGoalHeadTypeEnum asked = mOwner.executionCom.expectGoalType;
    const XNumber distance = XVector2::Distance(mOwner.position2D(), mOwner.motionEntity.pMoveTargetPoint.xz());
    const bool isStable =
        currentStableGoal == asked && distance <= AIParameterConfig::Singleton().goalStableParam.stableLength;
    currentStableTime = isStable ? currentStableTime + SyncSetting::interval : 0;
    currentStableGoal = asked;
}

// ---- may an action take the place of the touch that he plays? ----

namespace {

/// Seconds until his foot is at the ball.
XNumber untilKick(const Player& man) { return man.getCurA3dCfg()->preJudgeTime - man.CurMotionTime(); }

/// The ball has been played since he began his touch, perhaps by his own running feet.
bool isPlayedMeanwhile(const Player& man) { return man.ball->kickedCount != man.motionEntity.kickBallCount; }

/// His user charges a kick while he runs with the ball. One that he has just won is nobody's yet.
bool chargesInRun(const Player& man) {
    const Player* const holder = man.ball->controlledPlayer();
    const bool hasWonIt = man.IsManualControll() && man.ball->pLastKickPlayer() == &man;
    return man.pInputInfo.isEnergyCmd() && (holder ? holder == &man : hasWonIt);
}

/// He is to kick, and would first stop the ball or play it on. The same touch anew, in each frame, would never get to the ball.
bool delaysKick(const Player& man, XGoalTypeEnum next) {
    const Area3DDataConfigItem& touch = *man.getCurA3dCfg();
    if (touch.isStop()) return isAskedKick(man, next);
    return touch.isDribble() && chargesInRun(man) && next != man.executionCom.mCurrentActionGoalType;
}

/// The foot that is about to meet the ball passes as well as a new swing, and an opponent may be there before that. One that was
/// to stop it also shoots, but only from the box: from farther off it could not.
bool kicksWithThisTouch(const Player& man, XGoalTypeEnum next) {
    if (untilKick(man) > SyncSetting::ms100 || isPlayedMeanwhile(man)) return false;
    const bool isPass = InCollection(next, ChildGoalType::IsPassOrThrough);
    if (man.getCurA3dCfg()->isStop())
        return isPass || man.oppTeam->IsInRegion(GroundDataConfig::RegionData::PenaltyArea, man.ball->position2D());
    const bool isStillCharged = next == XGoalTypeEnum::PassThrough && man.pInputInfo.isPressing();
    return isPass && !isStillCharged;
}

/// His user wants a pass instead of this kick, or instead of this pass another kick, and there is still time.
bool hasThoughtBetterOfIt(const Player& man, XGoalTypeEnum next) {
    const XGoalTypeEnum running = man.executionCom.mCurrentActionGoalType;
    const auto isPass = [](XGoalTypeEnum kick) { return InCollection(kick, ChildGoalType::IsPassOrThrough); };
    return man.getCurA3dCfg()->isKick() && untilKick(man) > SyncSetting::ms100 && next != running &&
           (isPass(next) || isPass(running)) && isAskedKick(man, next) && asksAnew(man, running);
}

/// In his run with the ball, since this touch began.
bool hasLetGoOfStick(const Player& man) {
    return man.getCurA3dCfg()->isDribble() && man.motionEntity.pLastUsedDirection != XVector3::zero &&
           man.pInputInfo.inputWord == XVector3::zero;
}

/// Somebody else has played the ball, and perhaps his running feet have taken it back. His user sees that, and already asks for
/// something else. A tackle goes on: it is meant for a ball that the other one plays.
bool isInVain(const Player& man) {
    if (!isPlayedMeanwhile(man)) return false;
    const Area3DDataConfigItem& touch = *man.getCurA3dCfg();
    const bool isOthers = man.ball->pLastKickPlayer() != &man;
    const bool tookItBack = touch.isKick() && man.ball->CheckKickType(BallKickType::Dribble);
    const bool isKick = InCollection(man.executionCom.mCurrentActionGoalType, ChildGoalType::PSSTouchBall);
    return touch.isDribble() ? isOthers : man.IsManualControll() && isKick && (isOthers || tookItBack);
}

/// Who is to run does not end that movement first when he has stopped the ball. If he can take it along he does not even stop it.
bool runsOnFromStop(const Player& man, XGoalTypeEnum next) {
    if (man.getCurA3dCfg()->anim_type != TouchType::Stop || next != XGoalTypeEnum::FreeMoveTransMoves) return false;
    return untilKick(man) > 0 ? setsOff(man) || takesAlong(man) : isToRun(man);
}

/// A user's man plays the ball that he has just taken away from an opponent beside him at once.
bool savesWonBall(const Player& man, XGoalTypeEnum next) {
    return man.IsManualControll() && untilKick(man) <= 0 && !man.getCurA3dCfg()->isDribble() &&
           next == XGoalTypeEnum::DribbleCloseDefencer;
}

/// Nothing when the touch doesn't matter.
std::optional<bool> canBreakTouch(const Player& man, XGoalTypeEnum next) {
    const Area3DDataConfigItem& touch = *man.getCurA3dCfg();
    const bool isBeforeKick = untilKick(man) > 0;
    if (isBeforeKick && delaysKick(man, next)) return !kicksWithThisTouch(man, next);
    if (isBeforeKick && (hasThoughtBetterOfIt(man, next) || hasLetGoOfStick(man))) return true;
    if (isInVain(man)) return true;
    if (!isBeforeKick && man.CurMotionTime() <= touch.preJudgeTimeOut) return false;       // the ball is at his foot
    if (runsOnFromStop(man, next)) return true;
    const XGoalTypeEnum kind = isAskedKick(man, next) ? XGoalTypeEnum::PassKick : next;        // all kicks alike
    if (savesWonBall(man, next) || InterruptDataModule::Instance().couldInterruptTouchAction(kind, touch.anim_type, isBeforeKick))
        return {};
    return needCancelKick(man, man.executionCom.currentGoalType);
}

}  // namespace

// ---- may the next action begin? ----

/// A user's man steps round the ball, or his foot was on its way to one that he has meanwhile taken along in his run.
static bool runsOnAtOnce(const Player& man, XGoalTypeEnum next) {
    const Area3DDataConfigItem* const touch = man.getCurA3dCfg();
    const bool tookItAlong = touch && touch->isDribble() && isPlayedMeanwhile(man);
    return man.IsManualControll() && (man.executionCom.mCurrentActionGoalType == XGoalTypeEnum::MultiAfter ||
                                      (tookItAlong && next == XGoalTypeEnum::FreeMoveTransMoves));
}

bool XGoalManager::canExcuteGoal(XBaseActionGoal& next) {
    if (!next.couldExecute()) return false;
    if (IsKickBreak()) return true;
    const ActionInterruptType interrupt = mOwner.stateMachine->pInterruptType;
    XBaseGoal* const running = mOwner.executionCom.mCurrentActionGoal;
    if (interrupt == ActionInterruptType::Must || !running) return true;
    // With both feet in the air he begins nothing but a touch.
    const bool isInStride = playsInStride(mOwner), isTouch = InCollection(next.pType, ChildGoalType::IsTouchBall);
    if (isInStride && !isTouch && !runsOnAtOnce(mOwner, next.pType) && mOwner.motionEntity.feetStatus == FeetStatus::Neither)
        return false;
    if (running->onCurrentGoalNoBreak(next.pType)) return false;
    if (running->onCurrentGoalMustBreak(next.pType)) return true;
    if ((mOwner.getShotFoot() == FeetStatus::Neither && !isInStride) || IsInGround(mOwner)) return false;
    if (interrupt != ActionInterruptType::AnyOne) {
        if (mOwner.executionCom.expectGoalType == Top_Collision) return true;
        XLogger::LogError("异常目标打断情况 请检查!");
        return false;
    }
    if (mOwner.getCurA3dCfg())
        if (const std::optional<bool> answer = canBreakTouch(mOwner, next.pType)) return *answer;
    return next.onCouldExcute_AnyOne(mOwner.MotionCurStateHash());
}

bool XGoalManager::IsKickBreak() {
    const Motion& motion = mOwner.motionEntity;
    const XGoalTypeEnum running = mOwner.executionCom.mCurrentActionGoalType;
    if (!InCollection(running, ChildGoalType::IsTouchBall) || motion.feetStatus == FeetStatus::Neither ||
        mOwner.getActionFitRes().hip.y <= hipsOfWhoLies) return false;
    if (motion.kickMotionOffset.magnitude() > touchReach(mOwner)) return true;

    const Area3DDataConfigItem* const touch = mOwner.getCurA3dCfg();
    if (!touch || keepsTackling(mOwner)) return false;
    if (isPlayedMeanwhile(mOwner) && untilKick(mOwner) >= SyncSetting::interval) return true;

    const Player* const opponent = mOwner.oppTeam ? mOwner.oppTeam->GetControllPlayer() : nullptr;
    if (!opponent || !opponent->getCurA3dCfg()) return false;
    // A kick that his user has asked for he tries all the same: to begin it anew in each frame would be worse.
    if (kicksAtOnce(mOwner) && touch->isKick()) return false;
    const XNumber left = untilKick(mOwner), leftToHim = untilKick(*opponent);
    const XNumber margin = running == XGoalTypeEnum::AutoSteal ? 0 : MatchCommonConfig::Singleton().inferiorKickTime;
    return left > 0 && leftToHim > 0 && left - leftToHim > margin;
}
