#include "match/pitch/ground_component.h"

#include "config/settings/shooting.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/narrator.h"
#include "match/report.h"
#include "match/rules/match_phase.h"
#include "match/team/match_team.h"
#include "match/team/statistics.h"

MatchGroundComponent::MatchGroundComponent(GameMatch& match) : MatchGroundBase(*match.groundData), match(match) {
    for (MatchTeam* team : {match.TeamA.get(), match.TeamB.get()})
        if (team) team->OwnDoor = &getDoor(team->position);
}

void MatchGroundComponent::onMsgDeploy() {
    MatchGroundBase::onMsgDeploy();
    mHasGoal = hasCanJudgeShootFailure = mNetSoundPlayed = false;
    out = {};
}

// ---- the frame. The ball's last two places span just this frame's way ----

void MatchGroundComponent::onLogicUpdate(XNumber deltaTime) {
    if (!enable) return;
    const Football& ball = *match.ball;
    const bool isGoalPost = checkPosts(deltaTime);
    if (XIntMath::Abs(ball.position.x) > 40) {
        const bool isLeftGoal = checkDoor(leftDoor, deltaTime, isGoalPost);
        const bool isRightGoal = checkDoor(rightDoor, deltaTime, isGoalPost);
        if (isLeftGoal || isRightGoal) return;
    }
    if (ball.isKickedThisTime() && ball.CheckKickType(BallKickType::PenaltyKick)) {
        match.penaltyKickTime = match.realTimePassed;
        hasCanJudgeShootFailure = true;
    }
    if (mHasGoal) return;
    if (checking) checkOut();
    if (out.hasOut || !hasCanJudgeShootFailure) return;
    if (match.realTimePassed - match.penaltyKickTime < ShootConfig::Singleton().penaltyDelayTime) return;
    hasCanJudgeShootFailure = false;
    pHandlerOnPenaltyFailure();
}

bool MatchGroundComponent::checkPosts(XNumber deltaTime) {
    Football& ball = *match.ball;
    const std::optional<PostContact> post = findPost(*this, ball.lastPosition, ball.position);
    if (!post) return false;
    const XNumber touch = deltaTime * post->share;
    const XVector3 velocity = bounceOffPost(ball.GetPredictVelocity(touch), *post);
    if (const Player* const kicker = ball.pLastKickPlayer()) {
        if (kicker->team->isLeft() == (ball.position.x > 0)) ++kicker->team->statiticsData->ShootDoorpost;
        match.takeMoment(MomentType::ShootBounce, *kicker);
    }
    ball.Kick(nullptr, post->at, velocity, touch);
    ball.SetKickType(BallKickType::PostBounceKick);
    ball.position = ball.GetPredictPos(deltaTime + XNumber::create_row(10));
    ball.curVelocity = ball.GetBallVelocity(deltaTime + XNumber::create_row(10));
    match.playSound3D(8, ball.position);
    match.narrator->Focus(post->isBar ? NarratorEvent::DoorBeam : NarratorEvent::DoorColumn);
    match.report->tmpBRShootData.stop_by_door = 1;
    return true;
}

bool MatchGroundComponent::checkDoor(GoalDoor& door, XNumber deltaTime, bool isGoalPost) {
    Football& ball = *match.ball;
    const XVector3 last = ball.lastPosition, velocity = (ball.position - last) * SyncSetting::logic_fps;
    // The goal looks at every ball, also at one that does not count.
    const bool isGoal = !mHasGoal && door.updateBall(last, ball.position, velocity) && !out.hasOut && checking;
    if (isGoal) {
        mHasGoal = true;
        match.report->tmpBRShootData.shoot_des_point = match.report->Position2ShootDetailDoorLocation(ball.position);
        if (!pHandlerOnGoal.empty())
            announceGoal(*match.GetTeam(&door == &leftDoor ? TeamPosition::Right : TeamPosition::Left));
    }
    if (isGoalPost) return isGoal;
    const auto net = touchNet(door, mHasGoal, {last, ball.position, velocity, ball.radius, deltaTime});
    if (!net) return isGoal;
    if (ball.curVelocity.magnitude() > XNumber::half) ball.Kick(nullptr, net->from, net->velocity, std::min(net->time, deltaTime));
    ball.position = ball.GetPredictPos(deltaTime);
    ball.curVelocity = ball.GetBallVelocity(deltaTime);
    mNetSoundPlayed = true;
    return isGoal;
}

/// Somebody must have scored it, and somebody of that side celebrates.
void MatchGroundComponent::announceGoal(MatchTeam& scorers) {
    MatchTeam& others = *scorers.oppTeam;
    others.clearGroups<TeamScoring>();
    if (!scorers.prepareGoalMan) scorers.prepareGoalMan = match.ball->pLastKickPlayer();
    if (!scorers.celebratePlayer) {
        Player* const scorer = scorers.prepareGoalMan;
        scorers.celebratePlayer = scorer && scorer->camp == scorers.camp
                                      ? scorer : scorers.GetNearest(others.OwnDoor->getCenter().x0z());
    }
    match.celebratePlayer = scorers.celebratePlayer;
    pHandlerOnGoal(scorers.camp);
}

void MatchGroundComponent::checkOut() {
    const Football& ball = *match.ball;
    const bool isOut = match.groundData->IsOut(ball.position2D(), ball.radius);
    if (out.isNews(isOut, ball.CheckKickType(BallKickType::ThrowIn))) pHandlerOnKickOut(ball.position2D());
}

// ---- match states ----

void MatchGroundComponent::onEnterMatchState(MatchStateEnum state) {
    if (state == MatchStateEnum::eCatchingBall) enable = false;
    if (state == MatchStateEnum::Leave) releaseHooks();
    // The tutorial may start a scene with the ball beside the pitch.
    if (isGoalPossible(state) || state == MatchStateEnum::FoulSliding)
        checking = !match.IsMatch(MatchTypeEnum::Practice_Newbie) || CheckIn(match.ball->position);
}

void MatchGroundComponent::onLeaveMatchState(MatchStateEnum state) {
    if (state == MatchStateEnum::eCatchingBall) enable = true;
    if (isGoalPossible(state)) checking = false;
}

void MatchGroundComponent::releaseHooks() {
    pHandlerOnGoal.clear();
    pHandlerOnKickOut.clear();
    pHandlerOnPenaltyFailure.clear();
}

TeamCamp MatchGroundComponent::getGoalTeamCamp(DoorType door) const {
    return match.GetTeam(door == DoorType::LeftDoor ? TeamPosition::Right : TeamPosition::Left)->camp;
}

XNumber MatchGroundComponent::getGoal2TeamBottomDistance(TeamPosition side) const {
    return XIntMath::Abs(match.ball->position.x - getTeamBottomXPosition(side));
}
