// Shots at goal, and how everybody takes it when one misses.
#include <algorithm>

#include "config/settings/shooting.h"
#include "config/tables/contact.h"
#include "football/animation_hashes.h"
#include "match/ball/flight_segment.h"
#include "match/ball/football.h"
#include "match/decisions/ball_line.h"
#include "match/decisions/shots.h"
#include "match/game_match.h"
#include "match/goals/goal_kinds.h"
#include "match/goals/goal_manager.h"
#include "match/goals/head_goal.h"
#include "match/goals/kick_goal.h"
#include "match/goals/passing.h"
#include "match/goals/shooting.h"
#include "match/input/input_commands.h"
#include "match/narrator.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/ground_data.h"
#include "match/player/ball_questions.h"
#include "match/player/body.h"
#include "match/player/practice.h"
#include "match/player/property.h"
#include "match/player/questions.h"
#include "match/player/users_man.h"
#include "match/report.h"
#include "match/team/marking.h"
#include "match/team/match_team.h"
#include "match/team/statistics.h"
#include "match/touches/passes.h"
#include "match/touches/shots.h"
#include "math/geometry2d.h"

using enum XGoalStatusEnum;
using Region = GroundDataConfig::RegionData;

namespace {

bool isKicked(XGoalTypeEnum goal) {
    return goal == XGoalTypeEnum::ShootKick || goal == XGoalTypeEnum::ShootHighKick || goal == XGoalTypeEnum::ShootPush;
}

/// What the commentary calls it. With the head or the foot; a chip is a high one.
NarratorEvent eventOf(XGoalTypeEnum goal) {
    switch (goal) {
        using enum XGoalTypeEnum;
        case ShootFreeKick: return NarratorEvent::FreeKickShoot;
        case ShootHighKick: return NarratorEvent::ShootFlip;
        case ShootHead: case ShootLowKick: return NarratorEvent::ShootHead;
        case ShootHighHead: return NarratorEvent::ShootFlipHead;
        default: return NarratorEvent::Shoot;
    }
}

/// How the match's report calls such a shot.
int reportedKind(XGoalTypeEnum goal, MatchStateEnum state) {
    switch (goal) {
        using enum XGoalTypeEnum;
        case ShootHighKick: return 60;
        case ShootHead: case ShootLowKick: return 50;
        case ShootHighHead: return 40;
        default: break;
    }
    switch (state) {
        case MatchStateEnum::FreeKick_Direct: return 20;
        case MatchStateEnum::eCornerKick: return 30;
        case MatchStateEnum::PenaltyKick: return 40;
        default: return 10;
    }
}

}  // namespace

XVector2 aimAtGoal(const Player& shooter, XVector2 stick, XVector2 from) {
    constexpr XNumber inside = 1;                      // metres from the post
    const GoalDoor& goal = *shooter.oppTeam->OwnDoor;
    const XVector2 middle = goal.getCenter();
    const auto corner = [&](XVector2 post) { return post + (middle - post).normalized() * inside - from; };
    const XVector2 up = corner(goal.upPosition()), down = corner(goal.downPosition());
    return GetInAngleDir(stick, shooter.team->isLeft() ? ShootRange{up, down} : ShootRange{down, up});
}

