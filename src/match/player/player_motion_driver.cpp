// The motion driver: a footballer goes where his animation carries him.
//
// A new animation seldom begins with the pose and speed that he has. So it waits at its start for up to a fifth of a
// second, while he goes over into its pose and from his old velocity to its own. That is the bridge, or patch.
#include "animation/avatar.h"
#include "config/tables/contact.h"
#include "match/ball/body_contacts.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/player/motion_state.h"
#include "match/player/motion_step.h"
#include "match/player/questions.h"
#include "match/player/users_man.h"
#include "match/running/running.h"
#include "match/team/match_team.h"
#include "match/touches/action_fit.h"
#include "modules/animation_lists.h"
#include "modules/goal_tables.h"

// ---- his avatar ----

QAVAvatar& Player::avatar() {
    rootAniCtrl->SetParams(parameters);
    return *rootAniCtrl;
}

void Player::readAnimation() {
    const QAVAvatar& avatar = *rootAniCtrl;
    animation = {avatar.pCurAnimationHash(), avatar.pCurStateLoop(), avatar.CurTime(), avatar.CurLength(), {}};
    if (avatar.pInterruptData) animation.interrupt = avatar.pInterruptData->type;
}

void Player::readPose() {
    const auto joint = [this](QAVBoneType bone) { return rootAniCtrl->getNodeRelativePos(bone); };
    pose = {joint(QAVBoneType::Hips), joint(QAVBoneType::Chest), joint(QAVBoneType::LeftFoot), joint(QAVBoneType::RightFoot)};
}

// ---- a new animation ----

void Player::PlayMotion(int stateHash, XNumber normalizedTime) {
    motionPlayedTime = 0;
    if (!rootAniCtrl) {                                // without an avatar he only knows what he plays
        animation = {};
        animation.hash = stateHash;
        return;
    }
    avatar().Play(stateHash, normalizedTime);
    readAnimation();
    startPatch(stateHash);
}

void Player::startPatch(int stateHash) {
    const XVector3 velocity = motionEntity.CurVelocity;
    patchTime = 0;
    if (std::exchange(flagNoFade, false) || NeedMotionRevise(MotionReviseType::NoPatchMotion)) return;
    patchStartVel = patchEndVel = velocity;
    if (NeedMotionRevise(MotionReviseType::AssignPatchTime)) {
        patchTime = patchTotalTime = AssignPatchTime;
        return;
    }
    patchTime = patchTotalTime = getActionFitRes().NeedPatchTime(stateHash, false);
    patchEndVel = MotionPredict_VelocityCurTime();
    if (const auto speed = stateMachine->playerState->speedAfterPatch(velocity.magnitude()))
        patchEndVel = patchEndVel.normalized() * *speed;
}

// ---- a frame ----

void Player::RecordLastTimeData() {
    Motion& motion = motionEntity;
    motion.pLogicSpeedLast = SpeedValue;
    motion.playerLastPosition = Position3D;
    pInputInfo.lastInputWorld = pInputInfo.inputWord;
    motion.lastAveSpeed = (motion.pLogicSpeedLast + 2 * motion.lastAveSpeed) / 3;
    motion.lastForword2D = Forward2D;
    motion.pFreeMoveTempPointLast = motion.pFreeMoveTempPoint;
    motion.pMoveTargetPointLast = motion.pMoveTargetPoint;
    isAttackingLast = _isAttaking;
    executionCom.targetLast = executionCom.target;
    recordResponse();
    isPlayerFreeMoveAction = false;
}

void Player::onPredictUpdate1() {
    RecordLastTimeData();
    lastRenderPosition = renderPosition;
    setPosition(Position3D.ignoreY());
    renderPosition = Position3D;
    renderRotation = XQuaternion::AngleAxisY(Yaw);
    LogicTime = match->realTimePassed + SyncSetting::interval;
    if (rootAniCtrl) UpdateMotion();
}

