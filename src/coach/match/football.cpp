#include "coach/match/football.h"

#include "coach/match/game_match.h"
#include "coach/player/player.h"
#include "coach/settings.h"
#include "coach/team/match_team.h"
#include "core/log.h"
#include "football/sync_setting.h"
#include "match/ball/ball_on_path.h"

void CBallLastKickData::Reset(XVector3 place) {
    playerData.clear();
    lastKickPos = place;
    lastKickVelocity = beforeKickBallVelocity = {};
    lastKickTypeIsHeadKick = false;
}

void CBallLastKickData::CalcLastKickData(const CGameMatch& match, XVector3 velocity) {
    Reset(match.ball->position);
    for (const CPlayer* player : match.playerList) playerData[player->ID] = player->position2D();
    lastKickVelocity = velocity;
}

XVector2 CBallLastKickData::GetLastPlayerPos(const CPlayer& player) const {
    if (const XVector2* const place = playerData.find(player.ID)) return *place;
    XLogger::LogError("取数据失败");
    return {};
}

CFootball::CFootball(CGameMatch& match)
    : match(match), radius(CCommonConfig::Singleton().BallRadius), mBallPredictor(makeOwned<BallPredictor>()),
      mBallPredictor_last(makeOwned<BallPredictor>()), mTmpPredictor(makeOwned<BallPredictor>()) {}

// ---- who has it, who kicked it ----

CPlayer* CFootball::controlledPlayer() const { return match.authorityController; }
CPlayer* CFootball::controlledPlayerPreviousNotNull() const { return match.authortyControllerPreviousNotNull; }
bool CFootball::isKickedThisTime() const {
    return match.realTimePassed != 0 && lastKickParam.beKickedTime == match.realTimePassed;
}
bool CFootball::isKickedLastTime() const {
    return lastKickParam.beKickedTime == match.realTimePassed - SyncSetting::interval;
}

void CFootball::setLastKickPlayer(CPlayer* kicker) {
    if (mLastKickPlayer) lastNotNowKickPlayer = mLastKickPlayer;
    lastLastKickPlayer = std::exchange(mLastKickPlayer, kicker);
}

void CFootball::setLastKickType(BallKickType type) {
    lastLastLastKickType = std::exchange(LastLastKickType, std::exchange(mLastKickType, type));
}

namespace {

struct KickOfGoal {
    CXGoalHeadTypeEnum goal;
    BallKickType kick;
};
using Head = CXGoalHeadTypeEnum;
constexpr KickOfGoal kicksOfGoals[] = {
    {Head::Top_Dribble, BallKickType::Dribble},
    {Head::Top_StopBall, BallKickType::StopBall},
    {Head::Top_KickOff, BallKickType::Kickoff},
    {Head::Top_ManualSteal, BallKickType::Steal},
    {Head::Top_Clearance, BallKickType::Clearance},
    {Head::Top_Pass, BallKickType::Pass},
    {Head::Top_PassHigh, BallKickType::PassHigh},
    {Head::Top_Shoot, BallKickType::Shoot},
    {Head::Top_ShootPush, BallKickType::Shoot},
    {Head::Top_ShootFlip, BallKickType::Shoot},
    {Head::Top_GoalKick, BallKickType::GoalKick},
    {Head::Top_CornerKick, BallKickType::CornerKick},
    {Head::Top_PassSideOut, BallKickType::PassSideOut},
    {Head::Top_PassThrough, BallKickType::PassThrough},
    {Head::Top_PassThroughHigh, BallKickType::PassThroughHigh},
    {Head::Top_FreeKick_InDirect, BallKickType::FreeKick},
    {Head::Top_FreeKick_Direct, BallKickType::FreeKick},
    {Head::Top_PenaltyKick, BallKickType::PenaltyKick},
    {Head::Top_SlidingSuccess, BallKickType::SlidingSuccess},
};

}  // namespace

void CFootball::RefreshKickType() {
    const Head goal = mLastKickPlayer->CurrentHeadGoalType;
    if (goal == Head::Top_GK_CatchingBall) return;     // he says himself how it ended
    const auto row = std::ranges::find(kicksOfGoals, goal, &KickOfGoal::goal);
    setLastKickType(row == std::end(kicksOfGoals) ? BallKickType::Other : row->kick);
}

