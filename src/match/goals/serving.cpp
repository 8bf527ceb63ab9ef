// The goalkeeper has the ball in his hands: he walks with it, throws it, puts it down or kicks it far.
#include "animation/avatar.h"
#include "config/settings/goalkeeping.h"
#include "config/settings/passing.h"
#include "football/animation_hashes.h"
#include "football/sync_setting.h"
#include "match/ball/football.h"
#include "match/decisions/pass_position.h"
#include "match/game_match.h"
#include "match/goals/goal_kinds.h"
#include "match/goals/head_goal.h"
#include "match/goals/kick_goal.h"
#include "match/goals/passing.h"
#include "match/narrator.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/ground_data.h"
#include "match/player/property.h"
#include "match/player/questions.h"
#include "match/team/match_team.h"
#include "match/touches/goalkeeping.h"
#include "match/touches/passes.h"
#include "math/geometry2d.h"
#include "math/rotations.h"

using enum XGoalStatusEnum;
using Lob = PassBallConfig::KickBallSpeedCalculateParams;
using Region = GroundDataConfig::RegionData;

namespace {

constexpr XNumber isUsed = -1;                         // a countdown that has led to a kick

// ---- what next? ----

/// His time has run out: a long kick to whoever stands farthest from where he looks.
void kickFarAway(Player& keeper, XNumber ownGoalX) {
    Execution& execution = keeper.executionCom;
    const XVector3 stick = keeper.inputWorldDirection();
    XVector3 way = stick == XVector3::zero ? keeper.forward() : stick;
    if (way.x * ownGoalX > 0) way.x = -way.x;
    const XVector3 place = keeper.position() + way * GoalKeeperConfig::Singleton().BigFoot_Force_Distance_Param_Add;
    Player* const receiver = keeper.team->GetFarest(place, &keeper);
    execution.passTarget = receiver;
    execution.passPosition = receiver ? PlayerReciveBallPosition(*receiver, keeper) : place.xz();
    execution.keeperInputType = KeeperInputType::BigFoot;
}

/// Never towards his own goal: somebody ahead of him gets it who is not near.
void turnAhead(Player& keeper, XNumber ownGoalX) {
    Execution& execution = keeper.executionCom;
    const XVector2 from = keeper.position2D(), wanted = execution.passPosition;
    if ((wanted.x - from.x) * ownGoalX <= 0) return;
    Player* nearest = nullptr;
    for (Player* const mate : keeper.team->playerList) {
        const XVector2 place = mate->position2D();
        if ((place.x - from.x) * ownGoalX >= 0 || XVector2::Distance(place, from) < 20) continue;
        const XNumber off = XVector2::DistanceSquare(place, wanted);
        if (!nearest || off < XVector2::DistanceSquare(nearest->position2D(), wanted)) nearest = mate;
    }
    if (!nearest) return;
    execution.passTarget = nearest;
    execution.passPosition = nearest->positionAfter200ms.xz();
}

int chooseService(Player& keeper) {
    Execution& execution = keeper.executionCom;
    XProperty<XNumber>& countDown = keeper.team->pGoalKeeperTimeCountDown;
    const XNumber ownGoalX = keeper.team->OwnDoor->getCenter().x;
    const bool hasRunOut = countDown.Value() <= 0 && countDown.Value() != isUsed;
    const bool aimsHimself = keeper.IsManualControll() && execution.keeperInputType == KeeperInputType::BigFoot;
    if (hasRunOut) kickFarAway(keeper, ownGoalX);
    else if (!aimsHimself) turnAhead(keeper, ownGoalX);

    constexpr int throws = 0, putsDown = 1, kicks = 2, walks = 3;
    const int child = [&] {
        switch (execution.keeperInputType) {
            case KeeperInputType::ThrowBall: return isInRegion(keeper, Region::GK_Walk) ? throws : walks;
            case KeeperInputType::PutDown: return putsDown;
            case KeeperInputType::BigFoot: return kicks;
            default: return walks;
        }
    }();
    if (child != walks) countDown.setProperty(isUsed);
    return child;
}

// ---- walking ----

constexpr auto turnAngle = Player::AnimationParameter(QAVParameter::GK_Trun_Angle);

/// Hops round to a direction. False when he looks there already, but for so many degrees.
bool hopRound(Player& keeper, XVector2 way, XNumber enough) {
    const XNumber angle = Math2D::Angle_Dir2Dir(keeper.Forward2D, way);
    if (XIntMath::Abs(angle) <= enough) return false;
    keeper.setParameter(turnAngle, angle / 180);
    keeper.stateMachine->enterState(PlayerStateEnum::HoldingJump, HoldingParam{AnimationHashs::GK_Holdin_Turn});
    return true;
}

/// With the ball, until he lets it go. Upfield he looks all the time.
struct XGoal_KeeperMove final : XBaseActionGoal {
    XGoalStatusEnum onCheckGoalStatus() override;
    void onExcute() override;
    bool onCouldExcute_AnyOne(int current) override {
        if (current == data().mNewAnimationHash) return false;
        return (IsInCurrentGoal() && current != AnimationHashs::GK_Holdin_Turn) ||
               XBaseActionGoal::onCouldExcute_AnyOne(current);
    }

