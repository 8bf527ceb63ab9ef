// Dribbling: the touches with which he takes the ball along.
#include <algorithm>

#include "config/settings/dribbling.h"
#include "config/settings/switches.h"
#include "config/tables/dribble.h"
#include "core/log.h"
#include "football/animation_hashes.h"
#include "match/ball/football.h"
#include "match/decisions/attribute_contest.h"
#include "match/decisions/get_ball.h"
#include "match/decisions/run_to_ball.h"
#include "match/game_match.h"
#include "match/goals/dribble_plan.h"
#include "match/goals/free_moves.h"
#include "match/goals/goal_kinds.h"
#include "match/goals/head_goal.h"
#include "match/goals/in_stride.h"
#include "match/goals/kick_goal.h"
#include "match/narrator.h"
#include "match/pitch/ground_data.h"
#include "match/player/practice.h"
#include "match/player/property.h"
#include "match/player/questions.h"
#include "match/player/users_man.h"
#include "match/report.h"
#include "match/shove.h"
#include "match/team/match_team.h"
#include "match/team/statistics.h"
#include "match/touches/action_fit.h"
#include "match/touches/area_checker.h"
#include "match/touches/dribble_touches.h"
#include "match/touches/gestures.h"
#include "match/touches/touch_areas.h"
#include "match/touches/touch_fit.h"
#include "math/geometry2d.h"
#include "math/geometry3d.h"
#include "modules/goal_tables.h"

using enum XGoalStatusEnum;

namespace {

// ---- where he takes it ----

/// With an opponent beside the ball he turns right round away from him: 1, 2 or, where that does not matter, 3. Writes
/// the direction.
int GetDribbleRotateDir(const Player& player, XVector3& direction) {
    const auto& opponents = player.oppTeam->playerList;
    const auto angleTo = [&](XVector3 way) { return -MathUtil::GetRealAngle(player.Forward3D, way); };
    const XNumber turn = angleTo(direction);
    if (opponents.empty() || XIntMath::Abs(turn) < 165) return 3;
    const Player& nearest = **std::ranges::min_element(opponents, {}, [&](const Player* opponent) {
        return XVector2::Distance(opponent->positionAfter200ms.xz(), player.Position2D);
    });
    if (XVector2::Distance(player.ball->positionAfter200ms.xz(), nearest.Position2D) > 5) return 3;
    const XNumber side = angleTo(nearest.positionAfter200ms - player.Position3D);
    if ((side >= 0) != (turn >= 0)) return 3;
    direction = player.Forward3D.rotate(side >= 0 ? -179 : 179);
    return side >= 0 ? 2 : 1;
}

/// Near a line a direction that leads slightly over it runs along it.
void CorrectDribbleDirection(const Player& player, XVector3& inputDir) {
    const GroundData& pitch = *player.match->groundData;
    const XVector2 ball = player.ball->position2D();
    if (!pitch.CheckIn(ball)) return;
    const XNumber right = Math2D::Angle_Dir2Dir(XVector2::right, inputDir.xz());
    const XNumber up = Math2D::Angle_Dir2Dir(XVector2::up, inputDir.xz());
    struct Edge { XVector2 from, to; XNumber angle; int side; XVector2 ahead, back; };
    const Edge edges[] = {{pitch.pLeftUp(), pitch.pRightUp(), right, -1, XVector2::right, XVector2::left},
                          {pitch.pRightDown(), pitch.pLeftDown(), right, 1, XVector2::right, XVector2::left},
                          {pitch.pRightUp(), pitch.pRightDown(), up, 1, XVector2::up, XVector2::down},
                          {pitch.pLeftDown(), pitch.pLeftUp(), up, -1, XVector2::up, XVector2::down}};
    for (const Edge& edge : edges) {
        if (Math2D::Disance_Point2Line(ball, edge.from, edge.to) > 1.1_x) continue;
        const XNumber outwards = edge.angle * edge.side;
        if (0 <= outwards && outwards <= 30) inputDir = edge.ahead.x0z();
        else if (150 <= outwards && outwards <= 180) inputDir = edge.back.x0z();
        return;
    }
}

/// The ball lies behind him, and there it is to be kicked: he turns to both, rather than pulling it back before his feet.
bool turnsToKick(const Player& man) {
    return kicksAtOnce(man) && XVector2::Dot(man.ball->position2D() - man.position2D(), man.Forward2D) < 0 &&
           XVector2::Dot(GetKickDirInCharging(man).xz(), man.Forward2D) < 0;
}

/// Turns the stick into the direction of the next touch, for the dribble goals behind it.
struct XGoal_DribblePreProcess final : XBaseActionGoal {
    XGoalStatusEnum onCheckGoalStatus() override {
        Motion& motion = mOwner->motionEntity;
        XVector3 target = mOwner->HasInputDirection() ? mOwner->inputWorldDirection() : mOwner->Forward3D;
        // While a kick is charged the stick aims. To turn with the ball first would take it away from his foot.
        if (turnsToKick(*mOwner)) target = GetKickDirInCharging(*mOwner).normalized();
        else if (kicksAtOnce(*mOwner) && mOwner->pInputInfo.isPressing()) target = mOwner->Forward3D;
        if (motion.pDribbleForceForward) target = motion.pDribbleForceForward->normalized();
        motion.rotateDir = GetDribbleRotateDir(*mOwner, target);
        if ((motion.pDribbleTargetForward - target).magnitude().raw > 5) motion.pDribbleTargetForward = target;
        CorrectDribbleDirection(*mOwner, motion.pDribbleTargetForward);
        return eAccomplished;
    }
};

// ---- all touches ----

/// A steered man may have turned the stick since the touch began, or it is one that only takes the ball on as he faces. The ball leaves
/// nearer to where it points now, no faster than he can follow, and waits for him if he is to turn back. For a kick that is asked for it
/// stays on its way, before his feet.
XVector3 turnDribble(const Player& man, XVector3 forward, XNumber& speed) {
    constexpr XNumber aside = 60;                      // degrees by which a foot on its way to the ball can still turn it
    const Motion& motion = man.motionEntity;
    const PlayerInput& input = man.pInputInfo;
    const bool hasTurned = man.HasInputDirection() && (man.getIntputChangedAngle() > 20 ||
                                                       XVector2::Angle(man.inputWorldDirection().xz(), forward.xz()) > aside);
    if (kicksAtOnce(man)) {
        const XVector2 run = motion.recordVelocity;
        const bool turns = run.magnitude() > 4 && XVector2::Angle(forward.xz(), run) > 45;
        speed = std::min(speed, std::max(1.5_x, run.magnitude() * (turns ? 0.8_x : 1)));
        if (turns) forward = run.normalized().x0z();   // his own way: he still slides on, and would have to run after it
    }
    if (!man.IsManualControll() || !hasTurned || input.isEnergyCmd() || input.gestureHoldAttack || motion.NeedSpike()) return forward;
    XVector3 stick = man.inputWorldDirection();
    CorrectDribbleDirection(man, stick);
    const XNumber turn = Math2D::Angle_Dir2Dir(forward.xz(), stick.xz()), size = XIntMath::Abs(turn);
    const XNumber run = motion.recordVelocity.magnitude();
    if (size > aside + 45) {                           // it stays before his feet, and the next touch turns with it at once
        speed = std::max(XNumber::one, run);
        return forward;
    }
    if (size > 90) speed = std::min(speed, std::max(XNumber::one, run * 0.8_x));
    else if (size > 30) speed = std::min(speed, run + 1.5_x);
    return forward.rotate(XIntMath::Clamp(turn, -aside, aside));
}

/// The touch as things are when his foot meets the ball. One that is planned with the steps after it has the speed for them.
void aimAnew(const Player& man, XVector3& forward, XNumber& speed, bool isPlanned = false) {
    forward = turnDribble(man, forward, speed);
    if (!isPlanned) speed = std::max(speed, speedToStayAhead(man, forward));
    keepInPlay(man, forward, speed);
    // A user may want to turn or kick at any moment: the ball gets away from his man no faster than he can soon be there again.
    if (man.IsManualControll()) speed = std::min(speed, std::max(man.motionEntity.recordVelocity.magnitude(), XNumber(2)) + 2.5_x);
}

struct XGoal_DribbleAllBase : XBaseKickGoal {
    bool onCurrentGoalMustBreak(XGoalTypeEnum expectGoal) override;
    bool onCouldExcute_AnyOne(int currentAnimationHash) override;
    void onLeave_Child() override { ball->stopFake(); }

