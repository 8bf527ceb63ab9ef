// The first touch: he takes a ball that comes to him.
#include <algorithm>

#include "config/settings/constants.h"
#include "config/settings/match.h"
#include "config/settings/receiving.h"
#include "config/tables/contact.h"
#include "football/animation_hashes.h"
#include "match/ball/football.h"
#include "match/decisions/attribute_contest.h"
#include "match/decisions/get_ball.h"
#include "match/decisions/run_to_ball.h"
#include "match/decisions/set_off.h"
#include "match/game_match.h"
#include "match/goals/goal_kinds.h"
#include "match/goals/head_goal.h"
#include "match/goals/kick_goal.h"
#include "match/narrator.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/ground_data.h"
#include "match/player/ball_questions.h"
#include "match/player/body.h"
#include "match/player/motion_records.h"
#include "match/player/practice.h"
#include "match/player/property.h"
#include "match/player/questions.h"
#include "match/player/users_man.h"
#include "match/report.h"
#include "match/team/match_team.h"
#include "match/touches/area_checker.h"
#include "match/touches/ball_stops.h"
#include "match/touches/touch_areas.h"
#include "match/touches/touch_fit.h"
#include "match/touches/touches.h"
#include "math/geometry2d.h"
#include "math/rotations.h"

using enum XGoalStatusEnum;

