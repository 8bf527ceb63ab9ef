// Passes, with the foot and with the head.
//
// Each frame the goal looks for a touch that can play the ball to where it is wanted. It begins that touch, and decides
// only when the foot is at the ball where the ball really goes.
#include "match/goals/passing.h"

#include <algorithm>

#include "config/settings/passing.h"
#include "config/settings/switches.h"
#include "config/tables/contact.h"
#include "football/animation_hashes.h"
#include "match/ball/flight_segment.h"
#include "match/ball/football.h"
#include "match/ball/rolling.h"
#include "match/decisions/attribute_contest.h"
#include "match/decisions/crosses.h"
#include "match/decisions/pass_position.h"
#include "match/decisions/run_to_ball.h"
#include "match/decisions/shots.h"
#include "match/decisions/through_ball.h"
#include "match/game_match.h"
#include "match/goals/goal_kinds.h"
#include "match/goals/goal_manager.h"
#include "match/goals/head_goal.h"
#include "match/goals/shooting.h"
#include "match/input/input_commands.h"
#include "match/narrator.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/ground_data.h"
#include "match/player/body.h"
#include "match/player/property.h"
#include "match/player/questions.h"
#include "match/player/statistics.h"
#include "match/player/tuned_by_ability.h"
#include "match/player/users_man.h"
#include "match/report.h"
#include "match/team/match_team.h"
#include "match/team/passive_play.h"
#include "match/team/statistics.h"
#include "match/touches/passes.h"
#include "match/touches/touch_fit.h"
#include "math/geometry2d.h"
#include "modules/goal_tables.h"

using enum XGoalStatusEnum;
using GoalStateData::Pass;
using Manner = PassActionDataModule::Manner;

static XNumber skill(const Player& player, PropertyType type) {
    return PropertyPercentage1::calValue(player.property->GetPropertyValue(type), 1);
}

// ---- what all ground passes ask ----

static XNumber backAngle(const Player& player) {
    const auto& config = PassBallConfig::Singleton().passSafePosition;
    return player.isInShoveEvent() ? config.backAngleShove : config.backAngle;
}

bool PassKick::IsConditionForwardKick(const Player& player, XVector2 dir_action, XVector2 passPosition,
                                      XVector2 ballPos) {
    return XVector2::Angle(dir_action, passPosition - ballPos) < backAngle(player);
}

bool PassKick::IsPlaceGoal(const Player& player) {
    using enum XGoalHeadTypeEnum;
    const XGoalHeadTypeEnum goal = player.Goal();
    return goal == Top_GoalKick || goal == Top_CornerKick || goal == Top_FreeKick || goal == Top_PenaltyKick;
}

PassKick::Fault PassKick::IsFault(const Player& player, bool isForwardKick) {
    const XNumber least = PassBallConfig::Singleton().failure_rate;
    const bool succeeds = XRandom::Success((least + (1 - least) * skill(player, PropertyType::passshort)) * 100);
    const Area3DDataConfigItem* const touch = player.getCurA3dCfg();
    const bool isBodyDown = !isForwardKick || (touch && touch->suit == 2);
    return {isBodyDown && !succeeds && !player.IsManualControll(), isBodyDown};
}

XVector2 PassKick::PassPositionCorrect(const FootballConfig::PassKickRotateData& conf, const Player& player,
                                       XVector2 passPosition, XVector2 ballPos, bool isForwardKick) {
    const XVector2 way = passPosition - ballPos;
    const XNumber beyond = std::max(XNumber(0), way.magnitude() - 15),
                  limit = conf.rotateAngle + beyond * conf.rotateAngle1;
    const XNumber share = std::max(conf.rotateAngle_min, 1 - skill(player, PropertyType::passshort));
    const XNumber angle = share * limit * (player.IsManualControll() ? XNumber::half : isForwardKick ? 1 : conf.rotateAngle_backrate);
    return ballPos + way.rotate(XRandom::Range(-angle, angle));
}

XVector2 PassKick::PassPositionCorrect(Football& ball, XVector2 passPosition, XNumber startSpeed, XNumber arriveSpeed) {
    const XNumber wanted = std::min(startSpeed, arriveSpeed),
                  spread = PassBallConfig::Singleton().fluctuatingSpeedTarget;
    const XVector2 fast = ball.GetBallPositionBySpeed(std::min(startSpeed, wanted + spread), true).xz();
    const XVector2 slow = ball.GetBallPositionBySpeed(std::max(XNumber(0), wanted - spread), true).xz();
    const XVector2 way = passPosition - ball.position2D();
    if (XVector2::Dot(way, passPosition - fast) < 0) return fast;
    if (XVector2::Dot(way, passPosition - slow) > 0) return slow;
    return ball.GetVerticalPos(passPosition, true);
}

XVector3 PassKick::headedVelocity(XVector3 from, XVector2 to, bool isLong) {
    using Lob = PassBallConfig::KickBallSpeedCalculateParams;
    const Lob& config = PassBallConfig::Singleton().kickBallSpeedCalculateParams;
    const XVector2 way = to - from.xz();
    const Lob::Result kick =
        Lob::calculate(way.magnitude(), from.y, isLong ? config.passHighHeadParam : config.passHeadParam);
    return way.normalized().x0z() * kick.v1 + XVector3(0, kick.v2, 0);
}

bool PassKick::CanBreakInAction2(const Player& player, const Area3DDataConfigItem* touch) {
    if (!touch ||
        (!player.isInActionGoal(XGoalTypeEnum::PassKick) && !player.isInActionGoal(XGoalTypeEnum::PassThrough)))
        return false;
    const XNumber time = player.animation.time;
    return time > touch->preJudgeTimeOut && time > touch->interruptTime &&
           XVector2::Distance(player.Position2D, player.ball->mBasePositionWithoutDelayTime) <=
               PassBallConfig::Singleton().passersToNear;
}

