#include "match/rules/restart_places.h"

using GroundDataConfig::FormationData;

XVector2 kickoffPlace(const std::vector<XVector2>& places, int index, TeamPosition side) {
    const XNumber goalkeeper = places[0].x;
    return (side == TeamPosition::Left ? goalkeeper < 0 : goalkeeper > 0) ? places[index] : -places[index];
}

/// A mirror in one axis makes left men right ones, so then the partners change places.
XVector2 goalKickPlace(const FormationData& formation, const std::vector<XVector2>& places, FormationPoint point,
                       bool attack, TeamPosition side, XNumber outZ) {
    const bool otherEnd = attack == (side == TeamPosition::Left), otherSide = outZ > 0;
    const XVector2 place = places[size_t(otherEnd != otherSide ? formation.MirrorIndex(int(point)) : int(point))];
    return {otherEnd ? -place.x : place.x, otherSide ? -place.y : place.y};
}

XVector2 throwInPlace(const FormationData& formation, const GroundDataConfig::ThrowInSnapSet& places,
                      FormationPoint point, TeamPosition side, XNumber outZ) {
    const bool isMirrored = places.staticPosition == side ? outZ < 0 : outZ > 0;
    return places.runtimePositions[size_t(isMirrored ? formation.MirrorIndex(int(point)) : int(point))];
}

std::optional<size_t> penaltyPlace(FormationPoint taker, FormationPoint point) {
    constexpr int none = -1;
    // For points 5 to 10, by the taker's point; the last row is for a taker from the back. Points 0 to 4 stay.
    constexpr struct { int taker; int places[6]; } rows[] = {
        {5, {none, 5, 9, 8, 6, 7}}, {7, {9, 5, none, 8, 6, 7}}, {8, {8, 5, 9, none, 6, 7}}, {9, {8, 5, 9, 7, none, 6}},
        {10, {8, 5, 9, 7, 6, none}}, {none, {9, 5, 10, 8, 6, 7}}};
    if (int(point) < 5) return size_t(point);
    const auto* row = rows;
    while (row->taker != int(taker) && row->taker != none) ++row;
    const int place = row->places[int(point) - 5];
    return place == none ? std::nullopt : std::optional(size_t(place));
}