namespace {

/// The ball rolls away from him. Somebody who goes for it may catch up.
bool goesAway(const Player& man, const TopGoal& asked) {
    constexpr XNumber away = 2;                        // m/s
    if (asked.type == XGoalHeadTypeEnum::Top_GetBall) return false;
    const XVector2 way = man.ball->position2D() - man.Position2D, velocity = man.ball->curVelocity.xz();
    if (!kicksAtOnce(man)) return XVector2::Angle(way, velocity) <= 30;
    const XVector2 from = velocity - man.motionEntity.recordVelocity;          // as he sees it, who runs along
    return from.magnitude() > away && XVector2::Angle(way, from) <= 30;
}

/// He has played it himself, and not for himself.
bool hasPlayedOn(const Player& man) {
    using enum BallKickType;
    const BallKickType kick = man.ball->LastKickType();
    return hasPlayedLast(man) && kick != Dribble && kick != StopBall;
}

/// A user's man has knocked a ball on in his run.
bool hasKnockedOn(const Player& man) {
    return man.IsManualControll() && man.ball->pLastKickPlayer() == &man && man.ball->CheckKickType(BallKickType::Dribble);
}

/// A user's man does not run after his own pass and take it back.
bool hasJustPassed(const Player& man) {
    return isSteeredInPlay(man) && hasPlayedOn(man) && man.match->realTimePassed - man.ball->lastBeKickedTime < XNumber::half;
}

/// A user's man stops no high ball that he can play on as he runs.
bool playsHighBallOn(const Player& man) { return takesItDownInRun(man) || willSetOff(man); }

/// His user wants him to run on: he takes the ball in his stride. Computers' men slow down for it.
bool runsOn(const Player& man) {
    const Motion& motion = man.motionEntity;
    return man.IsManualControll() && motion.recordVelocity.magnitude() > 2 && motion.needDirection != XVector3::zero &&
           XVector2::Angle(motion.needDirection.xz(), man.Forward2D) < 45;
}

/// His user wants him to go elsewhere: he turns with the first touch.
bool turnsWithTouch(const Player& man) {
    const XVector2 wanted = man.motionEntity.needDirection.xz();
    return man.IsManualControll() && wanted != XVector2() && XVector2::Angle(wanted, man.Forward2D) >= 45;
}

/// After the touch: with its speed, and perhaps with certain touches only. Not if he is to turn now.
void goOn(Player& man, const StopBallSpeedDataConfigItem& row, StopBallSpeedType type, XVector3 velocity) {
    if (man.IsManualControll() && XVector2::Angle(man.inputWorldDirection().xz(), velocity.xz()) > 45) return;
    const TarKickSpeedType next = StopBallSpeedDataModule::GetTarKickSpeedType(type);
    if (next == TarKickSpeedType::Low      ? row.FixSpeedto_low
        : next == TarKickSpeedType::Normal ? row.FixSpeedto_Normal
                                           : row.FixSpeedto_SpdU)
        man.MotionRevise_SpeedScaleAfterKick(next, velocity, row.FixSpeedtoValue_low, row.FixSpeedtoValue_Normal,
                                             row.FixSpeedtoValue_SpdU);
    Motion& motion = man.motionEntity;
    motion.hasStopBallFirstChoice = true;
    motion.StopBallTarSpeedType = next;
    motion.StopBallFirstChoiceTime_min = man.LogicTime + row.FirstChoiceTime_min;
    motion.StopBallFirstChoiceTime_max = man.LogicTime + row.FirstChoiceTime_max;
    motion.StopBallFirstChoiceActionList = row.FirstChoiceActionList;
}

/// The touch that he has begun ends with his face where the stick points.
bool turnsToStick(Player& man) {
    const XVector2 end = XVector2::createForwardByYaw(man.MotionPredict_PosAndYawAtEndTime().yaw);
    return man.IsManualControll() && man.HasInputDirection() && XVector2::Angle(end, man.inputWorldDirection().xz()) < 45;
}

/// Where an opponent is near the ball stays closer to him while he turns.
XNumber speedInTurn(const Player& man) {
    const bool isPressed = std::ranges::any_of(man.oppTeam->playerList, [&](const Player* opponent) {
        return XVector2::Distance(opponent->positionAfter200ms.xz(), man.position2D()) < 5;
    });
    return isPressed ? 3.5_x : 4.5_x;
}

/// An opponent before him would take what leaves his foot too far.
bool hasRoom(const Player& man, XVector2 way) {
    constexpr int near = 3, aside = 60;                // metres, degrees
    return std::ranges::none_of(man.oppTeam->playerList, [&](const Player* opponent) {
        const XVector2 his = opponent->positionAfter200ms.xz() - man.position2D();
        return his.magnitude() < near && XVector2::Angle(his, way) < aside;
    });
}

/// From where he faces, to one side or the other.
XNumber turnToStick(const Player& man) {
    return Math2D::Angle_Dir2Dir(man.Forward2D, man.inputWorldDirection().xz().normalized());
}

/// Who hardly moves has the time for it while the ball drops.
bool canTurnRightRound(const Player& man) {
    constexpr XNumber jog = 2.5_x;                     // m/s
    return man.IsManualControll() && man.motionEntity.recordVelocity.magnitude() <= jog && man.ball->position.y > body::ankle;
}

/// The softer if he has to turn for it, but farther before him if he is to sprint and has room.
XVector2 bringDownWhereStickPoints(const Player& man) {
    constexpr XNumber before = 3, behind = 1.8_x, farther = 1.5_x;     // m/s
    const XVector2 stick = man.inputWorldDirection().xz().normalized();
    const XNumber speed = XIntMath::Abs(turnToStick(man)) > 100 ? behind : before;
    return stick * (man.speedUpKeydown() && hasRoom(man, stick) ? speed * farther : speed);
}

constexpr int bend = 30;                               ///< degrees by which he can follow at once
constexpr XNumber step = 2;                            ///< m/s: it drops a step before him

/// It falls for a moment, in which he can do no more than turn and set off.
bool dropsOffThigh(const Player& man) {
    return man.IsManualControll() && man.ball->position.y > body::knee && man.ball->position.y < body::chest;
}

/// A user's man plays it where the stick points, and turns after it, unless he would lose it: he runs on for a moment, the
/// farther the faster he is, and a sprinter would have to brake in a bend. Then only a touch that turns him takes it with him.
std::optional<XVector2> playWhereHeTurns(Player& man) {
    constexpr XNumber jog = 2.5_x, run = 4, free = 4.5_x;          // m/s
    const XVector2 stick = man.inputWorldDirection().xz().normalized();
    const XNumber turn = XIntMath::Abs(turnToStick(man)), pace = man.motionEntity.recordVelocity.magnitude();
    if (!man.IsManualControll() || turn <= bend) return {};
    const int round = pace > run && man.speedUpKeydown() ? 50 : pace > jog ? 100 : 135;
    if (turnsToStick(man)) return stick * (dropsOffThigh(man) ? step : speedInTurn(man));
    if (turn < round) return stick * (dropsOffThigh(man) ? step : free);
    const XVector2 end = XVector2::createForwardByYaw(man.MotionPredict_PosAndYawAtEndTime().yaw);
    if (XVector2::Angle(end, man.Forward2D) <= 45) return {};
    const XVector2 way = end.rotate(XIntMath::Clamp(Math2D::Angle_Dir2Dir(end, stick), -45, 45));
    return way * (dropsOffThigh(man) ? step : speedInTurn(man));
}

/// Only as far aside as he can follow at once, and a little faster than he is: the next touch turns it.
XVector2 leadOn(const Player& man, XNumber speed) {
    const XNumber turn = turnToStick(man), pace = man.motionEntity.recordVelocity.magnitude(), least = pace + 1.5_x;
    if (dropsOffThigh(man)) speed = std::max(step, pace);
    else speed = XIntMath::Abs(turn) > bend ? least : std::max(speed, least);
    return man.Forward2D.rotate(XIntMath::Clamp(turn, -bend, bend)) * speed;
}

/// Whoever is steered may have turned the stick since the touch began, and so may computers' men against a user's side.
XVector3 turnFirstTouch(Player& man, XVector3 velocity) {
    if (!isPrompt(man, Rivals::All) || !man.HasInputDirection()) return velocity;
    const std::optional<XVector2> turned = canTurnRightRound(man) ? bringDownWhereStickPoints(man) : playWhereHeTurns(man);
    return (turned ? *turned : leadOn(man, velocity.xz().magnitude())).x0z() + XVector3::up * velocity.y;
}

/// A user has let go of the stick, or aims with it. His man still needs some way until he stands, and so does the ball, or he would slide
/// past it. Where the touch that he has begun turns him, it takes him along.
XVector3 rollWithHim(Player& man, XVector3 velocity) {
    const XNumber least = man.motionEntity.recordVelocity.magnitude() * 0.8_x;
    if (!man.IsManualControll()) return velocity;
    const XVector2 end = XVector2::createForwardByYaw(man.MotionPredict_PosAndYawAtEndTime().yaw);
    if (XVector2::Angle(end, man.Forward2D) > 45) return (end * 2).x0z() + XVector3::up * velocity.y;
    if (velocity.xz().magnitude() >= least) return velocity;
    return (man.Forward2D * least).x0z() + XVector3::up * velocity.y;
}

struct XGoal_StopBall final : XBaseKickGoal {
    bool onCurrentGoalMustBreak(XGoalTypeEnum expectGoal) override {
        return expectGoal != pType &&
               mOwner->motionEntity.kickMotionOffset.magnitude() > touchReach(*mOwner);
    }
    /// It turns him faster than a run after the ball would, as long as he does not slide away from it.
    bool onCurrentGoalNoBreak(XGoalTypeEnum next) override {
        if (XVector2::Distance(mOwner->position2D(), ball->position2D()) > 0.75_x) return false;
        return (next == XGoalTypeEnum::AfterBallStop || next == XGoalTypeEnum::AfterBall) && turnsToStick(*mOwner) &&
               XVector2::Angle(mOwner->Forward2D, mOwner->inputWorldDirection().xz()) > 25;
    }
    bool onCouldExcute_AnyOne(int currentAnimationHash) override;
    XGoalStatusEnum onCheckGoalStatus() override;
    void onExcute() override;
    void onLeave_Child() override {
        mOwner->motionEntity.curIsSecondChoiceAnim = mOwner->motionEntity.isNoInputStopAction = false;
        goOnAfterStop(*mOwner, StopTraining::InputType::ActionEnd);
    }
    void OnKick(XNumber kickTime) override;