/// The report keeps it until it is clear what has become of the shot. Nothing has come of one before it.
void reportShot(const Player& shooter, XGoalTypeEnum goal, const KickResult& kick, const ShootActionResult& touch,
                XNumber charge) {
    const GameMatch& match = *shooter.match;
    const MatchTeam& others = *shooter.oppTeam;
    const Football& ball = *shooter.ball;
    MatchReport& report = *match.report;
    report.SaveBRShootDetail(false, false);
    const auto place = [&](const Player* man) { return man ? report.locate(*man) : BattleRecord::LocationData(); };
    const auto angle = [](XVector2 way) {
        return way == XVector2::zero ? 0 : Math2D::Angle_Dir2Dir(XVector2::up, way).raw;
    };
    XNumber time;
    const XVector3 crossing = ball.GetBallPredictPosByBottomLine(others.OwnDoor->getCenter().x, time);
    const XVector3 aim{kick.shootPoint.x, time > 0 ? crossing.y : XNumber::zero, kick.shootPoint.y};
    report.tmpBRShootData = {
        .shoot_team = shooter.camp,
        .shoot_time = match.realTimePassed.floor(),
        .shoot_footballer = place(&shooter),
        .gk_location = place(others.GetFormationPlayerCurrent(FormationPoint::Zero)),
        .defender_location = place(others.defenseMatrixData->GetPlayerDefenser(&shooter)),
        .ball_location = match.groundData->Position2GroundLocation(ball.position2D()),
        .shoot_type = reportedKind(goal, match.GameStateType()),
        .shoot_dynamics = touch.kickEnergy.raw,
        .shoot_energy_action = (charge * 100).raw,
        .shoot_des_point = report.Position2ShootDetailDoorLocation(aim),
        .ball_speed = kick.v,
        .shooter_forward_angle = angle(shooter.Forward2D),
        .shooter_input_angle = angle(touch.inputDir),
        .shooter_aread3d_id = touch.res.conf ? touch.res.conf->id : 0};
}

namespace {

/// It is where he pointed while he held the button, seen from where he stood: by the time his foot is at the ball he has run on, and the
/// thumb says where to run next. A pupil of the tutorial need not aim.
XVector2 chosenCorner(const Player& shooter, XVector2 from) {
    const GoalDoor& goal = *shooter.oppTeam->OwnDoor;
    const InputCmdPool* const buttons = shooter.pInputInfo.pInputCommandPool;
    const XVector2 middle = goal.getCenter(), stood = buttons ? buttons->aimedFrom : from;
    const XVector2 aimed = aimAtGoal(shooter, shooter.executionCom.shootDir, stood);
    return (Math2D::Point_Cross_LineAndLine(stood, aimed, middle, goal.upPosition() - goal.downPosition()).value_or(middle) - from).normalized();
}

/// Users aim with the stick. For all others their tree has chosen, as well as their side's level can.
XVector2 wantedDir(const Player& shooter, XVector2 from) {
    const bool hasThumb = shooter.IsManualControll() && !shooter.match->CheckUpdateFlag(GameMatch::UpdateFlag::NoUpdateOperate);
    const bool hasAimed = shooter.executionCom.shootDir != XVector2::zero && isSteeredInPlay(shooter);
    return !hasThumb ? shooter.executionCom.shootDir : hasAimed ? chosenCorner(shooter, from) : shooter.inputWorldDirection().xz();
}

struct XGoal_ShootBase : XBaseKickGoal {
    ShootActionResult result;                          ///< the shot that he last began,
    XNumber begunWith;                                 ///< and its energy then: only the report asks
    FIELDS(XGoal_ShootBase, result)

    XGoalStatusEnum onCheckGoalStatus() override {
        if (CanNotResponse(*mOwner) || couldNotTouchBall(*mOwner)) return eAccomplished;
        data().result = look();
        const bool begins = data().result.isShootQuick || IsCanExcute();
        return data().result.canShoot && begins ? eUnaccomplished : eAccomplished;
    }
    bool onCouldExcute_AnyOne(int hash) override {
        return (isKicked(pType) && result.res.extraTime < ShootConfig::Singleton().shootChangeAddFrameTime) ||
               mOwner->isInActionGoal(XGoalTypeEnum::StopBall) || XBaseKickGoal::onCouldExcute_AnyOne(hash);
    }
    void onExcute() override;
    void OnKick(XNumber kickTime) override;
    /// With what is at the ball already, whatever that was to do.
    void strike(XNumber kickTime) {
        meetBallNow();
        begunWith = mOwner->executionCom.shootEnergy;
        result = {.inputDir = mOwner->executionCom.shootDir, .forward = mOwner->Forward2D};
        if (mOwner->getCurA3dCfg()) result.res = mOwner->LastArea3DRes;
        result.dir = AngleToDrection(Math2D::Angle_Dir2Dir(result.forward, wantedDir(*mOwner, ball->position2D())));
        OnKick(kickTime);
    }
    void onLeave_Child() override {
        ball->stopFake();
        for (const BuffId buff : {BuffId::ShootFirst, BuffId::Activity_FarShoot_Shoot})
            mOwner->property->manager_buffer.RemoveBuffer(buff);
    }