namespace {

/// Where and how the receiver wants it. DRAWS, and WRITES how safe it is.
struct Served { XVector2 place; bool slowDown = false, aggravateRotate = false, smartFlip = false; };
Served serve(Player& kicker, Player* receiver, XVector2 otherwise, const JudgePositionToPassTo::Wish& wish) {
    if (!receiver) return {otherwise};
    const JudgePositionToPassTo& judge = getJudgePositionToPassTo(*receiver, kicker, wish);
    kicker.executionCom.safeResult = judge.safeResult;
    return {judge.passPosition, judge.slowDown, judge.aggravateRotate, judge.smartFlip};
}

/// Lofted and headed passes go astray along their way, too. Those of a user's man half as far, and not off the pitch.
XVector2 scatterLofted(const Player& player, XVector2 passPosition, XVector2 ballPos, XVector2 actionForward) {
    const bool isForward = PassKick::IsConditionForwardKick(player, actionForward, passPosition, ballPos);
    const XVector2 way = passPosition - ballPos, ahead = way.normalized(), aside = ahead.rotate(90);
    const XNumber length = way.magnitude(), quality = skill(player, PropertyType::passlong),
                  base = 0.085_x * length + 2;
    const XNumber along = (base - 2 * quality) * (isForward ? 1 : 1.5_x - XNumber::half * quality);
    const XNumber across = std::max(XNumber::half, base * (1 - quality)) + (isForward ? 0 : 2 - quality);
    XNumber farther = XRandom::Range(-along, along);
    if (!isForward) farther = std::min(farther, 0.1_x * length);
    const XVector2 astray = ahead * farther + aside * XRandom::Range(-across, across);
    constexpr int edge = 3;                            // metres
    return isSteeredInPlay(player) ? player.match->groundData->LimitInside(passPosition + astray / 2, edge) : passPosition + astray;
}

// ---- the life of a pass ----

struct PassGoal : XBaseKickGoal {
    PassActionResult found;                            ///< in this frame, for the touch that may begin in it

    void onLeave() override { mOwner->team->ClearPrepareStopBallPlayer(); }
    void onLeave_Child() override { ball->stopFake(); }
    XGoalStatusEnum onCheckGoalStatus() override {
        if (CanNotResponse(*mOwner) || couldNotTouchBall(*mOwner) || isOnItsWay()) return eAccomplished;
        found = look(mOwner->executionCom);
        return found.quickPass || (found.canPass && isDue()) ? eUnaccomplished : eAccomplished;
    }

    /// With the foot that is at the ball already, whatever that was to do. It can send it anywhere.
    void playOn(XNumber kickTime) {
        meetBallNow();
        choose();
        data().animConfig = nullptr;
        data().res = mOwner->LastArea3DRes;
        useAbilities();
        OnKick(kickTime);
    }

  protected:
    virtual PassActionResult look(const Execution& wanted) = 0;
    /// His foot may begin to swing. With an opponent at the ball he does not wait until the button is up.
    bool isDue() const { return execution().passNeedNow || isRushed(*mOwner); }
    /// A user's pass still rolls beside him, who runs the same way: another touch would only spoil it.
    bool isOnItsWay() const {
        const InputCmd* const command = mOwner->pInputInfo.pCurentCommand;
        return isSteeredInPlay(*mOwner) && command && command->isDoing() && ball->pLastKickPlayer() == mOwner && ball->lastKickIsPass();
    }

    Pass& data() const { return *top->GetData<Pass>(); }
    Execution& execution() const { return mOwner->executionCom; }
    GameMatch& match() const { return *mOwner->match; }
    XVector2 ballPlace() const { return ball->position2D(); }
    bool isForwardKick() const {
        return PassKick::IsConditionForwardKick(*mOwner, data().actionForward, data().passPosition, ballPlace());
    }
    /// For whom it is shows only when his foot is at the ball: the button was down as that began to swing, or has been pressed again since.
    bool isOpen() const { return data().isCharging || asksAnew(*mOwner, pType); }
    /// The user still means somebody where his foot has begun to swing.
    bool isSameWay() const {
        constexpr int most = 30;                       // degrees
        return XVector2::Angle(execution().passPosition - ballPlace(), data().passPosition - ballPlace()) <= most;
    }
    /// A user may mean another man than the one for whom his foot began to swing.
    void chooseAtBall() const {
        if (!isSameWay()) data().animDir = execution().passPosition - ballPlace();      // too late for another swing: he turns his foot
        data().passTarget = execution().passTarget;
        data().passPosition = execution().passPosition;
    }
    /// Until the foot is at the ball he means his team-mate, not a point.
    XVector2 aim() const { return data().passTarget ? data().passTarget->Position2D : data().passPosition; }

    /// For whom it is, as his foot sets off.
    virtual void choose() const {
        Pass& pass = data();
        pass.passTarget = execution().passTarget;
        pass.passPosition = execution().passPosition;
        pass.actionForward = mOwner->Forward2D;
        pass.isCharging = kicksAtOnce(*mOwner) && mOwner->pInputInfo.isPressing();
    }
    void begin() { begin(touchParam(found.config)); }
    void begin(SimpleKickParam touch) {
        Pass& pass = data();
        pass.animConfig = found.config;
        pass.res = found.res;
        pass.angleParam = found.angleParam;
        pass.animDir = found.animDir;
        pass.animForward = found.animForward;
        choose();
        excuteArea3dRes(*mOwner, pass.res);
        mOwner->setParameter(Player::pAngle, pass.angleParam);
        mOwner->stateMachine->enterState(PlayerStateEnum::SimpleKick, std::move(touch));
    }
    void tellReceiver() { mOwner->team->SetPrepareStopBallPlayer(data().passTarget, data().passPosition); }
    template <class Velocity> void feign(Velocity velocity) {
        const XNumber time = data().animConfig->preJudgeTime;
        const XVector3 from = ball->GetPredictPos(time);
        ball->fakeKick(*mOwner, from, velocity(from), time);
    }
    void markOneTwo() { if (mOwner->pInputInfo.pSpeedUp) mOwner->pInputInfo.kickCountTwoTeaseOne = ball->kickedCount; }
    void startOneTwo() {
        if (mOwner->pInputInfo.kickCountTwoTeaseOne == ball->kickedCount) mOwner->team->twoTeaseOneId = mOwner->ID;
    }
    /// What the movement can give to the ball. `event`: counted when that is less than he wants.
    void limit(XVector3& velocity, std::optional<PlayerEventType> event = {}) const {
        const XNumber distance = XVector2::Distance(ballPlace(), data().passPosition);
        if (Pass::LimitKickBallVelocityDir(data().animDir, data().animConfig, velocity, distance) && event)
            AddDataCount(*mOwner, *event);
    }
    /// For the match's report: his pose, which may spoil the pass, before it does.
    void reportPose(bool maySlip) const {
        const XNumber angle = XVector2::Angle(data().actionForward, data().passPosition - ballPlace());
        BattleRecord::MatchDetailsPassFaultRelative pose{.angle = angle.raw, .judgeAngle = backAngle(*mOwner).raw};
        if (maySlip) {
            pose.hipy = mOwner->hipsHeight().raw;
            pose.distance = XVector2::Distance(mOwner->Position2D, ballPlace()).raw;
            pose.bally = ball->position.y.raw;
        }
        match().report->SaveBRPassFaultRelative(*mOwner, pose);
    }
    /// And the pass, until it is clear what becomes of it.
    void reportPass(int type, XVector3 velocity) const {
        const Area3DDataConfigItem* const touch = data().res.conf;
        match().report->tmpBRPassBallData = {.uid = mOwner->info->config.ID,
                                             .type = type,
                                             .distance = XVector2::Distance(ballPlace(), data().passPosition).raw,
                                             .velocity = velocity,
                                             .area3d_id = touch ? touch->id : 0,
                                             .isBackPass = !isForwardKick()};
    }
    void finish(NarratorEvent event, int sound) {
        match().RequestDropBallControllAuthority();
        match().playSound3D(sound, ball->position);
        match().narrator->Focus(event, mOwner, data().passTarget);
    }
    int groundSound() const { return data().passForce > 50 ? 4 : 12; }
    /// The ball is on its way along the ground.
    void reach(const Pass& pass) {
        ball->SetTargetPoint(pass.passPosition.x0z());
        SetRecivePassPlayer(pass.passTarget);
        if (pass.passTarget) ball->SetReceiverID(pass.passTarget->ID);
        match().RequestDropBallControllAuthority();
        match().playSound3D(groundSound(), ball->position);
    }
    void end(bool forgetTarget) {
        mOwner->team->ClearPrepareStopBallPlayer();
        if (forgetTarget) data().passTarget = nullptr;
    }
};

// ---- along the ground ----

/// While his foot swings, the user may want another receiver, or another pass right after this one.
struct GroundPass : PassGoal {
    bool onCouldExcute_AnyOne(int hash) override {
        if (mOwner->isInActionGoal(pType)) return false;
        return PassKick::CanBreakInAction2(*mOwner, data().animConfig) || XBaseGoal::onCouldExcute_AnyOne(hash);
    }
    bool onCurrentGoalMustBreak(XGoalTypeEnum expectGoal) override {
        if (isOpen() && isAskedKick(*mOwner, expectGoal)) return expectGoal == pType ? isForAnother() : hasSlid();
        if (expectGoal != pType || !mayChangeTarget()) return false;
        mOwner->team->PassTargetChangeTime = match().realTimePassed;
        return true;
    }

