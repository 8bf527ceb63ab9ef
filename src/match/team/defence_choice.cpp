/*
 * Fills the ranking with one entry for each footballer of the team and answers questions about it
 * and about the chosen front defenders.
 */
#include "match/team/defence_choice.h"

#include <algorithm>

#include "match/team/match_team.h"

RuntimeDefenceControllerScoreRank::RuntimeDefenceControllerScoreRank(const MatchTeam& team) {
    for (Player* player : team.playerList) rankList.push_back({player});
}

int RuntimeDefenceControllerScoreRank::GetRank(const Player* player) const {
    const auto found = std::ranges::find(rankList, player, &PlayerScore::p);
    return found == rankList.end() ? 0 : int(found - rankList.begin()) + 1;
}

XNumber RuntimeDefenceControllerScoreRank::GetScore(const Player* player) const {
    const int rank = GetRank(player);
    // Ranks start at 1, so rank 1 reads entry 0; a stranger scores 0.
    return rank ? rankList[rank - 1].score : 0;
}

bool RuntimeSelectBestDefenceController::IsBestDefenceInFront(const Player* player) const {
    return std::ranges::count(bestFrontDefencerWB, player) > 0;
}