  protected:
    GoalStateData::Shoot& data() const { return *top->shootData; }
    /// A touch for the shot that is wanted.
    virtual ShootActionResult look() = 0;
    /// The shot charges on until his foot is at the ball: a user need not have let the button go before it swings.
    virtual bool IsCanExcute() const { return mOwner->executionCom.shootNeedNow || isSteeredInPlay(*mOwner); }
    virtual NarratorEvent news() const { return eventOf(pType); }

    struct Aim { XVector2 dir; XNumber energy, speed; };
    /// Where his foot will be at it. From where a pass across is now, he would aim at quite another side.
    XVector2 meeting() const {
        return isSteeredInPlay(*mOwner) ? ball->GetVerticalPos(mOwner->positionAfter200ms.xz(), true) : ball->GetBasePositionWithoutDelayTime();
    }
    /// DRAWS.
    Aim aim(std::optional<XVector2> given = {}) const {
        const XVector2 from = CheckBallPos(*mOwner->match, meeting());
        const XNumber energy = GetCorrectEnergy(*mOwner, from, mOwner->executionCom.shootEnergy);
        const XVector2 dir =
            given ? *given : GetAutoShootDir(pType, *mOwner, from, wantedDir(*mOwner, from), energy);
        return {dir, energy, GetKickVelocity(*mOwner, pType, dir, energy).magnitude()};
    }
    static ShootActionResult withAim(ShootActionResult found, const Aim& aim) {
        found.kickDir = aim.dir;
        found.kickEnergy = aim.energy;
        return found;
    }
    /// He wants to stop it dead instead.
    bool isNeedBreakInPass() const {
        return mOwner->isInExpectGoal(XGoalHeadTypeEnum::Top_GetBall) && mOwner->motionEntity.NeedSpike();
    }
};

void XGoal_ShootBase::onExcute() {
    result = data().result;
    result.inputDir = mOwner->executionCom.shootDir;
    excuteArea3dRes(*mOwner, result.res);
    mOwner->setParameter(Player::pAngle, result.angleParam);
    mOwner->stateMachine->enterState(PlayerStateEnum::SimpleKick, touchParam(result.res.conf));
    setKickDirectionByDir(result.kickDir.x0z());
    const XNumber time = result.res.conf->preJudgeTime;
    const XVector3 velocity = GetKickVelocity(*mOwner, pType, result.kickDir, result.kickEnergy);
    ball->fakeKick(*mOwner, ball->GetPredictPos(time), velocity, time);
    begunWith = mOwner->executionCom.shootEnergy;
}

XGoal_ShootBase* askedShot(const Player&, bool isHeader);

/// His user has slid from the button of this shot to that of another one.
bool meansOtherShot(const Player& man, XGoalTypeEnum swings) {
    const XGoal_ShootBase* const asked = isKicked(swings) && isSteeredInPlay(man) ? askedShot(man, false) : nullptr;
    return asked && asked->pType != swings;
}

void XGoal_ShootBase::OnKick(XNumber kickTime) {
    using enum XGoalTypeEnum;
    // The foot that swings plays that one, if the ball is still there.
    if (meansOtherShot(*mOwner, pType) && CheckCanKickBall(kickTime) && shootsNow(*mOwner, kickTime, false)) return;
    GameMatch& match = *mOwner->match;
    XBufferManager& buffs = mOwner->property->manager_buffer;
    MatchStatiticsData& report = *mOwner->team->statiticsData;
    const XVector2 from = ball->position2D();
    // Who still holds the button cannot know how soon the ball is struck: he gets a good shot. What a whole swing charges is one; a low shot may be
    // harder, and a chip would fly too far.
    const XNumber good = pType == ShootPush ? 0.85_x : pType == ShootHighKick ? XNumber::half : 0.75_x;
    XNumber& charge = mOwner->executionCom.shootEnergy;
    if (isSteeredInPlay(*mOwner) && mOwner->pInputInfo.isPressing()) charge = std::max(charge, good);
    if ((pType == ShootPush || pType == ShootKick) && !mOwner->team->IsInRegion(Region::Attack_PenaltyArea, from))
        mOwner->ExecuteSpmoveBuff(SpmoveLogicId::ShootLongKick, true);
    if (isKicked(pType) && playedBefore(*mOwner).kicker != mOwner) {
        buffs.AddBuffer(BuffId::ShootFirst);
        mOwner->ExecuteSpmoveBuff(SpmoveLogicId::ShootFirst, true);
    }
    if (pType == ShootHighHead || pType == ShootHead) mOwner->ExecuteSpmoveBuff(SpmoveLogicId::Head, true);
    if (result.strunkId != 0) mOwner->ExecuteSpmoveBuff(SpmoveLogicId(result.strunkId), true);
    if (!PassKick::IsPlaceGoal(*mOwner)) startCommandAtBall(kickTime);
    if (!mOwner->oppTeam->IsInRegion(Region::PenaltyArea, from)) {
        if (match.isSpecialMatchLongRangeShot()) buffs.AddBuffer(BuffId::Activity_FarShoot_Shoot);
        ++report.longShootCount;
    }
    if (!CheckCanKickBallAndLookAtBallIfCouldnot(kickTime)) return;

    const bool isPlaced = pType == PlaceHighKick;
    const XVector2 stick = wantedDir(*mOwner, from);
    // Who takes a free kick without a stick has aimed before. Without a direction the ball would only go up.
    const bool hasAimed = isPlaced || (pType == ShootFreeKick && stick == XVector2::zero);
    const XVector2 wanted = hasAimed ? result.inputDir : stick;
    const XNumber energy = isPlaced ? mOwner->executionCom.passEnergy : mOwner->executionCom.shootEnergy * 100;
    KickResult kick = GetShootResult(pType, *mOwner, wanted, energy, result);
    ++report.shootKickCount;
    if (match.GetPracticeType() == PracticePropertyType::Shoot) noteShot(*mOwner, kick.v.magnitude());
    kickBall(*mOwner, kick.v, kickTime, {.result = &kick});
    if (ball->IsShootInDoor(*mOwner->oppTeam->OwnDoor)) ++report.shootHitCount;
    match.RequestDropBallControllAuthority();
    match.playSound3D(energy > 40 ? 5 : 19, ball->position);
    match.narrator->Focus(news(), mOwner);
    if (!isPlaced) return reportShot(*mOwner, pType, kick, result, begunWith);
    Player* receiver = mOwner->executionCom.passTarget;        // or whoever is nearest to where it comes down
    if (const PredictEquation* const flight = ball->GetPredictEquation(0); !receiver && flight) {
        XNumber time;
        receiver = mOwner->team->GetNearest(flight->GetPositionByHeight(body::head, time, true), mOwner, FormationPoint::Zero);
    }
    SetRecivePassPlayer(receiver);
    if (receiver) ball->SetReceiverID(receiver->ID);
}

struct XGoal_ShootKick final : XGoal_ShootBase {
    bool onCurrentGoalMustBreak(XGoalTypeEnum expectGoal) override {
        using enum XGoalTypeEnum;
        if (isNeedBreakInPass()) return true;
        const bool isOther = expectGoal == ShootPush || expectGoal == ShootHighKick;
        return pType != ShootHighKick && pType != ShootPush && isOther &&
               mOwner->getShotFoot() != FeetStatus::Neither && mOwner->hipsHeight() > hipsOfWhoLies;
    }

