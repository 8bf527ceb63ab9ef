#pragma once
// Whom a team steers. In attack the ball decides: who has it, or is about to get it. In defence it is the man who is best
// placed, until the user wants another one.
#include "math/vectors.h"

struct MatchTeam;
struct Player;

bool isKnockedOver(const Player& player);              ///< or has dived, until he is up again
/// Once a frame, within the team's update.
void updateControllPlayer(MatchTeam& team);
/// Of both teams, after these updates: the attacker on whom the defence gathers, and to whom the ball is about to go.
void UpdateMainMarkedPlayer(MatchTeam& team);
void updatePassTargetBeforeGet(MatchTeam& team);

// ---- who comes next in defence. Judgements of defenders WRITE their answers ----

/// The best placed one. `useCD`: not one whom the user has just had.
void updateReadyController_ByValidDefence(MatchTeam& team, bool useCD);
/// Who will be best placed once the attack has got where it is heading.
void updateFutureController_ByValidDefence(MatchTeam& team);

struct FutureCtlResult {
    Player* futureCtl = nullptr;                       ///< null, too, when he is steered already
    Player* firstPlayer = nullptr;                     ///< the first choice, even then
};
/// For an attack towards a place, by `markedPlayer`. `useFCInAtt`: who was beaten by a through ball counts as nearer.
/// `useDefenceLevel`: only the best placed men. Uses lists of the match.
FutureCtlResult GetFutureControllerByPos(MatchTeam& team, XVector2 basePos, Player* curFutureCtl, bool useFCInAtt,
                                         const Player* markedPlayer, bool useDefenceLevel);

bool IsOurTeamControllerDefendHelp(const MatchTeam& team);             ///< the user calls a second defender
/// Somebody else is steered than `player` or the last kicker: the nearest to the ball.
void SetControllerNearestExceptOneAndLastKicker(MatchTeam& team, const Player* player);
