#pragma once
// Where both sides wait for a corner kick.
#include "core/log.h"
#include "match/pitch/formation_layout.h"
#include "modules/corner_kicks.h"

/// Gives the attackers their places. `pointOf(player)`: his part in the line-up. `keep(player, places)` gets all those
/// among which he drew his own. Both are written for a team that attacks towards +x. DRAWS.
template <class Team, class PointOf, class Keep>
void placeCornerAttackers(Team& team, XNumber outZ, FormationPoint taker, PointOf pointOf, Keep keep) {
    const CornerKickAttackPositionModule& corners = CornerKickAttackPositionModule::Instance();
    if (corners.lines[0].size() < GroundDataConfig::eleven) return;   // nobody has drawn any
    const bool isUp = team.isLeft() != (outZ < 0);
    const int line = corners.drawLine(isUp);
    std::array<XVector2, GroundDataConfig::eleven> taken;
    size_t count = 0;
    for (auto* player : team.playerList) {
        const FormationPoint point = pointOf(*player);
        if (point == FormationPoint::None) continue;
        const auto& places = corners.placesOf(line, point, taker, isUp);
        const XVector2 place = taken[count] = corners.draw(places, std::span(taken).first(count));
        ++count;
        team.runtimeCornerKickOffAttackPositions[size_t(point)] = team.isLeft() ? place : -place;
        keep(*player, places);
    }
}

/// A defender's place. They were drawn for a team on the left and a corner at +z.
template <class Team>
XVector2 cornerDefencePlace(const Team& team, XNumber outZ, FormationPoint location,
                            const std::vector<XVector2>& places) {
    const bool upper = outZ > 0;
    if (team.isLeft() != upper) location = team.GetMirrorFormationPoint(location);
    if (size_t(location) >= places.size()) {
        XLogger::LogWarningFormat("GetCornerKickFormationPosition index out of range: {0}", int(location));
        return {};
    }
    const XVector2 place = places[size_t(location)];
    return {team.isLeft() ? place.x : -place.x, upper ? place.y : -place.y};
}