  protected:
    ShootActionResult look() override {
        const bool isFree = pType == XGoalTypeEnum::ShootFreeKick;
        const Aim wanted = isFree ? aim(mOwner->executionCom.shootDir) : aim();
        if (!isFree && !ShootChangeAgain(wanted.dir)) return {};
        const ShootActionDataModule::Wish wish{wanted.dir, wanted.speed, wanted.energy,
                                               !isFree || data().needInstepKick};
        return withAim(ShootActionDataModule::Instance().GetAnimationByInput(pType, *mOwner, wish), wanted);
    }

  private:
    /// While he shoots already, only for quite another direction, and neither too early nor too late.
    bool ShootChangeAgain(XVector2 correctDir) const {
        const ShootConfig& config = ShootConfig::Singleton();
        const Area3DDataConfigItem* const touch = mOwner->getCurA3dCfg();
        const XGoalTypeEnum running = mOwner->executionCom.mCurrentActionGoalType;
        if (!isKicked(running) || !touch) return true;
        if (running != pType && isSteeredInPlay(*mOwner)) return false;        // he has slid to it: see `OnKick`
        const XNumber time = mOwner->CurMotionTime();
        if (time <= config.shootMinBreakTime || touch->preJudgeTime - time <= config.shootMaxBreakTime) return false;
        return XVector2::Angle(result.forward.Rotate(-(result.dir - XNumber::half) * 45), correctDir) >= 35;
    }
};

struct XGoal_ShootHead final : XGoal_ShootBase {
  protected:
    ShootActionResult look() override {
        const Aim wanted = aim();
        return withAim(ShootHeadModule::Instance().GetAnimationByInput(pType, *mOwner, wanted.dir, wanted.speed),
                       wanted);
    }
};

// ---- from the spot ----

/// A corner or free kick through the air: played like a shot, meant for a team-mate.
struct XGoal_PlaceHighKick final : XGoal_ShootBase {
    void onExcute() override {
        XGoal_ShootBase::onExcute();
        result.inputDir = mOwner->motionEntity.needDirection.xz();
        if (PassKick::IsPlaceGoal(*mOwner)) startCommand(InputStatus::Doing);
    }

