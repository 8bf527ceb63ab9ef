/*
 * Builds an empty match and answers questions about it: which side is which, who is on the pitch,
 * what state play is in. Requests for the ball are only collected in lists here, without changing
 * who has it.
 */
#include "match/game_match.h"

#include <algorithm>

#include "config/tables/energy.h"
#include "match/audience.h"
#include "match/ball/football.h"
#include "match/checks/sync_checker.h"
#include "match/input/input_commands.h"
#include "match/narrator.h"
#include "match/player/questions.h"
#include "match/report.h"
#include "match/states/match_state.h"
#include "match/team/match_team.h"
#include "modules/goal_tables.h"

// Narrator and report get the match while teams and ball are still null, so their constructors
// must not use those.
GameMatch::GameMatch()
    : audience(&MatchAudience::nobody), room(&BattleRoom::none),
      charges(makeOwned<ChargeTable>(std::vector<EnergyTypeConfigItem>())), narrator(makeOwned<Narrator>(*this)),
      report(makeOwned<MatchReport>(*this)) {}
// Ended here because members, teams and ball included, still exist while the destructor's body
// runs.
GameMatch::~GameMatch() { if (syncChecker) syncChecker->end(); }

MatchTeam* GameMatch::GetTeam(TeamPosition side) const { return TeamA->position == side ? TeamA.get() : TeamB.get(); }
// Only side A's flag is read. If neither side's is set, B counts as attacking and A as defending,
// so the two getters never return the same side.
MatchTeam* GameMatch::GetAttackTeam() const { return TeamA->isAttacking ? TeamA.get() : TeamB.get(); }
MatchTeam* GameMatch::GetDefenceTeam() const { return TeamA->isAttacking ? TeamB.get() : TeamA.get(); }
MatchTeam* GameMatch::GetAttackPreTeam() const { return TeamA->isAttackingPre ? TeamA.get() : TeamB.get(); }
MatchTeam* GameMatch::GetDefencePreTeam() const { return TeamA->isAttackingPre ? TeamB.get() : TeamA.get(); }
bool GameMatch::IsMatch(MatchTypeEnum type) const { return matchInfo && matchInfo->pMatchType == type; }
XNumber GameMatch::wholeTime() const { return matchInfo->wholeTime; }
MatchTeam* GameMatch::GetPlayTeam() const { return GetTeam(matchInfo->mySide); }
MatchTeam* GameMatch::GetOpponentTeam() const { return matchInfo->mySide == TeamCamp::A ? TeamB.get() : TeamA.get(); }

Player* GameMatch::GetPlayer(int id) const {
    for (Player* player : playerList) if (player->ID == id) return player;
    return nullptr;
}

// Asking again keeps the first place: requests from 7, 9, 7 leave 7, 9.
static void addOnce(std::vector<Player*>& list, Player& player) {
    if (!std::ranges::count(list, &player)) list.push_back(&player);
}
void GameMatch::RequestGetBallControllAuthority(Player& player) {
    const XGoalTypeEnum action = player.executionCom.mCurrentActionGoalType;
    if (!InCollection(action, ChildGoalType::CannotControlBall) && !isTackled(player)) addOnce(requestAuthorityControllList, player);
}
// Skips the tests for action and tackle that the ordinary request makes.
void GameMatch::RequestGetBallControllAuthorityImmediately(Player& player) {
    addOnce(requestGetAuthorityImmediatelyList, player);
}

MatchBaseState* GameMatch::CurrentState() const { return mStateMachine ? mStateMachine->currentState : nullptr; }
// Without a machine or a state this gives `eGuide`, so `InDeployState` is then false.
MatchStateEnum GameMatch::GameStateType() const {
    return CurrentState() ? CurrentState()->myType : MatchStateEnum::eGuide;
}

bool GameMatch::InDeployState() const {
    const MatchStateEnum state = GameStateType();
    return state == MatchStateEnum::FreeKick_InDirect || state == MatchStateEnum::FreeKick_Direct ||
           state == MatchStateEnum::PenaltyKick;
}
