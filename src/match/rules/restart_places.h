#pragma once
// Where the men of a side stand at restarts. Each layout was drawn for one end of the pitch and one touch line; both
// match modes turn it to where it is needed.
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