  private:
    GoalStateData::KeeperControl& data() const { return *top->GetData<GoalStateData::KeeperControl>(); }
    static int getAnimationByAngle(XNumber angle);
};

int XGoal_KeeperMove::getAnimationByAngle(XNumber angle) {
    using Anim = AnimationHashs;
    const struct { int from, to, animation; } steps[] = {
        {-20, 20, Anim::GK_HoldindFront},
        {20, 70, Anim::GK_Holdind90to45_45_135},
        {70, 110, Anim::GK_Holdind90to90_45_135},
        {110, 160, Anim::GK_Holdind90to135_135_180},
        {-180, -160, Anim::GK_HoldindBack},
        {160, 180, Anim::GK_HoldindBack},
        {-70, -20, Anim::GK_Holdind270to315_225_315},
        {-110, -70, Anim::GK_Holdind270to270_225_315},
        {-160, -110, Anim::GK_Holdind270to225_180_225}};
    for (const auto& step : steps) if (step.from <= angle && angle <= step.to) return step.animation;
    XLogger::LogError("异常情况 请检查");
    return 0;
}

XGoalStatusEnum XGoal_KeeperMove::onCheckGoalStatus() {
    const MatchTeam& team = *mOwner->team;
    const XVector2 place = mOwner->position2D();
    XVector3& way = data().mTargetDirection = mOwner->executionCom.willingDirection;
    const Region *const walk = team.GetRegion(Region::GK_Walk), *const limit = team.GetRegion(Region::GK_Walk_Big);
    if (walk && !walk->rectList.empty()) {             // back into his area, where he may throw
        const auto& area = walk->rectList.front();
        const bool mustThrow = mOwner->executionCom.keeperInputType == KeeperInputType::ThrowBall;
        const bool isTooFar = (limit && !limit->CheckIn(place)) || (mustThrow && !area.CheckIn(place));
        if (isTooFar) way = (area.Center() - place).x0z();
    }
    data().mNewAnimationHash = way == XVector3::zero
                                   ? AnimationHashs::GK_HoldindStand
                                   : getAnimationByAngle(Math2D::Angle_Dir2Dir(mOwner->Forward2D, way.xz()));
    return eUnaccomplished;
}

void XGoal_KeeperMove::onExcute() {
    const XVector2 ahead = mOwner->oppTeam->OwnDoor->getCenter().x > 0 ? XVector2::right : XVector2::left;
    if (hopRound(*mOwner, ahead, 10)) return;
    mOwner->stateMachine->enterState(PlayerStateEnum::HoldingMove,
                                     HoldingMoveParam{data().mNewAnimationHash, ahead.x0z()});
}

// ---- letting it go ----

/// Turns to where the ball shall go, then throws or kicks it there. `Base` is the kind of goal.
template <class Base> struct Service : Base {
    using Base::mOwner, Base::ball, Base::pType;

    bool onCouldExcute_AnyOne(int current) override {
        return (!mOwner->isInActionGoal(pType) || data().mIsStanding) && Base::onCouldExcute_AnyOne(current);
    }

  protected:
    GoalStateData::KeeperControl& data() const { return *this->top->template GetData<GoalStateData::KeeperControl>(); }
    /// By his user, who has seen where it goes: he turns no farther than he must, and takes no run-up.
    bool isAwaited() const { return mOwner->IsManualControll(); }

    /// The place holds from when he begins until the ball is gone: who meant to kick it far throws it to somebody else.
    void aim() {
        GoalStateData::KeeperControl& d = data();
        const Execution& execution = mOwner->executionCom;
        if (!d.mRealPos || !mOwner->isInActionGoal(pType)) {
            d.mRealPos = execution.passPosition.x0z();
            d.mTargetPlayer = execution.passTarget;
            d.mTargetForward = (*d.mRealPos - mOwner->position()).ignoreY();
        }
        d.mNeedRoatate = XVector3::Angle(mOwner->forward(), d.mTargetForward) > (isAwaited() ? 45 : 15);
    }
    /// True while he has to turn first.
    bool turns() {
        GoalStateData::KeeperControl& d = data();
        d.actionForward = mOwner->Forward2D;
        d.mIsStanding = d.mNeedRoatate;
        if (d.mIsStanding && !hopRound(*mOwner, d.mTargetForward.xz(), 15))
            mOwner->stateMachine->enterState(PlayerStateEnum::HoldingStand,
                                             HoldingParam{AnimationHashs::GK_HoldindStand});
        return d.mIsStanding;
    }
    void letGo(int animation, XNumber outTime, TimedCall out) {
        mOwner->stateMachine->enterState(
            PlayerStateEnum::HoldingKickOff,
            HoldingKickOffParam{animation, outTime, std::move(out),
                                [this] { return mOwner->motionEntity.kickBallCount; }});
    }
    void isGone(Player* receiver, BallKickType kick, NarratorEvent news) {
        GameMatch& match = *mOwner->match;
        match.RequestDropBallControllAuthority();
        ball->SetTargetPoint(data().mKickTargetPos);
        this->SetRecivePassPlayer(receiver);
        if (receiver) ball->SetReceiverID(receiver->ID);
        data().mRealPos.reset();
        data().mTargetPlayer = data().mKickTargetPlayer = nullptr;
        mOwner->team->ClearPrepareStopBallPlayer();
        ball->SetKickType(kick);
        match.narrator->Focus(news, mOwner);
    }
};

struct XGoal_ThrowBallWithHand final : Service<XBaseActionGoal> {
    XGoalStatusEnum onCheckGoalStatus() override {
        GoalStateData::KeeperControl& d = data();
        const Execution& execution = mOwner->executionCom;
        aim();
        const bool isSame = !d.mTargetPlayer || d.mTargetPlayer == execution.passTarget;
        d.mNeedTargetPos = isSame ? execution.passPosition.x0z() : d.mTargetPlayer->position();
        return eUnaccomplished;
    }
    void onExcute() override {
        if (turns()) return;
        GoalStateData::KeeperControl& d = data();
        const XNumber distance = XVector3::DistanceXZ(mOwner->position(), d.mNeedTargetPos);
        const bool isQuick = distance < 20 || isAwaited();
        const int animation = distance < 15   ? AnimationHashs::GK_CloseThrow
                              : isQuick       ? AnimationHashs::GK_MidThrow
                                              : AnimationHashs::GK_LongThrow;
        letGo(animation, isQuick ? SyncSetting::ms466 : SyncSetting::ms966,
              [this](XNumber) { onActionThrowBall(); });
        d.mKickTargetPos = d.mNeedTargetPos;
        d.mKickTargetPlayer = d.mTargetPlayer;
        mOwner->team->SetPrepareStopBallPlayer(d.mKickTargetPlayer, d.mKickTargetPos.xz());
    }

