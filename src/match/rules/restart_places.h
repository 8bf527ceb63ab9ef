#pragma once
// Where the men of a side stand at restarts. Each layout was drawn for one end of the pitch and one touch line; both
// match modes turn it to where it is needed.
#include "football/match_state.h"
#include "match/pitch/formation_layout.h"

/// For a side at the other end the whole layout turns about the centre spot. Where it was drawn shows its goalkeeper.
XVector2 kickoffPlace(const std::vector<XVector2>& places, int index, TeamPosition side);
/// `outZ`: where the ball went out, across the pitch. `formation` knows which points mirror each other.
XVector2 goalKickPlace(const GroundDataConfig::FormationData& formation, const std::vector<XVector2>& places,
                       FormationPoint point, bool attack, TeamPosition side, XNumber outZ);
XVector2 throwInPlace(const GroundDataConfig::FormationData& formation, const GroundDataConfig::ThrowInSnapSet& places,
                      FormationPoint point, TeamPosition side, XNumber outZ);
/// When a man takes the penalty, the others fill the places around the area without a gap: which one of the layout a
/// point gets. Nothing for the taker's own.
std::optional<size_t> penaltyPlace(FormationPoint taker, FormationPoint point);

/// Where a man of `team` belongs while the match is in `state`: in open play where the blended formation has him
/// (`inPlay`), at each restart by the layout that the team keeps for it.
template <class Team>
XVector2 placeInState(const Team& team, MatchStateEnum state, FormationPoint point, typename Team::FormationType type,
                      const std::vector<XVector2>& inPlay) {
    const bool attack = type == Team::FormationType::Attack;
    const auto at = [&](const std::vector<XVector2>& places) {
        return size_t(point) < places.size() ? places[size_t(point)] : XVector2();
    };
    switch (state) {
        using enum MatchStateEnum;
        case Dead: case eRunning: case FreeKick_Quick: case FoulSliding: return at(inPlay);
        case eMidfielderKickoff: case Cheers: return team.GetKickoffPosition(int(point), type);
        case eThrowIning: return team.GetThrowInFormationPosition(point, type);
        case eGoalKick: case eCatchingBall: return team.GetGoalKickFormationPosition(point, type);
        case eCornerKick: return team.GetCornerKickFormationPosition(point, type);
        case FreeKick_InDirect: case FreeKick_Direct:
            return at(attack ? team.runtimeFreeKickAttackPosition : team.runtimeFreeKickDefencePosition);
        case PenaltyKick: return team.GetPenaltyKickPosition(int(point), type);
        default: return {};
    }
}
