// The ball's part in a logic frame.
#include "config/settings/ball.h"
#include "config/settings/passing.h"
#include "core/lists.h"
#include "match/ball/ball_on_path.h"
#include "match/ball/football.h"
#include "match/decisions/ball_line.h"
#include "match/decisions/get_ball.h"
#include "match/game_match.h"
#include "match/pitch/ground_component.h"
#include "match/team/match_team.h"

void Football::LogicUpdate(XNumber deltaTime) {
    if (XVector3::DistanceXZ(position, landTargetPos) <= PassBallConfig::Singleton().hideFallingTargetDis)
        showLandTarget = false;
    slowDownForReceiver();
    curVelocity = GetBallVelocity(0);
    updateForecast();
    IsHighBallNow = IsHighBall(GetPredictEquation(0));
    calculateBasePositions();
    ballAfterImg.onLogicUpdate(*match, mBasePositionWithoutDelayTime);
    UpdateAverageVector();
    UpdateStayTime(deltaTime);
}

void Football::updateForecast() {
    curVelDirectionH = curVelocity == XVector3::zero ? XVector2() : curVelocity.xz().normalized();
    positionAfter100ms = GetPredictPos(SyncSetting::ms100);
    positionAfter166ms = GetPredictPos(SyncSetting::ms166);
    positionAfter200ms = GetPredictPos(SyncSetting::ms200);
    positionAfter333ms = GetPredictPos(SyncSetting::ms333);
}

void Football::onPredictUpdate(XNumber deltaTime) {
    lastlastPosition = std::exchange(lastPosition, position);
    mLastBasePosition = mBasePosition;
    mLaseBasePositionWithoutDelayTime = mBasePositionWithoutDelayTime;
    position = GetPredictPos(deltaTime);
    position.y = std::max(position.y, XNumber(0));     // a curled arc may end a little below the grass, and the next one begins there
    UpdateRotateW(deltaTime);
}

bool Football::resetThisTime() const {
    const Player* steered = match->TeamA->controllPlayer;
    if (!steered) steered = match->TeamB->controllPlayer;
    return steered && steered->motionEntity.isHoldingBallThisTime;
}

void Football::UpdateRotateW(XNumber deltaTime) {
    rotate_w = resetThisTime() ? XNumber()
                               : turnOfBall(GetPredictEquation(0), mLastKickType, (position - lastPosition).magnitude(),
                                            radius, deltaTime);
}

// ---- where it will be played next ----

void Football::calculateBasePositions() {
    mBasePositionPre = calculateBasePositionPre();
    mBasePositionWithoutDelayTime = calculateBasePositionWithoutDelayTime();
    const FootballConfig& config = FootballConfig::Singleton();
    const bool isNoticed = lastKickParam.beKickedTime + config.basePositionCalculateDelayTime < now() ||
                           std::ranges::count(config.basePositionViewKickTypeWhiteList, mLastKickType);
    if (isNoticed) mBasePosition = mBasePositionWithoutDelayTime;
}

/// Where the man meets it who is on his way: of both sides the one who takes it sooner.
XVector2 Football::calculateBasePositionWithoutDelayTime() {
    using enum BallKickType;
    constexpr BallKickType held[] = {Dribble, CatchingBallSuccess, StopBall, Reset, Other};
    if (contains(held, mLastKickType) || isKickedThisTime()) return mBasePositionPre;
    std::optional<XVector2> best;
    for (const MatchTeam* team : {match->GetAttackTeam(), match->GetDefenceTeam()}) {
        if (!team->haveGetBallPlayer || !team->betterSuitGetBallPlayer) continue;
        Player& man = *team->betterSuitGetBallPlayer;
        const Motion& motion = man.motionEntity;
        if (IsInTargetAnimAndTime(man)) return motion.kickBallPos.xz();
        // Who does not run freely has not moved his next point for a while: it says where the ball was.
        const XVector2 place = motion.isArriveLine             ? GetVerticalPos(man.position2D(), true)
                               : motion.isInProtectedBallState ? getGetballPoint(man)
                               : motion.isInCanLeaveBall       ? GetBallPositionBySpeed(4, true).xz()
                               : man.IsFreeMoveTypeGoal()      ? motion.pFreeMoveTempPoint.xz()
                                                               : getGetballPoint(man);
        if (!best || XVector2::Distance(place, position2D()) < XVector2::Distance(*best, position2D())) best = place;
    }
    return best.value_or(mBasePositionPre);
}

/// On the pitch, if it was kicked there.
XVector2 Football::calculateBasePositionPre() {
    const auto carries = [](const Player* player) { return player->motionEntity.isHoldingBallThisTime; };
    const XVector2 place = std::ranges::any_of(match->playerList, carries) ? position2D() : nextTouchOnPath();
    const XVector2 kickedAt = lastKickData.lastKickPos.xz();
    const MatchGroundComponent& ground = *match->comGround;
    if (!ground.CheckIn(kickedAt) || ground.CheckIn(place)) return place;
    const RectangleSimple::CrossResult crossing = ground.rect.getCrossPoint(kickedAt, place);
    return crossing.count == 1 ? crossing.point1 : place;
}

/// A high ball where it lands, a pass at its target, any other one where it has become slow enough. What is nearer than
/// 200 ms nobody reaches in time.
XVector2 Football::nextTouchOnPath() {
    const XVector2 soon = positionAfter200ms.xz();
    const PredictEquation* const segment = GetPredictEquation(0);
    if (IsHighBall(segment))
        return segment && segment == GetPredictEquation(SyncSetting::ms200) ? segment->GetPosition(segment->duration).xz() : soon;
    switch (mLastKickType) {
        using enum BallKickType;
        case Dribble: case StopBall: return soon;
        case Pass: case PassThrough: case HandThrow: case Kickoff: {
            const XVector2 target = lastKickParam.targetPoint2D();
            const XVector2 way = (lastKickParam.targetPoint - lastKickData.lastKickPos).xz().normalized();
            return XVector2::Dot(target - soon, way) >= 0 ? target : soon;
        }
        default: break;
    }
    const XNumber speed = curVelocity.xz().magnitude(), slow = match->TeamA->IsInPenltyArea(position2D()) ? 6 : 5;
    if (speed <= slow) return soon;
    const auto slowedTo = [&](XNumber wanted) -> std::optional<XVector2> {
        const BallSpeedPositionData there = GetBallSpeedPositionDataBySpeed(wanted, true);
        return there.GetLiftTime(now()) > SyncSetting::ms200 ? std::optional(there.position.xz()) : std::nullopt;
    };
    const XNumber freeKick = FootballConfig::Singleton().ballArrivedSpeedFreeKick;
    switch (mLastKickType) {
        using enum BallKickType;
        case Shoot: case GoalKick: case CornerKick: case FreeKick: case FreeKick_InDirect:
            if (speed <= freeKick) break;
            if (const auto place = slowedTo(freeKick)) return *place;
            break;
        default: break;
    }
    return slowedTo(slow).value_or(soon);
}
