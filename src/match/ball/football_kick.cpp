// Kicks: what they make of the ball's path, and what it remembers of them.
#include "config/settings/passing.h"
#include "core/lists.h"
#include "core/log.h"
#include "match/ball/ball_predictor.h"
#include "match/ball/football.h"
#include "match/checks/sync_checker.h"
#include "match/game_match.h"
#include "match/pitch/ground_data.h"
#include "match/replay/coach_recorder.h"
#include "match/report.h"
#include "match/team/match_team.h"

void Football::Kick(Player* kicker, XVector3 from, XVector3 velocity, XNumber deltaTime, const KickWish& wish) {
    if (match->syncChecker) match->syncChecker->kickBall({from, velocity, deltaTime});
    // Who dribbles without a plan makes it slower or faster by his size.
    const bool dribbles = kicker && kicker->isInDribbleGoal() && kicker->motionEntity.pPlanRunList.empty();
    const XNumber scale = dribbles ? kicker->scale() : XNumber::one;
    stopFake();
    if (!tried.isOn) {
        lastKickParam.biographyPointType = BiographyPointType::None;
        if (kickStyle == KickBallStyle::Normal) match->kickOffed = true;
        predictStartTime_last = predictStartTime;
        mBallPredictor_last->copyFrom(*mBallPredictor);
        velocity = ShortTimeKickBallCorrect(kicker, velocity, deltaTime, true);
    }
    // A kick at an impossible time counts, yet the ball keeps its way.
    if (!changePath(from, velocity, deltaTime, scale, wish))
        XLogger::LogErrorFormat("不允许的踢球参数  deltaTime:{0}", deltaTime);

    if (!tried.isOn) {
        if (needHandLandTarget) showLandTarget = false;
        if (needHandLandTarget && wish.addKickCount) markLanding(deltaTime);
        lastBeKickedTime = now();
        if (match->coachRecorder) match->coachRecorder->OnKick(kicker);
        if (kicker) match->report->notePassEnd(*kicker);
        match->report->SaveBRTeamShootPlanECount(kicker);
        if (kicker) noteKicker(*kicker, velocity, wish.refreshKickType);
        UpdatePlayerGetBallActive(kicker);
        predictStartTime_fake = 0;
        lastKickData.beforeKickBallVelocity = std::exchange(curVelocity, GetPredictVelocity(deltaTime));
        updateForecast();
        calculateBasePositions();
        IsHighBallNow = IsHighBall(GetPredictEquation(0));
        match->KickReset();
        if (wish.addKickCount) noteCountedKick();
    }
    cachedBallPositionsBySpeed.clear();
}

/// False: the contact does not lie within the coming frame.
bool Football::changePath(XVector3 from, XVector3 velocity, XNumber deltaTime, XNumber scale, const KickWish& wish) {
    BallPredictor& path = *mBallPredictor;
    if (kickStyle == KickBallStyle::Reset) {           // he carries it straight to the point and lets it go there
        const XNumber present = now() - predictStartTime;
        path.reset_delta(path.GetPredictPos(present), present);
        path.calculate_holding(from, deltaTime);
        path.reset_delta(from, deltaTime);
    } else if (deltaTime < 0 || deltaTime > SyncSetting::interval) {
        return false;
    } else if (deltaTime == 0) {
        path.Reset(from);
    } else {
        path.reset_delta(from, now() + deltaTime - predictStartTime);
    }
    path.kick(velocity, scale, wish.result, wish.roll);
    predictStartTime = now() + deltaTime;
    return true;
}

void Football::noteKicker(Player& kicker, XVector3 velocity, bool refreshKickType) {
    if (&kicker != mLastKickPlayer) timeLastKickChange = now();
    setLastKickPlayer(&kicker);
    (kicker.camp == TeamCamp::A ? teamAlastKicker : teamBlastKicker) = &kicker;
    const Player* const passer = match->lastPassPlayer;
    if (passer && passer != &kicker && passer->camp == kicker.camp) countReception(kicker);
    if (refreshKickType) RefreshKickType();
    if (passer != &kicker) match->lastPassPlayer = nullptr;
    // For whom a kick is, if for anybody, its kicker says after it. Computers among themselves go by the last pass.
    if (kicker.team->controllerType == ControllerType::Manual) lastKickParam.receiverID = 0;
    lastKickData.CalcLastKickData(*this, velocity);
    // A touch counts once, when the ball leaves his foot.
    if (kicker.IsGk() || kickStyle == KickBallStyle::Reset) return;
    if (CheckKickType(BallKickType::Dribble)) match->report->SaveBRDribbleKickDetail(kicker);
    if (refreshKickType && CheckKickType(BallKickType::Shoot)) match->report->SaveBRTeamShootPlanABCount(kicker);
}