// ---- at rest ----

void CFootball::resetPos(XVector3 place) {
    place.y = XIntMath::Max(place.y, radius);
    position = lastPosition = lastlastPosition = place;
    mBallPredictor->ResetPosition(place);
}

void CFootball::reset(XVector3 place) {
    resetPos(place);
    rotate_w = 0;
    curVelocity = {};
    curVelDirectionH = {};
    mBasePosition = mSeenBasePosition = mLastBasePosition = position2D();
    mLastKickType = lastLastLastKickType = BallKickType::Reset;
    LastLastKickType = BallKickType::None;
    lastKickParam = {};
    predictStartTime = predictStartTime_last = 0;
    match.lastPassPlayer = nullptr;
    ballAfterImg.reset(match, mBasePosition);
    mLastKickPlayer = lastLastKickPlayer = lastNotNowKickPlayer = nullptr;
    mBallPredictor_last->Reset(place);
    lastKickData.Reset(place);
}

// ---- a frame ----

void CFootball::updateVelocity(XVector3 velocity) {
    curVelocity = velocity;
    curVelDirectionH = velocity == XVector3::zero ? XVector2() : velocity.xz().normalized();
    IsHighBallNow = IsHighBall(GetPredictEquation(0));
    mBasePosition = calculateBasePosition();
}

void CFootball::LogicUpdate() {
    updateVelocity(GetBallVelocity(0));
    mLastBasePosition = std::exchange(mSeenBasePosition, mBasePosition);       // kicks since then are news to both sides
    ballAfterImg.onLogicUpdate(match, mBasePosition);
}

void CFootball::onPredictUpdate(XNumber deltaTime) {
    lastlastPosition = std::exchange(lastPosition, position);
    position = GetPredictPos(deltaTime);
    const bool isHeld = match.authorityController && match.authorityController->IsHoldingBallNow;
    rotate_w = isHeld ? XNumber()
                      : turnOfBall(GetPredictEquation(0), mLastKickType, (position - lastPosition).magnitude(), radius,
                                   deltaTime);
}

/// A pass where it is meant to go, any other ball where it has become slow enough.
XVector2 CFootball::calculateBasePosition() const {
    switch (mLastKickType) {
        using enum BallKickType;
        case Dribble: case CatchingBallSuccess: case StopBall: case Reset: return position2D();
        case Pass: case PassHigh: case PassThrough: case PassThroughHigh: return lastKickParam.targetPoint.xz();
        default: return GetBallPositionBySpeed(8).xz();
    }
}

// ---- kicks ----

void CFootball::Kick(CPlayer* kicker, XVector3 from, XVector3 velocity, XNumber deltaTime, bool addKickCount,
                     bool refreshKickType, KickResult* result, const BallRollConfig* roll) {
    const XNumber now = match.realTimePassed;
    if (!mIsInPredictMode) {
        lastKickParam.biographyPointType = BiographyPointType::None;
        match.kickOffed = true;
        predictStartTime_last = predictStartTime;
        mBallPredictor_last->copyFrom(*mBallPredictor);
    }
    // A kick at an impossible time counts, yet the ball keeps its way.
    if (deltaTime < 0 || deltaTime > SyncSetting::interval) {
        XLogger::LogErrorFormat("不允许的踢球参数  deltaTime:{0}", deltaTime);
    } else {
        if (deltaTime == 0) mBallPredictor->Reset(from);
        else mBallPredictor->reset_delta(from, now + deltaTime - predictStartTime);
        mBallPredictor->kick(velocity, 1, result, roll);
        predictStartTime = now + deltaTime;
    }
    if (mIsInPredictMode) return;

    lastBeKickedTime = now;
    if (kicker) noteKicker(*kicker, velocity, refreshKickType);
    lastKickData.beforeKickBallVelocity = curVelocity;
    updateVelocity(GetPredictVelocity(deltaTime));
    if (!addKickCount) return;
    ++kickedCount;
    kickPoint = position2D();
    lastKickParam.beKickedTime = now;
    lastKickParam.beKickedLogicFrame4Editor = match.FrameIndex;
    lastKickParam.defenceController = match.GetDefenceTeam().GetControllPlayer();
    lastKickParam.attackController = match.GetAttackTeam().GetControllPlayer();
}

