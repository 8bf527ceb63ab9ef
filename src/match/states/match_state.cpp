#include "match/states/match_state.h"

#include "game/match/game_match.h"
#include "match/states/all.h"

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
