// Saves: he looks for a movement that gets his hands to the ball, holds it or turns it away, and dives in vain where
// nothing else is left.
#include "animation/avatar.h"
#include "animation/skeleton.h"
#include "config/settings/constants.h"
#include "config/settings/goalkeeping.h"
#include "football/animation_hashes.h"
#include "football/battle_report.h"
#include "match/ball/flight_segment.h"
#include "match/ball/football.h"
#include "match/decisions/attribute_contest.h"
#include "match/decisions/run_to_ball.h"
#include "match/decisions/shots.h"
#include "match/game_match.h"
#include "match/goals/goal_kinds.h"
#include "match/goals/head_goal.h"
#include "match/narrator.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/ground_data.h"
#include "match/player/motion_records.h"
#include "match/player/property.h"
#include "match/report.h"
#include "match/team/match_team.h"
#include "match/team/statistics.h"
#include "match/touches/area_checker.h"
#include "match/touches/goalkeeping.h"
#include "match/touches/touch_areas.h"
#include "match/touches/touch_fit.h"
#include "match/touches/touches.h"
#include "math/geometry2d.h"
#include "modules/goal_tables.h"

using enum CatchType;
using enum XGoalStatusEnum;
using Region = GroundDataConfig::RegionData;

namespace {

struct XGoal_CatchingBall : XBaseActionGoal {
    std::optional<CatchType> mActionType;              ///< what he tries; empty until he has looked
    CatchType mTempCatchType = None;                   ///< what the save that was found makes of the ball
    Area3DResult mTmpResult;                           ///< that save
    bool isSuccessActionCanUse = false;                ///< drawn: he dares to hold it with an opponent at him
    ShootDefendData sd;
    int playedSave = 0;                                ///< the animation that he has begun
    FIELDS(XGoal_CatchingBall, mActionType, mTempCatchType, mTmpResult, isSuccessActionCanUse, sd, playedSave)

    void onEnter() override;
    void onLeave() override;
    void onLeave_Child() override { mOwner->motionEntity.catchType = None; }
    XGoalStatusEnum onCheckGoalStatus() override;
    void onExcute() override;

  protected:
    virtual const GkSaveAreaModule::Zones& getZones(CatchType type, int cheatAngle) const {
        return GkSaveAreaModule::Instance().getCatchZones(type, *ball, *mOwner, cheatAngle);
    }
    /// Whether he would go there at all.
    virtual bool OnArea3DCondition(XVector3 /*touchPoint*/) { return true; }

    bool checkZones(CatchType type);                   ///< as he stands, then turned ever farther
    bool checkZones(CatchType type, int cheatAngle);
    bool CheckN0NeedDefaultAction(XNumber distance, XNumber angle) const;   ///< there is no need to throw himself

  private:
    BallOffset getOffset(const Area3DDataConfigItem& zone, int cheatAngle, bool touches) const;
    bool accepts(const Area3DDataConfigItem& zone, CatchType type, int cheatAngle);
    bool staysInArea(const Area3DDataConfigItem& zone, int cheatAngle) const;
    bool parriesAside(const Area3DDataConfigItem& zone, int cheatAngle, XVector3 touchPoint) const;
    bool comesAtHim() const;
    bool isHoldable() const;
    bool mayHold(const Area3DDataConfigItem& zone) const;
    XVector3 stretch();
    bool isOver() const;
    void noteShot() const;
    void onCatchSuccess(XNumber kickTime);
    void onCatchOff(XNumber kickTime);
    XVector3 turnedAside(XVector3 way) const;
    void onCatchUpTime();