  private:
    Area3DChecker_Stop& search() const { return *mOwner->A3DChecker_Stop; }
    bool catchesUp() const;
    bool mayStop() const;
    bool runsOnWithBall() const;
    bool letsItRun() const;
    XGoalStatusEnum begin(StopTraining& training) const;
    void makePoorTouch(XVector3& velocity, XVector3 came) const;
    bool makeFault(XVector3& velocity) const;
};

/// He has another touch in mind once the stick has.
bool XGoal_StopBall::onCouldExcute_AnyOne(int) {
    const Motion& motion = mOwner->motionEntity;
    if (!mOwner->isInActionGoal(pType)) return !motion.isNoInputStopAction || search().InKickDir != XVector3::zero;
    const XVector3 before = motion.pLastUsedDirection, now = mOwner->inputWorldDirection();
    const bool hasTakenIt = ball->pLastKickPlayer() == mOwner && ball->CheckKickType(BallKickType::StopBall);
    if (hasTakenIt && isSteeredInPlay(*mOwner) && now != XVector3::zero) return false;         // he runs on with it
    if ((before == XVector3::zero) != (now == XVector3::zero)) return true;
    if (now != XVector3::zero && XVector3::Angle(before, now) > (motion.isNoInputStopAction ? 40 : 20)) return true;
    return motion.stopBallSpeedTypeLast == StopBallSpeedType::NormalNoInputSpeed &&
           motion.kickBallCount < ball->kickedCount && mOwner->Goal() == XGoalHeadTypeEnum::Top_StopBall &&
           XVector2::Angle(mOwner->Forward2D, ball->curVelDirectionH) < 30;
}

/// The pass goes his way, and so does he: he need not stop it.
bool XGoal_StopBall::runsOnWithBall() const {
    const Motion& motion = mOwner->motionEntity;
    const XVector2 place = mOwner->Position2D, way = ball->curVelDirectionH,
                   toTarget = motion.pMoveTargetPoint.xz() - place;
    const XVector2 stick = mOwner->inputWorldDirection().xz();
    if (!(ball->isPassKickBall() || ball->isPassThroughKickBall()) || XVector2::Angle(toTarget, way) >= 20 ||
        stick == XVector2::zero || XVector2::Angle(stick, way) >= 20) return false;
    if (XVector2::Angle(motion.playerRealVelocity.xz(), toTarget) < 20 && motion.moveState == MoveState::ForwardMove)
        return true;
    const XNumber soon = SyncSetting::ms400;
    if (XVector2::Angle(ball->GetPredictPos(soon).xz() - place, way) >= 20 ||
        ball->GetPredictVelocity(soon).magnitude() > 6)
        return false;
    for (const Player* const opponent : mOwner->oppTeam->playerList) {
        const XVector2 toHim = opponent->Position2D - place;
        if (toHim.magnitude() <= 3.5_x && XVector2::Angle(toHim, way) <= 45) return false;
    }
    return true;
}

/// He runs after a ball of somebody else's that no touch of a dribble reaches: any first touch will do. Among computers they run on.
bool XGoal_StopBall::catchesUp() const {
    return pRefHeadType != XGoalHeadTypeEnum::Top_StopBall && isPrompt(*mOwner, Rivals::All) && receives(*mOwner);
}

bool XGoal_StopBall::mayStop() const {
    if (hasPlayedOn(*mOwner) || hasKnockedOn(*mOwner)) return false;
    return (catchesUp() || (!runsOnWithBall() && !ball->controlledPlayer())) &&
           ball->curVelocity != XVector3::zero && !couldNotTouchBall(*mOwner) && !goesAway(*mOwner, *top) && !playsHighBallOn(*mOwner);
}

/// A through ball that he could only stop badly runs on, if there is room.
bool XGoal_StopBall::letsItRun() const {
    const GroundData& pitch = *mOwner->match->groundData;
    return search().SecondChoice && ball->isPassThroughKickBall() && pitch.CheckIn(ball->getPredictEndPos().xz()) &&
           pitch.CheckInDistance(mOwner->Position2D, 10) &&
           XVector2::Angle(GetAfterBallPoint(*mOwner).point - mOwner->Position2D,
                           mOwner->motionEntity.playerRealVelocity.xz()) <= 40;
}

/// The ball lies in the box of the touch that he trains, and no other is looked for.
XGoalStatusEnum XGoal_StopBall::begin(StopTraining& training) const {
    if (training.state != StopTraining::State::WaitExec) {
        if (training.holdsStick)
            mOwner->pInputInfo.setInputWorldDirection(training.kickDir.rotate(training.inputAngle));
        return eAccomplished;
    }
    training.state = StopTraining::State::Running;
    const Area3DDataConfigItem& box = *training.touch;
    const auto& [right, up, ahead] = training.corner;
    const XVector3 offset(XIntMath::Lerp(box.x_min, box.x_max, right), XIntMath::Lerp(box.y_min, box.y_max, up),
                          XIntMath::Lerp(box.z_min, box.z_max, ahead));
    ball->reset(mOwner->local2World(offset));
    Area3DChecker_Stop& touch = search();
    touch.r = checkIn(box, offset);
    touch.INeedProtected = false;
    touch.InKickDir = training.kickDir;
    const bool isAnywhere = training.kickDir == XVector3::zero;
    XNumber angle = isAnywhere ? 0 : Math2D::Angle_Dir2Dir(mOwner->Forward2D, training.kickDir.xz());
    if (training.outDir != StopBallActionDataModule::noInputOutDir)
        angle = XIntMath::Abs(angle) * (training.outDir < 13 ? 1 : -1);
    touch.SetPracticeValue(angle, training.outDir, true);
    return touch.couldKick() ? eUnaccomplished : eAccomplished;
}

XGoalStatusEnum XGoal_StopBall::onCheckGoalStatus() {
    if (pRefHeadType != XGoalHeadTypeEnum::Top_StopBall && !catchesUp()) return eAccomplished;
    if (StopTraining* const training = stopTraining(*mOwner)) return begin(*training);
    if (CanNotResponse(*mOwner)) return eAccomplished;
    if (mOwner->isInExpectGoal(XGoalHeadTypeEnum::Top_StressStopBall)) return eUnaccomplished;
    if (!mayStop()) return eAccomplished;
    Motion& motion = mOwner->motionEntity;
    Area3DChecker_Stop& touch = search();
    const XVector2 run = motion.calculateMovePosition - mOwner->Position2D;
    const bool isThrough = ball->isPassThroughKickBall() && XVector2::Angle(motion.needDirection.xz(), run) <= 45;
    touch.StopType = runsOn(*mOwner) || turnsWithTouch(*mOwner) ? StopBallType::StopBallHighSpeed
                     : isThrough     ? StopBallType::StopBallThrough : StopBallType::StopBallNormal;
    touch.InKickDir = motion.needDirection;
    touch.INeedProtected = NeedProtectedStopBall(*mOwner);
    if (const Player* const opponent = mOwner->executionCom.protectedStopBallAgainstTarget;
        touch.INeedProtected && opponent)
        touch.IOppPos = opponent->positionAfter200ms.xz();
    touch.Check(*mOwner);
    motion.passThroughLeaveBall = letsItRun();
    const bool isFound = !motion.passThroughLeaveBall && touch.couldKick();
    return isFound && !waitsInVain(*mOwner, touch.r.conf->preJudgeTime + touch.r.extraTime) ? eUnaccomplished : eAccomplished;
}

void XGoal_StopBall::onExcute() {
    Area3DChecker_Stop& touch = search();
    if (!touch.r.conf) return;                         // in a hurry he may begin without having looked
    touch.Execute(*mOwner);
    Motion& motion = mOwner->motionEntity;
    motion.curIsSecondChoiceAnim = touch.SecondChoice;
    motion.isNoInputStopAction = touch.InKickDir == XVector3::zero;
    motion.interruptTime = touch.r.conf->interruptTime;
    mOwner->setParameter(Player::pAngle, touch.AngleParam);
    const StopTraining* const training = stopTraining(*mOwner);
    if (training && training->inputType == StopTraining::InputType::None) mOwner->pInputInfo.setInputWorldDirection({});
    mOwner->stateMachine->enterState(PlayerStateEnum::StopBall, touchParam(touch.r.conf));
    setKickDirectionByDir(touch.OutKickDir);
}

/// A fast ball jumps off the foot of somebody who cannot control it.
void XGoal_StopBall::makePoorTouch(XVector3& velocity, XVector3 came) const {
    const MatchCommonConfig& config = MatchCommonConfig::Singleton();
    const bool isSlow = came.magnitude() <
                        (ball->position.y > 0.3_x ? config.property_StopFixHighV : config.property_StopFixGroundV);
    const XNumber control = ability(*mOwner, PropertyType::controlball),
                  skill = PropertyPercentage1::calValue(control, 1);
    if (skill * 100 >= config.property_StopNoFix) return;
    if (PropertyPercentage2::calValue(control, 1) || isSlow) return;
    const XVector2 level = velocity.xz();
    const XVector2 away = level.normalized() * (level.magnitude() + config.property_StopballH * (1 - skill));
    velocity = {away.x, velocity.y + config.property_StopballV * (1 - skill), away.y};
}

/// So does a hard pass, now and then.
bool XGoal_StopBall::makeFault(XVector3& velocity) const {
    const StopBallConfig& config = StopBallConfig::Singleton();
    const XNumber sinceKick = mOwner->match->realTimePassed - ball->lastKickParam.beKickedTime;
    if (!ball->lastKickData.isPassFast ||
        velocity.xz().magnitude() >= config.stop_ball_readyInfo.GetInterpolation(sinceKick))
        return false;
    const Player* const kicker = ball->pLastKickPlayer();
    const XNumber weight = config.stop_passFast_weight;
    const XNumber skill = (kicker ? ability(*kicker, PropertyType::passlong) : 0) * weight +
                          ability(*mOwner, PropertyType::controlball) * (1 - weight);
    const XNumber chance = config.stop_passFast_P * (config.stop_passFast_Q - PropertyPercentage1::calValue(skill, 1));
    if (XRandom::Range(XNumber(0), XNumber(1)) >= chance) return false;
    const XNumber speed = velocity.magnitude(), added = config.PastFastAddStopSpeed.GetInterpolation(speed);
    XVector3 direction = velocity.normalized();
    const XNumber tilt = XRandom::Range(config.stop_fault_angle2.x, config.stop_fault_angle2.y);
    direction = (XQuaternion::AngleAxis(tilt, XVector3::Cross(direction, XVector3::up)) * direction).normalized();
    const int side = XRandom::Success(50) ? 1 : -1;
    const XNumber turn = XRandom::Range(config.stop_fault_angle1.x, config.stop_fault_angle1.y) * side;
    velocity = XQuaternion::AngleAxis(turn, XVector3::up) * direction * (speed + added);
    return true;
}

void XGoal_StopBall::OnKick(XNumber kickTime) {
    if (!CheckCanKickBallAndLookAtBallIfCouldnot(kickTime)) return;
    using enum StopBallSpeedType;
    const Area3DChecker_Stop& touch = search();
    const Area3DDataConfigItem& area = *mOwner->LastArea3DRes.conf;
    GameMatch& match = *mOwner->match;
    Motion& motion = mOwner->motionEntity;
    const XVector2 out = touch.OutKickDir.xz();
    const StopTraining* const training = stopTraining(*mOwner);
    const BallTaken before = playedBefore(*mOwner);
    const XVector3 came = training ? training->ballVelocity : before.velocity;
    StopBallSpeedType type = training ? training->speedType : GetStopBallSpeedType(*mOwner, before.kickType);
    if (touch.OutDir == StopBallActionDataModule::noInputOutDir) type = NoInputSpeed;
    else if (!mOwner->HasInputDirection() || XVector2::Angle(mOwner->pInputInfo.inputWord.xz(), out) > 45 ||
             mOwner->pInputInfo.isCharging)
        type = NormalNoInputSpeed;
    motion.stopBallSpeedTypeLast = type;

    auto [velocity, isGoodFoot, row] = StopBallSpeedDataModule::Instance().GetStopBallSpeed(
        *mOwner, came, {out, touch.AngleParam, area.id, touch.OutDir, touch.MixParam}, type);
    if (!training) {
        velocity = mOwner->HasInputDirection() ? turnFirstTouch(*mOwner, velocity) : rollWithHim(*mOwner, velocity);
        velocity = keptInPlay(*mOwner, velocity);
    }
    makePoorTouch(velocity, came);
    const bool isFault = makeFault(velocity);
    const ConstConfig& constants = ConstConfig::Singleton();
    const StopBallConfig& stops = StopBallConfig::Singleton();
    const bool isChest = area.anim_type == TouchType::ChestStop;
    const BallRollConfig& roll = isChest ? isFault ? constants.rollConfig_noCheat : constants.rollConfig
                                         : isFault ? stops.rollConfig_noCheat : stops.rollConfig;
    kickBallCheatRightStop(*mOwner, kickTime, velocity.normalized(), velocity.magnitude(), isGoodFoot, {.roll = &roll});
    match.narrator->Focus(isChest ? NarratorEvent::ChestStopBall : NarratorEvent::StopBall, mOwner);
    match.report->SaveBRStopBallDetail(*mOwner, 1, area.id, ball->curVelocity, velocity);
    match.playSound3D(6, ball->position);
    ball->lastStopBallId = mOwner->ID;
    ball->lastStopBallTime = match.realTimePassed;
    if (ball->GetCurrentKickMaxY() <= 1) match.RequestGetBallControllAuthorityImmediately(*mOwner);

    if (type != NoInputSpeed && type != NormalNoInputSpeed && row) goOn(*mOwner, *row, type, velocity);
    goOnAfterStop(*mOwner, StopTraining::InputType::KickTime);
}

// ---- at full speed, and with an opponent at his back ----

struct XGoal_StopBallOnTheRun : XBaseKickGoal {
    void onLeave_Child() override { mOwner->motionEntity.curIsSecondChoiceAnim = false; }

