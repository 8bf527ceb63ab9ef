#include "match/states/all.h"

#include "match/states/catching_ball.h"
#include "match/states/open_play.h"

void addMatchStates(MatchStateMachine& machine) {
    using enum MatchStateEnum;
    machine.AddState<MatchState_Running>(eRunning);
    machine.AddState<MatchState_CatchingBall>(eCatchingBall);
}