/// A user's man is off at once: he hurries through the part of a movement in which he hardly gets ahead. `time` of this frame becomes
/// more of the movement's, but never so much that his foot would pass the ball unseen.
static XNumber hurry(const Player& man, XNumber time) {
    if (!isPrompt(man) || !man.HasInputDirection()) return time;
    const XNumber now = man.CurMotionTime();
    const Area3DDataConfigItem* const touch = man.getCurA3dCfg();
    if (!touch) {
        const bool starts = man.isInActionGoal(XGoalTypeEnum::FreeMoveTransMoves) && man.motionEntity.trans_action.isStartAction;
        return starts && !man.MotionIsLoop() ? time * XIntMath::Interpolation(now, 0, 0.4_x, 1.7_x, 1) : time;
    }
    if (!touch->isDribble()) return time;
    const bool stands = man.SpeedValue < 1.5_x;
    if (now < touch->preJudgeTimeOut) {
        const bool liesStill = now < touch->preJudgeTime && man.ball->curVelocity.magnitude() < 1;
        return stands && liesStill ? std::max(time, std::min(time * 2, touch->preJudgeTime - now)) : time;
    }
    // With the ball gone where he is to turn, he comes round after it.
    const bool turns = XIntMath::Abs(man.parameter(Player::pAnim_DribbleDirection)) > 60 &&
                       XVector2::Angle(man.Forward2D, man.inputWorldDirection().xz()) >= 20;
    return stands ? time * 2 : turns ? time * 1.5_x : time;
}

/// Plays the end of the old animation, then the bridge, then the new animation: a frame in all.
static MotionStep advance(Player& man, QAVAvatar& avatar, XNumber delay) {
    MotionStep step{.time = SyncSetting::interval - delay};
    step.played = step.time;
    const QAVAvatar::Step before = delay > 0 ? avatar.UpdateDelay(delay) : QAVAvatar::Step();
    step.base = man.position() + before.dPos.rotate(man.Yaw);
    step.yaw = step.yawBase = QAVBoneUtils::AddYaw(man.Yaw, before.dYaw);
    if (delay == 0 && man.patchTime > 0) {
        const auto across = [&man] { return 1 - man.patchTime / man.patchTotalTime; };
        const XNumber bridged = std::min(man.patchTime, step.time), from = across();
        man.patchTime -= bridged;
        step.played -= bridged;
        step.patchOffset = XVector3::Lerp(man.patchStartVel, man.patchEndVel, (from + across()) * XNumber::half) * bridged;
        if (step.played == 0) {                        // he still waits at its start
            avatar.UpdatePatchTime(across());
            return step;
        }
    }
    step.played = hurry(man, step.played);
    const QAVAvatar::Step now = avatar.UpdateMotion(step.played);
    step.animPos = now.dPos.rotate(step.yawBase);
    step.turn(now.dYaw);
    return step;
}

void Player::UpdateMotion() {
    QAVAvatar& avatar = this->avatar();
    avatar.UpdateLastData();
    avatar.UpdateBlendWeight();
    avatar.UpdateExtraData();
    const XNumber delay = std::min(std::exchange(delayEndTime, 0), SyncSetting::interval);
    avatar.UpdateHFreqTmpData(IsManualControll(), delay, patchTime, patchTotalTime);
    motionPlayedTime += SyncSetting::interval - delay;

    MotionStep step = advance(*this, avatar, delay);
    readAnimation();
    reviseMotion(*this, step);
    XVector3 place = step.newPos();
    if (type == PlayerType::LinesMan && staysOnHisLine()) place.z = Position3D.z;
    setPosition(place);
    setYaw(step.yaw);

    avatar.UpdateBoneLimit();
    avatar.UpdateBody();
    const Area3DDataConfigItem* const touch = getCurA3dCfg();
    leadFootToBall(touch);
    avatar.UpdatePosition();
    avatar.EnableTarselIk(touch ? touch->touchFoot != 0 : IKDataModule::Instance().NeedTarselIK(animation.hash));
    avatar.UpdateIK(motionPlayedTime);
    avatar.UpdateHFreqData(IsManualControll());
    avatar.RecordBlend();
    readPose();
    mShotFoot = {LogicTime, avatar.getShotFoot()};
}

/// Linesmen run along the touch line, but for their ways on and off.
bool Player::staysOnHisLine() const {
    using enum MatchStateEnum;
    const MatchStateEnum state = match->GameStateType();
    return state != eEntry && state != Dead && state != eMidfielderKickoff && state != eHalfTimeBreak && state != Leave;
}