void Football::noteCountedKick() {
    ++kickedCount;
    kickPoint = position2D();
    lastKickParam.beKickedTime = now();
    lastKickParam.beKickedLogicFrame4Editor = match->FrameIndex;
    lastKickParam.defenceController = match->GetDefenceTeam()->controllPlayer;
    lastKickParam.attackController = match->GetAttackTeam()->controllPlayer;
    kickPointAfterSix = positionAfter200ms.xz();
}

void BallLastKickData::CalcLastKickData(const Football& ball, XVector3 velocity) {
    Reset(ball.position);
    for (Player* player : ball.match->playerList) playerData.push_back({player, player->position2D()});
    lastKickVelocity = velocity;
    const Player* const kicker = ball.pLastKickPlayer();
    if (!kicker) return;
    Execution& execution = ball.mLastKickPlayer->executionCom;
    using enum XGoalTypeEnum;
    constexpr XGoalTypeEnum headers[] = {PassHead, PassHighHead, ShootHead, ShootHighHead, ShootLowKick, ClearanceHead};
    lastKickTypeIsHeadKick = contains(headers, execution.mCurrentActionGoalType);
    if (ball.CheckKickType(BallKickType::PassThrough) || ball.CheckKickType(BallKickType::Pass)) {
        isPass2PassThrough = execution.pass2PassThrough;
        safeResult = execution.safeResult;
    }
    execution.safeResult = PassSafeJudgeResult::None;
}

// ---- what the kicker declares ----

Football& Football::SetKickType(BallKickType type) {
    setLastKickType(type);
    calculateBasePositions();
    return *this;
}

Football& Football::SetTargetPoint(XVector3 point) {
    lastKickParam.targetPoint = point;
    calculateBasePositions();
    return *this;
}

void Football::ShowBallFallingTarget(XVector3 pos) {
    landTargetPos.x = pos.x;
    landTargetPos.z = pos.z;
    showLandTarget = true;
}

/// A high flight to somewhere on the pitch.
void Football::markLanding(XNumber deltaTime) {
    const PredictEquation* const flight = GetPredictEquation(deltaTime);
    if (!flight || flight->roll()) return;
    const PassBallConfig& config = PassBallConfig::Singleton();
    const XVector3 landing = flight->GetPosition(flight->duration), highest = flight->GetHighestPosition();
    if (highest.y >= config.showFallingTargetMinHeight &&
        XVector3::DistanceXZ(position, highest) >= config.showFallingTargetMinHorizontalDis &&
        !match->groundData->IsOut(landing.xz(), 2))
        ShowBallFallingTarget(landing);
}

// ---- feints and corrections ----

void Football::fakeKick(Player& kicker, XVector3 from, XVector3 velocity, XNumber deltaTime) {
    predictStartTime_fake = now() + deltaTime;
    mBallPredictor_fake->Reset(from);
    mBallPredictor_fake->kick(velocity);
    lastFaker = &kicker;
}

void Football::stopFake() {
    lastFaker = nullptr;
    predictStartTime_fake = 0;
}

void Football::cheatKick(XNumber cheatTime, XVector3 deltaForward) {
    if (kickTimeShortCorrect != now()) mBallPredictor->cheatKick(deltaForward, 0, cheatTime);
}

bool Football::couldCheatOffset() const {
    return kickedCount != lastCheatOffsetKickCount && now() >= predictStartTime;
}

void Football::cheatOffset(XVector3 offset, XNumber time) {
    lastCheatOffsetKickCount = kickedCount;
    if (offset != XVector3::zero) mBallPredictor->cheatOffset(position, offset, now() - predictStartTime, time);
}

// ---- trying kicks ----

void Football::enterPredictMode() {
    tried.path->Reset(position);
    tried.startTime = predictStartTime;
    tried.startTime_fake = predictStartTime_fake;
    tried.faker = lastFaker;
    tried.isOn = true;
    std::swap(tried.path, mBallPredictor);
}

void Football::exitPredictMode() {
    tried.isOn = false;
    std::swap(tried.path, mBallPredictor);
    predictStartTime = tried.startTime;
    predictStartTime_fake = tried.startTime_fake;
    lastFaker = tried.faker;
    cachedBallPositionsBySpeed.clear();
}