  protected:
    GoalStateData::Dribble& data() const { return *top->dribbleData; }
    Area3DChecker_Dribble& search() const { return *mOwner->A3DChecker_Dribble; }
    bool judgePose() const;
    bool goesAtOnce(XGoalTypeEnum next, const Area3DDataConfigItem& touch) const;
    void updateMistake();                              ///< DRAWS: does this touch fail?
    enum class Mistake { None, Speed, Direction };
    /// DRAWS: too hard, or in the wrong direction. In a sprint every other one ends well.
    Mistake makeMistake(XVector3& forward, XNumber& speed, bool isSprint) const;
    /// His user has let go of the stick. Who wants to play the ball can't do so from a stand: he pushes it on first.
    bool shallStand() const { return hasLetGo(*mOwner) && mOwner->Goal() == XGoalHeadTypeEnum::Top_GetBall; }
    /// Only who goes for the ball dribbles, and only while it is low. Who has let go of the stick stands over it once it
    /// lies at his feet.
    bool hasNothingToTouch() const {
        constexpr XNumber limit = 0.3_x;
        return !top->mayDribble() || (ball->position.y > limit && ball->positionAfter200ms.y > limit) ||
               couldNotTouchBall(*mOwner) || takesAlong(*mOwner) ||
               (shallStand() && ball->curVelocity.magnitude() < 1 &&
                XVector3::DistanceXZ(ball->positionAfter200ms, mOwner->positionAfter200ms) < 0.7_x);
    }
    /// The touch that he has begun turns him, and does not just take the ball on.
    bool turnsHim() const { return XIntMath::Abs(mOwner->parameter(Player::pAnim_DribbleDirection)) > 60; }
    /// A user's man who bends his way in a sprint does not slow down for it.
    bool bendsInSprint() const {
        return sprintsOn(*mOwner) && !turnsHim() && XIntMath::Abs(mOwner->parameter(Player::pAnim_DribbleDirection)) >= 20;
    }
    /// How hard the touch that he has begun is, as things are now: without the stick he lays the ball at his own feet.
    XNumber lastKickSpeed(TarKickSpeedType type) const {
        const Area3DChecker_Dribble& touch = search();
        if (touch.LastDribbleCfgType != DribbleCfgType::Gesture && shallStand()) {
            // Who has run to a ball that came needs some way until he stands, and so does the ball.
            const XNumber run = isPrompt(*mOwner, Rivals::All) && !hasPlayedLast(*mOwner) ? mOwner->motionEntity.recordVelocity.magnitude() : 0;
            return std::max(touch.LastKickSpeedLow * 0.15_x, run * 0.6_x);
        }
        // With a touch that turns him a user's man is off at once. A soft ball would be at his feet again before he runs, but a sprinter
        // slides on for a step first.
        const bool isCareful = mOwner->pInputInfo.gestureHold || touch.LastDribbleCfgType == DribbleCfgType::Gesture;
        if (turnsHim() && !isCareful && isPrompt(*mOwner, Rivals::Steered) && mOwner->HasInputDirection())
            return touch.LastKickSpeedUp * (mOwner->motionEntity.recordVelocity.magnitude() > 5 ? 1 : 1.3_x);
        return type == TarKickSpeedType::SpeedUp  ? touch.LastKickSpeedUp
               : type == TarKickSpeedType::Normal ? touch.LastKickSpeedNormal
                                                  : touch.LastKickSpeedLow;
    }
    bool findTouch(DribbleCfgType type, DribbleFootType foot, CheatAccess access) {
        search().DribbleCfgType = type;
        search().FootType = foot;
        search().Access = access;
        return search().Check(*mOwner).InArea;
    }
    void startTouch(const Area3DDataConfigItem* touch, const DribbleKickAreaDataConfigItem& row) {
        const SimpleKickParam calls = touchParam(touch);
        mOwner->stateMachine->enterState(
            PlayerStateEnum::eDribbleKick,
            DribbleKickParam{touch, calls.Hook_BallOut, row.dribbleFoot(), calls.Callback_GetKickedCount});
    }
    /// How he goes on: with the speed of this touch, and perhaps with certain touches only.
    void afterKick(const DribbleKickAreaDataConfigItem& row, TarKickSpeedType speed, XVector3 forward) {
        if (speed == TarKickSpeedType::SpeedUp ? row.FixSpeedto_SpdU
            : speed == TarKickSpeedType::Low   ? row.FixSpeedto_low
                                               : row.FixSpeedto_Normal)
            mOwner->MotionRevise_SpeedScaleAfterKick(speed, forward, row.FixSpeedtoValue_low,
                                                     row.FixSpeedtoValue_Normal, row.FixSpeedtoValue_SpdU);
        else if (bendsInSprint())
            mOwner->MotionRevise_SpeedScaleAfterKick(speed, forward, 0, 0, mOwner->motionEntity.recordVelocity.magnitude());
        Motion& motion = mOwner->motionEntity;
        motion.hasStopBallFirstChoice = true;
        motion.StopBallTarSpeedType = speed;
        motion.StopBallFirstChoiceTime_min = mOwner->LogicTime + row.FirstChoiceTime_min;
        motion.StopBallFirstChoiceTime_max = mOwner->LogicTime + row.FirstChoiceTime_max;
        motion.StopBallFirstChoiceActionList = row.FirstChoice;
    }
    void tell(NarratorEvent event) { mOwner->match->narrator->Focus(event, mOwner); }
    void playSoundAtBall(int sound) { mOwner->match->playSound3D(sound, ball->position); }
};

bool XGoal_DribbleAllBase::judgePose() const {
    return mOwner->getActionFitRes().comfortable || search().r.extraTime < SyncSetting::ms066;
}

void XGoal_DribbleAllBase::updateMistake() {
    Motion& motion = mOwner->motionEntity;
    const XNumber now = mOwner->match->realTimePassed;
    data().mistake = false;
    if (search().LastDribbleCfgType == DribbleCfgType::Train ||
        now - motion.dribbleNoMistakeTime <= DribbleConfig::Singleton().DribbleNoMistakeTime_Kick) return;
    motion.dribbleNoMistakeTime = now;
    data().mistake = XRandom::Success(mOwner->property->manager_property.extension_Dribble.DribbleMistakeRatio);
}

XGoal_DribbleAllBase::Mistake XGoal_DribbleAllBase::makeMistake(XVector3& forward, XNumber& speed,
                                                                bool isSprint) const {
    const DribbleConfig& config = DribbleConfig::Singleton();
    if (XRandom::Success(50)) {
        speed *= 1 + (isSprint ? config.BallOutHighSpeedMistakeRate : config.BallOutNormalSpeedMistakeRate);
        return Mistake::Speed;
    }
    if (isSprint) return Mistake::None;
    const XNumber angle = config.BallOutNormalDirectionMistakeRate;
    forward = forward.rotate(XRandom::Success(50) ? angle : -angle);
    return Mistake::Direction;
}

/// Before the foot is at the ball and once it has left, a user's man turns with a new touch as soon as the stick does. Also he runs
/// after the ball as soon as he faces it, or the way that the stick points, however the touch would end, and if it turns him astray.
bool XGoal_DribbleAllBase::goesAtOnce(XGoalTypeEnum next, const Area3DDataConfigItem& touch) const {
    if (turnsAstray(*mOwner)) return true;
    const XNumber time = mOwner->CurMotionTime();
    if (touch.preJudgeTime - SyncSetting::interval < time && time <= touch.preJudgeTimeOut) return false;
    if (InCollection(next, ChildGoalType::DribbleTouchBall)) return turnsWithBall(*mOwner);
    const XNumber toBall = XVector2::Angle(ball->positionAfter200ms.xz() - mOwner->position2D(), mOwner->Forward2D);
    return next == XGoalTypeEnum::AfterBall && isSteeredInPlay(*mOwner) && time > touch.preJudgeTimeOut &&
           (toBall < 20 || (turnsHim() && toBall < 75 && XVector2::Angle(mOwner->inputWorldDirection().xz(), mOwner->Forward2D) < 25));
}

bool XGoal_DribbleAllBase::onCurrentGoalMustBreak(XGoalTypeEnum next) {
    const Area3DDataConfigItem* const touch = mOwner->getCurA3dCfg();
    if (touch && pType != XGoalTypeEnum::DribbleGesture && goesAtOnce(next, *touch)) return true;
    return mOwner->isInShoveEvent() && mOwner->isInDribbleGoal() && touch &&
           mOwner->CurMotionTime() > touch->preJudgeTimeOut &&
           XVector2::Angle(mOwner->Forward2D, ball->curVelDirectionH) < DribbleConfig::Singleton().breakAngleShove;
}

/// How soon a new touch follows when he turns the stick: sharp turns at once, small ones when the foot is free again.
bool XGoal_DribbleAllBase::onCouldExcute_AnyOne(int hash) {
    const DribbleConfig& config = DribbleConfig::Singleton();
    const Player& man = *mOwner;
    const Motion& motion = man.motionEntity;
    const XNumber flexible = man.property->manager_property.extension_Flexible.speed_tolerance_radius_ratio;
    const XNumber small = config.RuptAngleSrc1 - config.RuptAngleMax1 * flexible;
    const XNumber half = config.RuptAngleSrc2 - config.RuptAngleMax2 * flexible;
    const XNumber sharp = config.RuptAngleSrc3 + config.RuptAngleMax3 * flexible;
    const XNumber turn = man.getIntputChangedAngle();
    const bool isStable = man.getInputStable(config.RuptAngleStable);

    const bool isRunning = man.isInActionGoal(pType);
    if (pType == XGoalTypeEnum::DribbleGesture && !isRunning) return true;
    if (motion.curIsSecondChoiceAnim) return true;
    if (!isRunning) {
        const XBaseGoal* const last = man.executionCom.mLastActionGoal;
        if (last && last->pType == pType && XIntMath::Abs(search().Direction) <= small && man.isInShoveEvent()) {
            if (man.match->realTimePassed - man.executionCom.lastExcuteTime <= SyncSetting::ms200) return false;
            const XNumber share = man.MotionNorTime();
            const bool isBetweenSteps = (0.1_x <= share && share <= 0.4_x) || (0.6_x <= share && share <= 0.9_x);
            if (man.MotionIsLoop() && isBetweenSteps) return judgePose();
        }
        return !(man.isInDribbleGoal() && turn <= small);
    }
    if (pType == XGoalTypeEnum::DribbleStop) return false;
    const Area3DDataConfigItem* const touch = man.getCurA3dCfg();
    const XNumber time = man.CurMotionTime();
    if (motion.pBePhysicShoveThisTime() && pType == XGoalTypeEnum::DribbleNoCtrl &&
        (!touch || time > touch->preJudgeTimeOut))
        return true;
    if (man.patchTime > 0) {
        const bool isSkilled = man.property->manager_property.extension_Dribble.dribbleP1 >= 0.8_x;
        return isSkilled && man.motionPlayedTime >= SyncSetting::ms066 && turn > small && judgePose();
    }
    if (XIntMath::Abs(man.motionPlayedTime - man.patchTotalTime) <= SyncSetting::ms016)
        return turn > small && ((search().r.conf && hash == search().r.conf->animHash) || judgePose());
    if (man.pInputInfo.inputWord == XVector3::zero || !touch) return false;

    const bool isHalfTurn = small <= turn && turn <= half && isStable;
    if (time <= touch->preJudgeTime - SyncSetting::interval) {
        if (time <= SyncSetting::ms066) return false;
        if (time <= SyncSetting::ms166) return (isHalfTurn || (half < turn && turn <= sharp)) && judgePose();
        return turn >= small && isStable;
    }
    if (time <= touch->preJudgeTimeOut) return false;              // the ball is at his foot
    if (time <= touch->preJudgeTimeOut + SyncSetting::ms166) return isHalfTurn && judgePose();
    if (touch->touchFoot != 1 && touch->touchFoot != 2) return false;
    const XVector3 foot = touch->touchFoot == 2 ? man.pose.foot_right : man.pose.foot_left;
    return foot.magnitude() < 0.3_x && XVector3::Angle(man.pInputInfo.inputWord, motion.pLastUsedDirection) > 22.5_x;
}

// ---- the ordinary touch ----

struct XGoal_DribbleKick final : XGoal_DribbleAllBase {
    void onEnter() override { if (top->dribbleData) data().mIsCurExpectGoal = true; }
    void onLeave() override { if (top->dribbleData) data().mIsCurExpectGoal = false; }
    XGoalStatusEnum onCheckGoalStatus() override { return mayTouch() && findAny() ? eUnaccomplished : eAccomplished; }
    void onExcute() override;
    void OnKick(XNumber kickTime) override;