    XNumber ballSpeed() const { return ball->curVelocity.ignoreY().magnitude(); }
    bool isShot() const {
        return ball->CheckKickType(BallKickType::Shoot) || ball->CheckKickType(BallKickType::FreeKick);
    }
    bool isOnPitch(XVector3 place) const { return !mOwner->match->groundData->IsOut(place.xz(), ball->radius); }
    bool isInOwnArea(XVector2 place) const {
        const Region* const area = mOwner->team->GetRegion(Region::PenaltyArea);
        return area && area->CheckIn(place, ball->radius);
    }
};

// ---- which movement? ----

/// The ball as he will see it; close to the ground all balls are alike. For a user's shot that he has read he stretches,
/// and for a penalty.
BallOffset XGoal_CatchingBall::getOffset(const Area3DDataConfigItem& zone, int cheatAngle, bool touches) const {
    const bool isFooled = mOwner->motionEntity.isCanSeeFakerBallLine && ball->lastFaker;
    const BallPathType path = isFooled ? BallPathType::Fake : BallPathType::Normal;
    BallOffset offset = ::getOffset(*mOwner, zone.preJudgeTime, cheatAngle, 0, path);
    offset.Pos.y = std::max(offset.Pos.y, 0.15_x);
    const bool stretches = touches && (hasReadShot(*mOwner) || ball->CheckKickType(BallKickType::PenaltyKick));
    offset.Size = stretches ? offset.Size + XVector3(0.3_x, 0, XNumber::half) : XVector3::zero;
    return offset;
}

/// The whole way of his body while he holds the ball.
bool XGoal_CatchingBall::staysInArea(const Area3DDataConfigItem& zone, int cheatAngle) const {
    const PointList* const way = GkSaveAreaModule::Instance().getCatchMoveCfgs(zone.animHash);
    if (!way) return true;
    const XVector3 ahead = getCheatForward(*mOwner, cheatAngle), right = XVector3::Cross(XVector3::up, ahead);
    return std::ranges::all_of(*way, [&](XVector2 step) {
        return isInOwnArea((mOwner->position() + ahead * step.y + right * step.x).xz());
    });
}

/// Neither outside of his area nor into his own goal.
bool XGoal_CatchingBall::parriesAside(const Area3DDataConfigItem& zone, int cheatAngle, XVector3 touchPoint) const {
    if (!isInOwnArea(touchPoint.xz())) {
        XLogger::LogError(formatText("因为会扑球到禁区外 所以取消扑球:{0}", zone.id));
        return false;
    }
    const XVector3 way =
        zone.kickOutDir.rotate(QAVBoneUtils::NormalizedYaw(mOwner->Yaw + cheatAngle + zone.rootYaw_KickOutFrame));
    if (way.x == 0 || way.y >= 0.707_x) return true;
    const DoorPlane& mouth = mOwner->team->OwnDoor->mForwardPlane;
    const XNumber time = (mouth.pos01.x - touchPoint.x) / way.x, z = touchPoint.z + way.z * time;
    const auto [least, most] = std::minmax(mouth.pos01.z, mouth.pos04.z);
    return time <= 0 || z <= least || z >= most;
}

/// A user's shot at his body: there he parries only the hardest ones.
bool XGoal_CatchingBall::comesAtHim() const {
    constexpr XNumber body = 1.25_x, hard = 24;
    const XVector2 way = ball->curVelDirectionH, toHim = mOwner->position2D() - ball->position2D();
    return hasReadShot(*mOwner) && ballSpeed() < hard && XIntMath::Abs(XVector2::Dot(toHim, {way.y, -way.x})) < body;
}

/// Not too fast for him.
bool XGoal_CatchingBall::isHoldable() const {
    return mOwner->catchsuccessValue || comesAtHim() ||
           ballSpeed() < GoalKeeperConfig::Singleton().GetGKCatchSuccessBallSpeed(ball->LastIsHeadShoot());
}

/// Nor for this movement. He need not wait for a dribbler, who touches it all the time.
bool XGoal_CatchingBall::mayHold(const Area3DDataConfigItem& zone) const {
    const auto* const limits = GkSaveAreaModule::Instance().getGKCatchSuccessConfigById(zone.id);
    if (limits && (ballSpeed() >= limits->speedValue ||
                   (!ball->CheckKickType(BallKickType::Dribble) &&
                    mOwner->match->realTimePassed - ball->lastBeKickedTime <= limits->timeValue))) return false;
    return isHoldable();
}

bool XGoal_CatchingBall::accepts(const Area3DDataConfigItem& zone, CatchType type, int cheatAngle) {
    Player& keeper = *mOwner;
    const bool touches = type == CatchSuccess || type == CatchOff;
    const XVector3 touchPoint = ball->GetPredictPos(zone.preJudgeTime);
    if (!couldCheatAngle(zone, cheatAngle) || (touches && !isOnPitch(touchPoint))) return false;
    mTmpResult = {.conf = &zone};
    if (!checkIn(zone, getOffset(zone, cheatAngle, touches), mTmpResult)) return false;
    mTmpResult.cheatAngle = cheatAngle;
    if (type == CatchSuccess && !staysInArea(zone, cheatAngle)) {
        ball->lastKickData.isDangerBall = true;
        return false;
    }
    if (!OnArea3DCondition(touchPoint)) return false;
    keeper.match->report->SaveBRTeamShootPlanCCount(keeper, ballSpeed());

    if (type == CatchOff && !parriesAside(zone, cheatAngle, touchPoint)) return false;
    const bool isTooLow = zone.id >= 1527 && zone.id <= 1530 && ball->position.y > 2;
    if (type == CatchFailure && (isTooLow || !isInOwnArea(keeper.position2D()))) return false;
    if (IsBlockedWithBall(keeper, touchPoint, zone)) return false;
    const GoalKeeperConfig& config = GoalKeeperConfig::Singleton();
    const bool isHeader = ball->LastIsHeadShoot(), isBeaten = keeper.executionCom.roll_shoot_gk == 2;
    if (touches && isBeaten && zone.preJudgeTime > SyncSetting::ms233 &&
        ballSpeed() >= config.GetGKCatchingRollBallSpeed(isHeader)) return false;      // only by reflex
    if (!isShot()) keeper.catchsuccessValue = keeper.catchoffValue = true;     // a shot has drawn them
    if (type == CatchSuccess) return mayHold(zone);
    return type != CatchOff || keeper.catchoffValue || ballSpeed() < config.GetGKCatchOffBallSpeed(isHeader);
}

bool XGoal_CatchingBall::checkZones(CatchType type, int cheatAngle) {
    for (const Area3DDataConfigItem* const zone : getZones(type, cheatAngle)) {
        if (!accepts(*zone, type, cheatAngle)) continue;
        const Execution& drawn = mOwner->executionCom;
        const bool isFast =
            ballSpeed() >= GoalKeeperConfig::Singleton().GetGKCatchingRollBallSpeed(ball->LastIsHeadShoot());
        mTempCatchType = type;
        sd = {drawn.roll_shoot_success, drawn.roll_shoot_gk, type != CatchFailure,
              drawn.roll_shoot_gk != 2 || (type != CatchOff && isFast)};
        return true;
    }
    return false;
}

bool XGoal_CatchingBall::checkZones(CatchType type) {
    // Only who comes out falls for a feint, and only for one of the man who has the ball.
    const Player* const rival = mOwner->oppTeam->GetControllPlayer();
    bool& isFooled = mOwner->motionEntity.isCanSeeFakerBallLine;
    isFooled = top->type == XGoalHeadTypeEnum::Top_GK_ComeOut && rival &&
               rival->Goal() == XGoalHeadTypeEnum::Top_GetBall;
    for (const int angle : CheatAngles) if (checkZones(type, angle)) return true;
    return isFooled = false;
}

// ---- hold it or parry it? ----

void XGoal_CatchingBall::onEnter() {
    mActionType.reset();
    const bool isFarShot = mOwner->match->isSpecialMatchLongRangeShot() && isShot() && !isInOwnArea(ball->position2D());
    if (isFarShot) mOwner->property->manager_buffer.AddBuffer(BuffId::Activity_FarShoot_GK);
}
void XGoal_CatchingBall::onLeave() { mOwner->property->manager_buffer.RemoveBuffer(BuffId::Activity_FarShoot_GK); }

bool XGoal_CatchingBall::CheckN0NeedDefaultAction(XNumber distance, XNumber angle) const {
    if (XVector3::Distance(ball->position, mOwner->position()) > distance) return true;
    if (XVector2::Angle(ball->curVelDirectionH, mOwner->Forward2D) > angle) return false;
    return isOnPitch(ball->positionAfter100ms);
}

/// It is slow or comes from far away, and does not drop into the goal behind him.
bool XGoal_CatchingBall::isOver() const {
    const GoalKeeperConfig& config = GoalKeeperConfig::Singleton();
    const bool isEasy = ballSpeed() <= config.GKCatchingSuccessBallSpeed ||
                        XVector3::Distance(ball->lastKickData.lastKickPos, mOwner->position()) > 50;
    if (!isEasy || !isOnPitch(ball->positionAfter100ms)) return false;
    const XVector2 next = ball->positionAfter333ms.xz(), way = next - mOwner->position2D();
    const bool dropsBehind = ball->position.y > JudgeGKCatchingBallMovePoint::getGKTouchBallHeight(*mOwner) &&
                             !isOnPitch(ball->positionAfter333ms) && XVector2::Angle(mOwner->Forward2D, way) > 100 &&
                             way.magnitude() > config.CrossGKDistance;
    return !dropsBehind;
}

XGoalStatusEnum XGoal_CatchingBall::onCheckGoalStatus() {
    const GoalKeeperConfig& config = GoalKeeperConfig::Singleton();
    if (getJudgeGKCatchingBallMovePoint(*mOwner).IsInCatchingBallReactionTime()) return eAccomplished;
    const XNumber control =
        PropertyPercentage1::calValue(mOwner->property->GetPropertyValue(PropertyType::gk_controlball), 1);
    isSuccessActionCanUse =
        XRandom::Success(100 * (config.isSuccessActionCanUse_min + config.isSuccessActionCanUse_add * control));
    const bool isHard = !comesAtHim() && ((mOwner->motionEntity.isGKUrgency && !isSuccessActionCanUse) ||
                                          ballSpeed() >= config.GKCatchingOffBallSpeed || (hasReadShot(*mOwner) && !isHoldable()));
    mActionType = isHard ? CatchOff : CatchSuccess;
    if (checkZones(*mActionType)) return eUnaccomplished;
    if (ball->lastKickData.isDangerBall) {
        mActionType = CatchOff;
        if (checkZones(CatchOff)) return eUnaccomplished;
    }
    if (isOver()) return eAccomplished;
    if (mActionType == CatchSuccess) {
        if (CheckN0NeedDefaultAction(config.GKCatchOffDistance, 80)) return eAccomplished;
        if (checkZones(CatchOff)) return eUnaccomplished;
        mActionType = CatchOff;
    }
    return !CheckN0NeedDefaultAction(config.GKCatchFailureDistance, 75) && checkZones(CatchFailure) ? eUnaccomplished
                                                                                                    : eAccomplished;
}

// ---- the save ----

void XGoal_CatchingBall::noteShot() const {
    const auto skill = [](const Player& player, PropertyType type) {
        return player.property->GetPropertyValue(type).round();
    };
    auto& shot = mOwner->match->report->tmpBRShootData;
    shot.shoot_gk_plan = sd.shootPlan;
    shot.shoot_hit_result = sd.shootSuccess;
    shot.execute_miss = sd.gk_plan_miss;
    shot.property_gk_saveball = skill(*mOwner, PropertyType::gk_saveball);
    shot.property_gk_reaction = skill(*mOwner, PropertyType::gk_reaction);
    shot.property_gk_controlball = skill(*mOwner, PropertyType::gk_controlball);
    if (const Player* const shooter = ball->pLastKickPlayer(); shooter && ball->CheckKickType(BallKickType::Shoot))
        shot.property_shoot = skill(*shooter, PropertyType::shoot);
    MatchStatiticsData& statistics = *mOwner->team->statiticsData;
    if (statistics.hostIsPlayTeam) statistics.shootDefendData.push_back(sd);
}

/// A user's shot flies straight on into his corner: the goalkeeper gets over to it, and the ball is not bent to his hands.
XVector3 XGoal_CatchingBall::stretch() {
    if (!hasReadShot(*mOwner)) return {};
    const XVector2 along = ball->curVelDirectionH, bent = mTmpResult.ballFix.xz();
    const XVector3 aside = (bent - along * XVector2::Dot(bent, along)).x0z();
    mTmpResult.ballFix -= aside;
    return -aside;
}

void XGoal_CatchingBall::onExcute() {
    const Area3DDataConfigItem& zone = *mTmpResult.conf;
    noteShot();
    const XVector3 stretched = stretch();
    excuteArea3dRes(*mOwner, mTmpResult);
    mOwner->setParameter(Player::pGKSave_X, mTmpResult.XParam);
    mOwner->setParameter(Player::pGKSave_Y, mTmpResult.YParam);
    mOwner->setParameter(Player::pGKSave_Z, mTmpResult.ZParam);
    mOwner->motionEntity.catchType = mTempCatchType;
    playedSave = zone.animHash;

    const GkCatchBallFailConfigItem* const getsUp = PlayerDataModule::Instance().getCatchUpData(playedSave);
    const XNumber breakTime = getsUp ? getsUp->breakTime : 0;
    const TimedCall upTime = getsUp ? TimedCall([this](XNumber) { onCatchUpTime(); }) : TimedCall();
    if (mTempCatchType == CatchFailure) {
        mOwner->stateMachine->enterState(PlayerStateEnum::SimpleAnimationEvent,
                                         SimpleAnimationEventParam{playedSave, breakTime, upTime});
        mOwner->match->narrator->Focus(NarratorEvent::GKCatchFailure, mOwner);
    } else {
        const bool holds = mTempCatchType == CatchSuccess;
        mOwner->MotionRevise_NoPatchTime();
        mOwner->stateMachine->enterState(
            PlayerStateEnum::CatchBall,
            CatchBallParam{playedSave, zone.preJudgeTime, zone.preJudgeTimeOut,
                           [=, this](XNumber time) { holds ? onCatchSuccess(time) : onCatchOff(time); },
                           [this] { return mOwner->motionEntity.kickBallCount; }, breakTime, upTime, stretched});
    }
    if (mOwner->rootAniCtrl) mOwner->rootAniCtrl->StopBody();
    startCommand(InputStatus::Doing);
    mActionType.reset();
    if (!ball->CheckKickType(BallKickType::Shoot)) return;
    MatchReport& report = *mOwner->match->report;
    report.SaveBRGoalKeeperDetail(int(mTempCatchType), zone.id, *mOwner);
    if (mTempCatchType != CatchFailure) report.SaveBRTeamShootPlanDCount(*mOwner, false);
}

void XGoal_CatchingBall::onCatchSuccess(XNumber kickTime) {
    GameMatch& match = *mOwner->match;
    const MatchStateEnum state = match.GameStateType();
    if (!CheckCanKickBallAndLookAtBallIfCouldnot(kickTime) ||
        (state != MatchStateEnum::eRunning && state != MatchStateEnum::PenaltyKick)) return;
    MatchTeam& team = *mOwner->team;
    if (ball->CheckKickType(BallKickType::PenaltyKick)) ++team.statiticsData->bePenaltySavedCount;
    ball->ResetKickCount();
    ball->stopFake();
    ball->setLastKickPlayer(mOwner);
    ball->SetKickType(BallKickType::CatchingBallSuccess);
    team.pGoalKeeperTimeCountDown.setProperty(10);
    mOwner->executionCom.keeperInputType = KeeperInputType::HoldMove;
    ++team.statiticsData->divingSaveCount;
    team.statiticsData->RecordExBattleInfo(ExBattleInfo::EventType::GKCatchSuccess, *mOwner);
    match.playSound3D(2, ball->position);
    match.onCatchingBall(mOwner->camp);
    mOwner->motionEntity.kickBallCount = ball->kickedCount;
    mOwner->motionEntity.kickBallPathType = BallPathType::Normal;
    match.narrator->Focus(NarratorEvent::GKCatchSuccess, mOwner);
    match.report->SaveBRShootDetail(false, true);
    match.takeMoment(MomentType::CatchSuccess, *mOwner);
}

/// Never back before their feet: near his line past the post, for a corner, else far to the side. It must not roll along the line: from there
/// it goes out beside the goal, and between the posts it has to come off the line first.
XVector3 XGoal_CatchingBall::turnedAside(XVector3 way) const {
    constexpr XNumber nearLine = 3.5_x, onLine = 0.3_x, besidePost = 1.5_x, ahead = 0.3_x;
    const GoalDoor& goal = *mOwner->team->OwnDoor;
    const XVector2 from = ball->position2D();
    const int out = XIntMath::Sign(goal.getCenter().x);
    const XNumber toLine = out * (goal.getCenter().x - from.x), off = XIntMath::Abs(from.y);
    const int side = (off > 1 ? from.y : way.z) < 0 ? -1 : 1;
    const XNumber past = std::max(goal.HalfWidth() + besidePost, off + 1) * side - from.y;
    const bool isBeside = off > goal.HalfWidth(), isNear = toLine < nearLine && (isBeside || toLine > onLine);
    const XNumber beyond = isBeside ? std::max(toLine, XNumber::one) : toLine;
    const XVector2 aside = (isNear ? XVector2(out * beyond, past) : XVector2(-out * ahead, side)).normalized();
    return (aside * way.xz().magnitude()).x0z() + XVector3::up * way.y;
}

void XGoal_CatchingBall::onCatchOff(XNumber kickTime) {
    if (!CheckCanKickBallAndLookAtBallIfCouldnot(kickTime)) return;
    GameMatch& match = *mOwner->match;
    if (ball->CheckKickType(BallKickType::PenaltyKick)) ++mOwner->team->statiticsData->bePenaltySavedCount;
    XNumber speed = std::min(0.45_x * ball->curVelocity.magnitude(), GoalKeeperConfig::Singleton().maxSpeed_catchOff);
    if (pType == XGoalTypeEnum::GoalKeeper_Clearance) speed = std::max(speed, XNumber(15));

    const XVector3 ballWay = ball->curVelocity.normalized();
    XVector3 way = GetMotionKickDir(*mOwner);
    if (way == XVector3::zero) way = ballWay;
    if (isShot() && pType == XGoalTypeEnum::GoalKeeper_CatchingBall) way = turnedAside(way.normalized());
    const GoalDoor& goal = *mOwner->team->OwnDoor;
    const auto goesIn = [&] {
        const XVector2 from = ball->position2D(), to = from + way.xz() * 100;
        return Math2D::Point_Cross_SegmentAndSegment(from, to, goal.upPosition(), goal.downPosition()).has_value();
    };
    for (int turn = 0; turn < 10 && goesIn(); ++turn) way = XQuaternion::AngleAxis(36, ballWay) * way;

    kickBall(*mOwner, way.normalized() * speed, kickTime);
    ball->SetKickType(BallKickType::CatchingBallKeepOff);
    match.playSound3D(9, ball->position);
    match.RequestDropBallControllAuthority();
    match.narrator->Focus(NarratorEvent::GKCatchOff, mOwner);
    match.report->SaveBRShootDetail(false, true);
    match.takeMoment(MomentType::CatchOff, *mOwner);
}

/// He has not got it: up, and towards it.
void XGoal_CatchingBall::onCatchUpTime() {
    const GameMatch& match = *mOwner->match;
    if (match.GameStateType() != MatchStateEnum::eRunning || match.authorityController == mOwner ||
        match.halfState == HalfType::PenaltyGoalBattle) return;
    const GkCatchBallFailConfigItem* const getsUp = PlayerDataModule::Instance().getCatchUpData(playedSave);
    const XNumber angle = Math2D::Angle_Dir2Dir(mOwner->Forward2D, ball->GetBasePositionPre() - mOwner->position2D());
    mOwner->stateMachine->enterState(PlayerStateEnum::AdjustForwardToBall,
                                     AdjustForwardToBallParam{getsUp->GetUpAnimHashByAngle(angle), 10, 150});
}

// ---- only away with it ----

/// For balls that are in the opponents' reach, or come loose towards him.
struct XGoal_GKClearance final : XGoal_CatchingBall {
    XGoalStatusEnum onCheckGoalStatus() override {
        return mOwner->IsGk() && isThreat() && checkZones(CatchOff) ? eUnaccomplished : eAccomplished;
    }

