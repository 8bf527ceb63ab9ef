#include "match/rules/throw_in_frame.h"

#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/pitch/ground_component.h"
#include "match/team/marking.h"
#include "match/team/match_team.h"
#include "match/team/supports.h"

template struct ThrowInSupports<FullMode>;
template struct ThrowInMarking<FullMode>;

void MatchTeam::UpdateThrowInData() {
    throwInSupportData->LogicUpdate(*this);
    throwInObstructData->LogicUpdate(*this);
}
