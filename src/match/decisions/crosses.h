#pragma once
// Crosses: long lofted passes from a flank, near the other goal, to its far side.
#include "football/kicks.h"
#include "math/vectors.h"

struct Player;
namespace GroundDataConfig { struct RegionData; }

/// Where a cross by his team would go from where the ball is in a moment; null when it is on neither flank.
const GroundDataConfig::RegionData* GetBiographyRegion(const Player& passer);

struct Cross {
    bool canPass = false;                              ///< else it is only a long ball
    Player* receiver = nullptr;
    XVector2 place;                                    ///< where it comes down
    BiographyPointType pointType = BiographyPointType::Success;
};
/// `force`: 0 to 100. `meant`: to him, wherever he waits. DRAWS when somebody waits at the far side, and whether it fails:
/// `Toggle_UseNewBioPassPoint`.
Cross chooseCross(Player& passer, XNumber force, Player* meant = nullptr);
