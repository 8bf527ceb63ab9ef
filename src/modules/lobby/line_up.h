#pragma once
// How good footballers are in a line-up. The lobby's scripts know it, since they also know what a team has trained.
#include <vector>

#include "football/footballer_card.h"
#include "football/lobby_looks.h"
#include "football/lobby_records.h"

/// What a footballer is called in the user's language, or for those who review the game.
const std::string& getName(const PlayerPropertyConfigData& card, bool isReviewed);
/// A footballer's card as it counts in a match, with the special moves that he has learnt. A blank one, with a line in the
/// log, when no script knows him. He is better in some places than in others, and with some coaches.
PlayerPropertyConfigData GetPlayerConfig(int templateId, int level, int grade, const std::vector<int>& skills,
                                         const std::string& place = "", const std::string& coach = "");
/// The same of an official. He needs none of his own, so nobody is told when there is none.
PlayerPropertyConfigData GetOfficialConfig(int templateId);
void learn(PlayerPropertyConfigData& card, const std::vector<int>& skills);
/// What windows call a place of a formation, counted from 0.
FormationPosition GetPlayerFormationPositionInLineup(int formationId, int place);
/// Of a card in a place of a formation; places are counted from 0, and -1 is the bench. Without scripts the card's own.
int GetPlayerScoreInLineup(const PlayerPropertyConfigData& card, int formationId, int place);
/// One of his abilities, by its name: "shoot".
int GetPlayerPropertyValue(int templateId, int level, int grade, const std::string& name);
/// Of the rating on a card: the better a footballer, the rarer his colour.
colour GetScoreColor(int templateId);
/// Of a whole line-up: its front, its middle, its back, and all eleven.
std::vector<int> getScoreInLineup(const std::vector<const PlayerPropertyConfigData*>& men, int formationId);
/// The six corners of the diagram on his card.
PlayerUIPropertys getProp(const PlayerPropertyConfigData& card, int formationId, int place);
std::vector<FormationUIConfigData> GetFormationUIDataConfigList();