  private:
    bool mayTouch() const;
    bool findAny();
    void kickPlan(bool fake, XNumber deltaTime);
    bool isPlanned(const DribbleKickAreaDataConfigItem& row, XVector3 forward, bool fake) const;
    void loseContest(XVector3& forward, XNumber& speed) const;
};

bool XGoal_DribbleKick::mayTouch() const {
    const PlayerInput& input = mOwner->pInputInfo;
    const Motion& motion = mOwner->motionEntity;
    if (input.gestureHold || input.gestureHoldAttack) return false;
    const XNumber distance = XVector3::DistanceXZ(ball->positionAfter200ms, mOwner->positionAfter200ms);
    if (input.code_gesture > 0 && distance >= 0.6_x) return false;
    if (motion.NeedSpike() || CanNotResponse(*mOwner) || hasNothingToTouch()) return false;
    // A sprinter who has not caught up with his ball yet runs on.
    return !(mOwner->speedUpKeydown() && motion.recordVelocity.magnitude() < 5 && ball->curVelocity.magnitude() > 6 &&
             XVector3::Angle(mOwner->Forward3D, motion.pDribbleTargetForward) < 20);
}

bool XGoal_DribbleKick::findAny() {
    using enum DribbleFootType;
    const Motion& motion = mOwner->motionEntity;
    search().CodeGesture = 0;
    if (motion.useLowBDribble) return findTouch(DribbleCfgType::Train, UseFootPrefer, CheatAccess::All);
    if (const Player* const opponent = mOwner->match->comShove->getEventOpp(mOwner)) {
        // Away from somebody who pushes from behind.
        const XNumber side = Math2D::Angle_Dir2Dir(mOwner->Forward2D, opponent->Position2D - mOwner->Position2D);
        if (XIntMath::Abs(side) >= 90) {
            const bool isAside = XIntMath::Abs(side) <= 170;
            const bool isFound = !isAside   ? findTouch(DribbleCfgType::Shove, UseFootPrefer, CheatAccess::ZeroOnly)
                                 : side > 0 ? findTouch(DribbleCfgType::Shove, LeftOnly, CheatAccess::LeftOnly)
                                            : findTouch(DribbleCfgType::Shove, RightOnly, CheatAccess::RightOnly);
            if (isFound) return true;
            if (XIntMath::Abs(search().Direction) <= 20) return false;
        }
    }
    const bool keepsFoot = FuncSwitchConfig::Singleton().Toggle_OnlyUseFoot &&
                           ball->CheckKickType(BallKickType::StopBall) && mOwner->getIntputChangedAngle() < 20;
    const DribbleFootType foot = keepsFoot ? UseFootOnly : UseFootPrefer;
    if (!mOwner->speedUpKeydown()) {
        if (motion.dribblePlanType == DribblePlanType::AfterFake &&
            mOwner->isInActionGoal(XGoalTypeEnum::DribbleFake)) {
            if (findTouch(DribbleCfgType::AfterFake, foot, CheatAccess::All)) return true;
        } else if (motion.dribblePlanType == DribblePlanType::LowFreq &&
                   mOwner->isInActionGoal(XGoalTypeEnum::DribblePlanMove) &&
                   findTouch(DribbleCfgType::LowFreq, foot, CheatAccess::All))
            return true;
    }
    return findTouch(DribbleCfgType::Normal, foot, CheatAccess::All);
}

void XGoal_DribbleKick::onExcute() {
    search().Execute(*mOwner);
    updateMistake();
    mOwner->setParameter(Player::pAnim_DribbleSpeed, 1);
    const Area3DResult& touch = search().r;
    startTouch(touch.conf, *search().DribbleCfg);
    kickPlan(true, touch.extraTime + touch.conf->preJudgeTime);
}

void XGoal_DribbleKick::OnKick(XNumber kickTime) {
    if (!CheckCanKickBallAndLookAtBallIfCouldnot(kickTime)) return;
    mOwner->match->RequestGetBallControllAuthorityImmediately(*mOwner);
    kickPlan(false, kickTime);
    playSoundAtBall(1);
}

/// Touches after which his feet fit are planned with the steps that follow. Who lets go of the stick wants no more steps.
bool XGoal_DribbleKick::isPlanned(const DribbleKickAreaDataConfigItem& row, XVector3 forward, bool fake) const {
    if (hasLetGo(*mOwner)) return false;
    if (!data().mistake && row.stable) {
        const bool sprints = mOwner->speedUpKeydown();
        if ((sprints && !row.HighSpped) ||
            (search().DribbleCfgType != DribbleCfgType::Shove && !sprints && row.dribbleFoot() != mOwner->usedFoot))
            return false;
    }
    if (XVector3::Angle(forward, mOwner->motionEntity.pDribbleTargetForward) > 45) return fake;
    return !data().mistake && row.stable;
}

/// Somebody pushes him: now and then the ball gets away from him.
void XGoal_DribbleKick::loseContest(XVector3& forward, XNumber& speed) const {
    const MatchShoveComponent& duel = *mOwner->match->comShove;
    if (!XRandom::Success(10) || duel.mBlocker != mOwner || !duel.mPusher ||
        XVector3::Angle(forward, mOwner->Forward3D) > 45)
        return;
    const Player& pusher = *duel.mPusher;
    const XNumber dribble = mOwner->property->GetPropertyValue(PropertyType::dribble);
    if (PropertyFaircounterforce2::calValue(dribble, pusher.property->GetPropertyValue(PropertyType::mark))) return;
    const XVector2 toPusher = pusher.Position2D - mOwner->Position2D;
    if (XVector2::Angle(ball->position2D() - mOwner->Position2D, toPusher) > 120) return;
    speed *= 1.5_x;
    const int angle = XRandom::Range(30, 45);
    forward = mOwner->Forward3D.rotate(XVector2::Dot(toPusher, mOwner->Right3D.xz()) >= 0 ? angle : -angle);
}

void XGoal_DribbleKick::kickPlan(bool fake, XNumber deltaTime) {
    const Area3DChecker_Dribble& touch = search();
    const DribbleKickAreaDataConfigItem& row = *touch.LastDribbleCfg;
    const DribbleAreaDataModule& tables = DribbleAreaDataModule::Instance();
    const TarKickSpeedType type = GetTarKickSpeedType(*mOwner);
    const bool isSprint = type == TarKickSpeedType::SpeedUp;
    XVector3 forward = touch.LastTargetForward;
    const XNumber usual = lastKickSpeed(type);
    XNumber speed = usual;
    if (!fake) aimAnew(*mOwner, forward, speed, data().mIsCurExpectGoal && isPlanned(row, forward, fake));
    const bool isStable = forward == touch.LastTargetForward && speed == usual && isPlanned(row, forward, fake);
    const BallRollConfig* const roll = isStable ? isSprint ? &tables.stableSpeedUpCfg() : &tables.stableNormalCfg()
                                                : tables.getAccCfg(row, type);
    Motion& motion = mOwner->motionEntity;
    motion.pPlanRunList.clear();
    const XVector3 from = ball->GetPredictPos(deltaTime);
    if (isStable && data().mIsCurExpectGoal) {
        const XBaseGoal* const last = mOwner->executionCom.mLastActionGoal;
        const bool goesOn = !isSprint && last && last->pType == XGoalTypeEnum::DribblePlanMove;
        speed = planDribble(*mOwner,
                            {fake, deltaTime, isSprint, goesOn ? motion.dribblePlanType : DribblePlanType::Normal});
    } else if (data().mistake) {
        const Mistake mistake = makeMistake(forward, speed, isSprint);
        if (!fake) mOwner->match->report->SaveBRDribbleMistakeDetail(
            *mOwner, speed, mistake == Mistake::Direction ? forward : XVector3::zero);
    }
    if (fake) return ball->fakeKick(*mOwner, from, forward * speed, deltaTime);

    loseContest(forward, speed);
    const XVector3 velocity = forward * speed + (speed > 6 ? XVector3::up : XVector3::zero);
    if (isStable) kickBall(*mOwner, velocity, deltaTime, {.roll = roll});
    else kickBallCheatRight(*mOwner, deltaTime, velocity.normalized(), velocity.magnitude(), {.roll = roll});
    tell(isSprint ? NarratorEvent::DribbleSpeedUp : NarratorEvent::DribbleKick);
    afterKick(row, type, forward);
}

// ---- touches for particular situations ----

bool isOpponentAhead(const Player& man, XNumber beside, XNumber ahead) {
    return std::ranges::any_of(man.oppTeam->playerList, [&](const Player* opponent) {
        const XVector3 way = opponent->Position3D - man.Position3D;
        const XNumber along = XVector3::Dot(way, man.Forward3D);
        return XIntMath::Abs(XVector3::Dot(way, man.Right3D)) <= beside && 0 <= along && along <= ahead;
    });
}

/// He wants to turn back, and an opponent is on the other side of the ball: his body comes between them.
bool turnsAway(const Player& man, GoalStateData::Dribble&) {
    if (man.SpeedValue < 2 || man.SpeedValue > 5.5_x) return false;
    const XNumber turn = Math2D::Angle_Dir2Dir(man.Forward2D, man.motionEntity.pDribbleTargetForward.xz());
    if (XIntMath::Abs(turn) < 135) return false;
    const Player* nearest = nullptr;
    XNumber distance = 4;
    for (const Player* const opponent : man.oppTeam->playerList) {
        const XNumber his = XVector3::DistanceXZ(opponent->positionAfter200ms, man.positionAfter200ms);
        if (nearest ? his >= distance : his > distance) continue;
        nearest = opponent;
        distance = his;
    }
    if (!nearest) return false;
    const XVector3 place = man.ball->positionAfter200ms;
    const XNumber side =
        Math3D::Angle_Direction2Direction(man.positionAfter200ms - place, nearest->positionAfter200ms - place);
    return XIntMath::Abs(side) >= 90 && (turn > 0) == (side > 0);
}

/// He has begun to sprint after a ball that he had pushed ahead in a jog: one short touch first.
bool needsStop(const Player& man, GoalStateData::Dribble& data) {
    const bool runsAfterIt = man.isInActionGoal(XGoalTypeEnum::AfterBall) || man.isInActionGoal(XGoalTypeEnum::AfterBallStop);
    // The first touch of a ball that comes to him is never that, nor what he does with it after a turn.
    if ((isPrompt(man, Rivals::All) && !hasPlayedLast(man)) ||
        (man.IsManualControll() && man.motionEntity.recordVelocity.magnitude() < 4)) return false;
    if (runsAfterIt && !data.afterBallSpeedUp && man.speedUpKeydown()) data.needDribbleStop = true;
    return data.needDribbleStop;
}

bool isAtLine(const Player& man, GoalStateData::Dribble&) {
    const GroundData& pitch = *man.match->groundData;
    const XVector2 ball = man.ball->position2D();
    const XVector3 way = man.motionEntity.pDribbleTargetForward;
    const XNumber x = pitch.width / 2 - 3, z = pitch.height / 2 - 3;
    const auto leadsTo = [&](XVector3 line) { return XVector3::Angle(way, line) < 70; };
    return (ball.x > x && leadsTo(XVector3::right)) || (ball.x < -x && leadsTo(XVector3::left)) ||
           (ball.y > z && leadsTo(XVector3::forward)) || (ball.y < -z && leadsTo(XVector3::back));
}

bool runsOverBall(const Player& man, GoalStateData::Dribble&) {
    const XVector3 place = man.ball->positionAfter200ms;
    return XVector3::Dot(man.positionAfter200ms - place, man.Position3D - place) <= 0;
}

using Applies = bool (*)(const Player& man, GoalStateData::Dribble& data);
struct Situation {
    XGoalTypeEnum goal;
    DribbleCfgType touches;
    Applies applies;
    bool isSpike = false;                              ///< asked for by the user: then no other touch will do
};
constexpr Applies always = [](const Player&, GoalStateData::Dribble&) { return true; };
constexpr Situation situations[] = {
    {XGoalTypeEnum::DribbleProtect, DribbleCfgType::Protect, turnsAway},
    {XGoalTypeEnum::DribbleStop, DribbleCfgType::Stop, needsStop},
    {XGoalTypeEnum::DribbleCloseDefencer, DribbleCfgType::CloseDefencer,
     [](const Player& man, GoalStateData::Dribble&) { return isOpponentAhead(man, 1, 4.5_x); }},
    {XGoalTypeEnum::DribbleCloseLine, DribbleCfgType::CloseLine, isAtLine},
    {XGoalTypeEnum::DribbleGesture, DribbleCfgType::Gesture,
     [](const Player& man, GoalStateData::Dribble&) {
         return man.match->realTimePassed - man.time_lastGesture >= 1 && man.pInputInfo.code_gesture > 0;
     }},
    {XGoalTypeEnum::DribbleNoCtrl, DribbleCfgType::NoCtrl, runsOverBall},
    {XGoalTypeEnum::DribbleCtrlSpeed, DribbleCfgType::CtrlSpeed,
     [](const Player& man, GoalStateData::Dribble&) { return man.pInputInfo.gestureHold; }},
    {XGoalTypeEnum::DribbleAttackStop, DribbleCfgType::AttackStop,
     [](const Player& man, GoalStateData::Dribble&) { return man.pInputInfo.gestureHoldAttack; }},
    {XGoalTypeEnum::DribbleContinue, DribbleCfgType::DribbleContinue,
     [](const Player& man, GoalStateData::Dribble&) {
         return man.pInputInfo.gestureHoldAttack && XVector2::Angle(man.Forward2D, GetAttackDir(man)) <= 20;
     }},
    {XGoalTypeEnum::DribbleSpike, DribbleCfgType::Spike, always, true},
    {XGoalTypeEnum::DribbleSpikeNoCtrl, DribbleCfgType::SpikeNoCtrl, always, true},
};

struct XGoal_DribbleBase : XGoal_DribbleAllBase {
    XGoalStatusEnum onCheckGoalStatus() override {
        const Situation& now = situation();
        if (mOwner->motionEntity.NeedSpike() != now.isSpike || CanNotResponse(*mOwner) || hasNothingToTouch() ||
            !now.applies(*mOwner, data()))
            return eAccomplished;
        search().CodeGesture = gestureId();
        return findTouch(now.touches, DribbleFootType::UseFootPrefer, CheatAccess::All) ? eUnaccomplished
                                                                                        : eAccomplished;
    }
    void onExcute() override;
    void OnKick(XNumber kickTime) override;