  private:
    bool isThreat() const {
        if (const Player* const owner = ball->controlledPlayer()) return owner->camp != mOwner->camp;
        const PredictEquation* const flight = ball->GetPredictEquation(0);
        if (!flight) return false;
        const Player* const kicker = ball->pLastKickPlayer();
        const BallKickType kick = ball->LastKickType();
        const bool isPass = kick >= BallKickType::Pass && kick <= BallKickType::PassThroughHigh;
        return flight->isHigh || !kicker || kicker->camp != mOwner->camp || !isPass;
    }
};

// ---- penalties ----

/// He dives into the part of the goal for which he has decided, and saves only what comes there.
struct XGoal_PenaltyGKCatch final : XGoal_CatchingBall {
    bool isPenltyCatchSuper = false;                   ///< drawn: he sees where it goes
    FIELDS_WITH_BASE(XGoal_PenaltyGKCatch, XGoal_CatchingBall, isPenltyCatchSuper)

    void onEnter() override {
        XGoal_CatchingBall::onEnter();
        isPenltyCatchSuper = mOwner->property->CheckSpmove(SpmoveLogicId::PenltyCatchSuper);
    }
    XGoalStatusEnum onCheckGoalStatus() override;
    void onExcute() override {
        XGoal_CatchingBall::onExcute();
        if (isPenltyCatchSuper) mOwner->ShowSpmoveByLogicId(SpmoveLogicId::PenltyCatchSuper);
        mOwner->executionCom.penaltyGKNeedCatch = false;
    }

