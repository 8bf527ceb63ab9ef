#include "match/pitch/ground_component.h"

#include "game/match/game_match.h"
#include "match/ball/football.h"
#include "match/team/match_team.h"

MatchGroundComponent::MatchGroundComponent(GameMatch& match) : MatchGroundBase(*match.groundData), match(match) {
    for (MatchTeam* team : {match.TeamA.get(), match.TeamB.get()})
        if (team) team->OwnDoor = &getDoor(team->position);
}

void MatchGroundComponent::onMsgDeploy() {
    MatchGroundBase::onMsgDeploy();
    mHasGoal = hasCanJudgeShootFailure = mNetSoundPlayed = false;
    out = {};
}

namespace {

/// In these states a ball in the goal is a goal.
bool isPlayed(MatchStateEnum state) {
    using enum MatchStateEnum;
    return state == eRunning || state == FreeKick_InDirect || state == FreeKick_Direct || state == FreeKick_Quick ||
           state == PenaltyKick;
}

}  // namespace

void MatchGroundComponent::onEnterMatchState(MatchStateEnum state) {
    if (state == MatchStateEnum::eCatchingBall) enable = false;
    if (state == MatchStateEnum::Leave) releaseHooks();
    // The tutorial may start a scene with the ball beside the pitch.
    if (isPlayed(state) || state == MatchStateEnum::FoulSliding)
        checking = !match.IsMatch(MatchTypeEnum::Practice_Newbie) || CheckIn(match.ball->position);
}

void MatchGroundComponent::onLeaveMatchState(MatchStateEnum state) {
    if (state == MatchStateEnum::eCatchingBall) enable = true;
    if (isPlayed(state)) checking = false;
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
