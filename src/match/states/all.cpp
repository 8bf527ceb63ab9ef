#include "match/states/all.h"

#include "match/states/breaks.h"
#include "match/states/catching_ball.h"
#include "match/states/dead_pause.h"
#include "match/states/free_kick.h"
#include "match/states/kick_off.h"
#include "match/states/open_play.h"
#include "match/states/penalty.h"
#include "match/states/set_pieces.h"
#include "match/states/training.h"
#include "match/states/walk_on.h"
#include "match/states/whistle.h"

void addMatchStates(MatchStateMachine& machine) {
    using enum MatchStateEnum;
    machine.AddState<MatchState_Entry>(eEntry);
    machine.AddState<MatchState_Running>(eRunning);
    machine.AddState<MatchState_Dead>(Dead);
    machine.AddState<MatchState_MidfielderKickoff>(eMidfielderKickoff);
    machine.AddState<MatchState_HalfBreak>(eHalfTimeBreak);
    machine.AddState<MatchState_ThrowIning>(eThrowIning);
    machine.AddState<MatchState_GoalKick>(eGoalKick);
    machine.AddState<MatchState_CornerKick>(eCornerKick);
    machine.AddState<MatchState_CatchingBall>(eCatchingBall);
    machine.AddState<MatchState_FreeKick>(FreeKick_Direct);
    machine.AddState<MatchState_FreeKick>(FreeKick_InDirect);
    machine.AddState<MatchState_FreeKick_Quick>(FreeKick_Quick);
    machine.AddState<MatchState_PenaltyKick>(PenaltyKick);
    machine.AddState<MatchState_OffSide>(OffSide);
    machine.AddState<MatchState_FoulSliding>(MatchStateEnum::FoulSliding);
    machine.AddState<MatchState_Cheers>(Cheers);
    machine.AddState<MatchState_Leave>(Leave);
    machine.AddState<MatchState_Newbie>(Newbie);
    machine.AddState<MatchState_SigleTrainning>(SigleTrainning);
}