  protected:
    ShootActionResult look() override {
        const Execution& wanted = mOwner->executionCom;
        const XVector2 dir = mOwner->motionEntity.needDirection.xz(),
                       from = CheckBallPos(*mOwner->match, ball->GetBasePositionWithoutDelayTime());
        const XNumber energy = GetCorrectEnergy(*mOwner, from, wanted.passEnergy / 100),
                      speed = GetKickVelocity(*mOwner, pType, dir, energy).magnitude();
        const ShootActionDataModule& shots = ShootActionDataModule::Instance();
        return withAim(shots.GetAnimationByInput(pType, *mOwner, {dir, speed, energy, true}), {dir, energy, speed});
    }
    bool IsCanExcute() const override { return mOwner->executionCom.passNeedNow; }
    NarratorEvent news() const override {
        switch (mOwner->match->GameStateType()) {
            case MatchStateEnum::eCornerKick: return NarratorEvent::CornerKickPassHigh;
            case MatchStateEnum::FreeKick_Direct: case MatchStateEnum::FreeKick_InDirect:
                return NarratorEvent::FreeKickPassHigh;
            default: return NarratorEvent::None;
        }
    }
};

/// He has chosen his corner before he runs up.
struct XGoal_PenaltyKick final : XGoal_ShootBase {
    XGoalStatusEnum onCheckGoalStatus() override {
        data().result = look();
        return data().result.canShoot ? eUnaccomplished : eAccomplished;
    }
    void OnKick(XNumber kickTime) override;

