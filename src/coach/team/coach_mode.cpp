#include "coach/team/coach_mode.h"

#include "coach/match/football.h"
#include "coach/match/game_match.h"
#include "coach/player/player.h"
#include "coach/team/match_team.h"

CGameMatch& CoachMode::match(const CMatchTeam& team) { return team.match; }
bool CoachMode::startsInGoal(const CPlayer& player) { return player.IsGk(); }
bool CoachMode::isOnBackLine(const CPlayer& player) { return player.IamDF(); }
bool CoachMode::runsToCross(const CPlayer* player) {
    return player->CurrentHeadGoalType == CXGoalHeadTypeEnum::Top_SupplyCross;
}
XVector2 CoachMode::soon(const CPlayer& player) { return player.PredictPoint(); }
bool CoachMode::isInOpenPlay(const CMatchTeam& team) { return team.match.GameStateType() == MatchStateEnum::eRunning; }
const GroundData& CoachMode::pitch(const CMatchTeam& team) { return *team.match.groundData; }
XVector2 CoachMode::ballBase(const CMatchTeam& team) { return team.match.ball->GetBasePosition(); }
