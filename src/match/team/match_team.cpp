#include "match/team/match_team.h"

int64_t matchNumber(const MatchTeam* team) { return team ? int64_t(team->camp) : 0; }

void MatchTeam::setReadyController(Player* player) {
    if (player == readyController()) return;
    _readyController.setProperty(player);
    isNeedManualSwitch = false;
    switchStickInputDirection.reset();
}