  protected:
    void start(Area3DChecker_StopBase& touch) {
        touch.Execute(*mOwner);
        mOwner->motionEntity.curIsSecondChoiceAnim = touch.SecondChoice;
        mOwner->setParameter(Player::pAngle, touch.AngleParam);
        mOwner->stateMachine->enterState(PlayerStateEnum::SimpleIKKick, touchParam(touch.r.conf));
    }
    /// Gives what the tables say about the touch; null where there was none, or they say nothing.
    const StopBallSpeedDataConfigItem* kick(const Area3DChecker_StopBase& touch, StopBallSpeedType type,
                                            XNumber kickTime, XVector3& velocity) {
        if (!CheckCanKickBallAndLookAtBallIfCouldnot(kickTime)) return nullptr;
        const Area3DDataConfigItem& area = *mOwner->LastArea3DRes.conf;
        const auto leaves = StopBallSpeedDataModule::Instance().GetStopBallSpeed(
            *mOwner, playedBefore(*mOwner).velocity,
            {touch.OutKickDir.xz(), touch.AngleParam, area.id, touch.OutDir, touch.MixParam}, type);
        velocity = keptInPlay(*mOwner, turnFirstTouch(*mOwner, leaves.velocity));
        const bool isChest = area.anim_type == TouchType::ChestStop;
        kickBallCheatRightStop(*mOwner, kickTime, velocity.normalized(), velocity.magnitude(), leaves.preferred_foot,
                               {.roll = isChest ? nullptr : &StopBallConfig::Singleton().rollConfig});
        mOwner->match->narrator->Focus(isChest ? NarratorEvent::ChestStopBall : NarratorEvent::StopBall, mOwner);
        if (ball->GetCurrentKickMaxY() <= 1) mOwner->match->RequestGetBallControllAuthorityImmediately(*mOwner);
        const int kind = pType == XGoalTypeEnum::ProtectedStopBall ? 2 : 3;
        mOwner->match->report->SaveBRStopBallDetail(*mOwner, kind, area.id, {}, {});
        return leaves.cfg;
    }
};

struct XGoal_StopBallHighSpeed final : XGoal_StopBallOnTheRun {
    bool onCurrentGoalNoBreak(XGoalTypeEnum goal) override {
        return goal == XGoalTypeEnum::StopBall &&
               XVector2::Angle(mOwner->motionEntity.pLastUsedDirection.xz(), mOwner->inputWorldDirection().xz()) < 30;
    }
    XGoalStatusEnum onCheckGoalStatus() override {
        const XVector3 wanted = mOwner->motionEntity.needDirection;
        if (mOwner->match->IsMatch(MatchTypeEnum::Practice_StopBall) || !mOwner->speedUpKeydown() ||
            XVector2::Angle(wanted.xz(), mOwner->Forward2D) >= 75 || CanNotResponse(*mOwner) ||
            ball->controlledPlayer() == mOwner || ball->curVelocity == XVector3::zero || goesAway(*mOwner, *top) ||
            couldNotTouchBall(*mOwner) || playsHighBallOn(*mOwner) || hasKnockedOn(*mOwner))
            return eAccomplished;
        Area3DChecker_Stop& touch = *mOwner->A3DChecker_Stop;
        touch.StopType = runsOn(*mOwner) ? StopBallType::StopBallHighSpeed : StopBallType::StopBallNormal;
        touch.INeedProtected = false;
        touch.InKickDir = wanted;
        return touch.Check(*mOwner).InArea ? eUnaccomplished : eAccomplished;
    }
    void onExcute() override { start(*mOwner->A3DChecker_Stop); }
    void OnKick(XNumber kickTime) override {
        XVector3 velocity;
        const auto* const row = kick(*mOwner->A3DChecker_Stop, StopBallSpeedType::HighSpeed, kickTime, velocity);
        if (row && row->FixSpeedto_SpdU) goOn(*mOwner, *row, StopBallSpeedType::HighSpeed, velocity);
    }
};

struct XGoal_StopBallProtected final : XGoal_StopBallOnTheRun {
    bool onCouldExcute_AnyOne(int hash) override {
        if (mOwner->isInActionGoal(pType)) return false;
        return mOwner->isInActionGoal(XGoalTypeEnum::StopBall) || XBaseKickGoal::onCouldExcute_AnyOne(hash);
    }
    XGoalStatusEnum onCheckGoalStatus() override {
        const Player* const opponent = mOwner->executionCom.protectedStopBallAgainstTarget;
        if (!mOwner->motionEntity.isInProtectedBallState || !opponent || turnsWithTouch(*mOwner) || takesAlong(*mOwner) || willSetOff(*mOwner) ||
            CanNotResponse(*mOwner) || hasPlayedOn(*mOwner) || hasKnockedOn(*mOwner) ||
            couldNotTouchBall(*mOwner) || ball->curVelocity.magnitude() > 20)
            return eAccomplished;
        Area3DChecker_StopProtected& touch = *mOwner->A3DChecker_StopProtected;
        touch.InKickDir = mOwner->motionEntity.needDirection;
        touch.InOppPos = opponent->positionAfter200ms;
        return touch.Check(*mOwner).InArea ? eUnaccomplished : eAccomplished;
    }
    void onExcute() override { start(*mOwner->A3DChecker_StopProtected); }
    void OnKick(XNumber kickTime) override {
        XVector3 velocity;
        const StopBallSpeedType type = GetStopBallSpeedType(*mOwner, playedBefore(*mOwner).kickType);
        if (const auto* const row = kick(*mOwner->A3DChecker_StopProtected, type, kickTime, velocity))
            goOn(*mOwner, *row, type, velocity);
    }
};

/// Nobody says where he should take the ball: away from those who come at him, or back onto the pitch.
struct XGoal_StopBallUrgencyInput final : XBaseActionGoal {
    XGoalStatusEnum onCheckGoalStatus() override {
        XVector3& direction = mOwner->motionEntity.needDirection;
        if (direction == XVector3::zero) direction = findWay();
        return eAccomplished;
    }

