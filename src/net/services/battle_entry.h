#pragma once
// Matches that the lobby starts on this device. Its scripts describe both sides; these functions make a set-up of that.
#include "football/coach_records.h"
#include "football/lobby_teams.h"
#include "football/match_info.h"

class BattleRoomData;

/// A side as the script "BattleService" knows it: the user's own, the opponent's, or one that the computer leads.
/// `holding`: it plays at home, as side A. Empty, with a line in the log, when the scripts know no such team.
std::optional<TeamInfo> getOwnTeamInfo(bool holding);
std::optional<TeamInfo> getOppTeamInfo(bool holding);
std::optional<TeamInfo> getAITeamInfo(bool holding, int aiTeamId);

/// Against a team of the computer; `gameType` has the rules.
std::optional<MatchInfo> enterBattle_AITeam(int aiTeamId, bool selfHolding, GameType gameType);
/// A room for it, in which the user chooses one of his kits.
std::unique_ptr<BattleRoomData> localRoom(const MatchInfo& match);
/// Training against a copy of the own team that is weaker or stronger, and steered as well as this level says.
std::optional<MatchInfo> enterBattle_AIAbility(TeamAbilityType ability, int aiTeamLevel);
/// A stage of the tutorial (type 1) or of the story (type 3); there are no others.
std::optional<MatchInfo> enterBattle_Stage(const MatchStageInfo& stage, int luaGameType);

/// The coach match that the scripts have prepared. Empty without one.
std::optional<CMatchInfo> enterCoachBattle();
