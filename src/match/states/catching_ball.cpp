#include "match/states/catching_ball.h"

#include "match/audience.h"
#include "match/game_match.h"
#include "match/pitch/ground_component.h"
#include "match/team/match_team.h"

void MatchState_CatchingBall::OnEnter() {
    mOwner->setAttackers(kickCamp);
    MatchTeam& team = *mOwner->GetTeam(kickCamp);
    Player* const keeper = team.GetGoalkeeper();
    mOwner->authorityController = keeper;
    team.SetControllPlayer(keeper);
    if (!mOwner->IsMatchPractice11v11()) mOwner->audience->changeCamera({.onlyIfNew = true});
    mOwner->audience->UICrossFade01(false);
    mOwner->kickOffed = false;
}

MatchBaseState::UpdateFlag MatchState_CatchingBall::OnLogicUpdate(XNumber deltaTime) {
    mOwner->TickMatchTime(deltaTime);
    if (mOwner->kickOffed) {
        mOwner->comGround->onMsgDeploy();
        mOwner->changeRunning();
    }
    return UpdateFlag::Continue;
}