  private:
    void onActionThrowBall();
    void roll();
    void fling(XNumber distance);
    bool leadsReceiver(const Player& receiver);
};

void XGoal_ThrowBallWithHand::onActionThrowBall() {
    startCommand(InputStatus::Doing);
    const XNumber distance = XVector3::DistanceXZ(ball->position, data().mKickTargetPos);
    if (distance <= 15) roll();
    else fling(distance);
    isGone(data().mKickTargetPlayer, BallKickType::HandThrow, NarratorEvent::GKHandThrowBall);
}

/// Along the ground, like a pass.
void XGoal_ThrowBallWithHand::roll() {
    GoalStateData::KeeperControl& d = data();
    if (d.mKickTargetPlayer)                           // as seen when he began to throw: he turns while he does
        d.mKickTargetPos = getJudgePositionToPassTo(*d.mKickTargetPlayer, *mOwner, {d.actionForward}).passPosition.x0z();
    const XVector2 place = d.mKickTargetPos.xz();
    const bool isForward = PassKick::IsConditionForwardKick(*mOwner, d.actionForward, place, ball->position2D());
    const PassActionDataModule& passes = PassActionDataModule::Instance();
    ball->Kick(mOwner, passes.GetPassVelocity(*mOwner, ball->position, place, {isForward}).ignoreY());
}

/// Through the air, to his feet or ahead of him.
void XGoal_ThrowBallWithHand::fling(XNumber distance) {
    GoalStateData::KeeperControl& d = data();
    const auto skill = mOwner->property->manager_spmove.GetSpmoveData(SpmoveLogicId::ThrowBallLong);
    XNumber ahead, up;
    // Only for throws that others can't do: it is so hard that many a receiver misses it.
    if (skill.size() >= 6 && distance > GoalKeeperConfig::Singleton().disSpmoveThrow) {
        const Lob::Param far{skill[0], skill[1], skill[2], skill[3], skill[4], skill[5]};
        const Lob::Result lob = Lob::calculate(distance, ball->position.y, far);
        ahead = lob.v1;
        up = lob.v2;
    } else {
        const bool bouncesTwice = d.mKickTargetPlayer && leadsReceiver(*d.mKickTargetPlayer);
        const auto speed = GKDataModule::Instance().GetGKHandThrowSpeedData(
            ball->position.y, XVector3::DistanceXZ(ball->position, d.mKickTargetPos), bouncesTwice);
        ahead = speed.v_x;
        up = speed.v_y;
    }
    ball->Kick(mOwner, (d.mKickTargetPos - ball->position).ignoreY().normalized() * ahead + XVector3::up * up);
    XNumber time;
    const XNumber far = XVector2::Distance(ball->GetBouncePointByIndex(0, time), mOwner->position2D());
    if (!skill.empty() && far > GoalKeeperConfig::Singleton().disSpmoveThrow)
        mOwner->ShowSpmoveByLogicId(SpmoveLogicId::ThrowBallLong);
}

/// WRITES where the throw goes. True when it shall bounce twice on its way, because there is room.
bool XGoal_ThrowBallWithHand::leadsReceiver(const Player& receiver) {
    const GoalKeeperConfig& config = GoalKeeperConfig::Singleton();
    const XVector2 from = mOwner->position2D(), soon = receiver.positionAfter200ms.xz();
    const XNumber near = config.handThrowStandUnhurriedDis;
    const auto standsNear = [](const Player& opponent, const Math2DStruct::LineSegment& way, XNumber distance) {
        const auto foot = Math2D::PointToLineSegmentVertical(opponent.position2D(), way);
        return foot && XVector2::DistanceSquare(*foot, opponent.position2D()) < distance * distance;
    };
    const Math2DStruct::LineSegment way{from, soon + (soon - from).normalized() * near};
    const auto& opponents = mOwner->oppTeam->playerList;
    const auto inWay = std::ranges::find_if(opponents, [&](const Player* one) { return standsNear(*one, way, near); });

    const XNumber toTouchline = mOwner->match->groundData->height / 2 - XIntMath::Abs(receiver.position2D().y);
    const bool isOnFlank = toTouchline >= 0 && toTouchline < config.handThrowBoundCorrectDis;
    data().mKickTargetPos = soon.x0z();
    if (inWay == opponents.end())
        return isOnFlank || XIntMath::Abs(from.x - receiver.position2D().x) < config.handThrowSecondPointMaxDis;

    // Somebody is at him. Along the touchline he runs away from that man, if there is room ahead.
    const XVector2 run = receiver.motionEntity.realVelocity;
    const XVector2 led = receiver.position2D() + run * config.handThrowPredictTime;
    if (!isOnFlank || XVector2::Dot(run, GetAttackDir(receiver)) <= 0 ||
        standsNear(**inWay, {soon, led}, config.handThrowRunUnhurriedDis)) return false;
    data().mKickTargetPos = led.x0z();
    return true;
}

struct XGoal_BigFootKickOff final : Service<XBaseKickGoal> {
    XGoalStatusEnum onCheckGoalStatus() override {
        aim();
        data().mNeedTargetPos = *data().mRealPos;
        return eUnaccomplished;
    }
    void onExcute() override {
        GoalStateData::KeeperControl& d = data();
        const bool isTurning = turns();
        d.mBigFootAnimationHash = isTurning ? mOwner->MotionCurStateHash() : AnimationHashs::GK_LongKick;
        if (isTurning) return;
        letGo(AnimationHashs::GK_LongKick, 1, [this](XNumber kickTime) { OnKickCallback(kickTime); });
        d.mKickTargetPos = d.mNeedTargetPos;
        mOwner->team->SetPrepareStopBallPlayer(d.mTargetPlayer, d.mKickTargetPos.xz());
    }