  private:
    int& area() const { return mOwner->executionCom.penaltyGKArea; }
    const GkSaveAreaModule::Zones& getZones(CatchType type, int cheatAngle) const override {
        static const GkSaveAreaModule::Zones none;
        if (type != CatchFailure) return XGoal_CatchingBall::getZones(type, cheatAngle);
        const GkSavePenalty2ConfigItem* const row = GKSavePenaltyModule::Instance().GetConfigByArea(area());
        return row ? row->MissZones : none;
    }
    bool OnArea3DCondition(XVector3 touchPoint) override {
        const int there = GKSavePenaltyModule::GetPenaltyDoorArea(*mOwner->team, touchPoint);
        if (isPenltyCatchSuper) area() = there;
        return area() == there;
    }
    void chooseArea() const;
};

void XGoal_PenaltyGKCatch::chooseArea() const {
    const XVector2 chosen = mOwner->executionCom.penaltyInputPoint;
    area() = GKSavePenaltyModule::GetPenaltyDoorAreaRatio(*mOwner->team->OwnDoor, chosen);
    if (!isPenltyCatchSuper) return;
    XNumber time;
    const XNumber way = XIntMath::Abs(ball->position.x - mOwner->team->GetBottomLine());
    const XVector3 there = ball->GetBallPredictPosByDistance(way, time);
    if (time > 0) area() = GKSavePenaltyModule::GetPenaltyDoorArea(*mOwner->team, there);
}

XGoalStatusEnum XGoal_PenaltyGKCatch::onCheckGoalStatus() {
    if (!mActionType) chooseArea();
    if (!mOwner->executionCom.penaltyGKNeedCatch) return eAccomplished;
    for (const CatchType type : {CatchSuccess, CatchOff}) {
        mActionType = type;
        for (const int angle : {0, 15, -15, 30, -30, 45, -45}) if (checkZones(type, angle)) return eUnaccomplished;
    }
    if (CheckN0NeedDefaultAction(area() == 7 ? 3.5_x : 5, 80)) return eAccomplished;
    const GkSaveAreaModule::Zones& misses = getZones(CatchFailure, 60);
    if (misses.empty() || !misses.front()) return eAccomplished;
    mTempCatchType = CatchFailure;
    mTmpResult = {.XParam = XNumber::half, .YParam = XNumber::half, .ZParam = XNumber::half, .conf = misses.front()};
    return eUnaccomplished;
}

// ---- before the save ----

/// Near enough for one.
bool arrivesInCatchingArea(Player& keeper) {
    const XVector2 way = keeper.ball->position2D() - keeper.position2D(), speed = keeper.ball->curVelocity.xz();
    const XVector2 along = (speed == XVector2::zero ? way : -speed).normalized(), aside(along.y, -along.x);
    return XIntMath::Abs(XVector2::Dot(way, aside)) <= 30 && XIntMath::Abs(XVector2::Dot(way, along)) <= 30;
}

/// Stands ready where he will meet the ball. Until he is there the next goal brings him to that place.
struct XGoal_WaitingForCatching final : XBaseActionGoal {
    XGoalStatusEnum onCheckGoalStatus() override {
        const XVector2 target = getJudgeGKCatchingBallMovePoint(*mOwner).movePoint;
        if (!needsToMove(target)) return eUnaccomplished;
        mOwner->motionEntity.pMoveTargetPoint = target.x0z();
        return eAccomplished;
    }
    void onExcute() override {
        mOwner->MotionRevise_NoPatchTime();
        mOwner->setTargetMoveSpeed(0);
        mOwner->setParameter(Player::pFrequency, 1);
        mOwner->UpdateMoveSpeed(0);
        mOwner->stateMachine->enterState(PlayerStateEnum::SimpleAnimation,
                                         SimpleAnimationParam{AnimationHashs::GK_ReadyToSave_Stand});
    }

  private:
    bool needsToMove(XVector2 target) const {
        const XVector2 towardsBall = -ball->curVelDirectionH;
        const XVector2 next = ball->GetPredictPos(SyncSetting::interval).xz() - mOwner->position2D();
        return XVector2::Distance(mOwner->position2D(), target) > GoalKeeperConfig::Singleton().Distance_ArrivePoint ||
               XVector2::Dot(next, towardsBall) < 0 || XVector2::Angle(mOwner->Forward2D, towardsBall) > 15;
    }
};

constexpr GoalKind kinds[] = {
    {XGoalTypeEnum::GoalKeeper_CatchingBall, goalClass<XGoal_CatchingBall>},
    {XGoalTypeEnum::GoalKeeper_Clearance, goalClass<XGoal_GKClearance>},
    {XGoalTypeEnum::PenaltyGKCatch, goalClass<XGoal_PenaltyGKCatch>},
    {XGoalTypeEnum::GoalKeeper_ArriveCatchingArea, arrivesInCatchingArea},
    {XGoalTypeEnum::GoalKeeper_WaitingForCatching, goalClass<XGoal_WaitingForCatching>},
};

}  // namespace

extern const std::span<const GoalKind> savingGoals = kinds;