  protected:
    const Situation& situation() const { return *std::ranges::find(situations, pType, &Situation::goal); }
    virtual int gestureId() const { return 0; }
    virtual void onExcuteAfter() { if (pType == XGoalTypeEnum::DribbleStop) data().needDribbleStop = false; }
    virtual void onKickAfter() {
        if (situation().isSpike) mOwner->motionEntity.NeedSpikeTime = 0;
        if (pType == XGoalTypeEnum::DribbleCloseLine) tell(NarratorEvent::DribbleCloseLine);
    }
};

void XGoal_DribbleBase::onExcute() {
    Area3DChecker_Dribble& touch = search();
    touch.Execute(*mOwner);
    updateMistake();
    startTouch(touch.r.conf, *touch.DribbleCfg);
    const TarKickSpeedType type = GetTarKickSpeedType(*mOwner);
    const XNumber speed = type == TarKickSpeedType::Normal ? touch.KickSpeedNormal
                          : type == TarKickSpeedType::SpeedUp ? touch.KickSpeedUp : touch.KickSpeedLow;
    const XNumber time = touch.r.conf->preJudgeTime;
    ball->fakeKick(*mOwner, ball->GetPredictPos(time), touch.TargetForward * speed, time);
    setKickDirectionByDir(touch.TargetForward);
    onExcuteAfter();
}

void XGoal_DribbleBase::OnKick(XNumber kickTime) {
    mOwner->motionEntity.dribbleNoMistakeTime = mOwner->match->realTimePassed;
    if (!CheckCanKickBallAndLookAtBallIfCouldnot(kickTime)) return;
    mOwner->match->RequestGetBallControllAuthorityImmediately(*mOwner);
    const Area3DChecker_Dribble& touch = search();
    const DribbleKickAreaDataConfigItem& row = *touch.LastDribbleCfg;
    const TarKickSpeedType type = GetTarKickSpeedType(*mOwner);
    const bool isSprint = type == TarKickSpeedType::SpeedUp;
    const TarKickSpeedType kick = mOwner->HasInputDirection() ? type : TarKickSpeedType::Low;
    XNumber speed = lastKickSpeed(kick);
    XVector3 forward = touch.LastTargetForward;
    if (touch.LastDribbleCfgType == DribbleCfgType::Gesture)
        speed *= XRandom::Range(data().gestureSpeedRatio.x, data().gestureSpeedRatio.y);
    else aimAnew(*mOwner, forward, speed);
    if (data().mistake) {
        const Mistake mistake = makeMistake(forward, speed, isSprint);
        MatchReport& report = *mOwner->match->report;
        if (mistake == Mistake::Speed) report.SaveBRDribbleMistakeDetail(*mOwner, speed, {});
        if (mistake == Mistake::Direction) report.SaveBRDribbleMistakeDetail(*mOwner, 0, forward);
    }
    const XVector3 velocity = forward * speed + (speed > 6 ? XVector3::up : XVector3::zero);
    kickBallCheatRight(*mOwner, kickTime, velocity.normalized(), velocity.magnitude(),
                       {.roll = DribbleAreaDataModule::Instance().getAccCfg(row, kick)});
    playSoundAtBall(1);
    afterKick(row, type, forward);
    onKickAfter();
}

/// A trick that the user has drawn. Opponents believe for a moment that the ball goes elsewhere.
struct XGoal_DribbleGesture final : XGoal_DribbleBase {
    int gestureId() const override {
        return GestureDataModule::getActionId(mOwner->pInputInfo.code_gesture,
                                              GestureDataModule::Instance().GetSkillMoveGear(*mOwner), 1);
    }
    void onExcuteAfter() override;
    void onKickAfter() override { tell(NarratorEvent::DribbleKick); }
    void onLeave_Child() override { mOwner->motionEntity.fakeData = {}; }
    bool onCurrentGoalMustBreak(XGoalTypeEnum expectGoal) override {
        const Area3DDataConfigItem* const touch = mOwner->getCurA3dCfg();
        return (touch && InCollection(expectGoal, ChildGoalType::IsTouchBall) &&
                mOwner->CurMotionTime() > touch->preJudgeTimeOut &&
                DribbleConfig::Singleton().array_gesture_ids.CheckIn(touch->id)) ||
               XGoal_DribbleBase::onCurrentGoalMustBreak(expectGoal);
    }
};

void XGoal_DribbleGesture::onExcuteAfter() {
    const GestureDataModule& tricks = GestureDataModule::Instance();
    const int trick = tricks.GetFancyMoveId(mOwner->pInputInfo.code_gesture);
    data().gestureSpeedRatio = XVector2::one;
    if (const auto* const row = tricks.GetSpmoveActionData(trick, tricks.levelOnCard(*mOwner))) {
        data().gestureSpeedRatio = row->speed_fix_rate;
        mOwner->ExecuteSpmoveBuff(row->spmove_check_ids);
    }
    ++mOwner->team->statiticsData->spMoveCount;
    mOwner->match->report->RecordBRSpmoveId(*mOwner, trick);
    const XNumber now = mOwner->match->realTimePassed;
    mOwner->time_lastGesture = now;
    const DribbleKickAreaDataConfigItem& row = *search().DribbleCfg;
    mOwner->motionEntity.fakeData = {now, now + row.FeintBallTime, ball->GetPredictPos(row.FeintBallTime).xz(),
                                     mOwner->Forward3D.rotate(row.FeintBallDir).xz().normalized() * row.FeintBallSpeed};
}

// ---- without a touch ----

/// A step over the ball on the way to the next touch.
struct XGoal_DribbleFake final : XBaseActionGoal {
    XGoalStatusEnum onCheckGoalStatus() override {
        const Motion& motion = mOwner->motionEntity;
        return mOwner->isInActionGoal(XGoalTypeEnum::DribblePlanMove) && !motion.pPlanRunSpeedUp &&
                       motion.dribblePlanType == DribblePlanType::AfterFake &&
                       XVector2::Angle(mOwner->inputWorldDirection().xz(), ball->curVelDirectionH) <= 30
                   ? eUnaccomplished
                   : eAccomplished;
    }
    void onExcute() override {
        const Motion& motion = mOwner->motionEntity;
        mOwner->setParameter(Player::pMoveDirection,
                             Math2D::Angle_Dir2Dir(mOwner->Forward2D, motion.pDribbleTargetForward.xz()));
        const int step = motion.feetStatus == FeetStatus::Left ? AnimationHashs::dribble_fakestep_r
                                                               : AnimationHashs::dribble_fakestep_l;
        mOwner->stateMachine->enterState(PlayerStateEnum::SimpleAnimation, SimpleAnimationParam{step});
    }
};

/// Steps aside with a ball that rolls slowly across his way.
struct XGoal_DribbleHoverMove final : XBaseActionGoal {
    XGoalStatusEnum onCheckGoalStatus() override {
        const XNumber across = XVector2::Angle(mOwner->Forward2D, ball->curVelocity.xz());
        const XVector3 way = ball->positionAfter200ms - mOwner->Position3D;
        const XNumber ahead = XVector3::Dot(way, mOwner->Forward3D) / mOwner->Scale;
        const XNumber beside = XVector3::Dot(way, mOwner->Right3D) / mOwner->Scale, distance = XIntMath::Abs(beside);
        if (!top->mayDribble() || ball->curVelocity.magnitude() > 1.5_x || across < 80 || across > 100 || ahead < 0 ||
            ahead > 0.4_x || distance <= 0.4_x || distance >= 0.7_x) return eAccomplished;
        top->dribbleData->hoverMoveAnim =
            beside < 0 ? AnimationHashs::Dribble_HoverMoveLeft : AnimationHashs::Dribble_HoverMoveRight;
        return eUnaccomplished;
    }
    void onExcute() override {
        mOwner->setParameter(Player::pFrequency, 1);
        mOwner->UpdateMoveSpeed(ball->curVelocity.magnitude() + XNumber::half);
        mOwner->setParameter(Player::pSwitchAngle, Math2D::Angle_Dir2Dir(mOwner->Forward2D, ball->curVelocity.xz()));
        mOwner->stateMachine->enterState(PlayerStateEnum::SimpleAnimation,
                                         SimpleAnimationParam{top->dribbleData->hoverMoveAnim});
    }
};

// ---- on the bench ----

/// For tuning one touch: the ball lies in its box where the training has it, and he plays it.
struct XGoal_DribbleTrainKick final : XGoal_DribbleAllBase {
    XGoalStatusEnum onCheckGoalStatus() override {
        const DribbleTraining* const training = dribbleTraining(*mOwner);
        if (!training) return eAccomplished;
        if (training->state == DribbleTraining::State::WaitExec) return eUnaccomplished;
        mOwner->pInputInfo.setInputWorldDirection(training->targetDribbleForward.rotate(training->inputAngle));
        return eAccomplished;
    }
    bool onCouldExcute_AnyOne(int) override { return true; }
    void onExcute() override;
    void OnKick(XNumber kickTime) override;
    void onLeave_Child() override { unlock(DribbleTraining::InputType::ActionEnd); }