  private:
    /// The same man may get it elsewhere by now: he turns his foot, and does not begin another swing for that.
    bool isForAnother() const { return execution().passTarget != data().passTarget && !isSameWay(); }
    /// From the button of this pass to another kick: one that is pressed anew is for the receiver.
    bool hasSlid() const {
        const InputCmd* const asked = mOwner->pInputInfo.pCurentCommand;
        return asked && asked->inherited;
    }
    bool mayChangeTarget() const {
        const PassBallConfig& config = PassBallConfig::Singleton();
        const auto& times = config.passChangeTimeParameters;
        const Area3DDataConfigItem* const touch = mOwner->getCurA3dCfg();
        if (!touch || match().realTimePassed - mOwner->team->PassTargetChangeTime <= times.timeChanged) return false;
        const XNumber time = mOwner->CurMotionTime();
        if (time < times.timeBefore || touch->preJudgeTime - time < times.timeRemain) return false;
        const Pass& pass = data();
        const bool isOther = pass.passTarget != execution().passTarget,
                   isChanged = mOwner->HasInputDirection() && isOther;
        // With the switch on he starts anew when this movement can't give the new pass, else when it can.
        const bool startsAnew = TempSwitchConfig::Singleton().tempSwitchPassBreak;
        const XVector2 place = startsAnew ? execution().passPosition : pass.passPosition;
        const bool isFar =
            XVector2::Distance(pass.passPosition, execution().passPosition) > config.canBreakInActionPointCheckDistance;
        if (!isChanged && (startsAnew ? !isFar : isOther)) return false;
        const Manner manner{.isPassFast = pType == XGoalTypeEnum::PassFast};
        XVector3 velocity = PassActionDataModule::Instance().GetPassVelocity(*mOwner, ball->position, place, manner);
        const bool isLimited = Pass::LimitKickBallVelocityDir(pass.animDir, pass.animConfig, velocity,
                                                              XVector2::Distance(ballPlace(), place));
        return isLimited == startsAnew;
    }
};

struct XGoal_PassKick : GroundPass {
    void onExcute() override;
    void OnKick(XNumber kickTime) override;

