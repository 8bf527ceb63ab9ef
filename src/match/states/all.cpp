#include "match/states/all.h"

#include "match/states/catching_ball.h"

void addMatchStates(MatchStateMachine& machine) {
    using enum MatchStateEnum;
    machine.AddState<MatchState_CatchingBall>(eCatchingBall);
}
