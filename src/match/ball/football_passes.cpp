// A pass on its way is kind to its receiver: it may bounce towards him, and roll slowly when he is late.
#include "config/settings/constants.h"
#include "config/settings/passing.h"
#include "match/ball/ball_predictor.h"
#include "match/ball/football.h"
#include "match/decisions/get_ball.h"
#include "match/decisions/pass_safety.h"
#include "match/decisions/team_questions.h"
#include "match/game_match.h"
#include "match/running/arrival.h"
#include "match/team/match_team.h"

// ---- bounces ----

/// It turns the way in which it spins, by half of what it could or by all.
void Football::UpdateBounceGuard() {
    isBounceGuard = false;
    if (mLastKickType != BallKickType::Pass || isKickedThisTime()) return;
    const PredictEquation *const now = GetPredictEquation(0), *const next = GetPredictEquation(SyncSetting::interval);
    if (!now || now == next || now->roll()) return;
    Player* const receiver = match->GetPlayer(lastKickParam.receiverID);
    if (!receiver || receiver->oppTeam->haveGetBallPlayer || receiver->motionEntity.isInCanLeaveBall) return;
    const auto& config = PassBallConfig::Singleton().changeDir;
    const XVector2 target = lastKickParam.targetPoint2D(), from = position2D();
    const XNumber distance = XVector2::Distance(target, from);
    if (distance < config.changeDirDis || lastKickParam.rotate_type == 0) return;
    const XNumber most = lastKickParam.rotate_type * config.changeDirAngle.getValue(curVelocity.xz().magnitude());

    const FutureController opponents = GetFutureControllerInReceiver(*receiver, *this, {}, FuturePosType::BallBaseNoDelay);
    const auto judge = [&](XVector2 place) { return pointIsSafe(opponents, place, target, *this, receiver, false); };
    using enum PassSafeJudgeResult;
    const PassSafeJudgeResult unturned = judge(target);
    if (unturned == AllSafe) return;
    struct Turn { XNumber angle; XVector2 target; PassSafeJudgeResult result = None; };
    const auto turned = [&](XNumber angle) {
        const XVector2 place = from + (target - from).normalized().rotate(angle) * distance, man = receiver->position2D();
        const PassSafeJudgeResult result = judge(place);
        return Turn{angle, place, XVector2::Angle(target - man, place - man) > 40 ? None : result};
    };
    const Turn turns[] = {turned(most / 2), turned(most)};
    Turn best{0, target};
    for (const PassSafeJudgeResult wanted : {BlockSafe, AllSafe}) {
        const auto turn = std::ranges::find(turns, wanted, &Turn::result);
        if (turn != std::end(turns) && (wanted == AllSafe || unturned != BlockSafe)) best = *turn;
    }
    if (best.result != None) match->KickReset();
    isBounceGuard = true;
    mBallPredictor->cheatAngle(best.angle, next);
    cachedBallPositionsBySpeed.clear();
    SetTargetPoint({best.target.x, 0, best.target.y});
}

// ---- rolling ----

/// He is about to get it, but turns or comes late.
static bool needsTime(Player& man, const Football& ball) {
    using enum XGoalTypeEnum;
    constexpr XGoalTypeEnum runs[] = {FreeMoveIdle, FreeMoveTransMoves, FreeMoveMulti, FreeMoveStop, FreeMoveAfterBall};
    if (std::ranges::count(runs, man.executionCom.mCurrentActionGoalType) == 0) return false;
    const Motion& motion = man.motionEntity;
    const XVector2 target = ball.lastKickParam.targetPoint2D(), from = ball.position2D(), place = man.position2D();
    const XVector2 run = motion.pMoveTargetPoint.xz() - place;
    const XNumber toTarget = XVector2::Distance(from, target), his = XVector2::Distance(place, target);
    if (toTarget >= 6) return false;
    if (ball.CheckKickType(BallKickType::PassThrough))
        return XVector2::Angle(run, man.Forward2D) <= 60 && his > 1 &&
               getFreeMoveArriveTimePassThrough(man, target, true, true) >=
                   ball.GetBallRunTimeByDistance(toTarget) + SyncSetting::ms666;
    return XVector2::Dot(ball.curVelocity.xz(), target - from) > 0 && his < 4 && !IsCanStopBall(man) &&
           XVector2::Distance(from, man.ball->GetVerticalPos(place, true)) <= 6 &&
           XVector2::Angle(run, motion.CurSpeedValue > 3 ? motion.playerRealVelocity.xz() : man.Forward2D) >= 60;
}

void Football::slowDownForReceiver() {
    const ConstConfig& config = ConstConfig::Singleton();
    const bool isThrough = mLastKickType == BallKickType::PassThrough;
    if (!config.needBallSlowDown || time_stopball_slowdown != -1 || (mLastKickType != BallKickType::Pass && !isThrough)) return;
    Player* const receiver = match->GetPlayer(lastKickParam.receiverID);
    if (!receiver) return;
    Player* const steered = receiver->team->GetControllPlayer();
    if (!needsTime(steered && steered != mLastKickPlayer ? *steered : *receiver, *this)) return;
    const PredictEquation *const segment = GetPredictEquation(0), *const next = GetPredictEquation(SyncSetting::interval);
    if (!segment || (segment->type != PredictEquation::Type::Roll && (!next || next == segment))) return;

    mBallPredictor->reset_delta(position, now() - predictStartTime);
    predictStartTime = time_stopball_slowdown = now();
    if (isThrough)
        mBallPredictor->calculate(position, curVelocity, nullptr, 1, &config.passthrough_rollConfigSlow,
                                  config.passthrough_bound_ROUNDPOSY, config.passthrough_bound_MinBounceVerticalSpeed,
                                  BounceSlowDown::passThrough, false);
    else
        mBallPredictor->calculate(position, curVelocity, nullptr, 1, &config.rollConfigSlow, config.pass_bound_ROUNDPOSY,
                                  config.pass_bound_MinBounceVerticalSpeed, BounceSlowDown::pass, false);
    cachedBallPositionsBySpeed.clear();
}
