/*
 * Gives each man his place at a corner, on the side given by the z at which the ball went out.
 * Attacking places are read from a table held by the team; defending ones are worked out at each
 * call.
 */
#include "match/rules/corner_places.h"

#include "coach/match/football.h"
#include "coach/match/game_match.h"
#include "coach/player/player.h"
#include "coach/team/match_team.h"

void CMatchTeam::InitCornerKickAttackFormationPosition(FormationPoint kicker) {
    const auto pointOf = [](const CPlayer& player) { return player.formationCurrent.formationPoint; };
    placeCornerAttackers(*this, match.ball->LastOutPosition.z, kicker, pointOf, [](const CPlayer&, const auto&) {});
}

XVector2 CMatchTeam::GetCornerKickFormationPosition(FormationPoint location, FormationType type) const {
    // None must be caught before the value serves as an index.
    if (location == FormationPoint::None) return {};
    if (type == FormationType::Attack) return runtimeCornerKickOffAttackPositions[size_t(location)];
    const XNumber outZ = match.ball->LastOutPosition.z;
    return cornerDefencePlace(*this, outZ, location, formation->cornerKickoffDefensePositionList);
}