  protected:
    ShootActionResult look() override {
        const Execution& wanted = mOwner->executionCom;
        const XVector2 from = CheckBallPos(*mOwner->match, ball->position2D()),
                       dir = GetCorrectInputDir(*mOwner, from, wanted.shootDir);
        const XNumber energy = wanted.shootAuto ? 1 : GetCorrectEnergy(*mOwner, from, wanted.shootEnergy),
                      speed = GetKickVelocity(*mOwner, pType, dir, energy).magnitude();
        const ShootActionDataModule& shots = ShootActionDataModule::Instance();
        return withAim(shots.GetAnimationByInput(pType, *mOwner, {dir, speed, energy, data().needInstepKick}),
                       {dir, energy, speed});
    }
};

void XGoal_PenaltyKick::OnKick(XNumber kickTime) {
    GameMatch& match = *mOwner->match;
    startCommand(InputStatus::Doing);
    ++mOwner->team->statiticsData->penaltyCount;
    ++mOwner->oppTeam->statiticsData->bePenaltyCount;
    if (match.halfState != HalfType::PenaltyGoalBattle) ++mOwner->team->statiticsData->shootKickCount;
    const XNumber energy = std::max(20_x, mOwner->executionCom.shootEnergy * 100);
    KickResult kick = GetShootResult(pType, *mOwner, result.kickDir, energy, result);
    kickBall(*mOwner, kick.v, kickTime, {.result = &kick});
    match.playSound3D(energy > 40 ? 5 : 19, ball->position);
    ball->SetTargetPoint(mOwner->executionCom.penaltyKickTargetPoint);
    match.RequestDropBallControllAuthority();
    match.narrator->Focus(NarratorEvent::PenaltyKick, mOwner);
}

/// Waits behind the ball until the whistle.
struct XGoal_PenaltyKickStartUp final : XBaseActionGoal {
    XGoalStatusEnum onCheckGoalStatus() override { return eUnaccomplished; }
    void onExcute() override {
        mOwner->stateMachine->enterState(PlayerStateEnum::SimpleAnimation,
                                         SimpleAnimationParam{AnimationHashs::Penalties_start});
    }
};

/// To where a ball in the air drops: a little goalwards of it.
struct XGoal_ShootVirtuosityRunToPoint final : XBaseActionGoal {
    XGoalStatusEnum onCheckGoalStatus() override {
        const XVector2 crossing = GetPlayer2BallLineCrossPoint(*mOwner, *ball);
        const XVector3 basic = CommonRunToPoint::GetBasicPoint(*mOwner, RunToPointType::ShootKick, false, true);
        const XVector2 back = (mOwner->team->OwnDoor->getCenter() - mOwner->oppTeam->OwnDoor->getCenter()).normalized();
        const XVector3 place = basic - back.x0z() * XNumber::half - ball->curVelDirectionH.x0z() * 0.25_x;
        mOwner->motionEntity.pMoveTargetPoint = CommonRunToPoint::AvoidTargetPointOutRange(
            *mOwner->match, CommonRunToPoint::AdjustStopPoint(*mOwner, place, crossing, true));
        return eAccomplished;
    }
};

/// The shooter despairs, his team-mates pity him or complain, opponents are relieved.
struct XGoal_ShootingNoGoal final : XBaseActionGoal {
    Player* shootPlayer = nullptr;
    FIELDS(XGoal_ShootingNoGoal, shootPlayer)

    void onEnter() override { shootPlayer = nullptr; }
    XGoalStatusEnum onCheckGoalStatus() override {
        shootPlayer = ball->teamBlastKicker;
        const Player* const other = ball->teamAlastKicker;
        if (other && other->team && (other->team->isLeft() ? ball->position.x > 0 : ball->position.x < 0))
            shootPlayer = ball->teamAlastKicker;
        return shootPlayer ? eUnaccomplished : eAccomplished;
    }
    void onExcute() override {
        const auto* const row = ShootingNoGoalModule::Instance().GetConfigByType1(reaction());
        if (!row || row->hashs.empty()) return;
        const int gesture = row->hashs[size_t(XRandom::Range(0, int(row->hashs.size())))];
        mOwner->stateMachine->enterState(PlayerStateEnum::SimpleAnimation, SimpleAnimationParam{gesture});
    }

