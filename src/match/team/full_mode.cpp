/*
 * Answers what the rules shared with the coach mode ask about a team or a footballer, by reading
 * the objects of the full match. It stores and changes nothing. The pointers to match, ball, pitch
 * and team are followed without a check, so they must be set before a rule asks.
 */
#include "match/team/full_mode.h"

#include <algorithm>

#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/player/player.h"
#include "match/rules/lines.h"
#include "match/team/lines.h"
#include "match/team/match_team.h"

GameMatch& FullMode::match(const Team& team) { return *team.match; }

bool FullMode::startsInGoal(const Player& player) {
    return player.formationOrigionRuning.formationPoint == FormationPoint::Zero;
}

// In attack his current place in the formation decides. In defence it is the list of men who form
// the line now, whatever their places.
bool FullMode::isOnBackLine(const Player& player) {
    const MatchTeam& team = *player.team;
    return team.isAttackOperateMode ? isDefender(player.formationCurrent, team.formationID)
                                    : team.runtimeAutoDefenceBackLine->playerIsInListBackCur(&player);
}

bool FullMode::runsToCross(const Player* player) { return player->Goal() == XGoalHeadTypeEnum::Top_SupplyCross; }
XVector2 FullMode::soon(const Player& player) { return player.positionAfter200ms.xz(); }
bool FullMode::isInOpenPlay(const Team& team) { return team.match->GameStateType() == MatchStateEnum::eRunning; }
const GroundData& FullMode::pitch(const Team& team) { return *team.match->groundData; }
XVector2 FullMode::ballBase(const Team& team) { return team.match->ball->GetBasePositionWithoutDelayTime(); }
int FullMode::rankAmongEquals(const Player& player) { return player.ID; }