  private:
    /// Degrees from where he looks to an opponent who comes at him.
    std::optional<XNumber> pressedFrom(const Player& opponent) const {
        const XVector2 way = opponent.Position2D - mOwner->Position2D;
        const XNumber soon = XVector2::Distance(opponent.positionAfter200ms.xz(), mOwner->Position2D);
        if (way.magnitude() > 4 || soon > 2 || XVector2::Angle(way, mOwner->Forward2D) > 60) return {};
        return Math2D::Angle_Dir2Dir(mOwner->Forward2D, way);
    }
    XVector3 findWay() const {
        const auto& opponents = mOwner->oppTeam->playerList;
        if (std::ranges::none_of(opponents, [&](const Player* one) { return pressedFrom(*one).has_value(); })) {
            if (mOwner->match->groundData->CheckIn(ball->positionAfter200ms.xz())) return {};
            return mOwner->Position2D.y > 0 ? XVector3::back : XVector3::forward;
        }
        if (mOwner->speedUpKeydown()) return {};
        for (int turn = 0; XIntMath::Abs(turn) < 181; turn = turn > 0 ? -turn : 1 - turn)
            if (std::ranges::none_of(opponents, [&](const Player* one) {
                    const auto angle = pressedFrom(*one);
                    return angle && *angle - 15 < turn && turn < *angle + 15;
                })) return mOwner->Forward3D.rotate(turn);
        return {};
    }
};

/// To where he can stop it.
struct XGoal_RunToStopPoint final : XBaseActionGoal {
    XGoalStatusEnum onCheckGoalStatus() override {
        constexpr int far = 8;                         // metres
        mOwner->run2stopPoint->ComputePoint();
        const auto off = setsOff(*mOwner), run = off ? off : runUnder(*mOwner);
        if (run) mOwner->motionEntity.pMoveTargetPoint = mOwner->position() + run->normalized().x0z() * far;
        return eAccomplished;
    }
    void onExcute() override { mOwner->stateMachine->changeState(PlayerStateEnum::eIdle); }
};

/// It is about to cross the line beside him: he throws himself into its way.
struct XGoal_SideLineSaveBall final : XBaseActionGoal {
    XGoalStatusEnum onCheckGoalStatus() override {
        const Player& man = *mOwner;
        const GroundData& pitch = *man.match->groundData;
        const XVector2 now = ball->position2D(), soon = ball->positionAfter166ms.xz();
        if (pitch.IsOut(now, ball->radius) || ball->curVelocity.magnitude() <= 4 || pitch.CheckIn(soon) ||
            XVector2::Distance(man.position2D(), ball->positionAfter333ms.xz()) > 3) return eAccomplished;
        const bool isBeforeGoal = now.x * man.oppTeam->OwnDoor->getCenter().x > 0 && XIntMath::Abs(now.y) < 5;
        return isBeforeGoal || XVector2::Angle(soon - man.position2D(), man.Forward2D) > 25 || IsBlockedWithBall(man)
                   ? eAccomplished
                   : eUnaccomplished;
    }
    void onExcute() override {
        const XVector2 way = ball->positionAfter166ms.xz() - mOwner->position2D();
        const bool isRight = XVector2::Dot(way, mOwner->right().xz()) >= 0;
        mOwner->stateMachine->enterState(
            PlayerStateEnum::NeverInterruptAnimation,
            AnimationParam{isRight ? AnimationHashs::Stoptheball_Tackle_L : AnimationHashs::Stoptheball_Tackle_R});
    }
};

constexpr GoalKind kinds[] = {
    {XGoalTypeEnum::SideLineSaveBall, goalClass<XGoal_SideLineSaveBall>},
    {XGoalTypeEnum::GetBallSelector, [](Player& host) { return IsCanStopBall(host) ? 0 : 1; }},
    {XGoalTypeEnum::ShouldAfterBall, [](Player& host) { return !IsCanStopBall(host) && !hasJustPassed(host); }},
    {XGoalTypeEnum::RunToStopPoint, goalClass<XGoal_RunToStopPoint>},
    {XGoalTypeEnum::StopBall, goalClass<XGoal_StopBall>},
    {XGoalTypeEnum::StopBallHighSpeed, goalClass<XGoal_StopBallHighSpeed>},
    {XGoalTypeEnum::ProtectedStopBall, goalClass<XGoal_StopBallProtected>},
    {XGoalTypeEnum::StopBallUrgencyInput, goalClass<XGoal_StopBallUrgencyInput>},
};

}  // namespace

extern const std::span<const GoalKind> stoppingGoals = kinds;
