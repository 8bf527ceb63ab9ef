#include "coach/match/match_ground.h"

#include "coach/match/football.h"
#include "coach/match/game_match.h"
#include "coach/player/player.h"
#include "coach/team/match_team.h"
#include "core/log.h"
#include "football/sync_setting.h"
#include "match/rules/match_phase.h"

CMatchGround::CMatchGround(CGameMatch& match) : MatchGroundBase(*match.groundData), mOwner(match) {
    for (CMatchTeam* team : {match.TeamA.get(), match.TeamB.get()}) team->OwnDoor = &getDoor(team->position);
}

void CMatchGround::onMsgDeploy() {
    MatchGroundBase::onMsgDeploy();
    mHasGoal = mNetSoundPlayed = false;
    out = {};
}

// ---- the frame. The ball's last two places span just this frame's way ----

void CMatchGround::onLogicUpdate(XNumber deltaTime) {
    if (!enable) return;
    const CFootball& ball = *mOwner.ball;
    const bool hitFrame = hitsFrame(deltaTime);
    bool isGoal = false;
    if (XIntMath::Abs(ball.position.x) > 40)
        for (GoalDoor* door : {&leftDoor, &rightDoor}) isGoal = checkDoor(*door, deltaTime, hitFrame) || isGoal;
    if (isGoal || mHasGoal || !checking) return;

    const auto isInMouth = [&](const GoalDoor& door) {
        return ball.position.y < door.Height() && XIntMath::Abs(ball.position.z) <= door.HalfWidth();
    };
    const bool isOut = mOwner.groundData->IsOut(ball.position2D(), ball.radius);
    if (isOut && isInMouth(ball.position.x < 0 ? leftDoor : rightDoor)) return;
    if (!out.isNews(isOut, ball.CheckKickType(BallKickType::ThrowIn))) return;
    XLogger::Log("out !" + ball.position2D().ToString());
    if (reports) mOwner.onKickOut(ball.position2D());
}

bool CMatchGround::hitsFrame(XNumber deltaTime) {
    CFootball& ball = *mOwner.ball;
    const std::optional<PostContact> post = findPost(*this, ball.lastPosition, ball.position);
    if (!post) return false;
    const XNumber touch = deltaTime * post->share, after = deltaTime + XNumber::create_row(10);
    ball.Kick(nullptr, post->at, bounceOffPost(ball.GetPredictVelocity(touch), *post), touch);
    ball.SetKickType(BallKickType::PostBounceKick);
    ball.position = ball.GetPredictPos(after);
    ball.curVelocity = ball.GetBallVelocity(after);
    mOwner.audience.playSound2D(8);
    if (ball.pLastKickPlayer()) mOwner.TriggerPlanEvent(CoachActionEventType::HitGoalPost, ball.pLastKickPlayer());
    return true;
}

/// Whether it is a goal.
bool CMatchGround::checkDoor(GoalDoor& door, XNumber deltaTime, bool hitFrame) {
    CFootball& ball = *mOwner.ball;
    const XVector3 last = ball.lastPosition, velocity = (ball.position - last) * SyncSetting::logic_fps;
    // The goal looks at every ball, also at one that does not count.
    const bool isGoal = !mHasGoal && door.updateBall(last, ball.position, velocity) && !out.hasOut && checking;
    if (isGoal) {
        mHasGoal = true;
        if (reports) announceGoal(mOwner.GetTeam(getGoalTeamCamp(door.pDoorType)));
    }
    if (hitFrame) return isGoal;
    const auto net = touchNet(door, mHasGoal, {last, ball.position, velocity, ball.radius, deltaTime});
    if (!net) return isGoal;
    if (ball.curVelocity.magnitude() > XNumber::half) ball.Kick(nullptr, net->from, net->velocity, net->time);
    ball.position = ball.GetPredictPos(deltaTime);
    ball.curVelocity = ball.GetBallVelocity(deltaTime);
    mNetSoundPlayed = true;
    return isGoal;
}

void CMatchGround::announceGoal(CMatchTeam& scorers) {
    CMatchTeam& others = *scorers.oppTeam;
    others.prepareGoalMan = others.assistGoalMan = nullptr;
    others.assistGoalTime = -1;
    others.goalType = EGoalType::NormalGoal;
    if (!scorers.prepareGoalMan) scorers.prepareGoalMan = mOwner.ball->pLastKickPlayer();
    mOwner.onGoal(scorers.camp);
    scorers.prepareGoalMan = nullptr;                  // the next goal has its own scorer
}

// ---- match states ----

void CMatchGround::onEnterMatchState(MatchStateEnum state) {
    if (state == MatchStateEnum::eCatchingBall) enable = false;
    if (state == MatchStateEnum::Leave) reports = false;
    if (isGoalPossible(state) || state == MatchStateEnum::FoulSliding) checking = true;
}

void CMatchGround::onLeaveMatchState(MatchStateEnum state) {
    if (state == MatchStateEnum::eCatchingBall) enable = true;
    if (isGoalPossible(state)) checking = false;
}

TeamCamp CMatchGround::getGoalTeamCamp(DoorType door) const {
    return mOwner.GetTeam(door == DoorType::LeftDoor ? TeamPosition::Right : TeamPosition::Left).camp;
}

XNumber CMatchGround::getGoal2TeamBottomDistance(TeamPosition side) const {
    return XIntMath::Abs(mOwner.ball->position.x - getTeamBottomXPosition(side));
}
