#pragma once
// Matches that the lobby starts. Its scripts describe both sides; these functions make a set-up of that, and a room for
// it in `BattleService`. They give nothing, with a line in the log, when the scripts do not know a team.
#include <optional>
#include <random>

#include "football/coach_records.h"
#include "football/lobby_teams.h"
#include "football/match_info.h"

namespace msg_struct { struct ReBattleData; }

/// Each match on this device alone gets its seed from here. Who seeds it, as tests do, gets the same matches again.
inline std::minstd_rand localChance{std::random_device{}()};

/// Against a team of the computer; `gameType` has the rules. The user meets it in the room, and chooses his kit.
std::optional<MatchInfo> enterBattle_AITeam(int aiTeamId, bool selfHolding, GameType gameType);
/// Training against a copy of the own team that is weaker or stronger, and steered as well as this level says.
std::optional<MatchInfo> enterBattle_AIAbility(TeamAbilityType ability, int aiTeamLevel);
/// Two computer teams that are drawn from the table of pairs, as the settings of the program want them.
std::optional<MatchInfo> enterBattle_Local(const AITeamConstructCfg& teamA, const AITeamConstructCfg& teamB);
/// A stage of the tutorial (type 1) or of the story (type 3); there are no others.
std::optional<MatchInfo> enterBattle_Stage(const MatchStageInfo& stage, int luaGameType);

/// Into the room that the server has found, where the other player waits, or the computer. False without one.
bool enterBattle_online();

/// After a login: the player still has a place in a match. What is to happen next?
enum class ReEntered {
    no,     ///< the lobby does not know it
    room,   ///< the room's server is being asked to let him in again
    match,  ///< it goes on at once
    ask,    ///< it goes on if he wants: `BattleService::C2SCancelReBattle` if not
    over,   ///< it has ended meanwhile, and its rewards come
};
ReEntered reEnterBattle(const msg_struct::ReBattleData& data);

/// The coach match that the scripts have prepared. Empty without one.
std::optional<CMatchInfo> enterCoachBattle();
/// Its course and what its statistics should show, where the scripts have prepared them.
void takeCoachScripts(CMatchInfo&);