/// From where the movement has the ball to where it really is: he gets there by the touch, and a user's man brings it back until it
/// leaves him.
static std::optional<XVector3> besideMovement(const Player& man, const Area3DDataConfigItem& touch) {
    const XNumber time = man.CurMotionTime(), begins = touch.preJudgeTime, ends = touch.preJudgeTimeOut;
    const XVector3 way = man.motionEntity.kickBallFootOffset - man.motionEntity.kickMotionOffset;
    if (time <= 0 || way == XVector3::zero) return {};
    if (time <= begins) return way * time / begins;
    return man.IsManualControll() && time < ends ? std::optional(way * ((ends - time) / (ends - begins))) : std::nullopt;
}

/// Until the touch, the foot moves over to where the ball really is. Without one he may still put it into the way of a pass.
void Player::leadFootToBall(const Area3DDataConfigItem* touch) {
    const std::optional<XVector3> way = touch && touch->touchFoot != 0 ? besideMovement(*this, *touch) : std::nullopt;
    const XVector3 reach = touch ? XVector3::zero : footIntoWay(*this);
    if (way) rootAniCtrl->SetIkTouchFoot(touch->touchFoot, *way);
    else if (reach != XVector3::zero) rootAniCtrl->SetIkTouchFoot(XVector3::Dot(reach, right()) > 0 ? 2 : 1, reach);
    else rootAniCtrl->SetIkTouchFoot(0, {});
}

void Player::onPredictUpdate2() {
    if (NeedMotionRevise(MotionReviseType::OffsetExtra)) {
        const XVector3 extra = stateMachine->playerState->GetExtraOffset();
        if (extra != XVector3::zero) setPosition(Position3D + extra);
    }
    if (std::exchange(motionEntity.isHoldingBallThisTime, false)) carryBall();
}

/// It goes with his hands or foot, unless somebody has just played it, or won it from him, or a goalkeeper has it.
void Player::carryBall() {
    const auto keeperHolds = [](const MatchTeam& side) {
        const Player* const keeper = side.GetPlayer(FormationPoint::Zero);
        return keeper && keeper->motionEntity.isHoldingBallThisTime;
    };
    if (ball->isKickedThisTime() || isTackled(*this) || (!IsGk() && (keeperHolds(*team) || keeperHolds(*oppTeam)))) return;
    const Area3DDataConfigItem* const touch = IsManualControll() && !IsGk() ? getCurA3dCfg() : nullptr;
    const XVector3 beside = touch ? besideMovement(*this, *touch).value_or(XVector3::zero) : XVector3::zero;
    const XVector3 last = ball->lastPosition, hands = avatar().GetBallWorldPos() + beside;
    const bool isFirst = motionEntity.isNeedAddCount;
    if (isFirst) {
        motionEntity.ballTaken = {.kicker = ball->pLastKickPlayer(), .kickType = ball->LastKickType(), .velocity = ball->curVelocity};
        ++motionEntity.kickBallCount;
        motionEntity.kickBallPathType = BallPathType::Normal;
        ball->HideBallFallingTarget();
    }
    ball->needHandLandTarget = false;
    ball->kickStyle = Football::KickBallStyle::Reset;
    ball->Kick(this, hands, (hands - last) * SyncSetting::logic_fps, SyncSetting::interval,
               {.addKickCount = isFirst});
    if (isFirst) motionEntity.ballTaken.kickedCount = ball->kickedCount;
    ball->kickStyle = Football::KickBallStyle::Normal;
    ball->needHandLandTarget = true;
    ball->lastPosition = last;
    ball->position = hands;
}

void Player::onPredictUpdate3() {
    motionEntity.realVelocityForAnim = (Position3D - renderPosition).xz() * SyncSetting::logic_fps;
    dicCommonNormalizedTime.fill({});
}

// ---- where a run begins ----

XNumber Player::GetCommonNormalizedTime(MoveState moveState) {
    std::optional<XNumber>& known = dicCommonNormalizedTime[size_t(moveState)];
    if (!known && rootAniCtrl) {
        const QAVAvatar& body = *rootAniCtrl;
        const FeetPhase feet = GetFootRelative(
            body.getNodeRelativePosLast(QAVBoneType::LeftFoot), body.getNodeRelativePosLast(QAVBoneType::RightFoot),
            body.getNodeRelativePos(QAVBoneType::LeftFoot), body.getNodeRelativePos(QAVBoneType::RightFoot));
        const XNumber time = GetAnimNormalizedTime(moveState, SpeedValue, feet);
        known = time >= 1 ? time - time.floor() : time;
    }
    return known.value_or(0);
}