  private:
    int reaction() const {
        if (mOwner == shootPlayer) return 1;
        if (mOwner->team == shootPlayer->team)
            return XVector2::Distance(mOwner->Position2D, ball->LastOutPosition.xz()) < 15 ? 2 : 3;
        if (mOwner->IsGk()) return 4;
        const bool isUsers = mOwner->team->controllerType == ControllerType::Manual;       // who wants to see his men glad
        return isUsers || XIntMath::Abs(mOwner->Position2D.x - mOwner->team->GetBackLine()) < 5 ? 5 : 6;
    }
};

constexpr GoalKind kinds[] = {
    {XGoalTypeEnum::ShootKick, goalClass<XGoal_ShootKick>},
    {XGoalTypeEnum::ShootVirtuosity, goalClass<XGoal_ShootKick>},
    {XGoalTypeEnum::ShootPush, goalClass<XGoal_ShootKick>},
    {XGoalTypeEnum::ShootFreeKick, goalClass<XGoal_ShootKick>},
    {XGoalTypeEnum::ShootHighKick, goalClass<XGoal_ShootKick>},
    {XGoalTypeEnum::ShootHead, goalClass<XGoal_ShootHead>},
    {XGoalTypeEnum::ShootLowKick, goalClass<XGoal_ShootHead>},
    {XGoalTypeEnum::ShootHighHead, goalClass<XGoal_ShootHead>},
    {XGoalTypeEnum::PlaceHighKick, goalClass<XGoal_PlaceHighKick>},
    {XGoalTypeEnum::PenaltyKick, goalClass<XGoal_PenaltyKick>},
    {XGoalTypeEnum::PenaltyKickStartUp, goalClass<XGoal_PenaltyKickStartUp>},
    {XGoalTypeEnum::ShootKickAdjustAngle, goalClass<XGoal_PassKickAdjustAngle>},
    {XGoalTypeEnum::ShootHighKickAdjustAngle, goalClass<XGoal_PassKickAdjustAngle>},
    {XGoalTypeEnum::ShootKickRunToPoint, goalClass<RunToKick<RunToPointType::ShootKick>>},
    {XGoalTypeEnum::ShootHighKickRunToPoint, goalClass<RunToKick<RunToPointType::ShootKick>>},
    {XGoalTypeEnum::ShootVirtuosityRunToPoint, goalClass<XGoal_ShootVirtuosityRunToPoint>},
    {XGoalTypeEnum::ShootingNoGoal, goalClass<XGoal_ShootingNoGoal>},
};

/// What he is asked for, with the foot or the head: the first such shot of its tree.
XGoal_ShootBase* askedShot(const Player& man, bool isHeader) {
    using enum XGoalHeadTypeEnum;
    const XGoalHeadTypeEnum asked = man.executionCom.inputGoalType;
    if (asked != Top_Shoot && asked != Top_ShootPush && asked != Top_ShootFlip) return nullptr;
    const TopGoal* const top = man.pXGoalManager->GetHeadGoal(asked);
    const auto* const tree = top ? dynamic_cast<const XBaseConditionGoal*>(top->goal.get()) : nullptr;
    if (!tree) return nullptr;
    for (const auto& part : tree->mChilds) {
        auto* const shot = dynamic_cast<XGoal_ShootBase*>(part.get());
        if (shot && (dynamic_cast<XGoal_ShootHead*>(shot) != nullptr) == isHeader) return shot;
    }
    return nullptr;
}

}  // namespace

bool shootsNow(Player& man, XNumber kickTime, bool isHeader) {
    XGoal_ShootBase* const shot = kicksAtOnce(man) && !isTackled(man) ? askedShot(man, isHeader) : nullptr;
    if (!shot) return false;
    man.pXGoalManager->goOnAs(*shot);
    shot->strike(kickTime);
    return true;
}

bool XBaseKickGoal::shootsInstead(XNumber kickTime) {
    constexpr XNumber leg = 0.7_x;                     // metres
    const XVector2 place = ball->GetPredictPos(kickTime).xz();
    return mOwner->oppTeam->IsInRegion(Region::PenaltyArea, place) && XVector2::Distance(place, mOwner->position2D()) < leg &&
           shootsNow(*mOwner, kickTime, mOwner->getCurA3dCfg()->anim_type == TouchType::Head);
}

extern const std::span<const GoalKind> shootingGoals = kinds;