  protected:
    bool isFast() const { return pType == XGoalTypeEnum::PassFast; }
    /// A plain pass, as long as the foot is not at the ball.
    Manner mannerNow() {
        const Served served = serve(*mOwner, data().passTarget, {}, {data().actionForward, true, false, false, isFast()});
        return {isForwardKick(), false, served.slowDown, served.aggravateRotate, false, isFast()};
    }
    PassActionResult look(const Execution& wanted) override {
        const Manner manner = mannerNow();
        const PassActionDataModule& passes = PassActionDataModule::Instance();
        const XNumber speed = passes.GetPassVelocity(*mOwner, ball->position, wanted.passPosition, manner).magnitude();
        return passes.SelectAnimationByPosition(pType, *mOwner, wanted.passPosition, speed);
    }
};

void XGoal_PassKick::onExcute() {
    if (found.spmoveId == SpmoveLogicId::BackPass) mOwner->ExecuteSpmoveBuff(SpmoveLogicId::BackPass, true);
    markOneTwo();
    begin();
    tellReceiver();
    setKickDirectionByTargetPos(aim().x0z());
    feign([&](XVector3 from) {
        const Manner manner = mannerNow();
        return PassActionDataModule::Instance().GetPassVelocity(*mOwner, from, aim(), manner);
    });
    if (PassKick::IsPlaceGoal(*mOwner)) startCommand(InputStatus::Doing);
}

void XGoal_PassKick::OnKick(XNumber kickTime) {
    if (!PassKick::IsPlaceGoal(*mOwner)) startCommandAtBall(kickTime);
    if (!CheckCanKickBallAndLookAtBallIfCouldnot(kickTime)) return end(true);
    const PassActionDataModule& passes = PassActionDataModule::Instance();
    Pass& pass = data();
    if (isOpen() && execution().passTarget) chooseAtBall();
    const bool isForward = isForwardKick();
    startOneTwo();
    execution().passTarget = pass.passTarget;
    const auto& neverFail = PassBallConfig::Singleton().noFaultXGoalHeadTypes;
    const bool maySlip = !std::ranges::count(neverFail, pRefHeadType);
    reportPose(maySlip);
    const PassKick::Fault fault = maySlip ? PassKick::IsFault(*mOwner, isForward) : PassKick::Fault{};
    const Served served = serve(*mOwner, pass.passTarget, pass.passPosition,
                                {pass.actionForward, !fault.isFault, fault.isBodyDown, !isFast(), isFast()});
    pass.passPosition = PassKick::PassPositionCorrect(FootballConfig::Singleton().RotateDataPassKick, *mOwner,
                                                      served.place, ballPlace(), isForward);

    const Manner manner{isForward, fault.isFault, served.slowDown, served.aggravateRotate, served.smartFlip, isFast()};
    XVector3 velocity = passes.GetPassVelocity(*mOwner, ball->position, pass.passPosition, manner);
    limit(velocity, PlayerEventType::ActionLimitSpeed_PassKick);
    KickBall_Rool(*mOwner, kickTime, velocity, pass.passPosition, served.aggravateRotate);
    ball->time_stopball_slowdown = -1;
    ball->lastKickData.smartFlip = served.smartFlip;
    ball->lastKickData.aggravateRotate = served.aggravateRotate;
    ball->lastKickData.isPassFast = isFast();

    const XVector2 from = ball->lastKickData.lastKickPos.xz();
    using Curve = PassActionDataModule::Curve;
    XNumber arrives =
        fault.isFault
            ? passes.GetFailureArrivedSpeed(XVector2::Distance(pass.passPosition, from), *mOwner, isFast())
            : passes.GetPassArriveSpeed(*mOwner, from, pass.passPosition, served.aggravateRotate, isFast() ? Curve::fast : Curve::pass);
    if (!fault.isFault && served.slowDown) {
        const auto& slow = PassBallConfig::Singleton().passSafePosition;
        const XNumber less = slow.speedSlowDown.getValue(XVector2::Distance(pass.passPosition, ballPlace()));
        arrives = std::min(arrives, std::max(arrives - less, slow.speedReceiverMin));
    }
    pass.passPosition = PassKick::PassPositionCorrect(*ball, pass.passPosition, velocity.xz().magnitude(), arrives);
    const Area3DDataConfigItem* const touch = mOwner->getCurA3dCfg();
    ball->SetTargetPointAndRotate(pass.passPosition.x0z(), touch ? touch->radian_type : 0);
    SetRecivePassPlayer(pass.passTarget);
    if (pass.passTarget) ball->SetReceiverID(pass.passTarget->ID);
    if (mOwner->team->passiveGameChecker)
        mOwner->team->passiveGameChecker->PassKickCheck(*mOwner, pass.passTarget, pass.passPosition);
    const MatchStateEnum state = match().GameStateType();
    const bool isFree = state == MatchStateEnum::FreeKick_Direct || state == MatchStateEnum::FreeKick_InDirect;
    finish(isFree                                 ? NarratorEvent::FreeKickPass
           : state == MatchStateEnum::eCornerKick ? NarratorEvent::CornerKickPass
                                                  : NarratorEvent::PassKick,
           groundSound());
    reportPass(1, velocity);
    end(true);
}

/// Under pressure: the reflex that asked for it has chosen the touch already.
struct XGoal_StressPassBall final : XGoal_PassKick {
    XGoalStatusEnum onCheckGoalStatus() override {
        found = mOwner->motionEntity.stressPassResult;
        return found.canPass ? eUnaccomplished : eAccomplished;
    }
};

/// The first touch of a half, or after a goal: to a team-mate, wherever he stands by then.
struct XGoal_KickOff final : XGoal_PassKick {
    XGoalStatusEnum onCheckGoalStatus() override {
        const Player* const receiver = execution().passTarget;
        if (!receiver) return eAccomplished;
        found = PassActionDataModule::Instance().SelectKickoffAnimationByPlayer(*mOwner, *receiver);
        return found.config ? eUnaccomplished : eAccomplished;
    }
    void OnKick(XNumber kickTime) override {
        Pass& pass = data();
        if (!pass.passTarget) return end(true);
        pass.passPosition = pass.passTarget->position2D();
        XVector3 velocity = PassActionDataModule::Instance().GetPassVelocity(*mOwner, ball->position, pass.passPosition, {isForwardKick()});
        limit(velocity);
        kickBall(*mOwner, velocity, kickTime);
        ball->SetTargetPoint(pass.passPosition.x0z());
        SetRecivePassPlayer(pass.passTarget);
        ball->SetReceiverID(pass.passTarget->ID);
        finish(NarratorEvent::KickOff, groundSound());
        end(true);
    }
};

// ---- quick free kicks ----

/// He has the ball after a foul, and rolls it to where a team-mate takes the kick.
struct XGoal_FreeKick2Point final : PassGoal {
    XGoalStatusEnum onCheckGoalStatus() override {
        if (couldNotTouchBall(*mOwner)) return eAccomplished;
        found = look(execution());
        return found.canPass ? eUnaccomplished : eAccomplished;
    }
    void onExcute() override {
        SimpleKickParam touch = touchParam(found.config);
        touch.Hook_BallOut = [this](XNumber kickTime) { OnKick(kickTime); };   // no kick in which he could shine
        begin(std::move(touch));
        data().passTarget = match().getAssignedKickPlayer();
        data().passPosition = match().getAssignedKickPoint().xz();
        tellReceiver();
        startCommand(InputStatus::Doing);
    }
    void OnKick(XNumber kickTime) override {
        if (CheckCanKickBallAndLookAtBallIfCouldnot(kickTime)) {
            ++mOwner->team->statiticsData->freeKickCount;
            const Pass& pass = data();
            const XVector2 way = pass.passPosition - ballPlace();
            XVector3 velocity = way.normalized().x0z() * speedFor(pass.passPosition);
            limit(velocity);
            kickBall(*mOwner, velocity, kickTime);
            reach(pass);
        }
        end(true);
    }

  protected:
    /// It comes to rest there.
    XNumber speedFor(XVector2 place) const {
        return BallRollCalculator::GetBallRollSpeedByEndSpeed(XVector2::Distance(ballPlace(), place), 0);
    }
    PassActionResult look(const Execution& wanted) override {
        return PassActionDataModule::Instance().SelectAnimationByPosition(pType, *mOwner, wanted.passPosition,
                                                                          speedFor(wanted.passPosition));
    }
};

/// Passes from the spot before the others have sorted themselves out. At every other set piece it is the last resort: no
/// touch plays a ball at rest that way or that far, and play must go on.
struct XGoal_FreeQuicklyKick final : PassGoal {
    XGoalStatusEnum onCheckGoalStatus() override {
        const bool isWanted = isShot() ? execution().shootNeedNow : execution().passNeedNow;
        if (!isQuick() && (!isWanted || XVector2::Distance(mOwner->Position2D, ballPlace()) > 1)) return eAccomplished;
        data().passTarget = isShot() ? nullptr : execution().passTarget;
        data().passPosition = execution().passPosition;
        return eUnaccomplished;
    }
    void onExcute() override {
        data().actionForward = mOwner->Forward2D;
        const bool isLeft = mOwner->usedFoot == FeetStatus::Left;
        mOwner->motionEntity.kickBallCount = ball->kickedCount;
        mOwner->stateMachine->enterState(
            PlayerStateEnum::HoldingKickOff,
            HoldingKickOffParam{
                isLeft ? AnimationHashs::Placekick_Setout_Left : AnimationHashs::Placekick_Shotoff,
                isLeft ? SyncSetting::ms233 : SyncSetting::ms300, [this](XNumber kickTime) { OnKickCallback(kickTime); },
                [this] { return mOwner->motionEntity.kickBallCount; }});
        tellReceiver();
        startCommand(InputStatus::Doing);
    }
    void OnKick(XNumber) override {
        if (isQuick()) ++mOwner->team->statiticsData->freeKickCount;      // others are counted when they are chosen
        const XVector3 kick = velocity();
        ball->Kick(mOwner, kick);
        if (isShot()) countShot(kick);
        reach(data());
        end(true);
    }