  private:
    void unlock(DribbleTraining::InputType at) {
        DribbleTraining* const training = dribbleTraining(*mOwner);
        if (training && training->inputType == at) training->forceNerverInterrupt = false;
    }
};

void XGoal_DribbleTrainKick::onExcute() {
    DribbleTraining& training = *dribbleTraining(*mOwner);
    const DribbleKickAreaDataConfigItem& row = *training.data;
    const Area3DDataConfigItem& box = *Area3DDataModule::Instance().getConfig(row.id);
    const XVector3 offset(XIntMath::Lerp(box.x_min, box.x_max, training.xParam), 0,
                          XIntMath::Lerp(box.z_min, box.z_max, training.zParam));
    ball->reset(mOwner->local2World(offset * mOwner->Scale));
    const Area3DResult touch = checkIn(box, offset);
    if (!touch.InArea) {
        training.state = DribbleTraining::State::None;
        return XLogger::LogError("训练趟球中发现球的位置不在盒子范围内 请排查");
    }
    training.state = DribbleTraining::State::Running;
    training.forceNerverInterrupt = training.inputType != DribbleTraining::InputType::Origin;
    const auto [least, most] = row.outDirections(touch.XParam, touch.ZParam);
    const XVector3 way = mOwner->Forward3D.rotate(XIntMath::Lerp(least, most, training.dirFactor));
    training.targetDribbleForward = mOwner->motionEntity.pDribbleTargetForward = way;
    mOwner->pInputInfo.setInputWorldDirection(way);
    const XNumber turn = XIntMath::Lerp(row.dribbleDirection_min, row.dribbleDirection_max, training.dirFactor);
    mOwner->setParameter(Player::pMoveDirection, turn);
    mOwner->setParameter(Player::pAnim_DribbleDirection, turn);
    search().LastDribbleCfg = &row;
    search().LastDribbleCfgType = training.dribbleType;
    excuteArea3dRes(*mOwner, touch);
    startTouch(touch.conf, row);
}

void XGoal_DribbleTrainKick::OnKick(XNumber kickTime) {
    const DribbleTraining* const training = dribbleTraining(*mOwner);
    if (!training) return;                             // it was called off
    if (CheckCanKickBallAndLookAtBallIfCouldnot(kickTime)) {
        const DribbleKickAreaDataConfigItem& row = *training->data;
        const TarKickSpeedType type = training->tarSpeedType;
        const XNumber speed = row.getKickSpeed(type, training->dirFactor, training->xParam, training->zParam);
        kickBallCheatRight(*mOwner, kickTime, training->targetDribbleForward, speed * mOwner->Scale,
                           {.roll = DribbleAreaDataModule::Instance().getAccCfg(row, type)});
        playSoundAtBall(1);
        afterKick(row, type, training->targetDribbleForward);
    }
    unlock(DribbleTraining::InputType::KickTime);
}

/// For finding out which speeds a touch can give the ball: he kicks it out of the middle of the touch's box.
struct XGoal_SpeedLimitTrain final : XBaseKickGoal {
    XGoalStatusEnum onCheckGoalStatus() override {
        return training() && training()->start && training()->touch ? eUnaccomplished : eAccomplished;
    }
    bool onCouldExcute_AnyOne(int) override { return true; }
    void onExcute() override;
    void OnKick(XNumber kickTime) override {
        const XNumber speed = training()->kickMaxSpeed;
        XLogger::LogFormat("测试踢球速度值：{0}        踢球方向:{1}    球初始化位置:{2}", toText(speed),
                           toText(training()->kickDir), toText(ball->position));
        kickBall(*mOwner, training()->kickDir * speed, kickTime);
    }