void CFootball::noteKicker(CPlayer& kicker, XVector3 velocity, bool refreshKickType) {
    if (&kicker != mLastKickPlayer) {
        timeLastKickChange = match.realTimePassed;
        setLastKickPlayer(&kicker);
    }
    if (std::exchange(lastKickParam.receiverID4PassRcvRecord, 0) == kicker.ID) ++kicker.team->PassRecvCount;
    match.UpdateTeamPassData();
    if (refreshKickType) RefreshKickType();
    if (match.lastPassPlayer != &kicker) match.lastPassPlayer = nullptr;
    lastKickData.CalcLastKickData(match, velocity);
}

CFootball& CFootball::SetKickType(BallKickType type) {
    setLastKickType(type);
    mBasePosition = calculateBasePosition();
    return *this;
}

CFootball& CFootball::SetTargetPoint(XVector3 point) {
    lastKickParam.targetPoint = point;
    mBasePosition = calculateBasePosition();
    return *this;
}

void CFootball::enterPredictMode() {
    mTmpPredictor->Reset(position);
    mIsInPredictMode = true;
    mPredict_predictStartTime = predictStartTime;
    std::swap(mTmpPredictor, mBallPredictor);
}

void CFootball::exitPredictMode() {
    mIsInPredictMode = false;
    std::swap(mTmpPredictor, mBallPredictor);
    predictStartTime = mPredict_predictStartTime;
}

// ---- its path ----

BallOnPath CFootball::onPath() const { return {*mBallPredictor, getEquationTime(0), position}; }

XNumber CFootball::getEquationTime(XNumber time) const { return match.realTimePassed - predictStartTime + time; }
XVector3 CFootball::GetPredictPos(XNumber time) const { return onPath().GetPredictPos(time); }
XVector3 CFootball::GetPredictPos_last(XNumber time) const {
    return mBallPredictor_last->GetPredictPos(match.realTimePassed - predictStartTime_last + time);
}
XVector3 CFootball::GetPredictVelocity(XNumber time) const { return onPath().GetPredictVelocity(time); }
XVector3 CFootball::GetBallVelocity(XNumber time) const { return onPath().GetBallVelocity(time); }
const PredictEquation* CFootball::GetPredictEquation(XNumber time) const { return onPath().GetPredictEquation(time); }
const PredictEquation* CFootball::getEquation(XNumber time, int index) const {
    return mBallPredictor->GetEquation(XIntMath::Max(getEquationTime(0), 0) + time, index);
}

bool CFootball::IsHighBall(const PredictEquation* segment) const {
    return mLastKickType == BallKickType::PassHigh || mLastKickType == BallKickType::PassThroughHigh ||
           (segment && segment->isHigh);
}

XVector3 CFootball::getPredictEndPos() const { return mBallPredictor->getEndPos(); }
XVector3 CFootball::getPredictPosByX(XNumber x) const { return mBallPredictor->getPosByX(x); }
XVector2 CFootball::GetBouncePointByIndex(int index, XNumber& time_left) const {
    return onPath().GetBouncePointByIndex(index, time_left);
}
XNumber CFootball::GetBallRunTimeByDistance(XNumber distance) const { return onPath().GetBallRunTimeByDistance(distance); }
XNumber CFootball::getTime2BasePositionWithoutDelayTime() const {
    return GetBallRunTimeByDistance(XVector2::Distance(position2D(), mBasePosition));
}
XVector3 CFootball::GetBallPositionBySpeed(XNumber speed, XNumber& time) const {
    return onPath().GetBallPositionBySpeed(speed, time);
}
XVector2 CFootball::GetSpeedPoint(XNumber speed, XVector2 place) const {
    XNumber rest;
    GetBallPositionBySpeed(0, rest);
    return onPath().GetSpeedPoint(speed, place, rest);
}