  protected:
    PassActionResult look(const Execution&) override { return {}; }

  private:
    bool isQuick() const { return pRefHeadType == XGoalHeadTypeEnum::Top_FreeKick_PassQuickly; }
    bool isShot() const {
        return pRefHeadType == XGoalHeadTypeEnum::Top_FreeKick &&
               mOwner->motionEntity.freeKickType == FreeKickType::Shoot;
    }
    bool isHigh() const {
        const Motion& chosen = mOwner->motionEntity;
        return pRefHeadType == XGoalHeadTypeEnum::Top_CornerKick ? chosen.cornerKickType == CornerKickType::PassHigh
               : pRefHeadType == XGoalHeadTypeEnum::Top_FreeKick && chosen.freeKickType == FreeKickType::PassHigh;
    }
    void countShot(XVector3 kick) const {
        const GoalDoor& goal = *mOwner->oppTeam->OwnDoor;
        MatchStatiticsData& statistics = *mOwner->team->statiticsData;
        ++statistics.shootKickCount;
        statistics.shootHitCount += ball->IsShootInDoor(goal);
        statistics.longShootCount += !mOwner->oppTeam->IsInRegion(GroundDataConfig::RegionData::PenaltyArea, ballPlace());
        XNumber time;
        const XVector3 crossing = ball->GetBallPredictPosByBottomLine(goal.getCenter().x, time);
        const Execution& wanted = execution();
        reportShot(*mOwner, XGoalTypeEnum::ShootFreeKick, {.v = kick, .shootPoint = crossing.xz()},
                   {.kickEnergy = GetCorrectEnergy(*mOwner, ballPlace(), wanted.shootEnergy), .inputDir = wanted.shootDir},
                   wanted.shootEnergy);
    }
    /// DRAWS when the ball shall fly.
    XVector3 velocity() {
        const auto fly = [this](XGoalTypeEnum kick, XVector2 direction, XNumber charge) {
            const XNumber energy = GetCorrectEnergy(*mOwner, CheckBallPos(match(), ballPlace()), charge);
            return GetKickVelocity(*mOwner, kick, direction.normalized(), energy);
        };
        const Execution& wanted = execution();
        if (isShot()) return fly(XGoalTypeEnum::ShootFreeKick, wanted.shootDir, wanted.shootEnergy);
        if (isHigh())
            return fly(XGoalTypeEnum::PlaceHighKick, mOwner->motionEntity.needDirection.xz(), wanted.passEnergy / 100);
        return PassActionDataModule::Instance().GetPassVelocity(*mOwner, ball->position, data().passPosition,
                                                                {isForwardKick()});
    }
};

/// Into the room ahead of a runner.
struct XGoal_PassThrough final : GroundPass {
    void onExcute() override {
        markOneTwo();
        data().arriveSpeed = execution().passThroughArriveSpeed;
        begin();
        setKickDirectionByTargetPos(aim().x0z());
        feign([&](XVector3 from) {
            return PassActionDataModule::Instance().GetPassThroughVelocity(from, aim(),
                                                                           execution().passThroughArriveSpeed, false);
        });
    }
    void OnKick(XNumber kickTime) override;

  protected:
    void choose() const override {
        GroundPass::choose();
        ++mOwner->team->statiticsData->passThroughCount;
    }
    PassActionResult look(const Execution& wanted) override {
        const PassActionDataModule& passes = PassActionDataModule::Instance();
        const XVector3 velocity =
            passes.GetPassThroughVelocity(ball->position, wanted.passPosition, wanted.passThroughArriveSpeed, false);
        return passes.SelectAnimationByPosition(pType, *mOwner, wanted.passPosition, velocity.magnitude());
    }
};

void XGoal_PassThrough::OnKick(XNumber kickTime) {
    startCommandAtBall(kickTime);
    if (!CheckCanKickBallAndLookAtBallIfCouldnot(kickTime)) return end(true);
    if (isOpen() && execution().passTarget) chooseAtBall();
    const PassActionDataModule& passes = PassActionDataModule::Instance();
    Pass& pass = data();
    const bool isForward = isForwardKick();
    reportPose(true);
    startOneTwo();
    execution().passTarget = pass.passTarget;
    const bool rotates =
        isForward && (!pass.animConfig || pass.animConfig->suit != 2) &&
        FuncSwitchConfig::Singleton().UseNewPassThroughaggrAvateRotate &&
        checkAggravateRotate(PassBallConfig::Singleton().checkAggravateRotateByProperty, *mOwner->property);
    const ThroughBall through = PassThroughDecision::CalculateThroughPosition(*mOwner, pass.passTarget, rotates,
                                                                              {pass.animConfig, pass.animDir});
    mOwner->oppTeam->futureControllerInAttBuff = through.defencer;
    pass.arriveSpeed = through.arriveSpeed;
    pass.passPosition = PassKick::PassPositionCorrect(FootballConfig::Singleton().RotateDataPassThrough, *mOwner,
                                                      through.place, ballPlace(), isForward);
    // Hit too hard or too softly, a ball into the room ahead of a man is nobody's. A user's never is.
    const bool isUsers = mOwner->IsManualControll();
    const bool isFault = PassKick::IsFault(*mOwner, isForward).isFault;
    XVector3 velocity = isUsers ? passes.GetPassThroughVelocity(ball->position, pass.passPosition, pass.arriveSpeed, through.aggravateRotate)
                                : passes.GetPassThroughVelocity(*mOwner, ball->position, pass.passPosition, pass.arriveSpeed,
                                                                {isForward, isFault, false, through.aggravateRotate});
    limit(velocity, PlayerEventType::ActionLimitSpeed_PassThrough);
    KickBall_Rool(*mOwner, kickTime, velocity, pass.passPosition, through.aggravateRotate);
    ball->time_stopball_slowdown = -1;
    ball->lastKickData.aggravateRotate = through.aggravateRotate;
    const XNumber arrives =
        isFault ? passes.GetFailureArrivedSpeed(XVector2::Distance(ballPlace(), pass.passPosition), *mOwner, false)
                : pass.arriveSpeed;
    pass.passPosition = PassKick::PassPositionCorrect(*ball, pass.passPosition, velocity.xz().magnitude(), arrives);
    (pass.passTarget ? pass.passTarget : mOwner)->motionEntity.hasArrivePassThroughPoint = false;
    const Area3DDataConfigItem* const touch = mOwner->getCurA3dCfg();
    ball->SetReceiverID(pass.passTarget ? pass.passTarget->ID : 0)
        .SetTargetPointAndRotate(pass.passPosition.x0z(), touch ? touch->radian_type : 0);
    SetRecivePassPlayer(pass.passTarget);
    finish(NarratorEvent::PassThrough, groundSound());
    reportPass(3, velocity);
    end(true);
}

// ---- through the air ----

struct Lofted { XVector3 velocity; XNumber ax; };
Lofted loft(XNumber height, XVector2 from, XVector2 to, BiographyPointType end, int card) {
    const auto speed =
        PassActionDataModule::Instance().GetPassThroughHighSpeedData(XVector2::Distance(from, to), height, end, card);
    return {PassActionDataModule::velocity(speed, from.x0z(), to), speed.ax};
}

struct LoftedPass : PassGoal {
  protected:
    /// The charge has grown since, too.
    void chooseAtBall(XNumber charge) const {
        if (!isOpen()) return;
        PassGoal::chooseAtBall();
        data().passForce = charge;
    }
    PassActionResult search(const Execution& wanted, BiographyPointType end, int card) {
        const XNumber speed = loft(ball->position.y, ballPlace(), wanted.passPosition, end, card).velocity.magnitude();
        return PassHighActionDataModule::Instance().SelectAnimationByPosition(pType, *mOwner, wanted.passPosition,
                                                                              speed, end, data().needInstepKick);
    }
    void feignLofted(BiographyPointType end, int card) {
        feign([&](XVector3) { return loft(ball->position.y, ballPlace(), aim(), end, card).velocity; });
    }
    /// Gives the velocity that the ball has got.
    XVector3 kickLofted(XNumber kickTime, BiographyPointType end, int card,
                        const FootballConfig::PassThroughHighAccelerate& slowing) {
        Lofted kick = loft(ball->position.y, ballPlace(), data().passPosition, end, card);
        limit(kick.velocity, pType == XGoalTypeEnum::PassHighKick ? PlayerEventType::ActionLimitSpeed_PassHighKick
                                                                  : PlayerEventType::ActionLimitSpeed_PassThroughHigh);
        KickResult result = GetPassThroughHighResult(*mOwner, kick.velocity, ball->position.y, slowing, kick.ax);
        kickBall(*mOwner, result.v, kickTime, {.result = &result});
        return result.v;
    }
};

struct XGoal_PassHighKick final : LoftedPass {
    /// The special moves for such passes that he owns: 1 for both, else its number, 0 for none.
    int card = 0;
    FIELDS(XGoal_PassHighKick, card)