  protected:
    void OnKick(XNumber) override;

  private:
    static XVector3 getKickVelocity(XVector3 ballPos, XVector2 passPosition, int isCard) {
        const auto speed = PassActionDataModule::Instance().GetPassThroughHighSpeedData(
            XVector2::Distance(ballPos.xz(), passPosition), ballPos.y, BiographyPointType::None, isCard);
        return PassActionDataModule::velocity(speed, ballPos, passPosition);
    }
};

void XGoal_BigFootKickOff::OnKick(XNumber) {
    startCommand(InputStatus::Doing);
    if (const Player* const receiver = data().mTargetPlayer)           // he has run on since
        data().mKickTargetPos = PlayerReciveBallPosition(*receiver, *mOwner).x0z();
    const XVector3 from = ball->position, target = data().mKickTargetPos;
    const XNumber distance = XVector3::DistanceXZ(from, target);
    XVector3 velocity;
    if (mOwner->property->CheckSpmove(SpmoveLogicId::ShootLowEquation)) {
        mOwner->ShowSpmoveByLogicId(SpmoveLogicId::ShootLowEquation);
        velocity = getKickVelocity(from, target.xz(), int(SpmoveLogicId::ShootLowEquation));
    } else {
        const Lob::Result lob =
            Lob::calculate(distance, from.y, PassBallConfig::Singleton().kickBallSpeedCalculateParams.bigFootParam);
        velocity = (target - from).ignoreY().normalized() * lob.v1 + XVector3::up * lob.v2;
    }
    ball->Kick(mOwner, velocity);
    isGone(mOwner->team->GetNearest(target, mOwner), BallKickType::BigFoot, NarratorEvent::GKBigFoot);
    const GoalKeeperConfig& config = GoalKeeperConfig::Singleton();
    const bool isHard =
        (distance - config.BigFoot_Force_Distance_Param_Add) / config.BigFoot_Force_Distance_Param_Multi > 50;
    mOwner->match->playSound3D(isHard ? 3 : 11, ball->position);
}

/// Before his feet, to play on.
struct XGoal_PutDownBall final : XBaseActionGoal {
    XGoalStatusEnum onCheckGoalStatus() override {
        const GameMatch& match = *mOwner->match;
        const bool looksBack = XVector2::Angle(mOwner->Forward2D, mOwner->team->OwnDoor->getCenter()) < 90;
        const bool holds =
            match.GameStateType() == MatchStateEnum::eCatchingBall && match.authorityController == mOwner;
        return holds && !looksBack ? eUnaccomplished : eAccomplished;
    }
    void onExcute() override {
        mOwner->stateMachine->enterState(
            PlayerStateEnum::HoldingKickOff,
            HoldingKickOffParam{AnimationHashs::GK_PutBallOnGround_KeepBall, SyncSetting::ms433,
                                [this](XNumber) { onBallFallDown(); },
                                [this] { return mOwner->motionEntity.kickBallCount; }});
    }

  private:
    void onBallFallDown() {
        startCommand(InputStatus::Doing);
        const XVector3 ahead = mOwner->forward().normalized() * 2;
        ball->Kick(mOwner, XQuaternion::AngleAxis(-45, XVector3::Cross(XVector3::up, ahead)) * ahead);
        ball->SetKickType(BallKickType::PutDown);
    }
};

constexpr GoalKind kinds[] = {
    {XGoalTypeEnum::GoalKeeper_Controll, chooseService},
    {XGoalTypeEnum::GoalKeeper_HoldMove, goalClass<XGoal_KeeperMove>},
    {XGoalTypeEnum::GoalKeeper_ThrowBallWithHand, goalClass<XGoal_ThrowBallWithHand>},
    {XGoalTypeEnum::GoalKeeper_PutDownBall, goalClass<XGoal_PutDownBall>},
    {XGoalTypeEnum::GoalKeeper_BigFootKickOff, goalClass<XGoal_BigFootKickOff>},
};

}  // namespace

extern const std::span<const GoalKind> servingGoals = kinds;
