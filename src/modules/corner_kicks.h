#pragma once
// Where attackers wait for a corner kick. Each has some places, and takes one by chance that is not taken yet.
#include <array>
#include <span>

#include "football/formation.h"
#include "math/vectors.h"
#include "modules/module.h"

struct CornerKickAttackPositionModule : ModuleSingleton<CornerKickAttackPositionModule> {
    using Places = std::vector<XVector2>;              ///< one to `mostPlaces`, of a team that attacks towards +x
    static constexpr size_t mostPlaces = 16;

    /// By the footballer's part in the corner. Two line-ups for each touch line, that at +z first.
    std::array<std::vector<Places>, 4> lines;

    void OnGameStart() override;
    /// DRAWS one of the line-ups for the corner at +z (`isUp`) or at -z.
    int drawLine(bool isUp) const;
    /// The places of the man at `point`. He stands in for the taker where that one would be missed.
    const Places& placesOf(int line, FormationPoint point, FormationPoint kicker, bool isUp) const;
    /// DRAWS until a place is 2.5 m from all that are taken. The last one will do in any case.
    static XVector2 draw(const Places& places, std::span<const XVector2> taken);
};