    void onEnter() override {
        const bool cross = mOwner->property->CheckSpmove(SpmoveLogicId::PassCrossAccurate);
        const bool low = mOwner->property->CheckSpmove(SpmoveLogicId::PassLowEquation);
        card = cross && low ? 1
               : cross      ? int(SpmoveLogicId::PassCrossAccurate)
               : low        ? int(SpmoveLogicId::PassLowEquation)
                            : 0;
    }
    void onExcute() override {
        begin();
        tellReceiver();
        setKickDirectionByTargetPos(aim().x0z());
        feignLofted(data().biographyPointType, card);
        if (PassKick::IsPlaceGoal(*mOwner)) startCommand(InputStatus::Doing);
    }
    void OnKick(XNumber kickTime) override;

  protected:
    void choose() const override {
        LoftedPass::choose();
        Pass& pass = data();
        pass.biographyPointType = execution().biographyPointType;
        pass.passForce = execution().passEnergy;
        pass.distance = XVector2::Distance(ballPlace(), pass.passPosition);
    }
    PassActionResult look(const Execution& wanted) override { return search(wanted, wanted.biographyPointType, card); }
};

void XGoal_PassHighKick::OnKick(XNumber kickTime) {
    using enum SpmoveLogicId;
    Pass& pass = data();
    const bool isDecided = pass.biographyPointType != BiographyPointType::None;
    const SpmoveLogicId move = isDecided ? PassCrossAccurate : PassLowEquation;
    if (card == 1 || card == int(move)) mOwner->ExecuteSpmoveBuff(move, true);
    if (!PassKick::IsPlaceGoal(*mOwner)) startCommandAtBall(kickTime);
    if (!CheckCanKickBallAndLookAtBallIfCouldnot(kickTime)) return end(false);
    chooseAtBall(execution().passEnergy);

    const bool isFixed = mOwner->Goal() == XGoalHeadTypeEnum::Top_GoalKick;
    if (isDecided && !isFixed) {
        const bool isAimed = mOwner->IsManualControll() && pass.passTarget != mOwner;
        const Cross cross = chooseCross(*mOwner, pass.passForce, isAimed ? pass.passTarget : nullptr);
        pass.passTarget = cross.receiver;
        pass.passPosition = isAimed ? scatterLofted(*mOwner, cross.place, ballPlace(), pass.actionForward) : cross.place;
        ball->lastKickParam.BiographyPassProperty = mOwner->property->GetPropertyValue(PropertyType::passcross);
    } else if (!isFixed && pass.passTarget && match().CanGetPassBallTarget()) {
        execution().passTarget = pass.passTarget;
        const XVector2 place = isSteeredInPlay(*mOwner) ? PassThroughHighDecision::onHisRun(*mOwner, *pass.passTarget)
                                                        : GetPassHighPositionTo(*pass.passTarget);
        pass.passPosition = scatterLofted(*mOwner, place, ballPlace(), pass.actionForward);
    }
    const FootballConfig& config = FootballConfig::Singleton();
    const XVector3 velocity =
        kickLofted(kickTime, pass.biographyPointType, card,
                   !isDecided                                                ? config.passThroughHighAccelerate
                   : mOwner->property->CheckSpmoveNoRatio(PassCrossAccurate) ? config.passMiddleCardAccelerate
                                                                             : config.passMiddleAccelerate);
    ball->lastKickParam.biographyPointType = pass.biographyPointType;
    Player* const receiver =
        pass.passTarget ? pass.passTarget : mOwner->team->GetNearest(execution().passPosition.x0z(), mOwner);
    SetRecivePassPlayer(receiver);
    if (receiver) ball->SetReceiverID(receiver->ID);
    ball->SetTargetPoint(pass.passPosition.x0z());
    finish(isDecided ? NarratorEvent::PassCenter : NarratorEvent::PassHigh,
           PassHighActionDataModule::Distance2InputEnergy(pass.distance) > 50 ? 3 : 11);
    reportPass(isDecided ? 7 : 2, velocity);
    end(false);
}

struct XGoal_PassThroughHigh final : LoftedPass {
    void onExcute() override {
        begin();
        setKickDirectionByTargetPos(data().passPosition.x0z());
        feignLofted(BiographyPointType::None, 0);
    }
    void OnKick(XNumber kickTime) override {
        startCommandAtBall(kickTime);
        if (!CheckCanKickBallAndLookAtBallIfCouldnot(kickTime)) return end(true);
        chooseAtBall(mOwner->pInputInfo.pEnergy());
        Pass& pass = data();
        Player* const target = execution().passTarget = pass.passTarget;
        const XVector2 place =
            target ? PassThroughHighDecision::CalculateThroughPosition(*mOwner, target, pass.passForce, false)
                   : pass.passPosition;
        pass.passPosition = scatterLofted(*mOwner, place, ballPlace(), pass.actionForward);
        const XVector3 velocity = kickLofted(kickTime, BiographyPointType::None, 0,
                                             FootballConfig::Singleton().passThroughHighAccelerate);
        (target ? target : mOwner)->motionEntity.hasArrivePassThroughPoint = false;
        const PredictEquation* const flight = ball->GetPredictEquation(0);
        const XNumber time = flight ? flight->duration : 0;
        SetRecivePassPlayer(target);
        ball->SetTime2ReachTargetPoint(time).SetReceiverID(target ? target->ID : 0);
        ball->SetTargetPoint(target ? pass.passPosition.x0z() : ball->GetPredictPos(time).ignoreY());
        finish(NarratorEvent::PassThroughHigh, pass.passForce > 50 ? 3 : 11);
        reportPass(4, velocity);
        end(true);
    }

