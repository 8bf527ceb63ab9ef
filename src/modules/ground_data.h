#pragma once
// The pitch and the formations, as the data files describe them. Read once, kept for the life of the program.
#include "core/ordered_map.h"
#include "match/pitch/ground_data.h"

class GroundDataModule {
  public:
    using FormationData = GroundDataConfig::FormationData;
    using LineType = GroundDataConfig::FormationSnapShoot::LineType;

    GroundData groundData;

    /// Reads the four parts of the pitch. A missing file leaves the defaults; a broken one throws JsonError.
    void OnGameStart();

    XNumber Width() const { return groundData.width; }
    XNumber Height() const { return groundData.height; }
    const GroundData& GetGroundAreaConfig() const { return groundData; }
    /// A formation's layouts, read when somebody first asks for them; null when there are none.
    const FormationData* GetFormationConfig(int id);

    struct BallX { XNumber x; bool useLimit = false; };
    /// Where the ball must be along the pitch so that a line of the formation stands at a place. `useLimit`: the line
    /// never goes that far, and this is its limit.
    BallX getFootballPosXByLine(bool isAttack, XNumber linePosX, LineType type, int formationId);

  private:
    OrderedMap<int, std::unique_ptr<const FormationData>> formations;      // by the number that was asked for
};
