#pragma once
// Decisions that the match itself takes. Only the logic frame calls them.

struct GameMatch;
struct MatchTeam;

void UpdateTeamAttackState(GameMatch& match);          ///< who attacks: who has the ball, or who played it last
void CalcReadyTargetPlayerList(MatchTeam& teamA, MatchTeam& teamB);    ///< who is ready for a pass
void DecisionPKResult(GameMatch& match);               ///< who may win a header. DRAWS when two jump together
/// How long a computer side waits before it goes for a ball that its opponents keep.
void UpdateConditionCheckGotoStealWatingTime(GameMatch& match);