  protected:
    void choose() const override {
        LoftedPass::choose();
        data().passForce = mOwner->pInputInfo.pEnergy();
        ++mOwner->team->statiticsData->passThroughCount;
    }
    PassActionResult look(const Execution& wanted) override { return search(wanted, BiographyPointType::None, 0); }
};

// ---- with the head ----

struct XGoal_PassHead final : PassGoal {
    /// His user has not asked for it, but since then for a shot.
    bool onCurrentGoalMustBreak(XGoalTypeEnum next) override {
        return !data().isCharging && isAskedKick(*mOwner, next) && InCollection(next, ChildGoalType::IsShoot);
    }
    void onExcute() override {
        begin();
        tellReceiver();
        if (!mOwner->IsManualControll()) startCommand(InputStatus::Doing);
        setKickDirectionByTargetPos(data().passPosition.x0z());
        feign([&](XVector3 from) { return velocityTo(from, aim()); });
    }
    void OnKick(XNumber kickTime) override {
        if (!data().isCharging && shootsInstead(kickTime)) return end(!isLong());
        if (mOwner->IsManualControll()) startCommandAtBall(kickTime);      // he may have asked again while he jumped
        if (!CheckCanKickBallAndLookAtBallIfCouldnot(kickTime)) return end(!isLong());
        if (isOpen() && execution().passTarget) chooseAtBall();
        Pass& pass = data();
        if (pass.passTarget)
            pass.passPosition =
                isLong() ? GetPassHighPositionTo(*pass.passTarget) : serve(*mOwner, pass.passTarget, {}, {pass.actionForward}).place;
        pass.passPosition = scatterLofted(*mOwner, pass.passPosition, ballPlace(), pass.actionForward);
        XVector3 velocity = velocityTo(ball->position, pass.passPosition);
        limit(velocity, isLong() ? PlayerEventType::ActionLimitSpeed_PassHighHead
                                 : PlayerEventType::ActionLimitSpeed_PassHead);
        kickBall(*mOwner, velocity, kickTime);
        SetRecivePassPlayer(pass.passTarget);
        if (!isLong() || mOwner->IsManualControll()) {             // his mate is to know, too, that it is for him
            ball->SetTargetPoint(pass.passPosition.x0z());
            if (pass.passTarget) ball->SetReceiverID(pass.passTarget->ID);
        }
        finish(isLong() ? NarratorEvent::PassHighHead : NarratorEvent::PassHead,
               isLong() ? pass.passForce > 50 ? 3 : 11 : groundSound());
        reportPass(isLong() ? 6 : 5, velocity);
        end(!isLong());
    }

  protected:
    void choose() const override {
        PassGoal::choose();
        Pass& pass = data();
        pass.isCharging = kicksAtOnce(*mOwner);
        if (!isLong()) return;
        pass.distance = XVector2::Distance(ballPlace(), pass.passPosition);
        pass.passForce = PassHighActionDataModule::Distance2InputEnergy(pass.distance);
    }
    bool isLong() const { return pType == XGoalTypeEnum::PassHighHead; }
    XVector3 velocityTo(XVector3 from, XVector2 to) const { return PassKick::headedVelocity(from, to, isLong()); }
    PassActionResult look(const Execution& wanted) override {
        const XNumber speed = velocityTo(ball->position, wanted.passPosition).magnitude();
        return isLong()
                   ? PassHighHeadActionDataModule::Instance().SelectAnimationByPosition(
                         pType, *mOwner, wanted.passPosition, wanted.biographyPointType, speed)
                   : PassHeadActionDataModule::Instance().SelectAnimation(pType, *mOwner, wanted.passPosition, speed);
    }
};

// ---- before the touch ----

/// Somebody has to get it.
struct XGoal_PassTarget final : XBaseActionGoal {
    XGoalStatusEnum onCheckGoalStatus() override {
        Player*& target = mOwner->executionCom.passTarget;
        if (!target) target = mOwner->team->GetNearest(mOwner->Position3D, mOwner);
        return eAccomplished;
    }
};

constexpr GoalKind kinds[] = {
    {XGoalTypeEnum::PassKick, goalClass<XGoal_PassKick>},
    {XGoalTypeEnum::PassFast, goalClass<XGoal_PassKick>},
    {XGoalTypeEnum::StressPassBall, goalClass<XGoal_StressPassBall>},
    {XGoalTypeEnum::KickOff, goalClass<XGoal_KickOff>},
    {XGoalTypeEnum::FreeKick2Point, goalClass<XGoal_FreeKick2Point>},
    {XGoalTypeEnum::FreeQuicklyKick, goalClass<XGoal_FreeQuicklyKick>},
    {XGoalTypeEnum::PassThrough, goalClass<XGoal_PassThrough>},
    {XGoalTypeEnum::PassHighKick, goalClass<XGoal_PassHighKick>},
    {XGoalTypeEnum::PassThroughHigh, goalClass<XGoal_PassThroughHigh>},
    {XGoalTypeEnum::PassHead, goalClass<XGoal_PassHead>},
    {XGoalTypeEnum::PassHighHead, goalClass<XGoal_PassHead>},
    {XGoalTypeEnum::PassKickRunToPoint, goalClass<RunToKick<RunToPointType::PassKick>>},
    {XGoalTypeEnum::PassHighKickRunToPoint, goalClass<RunToKick<RunToPointType::PassHighKick>>},
    {XGoalTypeEnum::PassKickAdjustAngle, goalClass<XGoal_PassKickAdjustAngle>},
    {XGoalTypeEnum::PassHighKickAdjustAngle, goalClass<XGoal_PassKickAdjustAngle>},
    {XGoalTypeEnum::PassTarget, goalClass<XGoal_PassTarget>},
};

}  // namespace

