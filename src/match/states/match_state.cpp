#include "match/states/match_state.h"

#include "match/ball/football.h"
#include "match/decisions/officials.h"
#include "match/game_match.h"
#include "match/states/all.h"
#include "match/team/match_team.h"

MatchStateMachine::MatchStateMachine(GameMatch& match) : match(match) { addMatchStates(*this); }
MatchStateMachine::~MatchStateMachine() = default;

MatchStateMachine::UpdateFlag MatchStateMachine::LogicUpdate(XNumber deltaTime) {
    if (!currentState) return UpdateFlag::Continue;    // nothing has begun
    currentState->lastTime += deltaTime;
    return currentState->OnLogicUpdate(deltaTime);
}

bool MatchStateMachine::allows(MatchStateEnum stateType) const {
    using enum MatchStateEnum;
    if (size_t(stateType) >= stateMap.size() || !stateMap[int(stateType)]) return false;
    if (!currentState) return true;
    if (currentState->myType == Leave) return false;
    return currentState->myType != eHalfTimeBreak || stateType == Leave || stateType == eMidfielderKickoff;
}

MatchBaseState* MatchStateMachine::leaveFor(MatchStateEnum stateType) {
    if (currentState) {
        match.lastMatchState = currentState->myType;
        match.lastLastMatchStateChangedTime = match.lastMatchStateChangedTime;
        match.lastMatchStateChangedTime = match.realTimePassed;
        currentState->Leave();
    }
    currentState = stateMap[int(stateType)].get();
    match.updateBaseMatchState();
    return currentState;
}

/// While footballers are being changed, the match enters the state afterwards.
void MatchStateMachine::enter(MatchBaseState& state) {
    if (match.playMode != PlayMode::Substitution) state.Enter();
}

void MatchBaseState::Enter() {
    mOwner->CheckFormation();
    OnEnter();
    mOwner->EnterState(myType);
}

void MatchBaseState::Leave() {
    mOwner->LeaveState(myType);
    OnLeave();
}

// ---- placing everybody for a restart ----

MatchTeam& MatchBaseState::kickTeam() const { return *mOwner->GetTeam(kickCamp); }
MatchTeam& MatchBaseState::otherTeam() const { return *kickTeam().oppTeam; }

void MatchBaseState::faceBall(Player& player) {
    const XVector2 way = player.ball->position2D() - player.position2D();
    if (way != XVector2::zero) player.setForward(way.x0z());
}

void MatchBaseState::place(Player& player, XVector2 where) {
    player.Reset();
    player.TransportTo(where);
    faceBall(player);
    player.motionEntity.pMoveTargetPoint = player.position();
}

void MatchBaseState::restBall(XVector3 where) {
    Football& ball = *mOwner->ball;
    ball.reset(where);
    ball.kickPoint = ball.position2D();
    ball.kickPointAfterSix = ball.positionAfter200ms.xz();
}

void MatchBaseState::ResetRefereeAndLinesMan() {
    if (Player* const referee = mOwner->refereeMan) {
        referee->Reset();
        referee->TransportTo(GetRefereeTargetPos(*referee).xz());
        faceBall(*referee);
    }
    const auto reset = [](Player* linesman, XVector3 forward) {
        if (!linesman) return;
        linesman->Reset();
        linesman->TransportTo(GetLinesManPos(*linesman));
        linesman->setForward(forward);
    };
    reset(mOwner->leftLinesman, XVector3::back);
    reset(mOwner->rightLinesman, XVector3::forward);
}