  private:
    KickTraining* training() const { return mOwner->practice_dribble ? &mOwner->practice_dribble->kick : nullptr; }
};

void XGoal_SpeedLimitTrain::onExcute() {
    KickTraining& kick = *training();
    kick.start = false;
    const Area3DDataConfigItem& box = *kick.touch;
    const XVector3 centre((box.x_min + box.x_max) / 2, (box.y_min + box.y_max) / 2, (box.z_min + box.z_max) / 2);
    ball->reset(mOwner->local2World(XVector3(centre.x, kick.forceOnGround ? box.y_min : centre.y, centre.z)));
    const XVector3 aside = mOwner->Forward3D.rotate(kick.hAngle);
    kick.kickDir = (XQuaternion::AngleAxis(kick.vAngle, aside.rotate(-90)) * aside).normalized();
    const Area3DResult touch = checkIn(box, centre);
    excuteArea3dRes(*mOwner, touch);
    mOwner->setParameter(Player::pAngle, -MathUtil::GetRealAngle(mOwner->Forward3D, aside));
    mOwner->stateMachine->enterState(PlayerStateEnum::SimpleIKKick, touchParam(touch.conf));
}

constexpr GoalKind kinds[] = {
    {XGoalTypeEnum::AfterBallWithInput, runsWithBall},
    {XGoalTypeEnum::DribblePreProcess, goalClass<XGoal_DribblePreProcess>},
    {XGoalTypeEnum::DribbleKick, goalClass<XGoal_DribbleKick>},
    {XGoalTypeEnum::DribblePlanMove, goalClass<XGoal_DribblePlanMove>},
    {XGoalTypeEnum::DribbleProtect, goalClass<XGoal_DribbleBase>},
    {XGoalTypeEnum::DribbleStop, goalClass<XGoal_DribbleBase>},
    {XGoalTypeEnum::DribbleCloseDefencer, goalClass<XGoal_DribbleBase>},
    {XGoalTypeEnum::DribbleCloseLine, goalClass<XGoal_DribbleBase>},
    {XGoalTypeEnum::DribbleGesture, goalClass<XGoal_DribbleGesture>},
    {XGoalTypeEnum::DribbleNoCtrl, goalClass<XGoal_DribbleBase>},
    {XGoalTypeEnum::DribbleCtrlSpeed, goalClass<XGoal_DribbleBase>},
    {XGoalTypeEnum::DribbleAttackStop, goalClass<XGoal_DribbleBase>},
    {XGoalTypeEnum::DribbleContinue, goalClass<XGoal_DribbleBase>},
    {XGoalTypeEnum::DribbleSpike, goalClass<XGoal_DribbleBase>},
    {XGoalTypeEnum::DribbleSpikeNoCtrl, goalClass<XGoal_DribbleBase>},
    {XGoalTypeEnum::DribbleFake, goalClass<XGoal_DribbleFake>},
    {XGoalTypeEnum::DribbleHoverMove, goalClass<XGoal_DribbleHoverMove>},
    {XGoalTypeEnum::DribbleTrain, goalClass<XGoal_DribbleTrainKick>},
    {XGoalTypeEnum::TrainSpeedLimit, goalClass<XGoal_SpeedLimitTrain>},
};

}  // namespace

extern const std::span<const GoalKind> dribbleGoals = kinds;