/// The first pass in its tree, or the header, which his chest can play as well. Null where that is one touch and nothing else, as for a quick free
/// kick: no other foot can play it.
static PassGoal* passFrom(const TopGoal& asked, bool isHeader) {
    const auto* const tree = dynamic_cast<const XBaseConditionGoal*>(asked.goal.get());
    if (!tree) return nullptr;
    const auto& parts = tree->mChilds;
    const auto part = std::ranges::find_if(parts, [&](const auto& one) {
        const bool isHeaded = one->pType == XGoalTypeEnum::PassHead || one->pType == XGoalTypeEnum::PassHighHead;
        return isHeader ? isHeaded : InCollection(one->pType, ChildGoalType::IsPassOrThrough);
    });
    return part == parts.end() ? nullptr : static_cast<PassGoal*>(part->get());
}

/// With his head he sends it to any mate. Off his chest it springs to one before him who is not far, and any other pass he takes down first.
static bool reachesInAir(const Player& man, XNumber kickTime) {
    constexpr int far = 10, aside = 90;                // metres, degrees
    const Player* const mate = man.executionCom.passTarget;
    if (man.ball->GetPredictPos(kickTime).y > body::chest) return mate;
    const XVector2 way = mate ? mate->position2D() - man.position2D() : XVector2();
    return mate && way.magnitude() <= far && XVector2::Angle(man.Forward2D, way) <= aside;
}

/// The pass that his user asks for, by head or chest, or else by foot. Null: he can play none now.
static PassGoal* passAskedOf(const Player& man, XNumber kickTime, bool isHeader) {
    const XGoalHeadTypeEnum asked = man.executionCom.inputGoalType;
    if (!kicksAtOnce(man) || isTackled(man) || !InCollection(asked, HeadGoalType::AllPass)) return nullptr;
    if (isHeader && !reachesInAir(man, kickTime)) return nullptr;
    return passFrom(*man.pXGoalManager->GetHeadGoal(asked), isHeader);
}

static bool playsNow(Player& man, PassGoal* pass, XNumber kickTime) {
    if (!pass || (!man.executionCom.passNeedNow && !IsCanAutoKickBall(man, pass->pType))) return false;
    man.pXGoalManager->goOnAs(*pass);
    pass->playOn(kickTime);
    return true;
}

bool passesNow(Player& man, XNumber kickTime, bool isHeader) { return playsNow(man, passAskedOf(man, kickTime, isHeader), kickTime); }

bool XBaseKickGoal::passesInstead(XNumber kickTime) {
    const Area3DDataConfigItem& touch = *mOwner->getCurA3dCfg();
    PassGoal* const pass = passAskedOf(*mOwner, kickTime, touch.anim_type == TouchType::ChestStop);
    if (!pass || pass->pType == pType) return false;
    const bool hasThoughtBetter = touch.isKick() && asksAnew(*mOwner, pType);
    if (!touch.isStop() && !touch.isDribble() && !hasThoughtBetter) return false;
    // The charge of a high ball says for whom it is. One that he can take down first waits for that.
    const bool isHigh = pass->pType == XGoalTypeEnum::PassHighKick || pass->pType == XGoalTypeEnum::PassThroughHigh;
    if (isHigh && !hasThoughtBetter && mOwner->pInputInfo.isPressing() && !mOwner->executionCom.passNeedNow && !isRushed(*mOwner)) return false;
    // The stick still points where he runs: that thumb may be a little later than the one on the button. A foot that kicks anyway does not wait.
    constexpr int same = 12;                           // degrees
    const PlayerInput& input = mOwner->pInputInfo;
    if (!hasThoughtBetter && input.isPressing() && input.pCurentCommand->age() <= SyncSetting::ms100 &&
        mOwner->getIntputChangedAngle() <= same) return false;
    // If it has rolled on his foot swings anew at once, as after any touch that misses.
    return CheckCanKickBall(kickTime) && playsNow(*mOwner, pass, kickTime);
}

// ---- turning before it ----

XGoalStatusEnum XGoal_PassKickAdjustAngle::onCheckGoalStatus() {
    Player& man = *mOwner;
    const AdjustData& turn = man.motionEntity.adjustData;
    if (man.team->GetControllPlayer() != &man || ball->controlledPlayer() == &man || man.SpeedValue > 3 ||
        ball->IsHighBallNow ||
        (!turn.canAdjust && XVector2::Distance(man.Position2D, man.motionEntity.pMoveTargetPoint.xz()) > XNumber::half))
        return eAccomplished;
    const XVector2 nearest = Math2D::PointToLineVertical(man.Position2D, ball->position2D(), ball->curVelDirectionH);
    if (XVector2::Distance(nearest, man.Position2D) > 0.6_x) return eAccomplished;
    // One that rolls away does not come to him: he has to fetch it.
    if (XVector2::Dot(nearest - ball->position2D(), ball->curVelocity.xz()) < 0) return eAccomplished;
    // Who is asked for a kick goes to meet one that would take more than half a second.
    if (kicksAtOnce(man) && 2 * XVector2::Distance(nearest, ball->position2D()) >= ball->curVelocity.xz().magnitude()) return eAccomplished;
    if (man.isInActionGoal(pType) && man.stateMachine->pInterruptType != ActionInterruptType::Must)
        return eUnaccomplished;
    CommonAdjustAngle::GetAdjustData(man, nearest);
    return turn.canAdjust ? eUnaccomplished : eAccomplished;
}

bool XGoal_PassKickAdjustAngle::onCouldExcute_AnyOne(int hash) {
    const bool turns = mOwner->stateMachine->playerState->pStateId() == PlayerStateEnum::AdjustPositionAndForwardCommon;
    return !(IsInCurrentGoal() && turns) && XBaseActionGoal::onCouldExcute_AnyOne(hash);
}

void XGoal_PassKickAdjustAngle::onExcute() {
    const AdjustData& turn = mOwner->motionEntity.adjustData;
    mOwner->setParameter(Player::pPlayerForwardToBallAngle, 0);
    mOwner->stateMachine->enterState(
        PlayerStateEnum::AdjustPositionAndForwardCommon,
        AdjustPositionAndForwardCommonParam{AnimationHashs::hash_Scram_Stand, turn.adjustTime, turn.adjustAngle});
}

extern const std::span<const GoalKind> passingGoals = kinds;
